namespace Tarnu.Engine;

public sealed class Mouse : InputDevice
{
    internal Mouse(InputSystem input) : base(input, ControlLayout.Mouse, "Mouse")
    {
        LeftButton = Button("leftButton");
        RightButton = Button("rightButton");
        MiddleButton = Button("middleButton");
        BackButton = Button("backButton");
        ForwardButton = Button("forwardButton");
    }

    public ButtonControl LeftButton { get; }
    public ButtonControl RightButton { get; }
    public ButtonControl MiddleButton { get; }
    public ButtonControl BackButton { get; }
    public ButtonControl ForwardButton { get; }

    /// <summary>In pixels of the picture, from its lower left corner.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>How far it moved in this frame.</summary>
    public Vector2 Delta { get; private set; }

    /// <summary>Notches of the wheel in this frame, up and right positive.</summary>
    public Vector2 Scroll { get; private set; }

    /// <summary>Where its left button went down and up in this frame, in order. In a long frame the hand may have moved on since.</summary>
    internal List<(Vector2 Place, bool IsDown)> Clicks { get; } = [];

    internal void BeginFrame()
    {
        Delta = Scroll = Vector2.Zero;
        Clicks.Clear();
    }

    internal void MoveTo(Vector2 position)
    {
        Delta += position - Position;
        Position = position;
    }

    internal void Turn(Vector2 notches) => Scroll += notches;
}
