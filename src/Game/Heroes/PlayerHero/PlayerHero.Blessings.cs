using System.Text;

namespace Pellwicks.Tovrin.Heroes;

// Blessings, checkpoints, healing and orders to the party.
public sealed partial class PlayerHero
{
    private float powerMultiplier = 1f;
    private float moveBonus;
    private float vitalityBonus;
    private float riduComboWindow = 1.15f;
    private float noxRangeBonus;

    public IReadOnlyDictionary<BlessingId, int> BlessingStacks => blessingStacks;

    /// <summary>The blessings in one line.</summary>
    public string BuildSummary
    {
        get
        {
            if (blessingStacks.Count == 0)
                return "NO BLESSINGS";
            var text = new StringBuilder();
            foreach (var (id, stacks) in blessingStacks)
                text.Append(text.Length > 0 ? " · " : "").Append(BlessingCatalog.KoreanName(id)).Append(" ×").Append(stacks);
            return text.ToString();
        }
    }

    public int GetBlessingStacks(BlessingId id) => blessingStacks.GetValueOrDefault(id);

    /// <summary>Adds one stack, if the role can take it and has room for it.</summary>
    public void ApplyBlessing(BlessingDefinition? blessing)
    {
    }

    public void RestoreCheckpoint(HeroRoleDefinition role, CheckpointBlessing[] savedBlessings, float savedHealth)
    {
    }

    /// <summary>Lays the hero down again as it was saved.</summary>
    public void RestoreCheckpointDowned(float remainingSeconds, float reviveProgress)
    {
    }

    /// <summary>Gives back a part of the full health. A fallen hero gets none.</summary>
    public void RestoreHealth(float fraction)
    {
    }

    public void PlayHeroIntroPose()
    {
    }

    private void ResetBlessings()
    {
        blessingStacks.Clear();
        powerMultiplier = 1f;
        moveBonus = 0f;
        vitalityBonus = 0f;
        riduComboWindow = 1.15f;
        noxRangeBonus = 0f;
    }
}
