namespace Pellwicks.Tovrin.Heroes;

/// <summary>The fallen ally that the hero would revive now.</summary>
/// <param name="ClaimedByOther">Somebody else already revives this ally.</param>
public readonly record struct ReviveSelectionSnapshot(HeroRoleId Role, Vector3 Position, string Label, float Progress, bool ClaimedByOther);
