namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Draws the ways of a Riftling's claws as they strike, piece by piece.</summary>
internal sealed class ClawTrails
{
    private const float ShortestPiece = 0.018f;

    private bool isFollowing;
    private float untilNextPiece;
    private Vector3 lastFirst, lastSecond;

    /// <summary>The next piece starts where the claws are then.</summary>
    public void Stop() => isFollowing = false;

    /// <param name="second">Null for a body with one claw.</param>
    public void Follow(Vector3 first, Vector3? second, float dt)
    {
        if (isFollowing)
        {
            untilNextPiece -= dt;
            if (untilNextPiece > 0f)
                return;
            (untilNextPiece, var width) = App.Current.IsMobile ? (0.095f, 0.052f) : (0.052f, 0.068f);
            Draw(lastFirst, first, new(1f, 0.18f, 0.58f), width, 0.08f);
            if (second != null)
                Draw(lastSecond, second.Value, new(1f, 0.385f, 0.685f), width * 0.88f, 0.075f);
        }
        else
            (isFollowing, untilNextPiece) = (true, 0f);

        (lastFirst, lastSecond) = (first, second ?? first);
    }

    private static void Draw(Vector3 from, Vector3 to, Color color, float width, float lifetime)
    {
        if (Vector3.Distance(from, to) >= ShortestPiece)
            CombatVfx.WeaponTrail(from, to, color, width, lifetime);
    }
}
