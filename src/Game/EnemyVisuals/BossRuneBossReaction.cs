namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>How a boss's body answers when one of its runes has ended.</summary>
public enum BossRuneBossReaction { CoreFlare, EnergyBackflow, ShieldCrack }
