namespace Pellwicks.Tovrin.UiWorld;

/// <summary>What an element on the screen is. Whoever looks for a place says which kinds to keep clear of.</summary>
[Flags]
internal enum HudKind
{
    /// <summary>A panel of the screens: status, party, buttons, guide, notices.</summary>
    Panel = 1 << 0,
    Status = 1 << 1,
    Party = 1 << 2,

    /// <summary>The boss and the objective.</summary>
    Encounter = 1 << 3,

    /// <summary>The announcement, the phase banner and the sweep panel.</summary>
    Urgent = 1 << 4,
    Defeat = 1 << 5,
    Subtitle = 1 << 6,
    EnemyBar = 1 << 7,
    Caption = 1 << 8,
    CompanionLabel = 1 << 9,
    ReviveMarker = 1 << 10,
    EdgeSign = 1 << 11,
    LocalHero = 1 << 12,

    Fixed = Panel | Encounter | Urgent,
    EdgeGuidance = Panel | ReviveMarker | EdgeSign,
    All = ~0,
}

/// <summary>Every element that something else on the screen has to keep clear of. Hidden ones take no room.</summary>
internal sealed class HudRegistry(UiRect safeRoot)
{
    public const float Padding = 8f;

    private readonly List<(HudKind Kinds, UiRect Element)> entries = [];

    public void Register(HudKind kinds, UiRect? element)
    {
        if (!element.Exists())
            return;
        var known = entries.FindIndex(entry => entry.Element == element);
        if (known < 0)
            entries.Add((kinds, element));
        else
            entries[known] = (entries[known].Kinds | kinds, element);
    }

    /// <summary>The room of a shown element in the safe area, with some padding.</summary>
    public bool TryHudRect(UiRect? hud, out Rect rect, float padding = Padding)
    {
        var isShown = hud.Exists() && hud.Owner.IsActive;
        rect = isShown ? hud!.RectIn(safeRoot).Expand(padding) : default;
        return isShown;
    }

    /// <summary>The padded room of the first shown element of a kind.</summary>
    public bool TryFind(HudKind kinds, out Rect rect) => TryFindOverlap(kinds, safeRoot.LocalRect, out rect);

    public bool TryFindOverlap(HudKind kinds, Rect candidate, out Rect obstacle, UiRect? ignored = null, float padding = Padding)
    {
        foreach (var entry in entries)
            if ((entry.Kinds & kinds) != 0 && entry.Element != ignored && TryHudRect(entry.Element, out obstacle, padding)
                && obstacle.Overlaps(candidate))
                return true;
        obstacle = default;
        return false;
    }

    public bool Overlaps(HudKind kinds, Rect candidate, UiRect? ignored = null, float padding = Padding)
        => TryFindOverlap(kinds, candidate, out _, ignored, padding);

    /// <summary>Measures the shown elements once, for a search that tries many places.</summary>
    public void Capture(HudKind kinds, Obstacles into)
    {
        into.Clear();
        foreach (var entry in entries)
            if ((entry.Kinds & kinds) != 0 && TryHudRect(entry.Element, out var rect))
                into.Add(rect);
    }
}

/// <summary>Rectangles that are taken. One that is only touched is not covered.</summary>
internal sealed class Obstacles : List<Rect>
{
    public bool Overlap(Rect candidate)
    {
        foreach (var obstacle in this)
            if (obstacle.Overlaps(candidate))
                return true;
        return false;
    }

    public int CountOverlaps(Rect candidate)
    {
        var count = 0;
        foreach (var obstacle in this)
            if (obstacle.Overlaps(candidate))
                count++;
        return count;
    }
}
