using System.Reflection;
using Pellwicks.Tovrin.HeroVisuals;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>The counters of all enemies that one game has seen, and of the heroes that it shows now, as one number each.</summary>
internal sealed class CounterTotals
{
    private readonly SortedDictionary<string, double> finished = new(StringComparer.Ordinal);

    /// <summary>Call it inside the game, before its first enemy.</summary>
    public CounterTotals() => EnemyCounters.Shared.Finished += counters => Add(finished, counters);

    /// <summary>Call it inside the game. What is still 0 is left out, and so are the last values, sizes and timers of single bodies.</summary>
    public SortedDictionary<string, double> Collect(TovrinGame game)
    {
        var totals = new SortedDictionary<string, double>(finished, StringComparer.Ordinal);
        var twins = new List<NetworkEnemyAgent>();
        game.Scene.FindAll(twins);
        foreach (var twin in twins)
            Add(totals, twin.Counters);
        Add(totals, EnemyCounters.Shared);
        foreach (var hero in CharacterVisual.ActiveVisuals)
            Add(totals, hero, prefix: "Hero.");
        foreach (var property in typeof(CharacterVisual).GetProperties(BindingFlags.Public | BindingFlags.Static))
            if (property.GetValue(null) is int count and not 0)
                totals["Hero." + property.Name] = count;
        return totals;
    }

    private static void Add(SortedDictionary<string, double> totals, object counters, string prefix = "")
    {
        foreach (var property in counters.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            var name = property.Name;
            var value = property.GetValue(counters) switch { int count => count, float measure => Math.Round(measure, 3), _ => 0 };
            if (value == 0 || name.StartsWith("Last") || name.EndsWith("Height") || name.EndsWith("Remaining"))
                continue;
            totals[prefix + name] = !totals.TryGetValue(prefix + name, out var known) ? value
                : name.EndsWith("Mask") ? (int)known | (int)value
                : name.StartsWith("Minimum") ? Math.Min(known, value)
                : name.StartsWith("Maximum") || name.Contains("Peak") ? Math.Max(known, value)
                : known + value;
        }
    }
}
