/*
 * Runs the language picker: a caption button at the top right that opens a list of four choices.
 * BuildLanguagePicker comes first and needs SafeRoot; after that UpdateLanguagePicker decides
 * whether the picker is offered, and closes the list when it is not. A click on a choice passes
 * through ChooseLanguage, which selects the language, rewrites the caption and closes the list.
 * MaintainGamepadFocus leaves the selection alone while LanguageOptionsVisible is set.
 */
namespace Pellwicks.Tovrin.UiScreens;

// Every language is written in its own words, so that a player who cannot read the present one finds theirs.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// The index is cast to GameLanguage, so the length must match its values from 0; the
    /// navigation ring also counts on 4.
    /// </summary>
    private readonly UiButton[] languageChoices = new UiButton[4];
    private UiButton languageButton = null!;
    private UiLabel languageCaption = null!;
    private UiRect languageOptions = null!;
    private bool languageSaveFailed;
    /// <summary>
    /// The language the caption was last written for, null before the first time; comparing it with
    /// the current one reveals a change made elsewhere.
    /// </summary>
    private GameLanguage? captionLanguage;

    internal bool LanguageOptionsVisible { get; private set; }

    public static string LanguageChoiceSelectionPrompt(GameLanguage language, InputPromptScheme scheme, bool mobile)
        => FormatSelectionPrompt(LanguageChoiceSelectionLabel(language), textEntry: false, scheme, mobile);

    private void BuildLanguagePicker()
    {
        languageButton = CreateButton("UI Language", SafeRoot, new(0.12f, 0.22f, 0.36f, 0.98f), out languageCaption);
        (languageCaption.FontSize, languageCaption.MinFontSize, languageCaption.MaxFontSize, languageCaption.HasBestFit) = (17, 12, 17, true);
        ((LocalizedUiText)languageCaption).AlwaysUseCjkFont = true;
        languageButton.Clicked += ToggleLanguageOptions;

        languageOptions = CreatePanel("Language Choices", SafeRoot, new(0.02f, 0.045f, 0.1f));
        for (var i = 0; i < languageChoices.Length; i++)
        {
            var language = (GameLanguage)i;
            var choice = languageChoices[i] = CreateButton($"Language {GameLocalization.Code(language)}", languageOptions,
                new(0.14f, 0.26f, 0.4f), out var label);
            // Rows of 42 come every 48. The last starts at 152 and ends at 194, which leaves 8
            // below it in the list's height of 202.
            choice.Rect.Place(TopCenter, new(0f, -8f - 48f * i), new(420f, 42f));
            (label.Text, label.FontSize, label.Font) = (GameLocalization.NativeName(language), 19, TovrinUiFonts.Japanese);
            ((LocalizedUiText)label).AlwaysUseCjkFont = true;
            choice.Clicked += () => ChooseLanguage(language);
        }

        // A second loop, because the neighbours must exist first. Up and down form a ring: from
        // choice 0, up leads to (0 + 3) % 4 = 3 and down to 1. Left and right stay put.
        for (var i = 0; i < languageChoices.Length; i++)
        {
            var choice = languageChoices[i];
            SetExplicitNavigation(choice, languageChoices[(i + 3) % 4], languageChoices[(i + 1) % 4], choice, choice);
        }

        languageOptions.Owner.ActiveSelf = false;
        LayoutLanguagePicker();
        RefreshLanguageCaption();
    }

    private void LayoutLanguagePicker()
    {
        // BuildLayer already gets here through ApplySafeArea, when the button may not be built
        // yet.
        if (!languageButton.Exists())
            return;
        // The height of 250 is the button's 42, a gap of 6 and the list's 202. With a safe area of
        // 1000 by 600 the room is 500 by 300, so the scale can reach at most 500 / 440, about
        // 1.14.
        var scale = ReadableScale(new(440f, 250f), smallestFont: 17f, SafeRoot.Size * 0.5f);
        languageButton.Rect.Place(TopRight, new(-22f, -14f), new(440f, 42f));
        // The offset grows with the scale, or the enlarged button would reach into the list: at
        // 1.5 it is 63 high and the list starts 72 below its top.
        languageOptions.Place(TopRight, new(-22f, -14f - 48f * scale), new(440f, 202f));
        languageButton.Rect.Scale = languageOptions.Scale = new(scale);
    }

    private void ToggleLanguageOptions()
    {
        LanguageOptionsVisible = !LanguageOptionsVisible;
        languageOptions.Owner.ActiveSelf = LanguageOptionsVisible;
        // The press that opens or closes the list must not count as a combat action in the same
        // frame.
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (LanguageOptionsVisible)
            languageChoices[0].Select();
    }

    private void ChooseLanguage(GameLanguage language)
    {
        // A false result is kept so that the caption can say the choice holds for this run only.
        languageSaveFailed = !GameLocalization.Select(language, persist: true);
        RefreshLanguageCaption();
        CloseLanguageOptions();
    }

    private void CloseLanguageOptions()
    {
        LanguageOptionsVisible = false;
        languageOptions.Owner.ActiveSelf = false;
        languageButton.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    private void RefreshLanguageCaption()
    {
        captionLanguage = GameLocalization.Current;
        // A failed save takes precedence over the preview note; Korean otherwise gets no note.
        var note = languageSaveFailed ? "이번 실행만 적용" : captionLanguage == GameLanguage.Korean ? null : "미리보기";
        languageCaption.Text = "Language / 言語 / Idioma: " + GameLocalization.NativeName(GameLocalization.Current)
            + (note == null ? "" : $" ({GameLocalization.TranslateUi(note)})");
        languageCaption.Font = TovrinUiFonts.Japanese;
    }

    private void UpdateLanguagePicker()
    {
        if (captionLanguage != GameLocalization.Current)
            RefreshLanguageCaption();

        // Not during the trial of a display mode: the list would keep the player from answering in time.
        var isOffered = (Game.ChoosingHero || SettingsVisible || TesterConsentVisible)
            && !quitRequested && !DesktopGraphicsSettings.DisplayConfirmationPending;
        languageButton.Owner.ActiveSelf = isOffered;
        // Withdrawing the offer also clears the flag, so the list does not reopen by itself when
        // the picker is offered again.
        LanguageOptionsVisible &= isOffered;
        languageOptions.Owner.ActiveSelf = LanguageOptionsVisible;
        if (!isOffered)
            return;

        if (LanguageOptionsVisible
            && (App.Input.Keyboard[Key.Escape].WasPressed || PcGamepadSupport.ActiveGamepad is { East.WasPressed: true }))
            CloseLanguageOptions();
        // The list moves after the button, so it ends up as the very last while open.
        languageButton.Owner.MoveToLast();
        if (LanguageOptionsVisible)
            languageOptions.Owner.MoveToLast();
    }
}
