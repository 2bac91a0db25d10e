namespace Pellwicks.Tovrin.Heroes;

// Blessings, checkpoints and healing.
public sealed partial class PlayerHero
{
    public const string NoBlessings = "NO BLESSINGS";

    private readonly Dictionary<BlessingId, int> blessingStacks = []; // in the order in which they were first taken
    private string? buildSummary; // written when somebody asks after a change

    /// <summary>The blessings, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint BuildCode { get; private set; }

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
        SetStacks(blessing.Id, GetBlessingStacks(blessing.Id) + 1);
        if (blessing.Id == BlessingId.VitalWeave && !IsDowned)
            Health += HeroStats.VitalWeaveHealth;

        var isEpic = blessing.Rarity == BlessingRarity.Epic;
        CombatVfx.Ring(Ground, blessing.RarityColor, isEpic ? 3f : 2.1f, 0.35f);
        CombatVfx.Burst(visual.CenterVfxPosition, blessing.RarityColor, isEpic ? 9 : 6, 1.8f);
    }

    public void RestoreCheckpoint(HeroRoleDefinition role, CheckpointBlessing[] savedBlessings, float savedHealth)
    {
        ResetHero(role); // the same run goes on, and its statistics with it
        foreach (var saved in savedBlessings)
            if (saved != null && BlessingCatalog.Get((BlessingId)saved.Id) is { } blessing)
                SetStacks(blessing.Id, Math.Clamp(saved.Stacks, 0, blessing.MaxStacks));
        Health = Math.Clamp(savedHealth, 1f, MaxHealth);
    }

    /// <summary>Lays the hero down again as it was saved.</summary>
    public void RestoreCheckpointDowned(float remainingSeconds, float reviveProgress)
    {
        Health = 0f;
        GoDown();
        DownedTimeRemaining = Math.Clamp(remainingSeconds, 0.01f, DownedDuration);
        rescue.Progress = reviveProgress;
        ShowDownedRing();
    }

    /// <summary>Gives back a part of the full health. A fallen hero gets none.</summary>
    public void RestoreHealth(float fraction)
    {
        if (HostTwin is { } twin)
            twin.ApplyServerHealing(fraction);
        else if (!IsDowned)
            Health = MathF.Min(MaxHealth, Health + Maths.Clamp01(fraction) * MaxHealth);
    }

    void IPartyMember.Heal(float fraction) => RestoreHealth(fraction);

    public void PlayHeroIntroPose() => visual.PlayHeroIntroPose();

    private void SetStacks(BlessingId blessing, int stacks)
    {
        blessingStacks[blessing] = stacks;
        BuildCode = NetworkHeroBuildCodec.Pack(blessingStacks);
        buildSummary = null;
    }

    private void ResetBlessings()
    {
        blessingStacks.Clear();
        BuildCode = 0;
        buildSummary = null;
    }
}
