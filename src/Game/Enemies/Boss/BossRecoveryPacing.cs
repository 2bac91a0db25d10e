namespace Pellwicks.Tovrin.Enemies;

/// <summary>Vevi Vavedi holds back its large patterns while a hero is being rescued, and waits a moment before it goes on.</summary>
public sealed class BossRecoveryPacing
{
    /// <summary>Seconds for which a change is shown.</summary>
    public const float PresentationSeconds = 2.6f;

    private float migrationHoldRemaining; // gives those who lost the host time to come back

    public bool IsActive { get; private set; }

    /// <summary>Seconds for which the boss still stands after the party has recovered.</summary>
    public float ResumeGraceRemaining { get; private set; }

    /// <summary>True when the boss has just begun or ceased to hold back.</summary>
    public bool Follow(Party party)
    {
        if (IsActive == (migrationHoldRemaining > 0f || IsRecovering(party)))
            return false;
        IsActive = !IsActive;
        if (!IsActive)
            ResumeGraceRemaining = EnemyAttackTiming.RiftWardenRecoveryResumeGrace;
        return true;
    }

    public void Step(float dt)
    {
        ResumeGraceRemaining = MathF.Max(ResumeGraceRemaining - dt, 0f);
        migrationHoldRemaining = MathF.Max(migrationHoldRemaining - dt, 0f);
    }

    public void Restore(bool active, float resumeGraceRemaining)
    {
        IsActive = active;
        migrationHoldRemaining = active ? EnemyAttackTiming.RiftWardenMigrationRecoveryReconnectHold : 0f;
        ResumeGraceRemaining = active ? 0f : MathF.Max(resumeGraceRemaining, 0f);
    }

    /// <summary>Somebody is down, revives, or has just come back.</summary>
    private static bool IsRecovering(Party party)
    {
        foreach (var member in party.Members)
            if (member.IsDowned || member.IsReviveProtected
                || member is PlayerHero { IsReviving: true } or CoopCompanion { IsRescuingCompanion: true })
                return true;
        return party.HostTwin is { IsReviveProtected: true };
    }
}
