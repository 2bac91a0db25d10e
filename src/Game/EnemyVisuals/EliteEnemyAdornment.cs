namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The horns, plates or cores that mark an elite, circling its body.</summary>
public sealed class EliteEnemyAdornment : Component
{
    private EliteModifier modifier;
    private SceneObject? rotatingRoot;

    private float DegreesPerSecond => modifier switch { EliteModifier.Volatile => 95f, EliteModifier.Bulwark => 34f, _ => 8f };

    public void Configure(EliteModifier elite)
    {
        modifier = elite;
        rotatingRoot = Scene.Create($"{elite} Elite Adornment", Owner);
        SetHidden(EnemyVisual.HeroIntroEnemiesHidden);
        switch (elite)
        {
            case EliteModifier.Charger:
                foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                    CreatePart(Primitive.Cylinder, side < 0f ? "Charge Horn Left" : "Charge Horn Right", new(0.38f * side, 0.85f, 0.58f),
                        new(0.13f, 0.55f, 0.13f), Rotations.Euler(62f, 0f, -18f * side), new(1f, 0.45f, 0.1f));
                break;
            case EliteModifier.Bulwark:
                for (var i = 0; i < 3; i++)
                    CreatePart(Primitive.Cube, $"Aegis Plate {i + 1}", Around(120f * i, 1.25f, 0.25f), new(0.72f, 0.95f, 0.12f),
                        Rotations.Euler(0f, 120f * i, 0f), new(0.2f, 0.78f, 1f));
                break;
            default:
                for (var i = 0; i < 4; i++)
                    CreatePart(Primitive.Sphere, $"Volatile Core {i + 1}", Around(90f * i, 0.9f, 0.45f), new(0.28f), Quaternion.Identity,
                        new(1f, 0.22f, 0.32f));
                break;
        }

        static Vector3 Around(float degrees, float away, float height) => Vectors.Forward.Turned(degrees) * away + Vectors.Up * height;
    }

    public void SetHidden(bool value)
    {
        if (rotatingRoot.Exists())
            rotatingRoot.ActiveSelf = !value;
    }

    protected override void Step(float dt)
    {
        if (!rotatingRoot.Exists())
            return;
        rotatingRoot.Rotate(0f, DegreesPerSecond * dt, 0f);
        if (modifier == EliteModifier.Volatile)
            rotatingRoot.LocalScale = new(1f + 0.09f * MathF.Sin(9f * (float)Clock.Time));
    }

    private void CreatePart(Primitive primitive, string partName, Vector3 position, Vector3 scale, Quaternion rotation, Color color)
    {
        var part = Scene.CreatePrimitive(primitive, partName, rotatingRoot);
        part.SetLocal(position, rotation, scale);
        RuntimeMaterials.ApplyCharacterTint(part.Get<MeshRenderer>(), color);
    }
}
