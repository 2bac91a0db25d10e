/*
 * Gives Ridu's still stances, his run, and the timed movements of his attacks and his skill.
 * Stances written with Ready keep whatever they do not name, while those written with new start
 * from zero. Attack picks one of three cuts, each a coil, a strike and an end, and Stance.At
 * blends between them by time. RisingCut is built from the mirrored LevelCut, so a change there
 * reaches both. Skill blends its own keys and lays the whirl over the result.
 */
namespace Pellwicks.Tovrin.Sculptor.Heroes;

// A cut from the right, a rising one from the left, then both blades from above.
public sealed partial class Ridu
{
    /// <summary>
    /// The hips turn 24 degrees to the right, but Head counts against the world, so he still looks
    /// ahead. The negative drift blows the scarf to the left.
    /// </summary>
    public override Stance Ready => new()
    {
        Shift = new(-0.03f, -0.14f, 0f), Hips = new(10f, 24f, 0f), Chest = new(10f, -6f, -3f), Head = new(3f, 0f, 0f),
        Left = new(30f, 48f, 0.72f, new(-34f, 22f, -30f)), Right = new(70f, 64f, 0.86f, new(30f, 34f, -40f)),
        LeftFoot = new(0.17f, 0f, 0.22f, Splay: 2f), RightFoot = new(0.32f, 0f, -0.26f, Splay: 30f), Wind = 0.42f, Drift = -62f,
    };

    /// <summary>One blade to the sky, and the scarf in the wind.</summary>
    public override Stance Proud => Ready with
    {
        Shift = new(-0.03f, -0.07f, 0f), Hips = new(0f, 14f, -3f), Chest = new(-4f, -4f, 9f), Head = new(-4f, 6f, 2f),
        Left = new(70f, 66f, 0.92f, new(44f, 40f, -40f)), Right = new(84f, -34f, 0.86f, new(-62f, 84f, 0f)), Wind = 0.7f,
    };

    public override Stance Subdued => new()
    {
        Shift = new(0f, -0.06f, -0.03f), Hips = new(4f, 6f, 0f), Chest = new(12f, 0f, -3f), Head = new(10f, -8f, -6f),
        Left = new(50f, 80f, 0.97f, new(30f, 46f, 0f)), Right = new(50f, 80f, 0.97f, new(30f, 40f, 0f)),
        LeftFoot = new(0.15f, 0f, 0.06f, Splay: 2f), RightFoot = new(0.17f, 0f, -0.08f), Drift = -10f,
    };

    /// <summary>
    /// Out is negative on both arms, so each hand passes a little across the middle. Chest, feet
    /// and wind come from Ready.
    /// </summary>
    public override Stance Guard => Ready with
    {
        Shift = new(0f, -0.22f, -0.04f), Hips = new(8f, 0f, 0f), Head = new(8f, 0f, 0f),
        Left = new(-6f, 22f, 0.7f, new(-48f, -70f, 0f)), Right = new(-6f, 26f, 0.78f, new(-48f, -70f, 0f)),
    };

    public override Stance Dash => new()
    {
        Shift = new(0f, -0.28f, 0.1f), Hips = new(42f, 0f, 0f), Chest = new(8f, 0f, 0f), Head = new(-4f, 0f, 0f),
        Left = new(-34f, 150f, 0.97f, new(-6f, 158f, 0f)), Right = new(-34f, 150f, 0.97f, new(-6f, 158f, 0f)),
        LeftFoot = new(0.13f, 0.12f, 0.3f, 20f), RightFoot = new(0.13f, 0.14f, -0.8f, 80f, 0f), Wind = 1f,
    };

    /// <summary>
    /// Hips, chest and shift stay zero. Drift pushes the scarf aside even without wind, because the
    /// Poser adds it apart from the lift.
    /// </summary>
    public override Stance Limp => new()
    {
        Head = new(6f, 40f, 0f), Left = new(95f, 38f, 0.92f, new(50f, 90f, 0f)), Right = new(98f, -22f, 0.8f, new(-10f, 90f, 0f)),
        LeftFoot = new(0.24f, 0.02f, -0.06f, 25f, 30f), RightFoot = new(0.16f, 0.2f, -0.06f, 50f, 35f), Drift = 70f,
    };

    /// <summary>
    /// Left and right have equal numbers, and these count outward on either side, so the stance
    /// under the gait is its own mirror image.
    /// </summary>
    public override Gait Run => new(new()
    {
        Shift = new(0f, -0.13f, 0.04f), Hips = new(20f, 0f, 0f), Chest = new(10f, 0f, 0f), Head = new(4f, 0f, 0f),
        Left = new(0f, 92f, 0.76f, new(4f, 128f, 0f)), Right = new(0f, 92f, 0.76f, new(4f, 128f, 0f)),
        LeftFoot = new(0.11f, 0f, -0.06f, Splay: 2f), RightFoot = new(0.11f, 0f, -0.06f, Splay: 2f), Wind = 0.96f,
    }, Stride: 3.2f, Contact: 0.26f, Lift: 0.36f, Bounce: 0.04f, Twist: 14f, Swing: new(50f));

    public override Stance Attack(int variant, float t, float contact)
    {
        var (coil, strike, end) = variant switch { 1 => LevelCut(), 2 => RisingCut(), _ => CrossCut() };
        // The wind-up is already half done at t = 0. Keys must rise in time, so contact has to lie
        // below 0.75. With a contact of 0.4 the coil is reached at 0.18, and at 0.4 the blend has
        // run to 1, which gives exactly the strike.
        return Stance.At(t, new(0f, Stance.Lerp(Ready, coil, 0.5f)), new(contact * 0.45f, coil, Ease.Settle),
            new(contact, strike, Ease.Strike), new(0.75f, end, Ease.Settle));
    }

    /// <summary>He winds up low, and whirls twice with both blades out.</summary>
    public override Stance Skill(float t, float release)
    {
        var coil = Ready with
        {
            Shift = new(0f, -0.32f, 0f), Hips = new(14f, 30f, 0f), Chest = new(18f, 36f, 0f), Head = new(10f, 30f, 0f),
            Left = new(-70f, 20f, 0.7f, new(0f, -130f, -80f)), Right = new(130f, 20f, 0.8f, new(0f, 170f, -80f)),
        };
        // Built from new, so hips and head are straight and the body whirls nearly upright, with
        // both feet off the ground.
        var whirl = new Stance
        {
            Shift = new(0f, 0.2f, 0f), Chest = new(-6f, 0f, 0f), Left = new(90f, 0f, 0.98f, new(0f, 80f, 80f)),
            Right = new(90f, 0f, 0.98f, new(0f, 100f, -80f)),
            LeftFoot = new(0.06f, 0.26f, 0f, 50f), RightFoot = new(0.1f, 0.56f, -0.12f, 60f), Wind = 1f, Drift = -40f,
        };
        var landed = Ready with
        {
            Shift = new(0f, -0.34f, 0f), Hips = new(18f, 0f, 0f), Chest = new(16f, 0f, 0f), Wind = 0.9f,
            Left = new(105f, 8f, 0.98f, new(-14f, 112f, -60f)), Right = new(105f, 8f, 0.98f, new(-14f, 112f, -60f)),
        };
        // The whirl stands at two keys, so the pose is held from release to 0.7 while the tumble
        // spins it. Release must lie below 0.7.
        var stance = Stance.At(t, new(0f, Ready), new(release * 0.5f, coil, Ease.Settle), new(release, whirl), new(0.7f, whirl), new(0.92f, landed));
        // Two whole turns, so he ends facing the way he began. They start at 0.4 of release,
        // during the wind-up, and end at 0.95, just after the landing key. With a release of 0.5
        // he has turned once at 0.575.
        return stance with { Tumble = new(0f, -720f * Maths.SmoothStep(Maths.InverseLerp(release * 0.4f, 0.95f, t)), 0f) };
    }

    /// <summary>
    /// The right arm sweeps from 125 degrees out to -8 at the strike and -72 at the end, and hips
    /// and chest turn leftward with it. The left arm opens the other way.
    /// </summary>
    private (Stance Coil, Stance Strike, Stance End) LevelCut() => (
        Ready with
        {
            Shift = new(0.04f, -0.17f, -0.06f), Hips = new(6f, 34f, 0f), Chest = new(4f, 30f, 0f),
            Right = new(125f, -8f, 0.8f, new(-14f, 165f, -80f)), Left = new(-10f, 30f, 0.7f, new(-10f, -20f, 0f)),
        },
        Ready with
        {
            Shift = new(0f, -0.22f, 0.12f), Hips = new(12f, -14f, 0f), Chest = new(12f, -20f, 0f), Wind = 0.8f,
            Right = new(-8f, 8f, 0.98f, new(4f, -6f, -85f)), Left = new(95f, 46f, 0.8f, new(10f, 110f, 0f)),
        },
        Ready with
        {
            Shift = new(-0.05f, -0.25f, 0.13f), Hips = new(14f, -30f, 0f), Chest = new(12f, -38f, 0f), Head = new(4f, -14f, 0f),
            Wind = 0.9f, Drift = 50f,
            Right = new(-72f, 18f, 0.96f, new(14f, -100f, -85f)), Left = new(140f, 30f, 0.92f, new(-6f, 160f, 0f)),
        });

    private (Stance Coil, Stance Strike, Stance End) RisingCut()
    {
        // The right arm, and whatever is not replaced below, comes mirrored from the level cut.
        // The left arm goes from 48 degrees down to 4 and then -42, above level, which makes the
        // cut rise. OtherHand leaves the feet alone, so he keeps his step.
        var (coil, strike, end) = LevelCut();
        return (
            coil.OtherHand with { Shift = new(-0.04f, -0.28f, -0.02f), Left = new(120f, 48f, 0.9f, new(24f, 160f, -120f)) },
            strike.OtherHand with { Left = new(0f, 4f, 0.98f, new(-4f, 4f, -125f)) },
            end.OtherHand with { Shift = new(0.04f, -0.12f, 0.1f), Chest = new(-10f, 36f, 8f),
                Left = new(-58f, -42f, 0.97f, new(-48f, -85f, -125f)) });
    }

    private (Stance Coil, Stance Strike, Stance End) CrossCut()
    {
        // One value serves both arms, since Out counts outward on either side. Down runs from -66,
        // overhead, to 8 and then 44, while Out goes from 46 to -8 and 62: the blades fall, cross
        // and part.
        Arm raised = new(46f, -66f, 0.9f, new(-128f, 20f, 0f)), crossed = new(-8f, 8f, 0.98f, new(6f, -20f, -35f)),
            spread = new(62f, 44f, 0.98f, new(16f, 74f, 40f));
        return (
            Ready with { Shift = new(0f, -0.06f, -0.06f), Hips = new(-4f, 0f, 0f), Chest = new(-18f, 0f, 0f), Head = new(-8f, 0f, 0f),
                Left = raised, Right = raised },
            Ready with { Shift = new(0f, -0.24f, 0.14f), Hips = new(18f, 0f, 0f), Chest = new(16f, 0f, 0f), Left = crossed,
                Right = crossed, Wind = 0.8f },
            Ready with { Shift = new(0f, -0.38f, 0.14f), Hips = new(26f, 0f, 0f), Chest = new(22f, 0f, 0f), Head = new(12f, 0f, 0f),
                Left = spread, Right = spread, Wind = 1f, Drift = 0f });
    }
}
