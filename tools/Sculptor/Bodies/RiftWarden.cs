/*
 * Builds a floating guardian in the same way as the other creatures: a rig of joints, then solids
 * in matching coordinates, each with a colour and the joints that move it. Most parts are made for
 * one side and added as pairs, while trunk, head and mask are single. The core and the crown are
 * set apart from the plain solids, and the notes refer to such pieces and to a claw socket by
 * name. The attack and skill motions come from Moves.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>A crowned guardian that touches no ground: wings of bronze for shoulders, a mask without a mouth, blades of pure prism.</summary>
public sealed class RiftWarden : Creature
{
    private static readonly Color Night = new(0.14f, 0.15f, 0.22f);
    private static readonly Color Mantle = new(0.18f, 0.22f, 0.3f);
    private static readonly Color Bronze = new(0.33f, 0.26f, 0.19f);
    private static readonly Color Pale = new(0.56f, 0.58f, 0.62f);
    private static readonly Color Prism = new(0.12f, 0.72f, 1f);
    private static readonly Color Crown = new(0.08f, 0.36f, 0.56f);

    public override Temper Temper => new(Weight: 1f, Floats: true, DeathSeconds: 1.5f, HasPhases: true);
    /// <summary>
    /// Rift Claw R and Heart Crown are spelled as in Shape, a socket and a loose piece. Renaming
    /// one side alone would break the link.
    /// </summary>
    public override Notes Notes => new("Rift", Center: "Chest", AttackOrigin: "Rift Claw R", Core: "Heart Core", Crown: "Heart Crown");

    /// <summary>
    /// Heights are in the space of Shape: the arm there passes through Elbow R and Hand R exactly.
    /// </summary>
    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.96f, 0f).Put("Spine", 0f, 1.12f, 0f).Put("Chest", 0f, 1.38f, 0f).Put("Neck", 0f, 1.72f, 0.03f)
            .Put("Head", 0f, 1.82f, 0.06f)
        .Put("Shoulder R", 0.44f, 1.56f, 0f).Put("Elbow R", 0.76f, 1.26f, -0.02f).Put("Hand R", 0.88f, 1f, 0.26f)
        .Put("Hip R", 0.16f, 0.92f, 0f).Put("Knee R", 0.16f, 0.5f, 0f).Put("Foot R", 0.16f, 0.14f, 0f)
        .Put("Tail", 0f, 0.7f, -0.04f).Put("Tail Tip", 0f, 0.34f, -0.1f);

    protected override void Shape(Sculpture body)
    {
        // Rings from the bottom up, each a centre and two half widths: narrowest at the waist,
        // 0.21 at height 1.04, and widest at the shoulders, 0.44 at 1.56.
        var trunk = Loft(12, new(0f, 0.12f, -0.12f, 0.3f, 0.26f), new(0f, 0.4f, -0.06f, 0.33f, 0.28f),
            new(0f, 0.78f, 0f, 0.27f, 0.23f), new(0f, 1.04f, 0f, 0.21f, 0.17f),
            new(0f, 1.3f, 0.01f, 0.36f, 0.25f), new(0f, 1.56f, 0f, 0.44f, 0.25f), new(0f, 1.72f, 0.02f, 0.15f, 0.14f));
        body.Add(trunk, Night, "Tail Tip", "Tail", "Hips", "Spine", "Chest");
        // Only the back is cracked: both ends have a negative z.
        body.AddGlowPair(Crack(trunk, 0.024f, new(0.26f, 1.6f, -0.26f), new(0.04f, 1.04f, -0.2f)), Prism, "Tail Tip",
            "Tail", "Hips", "Spine", "Chest");
        for (var i = 0; i < 8; i++) // long panels, hemmed with bronze
        {
            // The half step turns the ring by 22.5 degrees, so that no panel hangs straight ahead,
            // where it would cover the middle.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 8f);
            // Long and short panels take turns, and as eight is even, the pattern closes without
            // two alike side by side.
            var low = i % 2 == 0 ? 0.09f : 0.24f;
            // Starts at the waist and flares out, from 0.2 to 0.58 sideways. The joints run from
            // the hips to the end of the tail, so the lower part can trail.
            body.Add(Horn(0.2f, new(0.2f * cos, 1.04f, 0.17f * sin), new(0.46f * cos, 0.66f, 0.42f * sin),
                new(0.58f * cos, low, 0.54f * sin - 0.1f), sides: 4, flatness: 0.34f),
                i % 2 == 0 ? Mantle : Bronze, "Hips", "Tail", "Tail Tip");
        }

        // Drawn flat around zero, then set on the chest and turned 16 degrees to follow its curve.
        body.AddPair(Moved(Plate(0.2f, new(0f, 0f), new(-0.16f, 0.2f), new(0.2f, 0.26f), new(0.26f, 0.02f), new(0.02f, -0.36f), new(-0.1f, -0.1f)),
            new(0.22f, 1.46f, 0.22f), new(-6f, 16f, 0f)), Bronze, "Chest");
        // Stands at z 0.38, while the chest is only about 0.25 deep there, so it is seen in front
        // of the trunk.
        body.Core("Chest", new(0f, 1.34f, 0.38f), 0.4f, Prism);

        // Each shoulder is a wing of four feathers.
        for (var i = 0; i < 4; i++)
            body.AddPair(Horn(0.2f - 0.025f * i, new(0.3f, 1.58f + 0.04f * i, -0.03f * i), new(0.74f - 0.06f * i, 1.62f + 0.16f * i, -0.06f * i),
                new(1.06f - 0.1f * i, 1.34f + 0.38f * i, -0.08f - 0.09f * i), sides: 5, flatness: 0.45f), i % 2 == 0 ? Bronze : Pale, "Shoulder R");

        // Closes in a point at 2.14, where the last ring has no width.
        body.Add(Loft(8, new(0f, 1.68f, 0.04f, 0.14f, 0.14f), new(0f, 1.84f, 0.05f, 0.2f, 0.2f),
            new(0f, 2.04f, 0f, 0.15f, 0.17f), new(0f, 2.14f, -0.04f, 0f, 0f)),
            Night, "Head");
        body.Add(Moved(Plate(0.2f, new(0f, 0f), new(-0.2f, 0.02f), new(0f, 0.28f), new(0.2f, 0.02f), new(0f, -0.34f)),
            new(0f, 1.86f, 0.22f)), Pale, "Head");
        // The slit lies 0.1 in front of the mask's own place at 0.22; level with it, the mask
        // would hide it.
        body.AddGlow(Block(new(0f, 1.88f, 0.32f), new(0.24f, 0.035f, 0.05f)), Prism, "Head");
        body.AddPair(Horn(0.075f, new(0.11f, 2f, 0.08f), new(0.4f, 2.2f, 0.04f), new(0.34f, 2.66f, -0.1f), flatness: 0.7f), Bronze, "Head");
        // A smaller prong that starts beside the larger horn's bend, so both must be moved
        // together.
        body.AddPair(Horn(0.05f, new(0.27f, 2.2f, 0.04f), new(0.48f, 2.24f, 0f), new(0.6f, 2.46f, -0.04f)), Pale, "Head");

        body.AddPair(Loft(8, new(0.36f, 1.56f, 0f, 0.14f, 0.14f), new(0.58f, 1.42f, -0.01f, 0.12f, 0.12f), new(0.76f, 1.26f, -0.02f, 0.09f, 0.09f),
            new(0.82f, 1.14f, 0.1f, 0.15f, 0.14f), new(0.88f, 1f, 0.26f, 0.1f, 0.09f)), Night, "Shoulder R", "Elbow R", "Hand R");
        // Hangs on the elbow alone, so it stays stiff while the forearm around it bends.
        body.AddPair(Horn(0.13f, new(0.84f, 1.06f, 0.18f), new(0.86f, 1.24f, 0.02f), new(0.96f, 1.5f, -0.14f), sides: 5, flatness: 0.6f),
            Bronze, "Elbow R");
        // The long blade, from the hand down and forward. The short one after it points up and
        // back, as if the blade went on behind the grip.
        body.AddGlowPair(Crystal(0.1f, new(0.88f, 0.98f, 0.24f), new(0.92f, 0.3f, 0.94f), 4), Prism, "Hand R");
        body.AddGlowPair(Crystal(0.06f, new(0.88f, 1.02f, 0.22f), new(0.9f, 1.34f, -0.12f), 4), Prism, "Hand R");

        // Four gems, a quarter turn apart, 0.7 from the middle. They are laid out around zero and
        // the piece is placed above the head as a whole, so that it can move apart from it.
        body.Loose("Heart Crown", "Head", new(0f, 2.5f, -0.02f), Crown, [.. Enumerable.Range(0, 4).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI * 0.5f);
            return Moved(Gem(Vector3.Zero, 0.09f, 0.42f, 4), new(0.7f * cos, 0.1f, 0.7f * sin), new(0f, 90f * i, 0f));
        })]);
        // About seven tenths of the way down the long blade: from (0.88, 0.98, 0.24) towards
        // (0.92, 0.3, 0.94) that gives roughly (0.91, 0.5, 0.73). A change to the blade has to be
        // carried over here and to the left socket.
        body.Socket("Rift Claw R", "Hand R", new(0.91f, 0.5f, 0.74f));
        body.Socket("Rift Claw L", "Hand L", new(-0.91f, 0.5f, 0.74f));
    }

    protected override void Attack(Pose pose, float t) => Moves.Sweep(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Conjure(pose, t);
}
