namespace Pellwicks.Tovrin.HeroVisuals;

// One hero, seen closely: who it is, how it stands, and what it can do.
public sealed partial class HeroPreviewStage
{
    private const float InitialZoom = 0.5f;
    private const double FitSeconds = 0.25; // a new hero settles into its pose meanwhile
    private const float FramingMargin = 0.025f;
    private const float ReturnRate = 2.5f;
    private const float ReturnMargin = 0.055f; // wider than the one that pushes the camera back, or the two would take turns

    private readonly List<MeshRenderer> framed = [];
    private PreviewSlot? showcase;
    private bool showcaseNeedsFit;
    private double showcaseFitUntil;
    private Vector3 fittedCameraPlace;

    public HeroRoleId ShowcaseRole => showcase?.Role ?? HeroRoleId.Ridu;
    public PellwickCosmeticId ShowcaseCosmetic => showcase?.Visual.CosmeticId ?? PellwickCosmeticId.Origin;
    public int ShowcaseRoleChanges { get; private set; }
    public int ShowcaseCosmeticChanges { get; private set; }
    public int ShowcaseActionsPlayed { get; private set; }
    public int ShowcaseAuthoredTriggersPlayed { get; private set; }
    public int ShowcaseRotations { get; private set; }
    public int ShowcaseZoomChanges { get; private set; }
    public int ShowcaseIdlePoses { get; private set; }
    public float ShowcaseYaw => (lineupVisible ? lineup?.ManualYaw : showcase?.ManualYaw) ?? 0f;
    public float ShowcaseZoom01 => (lineupVisible ? lineup?.Zoom01 : showcase?.Zoom01) ?? 0f;

    public float ShowcaseCameraDistance => showcase == null ? 0f
        : lineupVisible ? Vector3.Distance(lineup!.Camera.Position, lineup.Root.Position)
        : Vector3.Distance(showcase.Camera.Position, showcase.Pivot.Position);

    public bool ShowcaseModelVisible => showcase?.Visual.Owner.GetInChildren<Renderer>(includeInactive: true) != null;
    public bool ShowcaseAttachmentContractReady => showcase is { Visual.ProductionAttachmentContractReady: true };
    public bool ShowcaseLightingReady => showcase is { Lights.Length: 3 } && Array.TrueForAll(showcase.Lights, static light => light.Exists());
    public bool ShowcaseFramingReady => ShowcasePoints.IsWithin(FramingMargin);
    public bool ShowcaseMeshFramingReady => ShowcaseBounds.IsWithin(FramingMargin);
    public string ShowcaseFramingDiagnostic => ShowcasePoints.ToString();

    /// <summary>The shield belongs to Zidu alone.</summary>
    public bool ShowcaseEquipmentIsolated => showcase is null or { Role: HeroRoleId.Zidu } || !HasShield(showcase.Visual);

    public bool ShowcaseZiduUpperArmCoverReady => showcase is not { Role: HeroRoleId.Zidu } || showcase.Visual.ZiduUpperArmCoverReady;
    public int ShowcaseZiduUpperArmCoverCount => showcase is { Role: HeroRoleId.Zidu } ? showcase.Visual.ZiduUpperArmCoverCount : 0;
    public int ShowcaseZiduUpperArmCoverLodRegistrations
        => showcase is { Role: HeroRoleId.Zidu } ? showcase.Visual.ZiduUpperArmCoverLodRegistrations : 0;

    /// <summary>What the hero's points take up of the picture.</summary>
    private PictureBounds ShowcasePoints
    {
        get
        {
            if (showcase == null)
                return default;
            var seen = new PictureBounds(showcase.Camera);
            AddPoints(ref seen, showcase.Visual);
            return seen;
        }
    }

    private PictureBounds ShowcaseBounds
    {
        get
        {
            if (showcase == null)
                return default;
            var seen = new PictureBounds(showcase.Camera);
            seen.Add(showcase.Visual, framed);
            return seen;
        }
    }

    public void SetShowcaseRole(HeroRoleId role, PellwickCosmeticId? cosmeticOverride = null)
    {
        if (showcase == null)
            return;
        (showcase.ManualYaw, showcase.Zoom01) = (0f, InitialZoom);
        ConfigureSlot(showcase, HeroRoleCatalog.Get(role), cosmeticOverride);
        PlayShowcaseIdle();
        ShowcaseRoleChanges++;
    }

    public void SetShowcaseCosmetic(PellwickCosmeticId cosmetic)
    {
        if (showcase == null || cosmetic < 0 || (int)cosmetic >= PellwickCosmeticCatalog.All.Count)
            return;
        ConfigureSlot(showcase, HeroRoleCatalog.Get(showcase.Role), cosmetic);
        ConfigureLineup(cosmetic);
        PlayShowcaseIdle();
        ShowcaseCosmeticChanges++;
    }

    /// <summary>Turns what is shown. One hero turns all the way round, the party only a little.</summary>
    public void RotateShowcase(float degrees)
    {
        if (showcase == null)
            return;
        if (lineupVisible)
            lineup!.ManualYaw = Math.Clamp(lineup.ManualYaw + degrees, -LineupTurn, LineupTurn);
        else
            showcase.ManualYaw = Maths.Repeat(showcase.ManualYaw + degrees + 180f, 360f) - 180f;
        ShowcaseRotations++;
    }

    /// <param name="normalizedDelta">1 is the whole way from far to near.</param>
    public void ZoomShowcase(float normalizedDelta)
    {
        if (showcase == null || !(MathF.Abs(normalizedDelta) >= 0.0001f))
            return;
        SetZoom(Maths.Clamp01(ShowcaseZoom01 + normalizedDelta));
        ShowcaseZoomChanges++;
    }

    public void ResetShowcaseView()
    {
        if (showcase == null)
            return;
        if (lineupVisible)
            lineup!.ManualYaw = 0f;
        else
            showcase.ManualYaw = 0f;
        SetZoom(InitialZoom);
        PlayShowcaseIdle();
    }

    public void PlayShowcaseIdle()
    {
        if (showcase == null)
            return;
        if (lineupVisible)
            foreach (var hero in lineup!.Heroes)
                hero.Visual.PlayIdle();
        else
            showcase.Visual.PlayIdle();
        ShowcaseIdlePoses++;
    }

    public void PlayShowcaseAttack() => PlayShowcaseAction(static (hero, played) => hero.PlayAttack(played % 3 + 1, 0f));

    public void PlayShowcaseDash() => PlayShowcaseAction(static (hero, _) => hero.PlayDash(cancelledAttack: false, 0f));

    public void PlayShowcaseSkill() => PlayShowcaseAction(static (hero, _) => hero.PlaySkill(0f));

    /// <summary>Writes the picture to a PNG file. False when there is nothing to write.</summary>
    public bool CaptureShowcase(string path)
    {
        if (showcase == null || string.IsNullOrWhiteSpace(path) || Photograph(lineupVisible ? lineup!.Camera : showcase.Camera) is not { } picture)
            return false;
        picture.Save(path);
        return true;
    }

    /// <summary>On the screen an image stretches the texture to its own shape. A file has square pixels, so its view is widened instead.</summary>
    private Picture? Photograph(Camera camera)
    {
        var (aspect, fieldOfView) = (camera.Aspect, camera.FieldOfView);
        camera.Aspect = (float)camera.Target!.Width / camera.Target.Height;
        var halfHeight = 0.5f * ViewHeight(camera, 1f) * MathF.Max(aspect / camera.Aspect, 1f);
        camera.FieldOfView = 2f * MathF.Atan(halfHeight) * Maths.RadiansToDegrees;
        var picture = App.Graphics.Photograph(camera);
        (camera.Aspect, camera.FieldOfView) = (aspect, fieldOfView);
        return picture;
    }

    private static bool HasShield(CharacterVisual hero) => hero.Owner.Find(ShowcaseShield.PlateName) != null;

    private static void PoseShowcaseEquipment(CharacterVisual hero)
    {
        if (hero.RoleId == HeroRoleId.Zidu && hero.Owner.Find(ShowcaseShield.PlateName) is { } shield)
            shield.Add<ShowcaseShield>().SetDown(hero, hero.ModelProfile?.Owner ?? hero.Owner);
    }

    private static void AddPoints(ref PictureBounds seen, CharacterVisual hero)
    {
        seen.Add(hero.PresentationGroundPosition);
        seen.Add(hero.PresentationHeadPosition);
        seen.Add(hero.CenterVfxPosition);
        seen.Add(hero.HitVfxPosition);
        foreach (var right in (ReadOnlySpan<bool>)[false, true])
        {
            seen.Add(hero.GetHandVfxPosition(right));
            seen.Add(hero.GetWeaponVfxPosition(right));
            if ((right ? hero.ModelProfile?.RightFootSocket : hero.ModelProfile?.LeftFootSocket) is { } foot)
                seen.Add(foot.Position);
        }
    }

    private void PlayShowcaseAction(Action<CharacterVisual, int> action)
    {
        if (showcase == null)
            return;
        var hero = lineupVisible ? lineup!.Selected.Visual : showcase.Visual;
        var triggers = hero.AuthoredActionTriggersPlayed;
        action(hero, ShowcaseActionsPlayed);
        ShowcaseAuthoredTriggersPlayed += Math.Max(hero.AuthoredActionTriggersPlayed - triggers, 0);
        if (lineupVisible)
            foreach (var other in lineup!.Heroes)
                if (other.Visual != hero)
                    other.Visual.PlayLineupCompanionIdle();
        ShowcaseActionsPlayed++;
    }

    private void SetZoom(float zoom)
    {
        if (lineupVisible)
        {
            lineup!.Zoom01 = zoom;
            UpdateLineupCamera();
        }
        else
        {
            showcase!.Zoom01 = zoom;
            UpdateShowcaseCamera(showcase);
        }
    }

    /// <summary>Where the camera starts for a role: its distance, its height, and the height that it looks at.</summary>
    private static (float Distance, float Height, float Look) ShowcaseFraming(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => (6f, 1.3f, 0.75f),
        HeroRoleId.Zidu => (6f, 1.3f, 0.75f),
        _ => (7f, 1.42f, 1f),
    };

    private void UpdateShowcaseCamera(PreviewSlot slot)
    {
        var (distance, height, look) = ShowcaseFraming(slot.Role);
        StageParts.Aim(slot.Camera, new(0f, height, distance + Maths.Lerp(0.85f, -0.8f, slot.Zoom01)), new(0f, look, 0f));
        showcaseNeedsFit = true;
        showcaseFitUntil = Clock.UnscaledTime + FitSeconds;
    }

    /// <summary>Fits the picture to the hero after every change, makes room for what would leave it, and then comes back.</summary>
    private void StabilizeShowcaseFraming()
    {
        if (showcase is not { Camera: { IsOn: true } camera } || ShowcaseLaunchEffectActive)
            return;
        if (showcaseNeedsFit)
        {
            var fill = 0.6f + 0.3f * showcase.Zoom01;
            for (var pass = 0; pass < 5; pass++)
            {
                var seen = ShowcaseBounds;
                if (seen.Points == 0 || seen.Depth <= 0f)
                    return;
                camera.Position -= camera.Forward * (seen.Depth * (MathF.Max(seen.Size.X, seen.Size.Y) / fill - 1f) * 0.9f);
                CenterView(camera, ShowcaseBounds);
            }

            showcaseNeedsFit = Clock.UnscaledTime < showcaseFitUntil;
            fittedCameraPlace = camera.Position;
        }
        else if (!showcase.Visual.IsActing && ShowcaseBounds.IsWithin(ReturnMargin))
            camera.Position = Vector3.Lerp(camera.Position, fittedCameraPlace, Maths.ShareOfWay(ReturnRate, Clock.UnscaledDelta));

        for (var pass = 0; pass < 3; pass++)
        {
            var seen = ShowcaseBounds;
            if (seen.Points == 0 || seen.Depth <= 0f || seen.IsWithin(0.04f))
                return;
            var excess = MathF.Max(seen.Size.X, seen.Size.Y) / 0.9f - 1f;
            if (excess > 0f)
                camera.Position -= camera.Forward * (seen.Depth * excess * 1.08f);
            CenterView(camera, ShowcaseBounds);
        }
    }

    /// <summary>Moves a camera until what it sees stands in the middle.</summary>
    private static void CenterView(Camera camera, in PictureBounds seen)
    {
        if (seen.Points == 0 || seen.Depth <= 0f)
            return;
        var height = ViewHeight(camera, seen.Depth);
        var offset = seen.Center - new Vector2(0.5f);
        camera.Position += camera.Owner.Right * (camera.Aspect * height * offset.X) + camera.Owner.Up * (height * offset.Y);
    }

    /// <summary>Metres that the picture is high at a distance from the camera.</summary>
    private static float ViewHeight(Camera camera, float distance)
        => 2f * distance * MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
}
