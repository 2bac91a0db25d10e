/*
 * Leads one player's game through a run as scripts that yield whenever the game must go on, and
 * throws StuckException as soon as something stalls. PlayAlone chains SetUp, Start and Play; a
 * caller that uses them singly must keep that order, because Start checks what SetUp entered. Each
 * turn of Play makes a due choice or lets the fighter act, yields, and then has Watch inspect the
 * result. Watch also resets the per-room fields on which the time limit and the room's picture
 * depend.
 */
namespace Pellwicks.Tovrin.Playthrough;

/// <summary>One player's way from the choice of the hero to the result, watching that the run keeps moving and stays sane.</summary>
internal sealed class Expedition(Player player, Options options)
{
    public const string HeroChoice = "Hero Selection";
    public const string Result = "Run Result";

    private const double MostSecondsInRoom = 240;
    private const double SecondsToVote = 1.5;
    private const double SecondsIntoRoom = 6;

    private readonly TovrinGame game = player.Game;
    /// <summary>
    /// Constructing the fighter connects a gamepad to the player's app, so this happens as soon as
    /// an expedition is created.
    /// </summary>
    private readonly Fighter fighter = new(player.App, player.Game);
    private double roomStart;
    private int room, killsBeforeRoom;
    private bool isFightSeen;
    private double? voteSince;

    /// <summary>The run was under way while this player was in it.</summary>
    public bool HasTakenPart { get; private set; }

    /// <summary>
    /// With Rooms at 3, play stops at the route choice once wave 3 is reached, and no further route
    /// is taken.
    /// </summary>
    private bool IsOver => game.HasEnded || (game.ChoosingRoute && game.Wave >= options.Rooms);

    /// <summary>The moment for a room's picture. The first kill counts too, because a quick party leaves nobody to see later.</summary>
    private bool IsInTheThick => game.Enemies.Count > 0 && (game.DefeatedEnemies > killsBeforeRoom || player.Now - roomStart >= SecondsIntoRoom);

    /// <summary>
    /// In a session the phase can outlast the player's own choice, so a blessing already selected
    /// must count as done, or the card would be clicked again.
    /// </summary>
    private bool MustChooseBlessing => game.Phase == RunPhase.BlessingChoice && !(game.IsInSession && player.Session.IsLocalBlessingSelected());

    public Script PlayAlone(Record record)
    {
        yield return player.Wait(0.5f);
        yield return player.Look("choice");
        yield return SetUp();
        yield return Start();
        yield return Play();
        // Summed before the early exit, so that a run that stops at the room limit is recorded
        // too. Such a run has no result to restart from.
        player.Sum(record);
        if (!game.HasEnded)
            yield break;
        yield return player.Click(Result, "Restart");
        yield return player.Wait(0.2f);
        if (!game.ChoosingHero)
            throw new StuckException("The result did not lead to a new run.");
    }

    public Script SetUp()
    {
        yield return player.Click(HeroChoice, ExpeditionDifficultyCatalog.KoreanName(options.Difficulty));
        yield return player.Type(HeroChoice, "Run Seed", $"{options.Seed}");
    }

    public Script Start()
    {
        yield return player.Click(HeroChoice, HeroRoleCatalog.Get(options.Role).DisplayName);
        if (game.ChoosingHero || (game.DifficultyId, game.RunSeed, game.Player.Role.Id) != (options.Difficulty, options.Seed, options.Role))
            throw new StuckException($"The run did not start as chosen, but as {game.Player.Role.Id} {game.DifficultyId} {game.RunSeed}.");
        yield return player.Wait(1f);
        yield return player.Look("introduction");
    }

    /// <summary>Plays a run that has begun until it ends, or the rooms that were asked for are cleared.</summary>
    public Script Play()
    {
        (room, HasTakenPart) = (0, game.IsUnderWay);
        while (!IsOver)
        {
            // A replica leaves the route to the host and falls through to the fighter, which lets
            // go of the buttons while no fight is on.
            if (game.ChoosingRoute && !game.NetworkReplicaActive)
                yield return Choose("Expedition Route", "Route", PickRoute);
            else if (MustChooseBlessing)
                yield return Choose("Upgrade Selection", "Blessing", PickBlessing);
            else
                fighter.Play();
            yield return null;

            // Watch must come before the picture is considered: in a new room it renews the start
            // time, the kill count and isFightSeen, which would otherwise still describe the last
            // room.
            Watch();
            if (NetworkExpeditionState.Active is { } party)
                yield return Vote(party);
            if (isFightSeen || !IsInTheThick)
                continue;
            isFightSeen = true;
            yield return player.Look($"room-{game.Wave}-{game.CurrentRoom.Type.ToString().ToLowerInvariant()}");
        }

        LetGo();
        yield return player.Wait(1f);
        yield return player.Look(game.IsRunComplete ? "victory" : game.IsRunOver ? "defeat" : "route");
    }

    public void LetGo() => fighter.LetGo();

    private Script Choose(string panel, string choice, Func<int> pick)
    {
        LetGo();
        yield return player.Wait(0.5f); // to read: no choice is made at once
        // Half a second has passed, so the choice may be settled by now. Leaving is harmless to
        // the run, since Play's loop comes back while a choice is still due.
        if (game.IsInSession && (game.Party.OwnTwin == null || !player.Sees(panel, $"{choice} 1"))) // the host has answered, or has gone
            yield break;
        // The pick counts from 0 and the cards from 1, so pick 0 is "Route 1". It is made after
        // the wait, from the offers as they are now.
        var card = $"{choice} {pick() + 1}";
        if (game.Wave <= 2) // the later ones look the same
            yield return player.Look($"{choice.ToLowerInvariant()}-{game.Wave}");
        if (!game.IsInSession || player.Sees(panel, card))
            yield return player.Click(panel, card);
    }

    /// <summary>Each role prefers another relic, so that the host must break ties.</summary>
    private Script Vote(NetworkExpeditionState party)
    {
        voteSince = party is { SpecialistRelicVote.Active: true, LocalSpecialistRelicVoteChoice: < 0 } ? voteSince ?? player.Now : null;
        // Without an open vote voteSince is null and the comparison false, so the negation leaves
        // here. A plain "less than" would let null through.
        if (!(player.Now - voteSince >= SecondsToVote))
            yield break;
        // Starts the delay again, so that a tap that was not taken is repeated after another 1.5 s
        // and not in each frame.
        voteSince = null;
        yield return player.Look($"vote-{game.Wave}");
        // The remainder is taken before the sum: role value 1 with seed 5 gives 1 + 2 = 3, hence
        // Digit1.
        player.App.Input.Tap(((int)game.Player.Role.Id + options.Seed % 3) switch { 0 or 3 => Key.Digit1, 1 or 4 => Key.Digit2, _ => Key.Digit3 });
    }

    /// <summary>A wounded party goes where it heals. Others see a bit of everything, led by the seed.</summary>
    private int PickRoute()
    {
        var healing = Array.FindIndex(game.RouteOptions, static room => room.EntryHealing > 0f);
        // Below 60 % health the first healing room wins. Otherwise seed 7 in wave 2 with three
        // routes gives 9 % 3 = 0, the first one.
        return healing >= 0 && game.Player.Health < game.Player.MaxHealth * 0.6f ? healing : (options.Seed + game.Wave) % game.RouteOptions.Length;
    }

    private int PickBlessing()
    {
        var offers = game.IsInSession ? player.Session.GetLocalBlessingOffers() : game.BlessingOffers;
        // Without this check the fallback to index 0 below would ask for a card that does not
        // exist.
        if (offers.Length == 0)
            throw new StuckException("There is no blessing to choose.");
        var power = Array.FindIndex(offers, static offer => offer.Id is BlessingId.RiftEdge or BlessingId.VitalWeave);
        return Math.Max(power, 0);
    }

    private void Watch()
    {
        // Play sets room back to 0, so a second run is timed afresh even if it begins at the wave
        // where the last one stopped.
        if (room != game.Wave)
            (room, roomStart, killsBeforeRoom, isFightSeen) = (game.Wave, player.Now, game.DefeatedEnemies, false);
        if (player.Now - roomStart > MostSecondsInRoom)
            throw new StuckException($"Room {room} ({game.CurrentRoom.Type}) did not end within {MostSecondsInRoom} s: "
                + $"{game.Phase}, {game.ObjectiveStatus}, {game.Enemies.Count} enemies.");
        if (game.ChoosingHero)
            throw new StuckException($"The run was left for the lobby: {game.LastRoomEffect}");

        Check("The hero's place", game.Player.Position);
        // A single number fills all three components, so the one check for vectors serves for
        // health as well.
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
}
