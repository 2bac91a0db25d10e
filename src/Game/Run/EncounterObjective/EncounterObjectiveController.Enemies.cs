/*
 * Runs the goals that hang on enemies and mirrors the boss's floor warning on clients.
 * StepTwoGroups waits for the first group to fall, counts down and calls the second, while
 * StepHunt alternates between a cooldown and a rupture once the boss is in phase 2. A rupture is
 * under way as long as floorWarning exists: ShowFloorWarning starts it, FillFloorWarning runs its
 * windup down and BreakFloor ends it with a burst. On a client ApplyReplicatedRupture starts and
 * ends the warnings instead, and it deals no damage.
 */
namespace Pellwicks.Tovrin.Run;

// Goals that are enemies: the two groups of the second room, and the boss, who breaks the floor from his second phase on.
public sealed partial class EncounterObjectiveController
{
    private const float CombatReinforcementWarningSeconds = 2f;
    private const float FirstRuptureDelay = 3.8f;
    private const float RuptureWindup = 0.9f;

    /// <summary>
    /// Moves forward from First to Second within a room. In None, StepTwoGroups does nothing.
    /// </summary>
    private enum GroupStage { None, First, Warning, Second }

    private GroupStage groupStage;
    private float reinforcementRemaining;

    private EnemyAttackTelegraph? floorWarning;
    private Vector3 ruptureCenter;
    private float ruptureRadius;
    private float ruptureWindup;
    private float ruptureCooldown;
    /// <summary>
    /// Raised whenever a warning appears, on host and client alike. It also turns the place of the
    /// next rupture.
    /// </summary>
    private int ruptureCount;

    /// <summary>The part of the floor that is about to break.</summary>
    /// <param name="sequence">Counts the ruptures of this room from 1.</param>
    public bool TryGetBossFloorHazard(out Vector3 center, out float radius, out int sequence)
    {
        (center, radius, sequence) = (default, 0f, 0);
        // The warning alone is not enough: a boss who is dying, gone or below phase 2 means no
        // hazard, and the out values stay zero.
        if (Type != EncounterObjectiveType.HuntBoss || IsComplete || !floorWarning.Exists() || FindBoss() is not { BossPhase: >= 2 })
            return false;
        (center, radius, sequence) = (ruptureCenter, ruptureRadius, ruptureCount);
        return true;
    }

    /// <summary>Shows on a client the warning that the host shows.</summary>
    /// <param name="radius">0 while no floor is about to break.</param>
    public void ApplyReplicatedRupture(Vector3 center, float radius)
    {
        // The same center and radius mean the same rupture, so a repeated snapshot must not start
        // its windup again.
        if (Type != EncounterObjectiveType.HuntBoss || (floorWarning.Exists() && (center, radius) == (ruptureCenter, ruptureRadius)))
            return;
        // With no living boss there is no color for a burst, so the mark just goes away.
        if (FindBoss() is not { } boss)
        {
            ClearFloorWarning();
            return;
        }

        // A warning that differs from the shown one, or a radius of 0, means the host's rupture is
        // over. The old one breaks here before a new one may take its place.
        if (floorWarning.Exists())
            BreakFloor(boss);
        if (radius <= 0f)
            return;
        ShowFloorWarning(boss, center, radius);
        // Half the round trip in seconds: 100 ms gives 0.05 s, so the windup starts at 0.85 s
        // instead of 0.9 s. An unknown round trip counts as 0.
        FillFloorWarning((NetworkManager.Active?.RoundTripMs(NetworkManager.HostClientId) ?? 0f) / 2000f); // the snapshot's way here
    }

    private void BeginTwoGroups()
    {
        // Type stays None for this goal, so it is the default branch of Step that leads to
        // StepTwoGroups.
        groupStage = GroupStage.First;
        Say("적 무리 1/2");
    }

    private void StepTwoGroups(float dt)
    {
        switch (groupStage)
        {
            case GroupStage.First when game.Enemies.Count == 0:
                groupStage = GroupStage.Warning;
                reinforcementRemaining = CombatReinforcementWarningSeconds;
                Progress = 0.5f;
                CombatFeedback.Play(CombatCue.WaveStart);
                break;
            case GroupStage.Warning:
                reinforcementRemaining = MathF.Max(reinforcementRemaining - dt, 0f);
                Say(FrameText.Of($"증원 접근 · {reinforcementRemaining:0.0}초 · 적 무리 2/2"));
                if (reinforcementRemaining <= 0f)
                    CallSecondGroup();
                break;
        }
    }

    private void CallSecondGroup()
    {
        // Completes the goal while the second group is still alive; the room then waits for its
        // enemies alone. CompleteObjective is not used, so the status line about the second group
        // stays. Step stops at IsComplete from here on.
        groupStage = GroupStage.Second;
        game.SpawnCombatReinforcements();
        (IsComplete, Progress) = (true, 1f);
        Say("적 무리 2/2 · 남은 적 처치");
        game.NotifyObjectiveCompleted();
    }

    private void BeginHunt()
    {
        ruptureCooldown = FirstRuptureDelay;
        ruptureCount = 0;
        Say("TRACK AND DEFEAT THE RIFT BOSS");
    }

    private void StepHunt(float dt)
    {
        if (FindBoss() is not { } boss)
            return;
        // The cooldown runs down only in phase 2 or later and with no warning up, because the
        // subtraction sits behind both tests. The first rupture is therefore announced 3.8 s after
        // phase 2 begins, not after the room does.
        if (floorWarning.Exists())
            StepRupture(boss, dt);
        else if (boss.BossPhase >= 2 && (ruptureCooldown -= dt) <= 0f)
            WarnOfRupture(boss);
        else
            Say(FrameText.Of($"TRACK AND DEFEAT THE {boss.DisplayName}"));
    }

    private void WarnOfRupture(EnemyAgent boss)
    {
        var isLastPhase = boss.BossPhase >= 3;
        // Each rupture lies 137 degrees further round the arena, from a start set by the run's
        // seed. Seed 400 starts at 40 degrees, then comes 177, then 314, then 451, which is 91.
        // The count is read before ShowFloorWarning raises it, so the first uses 0.
        var (sin, cos) = MathF.SinCos((ruptureCount * 137 + game.RunSeed % 360) * Maths.DegreesToRadians);
        var distance = isLastPhase ? 4.6f : 3.8f;
        ShowFloorWarning(boss, new(distance * cos, ArenaFloor.Height, distance * sin), radius: isLastPhase ? 2.7f : 2.25f);
        ShowRuptureStatus();
    }

    private void StepRupture(EnemyAgent boss, float dt)
    {
        FillFloorWarning(dt);
        ShowRuptureStatus();
        if (ruptureWindup > 0f)
            return;

        // The phase is read again at the break. A boss who enters phase 3 during the windup deals
        // the higher damage, within the circle that was announced.
        var isLastPhase = boss.BossPhase >= 3;
        // Removes the mark but leaves ruptureCenter and ruptureRadius, which the damage still
        // needs.
        BreakFloor(boss);
        game.DamagePartyInRadius(ruptureCenter, ruptureRadius, (isLastPhase ? 16f : 11f) * game.Difficulty.EnemyPower);
        // With the windup of 0.9 s, warnings follow one another after about 5 s, or 3.6 s in the
        // last phase.
        ruptureCooldown = isLastPhase ? 2.7f : 4.1f;
    }

    /// <summary>
    /// Overwrites floorWarning without releasing it, so callers make sure that no warning is up.
    /// </summary>
    private void ShowFloorWarning(EnemyAgent boss, Vector3 center, float radius)
    {
        (ruptureCenter, ruptureRadius, ruptureWindup) = (center, radius, RuptureWindup);
        ruptureCount++;
        floorWarning = EnemyAttackTelegraph.ShowCircle(center, radius, boss.BossPhaseColor, priority: 5);
    }

    private void FillFloorWarning(float seconds)
    {
        // May fall below 0, on a client that still waits for the host's word, for instance. With
        // 0.45 s left the circle is half full.
        ruptureWindup -= seconds;
        floorWarning!.SetProgress(1f - ruptureWindup / RuptureWindup);
    }

    private void BreakFloor(EnemyAgent boss)
    {
        ClearFloorWarning();
        CombatVfx.Burst(ruptureCenter, boss.BossPhaseColor, count: 8, radius: 2.5f, lifetime: 0.22f);
    }

    private void ShowRuptureStatus() => Say(FrameText.Of($"FLOOR RUPTURE  //  EVADE {MathF.Max(ruptureWindup, 0f):0.0}s"));

    private void ClearFloorWarning()
    {
        if (floorWarning.Exists())
            floorWarning.Release();
        floorWarning = null;
    }

    /// <summary>
    /// A dying boss counts as none, so his ruptures stop before he has left the enemy list.
    /// </summary>
    private EnemyAgent? FindBoss()
    {
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsBoss && !enemy.IsDying)
                return enemy;
        return null;
    }
}
