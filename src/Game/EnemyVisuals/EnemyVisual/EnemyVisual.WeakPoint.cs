namespace Pellwicks.Tovrin.EnemyVisuals;

// The weak point of a boss: a shell that opens, a sign that turns around the core, cracks that grow with each hit, and a core that
// bursts when the boss loses its poise.
public sealed partial class EnemyVisual
{
    private const float ShellHitSeconds = 0.28f;
    private const float LeastBrokenSeconds = 0.6f;
    private const float RestoredPoise = 0.995f;

    private readonly record struct ShellPlate(
        SceneObject Node, Vector3 ClosedPosition, Vector3 OpenPosition, Quaternion ClosedRotation, Quaternion OpenRotation);

    private readonly record struct CoreShard(SceneObject Node, Vector3 Direction, Quaternion BaseRotation, Vector3 BaseScale);

    private readonly List<ShellPlate> bossShellPlates = [];
    private readonly List<LineRenderer> bossCoreCracks = [];
    private readonly List<CoreShard> bossCoreShards = [];
    private readonly List<Renderer> bossCoreBodyRenderers = [];
    private LineRenderer? bossWeakPointRing;
    private SceneObject? bossWeakPointProngs, bossWeakPointShell;
    private float weakPointRemaining;
    private float bossWeakPointShellBlend; // 0 closed, 1 open
    private float bossShellHitRemaining;
    private Vector2 bossShellHitDirection = Vector2.UnitY;
    private int bossCoreCrackStage;
    private bool bossCoreShattered, bossCoreReforming;
    private float bossCoreShatterAge, bossCoreReformBlend;

    public void SetBossWeakPoint(bool active, float duration)
    {
        if (!IsBoss || !bossWeakPointRing.Exists())
            return;
        weakPointRemaining = active ? MathF.Max(duration, 0.05f) : 0f;
        SetBool(EnemyAnimationContract.WeakPointActive, active);
        bossShellHitRemaining = 0f;
        ShowCracks(0);
        bossWeakPointRing.Owner.ActiveSelf = bossWeakPointProngs!.ActiveSelf = active;
        if (active)
        {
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

        ApplyBossCoreGlow();
    }

    /// <param name="point">Where the hit landed on the open weak point.</param>
    public void PlayBossWeakPointHit(Vector3 point)
    {
        if (!IsBoss || weakPointRemaining <= 0f)
            return;
        ShowCracks(Math.Min(bossCoreCrackStage + 1, bossCoreCracks.Count));
        bossShellHitRemaining = ShellHitSeconds;
        var push = new Vector2(localHitDirection.X, localHitDirection.Z);
        bossShellHitDirection = push.LengthSquared() > 0.01f ? push.Normalized() : Vector2.UnitY;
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
        if (!IsBoss || bossCoreBodyRenderers.Count == 0 || bossCoreShards.Count == 0)
            return;
        var core = CoreVfxPosition;
        if (broken && !bossCoreShattered)
        {
            bossCoreShattered = true;
            bossCoreReforming = false;
            bossCoreShatterAge = bossCoreReformBlend = 0f;
            ShowCore(isWhole: false);
            CombatFeedback.PlayBossPoisePresentation(agent!.Archetype, broken: true, core);
            if (IsWardenBoss)
                CombatVfx.WardenCoreAccent(core, new(0.28f, 1f, 0.92f));
            else
            {
                CombatVfx.Burst(core, new(1f, 0.52f, 0.18f), 9, 2.1f, 0.22f);
                CombatVfx.Ring(core, Color.White, 1.8f, 0.24f);
            }
        }
        else if (!broken && bossCoreShattered && !bossCoreReforming)
        {
            bossCoreReforming = true;
            bossCoreReformBlend = 0f;
            CombatFeedback.PlayBossPoisePresentation(agent!.Archetype, broken: false, core);
            CombatVfx.Ring(core, IsWardenBoss ? new(0.32f, 1f, 0.92f) : new(0.42f, 0.86f, 1f), IsWardenBoss ? 2f : 1.5f, 0.3f);
        }
    }

    private void CreateWeakPointReticle()
    {
        var isWarden = IsWardenBoss;
        var color = isWarden ? new Color(0.24f, 0.96f, 1f) : new(1f, 0.86f, 0.28f);
        bossWeakPointRing = NewCorePart($"{BossName} Weak Point Reticle").Add<LineRenderer>();
        DrawLoop(bossWeakPointRing, isWarden ? 16 : Count(20, 32), 0.055f, (angle, i) =>
        {
            var radius = isWarden && i % 2 == 1 ? 0.64f : 0.78f; // a star for the warden, a circle for the heart
            return new(radius * MathF.Cos(angle), radius * MathF.Sin(angle), -0.08f);
        });
        bossWeakPointRing.StartColor = color;
        bossWeakPointRing.EndColor = isWarden ? new(0.94f, 0.42f, 1f) : Color.White;
        RuntimeMaterials.ApplyGlow(bossWeakPointRing, color, isWarden ? 1.45f : 4.2f);
        bossWeakPointRing.Owner.ActiveSelf = false;

        bossWeakPointProngs = NewCorePart($"{BossName} Weak Point Prongs");
        var count = isWarden ? 8 : 4;
        for (var i = 0; i < count; i++)
        {
            var angle = MathF.Tau * i / count;
            AddCoreGlow(bossWeakPointProngs, $"Core Target Prong {i + 1}", new(0.96f * MathF.Cos(angle), 0.96f * MathF.Sin(angle), -0.06f),
                Rotations.Euler(0f, 0f, -angle * Maths.RadiansToDegrees), new(0.23f, 0.055f, 0.055f), color, isWarden ? 1.1f : 3.8f);
        }

        bossWeakPointProngs.ActiveSelf = false;
    }

    private void CreateWeakPointShell()
    {
        var isWarden = IsWardenBoss;
        bossWeakPointShell = NewCorePart(isWarden ? "Vevi Vavedi Replaceable Prism Shell" : "Swarm Heart Replaceable Core Shell");
        var (count, size, closed, open, depth) = isWarden
            ? (8, new Vector3(0.54f, 0.16f, 0.2f), 0.55f, 1.38f, 0.24f)
            : (6, new Vector3(0.62f, 0.23f, 0.18f), 0.58f, 1.22f, 0.16f);
        for (var i = 0; i < count; i++)
        {
            var angle = MathF.Tau * i / count;
            var (sin, cos) = MathF.SinCos(angle);
            var roll = angle * Maths.RadiansToDegrees + 90f;
            var closedPosition = new Vector3(closed * cos, closed * sin, -0.12f);
            var closedRotation = Rotations.Euler(0f, 0f, roll);
            var node = AddCoreGlow(bossWeakPointShell, isWarden ? $"Prism Iris Plate {i + 1}" : $"Core Shell Plate {i + 1}", closedPosition,
                closedRotation, size, SecondaryPhaseColor, 1.25f);
            bossShellPlates.Add(new(node, closedPosition, new(open * cos, open * sin, depth), closedRotation, Rotations.Euler(-52f * sin, 52f * cos, roll)));
        }
    }

    private void CreateCoreCracks()
    {
        var color = new Color(1f, 0.92f, 0.52f);
        for (var branch = 0; branch < 3; branch++)
        {
            var crack = NewCorePart($"Core Crack Branch {branch + 1}").Add<LineRenderer>();
            crack.IsInWorld = false;
            crack.CornerVertices = crack.CapVertices = 1;
            crack.WidthMultiplier = 0.038f;
            crack.PointCount = 4;
            var (sin, cos) = MathF.SinCos((120f * branch + 22f) * Maths.DegreesToRadians);
            for (var i = 0; i < 4; i++)
            {
                var (along, aside) = (0.12f + 0.18f * i, i switch { 1 => 0.055f, 2 => -0.045f, _ => 0f });
                crack.Points[i] = new(along * cos - aside * sin, along * sin + aside * cos, -0.23f);
            }

            crack.StartColor = Color.White;
            crack.EndColor = color;
            RuntimeMaterials.ApplyGlow(crack, color, 5.2f);
            crack.Owner.ActiveSelf = false;
            bossCoreCracks.Add(crack);
        }
    }

    private void CreateCoreShards()
    {
        var isWarden = IsWardenBoss;
        var count = isWarden ? 12 : 8;
        for (var i = 0; i < count; i++)
        {
            var isEven = i % 2 == 0;
            var angle = MathF.Tau * i / count;
            var rotation = Rotations.Euler(23f * i, 41f * i, 47f * i);
            var size = (isWarden ? new Vector3(0.16f, 0.36f, 0.14f) : new(0.2f, 0.28f, 0.16f)) * (isEven ? 1f : 0.78f);
            var color = !isWarden ? new Color(1f, 0.46f, 0.18f) : isEven ? new(0.22f, 0.94f, 1f) : new(0.9f, 0.34f, 1f);
            var node = AddCoreGlow(bossCore.Exists() ? bossCore : model!, isWarden ? $"Warden Prism Shatter {i + 1}" : $"Core Fracture Shard {i + 1}",
                Vector3.Zero, rotation, size, color, isWarden ? 4.6f : 3.8f);
            node.ActiveSelf = false;
            bossCoreShards.Add(new(node, new Vector3(MathF.Cos(angle), MathF.Sin(angle), isEven ? -0.34f : 0.3f).Normalized(), rotation, size));
        }
    }

    private SceneObject AddCoreGlow(SceneObject parent, string name, Vector3 position, Quaternion rotation, Vector3 size, Color color, float intensity)
    {
        var part = Scene.CreatePrimitive(Primitive.Cube, name, parent);
        part.SetLocal(position, rotation, size);
        part.Get<MeshRenderer>()!.Mesh = EnvironmentGeometryMeshes.BeveledBox;
        RuntimeMaterials.ApplyCharacterGlow(part.Get<MeshRenderer>(), color, intensity);
        return part;
    }

    private void ShowCracks(int stage)
    {
        bossCoreCrackStage = stage;
        for (var i = 0; i < bossCoreCracks.Count; i++)
            bossCoreCracks[i].Owner.ActiveSelf = i < stage;
    }

    private void ShowCore(bool isWhole)
    {
        foreach (var renderer in bossCoreBodyRenderers)
            if (renderer.Exists())
                renderer.Enabled = isWhole;
        foreach (var shard in bossCoreShards)
            shard.Node.ActiveSelf = !isWhole;
    }

    private void StepWeakPointTimers(float dt)
    {
        var wasOpen = weakPointRemaining > 0f;
        weakPointRemaining = MathF.Max(weakPointRemaining - dt, 0f);
        bossShellHitRemaining = MathF.Max(bossShellHitRemaining - dt, 0f);
        if (wasOpen && weakPointRemaining <= 0f)
            ApplyBossCoreGlow();
        if (!bossCoreShattered || bossCoreReforming)
            return;
        bossCoreShatterAge += dt;
        if (bossCoreShatterAge >= LeastBrokenSeconds && agent is { PoiseFraction: >= RestoredPoise })
            SetBossPoiseBroken(false);
    }

    private void StepWeakPoint(float time, float dt)
    {
        var isOpen = weakPointRemaining > 0f;
        bossWeakPointShellBlend = isOpen
            ? Maths.MoveTowards(bossWeakPointShellBlend, 1f, 6.5f * dt)
            : Maths.MoveTowards(bossWeakPointShellBlend, 0f, 4.2f * dt);
        var hit = 0f;
        if (bossShellHitRemaining > 0f)
        {
            var since = 1f - bossShellHitRemaining / ShellHitSeconds;
            hit = MathF.Sin(since * MathF.PI) * (1f - 0.35f * since);
        }

        var open = Maths.SmoothStep(bossWeakPointShellBlend);
        foreach (var plate in bossShellPlates)
        {
            var outward = new Vector2(plate.ClosedPosition.X, plate.ClosedPosition.Y).Normalized();
            var push = hit * (0.42f + 0.58f * MathF.Abs(Vector2.Dot(outward, bossShellHitDirection))) * 0.2f;
            plate.Node.SetLocal(Vector3.Lerp(plate.ClosedPosition, plate.OpenPosition, open) + new Vector3(outward * push, -0.22f * push),
                Rotations.Slerp(plate.ClosedRotation, plate.OpenRotation, open), plate.Node.LocalScale);
        }

        if (IsWardenBoss && bossWeakPointShell.Exists())
            bossWeakPointShell.LocalRotation = Rotations.Euler(0f, 0f, 22.5f * bossWeakPointShellBlend + (isOpen ? 18f : 3f) * time);
        for (var i = 0; i < bossCoreCrackStage; i++)
            bossCoreCracks[i].WidthMultiplier = 0.034f + 0.012f * MathF.Sin(18f * time + i);
        if (!bossWeakPointRing.Exists() || !bossWeakPointRing.Owner.ActiveSelf)
            return;
        bossWeakPointRing.Owner.LocalRotation = Rotations.Euler(0f, 0f, 95f * time);
        bossWeakPointRing.WidthMultiplier = 0.05f + 0.018f * MathF.Sin(10.5f * time);
        bossWeakPointProngs!.LocalRotation = Rotations.Euler(0f, 0f, -62f * time);
        bossWeakPointProngs.LocalScale = new(1f + 0.09f * MathF.Sin(10.5f * time));
    }

    private void StepCoreShatter(float time, float dt)
    {
        if (!bossCoreShattered)
            return;
        if (bossCoreReforming)
            bossCoreReformBlend = Maths.MoveTowards(bossCoreReformBlend, 1f, 2.8f * dt);
        var spread = bossCoreReforming ? 1f - Maths.SmoothStep(bossCoreReformBlend) : Maths.SmoothStep(bossCoreShatterAge / 0.34f);
        var reach = IsWardenBoss ? 1.16f : 0.82f;
        for (var i = 0; i < bossCoreShards.Count; i++)
        {
            var shard = bossCoreShards[i];
            shard.Node.SetLocal(shard.Direction * (spread * reach) + Vectors.Up * (0.045f * spread * MathF.Sin(7f * time + i)),
                shard.BaseRotation * Rotations.Euler((17f * i + 80f) * spread, (13f * i + 135f) * spread, 65f * spread),
                shard.BaseScale * (1f - 0.24f * spread));
        }

        if (!bossCoreReforming || bossCoreReformBlend < 1f)
            return;
        ShowCore(isWhole: true);
        bossCoreShattered = bossCoreReforming = false;
        bossCoreShatterAge = bossCoreReformBlend = 0f;
    }
}
