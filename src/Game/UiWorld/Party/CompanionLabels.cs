namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The labels over whom of the party something matters: the wounded, the shielded, and whoever has to be revived.</summary>
internal sealed class CompanionLabels
{
    private const float Unhurt = 0.985f;
    private const float BodyLift = 1.15f; // metres

    private readonly OverlayCanvas canvas;
    private readonly CompanionLabel[] labels; // by role: companions and the own hero never share one
    private readonly Obstacles words = [];
    private readonly Obstacles passing = [];
    private readonly CompanionLeaders leaders;
    private readonly bool[] outside; // the picture, by role of the fallen

    public CompanionLabels(OverlayCanvas canvas)
    {
        this.canvas = canvas;
        labels = [.. HeroRoleCatalog.All.Select(role => new CompanionLabel(canvas, role))];
        leaders = new(canvas, labels);
        outside = new bool[labels.Length];
    }

    private PlayerHero Player => canvas.Game.Player;

    /// <summary>What revives. On a phone that is a button on the screen, which needs no name.</summary>
    private string RevivePrompt => canvas.IsMobile && PcGamepadSupport.ActiveScheme == InputPromptScheme.KeyboardMouse ? ""
        : TovrinInputRouter.RescuePromptLabel(PcGamepadSupport.ActiveScheme);

    public void Hide()
    {
        foreach (var label in labels)
            label.Hide();
    }

    public void Update()
    {
        Hide();
        foreach (var companion in canvas.Game.Companions)
            if (companion.Exists())
                Show(companion);
        if (Player.IsDowned)
            labels[(int)Player.Role.Id].Show(Player.Visual, isRescue: true, PlayerDownedText());
        if (Array.Exists(labels, static label => label.IsShown))
            Place();
    }

    /// <summary>Whether the picture shows a fallen ally. Its label calls for help there, and the sign at the edge everywhere else.</summary>
    public bool TrackSeen(HeroRoleId role, Vector3 position)
    {
        ref var isOutside = ref outside[(int)role];
        isOutside = canvas.Camera is not { } camera
            || !IsWithinViewport(camera.WorldToViewport(position + Vectors.Up * BodyLift), wasOutside: isOutside);
        return !isOutside;
    }

    /// <inheritdoc cref="CompanionLeaders.Complete"/>
    public void CompleteCompanionRoutes(Obstacles badges, List<LineQuad> badgeLines) => leaders.Complete(badges, badgeLines);

    /// <summary>The badge of a hidden companion shows its state too.</summary>
    public void SuppressMergedCompanionStatus(CharacterVisual hero)
    {
        foreach (var label in labels)
            if (label.Hero == hero && !label.IsRescue)
                label.Hide();
    }

    public bool HasRescueLabel(CharacterVisual hero)
    {
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: true } && label.Hero == hero)
                return true;
        return false;
    }

    public bool OverlapsRescueLabel(Rect candidate)
    {
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: true } && label.Bounds.Overlaps(candidate))
                return true;
        return false;
    }

    public void AddBoundsTo(Obstacles words, CharacterVisual exceptStatusOf)
    {
        foreach (var label in labels)
            if (label.IsShown && (label.IsRescue || label.Hero != exceptStatusOf))
                words.Add(label.Bounds.Expand(HudRegistry.Padding));
    }

    /// <summary>
    /// Whether a point of the picture is well inside it and in front of the camera. One that was not has to come in farther, for the
    /// camera shakes.
    /// </summary>
    private static bool IsWithinViewport(Vector3 viewport, bool wasOutside)
    {
        var margin = wasOutside ? 0.12f : 0.075f;
        return viewport.Z > 0f && MathF.Min(viewport.X, viewport.Y) >= margin && MathF.Max(viewport.X, viewport.Y) <= 1f - margin;
    }

    /// <summary>Calls for help choose first.</summary>
    private void Place()
    {
        canvas.Hud.Capture(HudKind.Fixed | HudKind.Caption | HudKind.Defeat | (canvas.IsMobile ? 0 : HudKind.Subtitle), words);
        canvas.Hud.Capture(HudKind.EnemyBar, passing);
        if (CompanionLabel.TryMeasureBody(canvas, Player.Visual, out var body))
            passing.Add(body);
        foreach (var label in labels)
            if (label.IsShown)
                passing.Add(label.Body);
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: true })
                label.Place(words, passing);
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: false })
                label.Place(words, passing);
    }

    private void Show(CoopCompanion companion)
    {
        var isWorthIt = companion.IsDowned
            ? TrackSeen(companion.Role.Id, companion.Position)
            : companion.IsGuarding || companion.IsPartyShielded || companion.HealthFraction < Unhurt;
        if (!isWorthIt)
            return;

        var text = companion.IsDowned ? DownedText(companion) : StatusText(companion);
        labels[(int)companion.Role.Id].Show(companion.Visual, isRescue: companion.IsDowned, text);
    }

    private static ReadOnlySpan<char> StatusText(CoopCompanion hero)
    {
        var status = PartyHudText.CompanionStatus(downed: false, hero.IsGuarding, hero.IsPartyShielded,
            hero.PartyShieldRemaining, hero.HealthFraction);
        return FrameText.Of($"{CombatHudText.RoleName(hero.Role.Id)} · {status}");
    }

    private ReadOnlySpan<char> DownedText(CoopCompanion hero)
    {
        var (name, prompt) = (CombatHudText.RoleName(hero.Role.Id), RevivePrompt);
        if (NetworkSessionLauncher.Active is { IsRecoveryInputLocked: true })
            return FrameText.Of($"쓰러짐 · {name}\n연결 복구 중 · 소생 대기");
        if (Player.IsDowned)
            return FrameText.Of($"쓰러짐 · {name}\n플레이어 구조 후 소생 대기");

        var percent = RescueHudText.ProgressPercent(hero.ReviveProgress);
        return (Player.IsReviving && Player.CurrentReviveTarget == hero, prompt) switch
        {
            (true, "") => FrameText.Of($"소생 중 · {name}\n{percent}% · 계속 누르기"),
            (true, _) => FrameText.Of($"소생 중 · {name}\n{percent}% · {prompt} 계속 누르기"),
            (false, "") => FrameText.Of($"쓰러짐 · {name}\n길게 눌러 소생 · {percent}%"),
            (false, _) => FrameText.Of($"쓰러짐 · {name}\n{prompt} 길게 누르기 · 소생 {percent}%"),
        };
    }

    private ReadOnlySpan<char> PlayerDownedText()
    {
        var name = CombatHudText.RoleName(Player.Role.Id);
        var helper = canvas.Game.PlayerRescueAssignee is { } rescuer ? CombatHudText.RoleName(rescuer.Role.Id) : "동료";
        var text = Player.IsBeingRevived
            ? FrameText.Of($"소생 중 · {name}\n{helper} 구조 중 · {RescueHudText.ProgressPercent(Player.DownedReviveProgress)}%")
            : FrameText.Of($"쓰러짐 · {name}\n{helper} 소생 대기");
        if (!Player.HasDownedTimer)
            return text;
        return FrameText.Of($"{text}{(Player.IsBeingRevived ? "\n" : " · ")}남은 시간 {Player.DownedTimeRemaining:0.0}초");
    }
}
