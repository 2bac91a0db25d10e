namespace Pellwicks.Tovrin.EnemyVisuals;

// A charge puts the enemy at its end at once. The body runs after it, so that the eye can follow.
public sealed partial class EnemyVisual
{
    private const float RushSeconds = 0.13f;

    private Vector3 rushStart;
    private float rushRemaining;

    /// <summary>Lets the body rush here from where the enemy just stood.</summary>
    public void ShowRush(Vector3 from)
    {
        rushStart = from;
        rushRemaining = RushSeconds;
        HoldRush();
    }

    /// <summary>Keeps the body in its place while a hit stop holds it and its enemy turns.</summary>
    private void HoldRush()
    {
        if (rushRemaining > 0f && model.Exists())
            StepMotion();
    }

    /// <summary>How far the body still is from its enemy, as the enemy measures.</summary>
    private Vector3 RushOffset => rushRemaining > 0f
        ? Owner.InverseTransformPoint(Vector3.Lerp(Position, rushStart, rushRemaining / RushSeconds))
        : Vector3.Zero;
}
