namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What a player does on the screens to get into a party, into its next run, and out of it.</summary>
internal sealed class Gathering(Player player, Expedition expedition, Options options)
{
    private const string Strip = "Platform Session";
    private const string Menu = "Paused";
    private const string LeaveButton = "Pause Leave Expedition";
    private const int MostLeavePresses = 6; // the menu asks once more, and a screen that opens meanwhile swallows a press
    private const float Patience = 60f;
    private const float SecondsToChoose = 3f;

    private readonly TovrinGame game = player.Game;
    private readonly NetworkSessionLauncher session = player.Session;

    public Script Host(int players)
    {
        yield return ChooseWay();
        yield return player.Click(Strip, "Host");
        yield return player.WaitUntil(() => session.IsHost, atMost: 2f, () => $"Hosting did not begin: {session.SessionNotice}");
        if (session.PrivateRelay is { } relay)
        {
            yield return player.WaitUntil(() => relay.Ready, atMost: 12f, () => $"The room did not open: {session.SessionNotice}");
            options.Log.WriteLine($"room {relay.RoomCode}");
        }

        yield return expedition.SetUp();
        yield return player.WaitUntil(() => session.ConnectedPlayers >= players, Patience,
            () => $"Only {session.ConnectedPlayers} of {players} players came.");
        yield return player.Wait(SecondsToChoose);
        yield return player.Look("gathering");
        yield return expedition.Start();
        yield return expedition.Play();
    }

    /// <summary>Presses Join until the host admits this player, who may find the run under way.</summary>
    public Script Join(string address, HeroRoleId role)
    {
        yield return player.Wait(0.5f);
        yield return ChooseWay();
        yield return player.Type(Strip, "Address", address);
        for (var end = player.Now + Patience; game.Party.OwnTwin == null || !game.NetworkReplicaActive;)
        {
            if (player.Now > end)
                throw new StuckException($"The host did not admit this player: {session.SessionNotice}");
            if (!game.IsInSession)
                yield return player.Click(Strip, "Join");
            yield return player.Wait(0.5f);
        }

        if (game.ChoosingHero)
        {
            yield return player.Click(Expedition.HeroChoice, HeroRoleCatalog.Get(role).DisplayName);
            yield return player.Wait(1f);
            yield return player.Look("gathering");
            yield return player.WaitUntil(() => !game.ChoosingHero, Patience, () => "The host did not start the run.");
        }

        yield return expedition.Play();
    }

    public Script Rematch()
    {
        for (var end = player.Now + Patience; game.HasEnded;)
        {
            if (player.Now > end)
                throw new StuckException($"The rematch did not start: {session.RematchReadyCount} ready, {session.SessionNotice}");
            if (!session.IsLocalRematchReady)
                yield return player.Click(Expedition.Result, "Restart");
            yield return player.WaitUntil(() => !game.HasEnded, atMost: 2f);
        }

        yield return expedition.Play();
    }

    public Script Leave()
    {
        expedition.LetGo();
        for (var presses = 0; presses < MostLeavePresses && session is { IsRunning: true, HasHostMigrationPlan: false }; presses++)
        {
            if (player.Sees(Menu, LeaveButton))
                yield return player.Click(Menu, LeaveButton);
            else if (player.Sees(Strip, "Leave or Rejoin"))
                yield return player.Click(Strip, "Leave or Rejoin");
            else
                player.App.Input.Tap(Key.Escape);
            yield return player.Wait(0.5f); // sooner it would be a double click
        }

        yield return player.WaitUntil(() => !game.IsInSession && game.ChoosingHero, atMost: 10f, () => $"Leaving failed: {session.SessionNotice}");
    }

    private Script ChooseWay()
    {
        yield return null; // in real time the first frame alone outlasts the wait, and the screen it opens ignores early clicks
        yield return player.Wait(0.5f);
        if (options.Relay is not [])
            yield return player.Click("Internet Mode", "Internet Mode Toggle");
    }
}
