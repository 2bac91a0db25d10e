namespace Tarnu.Engine;

/// <summary>The sound of one running game.</summary>
public sealed class AudioSystem(App app) : IDisposable
{
    public App App => app;

    internal void Update()
    {
    }

    public void Dispose()
    {
    }
}
