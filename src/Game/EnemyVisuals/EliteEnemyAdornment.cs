/*
 * Builds a small set of tinted parts around an elite's body and keeps them turning. Configure
 * chooses the parts by modifier and hangs them on one rotating root, so Step only has to turn and
 * scale that root. FadeWithDeath stores a size that the next Step applies, and SetHidden switches
 * the root on or off. Before Configure has made the root, Step and SetHidden do nothing.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The horns, plates or cores that mark an elite, circling its body.</summary>
public sealed class EliteEnemyAdornment : Component
{
    private const float Drop = 0.4f; // the body hangs this much lower than its root
    /// <summary>
    /// The signs have shrunk away by progress 0.4, well before the death ends.
    /// </summary>
    private const float GoneAt = 0.4f; // of the wearer's death

    // As large as the cylinder and the cube that they are made from.
    private static readonly Mesh Horn = Shapes.Tube("Charge Horn", 6, (new(0f, -1f, 0f), 0f), (new(0f, -0.96f, 0f), 0.5f), (new(0f, 0f, 0f), 0.4f),
        (new(0f, 1f, 0f), 0f));

    private static readonly Mesh Aegis = Shapes.Plate("Aegis Plate", 1f, 0.62f, Vector2.Zero,
        new(-0.5f, 0.3f), new(0f, 0.5f), new(0.5f, 0.3f), new(0.42f, -0.2f), new(0f, -0.5f), new(-0.42f, -0.2f));

    private EliteModifier modifier;
    private SceneObject? rotatingRoot;
    /// <summary>
    /// Size factor from the death, 1 while the wearer lives.
    /// </summary>
    private float shown = 1f;

    private float DegreesPerSecond => modifier switch { EliteModifier.Volatile => 95f, EliteModifier.Bulwark => 34f, _ => 8f };

    public void Configure(EliteModifier elite)
    {
        modifier = elite;
        rotatingRoot = Scene.Create($"{elite} Elite Adornment", Owner);
        rotatingRoot.LocalPosition = -Vectors.Up * Drop;
        // Has to follow the creation of the root, or it would have no effect; an elite configured
        // while enemies are hidden thus starts hidden too.
        SetHidden(EnemyVisual.HeroIntroEnemiesHidden);
        switch (elite)
        {
            case EliteModifier.Charger:
                // The side mirrors both the place and the roll: the left horn sits at x -0.38 with
                // a roll of 18 degrees, the right at 0.38 with -18.
                foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                    CreatePart(Horn, side < 0f ? "Charge Horn Left" : "Charge Horn Right", new(0.38f * side, 0.85f, 0.58f),
                        new(0.13f, 0.55f, 0.13f), Rotations.Euler(62f, 0f, -18f * side), new(1f, 0.45f, 0.1f));
                break;
            case EliteModifier.Bulwark:
                // Each plate is turned by the same angle at which it is placed: 0, 120 and 240
                // degrees.
                for (var i = 0; i < 3; i++)
                    CreatePart(Aegis, $"Aegis Plate {i + 1}", Around(120f * i, 1.25f, 0.25f), new(0.72f, 0.95f, 0.12f),
                        Rotations.Euler(0f, 120f * i, 0f), new(0.2f, 0.78f, 1f));
                break;
            // Takes Volatile and any modifier without a case of its own.
            default:
                for (var i = 0; i < 4; i++)
                    CreatePart(Primitives.MeshOf(Primitive.Sphere), $"Volatile Core {i + 1}", Around(90f * i, 0.9f, 0.45f),
                        new(0.28f), Quaternion.Identity, new(1f, 0.22f, 0.32f));
                break;
        }

        static Vector3 Around(float degrees, float away, float height) => Vectors.Forward.Turned(degrees) * away + Vectors.Up * height;
    }

    public void SetHidden(bool value)
    {
        if (rotatingRoot.Exists())
            rotatingRoot.ActiveSelf = !value;
    }

    /// <summary>Goes with a body that dies: without it the signs would hang in the air.</summary>
    /// <param name="progress">Of the death, 0 to 1.</param>
    public void FadeWithDeath(float progress) => shown = 1f - Maths.SmoothStep(progress / GoneAt);

    protected override void Step(float dt)
    {
        if (!rotatingRoot.Exists())
            return;
        rotatingRoot.Rotate(0f, DegreesPerSecond * dt, 0f);
        // The pulse multiplies the death size, swinging between 0.91 and 1.09 of it, so it can't
        // bring back signs that have already faded to zero.
        rotatingRoot.LocalScale = new(shown * (modifier == EliteModifier.Volatile ? 1f + 0.09f * MathF.Sin(9f * (float)Clock.Time) : 1f));
    }

    private void CreatePart(Mesh shape, string partName, Vector3 position, Vector3 scale, Quaternion rotation, Color color)
    {
        var part = Scene.Create<MeshRenderer>(partName, rotatingRoot);
        part.Mesh = shape;
        part.Owner.SetLocal(position, rotation, scale);
        RuntimeMaterials.ApplyCharacterTint(part, color);
    }
}
