namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>
/// A self-test, or one phase of it: steps that use the screens as their buttons do. After each wait it goes on at the end of the frame.
/// </summary>
internal abstract class SelfTestScript(TovrinRuntimeUi ui)
{
    /// <summary>A bit for each of the three roles, or cosmetics.</summary>
    protected const int AllThree = 0b111;

    protected const float PoseSeconds = 0.08f;

    /// <summary>A skipped launch presentation must be over by then.</summary>
    protected const float SkipSeconds = 0.28f;

    private const float ZoomStep = 0.32f;

    protected TovrinRuntimeUi Ui => ui;
    protected App App => ui.App;
    protected TovrinGame Game => ui.Game;
    protected CharacterShowcase Showcase => ui.Showcase;
    protected ShowcaseLaunch Launch => ui.ShowcaseLaunch;
    protected HeroPreviewStage Stage => ui.HeroPreviewStage;

    public abstract IEnumerable<Wait> Steps();

    protected static int Bit(HeroRoleId role) => 1 << (int)role;

    protected static int Bit(PellwickCosmeticId cosmetic) => 1 << (int)cosmetic;

    /// <summary>The first component of its kind on or below the showcase's widget of this name.</summary>
    protected T Widget<T>(string name) where T : Component
        => Showcase.Root.Owner.Find(name)?.GetInChildren<T>(includeInactive: true)
            ?? throw new InvalidOperationException($"The showcase has no {typeof(T).Name} \"{name}\".");

    /// <summary>Metres that the camera travels from a far zoom to a near one. Resets the view afterwards.</summary>
    protected float MeasureZoomRange()
    {
        Stage.ZoomShowcase(-ZoomStep);
        var far = Stage.ShowcaseCameraDistance;
        Stage.ZoomShowcase(2f * ZoomStep);
        var near = Stage.ShowcaseCameraDistance;
        Stage.ResetShowcaseView();
        return far - near;
    }

    /// <summary>Writes a file. False when there was nothing to write, or the disk refused it.</summary>
    protected bool TryWrite(Func<bool> write)
    {
        try
        {
            return write();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Log.Warning($"The picture cannot be written: {fault.Message}");
            return false;
        }
    }

    /// <summary>Saves the whole screen once this frame is drawn. Without a window nothing happens.</summary>
    protected void SaveScreen(string path, Action? saved = null) => App.Graphics.TakePicture(picture => TryWrite(() =>
    {
        picture.Save(path);
        saved?.Invoke();
        return true;
    }));
}
