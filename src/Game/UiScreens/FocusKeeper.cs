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

    public void Rank(ScreenPanel panel, InputRank rank) => ranking.Insert(ranking.Count(other => other.Rank < rank), (panel, rank));

    /// <summary>Offers the frame's input to one panel after the other. True when one took it.</summary>
    public bool RouteInput(Gamepad? pad)
    {
        if (Offer(pad, InputRank.FontNotices, InputRank.Menu) || !Game.Player.Exists())
            return true;
        Maintain();
        return PcGamepadSupport.IsCombatSuppressed || Offer(pad, InputRank.Lobbies, InputRank.Screen);
    }

    /// <summary>The panel that holds the focus, if any.</summary>
    public UiRect? ActiveDecisionPanel() => FocusHolder()?.Root;

    /// <summary>Keeps a sensible control selected: always for a gamepad, and in a decision for everyone.</summary>
    public void Maintain()
    {
        if (Ui.Languages.IsOpen || !App.Ui.IsNavigable)
            return;
        var holder = IsMenuOpen ? null : FocusHolder();
        if (holder == null && !PcGamepadSupport.IsGamepadActive)
            return;
        if (App.Ui.Selected is { IsUsable: true } selected && (holder == null || IsInside(selected, holder.Root)))
            return;

        var target = holder == null ? FirstDefaultControl() : holder.DefaultControl;
        if (IsUsable(target))
            target.Select();
        else if (holder != null)
            App.Ui.Selected = null;
    }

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
        App.Ui.Selected = null;
        if (IsUsable(Ui.HeroSelection.FirstHeroButton))
            Ui.HeroSelection.FirstHeroButton.Select();
        else
            Maintain();

        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (!pad.Start.WasPressed)
            return true;
        if (Ui.Settings.IsOpen)
            Ui.Settings.Toggle();
        else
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

    private ScreenPanel? FocusHolder()
    {
        foreach (var (panel, _) in ranking)
            if (panel.HoldsFocus)
                return panel;
        return null;
    }

    /// <summary>The default control of the topmost open panel.</summary>
    public UiSelectable? FirstDefaultControl()
    {
        foreach (var (panel, _) in ranking)
            if (panel.DefaultControl is { } control)
                return control;
        return null;
    }
}
