namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Names one attack outside the picture, and keeps its place while the attacker drifts.</summary>
internal sealed class ThreatSign(OverlayCanvas canvas, EdgeGuidance edge, float aside)
{
    private const int BaseSize = 15;
    private const float FollowDistance = 16f;

    private readonly DangerIndicator sign = new(canvas, "Offscreen Danger", new(0.025f, 0.03f, 0.07f, 0.94f), bar: 7f, isEmphasized: false);
    private (WarningPlacementKey Key, long Frame, Vector2 Desired)? placement;

    /// <summary>What has to stay the same for the sign to keep its place.</summary>
    private readonly record struct WarningPlacementKey(
        EnemyAgent Source, NetworkEnemyAction Action, bool PhaseTwo, int Priority, GameLanguage Language, Vector2 Size, Rect SafeRect, float Scale,
        string Sector);

    public void Hide()
    {
        sign.Hide();
        placement = null;
    }

    public void Show(EnemyAgent enemy, Vector2 direction)
    {
        var sector = EdgeGuidance.ScreenDirectionKorean(direction);
        Write(enemy, sector);
        sign.Pulse(full: 0.045f, reduced: 0.015f, speed: 9f, strength: 0.45f + 0.55f * Maths.Clamp01(enemy.AttackTelegraphProgress));

        var (half, frame) = (sign.Root.Size * 0.5f, canvas.Clock.Frame);
        var desired = edge.Desired(direction, aside, half + new Vector2(8f, 18f), half + new Vector2(8f, 34f));
        var key = new WarningPlacementKey(enemy, enemy.CurrentWarningAction, enemy.SpecialistPhaseTwo, enemy.AttackWarningPriority,
            GameLocalization.Current, sign.Root.Size, canvas.Safe, canvas.Scale, sector);
        Vector2? followed = placement is { } last && last.Frame == frame - 1 && last.Key == key
            && Vector2.Distance(desired, last.Desired) <= FollowDistance
            ? sign.Root.AnchoredPosition + desired - last.Desired
            : null;
        var isFree = edge.PlaceEdgeGuidance(sign.Root, desired, direction, preferred: followed);
        placement = isFree ? (key, frame, desired) : null;
    }

    private void Write(EnemyAgent enemy, string sector)
    {
        var name = CombatHudText.AttackName(enemy.CurrentWarningAction, enemy.SpecialistPhaseTwo);
        var isNamed = name != "";
        var meters = Maths.RoundToInt(Vector3.Distance(canvas.Game.Player.Position, enemy.Position));
        var progress = FrameText.Of($"{meters}m · 예고 {Maths.RoundToInt(enemy.AttackTelegraphProgress * 100f)}%");
        var text = isNamed
            ? FrameText.Of($"[{sector}] {name}\n{CombatHudText.AttackCounter(enemy.CurrentWarningAction, enemy.SpecialistPhaseTwo)}\n{progress}")
            : FrameText.Of($"[{sector}]  {enemy.AttackShapeCode}\n{progress}");
        (sign.Label.SeparateBracketedHeaderWhenWide, sign.Label.LineSpacing) = (isNamed && !canvas.IsMobile, isNamed ? 1.05f : 0.88f);
        sign.Show(text, canvas.IsSmallWindow ? canvas.ReadableSize(BaseSize, 28) : BaseSize, enemy.AttackWarningPriority switch
        {
            <= 2 => new(1f, 0.82f, 0.32f),
            <= 4 => new(1f, 0.56f, 0.18f),
            _ => new(1f, 0.25f, 0.42f),
        });

        // A sign is no larger than its words need, for it stands on the fight.
        var height = (isNamed ? 78f : 58f) * sign.Label.FontSize / BaseSize;
        sign.Root.Size = new(canvas.IsSmallWindow ? Math.Clamp(MathF.Ceiling(sign.Label.PreferredWidth) + 48f, 200f, 360f) : 248f, height);
        if (!canvas.IsMobile)
            sign.Root.Height = MathF.Max(height, MathF.Ceiling(sign.Label.PreferredHeight) + 16f);
    }
}
