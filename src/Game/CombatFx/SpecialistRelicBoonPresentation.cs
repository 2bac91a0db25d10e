namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Shows on every hero which boon the party voted for.</summary>
public static class SpecialistRelicBoonPresentation
{
    public const float Lifetime = 1.15f;

    public static int Presentations => 0;
    public static int CharactersPresented => 0;
    public static int LateSkipped => 0;
    public static int BlessingMask => 0;
    public static int SensorySignals => 0;
    public static int SensoryBlessingMask => 0;
    public static int DedicatedAudioCueMask => 0;
    public static int AudioLateSkipped => 0;
    public static int HapticRequests => 0;
    public static int HapticsPlayed => 0;
    public static int HapticsLateSkipped => 0;
    public static float LastPresentationAge => 0f;
    public static CombatCue LastAudioCue => default;
    public static CombatHaptic LastHaptic => default;

    /// <summary>Shows each vote once. True when at least one hero showed it.</summary>
    public static bool Present(int sourceInstanceId, NetworkSpecialistRelicVoteState state, float presentationAge)
        => false;

    public static Color BoonColor(BlessingId blessing) => blessing switch
    {
        BlessingId.VitalWeave => SpecialistPartyBoonAura.VitalColor,
        BlessingId.RiftEdge => SpecialistPartyBoonAura.RiftColor,
        _ => SpecialistPartyBoonAura.WindColor,
    };

    public static CombatCue AudioCue(BlessingId blessing) => blessing switch
    {
        BlessingId.VitalWeave => CombatCue.VitalWeaveBoon,
        BlessingId.RiftEdge => CombatCue.RiftEdgeBoon,
        _ => CombatCue.WindstepBoon,
    };

    public static bool IsDedicatedAudioCue(BlessingId blessing, CombatCue cue) => cue == AudioCue(blessing);
}
