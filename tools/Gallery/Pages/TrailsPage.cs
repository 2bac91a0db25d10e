namespace Pellwicks.Tovrin.Gallery;

/// <summary>Glowing bodies that fly in circles and leave trails.</summary>
public sealed class TrailsPage : Page
{
    private readonly List<MeshRenderer> fliers = [];

    protected override void Created()
    {
        Look(new(0, 5.5f, -6.5f), new(0, 0.7f, 0));
        Daylight();
        Color[] colors = [new(0.22f, 0.78f, 1f), new(0.68f, 0.25f, 1f), new(1f, 0.42f, 0.12f)];
        foreach (var color in colors)
        {
            var flier = Body(Primitive.Sphere, Vector3.Zero, color, "Rune");
            flier.Owner.LocalScale = new(0.22f);
            Glow(flier, color, 2f);
            fliers.Add(flier);
            Place(fliers.Count - 1);

            var trail = flier.Owner.Add<TrailRenderer>();
            trail.Seconds = 0.5f;
            trail.MinVertexDistance = 0.06f;
            trail.WidthMultiplier = 0.2f;
            trail.Width = new((0f, 1f), (0.4f, 0.5f), (1f, 0f));
            trail.CapVertices = trail.CornerVertices = 2;
            trail.StartColor = color.Lighten(0.3f);
            trail.EndColor = color.WithAlpha(0f);
            trail.SharedMaterial = flier.SharedMaterial;
        }
    }

    protected override void Step(float dt)
    {
        for (var i = 0; i < fliers.Count; i++)
            Place(i);
    }

    private void Place(int i)
    {
        var angle = (float)Clock.Time * (2.6f + i * 0.5f) + i * 2f;
        fliers[i].Position = new(MathF.Cos(angle) * (1.3f + i * 0.8f), 0.8f + 0.4f * MathF.Sin(angle * 2f), MathF.Sin(angle) * (1.1f + i * 0.6f));
    }
}
