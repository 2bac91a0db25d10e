namespace Pellwicks.Tovrin.Enemies;

/// <summary>The seconds in which a boss, from its second phase on, takes more from blows at its front.</summary>
public sealed class WeakPoint(EnemyAgent boss)
{
    private const float ShortestWindow = 0.1f;

    private float duration;

    public float Remaining { get; private set; }
    public bool IsOpen => Remaining > 0f;
    public float Fraction => duration > 0f ? Maths.Clamp01(Remaining / duration) : 0f;
    public float DamageFactor => IsLastPhase ? 1.42f : 1.28f;
    public float PoiseFactor => IsLastPhase ? 2f : 1.65f;

    private bool IsLastPhase => boss.AuthoritativeBossPhase >= BossBrain.LastPhase;

    /// <summary>Cosine of the widest angle from the boss's facing that counts. In the last phase the sides do too.</summary>
    private float LeastFacing => IsLastPhase ? -0.15f : 0.3f;

    /// <summary>Seconds for which a landed pattern leaves the boss open.</summary>
    public static float SecondsAfter(NetworkEnemyAction action, int phase) => (phase, action) switch
    {
        (2, NetworkEnemyAction.BossFissure) => 2.2f,
        ( < 3, _) or (_, NetworkEnemyAction.BossRetaliation) => 0f,
        (_, NetworkEnemyAction.BossPulse) => 1.5f,
        (_, NetworkEnemyAction.BossFissure) => 1.8f,
        _ => 2f,
    };

    /// <summary>An open window is replaced, never added to.</summary>
    public void Open(float seconds)
    {
        if (boss.AuthoritativeBossPhase < 2 || boss.IsDying)
            return;
        Remaining = duration = MathF.Max(seconds, ShortestWindow);
        boss.Body?.SetBossWeakPoint(true, duration);
        boss.HostTwin?.Boss.PublishWeakPointWindow(duration);
    }

    public void Close()
    {
        Remaining = duration = 0f;
        boss.Body?.SetBossWeakPoint(false, 0f);
        boss.HostTwin?.Boss.CloseWeakPoint();
    }

    public void Step(float dt)
    {
        if (!IsOpen)
            return;
        Remaining -= dt;
        if (!IsOpen)
            Close();
    }

    public bool IsHitFrom(Vector3 attacker)
    {
        var toAttacker = (attacker - boss.Position).Flat();
        return IsOpen && toAttacker.LengthSquared() >= 0.01f && Vector3.Dot(boss.Forward, Vector3.Normalize(toAttacker)) >= LeastFacing;
    }
}
