/*
 * Builds an armoured duellist with two glowing sabres. Shape starts from a dark trunk and layers
 * plates, helmet, crest, limbs and blades over it, each bound by name to joints from Rig; the
 * blade sockets come last. Sculpt in Creature calls it with an empty Sculpture, and Movements
 * hands Attack and Skill to Moves.Of along with Temper. Since Claws stays null, Companion writes
 * the sockets but no contact pose.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>An upright duellist: broad in the shoulders, slim in the waist, a burning crest, two long sabres.</summary>
public sealed class TrialChampion : Creature
{
    private static readonly Color Armour = new(0.27f, 0.23f, 0.25f);
    private static readonly Color Dark = new(0.15f, 0.13f, 0.15f);
    /// <summary>
    /// The one colour of what glows: crack, chest gem, visor, crest and sabres.
    /// </summary>
    private static readonly Color Ember = new(1f, 0.28f, 0.08f);
    private static readonly Color Steel = new(0.48f, 0.46f, 0.47f);

    public override Temper Temper => new(Weight: 0.35f, Floats: false, DeathSeconds: 0.92f, HasPhases: true);
    /// <summary>
    /// The attack origin is looked for by name, so it must stay equal to the right blade's socket.
    /// </summary>
    public override Notes Notes => new("Armor", Center: "Chest", AttackOrigin: "Blade R");

    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.98f, 0f).Put("Spine", 0f, 1.12f, 0f).Put("Chest", 0f, 1.36f, 0f).Put("Neck", 0f, 1.62f, 0.03f)
            .Put("Head", 0f, 1.72f, 0.05f)
        .Put("Shoulder R", 0.36f, 1.54f, 0f).Put("Elbow R", 0.56f, 1.2f, -0.04f).Put("Hand R", 0.62f, 0.9f, 0.16f)
        .Put("Hip R", 0.15f, 0.94f, 0f).Put("Knee R", 0.2f, 0.52f, 0.07f).Put("Foot R", 0.21f, 0.12f, -0.03f)
        .Put("Tail", 0f, 1.06f, -0.14f).Put("Tail Tip", 0f, 0.6f, -0.26f);

    protected override void Shape(Sculpture body)
    {
        // The waist is the third slice, 0.16 wide between 0.21 at the hips and 0.31 at the ribs.
        // It lies at the height of "Spine", so the body bends where it is thinnest.
        var trunk = Loft(9, new(0f, 0.86f, 0f, 0.16f, 0.14f), new(0f, 1f, 0f, 0.21f, 0.16f), new(0f, 1.12f, 0f, 0.16f, 0.13f),
            new(0f, 1.32f, 0.02f, 0.31f, 0.21f),
            new(0f, 1.5f, 0.01f, 0.36f, 0.2f), new(0f, 1.64f, 0.02f, 0.12f, 0.11f));
        body.Add(trunk, Dark, "Hips", "Spine", "Chest");
        // Negative z puts the seam on the back; the front is left to the chest plate.
        body.AddGlowPair(Crack(trunk, 0.022f, new(0.24f, 1.52f, -0.2f), new(0.03f, 1.04f, -0.18f)), Ember, "Hips", "Spine", "Chest");
        // Moved turns a form about zero before it shifts it, so the plate is drawn around zero and
        // tips about its own middle.
        body.Add(Moved(Plate(0.3f, new(0f, 0.02f), new(-0.32f, 0.2f), new(0f, 0.24f), new(0.32f, 0.2f),
            new(0.24f, -0.08f), new(0f, -0.3f), new(-0.24f, -0.08f)),
            new(0f, 1.4f, 0.14f), new(-6f, 0f, 0f)), Armour, "Chest");
        body.AddGlow(Gem(new(0f, 1.42f, 0.3f), 0.06f, 0.22f, 4), Ember, "Chest");

        // Shoulders in three layers, each sharper than the one below.
        body.AddPair(Horn(0.19f, new(0.24f, 1.56f, 0f), new(0.56f, 1.62f, 0f), new(0.7f, 1.32f, 0f), flatness: 0.9f), Armour, "Shoulder R");
        body.AddPair(Horn(0.15f, new(0.26f, 1.64f, -0.02f), new(0.6f, 1.78f, -0.04f), new(0.82f, 1.6f, -0.08f), flatness: 0.8f), Dark, "Shoulder R");
        body.AddPair(Horn(0.1f, new(0.26f, 1.7f, -0.04f), new(0.5f, 1.92f, -0.08f), new(0.72f, 2f, -0.16f)), Steel, "Shoulder R");

        body.Add(Loft(8, new(0f, 1.6f, 0.03f, 0.13f, 0.14f), new(0f, 1.74f, 0.06f, 0.18f, 0.2f),
            new(0f, 1.92f, 0.02f, 0.15f, 0.18f), new(0f, 2.02f, -0.03f, 0f, 0f)),
            Armour, "Head");
        body.Add(Moved(Plate(0.2f, new(0f, 0f), new(-0.17f, 0.12f), new(0f, 0.16f), new(0.17f, 0.12f), new(0.12f, -0.1f),
            new(0f, -0.2f), new(-0.12f, -0.1f)),
            new(0f, 1.75f, 0.18f)), Steel, "Head");
        // One bar across the midline serves as both eyes, and so it is not a pair.
        body.AddGlow(Block(new(0f, 1.77f, 0.28f), new(0.22f, 0.036f, 0.05f)), Ember, "Head");
        // Each step starts lower and further back, and its tip sinks faster than its root: roots
        // go from y 1.94 to 1.79, tips from 2.42 to 1.82. Thickness falls from 0.075 to 0.051, so
        // the last flame lies almost flat.
        for (var i = 0; i < 4; i++) // a crest like a flame blown back
            body.AddGlow(Horn(0.075f - 0.008f * i, new(0f, 1.94f - 0.05f * i, 0.06f - 0.07f * i), new(0f, 2.36f - 0.12f * i, 0f - 0.14f * i),
                new(0f, 2.42f - 0.2f * i, -0.4f - 0.1f * i), sides: 4), Ember, "Head");

        body.AddPair(Loft(7, new(0.3f, 1.54f, 0f, 0.12f, 0.12f), new(0.44f, 1.38f, -0.02f, 0.1f, 0.11f), new(0.56f, 1.2f, -0.04f, 0.08f, 0.08f),
            new(0.6f, 1.06f, 0.05f, 0.115f, 0.115f), new(0.62f, 0.9f, 0.16f, 0.08f, 0.08f)), Armour, "Shoulder R", "Elbow R", "Hand R");
        body.AddPair(Horn(0.08f, new(0.6f, 1.1f, 0f), new(0.68f, 1.2f, -0.14f), new(0.72f, 1.36f, -0.26f), sides: 4), Steel, "Elbow R");

        // The sabres point forward and down, edge first.
        var sabre = Plate(0.05f, new(0.02f, 0.3f), new(-0.05f, -0.16f), new(-0.05f, 0.3f), new(0.02f, 0.78f),
            new(0.2f, 1.22f), new(0.14f, 0.66f), new(0.06f, -0.16f));
        // Two moves, because the order matters: the first turns the flat blade about its own
        // length so that an edge leads, the second tilts it by 112 degrees, past level, and sets
        // it in the hand. The outline's y of 0 becomes the grip, with 0.16 of the blade behind it.
        body.AddGlowPair(Moved(Moved(sabre, Vector3.Zero, new(0f, 90f, 0f)), new(0.63f, 0.88f, 0.18f), new(112f, 0f, 0f)), Ember, "Hand R");
        // A fist around the grip, which hides where the blade passes through the hand.
        body.AddPair(Block(new(0.62f, 0.9f, 0.18f), new(0.1f, 0.1f, 0.2f)), Dark, "Hand R");

        // The middle slice is exactly at "Knee R"; keep the two together.
        body.AddPair(Loft(7, new(0.13f, 0.98f, 0f, 0.13f, 0.14f), new(0.17f, 0.76f, 0.03f, 0.13f, 0.15f), new(0.2f, 0.52f, 0.07f, 0.085f, 0.09f),
            new(0.205f, 0.38f, 0.01f, 0.1f, 0.11f), new(0.21f, 0.12f, -0.03f, 0.07f, 0.07f)), Dark, "Hip R", "Knee R", "Foot R");
        body.AddPair(Horn(0.11f, new(0.2f, 0.3f, 0.04f), new(0.2f, 0.5f, 0.16f), new(0.21f, 0.74f, 0.16f), sides: 4), Armour, "Knee R");
        body.AddPair(Cut(Loft(6, new(0.21f, 0.14f, -0.14f, 0.07f, 0.07f), new(0.21f, 0.08f, 0.02f, 0.1f, 0.08f),
            new(0.22f, 0.02f, 0.28f, 0.03f, 0.02f))), Armour, "Foot R");
        for (var i = 0; i < 6; i++) // plates around the hips
        {
            // The half step puts plate 1 straight ahead at 90 degrees and plate 4 straight behind
            // at 270. The other plates mirror each other in place and colour: 0 and 2 are Armour,
            // 3 and 5 are Dark.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 6f);
            body.Add(Horn(0.13f, new(0.17f * cos, 1.04f, 0.14f * sin), new(0.34f * cos, 0.84f, 0.3f * sin),
                new(0.36f * cos, 0.54f, 0.34f * sin), sides: 4, flatness: 0.4f),
                i % 2 == 0 ? Armour : Dark, "Hips");
        }

        // On the way down the blade, about 0.73 from the grip, so effects start from the steel and
        // not from the fist.
        body.Socket("Blade R", "Hand R", new(0.64f, 0.5f, 0.8f));
        body.Socket("Blade L", "Hand L", new(-0.64f, 0.5f, 0.8f));
    }

    /// <summary>
    /// Whatever the sweep does, its hit belongs at t = Moves.Contact, where Events places the
    /// contact for each creature.
    /// </summary>
    protected override void Attack(Pose pose, float t) => Moves.Sweep(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Cross(pose, t);
}
