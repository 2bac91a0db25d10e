namespace Pellwicks.Tovrin.NetParty;

/// <summary>
/// On the owner: tells the host where the own hero is and what it does, and gives the hero what the host has decided. The hero
/// never waits for the host, so the player's own moves answer at once.
/// </summary>
internal sealed class OwnerMirror(CoopNetworkPlayer twin)
{
    private const double ConfirmSeconds = 0.5; // for so long Zidu trusts the guard that he raised, while the host's is under way
    private const int Repeats = 2; // of a dash or a skill, or one lost message would take its protection

    private readonly CoopNetworkPlayer.Variables state = twin.State;
    private (int Attacks, int Dashes, int Skills) reported;
    private SubmittedState latestAction;
    private int repeatsLeft;
    private float sendRemaining;
    private int restoredRevision;
    private PellwickCosmeticId? submittedCosmetic;
    private double ownGuardUntil;

    private PlayerHero Hero => twin.Game.Player;

    public void Begin()
    {
        state.Health.Changed += (_, health) => Hero.ApplyAuthoritativeHealth(health);
        state.Survival.Changed += (_, last)
            => Hero.PlayAuthoritativeSurvivalFeedback(last.Outcome, last.AppliedDamage, last.HitSource, last.AttackAction,
                twin.AgeOf(last.ServerTime));
        state.ReviveInterruption.Changed += static (_, last) => CombatFeedback.PresentReviveInterruption(last.Reason);

        if (!twin.IsServer)
            Hero.Position = twin.StartPosition;
        ReadCounts();
    }

    public void Step()
    {
        if (twin.RestoreRevision > restoredRevision)
            Restore();
        WearEquippedCosmetic();
        Submit();
        FollowHost();
    }

    public void ApplyRole(HeroRoleId role)
    {
        Hero.ApplyAuthoritativeHealth(Hero.MaxHealth); // stands a fallen hero up
        Hero.Configure(HeroRoleCatalog.Get(role));
    }

    public void ApplyBlessing(ApprovedBlessing approved)
    {
        var missing = NetworkHeroBuildCodec.GetStacks(approved.Build, approved.Blessing) - Hero.GetBlessingStacks(approved.Blessing);
        for (; missing > 0; missing--)
            Hero.ApplyBlessing(BlessingCatalog.Get(approved.Blessing));
        Hero.ApplyAuthoritativeHealth(twin.Health); // the host has done the healing already
    }

    public void ApplyRematch(HeroRoleId role)
    {
        Hero.ResetRun(HeroRoleCatalog.Get(role));
        Hero.Position = twin.StartPosition;
        ReadCounts();
    }

    private void Restore()
    {
        restoredRevision = twin.RestoreRevision;
        Hero.RestoreCheckpoint(twin.Stats.Role, NetworkHeroBuildCodec.Decode(twin.BuildCode), twin.Health);
        Hero.ApplyAuthoritativeHealth(twin.Health);
        Hero.Owner.SetPlacement(twin.Position, twin.Rotation);
        ReadCounts();
    }

    private void WearEquippedCosmetic()
    {
        var cosmetic = MetaProgression.GetEquippedCosmetic(Hero.RoleId);
        if (cosmetic == submittedCosmetic)
            return;
        submittedCosmetic = cosmetic;
        twin.Remote.RequestCosmeticRpc.Send(cosmetic);
        if (Hero.Visual.CosmeticId != cosmetic) // the start of a run dresses the host's hero alone
            Hero.Visual.Configure(Hero.Role);
    }

    private void Submit()
    {
        var action = DetectAction();
        sendRemaining -= twin.Clock.UnscaledDelta;

        // The host's own messages cost nothing, and keep its twin exactly where its hero is.
        var isUrgent = twin.IsServer || twin.RoleId != Hero.RoleId || action is not (NetworkCombatAction.None or NetworkCombatAction.Revive);
        if (!isUrgent && sendRemaining > twin.Clock.UnscaledDelta / 2f)
            return;

        sendRemaining = CoopNetworkPlayer.SendInterval;
        if (action == NetworkCombatAction.Skill && !twin.IsServer && Hero.RoleId == HeroRoleId.Zidu)
            ownGuardUntil = twin.Clock.UnscaledTime + ConfirmSeconds;
        twin.Remote.SubmitStateRpc.Send(Describe(action) with
        {
            Position = Hero.Position, Role = (int)Hero.RoleId, Build = Hero.BuildCode, AttackNumber = Hero.AttacksUsed,
        });
        twin.Remote.SubmitReviveApproachRpc.Send(Hero.IsApproachingRevive);
    }

    /// <summary>One action a frame. Of two that began together, the second follows in the next.</summary>
    private NetworkCombatAction DetectAction()
        => IsNew(Hero.AttacksUsed, ref reported.Attacks) ? NetworkCombatAction.Attack
            : IsNew(Hero.DashesUsed, ref reported.Dashes) ? NetworkCombatAction.Dash
            : IsNew(Hero.SkillsUsed, ref reported.Skills) ? NetworkCombatAction.Skill
            : Hero.IsReviving ? NetworkCombatAction.Revive
            : NetworkCombatAction.None;

    /// <summary>What the hero does. A message without a new action repeats the latest dash or skill.</summary>
    private SubmittedState Describe(NetworkCombatAction action)
    {
        if (action != NetworkCombatAction.None)
        {
            repeatsLeft = action is NetworkCombatAction.Dash or NetworkCombatAction.Skill ? Repeats : 0;
            return latestAction = new()
            {
                Forward = action == NetworkCombatAction.Skill ? Hero.SkillPresentationDirection : Hero.Forward,
                Action = action,
                Sequence = latestAction.Sequence + 1,
                DashCancelledAttack = action == NetworkCombatAction.Dash && Hero.LastDashCancelledAttack,
            };
        }

        if (repeatsLeft == 0)
            return new() { Forward = Hero.Forward };
        repeatsLeft--;
        return latestAction;
    }

    private void FollowHost()
    {
        if (twin.RoleId == Hero.RoleId && twin.Health != Hero.Health)
            Hero.ApplyAuthoritativeHealth(twin.Health);
        Hero.ApplyAuthoritativeDownedState(twin.ReviveProgress, isBeingRevived: twin.ReviveOwnerClientId != CoopNetworkPlayer.Nobody,
            twin.DownedTimeRemaining, twin.DownedDuration);
        if (twin.Clock.UnscaledTime >= ownGuardUntil)
            Hero.ApplyAuthoritativeDefense(twin.GuardRemaining, twin.PartyShieldRemaining, twin.ReviveProtectionRemaining);
    }

    private void ReadCounts() => reported = (Hero.AttacksUsed, Hero.DashesUsed, Hero.SkillsUsed);

    /// <summary>A count that fell was reset with the run, and is no action.</summary>
    private static bool IsNew(int count, ref int reported)
    {
        var isNew = count > reported;
        reported = count;
        return isNew;
    }
}
