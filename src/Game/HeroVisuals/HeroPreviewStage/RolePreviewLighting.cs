namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The light in which a role looks best: from above, from behind and from the front.</summary>
internal readonly record struct RolePreviewLighting(
    Color KeyColor, Color RimColor, Color FillColor, float KeyIntensity, float RimIntensity, float FillIntensity)
{
    private const float SmallPicture = 0.62f;

    public static RolePreviewLighting For(HeroRoleId role, bool showcase) => (role, showcase) switch
    {
        (HeroRoleId.Ridu, true) => new(new(0.78f, 0.9f, 1f), new(0.25f, 0.82f, 1f), new(0.9f, 0.95f, 1f), 8.2f, 5.8f, 3.2f),
        (HeroRoleId.Zidu, true) => new(new(1f, 0.8f, 0.62f), new(0.28f, 0.78f, 1f), new(1f, 0.92f, 0.82f), 5f, 5.2f, 1.5f),
        (HeroRoleId.Zidu, false) => For(role, true) with { KeyIntensity = 5.58f, RimIntensity = 3.224f, FillIntensity = 2.728f },
        (_, true) => new(new(0.84f, 0.7f, 1f), new(1f, 0.32f, 0.76f), new(0.92f, 0.94f, 1f), 9.4f, 6.4f, 6.2f),
        _ => For(role, true).Times(SmallPicture),
    };

    private RolePreviewLighting Times(float factor) => this with
    {
        KeyIntensity = KeyIntensity * factor, RimIntensity = RimIntensity * factor, FillIntensity = FillIntensity * factor,
    };
}
