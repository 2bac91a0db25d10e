namespace Pellwicks.Tovrin.EnemyVisuals;

// The phases of a boss: its colours, what grows on its body with each, and the moment in which it changes.
public sealed partial class EnemyVisual
{
    private const float PhaseChangeSeconds = 0.7f;
    private const float AuraLift = 0.05f; // above the floor
    private const float AuraRadius = 1.22f;
    private const float GlowAroundCore = 0.3f; // of the core's own, or plates and signs would melt into one light with it

    private int bossPhase = 1;
    private float phaseTransitionRemaining;
    private readonly List<Renderer> coreRenderers = []; // reused by every opening of the weak point
    private SceneObject? bossCore, bossCrown;
    private Vector3 bossCoreScale, bossCrownScale;
    private SceneObject? phaseTwoVisual, phaseThreeVisual;
    private Light? bossCoreLight;
    private LineRenderer? bossAura;

    private string BossName => IsWardenBoss ? "Vevi Vavedi" : "Swarm Heart";
    private Color PhaseColor => agent?.BossPhaseColor ?? BossPhasePresentation.Primary(bossPhase);
    private Color SecondaryPhaseColor => agent?.BossPhaseSecondaryColor ?? BossPhasePresentation.Secondary(bossPhase);

    /// <param name="phase">1 to 3.</param>
    public void SetBossPhase(int phase, bool dramatic)
    {
        var previous = bossPhase;
        bossPhase = Math.Clamp(phase, 1, 3);
        if (!model.Exists() || !IsBoss)
            return;
        SetInteger(EnemyAnimationContract.BossPhase, bossPhase);
        if (bossPhase >= 2 && bossPhase != previous)
            Trigger(bossPhase == 2 ? EnemyAnimationContract.Phase2 : EnemyAnimationContract.Phase3);
        if (bossPhase >= 2 && !phaseTwoVisual.Exists())
            phaseTwoVisual = CreatePhaseVisual(2, modelProfile.Exists() ? modelProfile.PhaseTwoAttachment : null);
        if (bossPhase == 3 && !phaseThreeVisual.Exists())
            phaseThreeVisual = CreatePhaseVisual(3, modelProfile.Exists() ? modelProfile.PhaseThreeAttachment : null);
        model.SetLayer(BodyLayer);
        ApplyBossCoreGlow();
        ApplyBossAuraColor();
        Scene.First<RiftTempleStateController>()?.SetBossPhase(bossPhase, immediate: !dramatic, agent!.Archetype);
        if (dramatic && bossPhase != previous)
            PlayPhaseChange();
    }

    private void PlayPhaseChange()
    {
        var isLast = bossPhase == 3;
        phaseTransitionRemaining = PhaseChangeSeconds;
        if ((isLast ? phaseThreeVisual : phaseTwoVisual) is { } grown && grown.Exists())
            grown.LocalScale = new(0.05f);
        CombatCameraFeedback.PlayBossPhaseFocus(bossPhase);
        CombatFeedback.PlayAt(CombatCue.BossPhase, Position, haptic: true);
        CombatVfx.Ring(ArenaFloor.Below(Position), PhaseColor, isLast ? 6.2f : 5.3f, 0.46f);
        CombatVfx.Burst(Position + Vectors.Up * 1.2f, SecondaryPhaseColor, isLast ? 12 : 8, isLast ? 3.8f : 2.8f, 0.22f);
        CombatCameraFeedback.Impulse(isLast ? 0.26f : 0.2f, 0.32f, isLast ? 2.8f : 2.1f, 0.055f);
    }

    private void FindBossParts()
    {
        bossCore ??= (modelProfile.Exists() ? modelProfile.BossCoreAnchor : null) ?? FindPart("Heart Core");
        bossCrown ??= (modelProfile.Exists() ? modelProfile.BossCrownAnchor : null) ?? FindPart("Heart Crown");
        if (bossCrown.Exists() && !orbitRoots.Contains(bossCrown))
            orbitRoots.Add(bossCrown);
        bossCoreScale = bossCore?.LocalScale ?? Vector3.One;
        bossCrownScale = bossCrown?.LocalScale ?? Vector3.One;
        if (bossCore.Exists())
            bossCoreBodyRenderers.AddRange(RenderersBelow(bossCore));
        CreateBossReadabilityLighting();
    }

    /// <summary>Everything that makes a boss readable. It must stand before the looks of all parts are captured.</summary>
    private void CreateBossReadabilityLighting()
    {
        bossCoreLight = NewCorePart($"{BossName} Core Light").Add<Light>();
        bossCoreLight.Range = 3.6f;
        bossCoreLight.Intensity = 0f;

        bossAura = Scene.Create($"{BossName} Phase Aura", Owner).Add<LineRenderer>();
        DrawLoop(bossAura, Count(32, 48), 0.045f, static (angle, _) => new Vector3(MathF.Cos(angle), 0f, MathF.Sin(angle)) * AuraRadius);
        bossAura.Enabled = false;

        CreateWeakPointReticle();
        CreateWeakPointShell();
        CreateCoreCracks();
        CreateCoreShards();
    }

    /// <summary>A point in the middle of the core, or of the body when it has none.</summary>
    private SceneObject NewCorePart(string name) => Scene.Create(name, bossCore.Exists() ? bossCore : model);

    private static void DrawLoop(LineRenderer line, int count, float width, Func<float, int, Vector3> point)
    {
        line.IsInWorld = false;
        line.IsClosed = true;
        line.CornerVertices = line.CapVertices = 1;
        line.WidthMultiplier = width;
        line.PointCount = count;
        for (var i = 0; i < count; i++)
            line.Points[i] = point(MathF.Tau * i / count, i);
    }

    private SceneObject CreatePhaseVisual(int phase, Model? authored)
    {
        var anchor = phase == 2 ? bossCore : bossCrown;
        var parent = anchor.Exists() ? anchor : model!;
        if (authored != null)
            return authored.Create(Scene, $"Boss Phase {phase} Attachment", parent);
        if (IsWardenBoss)
            return CreateWardenPhaseVisual(phase);

        var shards = Scene.Create($"Boss Phase {phase} Prototype Shards", parent);
        orbitRoots.Add(shards);
        var (count, radius, width, height, roll) = phase == 2 ? (3, 0.78f, 0.1f, 0.42f, 12f) : (6, 1.12f, 0.13f, 0.68f, 28f);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / count);
            AddCrystal($"Phase {phase} Crown Shard", new(radius * cos, i % 2 == 0 ? 0f : 0.18f, radius * sin), new(width, height, width),
                SecondaryPhaseColor, new(24f, 360f * i / count, roll), shards);
        }

        return shards;
    }

    private SceneObject CreateWardenPhaseVisual(int phase)
    {
        var root = Scene.Create($"Vevi Vavedi Phase {phase} Replaceable Transformation", model);
        if (phase == 2)
        {
            var guard = new Color(0.18f, 0.82f, 1f);
            AddCrystal("Warden Guard Armor L", new(-0.82f, 1.32f, 0f), new(0.3f, 0.72f, 0.48f), guard, new(8f, 0f, -28f), root);
            AddCrystal("Warden Guard Armor R", new(0.82f, 1.32f, 0f), new(0.3f, 0.72f, 0.48f), guard, new(8f, 0f, 28f), root);
            var orbit = NewPhaseOrbit("Warden Phase 2 Guard Orbit", 2.6f);
            for (var i = 0; i < 4; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * 0.5f * i);
                AddCrystal($"Warden Guard Prism {i + 1}", new(1.02f * cos, i % 2 == 0 ? 0f : 0.1f, 1.02f * sin), new(0.12f, 0.28f, 0.12f),
                    i % 2 == 0 ? guard : new(0.28f, 1f, 0.82f), new(28f, 90f * i, 45f), orbit);
            }
        }
        else
        {
            var orbit = NewPhaseOrbit("Warden Phase 3 Ascendant Orbit", 2.95f);
            for (var i = 0; i < 8; i++)
            {
                var isEven = i % 2 == 0;
                var (sin, cos) = MathF.SinCos(MathF.PI * 0.25f * i);
                AddCrystal($"Warden Ascendant Prism {i + 1}", new(1.28f * cos, isEven ? 0.1f : -0.08f, 1.28f * sin),
                    new(0.12f, isEven ? 0.36f : 0.28f, 0.12f), isEven ? new(0.66f, 0.3f, 1f) : new(0.24f, 0.9f, 1f),
                    new(34f, 45f * i, isEven ? 48f : -32f), orbit);
            }
        }

        return root;

        SceneObject NewPhaseOrbit(string name, float height)
        {
            var orbit = Scene.Create(name, root);
            orbit.LocalPosition = new(0f, height, 0f);
            orbitRoots.Add(orbit);
            return orbit;
        }
    }

    /// <summary>Colours the core and all that hangs on it, and takes that for their resting look.</summary>
    private void ApplyBossCoreGlow()
    {
        if (!bossCore.Exists())
            return;
        var isOpen = weakPointRemaining > 0f;
        var color = !isOpen ? PhaseColor : IsWardenBoss ? new(0.34f, 1f, 0.94f) : new(1f, 0.86f, 0.32f);
        var glow = isOpen ? 4.8f : 0.65f * bossPhase + 1.4f;
        coreRenderers.Clear();
        bossCore.GetInChildren(coreRenderers, includeInactive: true);
        foreach (var renderer in coreRenderers)
            RuntimeMaterials.ApplyCharacterGlow(renderer, color, bossCoreBodyRenderers.Contains(renderer) ? glow : glow * GlowAroundCore);
        foreach (var surface in surfaces)
            if (surface.IsBossCore)
                surface.Remember();
    }

    private void ApplyBossAuraColor()
    {
        if (!bossAura.Exists())
            return;
        bossAura.Enabled = bossPhase > 1;
        bossAura.StartColor = bossAura.EndColor = SecondaryPhaseColor;
        RuntimeMaterials.ApplyGlow(bossAura, SecondaryPhaseColor, bossPhase == 3 ? 2.8f : 2f);
    }

    private void StepBossPhase(float dt)
    {
        phaseTransitionRemaining -= dt;
        StepBossReactions(dt);
        StepWeakPointTimers(dt);
        if (!IsBoss || deathStarted)
            return;

        var time = (float)Clock.Time;
        var isOpen = weakPointRemaining > 0f;
        var changing = 1f - phaseTransitionRemaining / PhaseChangeSeconds; // 0 to 1, beyond when it is over
        var pulse = phaseTransitionRemaining > 0f ? MathF.Sin(changing * MathF.PI) : 0f;
        StepWeakPoint(time, dt);
        StepCoreShatter(time, dt);

        var breath = isOpen ? 0.11f * MathF.Sin(10.5f * time) : (0.012f * bossPhase + 0.035f) * MathF.Sin(time * (1.1f * bossPhase + 3.4f));
        if (bossCore.Exists())
            bossCore.LocalScale = bossCoreScale * (0.22f * pulse + (1f + breath) * (1f + 0.24f * (bossPhase - 1)));
        if (bossCrown.Exists())
            bossCrown.LocalScale = bossCrownScale * (0.12f * pulse + 1f + 0.14f * (bossPhase - 1));

        var growth = phaseTransitionRemaining > 0f ? MathF.Max(0.05f, Maths.SmoothStep(changing)) : 1f;
        if (phaseTwoVisual.Exists())
            phaseTwoVisual.SetLocal(new(0f, 0.06f * MathF.Sin(4.2f * time), 0f), phaseTwoVisual.LocalRotation, new(bossPhase == 2 ? growth : 1f));
        if (phaseThreeVisual.Exists())
            phaseThreeVisual.SetLocal(new(0f, 0.08f + 0.1f * MathF.Sin(6.2f * time), 0f), phaseThreeVisual.LocalRotation, new(growth));
        if (bossAura is { Enabled: true })
            bossAura.WidthMultiplier = (0.042f + 0.006f * bossPhase) * (1f + 0.3f * MathF.Sin(time * (bossPhase + 2.8f)));
        StepCoreLight(time, isOpen);
    }

    private void StepCoreLight(float time, bool isOpen)
    {
        if (!bossCoreLight.Exists())
            return;
        var (color, intensity, range) = (IsWardenBoss, isOpen) switch
        {
            (true, true) => (new Color(0.28f, 1f, 0.92f), 0.7f, 3f),
            (true, false) => (PhaseColor, 0.08f * bossPhase + 0.25f, 2.7f),
            (false, true) => (new(1f, 0.78f, 0.28f), 2.7f, 5.2f),
            (false, false) => (PhaseColor, 0.32f * bossPhase + 0.45f, 3.2f + 0.38f * bossPhase),
        };
        bossCoreLight.Color = color;
        bossCoreLight.Intensity = intensity * (1f + 0.16f * MathF.Sin((isOpen ? 9f : 3.2f) * time));
        bossCoreLight.Range = range;
    }
}
