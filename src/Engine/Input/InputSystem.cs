namespace Tarnu.Engine;

/// <summary>The devices of one running game and what was done with them since the last frame.</summary>
public sealed class InputSystem(App app)
{
    public App App => app;

    internal void Update()
    {
    }
}
