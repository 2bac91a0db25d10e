using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>The measures of a body that stands straight with hanging limbs: heights above the ground, and lengths, in metres.</summary>
/// <param name="Heel">From the ankle back.</param>
/// <param name="Toe">From the ankle ahead.</param>
/// <param name="Top">What labels and the crown float above.</param>
public sealed record Build(
    float Ankle, float Knee, Vector2 Hip, float Chest, float Neck, Vector2 Shoulder, float Elbow, float Hand, float Top, float Heel, float Toe)
{
    public FootShape Foot => new(Ankle, Heel, Toe);
}

/// <summary>A scarf, a cape or the tail of a coat: joints in a row that hang on the trunk.</summary>
/// <param name="Lightness">1 flies level in the wind; heavier cloth stays lower.</param>
/// <param name="Spread">Degrees that it always hangs to the right.</param>
public sealed record Cloth(string Holder, string[] Joints, float Lightness, float Spread);

/// <summary>One of the three heroes: its body, what it carries, and the stances that are its own.</summary>
public abstract class Hero
{
    /// <summary>The objects that are shown at every distance, in the fight, and only from close by.</summary>
    protected const string Body = "Body", Trim = "Trim", Fine = "Fine";

    protected const string LeftTip = "Weapon Tip L", RightTip = "Weapon Tip R";

    private const float SoleSocket = 0.007f; // the game wants it 2.5 cm above the floor, and holds the model 1.8 cm above that

    private readonly List<Cloth> cloths = [];

    protected Hero(HeroRoleId role, Build build)
    {
        (Role, Build) = (HeroRoleCatalog.Get(role), build);
        Rig = new Rig { Hips = "pelvis" }
            .Add("root", null, Vector3.Zero)
            .Add("pelvis", "root", Up(build.Hip.Y + 0.04f))
            .Add("spine", "pelvis", Up((build.Hip.Y + 0.04f + build.Chest) * 0.5f))
            .Add("chest", "spine", Up(build.Chest))
            .Add("neck", "chest", Up(build.Neck))
            .Add("head", "neck", Up(build.Neck + 0.09f))
            .AddPair("upperarm_r", "chest", new(build.Shoulder, 0f))
            .AddPair("lowerarm_r", "upperarm_r", new(build.Shoulder.X, build.Elbow, 0f))
            .AddPair("hand_r", "lowerarm_r", RightHand)
            .AddPair("thigh_r", "pelvis", new(build.Hip, 0f))
            .AddPair("calf_r", "thigh_r", new(build.Hip.X, build.Knee, 0f))
            .AddPair("foot_r", "calf_r", new(build.Hip.X, build.Ankle, 0f));
    }

    public HeroRoleDefinition Role { get; }
    public Build Build { get; }
    public Rig Rig { get; }
    public IReadOnlyList<Cloth> Cloths => cloths;

    /// <summary>A hand that holds something is turned by its grip, an empty one follows its arm.</summary>
    public abstract (bool Left, bool Right) Holds { get; }

    /// <summary>How it stands when nothing happens.</summary>
    public abstract Stance Ready { get; }

    public abstract Stance Guard { get; }

    /// <summary>The middle of a dash.</summary>
    public abstract Stance Dash { get; }

    /// <summary>Arms spread, and weapons flat with the body: what is laid on the ground.</summary>
    public abstract Stance Limp { get; }

    /// <summary>How it greets the player, and stands after a victory.</summary>
    public abstract Stance Proud { get; }

    /// <summary>How it stands after a defeat. The game bows head and chest further.</summary>
    public abstract Stance Subdued { get; }

    public abstract Gait Run { get; }

    /// <summary>Pieces with a file of their own, named after their slot. They stand around the point that holds them.</summary>
    public virtual IEnumerable<Sculpture> Equipment => [];

    /// <summary>The middle of the fist.</summary>
    protected Vector3 RightHand => new(Build.Shoulder.X, Build.Hand, 0f);

    protected Vector3 Center => Up(Build.Chest);
    protected Vector3 Top => Up(Build.Top);

    /// <param name="variant">1 to 3.</param>
    /// <param name="contact">The part of the movement after which the blow lands.</param>
    public abstract Stance Attack(int variant, float t, float contact);

    public abstract Stance Skill(float t, float release);

    public Sculpture Sculpt()
    {
        var body = new Sculpture(Role.DisplayName, Rig);
        Shape(body);
        body.Socket("Ground Anchor", "root", Vector3.Zero);
        body.Socket("Center Anchor", "chest", Center);
        body.Socket("Hit Anchor", "chest", Center + Vectors.Forward * 0.2f);
        body.Socket("Head Anchor", "head", Top);
        foreach (var (side, joint) in (ReadOnlySpan<(string, string)>)[("L", "l"), ("R", "r")])
        {
            body.Socket($"Hand Socket {side}", $"hand_{joint}", Rig[$"hand_{joint}"]);
            body.Socket($"Foot Socket {side}", $"foot_{joint}", Rig[$"foot_{joint}"].WithY(SoleSocket));
        }

        return body;
    }

    /// <summary>What the game wants to know of the model.</summary>
    public virtual HeroModelNotes Describe(Sculpture body)
    {
        string[] always = [.. body.Skins.Select(skin => skin.Name).Distinct().Except([Trim, Fine]),
            .. body.Ornaments.Where(part => !part.IsSocket).Select(part => part.Name)];
        return new()
        {
            Position = [0f, -1f, 0f], // the hero's own object stands a metre above the floor
            Ground = "Ground Anchor", Center = "Center Anchor", Hit = "Hit Anchor", Head = "Head Anchor",
            LeftHand = "Hand Socket L", RightHand = "Hand Socket R", LeftFoot = "Foot Socket L", RightFoot = "Foot Socket R",
            LeftWeaponTip = LeftTip, RightWeaponTip = RightTip,
            Bones = new("chest", "head", ["upperarm_l", "lowerarm_l", "hand_l"], ["upperarm_r", "lowerarm_r", "hand_r"],
                ["thigh_l", "calf_l", "foot_l"], ["thigh_r", "calf_r", "foot_r"]),
            Steps = new(Run.Stride, Run.Contact, Run.Lift, Run.Carriage.RightFoot.Out, Build.Foot),
            Cloth = [.. cloths.SelectMany(cloth => cloth.Joints)],
            Details = [new(0.3f, [.. always, Trim, Fine]), new(0.07f, [.. always, Trim]), new(0f, always)],
        };
    }

    protected abstract void Shape(Sculpture body);

    /// <summary>Adds the joints of a piece of cloth, evenly from where it hangs to a little before its end.</summary>
    protected string[] AddCloth(string name, string holder, Vector3 from, Vector3 to, int count, float lightness, float spread = 0f)
    {
        string[] joints = [.. Enumerable.Range(1, count).Select(i => $"{name}_{i}")];
        for (var i = 0; i < count; i++)
            Rig.Add(joints[i], i == 0 ? holder : joints[i - 1], Vector3.Lerp(from, to, (float)i / count));
        cloths.Add(new(holder, joints, lightness, spread));
        return joints;
    }

    /// <summary>Adds the panel of a skirt on both sides: fast at the belt, and carried by the leg farther down.</summary>
    protected void AddSkirt(Sculpture body, Mesh panel, Color color, float length)
    {
        body.AddBetween(panel, color, "pelvis", "thigh_r", Share);
        body.AddBetween(Forms.Mirrored(panel), color, "pelvis", "thigh_l", Share);

        float Share(Vector3 place) => 0.85f * Maths.Clamp01((Build.Hip.Y + 0.1f - place.Y) / length);
    }

    private static Vector3 Up(float height) => new(0f, height, 0f);
}
