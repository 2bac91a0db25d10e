namespace Pellwicks.Tovrin.Heroes;

// Blessings, checkpoints and healing.
public sealed partial class PlayerHero
{
    public const string NoBlessings = "NO BLESSINGS";

    private readonly Dictionary<BlessingId, int> blessingStacks = []; // in the order in which they were first taken
    private string? buildSummary; // written when somebody asks after a change

    // What the blessings make of the hero. ResetBlessings gives the values without any.
    private float powerMultiplier, moveBonus, vitalityBonus, globalDashCooldownMultiplier, globalSkillCooldownMultiplier;
    private float riduComboBonus, riduComboWindow, riduDashCooldownMultiplier, riduSkillDamageMultiplier;
    private float ziduGuardDuration, ziduGuardDamageMultiplier, ziduKnockbackMultiplier, ziduPartyShieldDurationBonus;
    private float noxProjectileDamageMultiplier, noxProjectileSpeed, noxRangeBonus;
    private int noxSkillProjectileCount;

    public PlayerHero() => ResetBlessings();

    public IReadOnlyDictionary<BlessingId, int> BlessingStacks => blessingStacks;

    /// <summary>The blessings in one line.</summary>
    public string BuildSummary => buildSummary ??= blessingStacks.Count == 0
        ? NoBlessings
        : string.Join(" · ", blessingStacks.Select(static held => $"{BlessingCatalog.KoreanName(held.Key)} ×{held.Value}"));

    public int GetBlessingStacks(BlessingId id) => blessingStacks.GetValueOrDefault(id);

    /// <summary>Adds one stack, if the role can take it and has room for it.</summary>
    public void ApplyBlessing(BlessingDefinition? blessing)
    {
        if (blessing == null || !blessing.IsCompatible(Role.Id) || GetBlessingStacks(blessing.Id) >= blessing.MaxStacks)
            return;
        blessingStacks[blessing.Id] = GetBlessingStacks(blessing.Id) + 1;
        TakeEffect(blessing.Id);

        var isEpic = blessing.Rarity == BlessingRarity.Epic;
        CombatVfx.Ring(Ground, blessing.RarityColor, isEpic ? 3f : 2.1f, 0.35f);
        CombatVfx.Burst(visual.CenterVfxPosition, blessing.RarityColor, isEpic ? 9 : 6, 1.8f);
    }

    public void RestoreCheckpoint(HeroRoleDefinition role, CheckpointBlessing[] savedBlessings, float savedHealth)
    {
        ResetRun(role);
        foreach (var saved in savedBlessings)
        {
            if (saved == null || BlessingCatalog.Get((BlessingId)saved.Id) is not { } blessing)
                continue;
            var stacks = blessingStacks[blessing.Id] = Math.Clamp(saved.Stacks, 0, blessing.MaxStacks);
            for (var i = 0; i < stacks; i++)
                TakeEffect(blessing.Id);
        }

        Health = Math.Clamp(savedHealth, 1f, MaxHealth);
    }

    /// <summary>Lays the hero down again as it was saved.</summary>
    public void RestoreCheckpointDowned(float remainingSeconds, float reviveProgress)
    {
        Health = 0f;
        GoDown();
        DownedTimeRemaining = Math.Clamp(remainingSeconds, 0.01f, DownedDuration);
        DownedReviveProgress = Maths.Clamp01(reviveProgress);
        ShowDownedRing();
    }

    /// <summary>Gives back a part of the full health. A fallen hero gets none.</summary>
    public void RestoreHealth(float fraction)
    {
        if (OwnPlayerOnHost() is { } player)
            player.ApplyServerHealing(fraction);
        else if (!IsDowned)
            Health = MathF.Min(MaxHealth, Health + Maths.Clamp01(fraction) * MaxHealth);
    }

    public void PlayHeroIntroPose() => visual.PlayHeroIntroPose();

    private void TakeEffect(BlessingId blessing)
    {
        buildSummary = null;
        switch (blessing)
        {
            case BlessingId.RiftEdge:
                powerMultiplier *= 1.2f;
                break;
            case BlessingId.Windstep:
                moveBonus += 0.8f;
                globalDashCooldownMultiplier *= 0.92f;
                break;
            case BlessingId.VitalWeave:
                vitalityBonus += 25f;
                Health += IsDowned ? 0f : 25f;
                break;
            case BlessingId.ResonantCore:
                globalSkillCooldownMultiplier *= 0.85f;
                break;
            case BlessingId.TwinEdge:
                riduComboBonus += 0.08f;
                break;
            case BlessingId.MoonVeil:
                riduComboWindow += 0.35f;
                break;
            case BlessingId.RiftStep:
                riduDashCooldownMultiplier *= 0.86f;
                break;
            case BlessingId.MoonfallCrown:
                riduSkillDamageMultiplier *= 1.3f;
                break;
            case BlessingId.ShieldBash:
                ziduKnockbackMultiplier += 0.35f;
                break;
            case BlessingId.IronMarch:
                ziduGuardDuration += 0.5f;
                break;
            case BlessingId.Fortify:
                ziduGuardDamageMultiplier = MathF.Max(ziduGuardDamageMultiplier - 0.08f, 0.12f);
                break;
            case BlessingId.AegisCovenant:
                ziduPartyShieldDurationBonus += 1.2f;
                break;
            case BlessingId.RuneFocus:
                noxProjectileDamageMultiplier += 0.3f;
                break;
            case BlessingId.PhaseWalk:
                noxProjectileSpeed += 3f;
                break;
            case BlessingId.ManaVeil:
                noxRangeBonus += 1.5f;
                break;
            case BlessingId.VoidScript:
                noxSkillProjectileCount = 3;
                break;
        }

        UpdateStrength();
    }

    private void ResetBlessings()
    {
        buildSummary = null;
        blessingStacks.Clear();
        powerMultiplier = globalDashCooldownMultiplier = globalSkillCooldownMultiplier = 1f;
        moveBonus = vitalityBonus = 0f;
        (riduComboBonus, riduComboWindow, riduDashCooldownMultiplier, riduSkillDamageMultiplier) = (0.15f, 1.15f, 1f, 1f);
        (ziduGuardDuration, ziduGuardDamageMultiplier, ziduKnockbackMultiplier, ziduPartyShieldDurationBonus) = (2.25f, 0.35f, 1f, 0f);
        (noxProjectileDamageMultiplier, noxProjectileSpeed, noxRangeBonus, noxSkillProjectileCount) = (2.2f, 13f, 0f, 1);
    }
}
