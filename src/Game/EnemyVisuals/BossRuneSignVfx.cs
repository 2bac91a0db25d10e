namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// What the signs that follow a boss rune have in common: lines that live in real time, hold a place among the critical effects and
/// rest in a pool of their kind.
/// </summary>
public abstract class BossRuneSignVfx<T> : Component where T : BossRuneSignVfx<T>, new()
{
    private static readonly PerApp<Stack<T>> Pool = new();

    private float elapsed, duration;
    private bool isPlaying;

    /// <summary>What the sign belongs to is gone, and the sign ends with it.</summary>
    protected virtual bool HasLostSource => false;

    /// <summary>A sign to set up and <see cref="Begin"/>, or none when the budget has run out.</summary>
    protected static T? Take(string name)
    {
        if (!CombatVfxBudget.TryAcquire(CombatVfxPriority.Critical))
            return null;
        if (!Pool.Value.TryTake(out var sign))
            sign = App.Current.Scene.Create<T>(name);
        sign.isPlaying = true;
        sign.Owner.ActiveSelf = true;
        return sign;
    }

    protected void Begin(float seconds, float age)
    {
        (duration, elapsed) = (seconds, age);
        Draw(elapsed / duration);
    }

    /// <param name="progress">0 to 1.</param>
    protected abstract void Draw(float progress);

    protected override void LateStep(float dt)
    {
        if (!isPlaying)
            return;
        elapsed += Clock.UnscaledDelta;
        if (HasLostSource || elapsed >= duration)
            Release();
        else
            Draw(elapsed / duration);
    }

    protected override void TurnedOff() => Release();

    private void Release()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        CombatVfxBudget.Release();
        Owner.ActiveSelf = false;
        Pool.Value.Push((T)this);
    }

    protected LineRenderer CreateLine(string name, int caps = 3)
    {
        var line = MarkerLines.CreateLine(Owner, name, 0.05f, caps: caps, corners: 3);
        line.Show(true);
        return line;
    }

    /// <summary>Metres that a pixel covers at a point, for lines that must stay readable at any distance.</summary>
    protected float? PixelAt(Vector3 point) => App.Graphics.GameCamera?.MetersPerPixel(point);

    /// <summary>Draws a polygon in the plane of two directions.</summary>
    protected static void DrawLoop(LineRenderer line, int count, Vector3 center, Vector3 x, Vector3 y, float radius, float startDegrees)
    {
        line.IsClosed = true;
        line.PointCount = count;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((startDegrees + 360f * i / count) * Maths.DegreesToRadians);
            line.Points[i] = center + (x * cos + y * sin) * radius;
        }
    }

    protected static void DrawOpen(LineRenderer line, params ReadOnlySpan<Vector3> points)
    {
        line.IsClosed = false;
        line.SetPoints(points);
    }
}
