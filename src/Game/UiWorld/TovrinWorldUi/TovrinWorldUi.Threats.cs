namespace Pellwicks.Tovrin.UiWorld;

// Up to three signs for attacks that begin outside the picture, the most dangerous first.
public sealed partial class TovrinWorldUi
{
    private const int MostThreats = 3;
    private const float ThreatLift = 1f; // metres

    private static readonly Comparison<EnemyAgent> MoreUrgentFirst = static (a, b) => a.AttackWarningPriority != b.AttackWarningPriority
        ? b.AttackWarningPriority.CompareTo(a.AttackWarningPriority)
        : b.AttackTelegraphProgress.CompareTo(a.AttackTelegraphProgress);

    private readonly List<EnemyAgent> offscreenThreats = [];
    private readonly List<DangerIndicator> dangerIndicators = [];
    private readonly List<Readout<ThreatFacts>> threatCopies = [];

    private readonly record struct ThreatFacts(string Direction, string Name, string Counter, int Meters, int Percent);

    private void UpdateOffscreenThreats()
    {
        offscreenThreats.Clear();
        var camera = App.Graphics.GameCamera;
        if (camera != null)
            foreach (var enemy in game.Enemies)
                if (enemy.Exists() && enemy.IsTelegraphingAttack && !IsBossRecoveryResumeHandoffThreat(enemy)
                    && !IsInsideCombatViewport(camera.WorldToViewport(enemy.Position + Vectors.Up * ThreatLift)))
                    offscreenThreats.Add(enemy);

        offscreenThreats.Sort(MoreUrgentFirst);
        var count = Math.Min(offscreenThreats.Count, MostThreats);
        for (var i = 0; i < count; i++)
            ShowThreat(i, offscreenThreats[i], camera!);
        for (var i = count; i < dangerIndicators.Count; i++)
            dangerIndicators[i].Hide();
    }

    private void ShowThreat(int slot, EnemyAgent enemy, Camera camera)
    {
        var sign = GetDangerIndicator(slot);
        var direction = ScreenDirection(camera.WorldToViewport(enemy.Position + Vectors.Up * ThreatLift));
        var (action, sector) = (enemy.CurrentWarningAction, ScreenDirectionKorean(direction));
        var name = CombatHudText.AttackName(action, enemy.SpecialistPhaseTwo);
        var (isNamed, isEnlarged) = (name != "", !App.IsMobile && EncounterCanvasScale < RoomyScale);
        sign.Label.SeparateBracketedHeaderWhenWide = isNamed && !App.IsMobile;
        sign.Label.FontSize = isEnlarged ? ReadableSize(14f, 15, 28) : 15;
        sign.Label.LineSpacing = isNamed ? 1.05f : 0.88f;
        sign.Label.Text = threatCopies[slot].Of(new(sector, isNamed ? name : enemy.AttackShapeCode,
            isNamed ? CombatHudText.AttackCounter(action, enemy.SpecialistPhaseTwo) : "",
            Maths.RoundToInt(Vector3.Distance(game.Player.Position, enemy.Position)), Maths.RoundToInt(enemy.AttackTelegraphProgress * 100f)));

        var growth = sign.Label.FontSize / 15f; // a sign is as large as its words need, for it stands on the fight
        var height = (isNamed ? 78f : 58f) * growth;
        sign.Root.Size = new(isEnlarged ? Math.Clamp(MathF.Ceiling(sign.Label.PreferredWidth) + 48f, 200f, 360f) : 248f, height);
        if (!App.IsMobile)
            sign.Root.Height = MathF.Max(height, MathF.Ceiling(sign.Label.PreferredHeight) + 16f);
        sign.Accent.Color = enemy.AttackWarningPriority switch
        {
            <= 2 => new(1f, 0.82f, 0.32f),
            <= 4 => new(1f, 0.56f, 0.18f),
            _ => new(1f, 0.25f, 0.42f),
        };
        Pulse(sign, full: 0.045f, reduced: 0.015f, speed: 9f, strength: 0.45f + 0.55f * Maths.Clamp01(enemy.AttackTelegraphProgress));

        var aside = slot * 29f * (slot % 2 == 0 ? -1f : 1f) + (slot % 2 == 0 ? 0f : 29f); // 0, 58, -58
        var edge = ProjectToSafeEdge(direction) + new Vector2(-direction.Y, direction.X) * aside;
        var reach = (safeRoot.Size - sign.Root.Size) * 0.5f;
        var desired = new Vector2(Fit(edge.X, 8f - reach.X, reach.X - 8f), Fit(edge.Y, 18f - reach.Y, reach.Y - 34f));
        var key = new WarningPlacementKey(enemy, action, enemy.SpecialistPhaseTwo, enemy.AttackWarningPriority, GameLocalization.Current,
            sign.Root.Size, safeRoot.LocalRect, EncounterCanvasScale, sector);
        Vector2? kept = isEnlarged && sign.IsShown && sign.TryFollowPlacement(key, Clock.Frame, desired, out var followed) ? followed : null;
        sign.Show();
        sign.Root.AnchoredPosition = PlaceEdgeGuidance(sign.Root, desired, direction, out var isFree, preferred: kept);
        if (isEnlarged && isFree)
            sign.RememberPlacement(key, Clock.Frame, desired, sign.Root.AnchoredPosition);
        else
            sign.ForgetPlacement();
    }

    private DangerIndicator GetDangerIndicator(int index)
    {
        while (dangerIndicators.Count <= index)
        {
            dangerIndicators.Add(new(overlayRoot, "Offscreen Danger", new(0.025f, 0.03f, 0.07f, 0.94f), bar: 7f, font));
            threatCopies.Add(new(static threat => threat.Counter == ""
                ? $"[{threat.Direction}]  {threat.Name}\n{threat.Meters}m · 예고 {threat.Percent}%"
                : $"[{threat.Direction}] {threat.Name}\n{threat.Counter}\n{threat.Meters}m · 예고 {threat.Percent}%"));
        }

        return dangerIndicators[index];
    }

    /// <summary>Lets a sign breathe, as far as the player can bear motion.</summary>
    private void Pulse(DangerIndicator sign, float full, float reduced, float speed, float strength = 1f, float offset = 0f)
        => sign.Root.Scale = new(1f + PulseAmplitude(full, reduced) * Wave(speed, offset) * strength);

    private static float PulseAmplitude(float full, float reduced) => AccessibilitySettings.MotionLevel switch
    {
        MotionFeedbackLevel.Off => 0f,
        MotionFeedbackLevel.Reduced => reduced,
        _ => full,
    };
}
