/*
 * Holds what a hero's visual reports about boss runes, and the calls that ask it to react to them.
 * The instance counters, maxima and last values start at zero and can be set only inside the
 * class. The calls that play a reaction answer false and change nothing, so the one result worked
 * out here is the contact position, taken from the hero's centre.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    /// <summary>
    /// These four belong to the class and not to one hero, so they are read through the type name.
    /// They are constants and hold no state between games.
    /// </summary>
    public static int BossRuneTargetAcquirePoses => 0;
    public static int BossRuneTargetReleasePoses => 0;
    public static int BossRuneTargetAcquireRoleMask => 0;
    public static int BossRuneTargetReleaseRoleMask => 0;
    public int BossRuneHitStaggerPresentations { get; private set; }
    public int BossRuneDodgeRecoveryPresentations { get; private set; }
    public int BossRuneInterceptGuardPresentations { get; private set; }
    public int BossRuneAuthoredReactionTriggersPlayed { get; private set; }
    public int BossRuneReadabilityPresentations { get; private set; }
    public int BossRuneSocketAccentPresentations { get; private set; }
    public int BossRuneSocketTrailPresentations { get; private set; }
    public int BossRuneContactSocketPresentations { get; private set; }
    public int BossRuneContactSocketMask { get; private set; }
    public int BossRuneDodgeAfterimagePresentations { get; private set; }
    public int BossRuneRoleGlyphPresentations { get; private set; }
    public int BossRuneAuthoredReactionSeekApplications { get; private set; }
    public int BossRuneLatePresentationsSkipped { get; private set; }
    public int BossRuneTargetAcquirePosePresentations { get; private set; }
    public int BossRuneTargetReleasePosePresentations { get; private set; }
    public int BossRuneImpactHolds { get; private set; }
    public int BossRuneImpactHoldLateSkips { get; private set; }
    public float MaximumBossRuneReadabilityOffset { get; private set; }
    public float MaximumBossRuneRoleGlyphScreenDiameter { get; private set; }
    public float MaximumBossRuneRoleGlyphLineWidth { get; private set; }
    public float MaximumBossRuneRoleGlyphLodScale { get; private set; }
    /// <summary>
    /// The last values are zero both before any presentation and after one of age zero, so they
    /// cannot tell the two apart; a counter has to be read for that.
    /// </summary>
    public float LastBossRunePresentationAge { get; private set; }
    public float MaximumBossRunePresentationAge { get; private set; }
    public float LastBossRuneRoleGlyphPresentationAge { get; private set; }
    public float MaximumBossRuneAuthoredReactionSeekError { get; private set; }
    public float MaximumBossRuneTargetHandoffPose { get; private set; }
    public float LastBossRuneImpactHoldDuration { get; private set; }
    public Vector3 LastBossRuneContactPosition { get; private set; }
    /// <summary>
    /// Reads None until it is set, because None is the first member of the enum and so its default.
    /// The active reaction below starts the same way, and a new member placed before None would
    /// change both.
    /// </summary>
    public BossRuneContactSocket LastBossRuneContactSocket { get; private set; }
    public BossRuneCharacterReaction ActiveBossRuneReaction { get; private set; }
    public bool BossRuneAuthoredReactionContractReady => false;

    /// <summary>
    /// The answer is false for any source and age, and the reaction, contact and age values above
    /// keep what they had. The two calls below behave alike.
    /// </summary>
    public bool PlayBossRuneHitStagger(Vector3 sourcePosition, float presentationAge) => false;
    public bool PlayBossRuneDodgeRecovery(Vector3 threatDirection, float presentationAge) => false;
    public bool PlayBossRuneInterceptGuard(Vector3 sourcePosition, float presentationAge) => false;

    /// <summary>Turns to the hero who gave the rune away or took it.</summary>
    public bool PlayBossRuneTargetHandoffPose(bool acquired, Vector3 counterpartPosition) => false;

    /// <summary>Moves the body aside for a moment, so that the rune stays in sight.</summary>
    public void ShowBossRuneReadabilityOffset(Vector3 worldOffset, float duration) { }
    /// <summary>
    /// The reaction makes no difference: each gets the centre, 0.9 above Position, so a hero at
    /// height 1 is met at 1.9. It is worked out at each call and follows the hero, unlike
    /// LastBossRuneContactPosition, which is a stored value.
    /// </summary>
    public Vector3 GetBossRuneContactPosition(BossRuneCharacterReaction reaction) => CenterVfxPosition;

    /// <summary>
    /// Takes the three measures without keeping them; the role glyph maxima above stay as they are.
    /// </summary>
    public void RecordBossRuneRoleGlyphReadability(float screenDiameter, float lineWidth, float lodScale) { }
}
