namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>How a role takes a blow and falls. Angles are degrees, distances metres, all at strength 1.</summary>
public readonly record struct HitReactionProfile(
    float Duration, float GuardedDuration, float StrengthScale, float Travel, float Pitch, float Twist, float Roll,
    float DownedDuration, float DownedTravel, float DownedDrop, float DownedTilt, float DownedTwist)
{
    public static HitReactionProfile For(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => new(0.2f, 0.14f, 1.08f, 0.19f, 13f, 8f, 18f, 0.32f, 0.34f, 0.46f, 82f, 8f),
        HeroRoleId.Zidu => new(0.3f, 0.2f, 0.72f, 0.09f, 7f, 3f, 9f, 0.5f, 0.13f, 0.48f, 38f, -5f),
        HeroRoleId.Nox => new(0.27f, 0.17f, 0.94f, 0.15f, 16f, 12f, 20f, 0.42f, 0.24f, 0.5f, 68f, 28f),
        _ => new(0.25f, 0.17f, 1f, 0.14f, 10f, 6f, 12f, 0.4f, 0.22f, 0.46f, 72f, 0f),
    };
}
