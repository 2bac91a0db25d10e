namespace Pellwicks.Tovrin.UiRun;

/// <summary>Along the lower edge: the controls when a fight begins, and whom the party waits for between two rooms.</summary>
public sealed class InputGuide : ScreenPanel
{
    private const float GuideWidth = 1000f;
    private const float GuideSeconds = 6f;
    private const float CompactGuideBelow = 0.75f; // pixels for each unit
    private const float FullGuideFrom = 1250f; // units of the safe area: some languages use many words

    private readonly UiLabel guideText;
    private readonly UiRect compactGuideBackdrop;
    private readonly UiRect fullGuideReservation;

    private readonly Readout<(int Done, int Players)> partyWaitCopy = new(static party =>
        $"동료의 선택을 기다리는 중 · {party.Done}/{party.Players}");

    private double combatGuideVisibleUntil; // on the unscaled clock
    private bool wasCombatChrome;

    public InputGuide(TovrinRuntimeUi ui) : base(ui)
    {
        compactGuideBackdrop = CreatePanel("Compact Input Guide Backdrop", SafeRoot, new(0.02f, 0.03f, 0.075f, 0.86f));
        compactGuideBackdrop.Place(BottomLeft, new(12f, 8f), new(GuideWidth, 80f));
        compactGuideBackdrop.Get<UiImage>()!.CatchesPointer = false;
        compactGuideBackdrop.Owner.ActiveSelf = false;
        guideText = CreateText("Input Guide", SafeRoot, 18, TextAlignment.MiddleLeft, new(0.72f, 0.76f, 0.9f));
        guideText.Wraps = false;
        guideText.Rect.Place(BottomLeft, new(26f, 15f), new(GuideWidth, 28f));
        fullGuideReservation = CreateRect("Full Input Guide Reservation", SafeRoot);
        fullGuideReservation.Place(BottomLeft, new(20f, 12f), new(GuideWidth, 28f));
        fullGuideReservation.Owner.ActiveSelf = false;
        WorldUi.RegisterEdgeGuidanceHud(compactGuideBackdrop);
        WorldUi.RegisterEdgeGuidanceHud(fullGuideReservation);
    }

    public override void Refresh()
    {
        var chrome = IsCombatChromeShown;
        if (chrome && !wasCombatChrome)
            combatGuideVisibleUntil = Clock.UnscaledTime + GuideSeconds;
        wasCombatChrome = chrome;
        var waiting = WaitingLine();
        guideText.Owner.ActiveSelf = chrome && (Game.IsChoiceOpen ? waiting != "" : Clock.UnscaledTime < combatGuideVisibleUntil);
        var scale = WorldUi.EncounterCanvasScale;
        var isCompact = scale < CompactGuideBelow || SafeRoot.Width < FullGuideFrom;
        var guide = waiting != "" ? waiting
            : Ui.IsTouchLayout ? CombatHudText.MobileGuide
            : isCompact ? PcGamepadSupport.CompactCombatGuide
            : PcGamepadSupport.CombatGuide;
        ApplyCombatGuideLayout(guide, waiting != "" || (isCompact && !Ui.IsTouchLayout), scale);
    }

    /// <summary>Empty while the choice is the player's own.</summary>
    private string WaitingLine()
    {
        if (Game.Phase != RunPhase.BlessingChoice || NetworkSession is not { IsRunning: true } session)
            return Game.IsSharedDecisionPending ? "방장의 선택을 기다리는 중 · 원정 동기화됨" : "";
        return !session.IsLocalBlessingSelected() ? ""
            : !session.IsLocalReady ? "파티가 기다리는 중 · 메뉴에서 준비하기를 누르세요"
            : partyWaitCopy.Of((session.PlayersDoneWithBlessings, CoopNetworkPlayer.ActivePlayers.Count));
    }

    /// <param name="compactGuide">Larger lines before a backdrop: for a small window, and for what must not be overlooked.</param>
    /// <param name="guideScale">Pixels for each unit of the guide.</param>
    private void ApplyCombatGuideLayout(string guide, bool compactGuide, float guideScale)
    {
        var isShown = guideText.Owner.IsActive;
        guideText.Text = guide;
        guideText.FontSize = Math.Max(compactGuide ? Maths.CeilToInt(14f / guideScale) : 0, 18);
        guideText.Wraps = compactGuide;
        guideText.Rect.Size = new(GuideWidth, 28f);
        if (compactGuide)
            guideText.Rect.Height = MathF.Ceiling(guideText.PreferredHeight + 2f);
        else
            guideText.Rect.Width = MathF.Max(GuideWidth, MathF.Ceiling(guideText.PreferredWidth));

        compactGuideBackdrop.Owner.ActiveSelf = compactGuide && isShown;
        fullGuideReservation.Owner.ActiveSelf = !App.IsMobile && !compactGuide && isShown;
        if (!isShown)
            return;
        var width = guideText.PreferredWidth;
        fullGuideReservation.Width = guideText.Rect.Width;
        if (compactGuide)
            compactGuideBackdrop.Size = new(Math.Clamp(width + 28f, 300f, GuideWidth), guideText.Rect.Height + 14f);
    }
}
