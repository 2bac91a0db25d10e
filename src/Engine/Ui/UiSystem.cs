namespace Tarnu.Engine;

/// <summary>The 2D interface of one running game.</summary>
public sealed class UiSystem(App app)
{
    public App App => app;

    internal void ProcessEvents()
    {
    }
}
