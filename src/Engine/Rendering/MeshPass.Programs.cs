namespace Tarnu.Engine;

// Which bodies can be drawn together, and with which program.
internal sealed unsafe partial class MeshPass
{
    // These cover no pixel.
    private static readonly Mesh Speck = new("Speck", [default, default, default], [0, 1, 2]);
    private static readonly Mesh BendingSpeck = new("Speck", [default, default, default], [0, 1, 2]) { Bones = new BoneWeight[3] };

    private enum Stage { Body, Outline, Shadow }

    /// <summary>What a program must be able to do. Its shaders see the names in capitals.</summary>
    [Flags]
    private enum Skills { None = 0, Dithers = 1, Lamps = 2, Picture = 4, Blends = 8, Bends = 16 }

    private readonly List<Shader> shaders = [];
    private readonly Queue<(Stage Stage, Shader Shader, int Surface, Skills Skills)> coldSolid = [], coldBlending = [];
    private int look = -1;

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
        ListColdPrograms();
    }

    /// <summary>Finds the group of all that can be drawn by the same call.</summary>
    /// <param name="skills">Fading pixels and lamps, where there are any. The rest shows by itself.</param>
    private int Place(DrawList list, Stage stage, GpuMesh shape, int slot, bool isMirrored, Material material, int surface = 0, Skills skills = Skills.None)
    {
        var texture = material.Texture == null ? 0 : textures.Get(material.Texture);
        var key = (ulong)(uint)shape.Index | (ulong)slot << 20 | (ulong)IndexOf(material.Shader) << 26
            | (ulong)texture << 34 | (ulong)surface << 59 | (isMirrored ? 1ul << 61 : 0) | (ulong)skills << 62;
        var place = list.Place(key, shape, out var isNew);
        if (!isNew)
            return place;

        ref var group = ref list[place];
        group.Slot = slot;
        group.IsMirrored = isMirrored;
        group.Texture = texture;
        skills |= (texture == 0 ? 0 : Skills.Picture) | (list == transparent ? Skills.Blends : 0) | (shape.BoneBuffer == 0 ? 0 : Skills.Bends);
        group.Program = ProgramOf(stage, material.Shader, surface, skills);
        return place;
    }

    private ShaderProgram ProgramOf(Stage stage, Shader shader, int surface, Skills skills)
    {
        if (stage == Stage.Shadow)
            return graphics.Shaders.Get("Shadow.vert", "Shadow.frag", skills.HasFlag(Skills.Bends) ? "BENDS" : "");
        var defines = $"LOOK={look} SURFACE={surface} {skills.ToString().Replace(",", "").ToUpperInvariant()} {shader.Defines}".TrimEnd();
        return stage == Stage.Outline ? graphics.Shaders.Get("Outline.vert", "Outline.frag", defines) : graphics.Shaders.Get("Body.vert", shader.Program + ".frag", defines);
    }

    /// <summary>
    /// Draws nothing with a program that the game will need soon. A driver finishes its work on a program only when it first draws
    /// with it, and that stops the picture for a moment: better one by one while the game begins than in the middle of a fight.
    /// </summary>
    public void WarmUp(bool blends)
    {
        var waiting = blends ? coldBlending : coldSolid;
        if (!waiting.TryDequeue(out var next))
            return;
        var bound = (ShaderProgram?)null;
        var speck = new DrawGroup
        {
            Mesh = meshes.Get(next.Skills.HasFlag(Skills.Bends) ? BendingSpeck : Speck),
            Program = ProgramOf(next.Stage, next.Shader, next.Surface, next.Skills),
        };
        Draw(ref speck, 0, 1, ref bound);
    }

    private void ListColdPrograms()
    {
        coldSolid.Clear();
        coldBlending.Clear();
        ReadOnlySpan<Skills> lighting = look == 0 ? [Skills.None, Skills.Lamps] : [Skills.Lamps];
        foreach (var fading in (ReadOnlySpan<Skills>)[Skills.None, Skills.Dithers])
        {
            foreach (var lamps in lighting)
            {
                for (var surface = 0; surface < 4; surface++)
                    coldSolid.Enqueue((Stage.Body, Shader.Tint, surface, fading | lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Toon, 0, fading | lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Toon, 0, fading | lamps | Skills.Bends));
                if (fading != Skills.None)
                    continue;
                coldSolid.Enqueue((Stage.Body, Shader.Unlit, 0, lamps));
                coldSolid.Enqueue((Stage.Body, Shader.Masonry, Shader.Masonry.FixedSurface, lamps));
            }

            coldSolid.Enqueue((Stage.Outline, Shader.Toon, 0, fading));
            coldSolid.Enqueue((Stage.Outline, Shader.Toon, 0, fading | Skills.Bends));
        }

        coldSolid.Enqueue((Stage.Outline, Shader.Unlit, 0, Skills.None));
        coldSolid.Enqueue((Stage.Shadow, Shader.Toon, 0, Skills.Bends));

        foreach (var shader in (ReadOnlySpan<Shader>)[Shader.ContactShadow, Shader.Telegraph, Shader.Tint])
            foreach (var lamps in lighting)
                coldBlending.Enqueue((Stage.Body, shader, 0, Skills.Blends | lamps));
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
