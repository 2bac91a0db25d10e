/*
 * Gives Nox's stances, his run and the timed poses of his attacks and skill. Ready is the base:
 * the stances written with "with" keep whatever they do not name from it, while Dash, Limp and the
 * run start from a blank Stance. Attack and Skill place their keys around the fraction at which
 * the blow or the rune must leave, which the caller works out from the game's timers.
 */
namespace Pellwicks.Tovrin.Sculptor.Heroes;

// The staff does the work; he hardly bends. While he stands or writes a rune, the game poses his free arm.
public sealed partial class Nox
{
    /// <summary>
    /// Proud, Subdued, Guard and most keys of Attack and Skill inherit from here, above all the
    /// feet. Moving a foot here moves it in all of those.
    /// </summary>
    public override Stance Ready => new()
    {
        Shift = new(0.02f, -0.025f, 0f), Hips = new(0f, -8f, -2f), Chest = new(-2f, 4f, 3f), Head = new(3f, 0f, 0f),
        Left = new(50f, 72f, 0.9f), Right = new(52f, 32f, 0.72f, new(2f, 0f, -4f)),
        LeftFoot = new(0.15f, 0f, -0.07f, Splay: 24f), RightFoot = new(0.14f, 0f, 0.08f), Wind = 0.1f,
    };

    /// <summary>The staff held out at arm's length, and the coat in the wind.</summary>
    public override Stance Proud => Ready with
    {
        Shift = new(-0.02f, -0.025f, 0.02f), Hips = new(-2f, 6f, -2f), Chest = new(-5f, 6f, 5f), Head = new(-5f, 6f, 0f),
        Right = new(76f, -2f, 0.92f, new(4f, 0f, -24f)), Wind = 0.55f, Drift = -50f,
    };

    /// <summary>He leans on the staff.</summary>
    public override Stance Subdued => Ready with
    {
        Shift = new(0.03f, -0.08f, -0.05f), Hips = new(5f, -6f, -2f), Chest = new(9f, 0f, -4f), Head = new(-2f, 6f, -8f),
        Right = new(34f, 22f, 0.66f, new(-3f, 0f, 6f)), Wind = 0f,
    };

    /// <summary>
    /// The feet stay those of Ready. The boss rune dodge and intercept are built on this stance as
    /// well, so its arms show up there too.
    /// </summary>
    public override Stance Guard => Ready with
    {
        Shift = new(0f, -0.12f, -0.04f), Hips = new(4f, -8f, 0f), Chest = new(8f, 0f, 0f), Head = new(14f, 0f, 0f),
        Left = new(-4f, 2f, 0.72f), Right = new(-8f, 34f, 0.74f, new(4f, 0f, 52f)), Wind = 0.4f,
    };

    /// <summary>
    /// Starts blank, so both feet are placed here outright: they trail behind the body and off the
    /// ground.
    /// </summary>
    public override Stance Dash => new()
    {
        Shift = new(0f, 0.04f, 0.06f), Hips = new(34f, 0f, 0f), Chest = new(4f, 0f, 0f), Head = new(18f, 0f, 0f),
        Left = new(-36f, 140f, 0.95f), Right = new(60f, 66f, 0.85f, new(62f, 0f, 0f)),
        LeftFoot = new(0.08f, 0.3f, -0.34f, 70f, 0f), RightFoot = new(0.08f, 0.22f, -0.66f, 80f, 0f), Wind = 1f,
    };

    /// <summary>
    /// Only head, arms and feet are posed. Tumble and travel are left to the fall clips, which set
    /// them by the direction of the push.
    /// </summary>
    public override Stance Limp => new()
    {
        Head = new(22f, 24f, 0f), Left = new(95f, -10f, 0.8f), Right = new(98f, 40f, 0.95f, new(0f, 0f, -16f)),
        LeftFoot = new(0.12f, 0.02f, -0.08f, 24f, 10f), RightFoot = new(0.2f, 0f, -0.08f, 16f, 30f),
    };

    /// <summary>
    /// The stride also sets the length of every gait clip, and the slower gaits copy whatever they
    /// do not override, so changes here reach beyond the run.
    /// </summary>
    public override Gait Run => new(new()
    {
        Shift = new(0f, -0.09f, 0.02f), Hips = new(12f, 0f, 0f), Chest = new(4f, 0f, 0f), Head = new(6f, 0f, 0f),
        Left = new(10f, 88f, 0.76f), Right = new(50f, 56f, 0.74f, new(32f, 0f, -8f)),
        LeftFoot = new(0.09f, 0f, -0.05f, Splay: 3f), RightFoot = new(0.09f, 0f, -0.05f, Splay: 3f), Wind = 0.85f,
    }, Stride: 2.9f, Contact: 0.26f, Lift: 0.26f, Bounce: 0.03f, Twist: 9f, Swing: new(44f, 16f));

    /// <summary>The staff draws back and points the way: over the shoulder, from the side, or from as high as he reaches.</summary>
    public override Stance Attack(int variant, float t, float contact)
    {
        // Only the staff arm differs by variant; any number other than 1 or 2 takes the third
        // pose.
        var coil = Ready with
        {
            Shift = new(0.02f, -0.04f, -0.07f), Hips = new(-3f, 14f, 0f), Chest = new(-8f, 24f, 0f), Left = new(-4f, 14f, 0.85f),
            Right = variant switch
            {
                1 => new(84f, -4f, 0.62f, new(-28f, 0f, -8f)),
                2 => new(110f, 30f, 0.8f, new(-10f, 0f, -56f)),
                _ => new(62f, -54f, 0.92f, new(-20f, 0f, -4f)),
            },
        };
        // Variants 1 and 2 meet in the same blow from different coils.
        var strike = Ready with
        {
            Shift = new(0f, -0.13f, 0.1f), Hips = new(8f, -22f, 0f), Chest = new(8f, -20f, 0f), Head = new(6f, 0f, 0f), Wind = 0.8f,
            Left = new(110f, 42f, 0.92f),
            Right = variant == 3 ? new(36f, 20f, 0.9f, new(56f, 14f, 0f)) : new(2f, 20f, 0.9f, new(68f, -6f, 0f)), // the third shows his face
        };
        // The follow-through stretches the reach from 0.9 to 0.98 and turns the grip 7 degrees on,
        // from 68 to 75 in the first two variants.
        var end = strike with { Shift = new(0f, -0.15f, 0.11f),
            Right = strike.Right with { Reach = 0.98f, Grip = strike.Right.Grip + new Vector3(7f, 0f, 0f) }, Wind = 0.55f };
        // Keys must rise in time, so contact has to be below 0.8. With a contact of 0.4 the coil
        // is full at 0.2 and the strike lands at 0.4. The first key is already 0.4 of the way into
        // the coil, and no key leads back to Ready.
        return Stance.At(t, new(0f, Stance.Lerp(Ready, coil, 0.4f)), new(contact * 0.5f, coil, Ease.Settle),
            new(contact, strike, Ease.Strike), new(0.8f, end, Ease.Settle));
    }

    /// <summary>He rises off the ground under the lifted staff, and throws the rune with both arms.</summary>
    public override Stance Skill(float t, float release)
    {
        // Built from a blank Stance because nothing of Ready fits: the feet hang at 0.34 and 0.16
        // instead of standing.
        var risen = new Stance
        {
            Shift = new(0f, 0.2f, -0.04f), Hips = new(-4f, 8f, 0f), Chest = new(-12f, 8f, 0f), Head = new(-10f, 0f, 0f),
            Left = new(10f, 20f, 0.8f), Right = new(62f, -44f, 0.92f, new(-12f, 0f, 8f)),
            LeftFoot = new(0.08f, 0.34f, -0.14f, 55f), RightFoot = new(0.08f, 0.16f, -0.04f, 45f), Wind = 0.7f,
        };
        var thrown = Ready with
        {
            Shift = new(0f, -0.16f, 0.1f), Hips = new(8f, 6f, 0f), Chest = new(12f, 8f, 0f), Head = new(8f, 0f, 0f),
            Left = new(4f, 4f, 0.98f), Right = new(22f, 22f, 0.92f, new(50f, -10f, 0f)), Wind = 1f,
        };
        // With a release of 0.5 the rise peaks at 0.36, which leaves 0.14 for the throw. The
        // release must come before 0.8, where the same pose is held with less wind. The clip ends
        // halfway back to Ready.
        return Stance.At(t, new(0f, Ready), new(release * 0.72f, risen, Ease.Settle), new(release, thrown, Ease.Strike),
            new(0.8f, thrown with { Wind = 0.5f }), new(1f, Stance.Lerp(thrown, Ready, 0.5f)));
    }
}
