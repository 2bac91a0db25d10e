namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    /// <summary>Leads the line from a companion to its name around what is in the way.</summary>
    internal void CompleteCompanionRoutes(ProtectedCharacterLocatorHud locator) { }
}
