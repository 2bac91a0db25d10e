namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// Who owns input and focus, from the first to be asked to the last. Among panels of one rank the one built later comes first.
/// </summary>
public enum InputRank
{
    FontNotices,
    Languages,

    /// <summary>A question that lies over everything else until it is answered.</summary>
    Dialog,
    TextEntry,
    Settings,
    Launch,
    Menu,

    /// <summary>Ranks from here on hear only presses that nothing has used yet.</summary>
    Lobbies,
    Screen,
}

/// <summary>Hands out input and focus by rank, and keeps one control selected for whoever plays without a mouse.</summary>
public sealed class FocusKeeper(TovrinRuntimeUi ui) : ScreenPanel(ui)
{
    private readonly List<(ScreenPanel Panel, InputRank Rank)> ranking = [];
    private readonly List<UiOutline> outlines = [];
    private ScreenPanel? lastHolder;

    /// <summary>The topmost of the panels that hold the focus, if any is open.</summary>
    public ScreenPanel? Holder
    {
        get
        {
            foreach (var (panel, _) in ranking)
                if (panel.HoldsFocus)
                    return panel;
            return null;
        }
    }

    public void Rank(ScreenPanel panel, InputRank rank) => ranking.Insert(ranking.Count(other => other.Rank < rank), (panel, rank));

    /// <summary>Offers the frame's input to one panel after the other, until one takes it.</summary>
    public void RouteInput(Gamepad? pad)
    {
        if (!Offer(pad, InputRank.FontNotices, InputRank.Menu) && !PcGamepadSupport.IsCombatSuppressed)
            Offer(pad, InputRank.Lobbies, InputRank.Screen);
    }

    /// <summary>
    /// Keeps the selection in the topmost panel that holds the focus. Without one, only a gamepad needs a selection at all times.
    /// </summary>
    public void Maintain()
    {
        var (holder, selected) = (Holder, App.Ui.Selected);
        if (holder != lastHolder)
            holder?.GotFocus();
        lastHolder = holder;
        if (App.Ui.IsNavigable && !(holder?.Accepts(selected) ?? (IsUsable(selected) || !PcGamepadSupport.IsGamepadActive)))
            App.Ui.Selected = FindDefaultControl() is { IsUsable: true } control ? control : null;
    }

    /// <summary>Where the selection belongs when it is lost.</summary>
    public UiSelectable? FindDefaultControl() => (Holder ?? Ui.HeroSelection).DefaultControl;

    /// <summary>Adds a rim that shows only while the control has the selection.</summary>
    public void AddOutline(UiSelectable control, Color color, float width)
    {
        var outline = control.Add<UiOutline>();
        (outline.Color, outline.Offset, outline.Enabled) = (color, new(width, -width), false);
        outlines.Add(outline);
    }

    /// <summary>Lets the gamepad out of a text field.</summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (App.Ui.Edited is not { } field || pad is not ({ Start.WasPressed: true } or { East.WasPressed: true }))
            return false;
        field.StopEditing();
        App.Ui.Selected = IsUsable(Ui.HeroSelection.FirstHeroButton) ? Ui.HeroSelection.FirstHeroButton : null;
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (pad.Start.WasPressed)
            Ui.Pause.Toggle();
        return true;
    }

    public override void LateRefresh()
    {
        var selected = !Ui.Quit.IsQuitting && App.Ui.Selected is { Owner.IsActive: true } control ? control.Owner : null;
        foreach (var outline in outlines)
            outline.Enabled = outline.Owner == selected;
    }

    private bool Offer(Gamepad? pad, InputRank first, InputRank last)
    {
        foreach (var (panel, rank) in ranking)
            if (rank >= first && rank <= last && panel.TakeInput(pad))
                return true;
        return false;
    }
}
