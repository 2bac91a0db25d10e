namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The places of the effect catalog: five basic effects, then one for each role and the rune trail.</summary>
public enum CombatVfxSlot { Impact, Ring, Burst, Slash, WeaponTrail, RiduMoonfall, ZiduAegis, NoxVoidRune, RuneTrail }
