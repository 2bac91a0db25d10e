/*
 * Builds a low, clawed beast and hands its blows to shared movements. Sculpt in Creature gives
 * Shape a fresh Sculpture, and Shape covers the joints of Rig with lofts, horns and plates before
 * it sets the claw sockets. Movements passes Temper, Attack and Skill on to Moves.Of. Joint and
 * socket names are plain strings that tie Rig, Claws and Shape together, so a renamed one must
 * change in all of them.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>Low and forward like a beast of prey: hooked claws, horns swept back, a crest of crystals.</summary>
public sealed class RiftlingChaser : Creature
{
    private static readonly Color Hide = new(0.29f, 0.24f, 0.28f);
    private static readonly Color Dark = new(0.17f, 0.14f, 0.18f);
    private static readonly Color Mask = new(0.66f, 0.6f, 0.56f);
    private static readonly Color Claw = new(0.88f, 0.12f, 0.3f);

    public override Temper Temper => new(Weight: 0f, Floats: false, DeathSeconds: 0.76f);

    public override Notes Notes => new("Flesh", Center: "Chest");
    /// <summary>
    /// Companion looks up each name with Single among the ornaments, so Shape must give exactly one
    /// socket to each, or writing the data file throws. A value other than null is also what makes
    /// it work out a contact pose.
    /// </summary>
    public override (string Right, string Left)? Claws => ("Rift Claw R", "Rift Claw L");

    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.84f, -0.14f).Put("Spine", 0f, 1f, -0.06f).Put("Chest", 0f, 1.2f, 0.08f).Put("Neck", 0f, 1.38f, 0.26f)
        .Put("Head", 0f, 1.46f, 0.38f)
        .Put("Shoulder R", 0.36f, 1.3f, 0.1f).Put("Elbow R", 0.62f, 0.98f, -0.04f).Put("Hand R", 0.64f, 0.6f, 0.24f)
        .Put("Hip R", 0.22f, 0.8f, -0.12f).Put("Knee R", 0.32f, 0.52f, 0.12f).Put("Foot R", 0.3f, 0.16f, -0.12f)
        .Put("Tail", 0f, 0.86f, -0.34f).Put("Tail Tip", 0f, 0.74f, -0.8f);

    protected override void Shape(Sculpture body)
    {
        var trunk = Loft(10, new(0f, 0.66f, -0.2f, 0.16f, 0.15f), new(0f, 0.84f, -0.16f, 0.27f, 0.24f), new(0f, 1.08f, -0.02f, 0.33f, 0.29f),
            new(0f, 1.28f, 0.12f, 0.39f, 0.28f), new(0f, 1.42f, 0.26f, 0.2f, 0.17f));
        body.Add(trunk, Hide, "Hips", "Spine", "Chest");
        // The end points need not touch the trunk, because Crack pulls its seven points onto the
        // nearest sampled surface. Here the way is about 0.59 long, so the points swing about
        // 0.053 to either side before that; the width is 0 at both ends and 0.028 in the middle.
        body.AddGlowPair(Crack(trunk, 0.028f, new(0.1f, 1.36f, -0.1f), new(0.3f, 0.86f, -0.34f)), Claw, "Hips", "Spine", "Chest");
        body.AddGlowPair(Crack(trunk, 0.024f, new(0.28f, 1.3f, 0.36f), new(0.06f, 0.86f, 0.12f)), Claw, "Hips", "Spine", "Chest");
        body.Add(Ball(new(0f, 1.52f, 0.42f), new(0.25f, 0.22f, 0.3f)), Dark, "Head");

        // A face of bone, its eyes narrow and angry.
        body.Add(Moved(Plate(0.2f, new(0f, 0.02f), new(-0.27f, 0.16f), new(0f, 0.22f), new(0.27f, 0.16f), new(0.2f, -0.08f), new(0f, -0.3f),
            new(-0.2f, -0.08f)), new(0f, 1.5f, 0.66f), new(-14f, 0f, 0f)), Mask, "Head");
        body.AddGlowPair(Moved(Plate(0.05f, Vector2.Zero, new(-0.08f, -0.035f), new(0.09f, 0.06f), new(0.08f, -0.01f)), new(0.115f, 1.55f, 0.765f),
            new(-14f, 14f, 0f)), Claw, "Head");
        // The bend only draws the curve towards itself. Halfway along, the horn is at about
        // (0.395, 1.955, 0.225), well short of the bend's x of 0.5.
        body.AddPair(Horn(0.1f, new(0.16f, 1.62f, 0.38f), new(0.5f, 2.02f, 0.34f), new(0.42f, 2.16f, -0.16f)), Dark, "Head");

        // The third slice sits exactly on "Elbow R" and the last on "Hand R". Move them together
        // with the joints, or the arm will bend beside its narrow place.
        body.AddPair(Loft(8, new(0.26f, 1.36f, 0.1f, 0.12f, 0.12f), new(0.44f, 1.24f, 0.06f, 0.155f, 0.15f), new(0.62f, 0.98f, -0.04f, 0.1f, 0.1f),
            new(0.65f, 0.82f, 0.08f, 0.15f, 0.15f), new(0.64f, 0.6f, 0.24f, 0.13f, 0.1f)), Hide, "Shoulder R", "Elbow R", "Hand R");
        // Roots stand at x 0.56, 0.64 and 0.72, bends at 0.52, 0.66 and 0.8: the claws spread,
        // then draw in a little at their tips.
        for (var finger = -1; finger <= 1; finger++)
            body.AddGlowPair(Horn(0.062f, new(0.64f + 0.08f * finger, 0.58f, 0.27f), new(0.66f + 0.14f * finger, 0.52f, 0.6f),
                new(0.62f + 0.12f * finger, 0.24f, 0.68f)), Claw, "Hand R");

        body.AddPair(Loft(8, new(0.16f, 0.88f, -0.14f, 0.14f, 0.16f), new(0.24f, 0.72f, -0.04f, 0.17f, 0.19f), new(0.32f, 0.5f, 0.12f, 0.1f, 0.1f),
            new(0.31f, 0.32f, -0.02f, 0.075f, 0.08f), new(0.3f, 0.14f, -0.12f, 0.07f, 0.07f)), Hide, "Hip R", "Knee R", "Foot R");
        body.AddPair(Cut(Loft(6, new(0.3f, 0.15f, -0.18f, 0.07f, 0.06f), new(0.31f, 0.07f, 0f, 0.12f, 0.07f),
            new(0.32f, 0.02f, 0.26f, 0.04f, 0.02f))),
            Dark, "Foot R");

        body.Add(Loft(7, new(0f, 0.9f, -0.22f, 0.13f, 0.13f), new(0f, 0.84f, -0.5f, 0.085f, 0.085f), new(0f, 0.74f, -0.8f, 0.05f, 0.05f),
            new(0f, 0.78f, -1.02f, 0.02f, 0.02f)), Hide, "Tail", "Tail Tip");
        body.AddGlow(Crystal(0.07f, new(0f, 0.77f, -0.96f), new(0f, 0.96f, -1.26f)), Claw, "Tail Tip");

        // The crest grows toward the shoulders.
        foreach (var (y, z, length, joint) in ((float, float, float, string)[])
            [(1.02f, -0.26f, 0.24f, "Spine"), (1.24f, -0.16f, 0.36f, "Chest"), (1.44f, -0.02f, 0.46f, "Chest")])
            body.AddGlow(Crystal(0.075f, new(0f, y, z), new(0f, y + length * 0.75f, z - length * 0.8f)), Claw, joint);
        body.AddPair(Horn(0.1f, new(0.4f, 1.36f, 0.06f), new(0.56f, 1.6f, 0f), new(0.66f, 1.62f, -0.24f)), Dark, "Shoulder R");

        // Close to the outer half of the middle claw, so the contact pose follows the blades and
        // not the palm.
        body.Socket("Rift Claw R", "Hand R", new(0.64f, 0.4f, 0.6f));
        body.Socket("Rift Claw L", "Hand L", new(-0.64f, 0.4f, 0.6f));
    }

    /// <summary>
    /// Here t is a share of the clip, not seconds. The contact event is set at Moves.Contact, and
    /// Companion poses the movement named "Attack" at that same share to find the claws.
    /// </summary>
    protected override void Attack(Pose pose, float t) => Moves.Pounce(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Slam(pose, t);
}
