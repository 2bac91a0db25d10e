namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The overlay over the game's view: the boss, announcements, health bars, names, and signs at the edge for what lies outside.
/// It keeps clear of every panel that is registered with it.
/// </summary>
public sealed partial class TovrinWorldUi : Component
{
    internal TovrinGame Game { get; private set; } = null!;
    internal UiRect SafeRoot { get; private set; } = null!;
    internal UiFont? Font { get; private set; }
    internal UiRect OverlayRoot { get; private set; } = null!;

    public void Initialize(TovrinGame targetGame, UiRect targetSafeRoot, UiFont? targetFont)
    {
        (Game, SafeRoot, Font) = (targetGame, targetSafeRoot, targetFont);
        OverlayRoot = TovrinRuntimeUi.CreateRect("World Overlay", SafeRoot);
        OverlayRoot.Stretch();
        OverlayRoot.Owner.MoveToFirst(); // every other panel is drawn over it
    }
}
