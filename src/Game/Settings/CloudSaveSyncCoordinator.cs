/*
 * Decides whether a save from the cloud may replace the local one now: allowed without a game,
 * while a hero is being chosen, or once the run is over or complete, but not in the middle of a
 * run.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>Takes over saves that another machine put into the cloud, between expeditions only.</summary>
public sealed class CloudSaveSyncCoordinator : Component
{
    public int DeferredChanges { get; private set; }
    public int AppliedChanges { get; private set; }
    public string LastStatus { get; private set; } = "CLOUD SYNC IDLE";
    public bool HasPendingChange { get; private set; }

    public void Initialize(TovrinGame targetGame) { }
    public void Bind(IPlatformService platform) { }

    public static bool CanApply(TovrinGame? targetGame)
        => targetGame == null || CanApply(targetGame.ChoosingHero, targetGame.IsRunOver, targetGame.IsRunComplete);

    public static bool CanApply(bool choosingHero, bool runOver, bool runComplete) => choosingHero || runOver || runComplete;
}
