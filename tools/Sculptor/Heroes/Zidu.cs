/*
 * Builds Zidu's body, armour, shield and back ornament out of simple meshes and ties them to the
 * joints of his rig. The constructor hands his measures to the base and adds the cape, whose
 * joints ShapeTrunk needs later. Shape goes through trunk, head, arms, legs and shield; the group
 * set on the body holds for whatever is added after it, so the order of lines matters. The shield
 * is not part of Equipment: ShapeShield hangs it on the left hand as an ornament, with its mesh
 * stored in the showcase's units.
 */
using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Heroes.Attire;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>A wall on short legs: black iron edged with gold, the horns of a bull, a fist like an anvil, and the sun on his shield.</summary>
public partial class Zidu : Hero
{
    /// <summary>The middle of the shield as seen from the fist that holds it.</summary>
    public static readonly Vector3 ShieldMiddle = new(0f, 0.04f, 0.19f);

    private static readonly Color Iron = new(0.33f, 0.32f, 0.38f);
    private static readonly Color Steel = new(0.56f, 0.56f, 0.62f);
    private static readonly Color Leather = new(0.33f, 0.24f, 0.2f);
    /// <summary>
    /// ArmCovers takes its colour from here too, so a change also reaches the bands around the
    /// sleeves.
    /// </summary>
    private static readonly Color Gold = new(0.98f, 0.7f, 0.26f);
    private static readonly Color Amber = new(0.88f, 0.42f, 0.12f);
    private static readonly Color Ivory = new(1f, 0.95f, 0.84f);
    private static readonly Color Light = new(1f, 0.5f, 0.06f);

    /// <summary>
    /// Joint names from the neck down. The cloak and its hem are both tied to them, so the
    /// constructor must have filled this before Shape runs.
    /// </summary>
    private readonly string[] cape;

    /// <summary>
    /// ShapeArms and ShapeLegs read shoulder, hip, heel and toe from these measures. Heights in the
    /// meshes are written out, such as the elbow ring at 1.08, and have to be moved along by hand.
    /// </summary>
    public Zidu() : base(HeroRoleId.Zidu, new(
        Ankle: 0.15f, Knee: 0.47f, Hip: new(0.22f, 0.8f), Chest: 1.26f, Neck: 1.56f, Shoulder: new(0.54f, 1.47f), Elbow: 1.08f,
        Hand: 0.64f, Top: 2.2f, Heel: 0.14f, Toe: 0.3f))
    {
        // Three joints over 1.1 m, hung behind the back. With a lightness of 0.62 full wind lifts
        // the cape 52 degrees, or as far as the back is bowed if that is more.
        cape = AddCloth("cape", "chest", new(0f, 1.56f, -0.33f), new(0f, 0.46f, -0.46f), 3, lightness: 0.62f);
    }

    /// <summary>The gold of the bands that the game puts around his sleeves.</summary>
    public static EquipmentMaterial ArmCovers => new([Gold.R, Gold.G, Gold.B], Metallic: 0.1f, Smoothness: 0.4f);

    /// <summary>
    /// The left hand is turned by the grip of the stance, and the shield with it. The right one
    /// follows its forearm.
    /// </summary>
    public override (bool Left, bool Right) Holds => (true, false);
    public override IEnumerable<Sculpture> Equipment => [SunDisc()];

    protected override void Shape(Sculpture body)
    {
        ShapeTrunk(body);
        ShapeHead(body);
        ShapeArms(body);
        ShapeLegs(body);
        ShapeShield(body);
        // The right hand is empty, so its tip is the fist itself: 0.12 below the joint, near the
        // lower end of the steel at 0.5.
        body.Socket(RightTip, "hand_r", RightHand - Vectors.Up * 0.12f);
    }

    private void ShapeTrunk(Sculpture body)
    {
        body.Group = Body;
        body.Add(Facets(8, new(0f, 0.66f, 0f, 0.2f, 0.17f), new(0f, 0.82f, 0f, 0.37f, 0.28f), new(0f, 1f, 0f, 0.36f, 0.29f),
            new(0f, 1.2f, 0f, 0.4f, 0.3f)), Leather, "pelvis", "spine", "chest");
        // Kept in a variable because the glowing mark and the gold lines are laid on this same
        // form and follow its slices.
        var cuirass = Facets(8, new(0f, 1.02f, 0.02f, 0.35f, 0.3f), new(0f, 1.22f, 0.03f, 0.48f, 0.39f),
            new(0f, 1.46f, 0.01f, 0.53f, 0.37f), new(0f, 1.62f, -0.02f, 0.3f, 0.25f));
        body.Add(cuirass, Iron, "chest");
        body.AddGlowPair(Inlay(cuirass, 0.02f, new(0f, 1.42f), new(0.085f, 1.3f), new(0f, 1.17f)), Light, "chest");
        body.Add(Facets(8, new(0f, 0.86f, 0f, 0.4f, 0.32f), new(0f, 1f, 0f, 0.39f, 0.32f)), Amber, "pelvis");

        // With 0 ahead and 180 behind, the tasset covers 34 to 140 degrees. The apron ends at 26,
        // which leaves a gap of 8, and the cloak begins at 122, so it overlaps the tasset by 18.
        Drape tasset = new(34f, 140f, 2, new(0f, 0.88f, 0f, 0.4f, 0.32f), new(0f, 0.76f, 0f, 0.52f, 0.4f),
            new(0f, 0.6f, 0f, 0.53f, 0.39f)) { Points = 0.09f, Thickness = 0.04f };
        Drape apron = new(-26f, 26f, 2, new(0f, 0.9f, 0f, 0.36f, 0.33f), new(0f, 0.66f, 0.02f, 0.38f, 0.34f),
            new(0f, 0.46f, 0.02f, 0.34f, 0.34f)) { Points = 0.11f };
        Drape cloak = new(122f, 238f, 6, new(0f, 1.58f, 0f, 0.36f, 0.32f), new(0f, 1.4f, -0.02f, 0.46f, 0.4f),
            new(0f, 1.15f, -0.03f, 0.48f, 0.42f), new(0f, 0.85f, -0.05f, 0.52f, 0.43f),
            new(0f, 0.54f, -0.07f, 0.56f, 0.44f)) { Points = 0.12f };
        AddSkirt(body, tasset.Whole, Steel, 0.5f);
        body.Add(apron.Whole, Amber, "pelvis");
        body.Add(cloak.Whole, Amber, cape);

        body.Group = Trim;
        AddSkirt(body, tasset.Hem(0.3f), Gold, 0.5f);
        body.Add(apron.Hem(0.22f), Ivory, "pelvis");
        // The hem is cut from the same drape and tied to the same joints as the cloak, so the
        // border stays on it when the cape waves.
        body.Add(cloak.Hem(0.22f), Ivory, cape);
        body.AddPair(Inlay(cuirass, 0.006f, new(0f, 1.46f), new(0.135f, 1.3f), new(0f, 1.11f)), Gold, "chest");
        body.AddPair(Inlay(cuirass, 0.006f, new(0.1f, 1.34f), new(0.34f, 1.44f), new(0.33f, 1.38f), new(0.1f, 1.27f)), Gold, "chest");
        body.Add(Moved(Crest(0.1f, 0.6f, new(0.1f, 0.1f), new(0.15f, 0f), new(0f, -0.13f)), new(0f, 0.93f, 0.33f)), Gold, "pelvis");
        // The collar runs from 40 to 320 degrees and so leaves 80 open in front, where the chin of
        // the mask comes down to 1.5.
        body.Add(new Drape(40f, 320f, 6, new(0f, 1.72f, -0.02f, 0.36f, 0.33f),
            new(0f, 1.54f, 0f, 0.33f, 0.3f)) { Thickness = 0.07f }.Whole, Steel, "chest");
    }

    /// <summary>
    /// Reads neither rig nor build, so a change of neck or top in the constructor does not move
    /// these heights.
    /// </summary>
    private static void ShapeHead(Sculpture body)
    {
        body.Group = Body;
        var mask = Facets(8, new(0f, 1.5f, 0.3f, 0.07f, 0.07f), new(0f, 1.62f, 0.16f, 0.2f, 0.22f), new(0f, 1.76f, 0.09f, 0.245f, 0.26f),
            new(0f, 1.94f, 0.08f, 0.24f, 0.25f));
        body.Add(mask, Ivory, "head");
        body.AddEyes(mask, Light, ["head"], new(0.05f, 1.77f), new(0.055f, 1.815f), new(0.175f, 1.855f), new(0.16f, 1.78f));
        // The cheeks go around the back from 56 to 304 degrees and leave 112 open for the mask.
        Drape cheeks = new(56f, 304f, 6, new(0f, 1.92f, 0.06f, 0.29f, 0.29f), new(0f, 1.74f, 0.07f, 0.3f, 0.3f),
            new(0f, 1.6f, 0.1f, 0.27f, 0.3f)) { Thickness = 0.05f };
        body.Add(cheeks.Whole, Iron, "head");
        body.Add(Facets(8, new(0f, 1.91f, 0.06f, 0.3f, 0.31f), new(0f, 2.04f, 0.05f, 0.25f, 0.26f), new(0f, 2.12f, 0.04f, 0.11f, 0.12f)),
            Steel, "head");
        body.AddPair(Horn(0.105f, new(0.22f, 1.96f, 0.05f), new(0.66f, 1.96f, 0.06f), new(0.5f, 2.42f, 0.2f), sides: 6), Ivory, "head");

        body.Group = Trim;
        body.Add(new Drape(-90f, 90f, 4, new(0f, 1.97f, 0.06f, 0.3f, 0.315f),
            new(0f, 1.9f, 0.06f, 0.315f, 0.33f)) { Thickness = 0.06f }.Whole, Gold, "head");
        // The comb runs from the brow over the crown to the back of the head. Its first and last
        // slices have no size, which closes it to a point at both ends.
        body.Add(Facets(4, new(0f, 1.82f, 0.36f, 0f, 0f), new(0f, 1.97f, 0.37f, 0.06f, 0.04f), new(0f, 2.14f, 0.2f, 0.045f, 0.07f),
            new(0f, 2.14f, -0.06f, 0.04f, 0.06f), new(0f, 1.96f, -0.26f, 0f, 0f)), Gold, "head");
        body.AddPair(Facets(6, new(0.27f, 1.96f, 0.05f, 0.125f, 0.125f), new(0.34f, 1.965f, 0.055f, 0.12f, 0.12f)), Gold, "head");
        body.Group = Fine;
        // Two marks, each added as a pair, make four. The lower point lies at 1.585 + 0.4 * x, so
        // the inner ones reach down to 1.595 and the outer ones only to 1.617.
        foreach (var x in (ReadOnlySpan<float>)[0.025f, 0.08f])
            body.AddPair(Inlay(mask, 0.004f, new(x, 1.7f), new(x + 0.022f, 1.7f), new(x + 0.012f, 1.585f + x * 0.4f)), Leather, "head");
    }

    private void ShapeArms(Sculpture body)
    {
        var arm = Build.Shoulder.X;
        body.Group = "Male_Ranger_Arms"; // the name by which the game knows sleeves that need covers
        // This column alone belongs to the sleeve group. Its ring at 1.08, the height of the
        // elbow, lets it bend there.
        body.AddPair(Column(6, arm, 0f, (1.5f, 0.14f), (1.2f, 0.14f), (1.08f, 0.135f), (0.98f, 0.11f)), Leather, "upperarm_r", "lowerarm_r");

        // Ends the sleeve group. Without this line the armour below would count as sleeves too.
        body.Group = Body;
        body.AddPair(Column(6, arm, 0f, (1.08f, 0.12f), (1f, 0.185f), (0.76f, 0.15f)), Iron, "lowerarm_r");
        body.AddPair(Facets(8, new(arm, 0.5f, 0f, 0.09f, 0.12f), new(arm, 0.57f, 0f, 0.15f, 0.175f), new(arm, 0.69f, 0f, 0.145f, 0.16f),
            new(arm, 0.78f, 0f, 0.1f, 0.11f)), Steel, "hand_r");
        body.AddPair(Facets(5, new(arm - 0.1f, 0.53f, 0.13f, 0.04f, 0.04f), new(arm - 0.09f, 0.62f, 0.16f, 0.062f, 0.062f),
            new(arm - 0.04f, 0.73f, 0.1f, 0.06f, 0.06f)), Iron, "hand_r");
        // Drawn around the origin and put in place by OnShoulder. From 270 to 630 is a whole turn,
        // so the plate closes around the shoulder, while the lame below covers half a turn.
        Drape pauldron = new(270f, 630f, 8, new(0f, 0.25f, 0f, 0.03f, 0.03f), new(0f, 0.2f, 0f, 0.19f, 0.2f),
            new(0f, 0.07f, 0f, 0.29f, 0.3f), new(0f, -0.08f, 0f, 0.31f, 0.32f)) { Thickness = 0.03f };
        Drape lame = new(0f, 180f, 4, new(0f, -0.04f, 0f, 0.26f, 0.26f), new(0f, -0.2f, 0f, 0.28f, 0.27f));
        body.AddPair(OnShoulder(pauldron.Whole), Steel, "upperarm_r");
        body.AddPair(OnShoulder(lame.Whole), Iron, "upperarm_r");
        body.AddGlowPair(Facets(4, new(arm + 0.165f, 0.98f, 0f, 0f, 0f), new(arm + 0.165f, 0.9f, 0f, 0.03f, 0.05f),
            new(arm + 0.15f, 0.81f, 0f, 0f, 0f)), Light, "lowerarm_r");

        body.Group = Trim;
        body.AddPair(OnShoulder(pauldron.Hem(0.4f)), Gold, "upperarm_r");
        body.AddPair(OnShoulder(Crystal(0.09f, new(0f, 0.18f, 0f), new(0.03f, 0.42f, 0f), 4)), Gold, "upperarm_r");
        body.AddPair(Column(6, arm, 0f, (0.81f, 0.175f), (0.75f, 0.17f)), Gold, "lowerarm_r");
        // Three spikes along the knuckles of each fist. Their points lie at 1.2 times z, so the
        // outer ones spread from 0.09 to 0.108.
        foreach (var z in (ReadOnlySpan<float>)[-0.09f, 0f, 0.09f])
            body.AddPair(Crystal(0.052f, RightHand + new Vector3(0.06f, -0.04f, z), RightHand + new Vector3(0.19f, -0.17f, z * 1.2f), 4),
                Gold, "hand_r");

        // With a shoulder at 0.54 this puts a form 0.57 out and 1.5 up and tips its top 14 degrees
        // outward. Plates, hem and spike all pass through here, so they stay together.
        Mesh OnShoulder(Mesh form) => Moved(form, new(arm + 0.03f, 1.5f, 0f), new(0f, 0f, -14f));
    }

    private void ShapeLegs(Sculpture body)
    {
        var leg = Build.Hip.X;
        body.Group = Body;
        body.AddPair(Column(7, leg, 0f, (0.84f, 0.16f), (0.66f, 0.18f), (0.47f, 0.145f), (0.38f, 0.12f)), Leather, "thigh_r", "calf_r");
        // Holds to the end of the method, so the gold bands and knee plates belong to the boots as
        // well, not to the trim.
        body.Group = "Boots";
        body.AddPair(Column(6, leg, 0f, (0.45f, 0.15f), (0.38f, 0.18f), (0.18f, 0.15f), (0.12f, 0.13f)), Iron, "calf_r");
        body.AddPair(Shoe(leg, 0.15f, 0.24f, Build.Heel, Build.Toe, 0.11f), Iron, "foot_r");
        // A second, wider shoe makes the toe cap. Its toe is 0.3 - 0.14 = 0.16 long and is moved
        // 0.145 ahead, so it ends at 0.305, just in front of the iron one.
        body.AddPair(Moved(Shoe(leg, 0.162f, 0.215f, 0.03f, Build.Toe - 0.14f, 0.1f), Vectors.Forward * 0.145f), Steel, "foot_r");
        body.AddPair(Column(6, leg, 0f, (0.25f, 0.172f), (0.18f, 0.166f)), Gold, "calf_r");
        body.AddPair(Moved(Crest(0.14f, 0.4f, new(0f, 0.15f), new(0.13f, 0.03f), new(0f, -0.15f)), new(leg, 0.46f, 0.16f)), Gold, "calf_r");
    }

    private void ShapeShield(Sculpture body)
    {
        // The right half from the top down. The first and the last point lie on the middle line.
        Vector2[] outline = [new(0f, 0.68f), new(0.27f, 0.6f), new(0.43f, 0.66f), new(0.45f, 0.2f), new(0.38f, -0.38f), new(0f, -0.7f)];
        var shield = new Sculpture(ShowcaseShield.PlateName, new());
        Add(Crest(0.1f, 0.92f, outline), Gold, 0f);
        // The same outline drawn in to 0.84 and 0.89, so a gold rim stays in sight: at the widest
        // point 0.45 becomes 0.378, which leaves 7 cm.
        Add(Crest(0.17f, 0.72f, [.. outline.Select(point => point * new Vector2(0.84f, 0.89f))]), Iron, 0f);
        // From here on the last number sets each layer further ahead, 0.085, then 0.09, and 0.125
        // for the light, so that they stand out from the iron.
        Add(Crest(0.1f, 0f, new(0f, 0.56f), new(0.07f, 0.1f), new(0f, -0.56f)), Gold, 0.085f);
        Add(Crest(0.1f, 0.6f, new(0f, 0.29f), new(0.13f, 0.23f), new(0.19f, 0.1f), new(0.13f, -0.03f), new(0f, -0.09f)), Gold, 0.09f);
        shield.AddGlow(InUnits(Crest(0.12f, 0.4f, new(0f, 0.22f), new(0.085f, 0.185f), new(0.12f, 0.1f), new(0.085f, 0.015f),
            new(0f, -0.02f)), 0.125f), Light);
        // Rays at steps of 45 degrees around the sun. 0 and 180 are left out, because the upright
        // gold rib runs there.
        foreach (var degrees in (ReadOnlySpan<float>)[-135f, -90f, -45f, 45f, 90f, 135f])
            shield.AddGlow(InUnits(Moved(Crest(0.04f, 0f, new(0f, 0.33f), new(0.035f, 0.235f), new(0f, 0.2f)), new(0f, 0.1f, 0f),
                new(0f, 0f, degrees)), 0.085f), Light);

        // The mesh is stored ShowcaseOffset away from its origin, so that is taken off again here.
        // The origin lands at the hand plus (-0.1, 0.17, -0.23), and adding the offset of (0.1,
        // -0.13, 0.42) brings the middle to (0, 0.04, 0.19), which is ShieldMiddle.
        var place = Rig["hand_l"] + ShieldMiddle - ShowcaseOffset;
        // Scale brings back the size that InUnits divided out, so the shield has its measure in
        // metres on his arm.
        body.Ornaments.Add(new(shield.Name, "hand_l", place, shield.Skins) { Scale = ShowcaseShield.Size });
        // The socket belongs to the shield and is given in its units, hence the division. It lies
        // 0.1 above the middle and 0.18 ahead, in front of the sun.
        body.Socket(LeftTip, shield.Name, (ShowcaseOffset + new Vector3(0f, 0.1f, 0.18f)) / ShowcaseShield.Size);

        void Add(Mesh form, Color color, float ahead) => shield.Add(InUnits(form, ahead), color);

        // The showcase gives the shield its size, so the mesh is stored divided by it.
        static Mesh InUnits(Mesh form, float ahead)
            => Moved(Moved(form, ShowcaseOffset + Vectors.Forward * ahead), Vector3.Zero, size: Vector3.One / ShowcaseShield.Size);
    }

    /// <summary>From the shield's origin to its middle: where the showcase puts it, it stands on its point, clear of his arm.</summary>
    private static Vector3 ShowcaseOffset => new(0.1f, -0.13f, 0.42f);

    private static Sculpture SunDisc()
    {
        var disc = new Sculpture("BackOrnament", new()) { Group = "Sun Crest" };
        // Rays and ball share this place and tilt, so a change moves the whole disc. It stands
        // behind the back and leans by 14 degrees.
        var (place, tilt) = (new Vector3(0f, 0.14f, -0.47f), new Vector3(14f, 0f, 0f));
        // Even rays are 0.36 long and odd ones 0.28, so the long ones stand at 0, 90, 180 and 270
        // degrees. The inner move spins a ray about the disc's own middle; only then does the
        // outer one carry it behind the back, or the rays would scatter around the origin.
        for (var ray = 0; ray < 8; ray++)
            disc.Add(Moved(Moved(Crest(0.08f, 0f, new(0f, ray % 2 == 0 ? 0.36f : 0.28f), new(0.075f, 0.15f), new(0f, 0f)), Vector3.Zero,
                new(0f, 0f, 45f * ray)), place, tilt), Gold);
        disc.AddGlow(Moved(Cut(Ball(Vector3.Zero, new(0.12f, 0.12f, 0.08f), 6, 4)), place, tilt), Light);
        return disc;
    }
}
