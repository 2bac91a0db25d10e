/*
 * Builds Ridu's body, scarf and blades out of simple meshes and ties them to the joints of his
 * rig. The constructor hands his measures to the base and adds three cloths, whose joint names the
 * shaping methods need later. Shape calls one method for each region, and each sets body.Group
 * before it adds a mesh, since the group stays as the last method left it. Limbs are described on
 * the right side and added as pairs. The blades are sculptures of their own with the fist as their
 * origin.
 */
using Pellwicks.Tovrin.Run;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Heroes.Attire;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Slim, low and quick: a hood with the ears of a fox, two blades like the young moon, and a scarf as long as himself.</summary>
public sealed partial class Ridu : Hero
{
    private static readonly Color Night = new(0.25f, 0.34f, 0.6f);
    private static readonly Color Azure = new(0.4f, 0.6f, 0.9f);
    private static readonly Color Leather = new(0.2f, 0.22f, 0.32f);
    private static readonly Color Scarf = new(0.16f, 0.8f, 0.94f);
    private static readonly Color Silver = new(0.8f, 0.87f, 0.94f);
    private static readonly Color Porcelain = new(1f, 0.99f, 0.97f);
    private static readonly Color Light = new(0.04f, 0.78f, 1f);
    /// <summary>
    /// Measured from the fist. The point of the blade's mesh, its own socket and both hand sockets
    /// use it, so they stay together when it changes.
    /// </summary>
    private static readonly Vector3 BladeTip = new(0f, 0.2f, 1f);

    /// <summary>
    /// Joint names in order from the fixed end down. They come from AddCloth in the constructor and
    /// must be there before Shape runs.
    /// </summary>
    private readonly string[] longTail, shortTail, coatTail;

    /// <summary>
    /// Shoulder, hip, heel and toe are read back by ShapeLimbs, but heights such as the elbow ring
    /// at 1.2 are written out there. A new measure means moving those by hand.
    /// </summary>
    public Ridu() : base(HeroRoleId.Ridu, new(
        Ankle: 0.12f, Knee: 0.57f, Hip: new(0.13f, 1.02f), Chest: 1.38f, Neck: 1.64f, Shoulder: new(0.28f, 1.56f), Elbow: 1.2f,
        Hand: 0.82f, Top: 2.26f, Heel: 0.09f, Toe: 0.25f))
    {
        // Six joints over 1.5 m, and below four over 1 m; ShapeScarf repeats both lengths and has
        // to match them. The opposite spreads part the tails: with a drift of -62 and before any
        // waves, the long tip leans by -62 + 10 = -52 degrees, the short one by -62 * 0.92 - 12 =
        // -69.
        longTail = AddCloth("scarf", "chest", new(0.08f, 1.68f, -0.25f), new(0.08f, 0.18f, -0.25f), 6, lightness: 1f, spread: 10f);
        shortTail = AddCloth("scarf_end", "chest", new(-0.08f, 1.66f, -0.24f), new(-0.08f, 0.66f, -0.24f), 4, lightness: 0.92f, spread: -12f);
        coatTail = AddCloth("hem", "pelvis", new(0f, 1.1f, -0.15f), new(0f, 0.62f, -0.24f), 2, lightness: 0.62f);
    }

    /// <summary>
    /// With both hands holding, the Poser turns them by the stance's grips instead of along the
    /// forearms.
    /// </summary>
    public override (bool Left, bool Right) Holds => (true, true);
    public override IEnumerable<Sculpture> Equipment => [Blade("LeftWeapon"), Blade("RightWeapon")];

    protected override void Shape(Sculpture body)
    {
        ShapeTrunk(body);
        ShapeHead(body);
        ShapeScarf(body);
        ShapeLimbs(body);
        // The blade's origin lies in the fist, so hand plus BladeTip is where the tip is at rest.
        // The socket then moves with the hand joint.
        body.Socket(LeftTip, "hand_l", Rig["hand_l"] + BladeTip);
        body.Socket(RightTip, "hand_r", RightHand + BladeTip);
    }

    private void ShapeTrunk(Sculpture body)
    {
        body.Group = Body;
        // A slice gives its middle, then half its width and half its depth. The rings climb from
        // 0.9 to 1.67 past three joints, so one form can bend with the back.
        body.Add(Facets(8, new(0f, 0.9f, 0f, 0.12f, 0.1f), new(0f, 1.02f, 0f, 0.21f, 0.16f), new(0f, 1.18f, 0f, 0.155f, 0.125f),
            new(0f, 1.38f, 0.01f, 0.23f, 0.18f),
            new(0f, 1.55f, 0f, 0.28f, 0.17f), new(0f, 1.67f, 0f, 0.12f, 0.1f)), Night, "pelvis", "spine", "chest");
        var breastplate = Facets(8, new(0f, 1.22f, 0.05f, 0.08f, 0.1f), new(0f, 1.39f, 0.02f, 0.235f, 0.21f), new(0f, 1.54f, 0.01f, 0.265f, 0.19f));
        body.Add(breastplate, Azure, "chest");
        // The mark is laid on the breastplate's own mesh, so it follows when those slices change.
        body.AddGlowPair(Inlay(breastplate, 0.006f, new(0f, 1.34f), new(0.16f, 1.45f), new(0.15f, 1.41f), new(0f, 1.28f)), Light, "chest");
        body.Add(Facets(8, new(0f, 1.06f, 0f, 0.225f, 0.18f), new(0f, 1.13f, 0f, 0.215f, 0.175f), new(0f, 1.2f, 0f, 0.175f, 0.145f)),
            Scarf, "pelvis");

        // Angles run around the body, 0 ahead and 180 behind. The side ends at 128 and the back
        // begins at 132, which leaves a slit of 4 degrees between them; the front stays open up to
        // 24.
        Drape side = new(24f, 128f, 2, new(0f, 1.08f, 0f, 0.215f, 0.175f), new(0f, 0.94f, 0f, 0.29f, 0.22f),
            new(0f, 0.82f, 0f, 0.33f, 0.25f)) { Points = 0.16f };
        Drape back = new(132f, 228f, 4, new(0f, 1.08f, 0f, 0.215f, 0.175f), new(0f, 0.88f, -0.02f, 0.27f, 0.22f),
            new(0f, 0.7f, -0.03f, 0.29f, 0.24f)) { Points = 0.17f };
        AddSkirt(body, side.Whole, Azure, 0.3f);
        body.Add(back.Whole, Azure, coatTail);
        body.Group = Trim;
        AddSkirt(body, side.Hem(0.22f), Silver, 0.3f);
        // The hem must name the same joints as the cloth it borders, or the silver would part from
        // the blue when the coat swings.
        body.Add(back.Hem(0.18f), Silver, coatTail);
        body.Group = Fine;
        body.Add(Moved(Crest(0.06f, 0.5f, new(0f, 0.085f), new(0.075f, 0f), new(0f, -0.085f)), new(0f, 1.12f, 0.18f)), Silver, "pelvis");
    }

    /// <summary>
    /// Reads neither rig nor build: the heights are fixed numbers, and a change of neck or top does
    /// not move them.
    /// </summary>
    private static void ShapeHead(Sculpture body)
    {
        body.Group = Body;
        var mask = Facets(8, new(0f, 1.69f, 0.17f, 0.025f, 0.05f), new(0f, 1.78f, 0.07f, 0.16f, 0.2f), new(0f, 1.9f, 0.03f, 0.235f, 0.25f),
            new(0f, 2.04f, 0.02f, 0.24f, 0.245f), new(0f, 2.14f, 0f, 0.17f, 0.17f));
        body.Add(mask, Porcelain, "head");
        body.AddEyes(mask, Light, ["head"], new(0.045f, 1.89f), new(0.07f, 1.945f), new(0.17f, 1.98f), new(0.14f, 1.9f));

        // From 52 to 308 degrees the hood goes around the back and leaves 104 degrees open for the
        // mask.
        Drape hood = new(52f, 308f, 6, new(0f, 2.08f, 0f, 0.295f, 0.31f), new(0f, 1.9f, -0.01f, 0.31f, 0.32f),
            new(0f, 1.7f, 0f, 0.2f, 0.22f)) { Thickness = 0.05f };
        body.Add(hood.Whole, Azure, "head");
        body.Add(Facets(8, new(0f, 2.07f, 0f, 0.3f, 0.32f), new(0f, 2.17f, -0.02f, 0.255f, 0.28f), new(0f, 2.25f, -0.05f, 0.12f, 0.15f)),
            Azure, "head");
        body.Add(Facets(6, new(0f, 2.02f, -0.16f, 0.21f, 0.19f), new(0f, 2.02f, -0.36f, 0.1f, 0.1f), new(0f, 1.92f, -0.56f, 0f, 0f)), Azure, "head");
        // The ear is cut at 0.7 of its length. Both parts use the same slice there, so the two
        // colours meet.
        body.AddPair(Ear(0f, 0.7f), Azure, "head");
        body.AddPair(Ear(0.7f, 1f), Porcelain, "head");
        body.AddPair(Facets(4, new(0.175f, 2.15f, 0.045f, 0.075f, 0.05f), new(0.26f, 2.41f, -0.05f, 0f, 0f)), Scarf, "head");
        body.AddGlow(Moved(Bow(Vector3.Zero, 0.085f, 0.034f, 150f, 390f, sides: 4, steps: 6), new(0f, 2.2f, 0.275f), new(-24f, 0f, 0f)),
            Light, "head");

        body.Group = Trim;
        body.AddPair(hood.Edge(0.16f), Night, "head");
        body.Add(new Drape(-45f, 45f, 2, new(0f, 2.1f, 0f, 0.3f, 0.325f), new(0f, 2.06f, 0f, 0.31f, 0.335f)) { Points = 0.045f,
            Thickness = 0.05f }.Whole, Night, "head");
        body.Group = Fine;
        body.AddPair(Inlay(mask, 0.004f, new(0.06f, 1.8f), new(0.165f, 1.855f), new(0.145f, 1.82f)), Scarf, "head");

        static Mesh Ear(float from, float to) => Facets(4, Across(from), Across(to));

        // The slice shrinks toward the tip: at 0.7 half its width is 0.165 * 0.3 = 0.05, and at 1
        // it is a point.
        static Slice Across(float way)
            => new(Vector3.Lerp(new(0.15f, 2.09f, 0f), new(0.31f, 2.55f, -0.1f), way), 0.165f * (1f - way), 0.11f * (1f - way));
    }

    private void ShapeScarf(Sculpture body)
    {
        body.Group = Body;
        body.Add(Facets(8, new(0f, 1.5f, 0.08f, 0.13f, 0.16f), new(0f, 1.59f, 0.01f, 0.265f, 0.255f), new(0f, 1.68f, -0.03f, 0.28f, 0.26f),
            new(0f, 1.75f, -0.07f, 0.19f, 0.18f)), Scarf, "chest");
        AddTail(longTail, 1.5f, 0.15f);
        AddTail(shortTail, 1f, 0.12f);

        void AddTail(string[] joints, float length, float width)
        {
            var top = Rig[joints[0]];
            // Two rows for each joint, so the mesh has rings between the joints to bend at. The
            // long tail has 12, and its last one lies at 11/12 with the full width, just where the
            // white end begins.
            var rows = joints.Length * 2;
            body.Add(Facets(4, [.. Enumerable.Range(0, rows).Select(row => At((float)row / rows, HalfWidth(row)))]), Scarf, joints);
            // Goes on to 1.1 of the length and closes to a point. From 1.68 the long tail comes
            // down to 1.68 - 1.65 = 0.03, just above the ground.
            body.Add(Facets(4, At(1f - 1f / rows, width), At(1f - 0.4f / rows, width), At(1.1f, 0f)), Porcelain, joints);

            // Grows from 0.55 of the width at the neck to the whole width at the last row.
            float HalfWidth(int row) => width * (0.55f + 0.45f * row / (rows - 1));
            Slice At(float part, float half) => new(top - Vectors.Up * (length * part), half, half > 0f ? 0.022f : 0f);
        }
    }

    private void ShapeLimbs(Sculpture body)
    {
        float arm = Build.Shoulder.X, leg = Build.Hip.X;
        body.Group = Body;
        // Each pair is a height and a radius. One column covers both bones of the arm, and its
        // ring at 1.2, the height of the elbow, lets it bend there.
        body.AddPair(Column(6, arm, 0f, (1.63f, 0.05f), (1.55f, 0.095f), (1.36f, 0.085f), (1.2f, 0.062f), (1.08f, 0.06f)), Night,
            "upperarm_r", "lowerarm_r");
        body.AddPair(Column(6, arm, 0f, (1.16f, 0.07f), (1.1f, 0.1f), (0.9f, 0.066f)), Azure, "lowerarm_r");
        body.AddPair(Block(RightHand, new(0.135f, 0.16f, 0.17f)), Leather, "hand_r");
        body.AddPair(Horn(0.13f, new(0.2f, 1.6f, 0f), new(0.4f, 1.62f, 0f), new(0.46f, 1.38f, 0f), sides: 6, flatness: 1.1f), Azure, "upperarm_r");

        // The ring at 0.56 lies beside the knee at 0.57, so thigh and calf can bend in one form.
        body.AddPair(Column(7, leg, 0f, (1.04f, 0.11f), (0.86f, 0.135f), (0.68f, 0.145f), (0.56f, 0.115f), (0.46f, 0.075f)), Night,
            "thigh_r", "calf_r");
        body.AddPair(Column(6, leg, 0f, (0.5f, 0.085f), (0.38f, 0.09f), (0.16f, 0.06f), (0.08f, 0.065f)), Leather, "calf_r");
        body.AddPair(Shoe(leg, 0.075f, 0.17f, Build.Heel, Build.Toe, 0.015f), Leather, "foot_r");

        body.Group = Trim;
        body.AddPair(Horn(0.075f, new(0.27f, 1.67f, 0f), new(0.42f, 1.68f, 0f), new(0.55f, 1.6f, -0.02f), sides: 4, flatness: 1.5f),
            Silver, "upperarm_r");
        body.AddPair(Column(6, arm, 0f, (0.95f, 0.082f), (0.9f, 0.078f)), Silver, "lowerarm_r");
        body.AddPair(Horn(0.045f, new(arm, 1f, -0.05f), new(arm, 1.14f, -0.12f), new(arm, 1.3f, -0.16f), sides: 4), Silver, "lowerarm_r");
        body.AddPair(Facets(4, new(leg, 0.14f, 0.05f, 0.03f, 0.025f), new(leg, 0.46f, 0.075f, 0.075f, 0.055f),
            new(leg, 0.66f, 0.13f, 0f, 0f)), Silver, "calf_r");
        body.AddPair(Column(6, leg, 0f, (0.22f, 0.078f), (0.16f, 0.074f)), Scarf, "calf_r");
    }

    /// <summary>It points ahead with its edge down.</summary>
    private static Sculpture Blade(string slot)
    {
        var blade = new Sculpture(slot, new()) { Group = "Moon Blade" };
        // The handle reaches 0.13 behind the origin and 0.12 ahead of it, so the fist closes
        // around its middle.
        blade.Add(Facets(6, new(0f, 0f, -0.13f, 0.028f, 0.028f), new(0f, 0f, 0.12f, 0.03f, 0.03f)), Leather);
        blade.Add(Crystal(0.045f, new(0f, 0f, -0.1f), new(0f, 0f, -0.24f), 4), Silver);
        // The bow is made facing ahead, like the one on the hood. A quarter turn about the upright
        // axis lays it in the plane of the blade.
        blade.Add(Moved(Bow(Vector3.Zero, 0.13f, 0.04f, 100f, 260f, sides: 4, steps: 4, flatness: 1.2f), new(0f, 0f, 0.24f),
            new(0f, -90f, 0f)), Silver);
        blade.Add(Facets(4, new(0f, 0.015f, 0.1f, 0.038f, 0.04f), new(0f, 0f, 0.4f, 0.036f, 0.04f), new(0f, 0.05f, 0.68f, 0.026f, 0.032f),
            new(0f, 0.16f, 0.92f, 0f, 0f)), Azure);
        // The last slice has no size and sits on BladeTip, so the lit edge ends right at the
        // socket.
        blade.AddGlow(Facets(4, new(0f, -0.015f, 0.13f, 0.026f, 0.05f), new(0f, -0.05f, 0.4f, 0.03f, 0.08f),
            new(0f, -0.005f, 0.7f, 0.026f, 0.09f), new(BladeTip, 0f, 0f)), Light);
        blade.Socket("Weapon Tip", blade.Group, BladeTip);
        return blade;
    }
}
