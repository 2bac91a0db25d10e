namespace Pellwicks.Tovrin.Gallery;

/// <summary>What attacks draw on the ground ahead of themselves, at several moments and for every kind of danger.</summary>
public sealed class WarningsPage : Page
{
    private static readonly Mesh Ground = new("Ground")
    {
        Vertices = [new(-0.5f, 0, -0.5f), new(0.5f, 0, -0.5f), new(0.5f, 0, 0.5f), new(-0.5f, 0, 0.5f)],
        Uvs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)],
        Triangles = [0, 2, 1, 0, 3, 2],
    };

    private readonly List<MeshRenderer> warnings = [];

    protected override void Created()
    {
        Look(new(0, 10, -11), new(0, 0, 0.6f));
        Daylight();
        Color red = new(1f, 0.28f, 0.16f, 0.82f), violet = new(0.8f, 0.3f, 1f, 0.85f), cyan = new(0.2f, 0.9f, 1f, 0.85f);
        Add(new(-5f, 0, 1.5f), new(3.4f, 1, 3.4f), red, circle: true, 0.15f, 0);
        Add(new(-1.2f, 0, 2.5f), new(3.4f, 1, 3.4f), red, circle: true, 0.6f, 0);
        Add(new(2.6f, 0, 2.6f), new(3.4f, 1, 3.4f), red, circle: true, 0.95f, 0);
        Add(new(6f, 0, 0.5f), new(4f, 1, 4f), violet, circle: true, 0.5f, 1);
        Add(new(-5.4f, 0, -3.4f), new(0.9f, 1, 6f), red, circle: false, 0.35f, 0, 60f);
        Add(new(0.6f, 0, -2f), new(1.3f, 1, 7f), cyan, circle: false, 0.6f, 2, 75f);
        Add(new(2.4f, 0, -5f), new(1.3f, 1, 7f), violet, circle: false, 0.9f, 3, 85f);

        AddFissure(new(-7f, 0, -1.5f), 25f, 0.4f, 0.45f);
        AddFissure(new(7.2f, 0, -4.5f), -35f, 0.97f, 0.9f);

        for (var i = 0; i < 3; i++)
        {
            var body = Body(Primitive.Capsule, new(-1.2f + 3.8f * i, 0.9f, 2.5f - i), new(0.32f, 0.26f, 0.4f));
            body.Owner.LocalScale = new(0.8f, 0.9f, 0.8f);
            var shadow = Scene.Create<MeshRenderer>("Contact Shadow");
            shadow.Mesh = Ground;
            shadow.Position = body.Position.WithY(0.03f);
            shadow.Owner.LocalScale = new(1.5f, 1, 1.5f);
            shadow.SharedMaterial = new(Shader.ContactShadow);
        }
    }

    protected override void Step(float dt)
    {
        foreach (var warning in warnings)
            warning.Overrides.Progress = Maths.Repeat(warning.Overrides.Progress + dt * 0.01f, 1f);
    }

    private void Add(Vector3 at, Vector3 size, Color color, bool circle, float progress, int pattern, float degrees = 0f)
    {
        var warning = Scene.Create<MeshRenderer>("Warning");
        warning.Mesh = Ground;
        warning.Position = at.WithY(0.045f + 0.002f * warnings.Count);
        warning.Rotation = Rotations.Euler(0, degrees, 0);
        warning.Owner.LocalScale = size;
        warning.SharedMaterial = new(Shader.Telegraph);
        warning.Overrides.Color = color;
        warning.Overrides.Progress = progress;
        warning.Overrides.ShapeMode = circle ? 0f : 1f;
        warning.Overrides.HazardPattern = pattern;
        warning.Overrides.BoundaryContrast = 1f;
        warning.CastsShadow = false;
        warnings.Add(warning);
    }

    /// <summary>The same material on a jagged ribbon is a crack that tears open.</summary>
    private void AddFissure(Vector3 at, float degrees, float progress, float alpha)
    {
        const int Rows = 13;
        const float Length = 6f, Width = 0.7f;
        var vertices = new Vector3[Rows * 2];
        var uvs = new Vector2[Rows * 2];
        var triangles = new List<int>();
        for (var i = 0; i < Rows; i++)
        {
            var t = i / (Rows - 1f);
            var swell = MathF.Sin(MathF.PI * t);
            var middle = MathF.Sin(Length * 1.31f + i * 8.73f) * Width * 0.38f * swell;
            var half = (0.28f + 0.22f * swell) * Width;
            (vertices[i * 2], vertices[i * 2 + 1]) = (new(middle - half, 0, t * Length), new(middle + half, 0, t * Length));
            (uvs[i * 2], uvs[i * 2 + 1]) = (new(0, t), new(1, t));
            if (i > 0)
                triangles.AddRange([i * 2 - 2, i * 2, i * 2 - 1, i * 2 - 1, i * 2, i * 2 + 1]);
        }

        Add(at, Vector3.One, new(1f, 0.35f, 0.14f, alpha), circle: false, progress, 0, degrees);
        warnings[^1].Mesh = new("Fissure") { Vertices = vertices, Uvs = uvs, Triangles = triangles.ToArray() };
        warnings[^1].Overrides.Detail = 10f;
        warnings[^1].Overrides.BoundaryContrast = 0f;
    }
}
