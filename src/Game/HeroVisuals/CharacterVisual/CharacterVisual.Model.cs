/*
 * Gives the hero its body: a loaded model with its helpers, or a HeroFigure when no model is
 * found. BuildBody clears what belonged to the last body, then BuildModel creates the new one,
 * reads its profile, connects the animator and adds only the helpers that the role, skeleton and
 * profile allow. The other helpers stay null, so their users must test for them. ReadModelsAhead
 * loads the same models on other threads beforehand. The NoxCastingArm properties tell the arm's
 * helper when it may pose and how far the skill has come.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// A hero's own model, where the game brings one. Without it the figure of simple shapes stands in.
public sealed partial class CharacterVisual
{
    private static readonly Vector3 ArmCoverSize = new(0.3f, 0.105f, 0.3f);

    private CharacterFootPlacement? footPlacement;
    private StridingLegs? legs;
    private CharacterEquipmentSlots? equipment;
    private NoxCastingArm? noxCastingArm;

    // Nox's free arm is posed while nothing else needs it.
    internal bool NoxCastingArmAllowed
        => !resultPortrait && !downed && downedBlend <= 0f && !reviveChanneling && !reviveApproaching && !attack.IsRunning
        && !dash.IsRunning && !flinch.IsRunning && !runePose.TakesWholeBody;

    /// <summary>
    /// Both speeds must be low. A hero that wants to run leaves the stance at once, while one that
    /// stops takes it only after slowing below 0.1.
    /// </summary>
    internal bool NoxCastingArmStance => skill.IsRunning || (locomotion.Speed < 0.1f && locomotion.WantedSpeed < 0.1f);

    /// <summary>Seconds since Nox's skill began, or -1.</summary>
    internal float NoxCastingArmAge => !skill.IsRunning ? -1f : SkillWindow(HeroRoleId.Nox) - skill.Remaining;

    private DetailLevels? Details => body.Exists() ? body.GetInChildren<DetailLevels>(includeInactive: true) : null;

    /// <summary>Reads all heroes on other threads, side by side.</summary>
    public static void ReadModelsAhead(Assets assets)
    {
        foreach (var role in HeroRoleCatalog.All)
        {
            // One task for each role reads its model and then its equipment. The method returns
            // without waiting for them.
            Task.Run(() =>
            {
                LoadModel(assets, role);
                foreach (var type in Enum.GetValues<CharacterEquipmentSlotType>())
                    CharacterEquipmentItem.LoadModel(assets, role, type);
            });
        }
    }

    /// <summary>
    /// Null means that the role has no model, and BuildBody then builds the figure instead.
    /// </summary>
    private static Model? LoadModel(Assets assets, HeroRoleDefinition role)
        => Model.Load<HeroModelNotes>(assets, $"Characters/{role.DisplayName}");

    private void BuildBody()
    {
        // Both branches below set only some of these, so leftovers of the last body would
        // otherwise be taken for parts of the new one.
        figure = null;
        ModelProfile = null;
        animator = null;
        footPlacement = null;
        legs = null;
        equipment = null;
        noxCastingArm = null;
        guardLayer = -1;
        ZiduUpperArmCoverRequired = false;
        ZiduUpperArmCoverCount = ZiduUpperArmCoverLodRegistrations = 0;
        if (LoadModel(App.Assets, role!) is { } model)
            BuildModel(model);
        else
        {
            figure = HeroFigure.Build(role!, Owner);
            body = figure.Root;
        }
    }

    private void BuildModel(Model model)
    {
        body = model.Create(Scene, $"{role!.DisplayName} Model", Owner);
        ModelProfile = body.Add<CharacterModelProfile>();
        ModelProfile.Read(model);
        ModelProfile.ApplyPlacement();
        // Has to come before the check of the animator below, since BuildBody has set that field
        // to null.
        ConnectAnimator(ModelProfile.Animator, model);
        if (ModelProfile.UsePrototypeTint)
            BodyRenderers().ForEach(part => RuntimeMaterials.ApplyTint(part, PrototypeColor(role, part.Name)));
        else
        {
            equipment = body.Add<CharacterEquipmentSlots>();
            equipment.Configure(role, ModelProfile);
        }

        // Everything below moves or measures joints, so a model without an animator or a skeleton
        // ends here, still complete as a body.
        if (!animator.Exists() || ModelProfile.Skeleton is not { } skeleton)
            return;
        animator.Advance(0f); // the feet begin where the clip has them
        footPlacement = body.Add<CharacterFootPlacement>();
        footPlacement.Initialize(this, ModelProfile, skeleton);
        if (ModelProfile.Steps is { } steps && !IsStaged)
        {
            legs = body.Add<StridingLegs>();
            legs.Initialize(this, animator, skeleton, steps);
        }

        if (RoleId == HeroRoleId.Zidu)
            BuildZiduUpperArmCovers(skeleton);
        if (RoleId != HeroRoleId.Nox || body.Get<NoxStaffGrip>() == null)
            return;
        noxCastingArm = body.Add<NoxCastingArm>();
        noxCastingArm.Initialize(this, animator, skeleton);
    }

    /// <summary>Sleeves that end above the elbow would show bare arms under the armour.</summary>
    private void BuildZiduUpperArmCovers(HeroSkeleton skeleton)
    {
        // Looks for sleeves that are not bracers, ignoring case: "Male_Ranger_Arms" asks for
        // covers, "Male_Ranger_Arms_Bracer" alone does not.
        ZiduUpperArmCoverRequired = BodyRenderers().Exists(static part => part.Name.Contains("Male_Ranger_Arms", StringComparison.OrdinalIgnoreCase)
            && !part.Name.Contains("Bracer", StringComparison.OrdinalIgnoreCase));
        if (!ZiduUpperArmCoverRequired)
            return;
        Cover("Aegis Upper Arm Cover L", skeleton.LeftArm);
        Cover("Aegis Upper Arm Cover R", skeleton.RightArm);

        void Cover(string name, JointChain arm)
        {
            // The elbow as seen from the upper arm, which gives both the direction and the length
            // of the bone.
            var bone = arm.Upper.InverseTransformPoint(arm.Lower.Position);
            // The length is squared, so this drops bones shorter than 0.1, which give no
            // dependable direction for the cover.
            if (bone.LengthSquared() < 0.01f)
                return;
            var cover = Scene.CreatePrimitive(Primitive.Cylinder, name, arm.Upper).Get<MeshRenderer>()!;
            // The centre lies 43 percent of the way to the elbow, and the cylinder's upright axis
            // is turned along the bone.
            cover.Owner.SetLocal(bone * 0.43f, Rotations.FromTo(Vectors.Up, bone), ArmCoverSize);
            // Keeps the primitive's own material when the equipment material cannot be loaded.
            cover.SharedMaterial = EquipmentMaterial.Load(App.Assets, "Characters/ProductionMaterials/Zidu_Equipment") ?? cover.SharedMaterial;
            ZiduUpperArmCoverCount++;
            // Registers the cover for each level except the last. With three levels that makes two
            // registrations an arm.
            for (var level = 0; level < ProductionLodCount - 1; level++, ZiduUpperArmCoverLodRegistrations++)
                Details!.Include(level, cover);
        }
    }

    private void RestoreCastingArm()
    {
        if (noxCastingArm.Exists())
            noxCastingArm.RestorePose();
    }

    /// <summary>
    /// Includes inactive parts, and returns an empty list when there is no body, so callers need no
    /// check.
    /// </summary>
    private List<Renderer> BodyRenderers()
    {
        var parts = new List<Renderer>();
        if (body.Exists())
            body.GetInChildren(parts, includeInactive: true);
        return parts;
    }

    /// <summary>The colour of a stand-in's part, told by its name.</summary>
    public static Color PrototypeColor(HeroRoleDefinition role, string partName)
    {
        // The first match wins, so the order matters: a "Staff Orb" takes the accent colour
        // because orb is asked before staff, and a "Tower Shield" turns brown while other shields
        // take the accent.
        if (Has("mask head") || Has("mask face"))
            return new(0.88f, 0.91f, 0.96f);
        if (Has("visor") || Has("crest") || Has("orb"))
            return role.AccentColor;
        if (Has("leg") || Has("boot"))
            return new(0.08f, 0.1f, 0.17f);
        if (Has("blade"))
            return new(0.64f, 0.94f, 1f);
        if (Has("shield"))
            return Has("tower") ? new(0.24f, 0.15f, 0.08f) : role.AccentColor;
        if (Has("staff"))
            return new(0.18f, 0.06f, 0.3f);
        if (Has("cloak"))
            return new(0.13f, 0.04f, 0.23f);
        return Has("gauntlet") || Has("shoulder")
            ? Color.Lerp(new(0.16f, 0.12f, 0.1f), role.AccentColor, 0.5f)
            : Color.Lerp(new(0.12f, 0.15f, 0.24f), role.AccentColor, 0.72f);

        bool Has(string word) => partName.Contains(word, StringComparison.OrdinalIgnoreCase);
    }
}
