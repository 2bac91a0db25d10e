/*
 * Waits for the platform to report a changed save file and then reloads the save root. Outside an
 * expedition HandleCloudFileChanged applies the change at once; during one it marks it pending and
 * holds cloud writes back, and Step applies it when the expedition ends. A reload that fails stays
 * pending, and Step tries it again after a pause.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>Takes over saves that another machine put into the cloud, between expeditions only.</summary>
public sealed class CloudSaveSyncCoordinator : Component
{
    private const double RetrySeconds = 2.0;

    private TovrinGame? game;
    private IPlatformService? boundPlatform;
    private IPlatformCloudChangeService? cloudChanges;
    private double nextRetryAt;

    /// <summary>Changes that came during an expedition.</summary>
    public int DeferredChanges { get; private set; }

    public int AppliedChanges { get; private set; }
    public string LastStatus { get; private set; } = "CLOUD SYNC IDLE";
    public bool HasPendingChange { get; private set; }

    public void Initialize(TovrinGame? targetGame)
    {
        game = targetGame;
        Bind(PlatformServices.Current);
    }

    public void Bind(IPlatformService? platform)
    {
        // The old subscription goes first, so binding the same platform twice does not handle a
        // change twice, and binding null only unsubscribes.
        if (cloudChanges != null)
            cloudChanges.CloudFileChanged -= HandleCloudFileChanged;
        boundPlatform = platform;
        cloudChanges = platform as IPlatformCloudChangeService;
        if (cloudChanges != null)
            cloudChanges.CloudFileChanged += HandleCloudFileChanged;
    }

    /// <summary>
    /// Without a living game there is no expedition to disturb, so a change may be applied.
    /// </summary>
    public static bool CanApply(TovrinGame? targetGame)
        => !targetGame.Exists() || CanApply(targetGame.ChoosingHero, targetGame.IsRunOver, targetGame.IsRunComplete);

    public static bool CanApply(bool choosingHero, bool runOver, bool runComplete) => choosingHero || runOver || runComplete;

    protected override void Step(float dt)
    {
        if (boundPlatform != PlatformServices.Current) // another platform can take over at any time
            Bind(PlatformServices.Current);
        if (HasPendingChange && CanApply(game) && Clock.UnscaledTime >= nextRetryAt)
            ApplyPending();
    }

    protected override void Destroyed()
    {
        // The subscription would keep this component reachable from the platform, and the hold on
        // cloud writes is static state that would outlast it.
        Bind(null);
        SaveGameRepository.SetCloudWritesDeferred(false);
    }

    private void HandleCloudFileChanged(string fileName)
    {
        // Other cloud files are ignored. A matching one also clears the retry time, so it need not
        // wait out an earlier failure.
        if (!fileName.Equals(SaveGameRepository.CloudFileName, StringComparison.OrdinalIgnoreCase))
            return;
        (nextRetryAt, HasPendingChange) = (0, true);
        if (CanApply(game))
        {
            ApplyPending();
            return;
        }

        LastStatus = "CLOUD UPDATE DEFERRED UNTIL EXPEDITION BOUNDARY";
        SaveGameRepository.SetCloudWritesDeferred(true); // an upload now would overwrite the newer copy
        DeferredChanges++;
        App.Log.Info("Steam Dynamic Cloud Sync update deferred while an expedition is active.");
    }

    private void ApplyPending()
    {
        var isLoaded = SaveGameRepository.ReloadFromPlatform(out var source);
        HasPendingChange = !isLoaded;
        // Writes stay held until a reload succeeds, so that the copy not yet read is not
        // overwritten.
        SaveGameRepository.SetCloudWritesDeferred(!isLoaded);
        if (!isLoaded)
        {
            // A failure at 10.0 seconds is tried again from 12.0 on, not in every step.
            nextRetryAt = Clock.UnscaledTime + RetrySeconds;
            LastStatus = "CLOUD UPDATE LOAD RETRY PENDING";
            return;
        }

        PlatformAchievementProgress.SynchronizeEarned();
        AppliedChanges++;
        LastStatus = $"CLOUD UPDATE APPLIED · {source.ToUpperInvariant()} · {SaveGameRepository.CloudSyncState}";
    }
}
