/*
 * Plays short scripts that bring a multiplayer session to a certain screen. Each entry of All is a
 * list of chapters; Tell runs them one after another and sets isTold at the end, which IsReady
 * reports. Gather creates the friends' games on the same line, chooses the host and lets the
 * others join, and Step then advances each friend by one frame for each frame of the page. Code
 * meant for another game goes through In, as Game and Session mean the game that is entered.
 * Chapters that use host or friends need Gather first, and those that use steam need SignIn.
 */
using Pellwicks.Tovrin.NetEnemies;
using Pellwicks.Tovrin.UiScreens;
using Story = System.Collections.Generic.IEnumerable<Tarnu.Engine.Wait>;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>The screens of a session. The friends are games of their own, without a window, on a line in memory.</summary>
public sealed class PartyPage : Page
{
    private const float RoundTripSeconds = 0.08f;

    private readonly List<App> friends = [];
    /// <summary>
    /// Called once, in Tell. The chapters are iterators, so building the array runs none of their
    /// code; each begins when the one before it has ended.
    /// </summary>
    private Func<PartyPage, Story[]> chapters = null!;
    /// <summary>
    /// The app that hosts, either the page's own or the first friend's. Null until Gather has
    /// chosen.
    /// </summary>
    private App host = null!;
    private ScriptedSteamBridge steam = null!;
    private float pictureAt;
    private bool isTold;

    /// <summary>
    /// The order within an entry matters, and a name given to Click must be that of an object in
    /// the interface. KnockDown and LoseFriend also expect the page's own game to host.
    /// </summary>
    public static IEnumerable<(string Name, Func<Scene, Page> Open)> All =>
    [
        ("party-lobbies", Open(static p => [p.SignIn(), p.Click("Browse Steam Lobbies")])),
        ("party-other-version", Open(static p => [p.SignIn(), p.Invited("10970009"), p.Click("Accept Invite")])),
        ("party-invite", Open(static p => [p.SignIn(), p.Invited("10970001")])),
        ("party-invite-in-play", Open(static p => [p.SignIn(), p.Click("Ridu"), Seconds(4f), p.Invited("10970001")])),
        ("party-relay", Open(static p => [p.Click("Internet Mode Toggle")])),
        ("party-gathers", Open(static p => [p.Gather(isHost: true)])),
        ("party-gathers-as-guest", Open(static p => [p.Gather(isHost: false), p.Click("Nox")])),
        ("party-showcase", Open(static p => [p.Gather(isHost: true), p.Click("Character Showcase")])),
        ("party-fights", Open(static p => [p.Gather(isHost: false), p.Click("Nox"), p.SetOut(), Seconds(3f)])),
        ("party-moves", Open(static p => [p.Gather(isHost: false), p.Click("Nox"), p.SetOut(), p.MoveFriends()])),
        ("party-menu", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.Click("Pause")])),
        ("party-votes", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.Vote()])),
        ("party-votes-by-gamepad", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.Vote(), p.TakeGamepad()])),
        ("party-boons", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.Vote(), p.WinBoon()])),
        ("party-boon-won", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.Vote(), p.WinBoon(shownSeconds: 0f)], pictureAt: 0.3f)),
        ("party-synergy", Open(static p => [p.Gather(isHost: false), p.MeetWarden(), p.ChargeSynergy()])),
        ("party-rune-lands", Open(static p => [p.Gather(isHost: false), p.MeetWarden(),
            p.Survive(static () => CombatFeedback.LocalBossRuneResultSequence > 0)], pictureAt: 0.25f)),
        ("party-boss-adapts", Open(static p => [p.Gather(isHost: false), p.MeetWarden(),
            p.Survive(static () => EnemyAnnouncements.BossRuneAdaptAnnouncementSequence > 0)])),
        ("party-route", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.ClearRoom()])),
        ("party-waits-for-blessings", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.ClearRoom(), p.ChooseRoute(), p.Click("Blessing 1")])),
        ("party-not-ready", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.ClearRoom(), p.ChooseRoute(), p.Click("Blessing 1"),
            p.Click("Pause"), p.Click("Party Ready"), p.Click("Resume")])),
        ("party-member-down", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.KnockDown(HeroRoleId.Nox)])),
        ("party-waits-for-rescuer", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.LoseFriend(), p.KnockDown(HeroRoleId.Nox),
            p.KnockDown(HeroRoleId.Ridu)])),
        ("party-recovery", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.LoseHost(HostRecoveryTransitionStage.Synchronizing)])),
        ("party-recovered", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.LoseHost(HostRecoveryTransitionStage.Complete)])),
        ("party-recovery-failed",
            Open(static p => [p.Gather(isHost: false), p.SetOut(), p.LoseFriends(), p.LoseHost(HostRecoveryTransitionStage.Failed)])),
        ("party-removed", Open(static p => [p.Gather(isHost: false), p.SetOut(), p.RemovePlayer()])),
        ("party-handover-failed", Open(static p => [p.SignIn(), p.Gather(isHost: true), p.SetOut(), p.FailHandover(), p.Click("Pause")])),
        ("party-result-reconnecting", Open(static p => [p.Gather(isHost: false, isSuccessor: true), p.Click("Nox"), p.SetOut(), p.LoseRun(),
            p.LoseFriends(), p.LoseHost(HostRecoveryTransitionStage.Complete), Seconds(2.5f)])),
        ("party-result", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.LoseRun(), p.Click("Restart")])),
        ("party-result-missing", Open(static p => [p.Gather(isHost: true), p.SetOut(), p.LoseRun(), p.LoseFriend(), p.Click("Result Member 2")])),
    ];

    public override bool IsReady => isTold;
    public override float PictureAt => pictureAt;

    /// <summary>
    /// Read anew at each use and never kept, because inside In it gives the friend's game and
    /// outside it the page's own.
    /// </summary>
    private static TovrinGame Game => App.Current.Scene.First<TovrinGame>()!;
    private static NetworkSessionLauncher Session => NetworkSessionLauncher.Active!;

    protected override void FirstRun()
    {
        // The friends' machines are added to this same line, so the delay of 80 milliseconds holds
        // for the whole party.
        App.Options.Machine!.Line.RoundTripSeconds = RoundTripSeconds;
        GameStart.Begin(App);
        Run(Tell());
    }

    protected override void Step(float dt)
    {
        foreach (var friend in friends)
            friend.Frame();
    }

    protected override void Destroyed() => friends.ForEach(static friend => friend.Dispose());

    private static Func<Scene, Page> Open(Func<PartyPage, Story[]> chapters, float pictureAt = 0.6f) => scene =>
    {
        var page = scene.Create<PartyPage>("Party");
        (page.chapters, page.pictureAt) = (chapters, pictureAt);
        return page;
    };

    private static Story Seconds(float seconds) => [Wait.RealSeconds(seconds)];

    private static void In(App game, Action action)
    {
        // Leaves the other game when the action ends, even by an exception. A chapter must
        // therefore do its waiting outside of the action.
        using var entered = game.Enter();
        action();
    }

    private IEnumerator<Wait> Tell()
    {
        // Passes on each wait of each chapter in turn, which makes one long coroutine of them.
        foreach (var wait in chapters(this).SelectMany(static chapter => chapter))
            yield return wait;
        isTold = true;
    }

    private Story Click(string name)
    {
        // Half a second lets the screen come up before the element is looked for. A name that is
        // not there ends the story with an exception.
        yield return Wait.RealSeconds(0.5f);
        App.Input.MoveMouse(Scene.First<TovrinRuntimeUi>()!.Owner.Find(name)!.Get<UiRect>()!.ScreenRect.Center);
        App.Input.Tap(App.Input.Mouse.LeftButton);
        yield return Wait.RealSeconds(0.3f);
    }

    private Story SignIn()
    {
        // The lobbies cover different cases for the list: a friend's, one with a long name, one
        // without a name, and one of another game version, which the story about versions is
        // invited to.
        var lobbies = new ScriptedSteam();
        var version = NetworkSessionLauncher.CurrentProtocolVersion;
        lobbies.Add("10970001", "Mirae",
            new(NetworkSessionLauncher.GameVersion, version, ExpeditionDifficultyId.Standard, 2, PlatformLobbyState.Open), isFriend: true);
        lobbies.Add("10970002", "Bartholomew the Unhurried",
            new(NetworkSessionLauncher.GameVersion, version, ExpeditionDifficultyId.Ascendant, 1, PlatformLobbyState.Open));
        lobbies.Add("10970003", "", new(NetworkSessionLauncher.GameVersion, version, ExpeditionDifficultyId.Story, 1, PlatformLobbyState.Open));
        lobbies.Add("10970009", "Oldtimer", new("0.0.1", version, ExpeditionDifficultyId.Story, 1, PlatformLobbyState.Open));
        steam = lobbies.SignIn("Player");
        // Nothing here has to wait, but the yield makes the method an iterator. Its body thus runs
        // in its turn and not when the array of chapters is built.
        yield break;
    }

    private Story Invited(string lobby)
    {
        steam.ReceiveInvite(lobby, "Mirae");
        yield break;
    }

    private Story Gather(bool isHost, bool isSuccessor = false)
    {
        // Counts from 1 because the page's own game takes one of the places. Each friend gets a
        // seed of its own, beginning with 2, and the page's fixed step, so that the games keep the
        // same pace.
        for (var i = 1; i < NetworkSessionLauncher.MaximumPlayers; i++)
        {
            var friend = new App(new() { FixedStep = App.Options.FixedStep, Seed = 1 + i, Machine = App.Options.Machine!.Line.AddMachine() });
            friends.Add(friend);
            In(friend, () => GameStart.Begin(friend));
        }

        // Gives the new games a frame before one of them is asked to host.
        yield return Wait.NextFrame;
        host = isHost ? App : friends[0];
        In(host, static () => Session.StartHost());
        var role = HeroRoleId.Ridu;
        // The page's game normally joins after the friends; as successor it joins before them.
        // Whichever game hosts is left out.
        foreach (var guest in (isSuccessor ? friends.Prepend(App) : friends.Append(App)).Where(game => game != host))
        {
            In(guest, () =>
            {
                // The address is read from the host's machine, while Session here is the guest's,
                // since the guest has been entered.
                Session.SetClientAddress(host.Options.Machine!.Address);
                Session.StartClient();
            });
            yield return Wait.RealSeconds(1f);
            // Ridu is left for the host, and each friend that joins takes the next role in the
            // enum. The page's own game gets no role here, so a story can pick one with Click.
            if (guest != App)
                In(guest, () => Game.SelectHero(++role));
        }

        yield return Wait.RealSeconds(0.5f);
    }

    private Story SetOut()
    {
        // The guests have joined by now, and the host makes its choice last. The wait covers the
        // start of the run.
        In(host, static () => Game.SelectHero(HeroRoleId.Ridu));
        yield return Wait.RealSeconds(3f);
    }

    /// <summary>The friends run apart, attacking as they go.</summary>
    private Story MoveFriends()
    {
        // The first friend gets A and the second D. The keys are pressed and not released, so both
        // go on running after the chapter has ended.
        foreach (var (friend, key) in friends.Zip([Key.A, Key.D]))
        {
            friend.Input.Press(key);
            friend.Input.Tap(Key.Space);
        }

        yield break;
    }

    private Story Vote()
    {
        // The host opens the vote, and half a second lets it reach the others before the page's
        // own game answers. The friends have not voted yet; WinBoon does that for them.
        In(host, static () => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.VaultCustodian));
        yield return Wait.RealSeconds(0.5f);
        NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(1);
    }

    private Story WinBoon(float shownSeconds = 1f)
    {
        // The friends choose the same relic as Vote did, so the party agrees. With shownSeconds at
        // 0 the story ends right at the win.
        friends.ForEach(static friend => In(friend, static () => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(1)));
        yield return Wait.RealSeconds(shownSeconds);
    }

    /// <summary>Wins the rooms on the way in no time, and brings the Vevi Vavedi into its last phase.</summary>
    private Story MeetWarden()
    {
        // Seed and difficulty must be set before SetOut, as the run is planned from them.
        In(host, static () => FightPage.PlanWarden(Game));
        foreach (var wait in SetOut())
            yield return wait;
        // Asks the page's own game and not the host's, so a guest goes on until the last phase has
        // reached its own screen.
        while (!Game.Enemies.Exists(static enemy => enemy is { IsBoss: true, BossPhase: 3 }))
        {
            // Every game takes a step for itself, because each player picks a blessing of their
            // own, while routes, rooms and the boss are left to the host.
            foreach (var game in friends.Append(App))
                In(game, () => StepTowardLastPhase(isHost: game == host));
            yield return Wait.NextFrame;
        }

        yield return Wait.RealSeconds(2f);
    }

    private static void StepTowardLastPhase(bool isHost)
    {
        // An open choice of blessings comes before all else, also on guests. The boss is worn down
        // by one small hit a frame, and not while its presentation plays.
        if (Game.Phase == RunPhase.BlessingChoice)
            Game.ChooseBlessing(0);
        else if (isHost && Game.ChoosingRoute)
            Game.ChooseRoute(0);
        else if (isHost && Game.CurrentRoom.Type != ExpeditionRoomType.Boss)
            RunPage.WinRoom(Game);
        else if (isHost && Game.Enemies.Find(static enemy => enemy is { IsBoss: true, BossPhase: < 3 }) is { } boss
            && !Game.IsBossPresentationPlaying)
            FightPage.WearDown(boss);
    }

    private Story Survive(Func<bool> until)
    {
        while (!until())
        {
            // Healing is done on the host for all players, a little in each frame, so that the
            // party lasts until the boss has done what the story waits for. The condition itself
            // is read in the page's own game.
            In(host, static () => CoopNetworkPlayer.ActivePlayers.ForEach(static player => player.ApplyServerHealing(1f)));
            yield return Wait.NextFrame;
        }
    }

    private Story ChargeSynergy()
    {
        In(host, static () =>
        {
            var boss = Game.Enemies.Find(static enemy => enemy.IsBoss)!;
            // The mark is set first, then the skills of two roles are registered directly on the
            // boss, so no hero has to aim or hit.
            boss.ApplyRiftMark(5f);
            boss.Get<NetworkEnemyAgent>()!.Synergy.RegisterServerRoleSkill(HeroRoleId.Ridu);
            boss.Get<NetworkEnemyAgent>()!.Synergy.RegisterServerRoleSkill(HeroRoleId.Nox);
        });
        yield return Wait.RealSeconds(1f);
    }

    private Story ClearRoom()
    {
        // The host wins the room again in each frame until the choice of route has arrived in the
        // page's own game.
        while (!Game.ChoosingRoute)
        {
            In(host, static () => RunPage.WinRoom(Game));
            yield return Wait.NextFrame;
        }
    }

    private Story TakeGamepad()
    {
        var pad = App.Input.ConnectGamepad("Gamepad");
        // Gives the game time to take up the new gamepad before the press. The button is then held
        // for a tenth of a second and released, for a single move to the right.
        yield return Wait.RealSeconds(0.2f);
        App.Input.Press(pad.Dpad.Right);
        yield return Wait.RealSeconds(0.1f);
        App.Input.Release(pad.Dpad.Right);
    }

    private Story ChooseRoute()
    {
        In(host, static () => Game.ChooseRoute(0));
        yield return Wait.RealSeconds(0.5f);
    }

    private Story FailHandover()
    {
        Session.CancelHostTransfer();
        // The failure must be in place before the session is left, so that the handover meets it.
        // The story then waits until the game offers another try.
        steam.Failure = "NO ANSWER";
        Session.LeaveSession();
        while (!Session.HostTransferRetryAvailable)
            yield return Wait.NextFrame;
    }

    private Story LoseFriends()
    {
        // Cuts the line without a farewell, unlike LoseFriend, which leaves the session properly.
        // If a friend hosts, the host is cut off too.
        friends.ForEach(static friend => friend.Options.Machine!.IsCut = true);
        yield break;
    }

    private Story KnockDown(HeroRoleId role)
    {
        var twin = CoopNetworkPlayer.ActivePlayers.Find(player => player.RoleId == role)!;
        // Waits a frame, deals damage worth the full health and looks again, until the player is
        // down. The damage is dealt in the page's own game, which therefore has to be the host.
        for (; !twin.IsDowned; twin.ApplyServerDamage(twin.MaxHealth, twin.Position))
            yield return Wait.NextFrame;
    }

    private Story LoseHost(HostRecoveryTransitionStage until)
    {
        host.Options.Machine!.IsCut = true;
        // Compares for equality, so the stage asked for has to last until a frame in which the
        // story looks.
        while (Session.RecoveryTransitionStage != until)
            yield return Wait.NextFrame;
    }

    private Story LoseFriend()
    {
        In(friends[0], static () => Session.LeaveSession());
        yield return Wait.RealSeconds(1f);
    }

    /// <summary>The host shows the player the door, and an own expedition still waits.</summary>
    private Story RemovePlayer()
    {
        // Taken before the host is entered, since Session inside In would give the host's own
        // number.
        var own = Session.Manager.LocalClientId;
        // Saved while the run still exists; after the removal there would be no room left to save.
        ExpeditionCheckpoint.Save(Game, ExpeditionCheckpointStage.RoomStart, party: "");
        In(host, () => Session.KickPartyMember(own));
        while (!Game.ChoosingHero)
            yield return Wait.NextFrame;
    }

    private Story LoseRun()
    {
        // Failing the objective on the host ends the run for the party, and two seconds let the
        // result reach the other screens.
        In(host, static () => Game.ObjectiveFailed("AEGIS WARD DESTROYED"));
        yield return Wait.RealSeconds(2f);
    }
}
