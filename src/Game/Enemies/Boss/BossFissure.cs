using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.Enemies;

/// <summary>A boss's runes along lanes over the floor: a fan at one hero, and in the last phase a volley of four at several.</summary>
public sealed class BossFissure(EnemyAgent boss)
{
    /// <summary>Metres ahead at which the runes aim when there is nobody.</summary>
    public const float AimWithoutTarget = 6f;

    private const float LanesPart = 2f; // metres from the boss
    private const float ShortestHandoffWindup = 0.05f;
    private const int UsualTargets = 2;
    private const float LeastThreat = 0.5f;

    private readonly List<Vector3> directions = []; // one for each rune
    private readonly List<IPartyMember> targets = []; // in the order of their lanes
    private readonly List<IPartyMember> released = [], acquired = []; // reused by every hand-off
    private Vector3 origin; // of the lanes, even if a push moves the boss meanwhile
    private IPartyMember? lastTarget;
    private int volleySequence;

    private Party Party => boss.Game!.Party;
    private bool IsVolley => boss.BossPhase >= BossBrain.LastPhase;

    /// <summary>Three players of three roles get a rune each: only such a volley earns a trinity clear or break.</summary>
    private int MostTargets
    {
        get
        {
            var roles = 0;
            foreach (var hero in Party.Standing)
                if (boss.Targets.IsFairTarget(hero))
                    roles |= WireRole.Bit(hero.RoleId);
            return boss.HostTwin != null && roles == WireRole.AllMask ? WireRole.Count : UsualTargets;
        }
    }

    /// <summary>At least one target came along to the new host, and none of those is down.</summary>
    public static bool CanRestoreBossFissurePlan(in BossRuneVolleyPlan plan)
    {
        var isFound = false;
        for (var i = 0; i < plan.TargetCount; i++)
        {
            if (FindPlayer(plan.GetTargetUserId(i)) is not { } player)
                continue;
            if (player.IsDowned)
                return false;
            isFound = true;
        }

        return isFound && plan.DirectionCount >= plan.TargetCount;
    }

    public void Begin(float windup) => Aim(SelectTarget(except: null), windup, handoff: false);

    /// <summary>Aims again at the heroes of a volley that another host began, where they stand now.</summary>
    public void Resume(in BossRuneVolleyPlan captured, float duration, float elapsed)
    {
        targets.Clear();
        for (var i = 0; i < captured.TargetCount; i++)
            if (FindPlayer(captured.GetTargetUserId(i)) is { } player)
                targets.Add(Party.MemberOf(player));
        boss.Targets.Current = targets[0];
        WarnOfVolley(duration, elapsed, handoff: true);
    }

    /// <summary>Turns the runes to others when a target is down. False when there is nobody else, or the target has left the game.</summary>
    public bool KeepsItsTargets()
    {
        var lost = LostTarget();
        if (lost == null && targets.Count > 0)
            return true;
        boss.Windup.SetRemaining(MathF.Max(boss.Windup.Remaining, ShortestHandoffWindup));
        if (lost is not { IsDestroyed: false } || SelectTarget(except: lost) is not { } next)
            return false;

        released.Clear();
        released.AddRange(targets);
        boss.Markers.Release(handoffTargets: true);
        Aim(next, boss.Windup.Remaining, handoff: true);

        acquired.Clear();
        foreach (var target in targets)
            if (!released.Remove(target))
                acquired.Add(target);
        PresentHandoff();
        return released.Count > 0;
    }

    public void Fire()
    {
        var profile = EnemyAttackTiming.BossFissure(boss.BossPhase);
        var damage = boss.Reach(NetworkEnemyAction.BossFissure).Damage;
        for (var i = 0; i < directions.Count; i++)
        {
            // Near the boss the lanes lie on each other. There a rune flies only for its own hero, or all at once could fell one.
            var target = targets.ElementAtOrDefault(IsVolley ? i : i - 1); // a fan aims its middle rune
            var ahead = target == null ? LanesPart
                : Math.Clamp(Vectors.FlatDistance(origin, target.JudgedPosition), EnemyProjectile.HitRadius, LanesPart);

            // Level down its lane, as high as a hero's chest: the hand is in the floor by now, or high above everybody.
            var rune = new EnemyRune(origin + directions[i] * ahead + Vectors.Up * TovrinGame.ChestHeight, directions[i],
                boss.DifficultyMultiplier * damage, profile.ProjectileSpeed,
                profile.ProjectileLifetime - (ahead - EnemyProjectile.HitRadius) / profile.ProjectileSpeed); // all fly equally far
            if (IsVolley)
                rune = rune with { Target = target, VolleySlot = (byte)i, VolleySequence = volleySequence };
            boss.Throw(rune);
        }

        AttackEffects.Fissure(boss, origin, CollectionsMarshal.AsSpan(directions));
    }

    private static CoopNetworkPlayer? FindPlayer(string userId)
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (userId != "" && player.UserId == userId)
                return player;
        return null;
    }

    /// <summary>The hero that draws most threat for its distance, but not the last one again if there is another.</summary>
    private IPartyMember? SelectTarget(IPartyMember? except)
    {
        if (boss.Targets.Forced is { } forced && forced != except)
            return lastTarget = forced;

        IPartyMember? best = null, other = null;
        float bestScore = float.MaxValue, otherScore = float.MaxValue;
        foreach (var hero in Party.Standing)
        {
            if (hero == except || !boss.Targets.IsFairTarget(hero, except))
                continue;
            var score = Vector3.Distance(hero.JudgedPosition, boss.Position) / MathF.Max(EnemyTargets.BaseThreat(hero), LeastThreat);
            if (score < bestScore)
                (best, bestScore) = (hero, score);
            if (hero != lastTarget && score < otherScore)
                (other, otherScore) = (hero, score);
        }

        var chosen = other ?? best;
        lastTarget = chosen ?? lastTarget;
        return chosen;
    }

    private IPartyMember? LostTarget()
    {
        foreach (var target in targets)
            if (!boss.Targets.IsFairTarget(target))
                return target;
        return null;
    }

    private void Aim(IPartyMember? target, float windup, bool handoff)
    {
        targets.Clear();
        boss.Targets.Current = target ?? boss.Targets.Current;
        if (!IsVolley)
        {
            WarnOfFan(target, windup, handoff);
            return;
        }

        if (boss.Targets.IsFairTarget(target))
            targets.Add(target);
        foreach (var role in HeroRoleCatalog.All)
            if (!targets.Exists(hero => hero.RoleId == role.Id))
                AddTarget(role.Id);
        for (var i = 0; i < MostTargets; i++)
            AddTarget(role: null);
        WarnOfVolley(windup, elapsed: 0f, handoff);
    }

    /// <summary>Adds the first hero of the role, or of any, while the volley has room.</summary>
    private void AddTarget(HeroRoleId? role)
    {
        foreach (var hero in Party.Standing)
            if (targets.Count < MostTargets && (role == null || hero.RoleId == role) && !targets.Contains(hero)
                && boss.Targets.IsFairTarget(hero))
            {
                targets.Add(hero);
                return;
            }
    }

    private void WarnOfFan(IPartyMember? target, float windup, bool handoff)
    {
        if (target != null)
            targets.Add(target);
        origin = boss.Position;
        var direction = boss.Targets.Current is { IsDestroyed: false } aim
            ? (aim.JudgedPosition - origin).FlatDirection(boss.Forward) : boss.Forward;
        var point = target?.JudgedPosition ?? origin + direction * AimWithoutTarget;
        var role = target?.RoleId ?? HeroRoleId.Ridu;

        directions.Clear();
        for (var i = -1; i <= 1; i++)
            directions.Add(direction.Turned(EnemyAttackTiming.BossFissure(boss.BossPhase).SpreadDegrees * i));
        boss.Markers.ShowRuneFan(origin, direction, point);
        boss.Markers.LockOnto(target?.Owner, point, role, isLocal: target is PlayerHero, handoff);
        boss.HostTwin?.Actions.PublishAction(new(NetworkEnemyAction.BossFissure, origin, direction, point), windup,
            Party.TwinOf(target)?.OwnerClientId ?? CoopNetworkPlayer.Nobody, role, handoff);
    }

    private void WarnOfVolley(float duration, float elapsed, bool handoff)
    {
        origin = boss.Position;
        var plan = PlanVolley();
        directions.Clear();
        directions.AddRange(plan.Directions);
        boss.Markers.ShowRuneVolley(origin, plan);
        foreach (var target in targets)
            boss.Markers.LockOnto(target.Owner, target.JudgedPosition, target.RoleId, isLocal: target is PlayerHero, handoff);
        volleySequence = boss.HostTwin?.Actions.PublishBossFissureAction(origin, duration, plan, handoff, elapsed) ?? 0;
    }

    /// <summary>One lane at each target, and the rest where they press the party.</summary>
    private BossRuneVolleyPlan PlanVolley()
    {
        var plan = new BossRuneVolleyPlan { DirectionCount = (byte)targets.Count, TargetCount = (byte)targets.Count };
        var center = targets.Count > 0 ? Vector3.Zero : boss.Position + boss.Forward * AimWithoutTarget;
        for (var i = 0; i < targets.Count; i++)
        {
            var (target, twin) = (targets[i], Party.TwinOf(targets[i]));
            plan.SetDirection(i, BossRuneVolleyGeometry.Flatten(target.JudgedPosition - boss.Position));
            plan.SetTarget(i, target.JudgedPosition, twin?.OwnerClientId ?? CoopNetworkPlayer.Nobody, target.RoleId, twin?.UserId);
            center += target.JudgedPosition / targets.Count;
        }

        for (; plan.DirectionCount < BossRuneVolleyPlan.MaximumDirections; plan.DirectionCount++)
            plan.SetDirection(plan.DirectionCount, BossRuneVolleyGeometry.SelectPressureDirection(boss.Position, center, plan));
        return plan;
    }

    /// <summary>Lets the heroes show who lost a rune to whom.</summary>
    private void PresentHandoff()
    {
        for (var i = 0; i < Math.Max(released.Count, acquired.Count); i++)
        {
            var from = i < released.Count && released[i].IsPresent() ? released[i] : null;
            var to = i < acquired.Count ? acquired[i] : null;
            if (from != null && to != null)
                BossRuneHandoffVfx.Spawn(from.Owner, to.Owner, from.Position, to.Position, from.RoleId, to.RoleId);
            PresentHandoffPose(from, isAcquired: false, to?.Position ?? boss.Position);
            PresentHandoffPose(to, isAcquired: true, from?.Position ?? boss.Position);
        }
    }

    private void PresentHandoffPose(IPartyMember? hero, bool isAcquired, Vector3 counterpart)
    {
        hero?.Visual.PlayBossRuneTargetHandoffPose(isAcquired, counterpart);
        if (hero is PlayerHero)
            CombatFeedback.PlayLocalBossTargetHandoff(isAcquired, hero.RoleId, hero.Position);
    }
}
