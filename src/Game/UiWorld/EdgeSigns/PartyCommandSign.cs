namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Points to wherever the party calls, while that lies outside the picture.</summary>
internal sealed class PartyCommandSign(OverlayCanvas canvas, EdgeGuidance edge)
{
    private const float Lift = 0.7f; // metres

    private readonly DangerIndicator sign = new(canvas, "Offscreen Party Command", new(0.02f, 0.045f, 0.09f, 0.96f), bar: 8f, isEmphasized: true);

    public void Hide() => sign.Hide();

    public void Update(Camera camera)
    {
        var game = canvas.Game;
        if (game.PartyCommandRemaining <= 0f || game.PartyCommandKind == NetworkPartyCommandKind.None
            || !EdgeGuidance.IsOffscreen(camera, game.PartyCommandPosition + Vectors.Up * Lift, out var direction))
        {
            Hide();
            return;
        }

        var sector = EdgeGuidance.ScreenDirectionKorean(direction);
        var command = CombatHudText.PartyCommand(game.PartyCommandKind, game.IsReviveCommand);
        var issuer = CombatHudText.RoleName(game.PartyCommandIssuerRole);
        var meters = Maths.RoundToInt(Vector3.Distance(game.Player.Position, game.PartyCommandPosition));
        var purpose = game.IsReviveCommand ? SemanticColorPurpose.Rescue : AccessibilitySettings.PurposeForPartyCommand(game.PartyCommandKind);
        sign.Show(FrameText.Of($"[{sector}] {command} · {issuer}\n거리 {meters}m · 남은 {game.PartyCommandRemaining:0.0}초"),
            canvas.DesktopSize(18, 28), AccessibilitySettings.SemanticColor(purpose));
        sign.Fit(268f, 500f, 60f);
        sign.Pulse(full: 0.04f, reduced: 0.012f, speed: 7f);
        edge.PlaceEdgeGuidance(sign.Root, edge.Desired(direction, aside: 68f, new(142f, 82f), new(142f, 122f)), direction, edge.BottomClearance);
    }
}
