namespace Tarnu.Engine;

/// <summary>Waits for the next button that the player presses.</summary>
public sealed class BindingListener(InputSystem input)
{
    private ButtonControl? chosen;
    private double chosenAt;
    private float strength; // of the chosen press
    private bool isOver;

    /// <summary>Only devices of this kind count.</summary>
    public required ControlLayout Under { get; init; }

    /// <summary>The button that ends it without a choice, such as "escape".</summary>
    public required string CancelControl { get; init; }

    /// <summary>Seconds to wait for a stronger press after the first one: a trigger may brush past a shoulder button.</summary>
    public float MatchWait { get; init; }

    /// <summary>Called at the start of a frame, like <see cref="Cancelled"/>.</summary>
    public required Action<ButtonControl> Completed { get; init; }

    public required Action Cancelled { get; init; }

    /// <summary>Listens from the next frame on, so that the press that asked for it does not count.</summary>
    public BindingListener Start()
    {
        input.Listen(this);
        return this;
    }

    /// <summary>Ends it without any callback.</summary>
    public void Stop() => isOver = true;

    /// <summary>Reads the buttons of this frame. False when there is nothing more to wait for.</summary>
    internal bool Update()
    {
        if (isOver)
            return false;

        foreach (var device in input.Devices)
        {
            if (!device.IsUsable || !device.Layout.Is(Under) || !device.WasUpdated)
                continue;
            foreach (var button in device.Buttons)
            {
                if (!button.WasPressed)
                    continue;
                if (button.Path == CancelControl)
                {
                    Cancelled();
                    return false;
                }

                Consider(button);
            }
        }

        if (chosen == null || input.App.Clock.UnscaledTime < chosenAt + MatchWait)
            return true;
        Completed(chosen);
        return false;
    }

    private void Consider(ButtonControl button)
    {
        if (chosen == null)
            chosenAt = input.App.Clock.UnscaledTime;
        var push = MathF.Max(button.Value, ButtonControl.PressPoint); // a quick tap may be up again already
        if (push > strength)
            (chosen, strength) = (button, push);
    }
}
