namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Nox really sets off: the introduction goes on from the showcase's picture, and clears its stage when it ends.</summary>
internal sealed class IntroPhase(TovrinRuntimeUi ui, LaunchPhase launches) : SelfTestScript(ui)
{
    private const int LeastFrameSamples = 24;
    private const float MostAverageMs = 20.5f, MostP95Ms = 26f;
    private const float MostBridgeError = 0.045f; // of the picture's height
    private const float LeastCompanionSpacing = 0.38f; // of its width

    private IntroSnapshot seen = null!;
    private bool hasContinuity;
    private int stageParts, enemies;

    public Verdict Performance { get; } = new();
    public Verdict Committed { get; } = new();
    public Verdict Released { get; } = new();
    public bool HasStage { get; private set; }
    public bool HasLighting { get; private set; }
    public bool HasContactShadows => seen.HasContactShadows;

    /// <summary>Its part of the log line.</summary>
    public string Detail
        => $"introContinuity:{hasContinuity}-{seen.Camera?.HeroIntroBridgeDiagnostic}"
            + $"/introPose:{Hero.HeroIntroPoseReady}-{Hero.HeroIntroPosePresentations}-{CharacterVisual.HeroIntroPoseRoleMask}"
            + $"/signature:{Hero.HeroIntroSignatureVfxReady}-{Hero.HeroIntroSignatureVfxPresentations}"
            + $"-{Hero.LastHeroIntroSignatureVfxParts}-{CharacterVisual.HeroIntroSignatureVfxRoleMask}"
            + $"/introStage:{HasStage}-{stageParts}/{RequiredStageParts}-{seen.Room?.HeroIntroStageRole}-lighting:{HasLighting}"
            + $"-contacts:{HasContactShadows}-life:{seen.Room?.HeroIntroStagePresentations}/{seen.Room?.HeroIntroStageEnds}"
            + $"/enemies:{seen.HidesEnemies}-{enemies}-{Released}"
            + $"/identity:{seen.HasIdentity}-{Ui.HeroIntro.HeroIntroIdentityAspectMask}-{Ui.HeroIntro.HeroIntroIdentityLayoutDiagnostic}"
            + $"/prewarm:{Showcase.ShowcaseLaunchResourcesPrepared}-{Stage.ShowcaseLaunchPrewarmCount}"
            + $"-{CombatFeedback.HeroLaunchPrewarmedCueMask}-{CombatFeedback.LineupSelectionPrewarmedCueMask}"
            + $"/progress:{Launch.ShowcaseConfirmationMaximumProgress:0.00}"
            + $"/performance:{Performance}-{Launch.ShowcaseLaunchFrameSampleCount}-{FrameTimes}"
            + $"/commit:{Committed}-{Hero.Role.Id}-{Launch.ShowcaseTransitionBridgeReady}-{Launch.ShowcaseTransitionInputUnlockReady}";

    public string FrameTimes => $"{Launch.ShowcaseLaunchAverageFrameMs:0.00}/{Launch.ShowcaseLaunchP95FrameMs:0.00}ms";

    private PlayerHero Hero => Game.Player;
    private int RequiredStageParts => App.IsMobile ? 10 : 14;

    public override IEnumerable<Wait> Steps()
    {
        Showcase.SelectShowcaseRole(HeroRoleId.Nox);
        Launch.BeginShowcaseExpeditionConfirmation(commitExpedition: true);
        Launch.RequestShowcaseConfirmationSkip();
        yield return Wait.RealSeconds(SkipSeconds);

        Performance.Require(Launch.ShowcaseLaunchFrameSampleCount >= LeastFrameSamples
            && Launch.ShowcaseLaunchAverageFrameMs <= MostAverageMs && Launch.ShowcaseLaunchP95FrameMs <= MostP95Ms);
        seen = new(Ui, HeroRoleId.Nox);
        CheckHandOver();
        CheckCamera();
        CheckScene();
        yield return Wait.RealSeconds(Game.HeroIntroRemaining + PoseSeconds);

        Released.Require(!EnemyVisual.HeroIntroEnemiesHidden && EnemyVisual.HeroIntroHiddenVisualCount == 0);
        Released.Require(seen.Room is { HeroIntroStageReady: false });
    }

    private void CheckHandOver()
    {
        Committed.Require(!Game.ChoosingHero && Game.IsHeroIntroPlaying && !Showcase.CharacterShowcaseVisible);
        Committed.Require(Launch.ShowcaseTransitionBridgeReady && Launch.ShowcaseTransitionInputUnlockReady);
        Committed.Require(launches.HasCounted(launches: 4) && !Stage.ShowcaseLaunchEffectActive);
    }

    private void CheckCamera()
    {
        hasContinuity = Committed.Require(seen.Camera is
        {
            HeroIntroBridgeReady: true, HeroIntroBridgeHeightError: <= MostBridgeError, HeroIntroBridgeCenterError: <= MostBridgeError,
        });
        Committed.Require(seen.Camera is { HeroIntroPartyStagingReady: true, HeroIntroPartyMinimumSpacing: >= LeastCompanionSpacing });
        Committed.Require(seen.Camera?.HeroIntroPartyStagingRoleMask == (Bit(HeroRoleId.Ridu) | Bit(HeroRoleId.Zidu)));
    }

    private void CheckScene()
    {
        (stageParts, enemies) = (seen.Room?.HeroIntroStageVisualParts ?? 0, Game.Enemies.Count);
        HasLighting = seen.Room is { HeroIntroLightingReady: true };
        HasStage = Committed.Require(seen.HasStage && stageParts >= RequiredStageParts);
        Committed.Require(seen.HasPose && Hero.HeroIntroSignatureVfxReady);
        Committed.Require(seen.HasContactShadows);
        Committed.Require(seen.HidesEnemies);
        Committed.Require(seen.HasIdentity);
    }
}
