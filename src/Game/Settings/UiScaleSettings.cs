namespace Pellwicks.Tovrin.Settings;

/// <summary>How large the interface is drawn, by the player's choice and the size of the screen.</summary>
public static class UiScaleSettings
{
    public const string Key = "tovrin.ui.scale";
    public const int Default = 0;
    public const int Large = 1;
    public const int ExtraLarge = 2;

    private const float ComfortableShortSideInches = 3f; // a phone's picture below it is hard to read
    private const float MaximumPhysicalBoost = 1.45f;
    private const float MaximumCanvasFactor = 1.6f;
    private const float PhoneTouchTargetFactor = 1.87f;
    private const float MaximumTouchScale = 1.4f;

    private static readonly Vector2 DesignResolution = new(1920f, 1080f);
    private static readonly float[] LevelMultipliers = [1f, 1.1f, 1.2f];

    private sealed class State
    {
        public int Level = Math.Clamp(SettingsPersistence.ReadInt(Key, Default), Default, ExtraLarge);
        public event Action? Changed;
        public void Raise() => Changed?.Invoke();
    }

    private static readonly PerApp<State> Here = new();

    /// <summary>Raised after every choice, even of the same size.</summary>
    public static event Action? Changed
    {
        add => Here.Value.Changed += value;
        remove => Here.Value.Changed -= value;
    }

    public static int Level => Here.Value.Level;

    /// <summary>The smaller side of the screen in pixels.</summary>
    public static float ShortSide => Math.Min(App.Current.Screen.Width, App.Current.Screen.Height);

    public static float CurrentCanvasFactor => CanvasFactor(ShortSide, App.Current.Screen.DotsPerInch, App.Current.IsMobile, Level);

    /// <summary>The size of the layer that the interface is laid out on: the smaller, the larger everything looks.</summary>
    public static Vector2 ReferenceResolution => DesignResolution / CurrentCanvasFactor;

    /// <summary>Buttons under the thumb grow on small phones, and less where the whole interface is large already.</summary>
    public static float TouchControlScale
        => PhysicalBoost(ShortSide, App.Current.Screen.DotsPerInch, App.Current.IsMobile) <= 1.01f
            ? 1f
            : Math.Clamp(PhoneTouchTargetFactor / CurrentCanvasFactor, 1f, MaximumTouchScale);

    public static void Set(int value)
    {
        var state = Here.Value;
        state.Level = Math.Clamp(value, Default, ExtraLarge);
        SettingsPersistence.SetInt(Key, state.Level);
        state.Raise();
    }

    public static void Cycle() => Set((Level + 1) % LevelMultipliers.Length);

    /// <summary>How much a small phone enlarges everything. 1 elsewhere, and where the screen doesn't know its own size.</summary>
    public static float PhysicalBoost(float shortSidePixels, float dpi, bool mobile)
        => mobile && shortSidePixels > 0f && dpi > 0f
            ? Math.Clamp(ComfortableShortSideInches * dpi / shortSidePixels, 1f, MaximumPhysicalBoost)
            : 1f;

    public static float CanvasFactor(float shortSidePixels, float dpi, bool mobile, int sizeLevel)
        => MathF.Min(PhysicalBoost(shortSidePixels, dpi, mobile) * LevelMultipliers[Math.Clamp(sizeLevel, Default, ExtraLarge)], MaximumCanvasFactor);

    public static string KoreanLabel(int sizeLevel) => sizeLevel switch
    {
        Large => "크게",
        ExtraLarge => "아주 크게",
        _ => "기본",
    };
}
