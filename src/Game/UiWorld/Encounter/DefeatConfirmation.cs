namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Says for a moment whom the party has beaten, at the first free place below the status panel.</summary>
internal sealed class DefeatConfirmation
{
    private const float BossSeconds = 1.8f;
    private const float Seconds = 1.05f;
    private const float FadeSeconds = 0.28f;

    private readonly OverlayCanvas canvas;
    private readonly UiLabel line;
    private double visibleUntil; // on the unscaled clock

    public DefeatConfirmation(OverlayCanvas canvas)
    {
        this.canvas = canvas;
        line = canvas.CreateRimmedText("Defeat Confirmation", 24, rim: 2f, rimAlpha: 0.95f, isBold: true);
        line.Alignment = TextAlignment.MiddleLeft;
        canvas.Hud.Register(HudKind.Defeat, line.Rect);
    }

    public void Show(EnemyAgent enemy, int reward)
    {
        line.SetText(CombatHudText.Purification(enemy.IsBoss, enemy.IsRoomSpecialist, enemy.IsElite, reward));
        line.Color = enemy.IsBoss ? new(1f, 0.55f, 0.78f)
            : enemy.IsRoomSpecialist || enemy.IsElite ? new(1f, 0.72f, 0.28f)
            : canvas.Game.Player.Role.AccentColor;
        visibleUntil = canvas.Clock.UnscaledTime + (enemy.IsBoss ? BossSeconds : Seconds);
    }

    public void Hide() => line.Owner.ActiveSelf = false;

    public void Update()
    {
        var remaining = (float)(visibleUntil - canvas.Clock.UnscaledTime);
        line.Owner.ActiveSelf = remaining > 0f && TryPlace();
        line.Color = line.Color.WithAlpha(Maths.Clamp01(remaining / FadeSeconds));
    }

    private bool TryPlace()
    {
        var (safe, rect) = (canvas.Safe, line.Rect);
        line.FontSize = canvas.ReadableSize(18, 28, pixels: 12f);
        rect.Width = MathF.Min(400f * line.FontSize / 18f, safe.Width - 32f);
        rect.Height = MathF.Max(30f, MathF.Ceiling(line.PreferredHeight));
        var top = canvas.Hud.TryFind(HudKind.Status, out var status) ? status.Y - 16f : safe.Max.Y - 250f;
        for (; top - rect.Height >= safe.Y + 140f; top -= rect.Height + 16f)
        {
            var place = new Rect(safe.X + 24f, top - rect.Height, rect.Width, rect.Height);
            if (canvas.Hud.Overlaps(HudKind.Fixed, place.Expand(HudRegistry.Padding)))
                continue;
            rect.AnchoredPosition = place.Center;
            return true;
        }

        return false;
    }
}
