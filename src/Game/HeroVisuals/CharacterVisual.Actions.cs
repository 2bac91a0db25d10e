/*
 * Holds the attack, skill and dash side of a hero's visual: counters that others may read but only
 * this class may set, and the calls that gameplay makes when an action begins, lands or ends. The
 * calls here leave the counters and the pose as they are, and those that answer, answer false. No
 * order of calls is therefore needed among them.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    public int AuthoredTriggersPlayed { get; private set; }
    public int AuthoredActionTriggersPlayed { get; private set; }
    public int AuthoredAttackContactEvents { get; private set; }
    public int AuthoredSkillReleaseEvents { get; private set; }
    public int RiduComboContactMask { get; private set; }
    public int RiduWeaponSideMask { get; private set; }
    public int AuthoredContactArcs { get; private set; }
    public int TargetedContactArcs { get; private set; }
    public int ZiduShieldContactEvents { get; private set; }
    public int ZiduTargetedShieldContacts { get; private set; }
    public int ZiduAttackPlantCompletions { get; private set; }
    public int RiduDashCancelTransitions { get; private set; }
    public int NetworkDirectionalActionPresentations { get; private set; }
    public int NetworkActionLocomotionInterruptions { get; private set; }
    public int NetworkDashPresentations { get; private set; }
    public int NetworkDashTimelineSeeks { get; private set; }
    public int NetworkDashLateSkips { get; private set; }
    public int NetworkAttackPresentations { get; private set; }
    public int NetworkAttackTimelineSeeks { get; private set; }
    public int NetworkAttackLateSkips { get; private set; }
    public int NetworkAttackHitStops { get; private set; }
    public int NetworkAttackHitStopLateSkips { get; private set; }
    public float MaximumAuthoredContactDistance { get; private set; }
    /// <summary>
    /// Starts at 1 while the maximum above starts at 0, because a lowest value has to begin at the
    /// top of its range. A reading of 1 therefore also stands for nothing recorded.
    /// </summary>
    public float MinimumNetworkActionDirectionAlignment { get; private set; } = 1f;
    /// <summary>
    /// Summed afresh at each read from three counters, the footsteps being kept with the movement
    /// members: 4 steps, 2 contacts and 1 release give 7.
    /// </summary>
    public int AuthoredAnimationEventCount => AuthoredFootstepEvents + AuthoredAttackContactEvents + AuthoredSkillReleaseEvents;
    /// <summary>
    /// Constant false, as are the two flags below, so code that waits for an action to end is not
    /// held up by them.
    /// </summary>
    public bool AttackPresentationActive => false;
    public bool AttackPlantActive => false;
    public bool DashPresentationActive => false;

    /// <param name="variant">1 to 3, the step of Ridu's combo.</param>
    public void PlayAttack(int variant, float presentationAge) { }

    /// <summary>
    /// Answers false whatever the variant, direction or age, so a caller that branches on the
    /// result takes its false branch.
    /// </summary>
    public bool PlayNetworkAttack(int variant, Vector3 worldDirection, Vector3 contactPoint, float presentationAge)
        => false;

    /// <summary>The point that the next blow aims at.</summary>
    public void SetAttackContactTarget(Vector3 worldPosition) { }

    /// <summary>Plants the feet for a blow, until it is completed or cancelled.</summary>
    public void BeginAttackPlant(Vector3 worldDirection, float duration) { }
    /// <summary>
    /// Needs no plant to be open, and neither does the cancel below: both can be called twice or
    /// without a beginning.
    /// </summary>
    public void CompleteAttackPlant() { }
    public void CancelAttackPlant() { }
    public void BeginNetworkDirectionalAction(Vector3 worldDirection, float duration) { }

    /// <summary>Freezes the body for the moment of a hit. False when that moment is over.</summary>
    public bool PlayNetworkAttackHitStop(float presentationAge, float fullDuration) => false;
    public void PlayDash(bool cancelledAttack, float presentationAge) { }
    public bool PlayNetworkDash(Vector3 worldDirection, bool cancelledAttack, float presentationAge) => false;
    public bool PlaySkill(float presentationAge) => false;
    public void CancelSkillPresentation() { }
    public void PlayIdle() { }
    public void OnAuthoredAttackContact() { }
    public void OnAuthoredSkillRelease() { }
}
