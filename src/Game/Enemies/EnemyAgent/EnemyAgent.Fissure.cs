/*
 * Aims a boss's runes, shows their warnings during the windup and fires them. BeginFissure picks a
 * target or restores a resumed volley, and PresentFissure fills the shared lists of directions,
 * targets, lanes and locks. LandFissure later fires from those lists instead of aiming again, so
 * the warnings have to be presented first. If a target goes down in between, TryHandoffFissure
 * presents the attack again for somebody else. In a last-phase volley, target i belongs to
 * direction i, and the directions after the targets are aimed at nobody.
 */
namespace Pellwicks.Tovrin.Enemies;

// Volleys of a boss's runes, along lanes over the floor: a fan at one hero, and in the last phase four lanes at up to two.
public sealed partial class EnemyAgent
{
    private const float AimWithoutTarget = 6f;
    private const int MostFissureTargets = 2;

    private readonly List<BossSafeLaneIndicator> safeLanes = [];
    private readonly List<BossFissureTargetIndicator> targetLocks = [];
    private readonly List<Vector3> fissureDirections = []; // one for each rune
    private readonly List<Component> fissureTargets = []; // in the order of their lanes
    private readonly List<Component> releasedTargets = []; // these two are used during a hand-off alone
    private readonly List<Component> acquiredTargets = [];
    private BossRuneLaunchPlan fissureLaunchPlan;
    private Component? lastFissureTarget;
    private int fissureVolleySequence;

    private float FissureLength => Reach(NetworkEnemyAction.BossFissure).Length;

    private void BeginFissure(in ResumedAction resumed)
    {
        // Only a resumed action that is worth it and carries at least one target keeps its old
        // volley; otherwise a target is chosen afresh.
        if (resumed.IsWorthIt && resumed.Volley.TargetCount > 0)
        {
            PresentRestoredVolley(resumed.Volley);
            return;
        }

        var target = SelectFissureTarget();
        if (target.Exists())
            combatTarget = target;
        PresentFissure(target, handoff: false);
    }

    /// <summary>The nearest hero, those that draw more threat from farther away, but not the last one again if there is another.</summary>
    private Component? SelectFissureTarget(Component? except = null)
    {
        // A forced target wins without any scoring and is remembered as the last one. The local
        // hero only has to exist, while others must also be standing.
        if (forcedTargetRemaining > 0f && forcedTarget.Exists() && forcedTarget != except
            && (forcedTarget is PlayerHero || IsStanding(forcedTarget)))
            return lastFissureTarget = forcedTarget;

        var sparesProtected = HasUnprotectedHero(except);
        Component? best = null, other = null;
        float bestScore = float.MaxValue, otherScore = float.MaxValue;
        foreach (var hero in heroes)
        {
            if (hero == except || (sparesProtected && IsReviveProtected(hero)))
                continue;
            var threat = hero is CoopCompanion companion ? companion.ThreatMultiplier
                : RoleOf(hero) == HeroRoleId.Zidu ? ZiduThreat
                : 1f;
            // The lowest score wins: a hero 10 away with threat 2 scores 5 and is preferred to one
            // 6 away with threat 1. The floor of 0.5 keeps a tiny threat from dividing by zero,
            // and at most doubles the distance.
            var score = Vector3.Distance(hero.Position, Position) / MathF.Max(threat, 0.5f);
            if (score < bestScore)
                (best, bestScore) = (hero, score);
            if (hero != lastFissureTarget && score < otherScore)
                (other, otherScore) = (hero, score);
        }

        // The runner-up that was not hit last time takes precedence only while the last target
        // still exists. A lone hero is therefore chosen again and again, and null comes back when
        // nobody qualifies.
        var chosen = lastFissureTarget.Exists() && other != null ? other : best;
        if (chosen != null)
            lastFissureTarget = chosen;
        return chosen;
    }

    /// <summary>Whether the runes still have everyone whom they were meant for.</summary>
    private bool AreFissureTargetsAvailable() => fissureTargets.Count > 0 && LostFissureTarget() == null;

    /// <summary>
    /// Gives the first unfit target in lane order. An empty list also gives null, which is why the
    /// availability check looks at the count as well.
    /// </summary>
    private Component? LostFissureTarget()
    {
        var sparesProtected = HasUnprotectedHero();
        foreach (var target in fissureTargets)
            if (!IsFissureTarget(target, sparesProtected))
                return target;
        return null;
    }

    private bool IsFissureTarget([NotNullWhen(true)] Component? hero, bool sparesProtected)
        => IsStanding(hero) && !(sparesProtected && IsReviveProtected(hero));

    /// <summary>
    /// Only appends to the lists, so they must be empty on entry; leftovers would shift the lanes
    /// and be fired again.
    /// </summary>
    private void PresentFissure(Component? target, bool handoff)
    {
        if (BossPhase >= 3)
        {
            PresentVolley(PlanVolley(target), handoff, duration: bossActionWindup, presentationAge: 0f);
            return;
        }

        if (target.Exists())
            fissureTargets.Add(target);
        var aim = target.Exists() ? target : combatTarget;
        var way = aim.Exists() ? (aim.Position - Position).Flat() : Forward;
        // A hero less than 0.1 away over the floor gives no usable direction, so the boss's own
        // facing is used.
        var direction = way.LengthSquared() > 0.01f ? Vector3.Normalize(way) : Forward;
        var root = target.Exists() ? target.Position : Position + direction * AimWithoutTarget;
        fissureLaunchPlan = ShowRuneFan(Position, direction, root, warnings, safeLanes);
        // Three runes: one straight ahead and one turned by the spread to each side.
        for (var i = -1; i <= 1; i++)
            fissureDirections.Add(direction.Turned(EnemyAttackTiming.BossFissure(BossPhase).SpreadDegrees * i));
        LockOnto(target, root, RoleOf(target), handoff);
        Twin?.PublishAction(
            NetworkEnemyAction.BossFissure, Position, direction, root, bossActionWindup, ClientOf(target), RoleOf(target), handoff);
    }

    /// <summary>Shows a volley whose targets stand in <see cref="fissureTargets"/>.</summary>
    private void PresentVolley(in BossRuneVolleyPlan plan, bool handoff, float duration, float presentationAge)
    {
        fissureLaunchPlan = ShowRuneVolley(Position, plan, warnings, safeLanes);
        for (var i = 0; i < plan.DirectionCount; i++)
            fissureDirections.Add(plan.GetDirection(i));
        for (var i = 0; i < fissureTargets.Count; i++)
            LockOnto(fissureTargets[i], fissureTargets[i].Position, plan.GetTargetRole(i), handoff);
        // The number is kept for the runes and the hand-off sound; without a twin it is 0.
        fissureVolleySequence = Twin?.PublishBossFissureAction(Position, duration, plan, handoff, presentationAge) ?? 0;
    }

    private void LockOnto(Component? target, Vector3 point, HeroRoleId role, bool handoff)
        => targetLocks.Add(BossFissureTargetIndicator.Show(
            point, BossPhase, target.Exists() ? target.Owner : null, role, localTarget: target is PlayerHero, handoff));

    /// <summary>Chooses up to two heroes of different roles, and fills the volley with lanes that press the party.</summary>
    private BossRuneVolleyPlan PlanVolley(Component? primary)
    {
        var sparesProtected = HasUnprotectedHero();
        // The primary target goes in first and so gets lane 0, provided it is still fit.
        if (IsFissureTarget(primary, sparesProtected))
            fissureTargets.Add(primary);
        for (var role = 0; role < HeroRoleCatalog.All.Count; role++)
            AddTarget((HeroRoleId)role);
        // Fills places that the pass over the roles left open. With no primary and two heroes of
        // one role, that pass takes the first and this one the second.
        for (var i = 0; i < MostFissureTargets; i++)
            AddTarget(role: null);

        var plan = new BossRuneVolleyPlan();
        var center = Vector3.Zero;
        for (var i = 0; i < fissureTargets.Count; i++)
        {
            var target = fissureTargets[i];
            AimAt(ref plan, target, ClientOf(target), RoleOf(target), NetworkPlayerOf(target)?.UserId);
            // Each target adds its share, so the sum is the mean: two targets at x 2 and 6 add 1
            // and 3, which makes 4.
            center += target.Position / fissureTargets.Count;
        }

        FillWithPressure(ref plan, fissureTargets.Count > 0 ? center : Position + Forward * AimWithoutTarget);
        return plan;

        void AddTarget(HeroRoleId? role)
        {
            if (fissureTargets.Count >= MostFissureTargets)
                return;
            foreach (var hero in heroes)
            {
                if ((role != null && RoleOf(hero) != role) || fissureTargets.Contains(hero) || !IsFissureTarget(hero, sparesProtected))
                    continue;
                fissureTargets.Add(hero);
                return;
            }
        }
    }

    private void AimAt(ref BossRuneVolleyPlan plan, Component target, ulong clientId, HeroRoleId role, string? userId)
    {
        // Sets the direction count back to the target count, so all targets have to be aimed at
        // before any pressure lane is added.
        var slot = plan.TargetCount++;
        plan.DirectionCount = plan.TargetCount;
        plan.SetDirection(slot, BossRuneVolleyGeometry.Flatten(target.Position - Position));
        plan.SetTarget(slot, target.Position, clientId, role, userId);
    }

    private void FillWithPressure(ref BossRuneVolleyPlan plan, Vector3 partyCenter)
    {
        while (plan.DirectionCount < BossRuneVolleyPlan.MaximumDirections)
        {
            // The count goes up only after the choice, so each new direction is picked against the
            // lanes already in the plan.
            plan.SetDirection(plan.DirectionCount, BossRuneVolleyGeometry.SelectPressureDirection(Position, partyCenter, plan));
            plan.DirectionCount++;
        }
    }

    private void LandFissure()
    {
        var profile = EnemyAttackTiming.BossFissure(BossPhase);
        var isLastPhase = BossPhase >= 3;
        for (var i = 0; i < fissureDirections.Count; i++)
        {
            // Only the leading runes of a last-phase volley carry a target. The rest, and the
            // whole fan, fly with null, and the fan has no volley slot either.
            FireRune(fissureDirections[i], profile.BaseDamage, profile.ProjectileSpeed, profile.ProjectileLifetime,
                isLastPhase && i < fissureTargets.Count ? fissureTargets[i] : null, isLastPhase ? (byte)i : NetworkEnemyAgent.NoVolleySlot,
                fissureVolleySequence, fissureLaunchPlan, launchSlot: i);
            CombatVfx.BossFissure(
                ArenaFloor.Below(Position), fissureDirections[i], FissureLength, isLastPhase ? 0.72f : 0.62f, BossPhaseColor);
        }

        // Lasts for the full flight of the runes plus a gap for the phase.
        bossResidualHazardRemaining = profile.ProjectileLifetime + EnemyAttackTiming.BossResidualHazardGap(BossPhase);
        CombatCameraFeedback.Impulse(0.2f, 0.24f, 2.2f, 0.035f);
    }

    /// <summary>Turns the runes to others when a target is down. False when there is nobody else, or the target is gone.</summary>
    private bool TryHandoffFissure()
    {
        // The choice runs only when a lost target still exists, because choosing also overwrites
        // the remembered last target.
        if (LostFissureTarget() is not { IsDestroyed: false } lost || SelectFissureTarget(except: lost) is not { } next)
            return false;

        releasedTargets.Clear();
        // Copied before the targets are filled again, as the comparison below needs the old ones.
        releasedTargets.AddRange(fissureTargets);
        ReleaseBossWarnings(handoffTargets: true);
        combatTarget = next;
        // Leaves the new target at least 0.05 seconds of warning.
        bossActionWindup = MathF.Max(bossActionWindup, 0.05f);
        PresentFissure(next, handoff: true);

        acquiredTargets.Clear();
        foreach (var target in fissureTargets)
            if (!releasedTargets.Remove(target))
                acquiredTargets.Add(target);
        PresentHandoff();
        return releasedTargets.Count > 0;
    }

    /// <summary>Lets the heroes show who lost a rune to whom.</summary>
    private void PresentHandoff()
    {
        // Pairs losers and gainers by index. If one list is shorter, the missing side is null: no
        // effect flies between them, and the other hero turns to the boss's position instead.
        for (var i = 0; i < Math.Max(releasedTargets.Count, acquiredTargets.Count); i++)
        {
            var from = i < releasedTargets.Count && releasedTargets[i].Exists() ? releasedTargets[i] : null;
            var to = i < acquiredTargets.Count ? acquiredTargets[i] : null;
            if (from != null && to != null)
                BossRuneHandoffVfx.Spawn(from.Owner, to.Owner, from.Position, to.Position, RoleOf(from), RoleOf(to));
            PresentHandoffPose(from, acquired: false, to?.Position ?? Position);
            PresentHandoffPose(to, acquired: true, from?.Position ?? Position);
        }
    }

    private void PresentHandoffPose(Component? hero, bool acquired, Vector3 counterpart)
    {
        if (hero is CoopNetworkPlayer player)
            player.PresentBossRuneTargetHandoffPose(acquired, counterpart);
        else
            hero?.Get<CharacterVisual>()?.PlayBossRuneTargetHandoffPose(acquired, counterpart);
        // The sound is only for the hero of this machine, whichever way the pose was shown.
        if (hero is PlayerHero)
            CombatFeedback.PlayLocalBossTargetHandoff(acquired, RoleOf(hero), hero.Position, fissureVolleySequence);
    }
}
