namespace Pellwicks.Tovrin.UiRun;

/// <summary>The controls along the lower edge when a fight begins.</summary>
public sealed class InputGuide : ScreenPanel
{
    private const float GuideWidth = 1000f;
    private const float GuideSeconds = 6f;
    private const float AbovePrompt = 62f; // a choice has its own line at the lower edge
    private const float CompactGuideBelow = 0.75f; // pixels for each unit

    private readonly UiLabel guideText;
    private readonly UiRect compactGuideBackdrop;
    private readonly UiRect fullGuideReservation;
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
        guideText.Rect.Place(BottomLeft, new(20f, 12f), new(GuideWidth, 28f));
        fullGuideReservation = CreateRect("Full Input Guide Reservation", SafeRoot);
        fullGuideReservation.Place(BottomLeft, new(20f, 12f), new(GuideWidth, 28f));
        fullGuideReservation.Owner.ActiveSelf = false;
        WorldUi.RegisterEdgeGuidanceHud(compactGuideBackdrop);
        WorldUi.RegisterFullCombatGuideHud(fullGuideReservation);
    }

    public override void Refresh()
    {
        var chrome = IsCombatChromeShown;
        if (chrome && !wasCombatChrome)
            combatGuideVisibleUntil = Clock.UnscaledTime + GuideSeconds;
        wasCombatChrome = chrome;
        guideText.Owner.ActiveSelf = chrome && (Game.IsSharedDecisionPending || (!Game.IsChoiceOpen && Clock.UnscaledTime < combatGuideVisibleUntil));
        var lift = Game.IsChoiceOpen ? AbovePrompt : 0f;
        (guideText.Rect.AnchoredPosition, compactGuideBackdrop.AnchoredPosition) = (new(20f, 12f + lift), new(12f, 8f + lift));
        var scale = WorldUi.EncounterCanvasScale;
        var isCompact = scale < CompactGuideBelow;
        var guide = Game.IsSharedDecisionPending ? "방장의 선택을 기다리는 중 · 원정 동기화됨"
            : Ui.IsTouchLayout ? CombatHudText.MobileGuide
            : isCompact ? PcGamepadSupport.CompactCombatGuide
            : PcGamepadSupport.CombatGuide;
        ApplyCombatGuideLayout(guide, isCompact && !Ui.IsTouchLayout, scale);
    }

    /// <param name="compactGuide">Two larger lines before a backdrop, for a small window.</param>
    /// <param name="guideScale">Pixels for each unit of the guide.</param>
    private void ApplyCombatGuideLayout(string guide, bool compactGuide, float guideScale)
    {
        var isShown = guideText.Owner.IsActive;
        guideText.Text = guide;
        guideText.FontSize = compactGuide ? Maths.CeilToInt(14f / guideScale) : 18;
        guideText.Wraps = compactGuide;
        guideText.Rect.Size = new(GuideWidth, 28f);
        if (compactGuide)
            guideText.Rect.Height = MathF.Max(72f, MathF.Ceiling(guideText.PreferredHeight + 2f));

        compactGuideBackdrop.Owner.ActiveSelf = compactGuide && isShown;
        fullGuideReservation.Owner.ActiveSelf = !App.IsMobile && !compactGuide && isShown;
        if (!isShown)
            return;
        var width = guideText.PreferredWidth;
        fullGuideReservation.Width = MathF.Max(GuideWidth, MathF.Ceiling(width));
        if (compactGuide)
            compactGuideBackdrop.Size = new(Math.Clamp(width + 28f, 300f, GuideWidth), MathF.Max(80f, guideText.Rect.Height + 14f));
    }
}
