/*
 * Shows a label at the head of each companion who is hurt, guarding, shielded or down, and of the
 * player when down. Every update hides all labels, then picks, writes and sizes the ones that
 * matter, and only then has PlaceCompanionLabels move them to free places. The role's number is
 * the index into the labels and their texts, so each hero keeps the same ones from frame to frame.
 * BuildCompanionLeaders has to run before the first update, because the labels are given its
 * layer.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Beside whom of the party something matters: the wounded, the shielded, and whoever has to be revived.
public sealed partial class TovrinWorldUi
{
    /// <summary>
    /// A standing companion with less than this share of health gets a label: 0.98 does, 0.99 does
    /// not.
    /// </summary>
    private const float Unhurt = 0.985f;
    private const float HeadLift = 1.55f; // metres above the feet
    private const float BodyLift = 1.15f;

    private static readonly Color DownedColor = new(1f, 0.3f, 0.45f);
    private static readonly Color RescueTextColor = new(1f, 0.66f, 0.73f);

    private readonly List<CompanionLabel> companionLabels = []; // by role
    private UiRect companionLeaderLayer = null!;

    /// <summary>
    /// One readout for each role, so that heroes shown in the same frame do not share one. The
    /// first argument is false because a downed hero uses the other texts.
    /// </summary>
    private readonly Readout<StatusFacts>[] companionStatusCopies = [.. HeroRoleCatalog.All.Select(static _ =>
        new Readout<StatusFacts>(static hero =>
        $"{CombatHudText.RoleName(hero.Role)} · {PartyHudText.CompanionStatus(false, hero.IsGuarding, hero.IsShielded, hero.Shield, hero.Health)}"))];

    private readonly Readout<DownedFacts>[] downedCopies = [.. HeroRoleCatalog.All.Select(static _ => new Readout<DownedFacts>(DownedText))];

    private readonly Readout<PlayerFacts> playerDownedCopy = new(PlayerDownedText);

    private enum Rescue { Possible, Running, AfterRecovery, AfterPlayer }

    private readonly record struct StatusFacts(HeroRoleId Role, bool IsGuarding, bool IsShielded, float Shield, float Health);

    private readonly record struct DownedFacts(HeroRoleId Role, Rescue Rescue, string Prompt, float Progress);

    /// <summary>
    /// No rescuer means that nobody is assigned yet, and a negative remaining time means that there
    /// is no timer.
    /// </summary>
    private readonly record struct PlayerFacts(HeroRoleId Role, HeroRoleId? Rescuer, bool IsRevived, float Progress, float Remaining);

    private void BuildCompanionLeaders()
    {
        companionLeaderLayer = CreateRect("Ordinary Companion Leaders", overlayRoot);
        companionLeaderLayer.Stretch();
    }

    private void UpdateCompanionLabels()
    {
        while (companionLabels.Count < HeroRoleCatalog.All.Count)
            companionLabels.Add(new(overlayRoot, companionLeaderLayer));
        // Only labels shown again below count as visible, so a hero who has recovered or left
        // keeps none.
        foreach (var label in companionLabels)
            label.Hide();
        if (App.Graphics.GameCamera is not { } camera)
            return;

        // Has to precede the placement, which keeps ordinary labels off the player's body.
        FindHeroBody(camera);
        foreach (var companion in game.Companions)
            if (companion.Exists())
                ShowCompanion(companion, camera);
        if (game.Player.IsDowned)
            ShowDownedPlayer(game.Player, camera);
        // Comes last, since the placement needs the size and head position of each label, and has
        // to know all calls for help before it places the ordinary ones.
        PlaceCompanionLabels();
    }

    private void HideCompanionLabels()
    {
        foreach (var label in companionLabels)
            label.Hide();
    }

    private void ShowCompanion(CoopCompanion companion, Camera camera)
    {
        // A downed companion is judged by whether the body is in view, whatever the health. For
        // one who stands, any of the three states is enough.
        var isWorthIt = companion.IsDowned
            ? RescueHudText.IsWithinViewport(camera.WorldToViewport(companion.Position + Vectors.Up * BodyLift))
            : companion.IsGuarding || companion.IsPartyShielded || companion.HealthFraction < Unhurt;
        if (!isWorthIt || !TryProject(camera.WorldToScreen(companion.Position + Vectors.Up * HeadLift), out var head))
            return;

        var role = companion.Role;
        // Values are rounded before they reach the readout, so that the facts change in visible
        // steps and not with every tiny difference: a health of 0.734 becomes 0.73.
        var text = companion.IsDowned
            ? downedCopies[(int)role.Id].Of(new(role.Id, RescueOf(companion), RevivePrompt, Readout.Percent(companion.ReviveProgress)))
            : companionStatusCopies[(int)role.Id].Of(new(role.Id, companion.IsGuarding, companion.IsPartyShielded,
                Readout.Tenths(companion.PartyShieldRemaining), MathF.Round(companion.HealthFraction, 2)));
        ShowLabel(role, head, text, companion.IsDowned);
    }

    /// <summary>What revives. On a phone that is a button on the screen, which needs no name.</summary>
    private string RevivePrompt => App.IsMobile && PcGamepadSupport.ActiveScheme == InputPromptScheme.KeyboardMouse ? ""
        : TovrinInputRouter.RescuePromptLabel(PcGamepadSupport.ActiveScheme);

    /// <summary>
    /// The order decides when several hold: a connection in recovery comes before a downed player,
    /// and both before a revival that is running. Running is said only of the companion whom the
    /// player is reviving.
    /// </summary>
    private Rescue RescueOf(CoopCompanion companion)
        => NetworkSessionLauncher.Active is { IsRecoveryInputLocked: true } ? Rescue.AfterRecovery
            : game.Player.IsDowned ? Rescue.AfterPlayer
            : game.Player.IsReviving && game.Player.CurrentReviveTarget == companion ? Rescue.Running
            : Rescue.Possible;

    /// <summary>
    /// An empty prompt has its own wording, so that no gap is left where the name of the button
    /// would stand.
    /// </summary>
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

    private void ShowDownedPlayer(PlayerHero player, Camera camera)
    {
        if (!TryProject(camera.WorldToScreen(player.Position + Vectors.Up * HeadLift), out var head))
            return;
        // Without a timer the remaining time becomes -1, which the text takes as a sign to leave
        // the time out.
        var text = playerDownedCopy.Of(new(player.Role.Id, game.PlayerRescueAssignee?.Role.Id, player.IsBeingRevived,
            Readout.Percent(player.DownedReviveProgress), player.HasDownedTimer ? Readout.Tenths(player.DownedTimeRemaining) : -1f));
        ShowLabel(player.Role, head, text, isRescue: true);
    }

    private static string PlayerDownedText(PlayerFacts hero)
    {
        var (name, helper) = (CombatHudText.RoleName(hero.Role), hero.Rescuer is { } rescuer ? CombatHudText.RoleName(rescuer) : "동료");
        // Left empty without a timer, so that both texts below can also drop the line break or dot
        // before it.
        var time = hero.Remaining < 0f ? "" : $"남은 시간 {hero.Remaining:0.0}초";
        if (hero.IsRevived)
            return $"소생 중 · {name}\n{helper} 구조 중 · {RescueHudText.ProgressPercent(hero.Progress)}%{(time == "" ? "" : "\n" + time)}";
        return $"쓰러짐 · {name}\n{helper} 소생 대기{(time == "" ? "" : " · " + time)}";
    }

    private void ShowLabel(HeroRoleDefinition role, Vector2 head, string text, bool isRescue)
    {
        var label = companionLabels[(int)role.Id];
        (label.Origin, label.IsRescue, label.Text.Text) = (head, isRescue, text);
        label.Text.Color = isRescue ? RescueTextColor : new(0.96f, 0.98f, 1f);
        label.Accent.Color = isRescue ? DownedColor : role.AccentColor;
        label.Backdrop.Get<UiImage>()!.Color = isRescue ? new(0.035f, 0.012f, 0.025f, 0.96f) : new(0.012f, 0.018f, 0.035f, 0.98f);
        // Measures the text, so it has to follow the new wording.
        FitLabel(label);
        label.Backdrop.Owner.ActiveSelf = true;
    }

    private void FitLabel(CompanionLabel label)
    {
        var room = overlayRoot.Width - 16f;
        // Narrowest and widest width and lowest height. An ordinary label on a phone has a fixed
        // width of 250, unless the screen is narrower.
        var (narrowest, widest, lowest) = label.IsRescue ? (320f, 620f, 56f) : App.IsMobile ? (250f, 250f, 32f) : (180f, 360f, 40f);
        label.Text.FontSize = App.IsMobile ? label.IsRescue ? 18 : 16 : label.IsRescue ? ReadableSize(14f, 18, 28) : ReadableSize(14f, 16, 30);
        // Both limits are cut to the room, which keeps the lower from exceeding the upper;
        // Math.Clamp throws otherwise. A call for help with text 400 wide becomes 424, but 300
        // where the room is 300.
        label.Backdrop.Width = Math.Clamp(MathF.Ceiling(label.Text.PreferredWidth) + 24f, MathF.Min(narrowest, room), MathF.Min(widest, room));
        label.Backdrop.Height = MathF.Max(MathF.Ceiling(label.Text.PreferredHeight) + 12f, lowest);
    }
}
