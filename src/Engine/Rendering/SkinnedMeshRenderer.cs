namespace Tarnu.Engine;

/// <summary>Shows a mesh that follows bones: objects that something else moves. Where its own object stands doesn't matter.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    private SceneObject[] bones = [];
    private Matrix4x4[] toBones = [];
    private Bounds[] boxes = []; // around what hangs on each bone, in the bone's space; empty where nothing does
    private Bounds? aroundBones;
    private long boundsPlacements = -1; // the sum of the bones' versions, which rises when any of them moves

    public ReadOnlySpan<SceneObject> Bones => bones;

    /// <summary>The box around where the bones are now.</summary>
    public override Bounds Bounds
    {
        get
        {
            var placements = 0L;
            foreach (var bone in bones)
                placements += bone.PlacementVersion;
            if (boundsPlacements != placements)
                (boundsPlacements, aroundBones) = (placements, BoxAroundBones());
            return aroundBones ?? new(Position, Vector3.Zero);
        }
    }

    /// <param name="toBones">Takes the mesh into the space of each bone.</param>
    public void SetBones(SceneObject[] bones, Matrix4x4[] toBones) => SetBones(bones, toBones, Mesh!.BoxesOf(toBones));

    internal void SetBones(SceneObject[] bones, Matrix4x4[] toBones, Bounds[] boxes)
        => (this.bones, this.toBones, this.boxes, boundsPlacements) = (bones, toBones, boxes, -1);

    /// <summary>Fills a list with where the vertices are now, in the world.</summary>
    public void Bake(List<Vector3> points)
    {
        Span<Matrix4x4> places = stackalloc Matrix4x4[bones.Length];
        for (var i = 0; i < bones.Length; i++)
            places[i] = toBones[i] * bones[i].World;
        points.Clear();
        for (var i = 0; i < Mesh!.Bones.Length; i++)
        {
            var (vertex, weight) = (Mesh.Vertices[i], Mesh.Bones[i]);
            points.Add(Vector3.Lerp(Vector3.Transform(vertex, places[weight.Second]),
                Vector3.Transform(vertex, places[weight.First]), weight.OfFirst));
        }
    }

    /// <summary>Writes where each bone takes the mesh: three rows, as the shaders read them.</summary>
    internal void WriteBones(Span<Vector4> rows)
    {
        for (var i = 0; i < bones.Length; i++)
        {
            var place = toBones[i] * bones[i].World;
            rows[i * 3] = new(place.M11, place.M21, place.M31, place.M41);
            rows[i * 3 + 1] = new(place.M12, place.M22, place.M32, place.M42);
            rows[i * 3 + 2] = new(place.M13, place.M23, place.M33, place.M43);
        }
    }

    private Bounds? BoxAroundBones()
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        for (var i = 0; i < bones.Length; i++)
        {
            if (boxes[i].Size == Vector3.Zero)
                continue;
            var box = boxes[i].Transform(bones[i].World);
            min = Vector3.MinNative(min, box.Min);
            max = Vector3.MaxNative(max, box.Max);
        }

        return min.X > max.X ? null : Bounds.FromMinMax(min, max);
    }
}
