namespace Pellwicks.Tovrin.World;

/// <summary>Places what temple and rooms are built from.</summary>
internal static class EnvironmentPieces
{
    public const float FlattestShadow = 0.05f; // thinner pieces lie in the floor, and a shadow would lift them off it

    private static readonly string[] Crystals = ["Crystal", "Shard", "Prism", "Spike"]; // last words of their names

    private static readonly string[] Beveled =
        ["Pillar", "Lintel", "Crown", "Rim Segment", "Relief", "Pier", "Step", "Dais", "Plinth", "Obelisk", "Throne", "Altar"];

    /// <summary>Adds a simple shape. Cubes called crystals are cut like some, and masonry has edges that catch the light.</summary>
    public static MeshRenderer AddShape(this SceneObject parent, Primitive shape, string name, Vector3 position, Vector3 scale, Vector3 euler)
    {
        var piece = parent.Scene.CreatePrimitive(shape, name, parent);
        piece.SetLocal(position, Rotations.Euler(euler), scale);
        var renderer = piece.Get<MeshRenderer>()!;
        renderer.CastsShadow = scale.Y > FlattestShadow;
        if (shape == Primitive.Cube && Array.Exists(Crystals, word => name.EndsWith(word, StringComparison.Ordinal)))
            renderer.Mesh = EnvironmentGeometryMeshes.Crystal;
        else if (shape == Primitive.Cube && Array.Exists(Beveled, word => name.Contains(word, StringComparison.Ordinal)))
            renderer.Mesh = EnvironmentGeometryMeshes.BeveledBox;
        return renderer;
    }

    /// <summary>Shows a piece as carved stone. It keeps its values, and of its glow a trace in the grooves.</summary>
    public static MeshRenderer Carve(this MeshRenderer piece, FloorCarving carving)
    {
        var plain = piece.Material;
        piece.Material = new(Shader.Masonry) { Values = plain.Values with { ShapeMode = (float)carving }, Glows = plain.Glows };
        return piece;
    }

    public static SceneObject AddGroup(this SceneObject parent, string name, Vector3 position = default, Vector3 euler = default)
    {
        var group = parent.Scene.Create(name, parent);
        group.SetLocal(position, Rotations.Euler(euler), Vector3.One);
        return group;
    }

    /// <summary>Lets something that glows light up the stones around it.</summary>
    public static void AddLamp(this SceneObject parent, Vector3 position, Color color, float intensity, float range)
    {
        var lamp = parent.Scene.Create<Light>("Glow", parent);
        lamp.Owner.LocalPosition = position;
        (lamp.Color, lamp.Intensity, lamp.Range, lamp.IsOrnament) = (color, intensity, range, true);
    }

    /// <inheritdoc cref="RiftTempleMotion.Configure"/>
    public static void Bob(this MeshRenderer piece, float amplitude, float speed, float spin)
        => piece.Add<RiftTempleMotion>().Configure(amplitude, speed, spin);

    /// <summary>How many renderers stand below an object, hidden ones included.</summary>
    public static int CountRenderers(SceneObject? root)
    {
        if (!root.Exists())
            return 0;
        var count = root.Get<Renderer>() == null ? 0 : 1;
        foreach (var child in root.Children)
            count += CountRenderers(child);
        return count;
    }
}
