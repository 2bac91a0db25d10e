namespace Pellwicks.Tovrin.Heroes;

// Reviving a fallen ally: choosing it, walking up to it, holding on.
public sealed partial class PlayerHero
{
    private const float ReviveReach = 2.6f;
    private const float StanceTolerance = 0.08f;
    private const float StillStick = 0.015f; // squared length under which a stick counts as left alone

    private float reviveInterruptedRemaining; // a hit stopped the revive; a new one has to wait
    private float approachStartDistance;
    private Component? approachedAlly;
    private CoopNetworkPlayer? networkReviveTarget;

    /// <summary>The hero holds the revive.</summary>
    public bool IsReviving { get; private set; }

    /// <summary>The hero walks up to the ally by itself.</summary>
    public bool IsApproachingRevive { get; private set; }

    public CoopCompanion? CurrentReviveTarget { get; private set; }
    public bool HasReviveTarget => TryGetReviveSelection(out _);
    public string ReviveSelectionLabel => TryGetReviveSelection(out var selection) ? selection.Label : "";
    public float ReviveSelectionProgress => TryGetReviveSelection(out var selection) ? selection.Progress : 0f;

    // What the player's revives came to in this session of play.
    public int ReviveApproachesStarted { get; private set; }
    public int ReviveApproachesCompleted { get; private set; }
    public int ReviveApproachesCancelled { get; private set; }

    /// <summary>How far from the ally the hero kneels.</summary>
    public float ReviveApproachDistance => Role.Id switch
    {
        HeroRoleId.Ridu => 0.78f,
        HeroRoleId.Zidu => 0.92f,
        _ => 1.02f,
    };

    /// <summary>The fallen ally in reach that the hero would revive now.</summary>
    public bool TryGetReviveSelection(out ReviveSelectionSnapshot selection)
    {
        selection = ReviveCompanionInReach() is { } companion ? SelectionOf(companion)
            : RevivePlayerInReach() is { } player ? SelectionOf(player)
            : default;
        return selection.Label != null;
    }

    /// <summary>That ally, or the nearest fallen one at any distance. One whom nobody revives yet goes first.</summary>
    public bool TryGetDownedAllyDirection(out ReviveSelectionSnapshot selection)
    {
        if (TryGetReviveSelection(out selection))
            return true;

        var nearest = float.MaxValue;
        foreach (var companion in Game?.Companions ?? [])
            if (IsFallen(companion) && Vector3.DistanceSquared(Position, companion.Position) is var distance && distance < nearest)
                (selection, nearest) = (SelectionOf(companion), distance);
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
        {
            if (!IsFallenOther(player))
                continue;
            var candidate = SelectionOf(player) with { ClaimedByOther = IsRevivedByOther(player) };
            var distance = Vector3.DistanceSquared(Position, player.Position);
            var isFirst = selection.Label == null;
            if (isFirst || (candidate.ClaimedByOther == selection.ClaimedByOther ? distance < nearest : selection.ClaimedByOther))
                (selection, nearest) = (candidate, distance);
        }

        return selection.Label != null;
    }

    public void StopReviveInteraction()
    {
        if (IsReviving)
        {
            if (CurrentReviveTarget.Exists())
                CurrentReviveTarget.BreakReviveChannel();
            visual.SetReviveChannel(false, Position + Forward);
        }

        if (IsReviving || IsApproachingRevive)
            visual.SetMovement(0f);
        CancelApproach();
        IsReviving = false;
        CurrentReviveTarget = null;
        networkReviveTarget = null;
    }

    /// <returns>Whether the revive took this frame, so that the hero does nothing else.</returns>
    private bool UpdateReviveInteraction(in HeroIntent intent, float dt)
    {
        var companion = ReviveCompanionInReach();
        var player = companion == null ? RevivePlayerInReach() : null; // a fallen companion goes first
        if (IsReviving && CurrentReviveTarget.Exists() && CurrentReviveTarget != companion)
            CurrentReviveTarget.BreakReviveChannel();

        var isActive = intent.HoldsRevive && intent.Move.LengthSquared() < StillStick && reviveInterruptedRemaining <= 0f;
        if (!isActive || (companion == null && player == null))
        {
            StopReviveInteraction();
            return false;
        }

        Component ally = companion != null ? companion : player!;
        BindApproach(ally);
        CurrentReviveTarget = companion;
        networkReviveTarget = player;
        var contact = companion?.ReviveContactPosition ?? player!.ReviveContactPosition;
        IsReviving = MoveToStance(ally.Position, dt);
        visual.SetReviveChannel(IsReviving, contact);
        if (!IsReviving)
            return true;

        visual.SetMovement(0f);
        companion?.ChannelRevive(dt); // another player's hero is revived by the host
        Face(ally.Position, 18f * dt);
        return true;
    }

    /// <summary>Keeps to one ally; another one needs an approach of its own.</summary>
    private void BindApproach(Component ally)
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
        var away = (Position - ally).Flat();
        if (away.LengthSquared() < 0.01f)
            away = -Forward.Flat();
        var stance = ClampToArena((ally + away.Normalized() * ReviveApproachDistance).WithY(Position.Y));
        var way = (stance - Position).Flat();
        var left = way.Length();
        if (left <= StanceTolerance)
        {
            if (IsApproachingRevive)
            {
                IsApproachingRevive = false;
                ReviveApproachesCompleted++;
                visual.SetReviveApproach(false, 1f);
            }

            return true;
        }

        if (!IsApproachingRevive)
        {
            IsApproachingRevive = true;
            ReviveApproachesStarted++;
            approachStartDistance = MathF.Max(left, 0.1f);
        }

        var phase = 1f - Maths.Clamp01(left / approachStartDistance);
        var slowest = Role.Id switch { HeroRoleId.Ridu => 0.38f, HeroRoleId.Zidu => 0.28f, _ => 0.34f };
        var speed = Maths.SmoothStep(slowest, 0.72f, 1f - phase);
        Position = ClampToArena(Vectors.MoveTowards(Position, stance, MoveSpeed * speed * dt));
        Face(ally, (12f + 8f * phase) * dt);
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
        ReviveApproachesCancelled++;
        visual.SetReviveApproach(false, 0f);
    }

    private void InterruptRevive()
    {
        if (!IsReviving)
            return;
        StopReviveInteraction();
        reviveInterruptedRemaining = InterruptedReviveSeconds;
    }

    /// <summary>The one being revived stays chosen while it is in reach.</summary>
    private CoopCompanion? ReviveCompanionInReach()
    {
        if (IsFallen(CurrentReviveTarget) && Vector3.Distance(Position, CurrentReviveTarget.Position) <= ReviveReach)
            return CurrentReviveTarget;

        CoopCompanion? nearest = null;
        var nearestDistance = ReviveReach;
        foreach (var companion in Game?.Companions ?? [])
            if (IsFallen(companion) && Vector3.Distance(Position, companion.Position) is var distance && distance <= nearestDistance)
                (nearest, nearestDistance) = (companion, distance);
        return nearest;
    }

    /// <inheritdoc cref="ReviveCompanionInReach"/>
    private CoopNetworkPlayer? RevivePlayerInReach()
    {
        if (IsFree(networkReviveTarget) && Vector3.Distance(Position, networkReviveTarget.Position) <= ReviveReach)
            return networkReviveTarget;

        CoopNetworkPlayer? nearest = null;
        var nearestDistance = ReviveReach;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (IsFree(player) && Vector3.Distance(Position, player.Position) is var distance && distance < nearestDistance)
                (nearest, nearestDistance) = (player, distance);
        return nearest;

        static bool IsFree([NotNullWhen(true)] CoopNetworkPlayer? player) => IsFallenOther(player) && !IsRevivedByOther(player);
    }

    private static bool IsFallen([NotNullWhen(true)] CoopCompanion? companion) => companion.Exists() && companion.IsDowned;

    private static bool IsFallenOther([NotNullWhen(true)] CoopNetworkPlayer? player)
        => player.Exists() && !player.IsOwner && player.IsDowned;

    private static bool IsRevivedByOther(CoopNetworkPlayer fallen)
    {
        if (fallen.ReviveOwnerClientId == CoopNetworkPlayer.Nobody)
            return false;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned && player.IsOwner)
                return fallen.ReviveOwnerClientId != player.OwnerClientId;
        return true;
    }

    private static ReviveSelectionSnapshot SelectionOf(CoopCompanion companion) => new(
        companion.Position, CombatHudText.RoleName(companion.Role.Id), companion.ReviveProgress,
        companion.Owner.Id, CoopNetworkPlayer.Nobody, ClaimedByOther: false);

    private static ReviveSelectionSnapshot SelectionOf(CoopNetworkPlayer player) => new(
        player.Position, string.IsNullOrWhiteSpace(player.DisplayName) ? CombatHudText.RoleName(player.RoleId) : player.DisplayName,
        player.ReviveProgress, 0, player.NetworkObjectId, ClaimedByOther: false);
}
