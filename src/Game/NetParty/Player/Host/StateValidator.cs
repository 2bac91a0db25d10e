namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: takes from an owner's messages only what its hero can have done, and keeps the way that it went.</summary>
internal sealed class StateValidator(CoopNetworkPlayer twin)
{
    // One message moves a hero as far as it walks in so many seconds, and any hero so many metres.
    private const float LongestStepSeconds = 0.25f;
    private const float ShortestStepLimit = 1.5f;

    private const float RootHeight = 1f;
    private const int ActionBits = 8;
    private const int HighestSequence = int.MaxValue >> ActionBits;

    private const double MostReturnSeconds = 1; // more than a message and its answer take

    // A guest's body takes two messages' time to the newest place, so that it walks on when one is lost.
    private const float GlideSeconds = 2f * CoopNetworkPlayer.SendInterval;

    private readonly CoopNetworkPlayer.Variables state = twin.State;
    private Quaternion facing = Quaternion.Identity;
    private float glideRemaining;
    private double returnsUntil; // by the unscaled clock

    public NetworkPositionHistory History { get; } = new();

    /// <summary>The newest accepted place. The rules go by it, while the body may still be on its way there.</summary>
    public Vector3 Position { get; private set; }

    public Vector3 Forward => Vector3.Transform(Vectors.Forward, facing);

    // The first message names role and build. From then on, or once the host has set them itself, only the host changes them.
    public bool HasRole { get; set; }
    public bool HasBuild { get; set; }

    public void Teleport(Vector3 position, Vector3 forward)
    {
        (Position, glideRemaining) = (position, 0f);
        Face(forward);
        twin.Get<NetworkTransform>()!.Teleport(position, facing);
        History.Record(twin.ServerTime, position);
    }

    /// <summary>For a rematch. Messages that its owner sent before hearing of it would draw the hero back to where the last run ended.</summary>
    public void ReturnToStart()
    {
        Teleport(twin.StartPosition, Vectors.Forward);
        returnsUntil = twin.Clock.UnscaledTime + MostReturnSeconds;
    }

    public void Submit(SubmittedState message)
    {
        if (twin.IsLateResultReturn)
            return;
        if (twin.Clock.UnscaledTime < returnsUntil && Vectors.FlatDistance(Position, message.Position) > ShortestStepLimit)
            return;
        returnsUntil = 0;
        TakeRoleAndBuild(message);
        var moved = MoveToward(message.Position);
        Face(message.Forward);
        twin.Combat.RecordCast(message.AttackNumber); // from every message, as the attack's own may be lost

        var isNew = message.Sequence > state.ActionToken.Value >> ActionBits && message.Sequence <= HighestSequence;
        if (!isNew && message.Action != NetworkCombatAction.Revive)
            message.Action = NetworkCombatAction.None; // a repeat, which must not interrupt a revive once more
        twin.Rescuer.Submit(message.Action, moved);
        if (isNew && message.Action != NetworkCombatAction.None)
            TakeAction(message);
    }

    public void Step()
    {
        if (glideRemaining > 0f)
            Glide(twin.Clock.UnscaledDelta);
        History.Follow(twin.ServerTime, Position);
    }

    private void TakeRoleAndBuild(in SubmittedState message)
    {
        if (!HasBuild && NetworkHeroBuildCodec.IsStructurallyValid(message.Build))
            (state.BuildCode.Value, HasBuild) = (message.Build, true);
        if (HasRole)
            return;
        (state.RoleId.Value, HasRole) = ((HeroRoleId)Math.Clamp(message.Role, 0, HeroRoleCatalog.All.Count - 1), true);
        state.Health.Value = twin.MaxHealth;
    }

    /// <returns>How far the owner wanted to go.</returns>
    private float MoveToward(Vector3 requested)
    {
        var target = twin.Game.ClampToArena(requested.WithY(RootHeight));
        var wanted = Vector3.Distance(Position, target);
        Position = Vectors.MoveTowards(Position, target, MathF.Max(ShortestStepLimit, twin.Stats.Role.MoveSpeed * LongestStepSeconds));
        glideRemaining = GlideSeconds;
        return wanted;
    }

    private void Face(Vector3 forward)
    {
        if (forward.Flat().LengthSquared() is > 0.01f and < float.PositiveInfinity)
            facing = Rotations.Look(forward.Flat());
    }

    private void Glide(float dt)
    {
        var share = twin.IsOwner ? 1f : MathF.Min(dt / glideRemaining, 1f); // the host's own hero reports in every frame
        glideRemaining -= dt;
        twin.Owner.SetPlacement(Vector3.Lerp(twin.Position, Position, share), Rotations.Slerp(twin.Rotation, facing, share));
    }

    private void TakeAction(in SubmittedState message)
    {
        // A refusal leaves the token alone, so that it does not stand in the way of a later action.
        if ((message.Action == NetworkCombatAction.Dash && !twin.Combat.TryAuthorizeDash())
            || (message.Action == NetworkCombatAction.Skill && !twin.Combat.TryAuthorizeSkillAction()))
            return;

        state.ActionDirection.Value = Forward;
        state.ActionToken.Value = message.Sequence << ActionBits | (int)message.Action;
        twin.Actions.Publish(message, Position, Forward);
        if (message.Action == NetworkCombatAction.Skill && twin.RoleId == HeroRoleId.Zidu)
            ActivateZiduDefense();
    }

    private void ActivateZiduDefense()
    {
        var stats = twin.Stats;
        twin.Damage.GuardUntil(twin.ServerTime + stats.GuardDuration);
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (Vector3.Distance(player.Validator.Position, Position) <= HeroStats.PartyShieldReach)
                player.GrantPartyShield(stats.PartyShieldDuration);
        foreach (var enemy in twin.Game.Enemies)
            if (enemy.Exists() && Vector3.Distance(enemy.Position, Position) <= HeroStats.TauntReach)
                enemy.ForceTarget(twin.Game.Party.MemberOf(twin), stats.GuardDuration);
    }
}
