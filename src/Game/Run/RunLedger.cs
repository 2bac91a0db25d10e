namespace Pellwicks.Tovrin.Run;

/// <summary>A run as everybody in it knows it, also after a change of host. The seed alone says little: anybody can type it.</summary>
/// <param name="Party">See <see cref="NetworkSessionLauncher.PartyId"/>. Empty for a run that is played alone, which is nobody else's.</param>
public readonly record struct RunIdentity(string Party, int Seed);

/// <summary>
/// Decides for which runs the player is paid, and when the saved run goes. A run is paid once: at its result, or as far as it had got
/// when the player lost the party, if the party has gone on to its next run by the time the player is back. Whoever leaves a run on purpose
/// is not paid. The saved run goes when it is itself paid, and never for another one.
/// </summary>
internal sealed class RunLedger
{
    private readonly Dictionary<RunIdentity, MetaProgressionReward> paid = []; // others may still play them, and the player come back
    private RunIdentity current = new("", 0); // on the screen
    private (RunIdentity Run, RunProgress Progress, HeroRoleId Role)? missed; // the others may play it to its end
    private bool isArriving; // in a party that may have begun its run long ago
    private bool hasArrived; // in the run on the screen, after its beginning

    /// <summary>What the run on the screen has brought; null until it is paid.</summary>
    public MetaProgressionReward? Payout { get; private set; }

    /// <summary>The run on the screen is saved. For whoever has joined a party the saved one is another, also as the party's later host.</summary>
    public bool OwnsSavedRun { get; private set; } = true;

    /// <summary>Who else could play the run on the screen to its end; empty when nobody could.</summary>
    public string Party => current.Party;

    /// <summary>The player joins somebody else's party, or calls it again.</summary>
    public void Join() => (OwnsSavedRun, isArriving) = (false, true);

    /// <summary>The player is back in the own hero choice.</summary>
    public void GoHome() => (OwnsSavedRun, isArriving) = (true, false);

    /// <summary>Another run is on the screen. If it is the next one of a party that the player had lost, the last one is paid now.</summary>
    public void Enter(RunIdentity run)
    {
        (current, hasArrived) = (run, isArriving);
        Payout = isArriving && paid.TryGetValue(run, out var payout) ? payout : null;
        if (missed is not var (last, progress, role) || last.Party != run.Party || last == run)
            return;
        missed = null;
        if (Payout != null)
            return; // these friends had lost the line, are behind, and may never have heard of the missed run
        using var saving = SaveGameRepository.SaveTogether();
        ForgetSaved(last, progress.Wave);
        Award(progress, role, isWon: false);
    }

    /// <summary>The party is here. Answers the player's hero in this run if the player had lost the party in it.</summary>
    public HeroRoleId? MeetParty(RunIdentity run)
    {
        isArriving = false;
        if (run.Party != "") // else this player takes the party over
            current = run;
        if (missed is not var (last, _, role) || last != run)
            return null;
        missed = null;
        return role;
    }

    /// <summary>The others are gone. If they play on, the player's run is a copy from here on.</summary>
    public void LoseParty(bool playsOn, in RunProgress progress, HeroRoleId role)
    {
        if (playsOn && current.Party != "" && Payout == null)
            missed = (current, progress, role);
        current = current with { Party = "" };
    }

    /// <summary>The run on the screen has ended.</summary>
    public void Pay(in RunProgress progress, HeroRoleId role, bool isWon)
    {
        var run = current;
        if (run.Party == "" && missed is var (last, _, _) && last.Seed == run.Seed)
            (run, missed) = (last, null); // of which this is a copy
        if (OwnsSavedRun)
            ExpeditionCheckpoint.Clear();
        else if (hasArrived) // else it began before the player's eyes, and is no saved one
            ForgetSaved(run, progress.Wave);
        Payout = Award(progress, role, isWon);
        if (current.Party != "")
            paid[current] = Payout.Value;
    }

    /// <summary>Whoever hosted the run still has it saved, and could play it once more after it was paid.</summary>
    private static void ForgetSaved(in RunIdentity run, int wave)
    {
        if (ExpeditionCheckpoint.Holds(run, wave))
            ExpeditionCheckpoint.Clear();
    }

    private static MetaProgressionReward Award(in RunProgress progress, HeroRoleId role, bool isWon)
    {
        var reward = MetaProgression.AwardRun(role, progress.Shards, progress.DefeatedEnemies, isWon, progress.Difficulty);
        RunRecordBook.Record(progress.Shards, progress.DefeatedEnemies, progress.RunSeconds, isWon, progress.Difficulty, progress.Seed);
        PlatformServices.RecordRun(role, isWon, progress.Difficulty);
        return reward;
    }
}
