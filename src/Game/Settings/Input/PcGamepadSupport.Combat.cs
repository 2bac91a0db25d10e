namespace Pellwicks.Tovrin.Settings;

// What every reader of combat input asks first: may it act in this frame, and how far is the stick really pushed.
public sealed partial class PcGamepadSupport
{
    private const string DeadzoneKey = "Tovrin.GamepadDeadzone";
    private const float DefaultDeadzone = 0.18f;
    private const float SmallestDeadzone = 0.05f;
    private const float LargestDeadzone = 0.4f;

    /// <summary>No input may start an action in this frame.</summary>
    public static bool IsCombatSuppressed => Here.Value.SuppressedFrame == App.Current.Clock.Frame;

    /// <summary>No input may start an action while a screen holds the controls.</summary>
    public static bool IsUiCombatBlocked => Here.Value.UiCombatBlocked;

    /// <summary>The part of the stick's way that counts as rest. Setting it stores nothing.</summary>
    public static float StickDeadzone
    {
        get => Here.Value.StickDeadzone;
        set => Here.Value.StickDeadzone = value;
    }

    /// <summary>Drops everything the hero was about to do, and all input for the rest of the frame.</summary>
    public static void SuppressCombatForCurrentFrame()
    {
        Here.Value.SuppressedFrame = App.Current.Clock.Frame;
        if (App.Current.Scene.First<TovrinGame>()?.Player is { } hero && hero.Exists())
            hero.ClearTransientInput();
    }

    public static void SetUiCombatBlocked(bool blocked)
    {
        if (Here.Value.UiCombatBlocked == blocked)
            return;
        Here.Value.UiCombatBlocked = blocked;
        SuppressCombatForCurrentFrame();
    }

    /// <summary>Takes the deadzone out of a stick, whatever its direction: from 0 at its edge to 1 at full way.</summary>
    public static Vector2 FilterStick(Vector2 value)
    {
        LoadSettings();
        var (deadzone, length) = (StickDeadzone, value.Length());
        return length <= deadzone
            ? Vector2.Zero
            : value.Normalized() * Maths.Clamp01((length - deadzone) / (1f - deadzone));
    }

    /// <summary>Changes the deadzone and stores it.</summary>
    public static void SetStickDeadzone(float value)
    {
        LoadSettings();
        StickDeadzone = SettingsValueSafety.FiniteRange(value, DefaultDeadzone, SmallestDeadzone, LargestDeadzone);
        SettingsPersistence.SetFloat(DeadzoneKey, StickDeadzone);
    }

    /// <summary>Reads the stored deadzone, once in a run of the program.</summary>
    public static void LoadSettings()
    {
        var state = Here.Value;
        if (state.Loaded)
            return;
        state.Loaded = true;
        state.StickDeadzone = SettingsPersistence.ReadFloat(DeadzoneKey, DefaultDeadzone, SmallestDeadzone, LargestDeadzone);
    }
}
