/*
 * Shares a small pool of bars among the enemies on each update. FindBarCandidates lists them in
 * order of importance, and UpdateEnemyBars goes down that list until the limit is reached, handing
 * a bar on whenever PlaceEnemyBar turns an enemy down. Bars belong to places in this order and not
 * to enemies, so WorldBar notices a change of its enemy and restarts the delayed health. The
 * positions, the bounds and the mark of the target are rebuilt in each update.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Small health bars over the enemies that matter right now: the hero's target, strong ones, attackers, and whoever is hurt.
public sealed partial class TovrinWorldUi
{
    private const int MostBars = 7;
    private const int MostMobileBars = 5;
    private const int MostStackingMoves = 5;
    private const float BarLift = 1.7f; // metres above the enemy's feet
    private const float BarChipDelaySeconds = 0.2f;
    private const float BarChipPerSecond = 0.7f;

    /// <summary>
    /// Two bars closer than this on both axes count as colliding. The height has to stay below the
    /// step of 17 in PlaceEnemyBar, or one move would not clear a bar.
    /// </summary>
    private static readonly Vector2 BarNeighbourhood = new(74f, 15f);
    private static readonly Color BarCaptionColor = new(1f, 0.78f, 0.32f);

    private readonly List<WorldBar> enemyBars = [];
    private readonly List<EnemyAgent> enemyBarCandidates = [];
    private readonly List<Vector2> enemyBarPositions = [];
    private readonly List<Rect> enemyHealthBarBounds = []; // what others keep clear of in this frame

    /// <summary>The target's own bar says already that it is the target.</summary>
    private bool isTargetMarkedByItsBar;

    private sealed class WorldBar(UiRect root, UiImage chip, UiImage fill, UiRect targetAccent, UiLabel targetLabel)
    {
        private EnemyAgent? target;
        private DelayedHealth health;

        public UiRect Root => root;
        public UiLabel TargetLabel => targetLabel;

        public void Update(EnemyAgent enemy, float fraction, float dt)
        {
            // Without this restart, the delayed part would drain from the health of the enemy that
            // had this bar before.
            if (enemy != target)
                (target, health) = (enemy, new(fraction));
            health.Update(fraction, BarChipDelaySeconds, BarChipPerSecond, dt);
            (fill.Fill, chip.Fill) = (fraction, health.Delayed);
        }

        public void SetLook(Color color, Vector2 size) => (fill.Color, root.Size) = (color, size);

        /// <summary>
        /// The box grows with the font from 96 by 16 at size 11; size 20 gives about 175 by 29.
        /// </summary>
        public void SetCaptionSize(int fontSize)
            => (targetLabel.FontSize, targetLabel.Rect.Size) = (fontSize, new Vector2(96f, 16f) * fontSize / 11f);

        /// <summary>The word gives way to a number that rises through it, and keeps its place.</summary>
        public void SetCaptionCovered(bool isCovered) => targetLabel.Color = BarCaptionColor.WithAlpha(isCovered ? 0f : 1f);

        public void SetTargeted(bool targeted, bool attackLocked)
        {
            Show(targetAccent, targeted);
            Show(targetLabel, targeted);
            targetLabel.Text = attackLocked ? CombatHudText.TargetAttackLocked : CombatHudText.TargetLocked;
        }
    }

    private void UpdateEnemyBars()
    {
        isTargetMarkedByItsBar = false;
        enemyBarPositions.Clear();
        enemyHealthBarBounds.Clear();
        FindBarCandidates();
        var count = 0;
        var most = App.IsMobile ? MostMobileBars : MostBars;
        // Without a camera the count stays 0 and the loop below hides all bars. GetEnemyBar is
        // reached only below the limit, so the pool does not outgrow it.
        if (App.Graphics.GameCamera is { } camera)
            foreach (var enemy in enemyBarCandidates)
                if (count < most && PlaceEnemyBar(camera, enemy, GetEnemyBar(count)))
                    count++;

        // Runs over the whole pool, to hide bars left from the last update and one that
        // PlaceEnemyBar showed and then turned down.
        for (var i = 0; i < enemyBars.Count; i++)
        {
            var bar = enemyBars[i];
            Show(bar.Root, i < count);
            if (TryHudRect(bar.Root, out var bounds, 0f))
                enemyHealthBarBounds.Add(bounds);
            // Measured apart from the bar, because the caption stands above it.
            if (TryHudRect(bar.TargetLabel.Rect, out bounds, 0f))
                enemyHealthBarBounds.Add(bounds);
        }
    }

    /// <summary>
    /// The order of the passes decides who gets a bar when there are too many: target, specialists
    /// and elites, attackers, then the hurt, shielded or marked.
    /// </summary>
    private void FindBarCandidates()
    {
        enemyBarCandidates.Clear();
        if (game.Player.PresentationTarget is { } target)
            Add(target);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && (enemy.IsRoomSpecialist || enemy.IsElite))
                Add(enemy);
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsTelegraphingAttack)
                Add(enemy);
        // Health from 0.999 up counts as unhurt, so a tiny rounding loss brings no bar.
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && (enemy.HealthFraction < 0.999f || enemy.ShieldFraction > 0f || enemy.IsRiftMarked))
                Add(enemy);

        void Add(EnemyAgent enemy)
        {
            // An enemy that fits several passes keeps its first and most important place.
            if (!enemy.IsBoss && !enemyBarCandidates.Contains(enemy)) // a boss has a panel of its own
                enemyBarCandidates.Add(enemy);
        }
    }

    /// <summary>False when the enemy is out of sight or below the encounter panels: its bar then goes to the next.</summary>
    private bool PlaceEnemyBar(Camera camera, EnemyAgent enemy, WorldBar bar)
    {
        if (!TryProject(camera.WorldToScreen(enemy.Position + Vectors.Up * BarLift), out var place))
            return false;
        // Each move may run into the next bar, hence the loop: with bars at 100 and 117, a new one
        // at 100 ends at 134. After five moves, 85 in all, an overlap is accepted.
        for (var i = 0; i < MostStackingMoves && HasBarNear(place); i++)
            place.Y += 17f;

        var isTarget = enemy == game.Player.PresentationTarget;
        // Shown, placed and sized before the test below, which measures the resulting rectangles.
        Show(bar.Root, true);
        bar.Root.AnchoredPosition = place;
        bar.SetTargeted(isTarget, game.Player.IsAttackTargetLocked);
        bar.SetCaptionSize(ReadableSize(11f, 11, 20));
        bar.SetLook(BarColor(enemy, isTarget), BarSize(enemy, isTarget));
        // The caption counts for the target alone, since other bars hide it.
        if (IsBelowEncounter(bar.Root) || (isTarget && IsBelowEncounter(bar.TargetLabel.Rect)))
            return false;

        if (isTarget)
            bar.SetCaptionCovered(TryDamageNumbers(enemy, camera, out var numbers) && Overlaps(bar.TargetLabel.Rect, numbers));
        // Comes after the tests, so an enemy that is turned down does not reset the delayed health
        // of a bar that goes to the next.
        bar.Update(enemy, Maths.Clamp01(enemy.CombatDurabilityFraction), Clock.UnscaledDelta);
        enemyBarPositions.Add(place);
        isTargetMarkedByItsBar |= isTarget;
        return true;

        bool IsBelowEncounter(UiRect part) => TryHudRect(part, out var rect) && OverlapsEncounterPanel(rect);
    }

    private bool HasBarNear(Vector2 place)
    {
        foreach (var other in enemyBarPositions)
            if (MathF.Abs(other.X - place.X) < BarNeighbourhood.X && MathF.Abs(other.Y - place.Y) < BarNeighbourhood.Y)
                return true;
        return false;
    }

    /// <summary>
    /// The first match wins: a shield hides the colour of a mark, and both hide the rank. The
    /// target's own colour appears on ordinary enemies; others show it by size and accent.
    /// </summary>
    private static Color BarColor(EnemyAgent enemy, bool isTarget)
        => enemy.ShieldFraction > 0f ? new(0.2f, 0.78f, 1f)
            : enemy.IsRiftMarked ? new(0.76f, 0.36f, 1f)
            : enemy.IsRoomSpecialist ? new(1f, 0.58f, 0.16f)
            : enemy.IsElite ? new(1f, 0.52f, 0.18f)
            : isTarget ? new(1f, 0.58f, 0.08f)
            : new(0.55f, 0.9f, 1f);

    /// <summary>
    /// The target's bar is larger within each rank, such as 78 instead of 66 wide. A specialist
    /// that is also elite gets the specialist's size.
    /// </summary>
    private static Vector2 BarSize(EnemyAgent enemy, bool isTarget)
        => enemy.IsRoomSpecialist ? isTarget ? new(122f, 13f) : new(108f, 11f)
            : enemy.IsElite ? isTarget ? new(104f, 12f) : new(92f, 10f)
            : isTarget ? new(78f, 10f) : new(66f, 8f);

    /// <summary>
    /// Bars are created when first needed and then reused.
    /// </summary>
    private WorldBar GetEnemyBar(int index)
    {
        while (enemyBars.Count <= index)
            enemyBars.Add(CreateEnemyBar());
        return enemyBars[index];
    }

    private WorldBar CreateEnemyBar()
    {
        var root = CreatePanel("Enemy Health", overlayRoot, new(0.015f, 0.02f, 0.04f, 0.94f));
        root.Place(Center, Vector2.Zero, new(66f, 8f));
        root.Owner.MoveToFirst(); // below every text
        var chip = CreateFill("Delayed Damage", root, new(1f, 0.74f, 0.28f), 1f);
        // White is a start value; SetLook colours the fill at each placing.
        var fill = CreateFill("Fill", root, Color.White, 1f);
        var accent = CreatePanel("Target Accent", root, new(1f, 0.68f, 0.12f));
        (accent.AnchorMin, accent.AnchorMax, accent.Pivot) = (Vector2.Zero, new(0f, 1f), new(1f, 0.5f));
        // A strip 3 wide that ends 3 to the left of the bar. Its anchors span the full height, so
        // it follows each size from SetLook.
        accent.SetOffsets(new(-6f, 0f), new(-3f, 0f));
        var label = CreateText("Target Lock", root, 11, BarCaptionColor);
        label.IsBold = true;
        // The pivot at the bottom makes the caption grow upwards, away from the bar, when
        // SetCaptionSize enlarges it.
        label.Rect.Place(TopCenter, new(0f, 9f), new(96f, 16f), BottomCenter);
        return new(root, chip, fill, accent, label);
    }
}
