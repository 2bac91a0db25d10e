namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Signs that circle the hero while a perfect dodge waits to be used.</summary>
public sealed class PerfectDodgeRewardAura : Component
{
}
