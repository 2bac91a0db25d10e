/*
 * Builds and moves the parts around a boss's weak point, from timers and a small state machine.
 * The constructor creates everything once; later calls only show, hide, colour or move it.
 * SetOpen, Crack, TryShatter and TryReform change the state, StepTimers lets time pass, and
 * Animate turns the state into positions, widths and light. StepTimers and Animate are both needed
 * as time goes on, since the first drives the countdowns and the shatter clock and the second
 * blends the shell. A shattered core stays so until TryReform, after which Animate itself returns
 * it to whole.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// What hangs on a boss's core: a light, a shell that opens, a reticle that turns, cracks that grow with each hit, and the shards into
/// which the core bursts. It only moves its parts; sounds and effects are <see cref="EnemyVisual"/>'s.
/// </summary>
internal sealed class BossCoreRig
{
    private const float ShellHitSeconds = 0.28f;
    private const float ShatterSeconds = 0.34f;
    private const float GlowAroundCore = 0.12f; // of the core's own, or plates and signs would melt into one light with it

    /// <summary>
    /// Both end poses are stored, so each frame is computed afresh between them and no error builds
    /// up.
    /// </summary>
    private readonly record struct ShellPlate(
        SceneObject Node, Vector3 ClosedPosition, Vector3 OpenPosition, Quaternion ClosedRotation, Quaternion OpenRotation);

    private readonly record struct CoreShard(SceneObject Node, Vector3 Direction, Quaternion BaseRotation, Vector3 BaseScale);

    /// <summary>
    /// Runs in one circle: Whole, Shattered, Reforming, Whole. Whole comes first and is therefore
    /// the starting value.
    /// </summary>
    private enum Mode { Whole, Shattered, Reforming }

    private readonly SceneObject anchor;
    private readonly bool isWarden;
    private readonly List<Renderer> coreRenderers = []; // the core's own, without this rig
    private readonly List<Renderer> glowing = []; // reused by every change of colour
    private readonly Light light;
    private readonly LineRenderer reticle;
    private readonly SceneObject prongs;
    private readonly ShellPlate[] plates;
    private readonly LineRenderer[] cracks;
    private readonly CoreShard[] shards;

    private float openRemaining, shellHitRemaining;
    private Vector2 shellHitDirection = Vector2.UnitY;
    private int crackStage;
    private Mode mode;
    /// <summary>
    /// Time since the last change of mode. It runs on in every mode and returns to 0 only in
    /// TryEnter.
    /// </summary>
    private float modeSeconds;
    private float brightness; // of the light

    /// <param name="core">Without one the parts hang on the model, and nothing can burst.</param>
    public BossCoreRig(SceneObject? core, SceneObject model, bool isWarden, Color shellColor)
    {
        (Core, anchor, this.isWarden) = (core, core ?? model, isWarden);
        // Must run before any part is made. The parts hang under the core, so a later search would
        // find them too, and they would then vanish with the core and glow at its full strength.
        core?.GetInChildren(coreRenderers, includeInactive: true);
        light = NewPart($"{BossName} Core Light").Add<Light>();
        (light.Range, light.Intensity) = (3.6f, 0f);
        reticle = CreateReticle();
        prongs = CreateProngs();
        // Must exist before the plates, which CreatePlate hangs on it.
        Shell = NewPart(isWarden ? "Vevi Vavedi Replaceable Prism Shell" : "Swarm Heart Replaceable Core Shell");
        plates = [.. RingPlace.All(isWarden ? 8 : 6).Select(place => CreatePlate(place, shellColor))];
        cracks = [.. Enumerable.Range(0, 3).Select(CreateCrack)];
        shards = [.. RingPlace.All(isWarden ? 12 : 8).Select(CreateShard)];
    }

    public SceneObject? Core { get; }
    public SceneObject Shell { get; }
    public string BossName => isWarden ? "Vevi Vavedi" : "Swarm Heart";
    public bool IsOpen => openRemaining > 0f;

    /// <summary>0 closed, 1 open.</summary>
    public float ShellBlend { get; private set; }

    /// <summary>How long the core has lain in shards; 0 while it is whole or reforms.</summary>
    public float ShatteredSeconds => mode == Mode.Shattered ? modeSeconds : 0f;

    private Color ReticleColor => isWarden ? new(0.24f, 0.96f, 1f) : new(1f, 0.86f, 0.28f);

    public void SetOpen(bool isOpen, float seconds)
    {
        // An opening lasts at least 0.05 s, so opening with zero or negative seconds still counts
        // as open.
        openRemaining = isOpen ? MathF.Max(seconds, 0.05f) : 0f;
        shellHitRemaining = 0f;
        // Opening and closing both start over with no cracks.
        ShowCracks(0);
        reticle.Owner.ActiveSelf = prongs.ActiveSelf = isOpen;
    }

    /// <param name="push">The way of the hit along the floor, in the body's own space.</param>
    public void Crack(Vector2 push)
    {
        // Each hit adds one crack up to three; further hits still shake the shell.
        ShowCracks(Math.Min(crackStage + 1, cracks.Length));
        shellHitRemaining = ShellHitSeconds;
        // A push shorter than 0.1 has no usable direction and would be unsafe to normalise, so
        // straight up stands in for it.
        shellHitDirection = push.LengthSquared() > 0.01f ? push.Normalized() : Vector2.UnitY;
    }

    /// <summary>False unless there is a whole core.</summary>
    public bool TryShatter() => coreRenderers.Count > 0 && TryEnter(Mode.Shattered, from: Mode.Whole);

    /// <summary>False unless the core lies in shards.</summary>
    public bool TryReform() => TryEnter(Mode.Reforming, from: Mode.Shattered);

    /// <summary>Colours the core and all that hangs on it.</summary>
    public void ApplyGlow(int phase, Color phaseColor)
    {
        // Reads IsOpen at the moment of the call, so it has to be called again after the shell
        // opens or closes for the colour to follow.
        var color = !IsOpen ? phaseColor : isWarden ? new(0.34f, 1f, 0.94f) : new(1f, 0.86f, 0.32f);
        // Closed, the glow grows with the phase: 2.05 in phase 1, 2.7 in phase 2. Open, it is 4.8
        // in any phase, of which the rig's own parts get 4.8 * 0.12 = 0.576.
        var glow = IsOpen ? 4.8f : 0.65f * phase + 1.4f;
        glowing.Clear();
        // Finds the core's own renderers and the rig's together; membership in coreRenderers tells
        // them apart below. Without a core the list stays empty and nothing is coloured.
        Core?.GetInChildren(glowing, includeInactive: true);
        foreach (var renderer in glowing)
            RuntimeMaterials.ApplyCharacterGlow(renderer, color, coreRenderers.Contains(renderer) ? glow : glow * GlowAroundCore);
    }

    public void StepTimers(float dt)
    {
        openRemaining = MathF.Max(openRemaining - dt, 0f);
        shellHitRemaining = MathF.Max(shellHitRemaining - dt, 0f);
        modeSeconds += dt;
    }

    public void Animate(float time, float dt, int phase, Color phaseColor)
    {
        // Blended first, because the shell's pose below reads it. Opening takes about 0.15 s,
        // closing about 0.24 s.
        ShellBlend = IsOpen ? Maths.MoveTowards(ShellBlend, 1f, 6.5f * dt) : Maths.MoveTowards(ShellBlend, 0f, 4.2f * dt);
        AnimateShell(time);
        AnimateSigns(time);
        if (mode != Mode.Whole)
            AnimateShards(time);
        AnimateLight(time, phase, phaseColor);
    }

    /// <summary>Lets the light of a dying core go out.</summary>
    /// <param name="shown">From 1 to 0.</param>
    public void Dim(float shown) => light.Intensity = brightness * shown;

    /// <summary>
    /// The only way to change mode. A call from the wrong mode does nothing and returns false,
    /// which lets callers ask without checking first.
    /// </summary>
    private bool TryEnter(Mode next, Mode from)
    {
        if (mode != from)
            return false;
        (mode, modeSeconds) = (next, 0f);
        foreach (var renderer in coreRenderers)
            renderer.Enabled = next != Mode.Shattered;
        foreach (var shard in shards)
            shard.Node.ActiveSelf = next != Mode.Whole;
        return true;
    }

    private void ShowCracks(int stage)
    {
        crackStage = stage;
        for (var i = 0; i < cracks.Length; i++)
            cracks[i].Owner.ActiveSelf = i < stage;
    }

    private void AnimateShell(float time)
    {
        var since = 1f - shellHitRemaining / ShellHitSeconds;
        // A single kick that starts and ends at 0. Halfway, at 0.14 s, it is 1 * (1 - 0.175) =
        // 0.825.
        var hit = shellHitRemaining > 0f ? MathF.Sin(since * MathF.PI) * (1f - 0.35f * since) : 0f;
        var open = Maths.SmoothStep(ShellBlend);
        foreach (var plate in plates)
        {
            var outward = new Vector2(plate.ClosedPosition.X, plate.ClosedPosition.Y).Normalized();
            // Plates in line with the hit move fully, those square to it by 0.42 of that. The
            // absolute value moves the opposite side outward too.
            var push = hit * (0.42f + 0.58f * MathF.Abs(Vector2.Dot(outward, shellHitDirection))) * 0.2f;
            plate.Node.SetLocal(Vector3.Lerp(plate.ClosedPosition, plate.OpenPosition, open) + new Vector3(outward * push, -0.22f * push),
                Rotations.Slerp(plate.ClosedRotation, plate.OpenRotation, open), plate.Node.LocalScale);
        }

        if (isWarden)
            Shell.LocalRotation = Rotations.Euler(0f, 0f, 22.5f * ShellBlend + (IsOpen ? 18f : 3f) * time);
    }

    private void AnimateSigns(float time)
    {
        for (var i = 0; i < crackStage; i++)
            cracks[i].WidthMultiplier = 0.034f + 0.012f * MathF.Sin(18f * time + i);
        // The prongs are shown and hidden together with the reticle in SetOpen, so one check
        // covers both.
        if (!reticle.Owner.ActiveSelf)
            return;
        reticle.Owner.LocalRotation = Rotations.Euler(0f, 0f, 95f * time);
        reticle.WidthMultiplier = 0.05f + 0.018f * MathF.Sin(10.5f * time);
        prongs.LocalRotation = Rotations.Euler(0f, 0f, -62f * time);
        prongs.LocalScale = new(1f + 0.09f * MathF.Sin(10.5f * time));
    }

    private void AnimateShards(float time)
    {
        var reformed = 2.8f * modeSeconds;
        // Spread is 1 for shards fully out and 0 for shards gathered in the centre. Flying out
        // takes 0.34 s, coming back 1 / 2.8, about 0.36 s. Offset, bobbing, spin and shrinking all
        // scale with it, so the shards end in their base pose.
        var spread = mode == Mode.Reforming ? 1f - Maths.SmoothStep(reformed) : Maths.SmoothStep(modeSeconds / ShatterSeconds);
        var reach = isWarden ? 1.16f : 0.82f;
        for (var i = 0; i < shards.Length; i++)
        {
            var shard = shards[i];
            shard.Node.SetLocal(shard.Direction * (spread * reach) + Vectors.Up * (0.045f * spread * MathF.Sin(7f * time + i)),
                shard.BaseRotation * Rotations.Euler((17f * i + 80f) * spread, (13f * i + 135f) * spread, 65f * spread),
                shard.BaseScale * (1f - 0.24f * spread));
        }

        // Also reached while shattered, once enough time has passed, but TryEnter refuses there
        // because the mode is not Reforming.
        if (reformed >= 1f)
            TryEnter(Mode.Whole, from: Mode.Reforming);
    }

    private void AnimateLight(float time, int phase, Color phaseColor)
    {
        var (color, intensity, range) = (isWarden, IsOpen) switch
        {
            (true, true) => (new Color(0.28f, 1f, 0.92f), 0.7f, 3f),
            (true, false) => (phaseColor, 0.08f * phase + 0.25f, 2.7f),
            (false, true) => (new(1f, 0.78f, 0.28f), 2.7f, 5.2f),
            (false, false) => (phaseColor, 0.32f * phase + 0.45f, 3.2f + 0.38f * phase),
        };
        (light.Color, light.Range) = (color, range);
        // The flicker is within 16 percent either way. Brightness keeps the result so that Dim
        // scales this value and not its own last output, and repeated calls do not compound.
        light.Intensity = brightness = intensity * (1f + 0.16f * MathF.Sin((IsOpen ? 9f : 3.2f) * time));
    }

    private SceneObject NewPart(string name) => anchor.Scene.Create(name, anchor);

    /// <summary>A star for the warden, a circle for the heart.</summary>
    private LineRenderer CreateReticle()
    {
        var line = MarkerLines.CreateLine(anchor, $"{BossName} Weak Point Reticle", 0.055f, isClosed: true, isLocal: true, caps: 1, corners: 1);
        line.Shape = EffectShape.Inked;
        // Sixteen points alternating between radius 0.78 and 0.64 make the warden's star of eight
        // tips; the circle uses fewer points on mobile. The count is set before the points are
        // written by index.
        line.PointCount = isWarden ? 16 : anchor.Scene.App.IsMobile ? 20 : 32;
        foreach (var place in RingPlace.All(line.PointCount))
            line.Points[place.Index] = Upright(place, isWarden && !place.IsEven ? 0.64f : 0.78f, depth: -0.08f);
        (line.StartColor, line.EndColor) = (ReticleColor, isWarden ? new(0.94f, 0.42f, 1f) : Color.White);
        RuntimeMaterials.ApplyGlow(line, ReticleColor, isWarden ? 1.45f : 4.2f);
        return line;
    }

    private SceneObject CreateProngs()
    {
        var root = NewPart($"{BossName} Weak Point Prongs");
        foreach (var place in RingPlace.All(isWarden ? 8 : 4))
            AddGlowing(root, $"Core Target Prong {place.Index + 1}", Upright(place, 0.96f, depth: -0.06f),
                Rotations.Euler(0f, 0f, -place.Degrees), new(0.23f, 0.055f, 0.055f), ReticleColor, isWarden ? 1.1f : 3.8f);
        root.ActiveSelf = false;
        return root;
    }

    private ShellPlate CreatePlate(RingPlace place, Color color)
    {
        var (name, size, closed, open) = isWarden
            ? ("Prism Iris Plate", new Vector3(0.54f, 0.16f, 0.2f), Upright(place, 0.55f, -0.12f), Upright(place, 1.38f, 0.24f))
            : ("Core Shell Plate", new Vector3(0.62f, 0.23f, 0.18f), Upright(place, 0.58f, -0.12f), Upright(place, 1.22f, 0.16f));
        var (sin, cos) = MathF.SinCos(place.Angle);
        // Turns the plate's long side along the ring: at angle 0 it stands upright, at 90 degrees
        // it lies level.
        var roll = place.Degrees + 90f;
        var node = AddGlowing(Shell, $"{name} {place.Index + 1}", closed, Rotations.Euler(0f, 0f, roll), size, color, 1.25f);
        // The opening tilt is 52 degrees, shared between X and Y by the plate's angle, so each
        // plate tips about the ring's tangent at its own place: (0, 52) at angle 0, (-52, 0) at 90
        // degrees.
        return new(node, closed, open, node.LocalRotation, Rotations.Euler(-52f * sin, 52f * cos, roll));
    }

    private LineRenderer CreateCrack(int branch)
    {
        var crack = MarkerLines.CreateLine(anchor, $"Core Crack Branch {branch + 1}", 0.038f, isLocal: true, caps: 1, corners: 1);
        crack.SetPoints([new(0.12f, 0f, -0.23f), new(0.3f, 0.055f, -0.23f), new(0.48f, -0.045f, -0.23f), new(0.66f, 0f, -0.23f)]);
        // All branches share one zigzag from radius 0.12 to 0.66, turned to 22, 142 and 262
        // degrees.
        crack.Owner.LocalRotation = Rotations.Euler(0f, 0f, 120f * branch + 22f);
        crack.Shape = EffectShape.Inked;
        crack.Paint(isWarden ? new(0.78f, 0.16f, 1f) : new(1f, 0.2f, 0.06f)); // a light one would be lost in the core's own light
        // Takes the colour back from the line, so it must come after Paint.
        RuntimeMaterials.ApplyGlow(crack, crack.EndColor, 1.4f);
        return crack;
    }

    private CoreShard CreateShard(RingPlace place)
    {
        var (name, size, color, glow) = isWarden
            ? ("Warden Prism Shatter", new Vector3(0.16f, 0.36f, 0.14f), place.IsEven ? new(0.22f, 0.94f, 1f) : new Color(0.9f, 0.34f, 1f), 4.6f)
            : ("Core Fracture Shard", new Vector3(0.2f, 0.28f, 0.16f), new Color(1f, 0.46f, 0.18f), 3.8f);
        // Multiples of the index give each shard a different tumble: none for shard 0, (46, 82,
        // 94) degrees for shard 2.
        var node = AddGlowing(anchor, $"{name} {place.Index + 1}", Vector3.Zero, Rotations.Euler(new Vector3(23f, 41f, 47f) * place.Index),
            size * (place.IsEven ? 1f : 0.78f), color, glow);
        node.ActiveSelf = false;
        // Even and odd shards leave on opposite sides of the ring's plane. Normalising gives them
        // all the same reach when they spread.
        return new(node, Upright(place, 1f, place.IsEven ? -0.34f : 0.3f).Normalized(), node.LocalRotation, node.LocalScale);
    }

    /// <summary>A place on a ring that stands upright, as the core's face does.</summary>
    private static Vector3 Upright(RingPlace place, float radius, float depth)
        => new(MathF.Cos(place.Angle) * radius, MathF.Sin(place.Angle) * radius, depth);

    private static SceneObject AddGlowing(SceneObject parent, string name, Vector3 position, Quaternion rotation, Vector3 size, Color color,
        float intensity)
    {
        var part = parent.Scene.Create<MeshRenderer>(name, parent);
        part.Mesh = EnvironmentGeometryMeshes.BeveledBox;
        part.Owner.SetLocal(position, rotation, size);
        RuntimeMaterials.ApplyCharacterGlow(part, color, intensity);
        return part.Owner;
    }
}
