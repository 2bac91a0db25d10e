namespace Pellwicks.Tovrin.Settings;

// The buttons that the player chose are stored as one text, laid over the built-in bindings.
public sealed partial class TovrinInputRouter
{
    private const string OverridesKey = "Tovrin.InputBindingOverrides.v1";

    /// <summary>The stored buttons could not be used, and nothing has been stored since.</summary>
    public static bool BindingsRecoveredOnLoad
    {
        get => Here.Value.BindingsRecoveredOnLoad;
        set => Here.Value.BindingsRecoveredOnLoad = value;
    }

    public static string RecoveryNotice => "입력 설정 복구 · 기본 조작 적용";

    public void LoadOverrides()
    {
        try
        {
            BindingsRecoveredOnLoad = !InputBindingRestore.TryRestore(gameplay, App.Preferences.GetText(OverridesKey), out _);
        }
        catch (Exception) // whatever the store throws, the game starts with the default controls
        {
            gameplay.RemoveOverrides();
            BindingsRecoveredOnLoad = true;
        }

        if (BindingsRecoveredOnLoad)
            App.Log.Warning("Input settings could not be restored; default controls applied. Stored settings were not overwritten.");
    }

    /// <summary>False when the store failed. The buttons still hold, and the next change of a setting tries again.</summary>
    public bool SaveOverrides()
    {
        var text = gameplay.OverridesText();
        return Store(() => App.Preferences.SetText(OverridesKey, text));
    }

    private static bool Store(Action write)
    {
        var saved = SettingsPersistence.Write(OverridesKey, write);
        if (saved)
            BindingsRecoveredOnLoad = false;
        return saved;
    }
}
