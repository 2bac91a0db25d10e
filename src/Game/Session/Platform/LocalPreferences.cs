namespace Pellwicks.Tovrin.Session;

/// <summary>
/// Where the local platform keeps what a real one would keep on its servers. Without a working disk it still serves this run:
/// reads answer their fallback, and failures are warnings.
/// </summary>
internal static class LocalPreferences
{
    private const string Prefix = "Tovrin.PlatformMock.";

    public static string GetString(string key, string fallback = "") => Read(store => store.GetText(Prefix + key, fallback), fallback);

    public static int GetInt(string key, int fallback = 0) => Read(store => store.GetInt(Prefix + key, fallback), fallback);

    /// <summary>Stores texts and numbers, deletes the keys whose value is null, and saves at once.</summary>
    public static void Save(params ReadOnlySpan<(string Key, object? Value)> changes)
    {
        var store = App.Current.Preferences;
        try
        {
            foreach (var (key, value) in changes)
            {
                if (value is string text)
                    store.SetText(Prefix + key, text);
                else if (value is int number)
                    store.SetInt(Prefix + key, number);
                else
                    store.Delete(Prefix + key);
            }

            store.Flush();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"Local platform write failed: {fault.Message}");
        }
    }

    private static T Read<T>(Func<Preferences, T> read, T fallback)
    {
        try
        {
            return read(App.Current.Preferences);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"Local platform read failed: {fault.Message}");
            return fallback;
        }
    }
}
