namespace Pellwicks.Tovrin.Run;

// What the screens ask about rooms, goals, bosses and the party.
public sealed partial class TovrinGame
{
    public const string PrismSanctumKoreanName = "프리즘 성소";

    private const string Separator = "  ›  ";

    private static readonly Color PrismSanctumColor = new(0.18f, 0.72f, 1f);

    private EncounterObjectiveController objectiveController = null!; // built with the scene

    public EncounterObjectiveType ObjectiveType => objectiveController.Type;
    public string ObjectiveTitle => EncounterObjectiveText.Title(ObjectiveType, BossDisplayName);
    public string ObjectiveStatus => objectiveController.Status;
    public float ObjectiveProgress => objectiveController.Progress;
    public int ObjectiveSealMask => objectiveController.CompletedSealMask;

    public string BossDisplayName
    {
        get
        {
            foreach (var enemy in Enemies)
                if (enemy.Exists() && enemy.IsBoss)
                    return enemy.DisplayName;
            return PlannedBossArchetype == EnemyArchetype.RiftWarden ? "VEVI VAVEDI" : "SWARM HEART";
        }
    }

    public string CurrentRoomDisplayName => RoomDisplayName(CurrentRoom);
    public string CurrentRoomKoreanName => RoomKoreanName(CurrentRoom);
    public string CurrentRoomDescription => RoomDescription(CurrentRoom);
    public Color CurrentRoomColor => IsRiftWardenBossRoom(CurrentRoom) ? PrismSanctumColor : CurrentRoom.Color;

    public string RouteHistorySummary => string.Join(Separator, RouteHistory.Select(ExpeditionRoomCatalog.KoreanName));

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

    /// <summary>Somebody on this machine still stands.</summary>
    public bool HasLivingLocalPartyMember
    {
        get
        {
            if (Player.Exists() && !Player.IsDefeated)
                return true;
            foreach (var companion in Companions)
                if (companion.Exists() && !companion.IsDowned)
                    return true;
            return false;
        }
    }

    public ContributionMvpResult ContributionMvp => ResolveParticipantMvp();

    /// <summary>One bit for each role that took part.</summary>
    public int ResultPartyParticipantMask => 0;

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

    /// <summary>The text of the room's card in the choice of the route.</summary>
    public string RoomRouteLabel(ExpeditionRoomDefinition? room) => IsRiftWardenBossRoom(room)
        ? $"{RoomKoreanName(room)}\n{RoomDescription(room)}\n\n{room!.Risk}"
        : room?.RouteLabel ?? "";

    /// <summary>The party for the result screen.</summary>
    public ResultPartyMemberSnapshot[] GetResultPartyMembers() => [];

    public ContributionMvpResult ResolveParticipantMvp() => new(HeroRoleId.Ridu, 0f, 0f);
}
