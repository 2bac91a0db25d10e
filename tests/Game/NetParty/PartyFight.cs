namespace Pellwicks.Tovrin.Tests.NetParty;

/// <summary>Ridu hosts, Zidu and Nox have joined over a bad line, and all three stand in an empty room.</summary>
public sealed class PartyFight : IDisposable
{
    /// <summary>Seconds in which anything has gone from one peer to another and back, resends included.</summary>
    public const float Settle = 0.6f;

    /// <param name="loses">False where a test follows one unreliable message.</param>
    public PartyFight(bool loses = true)
    {
        Line = new(seed: 7) { RoundTripSeconds = 0.15f, Loss = loses ? 0.05f : 0f };
        (Ridu, Zidu, Nox) = (new(this), new(this), new(this));
        Ridu.Do(() => Ridu.Launcher.StartHost());
        Join(Zidu, HeroRoleId.Zidu);
        Join(Nox, HeroRoleId.Nox);
        Ridu.Do(() => Ridu.Game.SelectHero(HeroRoleId.Ridu));
        EmptyRoom();
    }

    public TestParty Games { get; } = new();
    public MemoryLine Line { get; }
    public Seat Ridu { get; }
    public Seat Zidu { get; }
    public Seat Nox { get; }
    public Seat Host => Ridu;
    public Seat[] Seats => [Ridu, Zidu, Nox];

    public void Run(float seconds) => Games.Run(seconds);

    public float Until(Func<bool> isSo, float atMost = 5f) => Games.Until(isSo, atMost);

    /// <summary>Takes enemies and goal out of a run that has just begun, and waits until the heroes can be hurt.</summary>
    public void EmptyRoom()
    {
        Host.Do(() =>
        {
            Host.Game.Get<EncounterObjectiveController>()!.Enabled = false;
            foreach (var enemy in Host.Game.Enemies.ToArray())
                enemy.Owner.Destroy();
            Host.Game.Enemies.Clear();
        });
        Until(() => Host.Game.IsFightOn && !Host.Game.IsSpawnProtected, atMost: 10f);
    }

    /// <summary>Puts a hero somewhere, and waits until everybody sees it there.</summary>
    public void Place(Seat seat, float x, float z)
    {
        var place = new Vector3(x, 1f, z);
        seat.Do(() => seat.Hero.Position = place);
        Until(() => Seats.All(peer => peer.Ask(() => Vector3.Distance(peer.TwinOf(seat).Position, place) < 0.03f)));
    }

    public void Hurt(Seat seat, float damage) => Host.Do(() => Host.TwinOf(seat).ApplyServerDamage(damage, Vector3.Zero));

    public void Fell(Seat seat)
    {
        while (!Host.TwinOf(seat).IsDowned)
            Hurt(seat, 80f);
    }

    /// <summary>An enemy that stands still, once every peer has it.</summary>
    public EnemyAgent AddEnemy(float x, float z)
    {
        Host.Do(() => Host.Launcher.SpawnNetworkEnemy(new(x, 1f, z), EnemyArchetype.Chaser, false, 1000f, EliteModifier.None, 500f));
        Run(Settle);
        return Host.Game.Enemies[^1];
    }

    public void Dispose() => Games.Dispose();

    private void Join(Seat guest, HeroRoleId role)
    {
        guest.Do(() =>
        {
            guest.Launcher.SetClientAddress(Host.Machine.Address);
            guest.Launcher.StartClient();
        });
        Until(() => guest.Twin != null);
        guest.Do(() => guest.Game.SelectHero(role));
        Until(() => guest.Hero.RoleId == role);
    }

    /// <summary>One player's game.</summary>
    public sealed class Seat
    {
        private readonly TestApp app;
        private readonly List<CoopNetworkPlayer> twins;
        private readonly string userId;

        public Seat(PartyFight fight)
        {
            Machine = fight.Line.AddMachine();
            app = fight.Games.Add(new() { Machine = Machine });
            GameStart.Begin(app.App);
            (Game, Launcher, twins, userId) = app.Ask(() => (
                app.Scene.First<TovrinGame>()!, NetworkSessionLauncher.Active!, CoopNetworkPlayer.ActivePlayers, PlatformServices.Current.LocalUserId));
        }

        public MemoryMachine Machine { get; }
        public TovrinGame Game { get; }
        public NetworkSessionLauncher Launcher { get; }
        public PlayerHero Hero => Game.Player;
        public InputSystem Input => app.App.Input;
        public CoopNetworkPlayer? Twin => twins.Find(twin => twin.UserId == userId);

        /// <summary>A player as this peer knows it.</summary>
        public CoopNetworkPlayer TwinOf(Seat player) => twins.Single(twin => twin.UserId == player.userId);

        public void Do(Action action) => app.Do(action);

        public T Ask<T>(Func<T> question) => app.Ask(question);
    }
}
