using System.Text;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>A linked program. Its uniforms are found by name once, and kept by whoever sets them.</summary>
internal sealed class ShaderProgram(GL gl, uint handle)
{
    public uint Handle => handle;

    public int Uniform(string name) => gl.GetUniformLocation(handle, name);
}

/// <summary>
/// Compiles the programs of assets/Shaders on first use. A line <c>#include "Name.glsl"</c> brings in another file.
/// Whatever program names these gets them without further ado: the uniform block View, and the samplers records, shadows,
/// picture, bones.
/// </summary>
internal sealed class ShaderLibrary(GL gl, Assets assets)
{
    public const int RecordUnit = 0, ShadowUnit = 1, PictureUnit = 2, BoneUnit = 3;
    public const uint ViewBlock = 0;

    private readonly Dictionary<(string Vertex, string Fragment, string Defines), ShaderProgram> programs = [];

    public int Count => programs.Count;

    /// <param name="vertex">A file such as "Body.vert".</param>
    /// <param name="fragment">A file such as "Tint.frag".</param>
    /// <param name="defines">Names to define, separated by spaces: "DITHERS LOOK=2".</param>
    public ShaderProgram Get(string vertex, string fragment, string defines = "")
    {
        if (programs.TryGetValue((vertex, fragment, defines), out var known))
            return known;

        var handle = gl.CreateProgram();
        Span<uint> stages = [Compile(ShaderType.VertexShader, vertex, defines), Compile(ShaderType.FragmentShader, fragment, defines)];
        foreach (var stage in stages)
            gl.AttachShader(handle, stage);
        gl.LinkProgram(handle);
        if (gl.GetProgram(handle, ProgramPropertyARB.LinkStatus) == 0)
            throw new NoWindowException(
                $"The graphics driver cannot link {vertex} and {fragment} ({defines}) as OpenGL 3.3 asks: {gl.GetProgramInfoLog(handle)}");
        foreach (var stage in stages)
        {
            gl.DetachShader(handle, stage);
            gl.DeleteShader(stage);
        }

        gl.UseProgram(handle);
        foreach (var (name, unit) in (ReadOnlySpan<(string, int)>)
            [("records", RecordUnit), ("shadows", ShadowUnit), ("picture", PictureUnit), ("bones", BoneUnit)])
            if (gl.GetUniformLocation(handle, name) is >= 0 and var place)
                gl.Uniform1(place, unit);
        if (gl.GetUniformBlockIndex(handle, "View") is not uint.MaxValue and var block)
            gl.UniformBlockBinding(handle, block, ViewBlock);
        return programs[(vertex, fragment, defines)] = new(gl, handle);
    }

    private uint Compile(ShaderType type, string file, string defines)
    {
        var source = new StringBuilder("#version 330 core\n");
        foreach (var define in defines.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            source.Append("#define ").Append(define.Replace('=', ' ')).Append('\n');
        Append(source, file);

        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source.ToString());
        gl.CompileShader(shader);
        return gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0
            ? shader
            : throw new NoWindowException($"The graphics driver cannot compile {file} ({defines}): {gl.GetShaderInfoLog(shader)}");
    }

    private void Append(StringBuilder source, string file)
    {
        const string Include = "#include \"";
        var text = assets.Text("Shaders/" + file)
            ?? throw new NoWindowException($"The game's file Shaders/{file} is missing. Please install the game again.");
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            if (line.StartsWith(Include))
                Append(source, line[Include.Length..].TrimEnd().TrimEnd('"').ToString());
            else
                source.Append(line).Append('\n');
        }
    }
}
