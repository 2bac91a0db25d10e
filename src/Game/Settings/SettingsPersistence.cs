namespace Pellwicks.Tovrin.Settings;

/// <summary>Reads and writes the player's preferences. A failed write stays pending until the next change.</summary>
public static class SettingsPersistence
{
    private const double RestSeconds = 0.5; // of a slider, before its last value goes to the disk

    private sealed class State
    {
        public readonly SettingsWriteQueue Queue = new(Commit);
        public double RestUntil = double.NegativeInfinity;
        public LateCommit? Late;
    }

    private static readonly PerApp<State> Here = new();

    public static bool HasPending => Here.Value.Queue.HasPending;
    public static string StatusText => HasPending ? "저장 실패 · 설정 변경 시 재시도" : "변경 즉시 적용 · 로컬 저장";

    public static bool Write(string key, Action write)
    {
        var queue = Here.Value.Queue;
        var failedBefore = queue.HasPending;
        var saved = queue.Write(key, write);
        if (!saved && !failedBefore)
            App.Current.Log.Warning($"Settings not saved ({queue.LastErrorType}). Changes apply to this session; "
                + "pending writes will retry on the next settings change.");
        return saved;
    }

    public static bool SetInt(string key, int value) => Write(key, () => App.Current.Preferences.SetInt(key, value));

    public static bool SetFloat(string key, float value) => Write(key, () => App.Current.Preferences.SetFloat(key, value));

    public static bool SetText(string key, string value) => Write(key, () => App.Current.Preferences.SetText(key, value));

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

    public static string ReadText(string key)
    {
        try
        {
            return App.Current.Preferences.GetText(key);
        }
        catch (Exception fault)
        {
            ReportReadFailure(fault);
            return "";
        }
    }

    public static void ReportReadFailure(Exception fault) => App.Current.Log.Warning(
        $"Settings read failed ({fault.GetType().Name}); default applied without overwriting stored data.");

    /// <summary>
    /// The first change goes to the disk at once. What follows in short order comes from a dragged slider: it waits until the
    /// slider rests, or until the game ends.
    /// </summary>
    private static void Commit()
    {
        var (app, state) = (App.Current, Here.Value);
        var now = app.Clock.RealTime;
        if (now < state.RestUntil)
        {
            state.Late = state.Late.Exists() ? state.Late : app.Scene.Create<LateCommit>("SETTINGS_COMMIT");
            state.Late.Enabled = true;
        }
        else
        {
            app.Preferences.Flush();
        }

        state.RestUntil = now + RestSeconds;
    }

    private sealed class LateCommit : Component
    {
        protected override void Step(float dt)
        {
            if (Clock.RealTime < Here.Value.RestUntil)
                return;
            Enabled = false;
            Write("commit", static () => { }); // by way of the queue, which reports a failure and tries again
        }
    }
}
