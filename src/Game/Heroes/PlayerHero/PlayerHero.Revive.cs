namespace Pellwicks.Tovrin.Heroes;

// Reviving a fallen ally: choosing it, walking up to it, holding on.
public sealed partial class PlayerHero
{
    /// <summary>Within this distance a fallen ally can be chosen.</summary>
    public const float ReviveReach = 2.6f;

    private const float FastestApproach = 0.72f; // of the walking speed
    private const float InterruptedReviveSeconds = 0.7f;
    private const float StanceTolerance = 0.08f;
    private const float StillStick = 0.015f; // squared length under which a stick counts as left alone

    // Shares of the remaining turn, per second.
    private const float FarTurnRate = 12f, NearTurnRate = 20f, KneelingTurnRate = 18f;

    private float reviveInterruptedRemaining; // a hit stopped the revive; a new one has to wait
    private float approachStartDistance;
    private IPartyMember? approachedAlly;

    /// <summary>The hero holds the revive.</summary>
    public bool IsReviving { get; private set; }

    /// <summary>The hero walks up to the ally by itself.</summary>
    public bool IsApproachingRevive { get; private set; }

    public CoopCompanion? CurrentReviveTarget => approachedAlly as CoopCompanion;
    public bool HasReviveTarget => TryGetReviveSelection(out _);
    public string ReviveSelectionLabel => TryGetReviveSelection(out var selection) ? selection.Label : "";
    public float ReviveSelectionProgress => TryGetReviveSelection(out var selection) ? selection.Progress : 0f;

    /// <summary>How far from the ally the hero kneels.</summary>
    public float ReviveApproachDistance => Stats.ReviveDistance;

    /// <summary>The fallen ally in reach that the hero would revive now.</summary>
    public bool TryGetReviveSelection(out ReviveSelectionSnapshot selection)
    {
        selection = AllyInReach() is { } ally ? SelectionOf(ally) : default;
        return selection.Label != null;
    }

    /// <summary>That ally, or the nearest fallen one at any distance. One whom nobody revives yet goes first.</summary>
    public bool TryGetDownedAllyDirection(out ReviveSelectionSnapshot selection)
    {
        if (TryGetReviveSelection(out selection))
            return true;
        if (Game is not { } game)
            return false;

        var nearest = float.MaxValue;
        foreach (var ally in game.Party.Members)
        {
            if (ally == this || !ally.IsDowned)
                continue;
            var candidate = SelectionOf(ally);
            var distance = Vector3.DistanceSquared(Position, ally.Position);
            var isFirst = selection.Label == null;
            if (isFirst || (candidate.ClaimedByOther == selection.ClaimedByOther ? distance < nearest : selection.ClaimedByOther))
                (selection, nearest) = (candidate, distance);
        }

        return selection.Label != null;
    }

    /// <summary>Lets go of the ally, without a loss for whoever takes hold again at once.</summary>
    public void StopReviveInteraction()
    {
        if (IsReviving)
            visual.SetReviveChannel(false, Position + Forward);
        if (IsReviving || IsApproachingRevive)
            visual.SetMovement(0f);
        CancelApproach();
        IsReviving = false;
    }

    /// <returns>Whether the revive took this frame, so that the hero does nothing else.</returns>
    private bool UpdateReviveInteraction(in HeroIntent intent, float dt)
    {
        var ally = AllyInReach();
        if (IsReviving && CurrentReviveTarget.Exists() && CurrentReviveTarget != ally)
            CurrentReviveTarget.BreakReviveChannel();

        var isActive = intent.HoldsRevive && intent.Move.LengthSquared() < StillStick && reviveInterruptedRemaining <= 0f;
        if (!isActive || ally == null)
        {
            BreakRevive();
            return false;
        }

        BindApproach(ally);
        IsReviving = MoveToStance(ally.Position, dt);
        visual.SetReviveChannel(IsReviving, ally.Visual.ReviveContactPosition);
        if (!IsReviving)
            return true;

        visual.SetMovement(0f);
        CurrentReviveTarget?.ChannelRevive(dt); // another player's hero is revived by the host
        Face(ally.Position, KneelingTurnRate * dt);
        return true;
    }

    /// <summary>Keeps to one ally; another one needs an approach of its own.</summary>
    private void BindApproach(IPartyMember ally)
    {
        if (approachedAlly != null && approachedAlly != ally)
        {
            if (IsReviving)
                visual.SetReviveChannel(false, Position + Forward);
            IsReviving = false;
            CancelApproach();
        }

        approachedAlly = ally;
    }

    /// <summary>Walks on toward the place beside the ally, gently at the end. True when the hero stands there.</summary>
    private bool MoveToStance(Vector3 ally, float dt)
    {
        var away = (Position - ally).FlatDirection(-Forward);
        var stance = ClampToArena((ally + away * ReviveApproachDistance).WithY(Position.Y));
        var way = (stance - Position).Flat();
        var left = way.Length();
        if (left <= StanceTolerance)
        {
            if (IsApproachingRevive)
            {
                IsApproachingRevive = false;
                visual.SetReviveApproach(false, 1f);
            }

            return true;
        }

        if (!IsApproachingRevive)
        {
            IsApproachingRevive = true;
            approachStartDistance = MathF.Max(left, 0.1f);
        }

        var phase = 1f - Maths.Clamp01(left / approachStartDistance);
        var slowest = Role.Id switch { HeroRoleId.Ridu => 0.38f, HeroRoleId.Zidu => 0.28f, _ => 0.34f };
        var speed = Maths.SmoothStep(slowest, FastestApproach, 1f - phase);
        Position = ClampToArena(Vectors.MoveTowards(Position, stance, MoveSpeed * speed * dt));
        Face(ally, Maths.Lerp(FarTurnRate, NearTurnRate, phase) * dt);
        visual.SetMovement(speed, way / left);
        visual.SetReviveApproach(true, phase);
        return false;
    }

    private void Face(Vector3 point, float share)
    {
        var way = (point - Position).Flat();
        if (way.LengthSquared() <= 0.01f)
            return;
        aimDirection = Vector3.Normalize(way);
        TurnToward(aimDirection, share);
    }

    private void CancelApproach()
    {
        approachedAlly = null;
        if (!IsApproachingRevive)
            return;
        IsApproachingRevive = false;
        visual.SetReviveApproach(false, 0f);
    }

    private void InterruptRevive()
    {
        if (!IsReviving)
            return;
        BreakRevive();
        reviveInterruptedRemaining = InterruptedReviveSeconds;
    }

    private void BreakRevive()
    {
        if (IsReviving && CurrentReviveTarget.Exists())
            CurrentReviveTarget.BreakReviveChannel();
        StopReviveInteraction();
    }

    /// <summary>The nearest fallen ally whom nobody else revives. The one being revived stays chosen while it is in reach.</summary>
    private IPartyMember? AllyInReach()
    {
        if (CanRevive(approachedAlly) && Vector3.Distance(Position, approachedAlly.Position) <= ReviveReach)
            return approachedAlly;
        if (Game is not { } game)
            return null;

        IPartyMember? nearest = null;
        var nearestDistance = ReviveReach;
        foreach (var ally in game.Party.Members)
            if (CanRevive(ally) && Vector3.Distance(Position, ally.Position) is var distance && distance <= nearestDistance)
                (nearest, nearestDistance) = (ally, distance);
        return nearest;
    }

    private bool CanRevive([NotNullWhen(true)] IPartyMember? ally) => ally != this && ally.IsFallen() && !IsRevivedByOther(ally);

    private bool IsRevivedByOther(IPartyMember fallen)
        => fallen is CoopNetworkPlayer { ReviveOwnerClientId: not CoopNetworkPlayer.Nobody and var rescuer }
            && rescuer != Game?.Party.OwnTwin?.OwnerClientId;

    private ReviveSelectionSnapshot SelectionOf(IPartyMember ally)
    {
        var name = (ally as CoopNetworkPlayer)?.DisplayName;
        return new(ally.RoleId, ally.Position, string.IsNullOrWhiteSpace(name) ? CombatHudText.RoleName(ally.RoleId) : name, ally.ReviveProgress,
            IsRevivedByOther(ally));
    }
}
