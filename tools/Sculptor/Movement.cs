namespace Pellwicks.Tovrin.Sculptor;

/// <summary>A movement as a function of its progress.</summary>
/// <param name="Shape">Bends the resting body; the second value goes from 0 to 1.</param>
public sealed record Movement(string Name, float Seconds, Action<Pose, float> Shape);

/// <summary>How the joints are turned at one moment, in degrees: forward, to the right, and toward the left side.</summary>
public sealed class Pose
{
    private readonly Dictionary<string, Vector3> turns = [];

    /// <summary>Metres that the hips are away from their place.</summary>
    public Vector3 Shift;

    public void Turn(string joint, float forward, float right = 0f, float side = 0f)
    {
        _ = Rig.IndexOf(joint);
        turns[joint] = turns.GetValueOrDefault(joint) + new Vector3(forward, right, side);
    }

    /// <summary>Turns the joints of both sides like mirror images. The turn is given for the right one.</summary>
    public void TurnPair(string joint, float forward, float right = 0f, float side = 0f)
    {
        Turn(joint + " R", forward, right, side);
        Turn(joint + " L", forward, -right, -side);
    }

    public Quaternion TurnOf(string joint) => turns.TryGetValue(joint, out var degrees) ? Rotations.Euler(degrees) : Quaternion.Identity;

    /// <summary>A value that eases from key to key.</summary>
    public static float Keys(float t, params ReadOnlySpan<(float At, float Value)> keys)
    {
        for (var i = 1; i < keys.Length; i++)
            if (t <= keys[i].At)
                return Maths.SmoothStep(keys[i - 1].Value, keys[i].Value, Maths.InverseLerp(keys[i - 1].At, keys[i].At, t));
        return keys[^1].Value;
    }
}
