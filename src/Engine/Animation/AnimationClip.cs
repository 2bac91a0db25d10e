namespace Tarnu.Engine;

/// <summary>Where a node of a model stands below its parent.</summary>
public struct NodePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    /// <summary>Blends toward another pose.</summary>
    /// <param name="t">0 to 1.</param>
    public void Blend(in NodePose to, float t)
    {
        Position += (to.Position - Position) * t;
        Rotation = Quaternion.Lerp(Rotation, to.Rotation, t); // near enough between poses, and quicker
        Scale += (to.Scale - Scale) * t;
    }

    /// <summary>Adds what another pose changes about the resting one.</summary>
    public void Add(in NodePose pose, in NodePose rest, float weight)
    {
        Position += (pose.Position - rest.Position) * weight;
        Rotation *= Quaternion.Lerp(Quaternion.Identity, Quaternion.Conjugate(rest.Rotation) * pose.Rotation, weight);
        Scale += (pose.Scale - rest.Scale) * weight;
    }
}

/// <summary>How one node moves during a clip: a pose for each of the clip's frames, or null for what it leaves alone.</summary>
public sealed record NodeTrack(Vector3[]? Positions, Quaternion[]? Rotations, Vector3[]? Scales);

/// <summary>Something that happens during a clip: the method of this name is called on the object that plays it.</summary>
/// <param name="Time">0 to 1, as part of the clip.</param>
public readonly record struct ClipEvent(float Time, string Method);

/// <summary>An animation of a model. Its curves are sampled when it is read, so that playing it needs no search.</summary>
public sealed class AnimationClip(string name, float length, NodeTrack?[] tracks)
{
    /// <summary>Samples in a second.</summary>
    public const float FrameRate = 60f;

    public string Name => name;

    /// <summary>Seconds.</summary>
    public float Length => length;

    /// <summary>In the order of their time.</summary>
    public ClipEvent[] Events { get; init; } = [];

    public bool Moves(int node) => tracks[node] != null;

    /// <summary>Writes what the clip says about a node, and leaves the rest as it is.</summary>
    /// <param name="time">0 to 1.</param>
    public void Sample(int node, float time, ref NodePose pose)
    {
        if (tracks[node] is not { } track)
            return;
        if (track.Positions is { } positions)
            pose.Position = Vector3.Lerp(positions[Place(positions.Length, time, out var next, out var t)], positions[next], t);
        if (track.Rotations is { } rotations)
            pose.Rotation = Quaternion.Lerp(rotations[Place(rotations.Length, time, out var next, out var t)], rotations[next], t);
        if (track.Scales is { } scales)
            pose.Scale = Vector3.Lerp(scales[Place(scales.Length, time, out var next, out var t)], scales[next], t);
    }

    private static int Place(int count, float time, out int next, out float t)
    {
        var at = Maths.Clamp01(time) * (count - 1);
        var frame = (int)at;
        next = Math.Min(frame + 1, count - 1);
        t = at - frame;
        return frame;
    }
}
