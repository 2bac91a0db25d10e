namespace Pellwicks.Tovrin.Enemies;

/// <summary>The mark that Nox's skill leaves on an enemy, and that Ridu spends on a stronger blow: its time and its glyph.</summary>
public sealed class RiftMark(EnemyAgent enemy)
{
    private const float RingSeconds = 0.22f;

    private RiftMarkWorldIndicator? glyph;

    public float Remaining { get; private set; }
    public bool IsActive => Remaining > 0f;
    public bool HasGlyph => glyph is { IsDestroyed: false, Active: true };

    /// <summary>Rises with every change, so that the host knows when to publish the mark.</summary>
    public int Revision { get; private set; }

    public void Apply(float duration)
    {
        Revision++;
        Remaining = MathF.Max(Remaining, duration);
        ShowGlyph(Remaining, age: 0f);
        ShowRing(age: 0f, critical: false);
    }

    /// <summary>On a client: shows a mark that the host set some seconds ago. False when it is already over.</summary>
    public bool Present(float duration, float age)
    {
        if (!ShowGlyph(duration, age))
            return false;
        if (age < RingSeconds)
            ShowRing(age, critical: true);
        return true;
    }

    /// <summary>Ends the mark with the burst of a blow that spent it.</summary>
    public void Spend()
    {
        Clear();
        var isBoss = enemy.IsBoss;
        AttackEffects.GroundRing(enemy.Position, new(0.28f, 0.92f, 1f), isBoss ? 4f : 2.4f, 0.28f);
        CombatVfx.Burst(enemy.Position, Color.White, isBoss ? 9 : 6, isBoss ? 3.2f : 2f);
        CombatCameraFeedback.Impulse(isBoss ? 0.2f : 0.12f, 0.2f, isBoss ? 2.2f : 1.4f, 0.035f);
    }

    public void Clear()
    {
        Remaining = 0f;
        Revision++;
        if (glyph.Exists())
            glyph.Cancel();
    }

    public void Step(float dt)
    {
        if (!IsActive)
            return;
        Remaining -= dt;
        if (!IsActive)
            Clear();
        else if (!HasGlyph)
            ShowGlyph(Remaining, age: 0f);
    }

    private bool ShowGlyph(float duration, float age)
    {
        if (!glyph.Exists())
            glyph = enemy.Owner.GetOrAdd<RiftMarkWorldIndicator>();
        glyph.Configure(enemy);
        return glyph.Present(duration, age);
    }

    private void ShowRing(float age, bool critical)
        => CombatVfx.Ring(ArenaFloor.Below(enemy.Position), new(0.72f, 0.28f, 1f), enemy.IsBoss ? 2.6f : 1.35f, RingSeconds, age, critical);
}
