/*
 * Looks for text that does not fit and panels that change size or place when they should not.
 * Screens are made at a given size, brought into a state by presses and clicks, and then measured.
 * The tests of text gather their findings in a list called flaws and assert once at the end, so
 * one failing run names each misfit it met. Language and UI size are set through static settings
 * after the screens are made, so the measuring has to come after that.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class LayoutTests
{
    /// <summary>
    /// Four window sizes are crossed with each language at the default UI size. Six more rows
    /// follow: Spanish at the extra large size in five windows, and English in the narrow one. The
    /// narrow window is not crossed with the other languages.
    /// </summary>
    public static TheoryData<int, int, GameLanguage, int> SizesAndLanguages
    {
        get
        {
            var data = new TheoryData<int, int, GameLanguage, int>();
            foreach (var (width, height) in ((int, int)[])[(1024, 600), (1280, 720), (1920, 1080), (2400, 1080)])
                foreach (var language in Enum.GetValues<GameLanguage>())
                    data.Add(width, height, language, UiScaleSettings.Default);
            foreach (var (width, height) in ((int, int)[])[(960, 1080), (1024, 600), (1280, 720), (1920, 1080), (2400, 1080)])
                data.Add(width, height, GameLanguage.Spanish, UiScaleSettings.ExtraLarge); // the longest words, and the least room
            data.Add(960, 1080, GameLanguage.English, UiScaleSettings.Default); // beside another window
            return data;
        }
    }

    [Theory]
    [InlineData(960, 540)]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    public void TheMenuGrowsWithTheUiSizeAndTheHeroChoiceKeepsItsRoom(int width, int height)
    {
        using var screens = new Screens(width, height);
        GameLocalization.Select(GameLanguage.Spanish, persist: false);
        screens.Press(Key.Escape);
        // Both heights are read once, before the first click, so each growth is measured from the
        // start and not from the step before: the second click must give 1.2 times the first
        // height, not 1.2 times 1.1.
        var (menu, heroes) = (HeightOf("Paused"), HeightOf("Hero Selection"));
        foreach (var growth in (float[])[1.1f, 1.2f])
        {
            screens.Click("UI Size");
            Assert.Equal(growth, HeightOf("Paused") / menu, tolerance: 0.01f);
            // The hero choice need not grow with the menu. It may lose up to a tenth of its height
            // and may not outgrow the UI size.
            Assert.InRange(HeightOf("Hero Selection") / heroes, 0.9f, growth + 0.01f);
        }

        float HeightOf(string panel) => screens.Rect(panel).ScreenRect.Height;
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.H)]
    [InlineData(Key.C)]
    public void TheHeroChoiceIsBackInItsPlaceInTheFrameThatClosesAnother(Key key)
    {
        using var screens = new Screens(1280, 720);
        var before = screens.Rect("Hero Selection").ScreenRect;
        screens.Press(key);
        screens.Run(seconds: 0.1f);
        // Pressed on the input itself and followed by a single Frame, so that the place is
        // compared in the very frame that closes the dialog. A panel that needed one more frame to
        // settle would fail here.
        screens.Input.Press(screens.Pad.East);
        screens.Frame();
        Assert.Equal(("heroes", before), (screens.Open, screens.Rect("Hero Selection").ScreenRect));
    }

    [Fact]
    public void TheLongestPathAndEveryBlessingFitTheirPlacesInEveryLanguage()
    {
        using var screens = new Screens();
        var flaws = new List<string>();
        var (vault, clash) = (ExpeditionRoomCatalog.KoreanName(ExpeditionRoomType.Treasure), ExpeditionRoomCatalog.KoreanName(default));
        screens.BeginRun();
        screens.ClearRoom();
        // The history is filled with a made-up path of four rooms and a line about the last
        // reward, since a run that has cleared one room has no such path yet.
        Write(screens.Find("Route History"), $"{clash} › {vault} › {vault} › {vault}\n{vault} 완료 · 파편 +28");
        screens.Click("Route 1");
        screens.Run(seconds: 0.5f);
        var card = screens.Find("Blessing 1");
        foreach (var blessing in BlessingCatalog.All)
        {
            // A limit of 3 keeps later line breaks inside the last part: "a\nb\nc\nd" gives "a",
            // "b" and "c\nd". The first line is dropped, the second goes to the head and the rest
            // to the text.
            var lines = blessing.Label(ownedStacks: 0).Split('\n', 3);
            Write(card.Find("Head")!, lines[1]);
            Write(card.Find("Text")!, lines[2].Trim());
        }

        Assert.True(flaws.Count == 0, string.Join("\n", flaws));

        // Puts the text into a label of the open screen and measures it in each language. No frame
        // runs between writing and measuring, so it is this text that is measured. The last
        // language of the enum stays selected afterwards.
        void Write(SceneObject place, string text)
        {
            var label = place.Get<UiLabel>()!;
            label.Text = text;
            foreach (var language in Enum.GetValues<GameLanguage>())
            {
                GameLocalization.Select(language, persist: false);
                if (label.PreferredHeight > label.Rect.Height)
                    flaws.Add($"{place.Name}: \"{label.ShownText}\" is too tall");
            }
        }
    }

    [Theory]
    [MemberData(nameof(SizesAndLanguages))]
    public void EveryTextCanBeReadInItsPlace(int width, int height, GameLanguage language, int uiSize)
    {
        // One long session, in which each moment starts from what the steps before it left open. A
        // step added or removed has to leave the same dialog open for the next click.
        using var screens = new Screens(width, height);
        GameLocalization.Select(language, persist: false);
        UiScaleSettings.Set(uiSize);
        var flaws = new List<string>();
        Look("heroes");
        screens.Click("UI Language");
        Look("languages");
        screens.Press(Key.Escape);
        screens.Click("Expedition Hub");
        foreach (var role in HeroRoleCatalog.All)
        {
            screens.Click(role.DisplayName + " Hub");
            screens.Click("Origin");
            Look("hub");
        }

        screens.Press(Key.H);
        LookAtShowcase();
        screens.Press(Key.Escape);
        Look("menu");
        LookAtSettings();
        // LookAtSettings ends in the menu, where this button is. Afterwards one Escape closes the
        // question and the next the menu, so that a hero can be clicked.
        screens.Click("Quit Game");
        Assert.Equal("heroes + quit", screens.Open);
        Look("quit");
        screens.Press(Key.Escape);
        screens.Press(Key.Escape);
        screens.Click("Ridu");
        screens.Run(seconds: 1f);
        Look("introduction");
        screens.Run(seconds: 2f);
        Look("fight");
        // The pad is used first, so that its loss is noticed as the loss of the device in hand.
        screens.Press(screens.Pad.LeftShoulder);
        screens.Input.Unplug(screens.Pad);
        Look("controller lost");
        screens.Press(Key.Q);
        Look("keyboard in use");
        screens.Press(Key.Escape);
        Look("keyboard in the fight");
        screens.Input.PlugIn(screens.Pad);
        Look("controller back");
        screens.Run(seconds: 3f);
        screens.ClearRoom();
        Look("routes");
        screens.Click("Route 1");
        screens.Run(seconds: 0.5f);
        Look("blessings");
        screens.Click("Blessing 1");
        Look("gate");
        // The gate passes by itself, so this makes sure that it really was on the screen when it
        // was looked at.
        Assert.True(screens.IsShown("Room Transition"));
        screens.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        screens.Run(seconds: 2f);
        Look("result");
        Assert.True(flaws.Count == 0, string.Join("\n", flaws));

        void LookAtShowcase()
        {
            screens.Click("Character Showcase");
            foreach (var role in HeroRoleCatalog.All)
            {
                screens.Click(role.DisplayName + " Showcase");
                Look("showcase");
            }

            foreach (var scheme in Enum.GetValues<InputPromptScheme>())
            {
                // The hint is written for each kind of controller without plugging one in.
                // FindFlaws is called directly, because Look would first run a frame.
                screens.Find("Rotation Hint").Get<UiLabel>()!.Text = ShowcaseGamepad.ShowcaseControlHint(scheme);
                flaws.AddRange(screens.FindFlaws().Select(flaw => $"{scheme}: {flaw}"));
            }

            screens.Click("Party Lineup Toggle");
            Look("party");
            if (!screens.Ui.Showcase.ShowcaseCosmeticLayoutReady || !screens.Ui.Showcase.ShowcaseLineupSelectionLayoutReady)
                flaws.Add("showcase: its buttons stand too close");
            // With commitExpedition false the confirmation can be seen without a run beginning.
            // The steps after this one still need the hero choice.
            screens.Ui.ShowcaseLaunch.BeginShowcaseExpeditionConfirmation(commitExpedition: false);
            Look("launch");
            screens.Run(seconds: 1.3f);
            screens.Press(Key.C);
        }

        void LookAtSettings()
        {
            screens.Click("Pause Settings");
            screens.Press(screens.Pad.LeftShoulder);
            Look("settings");
            screens.Click("Gamepad Binding Profile");
            for (var i = 0; i < 2; i++) // every choice that these buttons have
            {
                screens.Click("Motion Feedback");
                screens.Click("Color Vision");
                screens.Click("Haptics");
                screens.Click("화질 Button");
                Look($"settings {i}");
            }

            // The rebinding waits for a press, and South is one that it refuses, so both the
            // question and the refusal are looked at.
            screens.Click("Rebind Revive");
            Look("rebinding");
            screens.Press(screens.Pad.South);
            Look("refused");
            screens.Input.Unplug(screens.Pad);
            Look("controller lost in the settings");
            screens.Input.PlugIn(screens.Pad);
            Look("controller back in the settings");
            if (screens.Rect("Controller Connection Notice").ScreenRect.Overlaps(screens.Rect("UI Language").ScreenRect))
                flaws.Add("settings: the language button covers the notice");
            screens.Run(seconds: 0.3f); // until the controller has told that nothing is held
            screens.Click("화면 모드 Button");
            Look("trial");
            // The first Escape ends the trial and keeps the settings open; the second closes them
            // and leaves the menu.
            screens.Press(Key.Escape);
            screens.Press(Key.Escape);
        }

        // Runs a frame, so that the last press has reached the layout, and puts the moment before
        // each finding. It does not assert, so the walk goes on after a flaw.
        void Look(string moment)
        {
            screens.Frame();
            flaws.AddRange(screens.FindFlaws().Select(flaw => $"{moment}: {flaw}"));
        }
    }
}
