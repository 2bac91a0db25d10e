namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// The body of one enemy. The host's agent and the network copies drive it by the same calls; it decides nothing.
/// </summary>
public sealed partial class EnemyVisual : Component
{
    private static readonly PerApp<List<EnemyVisual>> Active = new();

    private EnemyAgent? agent;
    private SceneObject? model; // the body's root, below the enemy's own
    private readonly List<SceneObject> orbitRoots = []; // turn by themselves

    private bool IsBoss => agent is { IsBoss: true };
    private bool IsSpecialist => agent is { IsRoomSpecialist: true };

    /// <summary>One of many small enemies.</summary>
    private bool IsRegular => agent is { IsBoss: false, IsRoomSpecialist: false };

    private bool IsWardenBoss => agent is { IsBoss: true, Archetype: EnemyArchetype.RiftWarden };

    protected override void TurnedOn() => Active.Value.Add(this);

    protected override void FirstRun()
    {
        agent = Get<EnemyAgent>();
        if (agent != null)
            CreateBody();
    }

    protected override void Step(float dt)
    {
        if (!model.Exists())
            return;
        StepArrival(dt);
        StepActions(dt);
        SpinOrbits(dt);
        if (deathStarted)
            StepDeath(dt);
        else
            StepMotion(dt);
    }

    protected override void TurnedOff() => Active.Value.Remove(this);

    private void SpinOrbits(float dt)
    {
        var speed = (IsWardenBoss ? 0.48f : 1f) * (IsBoss ? 1f + 0.42f * (bossPhase - 1) : 1f) * dt;
        for (var i = 0; i < orbitRoots.Count; i++)
            if (orbitRoots[i].Exists())
                orbitRoots[i].Rotate(0f, (i % 2 == 0 ? 92f : -68f) * speed, 0f);
    }
}
