namespace Pellwicks.Tovrin.Sculptor;

/// <summary>A movement as a function of its progress.</summary>
/// <param name="Shape">Bends the resting body; the second value goes from 0 to 1.</param>
public sealed record Movement(string Name, float Seconds, Action<Pose, float> Shape)
{
    /// <summary>Poses stored for each second.</summary>
    public float FrameRate { get; init; } = 30f;

    public ClipEvent[] Events { get; init; } = [];
}

/// <summary>How the joints are turned at one moment, in degrees: forward, to the right, and toward the left side.</summary>
public sealed class Pose
{
    private readonly Dictionary<string, Vector3> turns = [];
    private readonly Dictionary<string, Quaternion> rotations = [];

    /// <summary>Metres that the hips are away from their place.</summary>
    public Vector3 Shift;

    /// <summary>The joints that were turned.</summary>
    public IEnumerable<string> Joints => turns.Keys.Concat(rotations.Keys);

    public void Turn(string joint, float forward, float right = 0f, float side = 0f)
        => turns[joint] = turns.GetValueOrDefault(joint) + new Vector3(forward, right, side);

    /// <summary>Gives a joint a rotation that was computed, in place of all turns.</summary>
    public void Set(string joint, Quaternion rotation) => rotations[joint] = rotation;

    /// <summary>Turns the joints of both sides like mirror images. The turn is given for the right one.</summary>
    public void TurnPair(string joint, float forward, float right = 0f, float side = 0f)
    {
        Turn(joint + " R", forward, right, side);
        Turn(joint + " L", forward, -right, -side);
    }

    public Quaternion TurnOf(string joint) => rotations.TryGetValue(joint, out var rotation) ? rotation
        : turns.TryGetValue(joint, out var degrees) ? Rotations.Euler(degrees) : Quaternion.Identity;
}
