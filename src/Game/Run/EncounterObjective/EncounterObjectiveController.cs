/*
 * Chooses the goal of a room, steps it and announces when it is met. BeginRoom clears the previous
 * goal and sets up the new one; after that Step drives it on the deciding machine until
 * CompleteObjective marks it done, pays a vault bonus and notifies the game. On a client Step
 * merely animates, and the ApplyReplicated methods bring the state in. Type, IsComplete, Progress
 * and the status line are shared by all goals, so a change to one of them touches each chapter.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>
/// None covers both a room without a goal and the room with two enemy groups; IsComplete and
/// groupStage tell them apart.
/// </summary>
public enum EncounterObjectiveType { None, SealRifts, AttuneMoonwell, DefendCore, TimedVault, HuntBoss }

/// <summary>
/// The goal of the room, beside its enemies. The host and a player alone decide it here; a client shows what the host sends.
/// Each goal has a chapter of its own.
/// </summary>
public sealed partial class EncounterObjectiveController : Component
{
    public static readonly Color UnsealedColor = new(0.3f, 0.72f, 1f);
    public static readonly Color SealedColor = new(0.25f, 1f, 0.68f);

    private readonly TextBuffer status = new();
    private TovrinGame game = null!; // given once, right after the creation

    public EncounterObjectiveType Type { get; private set; }

    /// <summary>The goal is met, or the room has none.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>How the goal stands, in English clauses parted by "//". <see cref="EncounterObjectiveText"/> translates them.</summary>
    public ReadOnlySpan<char> Status => status.Span;

    /// <summary>
    /// The boss matters for HuntBoss alone. None falls to the last line, which also suits the two
    /// enemy groups.
    /// </summary>
    public static string TitleOf(EncounterObjectiveType type, EnemyArchetype boss) => type switch
    {
        EncounterObjectiveType.SealRifts => "SEAL THE RIFTS",
        EncounterObjectiveType.AttuneMoonwell => "ATTUNE THE MOONWELL",
        EncounterObjectiveType.DefendCore => "SURVIVE THE TRIAL",
        EncounterObjectiveType.TimedVault => "UNLOCK THE SHARD VAULT",
        EncounterObjectiveType.HuntBoss => boss == EnemyArchetype.RiftWarden ? "HUNT VEVI VAVEDI" : "HUNT SWARM HEART",
        _ => "ELIMINATE HOSTILES",
    };

    /// <summary>
    /// Must come before the first step, because Step reads game without a null check.
    /// </summary>
    public void Initialize(TovrinGame targetGame) => game = targetGame;

    /// <param name="patternOffset">From 0 to 2: how far the rings are turned. Host and clients draw the same.</param>
    public void BeginRoom(ExpeditionRoomType roomType, int wave, int patternOffset)
    {
        // Has to be first: BuildSeals adds to the list, so leftover rings would make six, and the
        // zones would be overwritten without being destroyed.
        ResetObjective();
        switch (roomType)
        {
            // Odd combat waves get the rings, wave 2 the two groups. A later even wave, such as 4,
            // matches neither and falls to the default.
            case ExpeditionRoomType.Combat when wave % 2 == 1:
                Type = EncounterObjectiveType.SealRifts;
                BuildSeals(patternOffset);
                Say("ENTER AN UNSEALED RING // 0/3 SEALED");
                break;
            case ExpeditionRoomType.Combat when wave == 2:
                BeginTwoGroups();
                break;
            case ExpeditionRoomType.Recovery:
                Type = EncounterObjectiveType.AttuneMoonwell;
                BuildMoonwell();
                break;
            case ExpeditionRoomType.Elite:
                Type = EncounterObjectiveType.DefendCore;
                BuildCore();
                break;
            case ExpeditionRoomType.Treasure:
                Type = EncounterObjectiveType.TimedVault;
                BuildSeals(patternOffset);
                BeginVault();
                break;
            case ExpeditionRoomType.Boss:
                Type = EncounterObjectiveType.HuntBoss;
                BeginHunt();
                break;
            // Without a goal the room counts as complete from the start, and the game is not
            // notified. Its enemies still have to fall before ShowRoomClearStatus speaks.
            default:
                (IsComplete, Progress) = (true, 1f);
                Say("ELIMINATE ALL HOSTILES");
                break;
        }
    }

    public void OnEnemyDefeated(EnemyAgent enemy)
    {
        // The hunt ends here and not in StepHunt, which just idles when it finds no living boss.
        if (Type == EncounterObjectiveType.HuntBoss && enemy.IsBoss)
            CompleteObjective();
    }

    /// <summary>Tells what comes after the room.</summary>
    public void ShowRoomClearStatus(bool routeReady)
    {
        // Both halves are needed: rings may be sealed while enemies live, and enemies may be dead
        // while a ring is open.
        if (!IsComplete || game.Enemies.Count > 0)
            return;
        if (game.Wave >= ExpeditionRoomCatalog.TotalRooms)
        {
            Say("EXPEDITION CLEAR // PREPARING RESULTS");
            return;
        }

        // The type is tested first because isVaultBonusAwarded keeps its value from an earlier
        // vault until the next one begins.
        var bonus = Type != EncounterObjectiveType.TimedVault ? "" : isVaultBonusAwarded ? " // BONUS EARNED" : " // NO TIME BONUS";
        Say(FrameText.Of($"ROOM CLEAR{bonus} // {(routeReady ? "CHOOSE NEXT ROUTE" : "PREPARING NEXT ROUTE")}"));
    }

    /// <summary>Takes the goal and its marks away.</summary>
    public void ResetObjective()
    {
        // Each of these copes with having nothing to remove, so a reset works after any goal and
        // also before the first.
        ClearSeals();
        ClearZones();
        ClearFloorWarning();
        groupStage = GroupStage.None;
        Type = EncounterObjectiveType.None;
        IsComplete = false;
        Progress = 0f;
        Say("");
    }

    /// <summary>Shows on a client how far the host's moonwell or core is.</summary>
    public void ApplyReplicatedObjectiveProgress(float progress)
    {
        // Rings and ruptures have replication methods of their own, and a stray value must not
        // complete them.
        if (Type is not (EncounterObjectiveType.AttuneMoonwell or EncounterObjectiveType.DefendCore))
            return;
        Progress = Maths.Clamp01(progress);
        // Nothing but a full value completes: 0.99 leaves the goal open, while 1.2 is clamped to 1
        // and closes it.
        IsComplete = Progress >= 1f;
    }

    protected override void Step(float dt)
    {
        // A met goal is frozen, so rings do not fade and the well neither turns nor heals any
        // more.
        if (IsComplete || !game.IsFightOn)
            return;
        // Nothing is decided here. The warning keeps filling between snapshots, but the floor
        // breaks when ApplyReplicatedRupture says so.
        if (game.NetworkReplicaActive)
        {
            TurnMoonwell(dt);
            AnimateCore(dt, underAttack: false);
            if (floorWarning.Exists())
                FillFloorWarning(dt);
            return;
        }

        switch (Type)
        {
            case EncounterObjectiveType.SealRifts:
                StepSeals(dt);
                break;
            case EncounterObjectiveType.AttuneMoonwell:
                StepMoonwell(dt);
                break;
            case EncounterObjectiveType.DefendCore:
                StepCore(dt);
                break;
            case EncounterObjectiveType.TimedVault:
                StepVault(dt);
                break;
            case EncounterObjectiveType.HuntBoss:
                StepHunt(dt);
                break;
            // Type None gets this far only while IsComplete is false, which means the room with
            // two groups.
            default:
                StepTwoGroups(dt);
                break;
        }
    }

    protected override void LateStep(float dt)
    {
        // Not bound to IsComplete, so rings and core keep facing the camera after the goal is met.
        // The moonwell has nothing to turn, and without a camera there is nothing to face.
        if ((seals.Count == 0 && !core.Exists()) || App.Graphics.GameCamera is not { } camera)
            return;
        foreach (var seal in seals)
            seal.FaceCamera(camera);
        if (core.Exists())
            core.FaceCamera(camera);
    }

    protected override void Destroyed()
    {
        // The marks are objects in the scene that this component made, so it takes them along when
        // it goes.
        ClearSeals();
        ClearZones();
        ClearFloorWarning();
    }

    private void CompleteObjective()
    {
        // Makes the bonus and the notice happen once per room, even if a second boss falls or a
        // caller reports again.
        if (IsComplete)
            return;
        (IsComplete, Progress) = (true, 1f);
        ClearFloorWarning(); // a beaten boss breaks no more floor
        // Must precede the status below, which reads isVaultBonusAwarded to choose its text.
        if (Type == EncounterObjectiveType.TimedVault)
            AwardVaultBonus();
        // The vault case with the condition has to stand before the plain one, which would
        // otherwise catch both.
        Say(Type switch
        {
            EncounterObjectiveType.SealRifts => "ALL RIFTS SEALED // CLEAR REMAINING HOSTILES",
            EncounterObjectiveType.TimedVault when isVaultBonusAwarded => "VAULT UNLOCKED // BONUS EARNED // CLEAR HOSTILES",
            EncounterObjectiveType.TimedVault => "VAULT UNLOCKED // NO TIME BONUS // CLEAR HOSTILES",
            _ => "OBJECTIVE COMPLETE // CLEAR REMAINING HOSTILES",
        });
        // Comes last, so that the game finds IsComplete, Progress and the status already final
        // when it reacts.
        game.NotifyObjectiveCompleted();
    }

    private void Say(ReadOnlySpan<char> line) => status.Set(line);
}
