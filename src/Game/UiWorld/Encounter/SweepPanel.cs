/*
 * Turns the state of the sweep marker into one of three messages, or hides the panel. Update reads
 * the boss, marker, safe place and quadrant that SweepGuidance holds, so the guidance has to be
 * updated beforehand to be current. Show sets text, size and colours afresh, and Pulse animates
 * the call to return on top of that. EncounterColumn then places Root below the objective.
 */
namespace Pellwicks.Tovrin.UiWorld;

/// <summary>During a prism sweep: tells that the hero has reached the safe place, or the way back to it.</summary>
internal sealed class SweepPanel
{
    private const float CompactWidth = 420f;

    private static readonly Look Warning = new(new(0.12f, 0.025f, 0.012f, 0.96f), new(1f, 0.82f, 0.64f), new(1f, 0.36f, 0.12f));
    private static readonly Look Arrival = new(new(0.018f, 0.07f, 0.065f, 0.96f), new(0.64f, 1f, 0.9f), new(0.25f, 1f, 0.78f));
    private static readonly string FloorConflictLines = CombatHudText.SweepFloorConflict.Replace(" · ", "\n");

    private readonly OverlayCanvas canvas;
    private readonly SweepGuidance sweep;
    private readonly UiImage panel, accent;
    private readonly UiGroup group;
    private readonly UiLabel label;

    /// <summary>
    /// The order of the parameters matters: Show deconstructs a Look into the panel, label and
    /// accent colours.
    /// </summary>
    private readonly record struct Look(Color Panel, Color Text, Color Accent);

    public SweepPanel(OverlayCanvas canvas, SweepGuidance sweep)
    {
        (this.canvas, this.sweep) = (canvas, sweep);
        panel = OverlayCanvas.CreatePanel("Prism Sweep Safety Lost", canvas.Root, Warning.Panel);
        Root.Place(OverlayCanvas.TopCenter, Vector2.Zero, new(460f, 58f));
        group = Root.Add<UiGroup>();
        accent = OverlayCanvas.CreatePanel("Safety Lost Accent", Root, Warning.Accent);
        accent.Rect.Place(new(0f, 0.5f), Vector2.Zero, new(6f, 58f));
        label = canvas.CreateText("Safety Lost Direction", Root, 20, Warning.Text);
        label.IsBold = true;
        label.Rect.Stretch(10f);
        // The Encounter flag is what makes the phase banner keep off this panel.
        canvas.Hud.Register(HudKind.Encounter | HudKind.Urgent, Root);
        Hide();
    }

    public UiRect Root => panel.Rect;

    /// <summary>
    /// A safe area 400 wide gives 368, which counts as compact; from 492 on it stays at 460.
    /// </summary>
    private float Width => Math.Clamp(canvas.Safe.Width - 32f, 280f, 460f);

    public void Hide() => Root.Owner.ActiveSelf = false;

    public void Update()
    {
        // The order decides when several flags are set: a floor conflict wins even over an arena
        // conflict, and lost safety over a confirmed arrival. Without a boss or marker the value
        // is null and the panel hides.
        switch (sweep.Boss is { } boss ? sweep.MarkerOf(boss) : null)
        {
            case { FloorConflict: true }:
                Show(Warning, FloorConflictLines);
                break;
            case { ArenaConflict: false, SafetyLost: true }:
                var distance = Vectors.FlatDistance(sweep.SafePosition, canvas.Game.Player.Position);
                // The same width test as in Show, so the compact wording goes with the smaller
                // font.
                Show(Warning, CombatHudText.SweepReturn(sweep.Quadrant, distance, sweep.Boss!.AttackTelegraphRemaining, Width < CompactWidth));
                // Has to follow Show, which resets scale, opacity and accent colour.
                Pulse();
                break;
            case { ArenaConflict: false, ArrivalConfirmed: true }:
                Show(Arrival, FrameText.Of($"{CombatHudText.SweepArrival}\n{sweep.Quadrant} 구역 · 회전 공격 대비"));
                break;
            default:
                Hide();
                break;
        }
    }

    private void Show(Look look, ReadOnlySpan<char> text)
    {
        var (height, size) = Width < CompactWidth ? (70f, 17) : (76f, 20);
        label.SetText(text);
        label.FontSize = canvas.DesktopSize(size, 28);
        // A desktop window at a small scale may go beyond 460: a safe width of 540 gives 508.
        // Width never exceeds 460, so the limits of the clamp stay in order.
        Root.Width = !canvas.IsMobile && canvas.Scale < 0.85f ? Math.Clamp(canvas.Safe.Width - 32f, Width, 560f) : Width;
        // Measured after text, font and width are set, since all three affect the wrapping. A text
        // 50.2 high gives 51 + 28 = 79.
        accent.Rect.Height = Root.Height = MathF.Max(height, MathF.Ceiling(label.PreferredHeight) + 28f);
        (panel.Color, label.Color, accent.Color) = look;
        (Root.Scale, group.Opacity, Root.Owner.ActiveSelf) = (Vector2.One, 1f, true);
    }

    private void Pulse()
    {
        var wave = canvas.Wave(12f);
        Root.Scale = new(1f + OverlayCanvas.PulseAmplitude(full: 0.055f, reduced: 0.018f) * wave);
        group.Opacity = 0.9f + 0.1f * wave;
        // The colour goes there and back in 0.4 seconds: at 10.3, 51.5 % 2 is 1.5, which PingPong
        // folds to 0.5.
        accent.Color = Color.Lerp(new(1f, 0.24f, 0.08f), new(1f, 0.62f, 0.18f), Maths.PingPong((float)(canvas.Clock.UnscaledTime * 5 % 2), 1f));
    }
}
