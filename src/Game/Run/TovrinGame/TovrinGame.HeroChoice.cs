namespace Pellwicks.Tovrin.Run;

// Choosing a hero, going on from a checkpoint, and starting again.
public sealed partial class TovrinGame
{
    /// <summary>Starts the run with this hero, or changes the hero between two rooms.</summary>
    /// <param name="introViewportHeight">How tall the screen showed the hero, so that the camera can go on from there.</param>
    public void SelectHero(HeroRoleId role, float introViewportHeight = 0f, float introCenterY = 0.5f)
    {
    }

    /// <summary>Goes on with the saved run. False when there is none.</summary>
    public bool ContinueCheckpoint() => false;

    public void SetDifficulty(ExpeditionDifficultyId difficulty)
    {
        if (ChoosingHero)
            DifficultyId = difficulty;
    }

    public void RestartRun()
    {
    }

    /// <summary>Starts the party's next run on the host.</summary>
    public bool RestartNetworkRun(HeroRoleId retainedHostRole, ExpeditionDifficultyId difficulty, int seed) => false;

    /// <summary>Goes back to playing alone, after a session has ended.</summary>
    public void ReturnToLocalLobby(string? reason)
    {
    }
}
