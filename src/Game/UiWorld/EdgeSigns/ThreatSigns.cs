namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Up to three signs for attacks that begin outside the picture, the most dangerous first.</summary>
internal sealed class ThreatSigns(OverlayCanvas canvas, EdgeGuidance edge)
{
    private static readonly Comparison<Threat> MoreUrgentFirst = static (a, b) =>
        (b.Enemy.AttackWarningPriority, b.Enemy.AttackTelegraphProgress).CompareTo((a.Enemy.AttackWarningPriority, a.Enemy.AttackTelegraphProgress));

    private readonly ThreatSign[] signs = [new(canvas, edge, aside: 0f), new(canvas, edge, aside: 58f), new(canvas, edge, aside: -58f)];
    private readonly List<Threat> threats = [];

    private readonly record struct Threat(EnemyAgent Enemy, Vector2 Direction);

    public void Hide()
    {
        foreach (var sign in signs)
            sign.Hide();
    }

    /// <param name="except">An enemy that has a sign already.</param>
    public void Update(Camera camera, EnemyAgent? except)
    {
        threats.Clear();
        foreach (var enemy in canvas.Game.Enemies)
            if (enemy.Exists() && enemy.IsTelegraphingAttack && enemy != except
                && EdgeGuidance.IsOffscreen(camera, enemy.Position + Vectors.Up, out var direction))
                threats.Add(new(enemy, direction));

        threats.Sort(MoreUrgentFirst);
        for (var i = 0; i < signs.Length; i++)
        {
            if (i < threats.Count)
                signs[i].Show(threats[i].Enemy, threats[i].Direction);
            else
                signs[i].Hide();
        }
    }
}
