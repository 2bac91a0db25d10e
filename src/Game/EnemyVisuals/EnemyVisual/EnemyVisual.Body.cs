namespace Pellwicks.Tovrin.EnemyVisuals;

// How a body comes to be, once for each enemy.
public sealed partial class EnemyVisual
{
    /// <summary>The layer of all enemy bodies, which the light behind the hero's target shines on alone.</summary>
    private const int BodyLayer = 29;

    private const float ContactShadowLift = 0.018f;

    private bool prototype; // built from simple shapes
    private bool authoredGeometry;
    private bool identityScaleApplied;
    private Vector3 entityScale; // the enemy's own size
    private Vector3 modelPosition;
    private Vector3 modelScale;
    private Quaternion modelRotation;
    private float soleHeight; // of the body's lowest point, where its author drew it
    private SceneObject? contactShadow;
    private SceneObject? runeCharge;
    private SceneObject? leftArm, rightArm, leftLeg, rightLeg, head;
    private Quaternion leftArmBase, rightArmBase, leftLegBase, rightLegBase, headBase;
    private SceneObject? bossCore, bossCrown;

    public int BeveledGeometryPartCount { get; private set; }
    public int SignatureGeometryPartCount { get; private set; }
    public bool IdentityPresentationReady => model.Exists() && identityScaleApplied;
    public bool UsesImportedSkinnedModel => false;
    public bool ProductionModelContractReady => false;
    public bool AttackOriginReady => false;
    public bool ContactShadowReady
        => agent != null && (IsBoss || (contactShadow.Exists() && contactShadow.Parent == Owner && contactShadow.Layer == 0));
    public bool GeometryDetailReady => model.Exists() && ContactShadowReady
        && (authoredGeometry || BeveledGeometryPartCount + SignatureGeometryPartCount > 0);
    public bool RuneChargeReady => agent is not { Archetype: EnemyArchetype.RuneCaster } || runeCharge.Exists();
    public bool CombatLightingLayerReady => false;
    public bool AnimationEventBridgeReady => false;
    public int ProductionSkinnedRendererCount => 0;
    public int ProductionLodCount => 0;
    public float AttackOriginLocalHeight => 0f;

    private void CreateBody()
    {
        if (IsWardenBoss)
            arrivalRemaining = arrivalDuration = WardenArrivalSeconds;
        entityScale = Owner.LocalScale;
        if (Get<MeshRenderer>() is { } placeholder)
            placeholder.Enabled = false;

        prototype = true;
        model = Scene.Create($"{agent!.Archetype} 3D Prototype", Owner);
        BuildPrototype();
        RefineGeometry();
        SetLayer(model, BodyLayer);
        model.LocalScale *= IdentityModelScale();
        identityScaleApplied = true;
        (modelPosition, modelScale, modelRotation) = (model.LocalPosition, model.LocalScale, model.LocalRotation);
        soleHeight = prototype ? LowestPoint() : 0f;
        FindRig();
        if (!IsBoss)
            CreateContactShadow();
        if (agent.Archetype == EnemyArchetype.RuneCaster)
            CreateRuneCharge();

        Owner.LocalScale = entityScale * ArrivalScale;
        StandOnFloor();
    }

    /// <summary>Gives the plain cubes of a body cut edges, or the shape that their name asks for.</summary>
    private void RefineGeometry()
    {
        var parts = new List<MeshRenderer>();
        model!.GetInChildren(parts, includeInactive: true);
        foreach (var part in parts)
        {
            if (!EnemySignatureMeshes.IsPlainCube(part.Mesh))
                continue;
            if (EnemySignatureMeshes.ReplacementFor(agent!.Archetype, part.Name, part.Mesh!) is { } signature)
            {
                part.Mesh = signature;
                SignatureGeometryPartCount++;
            }
            else
            {
                part.Mesh = EnvironmentGeometryMeshes.BeveledBox;
                BeveledGeometryPartCount++;
            }
        }

        authoredGeometry = BeveledGeometryPartCount + SignatureGeometryPartCount == 0;
    }

    private void FindRig()
    {
        leftArm ??= FindPart("Arm L");
        rightArm ??= FindPart("Arm R");
        leftLeg ??= FindPart("Leg L");
        rightLeg ??= FindPart("Leg R");
        head = FindPart("Head");
        leftArmBase = RestOf(leftArm);
        rightArmBase = RestOf(rightArm);
        leftLegBase = RestOf(leftLeg);
        rightLegBase = RestOf(rightLeg);
        headBase = RestOf(head);

        static Quaternion RestOf(SceneObject? part) => part?.LocalRotation ?? Quaternion.Identity;
    }

    private SceneObject? FindPart(string name) => model!.Name == name ? model : model.Find(name);

    private void CreateContactShadow()
    {
        contactShadow = Scene.CreatePrimitive(Primitive.Quad, "Enemy Contact Shadow", Owner);
        contactShadow.LocalRotation = Rotations.Euler(90f, 0f, 0f);
        contactShadow.LocalScale = agent!.Archetype switch
        {
            EnemyArchetype.Chaser => new(0.82f, 0.66f, 1f),
            EnemyArchetype.RuneCaster => new(0.96f, 0.86f, 1f),
            EnemyArchetype.MoonwellCorruptor => new(1.14f, 1f, 1f),
            EnemyArchetype.VaultCustodian => new(1.12f, 0.94f, 1f),
            EnemyArchetype.TrialChampion => new(1.04f, 0.86f, 1f),
            _ => new(0.96f, 0.82f, 1f),
        };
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

    /// <summary>The enemy's root stands a metre above the floor; its body and its shadow belong on it, at every size.</summary>
    private void StandOnFloor()
    {
        var floor = (ArenaFloor.Height - Position.Y) / MathF.Max(Owner.LocalScale.Y, 0.01f);
        modelPosition.Y = floor - soleHeight;
        model!.LocalPosition = modelPosition;
        if (contactShadow.Exists())
            contactShadow.LocalPosition = new(0f, floor + ContactShadowLift / MathF.Max(Owner.LocalScale.Y, 0.01f), 0f);
    }

    private float LowestPoint()
    {
        var parts = new List<MeshRenderer>();
        model!.GetInChildren(parts, includeInactive: true);
        var lowest = float.PositiveInfinity;
        foreach (var part in parts)
            lowest = MathF.Min(lowest, part.Bounds.Min.Y);
        return (lowest - Position.Y) / entityScale.Y;
    }

    private static void SetLayer(SceneObject? root, int layer)
    {
        if (!root.Exists())
            return;
        root.Layer = layer;
        foreach (var child in root.Children)
            SetLayer(child, layer);
    }
}
