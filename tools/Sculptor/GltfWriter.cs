/*
 * Exports a rigged sculpture with its clips as one binary glTF. Write makes the joint nodes first,
 * because ornaments hang on them, the skin binds them and AddMovement animates them, each finding
 * a node by the joint's index in the rig. AddPart turns one coloured piece into a mesh primitive,
 * with joint weights where a skin bends it. Places, normals, turns and the winding of triangles
 * are mirrored together; changing one alone would twist the model or turn it inside out.
 */
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using Material = SharpGLTF.Schema2.Material;

namespace Pellwicks.Tovrin.Sculptor;

/// <summary>Writes a sculpture and its movements as a glTF file. glTF is right-handed, so everything is mirrored in x.</summary>
public static class GltfWriter
{
    private const float Glow = 0.75f; // of a shining part's colour

    public static void Write(Sculpture creature, IReadOnlyList<Movement> movements, string path)
    {
        var model = ModelRoot.CreateModel();
        var scene = model.UseScene(0);
        var materials = new Dictionary<Color, Material>();
        var joints = new List<Node>();
        // A parent must come before its children in the rig, since its node is looked up in the
        // list built so far. A node holds only the offset from its parent: a joint at height 1.4
        // under one at 1.1 is moved up by 0.3.
        foreach (var (name, parent) in creature.Rig.Joints)
        {
            var above = parent == null ? Vector3.Zero : creature.Rig[parent];
            var node = parent == null ? scene.CreateNode(name) : joints[creature.Rig.IndexOf(parent)].CreateNode(name);
            node.LocalTransform = Matrix4x4.CreateTranslation(Mirror(creature.Rig[name] - above));
            joints.Add(node);
        }

        foreach (var ornament in creature.Ornaments)
        {
            if (ornament.IsSocket)
                continue; // an empty point, which stands in the data file
            var node = joints[creature.Rig.IndexOf(ornament.Joint)].CreateNode(ornament.Name);
            // Flipping x leaves a scale unchanged, so only the turn and the offset are mirrored.
            node.LocalTransform = new SharpGLTF.Transforms.AffineTransform(ornament.Scale, Mirror(Rotations.Euler(ornament.Turn)),
                Mirror(creature.OffsetOf(ornament)));
            node.Mesh = model.CreateMesh(ornament.Name);
            foreach (var shape in ornament.Shape)
                AddPart(model, node.Mesh, shape, MaterialOf(shape.Light), bends: false);
        }

        var skin = joints.Count > 0 ? model.CreateSkin("Rig") : null;
        // Joints rest without a turn, so each inverse bind matrix is a plain shift by the negated
        // place: a joint at (0.2, 1.4, 0) is mirrored to (-0.2, 1.4, 0) and gets (0.2, -1.4, 0).
        // The order must stay the rig's, because vertices name joints by index.
        skin?.BindJoints([.. joints.Select((joint, i) => (joint, Matrix4x4.CreateTranslation(-Mirror(creature.Rig[creature.Rig.Joints[i].Name]))))]);
        // Parts of one name share a mesh but keep a primitive each, so their materials can differ.
        // The node needs no transform, as glTF places a skinned mesh by its joints.
        foreach (var group in creature.Skins.GroupBy(part => part.Name))
        {
            var node = scene.CreateNode(group.Key);
            node.Mesh = model.CreateMesh(group.Key);
            node.Skin = skin;
            foreach (var part in group)
                AddPart(model, node.Mesh, part, MaterialOf(part.Light), bends: skin != null);
        }

        foreach (var movement in movements)
            AddMovement(model, movement, creature.Rig, joints);
        model.SaveGLB(path);

        Material MaterialOf(Color? light)
        {
            // A dictionary key can't be null, so Color.Clear stands for a part without light.
            var key = light ?? Color.Clear;
            if (materials.TryGetValue(key, out var known))
                return known;
            var material = model.CreateMaterial(light == null ? "Hide" : "Glow");
            material.InitializePBRMetallicRoughness("Emissive");
            var surface = material.FindChannel("MetallicRoughness")!.Value;
            surface.SetFactor("MetallicFactor", 0.1f);
            surface.SetFactor("RoughnessFactor", light == null ? 0.6f : 0.25f);
            if (light is { } color)
            {
                var shine = material.FindChannel("Emissive")!.Value;
                shine.Color = (color * Glow).ToLinear();
            }

            materials.Add(key, material);
            return material;
        }
    }

    internal static void AddPart(ModelRoot model, SharpGLTF.Schema2.Mesh mesh, Sculpture.Skin part, Material material, bool bends)
    {
        var primitive = mesh.CreatePrimitive();
        primitive.Material = material;
        primitive.DrawPrimitiveType = PrimitiveType.TRIANGLES;
        Set<Vector3>("POSITION", [.. part.Places.Select(Mirror)], new(DimensionType.VEC3));
        Set<Vector3>("NORMAL", [.. part.Normals.Select(Mirror)], new(DimensionType.VEC3));
        Set<Vector4>("COLOR_0", [.. part.Colors.Select(color => (Vector4)color.ToLinear())], new(DimensionType.VEC4));
        if (bends)
        {
            // Packs four byte indices into one uint, lowest byte first: joints 3 and 5 give
            // 0x0503, read as 3, 5, 0, 0. An index must therefore stay below 256. The two spare
            // slots weigh nothing.
            Set<uint>("JOINTS_0", [.. part.Joints.Select(j => (uint)j.First | (uint)j.Second << 8)],
                new(DimensionType.VEC4, EncodingType.UNSIGNED_BYTE));
            Set<Vector4>("WEIGHTS_0", [.. part.Joints.Select(j => new Vector4(j.OfFirst, 1f - j.OfFirst, 0f, 0f))], new(DimensionType.VEC4));
        }

        var indices = new List<uint>();
        // Mirroring turns a triangle's front to the back, so its last two corners swap: 4, 5, 6
        // becomes 4, 6, 5.
        for (var i = 0; i < part.Triangles.Count; i += 3)
            indices.AddRange([(uint)part.Triangles[i], (uint)part.Triangles[i + 2], (uint)part.Triangles[i + 1]]);
        var bytes = MemoryMarshal.AsBytes<uint>(indices.ToArray()).ToArray();
        var accessor = model.CreateAccessor();
        accessor.SetIndexData(model.UseBufferView(bytes, 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0,
            indices.Count, IndexEncodingType.UNSIGNED_INT);
        primitive.SetIndexAccessor(accessor);

        // The values are packed without gaps, so T must be as large as one element of the format:
        // a uint for four bytes, a Vector3 for three floats.
        void Set<T>(string attribute, T[] values, AttributeFormat format) where T : unmanaged
        {
            var data = model.CreateAccessor();
            data.SetVertexData(model.UseBufferView(MemoryMarshal.AsBytes<T>(values).ToArray(), 0, null, 0, BufferMode.ARRAY_BUFFER),
                0, values.Length, format);
            primitive.SetVertexAccessor(attribute, data);
        }
    }

    private static void AddMovement(ModelRoot model, Movement movement, Rig rig, List<Node> joints)
    {
        var clip = model.CreateAnimation(movement.Name);
        // Counts intervals, not keys: 0.5 seconds at 30 frames make 15 intervals and 16 keys, the
        // last exactly at the end. The length must be above zero, or the key times coincide and
        // Add throws.
        var frames = Math.Max((int)MathF.Ceiling(movement.Seconds * movement.FrameRate), 2);
        var turns = joints.ConvertAll(_ => new Dictionary<float, Quaternion>());
        var places = new Dictionary<float, Vector3>();
        for (var frame = 0; frame <= frames; frame++)
        {
            var t = (float)frame / frames;
            var pose = new Pose();
            movement.Shape(pose, t);
            // Only the rig's own joints are read below, so without this check a misspelt name
            // would lose its turn silently.
            if (pose.Joints.FirstOrDefault(joint => !rig.Has(joint)) is { } unknown)
                throw new ArgumentException($"\"{movement.Name}\" turns the joint \"{unknown}\", which this rig lacks.");
            for (var i = 0; i < joints.Count; i++)
                turns[i].Add(t * movement.Seconds, Mirror(pose.TurnOf(rig.Joints[i].Name)));
            // A channel replaces the node's offset from its parent, yet this place is measured
            // from the model's origin. The two agree while the parent of the hips rests at the
            // origin, as the root of a Hero does.
            places.Add(t * movement.Seconds, Mirror(rig[rig.Hips] + pose.Shift));
        }

        // A joint that never turns gets no channel and keeps its resting node.
        for (var i = 0; i < joints.Count; i++)
            if (turns[i].Values.Any(turn => turn != Quaternion.Identity))
                clip.CreateRotationChannel(joints[i], turns[i]);
        clip.CreateTranslationChannel(joints[rig.IndexOf(rig.Hips)], places);
    }

    internal static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

    /// <summary>
    /// A mirror in x keeps turns about x and reverses those about y and z: 90 degrees about y
    /// becomes -90.
    /// </summary>
    internal static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
