namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Writes what a warning sound tells, and from where it came, for whoever does not hear it.</summary>
internal sealed class AudioSubtitle
{
    /// <summary>What stands higher above the lower edge of the screen is clear of the line.</summary>
    public const float Top = Height + 56f;

    private const float Height = 112f;
    private const float FadeSeconds = 0.3f;
    private const float SidewaysShare = 0.72f; // of the way ahead: from here on a sound comes from the side

    private static readonly Color ContrastColor = new(0.012f, 0.018f, 0.045f, 0.72f);

    private readonly OverlayCanvas canvas;
    private readonly SweepGuidance sweep;
    private readonly UiImage contrast;
    private readonly UiLabel line;
    private EnemyWarningAudioEvent heard;
    private string heardDirection = "";
    private double visibleUntil; // on the unscaled clock

    public AudioSubtitle(OverlayCanvas canvas, SweepGuidance sweep)
    {
        (this.canvas, this.sweep) = (canvas, sweep);
        contrast = OverlayCanvas.CreatePanel("Directional Audio Subtitle Contrast", canvas.Root, ContrastColor);
        line = canvas.CreateRimmedText("Directional Audio Subtitle", 18, rim: 2f, rimAlpha: 0.95f);
        canvas.Hud.Register(HudKind.Subtitle, line.Rect);
        Hide();
    }

    public void Hide() => line.Owner.ActiveSelf = contrast.Owner.ActiveSelf = false;

    public void OnEnemyWarningAudio(EnemyWarningAudioEvent warning)
    {
        var isBusy = line.Owner.ActiveSelf && canvas.Clock.UnscaledTime < visibleUntil;
        if (!canvas.Root.Owner.IsActive || (isBusy && warning.Priority < heard.Priority))
            return;
        (heard, heardDirection) = (warning, DirectionOf(warning.Position));
        visibleUntil = canvas.Clock.UnscaledTime + (warning.Priority >= 5 ? 2.1f : 1.55f);
        line.Color = warning.Priority >= 5 ? new(1f, 0.66f, 0.72f) : warning.Priority >= 3 ? new(1f, 0.82f, 0.42f) : Color.White;
        line.Owner.ActiveSelf = true;
    }

    public void Update()
    {
        var remaining = (float)(visibleUntil - canvas.Clock.UnscaledTime);
        if (!line.Owner.ActiveSelf || remaining <= 0f)
        {
            Hide();
            return;
        }

        line.SetText(Text());
        (line.FontSize, line.IsBold) = (canvas.DesktopSize(18, 28), canvas.IsSmallWindow);
        line.Color = line.Color.WithAlpha(Maths.Clamp01(remaining / FadeSeconds));
        Place();
        contrast.Owner.ActiveSelf = !canvas.IsMobile;
        contrast.Rect.Place(OverlayCanvas.BottomCenter, line.Rect.AnchoredPosition, line.Rect.Size);
        contrast.Color = ContrastColor.WithAlpha(ContrastColor.A * line.Color.A);
    }

    /// <summary>Where a sound comes from, as the picture shows the hero.</summary>
    private string DirectionOf(Vector3 position)
    {
        var way = (position - canvas.Game.Player.Position).Flat();
        if (canvas.Camera is not { } camera || way.LengthSquared() <= 0.01f)
            return "중앙";
        way = way.Normalized();
        var (side, ahead) = (Vector3.Dot(way, Vector3.Transform(Vectors.Right, camera.Rotation)),
            Vector3.Dot(way, camera.Forward.Flat().Normalized()));
        return MathF.Abs(side) > SidewaysShare * MathF.Abs(ahead) ? side > 0f ? "오른쪽" : "왼쪽" : ahead >= 0f ? "앞" : "뒤";
    }

    /// <summary>During the boss's sweep the line follows what the hero has reached.</summary>
    private ReadOnlySpan<char> Text()
    {
        var isSweep = heard.Action == NetworkEnemyAction.BossPrismSweep;
        var isCurrent = isSweep && heard.Source.Exists() && sweep.MarkerOf(heard.Source) is { Active: true }
            && heard.SourceActionRevision == heard.Source.CurrentWarningPresentationRevision;
        var label = (isCurrent ? sweep.InstructionFor(heard.Source!) : null) ?? heard.Label;
        return FrameText.Of($"[{(isSweep && !isCurrent ? "최근 소리" : "소리")} {heardDirection}]  {label}");
    }

    /// <summary>In a small window the line grows. It steps left of a panel at the lower edge, or above it.</summary>
    private void Place()
    {
        var (rect, safe) = (line.Rect, canvas.Safe);
        var widest = canvas.IsSmallWindow ? 900f : 620f;
        rect.Width = canvas.IsMobile ? widest : Math.Clamp(MathF.Ceiling(line.PreferredWidth) + 32f, 120f, widest);
        var size = new Vector2(rect.Width, MathF.Max(38f, MathF.Ceiling(line.PreferredHeight) + 14f));
        var place = new Vector2(0f, canvas.IsMobile ? MathF.Max(Height, 100f * UiScaleSettings.TouchControlScale + 16f) : Height);
        rect.Place(OverlayCanvas.BottomCenter, place, size);
        if (!canvas.Hud.TryHudRect(rect, out var own) || !canvas.Hud.TryFindOverlap(HudKind.Panel, own, out var panel))
            return;
        var left = panel.X - own.Width * 0.5f - 16f;
        rect.AnchoredPosition = left - own.Width * 0.5f >= safe.X + 16f ? place with { X = left } : new(0f, panel.Max.Y - safe.Y + 16f);
    }
}
