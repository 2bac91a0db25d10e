/*
 * Keeps local position, rotation and scale, and derives the world matrix, rotation and scale from
 * them and the parent chain. A local change goes through MovePlacement, which only marks the
 * object and its descendants. The next read of World runs ComputeWorld, which brings the ancestors
 * up to date through Parent.World. So a marked object has only marked descendants, and an unmarked
 * one only unmarked ancestors. World setters convert into the parent's space and end in the local
 * setters.
 */
namespace Tarnu.Engine;

// Where the object stands. World values are computed on demand and kept until something above moves.
public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;

    private Matrix4x4 world = Matrix4x4.Identity;
    private Quaternion worldRotation = Quaternion.Identity;
    private Vector3 worldScale = Vector3.One;
    /// <summary>
    /// Starts clear because the initial world values already match the initial local ones.
    /// </summary>
    private bool moved;

    /// <summary>Rises whenever the world placement may have changed.</summary>
    public int PlacementVersion { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            MovePlacement();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value)
                return;
            localRotation = value;
            MovePlacement();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            MovePlacement();
        }
    }

    public Vector3 Position
    {
        get => Parent == null ? localPosition : World.Translation;
        // Uses the inverse of the parent's matrix; where there is none, as with a parent scale of
        // 0 on one axis, the local position becomes zero.
        set => LocalPosition = Parent == null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get
        {
            // Read only for its effect: it refreshes worldRotation if the object is marked.
            _ = World;
            return worldRotation;
        }
        // World rotation is parent times local, so the parent's inverse goes on the left.
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>The scale in the world, axis by axis. Only approximate below turned and unevenly scaled parents.</summary>
    public Vector3 Scale
    {
        get
        {
            _ = World;
            return worldScale;
        }
    }

    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Rotation = Rotations.Look(value); }
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Takes points of the object into the world.</summary>
    public ref readonly Matrix4x4 World
    {
        // The reference points at the field, so a later recomputation shows through it; copy the
        // matrix to keep a value.
        get
        {
            if (moved)
                ComputeWorld();
            return ref world;
        }
    }

    public void SetPlacement(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    /// <summary>
    /// Writes the fields directly, so the version rises by exactly one, even when all three values
    /// change or none does.
    /// </summary>
    public void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        localPosition = position;
        localRotation = rotation;
        localScale = scale;
        MovePlacement();
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, World);

    /// <summary>Turns a direction into the world. Its length stays.</summary>
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformPoint(Vector3 point)
        => Matrix4x4.Invert(World, out var inverse) ? Vector3.Transform(point, inverse) : Vector3.Zero;

    public Vector3 InverseTransformDirection(Vector3 direction) => Vector3.Transform(direction, Quaternion.Inverse(Rotation));

    /// <summary>Turns by degrees about the object's own axes.</summary>
    public void Rotate(float x, float y, float z) => LocalRotation = Quaternion.Normalize(localRotation * Rotations.Euler(x, y, z));

    public void LookAt(Vector3 point) => Rotation = Rotations.Look(point - Position);

    private void MovePlacement()
    {
        PlacementVersion++;
        if (moved)
            return; // everything below is marked already
        moved = true;
        for (var i = 0; i < children.Count; i++)
            children[i].MovePlacement();
    }

    private void ComputeWorld()
    {
        moved = false;
        var matrix = Matrix4x4.CreateFromQuaternion(localRotation);
        // Scaling the rows applies the scale before the rotation; the fourth row is the
        // translation.
        matrix = Matrix4x4.Create(matrix.X * localScale.X, matrix.Y * localScale.Y, matrix.Z * localScale.Z, new(localPosition, 1f));
        if (Parent == null)
        {
            world = matrix;
            worldRotation = localRotation;
            worldScale = localScale;
            return;
        }

        world = matrix * Parent.World;
        // Reads the parent's field directly, which is current only because Parent.World was read
        // just before.
        worldRotation = Parent.worldRotation * localRotation;
        // A parent scale of (2, 1, 1) and a local one of (3, 1, 1) give (6, 1, 1).
        worldScale = Parent.worldScale * localScale;
    }
}
