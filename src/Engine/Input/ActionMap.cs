using System.Text.Json;

namespace Tarnu.Engine;

/// <summary>A set of actions that are switched on and off together, and whose overrides are stored together.</summary>
public sealed class ActionMap(InputSystem input, string name)
{
    private readonly List<InputAction> actions = [];

    public string Name => name;

    public InputAction Add(string action)
    {
        var added = new InputAction(input, this, action);
        actions.Add(added);
        return added;
    }

    /// <summary>An action by its exact name.</summary>
    public InputAction? Find(string action) => actions.Find(a => a.Name == action);

    public void Enable() => actions.ForEach(static a => a.Enabled = true);

    public void Disable() => actions.ForEach(static a => a.Enabled = false);

    public void RemoveOverrides()
    {
        foreach (var action in actions)
            foreach (var binding in action.Bindings)
                binding.OverridePath = null;
    }

    /// <summary>The player's own choices as JSON, for the preferences.</summary>
    public string OverridesText()
    {
        var overrides = new List<object>();
        foreach (var action in actions)
            foreach (var binding in action.Bindings)
                if (binding.OverridePath is { } path)
                    overrides.Add(new { action = action.ToString(), id = binding.Id, path, interactions = "", processors = "" });
        return JsonSerializer.Serialize(new { bindings = overrides });
    }
}
