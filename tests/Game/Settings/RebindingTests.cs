/*
 * Checks how the player gives an action another key or button, how prompts name it, and how the
 * choices are stored and read back. TovrinInputRouter is added to the game as a component and then
 * used through static members. BeginRebind starts to listen, frames must run for it to see the
 * next press, and the result comes as a Korean message through the callback. Stored choices are
 * read when the router is added, so a test puts them into the preferences before that.
 */
using Pellwicks.Tovrin.Gallery;

namespace Pellwicks.Tovrin.Tests.Settings;

public class RebindingTests
{
    /// <summary>
    /// Ends each message about an attempt that changed nothing.
    /// </summary>
    private const string Restored = " · 기존 조작 복구";

    /// <summary>
    /// Empty as long as the attempt that is running has not ended.
    /// </summary>
    private string message = "";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NextButtonIsTakenRefusedOrCancels(bool mobile)
    {
        using var game = new TestApp(options: new() { IsMobile = mobile });
        var input = game.App.Input;
        game.Add<TovrinInputRouter>();
        var pad = input.ConnectGamepad("Pad");
        game.Frame();

        // The press that asks for the change is still down, and must not become the new button.
        input.Press(Key.Space);
        game.Frame();
        Begin(RebindableAction.Attack, gamepad: false);
        game.Run(0.3f);
        // The held Space was neither taken nor refused in 0.3 seconds, so the router still waits
        // for a new press.
        Assert.True(TovrinInputRouter.IsRebinding);
        input.Release(Key.Space);

        Assert.Equal("조작 키 저장 완료", Answer(input.Keyboard[Key.Q])); // taken by no action that can be rebound
        Assert.Equal("Q", TovrinInputRouter.BindingLabel(RebindableAction.Attack, gamepad: false));
        input.Tap(Key.Q);
        game.Frame();
        Assert.True(TovrinInputRouter.AttackPressed());

        Begin(RebindableAction.Attack, gamepad: false);
        Assert.Equal("대시에 사용 중 · 다른 버튼 선택" + Restored, Answer(input.Keyboard[Key.LeftShift]));
        Begin(RebindableAction.Attack, gamepad: false);
        // Movement cannot be rebound itself, yet its keys are refused like those of the other
        // actions.
        Assert.Equal("이동에 사용 중 · 다른 버튼 선택" + Restored, Answer(input.Keyboard[Key.W]));
        Begin(RebindableAction.Skill, gamepad: true);
        Assert.Equal("공격에 사용 중 · 다른 버튼 선택" + Restored, Answer(pad.South));
        Begin(RebindableAction.Attack, gamepad: false);
        // Escape is never taken as a new key; it ends the attempt.
        Assert.Equal("입력 변경 취소" + Restored, Answer(input.Keyboard[Key.Escape]));
        Begin(RebindableAction.Attack, gamepad: false);
        game.Run(9.9f);
        Assert.True(TovrinInputRouter.IsRebinding);
        // After 9.9 seconds the attempt is still open and after 10.1 it is over, without any
        // press.
        game.Run(0.2f);
        Assert.Equal("시간 초과" + Restored, message);
        Assert.Equal("Q", TovrinInputRouter.BindingLabel(RebindableAction.Attack, gamepad: false)); // the earlier choice holds

        // Presses the button and runs up to 12 frames until the callback has spoken. Combat must
        // still be held back in the frame that ends the attempt, or the press that chose a button
        // would also act in the game.
        string Answer(ButtonControl button)
        {
            input.Tap(button);
            for (var i = 0; i < 12 && message == ""; i++)
                game.Frame();
            Assert.True(TovrinInputRouter.RebindEndedThisFrame && PcGamepadSupport.IsCombatSuppressed);
            return message;
        }
    }

    /// <summary>
    /// The label printed on the key is used if players of that language can read it. Otherwise the
    /// name comes from the key's place in the path: É becomes 2, and ㅂ becomes Q except in Korean.
    /// The signs | and ! are shown in their wide forms, while / stays as it is.
    /// </summary>
    [Theory]
    [InlineData("A", "<Keyboard>/q", GameLanguage.English, "A")] // a French keyboard
    [InlineData("É", "<Keyboard>/2", GameLanguage.English, "2")]
    [InlineData("ㅂ", "<Keyboard>/q", GameLanguage.Spanish, "Q")]
    [InlineData("ㅂ", "<Keyboard>/q", GameLanguage.Korean, "ㅂ")]
    [InlineData("SPACE", "<Keyboard>/space", GameLanguage.English, "SPACE")]
    [InlineData("|", "<Keyboard>/backquote", GameLanguage.Spanish, "｜")]
    [InlineData("!", "<Keyboard>/slash", GameLanguage.Japanese, "！")]
    [InlineData("/", "<Keyboard>/slash", GameLanguage.English, "/")]
    public void KeysAreNamedAsTheyAreLabelledWhereEverybodyCanReadIt(string label, string path, GameLanguage language, string shown)
    {
        using var game = new TestApp();
        GameLocalization.Select(language, persist: false);
        Assert.Equal(shown, TovrinInputRouter.RescueKeyboardPromptLabel(label, path, language));
        Assert.True(TovrinUiFonts.Emphasis!.Has(shown[0]));
        var prompts = GameLocalization.TranslateUi($"공격 {shown}\n{shown} 길게 누르기 · 소생 5%");
        // Outside Korean no Hangul may be left, neither from the key's label nor from the words
        // around it, so a key's name must not keep its prompt from being translated.
        Assert.Equal(language == GameLanguage.Korean, GameLocalization.HasHangul(prompts));
    }

    [Fact]
    public void GamepadPromptsTakeThePlatformsPictureWhereItHasOne()
    {
        using var game = new TestApp();
        game.Add<TovrinInputRouter>();
        // This bridge has a picture for Dash alone, so Skill shows the case without one.
        PlatformServices.Install(new SteamPlatformService(new() { AppId = 1 }, new ScriptedSteamBridge { Glyphs = { ["Dash"] = "dash.png" } }));

        Assert.Equal(new("Dash", "○", "dash.png"), TovrinInputRouter.PromptGlyph(RebindableAction.Dash, InputPromptScheme.PlayStation));
        Assert.False(TovrinInputRouter.PromptGlyph(RebindableAction.Skill, InputPromptScheme.PlayStation).HasImage);
        Assert.False(TovrinInputRouter.PromptGlyph(RebindableAction.Dash, InputPromptScheme.KeyboardMouse).HasImage);
        // A picture is looked up by action id, so an id that is missing from the list of Steam
        // actions could never get one.
        Assert.All(Enum.GetValues<RebindableAction>(), static action
            => Assert.Contains(TovrinInputRouter.PromptGlyph(action, InputPromptScheme.PlayStation).ActionId, SteamInputActionIds.GameplayDigital));
    }

    [Fact]
    public void ChosenButtonsOutliveTheProgram()
    {
        string stored;
        // The block ends the first game before the second one starts, as both use the same static
        // router. Only the stored text is carried over.
        using (var game = new TestApp())
        {
            game.Add<TovrinInputRouter>();
            var pad = game.App.Input.ConnectGamepad("Pad");
            game.Frame();
            Begin(RebindableAction.Attack, gamepad: true);
            game.App.Input.Press(pad.RightTrigger, 0.6f);
            game.App.Input.Press(pad.RightShoulder); // pressed harder, so it is the one that was meant
            game.Run(0.3f);
            Begin(RebindableAction.Attack, gamepad: false);
            game.App.Input.Tap(Key.P);
            game.Run(0.3f);
            // Resets the keyboard alone. The attack must go back to SPACE there, while RB on the
            // pad stays stored.
            TovrinInputRouter.ResetBindings(gamepad: false);
            stored = game.App.Preferences.GetText("Tovrin.InputBindingOverrides.v1");
        }

        using var next = new TestApp();
        next.App.Preferences.SetText("Tovrin.InputBindingOverrides.v1", stored);
        next.Add<TovrinInputRouter>();
        Assert.False(TovrinInputRouter.BindingsRecoveredOnLoad);
        Assert.Equal("RB", TovrinInputRouter.PromptLabel(RebindableAction.Attack, InputPromptScheme.Xbox));
        Assert.Equal("SPACE", TovrinInputRouter.PromptLabel(RebindableAction.Attack, InputPromptScheme.KeyboardMouse));

        TovrinInputRouter.ResetBindings();
        Assert.Equal("A", TovrinInputRouter.PromptLabel(RebindableAction.Attack, InputPromptScheme.Xbox));
        // With both devices reset, the key is removed rather than kept with an empty list.
        Assert.False(next.App.Preferences.Has("Tovrin.InputBindingOverrides.v1"));
    }

    /// <summary>
    /// Each row has a stored text and the attack key that follows from it. Paths may differ in
    /// case, as in &lt;Keyboard&gt;/P, but action names may not, so "attack" refuses the text. So
    /// do an action given twice, a device or control that does not fit, and a property that is not
    /// expected.
    /// </summary>
    public static TheoryData<string, string?> StoredTexts => new()
    {
        { "", "SPACE" },
        { """{"bindings":[]}""", "SPACE" },
        { Entries(("Attack", "<Keyboard>/P")), "P" },
        { Entries(("Dash", "<XboxGamepad>/DPAD/Up")), "SPACE" },
        { Entries(("Skill", "<Keyboard>/w"), ("Attack", "<Keyboard>/p")), "P" }, // only the key that moves the hero is not taken
        { "{", null },
        { "[1]", null },
        { "{}", null },
        { new string(' ', 16385) + "{}", null },
        { Entries(("attack", "<Keyboard>/p")), null },
        { Entries(("Attack", "<Keyboard>/p"), ("Attack", "<Keyboard>/o")), null },
        { Entries(("Dash", "<Gamepad>/buttonSouth")), null }, // the button of another action
        { Entries(("Attack", "<Keyboard>/escape")), null },
        { Entries(("Attack", "<Keyboard>/esc")), null }, // the same key by another name
        { Entries(("Attack", "<Gamepad>/leftStick")), null },
        { Entries(("Attack", "<Mouse>/leftButton")), null },
        { Entries(("Attack", "<Keyboard>/")), null },
        { Entries(("Attack", "<Keyboard>/p")).Replace("\"path\"", "\"processors\":\"invert\",\"path\"", StringComparison.Ordinal), null },
    };

    /// <param name="attackKey">The key of the attack afterwards, or null when the text must be refused whole.</param>
    [Theory]
    [MemberData(nameof(StoredTexts))]
    public void StoredButtonsAreTakenWholeOrNotAtAll(string stored, string? attackKey)
    {
        using var game = new TestApp();
        game.App.Preferences.SetText("Tovrin.InputBindingOverrides.v1", stored);
        game.Add<TovrinInputRouter>();

        // Refusal shows in three ways: the flag is set, one warning is written, and the attack is
        // back on SPACE, even where another entry of the same text was sound.
        Assert.Equal(attackKey == null, TovrinInputRouter.BindingsRecoveredOnLoad);
        Assert.Equal(attackKey == null ? 1 : 0, game.Lines.Count(l => l.Level == LogLevel.Warning));
        Assert.Equal(attackKey ?? "SPACE", TovrinInputRouter.PromptLabel(RebindableAction.Attack, InputPromptScheme.KeyboardMouse));
        // Reading never rewrites the preference, so a refused text stays stored as it was.
        Assert.Equal(stored, game.App.Preferences.GetText("Tovrin.InputBindingOverrides.v1"));
    }

    /// <summary>
    /// Builds the stored form from short names. With two dollar signs single braces are plain JSON
    /// and double ones hold values; the "Gameplay/" prefix is added here.
    /// </summary>
    private static string Entries(params (string Action, string Path)[] entries)
        => $$"""{"bindings":[{{string.Join(",", entries.Select(e => $$"""{"action":"Gameplay/{{e.Action}}","path":"{{e.Path}}"}"""))}}]}""";

    /// <summary>
    /// The message is cleared first, because Answer takes any text in it as the end of this
    /// attempt.
    /// </summary>
    private void Begin(RebindableAction target, bool gamepad)
    {
        message = "";
        TovrinInputRouter.BeginRebind(target, gamepad, m => message = m);
    }
}
