namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// A piece of the screen interface. Its constructor builds the widgets, once; then <see cref="TovrinRuntimeUi"/> calls the members
/// below in the order in which they stand. A piece that lies inside another is driven by that one.
/// </summary>
public abstract class ScreenPanel(TovrinRuntimeUi ui)
{
    protected const float SmallPrint = 14f; // the smallest font of the dialogs
    protected const float SettleSeconds = 0.35f; // of real time: as long as somebody who still fights may go on striking

    private const float PanelGap = 8f;
    private const float ReadablePixels = 12f; // Korean syllables blur below
    private const float MostEnlargement = 1.5f;

    /// <summary>The widget that holds the others, where there is a single one.</summary>
    public UiRect Root { get; protected set; } = null!;

    /// <summary>The panel is open and has the selection for itself, as long as no other that holds the focus lies over it.</summary>
    public virtual bool HoldsFocus => false;

    /// <summary>The control that takes the selection when the panel gets the focus, or when the selection is lost.</summary>
    public virtual UiSelectable? DefaultControl => null;

    protected TovrinRuntimeUi Ui => ui;
    protected App App => ui.App;
    protected Clock Clock => ui.Clock;
    protected TovrinGame Game => ui.Game;
    protected UiRect SafeRoot => ui.SafeRoot;
    protected TovrinWorldUi WorldUi => ui.WorldUi;
    protected HeroPreviewStage HeroPreviewStage => ui.HeroPreviewStage;
    protected static NetworkSessionLauncher? NetworkSession => NetworkSessionLauncher.Active;

    protected bool IsFightShown => Game.Phase == RunPhase.Fight || Game.IsChoiceOpen;

    /// <summary>The party plays, and no cutscene lies over it.</summary>
    protected bool IsCombatChromeShown => IsFightShown && !Game.IsBossPresentationPlaying;

    protected bool IsMenuOpen => ui.Pause.IsOpen || ui.Settings.IsOpen;
    protected static bool IsRecoveryLocked => NetworkSession is { IsRecoveryInputLocked: true };

    /// <summary>The player's hands are free for the fight: no menu, choice or recovery lies over it.</summary>
    protected bool CanAct => IsCombatChromeShown && !IsMenuOpen && !IsRecoveryLocked && !Game.IsChoiceOpen;

    /// <summary>The panel has become the topmost that holds the focus.</summary>
    public virtual void GotFocus() { }

    /// <summary>Whether the selection may stay where it is while the panel has the focus.</summary>
    public virtual bool Accepts(UiSelectable? selected) => IsUsable(selected) && IsInside(selected, Root);

    /// <summary>After the build, and whenever the screen or the interface's size has changed.</summary>
    public virtual void Layout() { }

    /// <summary>Every frame, from the topmost panel down. True when no lower one may get the input.</summary>
    public virtual bool TakeInput(Gamepad? pad) => false;

    /// <summary>Follows the session, the clock and the devices, before any panel is refreshed.</summary>
    public virtual void Watch() { }

    /// <summary>Shows what the game's state asks for, also behind a menu.</summary>
    public virtual void Refresh() { }

    /// <summary>Late in every frame.</summary>
    public virtual void LateRefresh() { }

    /// <summary>The button that opens and closes menus: Escape, Start, or what the player chose instead.</summary>
    protected static bool MenuPressed() => TovrinInputRouter.PausePressed() || PcGamepadSupport.ActiveGamepad is { Start.WasPressed: true };

    /// <summary>The menu button and the gamepad's East button lead out of a dialog.</summary>
    protected static bool BackPressed(Gamepad? pad) => MenuPressed() || pad is { East.WasPressed: true };

    /// <summary>From the top of the safe area to just below a panel. 0 while that is hidden.</summary>
    protected float RoomTakenBy(UiRect panel) => IsShown(panel) ? SafeRoot.LocalRect.Max.Y - panel.RectIn(SafeRoot).Y + PanelGap : 0f;

    /// <summary>A button that was clicked in the fight must not stay selected: the next attack would press it again.</summary>
    protected void DeselectInFight()
    {
        if (IsFightShown && !IsMenuOpen && App.Ui.Selected is { } selected && IsInside(selected, Root))
            App.Ui.Selected = null;
    }

    /// <summary>
    /// How far a dialog has to grow so that its small print can be read in a small window: as far as there is room, and by half at most.
    /// </summary>
    /// <param name="room">The part of the safe area that the dialog may fill.</param>
    protected float ReadableScale(Vector2 dialog, float smallestFont, Vector2 room)
    {
        if (App.IsMobile)
            return 1f; // the whole layer grows there
        var wanted = Math.Clamp(ReadablePixels / MathF.Max(SafeRoot.ScaleFactor * smallestFont, 1f), 1f, MostEnlargement);
        return MathF.Min(wanted, MathF.Max(MathF.Min(room.X / dialog.X, room.Y / dialog.Y), 1f));
    }
}
