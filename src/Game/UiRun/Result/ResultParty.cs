using System.Globalization;

namespace Pellwicks.Tovrin.UiRun;

/// <summary>Everyone who took part in a run, and what each did for it.</summary>
public sealed class ResultParty : ScreenPanel
{
    public const int ResultCards = 3;

    private static readonly string[] CardTitles = ["첫 번째 동료 기여도", "두 번째 동료 기여도", "세 번째 동료 기여도"];
    private static readonly Color ResultCardBase = new(0.025f, 0.035f, 0.055f);

    private readonly UiLabel[] resultMemberButtonTexts = new UiLabel[ResultCards];
    private readonly UiRect resultContributionCard;
    private readonly UiLabel resultContributionText;
    private readonly ResultVictoryStage resultVictoryStage;
    private ResultPartyMemberSnapshot[] resultPartyMembers = [];
    private ContributionMvpResult resultMvp;
    private int shownFingerprint;

    public ResultParty(TovrinRuntimeUi ui, UiRect panel, UiRect contributionCard) : base(ui)
    {
        var frame = CreatePanel("3D Party Victory Frame", panel, new(0.012f, 0.022f, 0.06f));
        frame.Place(TopCenter, new(-270f, -76f), new(480f, 324f));
        var view = CreatePanel("3D Party Victory Render", frame, Color.White);
        view.Stretch(new Vector2(5f, 95f), new Vector2(-5f));
        view.Get<UiImage>()!.CatchesPointer = false;
        resultVictoryStage = ui.Owner.GetOrAdd<ResultVictoryStage>();
        resultVictoryStage.Initialize(view.Get<UiImage>()!);
        for (var i = 0; i < ResultCards; i++)
        {
            var member = i;
            var card = Cards[i] = CreateButton($"Result Member {i + 1}", frame, new(0.08f, 0.13f, 0.24f, 0.96f), out var label,
                CardTitles[i]);
            card.Rect.Place(BottomCenter, new(151f * (i - 1), 10f), new(146f, 80f));
            card.Tints = card.Tints with { Highlighted = Color.White, Selected = Color.White, Pressed = new(0.8f, 0.8f, 0.8f) };
            card.Clicked += () => SelectResultMember(member);
            (label.FontSize, label.IsRich) = (15, true);
            label.Rect.Stretch(3f);
            resultMemberButtonTexts[i] = label;
        }

        resultContributionCard = contributionCard;
        resultContributionText = CreateText("Role Contribution", resultContributionCard, 17, TextAlignment.MiddleLeft, new(0.82f, 0.9f, 1f));
        (resultContributionText.Font, resultContributionText.IsRich) = (TovrinUiFonts.Emphasis, true);
        resultContributionText.Rect.Stretch(12f);
    }

    public UiButton[] Cards { get; } = new UiButton[ResultCards];
    public int SelectedIndex { get; private set; }
    public ResultPartyMemberSnapshot? SelectedMember => SelectedIndex < resultPartyMembers.Length ? resultPartyMembers[SelectedIndex] : null;

    /// <summary>A name on one line, in capitals, cut to a number of characters as a reader counts them.</summary>
    public static string CompactResultName(string? name, int maximum)
    {
        name = (name ?? "").Replace("<", "").Replace(">", "").Replace('\n', ' ').Replace('\r', ' ').Trim().ToUpperInvariant();
        var visible = new StringInfo(name);
        return visible.LengthInTextElements > maximum ? visible.SubstringByTextElements(0, maximum - 1) + "…" : name;
    }

    /// <summary>Brings the cards up to date. False when nothing has changed since the last time.</summary>
    public bool ReadMembers(bool isOpening)
    {
        if (!isOpening && Fingerprint() == shownFingerprint)
            return false;

        var members = Seated(Game.GetResultPartyMembers());
        var hasNewcomer = !members.Select(Looks).SequenceEqual(resultPartyMembers.Select(Looks));
        (resultPartyMembers, resultMvp) = (members, Game.ContributionMvp);
        if (isOpening || hasNewcomer)
            ShowCards();
        UpdateResultPartyStatuses();
        UpdateResultMemberDetail();
        shownFingerprint = Fingerprint();
        return true;

        static (string, HeroRoleId, PellwickCosmeticId) Looks(ResultPartyMemberSnapshot member)
            => (member.ParticipantId, member.Role, member.Cosmetic);
    }

    public override void Refresh()
    {
        resultVictoryStage.SetOutcome(Game.IsRunComplete);
        resultVictoryStage.SetVisible(Game.HasEnded);
        if (Game.IsRunComplete)
            resultVictoryStage.SetMvpParticipant(resultMvp.ParticipantId, resultMvp.Role);
        resultContributionCard.Height = NetworkSession is { IsRunning: true } ? 140f : 245f; // alone, it takes the room of the rematch
    }

    /// <summary>Changes with everything that the cards tell of a session, so that they are not written anew in every frame.</summary>
    private int Fingerprint()
    {
        var hash = new HashCode();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            hash.Add(HashCode.Combine(player.UserId, player.IsDowned, player.ContributionDamage, player.ContributionDefense,
                player.ContributionControl));
        foreach (var member in resultPartyMembers)
            hash.Add((int)RematchStateOf(member.ParticipantId));
        hash.Add(MathF.Ceiling(NetworkSession?.RematchReconnectGraceRemaining ?? 0f));
        hash.Add(Game.Player.BuildCode); // whoever comes back gets the blessings a moment later
        return hash.ToHashCode();
    }

    /// <summary>Who leaves keeps the card, as long as there is room: the host needs it to go on without a missing member.</summary>
    private static ResultPartyMemberSnapshot[] Seated(ResultPartyMemberSnapshot[] members)
    {
        var seated = members.OrderBy(static member => RematchStateOf(member.ParticipantId) switch
        {
            RematchParticipantState.Left => 2,
            RematchParticipantState.Reconnect or RematchParticipantState.Missing => 1,
            _ => 0,
        }).Take(ResultCards).ToHashSet();
        return [.. members.Where(seated.Contains)];
    }

    private void ShowCards()
    {
        var members = resultPartyMembers;
        resultVictoryStage.SetPartyMembers(members);
        var selection = 0;
        for (var i = 0; i < ResultCards; i++)
        {
            var isShown = i < members.Length && members[i].IsParticipant;
            Cards[i].Owner.ActiveSelf = isShown;
            if (isShown && members[i].ParticipantId == resultMvp.ParticipantId)
                selection = i;
        }

        SelectedIndex = 0;
        SelectResultMember(selection);
    }

    private void SelectResultMember(int index)
    {
        if (index < 0 || index >= Math.Min(resultPartyMembers.Length, ResultCards) || !resultPartyMembers[index].IsParticipant)
            return;
        SelectedIndex = index;
        resultVictoryStage.FocusParticipant(resultPartyMembers[index].ParticipantId);
        for (var i = 0; i < Math.Min(resultPartyMembers.Length, ResultCards); i++)
        {
            var accent = HeroRoleCatalog.Get(resultPartyMembers[i].Role).AccentColor;
            Cards[i].Get<UiImage>()!.Color = Color.Lerp(ResultCardBase, accent, i == index ? 0.12f : 0.035f);
            var outline = Cards[i].Owner.GetOrAdd<UiOutline>();
            (outline.Color, outline.Offset, outline.Enabled) = (accent, new(2f, -2f), i == index);
        }

        UpdateResultMemberDetail();
    }

    private string ResultMemberIdentityLabel(in ResultPartyMemberSnapshot member)
        => $"{HeroRoleCatalog.Get(member.Role).DisplayName.ToUpperInvariant()}\n{CompactResultName(member.DisplayName, 9)}\n"
            + PrimaryResultMedal(member);

    private string PrimaryResultMedal(in ResultPartyMemberSnapshot member)
        => member.ParticipantId == resultMvp.ParticipantId ? "★ 원정 MVP" : ResultMedals(member).Split(" · ")[0];

    /// <summary>What the member did best of all. Ties honour everyone.</summary>
    private string ResultMedals(in ResultPartyMemberSnapshot member)
    {
        var (damage, defense, control) = (0f, 0f, 0);
        foreach (var other in resultPartyMembers)
            (damage, defense, control) = (MathF.Max(damage, other.Damage), MathF.Max(defense, other.Defense), Math.Max(control, other.Control));

        var medals = new List<string>();
        if (member.ParticipantId == resultMvp.ParticipantId)
            medals.Add("원정 MVP");
        if (member.Damage > 0f && IsClose(member.Damage, damage))
            medals.Add("최다 피해");
        if (member.Defense > 0f && IsClose(member.Defense, defense))
            medals.Add("최다 방어");
        if (member.Control > 0 && member.Control == control)
            medals.Add("최다 제어");
        if (medals.Count == 0)
            medals.Add(member.IsDowned ? "끝까지 항전" : "원정 동료");
        return string.Join(" · ", medals);

        static bool IsClose(float a, float b) => MathF.Abs(a - b) < 1e-6f * MathF.Max(a, b);
    }

    /// <summary>Names the best contributor by whoever played its role.</summary>
    private string ResultRoleIdentity(HeroRoleId role)
    {
        var players = Array.FindAll(resultPartyMembers, member => member.IsParticipant && member.Role == role);
        if (players.Length == 0)
            return "빈 자리";
        var (nameLength, lookLength) = players.Length == 1 ? (12, int.MaxValue) : (8, 1);
        return string.Join(" + ", players.Select(player => $"{Cut(player.DisplayName.ToUpperInvariant(), nameLength)}"
            + $"/{Cut(PellwickCosmeticCatalog.KoreanName(player.Cosmetic), lookLength)}{(player.IsDowned ? "↓" : "")}"));

        static string Cut(string text, int length) => text.Length > length ? text[..length] : text;
    }

    private void UpdateResultMemberDetail()
    {
        if (resultPartyMembers.Length == 0)
            return;
        SelectedIndex = Math.Clamp(SelectedIndex, 0, resultPartyMembers.Length - 1);
        var member = resultPartyMembers[SelectedIndex];
        var role = HeroRoleCatalog.Get(member.Role);
        var mvpRole = HeroRoleCatalog.Get(resultMvp.Role).DisplayName.ToUpperInvariant();
        var mvpPlayer = string.IsNullOrWhiteSpace(resultMvp.DisplayName) ? ResultRoleIdentity(resultMvp.Role) : resultMvp.DisplayName;
        var record = Game.ContributionMvpIsNewPersonalBest ? " · 개인 최고 기록" : "";
        resultContributionText.Text = $"<color=#FFD45C>★ MVP  ·  {mvpRole} · {CompactResultName(mvpPlayer, 12)}{record}</color>\n"
            + $"<color=#{Hex(role.AccentColor)}>{CompactResultName(member.DisplayName, 18)}</color>\n"
            + $"{role.DisplayName.ToUpperInvariant()}  ·  {PellwickCosmeticCatalog.KoreanName(member.Cosmetic)}\n메달  ·  {ResultMedals(member)}\n"
            + $"피해 {member.Damage:0}  ·  방어 {member.Defense:0}  ·  제어 {member.Control}  ·  {(member.IsDowned ? "쓰러짐" : "생존")}";
    }

    private static string Hex(Color color) => $"{Channel(color.R):X2}{Channel(color.G):X2}{Channel(color.B):X2}";

    private static int Channel(float value) => Maths.RoundToInt(Maths.Clamp01(value) * 255f);

    private void UpdateResultPartyStatuses()
    {
        for (var i = 0; i < Math.Min(resultPartyMembers.Length, ResultCards); i++)
        {
            var member = resultPartyMembers[i];
            if (!member.IsParticipant)
                continue;
            var state = RematchStateOf(member.ParticipantId);
            var color = RematchStateColor(state);
            resultMemberButtonTexts[i].Text = $"{ResultMemberIdentityLabel(member)}\n<color=#{Hex(color)}>"
                + $"{CombatHudText.ResultParticipantStatus(state, NetworkSession?.RematchReconnectGraceRemaining ?? 0f)}</color>";
            resultVictoryStage.SetParticipantStatus(member.ParticipantId, state, color);
        }
    }

    private static RematchParticipantState RematchStateOf(string participantId)
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player is { IsSpawned: true, IsLateResultReturn: true } && player.UserId == participantId)
                return RematchParticipantState.LateReturn;
        return NetworkSession is { IsRunning: true } session ? session.GetRematchParticipantState(participantId) : RematchParticipantState.Ready;
    }

    private static Color RematchStateColor(RematchParticipantState state) => state switch
    {
        RematchParticipantState.Left => new(0.55f, 0.58f, 0.65f),
        RematchParticipantState.Ready => new(0.3f, 1f, 0.65f),
        RematchParticipantState.Reconnect => new(1f, 0.72f, 0.2f),
        RematchParticipantState.Missing => new(1f, 0.28f, 0.32f),
        RematchParticipantState.LateReturn => new(0.72f, 0.48f, 1f),
        _ => new(0.55f, 0.78f, 1f),
    };
}
