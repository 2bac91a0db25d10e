namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>What the author of an enemy model says about it: its place, its surface and the points that effects need.</summary>
public sealed class EnemyModelProfile : Component
{
    private const float ContactTolerance = 0.001f;
    private const float LeastReach = 0.1f; // a contact nearer to the model's root than this is a mistake

    private sealed record Notes(
        EnemySurfaceType Surface, string? Center, string? AttackOrigin, string? Core, string? Crown, string[]? Peripheral, float DeathSeconds,
        string? PhaseTwo, string? PhaseThree, string? DeathReplacement,
        float[]? Position, float[]? Turn, float[]? Scale, BakedPose? ContactPose, HeroSkeleton.Names? Bones);

    /// <summary>Where the two points that strike are as the blow lands, in the model's own space.</summary>
    /// <param name="Time">Seconds into the clip.</param>
    /// <param name="Source">A hash of the model that it was baked from; without it the pose doesn't count.</param>
    private sealed record BakedPose(string Clip, float Time, float[] Primary, float[] Secondary, string Source);

    private BakedPose? contactPose;
    private AnimationClip? contactClip;

    public Animator? Animator { get => field.Exists() ? field : Owner.GetInChildren<Animator>(); set; }
    public EnemySurfaceType SurfaceType { get; set; }
    public SceneObject? AttackOriginAnchor { get; set; }

    /// <summary>The joints of a humanoid, named as a hero's are. Null for any other body.</summary>
    public HeroSkeleton? Skeleton { get; set; }

    public SceneObject? BossCoreAnchor { get; set; }
    public SceneObject? BossCrownAnchor { get; set; }

    /// <summary>Models that grow on a boss with its second and third phase.</summary>
    public Model? PhaseTwoAttachment { get; set; }

    /// <inheritdoc cref="PhaseTwoAttachment"/>
    public Model? PhaseThreeAttachment { get; set; }

    /// <summary>The pieces into which the body breaks as it dies.</summary>
    public Model? DeathReplacementTemplate { get; set; }

    public Vector3 LocalPosition { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 LocalEulerAngles { get; set; }

    public Vector3 LocalScale { get; set; } = Vector3.One;

    /// <summary>The centre for effects; without an authored one the model's own root.</summary>
    public SceneObject CenterVfxAnchor { get => field.Exists() ? field : Owner; set; } = null!;

    /// <summary>Seconds, or 0 to take the usual length.</summary>
    public float DeathDurationOverride { get; set => field = MathF.Max(value, 0f); }

    /// <summary>Parts that fade first when the camera comes close.</summary>
    public Renderer[] NearLensPeripheralRenderers { get; set; } = [];

    public static Model? LoadModel(Assets assets, string path) => Model.Load<Notes>(assets, path);

    /// <summary>Takes over what the model's file says. A point that it names and does not have counts as not named.</summary>
    public void Read(Model model)
    {
        if (model.ReadNotes<Notes>() is not { } notes)
            return;
        SurfaceType = notes.Surface;
        CenterVfxAnchor = Named(notes.Center)!;
        AttackOriginAnchor = Named(notes.AttackOrigin);
        Skeleton = HeroSkeleton.Find(Owner, notes.Bones);
        BossCoreAnchor = Named(notes.Core);
        BossCrownAnchor = Named(notes.Crown);
        DeathDurationOverride = notes.DeathSeconds;
        PhaseTwoAttachment = notes.PhaseTwo == null ? null : Model.Load(App.Assets, notes.PhaseTwo);
        PhaseThreeAttachment = notes.PhaseThree == null ? null : Model.Load(App.Assets, notes.PhaseThree);
        DeathReplacementTemplate = notes.DeathReplacement == null ? null : Model.Load(App.Assets, notes.DeathReplacement);
        LocalPosition = Vectors.From(notes.Position) ?? Vector3.Zero;
        LocalEulerAngles = Vectors.From(notes.Turn) ?? Vector3.Zero;
        LocalScale = Vectors.From(notes.Scale) ?? Vector3.One;
        NearLensPeripheralRenderers = [.. (notes.Peripheral ?? []).Select(name => Named(name)?.Get<Renderer>()).OfType<Renderer>()];
        contactPose = notes.ContactPose;
        contactClip = Array.Find(model.Clips, clip => clip.Name == contactPose?.Clip);

        SceneObject? Named(string? name) => name == null ? null : Owner.Find(name);
    }

    public void ApplyPlacement() => Owner.SetLocal(LocalPosition, Rotations.Euler(LocalEulerAngles), LocalScale);

    /// <summary>The points that strike as a blow lands, in the model's own space. False when the file has none that can be trusted.</summary>
    public bool TryGetContactPose(Animator? selected, out Vector3 primary, out Vector3 secondary)
    {
        primary = Vectors.From(contactPose?.Primary) ?? Vector3.Zero;
        secondary = Vectors.From(contactPose?.Secondary) ?? Vector3.Zero;
        return selected.Exists() && selected == Animator && contactPose is { Source: not (null or "") } && contactClip is { Length: > 0f }
            && MathF.Abs(contactPose.Time / contactClip.Length - EnemyAnimationContract.AttackContactNormalizedTime) <= ContactTolerance
            && IsReachable(primary) && IsReachable(secondary);

        static bool IsReachable(Vector3 point) => Maths.IsFinite(point) && point.LengthSquared() > LeastReach * LeastReach;
    }

    public bool IsNearLensPeripheral(Renderer? renderer) => renderer.Exists() && Array.IndexOf(NearLensPeripheralRenderers, renderer) >= 0;
}
