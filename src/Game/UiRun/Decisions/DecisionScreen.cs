namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// A screen that opens by itself, in the middle of whatever the player does, and holds the focus until a choice is made.
/// </summary>
public abstract class DecisionScreen : ScreenPanel
{
    public const int DecisionPrint = 18; // the smallest font of these screens
    private const float RoomForPrompt = 76f; // at the lower edge

    private double decisionOpenedAt; // on the unscaled clock

    protected DecisionScreen(TovrinRuntimeUi ui) : base(ui) { }

    public override bool HoldsFocus => IsShown(Root);

    /// <summary>Neither the last blow of the fight nor a second press on what closed a menu must choose here.</summary>
    public override void GotFocus() => App.Ui.IgnorePresses(SettleSeconds);

    /// <summary>It turns solid while presses are still ignored.</summary>
    protected void LayoutDecisionPanel()
    {
        Fit(Root, DecisionPrint, SideMargin, RoomForPrompt, Ui.Status.Root, Ui.Party.Root);
        Root.Get<UiGroup>()!.Opacity = (float)(Clock.UnscaledTime - decisionOpenedAt) / SettleSeconds;
    }

    protected void SetOpen(bool isOpen)
    {
        if (isOpen && !Root.Owner.ActiveSelf)
            decisionOpenedAt = Clock.UnscaledTime;
        Root.Owner.ActiveSelf = isOpen;
    }
}
