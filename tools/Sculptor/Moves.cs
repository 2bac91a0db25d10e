/*
 * Supplies creatures with their clips, each a function that bends a pose for a progress from 0 to
 * 1. Of puts together the shared movements, shaped by the creature's temper, and the attack and
 * skill that the caller passes in, which can be taken from the public shapes here. A shape first
 * reads a few envelopes from Keys or Wave, then adds them up, multiplied by degrees, joint by
 * joint. Turns accumulate on the pose, but Shift is assigned, so a shape that sets it replaces an
 * earlier one. The class keeps no state, and a pose depends only on t and the temper.
 */
using static Tarnu.Engine.Maths;

namespace Pellwicks.Tovrin.Sculptor;

/// <summary>How a creature carries itself.</summary>
/// <param name="Weight">0 light and quick, 1 slow and heavy.</param>
/// <param name="Floats">It has no legs to walk on.</param>
/// <param name="DeathSeconds">The length of its fall.</param>
/// <param name="HasPhases">It grows stronger in the middle of a fight, and lets everybody know.</param>
public sealed record Temper(float Weight, bool Floats, float DeathSeconds, bool HasPhases = false);

/// <summary>
/// The movements of the common rig. Blows coil first, strike in a few frames and swing on; what hangs far from the body follows late.
/// The game plays the blow so that it lands at its contact, and the skill so that it leaves at its release.
/// </summary>
public static class Moves
{
    /// <summary>
    /// Both constants are fractions of a clip. Pounce, Sweep and Cast strike at Contact; Slam,
    /// Conjure and Cross at Release. The keys around them are partly fixed numbers, so the order of
    /// keys holds only while Contact lies between 0.61 and 0.84 and Release between 0.6 and 0.74.
    /// </summary>
    public const float Contact = 0.72f;
    public const float Release = 0.64f;

    // At these lengths contact and release lie where the game's own speeds expect them.
    private const float AttackSeconds = 0.3f / Contact;
    /// <summary>
    /// Dividing by the fraction puts the moment at a fixed time: the skill lasts 1.125 seconds and
    /// releases after 0.72, the attack lasts about 0.417 and lands after 0.3. This 0.72 is in
    /// seconds and has nothing to do with Contact.
    /// </summary>
    private const float SkillSeconds = 0.72f / Release;

    /// <summary>
    /// Weight stretches idle, move and spawn: at 0.5 they last 2.9, 0.82 and 0.75 seconds. Roar and
    /// Expose are added only for a creature with phases.
    /// </summary>
    public static List<Movement> Of(Temper temper, Action<Pose, float> attack, Action<Pose, float> skill) =>
    [
        new("Idle", 2.4f + temper.Weight, (pose, t) => Idle(pose, t, temper)),
        new("Move", temper.Floats ? 1.6f : 0.62f + 0.4f * temper.Weight, temper.Floats ? Glide : (pose, t) => Run(pose, t, temper)),
        new("Spawn", 0.55f + 0.4f * temper.Weight, Unfold),
        new("Hit", 0.26f, Flinch),
        new("Stagger", 0.62f, Reel),
        new("Death", temper.DeathSeconds, (pose, t) => Fall(pose, t, temper)),
        new("Attack", AttackSeconds, attack),
        new("Skill", SkillSeconds, skill),
        .. temper.HasPhases ? (Movement[])[new("Roar", 1.2f, Roar), new("Expose", 0.9f, Expose)] : [],
    ];

    /// <summary>Both arms come down from above and reach far ahead.</summary>
    public static void Pounce(Pose pose, float t)
    {
        // The coil fades out just as the strike reaches 1, so at Contact only the strike's factors
        // count: the shoulders go from -128 degrees to -104 and the shift from 0.16 back to 0.18
        // ahead.
        var coil = Keys(t, (0f, 0f), (0.45f, 1f), (0.6f, 1f), (Contact, 0f));
        var strike = Keys(t, (0.58f, 0f), (Contact, 1f), (0.86f, 1f), (1f, 0f));
        var through = Keys(t, (Contact, 0f), (0.84f, 1f), (1f, 0f));
        pose.Shift = new(0f, -0.14f * coil - 0.08f * strike, -0.16f * coil + 0.18f * strike);
        pose.Turn("Spine", -10f * coil + 12f * strike);
        pose.Turn("Chest", -20f * coil + 16f * strike + 12f * through);
        pose.Turn("Head", 14f * coil - 26f * strike - 8f * through);
        pose.TurnPair("Shoulder", -128f * coil - 104f * strike + 52f * through, 0f, 24f * coil - 12f * strike);
        pose.TurnPair("Elbow", -46f * coil + 24f * strike);
        pose.TurnPair("Hand", 34f * coil + 18f * strike - 30f * through);
        pose.TurnPair("Hip", -22f * coil - 10f * strike);
        pose.TurnPair("Knee", 40f * coil + 20f * strike);
        // Hip, knee and foot add up to zero, here -22 + 40 - 18 and -10 + 20 - 10, so the foot
        // keeps its angle to the hips while the leg bends. Change one and the others must follow.
        // Most crouches below keep this rule.
        pose.TurnPair("Foot", -18f * coil - 10f * strike);
        // Late squares the value and keeps its sign: 0.5 becomes 0.25, while 0 and 1 stay. The
        // tail therefore trails as the strike grows, but still gets the whole swing.
        pose.Turn("Tail", 26f * coil - 30f * Late(strike));
    }

    /// <summary>One arm sweeps across, the body behind it.</summary>
    public static void Sweep(Pose pose, float t)
    {
        var coil = Keys(t, (0f, 0f), (0.5f, 1f), (0.61f, 1f), (Contact, 0f));
        // The strike peaks after contact, at 1.35, which carries the chest from -36 degrees on to
        // -48.6.
        var strike = Keys(t, (0.6f, 0f), (Contact, 1f), (0.84f, 1.35f), (1f, 0f));
        pose.Shift = new(0f, -0.06f * coil - 0.04f * strike, -0.08f * coil + 0.14f * strike);
        pose.Turn("Hips", 0f, 14f * coil - 18f * strike);
        pose.Turn("Chest", -6f * coil + 14f * strike, 34f * coil - 36f * strike);
        // Turns the head against the chest, so the face stays nearly ahead while the body winds
        // up.
        pose.Turn("Head", 0f, -34f * coil + 34f * strike);
        // The forward turn is -74 in both envelopes, so the arm stays raised while it sweeps from
        // 52 degrees to -20.
        pose.Turn("Shoulder R", -74f * coil - 74f * strike, 52f * coil - 20f * strike, 46f * coil);
        pose.Turn("Elbow R", -52f * coil + 12f * strike);
        pose.Turn("Shoulder L", 24f * coil - 66f * strike, 0f, -18f - 14f * strike);
        pose.Turn("Elbow L", -40f * coil - 10f * strike);
        pose.TurnPair("Hip", -8f * coil);
        pose.TurnPair("Knee", 14f * coil);
    }

    /// <summary>Fists rise high and fall on the ground.</summary>
    public static void Slam(Pose pose, float t)
    {
        // The fists stay up until 0.54 and come down within a tenth of the clip.
        var coil = Keys(t, (0f, 0f), (0.5f, 1f), (Release - 0.1f, 1f), (Release, 0f));
        var strike = Keys(t, (Release - 0.1f, 0f), (Release, 1f), (0.74f, 1f), (1f, 0f));
        pose.Shift = new(0f, 0.06f * coil - 0.24f * strike, -0.06f * coil + 0.1f * strike);
        pose.Turn("Spine", -12f * coil + 22f * strike);
        pose.Turn("Chest", -16f * coil + 30f * strike);
        pose.Turn("Head", 16f * coil - 30f * strike);
        pose.TurnPair("Shoulder", -160f * coil - 52f * strike, 0f, 10f * coil - 10f * strike);
        pose.TurnPair("Elbow", -30f * coil + 14f * strike);
        // The legs bend only with the strike, to match the drop of 0.24; the wind-up rises on
        // straight legs.
        pose.TurnPair("Hip", -46f * strike);
        pose.TurnPair("Knee", 74f * strike);
        pose.TurnPair("Foot", -28f * strike);
    }

    /// <summary>An arm gathers light before the chest and throws it.</summary>
    public static void Cast(Pose pose, float t) => Throw(pose, t, Contact);

    /// <summary>Both arms call something up from the ground.</summary>
    public static void Conjure(Pose pose, float t)
    {
        var gather = Keys(t, (0f, 0f), (0.42f, 1f), (Release - 0.1f, 1f), (Release, 0f));
        var release = Keys(t, (Release - 0.1f, 0f), (Release, 1f), (0.78f, 1f), (1f, 0f));
        // The sine takes radians, so 90 makes about 14 shakes in a clip. The factor gather ends
        // them at the release.
        var tremble = MathF.Sin(t * 90f) * 2.5f * gather;
        pose.Shift = new(0f, -0.1f * gather + 0.16f * release, 0f);
        pose.Turn("Chest", 24f * gather - 22f * release);
        pose.Turn("Head", 12f * gather - 20f * release);
        pose.TurnPair("Shoulder", -38f * gather - 118f * release + tremble, 0f, -16f * gather + 46f * release);
        // The elbow trembles against the shoulder, so the two shakes partly cancel out along the
        // arm.
        pose.TurnPair("Elbow", -74f * gather - 8f * release - tremble);
        pose.Turn("Tail", 14f * gather - 24f * release);
    }

    /// <summary>Two blades cross before the chest and cut outward.</summary>
    public static void Cross(Pose pose, float t)
    {
        var coil = Keys(t, (0f, 0f), (0.4f, 1f), (Release - 0.1f, 1f), (Release, 0f));
        var strike = Keys(t, (Release - 0.1f, 0f), (Release, 1f), (0.76f, 1.2f), (1f, 0f));
        pose.Shift = new(0f, -0.14f * coil, -0.1f * coil + 0.2f * strike);
        pose.Turn("Chest", 18f * coil - 8f * strike);
        pose.Turn("Head", -8f * coil);
        // The pair is mirrored, so one formula crosses both arms at -40 degrees and opens them to
        // 58, or 69.6 at the peak of 1.2.
        pose.TurnPair("Shoulder", -78f * coil - 70f * strike, -40f * coil + 58f * strike, -10f * coil);
        pose.TurnPair("Elbow", -64f * coil - 4f * strike);
        pose.TurnPair("Hip", -22f * coil);
        pose.TurnPair("Knee", 40f * coil);
        pose.TurnPair("Foot", -18f * coil);
    }

    /// <summary>
    /// Its keys move with the release, which must lie between 0.55 and 0.88 to keep them in order.
    /// Cast passes 0.72, so the arm is thrown from 0.62 on and held until 0.84.
    /// </summary>
    private static void Throw(Pose pose, float t, float release)
    {
        var gather = Keys(t, (0f, 0f), (0.45f, 1f), (release - 0.1f, 1f), (release, 0f));
        var thrown = Keys(t, (release - 0.1f, 0f), (release, 1f), (release + 0.12f, 1f), (1f, 0f));
        pose.Shift = new(0f, 0.05f * gather, -0.08f * gather + 0.1f * thrown);
        pose.Turn("Chest", -8f * gather + 10f * thrown, 30f * gather - 24f * thrown);
        pose.Turn("Head", 0f, -26f * gather + 20f * thrown);
        pose.Turn("Shoulder R", -56f * gather - 84f * thrown, 10f * gather, 30f * gather);
        pose.Turn("Elbow R", -72f * gather + 4f * thrown);
        pose.Turn("Shoulder L", -20f * gather + 16f * thrown, 0f, -30f * gather - 20f * thrown);
        pose.Turn("Tail", -10f * gather + 16f * thrown);
    }

    private static void Idle(Pose pose, float t, Temper temper)
    {
        // The clip loops, so each value must be the same at 0 and 1. Whole cycles do that, and the
        // half cycle of the chest does too, being zero at both ends. The growing delays, from 0.06
        // at the chest to 0.34 at the hands, let the breath travel outward.
        var breath = Wave(t);
        pose.Shift = new(0f, 0.012f * breath, 0f);
        pose.Turn("Spine", 1.5f * breath);
        pose.Turn("Chest", 2.5f * Wave(t - 0.06f), 2f * Wave(t, 0.5f));
        pose.Turn("Head", -2f * Wave(t - 0.14f), 7f * Keys(t, (0f, 0f), (0.2f, -1f), (0.45f, -1f), (0.6f, 1f), (0.85f, 1f), (1f, 0f)));
        pose.TurnPair("Shoulder", 3f * Wave(t - 0.18f), 0f, 3f * breath);
        pose.TurnPair("Elbow", -5f * Wave(t - 0.26f));
        pose.TurnPair("Hand", 6f * Wave(t - 0.34f));
        pose.Turn("Tail", 4f * Wave(t - 0.2f), 8f * Wave(t));
        pose.Turn("Tail Tip", 6f * Wave(t - 0.35f), 12f * Wave(t - 0.15f));
        if (temper.Floats)
            return;
        pose.TurnPair("Hip", -1.4f * breath);
        pose.TurnPair("Knee", 2.8f * breath);
        pose.TurnPair("Foot", -1.4f * breath);
    }

    private static void Run(Pose pose, float t, Temper temper)
    {
        var light = 1f - temper.Weight;
        // The absolute value gives two rises in a cycle, one for each step. The hips move between
        // -0.05 and 0.03 at weight 0, but only up to 0 at weight 1.
        pose.Shift = new(0f, -0.05f + (0.05f + 0.03f * light) * MathF.Abs(Wave(t + 0.04f)), 0f);
        pose.Turn("Hips", 0f, 8f * Wave(t), 5f * temper.Weight * Wave(t + 0.25f));
        pose.Turn("Spine", 8f + 8f * light);
        // The chest turns against the hips, 16 degrees to their 8, and its roll opposes theirs,
        // which grows with the weight.
        pose.Turn("Chest", 4f * Wave(t, 2f), -16f * Wave(t), -4f * temper.Weight * Wave(t + 0.25f));
        pose.Turn("Head", -10f - 6f * light, 8f * Wave(t));
        Leg("R", t);
        // Half a cycle later, so the legs alternate.
        Leg("L", t + 0.5f);
        // The sign is opposite to that of the right hip, so each arm swings with the leg of the
        // other side.
        pose.Turn("Shoulder R", 34f * Wave(t) - 6f, 0f, 6f);
        pose.Turn("Shoulder L", -34f * Wave(t) - 6f, 0f, -6f);
        pose.Turn("Elbow R", -24f + 18f * Wave(t - 0.1f));
        pose.Turn("Elbow L", -24f - 18f * Wave(t - 0.1f));
        pose.Turn("Tail", -8f, 18f * Wave(t - 0.1f));
        pose.Turn("Tail Tip", 0f, 24f * Wave(t - 0.25f));

        void Leg(string side, float at)
        {
            pose.Turn("Hip " + side, -40f * Wave(at) - 8f);
            pose.Turn("Knee " + side, 26f + 34f * Wave(at + 0.2f));
            pose.Turn("Foot " + side, -14f - 18f * Wave(at + 0.1f));
        }
    }

    private static void Glide(Pose pose, float t)
    {
        // One or two whole cycles close the loop. The legs are left alone, since this is the gait
        // of creatures that float.
        pose.Shift = new(0f, 0.05f * Wave(t, 2f), 0f);
        pose.Turn("Hips", 10f, 3f * Wave(t));
        pose.Turn("Chest", 6f + 3f * Wave(t - 0.1f, 2f), -5f * Wave(t));
        pose.Turn("Head", -14f, 4f * Wave(t));
        pose.TurnPair("Shoulder", 22f + 6f * Wave(t - 0.15f, 2f), 0f, 10f);
        pose.TurnPair("Elbow", -16f + 6f * Wave(t - 0.25f, 2f));
        pose.Turn("Tail", 18f + 8f * Wave(t - 0.2f, 2f), 6f * Wave(t - 0.1f));
        pose.Turn("Tail Tip", 16f + 12f * Wave(t - 0.35f, 2f), 10f * Wave(t - 0.25f));
    }

    /// <summary>From a ball on the ground to full height, and a little beyond.</summary>
    private static void Unfold(Pose pose, float t)
    {
        // Starts folded, at 1, and overshoots to -0.18 before it settles. The spine follows below
        // zero and leans back, but Max holds shift and legs at zero; otherwise the knees would
        // bend 17 degrees the wrong way.
        var folded = Keys(t, (0f, 1f), (0.25f, 1f), (0.62f, -0.18f), (0.82f, 0.05f), (1f, 0f));
        var arms = Keys(t, (0f, 1f), (0.35f, 1f), (0.72f, -0.35f), (1f, 0f));
        pose.Shift = new(0f, -0.34f * MathF.Max(folded, 0f), 0f);
        pose.Turn("Spine", 34f * folded);
        pose.Turn("Chest", 38f * folded);
        pose.Turn("Head", 30f * folded);
        // The arms open later than the body. Below zero the second Max takes over and spreads
        // them, by 21 degrees at -0.35.
        pose.TurnPair("Shoulder", -64f * arms, 0f, -18f * MathF.Max(arms, 0f) + 60f * MathF.Max(-arms, 0f));
        pose.TurnPair("Elbow", -80f * MathF.Max(arms, 0f));
        pose.TurnPair("Hip", -62f * MathF.Max(folded, 0f));
        pose.TurnPair("Knee", 96f * MathF.Max(folded, 0f));
        pose.TurnPair("Foot", -34f * MathF.Max(folded, 0f));
        pose.Turn("Tail", -30f * folded);
    }

    /// <summary>A short jolt, added to whatever the body does.</summary>
    private static void Flinch(Pose pose, float t)
    {
        // Sets neither the shift nor the legs, so steps and height stay as they are. The jolt
        // peaks after about 0.04 seconds.
        var jolt = Keys(t, (0f, 0f), (0.16f, 1f), (0.5f, 0.35f), (1f, 0f));
        pose.Turn("Chest", -14f * jolt);
        pose.Turn("Head", -20f * Late(jolt));
        pose.TurnPair("Shoulder", -16f * jolt, 0f, 20f * jolt);
        pose.TurnPair("Elbow", -18f * jolt);
        pose.Turn("Tail", 18f * jolt);
    }

    /// <summary>Thrown back, then hanging forward without guard.</summary>
    private static void Reel(Pose pose, float t)
    {
        var thrown = Keys(t, (0f, 0f), (0.18f, 1f), (0.42f, 0.3f), (0.65f, 0f), (1f, 0f));
        // Ends at 0.9, not 0, so the clip closes with the body still slumped.
        var limp = Keys(t, (0.2f, 0f), (0.6f, 1f), (1f, 0.9f));
        pose.Shift = new(0f, -0.1f * limp - 0.04f * thrown, -0.12f * thrown);
        pose.Turn("Spine", -16f * thrown + 12f * limp);
        pose.Turn("Chest", -26f * thrown + 22f * limp, 10f * limp);
        pose.Turn("Head", -30f * thrown + 26f * limp, 0f, 10f * limp);
        pose.TurnPair("Shoulder", -58f * thrown - 16f * limp, 0f, 52f * thrown);
        pose.TurnPair("Elbow", -30f * thrown);
        pose.TurnPair("Hip", 10f * thrown - 18f * limp);
        pose.TurnPair("Knee", 8f * thrown + 34f * limp);
        pose.TurnPair("Foot", -16f * limp);
        pose.Turn("Tail", 24f * thrown - 10f * limp);
    }

    /// <summary>It curls up around what grows in it, and then throws everything open.</summary>
    private static void Roar(Pose pose, float t)
    {
        var curled = Keys(t, (0f, 0f), (0.26f, 1f), (0.36f, 1f), (0.46f, 0f));
        var open = Keys(t, (0.36f, 0f), (0.48f, 1f), (0.82f, 0.9f), (1f, 0f));
        // Follows the sum of both envelopes, so the shaking goes on through the change from curled
        // to open.
        var tremble = MathF.Sin(t * 110f) * 2f * (curled + open);
        pose.Shift = new(0f, -0.2f * curled + 0.08f * open, 0f);
        pose.Turn("Spine", 20f * curled - 14f * open);
        pose.Turn("Chest", 28f * curled - 24f * open + tremble);
        pose.Turn("Head", 24f * curled - 30f * open, tremble);
        pose.TurnPair("Shoulder", -50f * curled - 34f * open, -20f * curled, -12f * curled + 76f * open);
        pose.TurnPair("Elbow", -70f * curled - 26f * open + tremble);
        pose.TurnPair("Hip", -34f * curled);
        pose.TurnPair("Knee", 58f * curled);
        pose.TurnPair("Foot", -24f * curled);
        pose.Turn("Tail", -20f * curled + 26f * open);
    }

    /// <summary>The chest is forced open; the arms fall aside.</summary>
    private static void Expose(Pose pose, float t)
    {
        // Bursts past the open pose to 1.15, falls back to 0.9 and settles at 1 before it closes.
        var open = Keys(t, (0f, 0f), (0.2f, 1.15f), (0.34f, 0.9f), (0.75f, 1f), (1f, 0f));
        pose.Shift = new(0f, -0.1f * open, -0.06f * open);
        pose.Turn("Chest", -20f * open);
        pose.Turn("Head", -16f * open, 10f * open);
        pose.TurnPair("Shoulder", 22f * open, 0f, 40f * open);
        pose.TurnPair("Elbow", -12f * open);
        pose.TurnPair("Hip", -16f * open);
        pose.TurnPair("Knee", 28f * open);
        pose.TurnPair("Foot", -12f * open);
    }

    /// <summary>A last start, then the knees give way and everything sinks backward to the ground.</summary>
    private static void Fall(Pose pose, float t, Temper temper)
    {
        var start = Keys(t, (0f, 0f), (0.14f, 1f), (0.36f, 0f), (1f, 0f));
        // The body lands at 0.62, bounces back by 0.06 and lies still from 0.82. There is no key
        // back to zero, so the clip ends on the ground.
        var fallen = Keys(t, (0.1f, 0f), (0.62f, 1f), (0.72f, 0.94f), (0.82f, 1f));
        pose.Shift = new(0f, 0.05f * start - (temper.Floats ? 0.62f : 0.5f) * fallen, -0.34f * fallen);
        pose.Turn("Hips", -52f * fallen, 10f * fallen);
        pose.Turn("Spine", -14f * start - 10f * fallen);
        pose.Turn("Chest", -22f * start - 14f * fallen, 8f * fallen);
        pose.Turn("Head", -30f * start + 18f * fallen, 24f * fallen);
        pose.TurnPair("Shoulder", -70f * start - 38f * Late(fallen), 0f, 58f * start + 46f * fallen);
        pose.TurnPair("Elbow", -30f * start - 18f * fallen);
        pose.Turn("Hip R", -28f * fallen);
        // The left hip bends further than the right and falls aside, so the legs don't lie alike.
        pose.Turn("Hip L", -46f * fallen, 0f, -12f * fallen);
        pose.TurnPair("Knee", 74f * fallen);
        pose.Turn("Tail", 44f * fallen);
    }

    /// <summary>
    /// Runs through the given number of cycles as t goes from 0 to 1. In a looping clip a delayed
    /// wave needs a whole number, or its ends won't meet.
    /// </summary>
    private static float Wave(float t, float times = 1f) => MathF.Sin(t * times * MathF.Tau);

    /// <summary>The same value, reached a little later.</summary>
    private static float Late(float value) => value * MathF.Abs(value);
}
