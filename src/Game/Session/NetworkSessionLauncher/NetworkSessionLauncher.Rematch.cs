namespace Pellwicks.Tovrin.Session;

// The party's next run.
public sealed partial class NetworkSessionLauncher
{
    public bool IsLocalRematchReady => LocalPlayer is { RematchReady: true };
    public HeroRoleId LocalRematchRole => LocalPlayer?.RoleId ?? HeroRoleId.Ridu;
    public int RematchReadyCount => Rematch.ReadyCount;
    public ExpeditionDifficultyId RematchDifficulty => NetworkExpeditionState.Active?.RematchDifficulty ?? ExpeditionDifficultyId.Standard;
    public int RematchSeed => NetworkExpeditionState.Active?.RematchSeed ?? 1;

    /// <summary>On the host: those who ended the run together and are not excluded, by user id. Some may be missing.</summary>
    public IReadOnlyDictionary<string, RematchRosterIdentity> RematchRoster => Rematch.Roster;

    public int RematchMissingParticipants => Rematch.Missing;

    /// <summary>Seconds that the party still waits for those who are missing.</summary>
    public float RematchReconnectGraceRemaining => Rematch.GraceRemaining;

    public bool CanExcludeMissingRematchParticipants => Rematch.CanExclude;

    public void SetLocalRematchReady(bool ready) => LocalPlayer?.SetRematchReady(ready);

    public void CycleLocalRematchRole()
    {
        if (Game.HasEnded)
            RequestLocalRoleChange((HeroRoleId)(((int)LocalRematchRole + 1) % HeroRoleCatalog.All.Count()));
    }

    /// <summary>Everybody has to say again that they are ready.</summary>
    public bool SetHostRematchConfiguration(ExpeditionDifficultyId difficulty, int seed) => Rematch.Configure(difficulty, seed);

    public void CycleHostRematchDifficulty()
        => SetHostRematchConfiguration((ExpeditionDifficultyId)(((int)RematchDifficulty + 1) % ExpeditionDifficultyCatalog.All.Count()), RematchSeed);

    public void RerollHostRematchSeed()
        => SetHostRematchConfiguration(RematchDifficulty, NetworkExpeditionState.SeedFrom(unchecked(RematchSeed * 1664525 + 1013904223)));

    public RematchParticipantState GetRematchParticipantState(string userId) => Rematch.StateOf(userId);

    /// <summary>Goes on without a member that is missing.</summary>
    public bool ExcludeMissingRematchParticipant(string userId) => Rematch.Exclude(userId);
}
