namespace Pellwicks.Tovrin.UiRun;

/// <summary>The players of a session: how they are, and in the menu what the host may decide about them.</summary>
public sealed class PartyHud : ScreenPanel
{
    private const int PartyRows = 3;
    private const float PartyRefreshSeconds = 0.1f;
    private const float PartyPanelWidth = 540f;

    private static readonly Color PartyRowColor = new(0.045f, 0.06f, 0.13f, 0.94f);
    private static readonly Color EmptySeatColor = new(0.025f, 0.032f, 0.07f, 0.75f);
    private static readonly Color FallenColor = new(1f, 0.24f, 0.34f);

    private readonly PartyHudRow[] partyHudRows = new PartyHudRow[PartyRows];
    private readonly UiButton[] partyKickButtons = new UiButton[PartyRows - 1];
    private readonly ulong[] partyKickTargets = new ulong[PartyRows - 1];
    private readonly int[] partyKickRowIndices = new int[PartyRows - 1];
    private readonly UiLabel partyTitleText;
    private readonly UiButton partyReadyButton, partyLockButton, partyTransferButton;
    private readonly UiLabel partyReadyText, partyLockText, partyTransferText;
    private float partyRefreshRemaining;

    private sealed record PartyHudRow(UiRect Root, UiImage Accent, UiLabel Identity, UiLabel Health, UiImage HealthFill, UiLabel Skill,
        UiImage SkillFill);

    public PartyHud(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Network Party", SafeRoot, new(0.025f, 0.035f, 0.1f, 0.86f));
        Root.Place(TopRight, new(-22f, -136f), new(PartyPanelWidth, 188f));
        partyTitleText = CreateText("Title", Root, 15, TextAlignment.MiddleLeft, new(0.62f, 0.82f, 1f));
        partyTitleText.Text = "협동 파티";
        ((LocalizedUiText)partyTitleText).HorizontalGeometryInset = 6f;
        partyReadyButton = Choice("Party Ready", -12f, new(0.16f, 0.48f, 0.4f, 0.96f),
            session => session.SetLocalReady(!session.IsLocalReady), out partyReadyText);
        partyLockButton = Choice("Lobby Lock", -134f, new(0.24f, 0.34f, 0.5f, 0.96f), static session => session.ToggleLobbyLock(),
            out partyLockText);
        partyTransferButton = Choice("Host Transfer", -256f, new(0.38f, 0.27f, 0.56f, 0.96f), static session =>
        {
            if (session.HasHostMigrationPlan)
                session.CancelHostTransfer();
            else
                session.BeginHostTransfer();
        }, out partyTransferText);
        for (var i = 0; i < PartyRows; i++)
            partyHudRows[i] = BuildPartyHudRow(i);
        for (var i = 0; i < partyKickButtons.Length; i++)
            partyKickButtons[i] = BuildKickButton(i);
        Root.Owner.ActiveSelf = false;

        UiButton Choice(string name, float x, Color color, Action<NetworkSessionLauncher> action, out UiLabel label)
        {
            var button = CreateButton(name, Root, color, out label);
            label.FontSize = 16;
            button.Rect.Place(TopRight, new(x, -7f), new(112f, 34f));
            button.Clicked += () =>
            {
                if (NetworkSession.Exists())
                    action(NetworkSession);
            };
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    /// <summary>Rows that show a player right now.</summary>
    public int PartyHudVisibleMembers { get; private set; }

    public override void Refresh()
    {
        var session = NetworkSession is { IsDestroyed: false } known && (known.IsRunning || known.IsReconnecting) ? known : null;
        var isWaitingForHelp = NetworkExpeditionState.Active is { PartyDefeatSignalVisible: true };
        Root.Owner.ActiveSelf = session != null && !Game.ChoosingHero && !Game.IsBossPresentationPlaying
            && (isWaitingForHelp || (!Game.IsRunOver && !Game.IsRunComplete));
        if (session == null)
            return;

        var isManaging = Ui.Pause.IsOpen && !Ui.Settings.IsOpen;
        partyTitleText.Text = (isWaitingForHelp ? PartyDefeatCopy(NetworkExpeditionState.Active!) + "  //  " : "")
            + $"협동 파티 {session.ConnectedPlayers}/{PartyRows}  ·  {session.NetworkDiagnosticsSummary}";
        RefreshPartyButtons(session, isManaging);
        partyRefreshRemaining -= Clock.UnscaledDelta;
        if (partyRefreshRemaining > 0f)
            return;
        partyRefreshRemaining = PartyRefreshSeconds;
        RefreshPartyRows(session, isManaging);
        LayoutPartyHud(isManaging);
    }

    /// <summary>The open menu ends the step before the panels are refreshed.</summary>
    public override void LateRefresh()
    {
        if (Ui.Pause.IsOpen && !Ui.Settings.IsOpen && HasActiveNetworkSession())
            Refresh();
    }

    private PartyHudRow BuildPartyHudRow(int index)
    {
        var root = CreatePanel($"Party Member {index + 1}", Root, PartyRowColor);
        root.Width = 430f;
        var accent = CreatePanel("Role Accent", root, Color.White);
        var identity = CreateText("Identity", root, 14, TextAlignment.MiddleLeft, Color.White);
        (identity.Font, identity.LineSpacing) = (TovrinUiFonts.Emphasis, 1.1f);
        var health = CreateText("Health Label", root, 13, TextAlignment.MiddleLeft, new(0.8f, 0.86f, 1f));
        var skill = CreateText("Skill Label", root, 13, TextAlignment.MiddleLeft, new(0.8f, 0.86f, 1f));
        return new(root, accent.Get<UiImage>()!, identity, health, Bar("Health", new(136f, 9f)), skill, Bar("Skill", new(252f, 9f)));

        UiImage Bar(string name, Vector2 size)
        {
            var bar = CreatePanel(name, root, new(0.015f, 0.02f, 0.05f, 0.98f));
            bar.Size = size;
            var fill = CreatePanel(name + " Fill", bar, Color.White);
            fill.Stretch(1f);
            return fill.Get<UiImage>()!;
        }
    }

    private UiButton BuildKickButton(int index)
    {
        var button = CreateButton($"Remove Player {index + 1}", Root, new(0.5f, 0.18f, 0.23f, 0.96f), out var label);
        (label.Text, label.FontSize) = ("내보내기", 14);
        button.Rect.Place(TopRight, new(-12f, -39f), new(78f, 32f));
        button.Clicked += () =>
        {
            if (NetworkSession.Exists())
                NetworkSession.KickPartyMember(partyKickTargets[index]);
        };
        Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
        return button;
    }

    private static string PartyDefeatCopy(NetworkExpeditionState party)
    {
        var defeat = party.PartyDefeatState;
        var rescuer = defeat.RescuerName.ToString().Trim().ToUpperInvariant();
        return defeat.Phase switch
        {
            NetworkPartyDefeatPhase.Waiting => $"구조자 복귀 대기{(rescuer == "" ? "" : " · " + rescuer)} · {party.PartyDefeatGraceRemaining:0.0}초",
            NetworkPartyDefeatPhase.Recovered => "구조자 복귀" + (rescuer == "" ? "" : " · " + rescuer),
            _ => "구조 대기 종료",
        };
    }

    private void RefreshPartyButtons(NetworkSessionLauncher session, bool isManaging)
    {
        partyReadyButton.Owner.ActiveSelf = partyLockButton.Owner.ActiveSelf = isManaging;
        partyTransferButton.Owner.ActiveSelf = isManaging && session.IsHost;
        if (!isManaging)
            return;
        partyReadyText.Text = session.IsLocalReady ? "준비 완료 ✓" : "준비하기";
        SetButtonColor(partyReadyButton, session.IsLocalReady ? new(0.16f, 0.58f, 0.42f) : new(0.48f, 0.2f, 0.24f));
        partyLockButton.IsInteractable = session.CanManageParty;
        partyLockText.Text = session.IsLobbyLocked ? "방 잠김" : "방 잠그기";
        SetButtonColor(partyLockButton, session.IsLobbyLocked ? new(0.58f, 0.22f, 0.25f) : new(0.24f, 0.34f, 0.5f));
        partyTransferButton.IsInteractable = session.HasHostMigrationPlan || session.CanTransferHost;
        partyTransferText.Text = session.HasHostMigrationPlan ? "위임 취소" : "방장 위임";
        SetButtonColor(partyTransferButton, session.HasHostMigrationPlan ? new(0.58f, 0.22f, 0.32f) : new(0.38f, 0.27f, 0.56f));
    }

    /// <summary>The player's own hero stands first.</summary>
    private void RefreshPartyRows(NetworkSessionLauncher session, bool isManaging)
    {
        foreach (var button in partyKickButtons)
            button.Owner.ActiveSelf = false;
        var (row, remote) = (0, 0);
        foreach (var isOwn in (ReadOnlySpan<bool>)[true, false])
            foreach (var member in CoopNetworkPlayer.ActivePlayers)
                if (member.IsSpawned && member.IsOwner == isOwn && row < PartyRows)
                {
                    PresentPartyHudMember(partyHudRows[row], member);
                    if (isManaging && !isOwn && session.IsHost && remote < partyKickButtons.Length)
                        OfferKick(session, remote++, member.OwnerClientId, row);
                    row++;
                }

        PartyHudVisibleMembers = row;
        for (var i = 0; i < PartyRows; i++)
        {
            if (i >= row)
                UpdateEmptyPartyHudRow(i, session.IsReconnecting);
            partyHudRows[i].Root.Owner.ActiveSelf = isManaging || i < Math.Max(row, 1);
        }
    }

    private void OfferKick(NetworkSessionLauncher session, int button, ulong client, int row)
    {
        (partyKickTargets[button], partyKickRowIndices[button]) = (client, row);
        partyKickButtons[button].Owner.ActiveSelf = true;
        partyKickButtons[button].IsInteractable = session.CanKickPartyMember(client);
    }

    private static void PresentPartyHudMember(PartyHudRow row, CoopNetworkPlayer member)
    {
        var role = HeroRoleCatalog.Get(member.RoleId);
        var name = string.IsNullOrWhiteSpace(member.DisplayName)
            ? $"PELLWICK {member.OwnerClientId + 1}"
            : ResultParty.CompactResultName(member.DisplayName, 18);
        row.Root.Get<UiImage>()!.Color = member.IsOwner ? Color.Lerp(PartyRowColor, role.AccentColor, 0.16f) : PartyRowColor;
        row.Accent.Color = member.IsDowned ? FallenColor : role.AccentColor;
        row.Identity.Color = member.IsDowned ? new(1f, 0.48f, 0.55f) : role.AccentColor.Lighten(0.44f);
        row.Identity.Text = $"{(member.IsOwner ? "▶ " : "")}{name}\n{role.DisplayName.ToUpperInvariant()} · {PartyMemberState(member)}"
            + (member.PartyReady ? " · 준비 완료" : "");

        var health = member.MaxHealth > 0f ? Maths.Clamp01(member.Health / member.MaxHealth) : 0f;
        row.Health.Text = $"체력 {member.Health:0}/{member.MaxHealth:0}";
        row.HealthFill.Fill = health;
        row.HealthFill.Color = member.IsDowned ? new(1f, 0.18f, 0.28f) : health > CombatStatusPanel.LowHealth ? role.AccentColor : new(1f, 0.38f, 0.18f);
        row.Skill.Text = PartyHudText.Skill(role.KoreanSkillName, member.IsDowned, member.IsSkillReady, member.SkillCooldownRemaining);
        row.SkillFill.Fill = member.IsDowned ? 0f : member.IsSkillReady ? 1f
            : 1f - Maths.Clamp01(member.SkillCooldownRemaining / MathF.Max(member.SkillCooldownDuration, 0.01f));
        row.SkillFill.Color = member is { IsSkillReady: true, IsDowned: false }
            ? role.AccentColor.Lighten(0.22f)
            : Color.Lerp(role.AccentColor, Color.Black, 0.3f);
    }

    private static string PartyMemberState(CoopNetworkPlayer member)
        => member.IsDowned ? PartyHudText.Downed(member.ReviveProgress, member.DownedTimeRemaining, member.ReviveOwnerDisplayName)
            : member is { IsOwner: true, ReviveInterruptionVisible: true } ? PartyHudText.Interrupted(member.ReviveInterruptionLabel)
            : member.IsReviveProtected ? CombatHudText.Protection(member.ReviveProtectionRemaining)
            : member.IsGuarding ? "방어 중"
            : member.IsPartyShielded ? "방어막"
            : member.IsOwner ? "나"
            : "연결됨";

    private void UpdateEmptyPartyHudRow(int index, bool isReconnecting)
    {
        var (row, quiet) = (partyHudRows[index], new Color(0.2f, 0.25f, 0.38f));
        row.Root.Get<UiImage>()!.Color = EmptySeatColor;
        row.Accent.Color = quiet.WithAlpha(0.5f);
        row.Identity.Color = new(0.45f, 0.5f, 0.62f);
        row.Identity.Text = index == 0 && isReconnecting ? "재연결 중\n파티 복구 중" : $"자리 {index + 1}\n참가 대기";
        (row.Health.Text, row.Skill.Text) = ("체력 --", "스킬 --");
        (row.HealthFill.Fill, row.SkillFill.Fill, row.HealthFill.Color, row.SkillFill.Color) = (0f, 0f, quiet, quiet);
    }

    private void LayoutPartyHud(bool isManaging)
    {
        var narrow = Math.Clamp((1440f - App.Screen.Width) / 480f, 0f, 1f);
        var width = isManaging ? PartyPanelWidth : PartyPanelWidth - 82f * Math.Clamp((1280f - App.Screen.Width) / 320f, 0f, 1f);
        partyTitleText.FontSize = Maths.RoundToInt(15f + 2f * narrow);
        var top = LayoutStatusLine(partyTitleText, 14f, 8f, width - 28f, 24f, 2f) + 6f;
        foreach (var button in (ReadOnlySpan<UiButton>)[partyReadyButton, partyLockButton, partyTransferButton])
            button.Rect.AnchoredPosition = button.Rect.AnchoredPosition with { Y = -top };
        if (isManaging)
            top += 42f;

        foreach (var row in partyHudRows)
        {
            if (!row.Root.Owner.ActiveSelf)
                continue;
            row.Identity.FontSize = Maths.RoundToInt(14f + 3f * narrow);
            row.Health.FontSize = row.Skill.FontSize = Maths.RoundToInt(13f + 4f * narrow);
            var line = LayoutStatusLine(row.Identity, 16f, 5f, 400f, 34f, 4f) + 4f;
            var bars = MathF.Max(LayoutStatusLine(row.Health, 16f, line, 136f, 18f, 2f),
                LayoutStatusLine(row.Skill, 162f, line, 252f, 18f, 2f)) + 3f;
            row.HealthFill.Rect.Parent!.Place(TopLeft, new(16f, -bars), new(136f, 9f));
            row.SkillFill.Rect.Parent!.Place(TopLeft, new(162f, -bars), new(252f, 9f));
            row.Root.Place(TopLeft, new(14f, -top), new(430f, bars + 15f));
            row.Accent.Rect.Place(new(0f, 0.5f), new(5f, 0f), new(5f, row.Root.Height - 10f));
            top += row.Root.Height + 5f;
        }

        Root.Size = new(width, top + 7f);
        for (var i = 0; i < partyKickButtons.Length; i++)
            if (partyKickButtons[i].Owner.ActiveSelf)
                partyKickButtons[i].Rect.AnchoredPosition = new(-12f, partyHudRows[partyKickRowIndices[i]].Root.AnchoredPosition.Y - 5f);
    }
}
