using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Reads the stored buttons. The text may come from anywhere, so it is checked against the devices' layouts, and one
/// fault refuses it whole: half a set of controls would be worse than the built-in ones.
/// </summary>
public static partial class InputBindingRestore
{
    private const int LongestText = 16384;
    private const int LongestPath = 160;
    private const int MostEntries = 8; // four actions, each on keyboard and gamepad

    public static IReadOnlyList<string> Actions { get; } = Enum.GetNames<RebindableAction>();

    public sealed record Entry(string? Action, string? Id, string? Path, string? Interactions, string? Processors);

    public sealed record SavedBindings(Entry?[]? Bindings);

    /// <param name="failure">The type of the error, or "".</param>
    public static bool TryRestore(ActionMap map, string json, out string failure)
    {
        failure = "";
        map.RemoveOverrides();
        if (string.IsNullOrWhiteSpace(json))
            return true;
        try
        {
            Apply(map, Read(json));
            CheckNoButtonServesTwice(map);
            return true;
        }
        catch (Exception fault) when (fault is FormatException or JsonException)
        {
            map.RemoveOverrides();
            failure = fault.GetType().Name;
            return false;
        }
    }

    /// <summary>Checks that a path leads to a button that may be bound, and gives it the spelling of the built-in ones.</summary>
    public static bool TryPath(string? value, out string group, out string normalized)
    {
        group = normalized = "";
        if (string.IsNullOrWhiteSpace(value) || value.Length > LongestPath || !InputPath.TrySplit(value, out var named, out var rest))
            return false;
        var root = named.Root;
        if (root != ControlLayout.Keyboard && root != ControlLayout.Gamepad)
            return false;

        var (layout, path) = (root, $"<{root}>");
        foreach (var part in rest.Split('/'))
        {
            if (layout.Control(rest[part]) is not { } control)
                return false;
            path += "/" + control.Name;
            layout = control.Layout;
        }

        // Asked of the finished path, so that no alias of a menu button slips through.
        if (!layout.Is(ControlLayout.Button) || TovrinInputRouter.IsReserved(TovrinInputRouter.CanonicalPath(path)))
            return false;
        group = root == ControlLayout.Keyboard ? TovrinInputRouter.KeyboardMouse : TovrinInputRouter.Gamepad;
        normalized = path;
        return true;
    }

    /// <summary>The first plain binding of exactly this group, or -1.</summary>
    public static int PrimaryBinding(InputAction action, string group)
    {
        for (var i = 0; i < action.Bindings.Length; i++)
            if (action.Bindings[i] is { IsComposite: false, IsPart: false } binding && binding.Group == group)
                return i;
        return -1;
    }

    /// <summary>Whatever else a movement key served would happen with every step.</summary>
    public static bool MovesHero(ActionMap map, string path)
    {
        var canonical = TovrinInputRouter.CanonicalPath(path);
        foreach (var binding in map.Find("Move")!.Bindings)
            if (TovrinInputRouter.CanonicalPath(binding.EffectivePath) == canonical)
                return true;
        return false;
    }

    public static bool NoModifier(string? value) => value is null or "" or "null";

    private static Entry?[] Read(string json)
    {
        if (json.Length > LongestText)
            throw new FormatException("The text is too long.");
        return JsonSerializer.Deserialize(json, Format.Default.SavedBindings)?.Bindings is { Length: <= MostEntries } entries
            ? entries
            : throw new FormatException("The list of bindings is missing or too long.");
    }

    private static void Apply(ActionMap map, Entry?[] entries)
    {
        var seen = new HashSet<(string, string)>();
        foreach (var entry in entries)
        {
            if (entry == null || !NoModifier(entry.Interactions) || !NoModifier(entry.Processors))
                throw new FormatException("An entry is missing or carries more than a path.");
            var name = Actions.FirstOrDefault(a => entry.Action == $"{map.Name}/{a}");
            if (name == null || !TryPath(entry.Path, out var group, out var path) || !seen.Add((name, group)))
                throw new FormatException("An entry names no action or button that can be bound, or does so twice.");
            if (!MovesHero(map, path)) // earlier versions allowed it; only this action gets its built-in button back
                Primary(map, name, group).OverridePath = path;
        }
    }

    private static void CheckNoButtonServesTwice(ActionMap map)
    {
        foreach (var group in (string[])[TovrinInputRouter.KeyboardMouse, TovrinInputRouter.Gamepad])
        {
            var paths = Actions.Select(a => Primary(map, a, group).EffectivePath);
            if (paths.Distinct(StringComparer.OrdinalIgnoreCase).Count() < Actions.Count)
                throw new FormatException("Two actions share a button.");
        }
    }

    private static InputBinding Primary(ActionMap map, string name, string group)
        => map.Find(name) is { } action && PrimaryBinding(action, group) is var at and >= 0
            ? action.Bindings[at]
            : throw new FormatException($"\"{name}\" has no binding to change.");

    [JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
    [JsonSerializable(typeof(SavedBindings))]
    private sealed partial class Format : JsonSerializerContext;
}
