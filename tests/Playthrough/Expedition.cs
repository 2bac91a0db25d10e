namespace Pellwicks.Tovrin.Playthrough;

/// <summary>Plays a run from the choice of the hero to the result, and watches that it keeps moving and stays sane.</summary>
internal sealed class Expedition
{
    private const double MostSecondsInRoom = 240;
    private const string HeroChoice = "Hero Selection";

    private readonly Player player;
    private readonly Options options;
    private readonly TovrinGame game;
    private readonly Fighter fighter;
    private double roomStart;
    private int room;
    private bool isFightSeen;

    public Expedition(Player player, Options options)
    {
        (this.player, this.options) = (player, options);
        game = player.App.Scene.First<TovrinGame>() ?? throw new StuckException("The game has not begun.");
        fighter = new(player.App, game);
    }

    private double Now => player.App.Clock.UnscaledTime;

    public void Play(Record record)
    {
        using var entered = player.App.Enter();
        player.Wait(0.5f);
        player.Look("choice");
        player.Click(HeroChoice, ExpeditionDifficultyCatalog.KoreanName(options.Difficulty));
        player.Click(HeroChoice, "Run Seed");
        player.Type($"{options.Seed}");
        player.Click(HeroChoice, HeroRoleCatalog.Get(options.Role).DisplayName);
        if (game.ChoosingHero || (game.DifficultyId, game.RunSeed, game.Player.Role.Id) != (options.Difficulty, options.Seed, options.Role))
            throw new StuckException($"The run did not start as chosen, but as {game.Player.Role.Id} {game.DifficultyId} {game.RunSeed}.");
        player.Wait(1f);
        player.Look("introduction");
        try
        {
            while (!game.IsRunOver && !game.IsRunComplete && !(game.ChoosingRoute && game.Wave >= options.Rooms))
                PlayFrame();
            fighter.LetGo();
            player.Wait(1f);
            player.Look(game.IsRunComplete ? "victory" : game.IsRunOver ? "defeat" : "route");
        }
        finally
        {
            Write(record);
        }

        if (game is { IsRunOver: false, IsRunComplete: false })
            return;
        player.Click("Run Result", "Restart");
        player.Wait(0.2f);
        if (!game.ChoosingHero)
            throw new StuckException("The result did not lead to a new run.");
    }

    private void PlayFrame()
    {
        if (game.ChoosingRoute)
            Choose("Expedition Route", "Route", PickRoute());
        else if (game.Player.ShowUpgradeChoices)
            Choose("Upgrade Selection", "Blessing", PickBlessing());
        else
            fighter.Play();
        player.Frame();

        Watch();
        if (isFightSeen || game.RunSeconds < 4f || Now - roomStart < 6 || game.Enemies.Count == 0)
            return;
        isFightSeen = true;
        player.Look($"room-{game.Wave}-{game.CurrentRoom.Type.ToString().ToLowerInvariant()}");
    }

    private void Choose(string panel, string choice, int index)
    {
        fighter.LetGo();
        player.Wait(0.5f); // to read: no choice is made at once
        if (game.Wave <= 2) // the later ones look the same
            player.Look($"{choice.ToLowerInvariant()}-{game.Wave}");
        player.Click(panel, $"{choice} {index + 1}");
    }

    /// <summary>A wounded party goes where it heals. Others see a bit of everything, led by the seed.</summary>
    private int PickRoute()
    {
        var healing = Array.FindIndex(game.RouteOptions, static room => room.EntryHealing > 0f);
        return healing >= 0 && game.Player.Health < game.Player.MaxHealth * 0.6f ? healing : (options.Seed + game.Wave) % game.RouteOptions.Length;
    }

    private int PickBlessing()
    {
        if (game.BlessingOffers.Length == 0)
            throw new StuckException("There is no blessing to choose.");
        var power = Array.FindIndex(game.BlessingOffers, static offer => offer.Id is BlessingId.RiftEdge or BlessingId.VitalWeave);
        return Math.Max(power, 0);
    }

    private void Watch()
    {
        if (room != game.Wave)
            (room, roomStart, isFightSeen) = (game.Wave, Now, false);
        if (Now - roomStart > MostSecondsInRoom)
            throw new StuckException($"Room {room} ({game.CurrentRoom.Type}) did not end within {MostSecondsInRoom} s: "
                + $"{game.ObjectiveStatus}, {game.Enemies.Count} enemies.");

        Check("The hero's place", game.Player.Position);
        Check("The hero's health", new(game.Player.Health));
        foreach (var enemy in game.Enemies)
        {
            Check(enemy.Name, enemy.Position);
            Check(enemy.Name, new(enemy.HealthFraction));
        }

        static void Check(string what, Vector3 value)
        {
            if (!Maths.IsFinite(value))
                throw new StuckException($"{what} is {value}.");
        }
    }

    private void Write(Record record)
    {
        record.Result = game.IsRunComplete ? "victory" : game.IsRunOver ? "defeat" : "stopped";
        record.Reason = game.IsRunOver ? game.RunEndReason : null;
        record.Rooms = [.. game.RouteHistory.Select(static room => room.ToString())];
        record.Shards = game.Shards;
        record.Kills = game.DefeatedEnemies;
        record.RunSeconds = Math.Round(game.RunSeconds, 1);
    }
}
