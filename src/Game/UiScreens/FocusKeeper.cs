namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Hands out input and focus from the topmost panel down, and keeps one control selected for whoever plays without a mouse.</summary>
/// <param name="panels">All panels, from the lowest to the topmost.</param>
public sealed class FocusKeeper(TovrinRuntimeUi ui, IReadOnlyList<ScreenPanel> panels) : ScreenPanel(ui)
{
    private readonly List<UiOutline> outlines = [];
    private ScreenPanel? lastHolder;

    /// <summary>The topmost of the panels that hold the focus, if any is open.</summary>
    public ScreenPanel? Holder
    {
        get
        {
            for (var i = panels.Count - 1; i >= 0; i--)
                if (panels[i].HoldsFocus)
                    return panels[i];
            return null;
        }
    }

    /// <summary>Offers the frame's input to one panel after the other, until one takes it. A text that is being written comes first.</summary>
    public void RouteInput(Gamepad? pad)
    {
        if (LeaveTextField(pad))
            return;
        for (var i = panels.Count - 1; i >= 0; i--)
            if (panels[i].TakeInput(pad))
                return;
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

    public override void LateRefresh()
    {
        var selected = !Ui.Quit.IsQuitting && App.Ui.Selected is { Owner.IsActive: true } control ? control.Owner : null;
        foreach (var outline in outlines)
            outline.Enabled = outline.Owner == selected;
    }

    /// <summary>Lets the gamepad out of a text field.</summary>
    private bool LeaveTextField(Gamepad? pad)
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
}
