/*
 * Leads whole runs through their menus by mouse, keyboard and gamepad: choice of hero, route,
 * blessing, result and restart. Much of it is about timing, because a choice can open in the
 * middle of a fight and must not take a blow for an answer, yet has to answer soon to a press that
 * is meant. The tests therefore measure by UnscaledTime or run fixed fractions of a second before
 * they press. The rest checks what the result shows and how its panels come in.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiRun;

public sealed class RunScreenTests
{
    [Fact]
    public void ClicksLeadFromRoomToRoomAndFromTheResultToANewRun()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ClearRoom();
        // A choice that has just opened ignores presses, so the test waits before it clicks, here
        // and after the route.
        run.Run(0.4f);
        Assert.Equal("Route 1", run.App.Ui.Selected?.Name);
        // Read before the click, since the click leads on to the next room. The blessing below is
        // read early for the same reason.
        var chosen = run.Game.RouteOptions[1].Type;

        run.Click("Route 2");
        Assert.Equal(chosen, run.Game.CurrentRoom.Type);
        Assert.Equal("Blessing 1", run.App.Ui.Selected?.Name);
        run.Run(0.4f);
        run.Click("Switch Nox");
        Assert.Equal(HeroRoleId.Nox, run.Hero.Role.Id);

        var third = run.Game.BlessingOffers[2].Id;
        run.Click("Blessing 3");
        Assert.Equal(third, Assert.Single(run.Hero.BlessingStacks).Key);
        Assert.True(run.Shows("Room Transition"));
        Assert.False(run.Shows("Combat Status"));

        // The defeat must fall into a running fight, so the transition to the next room has to end
        // first.
        run.Until(() => run.Game.Enemies.Count > 0);
        run.Game.PlayerDefeated();
        run.Run(2f);
        // Searches only below the result, so that a title of another panel cannot be taken for it.
        Assert.Equal("원정 실패", run.Panel("Run Result").Owner.Find("Title")!.Get<UiLabel>()!.Text);
        run.Click("Restart");
        Assert.True(run.Game.ChoosingHero);
        Assert.False(run.Shows("Run Result"));
    }

    /// <summary>
    /// Each rhythm has a pause shorter than the 0.36 seconds waited below, so a second of striking
    /// must choose nothing.
    /// </summary>
    [Theory]
    [InlineData(0.08f, false)]
    [InlineData(0.3f, false)]
    [InlineData(0.15f, true)]
    public void WhoeverGoesOnStrikingReadsTheNextPathFirst(float seconds, bool withMouse)
    {
        using var run = new TestRun().Begin();
        var button = withMouse ? run.App.Input.Mouse.LeftButton : run.App.Input.ConnectGamepad("Pad").South;
        run.ClearRoom();
        run.Frame();
        // Only the mouse needs to point at a route; the gamepad acts on whatever is selected.
        run.PointAt(run.Panel("Route 2"), Vector2.Zero);
        for (var end = run.App.Clock.UnscaledTime + 1f; run.App.Clock.UnscaledTime < end;)
            Strike();
        Assert.True(run.Game.ChoosingRoute);
        // Strike already ends with its own pause, so the quiet time before the next strike is 0.36
        // seconds plus that.
        run.Run(0.36f);
        Strike();
        Assert.False(run.Game.ChoosingRoute);

        // The strike above opened the blessings. Here the striking never pauses, and still one
        // strike must get through within 1.8 seconds, so the waiting has an upper limit.
        Assert.InRange(run.Until(() => // and whoever means it is not kept waiting for ever
        {
            Strike();
            return !run.Hero.ShowUpgradeChoices;
        }), 0f, 1.8f);

        void Strike()
        {
            run.App.Input.Tap(button);
            run.Run(seconds);
        }
    }

    [Fact]
    public void TheVictoryLeadsIntoTheResultWithoutAnotherLookAtTheFightsPanels()
    {
        using var run = new TestRun().Begin();
        // Each round clears a room and enters the next, and the loop stops on entering the last
        // one, whose fight is still to come.
        while (run.Game.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            run.ClearRoom();
            run.EnterRoom(run.Game.RouteOptions[0].Type);
        }

        run.Until(() => run.Shows("Combat Status"));
        run.BeatEnemies();
        run.Frame();
        // The condition also serves as a watch: its asserts run at every check until the result
        // shows. A fight panel that flashes up in between fails the test, and so does a backdrop
        // that comes earlier or later than the result.
        run.Until(() =>
        {
            Assert.False(run.Shows("Combat Status"));
            Assert.Equal(run.Shows("Run Result"), run.Shows("Result World Backdrop"));
            return run.Shows("Run Result");
        });
    }

    [Fact]
    public void TheSelectionFrameAndItsLineFadeInWithTheResult()
    {
        using var run = new TestRun().Begin();
        run.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        // Stops as soon as the frame shows, which is the only moment to catch the low opacity at
        // the start of the fade.
        run.Until(() => run.Shows("Menu Selection Frame"));
        UiGroup[] marks = [run.Panel("Menu Selection Frame").Get<UiGroup>()!, run.Panel("Menu Selection Prompt").Get<UiGroup>()!];
        Assert.All(marks, static mark => Assert.InRange(mark.Opacity, 0f, 0.2f));
        run.Run(0.5f);
        Assert.All(marks, static mark => Assert.Equal(1f, mark.Opacity));
    }

    [Fact]
    public void AChoiceThatOpensEarlyHasTheLowerEdgeForItsPrompt()
    {
        using var run = new TestRun().Begin();
        run.ClearRoom();
        // The second run is built on the first, so it finds the checkpoint that the cleared room
        // left. Continuing leads straight back to the choice of a route.
        using var continued = new TestRun(after: run);
        Assert.True(continued.Game.ContinueCheckpoint());
        continued.Until(() => continued.Shows("Menu Selection Prompt") && continued.Game.ChoosingRoute);
        continued.Run(0.5f);
        Assert.False(continued.Shows("Input Guide"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AGamepadOrAKeyboardAloneLeadsThroughARun(bool hasPad)
    {
        // No Begin here, because choosing the hero is part of what the device has to manage.
        using var run = new TestRun();
        var (input, keys) = (run.App.Input, run.App.Input.Keyboard);
        // The pad is connected in both cases, so the keyboard must also work while an unused pad
        // is present.
        var pad = input.ConnectGamepad("Pad");
        var (left, right, up, down, submit) = hasPad
            ? (pad.Dpad.Left, pad.Dpad.Right, pad.Dpad.Up, pad.Dpad.Down, pad.South)
            : (keys[Key.LeftArrow], keys[Key.RightArrow], keys[Key.UpArrow], keys[Key.DownArrow], keys[Key.Enter]);
        run.Run(0.1f);
        Press(right);
        Press(down);
        Press(right);
        Press(submit);
        Press(up);
        Press(left);
        Press(submit);
        // Only the outcome of the presses is checked. They follow the layout of the menu, so
        // moving a hero or a difficulty there changes the path above.
        Assert.Equal((HeroRoleId.Zidu, ExpeditionDifficultyId.Ascendant), (run.Hero.Role.Id, run.Game.DifficultyId));
        run.Until(() => !run.Game.IsHeroIntroPlaying && run.Game.Enemies.Count > 0);

        run.ClearRoom();
        run.Run(0.4f);
        Press(right);
        Assert.Equal("Route 2", run.App.Ui.Selected?.Name);
        Press(submit);
        Assert.False(run.Game.ChoosingRoute);

        // No wait is needed before the submit below: three moves at 0.1 seconds each pass first.
        Press(down);
        Assert.Equal("Switch Ridu", run.App.Ui.Selected?.Name);
        Press(up);
        Press(left); // around the row
        Assert.Equal("Blessing 3", run.App.Ui.Selected?.Name);
        Press(submit);
        Assert.False(run.Hero.ShowUpgradeChoices);

        run.Until(() => run.Game.Enemies.Count > 0);
        run.Game.PlayerDefeated();
        run.Run(1f);
        Press(down);
        Assert.Equal("Restart", run.App.Ui.Selected?.Name);
        Press(submit);
        Press(submit); // once too often
        // The second press falls on the hero menu that has just opened and must not start a run.
        // After 0.4 seconds the same press does.
        Assert.True(run.Game.ChoosingHero);
        run.Run(0.4f);
        Press(submit);
        Assert.False(run.Game.ChoosingHero);

        void Press(ButtonControl button)
        {
            // Held for 0.05 seconds and released for as long, so that each call counts as a press
            // of its own.
            run.App.Input.Press(button);
            run.Run(0.05f);
            run.App.Input.Release(button);
            run.Run(0.05f);
        }
    }

    [Fact]
    public void WhoeverStillStrikesWhenAChoiceOpensChoosesNothing()
    {
        using var run = new TestRun().Begin(companions: true);
        var input = run.App.Input;
        // Enter goes down before the choice opens, as with a player who is still fighting.
        input.Press(Key.Enter);
        run.ClearRoom();
        run.Frame();
        var opened = run.App.Clock.UnscaledTime;
        run.PointAt(run.Panel("Route 2"), Vector2.Zero);
        while (run.App.Clock.UnscaledTime < opened + 0.2f)
            Strike();
        // This press begins about 0.2 seconds after the opening and ends at about 0.4. It must
        // choose nothing, although a press begun at the time of its release might.
        input.Press(input.Mouse.LeftButton); // a press counts by when it began
        run.Run(0.2f);
        input.Release(input.Mouse.LeftButton);
        run.Run(0.2f);
        Assert.True(run.Game.ChoosingRoute);

        Strike();
        Assert.False(run.Game.ChoosingRoute);
        // The strike before opened the blessings, and this one follows at once, so it must not
        // pick one.
        Strike(); // the second half of a double click
        Assert.True(run.Hero.ShowUpgradeChoices);

        void Strike()
        {
            // Mouse and Enter in turn, since the one acts on the pointed route and the other on
            // the selected one.
            foreach (var button in (ReadOnlySpan<ButtonControl>)[input.Mouse.LeftButton, input.Keyboard[Key.Enter]])
            {
                input.Press(button);
                run.Frame();
                input.Release(button);
                run.Frame();
            }
        }
    }

    [Fact]
    public void TheResultOpensOnTheBestContributorAndCountsTheRewardsUp()
    {
        using var run = new TestRun().Begin(companions: true);
        // Gives Nox, who has the third card, a clear lead, so that the opening selection cannot be
        // the first card by default.
        run.Game.RecordRoleControl(HeroRoleId.Nox, 400);
        run.BeatEnemies();
        run.Game.PlayerDefeated();
        run.Frame();
        var opened = run.App.Clock.UnscaledTime;
        Assert.Equal("Result Member 3", run.App.Ui.Selected?.Name);
        Assert.Contains("★ 원정 MVP", NameOn("Result Member 3"));

        var (camera, picture) = (run.Scene.Find("Result Party Victory Camera")!.Get<Camera>()!, run.Panel("3D Party Victory Render").ScreenRect);
        var heroes = new List<CharacterVisual>();
        camera.Owner.Parent!.GetInChildren(heroes);
        Assert.Equal(3, heroes.Count);
        for (var i = 1; i <= 3; i++) // everybody stands above the own name
        {
            var card = run.Panel($"Result Member {i}").ScreenRect;
            // Turns the place of the hero in the camera's view into a place on the screen: 0.5 is
            // the middle of the picture. Single fails unless exactly one hero stands between the
            // edges of the card.
            var hero = heroes.Single(hero
                => picture.X + picture.Width * camera.WorldToViewport(hero.Position).X is var x && x > card.X && x < card.Max.X);
            Assert.Contains($"{hero.RoleId}", NameOn($"Result Member {i}"), StringComparison.OrdinalIgnoreCase);
        }

        var shards = run.Game.MetaReward.RunShards;
        // With too few shards the start, the half and the whole would be hard to tell apart.
        Assert.True(shards > 10);
        // The moments must rise, because ShardsAfter can only run forward. They count from the
        // opening of the result, so the frames spent above are included.
        Assert.Equal([0, shards / 2, shards], new[] { 0.2f, 0.6f, 0.98f }.Select(ShardsAfter));

        // Card 3 was selected from the start. Leaving it first proves that the click brings its
        // text back.
        run.Click("Result Member 1");
        Assert.Contains("최다 제어", ContributionOf("Result Member 3"));
        Assert.DoesNotContain("최다 제어", ContributionOf("Result Member 1"));

        string NameOn(string card) => run.Panel(card).Owner.GetInChildren<UiLabel>()!.Text;

        int ShardsAfter(float seconds)
        {
            while (run.App.Clock.UnscaledTime < opened + seconds)
                run.Frame();
            // Takes the number between the first plus sign and the end of its line: "+120"
            // followed by a line break gives 120.
            return int.Parse(run.Label("Reward Breakdown").Text.Split('+')[1].Split('\n')[0]);
        }

        string ContributionOf(string card)
        {
            run.Click(card);
            return run.Label("Role Contribution").Text;
        }
    }

    [Fact]
    public void TheResultNamesTheMasteryThatWasReached()
    {
        using var run = new TestRun();
        // Must be in place before Begin, and the cache has to be dropped or the old progress might
        // be used. 119 lies so close below the second level that even a lost run reaches it.
        SaveGameRepository.Data.Progression = new() { Roles = [new() { Experience = 119 }] };
        MetaProgression.InvalidateCache();
        run.Begin();
        run.Game.PlayerDefeated();
        run.Frame();
        run.Until(() => run.Label("Mastery Breakdown").Text.Contains("달성"));
        Assert.EndsWith("\n숙련도 2 달성", run.Label("Mastery Breakdown").Text);
    }

    /// <summary>
    /// The limit includes the ellipsis: nine leaves eight syllables. In the second name the angle
    /// brackets go, the line break becomes a space and the letters turn into capitals, while null
    /// gives an empty text.
    /// </summary>
    [Theory]
    [InlineData("가나다라마바사아자차카타파하", 9, "가나다라마바사아…")]
    [InlineData("<b>ridu</b>\nnext", 18, "BRIDU/B NEXT")]
    [InlineData(null, 9, "")]
    public void NamesStayOnOneLineAndWithoutMarks(string? name, int longest, string shown)
        => Assert.Equal(shown, ResultParty.CompactResultName(name, longest));
}
