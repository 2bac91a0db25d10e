namespace Pellwicks.Tovrin.HeroVisuals;

// Building the body. Places are those of the standing body, whatever joint carries the part; angles are degrees.
internal abstract partial class HeroFigure
{
    protected static readonly Color Porcelain = new(1f, 1f, 1f);

    /// <summary>Puts a part on a limb or a fold of cloth.</summary>
    internal static MeshRenderer Hang(SceneObject on, string name, Mesh mesh, Vector3 place, Vector3 size, Color color, Vector3 euler = default)
    {
        var part = on.Scene.Create(name, on);
        part.SetLocal(place, Rotations.Euler(euler), size);
        var renderer = part.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        RuntimeMaterials.ApplyCharacterTint(renderer, color);
        renderer.Material.Values.HighlightCompression = 0.8f; // a hero stays readable among many lamps
        return renderer;
    }

    /// <summary>A point around which parts turn.</summary>
    protected SceneObject Joint(string name, SceneObject parent, Vector3 place)
    {
        var joint = parent.Scene.Create(name, parent);
        joint.SetPlacement(Root.TransformPoint(place), Root.Rotation);
        return joint;
    }

    private FigureArm NewArm(string side, Vector3 shoulder, Vector3 restingHand)
        => new(Joint($"Arm {side}", Trunk, shoulder), side, restingHand - shoulder);

    protected MeshRenderer Add(SceneObject joint, string name, Mesh mesh, Vector3 place, Vector3 size, Color color, Vector3 euler = default)
    {
        var part = Hang(Root, name, mesh, place, size, color, euler);
        part.Owner.SetParent(joint, keepWorldPlacement: true);
        return part;
    }

    protected MeshRenderer Add(SceneObject joint, string name, Primitive shape, Vector3 place, Vector3 size, Color color, Vector3 euler = default)
        => Add(joint, name, Primitives.MeshOf(shape), place, size, color, euler);

    /// <summary>Adds clothes that carry their own colours.</summary>
    protected void Dress(SceneObject joint, string name, Mesh clothes) => Add(joint, name, clothes, Vector3.Zero, Vector3.One, Color.White);

    /// <summary>Lets a part shine in its own colour and keep its outline.</summary>
    protected static void Glow(MeshRenderer part, float intensity)
    {
        part.Material.Glows = true;
        part.Material.Values.Emission = part.Material.Values.Color * intensity;
    }

    /// <summary>Dresses arms and legs: sleeves with gloves, trousers with boots.</summary>
    protected void DressLimbs(Color sleeve, Color glove, Color boot, float size)
    {
        Vector3 wide = new(size, 1f, size), sleeves = new(1.1f * size, 1f, 1.1f * size), gloves = new(1.2f * size, 1f, 1.2f * size);
        foreach (var arm in (ReadOnlySpan<FigureArm>)[Left, Right])
        {
            Hang(arm.Shoulder, "Sleeve", HeroMeshes.Sleeve, Vector3.Zero, sleeves, sleeve);
            Hang(arm.Shoulder, "Glove", HeroMeshes.Glove, FigureArm.HandPoint, gloves, glove);
        }

        Hang(LeftLeg, "Leg", HeroMeshes.Leg, Vector3.Zero, wide, boot);
        Hang(RightLeg, "Leg", HeroMeshes.Leg, Vector3.Zero, wide, boot);
    }

    /// <summary>A strip of cloth that hangs from a joint and trails behind.</summary>
    /// <param name="size">Width and length.</param>
    protected void AddTail(SceneObject joint, string name, Vector3 place, Vector3 euler, int folds, Vector2 size, Color color)
    {
        var hook = Joint(name, joint, place);
        hook.LocalRotation = Rotations.Euler(euler);
        tails.Add(new(hook, name, folds, size, color));
    }
}
