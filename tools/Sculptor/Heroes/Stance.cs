namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Where a hand is as seen from its shoulder. Angles are degrees, and those to the side count outward on either arm.</summary>
/// <param name="Out">0 ahead, 90 to the side, negative across the chest.</param>
/// <param name="Down">0 level, 90 hanging, beyond that behind the back.</param>
/// <param name="Reach">1 is the stretched arm.</param>
/// <param name="Grip">How what it holds is turned: down, outward, and about its own length.</param>
public readonly record struct Arm(float Out, float Down, float Reach, Vector3 Grip = default)
{
    public static Arm Lerp(in Arm a, in Arm b, float t)
        => new(float.Lerp(a.Out, b.Out, t), float.Lerp(a.Down, b.Down, t), float.Lerp(a.Reach, b.Reach, t), Vector3.Lerp(a.Grip, b.Grip, t));
}

/// <summary>Where a sole is, in metres from the ground below the hero.</summary>
/// <param name="Heel">Degrees that the heel is raised; negative raises the toes.</param>
/// <param name="Splay">Degrees that the toes point outward.</param>
public readonly record struct Foot(float Out, float Up, float Ahead, float Heel = 0f, float Splay = 10f)
{
    public static Foot Lerp(in Foot a, in Foot b, float t) => new(
        float.Lerp(a.Out, b.Out, t), float.Lerp(a.Up, b.Up, t), float.Lerp(a.Ahead, b.Ahead, t), float.Lerp(a.Heel, b.Heel, t),
        float.Lerp(a.Splay, b.Splay, t));
}

/// <summary>How a movement arrives at a key: gently, at full speed like a blow, or running out.</summary>
public enum Ease { Smooth, Strike, Settle }

/// <summary>
/// A hero's pose as an animator thinks of it: where hips, hands and feet are. Knees and elbows follow, so a foot that is not moved stays
/// where it is. Turns are degrees: forward, to the right, and toward the left side.
/// </summary>
public record struct Stance
{
    /// <summary>Metres that the hips are away from their place.</summary>
    public Vector3 Shift;

    public Vector3 Hips;

    /// <summary>Against the hips.</summary>
    public Vector3 Chest;

    /// <summary>Against the world, so that the eyes stay on the enemy while the trunk turns.</summary>
    public Vector3 Head;

    public Arm Left, Right;
    public Foot LeftFoot, RightFoot;

    /// <summary>0 lets the cloth hang, 1 streams it out behind.</summary>
    public float Wind;

    /// <summary>Degrees that the cloth is blown to the right.</summary>
    public float Drift;

    /// <summary>1 curls the cloth around a body that is rolled up.</summary>
    public float Wrap;

    /// <summary>Turns the finished pose about the ground below the hero: a whirl, a fall, a roll.</summary>
    public Vector3 Tumble;

    /// <summary>Moves the finished pose.</summary>
    public Vector3 Travel;

    /// <summary>The same with the trunk and the arms changed over. The feet stay.</summary>
    public readonly Stance OtherHand => this with
    {
        Shift = Shift with { X = -Shift.X }, Hips = Flip(Hips), Chest = Flip(Chest), Head = Flip(Head), Left = Right, Right = Left, Drift = -Drift,
    };

    /// <summary>The turn of a mirror image.</summary>
    public static Vector3 Flip(Vector3 turn) => new(turn.X, -turn.Y, -turn.Z);

    public static Stance Lerp(in Stance a, in Stance b, float t) => new()
    {
        Shift = Vector3.Lerp(a.Shift, b.Shift, t),
        Hips = Vector3.Lerp(a.Hips, b.Hips, t),
        Chest = Vector3.Lerp(a.Chest, b.Chest, t),
        Head = Vector3.Lerp(a.Head, b.Head, t),
        Left = Arm.Lerp(a.Left, b.Left, t),
        Right = Arm.Lerp(a.Right, b.Right, t),
        LeftFoot = Foot.Lerp(a.LeftFoot, b.LeftFoot, t),
        RightFoot = Foot.Lerp(a.RightFoot, b.RightFoot, t),
        Wind = float.Lerp(a.Wind, b.Wind, t),
        Drift = float.Lerp(a.Drift, b.Drift, t),
        Wrap = float.Lerp(a.Wrap, b.Wrap, t),
        Tumble = Vector3.Lerp(a.Tumble, b.Tumble, t),
        Travel = Vector3.Lerp(a.Travel, b.Travel, t),
    };

    /// <summary>The stance at a moment between keys.</summary>
    public static Stance At(float t, params ReadOnlySpan<Key> keys)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (t > keys[i].At)
                continue;
            var way = Maths.InverseLerp(keys[i - 1].At, keys[i].At, t);
            return Lerp(keys[i - 1].Stance, keys[i].Stance, keys[i].Ease switch
            {
                Ease.Strike => MathF.Pow(way, 1.5f),
                Ease.Settle => 1f - MathF.Pow(1f - way, 3f),
                _ => Maths.SmoothStep(way),
            });
        }

        return keys[^1].Stance;
    }

    /// <param name="At">0 to 1, as part of the movement.</param>
    public readonly record struct Key(float At, Stance Stance, Ease Ease = Ease.Smooth);
}
