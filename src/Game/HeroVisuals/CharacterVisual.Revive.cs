/*
 * Takes reports of a hero's fall, rise and revive, and offers readings of how they were shown.
 * Calls go in through the setter methods; outside code can read the counters and errors but not
 * write them, because their setters are private. The short SetDowned only supplies a source
 * position and passes on to the longer one. The longer one, SetReviveApproach and SetReviveChannel
 * have empty bodies, so a call changes none of these readings.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    public int DownedTransitionsPlayed { get; private set; }
    public int DownedLandingPresentations { get; private set; }
    public int DirectionalDownedPoseMask { get; private set; }
    public int DirectionalDownedAnimatorMask { get; private set; }
    public int DirectionalDownedAnimatorSamples { get; private set; }
    public float MaximumDirectionalDownedAnimatorError { get; private set; }
    public float MaximumDownedDirectionContinuityError { get; private set; }
    public int ReviveTransitionsPlayed { get; private set; }
    public int ReviveRisePresentations { get; private set; }
    public int ReviveApproachesStarted { get; private set; }
    public int ReviveApproachesEnded { get; private set; }
    public int ReviveChannelsStarted { get; private set; }
    public int ReviveChannelsEnded { get; private set; }
    public int ReviveChannelVfxPulses { get; private set; }
    public bool ReviveApproachActive { get; private set; }
    public bool ReviveChannelActive { get; private set; }
    public float ReviveApproachPhase { get; private set; }
    /// <summary>
    /// Fixed expressions like this one store nothing, so they need no reset.
    /// </summary>
    public float ReviveChannelTargetDistance => 0f;
    public bool ReviveHandIkReady => false;
    public int ReviveHandIkApplications => 0;
    public int ReviveHandIkReleases => 0;
    public int ReviveHandIkRoleMask => 0;
    public int ReviveApproachFootLocks => 0;
    public float MaximumReviveHandIkReach => 0f;
    public float MaximumReviveHandIkTargetError => 0f;

    /// <summary>
    /// With no source given, a point ahead of the hero stands for it, as if the blow came from the
    /// front.
    /// </summary>
    public void SetDowned(bool value) => SetDowned(value, Position + Forward);

    /// <summary>Falls away from the source, or rises.</summary>
    public void SetDowned(bool value, Vector3 sourcePosition) { }

    /// <param name="phase">0 to 1 on the way to the fallen ally.</param>
    public void SetReviveApproach(bool value, float phase) { }
    public void SetReviveChannel(bool value, Vector3 targetPosition) { }
}
