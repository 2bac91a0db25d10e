using System.Globalization;

namespace Pellwicks.Tovrin.Run;

// The seed of the run, and the enemies that come from it.
public sealed partial class TovrinGame
{
    private const int SeedWithoutClock = 483271;
    private const float WaveBannerSeconds = 1.25f;
    private const float WaveRadius = 5.7f;
    private const float BossRadius = 6.1f;
    private const float ReinforcementRadius = 7.1f;
    private const float MinionRadius = 3.2f;
    private const int RingPatterns = 3;
    private const int MostMinions = 6; // and those that the difficulty adds

    /// <summary>The same seed brings the same rooms, enemies and offers.</summary>
    public int RunSeed => progress.Seed;

    /// <summary>The boss that waits at the end, or the one that is here.</summary>
    public EnemyArchetype PlannedBossArchetype
    {
        get
        {
            foreach (var enemy in Enemies)
                if (enemy.Exists() && enemy.IsBoss)
                    return enemy.Archetype;
            return BossOf(DifficultyId, RunSeed);
        }
    }

    /// <summary>The boss that waits at the end of a run.</summary>
    public static EnemyArchetype BossOf(ExpeditionDifficultyId difficulty, int seed)
        => difficulty == ExpeditionDifficultyId.Ascendant && seed % 3 == 2 ? EnemyArchetype.RiftWarden : EnemyArchetype.SwarmHeart;

    /// <summary>Chance for one use. Each use has a salt of its own, so that none disturbs another.</summary>
    public SeededRandom CreateSeededRandom(int salt) => new(unchecked(RunSeed * 486187739 + salt * 16777619 + 31));

    /// <summary>Takes the seed that the player typed: a number, or any text.</summary>
    public void SetRunSeed(string? seedText)
    {
        if (!ChoosingHero || !LeadsRun || string.IsNullOrWhiteSpace(seedText))
            return;
        if (!int.TryParse(seedText, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seed))
        {
            seed = 17;
            foreach (var letter in seedText)
                seed = unchecked(seed * 31 + letter);
        }

        progress.Seed = Math.Max(seed == int.MinValue ? int.MaxValue : Math.Abs(seed), 1);
    }

    /// <summary>Fills the current room. The order of the draws is part of every seed that players share.</summary>
    /// <param name="hasSeenArrival">The party knows the boss or the specialist already.</param>
    public void SpawnWave(bool hasSeenArrival = false)
    {
        hasFinishedRoom = false;
        var room = CurrentRoom.Type;
        var random = RoomRandom();
        var pattern = random.RangeDraw(0, RingPatterns);
        objectiveController.BeginRoom(room, Wave, pattern);
        SetTempleWave(room, Wave);
        if (room == ExpeditionRoomType.Boss)
            templeState.SetBossPhase(1, immediate: true, PlannedBossArchetype);
        else
            CombatFeedback.Play(CombatCue.WaveStart);
        WaveStartRemaining = WaveBannerSeconds;

        var isElite = DrawEliteSlots(random);
        var turn = (float)random.UnitDraw() * MathF.Tau;
        for (var slot = 0; slot < isElite.Length; slot++)
        {
            var place = OnRing(turn + slot * MathF.Tau / isElite.Length, room == ExpeditionRoomType.Boss ? BossRadius : WaveRadius);
            if (room == ExpeditionRoomType.Boss)
                SpawnWithArrival(place, PlannedBossArchetype);
            else if (slot == 0 && EnemyCatalog.SpecialistOf(room) is { } specialist)
                SpawnWithArrival(place, specialist.Archetype);
            else
                SpawnEnemy(place, (pattern + slot) % 3 == 2 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0.65f,
                    isElite[slot] ? (EliteModifier)random.RangeDraw(1, 4) : EliteModifier.None);
        }

        if (hasSeenArrival)
            bossArrivalPending = false;
        else if (bossArrivalPending && !IsHeroIntroPlaying)
            StartBossArrivalPresentation();
    }

    /// <returns>The enemy, or null on a client, where the host's enemies come over the network.</returns>
    public EnemyAgent? SpawnEnemy(Vector3 groundPosition, EnemyArchetype archetype, float delay, EliteModifier elite)
    {
        var strength = (1f + (Wave - 1) * 0.14f) * Difficulty.EnemyPower;
        if (NetworkSessionLauncher.Active is { IsRunning: true } session)
            return session.IsHost ? session.SpawnNetworkEnemy(groundPosition, archetype, delay, elite, strength) : null;

        var kind = EnemyCatalog.Get(archetype);
        var isEliteChaser = archetype == EnemyArchetype.Chaser && elite != EliteModifier.None;
        var enemy = Scene.Create<EnemyAgent>(isEliteChaser ? $"Elite {elite} Riftling" : kind.Name);
        enemy.Position = groundPosition.WithY(1f);
        enemy.Owner.LocalScale = new(kind.Size);
        enemy.Game = this;
        enemy.Archetype = archetype;
        enemy.Elite = elite;
        enemy.DifficultyMultiplier = strength;
        enemy.SpawnDelay = delay;
        enemy.AddCollider();
        enemy.Add<EnemyVisual>();
        Enemies.Add(enemy);
        if (!IsHeroIntroPlaying) // which hides all enemies
            RiftSpawnWarning.Show(enemy.Position, SpawnColor(kind, elite), kind.IsBoss ? 2.5f : enemy.IsRoomSpecialist ? 1.7f : 1.2f);
        return enemy;
    }

    /// <summary>Calls help for a boss, as far as there is room for more enemies.</summary>
    public void SpawnBossMinions(Vector3 origin, int requestedCount)
    {
        var alive = 0;
        foreach (var enemy in Enemies)
            if (enemy.Exists() && !enemy.IsBoss)
                alive++;

        var extra = Difficulty.ExtraBossMinions;
        var count = Math.Min(requestedCount + extra, MostMinions + extra - alive);
        for (var i = 0; i < count; i++)
        {
            var place = origin + OnRing(i * MathF.Tau / count + (float)Clock.Time, MinionRadius);
            SpawnEnemy(ClampToArena(place), i % 2 == 0 ? EnemyArchetype.Chaser : EnemyArchetype.RuneCaster, delay: 0.55f,
                EliteModifier.None);
        }
    }

    /// <summary>The second group of the second room.</summary>
    public void SpawnCombatReinforcements()
    {
        if (NetworkReplicaActive || CurrentRoom.Type != ExpeditionRoomType.Combat || Wave != 2 || !IsUnderWay || ChoosingRoute)
            return;

        const int Count = 4;
        var turn = (float)CreateSeededRandom(13126).UnitDraw() * MathF.Tau;
        for (var i = 0; i < Count; i++)
            SpawnEnemy(OnRing(turn + i * MathF.Tau / Count, ReinforcementRadius),
                i == Count - 1 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0.65f, EliteModifier.None);
        LastRoomEffect = "균열 격돌 · 마지막 적 무리 출현";
    }

    /// <summary>Those who come to the elite trial while the core is held.</summary>
    /// <param name="stage">1 or 2.</param>
    public void SpawnTrialReinforcements(int stage)
    {
        if (CurrentRoom.Type != ExpeditionRoomType.Elite || HasEnded)
            return;

        var random = CreateSeededRandom(Wave * 313 + stage * 41 + 12000);
        var count = DifficultyId == ExpeditionDifficultyId.Ascendant ? 3 : 2;
        for (var i = 0; i < count; i++)
        {
            var place = OnRing((float)random.UnitDraw() * MathF.Tau, ReinforcementRadius);
            var elite = (EliteModifier)random.RangeDraw(1, 4);
            SpawnEnemy(place, i % 2 == 0 ? EnemyArchetype.Chaser : EnemyArchetype.RuneCaster, delay: 0.7f + i * 0.08f, elite);
        }

        LastRoomEffect = $"승천자의 시험 · 증원 {stage}/2";
        CombatFeedback.Play(CombatCue.WaveStart);
    }

    private int SeedFromClock()
    {
        var ticks = unchecked((int)Clock.UtcTicks);
        var seed = (ticks < 0 ? unchecked(-ticks) : ticks) % 1_000_000;
        return seed > 0 ? seed : SeedWithoutClock;
    }

    /// <summary>Begins with the pattern of the room's goal, which clients draw too.</summary>
    private SeededRandom RoomRandom() => CreateSeededRandom((int)CurrentRoom.Type * 503 + Wave * 97 + 1000);

    private void ShowRoom(ExpeditionRoomType room, int wave)
    {
        roomEnvironment.EnterRoom(ExpeditionRoomCatalog.Get(room), wave, keepPortal: true, PlannedBossArchetype);
        SetTempleWave(room, wave);
    }

    private void SetTempleWave(ExpeditionRoomType room, int wave) => templeState.SetWave(room switch
    {
        ExpeditionRoomType.Elite => 2,
        ExpeditionRoomType.Boss => 3,
        _ => wave % 2 == 1 ? 1 : 2,
    }, immediate: false);

    /// <summary>The places of the wave, and which of them hold an elite.</summary>
    private bool[] DrawEliteSlots(SeededRandom random)
    {
        if (CurrentRoom.Type == ExpeditionRoomType.Boss)
            return new bool[1];

        var count = Math.Max(3, Wave + Difficulty.ExtraEnemies + CurrentRoom.EnemyCountModifier + 4);
        var elites = (Wave < 3 ? Difficulty.WaveOneElites : Difficulty.WaveTwoElites) + CurrentRoom.EliteBonus;
        var slots = new int[count];
        for (var i = 0; i < count; i++)
            slots[i] = i;
        Shuffle(slots, random);

        var isElite = new bool[count];
        foreach (var slot in slots.AsSpan(0, Math.Clamp(elites, 0, count)))
            isElite[slot] = true;

        // The first place belongs to the specialist, who is never an elite.
        if (isElite[0] && EnemyCatalog.SpecialistOf(CurrentRoom.Type) != null && Array.IndexOf(isElite, false) is > 0 and var free)
            (isElite[0], isElite[free]) = (false, true);
        return isElite;
    }

    private void SpawnWithArrival(Vector3 place, EnemyArchetype archetype)
    {
        var delay = archetype switch { EnemyArchetype.RiftWarden => 2.2f, EnemyArchetype.SwarmHeart => 0.65f, _ => 1.2f };
        SpawnEnemy(place, archetype, delay, EliteModifier.None);
        QueueArrival(archetype, place);
    }

    private static void Shuffle<T>(T[] items, SeededRandom random)
    {
        for (var n = items.Length; n >= 2; n--)
        {
            var k = random.IndexDraw(n);
            (items[n - 1], items[k]) = (items[k], items[n - 1]);
        }
    }

    private static Vector3 OnRing(float radians, float radius) => new(MathF.Cos(radians) * radius, 0f, MathF.Sin(radians) * radius);

    private static Color SpawnColor(EnemyDefinition kind, EliteModifier elite) => elite switch
    {
        EliteModifier.Charger => new(1f, 0.42f, 0.12f),
        EliteModifier.Bulwark => new(0.18f, 0.7f, 1f),
        EliteModifier.Volatile => new(1f, 0.2f, 0.32f),
        _ => kind.SpawnColor,
    };
}
