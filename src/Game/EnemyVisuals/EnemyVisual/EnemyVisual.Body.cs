namespace Pellwicks.Tovrin.EnemyVisuals;

// How a body comes to be, once for each enemy: from its model, or from simple shapes where there is none.
public sealed partial class EnemyVisual
{
    /// <summary>The layer of all enemy bodies, which the light behind the hero's target shines on alone.</summary>
    public const int BodyLayer = 29;

    private const float ContactShadowLift = 0.018f;

    private EnemyModelProfile? modelProfile;
    private bool prototype; // built from simple shapes
    private Vector3 entityScale; // the enemy's own size
    private Vector3 modelPosition;
    private Vector3 modelScale;
    private Quaternion modelRotation;
    private float soleHeight; // of the body's lowest point, where its author drew it
    private SceneObject? contactShadow;
    private SceneObject? runeCharge;

    /// <summary>How many plain cubes took a shape of their own.</summary>
    public int SignatureGeometryPartCount { get; private set; }

    public bool UsesImportedSkinnedModel => modelProfile.Exists() && RenderersBelow(model).Exists(r => r is SkinnedMeshRenderer);
    public bool AttackOriginReady => primaryAttackOrigin.Exists();
    public bool ContactShadowReady
        => agent != null && (IsBoss || (contactShadow.Exists() && contactShadow.Parent == Owner && contactShadow.Layer == 0));
    public bool CombatLightingLayerReady => RenderersBelow(model) is { Count: > 0 } shown && shown.TrueForAll(r => r.Owner.Layer == BodyLayer);
    public bool AnimationEventBridgeReady => animator.Exists() && animator.Get<EnemyAnimationEventRelay>() is { Ready: true };

    private BodyBuilder Builder => new(model!, orbitRoots);

    /// <summary>Reads all bodies on another thread.</summary>
    public static void ReadModelsAhead(Assets assets) => Task.Run(() =>
    {
        foreach (var archetype in Enum.GetValues<EnemyArchetype>())
            EnemyModelProfile.LoadModel(assets, ModelPath(archetype));
    });

    private void CreateBody()
    {
        if (IsWardenBoss)
            arrivalRemaining = arrivalDuration = WardenArrivalSeconds;
        entityScale = Owner.LocalScale;
        if (agent!.IsDying)
            return; // killed before it could appear

        if (!TryLoadModel())
        {
            prototype = true;
            model = Scene.Create($"{agent.Archetype} 3D Prototype", Owner);
            Builder.BuildPrototype(agent.Archetype);
        }

        RefineGeometry();
        if (!IsBoss)
            CreateContactShadow();
        model!.SetLayer(BodyLayer);
        model.LocalScale *= IdentityModelScale();
        (modelPosition, modelScale, modelRotation) = (model.LocalPosition, model.LocalScale, model.LocalRotation);
        soleHeight = prototype ? LowestPoint() : -modelPosition.Y;
        if (animator.Exists())
            animator.Owner.GetOrAdd<EnemyAnimationEventRelay>().Initialize(this);

        FindLimbs();
        FindAttackOrigins();
        if (IsBoss)
            CreateBossRig();
        CaptureSurfaces();
        if (agent!.Archetype == EnemyArchetype.RuneCaster)
            CreateRuneCharge();

        StandOnFloor();
        if (IsSpecialist)
            SetSpecialistPhase(agent.BossPhase, dramatic: false);
        else
            SetBossPhase(agent.BossPhase, dramatic: false);
        SetHeroIntroHidden(HeroIntroEnemiesHidden);
    }

    private bool TryLoadModel()
    {
        if (EnemyModelProfile.LoadModel(App.Assets, ModelPath(agent!.Archetype)) is not { } authored)
            return false;
        model = authored.Create(Scene, authored.Name + " Model", Owner);
        modelProfile = model.Add<EnemyModelProfile>();
        modelProfile.Read(authored);
        modelProfile.ApplyPlacement();
        animator = modelProfile.Animator;
        return true;
    }

    private static string ModelPath(EnemyArchetype archetype) => archetype switch
    {
        EnemyArchetype.Chaser => "Enemies/RiftlingChaser",
        EnemyArchetype.RuneCaster => "Enemies/RiftlingRuneCaster",
        _ => $"Enemies/{archetype}",
    };

    /// <summary>Gives the plain cubes of a body cut edges, or the shape that their name asks for.</summary>
    private void RefineGeometry()
    {
        foreach (var renderer in RenderersBelow(model))
        {
            if (renderer is not MeshRenderer { Mesh: { } mesh } part || !EnemySignatureMeshes.IsPlainCube(mesh))
                continue;
            if (EnemySignatureMeshes.ReplacementFor(agent!.Archetype, part.Name, mesh) is { } signature)
            {
                part.Mesh = signature;
                SignatureGeometryPartCount++;
            }
            else
                part.Mesh = EnvironmentGeometryMeshes.BeveledBox;
        }
    }

    private void CreateContactShadow()
    {
        contactShadow = Scene.CreatePrimitive(Primitive.Quad, "Enemy Contact Shadow", Owner);
        contactShadow.LocalRotation = Rotations.Euler(90f, 0f, 0f);
        contactShadow.LocalScale = new(agent!.Kind.Footprint, 1f);
        var renderer = contactShadow.Get<MeshRenderer>()!;
        RuntimeMaterials.ApplyContactShadow(renderer);
        renderer.CastsShadow = renderer.ReceivesShadow = false;
    }

    /// <summary>The light that gathers in a rune caster's hand.</summary>
    private void CreateRuneCharge()
    {
        runeCharge = Scene.CreatePrimitive(Primitive.Sphere, "Rune Attack Charge", Owner);
        runeCharge.Layer = BodyLayer;
        RuntimeMaterials.ApplyGlow(runeCharge.Get<MeshRenderer>(), new(0.42f, 0.9f, 1f), 1.8f);
        runeCharge.ActiveSelf = false;
    }

    /// <summary>The enemy's root stands a metre above the floor; what belongs on the floor is lowered to it, at every size.</summary>
    private void StandOnFloor()
    {
        var scale = MathF.Max(Owner.LocalScale.Y, 0.01f);
        var floor = (ArenaFloor.Height - Position.Y) / scale;
        modelPosition.Y = floor - soleHeight;
        model!.LocalPosition = modelPosition;
        if (contactShadow.Exists())
            contactShadow.LocalPosition = new(0f, floor + ContactShadowLift / scale, 0f);
        if (bossAura.Exists())
            bossAura.Owner.LocalPosition = new(0f, floor + AuraLift / scale, 0f);
    }

    private float LowestPoint()
    {
        var lowest = float.PositiveInfinity;
        foreach (var renderer in RenderersBelow(model))
            lowest = MathF.Min(lowest, renderer.Bounds.Min.Y);
        return (lowest - Position.Y) / entityScale.Y;
    }

    private static List<Renderer> RenderersBelow(SceneObject? root)
    {
        var found = new List<Renderer>();
        if (root.Exists())
            root.GetInChildren(found, includeInactive: true);
        return found;
    }
}
