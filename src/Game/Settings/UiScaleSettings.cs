namespace Pellwicks.Tovrin.Settings;

/// <summary>How large the interface is drawn, by the player's choice and the size of the screen.</summary>
public static class UiScaleSettings
{
    private sealed class State
    {
        public event Action? Changed;
        public void Raise() => Changed?.Invoke();
    }

    private static readonly PerApp<State> Current = new();

    public const string Key = "tovrin.ui.scale";
    public const int Default = 0;
    public const int Large = 1;
    public const int ExtraLarge = 2;

    public static event Action? Changed
    {
        add => Current.Value.Changed += value;
        remove => Current.Value.Changed -= value;
    }

    public static int Level => Default;
    public static float ShortSide => 0f;
    public static float CurrentCanvasFactor => 1f;
    public static Vector2 ReferenceResolution => new Vector2(1920f, 1080f) / CurrentCanvasFactor;
    public static float TouchControlScale => 1f;

    public static void Set(int value) => Current.Value.Raise();

    public static void Cycle() => Set((Level + 1) % 3);

    public static float PhysicalBoost(float shortSidePixels, float dpi, bool mobile) => 1f;

    public static float CanvasFactor(float shortSidePixels, float dpi, bool mobile, int sizeLevel) => 1f;

    public static string KoreanLabel(int sizeLevel) => sizeLevel switch
    {
        Large => "크게",
        ExtraLarge => "아주 크게",
        _ => "기본",
    };
}
