namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    private void UpdateAnnouncement() { }

    private void UpdateKillConfirmation() { }
}
