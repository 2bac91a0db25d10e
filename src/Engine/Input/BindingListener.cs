namespace Tarnu.Engine;

/// <summary>Waits for the next button that the player presses and lays it over a binding.</summary>
public sealed class BindingListener(InputSystem input, InputBinding binding)
{
    private double heardAt;
    private float strength; // of the chosen press
    private bool isOver;

    /// <summary>Only devices of this kind are heard.</summary>
    public required ControlLayout Under { get; init; }

    /// <summary>The button that ends it without a choice, such as "escape".</summary>
    public required string CancelControl { get; init; }

    /// <summary>Seconds to wait for a stronger press after the first one: a trigger may brush past a shoulder button.</summary>
    public float MatchWait { get; init; }

    /// <summary>Called at the start of a frame, when the binding already has its new control.</summary>
    public Action<BindingListener>? Completed { get; init; }

    public Action<BindingListener>? Cancelled { get; init; }

    /// <summary>The button that was chosen, once there is one.</summary>
    public ButtonControl? Chosen { get; private set; }

    /// <summary>Listens from the next frame on, so that the press that asked for it is not heard.</summary>
    public BindingListener Start()
    {
        input.Listen(this);
        return this;
    }

    public void Cancel()
    {
        if (isOver)
            return;
        isOver = true;
        Cancelled?.Invoke(this);
    }

    /// <summary>Hears the buttons of this frame. False when there is nothing more to wait for.</summary>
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
                    Cancel();
                    return false;
                }

                Hear(button);
            }
        }

        if (Chosen == null || input.App.Clock.UnscaledTime < heardAt + MatchWait)
            return true;
        isOver = true;
        binding.OverridePath = Chosen.BindingPath;
        Completed?.Invoke(this);
        return false;
    }

    private void Hear(ButtonControl button)
    {
        if (Chosen == null)
            heardAt = input.App.Clock.UnscaledTime;
        var push = MathF.Max(button.Value, ButtonControl.PressPoint); // a quick tap may be up again already
        if (push > strength)
            (Chosen, strength) = (button, push);
    }
}
