namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Every language is written in its own words, so that a player who cannot read the present one finds theirs.</summary>
public sealed class LanguagePicker : ScreenPanel
{
    private const float ButtonWidth = 440f;
    private const float ButtonHeight = 42f;

    private static readonly string[] ChoiceTitles = ["한국어로 표시", "영어로 표시", "일본어로 표시", "스페인어로 표시"];

    private readonly UiButton[] languageChoices = new UiButton[4];
    private readonly UiLabel languageCaption;
    private bool languageSaveFailed;
    private GameLanguage? captionLanguage;

    public LanguagePicker(TovrinRuntimeUi ui) : base(ui)
    {
        Button = CreateButton("UI Language", SafeRoot, new(0.12f, 0.22f, 0.36f, 0.98f), out languageCaption, "표시 언어");
        (languageCaption.FontSize, languageCaption.MinFontSize, languageCaption.MaxFontSize, languageCaption.HasBestFit) = (17, 12, 17, true);
        ((LocalizedUiText)languageCaption).AlwaysUseCjkFont = true;
        Button.Clicked += ToggleLanguageOptions;
        Button.TakesDoubleClicks = false; // or a double click would close the list, and a key pressed twice in it open it again

        Root = CreatePanel("Language Choices", SafeRoot, new(0.02f, 0.045f, 0.1f));
        for (var i = 0; i < languageChoices.Length; i++)
        {
            var language = (GameLanguage)i;
            var choice = languageChoices[i] = CreateButton($"Language {GameLocalization.Code(language)}", Root,
                new(0.14f, 0.26f, 0.4f), out var label, ChoiceTitles[i]);
            choice.Rect.Place(TopCenter, new(0f, -8f - 48f * i), new(420f, 42f));
            (label.Text, label.FontSize, label.Font) = (GameLocalization.NativeName(language), 19, TovrinUiFonts.Japanese);
            ((LocalizedUiText)label).AlwaysUseCjkFont = true;
            choice.Clicked += () => ChooseLanguage(language);
            choice.TakesDoubleClicks = false; // or a key pressed twice on the button would choose the first
        }

        for (var i = 0; i < languageChoices.Length; i++)
        {
            var choice = languageChoices[i];
            SetExplicitNavigation(choice, languageChoices[(i + 3) % 4], languageChoices[(i + 1) % 4], choice, choice);
        }

        Root.Owner.ActiveSelf = false;
        RefreshLanguageCaption();
    }

    public UiButton Button { get; }
    public bool IsOpen { get; private set; }
    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => Button;

    /// <summary>What the picker takes of the upper right corner.</summary>
    public Vector2 Size => new Vector2(ButtonWidth, ButtonHeight) * Scale;

    /// <summary>Grows only with the whole layer: in a small window the session strip beside it needs the room.</summary>
    private float Scale => FittingScale(new(ButtonWidth, 250f), smallestFont: 17f * UiScaleSettings.CurrentCanvasFactor, SafeRoot.Size * 0.5f);

    public override bool Accepts(UiSelectable? selected) => selected == Button || base.Accepts(selected);

    public override void Layout()
    {
        var scale = Scale;
        Button.Rect.Place(TopRight, new(-22f, -14f), new(ButtonWidth, ButtonHeight));
        Root.Place(TopRight, new(-22f, -14f - 48f * scale), new(ButtonWidth, 202f));
        Button.Rect.Scale = Root.Scale = new(scale);
    }

    public override void LateRefresh()
    {
        if (captionLanguage != GameLocalization.Current)
            RefreshLanguageCaption();

        // Not during the trial of a display mode: the list would keep the player from answering in time.
        var isOffered = (Game.ChoosingHero || Ui.Settings.IsOpen || Ui.Consent.IsOpen)
            && !Ui.Quit.IsQuitting && !DesktopGraphicsSettings.DisplayConfirmationPending;
        Button.Owner.ActiveSelf = isOffered;
        IsOpen &= isOffered;
        Root.Owner.ActiveSelf = IsOpen;
    }

    public override bool TakeInput(Gamepad? pad)
    {
        IsOpen &= Accepts(App.Ui.Selected); // a click anywhere else closes the list
        if (!IsOpen)
            return false;
        if (App.Input.Keyboard[Key.Escape].WasPressed || pad is { East.WasPressed: true })
            CloseLanguageOptions();
        return true;
    }

    private void ToggleLanguageOptions()
    {
        IsOpen = !IsOpen;
        Root.Owner.ActiveSelf = IsOpen;
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (IsOpen)
            languageChoices[0].Select();
    }

    private void ChooseLanguage(GameLanguage language)
    {
        languageSaveFailed = !GameLocalization.Select(language, persist: true);
        RefreshLanguageCaption();
        CloseLanguageOptions();
    }

    private void CloseLanguageOptions()
    {
        IsOpen = false;
        Root.Owner.ActiveSelf = false;
        Button.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    private void RefreshLanguageCaption()
    {
        captionLanguage = GameLocalization.Current;
        var note = languageSaveFailed ? "이번 실행만 적용" : captionLanguage == GameLanguage.Korean ? null : "미리보기";
        languageCaption.Text = "Language / 言語 / Idioma: " + GameLocalization.NativeName(GameLocalization.Current)
            + (note == null ? "" : $" ({GameLocalization.TranslateUi(note)})");
        languageCaption.Font = TovrinUiFonts.Japanese;
    }
}
