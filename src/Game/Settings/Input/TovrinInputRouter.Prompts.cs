/*
 * Turns an action's current button into the text or image the prompts and the settings list show.
 * Labels of rebindable actions start from PrimaryBinding of the living router, so they follow the
 * player's overrides, and are computed anew on each call. PromptGlyph is the base from which
 * PromptLabel and the combat and rescue labels take their text; BindingLabel goes its own way for
 * the settings. Gamepad signs come from the PadSigns table, and keyboard texts are made readable
 * for the language by RescueKeyboardPromptLabel.
 */
namespace Pellwicks.Tovrin.Settings;

// What the interface writes or draws for the button of an action.
public sealed partial class TovrinInputRouter
{
    private const string Unbound = "미지정";

    /// <summary>The name under which the platform knows the action.</summary>
    public static string SteamActionId(RebindableAction target) => target switch
    {
        RebindableAction.Attack => SteamInputActionIds.Attack,
        RebindableAction.Dash => SteamInputActionIds.Dash,
        RebindableAction.Skill => SteamInputActionIds.Skill,
        _ => SteamInputActionIds.Revive,
    };

    /// <summary>The button of an action as the settings list it.</summary>
    public static string BindingLabel(RebindableAction target, bool gamepad)
    {
        if (Current?.PrimaryBinding(target, gamepad) is not { } binding)
            return "UNBOUND";
        var label = BindingDisplayLabel(binding.CapitalText, binding.EffectivePath);
        // Only keyboard labels depend on the language: a key that shows ㅂ at "<Keyboard>/q" is
        // listed as Q unless the game is in Korean.
        return gamepad ? label : RescueKeyboardPromptLabel(label, binding.EffectivePath, GameLocalization.Current);
    }

    public static string BindingDisplayLabel(string? display, string? path)
    {
        // The path decides whether anything is bound, so a leftover display text cannot make an
        // empty binding look set.
        if (string.IsNullOrWhiteSpace(path))
            return Unbound;
        var label = (string.IsNullOrWhiteSpace(display) ? InputPath.DisplayName(path) : display).ToUpperInvariant();
        return string.IsNullOrWhiteSpace(label) ? Unbound : label;
    }

    public static InputPromptGlyph PromptGlyph(RebindableAction target, InputPromptScheme scheme)
    {
        var id = SteamActionId(target);
        var gamepad = scheme != InputPromptScheme.KeyboardMouse;
        // The id is filled in even without a router or a binding, and the question mark keeps the
        // prompt from being blank.
        if (Current?.PrimaryBinding(target, gamepad) is not { } binding)
            return new(id, "?", "");
        // Keyboard text leaves here unadapted; CombatInstructionPromptLabel adapts it to the
        // language afterwards.
        if (!gamepad)
            return new(id, binding.CapitalText, "");

        var image = "";
        if (PlatformServices.Current is IPlatformInputGlyphService glyphs)
            glyphs.TryGetDigitalActionGlyph(id, out image);
        // The text label is given along with the image, so a caller can fall back on it when the
        // image is empty.
        return new(id, GamepadFallbackLabel(binding.EffectivePath, scheme, binding.CapitalText), image ?? "");
    }

    public static string PromptLabel(RebindableAction target, InputPromptScheme scheme) => PromptGlyph(target, scheme).FallbackLabel;

    public static string CombatInstructionPromptLabel(RebindableAction target, InputPromptScheme scheme)
    {
        var label = PromptLabel(target, scheme);
        // The binding is looked up again because the glyph carries only the label, while the
        // adaptation needs the path. Without a binding the question mark stays.
        return scheme == InputPromptScheme.KeyboardMouse && Current?.PrimaryBinding(target, gamepad: false) is { } binding
            ? RescueKeyboardPromptLabel(label, binding.EffectivePath, GameLocalization.Current)
            : label;
    }

    public static string RescuePromptLabel(InputPromptScheme scheme) => CombatInstructionPromptLabel(RebindableAction.Revive, scheme);

    public static string RescueDirectionPromptLabel(InputPromptScheme scheme) => RescuePromptLabel(scheme);

    /// <summary>The button's label on a pad of the family.</summary>
    public static string GamepadFallbackLabel(string path, InputPromptScheme scheme, string display)
    {
        // Only the end of the path counts: "<Gamepad>/buttonSouth" gives × on PlayStation and A on
        // the others. A control outside the table, such as "<Gamepad>/start", shows its own
        // display text in capitals.
        foreach (var (end, playStation, steamDeck, xbox) in PadSigns)
            if (path.EndsWith(end, StringComparison.OrdinalIgnoreCase))
                return scheme switch
                {
                    InputPromptScheme.PlayStation => playStation,
                    InputPromptScheme.SteamDeck => steamDeck,
                    _ => xbox,
                };
        return display.ToUpperInvariant();
    }

    /// <summary>The labels of the keys that move the hero. In every language a letter each.</summary>
    public static (string Up, string Left, string Down, string Right) MoveKeyLabels
    {
        get
        {
            return (Key("Up"), Key("Left"), Key("Down"), Key("Right"));

            static string Key(string part)
            {
                // The first binding of a direction wins. BuildActions adds the letter keys before
                // the arrows, and English is passed so that the label does not follow the game's
                // language.
                if (Current is { } router)
                    foreach (var binding in router.move.Bindings)
                        if (binding.Part == part)
                            return RescueKeyboardPromptLabel(binding.CapitalText, binding.EffectivePath, GameLanguage.English);
                return "";
            }
        }
    }

    /// <summary>
    /// What stands on the key, if everybody can read it. Whoever does not play in Korean sees any other by its place on an English keyboard.
    /// </summary>
    public static string RescueKeyboardPromptLabel(string display, string? path, GameLanguage language)
    {
        const string keyboard = "<Keyboard>/";
        // One ASCII letter or digit is readable in every language and needs no change.
        if (display is [var label] && char.IsAsciiLetterOrDigit(label))
            return display;
        if (language != GameLanguage.Korean && display switch { "|" => "｜", "·" => "・", "!" => "！", _ => null } is { } wide)
            return wide; // the translation parts a text at a narrow one
        // The prefix has 11 characters, so only a path of 12, with a single letter or digit at its
        // end, passes: "<Keyboard>/q" becomes Q, while "<Keyboard>/space" with 16 keeps its
        // display text. A null path fails the length test first, which makes the later uses of
        // path valid.
        if (language == GameLanguage.Korean || path?.Length != keyboard.Length + 1
            || !path.StartsWith(keyboard, StringComparison.OrdinalIgnoreCase) || !char.IsAsciiLetterOrDigit(path[^1]))
            return display;
        return char.ToUpperInvariant(path[^1]).ToString();
    }

    /// <summary>
    /// Each end starts with a slash so that it matches a whole control name.
    /// </summary>
    private static readonly (string End, string PlayStation, string SteamDeck, string Xbox)[] PadSigns =
    [
        ("/buttonSouth", "×", "A", "A"),
        ("/buttonEast", "○", "B", "B"),
        ("/buttonWest", "□", "X", "X"),
        ("/buttonNorth", "△", "Y", "Y"),
        ("/leftShoulder", "L1", "L1", "LB"),
        ("/rightShoulder", "R1", "R1", "RB"),
        ("/leftTrigger", "L2", "L2", "LT"),
        ("/rightTrigger", "R2", "R2", "RT"),
    ];
}
