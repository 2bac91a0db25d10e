namespace Pellwicks.Tovrin.Run;

// The arrival, the second phase and the end of bosses and room specialists, as the party sees them.
public sealed partial class TovrinGame
{
    /// <summary>Seconds left of the arrival of a boss or a room specialist.</summary>
    public float BossArrivalRemaining { get; private set; }

    /// <summary>The warden waits above the room until the party looks.</summary>
    public bool ShouldHoldRiftWardenArrival => IsHeroIntroPlaying;

    public bool IsRiftWardenArrivalActive => false;

    /// <summary>From 0 to 1.</summary>
    public float RiftWardenArrivalProgress => 1f;

    public string RiftWardenArrivalTitle => RiftWardenArrivalProgress switch
    {
        < 0.3f => "PRISM SANCTUM // CROWN AWAKENING",
        < 0.72f => "RIFT CONVERGENCE // WARDEN DESCENDING",
        _ => "VEVI VAVEDI // THE SANCTUM OPENS",
    };

    public bool IsSpecialistArrivalActive => false;
    public string SpecialistArrivalTitle => "";
    public Color SpecialistArrivalColor => Color.White;
    public bool IsSpecialistPurificationActive => false;
    public string SpecialistPurificationTitle => "";
    public Color SpecialistPurificationColor => Color.White;
    public bool IsSpecialistPhasePresentationActive => false;
    public string SpecialistPhaseTitle => "";
    public Color SpecialistPhaseColor => Color.White;

    public bool IsBossFinisherActive => false;
    public bool IsBossFinisherPlaying => IsBossFinisherActive;
    public bool BossFinisherImpactTriggered => false;
    public float BossFinisherProgress => 0f;
    public bool IsBossVictorySequencePlaying => false;
    public bool IsBossRewardAttracting => false;
    public bool IsBossRewardCollected => false;
    public string BossRewardDisplayName => "ASCENDANT RELIC";
    public bool IsBossCinematicPlaying => IsBossFinisherPlaying || IsBossVictorySequencePlaying;
    public bool IsBossPresentationPlaying => IsBossCinematicPlaying || IsRiftWardenArrivalActive;

    /// <summary>The kinds of enemies that rule a special room.</summary>
    public static bool IsRoomSpecialist(EnemyArchetype archetype)
        => archetype is EnemyArchetype.MoonwellCorruptor or EnemyArchetype.VaultCustodian or EnemyArchetype.TrialChampion;

    /// <summary>Shows on a client the arrival that the host saw.</summary>
    public void PlayReplicatedBossArrival(EnemyArchetype archetype, Vector3 position)
    {
    }

    public void PlaySpecialistPurification(EnemyArchetype archetype, Vector3 position)
    {
    }

    public void PlaySpecialistPhaseTransition(EnemyAgent specialist)
    {
    }

    public void PlayBossFinisherPresentation(Vector3 position, EnemyArchetype archetype)
    {
    }

    public void PlayBossVictoryPresentation(Vector3 position, EnemyArchetype archetype)
    {
    }
}
