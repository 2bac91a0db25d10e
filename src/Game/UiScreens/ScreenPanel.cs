namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// A piece of the screen interface. Its constructor builds the widgets, once; then <see cref="TovrinRuntimeUi"/> calls the members
/// below in the order in which they stand. A piece that lies inside another is driven by that one.
/// </summary>
public abstract class ScreenPanel(TovrinRuntimeUi ui)
{
    protected const float SmallPrint = 14f; // the smallest font of the dialogs
    protected const float SettleSeconds = 0.35f; // of real time: whoever still fights strikes again sooner
    protected const float SideMargin = 22f; // of the panels at the edges
    protected const float PanelGap = 8f;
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
    /// Fits a dialog into the safe area: at its readable scale or as large as there is room, clear of the panels around it, and as near to
    /// the middle as that allows.
    /// </summary>
    /// <param name="above">Kept free at the upper edge, as <paramref name="below"/> at the lower.</param>
    protected void Fit(UiRect dialog, float smallestFont, float above, float below, params ReadOnlySpan<UiRect> around)
    {
        var safe = SafeRoot.LocalRect;
        var area = Rect.FromMinMax(safe.Min + new Vector2(SideMargin, below), safe.Max - new Vector2(SideMargin, above));
        var (scale, middle) = FindPlace(dialog.Size, smallestFont, area, around);
        dialog.Place(Center, middle - safe.Center, dialog.Size);
        dialog.Scale = new(scale);
    }

    /// <summary>
    /// How large a panel is drawn: in a small window enlarged, by half at most, so that its small print can be read, but never larger than
    /// its room.
    /// </summary>
    protected float FittingScale(Vector2 panel, float smallestFont, Vector2 room)
    {
        var print = SafeRoot.ScaleFactor / UiScaleSettings.CurrentCanvasFactor * smallestFont; // the player's choice of size comes on top
        var readable = App.IsMobile ? 1f // the whole layer grows there
            : Math.Clamp(ReadablePixels / MathF.Max(print, 1f), 1f, MostEnlargement);
        return MathF.Min(readable, MathF.Min(room.X / panel.X, room.Y / panel.Y));
    }

    /// <summary>Where a panel is in the way, looks on each of its four sides.</summary>
    private (float Scale, Vector2 Middle) FindPlace(Vector2 dialog, float smallestFont, Rect area, ReadOnlySpan<UiRect> around)
    {
        var safe = SafeRoot.LocalRect.Center;
        for (var i = 0; i < around.Length; i++)
        {
            if (!IsShown(around[i]))
                continue;
            var taken = around[i].RectIn(SafeRoot).Expand(PanelGap);
            if (!taken.Overlaps(area))
                continue;
            ReadOnlySpan<Rect> sides =
            [
                Rect.FromMinMax(area.Min, new(taken.X, area.Max.Y)), Rect.FromMinMax(new(taken.Max.X, area.Y), area.Max),
                Rect.FromMinMax(area.Min, new(area.Max.X, taken.Y)), Rect.FromMinMax(new(area.X, taken.Max.Y), area.Max),
            ];
            var best = (Scale: float.NegativeInfinity, Middle: safe);
            foreach (var side in sides)
            {
                var place = FindPlace(dialog, smallestFont, side, around[(i + 1)..]);
                if (place.Scale > best.Scale + 0.001f || (place.Scale > best.Scale - 0.001f
                    && Vector2.Distance(place.Middle, safe) < Vector2.Distance(best.Middle, safe)))
                    best = place;
            }

            return best;
        }

        var scale = FittingScale(dialog, smallestFont, area.Size);
        var half = dialog * scale * 0.5f;
        return (scale, Vector2.Max(area.Min + half, Vector2.Min(safe, area.Max - half)));
    }
}
