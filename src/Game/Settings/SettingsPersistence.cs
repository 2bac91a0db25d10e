namespace Pellwicks.Tovrin.Settings;

/// <summary>Reads and writes the player's preferences. A failed write stays pending until the next change.</summary>
public static class SettingsPersistence
{
    private static readonly PerApp<SettingsWriteQueue> Queue = new(static () => new(App.Current.Preferences.Flush));

    public static bool HasPending => Queue.Value.HasPending;
    public static string StatusText => HasPending ? "저장 실패 · 설정 변경 시 재시도" : "변경 즉시 적용 · 로컬 저장";

    public static bool Write(string key, Action write)
    {
        var queue = Queue.Value;
        var failedBefore = queue.HasPending;
        var saved = queue.Write(key, write);
        if (!saved && !failedBefore)
            App.Current.Log.Warning($"Settings not saved ({queue.LastErrorType}). Changes apply to this session; "
                + "pending writes will retry on the next settings change.");
        return saved;
    }

    public static bool SetInt(string key, int value) => Write(key, () => App.Current.Preferences.SetInt(key, value));

    public static bool SetFloat(string key, float value) => Write(key, () => App.Current.Preferences.SetFloat(key, value));

    /// <summary>The stored number, or the fallback. Callers clamp.</summary>
    public static int ReadInt(string key, int fallback)
    {
        try
        {
            return App.Current.Preferences.GetInt(key, fallback);
        }
        catch (Exception fault)
        {
            ReportReadFailure(fault);
            return fallback;
        }
    }

    public static float ReadFloat(string key, float fallback, float minimum, float maximum)
    {
        try
        {
            return SettingsValueSafety.FiniteRange(App.Current.Preferences.GetFloat(key, fallback), fallback, minimum, maximum);
        }
        catch (Exception fault)
        {
            ReportReadFailure(fault);
            return fallback;
        }
    }

    public static void ReportReadFailure(Exception fault) => App.Current.Log.Warning(
        $"Settings read failed ({fault.GetType().Name}); default applied without overwriting stored data.");
}
