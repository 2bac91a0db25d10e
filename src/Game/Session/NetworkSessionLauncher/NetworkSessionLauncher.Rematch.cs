namespace Pellwicks.Tovrin.Session;

/// <summary>What a member of the last run does about the next one.</summary>
public enum RematchParticipantState : byte { Left, NotReady, Ready, Reconnect, Missing, LateReturn }

// The party's next run.
public sealed partial class NetworkSessionLauncher
{
    public bool IsLocalRematchReady => false;
    public HeroRoleId LocalRematchRole => HeroRoleId.Ridu;
    public int RematchReadyCount => 0;
    public ExpeditionDifficultyId RematchDifficulty => ExpeditionDifficultyId.Standard;
    public int RematchSeed => 1;
    public int RematchExpectedParticipants => 1;
    public int RematchMissingParticipants => 0;

    /// <summary>Seconds that the party still waits for those who are missing.</summary>
    public float RematchReconnectGraceRemaining => 0f;

    public bool CanExcludeMissingRematchParticipants => false;

    public void SetLocalRematchReady(bool ready)
    {
    }

    public void CycleLocalRematchRole()
    {
    }

    public void CycleHostRematchDifficulty()
    {
    }

    public void RerollHostRematchSeed()
    {
    }

    public RematchParticipantState GetRematchParticipantState(string userId) => RematchParticipantState.Left;

    /// <summary>Goes on without a member that is missing.</summary>
    public bool ExcludeMissingRematchParticipant(string userId) => false;
}
