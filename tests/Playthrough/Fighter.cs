namespace Pellwicks.Tovrin.Playthrough;

/// <summary>
/// Plays the hero with a gamepad, as a practised player does: sees the warnings on the floor and the runes in the air, decides ten
/// times a second where to be, strikes what is in reach, and dashes when it is too late to walk.
/// </summary>
internal sealed class Fighter(App app, TovrinGame game)
{
    private const float SecondsPerThought = 0.1f;
    private const float Margin = 0.55f; // kept from every danger
    private const float StepAhead = 0.75f; // how far it thinks ahead, in metres
    private const float LastMoment = 0.72f; // part of a warning after which only a dash helps

    private readonly Gamepad pad = app.Input.ConnectGamepad("Playthrough");
    private readonly List<EnemyAttackTelegraph> warnings = [];
    private readonly List<EnemyProjectile> runes = [];
    private readonly List<SceneObject> seals = [];
    private double nextThought;
    private bool isAttackHeld;
    private bool isReviving;

    private PlayerHero Hero => game.Player;

    /// <summary>Presses what this frame needs.</summary>
    public void Play()
    {
        if (!game.IsFightOn)
        {
            LetGo();
            return;
        }

        if (!isReviving)
            Strike();
        if (app.Clock.Time < nextThought)
            return;
        nextThought = app.Clock.Time + SecondsPerThought;
        app.Scene.FindAll(warnings);
        app.Scene.FindAll(runes);
        if (!Revive())
            Move();
        warnings.Clear();
        runes.Clear();
    }

    public void LetGo()
    {
        app.Input.Lean(pad.LeftStick, Vector2.Zero);
        app.Input.Release(pad.South);
        app.Input.Release(pad.North);
        isAttackHeld = isReviving = false;
    }

    private void Strike()
    {
        var reach = Nearest() is { } enemy ? Vector3.Distance(enemy.Position, Hero.Position) : float.MaxValue;
        if (isAttackHeld || reach > Hero.EffectiveAttackRange)
            app.Input.Release(pad.South);
        else
            app.Input.Press(pad.South);
        isAttackHeld = !isAttackHeld && reach <= Hero.EffectiveAttackRange;
        if (Hero.SkillCooldownRemaining <= 0f && reach < (Hero.Role.Id == HeroRoleId.Nox ? 7f : 3f))
            app.Input.Tap(pad.West);
    }

    /// <summary>Kneels beside a fallen friend until a blow is about to land.</summary>
    private bool Revive()
    {
        var wasReviving = isReviving;
        if (FallenFriend() == null || !Hero.HasReviveTarget || IsAboutToBeHit(Hero.Position))
        {
            if (wasReviving)
                LetGo();
            return false;
        }

        if (!wasReviving)
        {
            LetGo();
            app.Input.Press(pad.North);
        }

        return isReviving = true;
    }

    /// <summary>Where a player lies whom nobody else helps. Companions look after each other.</summary>
    private Vector3? FallenFriend()
        => game.IsInSession && !Hero.IsDowned && Hero.TryGetDownedAllyDirection(out var fallen) && !fallen.ClaimedByOther ? fallen.Position : null;

    private void Move()
    {
        var (here, goal) = (Hero.Position, Goal());
        var best = Vector3.Zero;
        var least = Cost(here, goal);
        for (var i = 0; i < 16; i++)
        {
            var way = Vectors.Forward.Turned(i * 22.5f);
            var cost = Cost(here + way * StepAhead, goal) + 0.5f * Cost(here + way * (StepAhead * 2.5f), goal) - 0.5f * Cost(here, goal);
            if (cost < least - 0.05f)
                (least, best) = (cost, way);
        }

        app.Input.Lean(pad.LeftStick, new(best.X, best.Z));
        if (best != Vector3.Zero && Hero.DashCooldownRemaining <= 0f && IsAboutToBeHit(here))
            app.Input.Tap(pad.East);
    }

    /// <summary>Where the hero wants to be: where the room asks for somebody, or at a good distance from an enemy.</summary>
    private Vector3 Goal()
    {
        if ((FallenFriend() ?? OpenSeal()) is { } place)
            return place;
        if (game.ObjectiveType == EncounterObjectiveType.AttuneMoonwell && game.ObjectiveProgress < 1f)
            return new(0f, 1f, 6.5f);
        if (Nearest() is not { } enemy)
            return new(0f, 1f, 0f);
        var away = (Hero.Position - enemy.Position).Flat().Normalized();
        return enemy.Position + away * (Hero.EffectiveAttackRange * 0.8f);
    }

    /// <summary>The ring that is nearest to being done.</summary>
    private Vector3? OpenSeal()
    {
        if (game.ObjectiveType is not (EncounterObjectiveType.SealRifts or EncounterObjectiveType.TimedVault))
            return null;
        if (seals.Count == 0 || !seals[0].Exists())
            FindSeals();

        Vector3? best = null;
        var least = float.MaxValue;
        for (var i = 0; i < seals.Count; i++)
        {
            if ((game.ObjectiveSealMask & 1 << i) != 0 || !seals[i].Exists())
                continue;
            var cost = Vectors.FlatDistance(seals[i].Position, Hero.Position) - 4f * game.ObjectiveSealProgress(i);
            if (cost < least)
                (least, best) = (cost, seals[i].Position.WithY(1f));
        }

        return best;
    }

    private void FindSeals()
    {
        seals.Clear();
        for (var i = 1; i <= 3; i++)
            if (app.Scene.Find($"Rift Seal Node {i}") is { } seal)
                seals.Add(seal);
    }

    private float Cost(Vector3 place, Vector3 goal)
    {
        var cost = Vectors.FlatDistance(place, goal);
        if (place.Flat().Length() > TovrinGame.ArenaRadius - 0.5f)
            cost += 4f; // cornered
        foreach (var warning in warnings)
            if (Covers(warning, place))
                cost += 12f;
        foreach (var rune in runes)
            if (FliesAt(rune, place))
                cost += 8f;
        foreach (var enemy in game.Enemies)
            cost += MathF.Max(2.9f - Vectors.FlatDistance(enemy.Position, place), 0f) * 1.6f; // out of the claws' reach
        return cost;
    }

    private bool IsAboutToBeHit(Vector3 here)
    {
        foreach (var warning in warnings)
            if (ProgressOf(warning) > LastMoment && Covers(warning, here))
                return true;
        foreach (var rune in runes)
            if (Vectors.FlatDistance(rune.Position, here) < 1.6f && FliesAt(rune, here))
                return true;
        return false;
    }

    private EnemyAgent? Nearest()
    {
        EnemyAgent? nearest = null;
        var least = float.MaxValue;
        foreach (var enemy in game.Enemies)
            if (!enemy.IsDying && Vectors.FlatDistance(enemy.Position, Hero.Position) is var distance && distance < least)
                (nearest, least) = (enemy, distance);
        return nearest;
    }

    /// <summary>Reads a warning as it lies on the floor.</summary>
    private static bool Covers(EnemyAttackTelegraph warning, Vector3 place)
    {
        var (size, local) = (warning.Owner.LocalScale, warning.Owner.InverseTransformDirection(place - warning.Position));
        return warning.Get<MeshRenderer>()!.Overrides.ShapeMode == 0f
            ? local.Flat().Length() < size.X * 0.5f + Margin
            : MathF.Abs(local.X) < size.X * 0.5f + Margin && MathF.Abs(local.Z) < size.Z * 0.5f + Margin;
    }

    private static float ProgressOf(EnemyAttackTelegraph warning) => warning.Get<MeshRenderer>()!.Overrides.Progress;

    private static bool FliesAt(EnemyProjectile rune, Vector3 place)
    {
        var local = rune.Owner.InverseTransformDirection(place - rune.Position);
        return local.Z is > 0f and < 4f && MathF.Abs(local.X) < 0.9f;
    }
}
