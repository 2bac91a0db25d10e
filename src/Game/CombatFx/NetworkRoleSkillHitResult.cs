namespace Pellwicks.Tovrin.CombatFx;

/// <summary>What a role's skill did to an enemy, as other players see it.</summary>
public enum NetworkRoleSkillHitResult { Impact, RiftMarkConsumed, Knockback }
