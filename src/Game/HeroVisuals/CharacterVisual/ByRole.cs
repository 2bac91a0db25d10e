namespace Pellwicks.Tovrin.HeroVisuals;

internal static class ByRole
{
    /// <summary>The role's own one of three values.</summary>
    public static float Pick(this HeroRoleId role, float ridu, float zidu, float nox) => role switch
    {
        HeroRoleId.Ridu => ridu,
        HeroRoleId.Zidu => zidu,
        _ => nox,
    };
}
