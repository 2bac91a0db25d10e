namespace Pellwicks.Tovrin.World;

/// <summary>Scenery that fades while it hides something important from the camera.</summary>
public sealed class CameraOccluder : Component
{
    private const float FadedVisibility = 0.2f;
    private const float HiddenBelow = 0.55f; // for materials that cannot fade
    private const double RequestSeconds = 0.09;
    private const float LowestTop = 1.05f; // what ends lower hides nobody
    private const float LowestHeight = 0.32f; // what is flatter hides nobody either ...
    private const float Overhead = 2f; // ... unless it begins above this, as the top of a pillar does

    private static readonly PerApp<List<CameraOccluder>> Active = new();

    private Renderer? targetRenderer;
    private double requestedUntil;
    private bool supportsFade;
    private bool disabledByOcclusion;
    private bool originallyEnabled;

    /// <summary>Every occluder that may be asked to fade.</summary>
    public static List<CameraOccluder> ActiveOccluders => Active.Value;

    public Bounds Bounds => targetRenderer.Exists() ? targetRenderer.Bounds : default;
    public bool CanOcclude => targetRenderer.Exists() && originallyEnabled && Owner.IsActive;

    /// <summary>1 while the piece is shown whole.</summary>
    public float CurrentVisibility { get; private set; } = 1f;

    public bool IsFading => Clock.UnscaledTime < requestedUntil;

    /// <summary>Makes scenery fade. Low and flat pieces hide nobody and get none.</summary>
    public static CameraOccluder? TryAttach(Renderer? renderer)
    {
        if (!renderer.Exists() || renderer is TrailRenderer or ParticleRenderer)
            return null;
        if (renderer.Get<CameraOccluder>() is { } known)
            return known;
        var bounds = renderer.Bounds;
        if (bounds.Max.Y < LowestTop || (bounds.Size.Y < LowestHeight && bounds.Min.Y < Overhead))
            return null;
        return renderer.Add<CameraOccluder>();
    }

    /// <summary>Makes everything below an object fade.</summary>
    public static void RegisterHierarchy(SceneObject? root)
    {
        if (!root.Exists())
            return;
        var renderers = new List<Renderer>();
        root.GetInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            TryAttach(renderer);
    }

    /// <summary>Keeps the piece faded for a moment; ask again every frame.</summary>
    public void RequestFade()
    {
        if (!supportsFade)
            RefreshMaterialSupport(); // the material may have been set later
        requestedUntil = Clock.UnscaledTime + RequestSeconds;
    }

    public void Restore()
    {
        if (!targetRenderer.Exists())
            return;
        CurrentVisibility = 1f;
        Show();
    }

    protected override void Created()
    {
        targetRenderer = Get<Renderer>();
        originallyEnabled = targetRenderer is { Enabled: true };
        RefreshMaterialSupport();
    }

    protected override void TurnedOn() => Active.Value.Add(this);

    protected override void Step(float dt)
    {
        if ((CurrentVisibility == 1f && !IsFading) || !targetRenderer.Exists())
            return;
        var wanted = IsFading ? FadedVisibility : 1f;
        var speed = wanted < CurrentVisibility ? 5.5f : 3.8f;
        CurrentVisibility = AccessibilitySettings.MotionLevel == MotionFeedbackLevel.Off
            ? wanted
            : Maths.MoveTowards(CurrentVisibility, wanted, speed * Clock.UnscaledDelta);
        Show();
    }

    protected override void TurnedOff()
    {
        Active.Value.Remove(this);
        Restore();
    }

    private void Show()
    {
        if (supportsFade)
            targetRenderer!.Overrides.OcclusionFade = CurrentVisibility;

        var isHidden = !supportsFade && originallyEnabled && CurrentVisibility < HiddenBelow;
        if (isHidden || disabledByOcclusion)
            targetRenderer!.Enabled = originallyEnabled && !isHidden;
        disabledByOcclusion = isHidden;
    }

    private void RefreshMaterialSupport()
    {
        supportsFade = targetRenderer.Exists();
        if (!supportsFade)
            return;
        foreach (var material in targetRenderer!.SharedMaterials)
            supportsFade &= material != null && material.Has(MaterialProperty.OcclusionFade);
    }
}
