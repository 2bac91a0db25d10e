/*
 * Sculpts Nox and tells the game how to close his fist and join his neck to his coat. The
 * constructor sets the proportions and adds bones for the coat tail and the right hand's fingers;
 * Shape then hangs the meshes on those bones, sorted into skins by the current Group. Describe
 * reads the finished body, so it depends on the order in which ShapeCoat adds its parts. The staff
 * travels with the body as an ornament, while the mask is a model of its own.
 */
using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Heroes.Attire;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Thin and upright: a long coat, a crooked hat, and a staff that holds a splinter of the rift above both.</summary>
public sealed partial class Nox : Hero
{
    /// <summary>
    /// Names the sculpture, the ornament and the staff in the grip notes, which have to agree.
    /// </summary>
    private const string Staff = "Rune Staff";
    private const float CrystalHeight = 1.55f; // above the hand
    /// <summary>
    /// The spacing of the bones along a finger; the finger meshes take their length from it too.
    /// </summary>
    private const float Phalanx = 0.05f;

    /// <summary>
    /// The order matters: Knuckle places the first four by index, so putting the thumb in front
    /// would push each of them down a step. The names also become part of the bone names.
    /// </summary>
    private static readonly string[] Fingers = ["index", "middle", "ring", "pinky", "thumb"];
    private static readonly Color Ink = new(0.29f, 0.24f, 0.46f);
    private static readonly Color Plum = new(0.41f, 0.31f, 0.62f);
    private static readonly Color Leather = new(0.25f, 0.2f, 0.3f);
    private static readonly Color Wood = new(0.52f, 0.38f, 0.34f);
    private static readonly Color Violet = new(0.72f, 0.42f, 0.98f);
    private static readonly Color Gold = new(0.98f, 0.82f, 0.46f);
    private static readonly Color Porcelain = new(1f, 0.97f, 1f);
    private static readonly Color Light = new(0.74f, 0.22f, 1f);

    /// <summary>
    /// The cloth bones that AddCloth made; whatever is hung on them swings with the tail instead of
    /// the pelvis.
    /// </summary>
    private readonly string[] coatTail;

    public Nox() : base(HeroRoleId.Nox, new(
        Ankle: 0.11f, Knee: 0.57f, Hip: new(0.1f, 1.04f), Chest: 1.42f, Neck: 1.67f, Shoulder: new(0.25f, 1.58f), Elbow: 1.22f,
        Hand: 0.84f, Top: 2.36f, Heel: 0.08f, Toe: 0.26f))
    {
        coatTail = AddCloth("hem", "pelvis", new(0f, 1.14f, -0.14f), new(0f, 0.2f, -0.38f), 3, lightness: 0.66f);
        // Each chain starts at the hand and every further bone hangs on the one before, so a
        // parent is added before its child. The three bones sit 0, 0.05 and 0.1 ahead of the
        // knuckle.
        for (var finger = 0; finger < Fingers.Length; finger++)
            for (var bone = 0; bone < 3; bone++)
                Rig.Add(FingerBone(finger, bone), bone == 0 ? "hand_r" : FingerBone(finger, bone - 1),
                    Knuckle(finger) + Vectors.Forward * (Phalanx * bone));
    }

    public override (bool Left, bool Right) Holds => (false, true);
    /// <summary>
    /// Builds a new mask at each access. It carries no ornaments, so the export writes its model
    /// without a companion.
    /// </summary>
    public override IEnumerable<Sculpture> Equipment => [Mask()];

    public override HeroModelNotes Describe(Sculpture body)
    {
        // Fifteen pairs, finger by finger. The names and the curls below are both made from this
        // one array, so that they match by position.
        var bones = (from finger in Enumerable.Range(0, Fingers.Length) from bone in Enumerable.Range(0, 3) select (finger, bone)).ToArray();
        // First throws when the body has no skin of that name, so the body must have been shaped
        // already.
        var (neck, coat) = (body.Skins.First(skin => skin.Name == Fine).Places, body.Skins.First(skin => skin.Name == Body).Places);
        // MinBy finds the coat vertex nearest to the neck's first one, and IndexOf turns that
        // place into the index of the first vertex there.
        return base.Describe(body) with
        {
            Grip = new("hand_r", Staff, [.. bones.Select(at => FingerBone(at.finger, at.bone))],
                [.. bones.Select(at => (float[])[0f, Curl(at.finger, at.bone), 0f])]),
            Collar = new(Fine, Body, NeckVertex: 0,
                CollarVertex: coat.IndexOf(coat.MinBy(place => Vector3.Distance(place, neck[0])))), // the neck is shaped first
        };

        // The joints point forward and the staff stands upright, so they close round it by turning
        // about the vertical axis. A finger turns 25 + 68 + 68 = 161 degrees in all, and the thumb
        // as far the other way, from the opposite side.
        static float Curl(int finger, int bone) => (Fingers[finger] == "thumb" ? 1f : -1f) * (bone == 0 ? 25f : 68f);
    }

    protected override void Shape(Sculpture body)
    {
        ShapeCoat(body);
        ShapeHat(body);
        ShapeLimbs(body);
        ShapeStaff(body);
        body.Socket(LeftTip, "hand_l", Rig["hand_l"] - Vectors.Up * 0.12f);
        // The same height places the crystal in ShapeStaff, so the socket stays on it when the
        // staff is made longer or shorter.
        body.Socket(RightTip, "hand_r", RightHand + Vectors.Up * CrystalHeight);
    }

    /// <summary>
    /// The bone index counts from 0 and the name from 1: (0, 0) gives index_1_r.
    /// </summary>
    private static string FingerBone(int finger, int bone) => $"{Fingers[finger]}_{bone + 1}_r";

    /// <summary>
    /// The fingers are stacked down the staff at 0.06, 0.018, -0.024 and -0.066 from the hand's
    /// height; the thumb lies across from them.
    /// </summary>
    private Vector3 Knuckle(int finger)
        => RightHand + (Fingers[finger] == "thumb" ? new(-0.06f, 0.06f, -0.02f) : new Vector3(0.065f, 0.06f - 0.042f * finger, 0f));

    private void ShapeCoat(Sculpture body)
    {
        // The neck must stay the first mesh in this group, because Describe takes vertex 0 of the
        // Fine skin as the neck's.
        body.Group = Fine;
        body.Add(Column(8, 0f, 0f, (1.68f, 0.085f), (1.82f, 0.075f)), Leather, "chest", "neck", "head");

        body.Group = Body;
        body.Add(Facets(8, new(0f, 0.92f, 0f, 0.11f, 0.09f), new(0f, 1.04f, 0f, 0.17f, 0.14f), new(0f, 1.2f, 0f, 0.135f, 0.115f),
            new(0f, 1.42f, 0.01f, 0.2f, 0.16f),
            new(0f, 1.58f, 0f, 0.24f, 0.15f), new(0f, 1.68f, 0f, 0.085f, 0.085f)), Ink, "pelvis", "spine", "chest");
        body.Add(Facets(8, new(0f, 1.1f, 0f, 0.21f, 0.18f), new(0f, 1.24f, 0f, 0.16f, 0.14f)), Violet, "pelvis");
        // Angles run round the body with 0 at the front. From 22 to 338 leaves 44 degrees open
        // there, and the collar's 48 to 312 leaves 96.
        Drape mantle = new(22f, 338f, 10, new(0f, 1.7f, 0f, 0.13f, 0.12f), new(0f, 1.63f, 0f, 0.33f, 0.22f),
            new(0f, 1.46f, 0f, 0.43f, 0.27f)) { Points = 0.12f };
        Drape collar = new(48f, 312f, 6, new(0f, 1.9f, -0.03f, 0.33f, 0.29f), new(0f, 1.66f, 0f, 0.17f, 0.15f));
        // Side and back panels are cut from the same slices, so they have the same flare and
        // length.
        Slice[] skirt = [new(0f, 1.12f, 0f, 0.18f, 0.15f), new(0f, 0.86f, 0f, 0.28f, 0.24f), new(0f, 0.58f, -0.02f, 0.36f, 0.31f),
            new(0f, 0.32f, -0.04f, 0.44f, 0.38f)];
        // The side runs to 118 and the back starts at 112; these 6 degrees of overlap keep a slit
        // from showing between them.
        Drape side = new(26f, 118f, 2, skirt) { Points = 0.16f }, back = new(112f, 248f, 4, skirt) { Points = 0.18f };
        Drape stole = new(-24f, 24f, 2, new(0f, 1.12f, 0f, 0.18f, 0.16f), new(0f, 0.86f, 0f, 0.22f, 0.23f),
            new(0f, 0.6f, 0f, 0.24f, 0.27f)) { Points = 0.12f };
        body.Add(mantle.Whole, Plum, "chest");
        body.Add(collar.Whole, Ink, "chest");
        body.Add(collar.Lining, Violet, "chest");
        AddSkirt(body, side.Whole, Ink, 0.5f);
        AddSkirt(body, side.Lining, Violet, 0.5f);
        // The back panel, its lining, glow and hem all take the coat tail's bones, since a part
        // left on the pelvis would come away when the tail swings.
        body.Add(back.Whole, Ink, coatTail);
        body.Add(back.Lining, Violet, coatTail);
        body.Add(stole.Whole, Violet, "pelvis");
        body.AddGlow(back.Band(2.62f, 2.72f), Light, coatTail);
        body.AddGlow(Gem(new(0f, 1.55f, 0.19f), 0.055f, 0.17f, 4), Light, "chest");

        body.Group = Trim;
        body.Add(mantle.Hem(0.18f), Gold, "chest");
        body.Add(collar.Band(-0.02f, 0.12f), Gold, "chest");
        AddSkirt(body, side.Hem(0.28f), Violet, 0.5f);
        AddSkirt(body, side.Edge(0.14f), Gold, 0.5f);
        body.Add(back.Hem(0.28f), Violet, coatTail);
        body.Add(stole.Hem(0.16f), Gold, "pelvis");
        // Returning to this group appends the buckle after the neck, which keeps vertex 0 where
        // Describe expects it.
        body.Group = Fine;
        body.Add(Moved(Bow(Vector3.Zero, 0.065f, 0.03f, 120f, 420f, sides: 4, steps: 6), new(0f, 1.17f, 0.165f)), Gold, "pelvis");
    }

    private static void ShapeHat(Sculpture body)
    {
        body.Group = Body;
        body.Add(Facets(8, new(0f, 1.76f, -0.01f, 0.1f, 0.1f), new(0f, 1.92f, -0.02f, 0.215f, 0.2f), new(0f, 2.18f, -0.02f, 0.22f, 0.2f)),
            Leather, "head");
        // From 180 to 540 is a full turn that begins and ends at the back, which puts the seam
        // behind the head.
        Drape brim = new(180f, 540f, 10, new(0f, 0.07f, 0f, 0.24f, 0.24f), new(0f, 0.01f, 0f, 0.42f, 0.42f),
            new(0f, -0.02f, 0f, 0.58f, 0.56f)) { Thickness = 0.1f, Points = 0.03f };
        body.Add(OnHead(brim.Whole), Plum, "head");
        // The last slices move sideways and then sink from 0.56 to 0.44, which bends the tip over.
        // The gem below shares the tip's x and z and is centred 0.09 lower, so it has to move with
        // it.
        body.Add(OnHead(Facets(7, new(0f, 0f, 0f, 0.28f, 0.28f), new(0f, 0.22f, 0f, 0.2f, 0.2f), new(0.02f, 0.42f, -0.02f, 0.125f, 0.125f),
            new(0.1f, 0.56f, -0.08f, 0.075f, 0.075f),
            new(0.24f, 0.56f, -0.16f, 0.045f, 0.045f), new(0.34f, 0.44f, -0.22f, 0f, 0f))), Plum, "head");
        body.Add(OnHead(Facets(7, new(0f, 0.05f, 0f, 0.3f, 0.3f), new(0f, 0.16f, 0f, 0.245f, 0.245f))), Violet, "head");
        body.AddGlow(OnHead(Gem(new(0.34f, 0.35f, -0.22f), 0.04f, 0.15f, 4)), Light, "head");
        body.AddGlow(OnHead(Gem(new(0f, 0.14f, 0.275f), 0.045f, 0.15f, 4)), Light, "head");
        body.Group = Trim;
        body.Add(OnHead((brim with { Thickness = 0.02f }).Hem(0.2f)), Gold, "head");
        body.Add(OnHead(Moved(Bow(Vector3.Zero, 0.1f, 0.032f, 130f, 410f, sides: 4, steps: 6), new(0f, 0.16f, 0.265f), new(-16f, 0f, 0f))),
            Gold, "head");

        // The hat's parts are shaped upright round its own centre, then leaned and lifted
        // together. A part that skips this would stand straight while the rest is tilted.
        static Mesh OnHead(Mesh form) => Moved(form, new(0f, 2.13f, -0.02f), new(-13f, 0f, 5f));
    }

    private void ShapeLimbs(Sculpture body)
    {
        float arm = Build.Shoulder.X, leg = Build.Hip.X;
        body.Group = Body;
        // Paired parts are shaped at the right side's x with the right side's bones, and AddPair
        // sees to the other side. The sleeve widens to 0.135 at its end, and the thin wrist starts
        // 0.01 inside it.
        body.AddPair(Column(6, arm, 0f, (1.6f, 0.07f), (1.38f, 0.068f), (1.22f, 0.068f), (1.1f, 0.09f), (0.97f, 0.135f)), Ink,
            "upperarm_r", "lowerarm_r");
        body.AddPair(Column(6, arm, 0f, (1.02f, 0.125f), (0.95f, 0.15f)), Violet, "lowerarm_r");
        body.AddPair(Column(5, arm, 0f, (0.98f, 0.04f), (0.87f, 0.035f)), Porcelain, "lowerarm_r");
        body.AddPair(Column(6, leg, 0f, (1.04f, 0.085f), (0.8f, 0.085f), (0.57f, 0.062f), (0.44f, 0.06f)), Leather, "thigh_r", "calf_r");
        // The boot begins at 0.5 and the trouser leg ends at 0.44, so they overlap and no gap
        // shows at the calf.
        body.AddPair(Column(6, leg, 0f, (0.5f, 0.088f), (0.4f, 0.072f), (0.1f, 0.052f)), Plum, "calf_r");
        body.AddPair(Shoe(leg, 0.062f, 0.15f, Build.Heel, Build.Toe, 0.012f), Plum, "foot_r");

        // The free hand is open, with the palm to the body.
        var free = Rig["hand_l"];
        body.Add(Block(free, new(0.05f, 0.12f, 0.13f)), Porcelain, "hand_l");
        // The three fingers fan out: neighbours are 0.045 apart at the root and 0.07 at the tip.
        for (var finger = -1; finger <= 1; finger++)
            body.Add(Horn(0.024f, free + new Vector3(0f, -0.04f, 0.045f * finger), free + new Vector3(-0.01f, -0.13f, 0.06f * finger),
                free + new Vector3(0.04f, -0.2f, 0.07f * finger), 4), Porcelain, "hand_l");
        body.Add(Horn(0.026f, free + new Vector3(0f, 0.02f, 0.05f), free + new Vector3(0.01f, -0.01f, 0.12f),
            free + new Vector3(0.04f, -0.08f, 0.14f), 4), Porcelain, "hand_l");

        body.Add(Block(RightHand + new Vector3(0.01f, 0f, -0.045f), new(0.14f, 0.16f, 0.08f)), Porcelain, "hand_r");
        body.Group = Trim;
        // Modelled straight, one rigid piece per bone; the curl comes only from the grip notes.
        // Each piece is 0.068 long against a spacing of 0.05, so neighbours overlap.
        for (var finger = 0; finger < Fingers.Length; finger++)
        {
            for (var bone = 0; bone < 3; bone++)
            {
                var from = Rig[FingerBone(finger, bone)];
                body.Add(Facets(4, new(from - Vectors.Forward * 0.01f, 0.022f, 0.022f),
                    new(from + Vectors.Forward * (Phalanx + 0.008f), 0.02f, 0.02f)), Porcelain, FingerBone(finger, bone));
            }
        }

        // A little wider than the boot top that it wraps, 0.098 against 0.088, or it would sink
        // into it.
        body.AddPair(Column(6, leg, 0f, (0.52f, 0.098f), (0.48f, 0.092f)), Gold, "calf_r");
    }

    private void ShapeStaff(Sculpture body)
    {
        // Built round the hand as its origin, so heights below are measured from the grip; the
        // ornament then places it at the right hand's bone.
        var staff = new Sculpture(Staff, new());
        var crystal = Vectors.Up * CrystalHeight;
        staff.Add(Column(6, 0f, 0f, (-1.1f, 0.024f), (0f, 0.032f), (1.25f, 0.038f)), Wood);
        staff.Add(Column(6, 0f, 0f, (-1.26f, 0f), (-1.08f, 0.045f), (-1.02f, 0.028f)), Gold);
        staff.Add(Column(6, 0f, 0f, (0.14f, 0.046f), (0.2f, 0.046f)), Gold);
        staff.Add(Column(6, 0f, 0f, (0.95f, 0.044f), (1.12f, 0.05f)), Violet);
        staff.Add(Column(6, 0f, 0f, (1.1f, 0.04f), (1.2f, 0.08f), (1.3f, 0.035f)), Gold);
        staff.Add(Bow(crystal, 0.27f, 0.06f, 108f, 412f, sides: 4, steps: 10, flatness: 0.9f), Gold);
        staff.AddGlow(Gem(crystal + Vectors.Up * 0.04f, 0.115f, 0.46f, 5), Light);
        body.Ornaments.Add(new(Staff, "hand_r", RightHand, staff.Skins));
    }

    private Sculpture Mask()
    {
        var mask = new Sculpture("Mask", new()) { Group = "Rune Mask" };
        var face = Facets(8, new(0f, 1.71f, 0.15f, 0.015f, 0.03f), new(0f, 1.82f, 0.07f, 0.135f, 0.16f),
            new(0f, 1.95f, 0.04f, 0.21f, 0.215f), new(0f, 2.16f, 0.03f, 0.215f, 0.215f));
        // Moves the face so that the top of the head becomes the origin. Eyes and inlays are laid
        // on the moved face, so this must come before them.
        face = Moved(face, -Top);
        mask.Add(face, Porcelain);
        mask.AddEyes(face, Light, [], Down(0.04f, 1.96f), Down(0.07f, 2.012f), Down(0.16f, 2.035f), Down(0.125f, 1.963f));
        mask.AddPair(Inlay(face, 0.004f, Down(0.075f, 1.925f), Down(0.105f, 1.925f), Down(0.07f, 1.82f)), Violet);
        return mask;

        // Lets the points be written in body heights: 1.96 becomes 1.96 - 2.36 = -0.4, matching
        // the moved face.
        Vector2 Down(float x, float y) => new(x, y - Build.Top);
    }
}
