namespace Pellwicks.Tovrin.EnemyVisuals;

// What happens to a boss's core: it opens, is hit, bursts, answers its runes, and dims while a hero is revived.
public sealed partial class EnemyVisual
{
    private const float LeastBrokenSeconds = 0.6f;
    private const float RestoredPoise = 0.995f;

    public BossCoreResponse CoreResponse { get; } = new();

    public void SetBossWeakPoint(bool active, float duration)
    {
        if (coreRig == null)
            return;
        if (active)
            SetBossPoiseBroken(false); // what the player is told to hit must be there
        coreRig.SetOpen(active, duration);
        SetBool(EnemyAnimationContract.WeakPointActive, active);
        ApplyBossCoreGlow();
        if (!active)
            return;

        Trigger(EnemyAnimationContract.WeakPointOpen);
        var core = CoreVfxPosition;
        CombatFeedback.PlayBossWeakPointOpen(agent!.Archetype, core);
        if (IsWardenBoss)
            CombatVfx.WardenCoreAccent(core, new(0.88f, 0.48f, 1f));
        else
        {
            CombatVfx.Ring(core, new(1f, 0.82f, 0.28f), 2.1f, 0.32f);
            CombatVfx.Burst(core, Color.White, 7, 1.7f, 0.22f);
        }
    }

    /// <param name="point">Where the hit landed on the open weak point.</param>
    public void PlayBossWeakPointHit(Vector3 point)
    {
        if (coreRig is not { IsOpen: true })
            return;
        coreRig.Crack(new(localHitDirection.X, localHitDirection.Z));
        Trigger(EnemyAnimationContract.WeakPointHit);
        CombatFeedback.PlayBossWeakPointHit(agent!.Archetype, point);
        if (IsWardenBoss)
        {
            CombatVfx.Impact(point, new(0.3f, 1f, 0.94f), 0.52f, 0.16f);
            CombatVfx.WardenCoreAccent(CoreVfxPosition, new(0.94f, 0.42f, 1f));
            CombatCameraFeedback.Impulse(0.18f, 0.16f, 2.1f, 0.035f);
        }
        else
        {
            CombatVfx.Impact(point, new(1f, 0.9f, 0.42f), 0.92f, 0.16f);
            CombatVfx.Burst(point, Color.White, 6, 1.9f, 0.22f);
            CombatCameraFeedback.Impulse(0.14f, 0.16f, 1.7f, 0.035f);
        }
    }

    /// <summary>Bursts the core, or lets it grow together again.</summary>
    public void SetBossPoiseBroken(bool broken)
    {
        if (coreRig == null || !(broken ? coreRig.TryShatter() : coreRig.TryReform()))
            return;
        var core = CoreVfxPosition;
        CombatFeedback.PlayBossPoisePresentation(agent!.Archetype, broken, core);
        if (!broken)
            CombatVfx.Ring(core, IsWardenBoss ? new(0.32f, 1f, 0.92f) : new(0.42f, 0.86f, 1f), IsWardenBoss ? 2f : 1.5f, 0.3f);
        else if (IsWardenBoss)
            CombatVfx.WardenCoreAccent(core, new(0.28f, 1f, 0.92f));
        else
        {
            CombatVfx.Burst(core, new(1f, 0.52f, 0.18f), 9, 2.1f, 0.22f);
            CombatVfx.Ring(core, Color.White, 1.8f, 0.24f);
        }
    }

    /// <summary>A wave over core or shell when a rune has ended. False when it comes too late to show.</summary>
    public bool PresentBossRuneSurfaceReaction(BossRuneBossReaction reaction, Vector3 resolutionPoint, float presentationAge)
        => coreRig is { Core: not null }
            && CoreResponse.StartWave(reaction, (resolutionPoint - CoreVfxPosition).FlatDirection(Forward), presentationAge, surfaces);

    /// <summary>The look of a boss that holds back while a hero is being revived.</summary>
    public void PresentBossRecoveryPacing(bool active, float duration, float presentationAge)
    {
        if (!IsWardenBoss || coreRig is not { Core: not null })
            return;
        CoreResponse.SetPacing(active, surfaces);
        if (presentationAge >= MathF.Max(duration, 0.1f))
            return;
        var (color, radius) = active ? (new Color(0.24f, 0.48f, 0.72f), 1.35f) : (new(0.42f, 1f, 0.86f), 1.7f);
        CombatVfx.Burst(CoreVfxPosition, color, Count(4, 6), radius, 0.22f);
    }

    /// <summary>Colours the core, and takes that for its resting look.</summary>
    private void ApplyBossCoreGlow()
    {
        coreRig!.ApplyGlow(bossPhase, PhaseColor);
        foreach (var surface in surfaces)
            if (surface.IsBossCore)
                surface.Remember();
    }

    private void StepCoreTimers(BossCoreRig rig, float dt)
    {
        var wasOpen = rig.IsOpen;
        CoreResponse.Step(dt);
        rig.StepTimers(dt);
        if (wasOpen && !rig.IsOpen)
            ApplyBossCoreGlow();
        if (rig.ShatteredSeconds >= LeastBrokenSeconds && agent!.PoiseFraction >= RestoredPoise)
            SetBossPoiseBroken(false);
    }
}
