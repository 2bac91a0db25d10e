/*
 * Draws rings, bursts, impacts, slashes, trails and dust. Most requests go to
 * AuthoredCombatVfx.TrySpawn, and true from it ends the method; otherwise primitives are made with
 * Create and given their sizes, lifetime and drift through Configure. Create may return null, and
 * then that shape is simply left out. Whiff is put together from WeaponTrail and Footstep, and
 * Footstep uses a primitive straight away. CombatVfxQuality.Active scales the primitives but holds
 * no state that these methods change.
 */
namespace Pellwicks.Tovrin.CombatFx;

// The basic requests. Each asks for its authored effect first and builds itself from simple shapes where there is none.
public sealed partial class CombatVfx
{
    private const float RingLift = 0.06f; // above the plates of the floor, which would hide parts of a ring

    /// <summary>
    /// Only the authored ring is turned. The cylinder below needs no turn, as its height of 0.025
    /// already makes it flat.
    /// </summary>
    private static readonly Quaternion OnGround = Rotations.Euler(90f, 0f, 0f);
    private static readonly Color Dust = new(0.2f, 0.22f, 0.3f);

    /// <summary>A flat ring that spreads over the ground.</summary>
    public static void Ring(Vector3 position, Color color, float radius, float duration = 0.24f,
        float presentationAge = 0f, bool critical = false, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f)
    {
        // The position is a copy of the caller's value, so the lift stays inside this method.
        position.Y += RingLift;
        var density = Maths.Clamp01(particleDensity);
        // At least 1, so playback can be hastened but not slowed, and the divisions by speed below
        // never meet zero.
        var speed = Math.Clamp(playbackSpeed, 1f, 4f);
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.Ring, position, OnGround, new(radius), color, duration, presentationAge,
            OrDefault(critical), emissionScale, density, speed))
            return;

        var quality = CombatVfxQuality.Active;
        // Faster playback shortens the ring: 0.24 seconds at speed 2 become 0.12, before the
        // quality's scale.
        var lifetime = duration / speed * quality.LifetimeScale;
        // An event older than the whole effect has nothing left to show. This guards the
        // primitives only, since TrySpawn has already been given the age.
        if (presentationAge >= lifetime)
            return;
        var priority = critical ? CombatVfxPriority.Critical : CombatVfxPriority.Standard;
        Create(Primitive.Cylinder, "Combat Ring", position, color, priority)?
            .Configure(new(0.45f * radius, 0.025f, 0.45f * radius), new(radius, 0.025f, radius), lifetime, Vector3.Zero, presentationAge);
        // The inner ring is an extra that goes first: a density below 0.75 or a quality without
        // secondary rings leaves it out.
        if (density < 0.75f || !quality.SecondaryRings)
            return;
        // Raised by another 0.015, so that it does not lie in the same plane as the outer ring.
        Create(Primitive.Cylinder, "Combat Ring Inner", position + Vectors.Up * 0.015f, color.Lighten(0.35f), priority)?
            .Configure(new(0.18f * radius, 0.018f, 0.18f * radius), new(0.72f * radius, 0.018f, 0.72f * radius), duration / speed * 0.82f,
                Vector3.Zero, presentationAge);
    }

    /// <summary>Sparks that fly to all sides.</summary>
    public static void Burst(Vector3 position, Color color, int count, float radius, float lifetime = 0.22f,
        float presentationAge = 0f, bool critical = false, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f)
    {
        var density = Maths.Clamp01(particleDensity);
        var speed = Math.Clamp(playbackSpeed, 1f, 4f);
        // An authored burst is asked to last at least 0.35 seconds, while the sparks below start
        // from the lifetime as given, 0.22 by default.
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.Burst, position, Quaternion.Identity, new(radius), color, MathF.Max(lifetime, 0.35f),
            presentationAge, OrDefault(critical), emissionScale, density, speed))
            return;

        var quality = CombatVfxQuality.Active;
        var life = lifetime / speed * quality.LifetimeScale;
        if (presentationAge >= life)
            return;
        // A count of 12 at density 0.5 and a quality density of 1 gives 6 sparks. At least two
        // remain, even at density 0.
        var sparks = Math.Max(2, Maths.RoundToInt(density * quality.BurstDensity * count));
        var priority = critical ? CombatVfxPriority.Critical : CombatVfxPriority.Decorative;
        for (var i = 0; i < sparks; i++)
        {
            // Shares the full circle out evenly, so 4 sparks stand at 0, 90, 180 and 270 degrees.
            // The same angle gives both the start and the drift, which sends each spark straight
            // outwards.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / sparks);
            Create(Primitive.Sphere, "Burst Spark", position + new Vector3(cos, 0.55f, sin) * (radius * 0.35f), color, priority)?
                .Configure(new(quality.ImpactScale * 0.22f), new(0.08f), life, new Vector3(cos, 0.18f, sin) * (radius * 2.2f), presentationAge);
        }
    }

    public static void Impact(Vector3 position, Color color, float size = 0.55f, float lifetime = 0.16f,
        float presentationAge = 0f, bool critical = false)
    {
        var quality = CombatVfxQuality.Active;
        // The quality changes the size for both kinds of impact, but the lifetime only for the
        // primitive.
        var shown = size * quality.ImpactScale;
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.Impact, position, Quaternion.Identity, new(shown), color, lifetime, presentationAge,
            OrDefault(critical)))
            return;
        // The primitive is Critical whatever the flag says; the flag reaches only the authored
        // effect.
        Create(Primitive.Sphere, "Impact Spark", position, color, CombatVfxPriority.Critical)?
            .Configure(new(shown), new(shown * 1.8f), lifetime * quality.LifetimeScale, Vectors.Up * 0.35f, presentationAge);
    }

    public static void Slash(Vector3 position, Color color, int comboStep, float size, float lifetime = 0.13f,
        float presentationAge = 0f, bool critical = false)
    {
        // Steps 1 and 2 mirror each other, so successive blows swing to opposite sides. A step
        // outside 1 to 3 gets a plain tilt of 42 degrees.
        var rotation = comboStep switch
        {
            1 => Rotations.Euler(0f, -32f, -42f),
            2 => Rotations.Euler(0f, 32f, 42f),
            3 => Rotations.Euler(0f, 0f, 88f),
            _ => Rotations.Euler(0f, 0f, 42f),
        };
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.Slash, position, rotation, new(size), color, lifetime, presentationAge, OrDefault(critical)))
            return;
        if (Create(Primitive.Cube, "Blade Arc", position, color.Lighten(0.28f), critical ? CombatVfxPriority.Critical : CombatVfxPriority.Standard)
            is not { } arc)
            return;
        // Configure takes no rotation, so the arc is turned separately, and both shapes of a slash
        // share the same angle.
        arc.Rotation = rotation;
        arc.Configure(new(0.08f, 0.08f, 0.45f * size), new(0.035f, 0.035f, size), lifetime * CombatVfxQuality.Active.LifetimeScale,
            Vectors.Up * 0.3f, presentationAge);
    }

    /// <summary>A streak of light from one point to another.</summary>
    public static void WeaponTrail(Vector3 from, Vector3 to, Color color, float width = 0.12f, float lifetime = 0.14f,
        float presentationAge = 0f)
    {
        var way = to - from;
        var length = way.Length();
        // Points this close together give no dependable direction to look along, so no trail is
        // drawn.
        if (length < 0.02f)
            return;
        var rotation = Rotations.Look(way);
        var center = from + way * 0.5f;
        if (AuthoredCombatVfx.TrySpawn(CombatVfxSlot.WeaponTrail, center, rotation, new(width, width, length), color, lifetime, presentationAge))
            return;
        if (Create(Primitive.Cube, "Socket Weapon Trail", center, color, CombatVfxPriority.Decorative) is not { } trail)
            return;
        trail.Rotation = rotation;
        RuntimeMaterials.ApplyGlow(trail.shown, color, 1.25f);
        // Stretches about the centre while it thins: a trail of length 2 and width 0.12 goes from
        // 1 long to 1.12, and from 0.12 wide to 0.036.
        trail.Configure(new(width, width, 0.5f * length), new(0.3f * width, 0.3f * width, 0.56f * length),
            lifetime * CombatVfxQuality.Active.LifetimeScale, Vector3.Zero, presentationAge);
    }

    /// <summary>An attack that met nothing.</summary>
    public static void Whiff(Vector3 origin, Vector3 direction, Color color, float reach, float width)
    {
        var flat = direction.FlatDirection(Vectors.Forward);
        // A reach under 0.65 counts as 0.65, so even a very short miss leaves a trail long enough
        // for WeaponTrail to draw.
        var end = origin + flat * MathF.Max(reach, 0.65f);
        var pale = Color.Lerp(color, new(0.22f, 0.24f, 0.3f), 0.62f);
        WeaponTrail(origin, end, pale, width, 0.11f);
        // Brings the dust down to a height of 0.08: an end at 1.2 drops by 1.12, and one already
        // lower stays where it is. Footstep drifts against its direction, so the negated one
        // carries the dust onward with the blow.
        Footstep(end - Vectors.Up * MathF.Max(end.Y - 0.08f, 0f), -flat, pale, MathF.Max(width * 1.5f, 0.12f));
    }

    /// <summary>
    /// The dust spreads to about twice its width or more while its height halves, and drifts
    /// backwards from the direction given.
    /// </summary>
    public static void Footstep(Vector3 position, Vector3 direction, Color color, float size)
        => Create(Primitive.Sphere, "Footstep Dust", position + Vectors.Up * 0.025f, Color.Lerp(color, Dust, 0.58f), CombatVfxPriority.Decorative)?
            .Configure(new(0.5f * size, 0.025f, 0.72f * size), new(1.35f * size, 0.012f, 1.55f * size),
                0.14f * CombatVfxQuality.Active.LifetimeScale, direction.FlatDirection(Vectors.Forward) * -0.28f);

    /// <summary>
    /// Null names no priority and leaves that choice to AuthoredCombatVfx; the primitives choose
    /// their own Standard or Decorative.
    /// </summary>
    private static CombatVfxPriority? OrDefault(bool critical) => critical ? CombatVfxPriority.Critical : null;
}
