namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Health bars over the enemies that matter right now: the hero's target, strong ones, attackers, and whoever is hurt.</summary>
internal sealed class EnemyBars(OverlayCanvas canvas)
{
    private const int MostBars = 7;
    private const int MostMobileBars = 5;
    private const int MostStackingMoves = 5;
    private const float StackingStep = 17f;
    private const float Lift = 1.7f; // metres

    private static readonly Vector2 Neighbourhood = new(74f, 15f);

    private readonly UiRect layer = OverlayCanvas.CreateLayer("Enemy Bars", canvas.Root);
    private readonly List<WorldBar> bars = [];
    private readonly List<EnemyAgent> candidates = [];
    private int shown;

    /// <summary>The bar of the hero's target together with the word above it, while it shows.</summary>
    public Rect? TargetBounds { get; private set; }

    public void Update()
    {
        (shown, TargetBounds) = (0, null);
        FindCandidates();
        foreach (var enemy in candidates)
            if (shown < (canvas.IsMobile ? MostMobileBars : MostBars) && TryShow(enemy))
                shown++;
        HideFrom(shown);
    }

    public void Hide() => HideFrom(0);

    private void HideFrom(int first)
    {
        for (var i = first; i < bars.Count; i++)
            bars[i].Hide();
    }

    private void FindCandidates()
    {
        var game = canvas.Game;
        candidates.Clear();
        if (game.Player.PresentationTarget is { } target)
            Add(target);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && (enemy.IsRoomSpecialist || enemy.IsElite))
                Add(enemy);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsTelegraphingAttack)
                Add(enemy);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && (enemy.HealthFraction < 0.999f || enemy.ShieldFraction > 0f || enemy.IsRiftMarked))
                Add(enemy);

        void Add(EnemyAgent enemy)
        {
            if (!enemy.IsBoss && !candidates.Contains(enemy)) // a boss has a panel of its own
                candidates.Add(enemy);
        }
    }

    /// <summary>False when the enemy is out of sight or below the encounter panels: its bar then goes to the next.</summary>
    private bool TryShow(EnemyAgent enemy)
    {
        if (!canvas.TryProject(enemy.Position + Vectors.Up * Lift, out var place))
            return false;
        for (var i = 0; i < MostStackingMoves && HasBarNear(place); i++)
            place.Y += StackingStep;
        if (bars.Count == shown)
            bars.Add(new(canvas, layer));

        var (bar, isTarget) = (bars[shown], enemy == canvas.Game.Player.PresentationTarget);
        bar.Place(enemy, place, isTarget);
        var bounds = bar.Bounds;
        if (canvas.Hud.Overlaps(HudKind.Encounter, bounds.Expand(HudRegistry.Padding)))
            return false;
        bar.ShowHealth(enemy);
        if (isTarget)
            TargetBounds = bounds;
        return true;
    }

    private bool HasBarNear(Vector2 place)
    {
        for (var i = 0; i < shown; i++)
            if (Vector2.Abs(bars[i].Position - place) is var way && way.X < Neighbourhood.X && way.Y < Neighbourhood.Y)
                return true;
        return false;
    }
}
