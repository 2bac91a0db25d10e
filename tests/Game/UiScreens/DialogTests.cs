/*
 * Drives the game's screens with keys, gamepad buttons and clicks, and checks which dialog
 * answers, where the selection goes and what the game behind does meanwhile. Each test works on
 * Screens that it makes itself and disposes of at the end. Several reach their starting state
 * through OpenDialog, which turns a word such as "menu" into the press, click or call that opens
 * it. Words are applied in order, so "run menu quit" begins a run, pauses it and then asks about
 * quitting. Results are read back mostly from Screens.Open, which names what is open, and
 * Screens.Selected.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class DialogTests
{
    /// <summary>Whatever lies on top takes the press, and nothing below hears of it.</summary>
    [Theory]
    //          opened by                             seen                    after Escape           after Start            after East
    [InlineData("",                                   "heroes",               "heroes + menu",       "heroes + menu",       "heroes")]
    [InlineData("languages",                          "heroes + languages",   "heroes",              "heroes + languages",  "heroes")]
    [InlineData("seed",                               "heroes",               "heroes",              "heroes + menu",       "heroes")]
    [InlineData("menu",                               "heroes + menu",        "heroes",              "heroes",              "heroes")]
    [InlineData("menu quit",                          "heroes + quit",        "heroes + menu",       "heroes + menu",       "heroes + menu")]
    [InlineData("menu languages",                     "heroes + languages + menu", "heroes + menu",  "heroes + languages + menu", "heroes + menu")]
    [InlineData("hub",                                "hub",                  "hub + menu",          "hub + menu",          "heroes")]
    [InlineData("showcase",                           "showcase",             "showcase + menu",     "showcase + menu",     "heroes")]
    [InlineData("hub menu settings",                  "settings",             "hub + menu",          "hub + menu",          "hub + menu")]
    [InlineData("settings",                           "settings",             "heroes",              "heroes",              "heroes")]
    [InlineData("settings languages",                 "settings + languages", "settings",            "settings + languages", "settings")]
    [InlineData("settings fonts",                     "settings + fonts",     "settings",            "settings",            "settings")]
    [InlineData("settings trial",                     "settings + trial",     "settings",            "settings",            "settings")]
    [InlineData("run menu settings trial",            "settings + trial",     "settings",            "settings",            "settings")]
    [InlineData("menu settings",                      "settings",             "heroes + menu",       "heroes + menu",       "heroes + menu")]
    [InlineData("settings rebind",                    "settings",             "settings",            "settings",            "settings")]
    [InlineData("run settings",                       "settings",             "",                    "",                    "")]
    [InlineData("run",                                "",                     "menu",                "menu",                "")]
    [InlineData("run menu",                           "menu",                 "",                    "",                    "")]
    [InlineData("run menu quit",                      "quit",                 "menu",                "menu",                "menu")]
    [InlineData("run menu settings",                  "settings",             "menu",                "menu",                "menu")]
    [InlineData("run menu settings languages",        "settings + languages", "settings",            "settings + languages", "settings")]
    [InlineData("run menu settings fonts",            "settings + fonts",     "settings",            "settings",            "settings")]
    public void TheTopmostDialogOwnsThePress(string opened, string seen, string afterEscape, string afterStart, string afterEast)
    {
        // Three separate runs, one for each After call, so that no press works on what an earlier
        // one left. With "menu quit" each run first sees "heroes + quit"; then Escape, Start or
        // East takes the question away and leaves "heroes + menu".
        Assert.Equal((seen, afterEscape), After(static screens => screens.Press(Key.Escape)));
        Assert.Equal((seen, afterStart), After(static screens => screens.Press(screens.Pad.Start)));
        Assert.Equal((seen, afterEast), After(static screens => screens.Press(screens.Pad.East)));

        (string, string) After(Action<Screens> press)
        {
            using var screens = new Screens();
            // The first row is an empty string, which RemoveEmptyEntries turns into no words at
            // all. Without it Split would give one empty word, and OpenDialog would still press
            // the shoulder button for that.
            foreach (var dialog in opened.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                OpenDialog(screens, dialog);
            // Read before the press, so that a failing row tells a wrong start from a wrong
            // reaction.
            var before = screens.Open;
            press(screens);
            return (before, screens.Open);
        }
    }

    /// <summary>A session goes on behind the menus, and a choice that opens there waits until the player sees it.</summary>
    [Theory]
    [InlineData("menu", "Quit Game")]
    [InlineData("menu quit", "Confirm Quit")]
    [InlineData("settings", "Haptics")]
    [InlineData("settings fonts", "Font Notices Down")]
    [InlineData("settings languages", "Language ja")]
    [InlineData("settings trial", "Keep Display")]
    public void AChoiceBehindAMenuTakesTheSelectionOnlyOnceThatCloses(string opened, string control)
    {
        using var screens = new Screens();
        screens.Choose("Host");
        screens.Run(seconds: 1f); // until a hero can be chosen
        screens.BeginRun();
        foreach (var dialog in opened.Split(' '))
            OpenDialog(screens, dialog);
        screens.Run(seconds: 0.5f);
        // Selected straight on the component, so the starting point is the row's own control and
        // not whatever the dialog selects by itself.
        screens.Find(control).Get<UiSelectable>()!.Select();
        screens.ClearRoom();
        Assert.Equal(control, screens.Selected);
        // The route is chosen on the game and not on the screen, since the dialog on top would
        // take the press. Half a second later the phase says that the blessing choice has begun,
        // while the selection has not moved.
        screens.Game.ChooseRoute(0);
        screens.Run(seconds: 0.5f);
        Assert.Equal((control, RunPhase.BlessingChoice), (screens.Selected, screens.Game.Phase));

        // Each East closes one layer: "settings fonts" goes to "settings" and then to nothing. The
        // loop has no other end, so it relies on East closing something each time. The blessing
        // choice does not count in Open, or the empty string would not come.
        while (screens.Open != "")
            screens.Press(screens.Pad.East);
        Assert.Equal("Blessing 1", screens.Selected);
        screens.Press(screens.Pad.South); // somebody still hammers on the button that closed the menu
        Assert.Equal(RunPhase.BlessingChoice, screens.Game.Phase);
    }

    [Fact]
    public void TheSettingsLeaveTheShowcaseBehindThemAlone()
    {
        using var screens = new Screens();
        OpenDialog(screens, "showcase");
        // Noted beforehand, because the Left press that turns down the volume must not also change
        // the cosmetic on show.
        var shown = screens.Ui.Showcase.ShowcaseCosmetic;
        OpenDialog(screens, "menu");
        OpenDialog(screens, "settings");
        // The settings open with the master volume selected, so one Left takes it from 1 to 0.95.
        screens.Press(screens.Pad.Dpad.Left);
        Assert.Equal((0.95f, shown), (CombatFeedback.MasterVolume, screens.Ui.Showcase.ShowcaseCosmetic));
        // H opens the hub elsewhere, but must do nothing here. The first East then closes the
        // settings and the second the menu, and the showcase remains. A hub opened by H would
        // upset that count.
        screens.Press(Key.H);
        screens.Press(screens.Pad.East);
        screens.Press(screens.Pad.East);
        Assert.Equal("showcase", screens.Open);
    }

    [Fact]
    public void TypingASeedOpensNothing()
    {
        using var screens = new Screens();
        screens.Click("Run Seed");
        // Key presses and typed text reach the input by separate calls, so both are sent. H and C
        // are the keys that open the hub and the showcase when no field is being edited.
        foreach (var key in (Key[])[Key.H, Key.C, Key.Digit7])
            screens.Press(key);
        screens.Input.Type("HC7");
        screens.Frame();
        Assert.Equal("heroes", screens.Open);
        Assert.False(screens.Ui.Showcase.CharacterShowcaseVisible);

        // While the field is edited, Escape ends the writing and goes no further: the menu stays
        // shut and the text stays in the field.
        screens.Press(Key.Escape);
        Assert.Null(screens.App.Ui.Edited);
        Assert.Equal("heroes", screens.Open);
        var typed = screens.Game.RunSeed;
        Assert.Equal("HC7", screens.Find("Run Seed").Get<UiTextField>()!.Text);

        // Choosing a hero must set the role and leave the seed as it was. The seed is compared
        // with the value read before, so the test need not know how text becomes a number.
        screens.Click("Zidu");
        Assert.Equal((typed, HeroRoleId.Zidu), (screens.Game.RunSeed, screens.Game.Player.Role.Id));
    }

    [Fact]
    public void AMenuStopsTheFightAndGivesItBack()
    {
        using var screens = new Screens();
        screens.BeginRun();
        screens.Click("Pause");
        Assert.True(screens.Game.IsPaused);
        Assert.Equal("Resume", screens.Selected);
        // An exact comparison works here, because a paused run adds nothing to its seconds.
        var time = screens.Game.RunSeconds;
        screens.Run(seconds: 0.5f);
        Assert.Equal(time, screens.Game.RunSeconds);

        // A goes on with the fight. The next A strikes, and does not press the button in the corner again.
        screens.Press(screens.Pad.South);
        screens.Press(screens.Pad.South);
        Assert.False(screens.Game.IsPaused);
        Assert.Null(screens.Selected);
    }

    [Fact]
    public void AClickOnAButtonIsNoBlow()
    {
        using var screens = new Screens();
        screens.BeginRun();
        // A press held on the Pause button must not strike. The second hold, in open space, brings
        // the count from 0 to 1: it shows that holding does strike there, and that the first hold
        // added nothing late.
        HoldMouseAt(screens.Rect("Pause").ScreenRect.Center);
        Assert.Equal(0, screens.Game.Player.AttacksUsed);
        HoldMouseAt(new(960f, 300f));
        Assert.Equal(1, screens.Game.Player.AttacksUsed);

        void HoldMouseAt(Vector2 place)
        {
            screens.Input.MoveMouse(place);
            screens.Input.Press(screens.Input.Mouse.LeftButton);
            screens.Run(seconds: 0.1f);
            screens.Input.MoveMouse(new(960f, 300f)); // let go elsewhere, so that nothing is clicked
            // The move gets a frame of its own before the release, or both would arrive together.
            // The last frame lets the release be seen before the next hold begins.
            screens.Frame();
            screens.Input.Release(screens.Input.Mouse.LeftButton);
            screens.Frame();
        }
    }

    [Fact]
    public void QuittingIsAskedForAndNeedsAFreshPress()
    {
        using var screens = new Screens();
        screens.Press(Key.Escape);
        screens.Click("Quit Game");
        // Cancel has the selection at first, so a repeated press on the button that asked takes
        // the question away instead of quitting.
        Assert.Equal("Cancel Quit", screens.Selected);
        Assert.Equal("저장하지 않은 진행은 사라질 수 있습니다.\nESC / B: 취소", screens.TextOf("Quit Detail"));

        screens.Click("Confirm Quit"); // too soon
        screens.Press(screens.Pad.South); // on "cancel"
        Assert.Equal("heroes + menu", screens.Open);
        Assert.Equal("Quit Game", screens.Selected);

        // Closing the question gave the selection back to the button that asked, so this press
        // asks again.
        screens.Press(screens.Pad.South);
        screens.Run(seconds: 0.4f);
        // The same click that was ignored right after the opening counts now that 0.4 seconds have
        // passed.
        screens.Click("Confirm Quit");
        Assert.Equal("종료 중…", screens.TextOf("Quit Detail"));
        screens.Press(Key.Escape); // nothing stops it any more
        screens.Run(seconds: 0.1f);
        Assert.True(screens.App.IsQuitting);
    }

    [Fact]
    public void ChoosingALanguageChangesEveryTextAtOnce()
    {
        using var screens = new Screens();
        screens.Click("UI Language");
        screens.Click("Language es");
        Assert.Equal("heroes", screens.Open);
        Assert.Equal("UI Language", screens.Selected);
        Assert.Equal(GameLanguage.Spanish, GameLocalization.Current);
        Assert.StartsWith("Language / 言語 / Idioma: Español (", screens.TextOf("UI Language"));

        // The first South opens the list, and the second must not choose from it. The selection
        // starts on the first language and not on the current one: Up wraps from there to Spanish
        // at the end, and Down wraps back to Korean.
        screens.Press(screens.Pad.South);
        screens.Press(screens.Pad.South); // some press everything twice
        screens.Press(Key.UpArrow); // from the first to the last, and back
        Assert.Equal("Language es", screens.Selected);
        // Spanish is current at this point and TextOf still gives the Korean prompt, so the
        // expected text has to be Korean.
        Assert.StartsWith("선택: 스페인어로 표시 ", screens.TextOf("Menu Selection Prompt"));
        screens.Press(Key.DownArrow);
        // The first Enter chooses Korean and closes the list. The selection goes back to the
        // button, as after the click above, so the second Enter would open the list again if it
        // counted.
        screens.Press(Key.Enter);
        screens.Press(Key.Enter);
        Assert.Equal("heroes", screens.Open);
        Assert.Equal("Language / 言語 / Idioma: 한국어", screens.TextOf("UI Language"));

        screens.BeginRun();
        Assert.False(screens.IsShown("UI Language"));
    }

    /// <summary>Whoever sees nothing after a change of the display cannot answer. It must go by itself, whatever is open.</summary>
    [Theory]
    [InlineData("settings languages")]
    [InlineData("settings fonts")]
    public void ATrialOfTheDisplayEndsUnderEveryDialog(string opened)
    {
        using var screens = new Screens();
        foreach (var dialog in opened.Split(' '))
            OpenDialog(screens, dialog);
        // Begun by a call and not by a button, so that it can start while another dialog lies over
        // the settings.
        OpenDialog(screens, "trial");
        Assert.False(screens.IsShown("UI Language")); // its list would take the answer's place
        // The trial must still be there after 14 seconds and gone 1.1 seconds later, so its end
        // lies between 14 and about 15.1. Nothing is pressed meanwhile; the passing of time alone
        // has to end it.
        screens.Run(seconds: 14f);
        Assert.Contains("trial", screens.Open);
        screens.Run(seconds: 1.1f);
        Assert.DoesNotContain("trial", screens.Open);
    }

    [Fact]
    public void FontNoticesScrollByPages()
    {
        using var screens = new Screens();
        screens.Ui.Settings.Toggle();
        screens.Ui.FontNotices.Open();
        var view = screens.Find("Viewport").Get<UiScrollView>()!;
        screens.Frame();
        Assert.Equal("Close Font Notices", screens.Selected);
        Assert.True(screens.Find("Close Font Notices").Get<UiOutline>() is { Enabled: true });
        Assert.Equal(1.25f, screens.Rect("Font Notices Panel").Scale.X);

        // Content three times as high as the view leaves two view heights to scroll. A page is
        // 0.425 of that way, or 0.85 of the view, so part of the old page stays in sight. From 1
        // at the top it goes to 0.575 and 0.15; the third step would reach -0.275 and stops at 0,
        // where the fourth stays.
        view.Content!.Height = view.Rect.Height * 3f;
        foreach (var expected in (float[])[0.575f, 0.15f, 0f, 0f])
        {
            screens.Click("Font Notices Down");
            Assert.Equal(expected, view.ScrollPosition, tolerance: 0.001f);
        }

        screens.Click("Font Notices Up");
        Assert.Equal(0.425f, view.ScrollPosition, tolerance: 0.001f);
        screens.Click("Viewport");
        screens.Press(Key.DownArrow);
        Assert.Equal("Close Font Notices", screens.Selected); // and none of the settings behind
        // Toggle closes the settings this time, and the notices lying over them must go too.
        screens.Ui.Settings.Toggle();
        Assert.False(screens.Ui.FontNotices.IsOpen);
    }

    /// <summary>
    /// Opens one dialog on top of what the earlier words left. Order matters: "quit" clicks a
    /// button of the menu and "rebind" one of the settings, so the menu or the settings must be
    /// open already. An unknown word matches no case and merely sends the shoulder press.
    /// </summary>
    private static void OpenDialog(Screens screens, string dialog)
    {
        switch (dialog)
        {
            case "run":
                screens.BeginRun();
                break;
            case "menu":
                screens.Press(Key.Escape);
                break;
            case "quit":
                screens.Click("Quit Game");
                break;
            case "seed":
                screens.Click("Run Seed");
                break;
            case "hub":
                screens.Press(Key.H);
                break;
            case "showcase":
                screens.Press(Key.C);
                break;
            case "languages":
                screens.Click("UI Language");
                break;
            // Called directly, so that the settings can open without a menu before them, as in
            // "run settings". Toggle would close them if they were open already, so the word
            // should stand once in a row.
            case "settings":
                screens.Ui.Settings.Toggle();
                screens.Frame();
                break;
            case "trial":
                DesktopGraphicsSettings.CycleDisplayMode();
                screens.Frame();
                break;
            // Leaves by return, because the rebinding takes the next press. The shoulder press
            // below would answer it in place of the press under test.
            case "rebind":
                screens.Click("Gamepad Binding Profile");
                screens.Click("Rebind Skill");
                return; // a press is awaited
            case "fonts":
                screens.Ui.FontNotices.Open();
                screens.Frame();
                break;
        }

        // The gamepad is what the player has in hand from now on.
        screens.Press(screens.Pad.LeftShoulder);
    }
}
