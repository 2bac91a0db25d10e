namespace Pellwicks.Tovrin.Run;

public enum EncounterObjectiveType { None, SealRifts, AttuneMoonwell, DefendCore, TimedVault, HuntBoss }

/// <summary>The goal of the room: its rules. The marks on the ground stand in a chapter of their own.</summary>
public sealed partial class EncounterObjectiveController : Component
{
    public EncounterObjectiveType Type { get; private set; }
    public bool IsComplete { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>How the goal stands, in English clauses parted by "//". <see cref="EncounterObjectiveText"/> translates them.</summary>
    public string Status { get; private set; } = "";

    public string Title => Type switch
    {
        EncounterObjectiveType.SealRifts => "SEAL THE RIFTS",
        EncounterObjectiveType.AttuneMoonwell => "ATTUNE THE MOONWELL",
        EncounterObjectiveType.DefendCore => "SURVIVE THE TRIAL",
        EncounterObjectiveType.TimedVault => "UNLOCK THE SHARD VAULT",
        EncounterObjectiveType.HuntBoss => "HUNT RIFT BOSS",
        _ => "ELIMINATE HOSTILES",
    };

    /// <summary>One bit for each sealed ring.</summary>
    public int CompletedSealMask => 0;

    public float SealProgress(int index) => 0f;

    public void Initialize(TovrinGame targetGame)
    {
    }

    /// <param name="patternOffset">From 0 to 2: which of the patterns the markers take.</param>
    public void BeginRoom(ExpeditionRoomType roomType, int wave, int patternOffset)
    {
        Status = "ELIMINATE ALL HOSTILES";
        (IsComplete, Progress) = (true, 1f);
    }

    public void OnEnemyDefeated(EnemyAgent enemy)
    {
    }

    public void ShowRoomClearStatus(bool routeReady)
    {
    }

    public void ResetObjective()
    {
        Type = EncounterObjectiveType.None;
        IsComplete = false;
        Progress = 0f;
        Status = "";
    }

    public void ApplyReplicatedSealState(int completedMask, float first, float second, float third)
    {
    }

    public void ApplyReplicatedObjectiveProgress(float progress) => Progress = Maths.Clamp01(progress);

    /// <summary>The part of the floor that is about to break.</summary>
    public bool TryGetBossFloorHazard(out Vector3 center, out float radius, out int sequence)
    {
        center = default;
        radius = 0f;
        sequence = 0;
        return false;
    }
}
