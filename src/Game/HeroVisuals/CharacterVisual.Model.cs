/*
 * Builds the body a hero is seen with and answers questions about it. BuildBody clears what the
 * last body left, then loads the model named after the role or falls back on HeroFigure.
 * BuildModel places the model, connects its animator and adds equipment, arm covers, foot
 * placement and Nox's casting arm, each only where the model supports it. Fields such as equipment
 * and footPlacement may therefore stay null on a finished hero, and readers must allow for that.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// A hero's own model, where the game brings one. Without it the figure of simple shapes stands in.
public sealed partial class CharacterVisual
{
    private CharacterFootPlacement? footPlacement;
    private CharacterEquipmentSlots? equipment;

    /// <summary>
    /// A figure of simple shapes fails at the first test, since BuildBody leaves its profile null.
    /// Hidden renderers count, so hiding the model does not change the answer.
    /// </summary>
    public bool UsesImportedSkinnedModel => ModelProfile.Exists() && body.Exists() && body.GetInChildren<SkinnedMeshRenderer>(includeInactive: true) != null;

    /// <summary>What a hero's own model offers and what it lacks, in one line.</summary>
    public string ProductionModelDiagnostic
        => $"skinned={UsesImportedSkinnedModel} humanoid={ModelProfile?.Skeleton != null} animation={AnimationContractReady} "
            + $"sockets={ModelProfile is { ProductionAttachmentContractReady: true }} equipment={equipment is { ContractReady: true }} "
            + $"externalEquipment={equipment?.ExternalEquipmentCount ?? 0}";

    public bool ZiduUpperArmCoverRequired { get; private set; }
    public int ZiduUpperArmCoverCount { get; private set; }
    /// <summary>
    /// True at once when no cover is needed; otherwise both arms must have got theirs, and a count
    /// of 1 is not enough.
    /// </summary>
    public bool ZiduUpperArmCoverReady => !ZiduUpperArmCoverRequired || ZiduUpperArmCoverCount == 2;

    // Nox's free arm is posed while nothing else needs it.
    internal bool NoxCastingArmAllowed => !resultPortrait && !downed && downedBlend <= 0f && !reviveChanneling && !reviveApproaching && attackRemaining <= 0f
        && dashRemaining <= 0f && hitRemaining <= 0f && bossRuneReactionRemaining <= 0f && bossRuneHandoffRemaining <= 0f;

    /// <summary>
    /// Both the present and the wanted movement must be below 0.1, so the stance ends as soon as
    /// the hero is told to move, before the blend has risen.
    /// </summary>
    internal bool NoxCastingArmStance => skillRemaining > 0f || (movementAmount < 0.1f && movementTarget < 0.1f);

    /// <summary>Seconds since Nox's skill began, or -1.</summary>
    internal float NoxCastingArmAge => skillRemaining <= 0f ? -1f : SkillWindow(HeroRoleId.Nox) - skillRemaining;

    /// <summary>
    /// The role must be set before this runs. Everything tied to the old body is reset first,
    /// because the paths below fill in only part of it; body itself needs no reset, as both
    /// branches assign it.
    /// </summary>
    private void BuildBody()
    {
        figure = null;
        ModelProfile = null;
        animator = null;
        footPlacement = null;
        equipment = null;
        guardLayer = -1;
        ZiduUpperArmCoverRequired = false;
        ZiduUpperArmCoverCount = 0;
        if (Model.Load(App.Assets, $"Characters/{role!.DisplayName}") is { } model)
            BuildModel(model);
        else
        {
            figure = HeroFigure.Build(role, Owner);
            body = figure.Root;
        }
    }

    /// <summary>
    /// The order matters: the profile is read before it is applied, and the equipment needs the
    /// sockets it holds. Placement multiplies the scale, which is right only because each call
    /// creates a new body.
    /// </summary>
    private void BuildModel(Model model)
    {
        body = model.Create(Scene, $"{role!.DisplayName} Model", Owner);
        ModelProfile = body.Add<CharacterModelProfile>();
        ModelProfile.Read(model);
        ModelProfile.ApplyPlacement();
        ConnectAnimator(body.Get<Animator>(), model);
        // A prototype ends here with its tint alone, so its equipment and foot placement stay
        // null.
        if (ModelProfile.UsePrototypeTint)
        {
            TintPrototype(body);
            return;
        }

        equipment = body.Add<CharacterEquipmentSlots>();
        // Configure also writes the tips of loaded weapons back into the profile, so the tips are
        // final only after this call.
        equipment.Configure(role, ModelProfile);
        if (RoleId == HeroRoleId.Zidu && ModelProfile.Skeleton is { } zidu)
            CoverBareArms(zidu);
        // Feet and casting arm need both an animator and a skeleton. A model that lacks one keeps
        // its equipment and covers.
        if (!animator.Exists() || ModelProfile.Skeleton is not { } skeleton)
            return;
        animator.Advance(0f); // the feet begin where the clip has them
        footPlacement = body.Add<CharacterFootPlacement>();
        footPlacement.Initialize(this, ModelProfile, skeleton);
        // The grip has to be on the body by now; one added later would not bring the casting arm.
        if (RoleId == HeroRoleId.Nox && body.Get<NoxStaffGrip>() != null)
            body.Add<NoxCastingArm>().Initialize(this, skeleton);
    }

    /// <summary>Sleeves that end above the elbow would show bare arms under the armour.</summary>
    private void CoverBareArms(HeroSkeleton skeleton)
    {
        var parts = new List<Renderer>();
        body!.GetInChildren(parts, includeInactive: true);
        // One matching part is enough, hidden or not. A part whose name also contains Bracer does
        // not count.
        ZiduUpperArmCoverRequired = parts.Exists(part => part.Name.Contains("Male_Ranger_Arms", StringComparison.OrdinalIgnoreCase)
            && !part.Name.Contains("Bracer", StringComparison.OrdinalIgnoreCase));
        if (!ZiduUpperArmCoverRequired)
            return;
        Cover("Aegis Upper Arm Cover L", skeleton.LeftArm);
        Cover("Aegis Upper Arm Cover R", skeleton.RightArm);

        void Cover(string name, JointChain arm)
        {
            // The elbow as seen from the upper arm: its direction and length give the cover its
            // tilt and place.
            var bone = arm.Upper.InverseTransformPoint(arm.Lower.Position);
            // An upper arm shorter than 0.1 in its own units gives no usable direction. It is left
            // uncovered and uncounted, so ZiduUpperArmCoverReady stays false.
            if (bone.LengthSquared() < 0.01f)
                return;
            // Being a child of the upper arm, the cover follows it without further code. Its
            // centre sits 43 percent of the way to the elbow.
            var cover = Scene.CreatePrimitive(Primitive.Cylinder, name, arm.Upper);
            cover.SetLocal(bone * 0.43f, Rotations.FromTo(Vectors.Up, bone), new(0.145f, 0.105f, 0.145f));
            ZiduUpperArmCoverCount++;
        }
    }

    private void TintPrototype(SceneObject part)
    {
        // Parts without a renderer are passed over, but their children are still visited.
        if (part.Get<Renderer>() is { } renderer)
            RuntimeMaterials.ApplyTint(renderer, PrototypeColor(role!, part.Name));
        foreach (var child in part.Children)
            TintPrototype(child);
    }

    /// <summary>The colour of a stand-in's part, told by its name.</summary>
    public static Color PrototypeColor(HeroRoleDefinition role, string partName)
    {
        // The first match wins, so the order of the tests is part of the result: a "Staff Orb"
        // takes the accent colour and never reaches the test for staff. Case is ignored and a word
        // may stand anywhere in the name.
        if (Has("mask head") || Has("mask face"))
            return new(0.88f, 0.91f, 0.96f);
        if (Has("visor") || Has("crest") || Has("orb"))
            return role.AccentColor;
        if (Has("leg") || Has("boot"))
            return new(0.08f, 0.1f, 0.17f);
        if (Has("blade"))
            return new(0.64f, 0.94f, 1f);
        // Only a shield is asked about "tower": a "Tower Shield" is brown, any other shield takes
        // the accent.
        if (Has("shield"))
            return Has("tower") ? new(0.24f, 0.15f, 0.08f) : role.AccentColor;
        if (Has("staff"))
            return new(0.18f, 0.06f, 0.3f);
        if (Has("cloak"))
            return new(0.13f, 0.04f, 0.23f);
        // Armour mixes half of the accent into a dark base, the rest 72 percent: an accent red of
        // 1 gives 0.58 on a gauntlet and about 0.75 elsewhere.
        return Has("gauntlet") || Has("shoulder")
            ? Color.Lerp(new(0.16f, 0.12f, 0.1f), role.AccentColor, 0.5f)
            : Color.Lerp(new(0.12f, 0.15f, 0.24f), role.AccentColor, 0.72f);

        bool Has(string word) => partName.Contains(word, StringComparison.OrdinalIgnoreCase);
    }
}
