namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// The stage off the screen on which heroes pose for the menus: a small picture for each role, and the showcase where one hero or the
/// whole party is seen from all sides. It runs on real time, and rests while nobody chooses a hero.
/// </summary>
[RunOrder(230)] // it frames the heroes once they have their whole pose
public sealed partial class HeroPreviewStage : Component
{
    public const int PreviewLayer = 31;

    private const float Depth = 1000f; // below the game, out of sight of its camera
    private const int SmallPictures = 3;
    private const double QualityInterval = 0.5;

    private readonly List<PreviewSlot> slots = [];
    private SceneObject stageRoot = null!;
    private bool visible;
    private double nextQualityRefresh;

    public void Initialize()
    {
        stageRoot = Scene.Create("TOVRIN CHARACTER PREVIEW STAGE", Owner);
        stageRoot.LocalPosition = new(0f, -Depth, 0f);
        stageRoot.Layer = PreviewLayer;
        stageRoot.ActiveSelf = false;
    }

    /// <summary>Shows a role in a small picture.</summary>
    public void Bind(HeroRoleDefinition role, UiImage target) => CreateSlot(role, target, isShowcase: false);

    /// <summary>Shows the showcase in a picture, which can then be dragged, scrolled and pinched.</summary>
    public void BindShowcase(UiImage target)
    {
        showcase = CreateSlot(HeroRoleCatalog.Get(HeroRoleId.Ridu), target, isShowcase: true);
        launchEffect = new(showcase.Pivot);
        CreatePartyLineup(target);
        target.Add<HeroShowcaseDrag>().Initialize(this);
    }

    public void SetVisible(bool value)
    {
        if (visible == value)
            return;
        visible = value;
        stageRoot.ActiveSelf = value;
        if (value)
        {
            RefreshEnabled();
            return;
        }

        EndShowcaseLaunchEffect();
        EndLineupSelectionEffect();
        foreach (var slot in slots)
            slot.ResizeGate.CancelPending();
        lineup?.ResizeGate.CancelPending();
    }

    protected override void Step(float dt)
    {
        if (!visible)
            return;
        RefreshEnabled();
        for (var i = 0; i < slots.Count; i++)
        {
            var slot = slots[i];
            if (!slot.IsShowcase && slot.Visual.CosmeticId != MetaProgression.GetEquippedCosmetic(slot.Role)) // by the hub, or a cloud save
                ConfigureSlot(slot, HeroRoleCatalog.Get(slot.Role), cosmeticOverride: null);
            var sway = slot.IsShowcase ? 4f * Wave(0.32, 0.0) : 18f * Wave(0.65, 0.55 * i); // each out of step with its neighbour
            slot.Pivot.LocalRotation = Rotations.Euler(0f, sway + slot.ManualYaw, 0f);
            if (App.Graphics.IsSoftware && !slot.IsShowcase)
                slot.Camera.Enabled = Clock.Frame % SmallPictures == i % SmallPictures; // software rendering manages one picture a frame
        }

        if (lineup != null)
            lineup.Root.LocalRotation = Rotations.Euler(0f, lineup.ManualYaw, 0f);
        UpdateShowcaseLaunchEffect(Clock.UnscaledDelta);

        float Wave(double speed, double phase) => (float)Math.Sin(phase + speed * Clock.UnscaledTime);
    }

    protected override void LateStep(float dt)
    {
        if (!visible)
            return;
        if (Clock.UnscaledTime >= nextQualityRefresh)
        {
            nextQualityRefresh = Clock.UnscaledTime + QualityInterval;
            RefreshPreviewQuality();
        }

        if (!lineupVisible)
        {
            StabilizeShowcaseFraming();
            return;
        }

        UpdateLineupSelectionPose(Clock.UnscaledDelta);
        UpdateLineupSelectionEffect(Clock.UnscaledDelta);
        StabilizeLineupFraming();
    }

    protected override void Destroyed()
    {
        foreach (var slot in slots)
            slot.Camera.Target!.Dispose();
        lineup?.Camera.Target!.Dispose();
    }

    /// <summary>Only what an image shows right now has lights, a camera and a moving hero.</summary>
    private void RefreshEnabled()
    {
        foreach (var slot in slots)
            Enable(slot.Root, slot.Camera, slot.Target, !(slot.IsShowcase && lineupVisible));
        if (lineup != null)
            Enable(lineup.Stage, lineup.Camera, lineup.Target, lineupVisible);
    }

    private static void Enable(SceneObject stage, Camera camera, UiImage target, bool isWanted)
    {
        stage.ActiveSelf = isWanted && target.Exists() && target.Owner.IsActive;
        if (stage.ActiveSelf)
            camera.Aspect = target.Rect.Width / MathF.Max(target.Rect.Height, 1f); // the image stretches the picture to its own shape
    }
}
