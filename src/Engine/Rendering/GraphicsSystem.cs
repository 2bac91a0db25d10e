using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>
/// Draws the scene of one running game. Without a window it only keeps its settings. The order of <see cref="DrawView"/> is the
/// order of the passes; only they call OpenGL.
/// </summary>
public sealed partial class GraphicsSystem : IDisposable
{
    private const GLEnum DedicatedKilobytes = (GLEnum)0x9047;

    private static readonly string[] SoftwareDrivers =
        ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render Driver", "GDI Generic"];

    private readonly App app;
    private readonly GL? gl;
    private readonly RenderView gameView = new();
    private readonly LightList lights = new();
    private readonly ViewBlock viewBlock = null!;
    private readonly HdrTarget target = null!;
    private readonly ShadowMap shadows = null!;
    private readonly SkyPass sky = null!;
    private readonly TransparentPass transparent = null!;
    private readonly PostPass post = null!;
    private readonly SceneTimer timer = null!;
    private readonly int mostSamples = 1;
    private readonly uint emptyArray;
    private FrameStatistics statistics;

    internal GraphicsSystem(App app)
    {
        this.app = app;
        if (app.Window == null)
            return;
        gl = GL.GetApi(GameWindow.FunctionOf);
        gl.GetInteger(GLEnum.MaxSamples, out mostSamples);
        LargestTexture = gl.GetInteger(GetPName.MaxTextureSize);
        DriverName = gl.GetStringS(StringName.Renderer) ?? "";
        IsSoftware = !app.Options.IsForPictures
            && Array.Exists(SoftwareDrivers, name => DriverName.Contains(name, StringComparison.OrdinalIgnoreCase));
        if (gl.IsExtensionPresent("GL_NVX_gpu_memory_info"))
            MemoryMegabytes = gl.GetInteger(DedicatedKilobytes) / 1024;
        emptyArray = gl.GenVertexArray();
        Shaders = new(gl, app.Assets);
        Meshes = new(this);
        viewBlock = new(gl);
        target = new(gl);
        shadows = new(gl);
        sky = new(this);
        transparent = new(this);
        post = new(this);
        timer = new(gl);
    }

    /// <summary>0 to 5. Three looks exist: 0 to 2, 3 to 4, and 5.</summary>
    public int QualityLevel { get; set => field = Math.Clamp(value, 0, 5); } = 5;

    /// <summary>Samples for each pixel: 1, 2, 4 or 8, as far as the driver goes.</summary>
    public int Samples { get; set => field = Math.Clamp(value, 1, 8); } = 4;

    /// <summary>The size of the drawn picture in parts of the window's.</summary>
    public float RenderScale { get; set => field = Math.Clamp(value, 0.1f, 2f); } = 1f;

    /// <summary>What the driver calls itself; "" without a window.</summary>
    public string DriverName { get; } = "";

    /// <summary>The graphics card's own memory; 0 where the driver doesn't say.</summary>
    public int MemoryMegabytes { get; }

    /// <summary>There is no graphics card: the processor draws every pixel, and speed counts for more than looks.</summary>
    public bool IsSoftware { get; }

    /// <summary>Measures <see cref="FrameStatistics.SceneMs"/>, where the driver can.</summary>
    public bool TimesScene { get; set; }

    public ref readonly FrameStatistics Statistics => ref statistics;

    /// <summary>How many shader programs have been compiled. Each new one stalls its frame.</summary>
    public int ProgramCount => Shaders?.Count ?? 0;

    /// <summary>The camera that shows the game, also in a game without a window: the first that runs and has no other target.</summary>
    public Camera? GameCamera
    {
        get
        {
            foreach (var component in app.Scene.Family<Camera>())
                if (component.IsOn && component is Camera { Target: null } camera)
                    return camera;
            return null;
        }
    }

    /// <summary>OpenGL's functions, for passes alone. Passes exist only in a game with a window.</summary>
    internal GL Gl => gl!;

    internal App App => app;
    internal ShaderLibrary Shaders { get; } = null!;
    internal MeshPass Meshes { get; } = null!;

    /// <summary>0, 1 or 2: shaders are compiled anew for each, with LOOK defined as this.</summary>
    internal int Look => LookOf(QualityLevel);

    /// <summary>Begins to read the picture of a sky that will soon be seen.</summary>
    public void PrepareSky(Material material) => sky?.Prepare(material.Shader.Name);

    /// <summary>Makes a level's shaders ready, one in each frame: a change to it then freezes no picture. True when they all are.</summary>
    public bool Prepare(int qualityLevel) => gl == null || Meshes.Prepare(LookOf(qualityLevel));

    internal void Draw()
    {
        if (gl == null)
            return;
        var start = Stopwatch.GetTimestamp();
        statistics = new() { SceneMs = timer.Read() };
        ResetState();
        Meshes.SetLook(Look);
        DrawStages();
        if (GameCamera is { } camera)
        {
            gameView.Set(camera, Scaled(app.Screen.Width), Scaled(app.Screen.Height));
            DrawView(gameView, target, Samples, 0, app.Screen.Width, app.Screen.Height);
        }
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
            gl.ClearColor(0f, 0f, 0f, 1f);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }

        statistics.FrameMs = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public void Dispose() => gl?.Dispose();

    private static int LookOf(int qualityLevel) => qualityLevel <= 2 ? 0 : qualityLevel <= 4 ? 1 : 2;

    private int Scaled(int pixels) => Math.Max((int)MathF.Round(pixels * RenderScale), 1);

    /// <summary>Draws one triangle that covers the picture. The vertex shader is Fullscreen.vert.</summary>
    internal void DrawFullscreen()
    {
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Count(triangles: 1);
    }

    /// <summary>Every pass reports its drawing calls here.</summary>
    internal void Count(int triangles)
    {
        statistics.DrawCalls++;
        statistics.Triangles += triangles;
    }

    private void DrawView(RenderView view, HdrTarget hdr, int samples, uint framebuffer, int width, int height)
    {
        var start = Stopwatch.GetTimestamp();
        lights.Gather(app.Scene, view, ornaments: Look > 0);
        var sun = view.IsStage ? null : lights.Sun;
        if (sun != null)
            shadows.Aim(sun, view, Look == 0 ? 1024 : 2048, mayBeLate: IsSoftware);
        Meshes.Gather(view, sun == null ? null : shadows.View, lights);
        statistics.PrepareMs += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        statistics.Records += Meshes.RecordCount;

        viewBlock.Write(view, app.Scene.Look, lights, shadows, app.Clock.Time);
        Meshes.Upload();
        var isTimed = TimesScene && !view.IsStage;
        if (isTimed)
            timer.Begin();
        if (sun != null && !shadows.AreLate)
            DrawShadows();

        hdr.Prepare(view.Width, view.Height, Math.Min(samples, mostSamples));
        DrawSolid(view, hdr);
        SetState(depthTest: true, depthWrites: false, blends: false, culls: false);
        sky.Draw(view);
        SetState(depthTest: true, depthWrites: false, blends: true, culls: false);
        Meshes.BindRecords();
        if (!view.IsStage)
            Meshes.WarmUp(blends: true);
        transparent.Draw(view);
        if (sun != null && shadows.AreLate)
            DrawShadows();

        hdr.Resolve();
        if (isTimed)
            timer.End();
        SetState(depthTest: false, depthWrites: false, blends: false, culls: false);
        post.Draw(view, hdr.Texture, framebuffer, width, height);
    }

    private void DrawShadows()
    {
        SetState(depthTest: true, depthWrites: true, blends: false, culls: true);
        shadows.Bind();
        Gl.Enable(EnableCap.PolygonOffsetFill);
        Gl.PolygonOffset(2f, 2f); // so that no surface throws shadows on itself
        Meshes.DrawShadows();
        Gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private void DrawSolid(RenderView view, HdrTarget hdr)
    {
        SetState(depthTest: true, depthWrites: true, blends: false, culls: true);
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, hdr.Framebuffer);
        Gl.Viewport(0, 0, (uint)view.Width, (uint)view.Height);
        var background = view.BackgroundColor.ToLinear();
        Gl.ClearColor(background.R, background.G, background.B, 1f);
        Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        shadows.BindTexture();
        Meshes.DrawSolid();
        if (!view.IsStage) // its samples may differ from the game's, and a program is made ready for one number of them
            Meshes.WarmUp(blends: false);
        if (IsSoftware)
            Gl.Flush(); // its threads fill the bodies' pixels while this one goes through the outlines' vertices
        Gl.CullFace(TriangleFace.Front);
        Meshes.DrawOutlines();
        Gl.CullFace(TriangleFace.Back);
    }

    /// <summary>The interface draws with a library that leaves its own settings behind, so every frame starts by resetting these.</summary>
    private void ResetState()
    {
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.StencilTest);
        Gl.Disable(EnableCap.FramebufferSrgb);
        Gl.Enable(EnableCap.Multisample);
        Gl.ColorMask(true, true, true, true);
        Gl.DepthFunc(DepthFunction.Lequal);
        Gl.DepthRange(0d, 1d);
        Gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        Gl.CullFace(TriangleFace.Back);
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        for (var unit = 0u; unit < 4; unit++)
            Gl.BindSampler(unit, 0);
    }

    /// <summary>Blending takes colours that are multiplied by their alpha already: light alone has an alpha of 0.</summary>
    private void SetState(bool depthTest, bool depthWrites, bool blends, bool culls)
    {
        Switch(EnableCap.DepthTest, depthTest);
        Gl.DepthMask(depthWrites);
        Switch(EnableCap.Blend, blends);
        Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        Switch(EnableCap.CullFace, culls);

        void Switch(EnableCap what, bool on)
        {
            if (on)
                Gl.Enable(what);
            else
                Gl.Disable(what);
        }
    }
}
