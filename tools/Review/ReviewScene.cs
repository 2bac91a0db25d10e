/*
 * Builds the whole set in the constructor: surroundings and camera first, then Zidu's model, then
 * the components that the variant needs. ShieldPreview stops early, with a turned model that plays
 * one state and has no walls, movement or targets. The other variants get a movement that knows
 * the walls and the pillar, and from Attack on also targets and practice combat. The caller
 * reaches the result through Actor.
 */
namespace Pellwicks.Tovrin.Review;

/// <summary>What is under review. Each variant adds to the one before it, except that the shield alone does not roll.</summary>
public enum ReviewVariant { Dash, Roll, Attack, Shield, ShieldRoll, ShieldPreview }

/// <summary>The test set: a floor with a line at every metre, a corner of two walls, a pillar, and for the attacks two targets.</summary>
public sealed class ReviewScene
{
    /// <summary>Zidu's shield reaches this far from his middle while he walks.</summary>
    private const float ShieldWalkRadius = 1.2f;

    /// <summary>
    /// In metres from the middle: 20 gives 41 lines in each direction, on a floor 44 metres wide.
    /// </summary>
    private const int FloorReach = 20;

    private readonly Scene scene;

    public ReviewScene(Scene scene, ReviewVariant variant)
    {
        this.scene = scene;
        // Compares by the order of the enum, as the flags below do, so a new variant must be put
        // in the right place. True for Shield, ShieldRoll and ShieldPreview.
        var hasShield = variant >= ReviewVariant.Shield;
        var camera = AddSurroundings();
        var model = Model.Load(scene.App.Assets, hasShield ? "Review/ZiduShield" : "Review/Zidu")
            ?? throw new FileNotFoundException("Zidu's model for the review is missing. Run tools/Sculptor.");
        Actor = model.Create(scene, "Zidu");
        Actor.Add<CharacterModelProfile>().Read(model);
        if (hasShield)
            Actor.Add<ZiduShieldClearance>();
        if (variant == ReviewVariant.ShieldPreview)
        {
            Actor.Rotation = Rotations.Euler(0f, 130f, 0f);
            Actor.Get<Animator>()!.Play(ZiduShieldPreview.State);
            Actor.Add<ZiduShieldPreview>();
            return;
        }

        var movement = Actor.Add<ZiduReviewMovement>();
        (movement.Actor, movement.ReviewCamera) = (Actor.Get<Animator>(), camera);
        (movement.RollReview, movement.AttackReview) = (variant >= ReviewVariant.Roll, variant >= ReviewVariant.Attack);
        // By now Shield has the roll and attack flags as well, since it comes after both in the
        // enum. Only ShieldRoll gets the shield roll and its walking radius.
        movement.ShieldReview = hasShield;
        if (variant == ReviewVariant.ShieldRoll)
            (movement.ShieldRollReview, movement.ShieldWalkClearanceRadius) = (true, ShieldWalkRadius);
        // The walls meet without a gap: the first ends at z = 2 + 5 = 7, where the second begins
        // (7.2 - 0.2), and both have their outer edge at x = -3.4. With their middle at 1 and a
        // height of 2 they stand on the floor.
        movement.ReviewObstacles.AddRange([AddWall(new(-3.2f, 1f, 2f), new(0.4f, 2f, 10f)),
            AddWall(new(1f, 1f, 7.2f), new(8.8f, 2f, 0.4f)), AddPillar(new(-0.6f, 1f, 4.2f))]);
        if (movement.AttackReview)
            AddPractice(movement, hasShield);
    }

    public SceneObject Actor { get; }

    private void AddPractice(ZiduReviewMovement movement, bool hasShield)
    {
        var combat = Actor.Add<ZiduPracticeCombat>();
        // Where the clips have shield and fist at the impact.
        (combat.Movement, combat.LocalContact) = (movement, hasShield ? new(-0.15f, 1.1f, 1.4f) : new(0.2f, 1.2f, 1.3f));
        // Copies the list as it is now, so the walls and the pillar must already be in it.
        combat.Occluders.AddRange(movement.ReviewObstacles);
        combat.Targets.AddRange([AddTarget(new(3f, 0f, 0f)), AddTarget(new(4f, 0f, 2.6f))]);
        // Targets block the body through a list of their own, and are not among the occluders.
        // AddTarget has set each collider.
        movement.ReviewBodyObstacles.AddRange(combat.Targets.Select(target => target.HitCollider!));
        Actor.Add<ZiduPracticeImpactFeedback>().Combat = combat;
        if (!hasShield)
            return;
        var sweep = combat.ShieldVolume = Actor.Add<ZiduShieldContactVolume>();
        sweep.LocalStart = new(-0.15f, 1.1f, 0.4f);
        // The eight corners of a box, two values on each axis. Its middle from side to side is
        // (-0.6 + 0.3) / 2 = -0.15, the same x as the sweep's start and the contact point.
        sweep.SweepMesh = new("Shield Sweep")
        {
            Vertices = (from x in new[] { -0.6f, 0.3f } from y in new[] { 0.45f, 1.8f } from z in new[] { 0.4f, 1.5f }
                        select new Vector3(x, y, z)).ToArray(),
        };
    }

    private Camera AddSurroundings()
    {
        scene.Look.Ambient = new(0.4f, 0.42f, 0.5f);
        var sun = scene.Create<Light>("Sun");
        (sun.Kind, sun.Intensity, sun.Shadows, sun.Rotation) = (LightKind.Directional, 1.5f, ShadowKind.Soft, Rotations.Euler(55f, -30f, 0f));
        // Half its thickness below zero, so that its top lies at height 0, where walls and targets
        // stand.
        AddShape(Primitive.Cube, "Floor", new(0f, -0.05f, 0f), new(2f * FloorReach + 4f, 0.1f, 2f * FloorReach + 4f), new(0.3f, 0.31f, 0.34f));
        for (var metre = -FloorReach; metre <= FloorReach; metre++)
        {
            // Centred on the floor's top, a line stands out by half a millimetre and is not hidden
            // in it.
            AddShape(Primitive.Cube, "Line", new(metre, 0f, 0f), new(0.02f, 0.001f, 2f * FloorReach), new(0.4f, 0.42f, 0.46f)).CastsShadow = false;
            AddShape(Primitive.Cube, "Line", new(0f, 0f, metre), new(2f * FloorReach, 0.001f, 0.02f), new(0.4f, 0.42f, 0.46f)).CastsShadow = false;
        }

        var camera = scene.Create<Camera>("Review Camera");
        (camera.Position, camera.FieldOfView) = (new(0f, 2.8f, -6f), 42f);
        (camera.Background, camera.BackgroundColor) = (CameraBackground.Color, new(0.12f, 0.14f, 0.19f));
        camera.Owner.LookAt(Vectors.Up * 1.1f);
        camera.Add<AudioListener>();
        return camera;
    }

    private BoxCollider AddWall(Vector3 middle, Vector3 size)
        => AddShape(Primitive.Cube, "Wall", middle, size, new(0.46f, 0.44f, 0.42f)).Add<BoxCollider>();

    private CylinderCollider AddPillar(Vector3 middle)
        => AddShape(Primitive.Cylinder, "Pillar", middle, Vector3.One, new(0.46f, 0.44f, 0.42f)).Add<CylinderCollider>();

    /// <summary>
    /// The place is that of the feet: the capsule's middle is 1 above it and its height is 2, so it
    /// reaches from the floor to 2.
    /// </summary>
    private ZiduPracticeTarget AddTarget(Vector3 floor)
    {
        var target = scene.Create<ZiduPracticeTarget>("Practice Target");
        target.Position = floor;
        var collider = target.Add<CapsuleCollider>();
        (collider.Center, collider.Radius, collider.Height) = (Vectors.Up, 0.4f, 2f);
        (target.HitCollider, target.Visual) = (collider, scene.Create("Dummy", target.Owner));
        // As wide as the collider, 0.8 being twice its radius, so that what is seen matches what
        // is hit.
        target.Surface = AddShape(Primitive.Capsule, "Pad", Vectors.Up, new(0.8f, 1f, 0.8f), Color.White, target.Visual);
        return target;
    }

    /// <summary>
    /// The place is relative to the parent if there is one. Each shape gets a new material, so its
    /// colour does not spread to others.
    /// </summary>
    private MeshRenderer AddShape(Primitive shape, string name, Vector3 place, Vector3 size, Color color, SceneObject? parent = null)
    {
        var renderer = scene.CreatePrimitive(shape, name, parent).Get<MeshRenderer>()!;
        renderer.Owner.SetLocal(place, Quaternion.Identity, size);
        renderer.SharedMaterial = new(Shader.Tint);
        renderer.Material.Values.Color = color;
        return renderer;
    }
}
