/*
 * Keeps the one resumable run in a cache for each app and mirrors it to the save. Save captures
 * the game into a record, checks it with Validate, stores it and notes the party that may continue
 * it. TryLoad reads the save on first use and drops a record that fails the same check, so the
 * other readers here can cast its numbers to enums without checking again. StopSaving cuts the
 * link to the save but leaves the cache working. Store is the way by which records and their
 * removal reach the cache and the save.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>The one saved run that the player can continue.</summary>
public static class ExpeditionCheckpoint
{
    /// <summary>
    /// Validate accepts versions from 1 up to this one, so a record with a higher number is
    /// refused.
    /// </summary>
    public const int CurrentVersion = 3;

    private const string PartyKey = "Tovrin.ExpeditionCheckpoint.Party"; // beside the save, whose record has no place for it
    /// <summary>
    /// Older records are refused if their hero is down, but stay usable otherwise.
    /// </summary>
    private const int FirstVersionWithDownedHero = 3;
    private const int MostStacksPerRoom = 2; // a blessing and a relic; with more, a later choice could run out of offers

    private sealed class Cache
    {
        public ExpeditionCheckpointData? Data;
        /// <summary>
        /// Needed beside Data, since null there can mean either that the save was not read yet or
        /// that it holds no run.
        /// </summary>
        public bool IsLoaded;
        public bool IsSaving = true;
    }

    private static readonly PerApp<Cache> Held = new();

    /// <summary>
    /// Can read the save and even clear an unsound record, because it goes through TryLoad.
    /// </summary>
    public static bool HasCheckpoint => TryLoad(out _);

    /// <summary>One line for the button that continues the run; empty without a saved run.</summary>
    public static string Summary
    {
        get
        {
            if (!TryLoad(out var data))
                return "";
            var hero = HeroRoleCatalog.Get((HeroRoleId)data.Hero).DisplayName.ToUpperInvariant();
            return $"{hero}  ·  구역 {data.Wave}/{ExpeditionRoomCatalog.TotalRooms}  ·  {StageText(data)}";
        }
    }

    /// <summary>
    /// Saves the run as it stands. A run that has ended leaves the saved one as it was, and so does one that could not go on
    /// from its record.
    /// </summary>
    /// <param name="party">Who could play it on, as in <see cref="RunIdentity"/>.</param>
    public static void Save(TovrinGame game, ExpeditionCheckpointStage stage, string party)
    {
        if (game.HasEnded)
            return;
        var data = Capture(game, stage);
        // The check is the one that loading applies, so a record that could not be read back never
        // replaces a good one.
        if (!Validate(data))
        {
            App.Current.Log.Warning($"The run in room {data.Wave} could not be saved: its state is not sound.");
            return;
        }

        // Reached only by a sound record, so a refused save leaves the party text alone as well.
        Store(data);
        ShareWith(party);
    }

    /// <summary>From now on this party could play the saved run on. Friends may have joined since it was saved.</summary>
    public static void ShareWith(string party)
    {
        // Writes only a changed text, and nothing once saving has been stopped.
        if (Held.Value.IsSaving && SettingsPersistence.ReadText(PartyKey) != party)
            SettingsPersistence.SetText(PartyKey, party);
    }

    private static ExpeditionCheckpointData Capture(TovrinGame game, ExpeditionCheckpointStage stage)
    {
        var player = game.Player;
        // Version is left to the record's own default, which is CurrentVersion. Enums are stored
        // as numbers, so reordering their members would change the meaning of existing saves.
        return new()
        {
            Stage = (int)stage,
            Seed = game.RunSeed,
            Difficulty = (int)game.DifficultyId,
            Wave = game.Wave,
            Room = (int)game.CurrentRoom.Type,
            Hero = (int)player.Role.Id,
            PlayerHealth = player.Health,
            PlayerDowned = player.IsDowned,
            PlayerDownedSeconds = player.DownedTimeRemaining,
            PlayerReviveProgress = player.DownedReviveProgress,
            Shards = game.Shards,
            DefeatedEnemies = game.DefeatedEnemies,
            SynergyBursts = game.SynergyBursts,
            DamageDealt = game.DamageDealt,
            RiduDamage = game.RoleDamage(HeroRoleId.Ridu),
            ZiduDamage = game.RoleDamage(HeroRoleId.Zidu),
            NoxDamage = game.RoleDamage(HeroRoleId.Nox),
            RiduDefense = game.RoleDefense(HeroRoleId.Ridu),
            ZiduDefense = game.RoleDefense(HeroRoleId.Zidu),
            NoxDefense = game.RoleDefense(HeroRoleId.Nox),
            RiduControl = game.RoleControl(HeroRoleId.Ridu),
            ZiduControl = game.RoleControl(HeroRoleId.Zidu),
            NoxControl = game.RoleControl(HeroRoleId.Nox),
            RunSeconds = game.RunSeconds,
            Route = [.. game.RouteHistory.Select(static room => (int)room)],
            Blessings = [.. player.BlessingStacks.Select(static held => new CheckpointBlessing { Id = (int)held.Key, Stacks = held.Value })],
            Companions = [.. HeroRoleCatalog.All.Where(role => role != player.Role).Select(role => CompanionOf(game, role))],
            SavedUtcTicks = game.Clock.UtcTicks,
        };
    }

    /// <param name="data">A record that <see cref="Validate"/> accepts.</param>
    public static RunProgress ProgressOf(ExpeditionCheckpointData data) => new()
    {
        Seed = data.Seed,
        Difficulty = (ExpeditionDifficultyId)data.Difficulty,
        Wave = data.Wave,
        Room = (ExpeditionRoomType)data.Room,
        Route = data.Route!.Aggregate(new RoomRoute(), static (route, room) => route.Then((ExpeditionRoomType)room)),
        Shards = data.Shards,
        DefeatedEnemies = data.DefeatedEnemies,
        SynergyBursts = data.SynergyBursts,
        DamageDealt = data.DamageDealt,
        RunSeconds = data.RunSeconds,
        Ridu = new(data.RiduDamage, data.RiduDefense, data.RiduControl),
        Zidu = new(data.ZiduDamage, data.ZiduDefense, data.ZiduControl),
        Nox = new(data.NoxDamage, data.NoxDefense, data.NoxControl),
    };

    /// <summary>
    /// Returns a record only if it is sound. The save is read once; later calls answer from the
    /// cache, including the answer that there is no run.
    /// </summary>
    public static bool TryLoad([NotNullWhen(true)] out ExpeditionCheckpointData? data)
    {
        var held = Held.Value;
        if (!held.IsLoaded)
        {
            held.IsLoaded = true;
            held.Data = SaveGameRepository.Data.Checkpoint;
            // Clear empties the cache and, while saving is on, removes the unsound record from the
            // save too.
            if (held.Data != null && !Validate(held.Data))
                Clear();
        }

        data = held.Data;
        return data != null;
    }

    /// <summary>The saved run is this one, which the player has hosted for a party, and has not got beyond the room.</summary>
    public static bool Holds(in RunIdentity run, int wave) => run.Party != "" && TryLoad(out var saved)
        && saved.Seed == run.Seed && saved.Wave <= wave && SettingsPersistence.ReadText(PartyKey) == run.Party;

    /// <summary>
    /// The party text stays behind, but Holds also asks for a loaded run, so that text alone
    /// matches nothing.
    /// </summary>
    public static void Clear() => Store(null);

    /// <summary>From now on checkpoints stay in memory, and the save keeps the run that it holds.</summary>
    public static void StopSaving() => Held.Value.IsSaving = false;

    /// <summary>Reads the save again at the next use, after it was replaced.</summary>
    public static void InvalidateCache()
    {
        // IsSaving is not reset. Checkpoints that were kept only in memory are lost here, and the
        // next TryLoad returns to what the save holds.
        Held.Value.Data = null;
        Held.Value.IsLoaded = false;
    }

    /// <summary>Whether a run can go on from this record. The file may be old, damaged or changed by hand.</summary>
    public static bool Validate(ExpeditionCheckpointData? data)
        => data is { Version: >= 1 and <= CurrentVersion, Stage: >= 0 and <= (int)ExpeditionCheckpointStage.BlessingSelection, Seed: > 0 }
            && IsIndex(data.Difficulty, ExpeditionDifficultyCatalog.All)
            && IsIndex(data.Room, ExpeditionRoomCatalog.All)
            && IsIndex(data.Hero, HeroRoleCatalog.All)
            && data.Wave is >= 1 and <= ExpeditionRoomCatalog.TotalRooms
            && data is not { Wave: ExpeditionRoomCatalog.TotalRooms, Stage: (int)ExpeditionCheckpointStage.RouteSelection } // no route leads on
            && IsAmount(data.PlayerHealth) && data.PlayerDowned == (data.PlayerHealth == 0f)
            && HasSoundTotals(data)
            && HasSoundRoute(data)
            && HasSoundBlessings(data.Blessings, mostStacks: MostStacksPerRoom * data.Wave)
            && HasSoundCompanions(data)
            && (!data.PlayerDowned || CanBeRescued(data));

    /// <summary>
    /// Marks the cache as loaded even for null, so that a later TryLoad does not replace the newer
    /// state with a read from the save. With saving off, only the cache changes.
    /// </summary>
    private static void Store(ExpeditionCheckpointData? data)
    {
        Held.Value.Data = data;
        Held.Value.IsLoaded = true;
        if (Held.Value.IsSaving)
            SaveGameRepository.SetCheckpoint(data);
    }

    private static CheckpointCompanion CompanionOf(TovrinGame game, HeroRoleDefinition role)
    {
        // A role without a living companion object is recorded as standing at full health, which
        // keeps the entry that Validate requires for it.
        var companion = game.Companions.Find(candidate => candidate.Exists() && candidate.Role == role);
        return new()
        {
            Role = (int)role.Id,
            HealthFraction = companion?.HealthFraction ?? 1f,
            Downed = companion?.IsDowned ?? false,
        };
    }

    /// <summary>
    /// A room start is named after its room. A boss room whose difficulty and seed lead to
    /// RiftWarden gets the sanctum's name instead of the catalog's.
    /// </summary>
    private static string StageText(ExpeditionCheckpointData data) => (ExpeditionCheckpointStage)data.Stage switch
    {
        ExpeditionCheckpointStage.RouteSelection => "경로 선택",
        ExpeditionCheckpointStage.BlessingSelection => "축복 선택",
        _ => (ExpeditionRoomType)data.Room == ExpeditionRoomType.Boss
            && TovrinGame.BossOf((ExpeditionDifficultyId)data.Difficulty, data.Seed) == EnemyArchetype.RiftWarden
                ? TovrinGame.PrismSanctumKoreanName
                : ExpeditionRoomCatalog.KoreanName((ExpeditionRoomType)data.Room),
    };

    private static bool HasSoundTotals(ExpeditionCheckpointData data)
        => data is { Shards: >= 0, DefeatedEnemies: >= 0, SynergyBursts: >= 0, RiduControl: >= 0, ZiduControl: >= 0, NoxControl: >= 0 }
            && IsAmount(data.DamageDealt) && IsAmount(data.RunSeconds)
            && IsAmount(data.RiduDamage) && IsAmount(data.ZiduDamage) && IsAmount(data.NoxDamage)
            && IsAmount(data.RiduDefense) && IsAmount(data.ZiduDefense) && IsAmount(data.NoxDefense);

    /// <summary>
    /// The route includes the current room: in wave 3 it has three entries, and the third equals
    /// Room.
    /// </summary>
    private static bool HasSoundRoute(ExpeditionCheckpointData data)
        => data.Route is { Length: > 0 } route
            && route.Length == data.Wave
            && route.All(static room => IsIndex(room, ExpeditionRoomCatalog.All))
            && route[^1] == data.Room;

    /// <summary>
    /// The first two conditions must stay in front, since the later ones rely on a list without
    /// null entries. An Id may appear once, so stacks cannot be split over two entries to pass
    /// MaxStacks. The sum is bounded by the wave as well: in wave 4 at most 2 × 4 = 8 stacks.
    /// </summary>
    private static bool HasSoundBlessings(CheckpointBlessing?[]? blessings, int mostStacks)
        => blessings != null
            && blessings.All(static held => held != null
                && BlessingCatalog.Get((BlessingId)held.Id) is { } blessing
                && held.Stacks >= 1 && held.Stacks <= blessing.MaxStacks)
            && blessings.DistinctBy(static held => held!.Id).Count() == blessings.Length
            && blessings.Sum(static held => held!.Stacks) <= mostStacks;

    /// <summary>
    /// The pattern demands exactly two entries, neither null. Together with IsSound it ensures that
    /// the hero and both companions have three different roles.
    /// </summary>
    private static bool HasSoundCompanions(ExpeditionCheckpointData data)
        => data.Companions is [{ } first, { } second]
            && first.Role != second.Role
            && IsSound(first, data.Hero) && IsSound(second, data.Hero);

    /// <summary>
    /// NaN fails both comparisons, so it is refused without a test of its own.
    /// </summary>
    private static bool IsSound(CheckpointCompanion companion, int hero)
        => companion.Role != hero && IsIndex(companion.Role, HeroRoleCatalog.All) && companion.HealthFraction is >= 0f and <= 1f;

    /// <summary>
    /// Validate calls this last, after HasSoundCompanions has ruled out a missing list. A downed
    /// hero needs time left, no more of it than the difficulty grants, an unfinished revival and at
    /// least one companion on their feet with health; otherwise the continued run would have nobody
    /// to help.
    /// </summary>
    private static bool CanBeRescued(ExpeditionCheckpointData data)
        => data.Version >= FirstVersionWithDownedHero
            && data.PlayerDownedSeconds > 0f
            && data.PlayerDownedSeconds <= PlayerHero.DownedDurationFor((ExpeditionDifficultyId)data.Difficulty)
            && data.PlayerReviveProgress is >= 0f and < 1f
            && data.Companions!.Any(static companion => companion is { Downed: false, HealthFraction: > 0f });

    /// <summary>
    /// The finite test is needed for positive infinity, which would pass the comparison with zero.
    /// </summary>
    private static bool IsAmount(float value) => float.IsFinite(value) && value >= 0f;

    /// <summary>
    /// The cast covers both bounds in one comparison: -1 becomes 4294967295 and lies beyond the end
    /// of a list, and an empty list accepts no index.
    /// </summary>
    private static bool IsIndex<T>(int index, IReadOnlyList<T> list) => (uint)index < (uint)list.Count;
}
