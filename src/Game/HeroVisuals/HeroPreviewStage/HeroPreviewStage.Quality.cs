namespace Pellwicks.Tovrin.HeroVisuals;

// The pictures have as many pixels as the screen shows of them.
public sealed partial class HeroPreviewStage
{
    /// <summary>Phones, and machines without a graphics card.</summary>
    private bool SavesPixels => App.IsMobile || App.Graphics.IsSoftware;

    private RenderTexture CreateTexture(string name, Vector2 pixels, bool isLarge)
    {
        var (width, height) = PreviewRenderQuality.Size(pixels, isLarge, SavesPixels, App.Graphics.LargestTexture);
        return new(name, width, height, PreviewRenderQuality.SupportedSamples(App.Graphics, SavesPixels));
    }

    private void RefreshPreviewQuality()
    {
        if (SavesPixels)
            return;
        foreach (var slot in slots)
            ResizePreview(slot.Camera, slot.Target, slot.IsShowcase, slot.ResizeGate);
        if (lineup != null)
            ResizePreview(lineup.Camera, lineup.Target, isLarge: true, lineup.ResizeGate);
    }

    private void ResizePreview(Camera camera, UiImage target, bool isLarge, PreviewResizeGate gate)
    {
        if (!camera.Owner.IsActive)
        {
            gate.CancelPending();
            return;
        }

        var old = camera.Target!;
        var pixels = target.Rect.ScreenRect.Size;
        var desired = PreviewRenderQuality.Size(pixels, isLarge, mobile: false, App.Graphics.LargestTexture);
        if (!gate.ShouldResize((old.Width, old.Height), desired, Clock.UnscaledTime))
            return;
        var texture = CreateTexture(old.Name, pixels, isLarge);
        if (!App.Graphics.Prepare(texture))
        {
            texture.Dispose();
            gate.AllocationFailed(Clock.UnscaledTime);
            App.Log.Warning("Preview allocation failed; retained the current image. Retrying no sooner than 10 seconds.");
            return;
        }

        target.Texture = camera.Target = texture;
        old.Dispose();
    }
}
