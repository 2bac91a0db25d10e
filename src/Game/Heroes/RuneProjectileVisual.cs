namespace Pellwicks.Tovrin.Heroes;

/// <summary>The look of Nox's rune: a spinning crystal and its trail.</summary>
public sealed class RuneProjectileVisual : Component
{
    public void Initialize()
    {
    }

    public void Begin(Color color, bool empowered, float speed, Vector3 direction)
    {
    }

    public void Align(Vector3 direction, float deltaTime)
    {
    }
}
