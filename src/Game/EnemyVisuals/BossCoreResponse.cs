/*
 * Computes how strongly a boss's core or shell should light up or dim at a given moment, and
 * leaves the drawing to its caller. StartWave picks the reaction and sets its clock, SetPacing
 * turns the dimming on or off, and Step advances both; WaveAt and PacingAt then read that state
 * for each part and frame. ShieldCrack lights the shell's surfaces, the other reactions the
 * core's. The public counters and extremes only gather diagnostics and do not steer the light.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>How a boss's core and shell light up when one of its runes has ended, and how they dim while it lets a rescue happen.</summary>
public sealed class BossCoreResponse
{
    private const float PacingInPerSecond = 2.8f, PacingOutPerSecond = 4.6f;

    /// <summary>The largest that a reaction's sign has been drawn. The first two are pixels.</summary>
    private readonly record struct Readability(float Diameter, float LineWidth, float LodScale);

    /// <summary>
    /// Indexed by the reaction's numeric value, so those values must stay within 0 to 2.
    /// </summary>
    private readonly Readability[] readabilities = new Readability[3]; // one for each reaction
    private BossRuneBossReaction reaction;
    private Vector3 waveDirection;
    private float waveRemaining;
    /// <summary>
    /// Goes from 0 to 1 in about 0.36 s and back in about 0.22 s. PacingAt multiplies it by a pulse
    /// between 0.60 and 0.84, so dimming never reaches 1.
    /// </summary>
    private float pacingBlend;

    public bool IsPacing { get; private set; }

    // Diagnostics.
    public int ReactionMask { get; private set; }
    public int CoreRendererResponses { get; private set; }
    public int ShellRendererResponses { get; private set; }
    public float MaximumEmissionBoost { get; private set; }
    public float MaximumRimBoost { get; private set; }
    public float LastPresentationAge { get; private set; }
    public int PacingPresentations { get; private set; }
    public int PacingPrismResponses { get; private set; }
    /// <summary>
    /// Bit i is set once reaction i has been recorded with a positive diameter: reactions 0 and 2
    /// give 1 + 4 = 5.
    /// </summary>
    public int ReadabilityMask => readabilities.Select(static (seen, i) => seen.Diameter > 0f ? 1 << i : 0).Sum();
    public float MinimumScreenDiameter => MinimumPositive(static seen => seen.Diameter);
    public float MinimumLineWidth => MinimumPositive(static seen => seen.LineWidth);
    public float MaximumLodScale => readabilities.Max(static seen => seen.LodScale);

    internal (Color Color, float Glow, float Rim, float Seconds) Wave => reaction switch
    {
        BossRuneBossReaction.CoreFlare => (new(1f, 0.08f, 0.36f), 2.45f, 1.05f, 0.52f),
        BossRuneBossReaction.EnergyBackflow => (new(0.58f, 0.16f, 1f), 1.8f, 1.05f, 0.52f),
        _ => (new(0.16f, 1f, 0.9f), 2.2f, 1.35f, 0.62f),
    };

    /// <summary>
    /// Replaces any running wave. Returns false and changes nothing when no matching part exists or
    /// the news is too old.
    /// </summary>
    internal bool StartWave(BossRuneBossReaction next, Vector3 direction, float presentationAge, List<BodySurface> surfaces)
    {
        var age = MathF.Max(presentationAge, 0f);
        var isShell = next == BossRuneBossReaction.ShieldCrack;
        var parts = CountParts(surfaces, isShell);
        if (parts == 0 || age >= BossRunePresentationTiming.MaximumLateAge)
            return false;

        (reaction, waveDirection, LastPresentationAge) = (next, direction, age);
        // Must follow the assignment above, because Wave reads the reaction. A core flare that
        // arrives 0.1 s late has 0.52 - 0.1 = 0.42 s left and starts part way through.
        waveRemaining = Wave.Seconds - age;
        ReactionMask |= 1 << (int)next;
        if (isShell)
            ShellRendererResponses += parts;
        else
            CoreRendererResponses += parts;
        return true;
    }

    internal void SetPacing(bool active, List<BodySurface> surfaces)
    {
        IsPacing = active;
        if (active)
            PacingPresentations++;
        PacingPrismResponses = CountParts(surfaces, isShell: false); // the shell hangs on the core
    }

    internal void RecordReadability(BossRuneBossReaction drawn, float diameterPixels, float lineWidthPixels, float lodScale)
    {
        ref var seen = ref readabilities[(int)drawn];
        // Each measure keeps its own maximum, so the three may come from different drawings.
        seen = new(MathF.Max(seen.Diameter, diameterPixels), MathF.Max(seen.LineWidth, lineWidthPixels), MathF.Max(seen.LodScale, lodScale));
    }

    internal void Step(float dt)
    {
        waveRemaining = MathF.Max(waveRemaining - dt, 0f);
        pacingBlend = Maths.MoveTowards(pacingBlend, IsPacing ? 1f : 0f, (IsPacing ? PacingInPerSecond : PacingOutPerSecond) * dt);
    }

    /// <summary>How far core and shell are dimmed, 0 to 1.</summary>
    internal float PacingAt(float time) => pacingBlend * (0.72f + 0.12f * MathF.Sin(5f * time));

    /// <summary>How strongly the wave lights a part, 0 to 1. It runs outward, toward where the rune ended.</summary>
    internal float WaveAt(BodySurface surface, SceneObject? core)
    {
        if (waveRemaining <= 0f || !(reaction == BossRuneBossReaction.ShieldCrack ? surface.IsBossShell : surface.IsBossCore))
            return 0f;
        var progress = 1f - waveRemaining / Wave.Seconds;
        // The core is needed only here, once a wave runs and the surface matches; it must not be
        // null then.
        var away = Vector3.Dot(surface.Renderer.Bounds.Center - core!.Position, waveDirection);
        // The first sine fades in and out over the wave; the second ripples three times between
        // 0.64 and 1. Subtracting the distance along the direction makes farther parts peak later.
        var strength = MathF.Sin(progress * MathF.PI) * (0.82f + 0.18f * MathF.Sin(6f * MathF.PI * progress - 5.4f * away));
        MaximumEmissionBoost = MathF.Max(MaximumEmissionBoost, Wave.Glow * strength);
        MaximumRimBoost = MathF.Max(MaximumRimBoost, Wave.Rim * strength);
        return strength;
    }

    private static int CountParts(List<BodySurface> surfaces, bool isShell)
    {
        var count = 0;
        // Only first slots count, so a part is not counted again for its further slots.
        foreach (var surface in surfaces)
            if (surface.IsFirstSlot && (isShell ? surface.IsBossShell : surface.IsBossCore))
                count++;
        return count;
    }

    /// <summary>
    /// Zero means not yet seen and is skipped: 40, 0, 25 gives 25. DefaultIfEmpty yields 0 where
    /// Min would throw on an empty sequence.
    /// </summary>
    private float MinimumPositive(Func<Readability, float> value) => readabilities.Select(value).Where(static v => v > 0f).DefaultIfEmpty().Min();
}
