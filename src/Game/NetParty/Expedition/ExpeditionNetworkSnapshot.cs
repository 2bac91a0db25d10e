/*
 * Flattens the state of the run into plain numbers, flags and bounded texts that can travel from
 * the host to the guests. On the host, Of copies it out of the run director, and Serialize then
 * carries the fields in one fixed order. On the reading side Phase, Objective, OfferedRooms and
 * Progress turn the raw numbers back into typed values and bound them there, so the fields
 * themselves may hold anything. Two snapshots count as equal when their Revision is equal, so
 * whoever changes the content must also raise the Revision.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>The run as the host publishes it, ten times a second. Readers clamp its numbers; absent rooms are -1.</summary>
public record struct ExpeditionNetworkSnapshot : INetRecord<ExpeditionNetworkSnapshot>
{
    /// <summary>
    /// Fills the route and history slots past the end of their lists. RoomsOf stops at the count
    /// that travels with the slots, so this number is not turned into a room as long as count and
    /// slots agree.
    /// </summary>
    private const int NoRoom = -1;
    private const int MostCharacters = LiveText.MostCharacters;

    /// <summary>
    /// Room and Difficulty are enum values cast to int. Progress converts them back.
    /// </summary>
    public int Wave, Room, Difficulty, Seed, Shards, Defeated, SynergyBursts;
    public float DamageDealt, RunSeconds;
    public float RiduDamage, ZiduDamage, NoxDamage, RiduDefense, ZiduDefense, NoxDefense;
    public int RiduControl, ZiduControl, NoxControl;
    public int RouteCount, Route0, Route1;
    /// <summary>
    /// HistoryCount is the full length of the route, also when that is more than the five slots.
    /// Only the first five rooms travel, and RoomsOf cuts the count down to them.
    /// </summary>
    public int HistoryCount, History0, History1, History2, History3, History4;
    public int ObjectiveType, ObjectiveSealMask;
    public float ObjectiveProgress;

    /// <summary>The progress of the three rings. In a boss room: x, z and radius of the floor rupture, with radius 0 for none.</summary>
    public float ObjectiveSeal0, ObjectiveSeal1, ObjectiveSeal2;

    /// <summary>
    /// Above 0 it means the Transition phase, but only while none of the run-end and choice flags
    /// is set, because Phase asks those first.
    /// </summary>
    public float TransitionRemaining;
    public bool ChoosingHero, ChoosingRoute, ChoosingBlessing, RunOver, RunComplete, Paused;
    public LiveText ObjectiveStatus;
    public FixedText512 LastRoomEffect, RunEndReason, RouteHistory;
    public int RematchDifficulty, RematchSeed, RematchConfigRevision;

    /// <summary>The blessings that the whole party won, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint SpecialistPartyBoonCode;

    /// <summary>Counts from 1. The empty snapshot has 0.</summary>
    public int Revision;

    /// <summary>The host's introduction is its own: guests already stand in the room.</summary>
    public readonly RunPhase Phase
        => RunOver ? RunPhase.Lost
            : RunComplete ? RunPhase.Won
            : ChoosingHero ? RunPhase.HeroChoice
            : ChoosingBlessing ? RunPhase.BlessingChoice
            : ChoosingRoute ? RunPhase.RouteChoice
            : TransitionRemaining > 0f ? RunPhase.Transition
            : RunPhase.Fight;

    public readonly EncounterObjectiveType Objective => Maths.ClampTo<EncounterObjectiveType>(ObjectiveType);

    /// <summary>
    /// With RouteCount 1, Route0 alone is read and the -1 in Route1 is left out.
    /// </summary>
    public readonly RoomRoute OfferedRooms => RoomsOf([Route0, Route1], RouteCount);

    /// <summary>
    /// Rebuilt at each call from the raw fields. An empty snapshot still gives usable progress:
    /// seed 1, wave 1 and no negative totals. Without any history the route consists of the present
    /// Room alone.
    /// </summary>
    public readonly RunProgress Progress => new()
    {
        Seed = Math.Max(Seed, 1),
        Difficulty = ExpeditionDifficultyCatalog.Get((ExpeditionDifficultyId)Difficulty).Id,
        Wave = Math.Clamp(Wave, 1, ExpeditionRoomCatalog.TotalRooms),
        Room = Maths.ClampTo<ExpeditionRoomType>(Room),
        Route = HistoryCount > 0 ? RoomsOf([History0, History1, History2, History3, History4], HistoryCount) : RoomsOf([Room], 1),
        Shards = Math.Max(Shards, 0),
        DefeatedEnemies = Math.Max(Defeated, 0),
        SynergyBursts = Math.Max(SynergyBursts, 0),
        DamageDealt = MathF.Max(DamageDealt, 0f),
        RunSeconds = MathF.Max(RunSeconds, 0f),
        Ridu = ContributionOf(RiduDamage, RiduDefense, RiduControl),
        Zidu = ContributionOf(ZiduDamage, ZiduDefense, ZiduControl),
        Nox = ContributionOf(NoxDamage, NoxDefense, NoxControl),
    };

    /// <summary>All that the run director knows. The revision, the rematch and the boons are the publisher's to add.</summary>
    public static ExpeditionNetworkSnapshot Of(TovrinGame game)
    {
        // The counts and the slots below are both taken from these locals, so they describe the
        // same lists.
        var (run, route, offers) = (game.Progress, game.RouteHistory, game.RouteOptions);
        // Three floats serve two purposes. A rupture at (3, 0, -2) with radius 4 is sent as 3, -2,
        // 4, its height dropped; without a rupture they carry the progress of seals 0 to 2. No
        // flag tells which it is, so a reader has to go by the room.
        var marks = game.TryGetBossFloorHazard(out var center, out var radius, out _)
            ? new Vector3(center.X, center.Z, radius)
            : new(game.ObjectiveSealProgress(0), game.ObjectiveSealProgress(1), game.ObjectiveSealProgress(2));
        // Counts are stored uncut, even beyond the number of slots. ObjectiveStatus goes whole
        // into its LiveText, while the other three texts pass through Shortened first.
        return new()
        {
            Wave = run.Wave, Room = (int)run.Room, Difficulty = (int)run.Difficulty, Seed = run.Seed,
            Shards = run.Shards, Defeated = run.DefeatedEnemies, SynergyBursts = run.SynergyBursts,
            DamageDealt = run.DamageDealt, RunSeconds = run.RunSeconds,
            RiduDamage = run.Ridu.Damage, RiduDefense = run.Ridu.Defense, RiduControl = run.Ridu.Control,
            ZiduDamage = run.Zidu.Damage, ZiduDefense = run.Zidu.Defense, ZiduControl = run.Zidu.Control,
            NoxDamage = run.Nox.Damage, NoxDefense = run.Nox.Defense, NoxControl = run.Nox.Control,
            RouteCount = offers.Length, Route0 = Offered(0), Route1 = Offered(1),
            HistoryCount = route.Count,
            History0 = Visited(0), History1 = Visited(1), History2 = Visited(2), History3 = Visited(3), History4 = Visited(4),
            ObjectiveType = (int)game.ObjectiveType, ObjectiveProgress = game.ObjectiveProgress, ObjectiveSealMask = game.ObjectiveSealMask,
            ObjectiveSeal0 = marks.X, ObjectiveSeal1 = marks.Y, ObjectiveSeal2 = marks.Z,
            TransitionRemaining = game.RoomTransitionRemaining,
            ChoosingHero = game.ChoosingHero, ChoosingRoute = game.ChoosingRoute, ChoosingBlessing = game.ShowUpgradeChoices,
            RunOver = game.IsRunOver, RunComplete = game.IsRunComplete, Paused = game.IsPaused,
            ObjectiveStatus = new(game.ObjectiveStatus), LastRoomEffect = Shortened(game.LastRoomEffect),
            RunEndReason = Shortened(game.RunEndReason), RouteHistory = Shortened(game.RouteHistorySummary),
        };

        // The bounds check lets all slots be filled without regard to the length of the list: with
        // one offer, Offered(1) gives -1.
        int Offered(int index) => index < offers.Length ? (int)offers[index].Type : NoRoom;
        int Visited(int index) => index < route.Count ? (int)route[index] : NoRoom;
    }

    /// <summary>
    /// Compares no content. A changed snapshot that keeps its Revision looks unchanged to whoever
    /// compares the two.
    /// </summary>
    public readonly bool Equals(ExpeditionNetworkSnapshot other) => Revision == other.Revision;

    /// <summary>
    /// Rests on the same field as Equals, so equal snapshots have equal hashes.
    /// </summary>
    public override readonly int GetHashCode() => Revision;

    public void Serialize(NetBuffer wire)
    {
        // The same calls write and read, which is why each field is passed by ref. Sender and
        // receiver must agree on order and types, and the order here differs from that of the
        // declarations. A new field needs a line here too, or it keeps its default on the guests.
        wire.Value(ref Wave);
        wire.Value(ref Room);
        wire.Value(ref Difficulty);
        wire.Value(ref Seed);
        wire.Value(ref Shards);
        wire.Value(ref Defeated);
        wire.Value(ref SynergyBursts);
        wire.Value(ref DamageDealt);
        wire.Value(ref ObjectiveType);
        wire.Value(ref ObjectiveSealMask);
        wire.Value(ref RouteCount);
        wire.Value(ref Route0);
        wire.Value(ref Route1);
        wire.Value(ref HistoryCount);
        wire.Value(ref History0);
        wire.Value(ref History1);
        wire.Value(ref History2);
        wire.Value(ref History3);
        wire.Value(ref History4);
        wire.Value(ref RunSeconds);
        wire.Value(ref ObjectiveProgress);
        wire.Value(ref ObjectiveSeal0);
        wire.Value(ref ObjectiveSeal1);
        wire.Value(ref ObjectiveSeal2);
        wire.Value(ref TransitionRemaining);
        wire.Value(ref ChoosingHero);
        wire.Value(ref ChoosingRoute);
        wire.Value(ref ChoosingBlessing);
        wire.Value(ref RunOver);
        wire.Value(ref RunComplete);
        wire.Value(ref Paused);
        wire.Value(ref ObjectiveStatus);
        wire.Value(ref LastRoomEffect);
        wire.Value(ref RunEndReason);
        wire.Value(ref RouteHistory);
        wire.Value(ref RiduDamage);
        wire.Value(ref ZiduDamage);
        wire.Value(ref NoxDamage);
        wire.Value(ref RiduDefense);
        wire.Value(ref ZiduDefense);
        wire.Value(ref NoxDefense);
        wire.Value(ref RiduControl);
        wire.Value(ref ZiduControl);
        wire.Value(ref NoxControl);
        wire.Value(ref RematchDifficulty);
        wire.Value(ref RematchSeed);
        wire.Value(ref RematchConfigRevision);
        wire.Value(ref SpecialistPartyBoonCode);
        wire.Value(ref Revision);
    }

    private static RoomRoute RoomsOf(ReadOnlySpan<int> numbers, int count)
    {
        // The count comes from the snapshot and is not relied on: 7 with five numbers reads five,
        // and -1 reads none and gives an empty route.
        var rooms = new RoomRoute();
        foreach (var number in numbers[..Math.Clamp(count, 0, numbers.Length)])
            rooms = rooms.Then(Maths.ClampTo<ExpeditionRoomType>(number));
        return rooms;
    }

    /// <summary>
    /// Raises negative shares to 0, as Progress does with the totals.
    /// </summary>
    private static RoleContribution ContributionOf(float damage, float defense, int control)
        => new(MathF.Max(damage, 0f), MathF.Max(defense, 0f), Math.Max(control, 0));

    /// <summary>
    /// Cuts without splitting a surrogate pair. If the limit were 10 and the character at index 9
    /// opened a pair, 9 characters would be kept, since half a pair is no valid text. The text must
    /// not be null.
    /// </summary>
    private static string Shortened(string text)
        => text.Length <= MostCharacters ? text : text[..(char.IsHighSurrogate(text[MostCharacters - 1]) ? MostCharacters - 1 : MostCharacters)];
}
