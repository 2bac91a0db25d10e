namespace Pellwicks.Tovrin.Heroes;

// Reviving fallen allies: the player's hero first, if it is this one's turn, then the nearest companion.
public sealed partial class CoopCompanion
{
    private const float RescueReach = 2.35f;
    private const float ShieldingDistance = 1.15f;
    private const float KneelingDistance = 0.9f;
    private const float KneelsWithin = 0.35f; // of its place; farther off it would slide on its knees
    private const float FloorPathMargin = 0.35f;
    private const float FloorEscapeMargin = 1f;
    private const int NoFloor = -1;

    private IPartyMember? fallenAlly; // the hero or a companion
    private Vector3 rescueStart; // where the companion stood when it chose the ally
    private bool isChanneling;
    private int rescueFloorSequence = NoFloor;
    private Vector3 rescueFloorEscape;

    /// <summary>The companion holds a revive, on whomever.</summary>
    public bool IsRescuingCompanion => isChanneling;

    public bool IsRescuingPlayer => isChanneling && fallenAlly is PlayerHero { IsDestroyed: false };

    /// <summary>Ends every rescue, because the run has its result.</summary>
    public void StopRescueForRunResult()
    {
        EndRescue();
        rescueFloorSequence = NoFloor;
        rescue.Release();
    }

    /// <summary>Whether a breaking floor touches a straight walk.</summary>
    public static bool RescuePathThreatenedByFloorHazard(Vector3 from, Vector3 to, Vector3 center, float radius)
        => HostileAttackGeometry.SegmentHitProgress(from.Flat(), to.Flat(), center.Flat(), radius + FloorPathMargin, out _);

    /// <summary>The nearest place a metre outside a breaking floor.</summary>
    /// <param name="fallback">The way out for somebody who stands in the very middle.</param>
    public static Vector3 RescueFloorEscapePosition(Vector3 position, Vector3 center, float radius, Vector3 fallback)
    {
        var way = (position - center).Flat();
        if (way.LengthSquared() < 0.0001f)
            way = fallback.Flat();
        if (way.LengthSquared() < 0.0001f)
            way = Vectors.Forward;
        return center + Vector3.Normalize(way) * (radius + FloorEscapeMargin);
    }

    /// <summary>Walks to a fallen ally and revives it. False when there is nobody to rescue.</summary>
    private bool TryRescue(TovrinGame game, float dt)
    {
        var isHeroDown = game.Player.IsFallen();
        if (isHeroDown && fallenAlly is not PlayerHero)
        {
            BreakChannel();
            EndRescue();
            if (!game.IsDesignatedPlayerRescuer(this))
                return false; // one is enough: the others fight on
        }

        if (!fallenAlly.IsFallen())
        {
            EndRescue();
            fallenAlly = isHeroDown ? game.Player : NearestFallenCompanion(game);
            rescueStart = Position;
        }

        if (fallenAlly is not { } ally)
            return false;
        CancelWindups();
        var isThere = MoveToward(RescuePosition(game, ally.Position), separate: true, dt) < KneelsWithin;
        var way = (ally.Position - Position).Flat();
        if (way.Length() > RescueReach)
        {
            EndChannel(ally.Position);
            return true;
        }

        isChanneling = true;
        visual.SetReviveChannel(isThere, ally.Visual.ReviveContactPosition); // kneels down when it stands beside the ally
        TurnToward(way, dt);
        if (ally is PlayerHero hero)
            hero.ChannelDownedRevive(dt);
        else
            ((CoopCompanion)ally).ChannelRevive(dt);
        if (!ally.IsFallen())
            EndRescue();
        return true;
    }

    /// <summary>Keeps the ally, but stops reviving it for now.</summary>
    private void InterruptRescue()
    {
        if (fallenAlly.IsFallen())
            BreakChannel();
        else
            fallenAlly = null;
        EndChannel(Position + Forward);
    }

    private void EndRescue()
    {
        EndChannel(Position + Forward);
        fallenAlly = null;
    }

    private void EndChannel(Vector3 toward)
    {
        if (isChanneling)
            visual.SetReviveChannel(false, toward);
        isChanneling = false;
    }

    /// <summary>Somebody else may be reviving the same ally, whose work is not this one's to lose.</summary>
    private void BreakChannel()
    {
        if (!isChanneling)
            return;
        if (fallenAlly is PlayerHero hero)
            hero.BreakDownedReviveChannel();
        else if (fallenAlly is CoopCompanion companion)
            companion.BreakReviveChannel();
    }

    /// <summary>
    /// Between a boss and the ally for Zidu, who shields it; behind the ally for the others. Without a boss it is the place from
    /// which the companion came that counts, and not the one where it is: that would turn about as it passes the ally.
    /// </summary>
    private Vector3 RescuePosition(TovrinGame game, Vector3 fallen)
    {
        var threat = rescueStart;
        foreach (var enemy in game.Enemies)
        {
            if (!enemy.IsAlive() || !enemy.IsBoss)
                continue;
            threat = enemy.Position;
            break;
        }

        var away = (fallen - threat).FlatDirection(Vectors.Forward);
        return fallen + away * (Role.Id == HeroRoleId.Zidu ? -ShieldingDistance : KneelingDistance);
    }

    /// <summary>Steps out of the way of a breaking floor between here and the ally, and waits until it is over.</summary>
    private bool TryGetRescueFloorEscape(TovrinGame game, out Vector3 position)
    {
        position = rescueFloorEscape;
        if (!fallenAlly.IsFallen() || !game.TryGetBossFloorHazard(out var center, out var radius, out var sequence))
        {
            rescueFloorSequence = NoFloor;
            return false;
        }

        if (rescueFloorSequence == sequence)
            return true;
        if (!RescuePathThreatenedByFloorHazard(Position, RescuePosition(game, fallenAlly.Position), center, radius))
        {
            rescueFloorSequence = NoFloor;
            return false;
        }

        position = rescueFloorEscape = game.ClampToArena(RescueFloorEscapePosition(Position, center, radius, Forward));
        rescueFloorSequence = sequence;
        return true;
    }

    private CoopCompanion? NearestFallenCompanion(TovrinGame game)
    {
        CoopCompanion? nearest = null;
        var nearestDistance = float.MaxValue;
        foreach (var other in game.Companions)
            if (other != this && other.IsFallen()
                && Vector3.DistanceSquared(Position, other.Position) is var distance && distance < nearestDistance)
                (nearest, nearestDistance) = (other, distance);
        return nearest;
    }
}
