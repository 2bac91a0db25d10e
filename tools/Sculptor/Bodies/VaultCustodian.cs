/*
 * Builds a walking strongroom, mostly from blocks that are each bound to a single joint and so
 * stay stiff like iron. Shape works in two stretches: body, door, head and limbs under the group
 * "Demon", then shoulder guards, fists and bolts under "Vault Gear". Group is set ahead of the
 * forms it is meant for, so moving an Add call across that line changes where it belongs. Sculpt
 * in Creature runs Shape, and Companion writes Notes and the sockets beside the model.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>A walking strongroom: a door for a chest, fists like hammers, hardly any head.</summary>
public sealed class VaultCustodian : Creature
{
    private static readonly Color Iron = new(0.25f, 0.24f, 0.29f);
    private static readonly Color Dark = new(0.14f, 0.13f, 0.17f);
    private static readonly Color Gold = new(0.42f, 0.32f, 0.18f);
    private static readonly Color Light = new(0.82f, 0.61f, 0.26f);

    public override Temper Temper => new(Weight: 1f, Floats: false, DeathSeconds: 0.92f, HasPhases: true);
    /// <summary>
    /// "Vault Gear" repeats the second group name in Shape and "Vault Hammer R" a socket; the
    /// strings must stay equal.
    /// </summary>
    public override Notes Notes => new("Stone", Center: "Chest", AttackOrigin: "Vault Hammer R", Peripheral: ["Vault Gear"],
        DeathReplacement: "Enemies/VaultCustodianPieces");

    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.66f, 0f).Put("Spine", 0f, 0.82f, 0f).Put("Chest", 0f, 1.1f, 0f).Put("Neck", 0f, 1.5f, 0.1f).Put("Head", 0f, 1.58f, 0.18f)
        .Put("Shoulder R", 0.62f, 1.36f, 0f).Put("Elbow R", 0.86f, 0.94f, -0.02f).Put("Hand R", 0.88f, 0.5f, 0.14f)
        .Put("Hip R", 0.28f, 0.62f, 0f).Put("Knee R", 0.32f, 0.38f, 0.06f).Put("Foot R", 0.32f, 0.12f, 0f)
        .Put("Tail", 0f, 0.66f, -0.3f).Put("Tail Tip", 0f, 0.5f, -0.4f);

    protected override void Shape(Sculpture body)
    {
        body.Group = "Demon";
        // Its top at y 0.87 reaches 0.06 into the chest block, which starts at 0.81, so the two
        // can turn against each other without an open gap.
        body.Add(Block(new(0f, 0.7f, 0f), new(0.66f, 0.34f, 0.5f), 1.2f), Dark, "Hips");
        // A taper of 1.2 makes the top broader than the base: half the width grows from 0.47 to
        // 0.564 before the edges are cut. It is kept in a variable because the cracks are laid on
        // this mesh.
        var trunk = Block(new(0f, 1.18f, 0f), new(0.94f, 0.74f, 0.66f), 1.2f);
        body.Add(trunk, Iron, "Chest");
        body.AddGlowPair(Crack(trunk, 0.026f, new(0.4f, 1.48f, -0.42f), new(0.1f, 0.86f, -0.36f)), Light, "Chest");
        body.AddGlowPair(Crack(trunk, 0.022f, new(0.46f, 1.48f, 0.42f), new(0.36f, 0.88f, 0.36f)), Light, "Chest");
        body.Add(Block(new(0f, 1.58f, -0.06f), new(0.9f, 0.16f, 0.56f), 0.7f), Dark, "Chest");

        // The door: a wheel of gold around a lock that shines.
        body.Add(Moved(Cut(Loft(8, new(0f, 0f, 0f, 0.34f, 0.34f), new(0f, 0.1f, 0f, 0.29f, 0.29f))), new(0f, 1.18f, 0.35f),
            new(90f, 0f, 0f)), Gold, "Chest");
        // Starts at z 0.44, just inside the front of the wheel, so that no slit shows between
        // them.
        body.Add(Moved(Cut(Loft(8, new(0f, 0f, 0f, 0.21f, 0.21f), new(0f, 0.04f, 0f, 0.18f, 0.18f))),
            new(0f, 1.18f, 0.44f), new(90f, 0f, 0f)), Dark, "Chest");
        // A flattened ball above a plate that widens downward: together they draw a keyhole.
        body.AddGlow(Ball(new(0f, 1.23f, 0.48f), new(0.075f, 0.075f, 0.03f), 8, 4), Light, "Chest");
        body.AddGlow(Moved(Plate(0.06f, new(0f, 0f), new(-0.035f, 0.06f), new(0.035f, 0.06f), new(0.07f, -0.12f), new(-0.07f, -0.12f)),
            new(0f, 1.15f, 0.48f)), Light, "Chest");

        body.Add(Block(new(0f, 1.66f, 0.2f), new(0.34f, 0.28f, 0.34f), 0.8f), Iron, "Head");
        body.Add(Block(new(0f, 1.7f, 0.36f), new(0.38f, 0.09f, 0.08f)), Gold, "Head");
        body.AddGlow(Block(new(0f, 1.62f, 0.38f), new(0.2f, 0.05f, 0.05f)), Light, "Head");

        body.AddPair(Loft(7, new(0.46f, 1.38f, 0f, 0.16f, 0.16f), new(0.7f, 1.22f, 0f, 0.17f, 0.18f), new(0.86f, 0.94f, -0.02f, 0.13f, 0.13f),
            new(0.88f, 0.68f, 0.08f, 0.16f, 0.16f)), Dark, "Shoulder R", "Elbow R", "Hand R");
        body.AddPair(Block(new(0.88f, 0.78f, 0.05f), new(0.34f, 0.26f, 0.36f), 0.85f), Iron, "Elbow R");
        body.AddPair(Block(new(0.3f, 0.48f, 0.02f), new(0.3f, 0.36f, 0.32f), 0.9f), Iron, "Hip R");
        // Half of 0.3 below y 0.15 puts the sole exactly on the ground at 0.
        body.AddPair(Block(new(0.32f, 0.15f, 0.04f), new(0.38f, 0.3f, 0.5f), 0.75f), Dark, "Foot R");
        body.AddPair(Block(new(0.32f, 0.3f, 0.06f), new(0.34f, 0.07f, 0.42f)), Gold, "Foot R");

        body.Group = "Vault Gear";
        body.AddPair(Moved(Block(Vector3.Zero, new(0.5f, 0.36f, 0.6f), 0.68f), new(0.68f, 1.5f, -0.02f), new(0f, 0f, -16f)), Iron, "Shoulder R");
        // The trim shares the guard's turn of -16 degrees and is shifted 0.04 inward and 0.13
        // down, along that same slant. Change the turn of one and both the turn and the shift of
        // the other must follow.
        body.AddPair(Moved(Block(Vector3.Zero, new(0.54f, 0.08f, 0.64f)), new(0.64f, 1.37f, -0.02f), new(0f, 0f, -16f)), Gold, "Shoulder R");
        body.AddPair(Block(new(0.88f, 0.4f, 0.14f), new(0.46f, 0.44f, 0.5f), 0.9f), Iron, "Hand R");
        // Shares the fist's centre but is 0.02 wider and deeper, so it stands out as a band of
        // light instead of vanishing inside.
        body.AddGlowPair(Block(new(0.88f, 0.4f, 0.14f), new(0.48f, 0.08f, 0.52f)), Light, "Hand R");

        // Two bolts stand up from its back like the teeth of a key.
        body.AddPair(Block(new(0.3f, 1.78f, -0.28f), new(0.14f, 0.52f, 0.14f), 0.8f), Gold, "Chest");
        // Set 0.1 further out than the bolt, so that it juts out on one side only, like a tooth.
        body.AddPair(Block(new(0.4f, 1.9f, -0.28f), new(0.16f, 0.1f, 0.12f)), Gold, "Chest");

        // Low in the fist and just behind its front face, which is at z 0.39.
        body.Socket("Vault Hammer R", "Hand R", new(0.88f, 0.3f, 0.38f));
        body.Socket("Vault Hammer L", "Hand L", new(-0.88f, 0.3f, 0.38f));
    }

    protected override void Attack(Pose pose, float t) => Moves.Sweep(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Slam(pose, t);
}
