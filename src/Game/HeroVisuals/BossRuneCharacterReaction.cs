namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>How a hero met a boss rune.</summary>
public enum BossRuneCharacterReaction : byte { None, HitStagger, DodgeRecovery, InterceptGuard }

/// <summary>Where on the hero a boss rune is met.</summary>
public enum BossRuneContactSocket : byte { None, Body, Guard, DodgeEcho }
