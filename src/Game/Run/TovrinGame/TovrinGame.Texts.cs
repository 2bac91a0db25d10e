namespace Pellwicks.Tovrin.Run;

// What the screens ask about rooms, goals, bosses and the party.
public sealed partial class TovrinGame
{
    public const string PrismSanctumKoreanName = "프리즘 성소";

    private const string Separator = "  ›  ";

    public static readonly Color PrismSanctumColor = new(0.18f, 0.72f, 1f);

    private readonly Dictionary<string, ResultPartyMemberSnapshot> resultParty = []; // whom a session has shown since the end, by user id
    private (RoomRoute Route, EnemyArchetype Boss) summarized;
    private string routeSummary = "";

    public EncounterObjectiveType ObjectiveType => NetworkReplicaActive ? hostState.Objective : objectiveController.Type;
    public string ObjectiveTitle => EncounterObjectiveController.TitleOf(ObjectiveType, PlannedBossArchetype);
    public ReadOnlySpan<char> ObjectiveStatus => NetworkReplicaActive ? hostState.ObjectiveStatus.Span : objectiveController.Status;
    public float ObjectiveProgress => NetworkReplicaActive ? Maths.Clamp01(hostState.ObjectiveProgress) : objectiveController.Progress;
    public int ObjectiveSealMask => objectiveController.CompletedSealMask;

    public string? BossKoreanName => EnemyCatalog.Get(PlannedBossArchetype).KoreanName;
    public string CurrentRoomDisplayName => RoomDisplayName(CurrentRoom);
    public string CurrentRoomKoreanName => RoomKoreanName(CurrentRoom);
    public string CurrentRoomDescription => RoomDescription(CurrentRoom);
    public Color CurrentRoomColor => IsRiftWardenBossRoom(CurrentRoom) ? PrismSanctumColor : CurrentRoom.Color;

    /// <summary>The rooms of this run, in the player's words.</summary>
    public string RouteHistorySummary
    {
        get
        {
            if (NetworkReplicaActive)
                return hostState.RouteHistory.ToString();
            if (summarized != (RouteHistory, PlannedBossArchetype)) // every snapshot asks
                routeSummary = string.Join(Separator, RouteHistory.Select(room => RoomKoreanName(ExpeditionRoomCatalog.Get(room))));
            summarized = (RouteHistory, PlannedBossArchetype);
            return routeSummary;
        }
    }

    public int ActiveEliteCount
    {
        get
        {
            var count = 0;
            foreach (var enemy in Enemies)
                if (enemy.Exists() && enemy.IsElite)
                    count++;
            return count;
        }
    }

    public ContributionMvpResult ContributionMvp => ResolveParticipantMvp();

    /// <summary>The role that this player's result is about. Another one may already be picked for the rematch.</summary>
    public HeroRoleId ResultRole
        => resultParty.TryGetValue(PlatformServices.Current.LocalUserId, out var own) ? own.Role : Player.Role.Id;

    /// <summary>One bit for each role that took part.</summary>
    public int ResultPartyParticipantMask
    {
        get
        {
            var mask = 0;
            foreach (var member in GetResultPartyMembers())
                if (member.IsParticipant)
                    mask |= 1 << (int)member.Role;
            return mask != 0 ? mask : 1 << (int)Player.Role.Id;
        }
    }

    public float ObjectiveSealProgress(int index) => objectiveController.SealProgress(index);

    public bool IsRiftWardenBossRoom(ExpeditionRoomDefinition? room)
        => room?.Type == ExpeditionRoomType.Boss && PlannedBossArchetype == EnemyArchetype.RiftWarden;

    public string RoomDisplayName(ExpeditionRoomDefinition? room)
        => IsRiftWardenBossRoom(room) ? "Prism Sanctum" : room?.DisplayName ?? "";

    public string RoomKoreanName(ExpeditionRoomDefinition? room) => room == null
        ? ""
        : IsRiftWardenBossRoom(room) ? PrismSanctumKoreanName : ExpeditionRoomCatalog.KoreanName(room.Type);

    public string RoomDescription(ExpeditionRoomDefinition? room)
        => IsRiftWardenBossRoom(room) ? "균열 수호자와의 프리즘 성소 최종 결전" : room?.Description ?? "";

    /// <summary>The room's danger, and what it pays in this run.</summary>
    public ReadOnlySpan<char> RoomRisk(ExpeditionRoomDefinition room)
        => room.CompletionShards == 0 ? room.Risk : FrameText.Of($"{room.Risk} · 파편 +{Rewarded(room.CompletionShards)}");

    /// <summary>The text of the room's card in the choice of the route.</summary>
    public string RoomRouteLabel(ExpeditionRoomDefinition room) => $"{RoomKoreanName(room)}\n{RoomDescription(room)}\n\n{RoomRisk(room)}";

    /// <summary>The party for the result screen, by role. In a session also those who have left since the end.</summary>
    public ResultPartyMemberSnapshot[] GetResultPartyMembers()
    {
        if (NetworkSessionLauncher.Active is { IsRunning: true })
        {
            var present = CoopNetworkPlayer.ActivePlayers
                .Where(static player => player.Exists() && player.IsSpawned)
                .Select(static player => new ResultPartyMemberSnapshot(player.RoleId, player.CosmeticId, player.DisplayName, player.IsDowned,
                    isParticipant: true, player.UserId, player.ContributionDamage, player.ContributionDefense, player.ContributionControl));
            return [.. (HasEnded ? AsTheRunEnded(present) : present)
                .OrderBy(static member => member.Role).ThenBy(static member => member.ParticipantId, StringComparer.Ordinal)];
        }

        var members = new List<ResultPartyMemberSnapshot>();
        foreach (var role in HeroRoleCatalog.All)
            if (Player.Role == role)
                members.Add(Member(role.Id, PlatformServices.Current.LocalDisplayName, Player.IsDefeated, "local"));
            else if (Companions.Find(companion => companion.Exists() && companion.Role == role) is { } companion)
                members.Add(Member(role.Id, "AI " + role.DisplayName, companion.IsDowned, $"ai-{role.Id}"));
        return [.. members];

        ResultPartyMemberSnapshot Member(HeroRoleId role, string name, bool isDowned, string id)
            => new(role, MetaProgression.GetEquippedCosmetic(role), name, isDowned, isParticipant: true, id,
                RoleDamage(role), RoleDefense(role), RoleControl(role));
    }

    /// <summary>Whoever did most for the party, measured by the role's own task. Of equals the first.</summary>
    public ContributionMvpResult ResolveParticipantMvp()
    {
        ResultPartyMemberSnapshot? best = null;
        foreach (var member in GetResultPartyMembers())
            if (member.IsParticipant && (best == null || member.NormalizedContribution > best.Value.NormalizedContribution))
                best = member;
        if (best is not { } mvp)
            return RunRecordBook.ResolveContributionMvp(RoleDamage(HeroRoleId.Ridu), RoleDefense(HeroRoleId.Zidu), RoleControl(HeroRoleId.Nox),
                ResultPartyParticipantMask);

        var value = mvp.Role switch
        {
            HeroRoleId.Zidu => mvp.Defense,
            HeroRoleId.Nox => mvp.Control,
            _ => mvp.Damage,
        };
        return new(mvp.Role, mvp.NormalizedContribution, value, mvp.ParticipantId, mvp.DisplayName);
    }

    /// <summary>Who picks another hero for the rematch gets a healthy one, and has played and fallen in this run all the same.</summary>
    private IEnumerable<ResultPartyMemberSnapshot> AsTheRunEnded(IEnumerable<ResultPartyMemberSnapshot> present)
    {
        foreach (var member in present)
            resultParty[member.ParticipantId] = resultParty.TryGetValue(member.ParticipantId, out var before)
                ? member with { Role = before.Role, Cosmetic = before.Cosmetic, IsDowned = member.IsDowned || before.IsDowned }
                : member;
        return resultParty.Values;
    }
}
