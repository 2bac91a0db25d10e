/*
 * Plays a burst of shards and up to two line waves at a hit, within a limit of its own and a
 * budget shared with other combat effects. Play checks the input, takes a budget slot, gets an
 * impact from the pool or creates one, and hands it to Begin, which fixes the look for the whole
 * run. Step advances the age and redraws until the duration is over, then switches the owner off.
 * TurnedOff gives back the count, the budget slot and the object, so every way of ending a run
 * must lead through it.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Crystal shards that burst where Nox's rune hits, with a hexagonal wave. All shards are one mesh that is written anew in every frame.
/// </summary>
public sealed class NoxCrystalImpact : Component
{
    public const int MaxEffects = 12;
    public const int MaxShards = 8;
    public const int VerticesPerShard = 36;
    public const float BasicLifetime = 0.36f;
    public const float SkillLifetime = 0.54f;

    private const float Crowded = 0.85f; // exposure below which a hit shows less

    private sealed class Shared
    {
        public readonly Stack<NoxCrystalImpact> Pool = new();
        /// <summary>
        /// Active goes up in Play and down in TurnedOff; Created only grows, since pooled impacts
        /// are used again.
        /// </summary>
        public int Active, Created;
    }

    private static readonly PerApp<Shared> State = new();
    private static readonly Vector3[] Shape = BuildShard();
    /// <summary>
    /// Plain counting from 0 to 287: each corner has its own vertex, so three vertices in a row
    /// make one triangle.
    /// </summary>
    private static readonly int[] Triangles = [.. Enumerable.Range(0, MaxShards * VerticesPerShard)];

    private readonly Vector3[] vertices = new Vector3[MaxShards * VerticesPerShard];
    private readonly Mesh mesh = new("Nox Combined Crystal Fragments");
    private MeshRenderer shards = null!;
    private LineRenderer wave = null!, echo = null!;
    private float duration;
    private bool isPlaying;

    /// <summary>How strongly it shines among its neighbours.</summary>
    public float Exposure { get; private set; } = 1f;
    public float Age { get; private set; }
    public int ShardCount { get; private set; }
    public bool Empowered { get; private set; }
    public static int ActiveCount => State.Value.Active;
    public static int CreatedCount => State.Value.Created;

    /// <param name="incoming">The way of the rune.</param>
    /// <returns>The playing impact, or none when the effects have run out.</returns>
    public static NoxCrystalImpact? Play(Vector3 position, Vector3 incoming, Color color, bool skill,
        float presentationAge)
    {
        var shared = State.Value;
        var lifetime = skill ? SkillLifetime : BasicLifetime;
        // The negated comparison also turns away an age that is not a number. TryAcquire stands
        // last, because a slot taken before another check failed would not be given back.
        if (!(presentationAge < lifetime) || !Maths.IsFinite(position) || !Maths.IsFinite(incoming)
            || shared.Active >= MaxEffects || !CombatVfxBudget.TryAcquire())
            return null;

        if (!shared.Pool.TryTake(out var impact))
        {
            impact = App.Current.Scene.Create<NoxCrystalImpact>("Nox Crystal Fracture");
            shared.Created++;
        }

        shared.Active++;
        impact.Begin(position, incoming, color, skill, lifetime, MathF.Max(presentationAge, 0f));
        return impact;
    }

    protected override void Created()
    {
        mesh.Vertices = vertices;
        mesh.Triangles = Triangles;
        shards = Add<MeshRenderer>();
        shards.Mesh = mesh;
        shards.CastsShadow = shards.ReceivesShadow = false;
        wave = CreateWave("Nox Hexagonal Impact Wave");
        echo = CreateWave("Nox Skill Echo Wave");
    }

    protected override void Step(float dt)
    {
        if (!isPlaying)
            return;
        Age += dt;
        if (Age < duration)
            Draw();
        else
            Owner.ActiveSelf = false;
    }

    /// <summary>
    /// Runs at the normal end and also when something else switches the object off. The flag makes
    /// sure that one run gives back one slot and enters the pool once.
    /// </summary>
    protected override void TurnedOff()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        var shared = State.Value;
        shared.Active--;
        CombatVfxBudget.Release();
        shared.Pool.Push(this);
    }

    private void Begin(Vector3 position, Vector3 incoming, Color color, bool skill, float lifetime, float age)
    {
        (isPlaying, Empowered, Age, duration) = (true, skill, age, lifetime);
        // The value is read once here and kept, so shard count, colours and widths agree for the
        // whole run.
        Exposure = CombatVfx.RegisterRoleEffectExposure(position);
        var isRich = CombatVfxQuality.Active.SecondaryRings;
        // An uncrowded skill hit gets 8 shards, or 6 without secondary rings. A crowded basic hit
        // gets 3; a crowded skill hit and an uncrowded basic hit both get 4.
        ShardCount = (skill, Exposure < Crowded) switch
        {
            (true, false) => isRich ? 8 : 6,
            (false, true) => 3,
            _ => 4,
        };

        // The placement must precede Draw, which converts the direction of falling with the
        // owner's rotation.
        Owner.SetPlacement(position, Rotations.Look(incoming));
        RuntimeMaterials.ApplyTint(shards, color.Lighten(0.24f * Exposure));
        RuntimeMaterials.ApplyGlow(wave, color.Lighten(0.48f * Exposure), 1.1f * Exposure);
        RuntimeMaterials.ApplyGlow(echo, color, 0.65f * Exposure);
        echo.Enabled = skill && isRich && Exposure >= Crowded;
        Owner.ActiveSelf = true;
        Draw();
    }

    private void Draw()
    {
        var t = Maths.Clamp01(Age / duration);
        DrawShards(shrink: Maths.FadeOut(t, from: 0.25f));
        DrawWave(wave, t, 0f, Empowered ? 0.9f : 0.55f, (Empowered ? 0.032f : 0.022f) * Exposure);
        if (echo.Enabled)
            DrawWave(echo, t, 0.16f, 0.68f, 0.018f * Exposure);
    }

    /// <summary>They fly outward and back toward where the rune came from, spin, fall and shrink.</summary>
    private void DrawShards(float shrink)
    {
        // The vertices are in the owner's space, which is turned along the incoming rune, so world
        // down has to be converted before it can be added to them.
        var down = Owner.InverseTransformDirection(-Vectors.Up);
        var speed = Empowered ? 2.35f : 1.5f;
        var largest = Empowered ? 0.16f : 0.12f;
        // The loop covers all eight shards, not just ShardCount. The surplus ones get size 0 and
        // collapse to a point, which also wipes what a richer earlier run left in the array.
        for (var i = 0; i < MaxShards; i++)
        {
            // Dividing by ShardCount spreads the visible shards evenly around the circle, whatever
            // their number: 4 shards stand 90 degrees apart.
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / ShardCount + 0.27f);
            var motion = new Vector3(speed * cos, speed * sin, -0.4f - 0.12f * (i % 3));
            // Straight flight plus a fall that grows with the square of the age: 0.225 units after
            // half a second.
            var center = motion * Age + down * (0.9f * Age * Age);
            var turn = Rotations.Look(motion) * Rotations.AngleAxis(Age * (160f + 23f * i), Vectors.Right);
            var size = i < ShardCount ? (1f + 0.18f * (i % 2)) * shrink * largest * (0.65f + 0.35f * Maths.Clamp01(Exposure)) : 0f;
            for (var corner = 0; corner < VerticesPerShard; corner++)
                vertices[i * VerticesPerShard + corner] = center + Vector3.Transform(Shape[corner] * size, turn);
        }

        mesh.Vertices = vertices;
        mesh.RecomputeNormals(); // no corner is shared, so every face stays flat
    }

    /// <summary>A hexagon that grows quickly and thins out.</summary>
    private static void DrawWave(LineRenderer line, float t, float delay, float radius, float width)
    {
        // The part of the wave's own time that is left, 1 to 0. With delay 0.16 and t 0.58 it is
        // 0.5: the width is down to a quarter and the reach is 0.18 + 0.82 * 0.75 = 0.795 of the
        // radius.
        var left = 1f - Maths.Clamp01((t - delay) / (1f - delay));
        line.WidthMultiplier = t < delay ? 0f : left * left * width;
        var reach = (0.18f + 0.82f * Maths.Clamp01(1f - left * left)) * radius;
        for (var i = 0; i < line.PointCount; i++)
        {
            // The delay also turns the hexagon, by 0.32 radians for the echo, so its corners do
            // not lie over those of the first wave.
            var (sin, cos) = MathF.SinCos(2f * delay + MathF.Tau * i / line.PointCount);
            line.Points[i] = new(reach * cos, reach * sin, -0.025f - 0.2f * delay);
        }
    }

    private LineRenderer CreateWave(string name)
    {
        var line = Scene.Create<LineRenderer>(name, Owner);
        (line.IsInWorld, line.IsClosed, line.PointCount, line.CornerVertices) = (false, true, 6, 1);
        line.CastsShadow = line.ReceivesShadow = false;
        return line;
    }

    /// <summary>A hexagonal double pyramid that points along z.</summary>
    private static Vector3[] BuildShard()
    {
        var shape = new List<Vector3>();
        Vector3 front = new(0f, 0f, 1f), back = new(0f, 0f, -0.7f);
        for (var side = 0; side < 6; side++)
        {
            Vector3 from = Rim(side), to = Rim(side + 1);
            // One front and one back triangle for each side: 6 sides of 6 corners give the 36 of
            // VerticesPerShard. The back triangle runs the rim the other way round so that it too
            // faces outward.
            shape.AddRange([from, to, front, to, from, back]);
        }

        return [.. shape];

        static Vector3 Rim(int corner)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * corner / 6f);
            return new(0.36f * cos, 0.36f * sin, 0f);
        }
    }
}
