namespace Pellwicks.Tovrin.NetParty;

/// <summary>What a hero has begun, as its owner tells the host.</summary>
public enum NetworkCombatAction : byte { None, Attack, Dash, Skill, Revive }

/// <summary>Which part of a hero's arsenal did the damage.</summary>
public enum NetworkDamageKind : byte { Basic, Secondary, BasicProjectile, Skill, SkillProjectile }

/// <summary>What became of an attack on a hero.</summary>
public enum NetworkSurvivalOutcome : byte { None, Hit, Guarded, Shielded, Dodged, ReviveProtected }

/// <summary>What ended a revive too early.</summary>
public enum NetworkReviveInterruptionReason : byte { None, Moved, Action, Hit }

public enum NetworkPartyCommandKind : byte { None, Focus, Rally, Evade }
