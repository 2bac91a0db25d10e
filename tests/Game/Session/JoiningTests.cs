using System.Text;

namespace Pellwicks.Tovrin.Tests.Session;

public sealed class JoiningTests
{
    [Fact]
    public void ThreeGatherInTheHeroChoiceAndAFourthReadsThatThePartyIsFull()
    {
        using var party = new OnlineParty(players: 3, roundTripSeconds: 0.15f);
        var fourth = party.Add();

        party.BeginJoining(fourth);
        party.Until(() => fourth.Session.IsIdle, atMost: 1f);
        party.Run(seconds: 1f);

        Assert.Equal("LOBBY FULL", fourth.Session.SessionNotice);
        Assert.All(party.Members, static member => Assert.True(member.Game.ChoosingHero));
        Assert.Equal(3, party[1].Session.ConnectedPlayers);
        Assert.InRange(Vector3.Distance(new(-2.078f, 1f, -1.2f), party[1].TwinOf(party[2])!.Position), 0f, 0.05f);
        Assert.Matches(@"^FAIR · 1\d\d MS · J\d+$", party[1].Session.NetworkDiagnosticsSummary.ToString());
        Assert.Equal(3, party.Host.Ask(static _ => PlatformServices.Current.CurrentLobby!.Metadata!.MemberCount));
    }

    [Fact]
    public void ALockedPartyTakesOnlyItsOwnBackAndARemovedPlayerIsNoLongerOneOfThem()
    {
        using var party = new OnlineParty(players: 3);
        var (host, removed, away) = (party[0], party[1], party[2]);
        host.Do(static own => own.Session.ToggleLobbyLock());

        host.Do(static own => own.Session.KickPartyMember(1)); // the successor, who must not become a host over it
        away.Do(static own => own.Session.LeaveSession());
        party.Run(seconds: 3f);
        Assert.Equal(("REMOVED BY HOST", "LEFT NETWORK SESSION"), (removed.Session.SessionNotice, away.Session.SessionNotice));
        Assert.True(removed.Session.IsIdle && !removed.Game.NetworkReplicaActive);

        removed.Do(static own => own.Session.RejoinLastSession());
        away.Do(static own => own.Session.RejoinLastSession());
        party.Run(seconds: 1f);
        Assert.Equal("LOBBY LOCKED BY HOST", removed.Session.SessionNotice);
        Assert.Equal(1, away.Session.LocalPlayer!.RestoreRevision);
    }

    [Fact]
    public void AGuestSeesItsOwnHeroInTheColoursThatItsFriendsSee()
    {
        using var party = new OnlineParty(players: 1);
        var guest = party.Add();
        guest.Do(static _ =>
        {
            SaveGameRepository.Data.Progression = new() { BankedShards = 900, Roles = [new() { Experience = 600 }] };
            MetaProgression.InvalidateCache();
        });

        PutOn(PellwickCosmeticId.Radiant);
        party.Join(guest);
        AssertSeenIn(PellwickCosmeticId.Radiant);
        PutOn(PellwickCosmeticId.Eclipse); // while the host waits
        party.Run(seconds: 0.5f);
        AssertSeenIn(PellwickCosmeticId.Eclipse);

        void PutOn(PellwickCosmeticId palette)
            => guest.Do(_ => Assert.True(MetaProgression.TryAcquireOrEquipCosmetic(HeroRoleId.Ridu, palette, out var _)));

        void AssertSeenIn(PellwickCosmeticId palette)
            => Assert.Equal((palette, palette), (guest.Hero.Visual.CosmeticId, party.Host.TwinOf(guest)!.PresentationVisual.CosmeticId));
    }

    [Fact]
    public void PlayersOfEqualNamesAreToldApartAndKeepTheirNumbersUnderTheNextHost()
    {
        using var party = new OnlineParty(players: 3);
        Assert.Equal(["LOCAL…", "P2 LO…", "P3 LO…"], NamesSeenBy(party[2]));

        party.Leave(party[1]);
        party.Join(party[1]);
        party.Run(seconds: 3f); // until everybody knows the next host
        party.Quit(party.Host);
        party.Until(() => party.Members.All(static member => member.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false }));
        Assert.Equal(["P2 LO…", "P3 LO…"], NamesSeenBy(party[0]));

        IEnumerable<string> NamesSeenBy(OnlineParty.Member viewer) // where a screen has the least room
            => party.Members.Select(member => RescueHudText.Name(viewer.TwinOf(member)!.DisplayName, 6).ToString());
    }

    [Fact]
    public void ANewcomerGetsANumberWithinTheSeatsAndThatOfAnAbsentFriendOnlyAtLast()
    {
        using var party = new OnlineParty(players: 2);
        Replace(party[1], "P3 LOCAL PELLWICK"); // the friend may come back as P2
        var last = party.Join(party.Add());
        for (var replaced = 0; replaced < 3; replaced++)
            last = Replace(last, "P2 LOCAL PELLWICK");

        OnlineParty.Member Replace(OnlineParty.Member friend, string name)
        {
            party.Leave(friend);
            party.Quit(friend);
            var newcomer = party.Join(party.Add());
            Assert.Equal(name, party.Host.TwinOf(newcomer)!.DisplayName);
            return newcomer;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AHeroThatIsPickedWhileTheGameConnectsIsPlayed(bool isRunUnderWay)
    {
        using var party = new OnlineParty(players: 2, roundTripSeconds: 0.15f, loss: 0.05f);
        if (isRunUnderWay)
            party.Begin();
        var guest = party.Add();

        party.BeginJoining(guest);
        party.Run(seconds: 0.1f);
        Assert.Null(guest.Session.LocalPlayer);
        guest.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        guest.Do(static own => own.Game.SelectHero(HeroRoleId.Zidu)); // whom a friend may play, too
        party.Until(() => guest.Session.LocalPlayer.Exists());
        party.Run(seconds: 1f);
        Assert.Equal((HeroRoleId.Zidu, HeroRoleId.Zidu), (guest.Hero.RoleId, party.Host.TwinOf(guest)!.RoleId));
    }

    [Fact]
    public void ANewcomerWhoseHostIsGoneAtOnceTakesOverAndIsReady()
    {
        using var party = new OnlineParty(players: 1, roundTripSeconds: 0.15f);
        var guest = party.Add();
        party.BeginJoining(guest);
        party.Until(() => guest.Session.LocalPlayer.Exists());

        party.Kill(party.Host);
        party.Until(() => guest.Session is { IsHost: true, IsRecoveryInputLocked: false });
        Assert.True(guest.Session.IsLocalReady); // or each choice of blessings would wait for it
    }

    [Fact]
    public void RemovalsAndKeptNumbersEndWithTheParty()
    {
        using var party = new OnlineParty(players: 3);
        var (host, away, removed) = (party[0], party[1], party[2]);
        host.Do(static own => own.Session.KickPartyMember(2));
        party.Until(() => removed.Session.IsIdle);
        party.BeginJoining(removed);
        party.Until(() => removed.Session.IsIdle);
        Assert.Equal("REMOVED BY HOST", removed.Session.SessionNotice);

        party.Leave(away); // and could come back as P2
        party.Leave(host);
        host.Do(static own => own.Session.StartHost());
        party.Join(removed);
        Assert.Equal("P2 LOCAL PELLWICK", host.TwinOf(removed)!.DisplayName);
    }

    [Theory]
    [InlineData(599f, HeroRoleId.Nox)]
    [InlineData(601f, HeroRoleId.Ridu)]
    public void AHeroIsKeptForTenMinutes(float secondsAway, HeroRoleId role)
    {
        using var party = new OnlineParty(players: 2);
        var guest = party[1];
        guest.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        party.Run(seconds: 0.3f);
        party.Leave(guest);

        party.Host.Session.Admission.ReconnectStates[guest.UserId].SavedAt -= secondsAway;

        Assert.Equal(role, party.Join(guest).Session.LocalPlayer!.RoleId);
    }

    [Fact]
    public void OneAccountJoinsOnlyOnce()
    {
        using var party = new OnlineParty(players: 1);
        var (steam, second) = (new Gallery.ScriptedSteam(), party.Add());
        var first = party.Add();
        foreach (var guest in new[] { first, second })
        {
            steam.Add("lobby", "Host", new(NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion, default, 1, default),
                address: party.Host.Machine.Address);
            guest.Do(own =>
            {
                steam.SignIn("Bo");
                own.Session.SetClientAddress("lobby");
                own.Session.StartClient();
            });
            party.Run(seconds: 0.5f);
        }

        Assert.Equal((2, "ACCOUNT ALREADY CONNECTED"), (first.Session.ConnectedPlayers, second.Session.SessionNotice));
    }

    [Fact]
    public void AnotherProtocolAndATakenPortAreShown()
    {
        using var party = new OnlineParty(players: 1);
        var other = party.Add();
        other.Session.Manager.ProtocolVersion++;

        party.BeginJoining(other);
        party.Until(() => other.Session.IsIdle, atMost: 1f);
        Assert.Equal("VERSION OR IDENTITY MISMATCH", other.Session.SessionNotice);

        other.Do(static own =>
        {
            var squatter = DirectTransport.On(own.App.Scene.Create("Another program"));
            squatter.Port = DirectTransportProvider.DefaultPort;
            squatter.StartServer();
            own.Session.StartHost();
        });
        Assert.Equal((true, "NETWORK TRANSPORT FAILED"), (other.Session.IsIdle, other.Session.SessionNotice));
        other.Do(static own => Assert.Contains("UDP 7777", new SessionStatusText().Detail(own.Session)));
    }

    [Theory]
    [InlineData("", 3, 0.75f + 1.5f + 2.25f + 3 * 4f)]
    [InlineData("-tovrinNetworkClientSmoke", 1, 0.2f + 1.25f)]
    public void AnAddressWhereNobodyHostsIsTriedAgain(string option, int retries, float retrySeconds)
    {
        using var party = new OnlineParty(players: 0);
        var guest = party.Add(new() { Arguments = [option] });
        var attempts = new HashSet<int>();

        guest.Do(static own => own.Session.StartClient());
        var seconds = party.Until(() => attempts.Add(guest.Session.ReconnectAttempt) is var _ && guest.Session.IsIdle, atMost: 30f);

        Assert.Equal(Enumerable.Range(0, retries + 1), attempts.Order());
        Assert.Equal(5.5f + retrySeconds, seconds, tolerance: 0.3f);
        Assert.Equal("CONNECTION TIMED OUT", guest.Session.SessionNotice);
    }

    [Fact]
    public void JoiningInTheMiddleOfASoloRunLeavesItsCheckpointAlone()
    {
        using var party = new OnlineParty(players: 0);
        var guest = party.Add();
        guest.Do(static own => own.Game.SelectHero(HeroRoleId.Nox));
        party.Until(() => guest.Ask(static own => Tests.Run.TestRun.StepTowardClear(own.Game)));
        guest.Do(static own => own.Game.ChooseRoute(0));
        guest.Do(static own => own.Game.ChooseBlessing(0));
        var saved = guest.Ask(static own => own.Game.CheckpointSummary);

        guest.Do(static own => own.Session.StartClient()); // as an invite does; the next room opens while nobody answers
        party.Until(() => guest.Session.IsIdle, atMost: 30f);

        Assert.Equal(saved, guest.Ask(static own => own.Game.CheckpointSummary));
    }

    [Theory]
    [InlineData(61, 64, 1024, true)]
    [InlineData(61, 64, 1025, false)]
    [InlineData(62, 64, 0, false)]
    [InlineData(61, 65, 0, false)]
    [InlineData(0, 1, 0, false)]
    public void AHandshakeHasItsLimits(int idLength, int nameLength, int paddedTo, bool isRead)
    {
        var (id, name) = (new string('u', idLength), new string('가', nameLength));
        var json = $$"""{"gameVersion":"{{NetworkSessionLauncher.GameVersion}}","userId":"{{id}}","displayName":"{{name}}"}""";
        var bytes = Encoding.UTF8.GetBytes(json);

        Assert.Equal(isRead, NetworkHandshake.TryRead([.. bytes, .. Enumerable.Repeat((byte)' ', Math.Max(paddedTo - bytes.Length, 0))],
            out var read));
        Assert.True(!isRead || read!.ToBytes().SequenceEqual(bytes));
    }

    [Theory]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("[1")]
    [InlineData("""{"gameVersion":"VERSION","userId":"a\nForged line of the log","displayName":"b"}""")]
    [InlineData("""{"gameVersion":"0.0.0","userId":"a","displayName":"b"}""")]
    [InlineData("""{"gameVersion":"VERSION","userId":"\ud800","displayName":"b"}""")]
    public void ABrokenHandshakeIsRefused(string json)
        => Assert.False(NetworkHandshake.TryRead(Encoding.UTF8.GetBytes(json.Replace("VERSION", NetworkSessionLauncher.GameVersion)), out _));

    [Theory]
    [InlineData(" ", "127.0.0.1", 7777)]
    [InlineData(" 10.0.0.5:9000 ", "10.0.0.5", 9000)]
    [InlineData("10.0.0.5:", "10.0.0.5:", 7777)]
    [InlineData("10.0.0.5:70000", "10.0.0.5:70000", 7777)]
    [InlineData(":9000", ":9000", 7777)]
    [InlineData("host:9000", "host", 9000)]
    [InlineData("2001:db8::7777", "2001:db8::7777", 7777)]
    [InlineData("[2001:db8::1]", "2001:db8::1", 7777)]
    [InlineData("[fe80::1%eth0]:9000", "fe80::1%eth0", 9000)]
    [InlineData("2001:db8:1:2:3:4:5:6:9000", "2001:db8:1:2:3:4:5:6", 9000)]
    public void AnAddressMayEndInAPort(string typed, string host, int port)
    {
        DirectTransportProvider.ParseEndpoint(typed, out var parsedHost, out var parsedPort);
        Assert.Equal((host, port), (parsedHost, parsedPort));
    }

    [Theory]
    [InlineData("STEAM://76561/999", "steam://76561/999")]
    [InlineData("steam://76561/1000", "")]
    [InlineData("steam://0/1", "")]
    [InlineData("steam://+1/1", "")]
    [InlineData("steam://1/1/1", "")]
    public void ASteamEndpointIsAnIdAndAVirtualPort(string text, string written)
    {
        Assert.Equal(written != "", SteamRelayEndpoint.TryParse(text, out var id, out var port));
        Assert.Equal(written, SteamRelayEndpoint.Format(id, port));
    }
}
