namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Each hero's launch presentation, skipped and without an expedition at its end.</summary>
internal sealed class LaunchPhase(TovrinRuntimeUi ui) : SelfTestScript(ui)
{
    private const float LeastProgress = 0.02f;
    private const float LeastHeroHeight = 0.38f; // of the picture
    private const int EffectParts = 6;

    private readonly Verdict bound = new();
    private Counters before;
    private int roleMask, framingRoleMask;

    public Verdict Ready { get; } = new();

    /// <summary>Its part of the log line, with the counters as they stand now.</summary>
    public string Detail
        => $"confirm={Ready}/{roleMask}/{Launch.ShowcaseConfirmationGlyphRoleMask}/{bound}/{Launch.ShowcaseConfirmationPresentations}"
            + $"-{Launch.ShowcaseConfirmationCompletions}-{Launch.ShowcaseConfirmationSkipRequests}/{Stage.ShowcaseLaunchPoses}"
            + $"/sensory:{Rise.Signals}-{Rise.HapticRequests}-{CombatFeedback.HeroLaunchRoleMask}"
            + $"/vfx:{Rise.EffectsPlayed}-{Rise.EffectsEnded}-{Stage.ShowcaseLaunchEffectRoleMask}/{Stage.ShowcaseLaunchPeakParts}"
            + $"/launchFraming:{framingRoleMask}-{Stage.ShowcaseLaunchAspectMask}-{Stage.ShowcaseLaunchFramingDiagnostic}";

    /// <summary>What the counters have gained since this phase began.</summary>
    private Counters Rise => new(
        Launch.ShowcaseConfirmationPresentations - before.Presentations,
        Launch.ShowcaseConfirmationCompletions - before.Completions,
        Launch.ShowcaseConfirmationSkipRequests - before.SkipRequests,
        CombatFeedback.HeroLaunchSignalsPlayed - before.Signals,
        CombatFeedback.HeroLaunchHapticRequests - before.HapticRequests,
        Stage.ShowcaseLaunchEffectsPlayed - before.EffectsPlayed,
        Stage.ShowcaseLaunchEffectsEnded - before.EffectsEnded);

    /// <summary>So many launches have begun, been skipped and ended since this phase began, each with one sound, vibration and effect.</summary>
    public bool HasCounted(int launches) => Rise == new Counters(launches, launches, launches, launches, launches, launches, launches);

    public override IEnumerable<Wait> Steps()
    {
        before = Rise;
        foreach (var role in HeroRoleCatalog.All)
        {
            Showcase.SelectShowcaseRole(role.Id);
            Launch.BeginShowcaseExpeditionConfirmation(commitExpedition: false);
            yield return Wait.RealSeconds(PoseSeconds);
            CheckPresentation(role.Id);
            Launch.RequestShowcaseConfirmationSkip();
            yield return Wait.RealSeconds(SkipSeconds);
            bound.Require(!Launch.ShowcaseExpeditionConfirming && Showcase.CharacterShowcaseVisible && !Stage.ShowcaseLaunchEffectActive);
        }

        Ready.Require(bound.Holds && roleMask == AllThree && Launch.ShowcaseConfirmationGlyphRoleMask == AllThree);
        Ready.Require(framingRoleMask == AllThree);
        Ready.Require(Showcase.ShowcaseLaunchResourcesPrepared && Showcase.ShowcaseLaunchPrewarmPasses > 0);
        Ready.Require(Stage.ShowcaseLaunchPrewarmCount > 0);
        Ready.Require(CombatFeedback.HeroLaunchPrewarmRequests > 0 && CombatFeedback.HeroLaunchPrewarmedCueMask == AllThree);
        Ready.Require(HasCounted(launches: 3) && Stage.ShowcaseLaunchPoses > 2);
        Ready.Require(CombatFeedback.HeroLaunchRoleMask == AllThree && Stage.ShowcaseLaunchEffectRoleMask == AllThree);
        Ready.Require(Stage.ShowcaseLaunchPeakParts == EffectParts);
    }

    private void CheckPresentation(HeroRoleId role)
    {
        roleMask |= Bit(Launch.ShowcaseConfirmationRole);
        if (Stage.ProbeShowcaseLaunchAspects() && Stage.ShowcaseLaunchFramingReady)
            framingRoleMask |= Bit(role);

        var cosmetic = MetaProgression.GetEquippedCosmetic(role);
        bound.Require(Launch.ShowcaseConfirmationInputLocked && Launch.ShowcaseConfirmationPresentationReady);
        bound.Require(Widget<UiImage>("Launch Progress Fill").Fill > LeastProgress);
        bound.Require(Launch.ShowcaseConfirmationRole == role && Showcase.ShowcaseRole == role && Stage.ShowcaseLaunchRole == role);
        bound.Require(Showcase.ShowcaseCosmetic == cosmetic && Stage.ShowcaseLaunchCosmetic == cosmetic);
        bound.Require(Stage.ShowcaseLaunchEffectReady && Stage.ShowcaseLaunchEffectActive && !Stage.ShowcaseLineupVisible);
        bound.Require(Stage.ShowcaseLaunchFramingReady && Stage.ShowcaseLaunchHeroHeight >= LeastHeroHeight);
        bound.Require(Stage.ShowcaseLaunchAspectMask == 0b11);
        bound.Require(CombatFeedback.LastHeroLaunchRole == role);
    }

    private readonly record struct Counters(
        int Presentations, int Completions, int SkipRequests, int Signals, int HapticRequests, int EffectsPlayed, int EffectsEnded);
}
