namespace Pellwicks.Tovrin.HeroVisuals;

// The chosen hero sets off: a last pose in the middle of a rift, framed so that the game's camera can take over.
public sealed partial class HeroPreviewStage
{
    private const float LaunchZoom = 0.62f;
    private const float LaunchHeroHeight = 0.54f; // of the picture
    private const float LaunchMargin = 0.035f;

    private ShowcaseLaunchEffect? launchEffect;

    public HeroRoleId ShowcaseLaunchRole { get; private set; }
    public PellwickCosmeticId ShowcaseLaunchCosmetic { get; private set; }
    public int ShowcaseLaunchPoses { get; private set; }
    public int ShowcaseLaunchEffectsPlayed { get; private set; }
    public int ShowcaseLaunchEffectsEnded { get; private set; }
    public int ShowcaseLaunchEffectRoleMask { get; private set; }
    public int ShowcaseLaunchPrewarmCount { get; private set; }
    public int ShowcaseLaunchPeakParts { get; private set; }

    /// <summary>One bit for each shape of screen in which the launch fits: 16:9, then 20:9.</summary>
    public int ShowcaseLaunchAspectMask { get; private set; }

    public bool ShowcaseLaunchFramingReady { get; private set; }
    public string ShowcaseLaunchFramingDiagnostic { get; private set; } = "unavailable";

    /// <summary>The launched hero's height in the picture, 0 to 1. The introduction of the run goes on from there.</summary>
    public float ShowcaseLaunchHeroHeight { get; private set; }

    public Vector2 ShowcaseLaunchHeroCenter { get; private set; } = new(0.5f);
    public bool ShowcaseLaunchEffectActive => launchEffect is { IsActive: true };
    public bool ShowcaseLaunchEffectReady => launchEffect != null;

    private PictureBounds LaunchBounds
    {
        get
        {
            var seen = new PictureBounds(showcase!.Camera);
            seen.Add(showcase.Pedestal);
            foreach (var part in launchEffect!.Parts)
                seen.Add(part);
            seen.Add(showcase.Visual, framed);
            return seen;
        }
    }

    /// <summary>Says whether everything for the launch is at hand. It is built with the showcase.</summary>
    public bool PrewarmShowcaseLaunch()
    {
        ShowcaseLaunchPrewarmCount++;
        return ShowcaseLaunchEffectReady;
    }

    public void PrepareShowcaseLaunch(HeroRoleId role, PellwickCosmeticId cosmetic)
    {
        SetShowcaseLineup(false);
        SetShowcaseRole(role, cosmetic);
        if (showcase == null)
            return;
        SetZoom(LaunchZoom);
        PlayShowcaseAction(static (hero, _) => hero.PlaySignatureMove());
        (ShowcaseLaunchRole, ShowcaseLaunchCosmetic) = (role, cosmetic);
        ShowcaseLaunchPoses++;
        PlayShowcaseLaunchEffect(HeroRoleCatalog.Get(role));
    }

    public void EndShowcaseLaunchEffect()
    {
        if (!ShowcaseLaunchEffectActive)
            return;
        launchEffect!.End();
        showcase!.Air.Flare = 0f;
        ShowcaseLaunchEffectsEnded++;
    }

    /// <summary>Tries the framing on wide screens, and leaves the camera as it was.</summary>
    public bool ProbeShowcaseLaunchAspects()
    {
        if (!ShowcaseLaunchEffectActive)
            return false;
        var camera = showcase!.Camera;
        var (position, rotation, aspect) = (camera.Position, camera.Rotation, camera.Aspect);
        ShowcaseLaunchAspectMask = 0;
        foreach (var (bit, shape) in (ReadOnlySpan<(int, float)>)[(1, 16f / 9f), (2, 20f / 9f)])
        {
            FrameShowcaseLaunchCamera(shape);
            if (LaunchBounds.IsWithin(LaunchMargin) && ShowcasePoints.Size.Y >= 0.38f)
                ShowcaseLaunchAspectMask |= bit;
        }

        camera.Owner.SetPlacement(position, rotation);
        camera.Aspect = aspect;
        return ShowcaseLaunchAspectMask == 3;
    }

    private void PlayShowcaseLaunchEffect(HeroRoleDefinition role)
    {
        launchEffect!.Begin(role);
        ShowcaseLaunchEffectsPlayed++;
        ShowcaseLaunchEffectRoleMask |= 1 << (int)role.Id;
        ShowcaseLaunchPeakParts = Math.Max(ShowcaseLaunchPeakParts, launchEffect.Parts.Length);
        launchEffect.ShowAt(ShowcaseLaunchEffect.Seconds * 0.5f); // the camera makes room for its widest moment
        FrameShowcaseLaunchCamera(showcase!.Camera.Aspect);
        RecordLaunchFraming();
        launchEffect.ShowAt(0f);
    }

    private void UpdateShowcaseLaunchEffect(float dt)
    {
        if (!ShowcaseLaunchEffectActive)
            return;
        launchEffect!.ShowAt(launchEffect.Elapsed + MathF.Max(dt, 0f));
        showcase!.Air.Flare = MathF.Sin(MathF.PI * Maths.Clamp01(launchEffect.Elapsed / ShowcaseLaunchEffect.Seconds));
        if (launchEffect.Elapsed >= ShowcaseLaunchEffect.Seconds)
            EndShowcaseLaunchEffect();
    }

    private void FrameShowcaseLaunchCamera(float aspect)
    {
        var camera = showcase!.Camera;
        camera.Aspect = MathF.Max(aspect, 0.2f);
        var (distance, height, look) = ShowcaseFraming(showcase.Role);
        StageParts.Aim(camera, new(0f, height, distance), new(0f, look, 0f));
        var wanted = Math.Clamp(distance * MathF.Max(ShowcasePoints.Size.Y, 0.01f) / LaunchHeroHeight, 2.05f, 10f);
        camera.Position -= camera.Forward * (wanted - distance);
        CenterLaunch(wanted);

        var size = LaunchBounds.Size;
        var excess = MathF.Max(size.X, size.Y) / 0.9f - 1f;
        if (excess <= 0f)
            return;
        var back = wanted * excess * 1.08f;
        camera.Position -= camera.Forward * back;
        CenterLaunch(wanted + back);

        void CenterLaunch(float away) => camera.Position += camera.Owner.Up * (ViewHeight(camera, away) * (LaunchBounds.Center.Y - 0.5f));
    }

    private void RecordLaunchFraming()
    {
        var (hero, whole) = (ShowcasePoints, LaunchBounds);
        (ShowcaseLaunchHeroHeight, ShowcaseLaunchHeroCenter) = (hero.Size.Y, hero.Center);
        ShowcaseLaunchFramingReady = hero.Depth > 0f && hero.Size.Y is >= 0.38f and <= 0.7f && whole.IsWithin(LaunchMargin);
        ShowcaseLaunchFramingDiagnostic = $"hero:{hero.Size.Y:0.000} composition:{whole} aspect:{showcase!.Camera.Aspect:0.000}";
    }
}
