namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Shows where the heroes are whom a boss hides from the camera.</summary>
[RunOrder(100)]
public sealed class ProtectedCharacterLocatorHud : Component
{
    public int VisibleCount { get; private set; }
    public int VisibleRoleMask { get; private set; }
    public int MergedTargetCount { get; private set; }
    public int MergedStatusCount { get; private set; }
    public bool LocalPlayerVisible { get; private set; }

    public void Initialize(TovrinGame game, UiRect safeRoot, UiFont? font) { }
}
