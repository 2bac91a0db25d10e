/*
 * Tests what lies between the game and the platform it runs on: names and lobby data from outside,
 * lobby search, the local and the Steam service, and the choice of service and transport from a
 * packaged configuration. Steam is played by a scripted bridge that can fail, hold back its
 * answers and raise events on demand. The current service, bridge and transport provider are
 * reached through static members, so tests that need them first start a TestApp, and InPackage
 * starts one on a configuration file of its own.
 */
using System.Text.Json;
using Pellwicks.Tovrin.Gallery;

namespace Pellwicks.Tovrin.Tests.Session;

public sealed class PlatformTests
{
    private static readonly PlatformLobbyMetadata Open = new("1.2", 69, ExpeditionDifficultyId.Standard, 1, PlatformLobbyState.Open);
    /// <summary>
    /// The blanks around the version are deliberate: lobbies with \"1.2\" must still count as
    /// compatible.
    /// </summary>
    private static readonly PlatformLobbySearchFilter Anything = new(false, false, true, true, null, " 1.2 ", 69);

    /// <summary>
    /// A rare form of a character is replaced by its common one. An emoji takes two UTF-16 units
    /// but becomes one box, while half a surrogate pair becomes a box of its own. Line breaks turn
    /// into blanks, blanks at the ends go, and null gives an empty name.
    /// </summary>
    [Fact]
    public void NamesBecomeOneLineThatTheFontsCanDraw()
    {
        (string? Name, string Shown)[] cases =
            [("  \U00020BB7田 ", "吉田"), ("a\U0001F600b", "a□b"), ("\uDC00a\uD800", "□a□"), ("one\ntwo\r", "one two"), (null, "")];
        Assert.All(cases, c => Assert.Equal(c.Shown, DisplayNameText.Sanitize(c.Name)));
    }

    [Fact]
    public void SearchFiltersAndPutsFriendsThenOpenThenFullestFirst()
    {
        PlatformLobbyListing[] found =
        [
            Listing("AC", Open), Listing("ab", Open), Listing("two", Open with { MemberCount = 2 }),
            Listing("full", Open with { MemberCount = 3 }), Listing("friend", Open with { State = PlatformLobbyState.Results }, true),
            Listing("old", Open with { ProtocolVersion = 68, Difficulty = ExpeditionDifficultyId.Story }),
            Listing("broken", Open with { MemberCount = 4 }),
        ];

        // The friend leads although its lobby shows results. Then come 3, 2 and 1 members, with ab
        // before AC because case is ignored, and the incompatible lobby last. The broken one
        // claims 4 members in 3 places and is dropped.
        Assert.Equal("friend full two ab AC old", Search(Anything, 9));
        Assert.Equal("friend full two", Search(Anything, 3));
        Assert.Equal("friend", Search(Anything with { FriendsOnly = true }, 9));
        // Takes out the friend's lobby as in progress, the full one, and the one with protocol 68.
        Assert.Equal("two ab AC", Search(Anything with { CompatibleOnly = true, IncludeFull = false, IncludeInProgress = false }, 9));
        // Even a limit of 0 gives one result.
        Assert.Equal("old", Search(Anything with { Difficulty = ExpeditionDifficultyId.Story }, 0));

        static PlatformLobbyListing Listing(string id, PlatformLobbyMetadata metadata, bool isFriend = false)
            => new(new(id, "owner", "address", 3, metadata), "host", isFriend);

        string Search(PlatformLobbySearchFilter filter, int most)
            => string.Join(' ', PlatformLobbySearch.FilterAndSort(found, filter, most).Select(listing => listing.Lobby.Id));
    }

    /// <summary>
    /// Each row spoils one field of a valid set; the first writes back the value it had and so
    /// checks the round trip. The version has 33 characters, one number has a sign and one is too
    /// large. Values that are well formed but impossible, such as 3 members in 2 places, get a
    /// different error.
    /// </summary>
    [Theory]
    [InlineData("tovrin_members", "1", "")]
    [InlineData("tovrin_schema", "2", "STEAM_LOBBY_SCHEMA_MISMATCH")]
    [InlineData("tovrin_state", " ", "STEAM_LOBBY_DATA_MISSING")]
    [InlineData("tovrin_connect", "a\nb", "STEAM_LOBBY_TEXT_INVALID")]
    [InlineData("tovrin_game_version", "123456789012345678901234567890123", "STEAM_LOBBY_TEXT_INVALID")]
    [InlineData("tovrin_protocol", "+69", "STEAM_LOBBY_NUMBER_INVALID")]
    [InlineData("tovrin_protocol", "70000", "STEAM_LOBBY_NUMBER_INVALID")]
    [InlineData("tovrin_difficulty", "3", "STEAM_LOBBY_DATA_INVALID")]
    [InlineData("tovrin_members", "3", "STEAM_LOBBY_DATA_INVALID")] // of two places
    public void LobbyDataOfStrangersIsReadStrictly(string key, string value, string expected)
    {
        var lobby = new PlatformLobby("7", "owner", "steam://5/0", 2, Open);
        Assert.True(SteamLobbyMetadataCodec.TrySerialize(lobby, out var fields, out _));
        fields[key] = value;

        SteamLobbyMetadataCodec.TryDeserialize("7", "owner", 2, fields, out var read, out var error);

        Assert.Equal((expected, expected == "" ? lobby : null), (error, read));
    }

    [Fact]
    public void LocalLobbyIsFoundByItsIdHandedOverAndGoneWhenItsOwnerLeaves()
    {
        using var game = new TestApp();
        LocalPlatformService host = new(), guest = new();
        // The 9 places asked for are cut down to 4, and a blank address is replaced by the local
        // one.
        Assert.True(host.TryCreateLobby(9, " ", out var lobby));
        Assert.Equal((4, "127.0.0.1:7777"), (lobby.MaxMembers, lobby.ConnectAddress));
        Assert.True(host.TryUpdateLobbyMetadata(Open, out _));
        Assert.True(guest.TryJoinLobby(lobby.Id.ToLowerInvariant(), out var joined));
        Assert.Equal(host.CurrentLobby, joined);
        Assert.False(guest.TryUpdateLobbyMetadata(Open, out _));

        // A handover that is prepared and then cancelled must leave the lobby as it was, with its
        // old owner and address.
        host.PrepareHostMigrationAsync("heir", "10.0.0.2:7777", (_, _) => { });
        host.CancelHostMigrationPreparation();
        Assert.True(guest.TryJoinLobby(lobby.Id, out var restored));
        Assert.Equal(joined, restored);

        PlatformHostMigrationTicket? ticket = null;
        // The ticket must be there before the host leaves, as the guest needs it to complete the
        // handover. After that the old host can join as a member and finds the heir as owner.
        host.PrepareHostMigrationAsync("heir", "10.0.0.2:7777", (prepared, _) => ticket = prepared);
        host.LeaveLobby();
        guest.CompleteHostMigrationAsync(ticket!, (_, _) => { });
        Assert.True(host.TryJoinLobby(lobby.Id, out joined));
        Assert.Equal(("heir", "10.0.0.2:7777"), (joined.OwnerId, joined.ConnectAddress));

        // The guest owns the lobby since the handover, so its leaving ends it.
        guest.LeaveLobby();
        Assert.False(host.TryJoinLobby(lobby.Id, out _));
    }

    [Fact]
    public void SteamRunsOneLobbyOperationAtATimeAndDropsTheAnswerToOneGivenUp()
    {
        using var game = new TestApp();
        var bridge = new ScriptedSteam().SignIn("Ana");
        var steam = (SteamPlatformService)PlatformServices.Current;
        List<string> answers = [];
        bridge.HoldsAnswers = true;

        steam.CreateLobbyAsync(5, "here", Note);
        steam.JoinLobbyAsync("other", Note);
        // The second request is refused at once while the first still waits, so its error comes
        // first in the list. The lobby then has 3 places although 5 were asked for.
        bridge.Answer();
        Assert.Equal(["STEAM_LOBBY_OPERATION_PENDING", "3 places"], answers);
        Assert.True(steam.TryUpdateLobbyMetadata(Open, out _));

        steam.JoinLobbyAsync(steam.CurrentLobby!.Id, Note);
        // Leaving gives up the join before its answer is there. The late answer must neither call
        // Note, which keeps the count at 2, nor bring the lobby back.
        steam.LeaveLobby();
        bridge.Answer();
        Assert.Equal((2, null, false), (answers.Count, steam.CurrentLobby, steam.IsLobbyOperationPending));

        void Note(PlatformLobby? lobby, string error) => answers.Add(lobby == null ? error : $"{lobby.MaxMembers} places");
    }

    [Fact]
    public void ALockedFileOfTheLocalCloudCountsAsAbsent()
    {
        using var run = new Run.TestRun();
        var platform = PlatformServices.Current;
        Assert.True(platform.TryWriteCloudFile("save", [1]) && platform.TryReadCloudFile("save", out _));
        // The open handle shares the file with nobody, so the read fails although the file exists
        // and was readable just before.
        using var locked = File.Open(run.App.Files.PathOf("PlatformMockCloud/save"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        Assert.False(platform.TryReadCloudFile("save", out _));
    }

    [Fact]
    public void SteamPassesOnInvitesCloudChangesGlyphsAndAchievementsOnceItRuns()
    {
        using var game = new TestApp();
        var bridge = new ScriptedSteamBridge { Failure = "no client", Glyphs = { ["Dash"] = "dash.png" } };
        var steam = new SteamPlatformService(new() { AppId = 1 }, bridge);
        List<string> changed = [];
        steam.CloudFileChanged += changed.Add;

        steam.JoinLobbyAsync("1", (_, error) => changed.Add(error));
        Assert.False(steam.UnlockAchievement("A") || steam.TryGetDigitalActionGlyph("Dash", out _) || steam.TryWriteCloudFile("save", [1]));
        Assert.False(((IPlatformService)steam).TryInvite("Bo", out _));

        // The same service recovers once its bridge works and it is initialized again; nothing has
        // to be created anew.
        bridge.Failure = null;
        steam.Initialize();
        Assert.True(steam.TryInvite("Bo", out _));
        // The name of the sender is cleaned of its line break. The invite with a blank lobby and
        // the change without a file name are ignored, so neither replaces or adds anything.
        bridge.ReceiveInvite("1", "Bo\n");
        bridge.ReceiveInvite(" ", "Nobody");
        bridge.ChangeCloudFile("");
        bridge.ChangeCloudFile("save");
        Assert.True(steam.UnlockAchievement("A") && steam.StoreAchievementChanges() && steam.TryGetDigitalActionGlyph("Dash", out _));
        Assert.Equal(new("1", "Bo"), steam.PendingInvite);
        Assert.Equal(["STEAM_NOT_INITIALIZED", "save"], changed);
    }

    /// <summary>
    /// Steam needs an app id other than 0, the preference for it and a usable bridge type. Each
    /// further row takes away one of these and must end at the local service.
    /// </summary>
    [Theory]
    [InlineData(1, true, "Pellwicks.Tovrin.Gallery.ScriptedSteamBridge, Tovrin.Tests", "STEAM")]
    [InlineData(0, true, "Pellwicks.Tovrin.Gallery.ScriptedSteamBridge, Tovrin.Tests", "LOCAL MOCK")]
    [InlineData(1, false, "Pellwicks.Tovrin.Gallery.ScriptedSteamBridge, Tovrin.Tests", "LOCAL MOCK")]
    [InlineData(1, true, "Pellwicks.Tovrin.Gallery.ScriptedSteam, Tovrin.Tests", "LOCAL MOCK")]
    [InlineData(1, true, "Missing.Bridge, Missing", "LOCAL MOCK")]
    public void PackagedConfigurationChoosesThePlatform(int appId, bool prefersSteam, string bridge, string chosen)
        => InPackage(new() { AppId = (uint)appId, PreferSteamWhenBridgeAvailable = prefersSteam, BridgeTypeName = bridge },
            _ => Assert.Equal(chosen, PlatformServices.Current.ProviderName));

    /// <summary>
    /// An interface, a type that is no provider and a provider that says it is unavailable lead to
    /// direct transport without a warning. A constructor that throws does so too, but is reported
    /// once with its own message.
    /// </summary>
    [Theory]
    [InlineData(typeof(PrivateRelayProvider), true, "TARNU PRIVATE RELAY", 0)]
    [InlineData(typeof(PrivateRelayProvider), false, "DIRECT TRANSPORT", 0)]
    [InlineData(typeof(ITovrinNetworkTransportProvider), true, "DIRECT TRANSPORT", 0)]
    [InlineData(typeof(PlatformTests), true, "DIRECT TRANSPORT", 0)] // no provider
    [InlineData(typeof(UnavailableProvider), true, "DIRECT TRANSPORT", 0)]
    [InlineData(typeof(BrokenProvider), true, "DIRECT TRANSPORT", 1)]
    public void PackagedConfigurationChoosesTheTransport(Type provider, bool prefersSteam, string chosen, int warnings)
        => InPackage(new() { PreferSteamWhenBridgeAvailable = prefersSteam, TransportProviderTypeName = provider.AssemblyQualifiedName }, game =>
        {
            Assert.Equal(chosen, game.Add<NetworkSessionLauncher>().TransportName);
            Assert.Equal(warnings, game.Lines.Count(static line => line.Message == "Network transport provider creation failed: no library"));
        });

    [Fact]
    public void APackagingToolLearnsWhatTheBridgeCanDoAndWhichActionsToConfigure()
    {
        using var game = new TestApp();
        var bridge = SteamPlatformConfig.Create<ISteamDeclaredCapabilities>(typeof(ScriptedSteamBridge).AssemblyQualifiedName, "");
        Assert.True(bridge!.DeclaredCapabilities.HasFlag(PlatformCapability.Lobbies));

        string[] setsAndSticks =
        [
            SteamInputActionIds.Gameplay, SteamInputActionIds.Menus,
            SteamInputActionIds.Move, SteamInputActionIds.Aim, SteamInputActionIds.Navigate,
        ];
        // Concat keeps duplicates, so an action listed twice fails here just like one that is
        // missing.
        Assert.Equal( // every button stands in exactly one list
            typeof(SteamInputActionIds).GetFields().Select(static id => (string)id.GetValue(null)!).Except(setsAndSticks).Order(),
            SteamInputActionIds.GameplayDigital.Concat(SteamInputActionIds.MenuDigital).Order());
    }

    /// <summary>A bridge that shuts down takes itself out, and must not take out one that came after it.</summary>
    [Fact]
    public void ABridgeOrTransportClearsOnlyItself()
    {
        using var game = new TestApp();
        ScriptedSteamBridge oldBridge = new(), bridge = new();
        ITovrinNetworkTransportProvider oldProvider = new DirectTransportProvider(), provider = new PrivateRelayProvider();
        SteamPlatformBridgeRegistry.Install(bridge);
        NetworkTransportProviderRegistry.Install(provider);

        // Clearing compares the instance, so a latecomer that is no longer installed has no
        // effect.
        SteamPlatformBridgeRegistry.Clear(oldBridge);
        NetworkTransportProviderRegistry.Clear(oldProvider);
        Assert.Same(bridge, SteamPlatformBridgeRegistry.Current);
        Assert.True(NetworkTransportProviderRegistry.Resolve().SupportsInternetRelay);

        SteamPlatformBridgeRegistry.Clear(bridge);
        NetworkTransportProviderRegistry.Clear(provider);
        Assert.Null(SteamPlatformBridgeRegistry.Current);
        Assert.False(NetworkTransportProviderRegistry.Resolve().SupportsInternetRelay);
    }

    /// <summary>
    /// The file must be in place before TestApp starts, because the platform is chosen from it. The
    /// app is disposed at the end of the try block, before its asset folder is deleted.
    /// </summary>
    private static void InPackage(SteamPlatformConfig config, Action<TestApp> check)
    {
        var assets = Directory.CreateTempSubdirectory("tovrin");
        try
        {
            var file = Path.Combine(assets.CreateSubdirectory("Platform").FullName, "SteamPlatformConfig.json");
            File.WriteAllText(file, JsonSerializer.Serialize(config));
            using var game = new TestApp(options: new() { AssetFolder = assets.FullName });
            check(game);
        }
        finally
        {
            assets.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Its methods throw, so a test would fail if a provider were used after saying it is not
    /// available.
    /// </summary>
    private class UnavailableProvider : ITovrinNetworkTransportProvider
    {
        public string ProviderName => "UNAVAILABLE";
        public bool IsAvailable => false;
        public bool SupportsInternetRelay => false;
        public string AdvertisedAddress => "";

        public NetworkTransport Attach(SceneObject sessionObject) => throw new NotSupportedException();

        public bool ConfigureHost(NetworkTransport transport, ushort port, out string error) => throw new NotSupportedException();

        public bool ConfigureClient(NetworkTransport transport, string endpoint, out string error) => throw new NotSupportedException();
    }

    private sealed class BrokenProvider : UnavailableProvider
    {
        public BrokenProvider() => throw new DllNotFoundException("no library");
    }
}
