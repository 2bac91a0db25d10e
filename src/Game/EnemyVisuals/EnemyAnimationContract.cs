namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The names by which the code and an authored enemy model understand each other. A model may lack any of them.</summary>
public static class EnemyAnimationContract
{
    public const string Spawn = "Spawn";
    public const string Attack = "Attack";
    public const string Skill = "Skill";
    public const string Hit = "Hit";
    public const string Stagger = "Stagger";
    public const string Death = "Death";
    public const string Phase2 = "Phase2";
    public const string Phase3 = "Phase3";
    public const string WeakPointOpen = "WeakPointOpen";
    public const string WeakPointHit = "WeakPointHit";
    public const string BossPhase = "BossPhase";
    public const string Speed = "Speed";
    public const string IsMoving = "IsMoving";
    public const string IsStaggered = "IsStaggered";
    public const string IsDying = "IsDying";
    public const string WeakPointActive = "WeakPointActive";
    public const string HitDirectionX = "HitDirectionX";
    public const string HitDirectionZ = "HitDirectionZ";
    public const string HitStrength = "HitStrength";
    public const string ActionSpeed = "ActionSpeed";
    public const string ImpactNormalizedTime = "ImpactNormalizedTime";

    /// <summary>Where in the clips the blow lands and the skill is released.</summary>
    public const float AttackContactNormalizedTime = 0.72f;
    public const float SkillReleaseNormalizedTime = 0.64f;
}
