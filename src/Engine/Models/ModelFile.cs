/*
 * Turns a glTF file and its optional companion JSON into a Model. Read lists the nodes of the
 * default scene parents first, and a node's place in that list is its number in parents, rest
 * poses, parts, bones and clip tracks alike, so the order must not change once the list is made.
 * Sockets from the companion are appended behind the file's nodes. Meshes and materials are kept
 * by their glTF number while reading, so that parts share them. Positions, normals, rotations and
 * bind matrices pass through the Mirror methods, and triangles are rewound to match.
 */
using System.Text.Json;
using SharpGLTF.Schema2;

namespace Tarnu.Engine;

/// <summary>
/// Reads a glTF file and the small data file of the same name beside it, which adds what glTF cannot say: the controller, the events
/// of the clips, sockets, and notes for the game. glTF is right-handed, so everything is mirrored in x on its way in.
/// </summary>
internal static class ModelFile
{
    /// <summary>
    /// Emission whose brightest channel is no higher than this is left black.
    /// </summary>
    private const float BlackestEmission = 0.001f;

    /// <summary>
    /// An explicit null for a member that may not be null throws while reading, instead of
    /// surfacing later as a null reference.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        Converters = { new System.Text.Json.Serialization.JsonStringEnumConverter() },
    };

    /// <param name="Controller">The path of a controller's file below assets/Models, so that models can share it.</param>
    /// <param name="Events">By clip.</param>
    private sealed record Companion(string? Controller, Dictionary<string, ClipEvent[]>? Events, Socket[]? Sockets, JsonElement Notes);

    /// <param name="Place">In metres along the node's own axes, x to the right.</param>
    private sealed record Socket(string Name, string Node, float[] Place);

    /// <summary>
    /// Damaged input throws here: a socket on an unknown node or a named controller that is missing
    /// gives a FormatException.
    /// </summary>
    public static Model Read(Assets assets, string path, string file)
    {
        // Validating takes three times as long as reading, and the files are our own.
        var root = ModelRoot.Load(file, SharpGLTF.Validation.ValidationMode.Skip);
        // Without a companion file the notes stay undefined, which Model.ReadNotes answers with
        // null.
        var companion = assets.Text($"Models/{path}.json") is { } text
            ? JsonSerializer.Deserialize<Companion>(text, Json)!
            : new(null, null, null, default);
        var source = InOrder(root);
        // A root has no visual parent and gets -1. Any other parent was listed before its child,
        // so its number is the lower one, as Model.Create needs to find the parent's object
        // already built.
        var nodes = source.ConvertAll(node => new ModelNode(node.Name ?? "", node.VisualParent is { } parent ? source.IndexOf(parent) : -1));
        var rest = source.ConvertAll(RestOf);
        foreach (var socket in companion.Sockets ?? [])
        {
            // Earlier sockets are in the list too, so a socket may hang on one written before it.
            // When several nodes share the name, the first wins.
            var parent = nodes.FindIndex(node => node.Name == socket.Node);
            if (parent < 0)
                throw new FormatException($"The socket \"{socket.Name}\" asks for the node \"{socket.Node}\", which is missing.");
            // Appending keeps the numbers of the file's nodes valid. The place is not mirrored,
            // because the companion already gives it in the game's axes.
            nodes.Add(new(socket.Name, parent));
            rest.Add(new(new(socket.Place[0], socket.Place[1], socket.Place[2]), Quaternion.Identity, Vector3.One));
        }

        var materials = new Dictionary<int, Material>();
        var meshes = new Dictionary<int, Mesh>(); // nodes that share one are drawn together
        return new()
        {
            Name = Path.GetFileNameWithoutExtension(file),
            Nodes = [.. nodes],
            Rest = [.. rest],
            Parts = [.. source.Where(node => node.Mesh != null).Select(node => PartOf(node, source, meshes, materials))],
            Clips = [.. root.LogicalAnimations.Select(clip => ClipOf(clip, source, nodes.Count, companion.Events))],
            Controller = companion.Controller is { } controller ? ReadController(assets, controller) : null,
            Notes = companion.Notes,
        };
    }

    private static AnimationController ReadController(Assets assets, string path)
    {
        // Unlike a model's path, this one has to include the file extension.
        var text = assets.Text($"Models/{path}") ?? throw new FormatException($"Its controller \"{path}\" is missing.");
        var controller = JsonSerializer.Deserialize<AnimationController>(text, Json)!;
        controller.Validate();
        return controller;
    }

    /// <summary>
    /// Depth first, each node ahead of its children: a root with children A and B, where A has a
    /// child C, gives root, A, C, B.
    /// </summary>
    private static List<Node> InOrder(ModelRoot root)
    {
        var all = new List<Node>();
        foreach (var node in root.DefaultScene.VisualChildren)
            Add(node);
        return all;

        void Add(Node node)
        {
            all.Add(node);
            foreach (var child in node.VisualChildren)
                Add(child);
        }
    }

    /// <summary>
    /// The scale stays as it is: mirroring x before and after a stretch along the axes cancels out.
    /// </summary>
    private static NodePose RestOf(Node node)
    {
        var place = node.LocalTransform.GetDecomposed();
        return new(Mirror(place.Translation), Mirror(place.Rotation), place.Scale);
    }

    /// <summary>
    /// A node without a skin gets empty bone arrays, and from that Model.Create picks the plain
    /// renderer. Materials follow the order of the primitives, which are also the mesh's triangle
    /// slots. Bone i must stay joint i of the skin, since the vertices refer to joints by that
    /// number.
    /// </summary>
    private static ModelPart PartOf(Node node, List<Node> nodes, Dictionary<int, Mesh> meshes, Dictionary<int, Material> materials)
    {
        if (!meshes.TryGetValue(node.Mesh.LogicalIndex, out var mesh))
            meshes.Add(node.Mesh.LogicalIndex, mesh = MeshOf(node));
        var skin = node.Skin;
        var count = skin?.JointsCount ?? 0;
        return new(nodes.IndexOf(node), mesh, [.. node.Mesh.Primitives.Select(part => MaterialOf(part.Material, materials))],
            [.. Enumerable.Range(0, count).Select(i => nodes.IndexOf(skin!.GetJoint(i).Joint))],
            [.. Enumerable.Range(0, count).Select(i => Mirror(skin!.GetJoint(i).InverseBindMatrix))]);
    }

    /// <summary>
    /// Joins all primitives into one mesh with a shared vertex list and one triangle slot for each.
    /// </summary>
    private static Mesh MeshOf(Node node)
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var colors = new List<Color>();
        var bones = new List<BoneWeight>();
        var mesh = new Mesh(node.Mesh.Name ?? node.Name ?? "Model");
        foreach (var part in node.Mesh.Primitives)
        {
            // Triangle numbers in the file start at 0 for each primitive, so they are shifted by
            // the vertices already gathered. After a primitive of 100 vertices, the triangle 0, 1,
            // 2 becomes 100, 102, 101. The last two are swapped because mirroring reverses the
            // winding, and the faces would otherwise point inwards.
            var first = vertices.Count;
            vertices.AddRange(part.GetVertexAccessor("POSITION").AsVector3Array().Select(Mirror));
            normals.AddRange(part.GetVertexAccessor("NORMAL").AsVector3Array().Select(Mirror));
            if (part.GetVertexAccessor("COLOR_0") is { } tints)
                colors.AddRange(tints.AsColorArray().Select(ToDisplay));
            if (part.GetVertexAccessor("JOINTS_0") is { } joints)
                bones.AddRange(joints.AsVector4Array().Zip(part.GetVertexAccessor("WEIGHTS_0").AsVector4Array(), StrongestTwo));
            mesh.SetTriangles(part.LogicalIndex, [.. part.GetTriangleIndices().SelectMany(t => (int[])[first + t.A, first + t.C, first + t.B])]);
        }

        mesh.Vertices = vertices.ToArray();
        mesh.Normals = normals.ToArray();
        mesh.Colors = colors.ToArray();
        mesh.Bones = bones.ToArray();
        return mesh;
    }

    /// <summary>Models wear the look of characters: banded light and an outline.</summary>
    private static Material MaterialOf(SharpGLTF.Schema2.Material? source, Dictionary<int, Material> known)
    {
        if (source == null)
            return Material.Default;
        // Parts with the same glTF material get the same object, so a change to it shows on all of
        // them.
        if (known.TryGetValue(source.LogicalIndex, out var made))
            return made;
        made = new(Shader.Toon) { Name = source.Name ?? "Model", Glows = true }; // so that a hit can flash
        made.Values.Emission = Color.Black;
        if (source.FindChannel("BaseColor") is { } color)
            made.Values.Color = ToDisplay(color.Color);
        // Roughness is the opposite of smoothness: 0.8 in the file becomes 0.2 here.
        if (source.FindChannel("MetallicRoughness") is { } surface)
        {
            made.Values.Metallic = Factor(surface, "MetallicFactor");
            made.Values.Smoothness = 1f - Factor(surface, "RoughnessFactor");
        }

        if (source.FindChannel("Emissive") is { } light && light.Color is var shine
            && MathF.Max(shine.X, MathF.Max(shine.Y, shine.Z)) > BlackestEmission)
            made.Values.Emission = ToDisplay(shine) * Factor(light, "EmissiveStrength");
        known.Add(source.LogicalIndex, made);
        return made;
    }

    /// <summary>
    /// A parameter that the channel lacks counts as 1, which leaves a multiplied colour unchanged.
    /// </summary>
    private static float Factor(MaterialChannel channel, string name)
    {
        foreach (var parameter in channel.Parameters)
            if (parameter.Name == name)
                return Convert.ToSingle(parameter.Value);
        return 1f;
    }

    /// <summary>
    /// Samples the curves at even steps, so that playing needs no glTF curves. The count includes
    /// the sockets, but the loop covers only the file's nodes, so the tracks of sockets stay null.
    /// </summary>
    private static AnimationClip ClipOf(Animation source, List<Node> nodes, int count, Dictionary<string, ClipEvent[]>? events)
    {
        var length = source.Duration;
        // There is one sample more than there are steps, so both ends are hit exactly: 15 steps
        // give 16 samples, the last at the full length. A clip of no length still gets two, both
        // at time 0, which keeps the division by frames - 1 valid.
        var frames = Math.Max((int)MathF.Ceiling(length * AnimationClip.FrameRate), 1) + 1;
        var tracks = new NodeTrack?[count];
        for (var i = 0; i < nodes.Count; i++)
        {
            var places = source.FindTranslationChannel(nodes[i])?.GetTranslationSampler().CreateCurveSampler(isolateMemory: true);
            var turns = source.FindRotationChannel(nodes[i])?.GetRotationSampler().CreateCurveSampler(isolateMemory: true);
            var sizes = source.FindScaleChannel(nodes[i])?.GetScaleSampler().CreateCurveSampler(isolateMemory: true);
            // A node that the clip leaves alone keeps a null track. Within a track, a missing
            // channel is null as well.
            if (places == null && turns == null && sizes == null)
                continue;
            tracks[i] = new(
                places == null ? null : Sampled(time => Mirror(places.GetPoint(time))),
                turns == null ? null : Sampled(time => Mirror(turns.GetPoint(time))),
                sizes == null ? null : Sampled(sizes.GetPoint));
        }

        return new(source.Name, length, tracks) { Events = events?.GetValueOrDefault(source.Name) ?? [] };

        T[] Sampled<T>(Func<float, T> at) => [.. Enumerable.Range(0, frames).Select(frame => at(length * frame / (frames - 1)))];
    }

    /// <summary>
    /// Reduces four joint weights to the two largest. Weights 0.1, 0.6, 0.3, 0 start with joint 1
    /// ahead of joint 0, then joint 2 replaces joint 0 as second. The stored weight is the first
    /// one's share of the pair, 0.6 / 0.9 = 0.67. Joint numbers have to fit in a byte.
    /// </summary>
    private static BoneWeight StrongestTwo(Vector4 joints, Vector4 weights)
    {
        int first = 0, second = 1;
        if (weights[second] > weights[first])
            (first, second) = (second, first);
        for (var i = 2; i < 4; i++)
        {
            if (weights[i] > weights[first])
                (first, second) = (i, first);
            else if (weights[i] > weights[second])
                second = i;
        }

        // The lower limit avoids dividing zero by zero when a vertex has no weights.
        return new((byte)joints[first], (byte)joints[second], weights[first] / MathF.Max(weights[first] + weights[second], 0.0001f));
    }

    private static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

    /// <summary>
    /// A mirror in x keeps turns about x and reverses those about y and z: 90 degrees about y
    /// becomes -90.
    /// </summary>
    private static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    /// <summary>
    /// The mirror is its own inverse: the first takes a point back to glTF's space, the matrix acts
    /// there, and the second returns the result to the game's.
    /// </summary>
    private static Matrix4x4 Mirror(Matrix4x4 m)
    {
        var mirror = Matrix4x4.CreateScale(-1f, 1f, 1f);
        return mirror * m * mirror;
    }

    /// <summary>glTF colours are linear, the game's are sRGB.</summary>
    private static Color ToDisplay(Vector4 linear) => new(ToDisplay(linear.X), ToDisplay(linear.Y), ToDisplay(linear.Z), linear.W);

    /// <summary>
    /// The sRGB curve: a straight line near black, a power above it. Linear 0.5 becomes about
    /// 0.735.
    /// </summary>
    private static float ToDisplay(float linear)
        => linear <= 0.0031308f ? linear * 12.92f : 1f + 1.055f * (MathF.Pow(linear, 1f / 2.4f) - 1f); // white stays exactly white
}
