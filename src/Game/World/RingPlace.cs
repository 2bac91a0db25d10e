namespace Pellwicks.Tovrin.World;

/// <summary>One of several places around a middle. Almost everything in the temple stands in rings.</summary>
public readonly record struct RingPlace(int Index, float Angle)
{
    public bool IsEven => Index % 2 == 0;
    public float Degrees => Angle * Maths.RadiansToDegrees;
    public Vector3 Outward => new(MathF.Cos(Angle), 0f, MathF.Sin(Angle));

    /// <summary>Turns a piece so that its x axis points away from the middle.</summary>
    public Vector3 XOutward => new(0f, -Degrees, 0f);

    /// <summary>Turns a piece so that its z axis points away from the middle.</summary>
    public Vector3 ZOutward => new(0f, 90f - Degrees, 0f);

    /// <summary>Turns a piece so that it looks at the middle.</summary>
    public Vector3 ZInward => new(0f, -90f - Degrees, 0f);

    public Vector3 At(float radius, float height = 0f) => Outward * radius + Vectors.Up * height;

    /// <param name="offset">The angle of the first place, in radians.</param>
    public static IEnumerable<RingPlace> All(int count, float offset = 0f)
    {
        for (var i = 0; i < count; i++)
            yield return new(i, MathF.Tau * i / count + offset);
    }
}
