/*
 * Stands in for a platform's cloud with a single byte array in memory, whatever file name is asked
 * for. Tests set Copy and the two failure switches, call Change to play another machine, and read
 * Uploads to see what the game sent.
 */
using System.Diagnostics.CodeAnalysis;

namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>A platform whose cloud holds one file, does as the test says, and reports changes made elsewhere.</summary>
internal sealed class TestCloud : IPlatformService, IPlatformCloudChangeService
{
    public event Action<string>? CloudFileChanged;

    public byte[]? Copy { get; set; }
    public bool FailsToRead { get; set; }
    public bool FailsToWrite { get; set; }
    public int Uploads { get; private set; }

    public string ProviderName => "TEST";
    public string LocalUserId => "test";
    public string LocalDisplayName => "TEST";
    public bool IsInitialized => true;
    public PlatformCapability Capabilities => PlatformCapability.CloudStorage;

    /// <summary>Another machine saved.</summary>
    public void Change(byte[] copy, string name = SaveGameRepository.CloudFileName)
    {
        // Set before the event, so that a handler which reads at once gets the new copy.
        Copy = copy;
        CloudFileChanged?.Invoke(name);
    }

    public bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data)
    {
        // The throw leaves before data is assigned; a Copy of null is the other case, a plain
        // false for no file.
        data = FailsToRead ? throw new IOException("The cloud is away.") : Copy;
        return data != null;
    }

    public bool TryWriteCloudFile(string fileName, byte[] data)
    {
        // A refused write leaves both Copy and Uploads as they were.
        if (FailsToWrite)
            return false;
        Uploads++;
        Copy = data;
        return true;
    }

    public void Initialize()
    {
    }

    public bool UnlockAchievement(string achievementId) => true;

    public bool TryInvite(string userId, out string message)
    {
        message = "";
        return false;
    }
}
