namespace Tarnu.Engine;

/// <summary>A part of a body that code turns away from its resting pose. A body may lack it.</summary>
public readonly struct Limb(SceneObject? node)
{
    private readonly Quaternion resting = node?.LocalRotation ?? Quaternion.Identity;

    /// <summary>A point of the limb in the world; null without the limb.</summary>
    public Vector3? PointAt(Vector3 local) => node?.TransformPoint(local);

    public void Turn(Vector3 degrees)
    {
        if (node.Exists())
            node.LocalRotation = resting * Rotations.Euler(degrees);
    }

    public void Turn(float x, float y, float z) => Turn(new(x, y, z));
}
