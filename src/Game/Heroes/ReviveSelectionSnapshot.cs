namespace Pellwicks.Tovrin.Heroes;

/// <summary>The fallen ally that the hero would revive now.</summary>
/// <param name="CompanionId">Id of the companion's object, or 0 for another player.</param>
/// <param name="NetworkId">Network id of the other player's hero, or the largest number for a companion.</param>
/// <param name="ClaimedByOther">Somebody else already revives this ally.</param>
public readonly record struct ReviveSelectionSnapshot(
    Vector3 Position, string Label, float Progress, int CompanionId, ulong NetworkId, bool ClaimedByOther);
