namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The signs at the edge of the screen for what the camera does not show. Whoever is updated first chooses a place first.</summary>
internal sealed class EdgeSigns
{
    private readonly OverlayCanvas canvas;
    private readonly EdgeGuidance edge;
    private readonly BossTargetSign bossTarget;
    private readonly RuneAdaptSign runeAdapt;
    private readonly BossResumeSign resume;
    private readonly RuneLaneSigns runeLanes;
    private readonly PartyCommandSign partyCommand;
    private readonly ThreatSigns threats;
    private (UiRect Root, Func<Vector2> Direction)? reviveMarker;
    private Vector2 reviveAside; // how far the marker has given way

    public EdgeSigns(OverlayCanvas canvas, SweepGuidance sweep)
    {
        (this.canvas, edge) = (canvas, new(canvas));
        bossTarget = new(canvas, edge);
        runeAdapt = new(canvas, edge);
        resume = new(canvas, edge, sweep);
        runeLanes = new(canvas, edge);
        partyCommand = new(canvas, edge);
        threats = new(canvas, edge);
    }

    public void RegisterReviveMarker(UiRect root, Func<Vector2> direction)
    {
        reviveMarker = (root, direction);
        canvas.Hud.Register(HudKind.ReviveMarker, root);
    }

    public void Update()
    {
        if (canvas.Camera is not { } camera)
        {
            Hide();
            return;
        }

        edge.BeginEdgeGuidanceLayout();
        reviveAside = reviveMarker is { Root.Owner.IsActive: true } marker
            ? edge.PlaceAtRim(marker.Root, marker.Root.AnchoredPosition, marker.Direction(), reviveAside)
            : Vector2.Zero;
        bossTarget.Update(camera);
        runeAdapt.Update(camera);
        resume.Update(camera);
        runeLanes.Update(camera);
        partyCommand.Update(camera);
        threats.Update(camera, except: resume.ShownAttacker);
    }

    public void Hide()
    {
        bossTarget.Hide();
        runeAdapt.Hide();
        resume.Hide();
        runeLanes.Hide();
        partyCommand.Hide();
        threats.Hide();
    }
}
