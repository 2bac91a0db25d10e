namespace Pellwicks.Tovrin.Settings;

/// <summary>The stored window size and mode: one choice, written together.</summary>
public static class DisplayPreferenceStorage
{
    private const int Borderless = 1;

    public static (int Width, int Height, int Mode) Read(string prefix, (int Width, int Height) fallback)
        => (SettingsPersistence.ReadInt(prefix + "width", fallback.Width),
            SettingsPersistence.ReadInt(prefix + "height", fallback.Height),
            Math.Clamp(SettingsPersistence.ReadInt(prefix + "display", Borderless), 0, 2));

    public static bool Save(string prefix, (int Width, int Height) size, int mode)
        => SettingsPersistence.Write(prefix + "display", () =>
        {
            var preferences = App.Current.Preferences;
            preferences.SetInt(prefix + "width", size.Width);
            preferences.SetInt(prefix + "height", size.Height);
            preferences.SetInt(prefix + "display", mode);
        });
}
