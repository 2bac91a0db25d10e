/*
 * Builds a heavy boss around a glowing core in its chest, with a cage of ribs before it and
 * crystals behind. Shape first lofts the trunk, since the cracks are laid on that mesh, then adds
 * core, head, limbs and tail, and last the loose crown and the sockets. Sculpt in Creature runs it
 * on a new Sculpture, while Movements pairs Temper with the Attack and Skill below. Notes points
 * at the crown and a claw socket by name, so those strings must match the ones in Shape.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>A mountain of flesh around a burning heart, ribs like a cage, crystals breaking out of its back.</summary>
public sealed class SwarmHeart : Creature
{
    private static readonly Color Flesh = new(0.22f, 0.14f, 0.18f);
    private static readonly Color Dark = new(0.15f, 0.11f, 0.14f);
    private static readonly Color Bone = new(0.6f, 0.54f, 0.52f);
    /// <summary>
    /// For crystals that are added as solid forms and for the crown; the cracks, eyes and claws
    /// glow in Claw instead.
    /// </summary>
    private static readonly Color Shard = new(0.86f, 0.42f, 0.5f);
    private static readonly Color Claw = new(0.86f, 0.08f, 0.3f);

    public override Temper Temper => new(Weight: 1f, Floats: false, DeathSeconds: 1.5f, HasPhases: true);
    /// <summary>
    /// "Heart Crown" has to equal the name given to Loose, and "Rift Claw R" that of the right
    /// socket.
    /// </summary>
    public override Notes Notes => new("Rift", Center: "Chest", AttackOrigin: "Rift Claw R", Core: "Heart Core", Crown: "Heart Crown");

    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.8f, -0.12f).Put("Spine", 0f, 1f, -0.08f).Put("Chest", 0f, 1.34f, -0.02f)
            .Put("Neck", 0f, 1.74f, 0.24f).Put("Head", 0f, 1.8f, 0.4f)
        .Put("Shoulder R", 0.64f, 1.6f, 0.04f).Put("Elbow R", 1.02f, 1.12f, -0.04f).Put("Hand R", 1.04f, 0.54f, 0.3f)
        .Put("Hip R", 0.32f, 0.76f, -0.1f).Put("Knee R", 0.44f, 0.46f, 0.12f).Put("Foot R", 0.42f, 0.14f, -0.06f)
        .Put("Tail", 0f, 0.84f, -0.5f).Put("Tail Tip", 0f, 0.5f, -1.05f);

    protected override void Shape(Sculpture body)
    {
        var trunk = Loft(12, new(0f, 0.54f, -0.14f, 0.26f, 0.24f), new(0f, 0.82f, -0.12f, 0.42f, 0.36f), new(0f, 1.16f, -0.08f, 0.52f, 0.4f),
            new(0f, 1.48f, -0.04f, 0.66f, 0.46f), new(0f, 1.74f, 0.02f, 0.56f, 0.4f), new(0f, 1.92f, 0.14f, 0.24f, 0.22f));
        body.Add(trunk, Flesh, "Hips", "Spine", "Chest");
        // The widest seam, down the back. Its way is about 1.01 long, so it zigzags by about 0.09
        // to either side, more than the shorter seams do.
        body.AddGlowPair(Crack(trunk, 0.05f, new(0.2f, 1.8f, -0.4f), new(0.36f, 0.8f, -0.44f)), Claw, "Hips", "Spine", "Chest");
        body.AddGlowPair(Crack(trunk, 0.03f, new(0.62f, 1.5f, -0.2f), new(0.4f, 0.76f, 0.1f)), Claw, "Hips", "Spine", "Chest");
        body.AddGlowPair(Crack(trunk, 0.03f, new(0.12f, 1.04f, 0.4f), new(0.26f, 0.62f, 0.16f)), Claw, "Hips", "Spine", "Chest");
        body.Core("Chest", new(0f, 1.22f, 0.44f), 0.46f, new(1f, 0.24f, 0.52f));
        // Each rib starts at the flank, swings out before the core and stops at x 0.17, which
        // leaves a gap of 0.34 between the two sides. Roots drop by 0.2 a step but tips by 0.24,
        // so the ribs fan out: the tips are at y 1.38, 1.14 and 0.9, above and below the core at
        // 1.22.
        for (var i = 0; i < 3; i++) // the cage
            body.AddPair(Horn(0.07f, new(0.5f - 0.03f * i, 1.56f - 0.2f * i, 0.24f), new(0.56f, 1.44f - 0.22f * i, 0.62f),
                new(0.17f, 1.38f - 0.24f * i, 0.66f), sides: 5),
                Bone, "Chest");

        body.Add(Ball(new(0f, 1.84f, 0.42f), new(0.25f, 0.23f, 0.28f), 9, 6), Dark, "Head");
        body.Add(Moved(Plate(0.22f, new(0f, 0.02f), new(-0.26f, 0.14f), new(0f, 0.24f), new(0.26f, 0.14f),
            new(0.17f, -0.12f), new(0f, -0.3f), new(-0.17f, -0.12f)),
            new(0f, 1.84f, 0.66f), new(-8f, 0f, 0f)), Bone, "Head");
        // Its turn about x equals that of the bone plate, so that the eyes lie along the face; the
        // 14 degrees about y wrap them around its side.
        body.AddGlowPair(Moved(Plate(0.05f, Vector2.Zero, new(-0.07f, -0.03f), new(0.08f, 0.06f), new(0.07f, -0.02f)),
            new(0.1f, 1.87f, 0.78f), new(-8f, 14f, 0f)),
            Claw, "Head");
        body.AddPair(Horn(0.13f, new(0.17f, 1.98f, 0.38f), new(0.66f, 2.2f, 0.36f), new(0.6f, 2.62f, 0.62f), sides: 6), Dark, "Head");
        body.AddPair(Horn(0.06f, new(0.2f, 1.72f, 0.56f), new(0.36f, 1.6f, 0.72f), new(0.24f, 1.48f, 0.9f)), Bone, "Head");

        // The arm swells, narrows to 0.17 exactly at "Elbow R", then swells again. Keep that slice
        // on the joint if either moves, so that the bend stays at the thin place.
        body.AddPair(Loft(9, new(0.46f, 1.66f, 0.02f, 0.24f, 0.24f), new(0.78f, 1.48f, 0f, 0.27f, 0.27f), new(1.02f, 1.12f, -0.04f, 0.17f, 0.17f),
            new(1.08f, 0.84f, 0.1f, 0.27f, 0.27f), new(1.04f, 0.5f, 0.3f, 0.22f, 0.18f)), Flesh, "Shoulder R", "Elbow R", "Hand R");
        for (var finger = -1; finger <= 1; finger++)
            body.AddGlowPair(Horn(0.1f, new(1.04f + 0.13f * finger, 0.46f, 0.36f), new(1.08f + 0.22f * finger, 0.4f, 0.82f),
                new(1.02f + 0.17f * finger, 0.06f, 0.86f)),
                Claw, "Hand R");
        body.AddPair(Horn(0.12f, new(1.1f, 0.96f, 0f), new(1.34f, 1.1f, -0.1f), new(1.4f, 1.4f, -0.28f)), Dark, "Elbow R");

        body.AddPair(Loft(8, new(0.26f, 0.86f, -0.1f, 0.22f, 0.24f), new(0.36f, 0.66f, 0.02f, 0.23f, 0.25f), new(0.44f, 0.44f, 0.12f, 0.15f, 0.15f),
            new(0.42f, 0.14f, -0.06f, 0.14f, 0.14f)), Dark, "Hip R", "Knee R", "Foot R");
        body.AddPair(Cut(Loft(6, new(0.42f, 0.2f, -0.2f, 0.12f, 0.1f), new(0.43f, 0.1f, 0.02f, 0.2f, 0.12f),
            new(0.45f, 0.02f, 0.36f, 0.08f, 0.03f))), Dark, "Foot R");
        // The last slice has width 0, so the tail ends in a point and gets no lid.
        body.Add(Loft(7, new(0f, 0.86f, -0.36f, 0.22f, 0.22f), new(0f, 0.7f, -0.72f, 0.14f, 0.14f),
            new(0f, 0.46f, -1.08f, 0.07f, 0.07f), new(0f, 0.5f, -1.36f, 0f, 0f)),
            Flesh, "Tail", "Tail Tip");

        // What grows inside breaks out behind.
        foreach (var (x, y, z, length, lean) in ((float, float, float, float, float)[])
            [(0f, 1.8f, -0.2f, 0.95f, 0f), (0.34f, 1.72f, -0.2f, 0.78f, 0.42f), (0.56f, 1.5f, -0.22f, 0.5f, 0.6f), (0f, 1.36f, -0.42f, 0.6f, 0f)])
        {
            // The tip is worked out from length: the second row goes from (0.34, 1.72, -0.2) to
            // about (0.67, 2.38, -0.63). Lean is 0 for the rows on the midline, which keeps them
            // upright as seen from the front.
            var crystal = Crystal(0.15f, new(x, y, z), new(x + lean * length, y + length * 0.85f, z - length * 0.55f), 6);
            // A crystal on the midline is its own mirror image and is added once, or two would
            // fill the same space. The exact comparison holds because x comes straight from the
            // literals above.
            if (x == 0f)
                body.Add(crystal, Shard, "Chest");
            else
                body.AddPair(crystal, Shard, "Chest");
        }

        body.Loose("Heart Crown", "Chest", new(0f, 2.1f, -0.02f), Shard, [.. Enumerable.Range(0, 6).Select(i =>
        {
            // Six gems, 60 degrees apart at radius 1.16. Odd ones stand 0.16 higher, and only an
            // even count lets high and low alternate all the way round. They are drawn around
            // zero, with the centre passed to Loose.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6f);
            return Moved(Gem(Vector3.Zero, 0.09f, 0.5f), new(1.16f * cos, i % 2 * 0.16f, 1.16f * sin), new(16f, 60f * i, 0f));
        })]);
        // Between the bend and the tip of the middle claw, in front of the hand. Attacks start
        // here by way of AttackOrigin.
        body.Socket("Rift Claw R", "Hand R", new(1.04f, 0.24f, 0.8f));
        body.Socket("Rift Claw L", "Hand L", new(-1.04f, 0.24f, 0.8f));
    }

    /// <summary>
    /// The contact event comes at Moves.Contact, a share of the clip, so the pose has to land its
    /// blow at that t.
    /// </summary>
    protected override void Attack(Pose pose, float t) => Moves.Pounce(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Slam(pose, t);
}
