namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// A screen that opens by itself, in the middle of whatever the player does, and holds the focus until a choice is made.
/// </summary>
public abstract class DecisionScreen : ScreenPanel
{
    public const int DecisionPrint = 18; // the smallest font of these screens
    private const float RoomForPrompt = 76f; // at the lower edge

    public static readonly Vector2 RoomAroundDecisions = new(44f, 120f);

    private double decisionOpenedAt; // on the unscaled clock

    protected DecisionScreen(TovrinRuntimeUi ui) : base(ui) { }

    public override bool HoldsFocus => IsShown(Root);

    /// <summary>Neither the last blow of the fight nor a second press on what closed a menu must choose here.</summary>
    public override void GotFocus() => App.Ui.IgnorePresses(SettleSeconds);

    /// <summary>Enlarges the panel in a small window, below what the hero has already. It is solid once it can be used.</summary>
    protected void LayoutDecisionPanel()
    {
        Root.Scale = new(ReadableScale(Root.Size, DecisionPrint, SafeRoot.Size - RoomAroundDecisions));
        var half = Root.Size * Root.Scale * 0.5f;
        var status = Ui.Status.Root.RectIn(SafeRoot);
        var lowest = MathF.Min(half.Y + RoomForPrompt - SafeRoot.Height * 0.5f, 0f);
        var x = Ui.Party.ShiftToClear(Root);
        Root.AnchoredPosition = new(x, status.Max.X < x - half.X ? 0f : Math.Clamp(status.Y - 12f - half.Y, lowest, 0f));
        Root.Get<UiGroup>()!.Opacity = (float)(Clock.UnscaledTime - decisionOpenedAt) / SettleSeconds;
    }

    protected void SetOpen(bool isOpen)
    {
        if (isOpen && !Root.Owner.ActiveSelf)
            decisionOpenedAt = Clock.UnscaledTime;
        Root.Owner.ActiveSelf = isOpen;
    }
}
