namespace Tarnu.Engine;

/// <summary>A damped spring: it lags behind, overshoots and settles. Stable at any step.</summary>
public struct Spring
{
    private Vector3 velocity;

    public Vector3 Value { get; private set; }

    /// <param name="swingsPerSecond">How fast it is. Heavy things swing slowly.</param>
    /// <param name="damping">1 never overshoots; below 1 it swings on.</param>
    public Vector3 Follow(Vector3 goal, float swingsPerSecond, float damping, float dt)
    {
        var pull = swingsPerSecond * MathF.Tau;
        var drag = 1f + 2f * dt * damping * pull;
        var reach = dt * dt * pull * pull;
        var next = (drag * Value + dt * velocity + reach * goal) / (drag + reach);
        velocity = (velocity + dt * pull * pull * (goal - Value)) / (drag + reach);
        return Value = next;
    }
}
