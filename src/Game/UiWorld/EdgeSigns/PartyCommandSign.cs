namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Points to wherever the party calls, while that lies outside the picture.</summary>
internal sealed class PartyCommandSign(OverlayCanvas canvas, EdgeGuidance edge)
{
    private const float Lift = 0.7f; // metres

    private readonly DangerIndicator sign = new(canvas, "Offscreen Party Command", new(0.02f, 0.045f, 0.09f, 0.96f), bar: 8f, isEmphasized: true);

    private readonly Readout<Facts> copy = new(static command =>
        $"[{command.Direction}] {CombatHudText.PartyCommand(command.Kind, command.IsRevive)} · {CombatHudText.RoleName(command.Issuer)}\n"
        + $"거리 {command.Meters}m · 남은 {command.Remaining:0.0}초");

    private readonly record struct Facts(string Direction, NetworkPartyCommandKind Kind, bool IsRevive, HeroRoleId Issuer, int Meters, float Remaining);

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

        var facts = new Facts(EdgeGuidance.ScreenDirectionKorean(direction), game.PartyCommandKind, game.IsReviveCommand, game.PartyCommandIssuerRole,
            Maths.RoundToInt(Vector3.Distance(game.Player.Position, game.PartyCommandPosition)), Readout.Tenths(game.PartyCommandRemaining));
        var purpose = facts.IsRevive ? SemanticColorPurpose.Rescue : AccessibilitySettings.PurposeForPartyCommand(facts.Kind);
        sign.Show(copy.Of(facts), canvas.DesktopSize(18, 28), AccessibilitySettings.SemanticColor(purpose));
        sign.Fit(268f, 500f, 60f);
        sign.Pulse(full: 0.04f, reduced: 0.012f, speed: 7f);
        edge.PlaceEdgeGuidance(sign.Root, edge.Desired(direction, aside: 68f, new(142f, 82f), new(142f, 122f)), direction, edge.BottomClearance);
    }
}
