namespace Pellwicks.Tovrin.Tests;

/// <summary>Whole games in one session, on a line in memory. The first hosts.</summary>
public sealed class OnlineParty : IDisposable
{
    private readonly TestParty games = new();
    private readonly List<Member> members = [];

    /// <param name="players">So many have joined, and know who would follow the host, when this returns. With 0 nobody hosts yet.</param>
    /// <param name="lastGuest">How the game of the last to join differs from the others.</param>
    /// <param name="host">How the host's game does.</param>
    /// <param name="network">What everybody's address begins with.</param>
    public OnlineParty(int players, float roundTripSeconds = 0.05f, float loss = 0f, AppOptions? lastGuest = null, AppOptions? host = null,
        string network = "10.0.0.")
    {
        Line = new() { Network = network, RoundTripSeconds = roundTripSeconds, Loss = loss };
        if (players > 0)
            Add(host).Do(static own => own.Session.StartHost());
        while (members.Count < players)
            Join(Add(members.Count == players - 1 ? lastGuest : null));
        Run(seconds: 0.5f);
    }

    public MemoryLine Line { get; }

    /// <summary>Those whose game still runs.</summary>
    public IReadOnlyList<Member> Members => members;

    public Member Host => members.First(static member => member.Session.IsHost);

    public Member this[int index] => members[index];

    /// <summary>Starts a game on a machine of its own. It stays in the hero choice, alone.</summary>
    public Member Add(AppOptions? options = null)
    {
        options ??= new();
        var app = games.Add(options with { Machine = options.Machine ?? Line.AddMachine() });
        GameStart.Begin(app.App);
        members.Add(new(app));
        return members[^1];
    }

    /// <param name="host">Whose party it is, when there are several.</param>
    public void BeginJoining(Member guest, Member? host = null) => guest.Do(_ =>
    {
        guest.Session.SetClientAddress((host ?? Host).Machine.Address);
        guest.Session.StartClient();
    });

    /// <inheritdoc cref="BeginJoining"/>
    public Member Join(Member guest, Member? host = null)
    {
        BeginJoining(guest, host);
        Until(() => guest.Session.LocalPlayer.Exists());
        Run(Line.RoundTripSeconds); // until the host has heard from it
        return guest;
    }

    /// <summary>Starts the run, with one role for each, and waits until it can be played.</summary>
    public OnlineParty Begin(string seed = "12345")
    {
        for (var i = 1; i < members.Count; i++)
            members[i].Do(guest => guest.Game.SelectHero((HeroRoleId)i));
        Run(seconds: 0.5f);
        Host.Do(host =>
        {
            host.Game.SetRunSeed(seed);
            host.Game.SelectHero(HeroRoleId.Ridu);
        });
        Until(() => members.TrueForAll(static member => member.Game is { IsFightOn: true, IsSpawnProtected: false }));
        return this;
    }

    /// <summary>The host beats everyone who comes and does what the room asks, until the next choice or the end.</summary>
    public void ClearRoom() => Until(() => Host.Ask(static host => Tests.Run.TestRun.StepTowardClear(host.Game)), atMost: 60f);

    /// <summary>Takes the first route, and everybody the first blessing.</summary>
    public void EnterNextRoom()
    {
        Host.Do(static host => host.Game.ChooseRoute(0));
        Until(() => members.TrueForAll(static member => member.Game.Phase == RunPhase.BlessingChoice));
        members.ForEach(static member => member.Do(static own => own.Game.ChooseBlessing(0)));
        Until(() => members.TrueForAll(static member => member.Game.IsFightOn));
    }

    /// <summary>Starts a run and leads it to where everybody has a blessing.</summary>
    public void ReachSecondRoom()
    {
        Begin().ClearRoom();
        EnterNextRoom();
        Run(seconds: 0.5f);
    }

    /// <summary>Leads the run to its last room, and waits until the party can be hurt there.</summary>
    public void ReachBoss()
    {
        while (Host.Game.CurrentRoom.Type != ExpeditionRoomType.Boss)
        {
            ClearRoom();
            EnterNextRoom();
        }

        Until(() => !Host.Game.IsSpawnProtected);
    }

    public void Down(Member member) => Host.Do(host =>
    {
        for (var hits = 0; hits < 10; hits++) // one alone is never enough
            host.TwinOf(member)?.ApplyServerDamage(1000f, default);
    });

    public void DownAll() => members.ForEach(Down);

    public void Leave(Member guest)
    {
        guest.Do(static own => own.Session.LeaveSession());
        Run(seconds: 0.3f);
    }

    /// <summary>Ends a game as its player would.</summary>
    public void Quit(Member member)
    {
        members.Remove(member);
        games.Quit(member.App);
    }

    /// <summary>Ends a game without a word to the others.</summary>
    public void Kill(Member member)
    {
        member.Machine.IsCut = true;
        Quit(member);
    }

    /// <summary>Starts the game of somebody who was killed anew, on the same machine and, if it has a folder, with its files.</summary>
    public Member Restart(Member gone)
    {
        gone.Machine.IsCut = false;
        return Add(new() { Machine = gone.Machine, DataFolder = gone.App.App.Options.DataFolder });
    }

    public void Run(float seconds) => games.Run(seconds);

    /// <summary>Time passes, and the enemies that are there stop acting.</summary>
    public void RunCalmly(float seconds)
    {
        Host.Do(static host => host.Game.Enemies.ForEach(static enemy => enemy.Enabled = false));
        Run(seconds);
    }

    /// <inheritdoc cref="TestParty.Until"/>
    public float Until(Func<bool> isSo, float atMost = 20f) => games.Until(isSo, atMost, () => string.Join(" | ", members));

    public void Dispose() => games.Dispose();

    /// <summary>One player's game. Plain values can be read at any time; whatever acts, or asks a static, goes through Do and Ask.</summary>
    public sealed class Member(TestApp app)
    {
        public TestApp App => app;
        public MemoryMachine Machine => app.App.Options.Machine!;
        public TovrinGame Game { get; } = app.Scene.First<TovrinGame>()!;
        public NetworkSessionLauncher Session { get; } = app.Scene.First<NetworkSessionLauncher>()!;
        public PlayerHero Hero => Game.Player;
        public (HeroRoleId Hero, uint Build) HeroAndBuild => (Hero.Role.Id, NetworkHeroBuildCodec.Pack(Hero.BlessingStacks));
        public InputSystem Input => app.App.Input;
        public string UserId => app.Ask(static () => PlatformServices.Current.LocalUserId);

        /// <summary>Another member's hero, or the own, as this game has it.</summary>
        public CoopNetworkPlayer? TwinOf(Member other) => Ask(_ => NetworkSessionLauncher.FindPlayerByUserId(other.UserId));

        public void Do(Action<Member> action) => app.Do(() => action(this));

        public T Ask<T>(Func<Member, T> question) => app.Ask(() => question(this));

        public override string ToString()
            => $"{Game.Phase}, {Session.ConnectedPlayers} players, {Session.RecoveryTransitionStage}, \"{Session.SessionNotice}\"";
    }
}
