/*
 * Plays online sessions through the real screens: Screens stands for the player, further TestApps
 * for friends on the same MemoryLine, and a few tests use an OnlineParty instead. Steps inside Do
 * or Ask run with the friend's game entered, so the static Launcher means the friend's there and
 * the player's elsewhere. A typical test gathers a party, calls SetOut so that the host starts the
 * run, changes something on one side, lets frames pass until it has arrived, and reads texts,
 * selection and flags on the other. Screens.Frame moves the friends along with the player, so
 * waiting through Screens keeps both ends of a session alive.
 */
using Pellwicks.Tovrin.Gallery;
using static Pellwicks.Tovrin.Tests.UiScreens.Screens;

namespace Pellwicks.Tovrin.Tests.UiScreens;

/// <summary>The screens of online play, in real sessions with friends on a line in memory.</summary>
public sealed class SessionScreenTests
{
    /// <summary>
    /// A guest's pick of a role starts nothing by itself: the hero choice stays open until the host
    /// sets out. Seed and difficulty are set on the host and have to show up on the guest's screen.
    /// </summary>
    [Fact]
    public void AGuestChoosesARoleAndOnlySeesWhatIsTheHosts()
    {
        using var screens = new Screens();
        var host = screens.AddFriend();
        host.Do(static () => Launcher.StartHost());
        screens.Find("Address").Get<UiTextField>()!.Text = "10.0.0.1";
        screens.Choose("Address");
        screens.Press(screens.Pad.Dpad.Up); // turns the last sign: the friend is 10.0.0.2
        screens.Press(screens.Pad.South);
        screens.Choose("Join");
        screens.Run(seconds: 1f);
        host.Do(() =>
        {
            GameOf(host).SetDifficulty(ExpeditionDifficultyId.Ascendant);
            GameOf(host).SetRunSeed("4711");
        });
        screens.Choose("Nox");
        screens.Run(seconds: 1f);

        Assert.True(screens.Game.ChoosingHero);
        Assert.StartsWith("참가자 · ", screens.TextOf("Platform Session"));
        Assert.Contains("NOX · 나", screens.TextOf("Party Member 1"));
        Assert.Contains("RIDU · 연결됨", screens.TextOf("Party Member 2"));
        Assert.Equal("4711", screens.TextOf("Run Seed"));
        Assert.StartsWith("승천자", screens.TextOf("Difficulty Description"));
        // Passes when CanUse is false for each of these names. The difficulty button has to be
        // usable again once the player has left, which shows that it was the session that locked
        // it.
        Assert.DoesNotContain((string[])["Run Seed", "표준", "Host", "Join", "Address"], screens.CanUse);

        screens.Choose("Leave or Rejoin");
        screens.Run(seconds: 1f);
        Assert.Equal(("방에서 나옴", "재참가"), (screens.TextOf("Platform Session"), screens.TextOf("Leave or Rejoin")));
        Assert.False(screens.IsShown("Network Party"));
        Assert.True(screens.CanUse("표준"));
    }

    [Fact]
    public void TheHostManagesThePartyFromTheMenuWithAGamepad()
    {
        using var screens = new Screens();
        screens.Choose("Host");
        screens.Press(screens.Pad.South); // once too often: the selection has moved on to a hero
        // AddGuest lets a second pass, so the first friend has joined before the second one comes.
        // That order decides the rows: the host has member row 1, the friends have rows 2 and 3.
        var (first, second) = (screens.AddGuest(), screens.AddGuest());
        Assert.StartsWith("방장 3/3", screens.TextOf("Platform Session"));
        Assert.False(screens.CanUse("Copy Lobby Code")); // friends type this machine's address
        screens.Choose("Ridu");
        Assert.Equal((true, false), (screens.Game.IsHeroIntroPlaying, screens.IsShown("Network Party")));
        screens.Run(seconds: 2.5f);
        Assert.False(screens.IsShown("Platform Session") || screens.IsShown("Party Ready"));

        screens.Press(screens.Pad.Start);
        // In a session the menu opens without stopping the game, so time goes on while the host
        // manages the party.
        Assert.False(screens.Game.IsPaused);
        screens.Choose("Host Transfer");
        Assert.Equal("위임 취소", screens.TextOf("Host Transfer"));
        screens.Run(seconds: 0.5f);
        screens.Press(screens.Pad.South); // on second thoughts
        Assert.Equal("방장 위임", screens.TextOf("Host Transfer"));
        // The label read further down says that the room is locked, so the quick second press must
        // not have unlocked it.
        screens.Choose("Lobby Lock");
        screens.Press(screens.Pad.South); // some press everything twice
        screens.Run(seconds: 0.5f); // a name that has just come up cannot be removed yet
        // The buttons that remove friends count without the host: number 2 belongs to the second
        // friend, whose member row is 3. That row then offers a free seat, while the first friend
        // stays connected.
        screens.Choose("Remove Player 2");
        screens.Run(seconds: 1f);
        Assert.Equal(("방 잠김", "자리 3\n참가 대기"), (screens.TextOf("Lobby Lock"), screens.TextOf("Party Member 3")));
        Assert.Equal((true, false), (first.Ask(static () => Launcher.IsRunning), second.Ask(static () => Launcher.IsRunning)));

        // Leaving takes two presses within three seconds.
        screens.Choose("Pause Leave Expedition");
        Assert.Equal("방장 이양 확인", screens.TextOf("Pause Leave Expedition"));
        // The first press has lapsed after 3.1 s, so the next one asks anew. The third comes 2.8 s
        // and two frames after that, at about 2.83 s, which is inside the limit and carries the
        // leaving out.
        screens.Run(seconds: 3.1f);
        screens.Press(screens.Pad.South);
        screens.Run(seconds: 2.8f);
        Assert.True(Launcher is { IsHost: true, IsHostTransferPreparing: false });
        screens.Press(screens.Pad.South);
        // A host who leaves hands the room over: the player is back at the hero choice, and the
        // first friend, the one still there, has become host.
        screens.Until(() => screens.Open == "heroes" && first.Ask(static () => Launcher.IsHost), atMost: 8f);
        Assert.StartsWith("역할을 선택하면", screens.TextOf("Description")); // whoever left knows why
    }

    /// <summary>
    /// Removes the first friend or has it leave, then clicks the same spot again. The second friend
    /// moves up into that row, so the click could hit the wrong one; it has to be ignored after a
    /// wait of 0.05 s (3 frames) as well as 0.4 s (24 frames). After a further second the row
    /// counts as the second friend's, and a click removes it.
    /// </summary>
    [Theory]
    [InlineData(true, 0.05f)] // before the other friend's row has moved up
    [InlineData(true, 0.4f)]
    [InlineData(false, 0.4f)]
    public void OnlyTheFriendWhoStoodThereIsRemoved(bool isRemoved, float secondsBetween)
    {
        using var screens = new Screens();
        screens.Click("Host");
        var (first, second) = (screens.AddGuest(), screens.AddGuest());
        screens.BeginRun();
        screens.Press(Key.Escape);
        screens.Run(seconds: 1f);

        if (isRemoved)
            screens.Click("Remove Player 1");
        else
            first.Do(static () => Launcher.LeaveSession());
        screens.Run(secondsBetween);
        screens.Click("Remove Player 1");
        screens.Run(seconds: 1f);
        Assert.Equal((false, true), (first.Ask(static () => Launcher.IsRunning), second.Ask(static () => Launcher.IsRunning)));

        screens.Click("Remove Player 1");
        screens.Click("Resume"); // no other press is lost
        Assert.Equal("", screens.Open);
        screens.Run(seconds: 1f);
        Assert.False(second.Ask(static () => Launcher.IsRunning));
    }

    [Fact]
    public void AfterALostRunThePartyRowsCountNoReviveDown()
    {
        using var screens = new Screens();
        screens.Choose("Host");
        screens.Run(seconds: 1f); // until a hero can be chosen
        screens.Choose("Ridu");
        screens.Until(() => screens.Game is { IsFightOn: true, IsSpawnProtected: false }, atMost: 10f);
        // The hits follow one another without a frame in between, and begin after the spawn
        // protection has ended. With nobody else in the party, the run is then over.
        for (var hits = 0; hits < 10; hits++)
            Launcher.LocalPlayer!.ApplyServerDamage(1000f, default);
        screens.Run(seconds: 2f);
        screens.Press(Key.Escape);
        screens.Run(seconds: 0.3f);

        Assert.True(screens.Game.IsRunOver && screens.IsShown("Party Member 1"));
        Assert.Contains("RIDU · 쓰러짐", screens.TextOf("Party Member 1"));
        Assert.DoesNotContain("남은 시간", screens.TextOf("Party Member 1"));
    }

    /// <summary>
    /// Both cases raise IsReconnecting, also for the guest whose first attempt goes to an address
    /// that no machine here was given. The texts have to tell them apart: whoever had a party reads
    /// an attempt counter and a row under repair, the other a plain connecting notice and a free
    /// seat.
    /// </summary>
    [Theory]
    [InlineData(false, "연결 중…", "자리 1\n참가 대기")]
    [InlineData(true, "재연결 1/3", "재연결 중\n파티 복구 중")]
    public void OnlyAGuestWhoHadAPartyReadsThatItIsReconnecting(bool hadParty, string status, string row)
    {
        using var screens = new Screens();
        if (hadParty)
        {
            screens.JoinFriend().App.Options.Machine!.IsCut = true;
        }
        else
        {
            screens.Write("Address", "10.0.0.99");
            screens.Click("Join");
        }

        screens.Until(() => Launcher.IsReconnecting, atMost: 20f);
        screens.Run(seconds: 0.3f);

        Assert.StartsWith(status, screens.TextOf("Platform Session"));
        Assert.Equal(row, screens.TextOf("Party Member 1"));
        // The button offers to cancel while the attempts last. Once they end, the launcher either
        // hosts a room itself or stands idle, and the test accepts both.
        screens.Until(() => screens.TextOf("Leave or Rejoin") != "취소", atMost: 30f); // which stays through every attempt
        Assert.True(Launcher.IsHost || Launcher.IsIdle);
    }

    /// <summary>
    /// Two steps that have to clear the reason for the lost room from the description: switching
    /// the internet mode off, and joining with a code of the wrong form, whose own error goes to
    /// the session line instead.
    /// </summary>
    [Theory]
    [InlineData("off")]
    [InlineData("a mistyped code")]
    public void WhyARoomWasLostIsReadNoLongerThanUntilTheNextStep(string step)
    {
        using var screens = new Screens();
        screens.Click("Internet Mode Toggle");
        screens.Click("Host"); // without a relay
        screens.Run(seconds: 1f);
        Assert.Equal("인터넷 연결 실패", screens.TextOf("Description"));

        if (step == "off")
        {
            screens.Click("Internet Mode Toggle");
        }
        else
        {
            screens.Write("Address", "4711");
            screens.Click("Join");
            Assert.Equal("방 코드가 올바르지 않습니다", screens.TextOf("Platform Session"));
        }

        Assert.StartsWith("역할을 선택하면", screens.TextOf("Description"));
    }

    /// <summary>
    /// The first label on a card is the room's name and the last one tells what it waits for, hence
    /// the two ends of the list. A guest cannot use the cards, so nothing is selected either.
    /// </summary>
    [Fact]
    public void AGuestsRouteCardsReadAsTheHostsDo()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        SetOut(screens, host);
        screens.ClearRoom(host);

        var shown = new List<UiLabel>();
        screens.Find("Route 1").GetInChildren(shown);
        Assert.Equal(screens.Game.RoomKoreanName(screens.Game.RouteOptions[0]), shown[0].Text);
        Assert.Equal("호스트 선택 대기", shown[^1].Text);
        Assert.False(screens.CanUse("Route 1"));
        Assert.Null(screens.Selected);
    }

    /// <summary>
    /// The guide follows whoever holds the party up: the host during the route choice, then nobody
    /// but the player, for which it hides, and after the player's own pick the companion, with 1 of
    /// 2 blessings chosen.
    /// </summary>
    [Fact]
    public void InARoundOfBlessingsEverybodyReadsWhomThePartyWaitsFor()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        SetOut(screens, host);
        screens.ClearRoom(host);
        Assert.StartsWith("방장의 선택", screens.TextOf("Input Guide"));
        host.Do(() => GameOf(host).ChooseRoute(0));
        screens.Run(seconds: 1f);
        Assert.False(screens.IsShown("Input Guide")); // the choice is the player's own

        screens.Click("Blessing 1");
        screens.Run(seconds: 0.5f);
        Assert.Equal((true, "동료의 선택을 기다리는 중 · 1/2"), (screens.IsShown("Input Guide"), screens.TextOf("Input Guide")));
        // Withdraws the player's readiness before the host picks a blessing. Both have chosen
        // then, but the phase must stay where it is, and the guide has to ask the player to get
        // ready.
        Launcher.SetLocalReady(false);
        screens.Run(seconds: 0.5f);
        host.Do(() => GameOf(host).ChooseBlessing(0));
        screens.Run(seconds: 1f);
        Assert.Equal((true, RunPhase.BlessingChoice), (screens.TextOf("Input Guide").Contains("준비하기"), screens.Game.Phase));
    }

    [Fact]
    public void TheDirectionalPadVotesWithoutGivingOrdersButNotInTheMenu()
    {
        using var screens = new Screens();
        screens.Choose("Host");
        screens.AddGuest();
        screens.Choose("Ridu");
        screens.Run(seconds: 5f);
        var party = NetworkExpeditionState.Active!;
        // Left, Up and Right stand for the three choices in this order, so Up votes for the middle
        // one, which has index 1. The announcement then shows a check mark in place of its arrow,
        // and no party command may have been given by the same press.
        party.BeginSpecialistRelicVote(EnemyArchetype.VaultCustodian);
        screens.Press(screens.Pad.Dpad.Up);
        screens.Run(seconds: 0.3f);
        Assert.Matches(@"\n\[←\] .*\[✓\] .*\[→\] ", screens.TextOf("Rift Announcement"));
        Assert.Equal(0f, screens.Game.PartyCommandRemaining);

        // With the menu open the pad moves the selection instead: it ends on Party Ready, and the
        // vote is still 1.
        screens.Press(screens.Pad.Start);
        screens.Press(screens.Pad.Dpad.Right);
        screens.Run(seconds: 0.3f);
        Assert.Equal(("Party Ready", 1), (screens.Selected, party.LocalSpecialistRelicVoteChoice));
    }

    /// <summary>
    /// Holds three votes in a row, one for each boon, in which both members pick the same index.
    /// After each vote the new chip has to lie within the status panel, show a count of one and
    /// keep clear of the chips that came before it.
    /// </summary>
    [Fact]
    public void EachBoonThatThePartyHasWonGetsAChipInTheStatusPanel()
    {
        using var screens = new Screens(1280, 720);
        var host = screens.JoinFriend();
        SetOut(screens, host);
        var chips = new List<Rect>();
        for (var boon = 0; boon < 3; boon++)
        {
            Assert.False(screens.IsShown($"Party Boon {boon + 1}"));
            host.Do(static () => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.MoonwellCorruptor));
            screens.Run(seconds: 0.3f);
            host.Do(() => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(boon));
            NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(boon);
            screens.Run(seconds: 0.3f);

            var chip = screens.Rect($"Party Boon {boon + 1}");
            Assert.True(chip.Owner.IsActive && screens.Rect("Combat Status").ScreenRect.Encloses(chip.ScreenRect));
            Assert.EndsWith("×1", screens.TextOf(chip.Name));
            Assert.DoesNotContain(chips, other => other.Overlaps(chip.ScreenRect));
            chips.Add(chip.ScreenRect);
        }
    }

    [Theory]
    [InlineData(1280, 720, UiScaleSettings.Default)]
    [InlineData(1366, 768, UiScaleSettings.ExtraLarge)]
    public void HealthBarsPassBeneathThePartyPanelAlsoAfterTheMenu(int width, int height, int uiSize)
    {
        using var screens = new Screens(width, height);
        UiScaleSettings.Set(uiSize);
        screens.Click("Host");
        screens.AddGuest();
        screens.BeginRun();
        // Three rounds look at the screen with the menu closed, open and closed again, since
        // Escape comes at the end of a round.
        for (var presses = 0; presses < 3; presses++)
        {
            var panels = new List<UiRect>();
            screens.Ui.SafeRoot.Owner.GetInChildren(panels);
            var order = panels.ConvertAll(static panel => panel.Name);
            // A name that is not found gives -1, which falls below the range. The order of the
            // list stands for the drawing order here: what comes later lies over what came before.
            Assert.InRange(order.IndexOf("World Overlay"), 0, order.IndexOf("Network Party"));
            // The comparison binds more tightly than the inequality after it, so the panel has to
            // be slim exactly when the menu is closed. In a window 1280 wide, slim means less than
            // about 284.
            Assert.True(screens.Rect("Network Party").ScreenRect.Width < width / 4.5f != screens.Ui.Pause.IsOpen); // slim in the fight
            screens.Press(Key.Escape);
            screens.Run(seconds: 0.2f);
        }
    }

    [Fact]
    public void InANarrowWindowThePartyPanelLeavesTheSoundSubtitleInSight()
    {
        using var screens = new Screens(960, 1080);
        UiScaleSettings.Set(UiScaleSettings.ExtraLarge);
        var host = screens.JoinFriend();
        screens.AddGuest(host);
        SetOut(screens, host);
        var (panel, subtitle) = (screens.Rect("Network Party"), screens.Rect("Directional Audio Subtitle"));
        var (seen, covered) = (0, 0);
        // Watches 1200 frames, 20 s of play, and counts those in which the subtitle shows while
        // the panel is lowered. More than 100 have to occur, or finding no overlap would prove
        // nothing.
        for (var frames = 0; frames < 1200; frames++)
        {
            screens.Frame();
            if (!subtitle.Owner.IsActive || !screens.Ui.Party.Placement.IsLowered)
                continue;
            seen++;
            covered += panel.ScreenRect.Overlaps(subtitle.ScreenRect) ? 1 : 0;
        }

        Assert.True(seen > 100 && covered == 0, $"{covered} of {seen}");
    }

    [Theory]
    [InlineData(960, 540)]
    [InlineData(960, 1080)]
    [InlineData(1280, 720)]
    public void NoPanelCoversTheBannerOfABossPhase(int width, int height)
    {
        using var screens = new Screens(width, height);
        GameLocalization.Select(GameLanguage.Spanish, persist: false);
        UiScaleSettings.Set(UiScaleSettings.ExtraLarge);
        var host = screens.JoinFriend();
        screens.AddGuest(host);
        SetOut(screens, host);
        // Assigned inside Do and used in later ones: the boss belongs to the host's game, so it
        // may be touched only while that game is entered.
        EnemyAgent boss = null!;
        host.Do(() => boss = GameOf(host).SpawnEnemy(new(0f, 0f, 6f), EnemyArchetype.RiftWarden, delay: 1000f, EliteModifier.None)!);
        screens.Run(seconds: 1f);

        var panels = ((string[])["Network Party", "Combat Status", "Encounter Objective", "Boss HUD"]).Select(screens.Rect).ToArray();
        var banner = screens.Rect("Boss Phase Transition Banner");
        for (var phase = 2; phase <= 3; phase++)
        {
            // Blows of 20 stop soon after a threshold is crossed, so that phase 2 is met before
            // phase 3. They come from a point behind the boss.
            host.Do(() =>
            {
                while (boss.BossPhase < phase)
                    boss.TakeDamage(20f, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
            });
            screens.Until(() => banner.Owner.IsActive, atMost: 1f);
            Assert.EndsWith($"{phase}단계", screens.TextOf("Phase Title"));
            // Panels may move or appear while the banner stands, so the overlap is checked in each
            // frame until the banner goes.
            for (; banner.Owner.IsActive; screens.Frame())
                Assert.All(panels, panel => Assert.False(panel.Owner.IsActive && panel.ScreenRect.Overlaps(banner.ScreenRect),
                    $"{panel.Owner.Name} covers {banner.ScreenRect} in phase {phase}."));
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 540)]
    public void TheSlimPartyPanelsTitleKeepsToOneLine(int width, int height)
    {
        using var screens = new Screens(width, height);
        // Set before the friend joins. With this shorter round trip the title contains EXCELLENT,
        // which is checked first so that the line is measured with that word in it.
        screens.App.Options.Machine!.Line.RoundTripSeconds = 0.01f;
        SetOut(screens, screens.JoinFriend());
        var title = screens.Find("Network Party").Find("Title")!.Get<UiLabel>()!;
        Assert.Contains("EXCELLENT", title.Text);
        foreach (var language in Enum.GetValues<GameLanguage>())
        {
            GameLocalization.Select(language, persist: false);
            screens.Run(seconds: 0.2f);
            Assert.True(title.LineCount == 1, $"\"{title.ShownText}\" wraps.");
        }
    }

    /// <summary>
    /// Cuts the host off in the middle of a blessing choice. While the recovery lasts, nothing is
    /// selected, and a pointer at the blessing's place meets the recovery's own panel. The inner
    /// frame is awaited first and the panel around it second; after both have gone, the selection
    /// has to be back on the blessing it was taken from.
    /// </summary>
    [Fact]
    public void TheRecoveryLocksWhatLiesBeneathItAndThenGivesWay()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        SetOut(screens, host);
        screens.ClearRoom(host);
        host.Do(() => GameOf(host).ChooseRoute(0));
        screens.Run(seconds: 3f);
        screens.Press(screens.Pad.LeftShoulder);
        Assert.Equal("Blessing 1", screens.Selected);

        host.App.Options.Machine!.IsCut = true;
        screens.Until(() => screens.IsShown("Recovery Frame"), atMost: 10f);
        screens.Run(seconds: 0.1f);
        Assert.Null(screens.Selected);
        Assert.True(screens.App.Ui.ObjectAt(screens.Rect("Blessing 1").ScreenRect.Center)!.IsWithin(screens.Find("Host Recovery Transition")));

        screens.Until(() => !screens.IsShown("Recovery Frame"), atMost: 15f);
        screens.Until(() => !screens.IsShown("Host Recovery Transition"), atMost: 5f);
        Assert.Equal("Blessing 1", screens.Selected);
    }

    /// <summary>
    /// A run of the player's own comes first, so there is a checkpoint that a stray blow could
    /// replace. The party is then lost twice: once in the hero choice, after which the player
    /// rejoins, and once in the run, with the pointer resting where the Nox card will appear.
    /// </summary>
    [Theory]
    [InlineData("mouse")]
    [InlineData("keyboard")]
    [InlineData("gamepad")]
    public void BlowsThatMeetTheHeroChoiceAfterThePartysEndBeginNothing(string device)
    {
        using var screens = new Screens();
        screens.BeginRun("Zidu");
        screens.Game.ReturnToLocalLobby("");
        var (host, saved) = (screens.JoinFriend(), SaveGameRepository.Data.Checkpoint);
        var attack = device switch
        {
            "mouse" => screens.Input.Mouse.LeftButton,
            "keyboard" => screens.Input.Keyboard[Key.Enter],
            _ => screens.Pad.South,
        };
        LoseParty();
        screens.Run(seconds: 1.1f);
        screens.Click("Leave or Rejoin");
        screens.Until(() => Launcher.LocalPlayer != null, atMost: 1f);

        SetOut(screens, host);
        screens.Input.MoveMouse(screens.Rect("Nox").ScreenRect.Center);
        screens.Press(attack);
        LoseParty();
        // A blow takes two frames and the wait after it 36, so the five begin 0, 38, 76, 114 and
        // 152 frames after the loss, the last at about 2.5 s. The press after the loop comes at
        // 190 frames, about 3.2 s, and has to start a run.
        for (var blows = 0; blows < 5; blows++)
        {
            screens.Press(attack);
            screens.Run(seconds: 0.6f);
        }

        Assert.Equal((true, "방장이 방에서 내보냈습니다"), (screens.Game.ChoosingHero, screens.TextOf("Description")));
        // Compares references: the checkpoint has to be the very object that was there before the
        // party set out.
        Assert.Same(saved, SaveGameRepository.Data.Checkpoint);
        screens.Press(attack); // after three seconds it is meant
        Assert.False(screens.Game.ChoosingHero);

        void LoseParty()
        {
            // The id is read before Do, because inside it the launcher is the host's.
            var player = Launcher.Manager.LocalClientId;
            host.Do(() => Launcher.Manager.DisconnectClient(player, Admission.KickedByHost)); // which lets it come back at once
            screens.Until(() => !screens.Game.IsInSession, atMost: 1f);
        }
    }

    /// <summary>
    /// With the host and its successor both cut off, neither can take the room over, and the
    /// recovery ends as failed. Its card lies above the hero choice, so a click aimed at Zidu has
    /// to stop there.
    /// </summary>
    [Fact]
    public void AClickOnTheCardOfAFailedRecoveryBeginsNoRunBeneathIt()
    {
        using var screens = new Screens();
        var (host, successor) = SetOutWithFriends(screens);
        foreach (var friend in new[] { host, successor })
            friend.App.Options.Machine!.IsCut = true;

        screens.Until(() => Launcher is { IsIdle: true, RecoveryTransitionStage: HostRecoveryTransitionStage.Failed }, atMost: 40f);
        screens.Run(seconds: 1.5f);
        screens.Click("Zidu");
        Assert.Equal((true, true), (screens.IsShown("Recovery Frame"), screens.Game.ChoosingHero));
    }

    /// <summary>
    /// All clicks after the first go to the same spot. The second follows within two frames and
    /// must not confirm the leaving. Of the next three, eight frames apart, the first confirms; the
    /// others fall on the hero choice that has come up and have to be ignored.
    /// </summary>
    [Fact]
    public void AClickTooManyOnLeaveBeginsNothing()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        SetOut(screens, host);
        screens.Press(Key.Escape);
        screens.Click("Pause Leave Expedition");
        screens.Press(screens.Input.Mouse.LeftButton); // a double click only asks
        Assert.Equal(("menu", true), (screens.Open, screens.Game.IsInSession));
        screens.Run(seconds: 0.5f);
        for (var clicks = 0; clicks < 3; clicks++)
        {
            screens.Press(screens.Input.Mouse.LeftButton);
            screens.Run(seconds: 0.1f);
        }

        Assert.Equal(("heroes", false), (screens.Open, screens.Game.IsInSession));
        // Makes sure that the pointer rests on a hero card, or the spare clicks would have had
        // nothing to start. After a quiet second, the same click does begin a run.
        Assert.True(screens.Rect("Zidu").ScreenRect.Contains(screens.Input.Mouse.Position));
        screens.Run(seconds: 1f);
        screens.Press(screens.Input.Mouse.LeftButton);
        Assert.False(screens.Game.ChoosingHero);
    }

    [Fact]
    public void ASecondPressOnLeaveDoesNotRejoin()
    {
        using var screens = new Screens();
        screens.JoinFriend();
        screens.Click("Leave or Rejoin");
        // Twelve clicks come eight frames apart, 0.1 s and the two frames of a press, so they fill
        // about 1.6 s. None of them may rejoin, while a click after one more quiet second has to.
        for (var clicks = 0; clicks < 12; clicks++)
        {
            screens.Run(seconds: 0.1f);
            Assert.Equal((true, "재참가"), (Launcher.IsIdle, screens.TextOf("Leave or Rejoin")));
            screens.Press(screens.Input.Mouse.LeftButton);
        }

        screens.Run(seconds: 1f);
        screens.Press(screens.Input.Mouse.LeftButton);
        screens.Press(screens.Input.Mouse.LeftButton); // nor does a double click on "rejoin" leave again
        screens.Until(() => Launcher.LocalPlayer != null, atMost: 1f);
    }

    /// <summary>
    /// The field has two uses: while the player hosts, it shows the own address for friends to
    /// type, and otherwise the address to join. What was typed before has to outlast the hosting.
    /// </summary>
    [Fact]
    public void AHostReadsTheAddressThatFriendsTypeAndThenTheOneToJoin()
    {
        using var screens = new Screens();
        screens.Write("Address", "10.0.0.99");
        screens.Click("Host");
        screens.Run(seconds: 0.1f);
        var shown = screens.TextOf("Address");
        screens.Run(seconds: 1f);
        screens.AddGuest();
        Assert.Equal((screens.App.Options.Machine!.Address, 2), (shown, Launcher.ConnectedPlayers));

        screens.Click("Leave or Rejoin");
        screens.Until(() => Launcher.IsIdle, atMost: 10f);
        screens.Run(seconds: 0.1f);
        Assert.Equal("10.0.0.99", screens.TextOf("Address"));
    }

    /// <summary>
    /// The successor joined before the player and takes the room over when the host is cut off. Two
    /// connected players, the successor and the player, mark the end of the change. The field must
    /// then name the successor, although the player had typed the old host's address, and joining
    /// with it has to work.
    /// </summary>
    [Fact]
    public void AfterAChangeOfHostTheFieldNamesTheNewOne()
    {
        using var screens = new Screens();
        var (host, successor) = SetOutWithFriends(screens);

        host.App.Options.Machine!.IsCut = true;
        screens.Until(() => Launcher.IsRecoveryInputLocked, atMost: 10f);
        screens.Until(() => Launcher is { ConnectedPlayers: 2, IsRecoveryInputLocked: false }, atMost: 15f);
        Launcher.LeaveSession(); // from the fight, where the field is not shown
        screens.Run(seconds: 1f);
        Assert.StartsWith(successor.App.Options.Machine!.Address, screens.TextOf("Address"));
        screens.Click("Join");
        screens.Until(() => Launcher.LocalPlayer != null, atMost: 1f);
    }

    [Fact]
    public void TheHostExcludesAMissingMemberAndTheOthersPlayAgain()
    {
        using var screens = new Screens();
        screens.Click("Host");
        var (stays, leaves) = (screens.AddGuest(), screens.AddGuest());
        leaves.Do(() => GameOf(leaves).SelectHero(HeroRoleId.Nox));
        screens.Run(seconds: 0.5f);
        screens.BeginRun();
        screens.Press(Key.Escape);
        // Ends the run while the menu is open: the result has to come up behind it without taking
        // the selection from Resume.
        screens.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        screens.Run(seconds: 2f);
        Assert.Equal((true, false, "Resume"), (screens.IsShown("Run Result"), screens.IsShown("Combat Status"), screens.Selected)); // behind the menu
        screens.Press(Key.Escape);
        leaves.Do(static () => Launcher.LeaveSession());
        screens.Run(seconds: 1f);
        screens.Choose("Next Role"); // the cards change, and the missing member keeps its own
        screens.Run(seconds: 1f);
        Assert.Contains("연결 끊김", screens.TextOf("Result Member 3"));

        // Next Seed acts on the chosen card here: it cannot be used for the player's own, and for
        // the member who has left it takes that member out of the rematch.
        screens.Choose("Result Member 1");
        Assert.False(screens.CanUse("Next Seed"));
        screens.Choose("Result Member 3");
        screens.Choose("Next Seed");
        screens.Run(seconds: 0.5f);
        Assert.Contains("방 나감", screens.TextOf("Result Member 3"));
        screens.Choose("Restart");
        screens.Press(screens.Pad.South); // some press everything twice
        screens.Run(seconds: 0.5f);
        // The excluded member no longer counts, hence 1 of 2, and the second press has not taken
        // the readiness back. Once the other guest is ready too, the rematch starts with the role
        // that the host switched to.
        Assert.StartsWith("준비 완료 ✓ · 1/2", screens.TextOf("Restart"));
        stays.Do(static () => Launcher.SetLocalRematchReady(true));
        screens.Until(() => !screens.IsShown("Run Result"), atMost: 3f);
        Assert.Equal(HeroRoleId.Zidu, screens.Game.Player.Role.Id);
    }

    /// <summary>
    /// Picking another role stands the twin up again, so its IsDowned no longer tells how the run
    /// ended. The result has to go on showing the fall.
    /// </summary>
    [Fact]
    public void WhoPicksAnotherHeroForTheRematchHasFallenAllTheSame()
    {
        using var screens = new Screens();
        screens.Click("Host");
        screens.Run(seconds: 1f);
        screens.BeginRun();
        var twin = CoopNetworkPlayer.ActivePlayers.Single();
        for (var tries = 0; tries < 20 && !twin.IsDowned; tries++) // the spawn shield has to run out
        {
            twin.ApplyServerDamage(twin.MaxHealth, twin.Position);
            screens.Run(seconds: 0.5f);
        }

        screens.Until(() => screens.IsShown("Run Result"), atMost: 20f);
        Assert.False(screens.IsShown("Network Party")); // it would stick out from behind the result
        screens.Run(seconds: 2f);

        screens.Choose("Next Role");
        screens.Run(seconds: 1f);

        Assert.False(twin.IsDowned);
        Assert.EndsWith("쓰러짐", screens.TextOf("Role Contribution"));
    }

    /// <summary>
    /// Compares the result texts from before and after the members change their roles, and again
    /// after one has left. The change itself is checked on the heroes: the cycle goes from Ridu to
    /// Zidu to Nox and back to Ridu, so the three move on by one.
    /// </summary>
    [Fact]
    public void TheResultKeepsTheRolesThatWerePlayedWhateverIsPickedForTheRematch()
    {
        using var party = new OnlineParty(players: 3).Begin();
        // Credits the third member, who plays Nox, with control, so that the cards have one
        // expected MVP whose name must survive the change of roles.
        party.Host.Do(host => host.TwinOf(party[2])!.RecordServerControl(20));
        party.DownAll();
        party.Run(seconds: 3f);
        var before = Results(party.Members);
        Assert.All(before, static result => Assert.Contains("★ MVP  ·  NOX", result));
        Assert.Contains("NOX 숙련도", before[2]);

        foreach (var member in party.Members)
            member.Do(static own => own.Session.CycleLocalRematchRole());
        party.Run(seconds: 1f);
        Assert.Equal([HeroRoleId.Zidu, HeroRoleId.Nox, HeroRoleId.Ridu], party.Members.Select(static member => member.Hero.RoleId));
        Assert.Equal(before, Results(party.Members));

        party.Leave(party[2]);
        Assert.Equal(before[..2], Results(party.Members.Take(2)));

        // Without the last line of each card, which tells who is ready.
        static string[] Results(IEnumerable<OnlineParty.Member> members) => [.. members.Select(static member
            => string.Join("\n", new[] { "Role Contribution", "Mastery Breakdown", "Run Statistics" }.Select(name => TextOf(member, name))
                .Concat(Enumerable.Range(1, 3).Select(card => TextOf(member, $"Result Member {card}").Split("\n<color")[0]))))];
    }

    /// <summary>
    /// The awards are made while the latecomer is outside the session: 130 and 500 shards make the
    /// 630 that it owns, and the result has to show that total with +0. Whoever had played comes
    /// back as Nox, with 500 experience and the blessing approved before it left; a newcomer stands
    /// as Ridu, with 130 and no blessing.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverOnlyComesForTheResultSeesItsOwnTotalsWithNothingAdded(bool hasPlayed)
    {
        using var party = new OnlineParty(players: 3).Begin();
        var late = party[2];
        party.Host.Do(host => host.TwinOf(late)!.ServerApproveBlessing(BlessingId.Windstep, selectionToken: 1));
        party.Leave(late);
        if (!hasPlayed)
            late = party.Add();
        late.Do(static _ => MetaProgression.AwardRun(HeroRoleId.Ridu, shards: 130, kills: 0, cleared: false, ExpeditionDifficultyId.Standard));
        late.Do(static _ => MetaProgression.AwardRun(HeroRoleId.Nox, shards: 500, kills: 0, cleared: false, ExpeditionDifficultyId.Standard));
        party.Host.Do(static host => host.Game.PlayerDefeated());

        party.Join(late);
        party.Run(seconds: 3f);

        Assert.EndsWith("회수 파편 +0\n보유 파편 630", TextOf(late, "Reward Breakdown"));
        Assert.Equal(hasPlayed ? "NOX 숙련도 3\n경험치 +0 · 누적 500" : "RIDU 숙련도 2\n경험치 +0 · 누적 130", TextOf(late, "Mastery Breakdown"));
        Assert.EndsWith(hasPlayed ? "바람걸음 ×1" : "획득 없음", TextOf(late, "Run Statistics"));
    }

    [Fact]
    public void AGamepadSearchesFiltersAndJoinsLobbies()
    {
        using var screens = new Screens();
        var steam = Lobbies();
        var bridge = steam.SignIn("Me");
        var friend = screens.AddFriend();
        friend.Do(static () => Launcher.StartHost());
        steam.Add("900", "Mirae", Lobby(ExpeditionDifficultyId.Standard), isFriend: true, friend.App.Options.Machine!.Address);
        screens.Frame();

        // Searches now wait for Answer, so the loop decides when results arrive. Choosing the
        // filter at the end of a turn starts the search that the next turn answers.
        bridge.HoldsAnswers = true;
        screens.Choose("Browse Steam Lobbies");
        Assert.False(screens.IsShown("Hero Selection"));
        // Four lobbies exist: 900 of the friend, and 901 to 903 from Lobbies. Two can be joined,
        // 900 and 901, as 902 is in progress and 903 has another version. One is a friend's, 900,
        // and one is Ascendant, 901. The last filter lets all four through, but the count looks at
        // three rows.
        foreach (var (filter, rows) in ((string, int)[])[("참가 가능", 2), ("친구", 1), ("승천자", 1), ("전체", 3)])
        {
            bridge.Answer();
            screens.Frame();
            Assert.Equal((filter, rows),
                (screens.TextOf("Lobby Search Filter"), Enumerable.Range(1, 3).Count(i => screens.IsShown($"Lobby Result {i}"))));
            // Empty rows must not catch the selection: from the last filled one, Down leads
            // straight to the close button.
            Assert.Equal("Close Lobby Browser",
                screens.App.Ui.Neighbour(screens.Find($"Lobby Result {rows}").Get<UiButton>()!, UiDirection.Down)?.Name);
            screens.Choose("Lobby Search Filter");
        }

        bridge.HoldsAnswers = false;
        bridge.Answer();
        screens.Frame();
        Assert.Equal("Lobby Search Filter", screens.Selected);
        Assert.Contains("Mirae", screens.TextOf("Lobby Result 1"));
        screens.Choose("Lobby Result 1");
        screens.Run(seconds: 1f);
        Assert.True(screens.Game.NetworkReplicaActive);
        Assert.Equal("heroes", screens.Open);
        Assert.StartsWith("방 미리보기 · 표준", screens.TextOf("Lobby Preview"));
        Assert.True(screens.CanUse("Copy Lobby Code"));
        screens.Choose("Invite Friends");
        Assert.Equal(1, bridge.OverlaysOpened);
    }

    [Fact]
    public void AGamepadAnswersInvitesInTheHeroChoiceAndInAFight()
    {
        using var screens = new Screens();
        var bridge = Lobbies().SignIn("Me");
        // A name that is nothing but a space gives way to a general one. Lobby 903 has another
        // version, so accepting joins no session and leaves the reason in the preview line.
        bridge.ReceiveInvite("903", " ");
        screens.Frame();
        Assert.Equal("Steam 초대 · Steam 친구\n방 903", screens.TextOf("Invite Message"));
        screens.Choose("Accept Invite");
        Assert.False(screens.Game.IsInSession || screens.IsShown("Incoming Platform Invite"));
        Assert.EndsWith("대기 중 · 게임 버전이 다른 방입니다", screens.TextOf("Lobby Preview"));

        screens.BeginRun();
        // The line break in the name has to turn into a space, so that a name adds no line to the
        // message.
        bridge.ReceiveInvite("901", "Two\nlines");
        screens.Press(screens.Pad.Start);
        Assert.StartsWith("Steam 초대 · Two lines\n", screens.TextOf("Invite Message"));
        screens.Choose("Decline Invite");
        Assert.False(screens.IsShown("Incoming Platform Invite"));
        Assert.Equal("Resume", screens.Selected);
    }

    /// <summary>
    /// Accepting takes the player into the friend's room, out of a run of its own if there is one.
    /// A menu that is still open then has to close with East and leave the hero choice in view.
    /// </summary>
    [Theory]
    [InlineData(false)] // the hero choice cannot be paused
    [InlineData(true)]
    public void AMenuInWhichAnInviteWasAcceptedCanBeClosed(bool inFight)
    {
        using var screens = new Screens();
        var steam = Lobbies();
        var bridge = steam.SignIn("Me");
        var friend = screens.AddFriend();
        friend.Do(static () => Launcher.StartHost());
        steam.Add("900", "Mirae", Lobby(ExpeditionDifficultyId.Standard), isFriend: true, friend.App.Options.Machine!.Address);
        if (inFight)
            screens.BeginRun();
        bridge.ReceiveInvite("900", "Mirae");
        screens.Press(screens.Pad.Start);
        screens.Choose("Accept Invite");
        screens.Run(seconds: 1f);
        Assert.True(screens.Game.NetworkReplicaActive);

        if (screens.Ui.Pause.IsOpen)
            screens.Press(screens.Pad.East);
        Assert.Equal("heroes", screens.Open);
    }

    /// <summary>
    /// The launch from the showcase is still under way when the host sets out. The player has to
    /// end up in the host's run, with no dialog left open.
    /// </summary>
    [Fact]
    public void AGuestsLaunchGivesWayWhenTheHostSetsOut()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        screens.Press(Key.C);
        screens.Click("Start Selected Hero");
        host.Do(() => GameOf(host).SelectHero(HeroRoleId.Zidu));
        screens.Run(seconds: 0.5f);
        Assert.Equal((false, ""), (screens.Game.ChoosingHero, screens.Open));
    }

    /// <summary>
    /// Removed in the middle of the launch, the player must not slide into a run alone: still
    /// choosing, in no session, with no checkpoint. The same button then has to start a run, so the
    /// broken launch has not blocked it.
    /// </summary>
    [Fact]
    public void AGuestsLaunchBeginsNoRunOfItsOwnWhenThePartyEnds()
    {
        using var screens = new Screens();
        var host = screens.JoinFriend();
        var player = Launcher.Manager.LocalClientId;
        screens.Press(Key.C);
        screens.Click("Start Selected Hero");
        host.Do(() => Launcher.KickPartyMember(player));
        screens.Run(seconds: 2f);
        Assert.Equal((true, false, false), (screens.Game.ChoosingHero, screens.Game.IsInSession, screens.Game.HasCheckpoint));
        screens.Click("Start Selected Hero");
        screens.Until(() => !screens.Game.ChoosingHero, atMost: 2f);
    }

    [Fact]
    public void TheRowThatAwaitsAKeyShowsItInASessionToo()
    {
        using var screens = new Screens();
        screens.JoinFriend();
        screens.OpenSettings();
        screens.Click("Rebind Dash");
        screens.Run(seconds: 0.2f);
        Assert.Equal("대시  ·  …", screens.TextOf("Rebind Dash"));
    }

    [Fact]
    public void RoomCodesAreTypedWithoutOpeningTheShowcase()
    {
        using var screens = new Screens();
        Assert.False(screens.Find("Private Internet Hint").Get<UiLabel>()!.Enabled);
        screens.Choose("Internet Mode Toggle");
        Assert.True(screens.Find("Private Internet Hint").Get<UiLabel>()!.Enabled);
        Assert.True(screens.IsShown("Internet Room and Voice"));
        Assert.DoesNotContain((string[])["Copy Private Room", "Enable Private Microphone", "Browse Steam Lobbies"], screens.CanUse);
        screens.Choose("Mute Voice Playback");
        Assert.Equal("음성 듣기", screens.TextOf("Mute Voice Playback"));

        screens.Click("Address");
        // The field takes 32 of the 40 characters. The C key pressed while it has the focus must
        // not open the showcase, and the typed code must not stay behind as an address when the
        // internet mode is switched off.
        screens.Input.Type(new string('c', 40));
        screens.Press(Key.C);
        Assert.Equal(("heroes", new string('c', 32)), (screens.Open, screens.TextOf("Address")));
        screens.Click("Join");
        Assert.Equal("방 코드가 올바르지 않습니다", screens.TextOf("Platform Session"));
        screens.Click("Internet Mode Toggle");
        Assert.Equal("127.0.0.1", screens.TextOf("Address"));
    }

    /// <summary>
    /// The rows close in on the limits from both sides. A gain of 0.3 does not lower the panel even
    /// after 5 s, while a gain of 0.4 does so somewhere between 1.1 and 1.3 s. Two warnings fewer
    /// lower it between 0.1 and 0.2 s. A hidden hero needs no wait, unless the other place hides
    /// the hero as well, in which case the panel stays.
    /// </summary>
    [Theory]
    //          lowered  above: score, warnings, hero  below            seconds  lowered then
    [InlineData(false,   0.6f, 0, false,               0.3f, 0, false,  5.0,     false)] // not better by the margin
    [InlineData(false,   0.6f, 0, false,               0.2f, 0, false,  1.1,     false)]
    [InlineData(false,   0.6f, 0, false,               0.2f, 0, false,  1.3,     true)]
    [InlineData(false,   0.0f, 2, false,               0.0f, 0, false,  0.2,     true)]
    [InlineData(false,   0.0f, 2, false,               0.0f, 0, false,  0.1,     false)]
    [InlineData(false,   0.0f, 0, true,                9.0f, 3, false,  0.0,     true)] // the hero at once, whatever else
    [InlineData(true,    0.0f, 0, true,                0.2f, 0, true,   5.0,     true)]
    [InlineData(true,    0.04f, 0, false,              0.04f, 0, false, 1.3,     false)] // back up when both are clear
    public void ThePartyPanelStandsWhereItHidesLess(bool isLowered, float upper, int upperWarnings, bool hidesHeroAbove,
        float lower, int lowerWarnings, bool hidesHeroBelow, double seconds, bool expected)
        => Assert.Equal(expected, PartyHudPlacement.PrefersLower(isLowered, new(upper, upperWarnings, hidesHeroAbove),
            new(lower, lowerWarnings, hidesHeroBelow), seconds));

    [Fact]
    public void InANarrowWindowThePartyPanelGetsOutOfTheHerosWay()
    {
        using var screens = new Screens(1024, 600);
        screens.Click("Host");
        screens.AddGuest();
        screens.BeginRun();
        var camera = screens.App.Graphics.GameCamera!;
        // Camera and hero are switched off so that neither moves the hero away from the spot
        // beneath the panel.
        camera.Get<FollowCamera>()!.Enabled = false;
        screens.Game.Player.Enabled = false;
        // Both values are read before the loop starts: the first turn expects the panel to leave
        // its present place, the second to return to it, and each move has to happen within one
        // frame.
        foreach (var isLowered in (bool[])[!screens.Ui.Party.Placement.IsLowered, screens.Ui.Party.Placement.IsLowered])
        {
            // Divided by the window size, the panel's centre becomes a viewport position between 0
            // and 1. Screen Y counts upward, so a lowered panel has its centre below 200 of 600.
            var under = screens.Rect("Network Party").ScreenRect.Center / new Vector2(1024f, 600f);
            screens.Game.Player.Position = camera.ViewportToWorld(new(under, 25f));
            screens.Frame();
            Assert.Equal(isLowered, screens.Rect("Network Party").ScreenRect.Center.Y < 200f);
        }
    }

    [Fact]
    public void TheScreensOfASessionAllocateNothingWhileNothingChanges()
    {
        using var screens = new Screens(1024, 600);
        var host = screens.JoinFriend();
        AssertQuiet("gathering");
        SetOut(screens, host);
        screens.ClearRoom(host);
        AssertQuiet("route");
        host.Do(() => GameOf(host).ChooseRoute(0));
        AssertQuiet("blessing");
        host.Do(() => GameOf(host).ObjectiveFailed("AEGIS WARD DESTROYED"));
        AssertQuiet("result");

        // Four seconds let the screen settle. The two readings enclose the player's frame alone;
        // the host's frame comes after them, so it keeps the session going without being counted.
        // A frame is quiet when the thread's total of allocated bytes has not changed.
        void AssertQuiet(string moment)
        {
            screens.Run(seconds: 4f);
            var quietFrames = 0;
            for (var i = 0; i < 60; i++)
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                screens.App.Frame();
                quietFrames += GC.GetAllocatedBytesForCurrentThread() == before ? 1 : 0;
                host.Frame();
            }

            Assert.True(quietFrames >= 59, $"{moment}: only {quietFrames} of 60 frames"); // now and then the runtime itself takes some bytes
        }
    }

    /// <summary>
    /// Leads one party through the screens of a session and collects flaws instead of failing at
    /// the first, so a single run names them together with the moment at which they were seen.
    /// </summary>
    [Theory]
    [InlineData(1024, 600, GameLanguage.Korean, UiScaleSettings.Default)]
    [InlineData(1024, 600, GameLanguage.English, UiScaleSettings.Default)]
    [InlineData(1024, 600, GameLanguage.Japanese, UiScaleSettings.Default)]
    [InlineData(1024, 600, GameLanguage.Spanish, UiScaleSettings.Default)]
    [InlineData(1024, 600, GameLanguage.Spanish, UiScaleSettings.ExtraLarge)]
    [InlineData(1280, 720, GameLanguage.English, UiScaleSettings.Default)]
    [InlineData(1920, 1080, GameLanguage.Japanese, UiScaleSettings.Default)]
    [InlineData(2400, 1080, GameLanguage.Spanish, UiScaleSettings.ExtraLarge)]
    [InlineData(960, 1080, GameLanguage.English, UiScaleSettings.Default)] // beside another window
    [InlineData(960, 1080, GameLanguage.Spanish, UiScaleSettings.ExtraLarge)]
    public void EveryTextCanBeReadAndNoPanelCoversAnother(int width, int height, GameLanguage language, int uiSize)
    {
        using var screens = new Screens(width, height);
        GameLocalization.Select(language, persist: false);
        UiScaleSettings.Set(uiSize);
        var flaws = new List<string>();
        screens.Frame();
        screens.Click("Internet Mode Toggle");
        Look("relay");
        screens.Click("Internet Mode Toggle");

        // The platform in use is kept here and put back after the lobby screens, so the session
        // that follows runs on the one that Screens started with.
        var mock = PlatformServices.Current;
        var bridge = Lobbies().SignIn("Me");
        screens.Frame();
        screens.Click("Browse Steam Lobbies");
        Look("lobbies");
        bridge.ReceiveInvite("903", "Bartholomew the Unhurried");
        Look("invite over lobbies");
        screens.Click("Close Lobby Browser");
        Look("invite");
        screens.Click("Accept Invite");
        Look("other version");
        PlatformServices.Install(mock);

        var host = screens.JoinFriend();
        screens.AddGuest(host);
        Look("gathering");
        screens.Press(Key.H);
        Look("hub");
        screens.Press(Key.C);
        Look("showcase");
        screens.Press(Key.C);
        SetOut(screens, host);
        // Nobody casts a vote here; the boons have to appear within 15 s all the same.
        host.Do(static () => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.VaultCustodian));
        screens.Until(() => screens.IsShown("Persistent Party Boons"), atMost: 15f);
        Look("fight");
        screens.ClearRoom(host);
        Look("route");
        host.Do(() => GameOf(host).ChooseRoute(0));
        Look("blessing");
        // The player joined before the other guest and so follows the host, which is why the run
        // can later be ended on the player's own game.
        host.App.Options.Machine!.IsCut = true;
        screens.Until(() => screens.IsShown("Recovery Frame"), atMost: 10f);
        Look("recovery");
        screens.Until(() => !screens.IsShown("Recovery Frame"), atMost: 15f);
        screens.Run(seconds: 4f);
        screens.Press(Key.Escape);
        // The open menu covers other panels on purpose, so the overlap check is narrowed to those
        // that have to stand side by side with it. The result does the same further down.
        Look("menu", "Paused", "Network Party");
        screens.Press(Key.Escape);
        screens.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        screens.Run(seconds: 2f);
        Look("result", "Run Result", "Platform Session", "Menu Selection Prompt");
        Assert.True(flaws.Count == 0, string.Join("\n", flaws));

        // Half a second lets a change of screen finish before the texts are examined. Given no
        // names, it compares those in Panels.
        void Look(string moment, params string[] panels)
        {
            screens.Run(seconds: 0.5f);
            flaws.AddRange(screens.FindFlaws().Select(flaw => $"{moment}: {flaw}"));
            var shown = (panels.Length > 0 ? panels : Panels).Where(screens.IsShown).ToArray();
            // The ordinal comparison takes a pair once and leaves out a panel paired with itself:
            // the menu and the party panel are compared in one order only.
            flaws.AddRange(
                from one in shown
                from other in shown
                where string.CompareOrdinal(one, other) < 0 && screens.Rect(one).ScreenRect.Overlaps(screens.Rect(other).ScreenRect)
                select $"{moment}: {one} and {other} overlap");
        }
    }

    /// <summary>
    /// Panels that must not overlap wherever two of them are shown together. IsShown is false for a
    /// name that is not in the tree, so a renamed panel drops out of the check unnoticed unless its
    /// name changes here too.
    /// </summary>
    private static string[] Panels =>
    [
        "Platform Session", "Internet Mode", "Internet Room and Voice", "Steam Lobby Browser", "Incoming Platform Invite", "Network Party",
        "Hero Selection", "Pellwick Hub", "Interactive Character Showcase", "Expedition Route", "Upgrade Selection", "UI Language", "Settings",
    ];

    private static string TextOf(OnlineParty.Member member, string name) => member.App.Scene.Find(name)!.GetInChildren<UiLabel>()!.Text;

    private static TovrinGame GameOf(TestApp friend) => friend.Scene.First<TovrinGame>()!;

    /// <summary>
    /// Three lobbies that differ in what the filters look at: 901 is open and Ascendant, 902 in
    /// progress, 903 of another version. The row counts and the invites in the tests rest on these,
    /// so a change here has to be followed there.
    /// </summary>
    private static ScriptedSteam Lobbies()
    {
        var steam = new ScriptedSteam();
        steam.Add("901", "Bartholomew the Unhurried", Lobby(ExpeditionDifficultyId.Ascendant));
        steam.Add("902", "Busy", Lobby(ExpeditionDifficultyId.Story, PlatformLobbyState.InProgress));
        steam.Add("903", "Oldtimer", Lobby(ExpeditionDifficultyId.Story, version: "0.0.1"));
        return steam;
    }

    /// <summary>
    /// Without a version the lobby gets the game's own and counts as compatible; the protocol
    /// version is the current one in either case.
    /// </summary>
    private static PlatformLobbyMetadata Lobby(ExpeditionDifficultyId difficulty, PlatformLobbyState state = PlatformLobbyState.Open,
        string? version = null)
        => new(version ?? NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion, difficulty, 1, state);

    /// <summary>The player joins two friends, of whom the second would follow the host, and the run begins.</summary>
    private static (TestApp Host, TestApp Successor) SetOutWithFriends(Screens screens)
    {
        var host = screens.AddFriend();
        host.Do(static () => Launcher.StartHost());
        // The order of joining decides who follows the host, so this friend has to come in before
        // the player does.
        var successor = screens.AddGuest(host);
        screens.Write("Address", host.App.Options.Machine!.Address);
        screens.Click("Join");
        screens.Run(seconds: 2f);
        SetOut(screens, host);
        return (host, successor);
    }

    /// <summary>
    /// The host's choice of a hero starts the run for the whole party. The 2.5 s let the hero
    /// introduction pass, on the friends' side too, since Screens.Run moves them along.
    /// </summary>
    private static void SetOut(Screens screens, TestApp host)
    {
        host.Do(() => GameOf(host).SelectHero(HeroRoleId.Ridu));
        screens.Run(seconds: 2.5f);
    }
}
