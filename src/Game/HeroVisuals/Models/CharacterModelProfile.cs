namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What the author of a hero model says about it: its place, its joints, and the points that effects and equipment need.</summary>
public sealed class CharacterModelProfile : Component
{
    public Vector3 LocalPositionOffset { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 LocalEulerOffset { get; set; }

    public Vector3 ScaleMultiplier { get; set; } = Vector3.One;
    public SceneObject GroundAnchor { get => field.Exists() ? field : Owner; set; } = null!;
    public SceneObject CenterVfxAnchor { get => field.Exists() ? field : Owner; set; } = null!;
    public SceneObject HitVfxAnchor { get => field.Exists() ? field : CenterVfxAnchor; set; } = null!;
    public SceneObject HeadAnchor { get => field.Exists() ? field : Owner; set; } = null!;

    /// <summary>From the ground to the head anchor in the rest pose, in the model's own units.</summary>
    public float RestHeight { get; private set; }

    public SceneObject? LeftHandSocket { get; set; }
    public SceneObject? RightHandSocket { get; set; }
    public SceneObject? LeftFootSocket { get; set; }
    public SceneObject? RightFootSocket { get; set; }
    public SceneObject? LeftWeaponTip { get; set; }
    public SceneObject? RightWeaponTip { get; set; }

    /// <summary>A simple stand-in: its parts are coloured by name and its limbs moved by code.</summary>
    public bool UsePrototypeTint { get; set; }

    public Animator? Animator => Owner.GetInChildren<Animator>(includeInactive: true);

    /// <summary>Null for a body that is not built like a human's.</summary>
    public HeroSkeleton? Skeleton { get; private set; }

    /// <summary>Null for a model whose clips alone move its legs.</summary>
    public StridingLegs.Steps? Steps { get; private set; }

    /// <summary>Every point that effects and equipment need is set, with one weapon tip at least.</summary>
    public bool ProductionAttachmentContractReady
        => GroundAnchor != Owner && CenterVfxAnchor != Owner && HitVfxAnchor != Owner && HeadAnchor != Owner
            && LeftHandSocket.Exists() && RightHandSocket.Exists() && LeftFootSocket.Exists() && RightFootSocket.Exists()
            && (LeftWeaponTip.Exists() || RightWeaponTip.Exists());

    /// <summary>None of the points, nor the animator, belongs to another model.</summary>
    public bool BindingOwnershipContractReady
        => IsOwned(Animator?.Owner) && IsOwned(GroundAnchor) && IsOwned(CenterVfxAnchor) && IsOwned(HitVfxAnchor) && IsOwned(HeadAnchor)
            && IsOwned(LeftHandSocket) && IsOwned(RightHandSocket) && IsOwned(LeftFootSocket) && IsOwned(RightFootSocket)
            && (IsOwned(LeftWeaponTip) || IsOwned(RightWeaponTip));

    public bool IsOwned(SceneObject? candidate) => candidate.Exists() && candidate.IsWithin(Owner);

    public void AssignWeaponTips(SceneObject? left, SceneObject? right) => (LeftWeaponTip, RightWeaponTip) = (left, right);

    /// <summary>Takes over what the model's file says. A point that it names and does not have counts as not named.</summary>
    public void Read(Model model)
    {
        if (model.ReadNotes<HeroModelNotes>() is not { } notes)
            return;
        LocalPositionOffset = Vectors.From(notes.Position) ?? Vector3.Zero;
        LocalEulerOffset = Vectors.From(notes.Turn) ?? Vector3.Zero;
        ScaleMultiplier = Vectors.From(notes.Scale) ?? Vector3.One;
        UsePrototypeTint = notes.Prototype;
        GroundAnchor = Named(notes.Ground)!;
        CenterVfxAnchor = Named(notes.Center)!;
        HitVfxAnchor = Named(notes.Hit)!;
        HeadAnchor = Named(notes.Head)!;
        RestHeight = Owner.InverseTransformPoint(HeadAnchor.Position).Y - Owner.InverseTransformPoint(GroundAnchor.Position).Y;
        (LeftHandSocket, RightHandSocket) = (Named(notes.LeftHand), Named(notes.RightHand));
        (LeftFootSocket, RightFootSocket) = (Named(notes.LeftFoot), Named(notes.RightFoot));
        AssignWeaponTips(Named(notes.LeftWeaponTip), Named(notes.RightWeaponTip));
        (Skeleton, Steps) = (HeroSkeleton.Find(Owner, notes.Bones), notes.Steps);
        if (notes.Grip != null)
            Owner.Add<NoxStaffGrip>().Read(Owner, notes.Grip);
        if (notes.Collar != null)
            Owner.Add<NoxCollarConnection>().Read(notes.Collar);
        if (notes.Cloth != null && Animator is { } animator)
            Owner.Add<TrailingCloth>().Initialize(animator, [.. notes.Cloth.Select(Named).OfType<SceneObject>()]);
        if (notes.Details != null)
            AddDetailLevels(notes.Details);

        SceneObject? Named(string? name) => name == null ? null : Owner.Find(name);
    }

    /// <summary>Puts the model where its author wants it. Once: the scale multiplies.</summary>
    public void ApplyPlacement()
        => Owner.SetLocal(LocalPositionOffset, Rotations.Euler(LocalEulerOffset), Owner.LocalScale * ScaleMultiplier);

    private void AddDetailLevels(HeroModelNotes.Detail[] levels)
    {
        var details = Owner.Add<DetailLevels>();
        details.Size = MathF.Max(RestHeight, 1f);
        foreach (var (level, (height, names)) in levels.Index())
        {
            details.AddLevel(height);
            foreach (var renderer in names.Select(name => Owner.Find(name)?.Get<MeshRenderer>()).OfType<MeshRenderer>())
                details.Include(level, renderer);
        }
    }
}
