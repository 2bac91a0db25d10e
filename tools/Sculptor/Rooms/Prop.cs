namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>Painted forms that are drawn as one. A room may set the same prop up many times, which costs one draw call.</summary>
public sealed class Prop(string name)
{
    public Sculpture.Skin Skin { get; } = new(name, null);

    /// <summary>Set up with this one, each as a piece of its own, turned by some degrees.</summary>
    public List<(Prop Prop, float Yaw)> Parts { get; } = [];

    /// <summary>A colour that gives light. The stone's shader reads that from the missing alpha.</summary>
    /// <param name="strength">0 to 1; from about 0.6 on it blooms.</param>
    public static Color Glowing(Color color, float strength) => color.WithAlpha(1f - strength);

    /// <summary>
    /// Begins a part. Scenery fades when its box hides somebody, and a box around all of a wide or crooked prop is mostly empty.
    /// </summary>
    public Prop AddPart(string name)
    {
        var part = new Prop(name);
        Parts.Add((part, 0f));
        return part;
    }

    public Prop Add(Mesh form, Color color) => Add(form, _ => color);

    /// <summary>Adds a form whose colour changes from its foot to its top.</summary>
    public Prop Add(Mesh form, Color foot, Color top)
        => Add(form, place => Color.Lerp(foot, top, Maths.InverseLerp(form.Bounds.Min.Y, form.Bounds.Max.Y, place.Y)));

    /// <summary>Adds a form on both sides of x = 0.</summary>
    public Prop AddPair(Mesh form, Color color) => Add(form, color).Add(Forms.Mirrored(form), color);

    public Prop Add(Mesh form, Func<Vector3, Color> paint)
    {
        var known = new Dictionary<(Vector3, Vector3), int>();
        foreach (var corner in form.Triangles)
        {
            var (place, normal) = (form.Vertices[corner], form.Normals[corner]);
            var key = (place, Vector3.Round(normal * 50f));
            if (known.TryAdd(key, Skin.Places.Count))
            {
                Skin.Places.Add(place);
                Skin.Normals.Add(normal == Vector3.Zero ? Vectors.Up : normal);
                Skin.Colors.Add(paint(place));
            }

            Skin.Triangles.Add(known[key]);
        }

        return this;
    }
}
