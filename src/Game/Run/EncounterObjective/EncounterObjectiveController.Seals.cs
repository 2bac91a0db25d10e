/*
 * Builds, steps and mirrors the rings of the sealing goal and the shard vault. On the deciding
 * machine StepSeals fills or fades the open rings, averages them into Progress and calls
 * CompleteObjective when the last one closes. StepVault wraps it with a countdown, and
 * CompleteObjective in turn calls AwardVaultBonus, which pays if time is left. On a client
 * ApplyReplicatedSealState writes the same rings from the host's values, without bonus or notice
 * to the game.
 */
namespace Pellwicks.Tovrin.Run;

// Three rings that close while somebody stands in them. A shard vault has them too, with a bonus for haste.
public sealed partial class EncounterObjectiveController
{
    private const float SealRadius = 1.7f;
    private const float SealDistance = 4.3f; // from the middle of the arena
    private const float FadePerSecond = 0.05f;
    private const float NoticeSeconds = 1.2f;
    private const float VaultBonusDuration = 22f;
    private const int VaultBonusShards = 20;

    /// <summary>
    /// Holds three rings while a ring goal is set and is empty otherwise. The index is the ring's
    /// identity: mask bits and replicated progress values follow it.
    /// </summary>
    private readonly List<SealNode> seals = [];
    private int lastSealedCount;
    private float sealNoticeRemaining;
    private float vaultRemaining;
    private bool isVaultBonusAwarded;

    /// <summary>One bit for each sealed ring.</summary>
    public int CompletedSealMask
    {
        get
        {
            // Rings 0 and 2 sealed give 1 + 4 = 5, from which SealedCount gets 2.
            var mask = 0;
            for (var i = 0; i < seals.Count; i++)
                if (seals[i].IsComplete)
                    mask |= 1 << i;
            return mask;
        }
    }

    private int SealedCount => BitOperations.PopCount((uint)CompletedSealMask);

    /// <summary>
    /// The unsigned comparison rejects negative and too large indices at once, so a room without
    /// rings reports 0.
    /// </summary>
    public float SealProgress(int index) => (uint)index < (uint)seals.Count ? seals[index].Progress : 0f;

    /// <summary>Shows on a client how far the host's rings are. A ring that was sealed stays so.</summary>
    public void ApplyReplicatedSealState(int completedMask, float first, float second, float third)
    {
        if (Type is not (EncounterObjectiveType.SealRifts or EncounterObjectiveType.TimedVault))
            return;
        for (var i = 0; i < seals.Count; i++)
        {
            // The shift binds tighter than the &, so this tests bit i. A set bit outweighs the
            // progress sent beside it.
            var isComplete = (completedMask & 1 << i) != 0;
            seals[i].Progress = isComplete ? 1f : Maths.Clamp01(i switch { 0 => first, 1 => second, _ => third });
            // Runs again for each state that carries the bit, so Complete must bear repeated
            // calls.
            if (isComplete)
                seals[i].Complete();
            seals[i].ShowProgress();
        }

        Progress = TotalSealProgress();
        // Set directly, because CompleteObjective would award the bonus and notify the game on the
        // client too. The count test keeps an empty list from passing as 0 of 0.
        IsComplete = seals.Count > 0 && SealedCount == seals.Count;
    }

    private void BuildSeals(int patternOffset)
    {
        for (var i = 0; i < 3; i++)
        {
            // The rings stand 120 degrees apart. Offset 0 puts them at 30, 150 and 270 degrees,
            // offset 1 at 53, 173 and 293.
            var (sin, cos) = MathF.SinCos((patternOffset * 23f + i * 120f + 30f) * Maths.DegreesToRadians);
            seals.Add(new(Scene, i + 1, new(cos * SealDistance, ArenaFloor.Height, sin * SealDistance)));
        }

        lastSealedCount = 0;
        sealNoticeRemaining = 0f;
    }

    private void ClearSeals()
    {
        foreach (var seal in seals)
            seal.Destroy();
        seals.Clear();
    }

    private void StepSeals(float dt)
    {
        sealNoticeRemaining = MathF.Max(sealNoticeRemaining - dt, 0f);
        bool isAnyEngaged = false, isAnyFading = false;
        foreach (var seal in seals)
        {
            // A sealed ring is left out for good, so it cannot fade when the heroes walk away.
            if (seal.IsComplete)
                continue;
            var inside = game.CountPartyMembersInRadius(seal.Center, SealRadius);
            // Two heroes fill 0.8 a second and close a ring in 1.25 s; a fourth adds nothing over
            // three. An empty ring loses 0.05 a second, so a half-filled one needs 10 s to run
            // out. SealPerSecond expects at least one hero, which the test before it ensures.
            seal.Progress = inside > 0
                ? MathF.Min(seal.Progress + SealPerSecond(inside) * dt, 1f)
                : MathF.Max(seal.Progress - FadePerSecond * dt, 0f);
            if (seal.Progress >= 1f)
            {
                seal.Complete();
                CombatVfx.Ring(seal.Center, SealedColor, radius: 2.4f, duration: 0.35f);
                CombatVfx.Burst(seal.Center, Color.White, count: 7, radius: 1.8f, lifetime: 0.22f);
            }

            seal.Engage(inside > 0 && !seal.IsComplete);
            seal.Turn(dt);
            seal.ShowProgress();
            // A ring that closed in this step no longer counts as engaged, so the status moves on
            // to the others.
            isAnyEngaged |= inside > 0 && !seal.IsComplete;
            isAnyFading |= inside == 0 && seal.Progress > 0f;
        }

        Progress = TotalSealProgress();
        var sealedCount = SealedCount;
        // Two rings that close in the same step share one notice of 1.2 s.
        if (sealedCount > lastSealedCount)
            (lastSealedCount, sealNoticeRemaining) = (sealedCount, NoticeSeconds);
        // The vault is left out because StepVault writes its own line with the time left.
        if (Type == EncounterObjectiveType.SealRifts)
            ShowSealsStatus(sealedCount, isAnyEngaged, isAnyFading);
        if (sealedCount == seals.Count)
            CompleteObjective();
    }

    private void ShowSealsStatus(int sealedCount, bool isAnyEngaged, bool isAnyFading)
    {
        // Cut, not rounded, so 0.999 reads 99% and the line does not claim 100% too early.
        var percent = (int)(Progress * 100f);
        var count = FrameText.Of($"{sealedCount}/{seals.Count} SEALED");
        // The first true case wins: a fresh seal outranks a ring being filled, and that outranks
        // one that fades elsewhere.
        Say(sealNoticeRemaining > 0f ? FrameText.Of($"RIFT SEALED // {count} // FIND THE NEXT RING")
            : isAnyEngaged ? FrameText.Of($"SEALING // TOTAL {percent}% // KEEP A HERO INSIDE // {count}")
            : isAnyFading ? FrameText.Of($"SEAL FADING // TOTAL {percent}% // RETURN TO THE RING // {count}")
            : FrameText.Of($"ENTER AN UNSEALED RING // {count}"));
    }

    private void BeginVault()
    {
        vaultRemaining = VaultBonusDuration;
        isVaultBonusAwarded = false;
        ShowVaultStatus();
    }

    private void StepVault(float dt)
    {
        // The time runs before the rings, so a vault sealed in the very step that uses up the
        // clock earns no bonus.
        vaultRemaining = MathF.Max(vaultRemaining - dt, 0f);
        StepSeals(dt);
        // CompleteObjective has already written the closing line, which this one would cover.
        if (!IsComplete)
            ShowVaultStatus();
    }

    private void ShowVaultStatus()
    {
        Say(vaultRemaining > 0f ? FrameText.Of($"SEAL 3 LOCKS  //  BONUS {vaultRemaining:0.0}s") : "SEAL 3 LOCKS  //  TIME BONUS LOST");
    }

    private void AwardVaultBonus()
    {
        // Reached through CompleteObjective while the time left is still the value of the sealing
        // step. The flag then decides which closing text is shown.
        if (vaultRemaining <= 0f || isVaultBonusAwarded)
            return;
        isVaultBonusAwarded = true;
        game.AwardObjectiveBonus(VaultBonusShards, "VAULT QUICK SEAL");
    }

    private float TotalSealProgress()
    {
        var total = 0f;
        foreach (var seal in seals)
            total += seal.Progress;
        // The divisor of at least 1 gives 0 for an empty list instead of dividing by zero.
        return total / Math.Max(seals.Count, 1);
    }

    /// <summary>A hero needs 1.6 s for a ring, all three together 1.</summary>
    private static float SealPerSecond(int heroes) => 0.62f + 0.18f * (Math.Min(heroes, 3) - 1);
}
