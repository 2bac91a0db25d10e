namespace Pellwicks.Tovrin.UiRun;

/// <summary>On a dark plate at the lower edge: the controls when a fight begins, and whom the party waits for between two rooms.</summary>
public sealed class InputGuide : ScreenPanel
{
    private const float WidestWrapped = 1000f;
    private const float GuideSeconds = 6f;
    private const float CompactGuideBelow = 0.75f; // pixels for each unit
    private const float FullGuideFrom = 1250f; // units of the safe area: some languages use many words

    private static readonly Vector2 Margin = new(14f, 7f);

    private readonly UiLabel text;

    private readonly Readout<(int Done, int Players)> partyWaitCopy = new(static party =>
        $"동료의 선택을 기다리는 중 · {party.Done}/{party.Players}");

    private double combatGuideVisibleUntil; // on the unscaled clock
    private bool wasCombatChrome;

    public InputGuide(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Input Guide", SafeRoot, new(0.02f, 0.03f, 0.075f, 0.86f));
        Root.Get<UiImage>()!.CatchesPointer = false;
        Root.Place(BottomLeft, new(12f, 8f), Vector2.One); // the text gives it its size
        text = CreateText("Text", Root, 18, TextAlignment.MiddleLeft, new(0.72f, 0.76f, 0.9f));
        text.Rect.Stretch(Margin, -Margin);
        WorldUi.RegisterEdgeGuidanceHud(Root);
    }

    public override void Refresh()
    {
        var chrome = IsCombatChromeShown;
        if (chrome && !wasCombatChrome)
            combatGuideVisibleUntil = Clock.UnscaledTime + GuideSeconds;
        wasCombatChrome = chrome;
        var waiting = WaitingLine();
        Root.Owner.ActiveSelf = chrome && (Game.IsChoiceOpen ? waiting != "" : Clock.UnscaledTime < combatGuideVisibleUntil);
        if (!Root.Owner.ActiveSelf)
            return;
        var scale = WorldUi.EncounterCanvasScale;
        var isCompact = scale < CompactGuideBelow || SafeRoot.Width < FullGuideFrom;
        if (waiting != "")
            Show(waiting, scale, isLarge: true);
        else if (Ui.IsTouchLayout)
            Show(CombatHudText.MobileGuide, scale, isLarge: false);
        else
            Show(isCompact ? PcGamepadSupport.CompactCombatGuide : PcGamepadSupport.CombatGuide, scale, isLarge: isCompact);
    }

    /// <summary>Empty while the choice is the player's own.</summary>
    private string WaitingLine()
    {
        if (Game.Phase != RunPhase.BlessingChoice || NetworkSession is not { IsRunning: true } session)
            return Game.IsSharedDecisionPending ? "방장의 선택을 기다리는 중 · 원정 동기화됨" : "";
        return !session.IsLocalBlessingSelected() ? ""
            : !session.IsLocalReady ? "파티가 기다리는 중 · 메뉴에서 준비하기를 누르세요"
            : partyWaitCopy.Of(session.BlessingChoices);
    }

    /// <param name="scale">Pixels for each unit of the guide.</param>
    /// <param name="isLarge">Readable at every scale, and wrapped: for a small window, and for what must not be overlooked.</param>
    private void Show(string guide, float scale, bool isLarge)
    {
        text.Text = guide;
        text.FontSize = Math.Max(isLarge ? Maths.CeilToInt(14f / scale) : 0, 18);
        text.Wraps = isLarge;
        var width = MathF.Ceiling(text.PreferredWidth);
        Root.Width = (isLarge ? MathF.Min(width, WidestWrapped) : width) + 2f * Margin.X;
        Root.Height = MathF.Ceiling(text.PreferredHeight) + 2f * Margin.Y;
    }
}
