/*
 * Guides the hero out of the boss's prism sweep with a marker in the world, a panel on the overlay
 * and a text hint, and points to a party command that lies outside the view. The sweep update
 * finds the warning boss, gets or makes its marker, feeds it the safe position, and then picks the
 * panel from the marker's state. The text hint reads the same marker, and stays empty for a boss
 * other than the one the marker was made for. The command sign is separate: it is made on first
 * need, placed at the edge of the safe area and hidden again when the command ends or comes into
 * view.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Leads out of the boss's turning prism, and to wherever the party calls.
public sealed partial class TovrinWorldUi
{
    private const float SafeRouteHintSeconds = 0.14f; // the hint outlives the blocked view, so that it does not flicker
    private const float GroundLift = 0.12f;
    private const float CommandLift = 0.7f;

    private static readonly (Color Panel, Color Text, Color Accent) WarningLook = (new(0.12f, 0.025f, 0.012f, 0.96f),
        new(1f, 0.82f, 0.64f), new(1f, 0.36f, 0.12f));
    private static readonly (Color Panel, Color Text, Color Accent) ArrivalLook = (new(0.018f, 0.07f, 0.065f, 0.96f), new(0.64f, 1f, 0.9f),
        new(0.25f, 1f, 0.78f));

    private UiRect bossPrismSweepSafetyLostPanel = null!;
    private UiGroup bossPrismSweepSafetyLostCanvas = null!;
    private UiImage bossPrismSweepSafetyLostAccent = null!;
    private UiLabel bossPrismSweepSafetyLostText = null!;
    private BossPrismSweepSafeMarker? bossPrismSweepWorldMarker;
    /// <summary>
    /// The boss that bossPrismSweepWorldMarker was fetched from. The two are set together, so a
    /// different boss here means the marker must be replaced.
    /// </summary>
    private EnemyAgent? bossPrismSweepWorldMarkerSource;
    private double sweepSafeRouteHintVisibleUntil; // on the unscaled clock
    private DangerIndicator? partyCommandIndicator;

    private readonly Readout<(string Quadrant, float Distance, float Remaining, bool IsCompact)> sweepReturnCopy = new(static way =>
        CombatHudText.SweepReturn(way.Quadrant, way.Distance, way.Remaining, way.IsCompact));

    private readonly Readout<string> sweepArrivalCopy = new(static quadrant => $"{CombatHudText.SweepArrival}\n{quadrant} 구역 · 회전 공격 대비");
    private readonly Readout<(string Direction, int Meters)> safeRouteCopy = new(static way => $"안전 지점 방향: {way.Direction} · {way.Meters}m");

    private readonly Readout<CommandFacts> commandSignCopy = new(static command =>
        $"[{command.Direction}] {CombatHudText.PartyCommand(command.Kind, command.IsRevive)} · {CombatHudText.RoleName(command.Issuer)}\n"
            + $"거리 {command.Meters}m · 남은 {command.Remaining:0.0}초");

    /// <summary>
    /// Holds what the command sign's text depends on, with metres and seconds already rounded by
    /// the caller.
    /// </summary>
    private readonly record struct CommandFacts(
        string Direction, NetworkPartyCommandKind Kind, bool IsRevive, HeroRoleId Issuer, int Meters, float Remaining);

    private void BuildSweepPanel()
    {
        bossPrismSweepSafetyLostPanel = CreatePanel("Prism Sweep Safety Lost", overlayRoot, WarningLook.Panel);
        bossPrismSweepSafetyLostPanel.Place(TopCenter, new(0f, -225f), new(460f, 58f));
        bossPrismSweepSafetyLostCanvas = bossPrismSweepSafetyLostPanel.Add<UiGroup>();
        var accent = CreatePanel("Safety Lost Accent", bossPrismSweepSafetyLostPanel, WarningLook.Accent);
        accent.Place(new(0f, 0.5f), Vector2.Zero, new(6f, 58f));
        bossPrismSweepSafetyLostAccent = accent.Get<UiImage>()!;
        bossPrismSweepSafetyLostText = CreateText("Safety Lost Direction", bossPrismSweepSafetyLostPanel, 20, WarningLook.Text);
        bossPrismSweepSafetyLostText.IsBold = true;
        bossPrismSweepSafetyLostText.Rect.Stretch(10f);
        Show(bossPrismSweepSafetyLostPanel, false);
    }

    /// <summary>
    /// Only the first boss found in a prism sweep warning is guided; a second one at the same time
    /// gets no marker from here.
    /// </summary>
    private void UpdateBossPrismSweepWorldGuidance()
    {
        EnemyAgent? boss = null;
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy is { IsBoss: true, CurrentWarningAction: NetworkEnemyAction.BossPrismSweep })
            {
                boss = enemy;
                break;
            }

        // With the sweep over, the marker is completed rather than cancelled, and its source is
        // cleared, so that the next sweep goes through MarkerOf's setup again even for the same
        // boss.
        if (boss == null)
        {
            sweepSafeRouteHintVisibleUntil = 0;
            DismissBossPrismSweepSafetyLostHud();
            if (bossPrismSweepWorldMarker.Exists())
                bossPrismSweepWorldMarker.CompletePresentation();
            bossPrismSweepWorldMarkerSource = null;
            return;
        }

        var marker = MarkerOf(boss);
        var hero = game.Player.Position;
        // Resolved before the branch because a new and a running marker need the same position,
        // and the panel below uses the quadrant too.
        var safe = marker.ResolveSafePosition(boss.CurrentPrismCenter, boss.CurrentPrismDirection, hero, out var quadrant);
        if (marker.Active)
            marker.Refresh(safe, hero, quadrant);
        else
            marker.Present(safe, hero, quadrant);
        UpdateBossPrismSweepSafetyLostHud(boss, marker, quadrant, safe);
    }

    private BossPrismSweepSafeMarker MarkerOf(EnemyAgent boss)
    {
        // The marker is reused only for the same boss and while it still exists. Otherwise the
        // hint's time is reset and the old marker cancelled before the new one is fetched and
        // configured, so nothing of the former boss carries over.
        if (boss == bossPrismSweepWorldMarkerSource && bossPrismSweepWorldMarker.Exists())
            return bossPrismSweepWorldMarker;
        sweepSafeRouteHintVisibleUntil = 0;
        CancelSweepMarker();
        (bossPrismSweepWorldMarker, bossPrismSweepWorldMarkerSource) = (boss.Owner.GetOrAdd<BossPrismSweepSafeMarker>(), boss);
        bossPrismSweepWorldMarker.Configure(boss);
        return bossPrismSweepWorldMarker;
    }

    private void CancelSweepMarker()
    {
        if (bossPrismSweepWorldMarker.Exists())
            bossPrismSweepWorldMarker.Cancel();
    }

    private void DismissBossPrismSweepSafetyLostHud() => Show(bossPrismSweepSafetyLostPanel, false);

    /// <summary>Tells whether the hero has reached the safe place, or the way back to it.</summary>
    private void UpdateBossPrismSweepSafetyLostHud(EnemyAgent boss, BossPrismSweepSafeMarker marker, string quadrant, Vector3 safe)
    {
        // The order sets the priority: a floor conflict beats lost safety, and lost safety beats a
        // confirmed arrival. During an arena conflict neither of the latter two is told, and the
        // panel hides unless the floor conflict holds.
        if (marker.FloorConflict)
        {
            ShowSweepPanel(WarningLook, SweepFloorConflictLines);
        }
        else if (marker is { ArenaConflict: false, SafetyLost: true })
        {
            var distance = Readout.Tenths(Vectors.FlatDistance(safe, game.Player.Position));
            ShowSweepPanel(WarningLook, sweepReturnCopy.Of((quadrant, distance, Readout.Tenths(boss.AttackTelegraphRemaining),
                SweepPanelWidth < 420f)));
            // Has to follow ShowSweepPanel, which resets scale, opacity and accent colour and
            // would wipe out the pulse.
            PulseSweepPanel();
        }
        else if (marker is { ArenaConflict: false, ArrivalConfirmed: true })
        {
            ShowSweepPanel(ArrivalLook, sweepArrivalCopy.Of(quadrant));
        }
        else
        {
            DismissBossPrismSweepSafetyLostHud();
        }
    }

    /// <summary>
    /// Broken into lines once, when the class is initialised, so the panel does not repeat the
    /// replacement on each update.
    /// </summary>
    private static readonly string SweepFloorConflictLines = CombatHudText.SweepFloorConflict.Replace(" · ", "\n");

    /// <summary>
    /// A safe area 400 wide gives 368, one 600 wide gives 460, and a very narrow one still gets
    /// 280. Below 420 the callers switch to the compact text and sizes.
    /// </summary>
    private float SweepPanelWidth => Math.Clamp(safeRoot.Width - 32f, 280f, 460f);

    /// <summary>
    /// Applies a look and a text, fits the panel around them, and brings it back to full scale and
    /// opacity, so that a pulse from an earlier update does not linger in the arrival look.
    /// </summary>
    private void ShowSweepPanel((Color Panel, Color Text, Color Accent) look, string text)
    {
        var width = SweepPanelWidth;
        var (height, size) = width < 420f ? (70f, 17) : (76f, 20);
        // On a desktop with a strongly shrunk canvas the panel may grow beyond 460. A safe area
        // 700 wide gives 668, capped to 560. Height and font size were chosen from the width
        // before this step.
        if (!App.IsMobile && EncounterCanvasScale < 0.85f)
            width = MathF.Min(MathF.Max(safeRoot.Width - 32f, width), 560f);
        bossPrismSweepSafetyLostText.Text = text;
        bossPrismSweepSafetyLostText.FontSize = App.IsMobile ? size : ReadableSize(14f, size, 28);
        bossPrismSweepSafetyLostPanel.Width = width;
        // Read only after text, font size and width are set, since it measures the text. A
        // preferred height of 52.3 gives 53 + 28 = 81, which beats the minimum of 76. The accent
        // bar then takes the same height.
        bossPrismSweepSafetyLostPanel.Height = MathF.Max(height, MathF.Ceiling(bossPrismSweepSafetyLostText.PreferredHeight) + 28f);
        bossPrismSweepSafetyLostAccent.Rect.Height = bossPrismSweepSafetyLostPanel.Height;
        bossPrismSweepSafetyLostPanel.Get<UiImage>()!.Color = look.Panel;
        (bossPrismSweepSafetyLostText.Color, bossPrismSweepSafetyLostAccent.Color) = (look.Text, look.Accent);
        (bossPrismSweepSafetyLostPanel.Scale, bossPrismSweepSafetyLostCanvas.Opacity) = (Vector2.One, 1f);
        Show(bossPrismSweepSafetyLostPanel, true);
    }

    private void PulseSweepPanel()
    {
        var wave = Wave(12f);
        bossPrismSweepSafetyLostPanel.Scale = new(1f + PulseAmplitude(full: 0.055f, reduced: 0.018f) * wave);
        bossPrismSweepSafetyLostCanvas.Opacity = 0.9f + 0.1f * wave;
        // The remainder is taken in double before the cast, so the blend stays smooth however
        // large the clock gets. The colour goes there and back in 0.4 seconds: a phase of 0.5 or
        // 1.5 both give the halfway mix.
        bossPrismSweepSafetyLostAccent.Color = Color.Lerp(new(1f, 0.24f, 0.08f), new(1f, 0.62f, 0.18f),
            Maths.PingPong((float)(Clock.UnscaledTime * 5 % 2), 1f));
    }

    /// <summary>The way to the safe place, while the picture hides it; else empty.</summary>
    private string SweepSafeRouteVisibilityHint(EnemyAgent boss)
    {
        // The hint is only for a running marker that the hero has neither reached nor lost. In any
        // other case the time is cleared too, so a later hint does not begin with a leftover of
        // this one.
        if (boss != bossPrismSweepWorldMarkerSource || App.Graphics.GameCamera is not { } camera
            || bossPrismSweepWorldMarker is not { IsDestroyed: false, Active: true, ArrivalConfirmed: false, SafetyLost: false,
                GuidanceBlocked: false })
        {
            sweepSafeRouteHintVisibleUntil = 0;
            return "";
        }

        var focus = BossPrismSweepSafeMarker.LastSafePosition + Vectors.Up * GroundLift;
        var seen = camera.WorldToViewport(focus);
        var isSeen = seen.Z > camera.Near && seen.X is > 0.05f and < 0.95f && seen.Y is > 0.05f and < 0.95f
            && !EnemyVisual.ProtectedEnemyOccludes(camera.Position, focus, boss.Get<EnemyVisual>());
        // A hidden place renews the time, and a visible one lets it run out. If the place was last
        // hidden at 10.00, the hint stays until 10.14 although the view is already free.
        if (!isSeen)
            sweepSafeRouteHintVisibleUntil = Clock.UnscaledTime + SafeRouteHintSeconds;
        else if (Clock.UnscaledTime >= sweepSafeRouteHintVisibleUntil)
            return "";

        var hero = camera.WorldToViewport(game.Player.Position + Vectors.Up * GroundLift);
        // A point behind the camera projects mirrored, so its direction is turned round. A way
        // shorter than 0.05 of the picture (squared 0.0025) is too short to name a direction, and
        // the text says the middle of the screen instead.
        var way = new Vector2(seen.X - hero.X, seen.Y - hero.Y) * (seen.Z <= 0f ? -1f : 1f);
        return safeRouteCopy.Of((way.LengthSquared() > 0.0025f ? ScreenDirectionKorean(way.Normalized()) : "화면 중앙",
            Maths.RoundToInt(Vectors.FlatDistance(BossPrismSweepSafeMarker.LastSafePosition, game.Player.Position))));
    }

    private void UpdatePartyCommandIndicator()
    {
        // The last condition always matches its pattern and serves to name the viewport point,
        // which is used again below. A command already inside the combat view needs no sign.
        if (game.PartyCommandRemaining <= 0f || game.PartyCommandKind == NetworkPartyCommandKind.None
            || App.Graphics.GameCamera is not { } camera
            || camera.WorldToViewport(game.PartyCommandPosition + Vectors.Up * CommandLift) is var seen && IsInsideCombatViewport(seen))
        {
            partyCommandIndicator?.Hide();
            return;
        }

        var sign = partyCommandIndicator ??= new(overlayRoot, "Offscreen Party Command", new(0.02f, 0.045f, 0.09f, 0.96f), bar: 8f,
            TovrinUiFonts.Emphasis);
        var direction = ScreenDirection(seen);
        sign.Show();
        // This distance includes height, unlike the flat distances in the sweep texts.
        sign.Label.Text = commandSignCopy.Of(new(ScreenDirectionKorean(direction), game.PartyCommandKind, game.IsReviveCommand,
            game.PartyCommandIssuerRole, Maths.RoundToInt(Vector3.Distance(game.Player.Position, game.PartyCommandPosition)), Readout.Tenths(game.PartyCommandRemaining)));
        sign.Label.FontSize = App.IsMobile ? 18 : ReadableSize(14f, 18, 28);
        sign.Fit(268f, MathF.Min(safeRoot.Width - 32f, 500f), 60f);
        sign.Accent.Color = AccessibilitySettings.SemanticColor(game.IsReviveCommand
            ? SemanticColorPurpose.Rescue
            : AccessibilitySettings.PurposeForPartyCommand(game.PartyCommandKind));
        Pulse(sign, full: 0.04f, reduced: 0.012f, speed: 7f);
        PlaceAtEdge(sign, direction, aside: 68f, new(142f, 82f), new(142f, 122f), BottomClearance);
    }

    /// <summary>Places a sign beside the point of the edge that lies in its direction.</summary>
    /// <param name="low">How far the desired place stays off the left and lower edge.</param>
    /// <param name="high">The same for the right and upper edge.</param>
    private void PlaceAtEdge(DangerIndicator sign, Vector2 direction, float aside, Vector2 low, Vector2 high, float bottomClearance = 0f)
    {
        // The turned direction shifts the sign along the edge: pointing right, (1, 0), with aside
        // 68 moves it 68 up. In a safe area of 800 by 600 the party command's margins leave -258
        // to 258 across and -218 to 178 upwards for the desired place, before PlaceEdgeGuidance
        // settles the final one.
        var half = safeRoot.Size * 0.5f;
        var edge = ProjectToSafeEdge(direction) + new Vector2(-direction.Y, direction.X) * aside;
        var desired = new Vector2(Fit(edge.X, low.X - half.X, half.X - high.X), Fit(edge.Y, low.Y - half.Y, half.Y - high.Y));
        sign.Root.AnchoredPosition = PlaceEdgeGuidance(sign.Root, desired, direction, out _, bottomClearance);
    }
}
