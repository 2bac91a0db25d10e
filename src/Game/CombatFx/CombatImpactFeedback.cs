namespace Pellwicks.Tovrin.CombatFx;

/// <summary>What a hero's own blows and wounds do to the camera and the hands.</summary>
public static class CombatImpactFeedback
{
    public static int GuardSurvivalFeedbacks => 0;
    public static int AegisSurvivalFeedbacks => 0;
    public static int DodgeSurvivalFeedbacks => 0;
    public static CombatHaptic LastSurvivalHaptic => default;
    public static float LastSurvivalCameraShake => 0f;

    public static void HeroBasicAttack(HeroRoleId role, int comboStep) { }
    public static void HeroSkill(HeroRoleId role) { }
    public static void PlayerDamage(float damage, bool guarded) { }
    public static float SurvivalCameraDuration(NetworkSurvivalOutcome outcome) => 0f;
    public static void PlayerSurvival(NetworkSurvivalOutcome outcome, float presentationAge) { }
}
