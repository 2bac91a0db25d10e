namespace Tarnu.Engine;

// Which bodies can be drawn together, and with which program.
internal sealed unsafe partial class MeshPass
{
    // These cover no pixel.
    private static readonly Mesh Speck = new("Speck", [default, default, default], [0, 1, 2]);
    private static readonly Mesh BendingSpeck = new("Speck", [default, default, default], [0, 1, 2]) { Bones = new BoneWeight[3] };

    private enum Stage { Body, Outline, Shadow }

    /// <summary>What a shader variant is compiled with. Its source sees the names in capitals, as defines.</summary>
    [Flags]
    private enum Features { None = 0, Dithers = 1, Lamps = 2, Blends = 4, Bends = 8 }

    private readonly List<Shader> shaders = [];
    private readonly Queue<(Stage Stage, Shader Shader, int Surface, Features Features)> coldSolid = [], coldBlending = [];
    private int look = -1;
    private int warmLook = -1; // whose programs wait in the two queues, or have gone through them

    /// <summary>Chooses the shaders' variants: 0, 1 or 2.</summary>
    public void SetLook(int value)
    {
        if (look == value)
            return;
        look = value;
        solid.Forget();
        outlines.Forget();
        shadows.Forget();
        transparent.Forget();
        Prepare(value);
    }

    /// <summary>Makes the programs of a look ready, one in each frame. True when they all are.</summary>
    public bool Prepare(int value)
    {
        if (warmLook != value)
        {
            warmLook = value;
            ListColdPrograms();
        }

        return coldSolid.Count + coldBlending.Count == 0;
    }

    /// <summary>Finds the group of all that can be drawn by the same call.</summary>
    /// <param name="features">Dithering and lamps, where needed. The others follow from the mesh and the list.</param>
    private int Place(DrawList list, Stage stage, GpuMesh shape, int slot, bool isMirrored, Material material,
        int surface = 0, Features features = Features.None)
    {
        var key = (ulong)(uint)shape.Index | (ulong)slot << 20 | (ulong)IndexOf(material.Shader) << 26
            | (ulong)surface << 59 | (isMirrored ? 1ul << 61 : 0) | (ulong)features << 62;
        var place = list.Place(key, shape, out var isNew);
        if (!isNew)
            return place;

        ref var group = ref list[place];
        group.Slot = slot;
        group.IsMirrored = isMirrored;
        group.IsWelded = stage != Stage.Body;
        features |= (list == transparent ? Features.Blends : 0) | (shape.BoneBuffer == 0 ? 0 : Features.Bends);
        group.Program = ProgramOf(look, stage, material.Shader, surface, features);
        return place;
    }

    private ShaderProgram ProgramOf(int variant, Stage stage, Shader shader, int surface, Features features)
    {
        if (stage == Stage.Shadow)
            return graphics.Shaders.Get("Shadow.vert", "Shadow.frag", features.HasFlag(Features.Bends) ? "BENDS" : "");
        var defines = $"LOOK={variant} SURFACE={surface} {features.ToString().Replace(",", "").ToUpperInvariant()} {shader.Defines}".TrimEnd();
        return stage == Stage.Outline
            ? graphics.Shaders.Get("Outline.vert", "Outline.frag", defines)
            : graphics.Shaders.Get("Body.vert", shader.Program + ".frag", defines);
    }

    /// <summary>
    /// Draws nothing with a program that the game will need soon. A driver finishes its work on a program only when it first draws
    /// with it, and that stalls the frame: better one by one while the game begins than in the middle of a fight.
    /// </summary>
    public void WarmUp(bool blends)
    {
        var waiting = blends ? coldBlending : coldSolid;
        if (graphics.App.Clock.Frame <= 1 || !waiting.TryDequeue(out var next)) // the first picture does not wait for it
            return;
        var bound = (ShaderProgram?)null;
        var speck = new DrawGroup
        {
            Mesh = meshes.Get(next.Features.HasFlag(Features.Bends) ? BendingSpeck : Speck),
            Program = ProgramOf(warmLook, next.Stage, next.Shader, next.Surface, next.Features),
        };
        Draw(ref speck, 0, 1, ref bound);
    }

    private void ListColdPrograms()
    {
        coldSolid.Clear();
        coldBlending.Clear();
        ReadOnlySpan<Features> lighting = warmLook == 0 ? [Features.None, Features.Lamps] : [Features.Lamps];
        foreach (var fading in (ReadOnlySpan<Features>)[Features.None, Features.Dithers])
        {
            foreach (var lamps in lighting)
            {
                for (var surface = 0; surface < 4; surface++)
                    coldSolid.Enqueue((Stage.Body, Shader.Tint, surface, fading | lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Toon, 0, fading | lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Toon, 0, fading | lamps | Features.Bends));
                if (fading != Features.None)
                    continue;
                coldSolid.Enqueue((Stage.Body, Shader.Unlit, 0, lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Masonry, Shader.Masonry.FixedSurface, lamps));
            }

            coldSolid.Enqueue((Stage.Outline, Shader.Toon, 0, fading));
            coldSolid.Enqueue((Stage.Outline, Shader.Toon, 0, fading | Features.Bends));
        }

        coldSolid.Enqueue((Stage.Outline, Shader.Unlit, 0, Features.None));
        coldSolid.Enqueue((Stage.Shadow, Shader.Toon, 0, Features.Bends));

        foreach (var shader in (ReadOnlySpan<Shader>)[Shader.ContactShadow, Shader.Telegraph, Shader.Tint])
            foreach (var lamps in lighting)
                coldBlending.Enqueue((Stage.Body, shader, 0, Features.Blends | lamps));
    }

    private int IndexOf(Shader shader)
    {
        if (shader.Index < shaders.Count && shaders[shader.Index] == shader)
            return shader.Index;
        shader.Index = shaders.Count;
        shaders.Add(shader);
        return shader.Index;
    }
}
