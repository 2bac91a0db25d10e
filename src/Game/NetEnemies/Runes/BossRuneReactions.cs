/*
 * Shows how a volley rune's end looks and sounds on the boss, on the hero who met it and in the
 * group around it. RemoteRunes calls in on guests and RuneSlots on the host, both through
 * PresentBossRuneCharacterReaction. That method spreads a crowded group first, then picks a pair
 * of reactions and plays one on the boss and one on the hero. The effects take the rune's age, so
 * a peer that hears of the end late can allow for it.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On every peer: how the boss and the heroes react when a rune that was meant for one of them has ended.</summary>
internal sealed class BossRuneReactions(NetworkEnemyAgent twin)
{
    // Heroes that stand close together step apart for a moment, so that each reaction can be told from the others.
    private const float CrowdRadius = 4.5f;
    /// <summary>
    /// Distance between neighbours. Two heroes go 0.36 to either side, while three go to -0.84, 0
    /// and 0.84.
    /// </summary>
    private const float PairSpacing = 0.72f, TrioSpacing = 0.84f;
    private const float LayoutSeconds = 1.05f;
    private const float LayoutGap = 0.45f; // real seconds between two layouts

    /// <summary>
    /// It keeps its players after a layout, so each layout must clear it before filling it.
    /// </summary>
    private readonly List<CoopNetworkPlayer> crowd = []; // reused by every layout
    private double lastLayoutTime = double.MinValue;

    /// <summary>Only guests count what they show.</summary>
    private EnemyCounters? Counters => twin.IsServer ? null : twin.Counters;

    public void PresentBossRuneCharacterReaction(in NetworkRuneProjectileState rune)
    {
        // Null for a rune outside a volley, one without a target client, or one whose role byte
        // names no role. None of these gets a reaction.
        if (rune.AimedRole is not { } aimedRole)
            return;
        var age = twin.AgeOf(rune.ResolutionServerTime);
        // Comes before the check for a hit or a dodge, so a rune that merely ran out can still
        // spread the group.
        PresentBossRuneReadabilityLayout(rune, age);
        if (!rune.Hit && !rune.Dodged)
            return;

        // The order matters: an intercepted rune may also have Hit set, and must be seen as
        // intercepted first. A rune meant for client 3 that hits client 5 gives ShieldCrack and
        // InterceptGuard. Only a dodge can reach the last case, as runes with neither flag have
        // returned.
        var (ofBoss, ofHero) = rune switch
        {
            { IsIntercepted: true } => (BossRuneBossReaction.ShieldCrack, BossRuneCharacterReaction.InterceptGuard),
            { Hit: true } => (BossRuneBossReaction.CoreFlare, BossRuneCharacterReaction.HitStagger),
            _ => (BossRuneBossReaction.EnergyBackflow, BossRuneCharacterReaction.DodgeRecovery),
        };
        PresentOnBoss(ofBoss, WireRole.OrNone(rune.ResolutionRole) ?? aimedRole, rune.ResolutionPoint, age);
        // Without an interception the resolving client is the target or nobody, so the target's id
        // serves for both. If that player is not found, only the boss reacts.
        if (CoopNetworkPlayer.OfClient(rune.IsIntercepted ? rune.ResolutionClientId : rune.TargetClientId) is { } hero)
            PresentBossRuneReaction(hero, ofHero, rune, age);
    }

    private void PresentOnBoss(BossRuneBossReaction reaction, HeroRoleId role, Vector3 point, float age)
    {
        var body = twin.Agent.Body;
        // The three results are kept in locals because Counters is null on the host. Arguments of
        // a skipped ?. call are not evaluated, so effects written inside it would not play there.
        var isOnSurface = body?.PresentBossRuneSurfaceReaction(reaction, point, age) == true;
        var isHeard = CombatFeedback.PlayBossRuneBossReaction(reaction, twin.Agent.CoreVfxPosition, age);
        var isDrawn = BossRuneBossReactionVfx.Spawn(body, reaction, HeroRoleCatalog.Get(role).AccentColor, point, age);
        Counters?.CountBossReaction(reaction, age, isOnSurface, isHeard, isDrawn);
    }

    private void PresentBossRuneReaction(CoopNetworkPlayer hero, BossRuneCharacterReaction reaction, in NetworkRuneProjectileState rune, float age)
    {
        var visual = hero.PresentationVisual;
        // Must be read before the reaction starts, as CountHeroReaction needs the state from
        // before it.
        var before = EnemyCounters.HeroSigns.Of(visual);
        if (!hero.PresentBossRuneReaction(reaction, rune.Origin, rune.Direction, age))
            return;

        var contact = visual.LastBossRuneContactPosition; // the reaction has just chosen it
        var converges = EnemyProjectile.PresentBossRuneSocketConvergence(hero.RoleId, reaction, rune.ResolutionPoint, contact, rune.Direction, age);
        var isHeard = CombatFeedback.PlayBossRuneContact(reaction, hero.RoleId, contact, age);
        Counters?.CountHeroReaction(hero, reaction, before, age);
        Counters?.CountRuneContact(hero, reaction, contact, age, converges, isHeard);
    }

    private void PresentBossRuneReadabilityLayout(in NetworkRuneProjectileState rune, float age)
    {
        // The first layout passes because lastLayoutTime starts at the lowest double. After a
        // layout at 10.0, a rune that ends at 10.3 changes nothing.
        if (twin.Clock.UnscaledTime - lastLayoutTime < LayoutGap || twin.Agent.Game is not { IsDestroyed: false, Party: var party })
            return;
        var focus = twin.FindActionTargetPlayer(rune.TargetClientId)?.Position ?? rune.ResolutionPoint;
        crowd.Clear();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (!player.IsDowned && Vector3.Distance(party.MemberOf(player).Position, focus) <= CrowdRadius)
                crowd.Add(player);
        if (crowd.Count < 2)
            return;

        // Set only once a layout is certain, so a rune that ends near a lone hero does not hold
        // back the next layout.
        lastLayoutTime = twin.Clock.UnscaledTime;
        // A fixed order by client id puts each hero on the same side on all peers that find the
        // same crowd.
        crowd.Sort(static (a, b) => a.OwnerClientId.CompareTo(b.OwnerClientId));
        var travel = rune.Direction.FlatDirection((rune.ResolutionPoint - rune.Origin).FlatDirection(Vectors.Forward));
        // The step runs across the rune's path, so the heroes part sideways and not along it.
        var step = Vector3.Cross(Vectors.Up, travel) * (crowd.Count > 2 ? TrioSpacing : PairSpacing);
        // The float division centres the row: two heroes get -0.5 and 0.5, three get -1, 0 and 1.
        // With whole numbers a pair would get 0 and 1.
        for (var i = 0; i < crowd.Count; i++)
            crowd[i].PresentationVisual.ShowBossRuneReadabilityOffset(step * (i - (crowd.Count - 1) / 2f), LayoutSeconds);
        twin.Scene.First<FollowCamera>()?.PresentBossRuneResult(rune.ResolutionPoint, age);
        Counters?.CountLayout(crowd.Count);
    }
}
