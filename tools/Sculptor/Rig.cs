namespace Pellwicks.Tovrin.Sculptor;

/// <summary>The joints that all creatures share. Each creature says where they are; the movements turn them by name.</summary>
/// <remarks>At rest all joints look ahead, so a turn about x always bends forward.</remarks>
public sealed class Rig
{
    private static readonly (string Name, string? Parent)[] Joints =
    [
        ("Hips", null), ("Spine", "Hips"), ("Chest", "Spine"), ("Neck", "Chest"), ("Head", "Neck"),
        ("Shoulder L", "Chest"), ("Elbow L", "Shoulder L"), ("Hand L", "Elbow L"),
        ("Shoulder R", "Chest"), ("Elbow R", "Shoulder R"), ("Hand R", "Elbow R"),
        ("Hip L", "Hips"), ("Knee L", "Hip L"), ("Foot L", "Knee L"),
        ("Hip R", "Hips"), ("Knee R", "Hip R"), ("Foot R", "Knee R"),
        ("Tail", "Hips"), ("Tail Tip", "Tail"),
    ];

    private readonly Dictionary<string, Vector3> places = [];

    public static IReadOnlyList<(string Name, string? Parent)> All => Joints;

    public Vector3 this[string joint] => places[joint];

    /// <summary>Where a joint is in the standing body. Joints of the right side stand for those of the left.</summary>
    public Rig Put(string joint, float x, float y, float z)
    {
        places[joint] = new(x, y, z);
        if (joint.EndsWith(" R"))
            places[joint[..^1] + "L"] = new(-x, y, z);
        return this;
    }

    public static int IndexOf(string joint) => Array.FindIndex(Joints, j => j.Name == joint) is >= 0 and var index
        ? index : throw new ArgumentException($"There is no joint \"{joint}\".");
}
