namespace Pellwicks.Tovrin.Settings;

/// <summary>Shows the Korean copy of the game in the player's language.</summary>
public static class GameLocalization
{
    public const string PreferenceKey = "tovrin.ui.language.v1";

    private const string CatalogPath = "Localization/CoreUi";
    private const string LanguageOption = "-tovrinLanguage=";

    private sealed class State
    {
        public readonly TextBuffer Translation = new();
        public TranslationCatalog? Catalog;
        public GameLanguage Language;
        public event Action? Changed;
        public void Raise() => Changed?.Invoke();
    }

    private static readonly PerApp<State> Here = new();

    /// <summary>Raised after every choice of a language, even of the same one.</summary>
    public static event Action? Changed
    {
        add => Here.Value.Changed += value;
        remove => Here.Value.Changed -= value;
    }

    public static GameLanguage Current => Here.Value.Language;
    /// <summary>Rows of the catalog, which is loaded for it.</summary>
    public static int EntryCount => Loaded.Rows.Count;

    private static TranslationCatalog Loaded => Here.Value.Catalog ??= Load();

    /// <summary>
    /// Chooses the language of the start: the command line's, else the one the player chose before, else the system's.
    /// Runs before the first scene.
    /// </summary>
    public static void Initialize()
    {
        var language = FromSystemLanguage(App.Current.Options.Language);
        if (TryCode(SettingsPersistence.ReadText(PreferenceKey), out var stored))
            language = stored;
        foreach (var argument in App.Current.Options.Arguments)
            if (argument.StartsWith(LanguageOption, StringComparison.Ordinal) && TryCode(argument[LanguageOption.Length..], out var asked))
                language = asked;
        Select(language, persist: false);
    }

    /// <summary>Changes the language at once. False when the choice could not be stored; it then holds for this run.</summary>
    public static bool Select(GameLanguage language, bool persist)
    {
        if (!Enum.IsDefined(language))
            throw new ArgumentOutOfRangeException(nameof(language), language, "The interface knows no such language.");

        var isKept = !persist || Store(Code(language));
        var state = Here.Value;
        state.Language = language;
        state.Raise();
        return isKept;
    }

    /// <summary>The text in the current language. Text without Hangul stays as it is.</summary>
    public static string TranslateUi(string? text) => Translate(text).ToString();

    /// <summary>The same as <see cref="FrameText"/>, without allocating.</summary>
    public static ReadOnlySpan<char> Translate(ReadOnlySpan<char> text)
    {
        var state = Here.Value;
        if (text.IsEmpty || state.Language == GameLanguage.Korean)
            return text;
        Loaded.Translate(text, state.Language, state.Translation);
        return FrameText.Of($"{state.Translation.Span}");
    }

    public static string Code(GameLanguage language) => language switch
    {
        GameLanguage.Korean => "ko",
        GameLanguage.Japanese => "ja",
        GameLanguage.Spanish => "es",
        _ => "en",
    };

    public static string NativeName(GameLanguage language) => language switch
    {
        GameLanguage.Korean => "한국어",
        GameLanguage.Japanese => "日本語",
        GameLanguage.Spanish => "Español",
        _ => "English",
    };

    public static bool TryCode(string? code, out GameLanguage language)
    {
        GameLanguage? found = code switch
        {
            "ko" => GameLanguage.Korean,
            "en" => GameLanguage.English,
            "ja" => GameLanguage.Japanese,
            "es" => GameLanguage.Spanish,
            _ => null,
        };
        language = found ?? default;
        return found != null;
    }

    /// <summary>Whoever has a system in another language reads English.</summary>
    public static GameLanguage FromSystemLanguage(string code) => TryCode(code, out var language) ? language : GameLanguage.English;

    public static bool HasHangul(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\uAC00', '\uD7A3');

    /// <summary>Every text of one language, in the order of the catalog.</summary>
    public static IEnumerable<string> AllCopy(GameLanguage language) => Loaded.Rows.Select(r => r[(int)language]);

    internal static TranslationCatalog? LoadCatalog(Assets assets)
        => assets.Load(CatalogPath, static file => TranslationCatalog.Read(File.ReadAllText(file)));

    private static TranslationCatalog Load()
    {
        var assets = App.Current.Assets;
        if (!assets.Has(CatalogPath))
            App.Current.Log.Error("Bundled UI translation catalog missing.");
        return LoadCatalog(assets) ?? TranslationCatalog.Empty;
    }

    private static bool Store(string code)
    {
        var preferences = App.Current.Preferences;
        try
        {
            var before = preferences.GetText(PreferenceKey);
            preferences.SetText(PreferenceKey, code);
            try
            {
                preferences.Flush();
                return true;
            }
            catch
            {
                if (before == "")
                    preferences.Delete(PreferenceKey);
                else
                    preferences.SetText(PreferenceKey, before);
                throw;
            }
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"[GameLocalization] Language applies to this session only: {fault.GetType().Name}");
            return false;
        }
    }
}
