using Silk.NET.OpenGL;

namespace Tarnu.Engine;

// Cameras that draw into pictures of the interface.
public sealed partial class GraphicsSystem
{
    private readonly List<StageTarget> stages = [];
    private readonly RenderView stageView = new();

    /// <summary>Pixels along the longest edge that a <see cref="RenderTexture"/> may have here.</summary>
    public int LargestTexture { get; } = 8192;

    /// <summary>The wanted number of samples, or the most that the driver offers.</summary>
    public int SupportedSamples(int wanted) => gl == null ? wanted : Math.Min(wanted, mostSamples);

    /// <summary>
    /// Allocates a picture now, and lets it be drawn in this very frame, before any image shows it. False when the machine
    /// has too little.
    /// </summary>
    public bool Prepare(RenderTexture texture)
    {
        texture.LastShown = app.Clock.Frame;
        if (gl == null)
            return true;
        gl.GetError(); // clears an earlier error
        var target = new StageTarget(gl, texture);
        target.Hdr.Prepare(texture.Width, texture.Height, texture.Samples);
        if (gl.GetError() == GLEnum.OutOfMemory)
        {
            target.Dispose();
            return false;
        }

        stages.Add(texture.Target = target);
        return true;
    }

    /// <summary>Draws a camera's picture at once, whether anything shows it or not, and reads it. Null without a window.</summary>
    public Picture? Photograph(Camera camera)
    {
        if (gl == null || camera.Target is not { IsDisposed: false } texture)
            return null;
        ResetState();
        Meshes.SetLook(Look);
        DrawStage(camera, texture);
        return Read(texture.Target!.Framebuffer, texture.Width, texture.Height);
    }

    /// <summary>
    /// Draws the picture of an image that has just appeared, while the interface is being drawn already. Without it the image
    /// would begin with an old picture or none.
    /// </summary>
    internal void DrawStage(RenderTexture texture)
    {
        if (app.Clock.Frame <= 1)
            return; // the game's very first picture does not wait for it
        ResetState();
        foreach (var component in app.Scene.Family<Camera>())
            if (component.IsOn && component is Camera camera && camera.Target == texture)
                DrawStage(camera, texture);
    }

    private void DrawStages()
    {
        for (var i = stages.Count - 1; i >= 0; i--)
        {
            if (!stages[i].Texture.IsDisposed)
                continue;
            stages[i].Dispose();
            stages.RemoveAt(i);
        }

        foreach (var component in app.Scene.Family<Camera>())
            if (component.IsOn && component is Camera { Target: { IsDisposed: false } texture } camera && texture.LastShown >= app.Clock.Frame - 1)
                DrawStage(camera, texture);
    }

    private void DrawStage(Camera camera, RenderTexture texture)
    {
        if (texture.Target == null)
            stages.Add(texture.Target = new(Gl, texture));
        stageView.Set(camera, texture.Width, texture.Height);
        DrawView(stageView, texture.Target.Hdr, texture.Samples, texture.Target.Framebuffer, texture.Width, texture.Height);
    }
}
