/*
 * Turns boss events into cues, pulses, effects and camera shakes, and remembers the latest rune
 * result and target handoff of the local hero. That memory lies in the per-app Shared state, so it
 * is updated even when no component exists to play sound. Displays poll the two sequences and read
 * the other values when one has grown. Events that carry an age are dropped once they are too old;
 * those that need exact control of a late start go through PlayLate on the component, the simpler
 * ones through PlayAt and Pulse.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    /// <summary>
    /// Seconds, and inclusive: an age of exactly 0.75 still plays, while the rune limit below
    /// already refuses its own value.
    /// </summary>
    private const float LatestRecoverySignal = 0.75f;
    /// <summary>
    /// The same limit that CombatCameraFeedback.PlayBossRuneResult applies, so sound, label and
    /// shake of a rune result are accepted or refused together.
    /// </summary>
    private const float LatestBossRuneSignal = BossRunePresentationTiming.MaximumLateAge;
    private const float BossBlend = 0.94f, BossNear = 2.5f, BossFar = 26f;
    private static readonly Color RetaliationColor = new(1f, 0.38f, 0.12f);

    /// <summary>What last happened to the local hero. The displays show it when a sequence has grown.</summary>
    private sealed partial class Shared
    {
        /// <summary>
        /// Only ever raised, by one per event. Displays compare them with the number they last saw,
        /// so resetting one would hide events until it had caught up.
        /// </summary>
        public int RuneResults, Handoffs;
        public readonly TextBuffer RuneLabel = new(), HandoffLabel = new();
        public string RuneTitle = "";
        public HeroRoleId RuneRole, HandoffRole;
        public bool RuneIntercepted, HandoffAcquired;
        public CombatHaptic RuneHaptic;
        public float RuneAge, BossReactionOffset;
    }

    public static int LocalBossRuneResultSequence => State.Value.RuneResults;
    public static int LocalBossTargetHandoffSequence => State.Value.Handoffs;
    /// <summary>
    /// A span cannot be kept in a field of a class, so a display that needs the text later has to
    /// copy it.
    /// </summary>
    public static ReadOnlySpan<char> LastLocalBossRuneResultLabel => State.Value.RuneLabel.Span;
    public static string LastLocalBossRuneResultTitle => State.Value.RuneTitle;
    public static ReadOnlySpan<char> LastLocalBossTargetHandoffLabel => State.Value.HandoffLabel.Span;

    /// <summary>Whom the rune was meant for.</summary>
    public static HeroRoleId LastLocalBossRuneRole => State.Value.RuneRole;
    public static HeroRoleId LastLocalBossTargetHandoffRole => State.Value.HandoffRole;
    public static bool LastLocalBossRuneResultIntercepted => State.Value.RuneIntercepted;
    public static bool LastLocalBossTargetHandoffAcquired => State.Value.HandoffAcquired;
    public static CombatHaptic LastLocalBossRuneResultHaptic => State.Value.RuneHaptic;
    public static float LastLocalBossRuneResultPresentationAge => State.Value.RuneAge;

    /// <summary>Seconds that the last reaction of a boss had already sounded when it began here.</summary>
    public static float LastBossRuneBossReactionPlaybackOffset => State.Value.BossReactionOffset;

    public static void PlayPrismResolution(NetworkEnemyAction action, Vector3 position)
    {
        // Other actions have no resolution sound and pass without effect.
        if (action is not (NetworkEnemyAction.BossPrismCage or NetworkEnemyAction.BossPrismSweep))
            return;
        var isCage = action == NetworkEnemyAction.BossPrismCage;
        PlayWithPulse(isCage ? CombatCue.BossPrismCageImpact : CombatCue.BossPrismSweepImpact, position,
            isCage ? CombatHaptic.Critical : CombatHaptic.Heavy);
    }

    public static void PlayPrismSweepSafeArrival(Vector3 position)
        => PlayWithPulse(CombatCue.BossPrismSweepSafeArrival, position, CombatHaptic.Light);

    public static void PlayPrismSweepSafetyLost(Vector3 position)
        => PlayWithPulse(CombatCue.BossPrismSweepSafetyLost, position, CombatHaptic.Medium);

    /// <summary>A boss holds back while the party recovers. False when the message comes too late.</summary>
    public static bool PlayBossRecoveryPacing(Vector3 position, float presentationAge)
        => PlayRecoverySignal(CombatCue.BossWardenReassess, position, presentationAge);

    /// <summary>A boss that held back attacks again.</summary>
    /// <inheritdoc cref="PlayBossRecoveryPacing"/>
    public static bool PlayBossRecoveryResume(Vector3 position, float presentationAge)
        => PlayRecoverySignal(CombatCue.BossWardenResume, position, presentationAge);

    public static void PlayBossWeakPointOpen(EnemyArchetype archetype, Vector3 position)
    {
        // The warden has its own cue and a pulse of fixed strength; for other bosses the haptic
        // flag leaves the pulse to PlayAt.
        if (archetype == EnemyArchetype.RiftWarden)
            PlayWithPulse(CombatCue.BossWardenCoreOpen, position, CombatHaptic.Heavy);
        else
            PlayAt(CombatCue.BossWeakPointOpen, position, haptic: true);
    }

    public static void PlayBossWeakPointHit(EnemyArchetype archetype, Vector3 position)
    {
        if (archetype == EnemyArchetype.RiftWarden)
            PlayWithPulse(CombatCue.BossWardenCoreHit, position, CombatHaptic.Critical);
        else
            PlayAt(CombatCue.BossWeakPointHit, position, haptic: true);
    }

    /// <summary>The warden's prism breaks, or stands again.</summary>
    public static void PlayBossPoisePresentation(EnemyArchetype archetype, bool broken, Vector3 position)
    {
        // Only the warden has prism cues, so other archetypes stay silent.
        if (archetype != EnemyArchetype.RiftWarden)
            return;
        if (broken)
            PlayWithPulse(CombatCue.BossWardenPrismShatter, position, CombatHaptic.Critical);
        else
            PlayWithPulse(CombatCue.BossWardenPrismReform, position, CombatHaptic.Medium);
    }

    public static void PlayLocalBossTargetLock()
    {
        Play(CombatCue.BossTargetLock);
        Pulse(CombatHaptic.Critical);
    }

    /// <summary>A boss turns its runes on the local hero, or away from it.</summary>
    public static void PlayLocalBossTargetHandoff(bool acquired, HeroRoleId role, Vector3 position)
    {
        // There is no age check and no result here: every call counts as a new handoff, and
        // calling twice for one event shows it twice.
        var shared = State.Value;
        shared.Handoffs++;
        (shared.HandoffRole, shared.HandoffAcquired) = (role, acquired);
        shared.HandoffLabel.Set(CombatHudText.RuneTargetHandoff(role, acquired));
        // Relies on the cues of a group standing in role order: acquired with role 1 gives
        // BossTargetAcquireZidu. The role must be 0 to 2, since BossTargetAcquireRidu plus 3 is
        // already BossTargetReleaseRidu.
        PlayWithPulse((acquired ? CombatCue.BossTargetAcquireRidu : CombatCue.BossTargetReleaseRidu) + (int)role, position,
            acquired ? CombatHaptic.Critical : CombatHaptic.Light);
    }

    /// <summary>How a boss rune ended for the local hero. False when it comes too late to tell.</summary>
    /// <param name="resolvedRole">Who dealt with the rune, if anybody did.</param>
    public static bool PlayLocalBossRuneResult(HeroRoleId targetRole, HeroRoleId? resolvedRole, bool hit, bool dodged,
        bool intercepted, Vector3 point, float presentationAge)
    {
        // An event that seems to lie in the future counts as happening now.
        var age = MathF.Max(presentationAge, 0f);
        // Leaves before anything is written, so a late result neither raises the sequence nor
        // replaces the label of the one before.
        if (age >= LatestBossRuneSignal)
            return false;

        var shared = State.Value;
        shared.RuneResults++;
        // The label gets both roles, as the hero who dealt with the rune may not be the one it was
        // meant for.
        shared.RuneLabel.Set(CombatHudText.RuneResult(targetRole, resolvedRole, hit, dodged, intercepted));
        shared.RuneTitle = CombatHudText.RuneResultTitle(hit, dodged, intercepted);
        (shared.RuneRole, shared.RuneIntercepted, shared.RuneAge) = (targetRole, intercepted, age);

        // The effect takes the colour of whoever dealt with the rune, and the target's only if
        // nobody did. RuneRole above keeps the target in both cases.
        var color = HeroRoleCatalog.Get(resolvedRole ?? targetRole).AccentColor;
        CombatVfx.BossRuneResult(point, color, hit, dodged, intercepted, age);
        // The answer is ignored: when none of the three flags is set the camera returns false and
        // does not shake, yet the result is still told with the clear cue.
        CombatCameraFeedback.PlayBossRuneResult(hit, dodged, intercepted, age);

        // The first matching arm wins, in the same order as in the camera: intercepted, then
        // dodged, then hit. A rune both intercepted and hit therefore gives BossRuneLocalIntercept
        // with a Heavy pulse.
        var (cue, haptic) = (intercepted, dodged, hit) switch
        {
            (true, _, _) => (CombatCue.BossRuneLocalIntercept, CombatHaptic.Heavy),
            (_, true, _) => (CombatCue.BossRuneLocalDodge, CombatHaptic.Medium),
            (_, _, true) => (CombatCue.BossRuneLocalHit, CombatHaptic.Damage),
            _ => (CombatCue.BossRuneLocalClear, CombatHaptic.Light),
        };
        // Stored before the pulse is tried, so displays know the kind even if the player feels
        // nothing.
        shared.RuneHaptic = haptic;
        // Neither answer is checked. The result counts as told even if there is no component or
        // the pulse comes too late, because the label and effects do not depend on them.
        PlayLocalBossRuneResultAudio(cue, age);
        PlayLocalBossRuneResultHaptic(haptic, age);
        return true;
    }

    /// <summary>
    /// Passes no position, and zeros where PlayBossRuneBossReaction passes BossBlend, BossNear and
    /// BossFar. False without a component.
    /// </summary>
    public static bool PlayLocalBossRuneResultAudio(CombatCue cue, float presentationAge)
        => TryGetInstance() is { } service
            && service.PlayLate(cue, presentationAge, LatestBossRuneSignal, service.localRuneResult, default, 0f, 0f, 0f);

    /// <summary>What a boss sounds like when one of its runes is answered.</summary>
    public static bool PlayBossRuneBossReaction(BossRuneBossReaction reaction, Vector3 position,
        float presentationAge)
    {
        // Any reaction besides the first two sounds like a cracking shield.
        var cue = reaction switch
        {
            BossRuneBossReaction.CoreFlare => CombatCue.BossRuneCoreFlare,
            BossRuneBossReaction.EnergyBackflow => CombatCue.BossRuneEnergyBackflow,
            _ => CombatCue.BossRuneShieldCrack,
        };
        // Without a component the call yields null, and the comparison with true turns that into
        // "not heard".
        var isHeard = TryGetInstance()?.PlayLate(cue, presentationAge, LatestBossRuneSignal, null, position, BossBlend, BossNear, BossFar) == true;
        // Written only when the cue was accepted; otherwise the offset of the last one heard
        // stays.
        if (isHeard)
            State.Value.BossReactionOffset = MathF.Max(presentationAge, 0f);
        return isHeard;
    }

    /// <summary>What a hero sounds like who meets a boss rune.</summary>
    public static bool PlayBossRuneContact(BossRuneCharacterReaction reaction, HeroRoleId role, Vector3 position,
        float presentationAge)
    {
        // Each role has its own entry in runeContacts. The clamp keeps the index within 0 to 2
        // even for an unexpected role value.
        return TryGetInstance() is { } service && service.PlayLate(ContactCue(reaction, role), presentationAge, LatestBossRuneSignal,
            service.runeContacts[Math.Clamp((int)role, 0, 2)], position, 0.92f, 1.25f, 14f);
    }

    /// <summary>
    /// Asks with the same cue and age limit as PlayBossRuneContact, so both judge the same sound.
    /// Without a component the answer is false, which does not mean that something is playing.
    /// </summary>
    public static bool IsBossRuneContactOver(BossRuneCharacterReaction reaction, HeroRoleId role, float presentationAge)
        => TryGetInstance()?.IsOver(ContactCue(reaction, role), presentationAge, LatestBossRuneSignal) == true;

    /// <summary>
    /// Has no cue of its own and borrows that of a party rally; the pulse sets it apart.
    /// </summary>
    public static void PlayTrinityClear()
    {
        Play(CombatCue.PartyRally);
        Pulse(CombatHaptic.Critical);
    }

    public static void PlayTrinityBreak()
    {
        Play(CombatCue.BossPhase);
        Pulse(CombatHaptic.Damage);
    }

    /// <summary>A hero evaded the blow with which a boss answers the joint strike.</summary>
    /// <param name="local">The hero is this player's own, who also feels it.</param>
    public static void PresentTrinityRetaliationDodge(HeroRoleId role, Vector3 position, bool local)
    {
        // Only the pulse depends on who dodged; the rings and the burst below appear for every
        // hero.
        if (local)
            Pulse(CombatHaptic.Critical);
        var color = HeroRoleCatalog.Get(role).AccentColor;
        // The rings are placed on the floor beneath the hero, the larger in the hero's colour and
        // the smaller in that of the retaliation. The burst starts above the position itself.
        CombatVfx.Ring(ArenaFloor.Below(position), color, 2.4f, 0.3f);
        CombatVfx.Ring(ArenaFloor.Below(position), RetaliationColor, 1.25f, 0.18f);
        CombatVfx.Burst(position + Vectors.Up, color.Lighten(0.42f), 9, 1.9f);
    }

    /// <summary>
    /// Reactions other than a dodge or a guard use the role's impact cue, with the combo step fixed
    /// at 1 because no combo is involved.
    /// </summary>
    private static CombatCue ContactCue(BossRuneCharacterReaction reaction, HeroRoleId role) => reaction switch
    {
        BossRuneCharacterReaction.DodgeRecovery => CombatCue.PerfectDodge,
        BossRuneCharacterReaction.InterceptGuard => CombatCue.GuardImpact,
        _ => ImpactCue(role, comboStep: 1),
    };

    /// <summary>
    /// True means that the signal was in time, not that it was heard, since PlayAt reports nothing
    /// back. A negative age passes as fresh.
    /// </summary>
    private static bool PlayRecoverySignal(CombatCue cue, Vector3 position, float age)
    {
        if (age > LatestRecoverySignal)
            return false;
        PlayAt(cue, position);
        return true;
    }

    /// <summary>A cue whose pulse has a strength of its own, and is felt even where nothing can be heard.</summary>
    private static void PlayWithPulse(CombatCue cue, Vector3 position, CombatHaptic haptic)
    {
        // The haptic flag is left off, so that the only pulse requested is the one given here.
        PlayAt(cue, position);
        Pulse(haptic);
    }
}
