namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The labels over whom of the party something matters: the wounded, the shielded, and whoever has to be revived.</summary>
internal sealed class CompanionLabels
{
    private const float Unhurt = 0.985f;
    private const float BodyLift = 1.15f; // metres

    private readonly OverlayCanvas canvas;
    private readonly CompanionLabel[] labels; // by role: companions and the own hero never share one
    private readonly CompanionClearance clearance = new();
    private readonly CompanionLeaders leaders;

    private readonly Readout<StatusFacts>[] statusCopies = [.. HeroRoleCatalog.All.Select(static _ => new Readout<StatusFacts>(StatusText))];
    private readonly Readout<DownedFacts>[] downedCopies = [.. HeroRoleCatalog.All.Select(static _ => new Readout<DownedFacts>(DownedText))];
    private readonly Readout<PlayerFacts> playerDownedCopy = new(PlayerDownedText);

    private enum Rescue { Possible, Running, AfterRecovery, AfterPlayer }

    private readonly record struct StatusFacts(HeroRoleId Role, bool IsGuarding, bool IsShielded, float Shield, float Health);

    private readonly record struct DownedFacts(HeroRoleId Role, Rescue Rescue, string Prompt, float Progress);

    private readonly record struct PlayerFacts(HeroRoleId Role, HeroRoleId? Rescuer, bool IsRevived, float Progress, float Remaining);

    public CompanionLabels(OverlayCanvas canvas)
    {
        this.canvas = canvas;
        labels = [.. HeroRoleCatalog.All.Select(role => new CompanionLabel(canvas, role))];
        leaders = new(canvas, labels);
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
            labels[(int)Player.Role.Id].Show(Player.Visual, isRescue: true, playerDownedCopy.Of(new(Player.Role.Id,
                canvas.Game.PlayerRescueAssignee?.Role.Id, Player.IsBeingRevived, Readout.Percent(Player.DownedReviveProgress),
                Player.HasDownedTimer ? Readout.Tenths(Player.DownedTimeRemaining) : -1f)));
        if (Array.Exists(labels, static label => label.IsShown))
            Place();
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

    public bool OverlapsRescueLabel(Rect candidate) => Overlaps(candidate, isRescue: true, except: null);

    public bool OverlapsCompanionStatus(Rect candidate, CharacterVisual except) => Overlaps(candidate, isRescue: false, except);

    private bool Overlaps(Rect candidate, bool isRescue, CharacterVisual? except)
    {
        foreach (var label in labels)
            if (label.IsShown && label.IsRescue == isRescue && label.Hero != except && label.Bounds.Overlaps(candidate))
                return true;
        return false;
    }

    /// <summary>Calls for help choose first.</summary>
    private void Place()
    {
        clearance.Capture(canvas.Hud, keepsOffSubtitle: !canvas.IsMobile);
        if (CompanionLabel.TryMeasureBody(canvas, Player.Visual, out var body))
            clearance.Bodies.Add(body);
        foreach (var label in labels)
            if (label.IsShown)
                clearance.Bodies.Add(label.Body);
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: true })
                label.Place(clearance);
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: false })
                label.Place(clearance);
    }

    private void Show(CoopCompanion companion)
    {
        var isWorthIt = companion.IsDowned
            ? canvas.Camera is { } camera && RescueHudText.IsWithinViewport(camera.WorldToViewport(companion.Position + Vectors.Up * BodyLift))
            : companion.IsGuarding || companion.IsPartyShielded || companion.HealthFraction < Unhurt;
        if (!isWorthIt)
            return;

        var role = companion.Role.Id;
        labels[(int)role].Show(companion.Visual, isRescue: companion.IsDowned, companion.IsDowned
            ? downedCopies[(int)role].Of(new(role, RescueOf(companion), RevivePrompt, Readout.Percent(companion.ReviveProgress)))
            : statusCopies[(int)role].Of(new(role, companion.IsGuarding, companion.IsPartyShielded, Readout.Tenths(companion.PartyShieldRemaining),
                MathF.Round(companion.HealthFraction, 2))));
    }

    private Rescue RescueOf(CoopCompanion companion)
        => NetworkSessionLauncher.Active is { IsRecoveryInputLocked: true } ? Rescue.AfterRecovery
            : Player.IsDowned ? Rescue.AfterPlayer
            : Player.IsReviving && Player.CurrentReviveTarget == companion ? Rescue.Running
            : Rescue.Possible;

    private static string StatusText(StatusFacts hero)
        => $"{CombatHudText.RoleName(hero.Role)} · {PartyHudText.CompanionStatus(false, hero.IsGuarding, hero.IsShielded, hero.Shield, hero.Health)}";

    private static string DownedText(DownedFacts hero)
    {
        var (name, percent) = (CombatHudText.RoleName(hero.Role), RescueHudText.ProgressPercent(hero.Progress));
        return hero.Rescue switch
        {
            Rescue.AfterRecovery => $"쓰러짐 · {name}\n연결 복구 중 · 소생 대기",
            Rescue.AfterPlayer => $"쓰러짐 · {name}\n플레이어 구조 후 소생 대기",
            Rescue.Running when hero.Prompt == "" => $"소생 중 · {name}\n{percent}% · 계속 누르기",
            Rescue.Running => $"소생 중 · {name}\n{percent}% · {hero.Prompt} 계속 누르기",
            _ when hero.Prompt == "" => $"쓰러짐 · {name}\n길게 눌러 소생 · {percent}%",
            _ => $"쓰러짐 · {name}\n{hero.Prompt} 길게 누르기 · 소생 {percent}%",
        };
    }

    private static string PlayerDownedText(PlayerFacts hero)
    {
        var (name, helper) = (CombatHudText.RoleName(hero.Role), hero.Rescuer is { } rescuer ? CombatHudText.RoleName(rescuer) : "동료");
        var time = hero.Remaining < 0f ? "" : $"남은 시간 {hero.Remaining:0.0}초";
        if (hero.IsRevived)
            return $"소생 중 · {name}\n{helper} 구조 중 · {RescueHudText.ProgressPercent(hero.Progress)}%{(time == "" ? "" : "\n" + time)}";
        return $"쓰러짐 · {name}\n{helper} 소생 대기{(time == "" ? "" : " · " + time)}";
    }
}
