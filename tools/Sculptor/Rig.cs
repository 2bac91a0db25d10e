namespace Pellwicks.Tovrin.Sculptor;

/// <summary>The joints of a body, parents first, and where they are while it stands. Things that do not bend have an empty rig.</summary>
/// <remarks>At rest all joints look ahead, so a turn about x always bends forward.</remarks>
public sealed class Rig
{
    private static readonly (string Name, string? Parent)[] CreatureJoints =
    [
        ("Hips", null), ("Spine", "Hips"), ("Chest", "Spine"), ("Neck", "Chest"), ("Head", "Neck"),
        ("Shoulder L", "Chest"), ("Elbow L", "Shoulder L"), ("Hand L", "Elbow L"),
        ("Shoulder R", "Chest"), ("Elbow R", "Shoulder R"), ("Hand R", "Elbow R"),
        ("Hip L", "Hips"), ("Knee L", "Hip L"), ("Foot L", "Knee L"),
        ("Hip R", "Hips"), ("Knee R", "Hip R"), ("Foot R", "Knee R"),
        ("Tail", "Hips"), ("Tail Tip", "Tail"),
    ];

    private readonly List<(string Name, string? Parent)> joints = [];
    private readonly Dictionary<string, Vector3> places = [];

    public IReadOnlyList<(string Name, string? Parent)> Joints => joints;

    /// <summary>The joint that a pose's shift moves.</summary>
    public string Hips { get; init; } = "Hips";

    public Vector3 this[string joint] => places[joint];

    /// <summary>The joints that all enemies share. Each of them puts them in its own places.</summary>
    public static Rig OfCreature()
    {
        var rig = new Rig();
        rig.joints.AddRange(CreatureJoints);
        return rig;
    }

    /// <summary>The left twin of a joint of the right side; any other joint itself.</summary>
    public static string LeftOf(string joint) => joint.EndsWith(" R") ? joint[..^1] + "L" : joint.EndsWith("_r") ? joint[..^1] + "l" : joint;

    /// <summary>Says where a joint is. Joints of the right side stand for those of the left.</summary>
    public Rig Put(string joint, float x, float y, float z)
    {
        places[LeftOf(joint)] = new(-x, y, z);
        places[joint] = new(x, y, z);
        return this;
    }

    /// <summary>Adds a joint without a twin.</summary>
    public Rig Add(string joint, string? parent, Vector3 place)
    {
        joints.Add((joint, parent));
        places[joint] = place;
        return this;
    }

    /// <summary>Adds a joint of the right side and its twin.</summary>
    public Rig AddPair(string joint, string parent, Vector3 place)
        => Add(LeftOf(joint), LeftOf(parent), place with { X = -place.X }).Add(joint, parent, place);

    public bool Has(string joint) => places.ContainsKey(joint);

    public int IndexOf(string joint) => joints.FindIndex(j => j.Name == joint) is >= 0 and var index
        ? index : throw new ArgumentException($"There is no joint \"{joint}\".");

    /// <summary>Where a pose takes a point that follows a joint.</summary>
    public Vector3 Carry(Vector3 place, string joint, Pose pose)
    {
        for (var at = joint; at != null; at = joints[IndexOf(at)].Parent)
            place = this[at] + Vector3.Transform(place - this[at], pose.TurnOf(at)) + (at == Hips ? pose.Shift : Vector3.Zero);
        return place;
    }
}
