/*
 * Lights a boss's core or shell for a moment when one of its runes ends, and holds a slower blend
 * for the time in which the boss lets a rescue happen. PresentBossRuneSurfaceReaction starts the
 * wave by storing its kind, direction and remaining time. StepBossReactions then runs that time
 * down and moves the rescue blend, and RuneWaveAt turns the stored state into a strength for a
 * single surface. The public counters, masks and maxima only gather up for reports; the wave
 * itself does not read them.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// How a boss's core and shell answer when one of its runes has ended, and how they dim while it lets a rescue happen.
public sealed partial class EnemyVisual
{
    /// <summary>
    /// Length of the three readability arrays, which share one index: the number of the reaction.
    /// </summary>
    private const int Reactions = 3;

    private readonly float[] bossRuneReactionDiameters = new float[Reactions];
    private readonly float[] bossRuneReactionLineWidths = new float[Reactions];
    private readonly float[] bossRuneReactionLodScales = new float[Reactions];
    private BossRuneBossReaction bossRuneSurfaceReaction;
    private float bossRuneSurfaceRemaining, bossRuneSurfaceDuration;
    private Vector3 bossRuneSurfaceDirection = Vectors.Forward;
    private float bossRecoveryPacingBlend;

    public int BossRuneSurfaceReactionMask { get; private set; }
    public int BossRuneSurfaceCoreRendererResponses { get; private set; }
    public int BossRuneSurfaceShellRendererResponses { get; private set; }
    public float MaximumBossRuneSurfaceEmissionBoost { get; private set; }
    public float MaximumBossRuneSurfaceRimBoost { get; private set; }
    public float LastBossRuneSurfacePresentationAge { get; private set; }
    public int BossRecoveryPacingPresentations { get; private set; }
    public int BossRecoveryPacingPrismResponses { get; private set; }
    public bool BossRecoveryPacingActive { get; private set; }

    public int BossRuneReactionReadabilityMask
    {
        // Bit i is set once reaction i has a recorded diameter above zero. Diameters of 0, 40 and
        // 12 give 2 + 4 = 6.
        get
        {
            var mask = 0;
            for (var i = 0; i < bossRuneReactionDiameters.Length; i++)
                mask |= bossRuneReactionDiameters[i] > 0f ? 1 << i : 0;
            return mask;
        }
    }

    public float MinimumBossRuneReactionScreenDiameter => MinimumPositive(bossRuneReactionDiameters);
    public float MinimumBossRuneReactionLineWidth => MinimumPositive(bossRuneReactionLineWidths);
    public float MaximumBossRuneReactionLodScale => bossRuneReactionLodScales.Max();

    /// <summary>
    /// The existence test comes first because KeepsMaterial reads the renderer's materials. A
    /// renderer that is gone counts as stable.
    /// </summary>
    public bool BossRuneSurfaceSharedMaterialsStable => surfaces.TrueForAll(s => !s.Renderer.Exists() || s.KeepsMaterial);

    private Color RuneReactionColor => bossRuneSurfaceReaction switch
    {
        BossRuneBossReaction.CoreFlare => new(1f, 0.08f, 0.36f),
        BossRuneBossReaction.EnergyBackflow => new(0.58f, 0.16f, 1f),
        _ => new(0.16f, 1f, 0.9f),
    };

    /// <summary>
    /// Peak boosts, which the wave from RuneWaveAt scales down. ShieldCrack takes the last pair.
    /// </summary>
    private (float Glow, float Rim) RuneReactionStrength => bossRuneSurfaceReaction switch
    {
        BossRuneBossReaction.CoreFlare => (2.45f, 1.05f),
        BossRuneBossReaction.EnergyBackflow => (1.8f, 1.05f),
        _ => (2.2f, 1.35f),
    };

    /// <summary>A wave over core and shell when a rune has ended. False when it comes too late to show.</summary>
    public bool PresentBossRuneSurfaceReaction(BossRuneBossReaction reaction, Vector3 resolutionPoint,
        float presentationAge)
    {
        // A negative age counts as zero, so a wave cannot last longer than its duration.
        var age = MathF.Max(presentationAge, 0f);
        if (!IsBoss || !bossCore.Exists() || age >= BossRunePresentationTiming.MaximumLateAge)
            return false;
        var isShell = reaction == BossRuneBossReaction.ShieldCrack;
        var parts = CountParts(isShell);
        var duration = isShell ? 0.62f : 0.52f;
        // Every refusal happens before the first field is written, so a late or impossible
        // reaction leaves a running wave untouched.
        if (parts == 0 || age >= duration)
            return false;

        bossRuneSurfaceReaction = reaction;
        bossRuneSurfaceDuration = duration;
        // A late wave joins in the middle instead of starting over. A core wave that is 0.2
        // seconds old has 0.32 of its 0.52 seconds left and begins at about 38 percent.
        bossRuneSurfaceRemaining = duration - age;
        bossRuneSurfaceDirection = (resolutionPoint - CoreVfxPosition).FlatDirection(Forward);
        LastBossRuneSurfacePresentationAge = age;
        BossRuneSurfaceReactionMask |= 1 << (int)reaction;
        if (isShell)
            BossRuneSurfaceShellRendererResponses += parts;
        else
            BossRuneSurfaceCoreRendererResponses += parts;
        return true;
    }

    /// <summary>The look of a boss that holds back while a hero is being revived.</summary>
    public bool PresentBossRecoveryPacing(bool active, float duration, float presentationAge)
    {
        if (agent is not { Archetype: EnemyArchetype.RiftWarden } || !bossCore.Exists())
            return false;
        // Counted by renderer over both groups. A body with neither is refused before any state
        // changes.
        var parts = CountParts(isShell: true) + CountParts(isShell: false);
        if (parts == 0)
            return false;
        // The state is taken over however old the message is, because the blend must follow it.
        // Age decides only about the burst below.
        BossRecoveryPacingActive = active;
        if (active)
            BossRecoveryPacingPresentations++;
        BossRecoveryPacingPrismResponses = Math.Max(BossRecoveryPacingPrismResponses, parts);
        // The floor of 0.1 seconds still allows a burst when the duration is zero and the message
        // is fresh.
        if (MathF.Max(presentationAge, 0f) < MathF.Max(duration, 0.1f))
            CombatVfx.Burst(CoreVfxPosition, active ? new(0.24f, 0.48f, 0.72f) : new(0.42f, 1f, 0.86f), Count(4, 6), active ? 1.35f : 1.7f, 0.22f);
        return true;
    }

    /// <summary>Remembers how large a reaction was at best, for reports on whether players can see it.</summary>
    public void RecordBossRuneReactionReadability(BossRuneBossReaction reaction, float diameterPixels,
        float lineWidthPixels, float lodScale)
    {
        // A number outside the arrays is counted in the nearest slot instead of throwing.
        var index = Math.Clamp((int)reaction, 0, bossRuneReactionDiameters.Length - 1);
        bossRuneReactionDiameters[index] = MathF.Max(bossRuneReactionDiameters[index], diameterPixels);
        bossRuneReactionLineWidths[index] = MathF.Max(bossRuneReactionLineWidths[index], lineWidthPixels);
        bossRuneReactionLodScales[index] = MathF.Max(bossRuneReactionLodScales[index], lodScale);
    }

    private void StepBossReactions(float dt)
    {
        bossRuneSurfaceRemaining = MathF.Max(bossRuneSurfaceRemaining - dt, 0f);
        // Coming in takes about 0.36 seconds and going out about 0.22. A change halfway continues
        // from the present value, so the look does not jump.
        bossRecoveryPacingBlend = BossRecoveryPacingActive
            ? Maths.MoveTowards(bossRecoveryPacingBlend, 1f, 2.8f * dt)
            : Maths.MoveTowards(bossRecoveryPacingBlend, 0f, 4.6f * dt);
    }

    /// <summary>How strongly the wave of a rune's end lights a part: it runs outward from where the rune ended.</summary>
    private float RuneWaveAt(BodySurface surface)
    {
        // This also guards the division below: the duration is zero until the first reaction, and
        // then the remaining time is zero too.
        if (bossRuneSurfaceRemaining <= 0f
            || !(bossRuneSurfaceReaction == BossRuneBossReaction.ShieldCrack ? surface.IsBossShell : surface.IsBossCore))
            return 0f;
        var progress = 1f - Maths.Clamp01(bossRuneSurfaceRemaining / bossRuneSurfaceDuration);
        // Signed distance of the part from the core along the stored direction. It shifts the
        // ripple, so parts at different places peak at different moments.
        var away = Vector3.Dot(surface.Renderer.Bounds.Center - CoreVfxPosition, bossRuneSurfaceDirection);
        // The first sine rises from 0 to 1 at half time and falls back, so the wave starts and
        // ends without a step. The second adds three ripples that keep the factor between 0.64 and
        // 1. At half time and no distance the wave is 0.82, which for a CoreFlare means a glow of
        // about 2.01.
        var wave = MathF.Sin(progress * MathF.PI) * (0.82f + 0.18f * MathF.Sin(6f * MathF.PI * progress - 5.4f * away));
        var (glow, rim) = RuneReactionStrength;
        // Asking for the wave also updates the maxima, so they cover only surfaces that were asked
        // about.
        MaximumBossRuneSurfaceEmissionBoost = MathF.Max(MaximumBossRuneSurfaceEmissionBoost, glow * wave);
        MaximumBossRuneSurfaceRimBoost = MathF.Max(MaximumBossRuneSurfaceRimBoost, rim * wave);
        return wave;
    }

    private int CountParts(bool isShell)
    {
        var count = 0;
        // Only the first slot counts, so a renderer with several materials is one part.
        foreach (var surface in surfaces)
            if (surface.IsFirstSlot && surface.Renderer.Exists() && (isShell ? surface.IsBossShell : surface.IsBossCore))
                count++;
        return count;
    }

    private static float MinimumPositive(float[] values)
    {
        // Zero stands for nothing found yet and is also the answer when no value is positive.
        // Values of 0, 14 and 9 give 9.
        var least = 0f;
        foreach (var value in values)
            if (value > 0f && (least == 0f || value < least))
                least = value;
        return least;
    }
}
