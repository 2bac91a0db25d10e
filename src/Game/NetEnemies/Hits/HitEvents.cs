/*
 * Carries hits on an enemy through three replicated states: the reaction, the role skill hit and
 * the basic attack hit. The publishing methods give each its next sequence number and write it;
 * the two attack hits also get their source and server time, and are presented on the host at
 * once. The presenting methods drop a number already seen, turn the server time into an age and
 * start effects and counters from it. The host takes its next attack number from the last one
 * presented, so publishing without presenting would give out the same number twice.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// The hits on one enemy: the host publishes each, and every peer shows it once, as far into its effect as it is old. The player who
/// struck has seen the blow already, and is shown only how the enemy takes it.
/// </summary>
public sealed class HitEvents(NetworkEnemyAgent twin)
{
    /// <summary>
    /// In seconds. An older basic hit gets no impact effect, but its sound and weapon contact are
    /// still tried.
    /// </summary>
    private const float LatestImpact = 0.72f;
    private const float TrailSeconds = 0.2f;
    private const int FinisherStep = HeroStats.LongestCombo;

    /// <summary>
    /// The highest number presented so far. It starts at 0 and the first hit is 1, so 0 can stand
    /// for no hit at all.
    /// </summary>
    private int lastRoleSkillHit;
    private int lastBasicAttackHit;

    private NetworkEnemyAgent.Variables Replicated => twin.Replicated;
    private EnemyCounters Counters => twin.Counters;
    private CoopNetworkPlayer? HostPlayer => CoopNetworkPlayer.OfClient(NetworkManager.HostClientId);

    /// <summary>
    /// The number grows from the replicated value itself. Without it two equal blows would be the
    /// same state, and OnHitChanged could not tell the second from the first.
    /// </summary>
    internal void PublishHitReaction(Vector3 direction, float strength, bool poiseBroken, Vector3 contactPoint, EnemySurfaceType surface)
    {
        Replicated.Hit.Value = new()
        {
            Direction = twin.HitDirection(direction),
            Strength = Maths.Clamp01(strength),
            PoiseBroken = poiseBroken,
            ContactPoint = contactPoint,
            Surface = surface,
            Sequence = Replicated.Hit.Value.Sequence + 1,
        };
        twin.PublishVitals(); // after the hit, because a second one in this frame sends the first with what stands here
    }

    /// <summary>The host's own hero is about to hit. A skill counts toward the synergy.</summary>
    internal void RegisterLocalAuthoritativeSkillHit(NetworkDamageKind kind)
    {
        if (NetworkCombatRules.IsSkill(kind) && HostPlayer is { } player)
            twin.Synergy.RegisterServerRoleSkill(player.RoleId);
    }

    /// <summary>The host's own hero has hit. The guests are shown a skill.</summary>
    internal void PublishLocalAuthoritativeRoleSkillHit(NetworkDamageKind kind, Vector3 position, Vector3 direction, int hitIndex)
    {
        if (NetworkCombatRules.IsSkill(kind) && HostPlayer is { } player)
            PublishSkillImpact(player, kind, position, direction, hitIndex);
    }

    internal void PublishSkillImpact(CoopNetworkPlayer source, NetworkDamageKind kind, Vector3 position, Vector3 direction, int hitIndex)
    {
        // Read from the enemy as it stands now, so the damage has to be applied before this call,
        // as HitValidator does. For other roles and kinds the flag stays false and the duration 0.
        var marks = kind == NetworkDamageKind.SkillProjectile && source.RoleId == HeroRoleId.Nox && twin.Agent.IsRiftMarked;
        if (marks)
        {
            Counters.ServerNoxRiftMarkApplications++;
            Counters.LastServerNoxRiftMarkDuration = NetworkCombatRules.NoxRiftMarkDuration;
        }

        // The hit index is saturated, not wrapped: 300 is sent as 255 and -1 as 0.
        PublishRoleSkillHit(source, new()
        {
            Result = NetworkRoleSkillHitResult.Impact,
            Position = position,
            Direction = direction,
            HitIndex = byte.CreateSaturating(hitIndex),
            RiftMarkApplied = marks,
            RiftMarkDuration = marks ? NetworkCombatRules.NoxRiftMarkDuration : 0f,
        });
    }

    /// <summary>Adds to the hit who struck and when.</summary>
    internal void PublishRoleSkillHit(CoopNetworkPlayer source, NetworkRoleSkillHitState hit)
    {
        twin.SynchronizeAuthoritativeRiftMark(); // travels with the hit that set or spent it
        // The assignment yields the completed state, and presenting it raises lastRoleSkillHit to
        // the number just given out. With 4 presented last, this hit is 5 and the next one 6.
        PresentRoleSkillHit(Replicated.RoleSkillHit.Value = hit with
        {
            SourceRole = (byte)source.RoleId,
            SourceClientId = source.OwnerClientId,
            Direction = twin.HitDirection(hit.Direction),
            ServerTime = twin.ServerTime,
            Sequence = lastRoleSkillHit + 1,
        });
    }

    /// <inheritdoc cref="PublishRoleSkillHit"/>
    internal void PublishBasicAttackHit(CoopNetworkPlayer source, NetworkBasicAttackHitState hit)
    {
        twin.SynchronizeAuthoritativeRiftMark();
        // The parameter is replaced as well, so that the variable, the message and the host's own
        // presentation carry the same time and number.
        Replicated.BasicAttackHit.Value = hit = hit with
        {
            SourceRole = (byte)source.RoleId,
            SourceClientId = source.OwnerClientId,
            TargetObjectId = twin.NetworkObjectId,
            Direction = twin.HitDirection(hit.Direction),
            ServerTime = twin.ServerTime,
            Sequence = lastBasicAttackHit + 1,
        };
        twin.PresentBasicAttackHitRpc.Send(hit); // the variable only serves those who join later
        PresentBasicAttackHit(hit);
    }

    internal void OnHitChanged(NetworkEnemyHitState previous, NetworkEnemyHitState hit)
    {
        if (hit.Sequence <= previous.Sequence)
        {
            Counters.RemoteDuplicateHitsDiscarded++;
            return;
        }

        if (hit.PoiseBroken)
            Counters.RemotePoiseBreakPresentations++;
        twin.Agent.PlayNetworkHit(hit.Direction, hit.Strength, hit.PoiseBroken, hit.ContactPoint, hit.Surface);
    }

    internal void PresentRoleSkillHit(NetworkRoleSkillHitState hit)
    {
        // A state with number 0 was never published. It is skipped like a duplicate, but not
        // counted as one.
        if (hit.Sequence <= lastRoleSkillHit)
        {
            if (hit.Sequence > 0)
                Counters.RemoteDuplicateRoleSkillHitsDiscarded++;
            return;
        }

        // Stored before the striker is sent away, because the host's next number depends on it
        // even when its own hero struck.
        lastRoleSkillHit = hit.Sequence;
        if (hit.SourceClientId == twin.LocalClientId)
            return;
        var (role, age) = (WireRole.Clamped(hit.SourceRole), twin.AgeOf(hit.ServerTime));
        Counters.CountRoleSkillHit(hit, age, RoleSkillVfx.PlayNetworkHitResult(role, hit.Result, hit.Position, hit.Direction, ColorOf(role), age));
    }

    internal void PresentBasicAttackHit(NetworkBasicAttackHitState hit)
    {
        if (hit.Sequence <= lastBasicAttackHit)
        {
            if (hit.Sequence > 0)
                Counters.RemoteDuplicateBasicAttackHitsDiscarded++;
            return;
        }

        lastBasicAttackHit = hit.Sequence;
        var age = twin.AgeOf(hit.ServerTime);
        if (hit.RiftMarkConsumed) // also the player who struck learns this only here
            Counters.CountBasicRiftMarkConsume(hit, RoleSkillVfx.PlayNetworkHitResult(
                HeroRoleId.Ridu, NetworkRoleSkillHitResult.RiftMarkConsumed, hit.Position, hit.Direction, ColorOf(HeroRoleId.Ridu), age));
        if (hit.SourceClientId == twin.LocalClientId)
            return;

        // The widths and scales further down are computed from the step, so it is brought into the
        // range from 1 to the finisher; a 0 counts as the first step.
        var (role, step) = (WireRole.Clamped(hit.SourceRole), Math.Clamp((int)hit.ComboStep, 1, FinisherStep));
        var isHeard = CombatFeedback.PlayRemoteRoleAttackLayer(role, hit.Position, step, age);
        Counters.CountBasicAttackHit(hit, step, age, isShown: age < LatestImpact, isHeard);

        // Null when the attacker is not found or has no visual. The weapon contact is then left
        // out, while the impact on the enemy can still play.
        var attacker = twin.FindActionTargetPlayer(hit.SourceClientId)?.Visual;
        attacker?.SetAttackContactTarget(hit.Position);
        // A projectile has no weapon contact. The visual that belongs to this client's action is
        // resolved at the hit point instead.
        if (hit.Result == NetworkBasicAttackHitResult.Projectile)
            RuneProjectile.ResolveReplicatedBasicVisual(hit.SourceClientId, hit.SourceActionSequence, hit.Position);
        else if (attacker != null)
            PresentWeaponContact(attacker, role, step, hit.Position, age);
        if (age < LatestImpact)
            PresentImpact(hit, role, step, age);
    }

    private static Color ColorOf(HeroRoleId role) => HeroRoleCatalog.Get(role).AccentColor;

    private void PresentWeaponContact(CharacterVisual attacker, HeroRoleId role, int step, Vector3 point, float age)
    {
        // Zidu's stop is the longest at every step; for the other roles only the finisher lasts
        // longer than the rest.
        var hitStop = role == HeroRoleId.Zidu ? 0.045f : step == FinisherStep ? 0.035f : 0.018f;
        if (attacker.PlayNetworkAttackHitStop(age, hitStop))
            Counters.RemoteBasicAttackHitStops++;
        else
            Counters.RemoteBasicAttackHitStopLateSkipped++;
        // By this age the trail would have run out. The hit stop above decides for itself whether
        // it is too late.
        if (age >= TrailSeconds)
            return;

        // Except for Zidu the trail widens with the combo: 0.118 at step 1, 0.136 at step 2.
        var width = role == HeroRoleId.Zidu ? 0.2f : 0.1f + 0.018f * step;
        // Only Ridu's trail starts at the right weapon, and not at step 2. Its finisher adds a
        // second trail from the other side.
        var weapon = attacker.GetWeaponVfxPosition(right: role == HeroRoleId.Ridu && step != 2);
        CombatVfx.WeaponTrail(weapon, point, ColorOf(role), width, TrailSeconds, age);
        if (role == HeroRoleId.Ridu && step == FinisherStep)
            CombatVfx.WeaponTrail(attacker.GetWeaponVfxPosition(right: false), point, ColorOf(role), 0.11f, TrailSeconds, age);
        Counters.RemoteBasicAttackContactTrails++;
    }

    private void PresentImpact(in NetworkBasicAttackHitState hit, HeroRoleId role, int step, float age)
    {
        var isSecondary = hit.Result == NetworkBasicAttackHitResult.Secondary;
        // A secondary hit that the coordinator takes is finished here; one that it declines gets
        // the impact below like any other.
        if (isSecondary && ZiduSecondaryImpactCoordinator.Enqueue(
            hit.SourceClientId, hit.SourceActionSequence, hit.TargetObjectId, hit.EffectOrigin, hit.Position, hit.Direction, ColorOf(role), age))
            return;
        // Outside Nox the scale follows the step, 0.82 at step 1 and 0.95 at step 2, while a
        // secondary hit has 1.18 at every step.
        if (role == HeroRoleId.Nox)
            CombatVfx.NoxImpact(hit.Position, hit.Direction, ColorOf(role), empowered: false, age);
        else
            CombatVfx.RoleImpact(role, hit.Position, ArenaFloor.Below(twin.Position), hit.Direction, ColorOf(role),
                isSecondary ? 1.18f : 0.82f + 0.13f * (step - 1));
    }
}
