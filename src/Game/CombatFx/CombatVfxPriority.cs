namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Which effects may still appear when the budget runs short.</summary>
public enum CombatVfxPriority { Decorative, Standard, Critical }
