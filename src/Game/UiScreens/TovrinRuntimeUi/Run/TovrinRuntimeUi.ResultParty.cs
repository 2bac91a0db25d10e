/*
 * Shows the members of the finished run as cards under a rendered stage, with details of the
 * selected one. RefreshResultPartyState takes new snapshots from the game while a result is due,
 * but replaces the shown party only on opening or when somebody new appears.
 * ApplyResultPartyMembers then selects the MVP's card if there is one, and SelectResultMember
 * highlights it and writes the detail text. Cards and party share their indices, so a member's
 * place in the array is also its card, up to ResultCards.
 */
namespace Pellwicks.Tovrin.UiScreens;

// Everyone who took part in a run, and what each did for it.
public sealed partial class TovrinRuntimeUi
{
    private const int ResultCards = 3;

    private static readonly Color ResultCardBase = new(0.025f, 0.035f, 0.055f);

    private readonly UiButton[] resultMemberButtons = new UiButton[ResultCards];
    private readonly UiLabel[] resultMemberButtonTexts = new UiLabel[ResultCards];
    private UiRect resultContributionCard = null!;
    private UiLabel resultContributionText = null!;
    private ResultVictoryStage resultVictoryStage = null!;
    /// <summary>
    /// Replaced as a whole and not edited. Since a departure does not replace it, it can hold
    /// members who have already left the live list.
    /// </summary>
    private ResultPartyMemberSnapshot[] resultPartyMembers = [];
    private ContributionMvpResult resultMvp;
    private int selectedResultMember;

    private void BuildResultParty()
    {
        var frame = CreatePanel("3D Party Victory Frame", ResultPanel, new(0.012f, 0.022f, 0.06f));
        frame.Place(TopCenter, new(-270f, -76f), new(480f, 324f));
        var view = CreatePanel("3D Party Victory Render", frame, Color.White);
        // The view ends 95 above the frame's bottom, because the cards below take up 90: an offset
        // of 10 and a height of 80.
        view.Stretch(new Vector2(5f, 95f), new Vector2(-5f));
        view.Get<UiImage>()!.CatchesPointer = false;
        resultVictoryStage = Owner.GetOrAdd<ResultVictoryStage>();
        resultVictoryStage.Initialize(view.Get<UiImage>()!);
        for (var i = 0; i < ResultCards; i++)
        {
            // A copy for the click handler. The loop variable is shared by the closures and would
            // be 3 for each card by the time of a click.
            var member = i;
            var card = resultMemberButtons[i] = CreateButton($"Result Member {i + 1}", frame, new(0.08f, 0.13f, 0.24f, 0.96f), out var label);
            // Centres at -151, 0 and 151 with a width of 146 leave gaps of 5.
            card.Rect.Place(BottomCenter, new(151f * (i - 1), 10f), new(146f, 80f));
            card.Tints = card.Tints with { Highlighted = Color.White, Selected = Color.White, Pressed = new(0.8f, 0.8f, 0.8f) };
            card.Clicked += () => SelectResultMember(member);
            (label.FontSize, label.IsRich) = (14, true);
            label.Rect.Stretch(3f);
            resultMemberButtonTexts[i] = label;
        }
    }

    /// <summary>Keeps the cards of the party up to date, also while another dialog lies over them.</summary>
    private void RefreshResultPartyState()
    {
        if (!IsResultDue)
            return;
        var isOpening = !resultWasVisible;
        if (!isOpening && NetworkSession is not { IsRunning: true })
            return; // a party of one machine does not change any more

        var members = Game.GetResultPartyMembers();
        // Must be read before the members are applied, because that step selects the MVP's card.
        resultMvp = Game.ContributionMvp;
        if (isOpening)
            resultRevealStartTime = Clock.UnscaledTime;
        // Applying also resets the selection, so it is not done on each refresh; otherwise the
        // player's own choice of card would be lost.
        if (isOpening || HasNewResultPartyMember(members))
            ApplyResultPartyMembers(members);
        UpdateResultPartyStatuses();
        // Runs after the party has been applied, since the detail text and the medals are worked
        // out from the stored members.
        WriteResultTexts(Game.Player);
    }

    /// <summary>Somebody came, or came back as another. Who leaves keeps the card.</summary>
    private bool HasNewResultPartyMember(ResultPartyMemberSnapshot[] live)
    {
        // A shorter live list means only departures, and the shown cards stay. With A and B shown,
        // a live list of A alone gives false, while A and C gives true.
        if (live.Length != resultPartyMembers.Length)
            return live.Length > resultPartyMembers.Length;
        foreach (var member in live)
            if (!Array.Exists(resultPartyMembers, shown => IsSame(shown, member)))
                return true;
        return false;

        // Only the participant, role and cosmetic count. A change in name or statistics does not
        // replace the stored snapshot.
        static bool IsSame(ResultPartyMemberSnapshot a, ResultPartyMemberSnapshot b)
            => (a.ParticipantId, a.Role, a.Cosmetic) == (b.ParticipantId, b.Role, b.Cosmetic);
    }

    private void ApplyResultPartyMembers(ResultPartyMemberSnapshot[] members)
    {
        resultPartyMembers = members;
        resultVictoryStage.SetPartyMembers(members);
        var selection = 0;
        for (var i = 0; i < ResultCards; i++)
        {
            var isShown = i < members.Length && members[i].IsParticipant;
            resultMemberButtons[i].Owner.ActiveSelf = isShown;
            if (isShown && members[i].ParticipantId == resultMvp.ParticipantId)
                selection = i;
        }

        // Reset first, because SelectResultMember returns early for an empty party or a slot
        // without a participant, and an index from the former party could then lie beyond the new
        // array.
        selectedResultMember = 0;
        SelectResultMember(selection);
        ConfigureResultNavigation();
    }

    private void SelectResultMember(int index)
    {
        // A click on a slot without a member changes nothing, and the former selection stays.
        if (index < 0 || index >= Math.Min(resultPartyMembers.Length, ResultCards) || !resultPartyMembers[index].IsParticipant)
            return;
        selectedResultMember = index;
        resultVictoryStage.FocusParticipant(resultPartyMembers[index].ParticipantId);
        for (var i = 0; i < Math.Min(resultPartyMembers.Length, ResultCards); i++)
        {
            var accent = HeroRoleCatalog.Get(resultPartyMembers[i].Role).AccentColor;
            // Only a trace of the role's colour is mixed into the dark base: 12 percent for the
            // selected card and 3.5 for the others.
            resultMemberButtons[i].Get<UiImage>()!.Color = Color.Lerp(ResultCardBase, accent, i == index ? 0.12f : 0.035f);
            // The outline is added once and then switched on or off, so repeated selection does
            // not pile up components.
            var outline = resultMemberButtons[i].Owner.GetOrAdd<UiOutline>();
            (outline.Color, outline.Offset, outline.Enabled) = (accent, new(2f, -2f), i == index);
        }

        UpdateResultMemberDetail();
    }

    private string ResultMemberIdentityLabel(in ResultPartyMemberSnapshot member)
        => $"{HeroRoleCatalog.Get(member.Role).DisplayName.ToUpperInvariant()}\n{CompactResultName(member.DisplayName, 9)}\n"
            + PrimaryResultMedal(member);

    /// <summary>
    /// For anyone but the MVP this is the first entry of ResultMedals, so damage goes before
    /// defence and defence before control. The separator here must match the one used in the join
    /// there.
    /// </summary>
    private string PrimaryResultMedal(in ResultPartyMemberSnapshot member)
        => member.ParticipantId == resultMvp.ParticipantId ? "★ 원정 MVP" : ResultMedals(member).Split(" · ")[0];

    /// <summary>What the member did best of all. Ties honour everyone.</summary>
    private string ResultMedals(in ResultPartyMemberSnapshot member)
    {
        // Finds the best value of the stored party in each field, so that a member can be compared
        // with it below.
        var (damage, defense, control) = (0f, 0f, 0);
        foreach (var other in resultPartyMembers)
            (damage, defense, control) = (MathF.Max(damage, other.Damage), MathF.Max(defense, other.Defense), Math.Max(control, other.Control));

        var medals = new List<string>();
        if (member.ParticipantId == resultMvp.ParticipantId)
            medals.Add("원정 MVP");
        // The test above zero withholds the medal when nobody did any damage, since everyone would
        // otherwise tie at 0. Defence and control follow the same rule.
        if (member.Damage > 0f && IsClose(member.Damage, damage))
            medals.Add("최다 피해");
        if (member.Defense > 0f && IsClose(member.Defense, defense))
            medals.Add("최다 방어");
        if (member.Control > 0 && member.Control == control)
            medals.Add("최다 제어");
        // Nobody goes without a medal: one who fell gets a different wording from one who
        // survived.
        if (medals.Count == 0)
            medals.Add(member.IsDowned ? "끝까지 항전" : "원정 동료");
        return string.Join(" · ", medals);

        // The tolerance is a millionth of the larger value, about 0.002 at 2000. Two zeros would
        // not count as close, but the callers have already ruled out zero.
        static bool IsClose(float a, float b) => MathF.Abs(a - b) < 1e-6f * MathF.Max(a, b);
    }

    /// <summary>Names the best contributor by whoever played its role.</summary>
    private string ResultRoleIdentity(HeroRoleId role)
    {
        var players = Array.FindAll(resultPartyMembers, member => member.IsParticipant && member.Role == role);
        if (players.Length == 0)
            return "빈 자리";
        // A lone player has the line to himself and gets 12 characters and the full cosmetic name.
        // Several players are joined on one line, so each gets 8 characters and a single one for
        // the cosmetic.
        var (nameLength, lookLength) = players.Length == 1 ? (12, int.MaxValue) : (8, 1);
        return string.Join(" + ", players.Select(player => $"{Cut(player.DisplayName.ToUpperInvariant(), nameLength)}"
            + $"/{Cut(PellwickCosmeticCatalog.KoreanName(player.Cosmetic), lookLength)}{(player.IsDowned ? "↓" : "")}"));

        static string Cut(string text, int length) => text.Length > length ? text[..length] : text;
    }

    private void UpdateResultMemberDetail()
    {
        if (resultPartyMembers.Length == 0)
            return;
        // Keeps the index valid for the party now stored; the empty party has returned above, so
        // the upper bound is not negative.
        selectedResultMember = Math.Clamp(selectedResultMember, 0, resultPartyMembers.Length - 1);
        var member = resultPartyMembers[selectedResultMember];
        var role = HeroRoleCatalog.Get(member.Role);
        var mvpRole = HeroRoleCatalog.Get(resultMvp.Role).DisplayName.ToUpperInvariant();
        // An MVP without a display name is described by whoever played that role.
        var mvpPlayer = string.IsNullOrWhiteSpace(resultMvp.DisplayName) ? ResultRoleIdentity(resultMvp.Role) : resultMvp.DisplayName;
        var record = Game.ContributionMvpIsNewPersonalBest ? " · 개인 최고 기록" : "";
        resultContributionText.Text = $"<color=#FFD45C>★ MVP  ·  {mvpRole} · {CompactResultName(mvpPlayer, 12)}{record}</color>\n"
            + $"<color=#{Hex(role.AccentColor)}>{CompactResultName(member.DisplayName, 18)}</color>\n"
            + $"{role.DisplayName.ToUpperInvariant()}  ·  {PellwickCosmeticCatalog.KoreanName(member.Cosmetic)}\n메달  ·  {ResultMedals(member)}\n"
            + $"피해 {member.Damage:0}  ·  방어 {member.Defense:0}  ·  제어 {member.Control}  ·  {(member.IsDowned ? "쓰러짐" : "생존")}";
    }

    /// <summary>
    /// Six digits in the order red, green, blue for a colour tag, without alpha. The colour (0.55,
    /// 0.58, 0.65) becomes 8C94A6.
    /// </summary>
    private static string Hex(Color color) => $"{Channel(color.R):X2}{Channel(color.G):X2}{Channel(color.B):X2}";

    /// <summary>
    /// The clamp keeps each channel to two hex digits: 1.2 gives 255, or FF.
    /// </summary>
    private static int Channel(float value) => Maths.RoundToInt(Maths.Clamp01(value) * 255f);
}
