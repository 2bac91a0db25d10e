namespace Tarnu.Engine;

/// <summary>Pieces that fly apart: sparks, splinters, dust, or a single flash.</summary>
public sealed class ParticleBurst : ParticleLayer
{
    private const float GoldenAngle = 2.399963f; // no two pieces in a row take the same way

    public int Count { get; init; } = 1;
    public EffectShape Shape { get; init; } = EffectShape.Glow;

    /// <summary>Shortest and longest life in seconds.</summary>
    public (float From, float To) Life { get; init; } = (0.3f, 0.3f);

    /// <summary>Metres from the middle of a piece to its edge.</summary>
    public (float From, float To) Size { get; init; } = (0.1f, 0.1f);

    /// <summary>Metres per second at the start.</summary>
    public (float From, float To) Speed { get; init; }

    /// <summary>Metres from the middle at which pieces appear.</summary>
    public float StartRadius { get; init; }

    /// <summary>How far each axis takes part: (1, 1, 0) spreads them in the object's own plane.</summary>
    public Vector3 Spread { get; init; } = Vector3.One;

    /// <summary>A direction added to that of each piece, in parts of their speed.</summary>
    public Vector3 Push { get; init; }

    /// <summary>How fast they slow down. At 3 a twentieth of the speed is left after a second.</summary>
    public float Drag { get; init; }

    /// <summary>Gravity, in metres per second squared.</summary>
    public float Fall { get; init; }

    /// <summary>Seconds of its way that a piece covers at once, as a streak.</summary>
    public float Stretch { get; init; }

    /// <summary>Times <see cref="Size"/>, over the life of a piece.</summary>
    public Curve Growth { get; init; } = new((0f, 1f), (1f, 0f));

    /// <summary>How strongly a piece shows over its life.</summary>
    public Curve Fade { get; init; } = new((0f, 1f), (0.5f, 0.9f), (1f, 0f));

    public override float Duration => Life.To;

    public override float Reach
        => StartRadius + Size.To * 2f + Speed.To * (Vector3.Abs(Spread) + Vector3.Abs(Push)).Length() * (WayAfter(Life.To) + Stretch)
            + Fall * Life.To * Life.To * 0.5f;

    internal override void Write(EffectMesh mesh, in EffectView view, in ParticleMoment moment)
    {
        var count = Count == 1 ? 1 : Maths.RoundToInt(Count * moment.Density);
        for (var i = 0; i < count; i++)
        {
            var dice = new Dice(moment.Seed + (uint)i * 7919u);
            var life = Maths.Lerp(Life.From, Life.To, dice.Roll());
            var age = moment.Time;
            if (age >= life)
                continue;

            var way = WayOf(i, count, ref dice);
            var speed = Maths.Lerp(Speed.From, Speed.To, dice.Roll());
            var size = Maths.Lerp(Size.From, Size.To, dice.Roll()) * Growth.At(age / life) * moment.Size;
            var place = Vector3.Transform(way * (StartRadius + speed * WayAfter(age)), moment.World);
            place.Y -= Fall * age * age * 0.5f * moment.Size;
            var color = LightAt(moment, Fade.At(age / life));
            if (Stretch <= 0f)
            {
                mesh.AddSquare(place, size, dice.Roll() * 360f, Shape, color, Glow, view);
                continue;
            }

            var motion = Vector3.TransformNormal(way * (speed * MathF.Exp(-Drag * age)), moment.World);
            motion.Y -= Fall * age * moment.Size;
            mesh.AddStreak(place, motion * Stretch, size, Shape, color, Glow, view);
        }
    }

    private float WayAfter(float seconds) => Drag > 0f ? (1f - MathF.Exp(-Drag * seconds)) / Drag : seconds;

    private Vector3 WayOf(int number, int count, ref Dice dice)
    {
        var height = count == 1 ? 0f : 1f - 2f * (number + dice.Roll()) / count;
        var (sin, cos) = MathF.SinCos(number * GoldenAngle + dice.Roll() * 0.6f);
        // Spread in a plane, every piece has the whole length for it.
        var round = Spread.Z == 0f || Spread.Y == 0f ? 1f : MathF.Sqrt(MathF.Max(1f - height * height, 0f));
        var way = Spread.Z == 0f ? new Vector3(cos, sin, 0f) : new Vector3(cos * round, height, sin * round);
        return way * Spread + Push;
    }

    /// <summary>Random numbers that are the same in every frame.</summary>
    private struct Dice(uint state)
    {
        /// <summary>0 to 1.</summary>
        public float Roll()
        {
            state = state * 747796405u + 2891336453u;
            var word = ((state >> (int)((state >> 28) + 4u)) ^ state) * 277803737u;
            return ((word >> 22) ^ word) * (1f / uint.MaxValue);
        }
    }
}
