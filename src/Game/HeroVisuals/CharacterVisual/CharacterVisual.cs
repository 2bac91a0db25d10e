namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// A hero as everyone sees it: the player's own, companions, other players and the figures on the stages. Gameplay tells it what
/// happens; it decides nothing. A presentation age is how many seconds ago that was.
/// </summary>
public sealed partial class CharacterVisual : Component
{
    /// <summary>Lights of the fight reach this layer alone.</summary>
    public const int HeroLayer = 30;

    private static readonly PerApp<List<CharacterVisual>> Active = new();

    private SceneObject? body; // the top of whatever shows the hero; its place belongs to the pose
    private HeroFigure? figure; // unless the hero has a model
    private HeroRoleDefinition? role;
    private ReviveProtectionAura? reviveProtectionAura;
    private bool presentationPaused;

    /// <summary>Every running hero body, in the order in which they were switched on.</summary>
    public static List<CharacterVisual> ActiveVisuals => Active.Value;

    public HeroRoleId RoleId { get; private set; }
    public PellwickCosmeticId CosmeticId { get; private set; }

    /// <summary>The hero's colour, for everything that has to be found in a crowd.</summary>
    public Color VisibilityColor { get; private set; } = Color.White;

    /// <summary>The model or the figure, without the marks on the ground.</summary>
    public SceneObject? Body => body;

    public CharacterModelProfile? ModelProfile { get; private set; }

    /// <summary>Poses on a stage of the interface: the fight and its camera know nothing of it. Set before the hero is switched on.</summary>
    public bool IsStaged { get; set; }

    /// <summary>Freezes every hero for a hit stop.</summary>
    public static void SetCombatPresentationPaused(bool value)
    {
        foreach (var visual in Active.Value)
            visual.SetPresentationPaused(value);
    }

    /// <summary>Builds the body for a role, anew at every call.</summary>
    /// <param name="cosmeticOverride">Without one the palette that the player wears.</param>
    public void Configure(HeroRoleDefinition role, PellwickCosmeticId? cosmeticOverride = null)
    {
        if (body.Exists())
            body.Destroy();
        this.role = role;
        RoleId = role.Id;
        ResetMovement();
        ResetActions();
        ResetHits();
        ResetRevive();
        runePose = new(RoleId);
        resultPortrait = presentationPaused = false;

        CosmeticId = cosmeticOverride ?? MetaProgression.GetEquippedCosmetic(role.Id);
        VisibilityColor = role.AccentColor;
        reviveProtectionAura = Owner.GetOrAdd<ReviveProtectionAura>();
        reviveProtectionAura.Configure(this, role.AccentColor);

        if (Get<MeshRenderer>() is { } placeholder)
            placeholder.Enabled = false;
        BuildBody();
        CaptureRestingPose();
        CaptureMaterials();
        BuildMarks(role);
        body!.SetLayer(HeroLayer);
        ApplyPose(0f); // whoever measures or shows the hero in this very frame finds it standing
        Trigger(CharacterAnimationContract.Spawn);
    }

    public void SetPresentationPaused(bool value)
    {
        presentationPaused = value;
        if (value)
            hitStopRemaining = 0f;
        HoldModel(value);
    }

    protected override void Created() => ResetMovement();

    protected override void TurnedOn()
    {
        if (!IsStaged)
            Active.Value.Add(this);
    }

    protected override void TurnedOff()
    {
        SetPresentationPaused(false);
        hitStopRemaining = 0f;
        Active.Value.Remove(this);
    }

    protected override void Step(float dt)
    {
        if (resultPortrait || !body.Exists())
            return;
        var isHeld = CountHitStop() || presentationPaused;
        HoldModel(isHeld);
        if (isHeld)
            return;

        CountTimers(dt);
        RaiseActionMoments(dt);
        StepReviveChannel(dt);
        StepCombatReadability();
        StepMovement(dt);
        StepModel(dt);
        UpdateGrounding(dt);
        UpdateFootsteps(dt);
        StepDowned(dt);
        AnimateMarks(dt);
        ApplyPose(dt);
        ShowMaterials();
    }

    /// <summary>Every timer counts down, also below zero; whatever it times lasts while it is above.</summary>
    private void CountTimers(float dt)
    {
        pulseRemaining -= dt;
        flashRemaining -= dt;
        GuardRemaining -= dt;
        movementLockRemaining -= dt;
        action.Step(dt);
        attack.Step(dt);
        attackPlant.Step(dt);
        dash.Step(dt);
        skill.Step(dt);
        flinch.Step(dt);
        runePose.Step(dt);
    }
}
