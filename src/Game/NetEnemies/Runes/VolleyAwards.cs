/*
 * Turns the finished runes of a volley into a boss follow-up and, for a trinity, a reward or a
 * penalty. RuneSlots passes each ended rune to TrackBossRuneOutcome on the host, which applies the
 * effect, writes a record with the next sequence number and shows it locally. The change handlers
 * show a record only if its sequence has risen. All the Present methods first check the record's
 * age, so an old one stays silent. Restore brings the last answer over to a new host.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>What the outcome of a volley earns: the boss's answer, and a trinity clear or break. The host decides, every peer shows it.</summary>
public sealed class VolleyAwards(NetworkEnemyAgent twin)
{
    public const float TrinityClearWeakPointBonus = 2.4f;
    public const float TrinityClearHealingFraction = 0.05f;

    // Seconds after which a record is no longer shown.
    private const float LatestTrinity = 2.5f;
    private const float LatestAdapt = 3.5f;

    private const float AdaptSignSeconds = 2.4f;

    /// <summary>
    /// One object serves volley after volley and holds the state between runes. The publishing
    /// methods read it right after Track.
    /// </summary>
    public VolleyOutcome Outcome { get; } = new();

    private NetworkEnemyAgent.Variables Replicated => twin.Replicated;

    /// <summary>
    /// Needs the ended rune to be in the replicated slots already, since Track is given that batch
    /// too. RuneSlots writes the batch before it calls.
    /// </summary>
    internal void TrackBossRuneOutcome(in NetworkRuneProjectileState rune)
    {
        if (twin.Agent.Boss is not { } boss || !Outcome.Track(rune, Replicated.RuneProjectiles.Value))
            return;
        // A follow-up that the boss does not queue is not announced, but the trinity is still
        // judged below.
        if (boss.QueueBossRuneFollowUp(Outcome.Answer.FollowUp, Outcome.VolleySequence))
            PublishBossRuneAdapt();
        if (!Outcome.IsTrinity)
            return;
        if (Outcome.HasFailed)
            AwardTrinityBreak(boss);
        else
            AwardTrinityClear(boss);
    }

    /// <summary>On a new host: publishes the last answer again, as old as it is by now.</summary>
    internal void Restore(NetworkBossRuneAdaptState adapt, float age)
    {
        // Sequence 0 means there was no answer to bring over. With an age of 2 the answer is dated
        // two seconds back and shown again; with an age of 4 it is published but exceeds
        // LatestAdapt and stays silent. Its sequence is kept, so after 7 the next answer is 8.
        if (adapt.Sequence > 0)
            PresentBossRuneAdapt(Replicated.BossRuneAdapt.Value = adapt with { ServerTime = twin.ServerTime - age });
    }

    internal void OnTrinityClearChanged(NetworkTrinityClearState previous, NetworkTrinityClearState clear)
    {
        // A value with the same or a lower sequence is not a new clear, and must be neither
        // counted nor shown.
        if (clear.Sequence <= previous.Sequence)
            return;
        EnemyCounters.Shared.RemoteTrinityClears++;
        PresentTrinityClear(clear);
    }

    internal void OnTrinityBreakChanged(NetworkTrinityBreakState previous, NetworkTrinityBreakState broken)
    {
        if (broken.Sequence <= previous.Sequence)
            return;
        EnemyCounters.Shared.RemoteTrinityBreaks++;
        PresentTrinityBreak(broken);
    }

    internal void OnBossRuneAdaptChanged(NetworkBossRuneAdaptState previous, NetworkBossRuneAdaptState adapt)
    {
        if (adapt.Sequence <= previous.Sequence)
            return;
        twin.Counters.CountAdapt(adapt);
        PresentBossRuneAdapt(adapt);
    }

    /// <summary>
    /// The new record is built before it is assigned, so Sequence still reads the old value: 4
    /// becomes 5. Without the rise, OnBossRuneAdaptChanged would ignore the record. The assignment
    /// also yields the record, which is shown here at once.
    /// </summary>
    private void PublishBossRuneAdapt() => PresentBossRuneAdapt(Replicated.BossRuneAdapt.Value = new()
    {
        VolleySequence = Outcome.VolleySequence,
        Sequence = Replicated.BossRuneAdapt.Value.Sequence + 1,
        ServerTime = twin.ServerTime,
        FollowUp = Outcome.Answer.FollowUp,
        Reason = Outcome.Answer.Reason,
        RequiredRoleMask = Outcome.RequiredRoleMask,
    });

    /// <summary>
    /// The effects are applied here on the host alone. The record carries the same constants, so
    /// they must stay the ones used above it.
    /// </summary>
    private void AwardTrinityClear(BossBrain boss)
    {
        boss.ExtendBossWeakPoint(TrinityClearWeakPointBonus);
        foreach (var hero in twin.Agent.Game!.Party.Combatants)
            hero.Heal(TrinityClearHealingFraction);
        PresentTrinityClear(Replicated.TrinityClear.Value = new()
        {
            VolleySequence = Outcome.VolleySequence,
            Sequence = Replicated.TrinityClear.Value.Sequence + 1,
            ServerTime = twin.ServerTime,
            WeakPointBonus = TrinityClearWeakPointBonus,
            HealingFraction = TrinityClearHealingFraction,
        });
    }

    private void AwardTrinityBreak(BossBrain boss)
    {
        // The boss gains from a break, through healing and the delay to its next pattern. The
        // heroes are not touched here.
        boss.ApplyTrinityBreakRecovery(BossBrain.TrinityBreakHealingFraction, BossBrain.TrinityBreakNextPatternDelay);
        PresentTrinityBreak(Replicated.TrinityBreak.Value = new()
        {
            VolleySequence = Outcome.VolleySequence,
            Sequence = Replicated.TrinityBreak.Value.Sequence + 1,
            ServerTime = twin.ServerTime,
            HealingFraction = BossBrain.TrinityBreakHealingFraction,
            NextPatternDelay = BossBrain.TrinityBreakNextPatternDelay,
        });
    }

    private void PresentTrinityClear(in NetworkTrinityClearState clear)
    {
        // The record stays in its variable after the moment has passed, so a peer may receive it
        // late. At 2.5 seconds it is still shown, at 2.6 no longer.
        if (twin.AgeOf(clear.ServerTime) > LatestTrinity)
            return;
        EnemyAnnouncements.AnnounceTrinityClear();
        CombatFeedback.PlayTrinityClear();
        AttackEffects.GroundRing(twin.Position, new(0.45f, 1f, 0.9f), 5.4f, 0.42f);
    }

    private void PresentTrinityBreak(in NetworkTrinityBreakState broken)
    {
        if (twin.AgeOf(broken.ServerTime) > LatestTrinity)
            return;
        EnemyAnnouncements.AnnounceTrinityBreak();
        CombatFeedback.PlayTrinityBreak();
        AttackEffects.GroundRing(twin.Position, new(1f, 0.16f, 0.34f), 6.1f, 0.48f);
        CombatVfx.Burst(twin.Position + Vectors.Up * 1.1f, new(1f, 0.24f, 0.12f), 8, 2.8f);
    }

    private void PresentBossRuneAdapt(in NetworkBossRuneAdaptState adapt)
    {
        // On the host a fresh answer passes with an age near zero. The limit matters for late
        // records and for answers that Restore has dated back.
        if (twin.AgeOf(adapt.ServerTime) > LatestAdapt)
            return;
        EnemyAnnouncements.AnnounceBossRuneAdapt(twin.Agent, adapt);
        AttackEffects.GroundRing(twin.Position, EnemyAnnouncements.BossRuneAdaptColor(adapt.FollowUp), 4.6f, 0.34f);
        // The indicator is reused if the owner has one, so a new answer replaces the sign and does
        // not add a second. It gets the full AdaptSignSeconds whatever the record's age.
        var sign = twin.Owner.GetOrAdd<BossRuneAdaptWorldIndicator>();
        sign.Configure(twin);
        sign.Present(adapt.RequiredRoleMask, adapt.FollowUp, AdaptSignSeconds);
    }
}
