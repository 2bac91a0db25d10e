/*
 * Gathers what tests can read about a hero: counts, maxima and masks that other methods of the
 * class write as they show things, and checks worked out anew at each read. Counters belong to one
 * hero, except those in Shared, which add up over all heroes of the app. Several properties read
 * live state, or pass on values from helpers such as the aura, foot placement, marks and
 * equipment, and give false, 0 or -1 when the helper is missing. SampleController works the other
 * way round: it reads the animation controller and records how far it strays from the hero's own
 * state. The Production checks build on each other up to ProductionModelContractReady, and
 * ProductionModelDiagnostic spells out their results.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// What the hero has shown so far, and whether its model has all that the game asks of one. Tests and testers read this; nothing here
// changes what is shown. Masks have one bit for each role or kind. The checks search the model, so they are not for every frame.
public sealed partial class CharacterVisual
{
    private const float LightHitBelow = 0.8f;
    private const float RecoveredWithin = 0.12f; // of the run's cycle

    /// <summary>
    /// Heroes reach their common totals through Value. As SharedCounters is a class, a change made
    /// by one hero is seen by the others.
    /// </summary>
    private static readonly PerApp<SharedCounters> Shared = new();

    /// <summary>
    /// While this is set, SampleController looks for a moment when the run is playing again and in
    /// step. It clears the flag once that is found, so one wait gives one recovery.
    /// </summary>
    private bool awaitingLocomotionRecovery;

    private sealed class SharedCounters
    {
        /// <summary>
        /// Acquires and Releases are counts; the rest are masks of roles. Two heroes of the same
        /// role therefore add 2 to a count but leave a single bit in a mask.
        /// </summary>
        public int Acquires, Releases, AcquireRoles, ReleaseRoles, Intro, IntroIdle, IntroSignature, Lineup, LineupIdle;
    }

    // Of all heroes together.
    public static int BossRuneTargetAcquirePoses => Shared.Value.Acquires;
    public static int BossRuneTargetReleasePoses => Shared.Value.Releases;
    public static int BossRuneTargetAcquireRoleMask => Shared.Value.AcquireRoles;
    public static int BossRuneTargetReleaseRoleMask => Shared.Value.ReleaseRoles;
    public static int HeroIntroPoseRoleMask => Shared.Value.Intro;
    public static int HeroIntroCompanionIdleRoleMask => Shared.Value.IntroIdle;
    public static int HeroIntroSignatureVfxRoleMask => Shared.Value.IntroSignature;
    public static int LineupSelectionPoseRoleMask => Shared.Value.Lineup;
    public static int LineupCompanionIdleRoleMask => Shared.Value.LineupIdle;

    // The model's controller and clips.
    public int AuthoredTriggersPlayed { get; private set; }
    public int AuthoredActionTriggersPlayed { get; private set; }
    public int AuthoredFootstepEvents { get; private set; }
    public int AuthoredAttackContactEvents { get; private set; }
    public int AuthoredSkillReleaseEvents { get; private set; }
    /// <summary>
    /// Summed at each read from the three counters above, so it cannot drift from them.
    /// </summary>
    public int AuthoredAnimationEventCount => AuthoredFootstepEvents + AuthoredAttackContactEvents + AuthoredSkillReleaseEvents;

    // Walking.
    public int DirectionalPoseApplications { get; private set; }
    public int PivotTransitions { get; private set; }
    public int LocomotionStarts { get; private set; }
    public int LocomotionStops { get; private set; }
    public int LocomotionPhaseSamples { get; private set; }
    public int LocomotionPhaseWraps { get; private set; }
    public int LocomotionPhaseRecoveries { get; private set; }
    public float MaximumDirectionalPose { get; private set; }
    public float MaximumPivotYaw { get; private set; }
    public float MaximumBoundaryPitch { get; private set; }
    public float MaximumLocomotionPhaseStep { get; private set; }
    public float MaximumLocomotionRecoveryPhaseError { get; private set; }
    /// <summary>
    /// The present speed of the locomotion blend, not a record: it falls again when the hero stops.
    /// </summary>
    public float MovementPresentationBlend => locomotion.Speed;

    // Blows and dashes.
    public int PriorityInterruptions { get; private set; }
    public int RiduComboContactMask { get; private set; }
    public int RiduWeaponSideMask { get; private set; }
    public int RiduDashCancelTransitions { get; private set; }
    public int AuthoredContactArcs { get; private set; }
    public int TargetedContactArcs { get; private set; }
    public int ZiduShieldContactEvents { get; private set; }
    public int ZiduTargetedShieldContacts { get; private set; }
    public int ZiduAttackPlantCompletions { get; private set; }
    public float MaximumAuthoredContactDistance { get; private set; }
    public bool AttackPresentationActive => attack.IsRunning;
    public bool AttackPlantActive => attackPlant.IsRunning;
    public bool DashPresentationActive => dash.IsRunning;

    // Those of other players.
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
    /// <summary>
    /// Starts at 1 so that a lower value can replace it; from 0, an alignment of 0.9 would never
    /// show up. It also reads 1 before anything has been measured, so look at the number of
    /// presentations as well.
    /// </summary>
    public float MinimumNetworkActionDirectionAlignment { get; private set; } = 1f;

    // Being hit. The masks of directions have 1 for a push ahead, 2 to the right, 4 back and 8 to the left.
    public int SurvivalHitReactionPresentations { get; private set; }
    public int SurvivalHitReactionSeekApplications { get; private set; }
    public int SurvivalHitReactionLateSkipped { get; private set; }
    public int LightHitPresentations { get; private set; }
    public int HeavyHitPresentations { get; private set; }
    public int GuardedHitReactions { get; private set; }
    public int BaseHitTriggersPlayed { get; private set; }
    public int ZiduGuardImpactPresentations { get; private set; }
    public int DirectionalHitPoseMask { get; private set; }
    /// <summary>
    /// Filled by SampleController from what the controller holds, while DirectionalHitPoseMask is
    /// not. A bit that is in one and not in the other points to a direction that was not seen on
    /// both sides.
    /// </summary>
    public int DirectionalHitAnimatorMask { get; private set; }
    public int DirectionalHitAnimatorSamples { get; private set; }
    public int HitStrengthPoseMask { get; private set; }
    /// <summary>
    /// Bit 1 is a light hit and bit 2 a heavy one, so 3 means that the controller has held both.
    /// </summary>
    public int HitStrengthAnimatorMask { get; private set; }
    public int HitStrengthAnimatorSamples { get; private set; }
    public float LastSurvivalHitReactionPresentationAge { get; private set; }
    /// <summary>
    /// The length of the difference between two directions. For unit vectors it is 0 when they
    /// agree, about 1.41 at right angles and 2 when they are opposed.
    /// </summary>
    public float MaximumDirectionalHitAnimatorError { get; private set; }
    public float MaximumHitStrengthAnimatorError { get; private set; }
    public float MaximumLightHitOffset { get; private set; }
    public float MaximumHeavyHitOffset { get; private set; }

    // Falling, and being helped up.
    public int DownedTransitionsPlayed { get; private set; }
    public int DownedLandingPresentations { get; private set; }
    public int DirectionalDownedPoseMask { get; private set; }
    /// <summary>
    /// Sampled only while the hero is down. The flinch has its own mask above, so the two do not
    /// mix.
    /// </summary>
    public int DirectionalDownedAnimatorMask { get; private set; }
    public int DirectionalDownedAnimatorSamples { get; private set; }
    public int ReviveTransitionsPlayed { get; private set; }
    public int ReviveRisePresentations { get; private set; }
    public int ReviveApproachesStarted { get; private set; }
    public int ReviveApproachesEnded { get; private set; }
    public int ReviveChannelsStarted { get; private set; }
    public int ReviveChannelsEnded { get; private set; }
    public int ReviveChannelVfxPulses { get; private set; }
    public float MaximumDirectionalDownedAnimatorError { get; private set; }
    public float MaximumDownedDirectionContinuityError { get; private set; }
    public bool ReviveApproachActive => reviveApproaching;
    public float ReviveApproachPhase => reviveApproachPhase;
    public bool ReviveChannelActive => reviveChanneling;
    /// <summary>
    /// Gives 0 when no channel is running, which looks the same as standing on the target. Ask
    /// ReviveChannelActive first.
    /// </summary>
    public float ReviveChannelTargetDistance => reviveChanneling ? Vector3.Distance(Position, reviveChannelTarget) : 0f;

    // The protection after a revive.
    public int ReviveProtectionResultAuraPresentations { get; private set; }
    public int ReviveProtectionResultAuraTimelineSeeks { get; private set; }
    public int ReviveProtectionResultAuraLateSkipped { get; private set; }
    public float LastReviveProtectionResultAuraPresentationAge { get; private set; }
    /// <summary>
    /// The aura may not exist. The patterns here and the fallbacks below turn that into false or 0,
    /// so tests can read these at any time.
    /// </summary>
    public bool ReviveProtectionAuraActive => reviveProtectionAura is { Active: true };
    public bool ReviveProtectionEndingWarningActive => reviveProtectionAura is { EndingWarningActive: true };
    public int ReviveProtectionAuraPresentations => reviveProtectionAura?.Presentations ?? 0;
    public int ReviveProtectionEndingWarnings => reviveProtectionAura?.EndingWarnings ?? 0;
    public int ReviveProtectionEndingWarningTimelineSeeks => reviveProtectionAura?.EndingWarningTimelineSeeks ?? 0;
    public float LastReviveProtectionEndingWarningPresentationAge => reviveProtectionAura?.LastEndingWarningPresentationAge ?? 0f;
    public float ReviveProtectionAuraFraction => reviveProtectionAura?.Fraction ?? 0f;

    // A boss's runes.
    public int BossRuneHitStaggerPresentations { get; private set; }
    public int BossRuneDodgeRecoveryPresentations { get; private set; }
    public int BossRuneInterceptGuardPresentations { get; private set; }
    /// <summary>
    /// Counts what TryBeginReaction refused, which includes timely messages to a hero who was down.
    /// </summary>
    public int BossRuneLatePresentationsSkipped { get; private set; }
    public int BossRuneAuthoredReactionTriggersPlayed { get; private set; }
    /// <summary>
    /// Can be lower than the number of triggers played, since a trigger may be taken without the
    /// seek into its clip being applied.
    /// </summary>
    public int BossRuneAuthoredReactionSeekApplications { get; private set; }
    public int BossRuneReadabilityPresentations { get; private set; }
    public int BossRuneSocketAccentPresentations { get; private set; }
    public int BossRuneSocketTrailPresentations { get; private set; }
    public int BossRuneContactSocketPresentations { get; private set; }
    /// <summary>
    /// One bit for each BossRuneContactSocket, placed by its number in the enum. ShowContactSocket
    /// sets the bits, and they add up over the hero's reactions.
    /// </summary>
    public int BossRuneContactSocketMask { get; private set; }
    public int BossRuneDodgeAfterimagePresentations { get; private set; }
    public int BossRuneRoleGlyphPresentations { get; private set; }
    public int BossRuneTargetAcquirePosePresentations { get; private set; }
    public int BossRuneTargetReleasePosePresentations { get; private set; }
    public int BossRuneImpactHolds { get; private set; }
    /// <summary>
    /// Together with BossRuneImpactHolds this gives the number of calls to HoldImpact, as each call
    /// adds to one of the two.
    /// </summary>
    public int BossRuneImpactHoldLateSkips { get; private set; }
    public float MaximumBossRuneReadabilityOffset { get; private set; }
    public float MaximumBossRuneRoleGlyphScreenDiameter { get; private set; }
    public float MaximumBossRuneRoleGlyphLineWidth { get; private set; }
    public float MaximumBossRuneRoleGlyphLodScale { get; private set; }
    public float MaximumBossRunePresentationAge { get; private set; }
    public float MaximumBossRuneAuthoredReactionSeekError { get; private set; }
    /// <summary>
    /// Held by runePose and not here, so it starts again when a new body brings a new pose, while
    /// the counters around it go on.
    /// </summary>
    public float MaximumBossRuneTargetHandoffPose => runePose.LongestHandoffStep;
    public float LastBossRunePresentationAge { get; private set; }
    public float LastBossRuneRoleGlyphPresentationAge { get; private set; }
    /// <summary>
    /// The length asked for, whether or not the hold took place. BossRuneImpactHolds tells how many
    /// did.
    /// </summary>
    public float LastBossRuneImpactHoldDuration { get; private set; }
    public Vector3 LastBossRuneContactPosition { get; private set; }
    /// <summary>
    /// Before the first contact this is simply the enum's zero value, so it means something only
    /// once BossRuneContactSocketPresentations is above 0.
    /// </summary>
    public BossRuneContactSocket LastBossRuneContactSocket { get; private set; }

    // Poses on the stages.
    public int HeroIntroPosePresentations { get; private set; }
    public int HeroIntroCompanionIdlePresentations { get; private set; }
    public int HeroIntroSignatureVfxPresentations { get; private set; }
    public int LastHeroIntroSignatureVfxParts { get; private set; }
    public int LineupSelectionPosePresentations { get; private set; }
    public int LineupCompanionIdlePresentations { get; private set; }
    /// <summary>
    /// Like the lineup role below, this holds the enum's zero value until a pose has been shown.
    /// Check the matching count before trusting it.
    /// </summary>
    public HeroRoleId LastHeroIntroPoseRole { get; private set; }
    public HeroRoleId LastLineupSelectionPoseRole { get; private set; }

    // Feet and hands.
    public bool FootPlacementReady => footPlacement.Exists();
    /// <summary>
    /// The same test as for the feet, because one component places both feet and reviving hands.
    /// </summary>
    public bool ReviveHandIkReady => footPlacement.Exists();
    public int FootPlacementApplications => footPlacement?.Applications ?? 0;
    public int ReviveHandIkApplications => footPlacement?.ReviveIkApplications ?? 0;
    public int ReviveHandIkReleases => footPlacement?.ReviveIkReleases ?? 0;
    public int ReviveHandIkRoleMask => footPlacement?.ReviveIkRoleMask ?? 0;
    public float MaximumFootPlacementCorrection => footPlacement?.MaximumCorrection ?? 0f;
    public float MaximumReviveHandIkReach => footPlacement?.MaximumReviveIkReach ?? 0f;
    public float MaximumReviveHandIkTargetError => footPlacement?.MaximumReviveIkTargetError ?? 0f;

    // What makes the hero stand out.
    public bool CombatReadabilityActive => combatReadabilityBlend >= 0.5f;
    public int CombatReadabilityMaterialCount => materialStates.Length; // each of them can light up
    /// <summary>
    /// Asks for at least five children. Without marks the comparison is made with null, which gives
    /// false.
    /// </summary>
    public bool ReadabilityFootprintReady => marks?.Footprint.Children.Length > 4;
    public bool LocalHeroLocatorReady => marks?.Locator is { } locator && locator.Find("Left") != null && locator.Find("Right") != null;
    /// <summary>
    /// Gives -1 when there is no locator, because 0 would read as a perfect heading. A test that
    /// only asks for a small error would let -1 pass, so ask LocalHeroLocatorReady too.
    /// </summary>
    public float LocalHeroLocatorHeadingError => marks?.Locator is { } locator ? Rotations.Angle(locator.Rotation, Rotation) : -1f;
    /// <summary>
    /// The count is asked first because TrueForAll is true for an empty list, and a hero without
    /// parts would pass.
    /// </summary>
    public bool CombatLightingLayerReady => BodyRenderers() is { Count: > 0 } parts && parts.TrueForAll(static part => part.Owner.Layer == HeroLayer);

    /// <summary>
    /// If any link on the way to the material is missing, the left side is null and does not match
    /// the shader.
    /// </summary>
    public bool ContactShadowReady
        => marks?.Footprint.Find("Contact Shadow")?.Get<MeshRenderer>()?.SharedMaterial?.Shader == Shader.ContactShadow;

    // The model. All of this is false or 0 for the figure that stands in for one.
    public int ZiduUpperArmCoverCount { get; private set; }
    public int ZiduUpperArmCoverLodRegistrations { get; private set; }
    public int ProductionLodTransitionProbes { get; private set; }
    public bool ZiduUpperArmCoverRequired { get; private set; }
    /// <summary>
    /// A model that needs no covers passes without any. One that does needs exactly two, with at
    /// least four registrations in the levels of detail between them.
    /// </summary>
    public bool ZiduUpperArmCoverReady => !ZiduUpperArmCoverRequired || (ZiduUpperArmCoverCount == 2 && ZiduUpperArmCoverLodRegistrations > 3);
    /// <summary>
    /// One skinned part is enough, so rigid parts may stand beside it. A body of rigid parts alone
    /// does not pass.
    /// </summary>
    public bool UsesImportedSkinnedModel => ModelProfile.Exists() && BodyRenderers().Exists(static part => part is SkinnedMeshRenderer);
    public bool ProductionHumanoidReady => animator.Exists() && ModelProfile?.Skeleton != null;
    public bool ProductionAttachmentContractReady => ModelProfile is { ProductionAttachmentContractReady: true };
    public bool ProductionBindingOwnershipReady => ModelProfile is { BindingOwnershipContractReady: true };
    public bool ProductionEquipmentContractReady => equipment is { ContractReady: true };
    public int ExternalEquipmentCount => equipment?.ExternalEquipmentCount ?? 0;
    public int ProductionLodCount => Details?.Levels.Count ?? 0;
    public bool AnimationEventBridgeReady => animator.Exists() && animator.Get<CharacterAnimationEventRelay>() is { Ready: true };

    /// <summary>
    /// Each parameter must have the right kind as well as the name. A Float where a Bool is wanted
    /// fails the check.
    /// </summary>
    public bool AnimationContractReady => HasParameter(CharacterAnimationContract.ActionPhase, ParameterKind.Float)
        && HasParameter(CharacterAnimationContract.ActionSpeed, ParameterKind.Float)
        && HasParameter(CharacterAnimationContract.IsActing, ParameterKind.Bool);

    /// <summary>
    /// Not part of ProductionModelContractReady, since a model can do without these: a stagger
    /// still shows the common hit, and a dodge falls back to the dash.
    /// </summary>
    public bool BossRuneAuthoredReactionContractReady => HasParameter(CharacterAnimationContract.BossRuneHit, ParameterKind.Trigger)
        && HasParameter(CharacterAnimationContract.BossRuneDodge, ParameterKind.Trigger)
        && HasParameter(CharacterAnimationContract.BossRuneIntercept, ParameterKind.Trigger);

    /// <summary>Hits land on the trunk: not at the knees, not on the head, and not beside the body.</summary>
    public bool ProductionHitAnchorContractReady
    {
        get
        {
            // The heights below are only worth measuring when the attachments are in order, so
            // that is settled first.
            if (!ProductionAttachmentContractReady)
                return false;
            // Both are measured from the ground under the hero, so the result does not depend on
            // how high the hero stands in the world.
            var (height, hit) = (PresentationHeadPosition.Y - PresentationGroundPosition.Y, HitVfxPosition - PresentationGroundPosition);
            // With a head 1.8 above the ground, a hit may land from 0.63 to 1.476 up and at most
            // 0.65 to the side. The least height of 0.8 stops a collapsed model, whose limits
            // would shrink with it, from passing.
            return height >= 0.8f && hit.Y >= 0.35f * height && hit.Y <= 0.82f * height && hit.Flat().Length() <= 0.65f;
        }
    }

    /// <summary>Three levels or more, each for a smaller hero than the one before, and the last with less to draw than the first.</summary>
    public bool ProductionLodTransitionContractReady
    {
        get
        {
            // Reading this property changes the count, so a debugger or log that reads it adds a
            // probe too.
            ProductionLodTransitionProbes++;
            // Each level is paired with the next: heights of 0.6, 0.3 and 0.1 give the pairs 0.6
            // with 0.3 and 0.3 with 0.1, and both must fall. Equal heights fail. Only the last
            // level needs fewer renderers than the first; those between need just one or more.
            return Details?.Levels is { Count: >= 3 } levels && levels.All(static level => level.Renderers.Count > 0)
                && levels.Zip(levels.Skip(1)).All(static pair => pair.Second.Height < pair.First.Height)
                && levels[^1].Renderers.Count < levels[0].Renderers.Count;
        }
    }

    /// <summary>No part wears the plain material of something that was never given one.</summary>
    public bool ProductionMaterialContractReady => ModelProfile.Exists() && BodyRenderers() is { Count: > 0 } parts
        && parts.SelectMany(static part => part.SharedMaterials.ToArray()).All(static look => look != null && look.Shader != Shader.Plain);

    /// <summary>
    /// Stops at the first check that fails, with the cheaper ones not always in front. The levels
    /// of detail are therefore probed only if everything before them has passed.
    /// </summary>
    public bool ProductionModelContractReady => UsesImportedSkinnedModel && ProductionHitAnchorContractReady && ProductionBindingOwnershipReady
        && ProductionEquipmentContractReady && ProductionHumanoidReady && AnimationContractReady && ProductionLodTransitionContractReady
        && ProductionMaterialContractReady;

    /// <summary>
    /// Reads every check even after one has failed, so it shows all that is wrong at once. Each
    /// reading also adds a probe of the levels of detail. The numbers of external equipment and
    /// levels are for information and are not judged here.
    /// </summary>
    public string ProductionModelDiagnostic
        => $"skinned={UsesImportedSkinnedModel} humanoid={ProductionHumanoidReady} animation={AnimationContractReady} "
            + $"sockets={ProductionAttachmentContractReady} hitAnchor={ProductionHitAnchorContractReady} "
            + $"ownership={ProductionBindingOwnershipReady} equipment={ProductionEquipmentContractReady} "
            + $"externalEquipment={ExternalEquipmentCount} lods={ProductionLodCount}/transitions={ProductionLodTransitionContractReady} "
            + $"materials={ProductionMaterialContractReady}";

    /// <summary>
    /// The larger of the two parts decides: (0.6, 0, -0.8) is a push back and gives 4. A tie goes
    /// to Z, so (0.7, 0, 0.7) gives 1. A zero vector also gives 1, so that bit alone does not prove
    /// there was a push.
    /// </summary>
    private static int DirectionMask(Vector3 way) => MathF.Abs(way.X) > MathF.Abs(way.Z) ? (way.X >= 0f ? 2 : 8) : way.Z >= 0f ? 1 : 4;

    /// <summary>
    /// These are bits for a mask and not an order of strength. 0.79 gives 1, while 0.8 itself
    /// already gives 2.
    /// </summary>
    private static int HitStrengthBand(float strength) => strength < LightHitBelow ? 1 : 2;

    /// <summary>The shorter way from one point of the run's cycle to another.</summary>
    private static float CycleDistance(float from, float to) => 0.5f - MathF.Abs(Maths.Repeat(to - from, 1f) - 0.5f);

    /// <summary>Compares what the controller holds with what the hero is doing.</summary>
    private void SampleController(Animator controller)
    {
        // The phases can be compared only while the controller plays the run itself. During an
        // action, a fall or another state the flag stays set and the check waits.
        if (awaitingLocomotionRecovery && locomotion.Speed > MovesAbove && !downed && !IsActing && controller.StateOf() == "Move")
        {
            // The cycle closes on itself, so from 0.95 to 0.05 is 0.1 and not 0.9: the difference
            // of -0.9 repeats to 0.1, and 0.5 - |0.1 - 0.5| is 0.1. The result is at most 0.5.
            var error = CycleDistance(controller.Get(CharacterAnimationContract.LocomotionPhase), locomotionPhase);
            // Samples that are still out of step count too, so this maximum may lie above
            // RecoveredWithin even when each recovery succeeded.
            MaximumLocomotionRecoveryPhaseError = MathF.Max(MaximumLocomotionRecoveryPhaseError, error);
            // An error of 0.12 or less ends the wait. The next line then counts the recovery once,
            // because the cleared flag keeps later samples out.
            awaitingLocomotionRecovery = error > RecoveredWithin;
            LocomotionPhaseRecoveries += awaitingLocomotionRecovery ? 0 : 1;
        }

        // The controller's direction is of interest only during a fall or a flinch. HitDirectionX
        // answers for the whole group: HitDirectionZ and HitStrength are read below without a test
        // of their own, so a controller that has one needs all three.
        if ((!downed && !flinch.IsRunning) || !HasParameter(CharacterAnimationContract.HitDirectionX, ParameterKind.Float))
            return;
        var push = new Vector3(controller.Get(CharacterAnimationContract.HitDirectionX), 0f,
            controller.Get(CharacterAnimationContract.HitDirectionZ));
        // The fall goes first and returns, so a hero who goes down in the middle of a flinch is
        // compared with the direction of the fall and not with that of the hit.
        if (downed)
        {
            DirectionalDownedAnimatorSamples++;
            DirectionalDownedAnimatorMask |= DirectionMask(push);
            MaximumDirectionalDownedAnimatorError = MathF.Max(MaximumDirectionalDownedAnimatorError, Vector3.Distance(push, localDownedDirection));
            return;
        }

        var strength = controller.Get(CharacterAnimationContract.HitStrength);
        // Counts samples and not hits: a flinch that is sampled several times adds to it each
        // time.
        DirectionalHitAnimatorSamples++;
        DirectionalHitAnimatorMask |= DirectionMask(push);
        MaximumDirectionalHitAnimatorError = MathF.Max(MaximumDirectionalHitAnimatorError, Vector3.Distance(push, localHitDirection));
        HitStrengthAnimatorSamples++;
        HitStrengthAnimatorMask |= HitStrengthBand(strength);
        // Compared as plain numbers, so a wrong strength shows here even when it falls into the
        // same band and leaves the mask unchanged.
        MaximumHitStrengthAnimatorError = MathF.Max(MaximumHitStrengthAnimatorError, MathF.Abs(strength - hitStrength));
    }
}
