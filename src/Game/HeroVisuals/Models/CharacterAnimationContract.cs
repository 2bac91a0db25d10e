namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The names by which the code and an authored hero model understand each other. A model may lack any of them.</summary>
public static class CharacterAnimationContract
{
    public const string Spawn = "Spawn";
    public const string Attack = "Attack";
    public const string Attack1 = "Attack1";
    public const string Attack2 = "Attack2";
    public const string Attack3 = "Attack3";
    public const string Dash = "Dash";
    public const string Skill = "Skill";
    public const string Hit = "Hit";
    public const string BossRuneHit = "BossRuneHit";
    public const string BossRuneDodge = "BossRuneDodge";
    public const string BossRuneIntercept = "BossRuneIntercept";
    public const string Pivot = "Pivot";
    public const string LocomotionStart = "LocomotionStart";
    public const string LocomotionStop = "LocomotionStop";
    public const string Speed = "Speed";
    public const string MoveDirectionX = "MoveDirectionX";
    public const string MoveDirectionZ = "MoveDirectionZ";
    public const string TurnRate = "TurnRate";
    public const string LocomotionRate = "LocomotionRate";
    public const string LocomotionPhase = "LocomotionPhase";
    public const string PivotDirection = "PivotDirection";
    public const string ActionPhase = "ActionPhase";
    public const string ActionSpeed = "ActionSpeed";
    public const string HitDirectionX = "HitDirectionX";
    public const string HitDirectionZ = "HitDirectionZ";
    public const string HitStrength = "HitStrength";
    public const string ReviveApproachPhase = "ReviveApproachPhase";
    public const string IsMoving = "IsMoving";
    public const string IsActing = "IsActing";
    public const string Guard = "Guard";
    public const string Downed = "Downed";
    public const string ReviveApproach = "ReviveApproach";
    public const string ReviveChannel = "ReviveChannel";
    public const string GuardLayer = "Guard Upper Body";

    /// <summary>A trigger: the hero greets the player once its running move is over.</summary>
    public const string Salute = "Salute";

    /// <summary>The states of the result's portrait. Without them the hero stands idle.</summary>
    public const string ProudState = "Proud", SubduedState = "Subdued";

    public static string SkillState(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => "Moonfall",
        HeroRoleId.Zidu => "Aegis Pulse",
        _ => "Void Script",
    };
}
