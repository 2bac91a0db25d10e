namespace Pellwicks.Tovrin.CombatFx;

/// <summary>How strongly a controller or phone shakes.</summary>
public enum CombatHaptic { None, Light, Medium, Heavy, Critical, Damage }
