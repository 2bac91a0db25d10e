namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The signature effects of the three roles. The results tell whether the effect was shown.</summary>
public static class RoleSkillVfx
{
    /// <summary>Companions show smaller effects than the player's hero.</summary>
    public static float PresentationScale(SceneObject? actor) => 1f;

    public static bool PlayWindup(CharacterVisual? visual, SceneObject? actor, HeroRoleId role, Color color,
        Vector3 direction, float duration, float presentationAge) => false;

    public static bool PlayRidu(CharacterVisual? visual, SceneObject? actor, Color color, float radius,
        float presentationAge) => false;

    public static bool PlayZidu(CharacterVisual? visual, SceneObject? actor, Color color, float radius,
        float presentationAge) => false;

    public static bool PlayNoxCast(CharacterVisual? visual, SceneObject? actor, Vector3 direction, Color color,
        float scale, float presentationAge) => false;

    public static void PlayRiduBasicFinisher(CharacterVisual? visual, SceneObject? actor, Vector3 contact,
        Color color) { }

    public static void PlayZiduBasicImpact(CharacterVisual? visual, SceneObject? actor, Vector3 contact, Color color,
        float scale) { }

    public static void PlayZiduGuardImpact(CharacterVisual? visual, SceneObject? actor, Vector3 awayDirection,
        Color color, float strength, float presentationAge) { }

    public static void PlayNoxDetonation(Vector3 position, Vector3 incomingDirection, Color color, bool empowered,
        float presentationAge) { }

    public static void PlayTriadSynergy(Vector3 position, float scale) { }

    public static bool PlayNetworkHitResult(HeroRoleId role, NetworkRoleSkillHitResult result, Vector3 position,
        Vector3 direction, Color color, float presentationAge) => false;
}
