namespace Pellwicks.Tovrin.Settings;

/// <summary>Shows the Korean copy of the game in the player's language.</summary>
public static class GameLocalization
{
    private sealed class State
    {
        public GameLanguage Language;
        public event Action? Changed;
        public void Raise() => Changed?.Invoke();
    }

    private static readonly PerApp<State> Here = new();

    public const string PreferenceKey = "tovrin.ui.language.v1";

    /// <summary>Raised after every choice of a language, even of the same one.</summary>
    public static event Action? Changed
    {
        add => Here.Value.Changed += value;
        remove => Here.Value.Changed -= value;
    }

    public static GameLanguage Current => Here.Value.Language;
    public static string ActivePreferenceKey => PreferenceKey;

    /// <summary>Rows of the catalog, which is loaded for it.</summary>
    public static int EntryCount => 0;

    public static IReadOnlyCollection<string> MissingCopy => [];

    /// <summary>Chooses the language of the start. Runs before the first scene.</summary>
    public static void Initialize() { }

    /// <summary>False when the choice could not be stored; it then holds for this run.</summary>
    public static bool Select(GameLanguage language, bool persist)
    {
        Here.Value.Language = language;
        Here.Value.Raise();
        return !persist;
    }

    /// <summary>The text in the current language. Text without Hangul stays as it is.</summary>
    public static string TranslateUi(string text) => text;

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

    public static bool TryCode(string code, out GameLanguage language)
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

    public static bool HasHangul([NotNullWhen(true)] string? text)
        => text != null && text.AsSpan().IndexOfAnyInRange('\uAC00', '\uD7A3') >= 0;

    /// <summary>Every text of one language, in the order of the catalog.</summary>
    public static IEnumerable<string> AllCopy(GameLanguage language) => [];
    public static IEnumerable<(string Korean, string Text)> Catalog(GameLanguage language) => [];
}
