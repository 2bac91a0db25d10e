/*
 * Builds a floating caster whose robe runs down into a tail instead of legs, with a glowing eye, a
 * rune between its horns and a ring of loose runes. Shape fills the Sculpture that Sculpt in
 * Creature hands it, using the joint names laid down in Rig. Notes, the sockets and the rune ring
 * are joined to the rest by name alone. Claws keeps its null from the base, so Companion writes no
 * contact pose for this creature.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>Slender and afloat: one eye, a rune held between two horns, wide sleeves, and more runes that circle it.</summary>
public sealed class RiftlingRuneCaster : Creature
{
    private static readonly Color Robe = new(0.17f, 0.16f, 0.22f);
    private static readonly Color Silk = new(0.27f, 0.26f, 0.33f);
    private static readonly Color Mask = new(0.62f, 0.63f, 0.66f);
    private static readonly Color Eye = new(0.18f, 0.58f, 1f);

    public override Temper Temper => new(Weight: 0.2f, Floats: true, DeathSeconds: 0.76f);
    /// <summary>
    /// The attack origin must be spelled like the socket that Shape sets on the right hand.
    /// </summary>
    public override Notes Notes => new("Rift", Center: "Chest", AttackOrigin: "Rune Hand");

    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.84f, 0f).Put("Spine", 0f, 1.04f, 0f).Put("Chest", 0f, 1.26f, 0f).Put("Neck", 0f, 1.5f, 0.03f).Put("Head", 0f, 1.6f, 0.06f)
        .Put("Shoulder R", 0.24f, 1.42f, 0f).Put("Elbow R", 0.48f, 1.2f, 0.04f).Put("Hand R", 0.56f, 1.08f, 0.36f)
        .Put("Hip R", 0.1f, 0.8f, 0f).Put("Knee R", 0.1f, 0.46f, 0f).Put("Foot R", 0.1f, 0.12f, 0f)
        .Put("Tail", 0f, 0.64f, -0.02f).Put("Tail Tip", 0f, 0.32f, -0.1f);

    protected override void Shape(Sculpture body)
    {
        // The first slice has width 0, so Loft leaves it as a tip at the hem; the last is 0.1 wide
        // and gets a flat lid, which the skull covers.
        var trunk = Loft(10, new(0f, 0.02f, -0.42f, 0f, 0f), new(0f, 0.1f, -0.24f, 0.09f, 0.07f), new(0f, 0.3f, -0.09f, 0.19f, 0.17f),
            new(0f, 0.6f, -0.01f, 0.27f, 0.25f), new(0f, 0.9f, 0f, 0.22f, 0.2f), new(0f, 1.16f, 0f, 0.25f, 0.21f), new(0f, 1.4f, 0f, 0.24f, 0.18f),
            new(0f, 1.54f, 0.02f, 0.1f, 0.1f));
        body.Add(trunk, Robe, "Tail Tip", "Tail", "Hips", "Spine", "Chest");
        // Both points lie a little outside the robe and are drawn onto it. The sign of z decides
        // the side: this pair runs down the front, the next down the back.
        body.AddGlowPair(Crack(trunk, 0.02f, new(0.16f, 1.42f, 0.2f), new(0.03f, 0.96f, 0.24f)), Eye, "Tail Tip", "Tail", "Hips", "Spine", "Chest");
        body.AddGlowPair(Crack(trunk, 0.02f, new(0.16f, 1.42f, -0.2f), new(0.03f, 0.96f, -0.24f)), Eye, "Tail Tip", "Tail", "Hips", "Spine", "Chest");

        // A torn overskirt: long points around the hips.
        for (var i = 0; i < 7; i++)
        {
            // Half a step of offset puts the first point at about 25.7 degrees, the others 51.4
            // degrees apart. Roots start just within the robe so that no gap shows, and i % 3
            // gives tips at heights 0.3, 0.4, 0.5 and then again from 0.3.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 7f);
            body.Add(Horn(0.13f, new(0.2f * cos, 0.98f, 0.19f * sin), new(0.42f * cos, 0.66f, 0.4f * sin),
                new(0.44f * cos, 0.3f + 0.1f * (i % 3), 0.42f * sin - 0.1f), sides: 4, flatness: 0.35f), Silk, "Hips", "Tail");
        }

        // No hat, so that nobody takes it for Nox: a long skull between two horns, and a rune that they hold.
        body.Add(Loft(8, new(0f, 1.5f, 0.04f, 0.1f, 0.1f), new(0f, 1.62f, 0.08f, 0.19f, 0.2f), new(0f, 1.78f, 0.02f, 0.2f, 0.22f),
            new(0f, 1.9f, -0.14f, 0.14f, 0.14f), new(0f, 1.92f, -0.34f, 0f, 0f)), Robe, "Head");
        body.Add(Moved(Plate(0.14f, new(0f, 0f), new(-0.18f, 0.1f), new(0f, 0.2f), new(0.18f, 0.1f), new(0.1f, -0.14f),
            new(0f, -0.34f), new(-0.1f, -0.14f)),
            new(0f, 1.68f, 0.24f), new(-4f, 0f, 0f)), Mask, "Head");
        // It lies on the midline, so it is added once; a pair would put two eyes in one place.
        body.AddGlow(Gem(new(0f, 1.71f, 0.32f), 0.056f, 0.2f, 4), Eye, "Head");
        body.AddPair(Horn(0.1f, new(0.13f, 1.82f, 0.02f), new(0.58f, 2.08f, -0.02f), new(0.2f, 2.56f, -0.04f), sides: 5), Silk, "Head");
        // Reaches from y 2.02 to 2.38, where the horns bow outward around it. It shares their
        // joint and so stays between them when the head turns.
        body.AddGlow(Gem(new(0f, 2.2f, -0.02f), 0.1f, 0.36f), Eye, "Head");

        body.AddPair(Loft(8, new(0.18f, 1.43f, 0f, 0.1f, 0.1f), new(0.36f, 1.32f, 0.02f, 0.1f, 0.1f), new(0.5f, 1.18f, 0.1f, 0.13f, 0.12f),
            new(0.57f, 1.06f, 0.32f, 0.2f, 0.16f)), Silk, "Shoulder R", "Elbow R", "Hand R");
        for (var finger = -1; finger <= 1; finger++)
            body.AddGlowPair(Horn(0.035f, new(0.57f + 0.05f * finger, 1.08f, 0.32f), new(0.58f + 0.09f * finger, 1.12f, 0.5f),
                new(0.56f + 0.07f * finger, 1.02f, 0.6f), sides: 4), Eye, "Hand R");

        body.Loose("Rune Halo Orbit", "Chest", new(0f, 1.3f, 0f), Eye,
            [.. Enumerable.Range(0, 4).Select(i =>
            {
                // Quarter turns on a ring of radius 0.86, drawn around zero because the centre is
                // passed to Loose apart. Height follows the sine, so the ring tilts: the rune in
                // front is 0.12 up, the one behind 0.12 down.
                var (sin, cos) = MathF.SinCos(i * MathF.PI * 0.5f);
                return Moved(Gem(Vector3.Zero, 0.1f, 0.42f), new(0.86f * cos, 0.12f * sin, 0.86f * sin), new(18f, 90f * i, 24f));
            })]);
        // Just beyond the fingertips, which end at z 0.6.
        body.Socket("Rune Hand", "Hand R", new(0.56f, 1.1f, 0.62f));
        body.Socket("Rift Claw L", "Hand L", new(-0.56f, 1.1f, 0.62f));
    }

    protected override void Attack(Pose pose, float t) => Moves.Cast(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Conjure(pose, t);
}
