namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: a player's requests, and the changes of role, build and run that only the host may make.</summary>
internal sealed class PlayerApprovals(CoopNetworkPlayer twin)
{
    private const double CommandInterval = 0.75;
    private const float FocusReach = 30f;
    private const float CommandReach = 15f;

    private static readonly BlessingId[] PartyBoons = [BlessingId.VitalWeave, BlessingId.RiftEdge, BlessingId.Windstep];

    private readonly CoopNetworkPlayer.Variables state = twin.State;
    private double lastCommand = CoopNetworkPlayer.Never;

    public void SetPartyReady(bool ready) => state.PartyReady.Value = ready;

    public void SetCosmetic(PellwickCosmeticId cosmetic) => state.CosmeticId.Value = cosmetic;

    public void SetRematchReady(bool ready)
    {
        if (twin.Game.HasEnded)
            state.RematchReady.Value = ready;
    }

    public void RequestRole(HeroRoleId role) => NetworkSessionLauncher.Active?.HandleRoleChange(twin, role);

    public void RequestBlessing(BlessingId blessing) => NetworkSessionLauncher.Active?.HandleBlessingSelection(twin, blessing);

    public void RequestCommand(PartyCommandRequest request)
    {
        if (twin.IsDowned || request.Kind == NetworkPartyCommandKind.None || twin.ServerTime - lastCommand < CommandInterval)
            return;

        var (from, position, direction, targetId) = (twin.JudgedPosition, request.Position, request.Direction.Flat(), CoopNetworkPlayer.Nobody);
        if (request.Kind != NetworkPartyCommandKind.Focus)
            position = from + Vectors.ClampLength((position - from).Flat(), CommandReach);
        else if (twin.Manager!.FindObject(request.TargetObjectId)?.Get<EnemyAgent>() is { IsDying: false } enemy
            && Vector3.Distance(from, enemy.Position) <= FocusReach)
            (position, direction, targetId) = (enemy.Position, (enemy.Position - from).Flat(), request.TargetObjectId);
        else
            return;

        direction = direction.LengthSquared() is >= 0.01f and < float.PositiveInfinity ? direction.Normalized() : twin.Forward;
        if (NetworkExpeditionState.Active?.PublishPartyCommand(twin, request.Kind, twin.Game.ClampToArena(position.Flat()), direction,
            targetId) == true)
            lastCommand = twin.ServerTime;
    }

    public bool ApproveRole(HeroRoleId role)
    {
        if (role == twin.RoleId)
            return false;
        (state.RoleId.Value, twin.Validator.HasRole) = (role, true);
        Refresh(twin.MaxHealth);
        twin.Remote.ApplyApprovedRoleRpc.Send(role);
        return true;
    }

    public bool ApproveBlessing(BlessingId blessing, int token)
    {
        if (token == twin.BlessingSelectionToken || !TryGrant(blessing))
            return false;
        state.BlessingSelectionToken.Value = token;
        return true;
    }

    /// <summary>Boons come beside the rounds of blessings, and leave the player's token alone.</summary>
    public int ReconcileBoons(uint boons)
    {
        var added = 0;
        if (NetworkHeroBuildCodec.IsStructurallyValid(boons))
            foreach (var boon in PartyBoons)
                while (NetworkHeroBuildCodec.GetStacks(twin.BuildCode, boon) < NetworkHeroBuildCodec.GetStacks(boons, boon) && TryGrant(boon))
                    added++;
        return added;
    }

    public void PrepareRematch()
    {
        state.BuildCode.Value = 0;
        Refresh(twin.MaxHealth);
        twin.Combat.ForgetAttacks();
        twin.Validator.ReturnToStart();
        SetContributions(0f, 0f, 0);
        state.BlessingSelectionToken.Value = 0;
        (state.PartyReady.Value, state.RematchReady.Value, state.ResultLobbyOnly.Value) = (true, false, false);
        twin.Remote.ApplyRematchRpc.Send(twin.RoleId);
    }

    public void Restore(NetworkReconnectState saved, bool resultLobbyOnly)
    {
        twin.Validator.Teleport(saved.Position, Vector3.Transform(Vectors.Forward, saved.Rotation));
        (state.RoleId.Value, state.BuildCode.Value) = (saved.Role, saved.BuildCode);
        twin.Validator.HasRole = twin.Validator.HasBuild = true;
        Refresh(saved.WasDowned ? 0f : Math.Clamp(saved.Health, 1f, twin.MaxHealth));
        twin.Combat.ForgetAttacks();
        twin.Damage.Dodges = Math.Max(saved.ServerAttackDodges, 0);
        twin.Damage.LatestResolved = Math.Max(saved.ResolvedHostileAttackSequence, 0);
        SetContributions(saved.ContributionDamage, saved.ContributionDefense, saved.ContributionControl);
        state.BlessingSelectionToken.Value = saved.BlessingSelectionToken;
        (state.PartyReady.Value, state.RematchReady.Value, state.ResultLobbyOnly.Value) = (saved.PartyReady, saved.RematchReady, resultLobbyOnly);
        state.RestoreRevision.Value++;
        if (!saved.WasDowned)
            return;

        var away = saved.DownedCapturedAt > 0f ? MathF.Max((float)twin.Clock.RealTime - saved.DownedCapturedAt, 0f) : 0f;
        if (saved.DownedTimeRemaining > away)
            twin.Bleedout.Resume(saved.DownedTimeRemaining - away, saved.DownedDuration, saved.DownedReviveProgress);
        else
            twin.Game.NetworkPlayerBleedoutExpired(twin);
    }

    private bool TryGrant(BlessingId blessing)
    {
        if (!NetworkHeroBuildCodec.TryAddStack(twin.BuildCode, blessing, twin.RoleId, out var build))
            return false;
        (state.BuildCode.Value, twin.Validator.HasBuild) = (build, true);
        if (blessing == BlessingId.VitalWeave && !twin.IsDowned)
            state.Health.Value = MathF.Min(twin.MaxHealth, twin.Health + HeroStats.VitalWeaveHealth);
        twin.Remote.ApplyApprovedBlessingRpc.Send(new() { Blessing = blessing, Build = build });
        return true;
    }

    /// <summary>Leaves the player with that health, and without protections, cooldowns or any part in a revive.</summary>
    private void Refresh(float health)
    {
        state.Health.Value = health;
        twin.Damage.ClearProtections();
        twin.Bleedout.Clear();
        twin.Rescuer.CancelOwnedReviveChannel(NetworkReviveInterruptionReason.None);
        twin.Combat.ResetAbilities();
    }

    private void SetContributions(float damage, float defense, int control)
    {
        state.ContributionDamage.Value = MathF.Max(damage, 0f);
        state.ContributionDefense.Value = MathF.Max(defense, 0f);
        state.ContributionControl.Value = Math.Max(control, 0);
    }
}
