/*
 * Plays real runs through TestRun and reads the combat display by the names of its panels: the
 * status panel, callouts, touch controls and the sign to a fallen ally. A test brings the run into
 * a state, lets frames pass so that the display catches up, and then compares text, size, place or
 * opacity. Panels taken before the change are read again after it, so the tests also follow how
 * they move over time. LetAnAllyFall sets the scene for the tests of the sign.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.UiRun;

public sealed class CombatHudTests
{
    [Theory]
    [InlineData(1920, 1080, 690, 18, 20, 16)]
    [InlineData(1280, 720, 800, 23, 26, 23)]
    [InlineData(960, 540, 900, 28, 32, 30)]
    public void TheStatusPanelGrowsInSmallWindowsSoThatItStaysReadable(int width, int height, int panel, int status, int health, int room)
    {
        using var run = new TestRun(options: new() { Width = width, Height = height }).Begin();

        Assert.Equal(panel, MathF.Round(run.Panel("Combat Status").Width));
        Assert.Equal((status, health, room), (run.Label("Status").FontSize, run.Label("Health Label").FontSize, run.Label("Wave").FontSize));
    }

    [Fact]
    public void TheStatusPanelTellsOfHealthAtOnceAndOfAFallWithItsRescue()
    {
        // The short seed also shows the padding: 42 must read 000042.
        using var run = new TestRun().Begin(HeroRoleId.Zidu, seed: "42", companions: true);
        Assert.Contains("000042", run.Label("Status").Text);
        Assert.True(run.Shows("Input Guide"));
        var full = run.Hero.MaxHealth;
        Assert.Equal($"체력  {full:0} / {full:0}", run.Label("Health Label").Text);

        // Sets the health directly, without a blow. One frame later the bar must already stand at
        // 0.25, so it may not glide there.
        run.Hero.ApplyAuthoritativeHealth(full * 0.25f);
        run.Frame();
        var bar = run.Panel("Health Fill").Get<UiImage>()!;
        Assert.Equal(0.25f, bar.Fill, tolerance: 0.001f);
        Assert.Equal(new Color(1f, 0.24f, 0.34f), bar.Color);

        // A blow counts only once the spawn protection is over, hence the wait before every
        // TakeDamage in these tests.
        run.Until(() => !run.Game.IsSpawnProtected);
        run.Hero.TakeDamage(1e6f);
        run.Frame();
        Assert.StartsWith("쓰러짐", run.Label("Health Label").Text);
        Assert.InRange(bar.Fill, 0f, 0.1f); // shows the rescue now
    }

    [Fact]
    public void ACalloutShowsAtOnceAndNeverOverAMenuOrTheResult()
    {
        using var run = new TestRun().Begin();
        run.Until(() => !run.Game.IsSpawnProtected);
        // One point of damage is enough, because the kind of the attack brings the callout and not
        // its strength.
        run.Hero.TakeDamage(1f, Vector3.Zero, NetworkEnemyAction.BossPulse);
        run.Frame();
        var callout = run.Panel("Perfect Dodge Reward Popup").Get<UiGroup>()!;
        Assert.True(callout is { Owner.IsActive: true, Opacity: > 0.5f });

        var settings = run.Scene.First<TovrinRuntimeUi>()!.Settings;
        settings.Toggle();
        run.Frame();
        // Exactly zero after a single frame: the callout may not fade out over the menu. Closing
        // the settings brings the same callout back, as its time is not over yet.
        Assert.Equal(0f, callout.Opacity);
        settings.Toggle();
        run.Frame();
        Assert.True(callout.Opacity > 0.5f);
        run.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        run.Frame();
        Assert.Equal(0f, callout.Opacity);
    }

    [Fact]
    public void TheStatusPanelDoesNotTwitchWithEveryChainOfBlows()
    {
        using var run = new TestRun().Begin();
        run.Until(() => run.Game.Enemies.Count > 0);
        var (panel, keys) = (run.Panel("Combat Status"), run.App.Input.Keyboard);
        var atRest = panel.Height;
        // Puts the hero 1.2 beside the enemy, so that the held key lands a blow and starts a
        // chain.
        run.Hero.Position = run.Game.Enemies[0].Position + new Vector3(0f, 0f, 1.2f);
        run.App.Input.Press(keys[Key.Space]);
        run.Until(() => run.Hero.RiduComboStacks > 0);
        run.App.Input.Release(keys[Key.Space]);
        run.Frame();
        var inFight = panel.Height;
        Assert.True(inFight > atRest);

        run.Until(() => run.Hero.RiduComboStacks == 0);
        // One second after the chain ended the panel must still have its grown height, and after
        // 4.5 seconds the old one. A new chain within that first second therefore finds the panel
        // as it was and resizes nothing.
        run.Run(1f);
        Assert.Equal(inFight, panel.Height);
        run.Run(3.5f);
        Assert.Equal(atRest, panel.Height);
    }

    [Fact]
    public void TheStatusPanelOfAFallenHeroComesToRest()
    {
        using var run = new TestRun(options: new() { Width = 1280, Height = 720, Language = "en" }).Begin(companions: true);
        run.Until(() => !run.Game.IsSpawnProtected);
        run.App.Input.Press(run.App.Input.Keyboard[Key.Space]);
        // The hero is set beside the enemy again at each check, since either may have moved before
        // the chain timer shows.
        run.Until(() =>
        {
            run.Hero.Position = run.Game.Enemies[0].Position + new Vector3(0f, 0f, 1.2f);
            return run.Shows("Ridu Chain Timer");
        });

        run.Hero.TakeDamage(1e6f);
        // With the allies switched off for a second nobody starts the rescue, so the bar can
        // settle on the fallen state first.
        run.Game.Companions.ForEach(static ally => ally.Enabled = false);
        run.Run(1f);
        run.Game.Companions.ForEach(static ally => ally.Enabled = true); // 10 % come while over 10 seconds are left
        var (bar, changes) = (run.Panel("Health Bar"), 0);
        while (run.Hero.IsDowned)
        {
            Assert.False(run.Shows("Ridu Chain Timer"));
            var width = bar.Width;
            run.Frame();
            // Counts only changes between two frames that both find the hero down. The frame in
            // which the hero gets up changes the bar too, but for another reason.
            changes += run.Hero.IsDowned && bar.Width != width ? 1 : 0;
        }

        Assert.Equal(1, changes);
    }

    [Fact]
    public void AFingerLeadsTheHeroAndLetsGoWithTheHiddenStick()
    {
        using var run = new TestRun(options: new() { IsMobile = true }).Begin();
        var (stick, touch, input) = (run.Panel("Move Joystick"), run.Scene.First<MobileCombatInput>()!, run.App.Input);
        // The reach of the knob, from which the expected values follow: half a radius gives 0.5,
        // and three radii are cut to 1 while the knob stops at one radius.
        var radius = 0.36f * stick.Width;

        // The mouse stands for the finger. It goes down in the middle, which must give no
        // movement, and stays down while the later steps drag it.
        run.PointAt(stick, Vector2.Zero);
        input.Press(input.Mouse.LeftButton);
        run.Frame();
        Assert.Equal(Vector2.Zero, touch.Move);
        run.PointAt(stick, new(radius * 0.5f, 0f));
        run.Frame();
        Assert.Equal(0.5f, touch.Move.X, tolerance: 0.01f);
        run.PointAt(stick, new(0f, radius * 3f));
        run.Frame();
        Assert.Equal(1f, touch.Move.Y, tolerance: 0.01f);
        Assert.Equal(radius, run.Panel("Knob").AnchoredPosition.Y, tolerance: 0.1f);

        run.ClearRoom(); // a choice hides the controls while the finger still rests on the glass
        run.Frame();
        Assert.False(run.Shows("Move Joystick"));
        // No release was sent, so hiding the stick alone has to end the movement. Otherwise the
        // hero would walk on by itself.
        Assert.Equal(Vector2.Zero, touch.Move);
    }

    [Theory]
    [InlineData("ko")]
    [InlineData("en")]
    [InlineData("ja")]
    [InlineData("es")]
    public void TheTouchButtonsTellTheHerosStateAndHaveRoomForEveryText(string language)
    {
        using var run = new TestRun(options: new() { IsMobile = true, Language = language, Width = 2400, Height = 1080 }).Begin();
        // A real dash starts the cooldown, so the caption must carry a number below the word.
        run.Click("Dash");
        Assert.Matches(@"^대시\n.*\d", Caption("Dash").Text); // its cooldown

        var texts = new List<(string Button, string Text)>();
        // Blocked, queued, and cooling down with a long number. The attack takes no cooldown, so
        // its third text is the plain one with a combo of 2.
        foreach (var (isBlocked, isQueued, cooldown) in ((bool, bool, float)[])[(true, false, 0f), (false, true, 0f), (false, false, 12.3f)])
        {
            texts.Add(("Attack", CombatHudText.MobileAttack(isBlocked, isQueued, HeroRoleId.Ridu, combo: 2).ToString()));
            texts.Add(("Dash", CombatHudText.MobileDash(isBlocked, isQueued, cooldown).ToString()));
            foreach (var role in HeroRoleCatalog.All)
                texts.Add(("Skill", CombatHudText.MobileSkill(role.KoreanSkillName, isBlocked, cooldown).ToString()));
        }

        // The hard cases for a name: many wide syllables, marks with a line break, the widest
        // Latin letter sixteen times, and nothing at all.
        foreach (var name in (string[])["가나다라마바사아자차카타파하긴이름", "<b>이름</b>\n둘째줄", "WWWWWWWWWWWWWWWW", ""])
            foreach (var (isApproaching, isReviving) in ((bool, bool)[])[(false, false), (true, false), (false, true)])
                texts.Add(("Revive", RescueHudText.Mobile(name, isApproaching, isReviving, progress: 1f).ToString()));
        // Each text goes into the real label of its button and is measured at once. No frame may
        // run in between, or the display could write its own text over it.
        Assert.All(texts, text =>
        {
            var label = Caption(text.Button);
            label.Text = text.Text;
            Assert.True(TouchControls.MobileTextFits(label), $"{label.ShownText}: {label.PreferredWidth} x {label.PreferredHeight}");
        });

        // Looks below the touch controls and includes inactive labels, because the revive button
        // has nobody to revive in this test.
        UiLabel Caption(string button) => run.Panel("Touch Controls").Owner.Find(button)!.GetInChildren<UiLabel>(includeInactive: true)!;
    }

    [Theory]
    [InlineData(8f)]
    [InlineData(-8f)]
    public void AFallenAllyOutsideThePictureIsPointedAt(float x)
    {
        using var run = new TestRun().Begin(companions: true);
        // The hero stands at z 8.5, so the ally lies 12.5 behind and 8 to one side.
        var fallen = LetAnAllyFall(run, new(x, 1f, -4f));

        var marker = run.Panel("Revive Direction");
        var place = marker.RectIn(marker.Parent!).Center;
        Assert.True(place.Y < 0f, $"The marker stands at {place}.");
        // The factor mirrors one side onto the other, so that one range serves both: for x = 8 an
        // angle of -140 becomes 140, and for x = -8 an angle of 140 stays.
        Assert.InRange(run.Panel("Direction").Angle * -MathF.Sign(x), 100f, 175f); // down and to the side
        Assert.Contains(CombatHudText.RoleName(fallen.Role.Id), run.Label("Target").Text);
    }

    [Fact]
    public void TheSignToAFallenAllyRestsWhileLabelsComeByAndTheCameraShakes()
    {
        using var run = new TestRun().Begin(companions: true);
        var fallen = LetAnAllyFall(run, new(0f, 1f, -4f));
        var marker = run.Panel("Revive Direction");
        var label = run.Scene.Create<UiRect>("Label", marker.Parent!.Owner);
        // The label gets the very place and size of the sign and is registered as an obstacle, so
        // the sign has to make way.
        label.Place(new(0.5f), marker.AnchoredPosition, marker.Size);
        run.Scene.First<TovrinWorldUi>()!.RegisterEdgeGuidanceHud(label);
        var (last, edge, hops) = (marker.AnchoredPosition, marker.AnchoredPosition.Y, 0);
        for (var i = 0; i < 60; i++)
        {
            // Shown for six frames, hidden for six, and so on: frames 0 to 5 on, 6 to 11 off.
            label.Owner.ActiveSelf = i / 6 % 2 == 0;
            run.Frame();
            hops += Vector2.Distance(marker.AnchoredPosition, last) > 30f ? 1 : 0;
            last = marker.AnchoredPosition;
        }

        // The sign moves away once and then stays, even when its old place is free again.
        // Returning would add a hop with each change of the label.
        Assert.Equal(1, hops);
        Assert.True(last.Y <= edge, $"The sign stands on the fight, at {last}.");
        // Moves the ally in small steps until the sign goes, which leaves the ally right at the
        // border where it would flicker most easily.
        run.Until(() =>
        {
            fallen.Position += Vectors.Forward * 0.02f;
            return !run.Shows("Revive Direction");
        });
        for (var i = 0; i < 20; i++)
        {
            // Swings back by 0.2 and forward again, ten times the step used before. The sign must
            // stay hidden although the ally crosses the border each time.
            fallen.Position += Vectors.Forward * (i % 2 == 0 ? -0.2f : 0.2f);
            run.Frame();
            Assert.Equal((false, true), (run.Shows("Revive Direction"), run.Shows("Rescue Contrast")));
        }
    }

    /// <summary>Far behind the hero, with nobody else to help.</summary>
    private static CoopCompanion LetAnAllyFall(TestRun run, Vector3 at)
    {
        // The order matters: enemies go first so that they cannot disturb the scene, and the
        // protection must end before the blow can fell the ally. The other companion is both
        // destroyed and taken off the list, so that nobody comes to revive. The last 1.5 seconds
        // let the sign appear and settle.
        run.BeatEnemies();
        run.Until(() => !run.Game.IsSpawnProtected);
        var (fallen, other) = (run.Game.Companions[0], run.Game.Companions[1]);
        other.Owner.Destroy();
        run.Game.Companions.Remove(other);
        run.Hero.Position = new(0f, 1f, 8.5f);
        fallen.Position = at;
        fallen.TakeDamage(1e6f);
        run.Run(1.5f);
        return fallen;
    }
}
