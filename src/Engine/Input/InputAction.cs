/*
 * Tells what the player is doing with one action by asking the bound controls anew at each call.
 * The bindings form one flat list in which a composite is followed by its up, down, left and right
 * parts, and the direction properties find those parts by their offset. The button properties walk
 * the whole list, parts included. While the action is disabled they all answer false or zero.
 */
using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Something the player can do, whatever control is bound to it.</summary>
public sealed class InputAction
{
    private readonly List<InputBinding> bindings = [];
    private readonly InputSystem input;
    /// <summary>
    /// The frame of the last switch from off to on. Presses of that frame or earlier do not count.
    /// </summary>
    private long enabledFrame = -1;

    internal InputAction(InputSystem input, ActionMap? map, string name)
    {
        this.input = input;
        Map = map;
        Name = name;
    }

    public ActionMap? Map { get; }
    public string Name { get; }
    /// <summary>
    /// The span looks into the list's own storage, so do not keep it across a call that adds
    /// bindings.
    /// </summary>
    public ReadOnlySpan<InputBinding> Bindings => CollectionsMarshal.AsSpan(bindings);

    /// <summary>
    /// A disabled action gives neutral values. One that is switched on waits for a new press: a button that is still
    /// held from before does not count.
    /// </summary>
    public bool Enabled
    {
        get;
        set
        {
            // Only a real switch from off to on moves the frame. Setting true twice leaves a
            // button that is already held counting.
            if (value && !field)
                enabledFrame = input.Frame;
            field = value;
        }
    }

    /// <summary>A control went down in this frame.</summary>
    public bool WasPressed
    {
        get
        {
            // If the action is enabled in frame 100, the first press that counts is one in frame
            // 101.
            if (!Enabled || input.Frame == enabledFrame)
                return false;
            // A composite resolves to no controls itself, but its four parts are entries of their
            // own, so pressing any one of them counts.
            foreach (var binding in bindings)
                foreach (var control in binding.Controls)
                    if (control is ButtonControl { WasPressed: true })
                        return true;
            return false;
        }
    }

    /// <summary>A control is down now.</summary>
    public bool IsHeld
    {
        get
        {
            if (!Enabled)
                return false;
            // With the action enabled in frame 100, a button down since frame 90 is ignored until
            // it is let go and pressed again, say in frame 120.
            foreach (var binding in bindings)
                foreach (var control in binding.Controls)
                    if (control is ButtonControl { IsHeld: true } button && button.PressedFrame > enabledFrame)
                        return true;
            return false;
        }
    }

    /// <summary>Where the controls point, never further than 1. Of several, the one that is pushed the furthest counts.</summary>
    public Vector2 Direction
    {
        get
        {
            var furthest = Vector2.Zero;
            for (var i = 0; Enabled && i < bindings.Count; i++)
            {
                // Parts are read through their composite, which stands before them.
                if (bindings[i].IsPart)
                    continue;
                var way = bindings[i].IsComposite ? Composed(i) : Pushed(bindings[i]);
                // Comparing squares gives the same order without a root. On a tie the earlier
                // binding stays.
                if (way.LengthSquared() > furthest.LengthSquared())
                    furthest = way;
            }

            return furthest;
        }
    }

    /// <summary>The direction of a button that went down and up again within this frame, which <see cref="Direction"/> never shows.</summary>
    public Vector2 TappedDirection
    {
        get
        {
            for (var i = 0; Enabled && i < bindings.Count; i++)
            {
                // From the composite, offset 1 is up, 2 down, 3 left and 4 right. Right and up
                // tapped in one frame give (1, 1), which is shortened to about (0.71, 0.71).
                var way = bindings[i].IsComposite
                    ? new Vector2(Tapped(bindings[i + 4]) - Tapped(bindings[i + 3]), Tapped(bindings[i + 1]) - Tapped(bindings[i + 2]))
                    : Vector2.Zero;
                foreach (var control in bindings[i].Controls)
                    if (control is StickControl stick)
                        way += new Vector2(Tapped(stick.Right) - Tapped(stick.Left), Tapped(stick.Up) - Tapped(stick.Down));
                // The first binding with a tap wins. Opposite taps cancel out, and the search then
                // goes on.
                if (way != Vector2.Zero)
                    return Vectors.ClampLength(way, 1f);
            }

            return Vector2.Zero;
        }
    }

    public InputAction Bind(string path, string group = "")
    {
        bindings.Add(new(input, NextId, path, group));
        return this;
    }

    /// <summary>Makes a direction of four buttons.</summary>
    public InputAction BindDirections(string up, string down, string left, string right)
    {
        // The order of these five entries is a contract with the offsets used above. The
        // composite's path is never resolved to a control.
        bindings.Add(new(input, NextId, "2DVector", isComposite: true));
        bindings.Add(new(input, NextId, up, part: "Up"));
        bindings.Add(new(input, NextId, down, part: "Down"));
        bindings.Add(new(input, NextId, left, part: "Left"));
        bindings.Add(new(input, NextId, right, part: "Right"));
        return this;
    }

    public override string ToString() => Map == null ? Name : $"{Map.Name}/{Name}";

    /// <summary>
    /// Read before the new entry is added, so the first binding of "Jump" is "Jump.0". A composite
    /// at index 2 takes the numbers 2 to 6.
    /// </summary>
    private string NextId => $"{Name}.{bindings.Count}";

    /// <summary>
    /// The index must be that of a composite with its four parts behind it. Analog values are kept:
    /// right at 0.8 and left at 0.2 give an x of 0.6.
    /// </summary>
    private Vector2 Composed(int composite)
        => Vectors.ClampLength(new Vector2(
            Pressed(bindings[composite + 4]) - Pressed(bindings[composite + 3]),
            Pressed(bindings[composite + 1]) - Pressed(bindings[composite + 2])), 1f);

    /// <summary>
    /// Takes the greatest value rather than the sum, so the same button on two devices does not
    /// push twice as far.
    /// </summary>
    private static float Pressed(InputBinding part)
    {
        var furthest = 0f;
        foreach (var control in part.Controls)
            if (control is ButtonControl button)
                furthest = MathF.Max(furthest, button.Value);
        return furthest;
    }

    /// <summary>
    /// A button that is still down gives 0 here, since its value already shows in the normal
    /// direction.
    /// </summary>
    private static float Tapped(InputControl control) => control is ButtonControl { WasPressed: true, IsHeld: false } ? 1f : 0f;

    private static float Tapped(InputBinding part)
    {
        foreach (var control in part.Controls)
            if (Tapped(control) > 0f)
                return 1f;
        return 0f;
    }

    /// <summary>
    /// Only sticks and directional pads give a direction here. A plain button bound without a
    /// composite adds nothing.
    /// </summary>
    private static Vector2 Pushed(InputBinding binding)
    {
        var furthest = Vector2.Zero;
        foreach (var control in binding.Controls)
            if (control is StickControl stick && stick.Value.LengthSquared() > furthest.LengthSquared())
                furthest = stick.Value;
        return furthest;
    }
}
