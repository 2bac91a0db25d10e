namespace Pellwicks.Tovrin.Settings;

/// <summary>The stored window size and mode: one choice, written together.</summary>
public static class DisplayPreferenceStorage
{
    public static (int Width, int Height, int Mode) Read(string prefix, (int Width, int Height) fallback)
        => (fallback.Width, fallback.Height, 1);

    public static bool Save(string prefix, (int Width, int Height) size, int mode) => false;
}
