namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The part of a camera's picture that points take up, 0 to 1 on both axes from the lower left corner.</summary>
internal struct PictureBounds(Camera camera)
{
    private readonly Matrix4x4 toCamera = camera.View;
    private readonly float height = 0.5f / MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
    private readonly float aspect = camera.Aspect;

    public Vector2 Min { get; private set; } = Vector2.One;
    public Vector2 Max { get; private set; }

    /// <summary>Metres from the camera to the nearest point.</summary>
    public float Depth { get; private set; } = float.MaxValue;

    public int Points { get; private set; }
    public readonly Vector2 Size => Max - Min;
    public readonly Vector2 Center => (Min + Max) * 0.5f;

    public void Add(Vector3 point)
    {
        var seen = Vector3.Transform(point, toCamera);
        var depth = MathF.Abs(seen.Z) < 1e-6f ? 1e-6f : seen.Z;
        var place = new Vector2(0.5f) + new Vector2(seen.X / aspect, seen.Y) * (height / depth);
        (Min, Max, Depth) = (Vector2.Min(Min, place), Vector2.Max(Max, place), MathF.Min(Depth, seen.Z));
        Points++;
    }

    /// <summary>Adds the corners of a body's box.</summary>
    public void Add(Renderer renderer) => Add(renderer.Bounds);

    public void Add(in Bounds box)
    {
        var (low, high) = (box.Min, box.Max);
        for (var corner = 0; corner < 8; corner++)
            Add(new Vector3((corner & 1) == 0 ? low.X : high.X, (corner & 2) == 0 ? low.Y : high.Y, (corner & 4) == 0 ? low.Z : high.Z));
    }

    /// <summary>Adds every visible shape of a hero.</summary>
    public void Add(CharacterVisual hero, List<MeshRenderer> scratch)
    {
        scratch.Clear();
        hero.Owner.GetInChildren(scratch);
        foreach (var renderer in scratch)
            if (renderer.Enabled)
                Add(renderer);
    }

    /// <summary>Everything lies before the camera and keeps this far from the picture's edges.</summary>
    public readonly bool IsWithin(float margin)
        => Points > 0 && Depth > 0f && MathF.Min(Min.X, Min.Y) >= margin && MathF.Max(Max.X, Max.Y) <= 1f - margin;

    public override readonly string ToString()
        => Points == 0 ? "unavailable" : $"{Min.X:0.000}/{Min.Y:0.000}-{Max.X:0.000}/{Max.Y:0.000}@{Depth:0.00}";
}
