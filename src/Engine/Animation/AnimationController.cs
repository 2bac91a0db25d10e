using System.Globalization;

namespace Tarnu.Engine;

public enum ParameterKind { Float, Integer, Bool, Trigger }

/// <summary>
/// A model's animation state machine. The game sets parameters; the controller's transitions
/// wait for them. It is read from a small file and never changes.
/// </summary>
/// <param name="Parameters">Their names and kinds.</param>
public sealed record AnimationController(Dictionary<string, ParameterKind> Parameters, AnimationLayer[] Layers)
{
    private readonly string[] names = [.. Parameters.Keys];

    public int IndexOf(string parameter) => Array.IndexOf(names, parameter);

    /// <summary>Throws when a layer names a state or a parameter that does not exist, so that no animator has to.</summary>
    internal void Validate()
    {
        if (Layers.Length == 0)
            throw new FormatException("The controller has no layer.");
        foreach (var layer in Layers)
        {
            layer.StateCalled(layer.Start);
            foreach (var transition in layer.Transitions)
            {
                layer.StateCalled(transition.From ?? layer.Start);
                layer.StateCalled(transition.To);
                foreach (var condition in transition.When ?? [])
                    _ = new AnimationCondition(this, condition);
            }
        }
    }
}

/// <summary>States that play side by side with those of other layers.</summary>
/// <param name="Start">The state it begins in.</param>
/// <param name="Adds">Whether it adds its movement to the layers before it, instead of taking their place.</param>
/// <param name="Below">The node whose branch it moves; without one the whole model.</param>
public sealed record AnimationLayer(
    string Name, string Start, AnimationState[] States, AnimationTransition[] Transitions, bool Adds = false, string? Below = null)
{
    /// <summary>Finds a state by its name, or by the layer's and its own: "Base Layer.Attack". -1 when there is none.</summary>
    public int IndexOf(string state)
    {
        var own = state.AsSpan();
        if (own.StartsWith(Name) && own.Length > Name.Length && own[Name.Length] == '.')
            own = own[(Name.Length + 1)..];
        for (var i = 0; i < States.Length; i++)
            if (own.SequenceEqual(States[i].Name))
                return i;
        return -1;
    }

    internal int StateCalled(string state)
        => IndexOf(state) is >= 0 and var index ? index : throw new FormatException($"The layer \"{Name}\" has no state \"{state}\".");
}

/// <param name="Clip">The movement it shows; without one the layer rests.</param>
/// <param name="SpeedParameter">The parameter that says how fast it plays; without one as fast as it was made.</param>
/// <param name="StartParameter">The parameter that says where a transition enters it, 0 to 1; without one at its start.</param>
public sealed record AnimationState(
    string Name, string? Clip = null, bool Loops = false, string? SpeedParameter = null, string? StartParameter = null);

/// <param name="From">The state it leaves; without one it leaves any.</param>
/// <param name="When">What must all hold: "IsMoving", "!IsMoving", "Speed > 0.5". A trigger is used up.</param>
/// <param name="After">How much of the state must have been played, 0 to 1.</param>
/// <param name="Seconds">Of the blend.</param>
public sealed record AnimationTransition(string To, string? From = null, string[]? When = null, float After = 0f, float Seconds = 0.1f);

/// <summary>A condition on one parameter, parsed once.</summary>
internal readonly struct AnimationCondition
{
    private readonly int parameter;
    private readonly bool isTrigger;
    private readonly char relation;
    private readonly float value;

    public AnimationCondition(AnimationController controller, string text)
    {
        var at = text.AsSpan().IndexOfAny('>', '<');
        var name = at > 0 ? text[..at].Trim() : text.TrimStart('!');
        relation = at > 0 ? text[at] : text.StartsWith('!') ? '!' : '=';
        value = at > 0 ? float.Parse(text.AsSpan(at + 1), CultureInfo.InvariantCulture) : 0f;
        parameter = controller.IndexOf(name);
        if (parameter < 0)
            throw new FormatException($"A transition asks for \"{name}\", which is no parameter of its controller.");
        isTrigger = controller.Parameters[name] == ParameterKind.Trigger;
    }

    public bool Holds(float[] parameters) => relation switch
    {
        '>' => parameters[parameter] > value,
        '<' => parameters[parameter] < value,
        '!' => parameters[parameter] == 0f,
        _ => parameters[parameter] != 0f,
    };

    public void UseUp(float[] parameters)
    {
        if (isTrigger)
            parameters[parameter] = 0f;
    }
}
