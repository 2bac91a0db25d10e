/*
 * Plays several whole games in one process against a real relay, to check joining, refusals, lost
 * connections and the voice chat. Start creates a game that uses the relay, Host opens a room,
 * Join enters one by its code, and Gather combines them into a full party of three. What touches a
 * game goes through its Do or Ask. Network and sound need real time, so Play and Until hold all
 * games to 60 frames a second. The nested ToneMicrophone and FreezingLine supply a known sound and
 * a connection that falls silent.
 */
using System.Net;
using System.Net.Sockets;
using Pellwicks.Tovrin.Relay;
using Pellwicks.Tovrin.Tests.UiScreens;

namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Whole games that meet through a real relay on this machine, in real time.</summary>
public sealed class InternetRoomTests : IAsyncLifetime
{
    private const string Failed = "INTERNET CONNECTION FAILED · CREATE OR JOIN A NEW ROOM";
    private const int SoundRate = 48000;
    private const float Patience = 45f; // a frozen relay alone takes up to 19 s
    private const int MostListenings = 10;

    private readonly RelayCertificate certificate = RelayCertificate.CreateTemporary();
    private readonly TestParty games = new();
    private readonly FrameLimit pace = new();
    private RelayServer server = null!;

    public async ValueTask InitializeAsync()
    {
        Loopback.Require();
        // Port 0 lets the system pick a free port, so the address is known only from the running
        // server.
        server = await RelayServer.StartAsync(IPAddress.Loopback, 0, certificate);
    }

    public async ValueTask DisposeAsync()
    {
        // The games close first, while the relay they are connected to still runs.
        games.Dispose();
        await server.DisposeAsync();
    }

    [Fact]
    public void FriendsJoinByCodeAndEveryRefusalGivesItsReason()
    {
        // Three players fill the room, so the fourth is refused for want of a seat.
        var (host, first, second) = Gather();
        var late = Start();
        Join(late, Code(host));
        AssertReturned(late, "LOBBY FULL");

        // The removal also frees a seat. The next refusal can therefore only come from the lock,
        // not from a full room.
        host.Do(() => Session(host).KickPartyMember(Session(second).Manager.LocalClientId));
        AssertReturned(second, "REMOVED BY HOST");
        host.Do(Session(host).ToggleLobbyLock);
        Join(late, Code(host));
        AssertReturned(late, "LOBBY LOCKED BY HOST");

        host.Do(() => Session(host).LeaveSession());
        AssertReturned(first, "INTERNET ROOM CLOSED / CONNECTION LOST");
    }

    [Theory]
    [InlineData("short code", "INVALID_ROOM_CODE", "")]
    [InlineData("unknown room", Failed, "Not let into the room")]
    [InlineData("no setting", Failed, "need a relay")]
    [InlineData("not secure", Failed, "need a relay")]
    [InlineData("dead relay", Failed, "No connection")]
    [InlineData("other certificate", Failed, "certificate was rejected")]
    [InlineData("no fingerprint", Failed, "certificate is invalid")]
    public void ARoomThatCannotBeReachedLeadsBackToTheHeroChoiceAndTheLogSaysWhy(string trouble, string notice, string cause)
    {
        var host = Host();
        var url = server.UrlFor("localhost").ToString();
        // Null lets Start use the working relay options, so a bad code is the only trouble in
        // those cases. The empty array is not null and really starts the game without a relay
        // setting.
        var guest = Start(trouble switch
        {
            "no setting" => [],
            "not secure" => ["--relay", url.Replace("wss:", "ws:")],
            "other certificate" => ["--relay", url, "--relay-fingerprint", RelayCertificate.CreateTemporary().Fingerprint],
            "dead relay" => ["--relay", "wss://127.0.0.1:1"],
            "no fingerprint" => ["--relay", url],
            _ => null,
        });

        // One character less makes the code invalid before any connection. 24 letters have the
        // form of a code but name no room, so only the relay can refuse them.
        var code = trouble switch { "short code" => Code(host)[1..], "unknown room" => new('a', 24), _ => Code(host) };

        Join(guest, code);

        AssertReturned(guest, notice);
        Assert.Contains(guest.Lines, line => line.Message.Contains(cause));
        // The code is what lets a guest in, so the log may give the cause but not the code.
        Assert.DoesNotContain(guest.Lines, line => line.Message.Contains(code));
        // The hint at the option appears only for the player who has set no relay; for the others
        // it would be wrong advice.
        guest.Do(() => Assert.Equal(trouble == "no setting", new SessionStatusText().Detail(Session(guest)).Contains("--relay")));
    }

    [Fact]
    public void ARunEndsWithoutPayWhenItsHostClosesTheRoom()
    {
        var (host, guest, _) = Gather();
        // The second round shows that the host can open a new room and the guest join it after a
        // lost one. The third player does not come back, so that round has two.
        for (var rooms = 0; rooms < 2; rooms++)
        {
            Until(() => Session(host).ConnectedPlayers > 1);
            host.Do(() => Run(host).SelectHero(HeroRoleId.Ridu));
            Until(() => Run(guest).IsUnderWay);
            // In the second round this proves that the first run, cut off by its host, was not
            // counted for the guest.
            Assert.Equal(0, guest.Ask(static () => HeroRoleCatalog.All.Sum(static role => MetaProgression.GetRoleRuns(role.Id))));

            host.Do(() => Session(host).LeaveSession());
            AssertReturned(guest, "INTERNET ROOM CLOSED / CONNECTION LOST");
            // The host has to be out of the old room before it opens the next, and the guest needs
            // the new code, which stays empty until that room is open.
            Until(() => Session(host).IsIdle);
            host.Do(Session(host).StartHost);
            Until(() => Code(host) != "");
            Join(guest, Code(host));
        }
    }

    [Fact]
    public void AFrozenRelayIsNoticed()
    {
        using var line = new FreezingLine(server.UrlFor("localhost").Port);
        // The line only passes bytes on, so the host still meets the relay's own certificate and
        // needs its fingerprint.
        var host = Host(["--relay", $"wss://127.0.0.1:{line.Port}", "--relay-fingerprint", certificate.Fingerprint]);

        // The connection stays open and reports no error. Only the lack of answers can tell the
        // host that the relay is gone.
        line.IsFrozen = true;

        AssertReturned(host, Failed);
    }

    [Fact]
    public void AToneIsHeardByTheOthersOnlyWhileTheKeyIsHeld()
    {
        var (host, speaker, listener) = Gather();
        // A loopback device plays nothing aloud: HearTone fetches the sound from it and measures
        // it.
        foreach (var game in games.Games)
            game.App.Audio.Device = AudioDevice.OpenLoopback(SoundRate);
        var microphone = TurnOnMicrophone(speaker);
        // The values stand in the order in which the games were started: host, speaker, listener.
        // The microphone is on, but without the key nobody hears it.
        AssertHeardBy([false, false, false]);

        speaker.App.Input.Press(Key.V);
        AssertHeardBy([true, false, true]);
        // Turning playback off silences the listener's own speakers alone; the host goes on
        // hearing the tone.
        listener.Do(Voice(listener).TogglePlayback);
        AssertHeardBy([true, false, false]);

        // While the key is still held, a text field takes the keyboard. The key is then a letter
        // being typed, so the microphone has to close within a frame.
        var field = speaker.Ask(() => Widgets.CreateInputField("Note", speaker.Scene.First<TovrinRuntimeUi>()!.SafeRoot, "", "", ""));
        speaker.Do(field.StartEditing);
        Play(frames: 1);
        Assert.False(microphone.IsOpen);
        speaker.Do(field.StopEditing);
        speaker.App.Input.Release(Key.V);
        AssertHeardBy([false, false, false]);
        Assert.False(microphone.IsOpen);
    }

    [Fact]
    public void AGamepadSwitchesTheMicrophoneInTheFightsMenuAndOnTheResult()
    {
        const string room = "Internet Room and Voice", microphone = "Enable Private Microphone";
        using var screens = new Screens(arguments: RelayOptions);
        var full = screens.Rect(room);
        screens.Click("Internet Mode Toggle");
        screens.BeginRun();
        Assert.False(screens.IsShown(room)); // the player is alone
        screens.Game.ReturnToLocalLobby("");
        screens.Run(seconds: 0.1f);
        // The height in the lobby is the full one, against which the panel is measured in the
        // fight and in the menu.
        var height = full.Height;
        screens.Click("Host");
        screens.Until(() =>
        {
            // The screens run on a clock of their own, but the relay answers in real time, so each
            // frame has to wait.
            pace.Wait(60);
            return Screens.Launcher.PrivateRelay is { Ready: true };
        }, atMost: Patience);
        screens.Run(seconds: 1.5f);
        screens.Press(screens.Pad.LeftShoulder); // a gamepad that is taken up finds a selection
        screens.AssertAllReached();
        screens.BeginRun();
        // During the fight the panel shrinks to a third or less, yet stays visible because the
        // player is now in a room.
        Assert.InRange(full.Height, 1f, height / 3f);

        screens.App.Audio.Microphones = new ToneMicrophone(screens.App.Clock);
        var voice = screens.Ui.Get<PrivateVoiceChat>()!;
        screens.Press(screens.Pad.Start);
        screens.AssertAllReached("Pause Modal Backdrop");
        screens.Choose(microphone);
        screens.Run(seconds: 0.1f);
        // The pause menu brings the panel back to its full height, with the microphone switched on
        // by gamepad alone.
        Assert.Equal((true, height), (voice.EnabledByUser, full.Height));
        screens.Press(screens.Pad.Start);
        // Ends the run, to reach the result screen, where the same button has to switch the
        // microphone off again.
        screens.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        screens.Run(seconds: 2f);
        screens.AssertAllReached();
        screens.Choose(microphone);
        Assert.False(voice.EnabledByUser);
        screens.Choose("Leave or Rejoin");
        Assert.False(screens.Game.IsInSession);
    }

    [Fact]
    public void EveryTroubleOfTheMicrophoneShowsItsLineAndTurnsItOff()
    {
        var host = Host();
        (Action<ToneMicrophone> Trouble, string Line)[] cases =
        [
            (microphone => microphone.Names = [], "마이크 연결이 끊겼습니다"),
            (microphone => microphone.Fault = new IOException(), "마이크 사용 불가 · OS 설정 확인"),
            (microphone => microphone.Fault = new NotSupportedException(), "지원하지 않는 마이크 형식"),
            (microphone => microphone.IsBlocked = true, "마이크 차단 · OS 권한 확인"),
        ];
        // Each trouble starts only after the microphone was turned on without one, and each case
        // gets a new microphone, so that no trouble carries over.
        foreach (var (trouble, line) in cases)
        {
            var microphone = TurnOnMicrophone(host);
            trouble(microphone);
            // The key makes the chat use the microphone, which is when the trouble is noticed.
            host.App.Input.Press(Key.V);
            Until(() => !Voice(host).EnabledByUser);
            host.App.Input.Release(Key.V);
            Assert.Equal((line, false), (Voice(host).Status, microphone.IsOpen));
        }

        // Here there is no microphone from the start. The chat never turns on, so TurnOnMicrophone
        // would wait in vain, and the line differs from that of a lost microphone.
        host.App.Audio.Microphones = new ToneMicrophone(host.App.Clock) { Names = [] };
        host.Do(Voice(host).ToggleMicrophone);
        Play(frames: 2);
        Assert.Equal("마이크를 찾을 수 없습니다", Voice(host).Status);
    }

    [Fact]
    public void MixerKeepsThreeSpeakersAtMostAFifthOfASecondBehind()
    {
        var mixer = new VoiceMixer();
        var block = new float[PrivateVoiceChat.LongestDelaySamples];
        (int Speaker, float Level, double At)[] voices = [(3, 0.5f, 10), (5, 0.25f, 4), (9, 0.125f, 8), (7, 0.0625f, 11)];
        foreach (var (speaker, level, at) in voices)
            mixer.Push(speaker, Frame(level), at);
        mixer.ReadOutput(block);
        // A frame has 320 samples: 319 is the last with sound, and 320 is already silent.
        Assert.Equal((0.6875f, 0f), (block[319], block[320])); // 7 has taken the place of 5

        // Eleven frames are 3520 samples, more than the mixer may hold back. Only one frame's
        // length is left to play, so the backlog was dropped, and the level of 0.95 comes out
        // limited to 0.9.
        for (var i = 0; i < 11; i++)
            mixer.Push(3, Frame(0.95f), 12);
        mixer.ReadOutput(block);
        Assert.Equal((0.9f, 0f), (block[319], block[320]));

        // 16-bit samples of two bytes each, 640 bytes a frame. The levels of the first part are
        // powers of two, so their sum is exact and can be compared without tolerance.
        static byte[] Frame(float level) => [.. Enumerable.Repeat(BitConverter.GetBytes((short)(level * 32768)), 320).SelectMany(bytes => bytes)];
    }

    /// <summary>
    /// Built anew on each use, because the server exists only after InitializeAsync.
    /// </summary>
    private string[] RelayOptions => ["--relay", $"{server.UrlFor("localhost")}", "--relay-fingerprint", certificate.Fingerprint];

    private static NetworkSessionLauncher Session(TestApp game) => game.Scene.First<NetworkSessionLauncher>()!;

    private static TovrinGame Run(TestApp game) => game.Scene.First<TovrinGame>()!;

    private static PrivateVoiceChat Voice(TestApp game) => game.Scene.First<PrivateVoiceChat>()!;

    /// <summary>
    /// Empty until the relay has opened the room, so callers wait for it before they hand it to a
    /// guest.
    /// </summary>
    private static string Code(TestApp host) => Session(host).PrivateRelay!.RoomCode;

    private TestApp Start(string[]? options = null)
    {
        var game = games.Add(new() { Arguments = options ?? RelayOptions });
        GameStart.Begin(game.App);
        game.Do(() => Session(game).UsePrivateRelay(true));
        game.Frame(); // creates the voice chat; a room may open before any wait has played a frame
        return game;
    }

    private TestApp Host(string[]? options = null)
    {
        var host = Start(options);
        host.Do(Session(host).StartHost);
        Until(() => Code(host) != "");
        return host;
    }

    private static void Join(TestApp guest, string code) => guest.Do(() =>
    {
        Session(guest).SetClientAddress(code);
        Session(guest).StartClient();
    });

    private (TestApp Host, TestApp First, TestApp Second) Gather()
    {
        var (host, first, second) = (Host(), Start(), Start());
        Join(first, Code(host));
        // Enters the code as a person might write it down: "abcdefgh" becomes " ABCD-EFGH ".
        // Joining has to work in spite of capitals, dashes and spaces.
        Join(second, $" {string.Join('-', Code(host).ToUpperInvariant().Chunk(4).Select(group => new string(group)))} ");
        // Every game must see all three players and have its own, not just the host. A game
        // started before this that never joins would keep the wait from ending.
        Until(() => games.Games.All(game => Session(game) is { ConnectedPlayers: 3, LocalPlayer: not null }));
        return (host, first, second);
    }

    private void AssertReturned(TestApp game, string notice)
    {
        Until(() => Session(game).IsIdle);
        Assert.Equal((notice, true), (Session(game).SessionNotice, Run(game).ChoosingHero));
    }

    private ToneMicrophone TurnOnMicrophone(TestApp game)
    {
        var microphone = new ToneMicrophone(game.App.Clock);
        game.App.Audio.Microphones = microphone;
        game.Do(Voice(game).ToggleMicrophone);
        Until(() => Voice(game).EnabledByUser);
        return microphone;
    }

    /// <summary>Listens again where a busy machine has held the voice up.</summary>
    private void AssertHeardBy(bool[] expected)
    {
        var heard = HearTone();
        // One listening that matches is enough, and there are ten at most, the first included. If
        // none matches, the last one is reported.
        for (var times = 1; times < MostListenings && !heard.SequenceEqual(expected); times++)
            heard = HearTone();
        Assert.Equal(expected, heard);
    }

    /// <summary>Whether each game's speakers give the tone, once what was under way has played.</summary>
    private bool[] HearTone()
    {
        // One frame of stereo sound: 48000 / 60 = 800 samples for each of two channels, 1600
        // values.
        var block = new float[SoundRate / 60 * 2];
        var loudest = new float[games.Games.Count];
        for (var frame = 0; frame < 80; frame++)
        {
            Play(frames: 1);
            foreach (var (index, game) in games.Games.Index())
            {
                game.App.Audio.Device!.Render(block);
                var tone = Complex.Zero;
                // Measures how much of the left channel swings at the tone's frequency, so other
                // sounds hardly count. The phase does not matter, as only the magnitude is used.
                for (var i = 0; i < block.Length / 2; i++)
                    tone += Complex.FromPolarCoordinates(block[2 * i], Math.Tau * ToneMicrophone.Hertz * i / SoundRate);
                // The first 40 frames, two thirds of a second, are ignored so that sound from
                // before can run out. A sine of amplitude A sums to about 800 × A / 2 = 400 A, and
                // 4 / 1600 turns that back into A.
                loudest[index] = frame < 40 ? 0f : MathF.Max(loudest[index], (float)tone.Magnitude * 4f / block.Length);
            }
        }

        // The microphone's tone has an amplitude of 25000 / 32768, about 0.76, so 0.1 leaves wide
        // room for loss on the way.
        return Array.ConvertAll(loudest, static amplitude => amplitude > 0.1f);
    }

    private void Play(int frames)
    {
        for (; frames > 0; frames--, pace.Wait(60))
            games.Frame();
    }

    /// <summary>
    /// Each check first waits for the next sixtieth of a second. If the patience runs out, the
    /// notices of all games tell where each one stood.
    /// </summary>
    private void Until(Func<bool> isSo) => games.Until(
        () =>
        {
            pace.Wait(60);
            return isSo();
        },
        atMost: Patience, () => string.Join(" | ", games.Games.Select(game => Session(game).SessionNotice)));

    private sealed class ToneMicrophone(Clock clock) : IMicrophones, ISoundCapture
    {
        public const int Hertz = 440;

        /// <summary>
        /// Counts samples on the same scale as Captured. It marks what has been read and also sets
        /// the phase of the tone.
        /// </summary>
        private long position;

        public string[] Names { get; set; } = ["Tone"];
        public Exception? Fault { get; set; }
        public bool IsBlocked { get; set; }
        public bool IsOpen { get; private set; }
        /// <summary>
        /// A blocked microphone opens without an error but never has a sample to give.
        /// </summary>
        public int Available => IsBlocked ? 0 : (int)(Captured - position);

        private long Captured => (long)(clock.UnscaledTime * PrivateVoiceChat.Rate);

        public string[] List() => Names;

        /// <summary>
        /// Starts at the present moment, so nothing from before the opening can be read. With a
        /// fault set, the throw comes before either value is assigned, and the microphone stays
        /// closed.
        /// </summary>
        public ISoundCapture Open(string name, int rate)
        {
            (position, IsOpen) = Fault == null ? (Captured, true) : throw Fault;
            return this;
        }

        public void Read(Span<short> samples)
        {
            // The position moves on with each sample, so the sine continues without a jump from
            // one read to the next.
            foreach (ref var sample in samples)
                sample = (short)(25000 * Math.Sin(Math.Tau * Hertz * position++ / PrivateVoiceChat.Rate));
        }

        public void Dispose() => IsOpen = false;
    }

    /// <summary>Passes one connection on to a port until it freezes. Then it stays open and swallows everything.</summary>
    private sealed class FreezingLine : IDisposable
    {
        private readonly TcpListener listener = new(IPAddress.Loopback, 0);
        private readonly TcpClient far = new();

        public FreezingLine(int port)
        {
            listener.Start();
            // Runs beside the test and is not awaited, so errors that come up when Dispose closes
            // the connection do not reach the test.
            _ = Task.Run(async () =>
            {
                using var near = await listener.AcceptTcpClientAsync();
                await far.ConnectAsync(IPAddress.Loopback, port);
                await Task.WhenAll(Pass(near.GetStream(), far.GetStream()), Pass(far.GetStream(), near.GetStream()));
            });
        }

        public bool IsFrozen { get; set; }
        /// <summary>
        /// The system picks the port when the listener starts, which the constructor does before
        /// anyone can ask.
        /// </summary>
        public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

        public void Dispose()
        {
            listener.Dispose();
            far.Dispose();
        }

        private async Task Pass(Stream from, Stream to)
        {
            var buffer = new byte[4096];
            // Reading goes on while the line is frozen, so the sender can keep sending and sees
            // nothing wrong. A read of 0 bytes means that the other side has closed, and ends this
            // direction.
            while (await from.ReadAsync(buffer) is > 0 and var count)
                if (!IsFrozen)
                    await to.WriteAsync(buffer.AsMemory(0, count));
        }
    }
}
