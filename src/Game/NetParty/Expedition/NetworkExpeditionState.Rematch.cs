namespace Pellwicks.Tovrin.NetParty;

// Difficulty and seed of the party's next run.
public sealed partial class NetworkExpeditionState
{
    private const int SeedRange = 1_000_000; // six digits

    public ExpeditionDifficultyId RematchDifficulty => ExpeditionDifficultyCatalog.Get((ExpeditionDifficultyId)rematchDifficulty.Value).Id;
    public int RematchSeed => Math.Max(rematchSeed.Value, 1);

    /// <summary>0 while no rematch is configured.</summary>
    public int RematchConfigRevision => rematchConfigRevision.Value;

    /// <summary>Makes any number a seed of at most six digits.</summary>
    public static int SeedFrom(int number) => Math.Max((number == int.MinValue ? int.MaxValue : Math.Abs(number)) % SeedRange, 1);

    public bool ConfigureRematch(ExpeditionDifficultyId difficulty, int seed)
        => Enum.IsDefined(difficulty) && SetRematch(difficulty, seed, Math.Max(RematchConfigRevision + 1, 1));

    /// <summary>Proposes a next run, unless one is configured already.</summary>
    public bool InitializeRematch(ExpeditionDifficultyId difficulty, int previousSeed)
        => RematchConfigRevision > 0 || ConfigureRematch(difficulty, SeedFrom(unchecked(previousSeed * 1103515245 + 12345)));

    /// <summary>The next run has begun: it starts without boons, and a vote of the last one must not bring any.</summary>
    public void ClearRematchConfiguration()
    {
        if (!IsServer)
            return;
        rematchSeed.Value = rematchConfigRevision.Value = 0;
        specialistPartyBoonCode.Value = 0;
        specialistRelicVote.Value = SpecialistRelicVote with { Active = false };
    }

    /// <summary>Takes over what the former host had configured.</summary>
    public bool RestoreRematchConfiguration(in ExpeditionNetworkSnapshot state)
        => state.RematchConfigRevision > 0 && SetRematch(
            ExpeditionDifficultyCatalog.Get((ExpeditionDifficultyId)state.RematchDifficulty).Id, state.RematchSeed, state.RematchConfigRevision);

    private bool SetRematch(ExpeditionDifficultyId difficulty, int seed, int revision)
    {
        if (!IsServer || seed <= 0)
            return false;
        (rematchDifficulty.Value, rematchSeed.Value, rematchConfigRevision.Value) = ((int)difficulty, seed, revision);
        return true;
    }
}
