/*
 * Sets up five columns, each with a cube, a sphere and a capsule of one name, and has
 * RuntimeMaterials colour them in three ways. Within a row of cubes or capsules colour and shape
 * are the same, so differences come from the names in Names.
 */
using Pellwicks.Tovrin.World;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>One colour on parts that differ only in their names, then as a glow, then as parts of an enemy.</summary>
public sealed class NamedLooksPage : Page
{
    private static readonly string[] Names = ["Crystal", "Shield", "Gate Pillar", "Cloak", "Part"];

    protected override void Created()
    {
        Look(new(0f, 6.6f, -7f), new(0f, 0.5f, 0.3f), 46f);
        Daylight();
        for (var i = 0; i < Names.Length; i++)
        {
            // Centres the columns on 0: x runs from -3.8 to 3.8 in steps of 1.9.
            var x = (i - (Names.Length - 1) * 0.5f) * 1.9f;
            var color = new Color(0.42f, 0.5f, 0.62f);
            RuntimeMaterials.ApplyTint(Part(Primitive.Cube, Names[i], new(x, 0.62f, 2.6f)), color);
            // Here the strength grows as well, from 0.4 to 2.4, so the spheres do not differ by
            // name alone.
            RuntimeMaterials.ApplyGlow(Part(Primitive.Sphere, Names[i], new(x, 0.62f, 0.6f)), new(0.25f, 0.85f, 1f), 0.4f + i * 0.5f);
            RuntimeMaterials.ApplyCharacterTint(Part(Primitive.Capsule, Names[i], new(x, 1.02f, -1.4f)), new(0.62f, 0.24f, 0.4f));

            // The quad is laid flat just above the floor, since two surfaces at the same height
            // would flicker.
            var shadow = Part(Primitive.Quad, "Contact Shadow", new(x, 0.012f, -1.4f));
            shadow.Rotation = Rotations.Euler(90, 0, 0);
            shadow.Owner.LocalScale = new(1.6f, 1.6f, 1f);
            RuntimeMaterials.ApplyContactShadow(shadow);
        }
    }

    private MeshRenderer Part(Primitive shape, string name, Vector3 at)
    {
        var part = Scene.CreatePrimitive(shape, name).Get<MeshRenderer>()!;
        part.Position = at;
        return part;
    }
}
