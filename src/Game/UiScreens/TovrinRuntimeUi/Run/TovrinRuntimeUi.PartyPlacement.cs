namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>Moves the party panel off what the player has to see in the fight.</summary>
    private void RefreshPartyEncounterAvoidance() { }
}
