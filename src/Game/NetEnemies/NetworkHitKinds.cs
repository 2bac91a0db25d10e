namespace Pellwicks.Tovrin.NetEnemies;

public enum NetworkBasicAttackHitResult : byte { Melee, Secondary, Projectile }

public enum NetworkRoleSkillHitResult : byte { Impact, RiftMarkConsumed, Knockback }

/// <summary>What in the party's way with a volley made the boss change its next attack.</summary>
public enum BossRuneAdaptReason : byte { None, Hit, DirectDodge, AllyIntercept }
