namespace Pellwicks.Tovrin.NetParty;

/// <summary>Another player's hero as this peer sees it, driven by the replicated state alone.</summary>
internal sealed class RemoteBody
{
    private const double DodgeCueInterval = 0.18;

    private readonly CoopNetworkPlayer twin;
    private readonly CharacterVisual visual;
    private readonly RemoteGait gait;
    private readonly RemoteRevivePose revivePose;
    private double lastDodgeCue = CoopNetworkPlayer.Never;

    public RemoteBody(CoopNetworkPlayer twin)
    {
        (this.twin, visual) = (twin, twin.PresentationVisual);
        (gait, revivePose) = (new(twin.Position), new(twin));
        var (state, actions) = (twin.State, new RemoteActions(twin));
        ConfigureVisual();
        state.RoleId.Changed += (_, _) => ConfigureVisual();
        state.CosmeticId.Changed += (_, _) => ConfigureVisual();
        state.Survival.Changed += (_, last) => PresentSurvivalEvent(last);

        // Who joins late sees the latest event of each kind, in this order, unless it is over.
        Follow(state.Downed, PresentDowned);
        Follow(state.Attack, actions.PresentAttackPresentation);
        Follow(state.Dash, actions.PresentDashPresentation);
        Follow(state.Skill, actions.PresentSkillPresentation);
        Follow(state.SkillRelease, actions.PresentSkillRelease);
    }

    public void Step(float dt)
    {
        if (twin.IsReviveProtected)
            visual.ShowReviveProtection(twin.ReviveProtectionRemaining);
        else if (!twin.IsDowned)
            visual.GuardRemaining = MathF.Max(visual.GuardRemaining, MathF.Max(twin.GuardRemaining, twin.PartyShieldRemaining));
        revivePose.Step(twin.Clock.UnscaledDelta);

        var roleSpeed = twin.Stats.Role.MoveSpeed;
        var velocity = gait.FilterVisualVelocity(twin.Position, roleSpeed, dt);
        var speed = velocity.Length();
        visual.SetMovement(Maths.Clamp01(speed / roleSpeed), speed > RemoteGait.StillSpeed ? velocity / speed : twin.Forward);
    }

    public void End() => visual.CancelSkillPresentation();

    /// <summary>The layer announces each value of a record once and in order, so no sequence has to be remembered here.</summary>
    private static void Follow<T>(NetVariable<T> record, Action<T> present) where T : struct, INetRecord<T>
    {
        record.Changed += (_, last) => present(last);
        if (!record.Value.Equals(default))
            present(record.Value);
    }

    private void ConfigureVisual()
    {
        visual.Configure(twin.Stats.Role, twin.CosmeticId);
        if (twin.IsDowned)
            visual.SetDowned(true, twin.State.Downed.Value.HitSource);
    }

    private void PresentDowned(NetworkDownedPresentationState last)
    {
        if (last.IsDowned || !twin.Game.HasEnded)
            visual.SetDowned(last.IsDowned, last.HitSource);
        else
            ConfigureVisual(); // stands there for the next run: nobody has revived it
    }

    /// <summary>A short form of what the owner gets: no camera and no vibration.</summary>
    private void PresentSurvivalEvent(in NetworkSurvivalEvent last)
    {
        var (outcome, age) = (last.Outcome, twin.AgeOf(last.ServerTime));
        var isGuarded = outcome is NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded;
        if (isGuarded || outcome == NetworkSurvivalOutcome.Hit)
            visual.PlayHitReaction(last.HitSource, PlayerHero.ReportedHitStrength(last.AppliedDamage), isGuarded, age);
        CombatVfx.SurvivalResult(outcome, visual.GroundVfxPosition, visual.CenterVfxPosition, twin.Stats.Role.AccentColor, age);
        if (isGuarded)
            CombatFeedback.PlaySurvivalResult(outcome, twin.Position, age);
        if (outcome != NetworkSurvivalOutcome.Dodged || twin.Clock.RealTime - lastDodgeCue < DodgeCueInterval)
            return;

        lastDodgeCue = twin.Clock.RealTime;
        CombatFeedback.PlaySurvivalResult(outcome, twin.Position, age);
        if (last.AttackAction == NetworkEnemyAction.BossRetaliation)
            CombatFeedback.PresentTrinityRetaliationDodge(twin.RoleId, twin.Position, local: false);
    }
}
