namespace Pellwicks.Tovrin.World;

/// <summary>The temple's colours and lights, which follow the run: waves, the boss's phases, victory and defeat.</summary>
public sealed partial class RiftTempleStateController : Component
{
    public void Initialize() { }

    /// <param name="wave">2 for an elite trial, 3 for a boss, anything else for the other rooms.</param>
    /// <param name="immediate">At once instead of easing over.</param>
    public void SetWave(int wave, bool immediate) { }

    /// <param name="phase">1 to 3.</param>
    public void SetBossPhase(int phase, bool immediate, EnemyArchetype archetype) { }
    public void PlayBossArrival() { }
    public void SetResult(bool victory) { }
    public void ResetState() { }
}
