/*
 * Gives Zidu's still stances, his run, his shield attack and his skill. Proud, Subdued and Guard
 * change Ready, and Dash changes Guard, so an edit to Ready reaches whatever these do not name.
 * Attack and Skill build their keys from the same stances and let Stance.At blend them by time.
 * The right arms have no grip, since that hand holds nothing and follows the forearm.
 */
namespace Pellwicks.Tovrin.Sculptor.Heroes;

// Everything he does, he does with his whole weight behind the shield.
public partial class Zidu
{
    public override Stance Ready => new()
    {
        Shift = new(0f, -0.05f, 0f), Hips = new(2f, 6f, 0f), Chest = new(2f, 0f, 0f),
        Left = new(42f, 54f, 0.8f, new(-3f, 48f, 0f)), Right = new(62f, 68f, 0.88f),
        LeftFoot = new(0.3f, 0f, 0.08f, Splay: 14f), RightFoot = new(0.29f, 0f, -0.08f, Splay: 22f), Wind = 0.12f,
    };

    /// <summary>The fist raised beside the horns.</summary>
    public override Stance Proud => Ready with
    {
        Shift = new(0f, -0.03f, 0.02f), Hips = new(-2f, 0f, -2f), Chest = new(-5f, -4f, 8f), Head = new(-4f, 4f, 2f),
        Left = new(44f, 54f, 0.82f, new(-3f, 26f, 0f)), Right = new(78f, -36f, 0.8f), Wind = 0.45f, Drift = 30f,
    };

    /// <summary>He leans on the shield.</summary>
    public override Stance Subdued => Ready with
    {
        Shift = new(-0.03f, -0.13f, -0.03f), Hips = new(6f, 4f, 2f), Chest = new(8f, 4f, 5f), Head = new(8f, -8f, 4f),
        Left = new(22f, 46f, 0.86f, new(-12f, 20f, -6f)), Right = new(50f, 80f, 0.97f), Wind = 0f,
    };

    /// <summary>
    /// The left arm lies 34 degrees across the chest, which brings the shield in front of him. The
    /// feet stay as in Ready.
    /// </summary>
    public override Stance Guard => Ready with
    {
        Shift = new(0f, -0.14f, -0.02f), Hips = new(6f, 12f, 0f), Chest = new(8f, 14f, 0f), Head = new(8f, 0f, 0f),
        Left = new(-34f, 28f, 0.72f, new(-6f, 0f, 0f)), Right = new(40f, 62f, 0.66f), Wind = 0.3f,
    };

    /// <summary>
    /// Both feet are named, because those that Guard takes from Ready stand on the ground.
    /// </summary>
    public override Stance Dash => Guard with
    {
        Shift = new(0f, -0.16f, 0.08f), Hips = new(22f, 16f, 0f), Chest = new(10f, 18f, 0f), Head = new(14f, 0f, 0f),
        Left = new(-30f, 16f, 0.8f, new(8f, 0f, 0f)), Right = new(-30f, 135f, 0.85f),
        LeftFoot = new(0.22f, 0.08f, 0.3f), RightFoot = new(0.22f, 0.08f, -0.56f, 60f, 6f), Wind = 1f,
    };

    /// <summary>
    /// Starts from zero, so the trunk is straight and there is neither wind nor drift for the cape.
    /// </summary>
    public override Stance Limp => new()
    {
        Head = new(8f, -32f, 0f), Left = new(92f, 42f, 0.92f, new(0f, 10f, 18f)), Right = new(100f, 10f, 0.9f),
        LeftFoot = new(0.34f, 0.02f, -0.08f, 16f, 34f), RightFoot = new(0.3f, 0.08f, -0.08f, 26f, 30f),
    };

    public override Gait Run => new(new()
    {
        Shift = new(0f, -0.09f, 0.02f), Hips = new(10f, 0f, 0f), Chest = new(6f, 0f, 0f), Head = new(2f, 0f, 0f),
        Left = new(36f, 50f, 0.72f, new(6f, 52f, 0f)), Right = new(14f, 78f, 0.7f),
        LeftFoot = new(0.21f, 0f, -0.05f, Splay: 6f), RightFoot = new(0.21f, 0f, -0.05f, Splay: 6f), Wind = 0.85f,
    }, Stride: 2.4f, Contact: 0.29f, Lift: 0.22f, Bounce: 0.04f, Twist: 9f, Swing: new(12f, 46f)) { Waddle = 3f };

    /// <summary>The shield is drawn in, and goes out with a step of the left foot. The later variants come from below and from above.</summary>
    public override Stance Attack(int variant, float t, float contact)
    {
        // Tilts the blow. The left arm goes from 44 - 34 * slant degrees down to 10 + 12 * slant:
        // from 44 to 10 for variant 1, from 78 up to -2 for variant 2, and from 10 down to 22 for
        // the others.
        var slant = variant switch { 1 => 0f, 2 => -1f, _ => 1f };
        // The left foot is lifted 0.2 here and comes down 0.46 ahead in the strike, which makes
        // the step.
        var coil = Ready with
        {
            Shift = new(0.08f, -0.08f, -0.12f), Hips = new(-2f, -16f, 0f), Chest = new(-6f, -26f, 0f),
            Left = new(30f, 44f - 34f * slant, 0.56f, new(-8f, 22f, 0f)), Right = new(10f, 30f, 0.7f), LeftFoot = new(0.28f, 0.2f, 0.16f, -8f),
        };
        var strike = Ready with
        {
            Shift = new(-0.02f, -0.17f, 0.2f), Hips = new(10f, 22f, 0f), Chest = new(8f + 6f * slant, 26f, 0f), Head = new(8f, 6f, 0f),
            Left = new(-14f, 10f + 12f * slant, 0.97f, new(4f + 16f * slant, 0f, 0f)), Right = new(-30f, 128f, 0.8f),
            LeftFoot = new(0.26f, 0f, 0.46f), Wind = 0.9f,
        };
        var end = strike with { Shift = new(-0.02f, -0.2f, 0.22f), Chest = strike.Chest + new Vector3(4f, 6f, 0f), Wind = 0.5f };
        // Six tenths of the way home, the left foot has come back from 0.46 ahead to 0.23.
        var back = Stance.Lerp(end, Ready, 0.6f);
        // He begins 0.35 into the coil. At t = 1 he is not yet in Ready: the left foot is 0.07 up,
        // in the middle of its step back. Keys must rise in time, so contact has to lie below
        // 0.58.
        return Stance.At(t, new(0f, Stance.Lerp(Ready, coil, 0.35f)), new(contact * 0.58f, coil, Ease.Settle),
            new(contact, strike, Ease.Strike), new(0.58f, end, Ease.Settle),
            new(0.78f, end), new(1f, back with { LeftFoot = back.LeftFoot with { Up = 0.07f } }));
    }

    /// <summary>The shield is lifted high, beside his face so that it stays in sight, and driven into the ground.</summary>
    public override Stance Skill(float t, float release)
    {
        // Only the heels rise. The feet keep their place from Ready, which Guard shares, so he
        // comes down where he stood.
        var lifted = Ready with
        {
            Shift = new(0f, 0.04f, -0.04f), Hips = new(-4f, 8f, 0f), Chest = new(-12f, -10f, -8f), Head = new(-10f, 0f, 0f),
            Left = new(76f, -36f, 0.97f, new(-10f, 34f, 0f)), Right = new(80f, 6f, 0.75f),
            LeftFoot = Ready.LeftFoot with { Heel = 22f }, RightFoot = Ready.RightFoot with { Heel = 22f },
        };
        var slammed = Guard with
        {
            Shift = new(0f, -0.28f, 0.04f), Hips = new(14f, 12f, 0f), Chest = new(14f, 14f, 0f), Head = new(10f, 0f, 0f),
            Left = new(-28f, 32f, 0.9f, new(-3f, 0f, 0f)), Right = new(100f, 30f, 0.9f), Wind = 1f,
        };
        // With a release of 0.5 the shield is up at 0.33 and down at 0.5. Until 0.72 the body
        // holds still and only the wind falls, from 1 to 0.6; then he rises into Guard.
        return Stance.At(t, new(0f, Ready), new(release * 0.66f, lifted, Ease.Settle), new(release, slammed, Ease.Strike),
            new(0.72f, slammed with { Wind = 0.6f }), new(1f, Guard));
    }
}
