using Pellwicks.Tovrin.Gallery;

namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>The session on a platform whose lobbies answer in their own time.</summary>
public sealed class LobbyTests : IDisposable
{
    private readonly OnlineParty party = new(players: 0);
    private readonly ScriptedSteam steam = new();
    private readonly List<ScriptedSteamBridge> bridges = [];

    public void Dispose() => party.Dispose();

    [Fact]
    public void AGuestFindsTheLobbyAndJoinsIt()
    {
        var (host, guest) = (SignIn("Ana"), SignIn("Bo"));
        Open(host);

        guest.Do(static own => own.Session.SearchSteamLobbies());
        Assert.Equal("방 1개 발견", guest.Session.SessionNotice);
        Assert.Equal("친구 방 · Ana  //  표준 · 1/3 · 대기 중", guest.Session.LobbySearchResultSummary(0));
        guest.Do(static own => own.Session.JoinLobbySearchResult(0));
        party.Until(() => host.Session.ConnectedPlayers == 2);

        Assert.Equal("표준 · 1/3 · 대기 중 · 참가 가능", guest.Session.LobbyPreviewSummary);
        Assert.Equal("Bo", host.TwinOf(guest)!.DisplayName);
    }

    [Fact]
    public void EachFilterOfTheBrowserFindsItsOwnLobbies()
    {
        var guest = SignIn("Bo");
        var open = new PlatformLobbyMetadata(NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion, default, 1, default);
        steam.Add("1", "Open", open, isFriend: false);
        steam.Add("2", "Hard", open with { Difficulty = ExpeditionDifficultyId.Ascendant }, isFriend: false);
        steam.Add("3", "Friend", open with { State = PlatformLobbyState.InProgress }, isFriend: true);

        foreach (var expected in new[] { "친구: Friend", "승천자: Hard", "전체: Friend Open Hard", "참가 가능: Open Hard" })
        {
            guest.Do(static own => own.Session.CycleLobbySearchFilter());
            var hosts = Enumerable.Range(0, guest.Session.LobbySearchResultCount)
                .Select(i => guest.Session.LobbySearchResultSummary(i).Split(' ')[3]);
            Assert.Equal(expected, $"{guest.Session.LobbySearchFilterLabel}: {string.Join(' ', hosts)}");
        }
    }

    [Fact]
    public void ALobbyOfAnotherVersionIsLookedAtButNotJoined()
    {
        var guest = SignIn("Bo");
        steam.Add("old", "Ana", new("0.0.1", NetworkSessionLauncher.CurrentProtocolVersion, ExpeditionDifficultyId.Story,
            1, PlatformLobbyState.Open));

        guest.Do(_ => bridges[0].ReceiveInvite("old", "Ana"));
        guest.Do(static own => own.Session.AcceptPendingInvite());

        Assert.Equal("GAME VERSION DOES NOT MATCH", guest.Session.SessionNotice);
        Assert.True(guest.Session is { IsIdle: true, HasLobbyPreview: true, LobbyPreviewCompatible: false });
        guest.Session.SetClientAddress("OLD");
        Assert.True(guest.Session.HasLobbyPreview);
        guest.Session.SetClientAddress("another");
        Assert.False(guest.Session.HasLobbyPreview);
    }

    [Fact]
    public void AnAnswerThatComesAfterLeavingChangesNothing()
    {
        var (host, guest) = (SignIn("Ana"), SignIn("Bo"));
        Open(host);
        bridges[1].HoldsAnswers = true;
        guest.Do(own =>
        {
            own.Session.SetClientAddress(steam.Lobbies.Keys.Single());
            own.Session.StartClient();
            Assert.True(own.Session.LeaveSession());
        });
        party.Run(seconds: 0.1f);

        guest.Do(_ => bridges[1].Answer());

        Assert.Equal((true, "LEFT NETWORK SESSION"), (guest.Session.IsIdle, guest.Session.SessionNotice));
    }

    [Fact]
    public void AWriteThatKeepsFailingIsLoggedOnceAndMadeUpFor()
    {
        var host = SignIn("Ana");
        Open(host);
        bridges[0].Failure = "OFFLINE";

        host.Do(static own => own.Session.ToggleLobbyLock());
        party.Run(seconds: 1f);
        bridges[0].Failure = null;
        party.Run(seconds: 0.1f);

        Assert.Single(host.App.Lines, static line => line.Message.StartsWith("Lobby metadata update failed"));
        Assert.Equal(PlatformLobbyState.InProgress, host.Ask(static _ => PlatformServices.Current.CurrentLobby!.Metadata!.State));
    }

    [Fact]
    public void APlatformThatNeverHandsOverLeavesThePartyTogetherAndTheFollowerLaterFindsTheLobbyAgain()
    {
        var (host, successor, follower) = (SignIn("Ana"), SignIn("Bo"), SignIn("Cy"));
        Open(host);
        bridges[0].HoldsAnswers = true;
        foreach (var guest in new[] { successor, follower })
        {
            guest.Session.SetClientAddress(steam.Lobbies.Keys.Single());
            guest.Do(static own => own.Session.StartClient());
            party.Run(seconds: 0.5f);
        }

        host.Do(static own => own.Session.LeaveSession());
        Assert.Equal(8f, party.Until(() => host.Session.HostTransferRetryAvailable), tolerance: 0.1f);
        Assert.Equal((3, "HOST TRANSFER TIMED OUT · RETRY"), (host.Session.ConnectedPlayers, host.Session.SessionNotice));

        bridges[0].HoldsAnswers = false;
        host.Do(static own => own.Session.LeaveSession());
        party.Until(() => successor.Session is { IsHost: true, ConnectedPlayers: 2 });
        Assert.Single(steam.Lobbies);
    }

    private OnlineParty.Member SignIn(string name)
    {
        var member = party.Add();
        bridges.Add(member.Ask(_ => steam.SignIn(name)));
        return member;
    }

    /// <summary>Hosts, under the address that a bridge's own transport would advertise.</summary>
    private static void Open(OnlineParty.Member host) => host.Do(static own =>
    {
        NetworkTransportProviderRegistry.Install(new AdvertisingProvider(own.Machine.Address));
        own.Session.UsePrivateRelay(false);
        own.Session.StartHost();
    });

    private sealed class AdvertisingProvider(string address) : ITovrinNetworkTransportProvider
    {
        private readonly DirectTransportProvider direct = new();

        public string ProviderName => "ADVERTISING";
        public bool IsAvailable => true;
        public bool SupportsInternetRelay => false;
        public string AdvertisedAddress => address;

        public NetworkTransport Attach(SceneObject sessionObject) => direct.Attach(sessionObject);

        public bool ConfigureHost(NetworkTransport transport, ushort port, out string error) => direct.ConfigureHost(transport, port, out error);

        public bool ConfigureClient(NetworkTransport transport, string endpoint, out string error)
            => direct.ConfigureClient(transport, endpoint, out error);
    }
}
