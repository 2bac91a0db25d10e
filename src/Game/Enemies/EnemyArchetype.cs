namespace Pellwicks.Tovrin.Enemies;

/// <summary>The kinds of enemies. The third to the fifth each rule a special room; the last two are the bosses.</summary>
public enum EnemyArchetype { Chaser, RuneCaster, MoonwellCorruptor, VaultCustodian, TrialChampion, SwarmHeart, RiftWarden }

public enum EliteModifier { None, Charger, Bulwark, Volatile }

/// <summary>What a hit sounds and looks like. Automatic means the body's own.</summary>
public enum EnemySurfaceType : byte { Automatic, Flesh, Armor, Stone, Rift, Shield }
