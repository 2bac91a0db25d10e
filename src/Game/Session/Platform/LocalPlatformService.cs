/*
 * Serves identity and achievements from LocalPreferences and cloud files from a folder under the
 * persistent path. Initialize loads the player id and the unlocked achievements once, and
 * LocalUserId is empty until then, which is why the lobby methods that need it call Initialize
 * themselves. Unlocks gather in a list in memory and reach the preferences through
 * StoreAchievementChanges. Both cloud methods pass the file name through TryResolveCloudPath
 * before they touch the disk.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>
/// The platform of a game that was started without any: it knows the player and the achievements by this machine alone, and its
/// cloud is a folder.
/// </summary>
public sealed partial class LocalPlatformService : IPlatformService, IPlatformAchievementBatchService
{
    private const string UserIdKey = "UserId";
    private const string AchievementsKey = "Achievements";
    private const string CloudFolder = "PlatformMockCloud";

    private readonly List<string> achievements = []; // in the order of unlocking

    public string ProviderName => "LOCAL MOCK";
    public string LocalUserId { get; private set; } = "";
    public string LocalDisplayName => "LOCAL PELLWICK";
    public bool IsInitialized { get; private set; }

    public PlatformCapability Capabilities
        => PlatformCapability.Identity | PlatformCapability.Achievements | PlatformCapability.Lobbies | PlatformCapability.CloudStorage;

    public void Initialize()
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        // The semicolon separates ids, so no id may contain one. Blanks and repeats are dropped:
        // "A;;B;A" loads as A, B.
        achievements.AddRange(LocalPreferences.GetString(AchievementsKey).Split(';').Where(id => !string.IsNullOrWhiteSpace(id)).Distinct());
        LocalUserId = LocalPreferences.GetString(UserIdKey);
        if (string.IsNullOrWhiteSpace(LocalUserId))
        {
            LocalUserId = $"local-{Guid.NewGuid():n}";
            // Saved at once, so that the next start reads this id instead of making another.
            LocalPreferences.Save((UserIdKey, LocalUserId));
        }

        App.Current.Log.Info($"Platform service initialized: {ProviderName} / {LocalDisplayName}");
    }

    public bool UnlockAchievement(string achievementId)
    {
        if (string.IsNullOrWhiteSpace(achievementId))
            return false;
        if (achievements.Contains(achievementId))
            return true;
        // Held in memory only; the unlock outlasts this run once StoreAchievementChanges has
        // written the list.
        achievements.Add(achievementId);
        App.Current.Log.Info($"Local achievement unlocked: {achievementId}");
        return true;
    }

    public bool StoreAchievementChanges()
    {
        LocalPreferences.Save((AchievementsKey, string.Join(';', achievements)));
        return true;
    }

    public bool TryInvite(string userId, out string message)
    {
        message = "LOCAL MOCK에는 친구 오버레이가 없습니다. Steam 어댑터 연결 후 활성화됩니다.";
        return false;
    }

    public bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data)
    {
        var files = App.Current.Files;
        try
        {
            // A refused name and an absent file both give null, and the disk is asked only after
            // the name has passed.
            data = TryResolveCloudPath(fileName, out var path) && files.Exists(path) ? files.Read(path) : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"Local cloud read failed: {fault.Message}");
            data = null;
        }

        return data != null;
    }

    public bool TryWriteCloudFile(string fileName, byte[] data)
    {
        // Null is refused here, but an empty array passes and is written as an empty file.
        if (data == null || !TryResolveCloudPath(fileName, out var path))
            return false;
        try
        {
            App.Current.Files.Write(path, data);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"Local cloud write failed: {fault.Message}");
            return false;
        }
    }

    /// <summary>Only plain names pass: a file of the cloud never lies outside its folder.</summary>
    private static bool TryResolveCloudPath(string fileName, out string path)
    {
        // Both separators are named because the invalid characters differ by system: Unix does not
        // count the backslash among them. Two dots are refused anywhere, so "save.dat" passes and
        // "a..b" does not.
        var isPlain = !string.IsNullOrWhiteSpace(fileName) && !fileName.Contains("..", StringComparison.Ordinal)
            && fileName.IndexOfAny(['/', '\\', .. Path.GetInvalidFileNameChars()]) < 0;
        path = isPlain ? Path.Combine(DevelopmentStorageScope.PersistentPath, CloudFolder, fileName) : "";
        return isPlain;
    }
}
