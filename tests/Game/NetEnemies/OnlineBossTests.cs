/*
 * Sets bosses in their late phase against an online party and checks that guests see patterns,
 * runes and announcements as the host decides them. Tests steer the host's boss, let the fight
 * run, and compare it with the guests' copies and counters. SpawnDelay on the host's boss serves
 * as a brake: float.MaxValue holds new attacks back, and 0 lets them go on. Tests of a handover
 * get a fresh boss and a captured state from Succeed and must restore the one from the other
 * themselves, while MeetVolley leads the party to the moment before the runes land.
 */
using static Pellwicks.Tovrin.Tests.NetEnemies.OnlineFight;

namespace Pellwicks.Tovrin.Tests.NetEnemies;

public sealed class OnlineBossTests
{
    [Theory]
    [InlineData(EnemyArchetype.SwarmHeart)]
    [InlineData(EnemyArchetype.RiftWarden)]
    public void GuestsSeeEveryEventOfTheLastPhaseOnce(EnemyArchetype archetype)
    {
        using var fight = new OnlineFight();
        var boss = fight.AddLateBoss(archetype);
        // Each member has its own list of patterns, in the order seen. A pattern is paired with
        // its action's sequence, so the same kind counts again when the boss repeats it.
        var patterns = fight.Party.Members.ToDictionary(static member => member, static _ => new List<(int, NetworkEnemyAction Kind)>());
        fight.Run(seconds: 45f, () => Watch());
        // Stops between two attacks, then holds the boss back and waits 2 s. Otherwise an event
        // still on its way would be counted on the host and missing at a guest.
        fight.Until(() => Watch() && !boss.Agent.IsTelegraphingAttack && boss.Agent.IsWeakPointExposed);
        boss.Agent.SpawnDelay = float.MaxValue;
        fight.Run(seconds: 2f, () => Watch());

        var (runes, adapts) = (boss.Replicated.RuneProjectiles.Value, boss.Counters.LastBossRuneAdaptSequence);
        // Runes are numbered on and on while the four slots are reused, so the highest number is
        // the count of all runes thrown: after two volleys it is 8.
        var thrown = Enumerable.Range(0, 4).Max(slot => runes.Get(slot).SpawnSequence);
        var volleys = patterns[fight.Host].Count(static pattern => pattern.Kind == NetworkEnemyAction.BossFissure);
        Assert.True(volleys >= 2);
        Assert.Equal(4 * volleys, thrown);
        // The last phase differs by boss: the RiftWarden must have adapted and shown its cage, and
        // the SwarmHeart must have done neither.
        Assert.Equal(archetype == EnemyArchetype.RiftWarden, adapts > 0);
        Assert.Equal(archetype == EnemyArchetype.RiftWarden, patterns[fight.Host].Exists(static p => p.Kind == NetworkEnemyAction.BossPrismCage));
        foreach (var guest in fight.Guests)
        {
            var (seen, shared) = (Seen(guest, boss).Counters, CountersOf(guest));
            Assert.Equal(patterns[fight.Host], patterns[guest]);
            // The sequence of the host's latest action is also the number of actions so far, so a
            // guest that missed one or took one twice falls out of step.
            Assert.Equal(boss.Replicated.Action.Value.Sequence, seen.RemoteActionsReceived);
            Assert.Equal((thrown, thrown), (seen.RemoteRuneProjectilesSpawned, seen.RemoteRuneProjectileResolutions));
            // Three of a volley's four runes are meant for a hero, one for each member of the
            // party. Two volleys thus give 6 targeted results out of 8 runes.
            Assert.Equal(3 * volleys, seen.RemoteTargetedBossRuneResults);
            Assert.True(seen.RemoteBossRuneHitStaggerPresentations > 0);
            Assert.Equal(seen.RemoteIntendedBossRuneHits, seen.RemoteBossRuneCoreFlares);
            Assert.True(seen.RemoteBossRuneSocketConvergences > 0);
            Assert.Equal(adapts, shared.RemoteBossRuneAdapts);
            Assert.Equal(0, guest.Ask(static _ => EnemyAttackTelegraph.ActiveCount));
        }

        // Clears away the minions, so that the boss alone acts on the party, and then notes new
        // patterns as each member's copy shows them. It returns true so that it can also stand
        // inside a condition of Until.
        bool Watch()
        {
            foreach (var minion in fight.Host.Game.Enemies.FindAll(static enemy => !enemy.IsBoss))
                fight.Host.Do(_ => minion.Owner.Destroy());
            foreach (var (member, seen) in patterns)
            {
                var copy = Seen(member, boss);
                var pattern = (copy.Replicated.Action.Value.Sequence, copy.Agent.CurrentWarningAction);
                if (EnemyAttackTiming.IsBossPattern(pattern.CurrentWarningAction) && !seen.Contains(pattern))
                    seen.Add(pattern);
            }

            return true;
        }
    }

    [Fact]
    public void FinalExecutionOpensRunsOutAndEndsInTheFinisher()
    {
        using var fight = new OnlineFight(players: 2);
        var boss = fight.AddLateBoss(EnemyArchetype.SwarmHeart);
        var (guest, copy) = (fight.Zidu, Seen(fight.Zidu, boss).Agent);
        // This strike opens the final execution. Nobody follows it up, so it has to run out and
        // bring the retaliation.
        fight.Strike(boss, 100f);
        fight.Until(() => guest.Ask(static _ => EnemyAnnouncements.FinalExecutionAnnouncementRemaining) > 0f, atMost: 1f);
        Assert.Equal(boss.Agent.FinalExecutionRemaining, copy.FinalExecutionRemaining, 0.06f);
        Assert.Equal(boss.Agent.WeakPointFraction, copy.WeakPointFraction, 0.02f);
        fight.Until(() => guest.Ask(static _ => EnemyAnnouncements.FinalExecutionTimeoutAnnouncementRemaining) > 0f, atMost: 7f);
        fight.Until(() => copy.CurrentWarningAction == NetworkEnemyAction.BossRetaliation, atMost: 2f);

        // The second attempt needs the weak point open again. Now the deadly strike follows at
        // once, inside the execution, and leads to the finisher.
        fight.Until(() => boss.Agent.IsWeakPointExposed);
        fight.Strike(boss, 100f);
        fight.Strike(boss, 1000f);
        fight.Until(() => guest.Game.IsBossFinisherActive, atMost: 1f);
    }

    [Theory]
    [InlineData(HeroRoleId.Nox, 0)] // all three were aimed at, and the lost lane only presses the party now
    [InlineData(HeroRoleId.Ridu, 1)] // with two roles the volley has two targets, and a third hero to turn to
    public void VolleyTurnsAwayFromAFallenGuestAndTheBossHoldsBack(HeroRoleId thirdRole, int handoffs)
    {
        using var fight = new OnlineFight();
        // The role is changed before the boss appears, so that its volley is aimed by the new
        // roles. fight.Nox still names the same member, even when it plays Ridu.
        fight.Host.Do(host => host.TwinOf(fight.Nox)!.ServerApproveRole(thirdRole));
        var boss = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        fight.Until(() => Seen(fight.Zidu, boss).Agent.CurrentWarningAction == NetworkEnemyAction.BossFissure);
        // If the volley were not aimed at this target, the fall of Zidu would release nothing and
        // the counts below would mean little.
        Assert.True(boss.Replicated.Action.Value.BossRuneVolley.AimsAt(1));
        fight.Party.Down(fight.Zidu);
        fight.Run(seconds: 0.6f);

        var (released, acquired) = (Seen(fight.Zidu, boss).Counters, Seen(fight.Nox, boss).Counters);
        Assert.Equal((handoffs, 1), (released.RemoteBossFissureSlotHandoffs, released.RemoteLocalBossTargetReleases));
        // The freed lane goes one of two ways. With handoffs at 0 Nox sees one conversion and no
        // new target, and with 1 it sees no conversion and becomes the new target.
        Assert.Equal((1 - handoffs, handoffs), (acquired.RemoteBossRuneFallbackPressureConversions, acquired.RemoteLocalBossTargetAcquires));
        Assert.All(fight.Party.Members, static member => Assert.True(IsPacing(member)));

        // The pacing belongs to the boss, so it has to end for all members once the boss is gone.
        fight.Host.Do(_ => boss.Owner.Destroy());
        fight.Until(() => !fight.Party.Members.Any(IsPacing), atMost: 1f);

        static bool IsPacing(OnlineParty.Member member) => member.Ask(static _ => EnemyAnnouncements.IsBossRecoveryPacingActive);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void VolleyAtAllThreeRolesEarnsATrinity(bool stepsAside)
    {
        using var fight = new OnlineFight();
        var boss = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        fight.Until(() => boss.Agent.CurrentWarningAction == NetworkEnemyAction.BossFissure); // of its own rotation
        // The heroes step aside only after the volley has begun, when it is already aimed at their
        // old places.
        if (stepsAside)
            fight.Place(new(0f, 1f, 7f), new(-3f, 1f, 7f), new(3f, 1f, 7f));
        fight.KeepsHeroesStanding = false;
        // Nox is hurt first because a hero at full health could not show the healing that a clear
        // brings. Both healths are read after this, as the starting point for the comparisons.
        fight.Host.Do(host => host.TwinOf(fight.Nox)!.ApplyServerDamage(20f, default));
        var (bossHealth, noxHealth) = (boss.Agent.HealthFraction, fight.Host.TwinOf(fight.Nox)!.Health);

        // Waits for either outcome, so that the wrong one fails in the comparison below and not by
        // running out of time.
        fight.Until(() => fight.Guests.All(static guest => CountersOf(guest) is var seen && seen.RemoteTrinityClears + seen.RemoteTrinityBreaks > 0));
        var copy = Seen(fight.Nox, boss).Agent;
        Assert.All(fight.Party.Members, member => Assert.Equal((stepsAside, !stepsAside), member.Ask(static _
            => (EnemyAnnouncements.TrinityClearAnnouncementRemaining > 0f, EnemyAnnouncements.TrinityBreakAnnouncementRemaining > 0f))));
        Assert.Equal(stepsAside, copy.WeakPointRemaining > 2.4f);
        // A break heals the boss by 0.03 of its full health, for example from 0.3 to 0.33, while a
        // clear leaves it unchanged.
        Assert.Equal(bossHealth + (stepsAside ? 0f : 0.03f), boss.Agent.HealthFraction, 0.001f);
        // A clear gives back 5 % of the hero's maximum: with a maximum of 100, that is 5 of the 20
        // lost above.
        if (stepsAside)
            Assert.Equal(noxHealth + 0.05f * fight.Nox.Game.Player.MaxHealth, fight.Host.TwinOf(fight.Nox)!.Health, 0.01f);
        else
            fight.Until(() => copy.CurrentWarningAction == NetworkEnemyAction.BossRetaliation, atMost: 3f);
    }

    [Theory]
    [InlineData(BossRuneAdaptReason.DirectDodge, true)]
    [InlineData(BossRuneAdaptReason.DirectDodge, false)]
    [InlineData(BossRuneAdaptReason.AllyIntercept, true)]
    [InlineData(BossRuneAdaptReason.AllyIntercept, false)]
    public void GuestSeesItsRuneDodgedOrIntercepted(BossRuneAdaptReason way, bool hasModels)
    {
        // In the rows without models the last guest, Nox, gets a folder that holds none. The
        // counters must come out the same, so the presentations may not depend on a loaded model.
        using var fight = new OnlineFight(loss: 0f, lastGuest: hasModels ? null : new() { AssetFolder = "nowhere" });
        var boss = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        var (isDodge, seen) = (way == BossRuneAdaptReason.DirectDodge, Seen(fight.Nox, boss).Counters);
        Assert.Equal(hasModels, fight.Nox.Hero.Visual.ModelProfile != null);
        MeetVolley(fight, boss, isDodge);
        // MeetVolley returns just before the runes land, so both the three results and the boss's
        // answer to them are still to come.
        fight.Until(() => seen.RemoteTargetedBossRuneResults == 3 && seen.LastBossRuneAdaptSequence > 0, atMost: 3f);

        Assert.Equal(way, seen.LastBossRuneAdaptReason);
        Assert.Equal(isDodge ? (1, 1) : (0, 0), (seen.RemoteBossRuneDodgeRecoveryPresentations, seen.RemoteBossRuneEnergyBackflows));
        Assert.Equal(isDodge ? (0, 0) : (1, 1), (seen.RemoteBossRuneInterceptGuardPresentations, seen.RemoteBossRuneShieldCracks));
        Assert.Equal((1, 3), (seen.RemoteLocalBossRuneResults, seen.RemoteBossRuneSocketConvergences));
        Assert.Equal(0, seen.RemoteBossRuneContactAudioLateSkips);
        // An intercepted rune stops at Zidu and does not reach Nox, so one of the three role bits
        // stays clear.
        Assert.Equal(isDodge ? 0b111 : 0b011, seen.RemoteBossRuneContactAudioRoleMask);
        var answer = isDodge ? NetworkEnemyAction.BossPrismCage : NetworkEnemyAction.BossPrismSweep;
        Assert.Equal(answer, fight.Nox.Ask(static _ => EnemyAnnouncements.BossRuneAdaptAnnouncementAction));
    }

    [Fact]
    public void RestoredBossStillAnswersItsVolleys()
    {
        using var fight = new OnlineFight();
        // The rune must still be flying at the capture, and the volley number must be past 12, so
        // that the restored boss does not begin where a new one would start counting.
        var (boss, captured) = Succeed(fight, static old => old.Replicated.RuneProjectiles.Value.Slot0 is { Active: true, VolleySequence: > 12 });
        fight.Host.Do(_ => boss.RestoreBossRuneMigrationState(captured, 0.1f));
        fight.Run(seconds: 2f);

        var (answers, thrown) = (boss.Counters.LastBossRuneAdaptSequence, Seen(fight.Nox, boss).Counters);
        boss.Agent.SpawnDelay = 0f;
        // Eight resolutions are the four runes carried over and the four of the next volley. The
        // boss must answer that volley once, so its numbers may not look old after the restore.
        fight.Until(() => thrown.RemoteRuneProjectileResolutions == 2 * 4, atMost: 40f);
        Assert.Equal(answers + 1, boss.Counters.LastBossRuneAdaptSequence);
    }

    [Fact]
    public void LateJoinerSeesWhatStillLastsAndNothingThatIsOver()
    {
        using var fight = new OnlineFight(players: 2, loss: 0f);
        var boss = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        fight.Until(() => boss.Counters.LastBossRuneAdaptSequence > 0);
        boss.Agent.SpawnDelay = float.MaxValue;
        // These events are over when the guest joins, after the 4 s below. The weak point and the
        // mark are set after the wait, so that they still last.
        fight.Host.Do(_ =>
        {
            boss.Boss.PublishFinalExecution(new() { TimedOut = true });
            foreach (var role in Enum.GetValues<HeroRoleId>())
                boss.Synergy.RegisterServerRoleSkill(role);
        });
        fight.Run(seconds: 4f);
        fight.Host.Do(_ =>
        {
            boss.Agent.Boss!.ExtendBossWeakPoint(6f);
            boss.Agent.ApplyRiftMark(5f);
        });

        var late = fight.Party.Join(fight.Party.Add());
        var copy = Seen(late, boss);
        Assert.Equal((3, true), (copy.Agent.BossPhase, copy.Agent.HasRiftMarkVisual));
        Assert.Equal(boss.Agent.WeakPointRemaining, copy.Agent.WeakPointRemaining, 0.1f);
        // The four runes of the past volley still stand in the replicated state. The newcomer must
        // recognise them as history and count them as suppressed, not play them.
        Assert.Equal((4, 0), (copy.Counters.RemoteHistoricalRuneResolutionsSuppressed, copy.Counters.RemoteRuneProjectileResolutions));
        Assert.Equal(("", 0), (late.Ask(static _ => EnemyAnnouncements.BossRuneAdaptSummary), CountersOf(late).RemoteBossPhaseTransitions));
        Assert.Contains(copy.Agent, late.Game.Enemies);
        Assert.Equal((0f, 0f), late.Ask(static _
            => (EnemyAnnouncements.FinalExecutionTimeoutAnnouncementRemaining, EnemyAnnouncements.RoleSynergyAnnouncementRemaining)));
        // The copy must have the boss's full size at once, with no entrance playing for a boss
        // that has long been there.
        Assert.Equal((false, boss.Owner.LocalScale), (late.Game.IsBossPresentationPlaying, copy.Owner.LocalScale));
    }

    [Theory]
    [InlineData(0.1f, 4)]
    [InlineData(2f, 0)]
    public void RestoredRunesFlyOnWithoutHarm(float handover, int stillFlying)
    {
        using var fight = new OnlineFight();
        var (boss, captured) = Succeed(fight, static old => old.Replicated.RuneProjectiles.Value.HasAnySpawn);
        // The restore returns how many runes still fly after the handover: all four after 0.1 s,
        // none after 2 s.
        Assert.Equal(stillFlying, fight.Host.Ask(_ => boss.RestoreBossRuneMigrationState(captured, handover)));
        Assert.Equal((3, captured.EnemyPosition), (boss.Agent.BossPhase, boss.Position));
        Assert.Equal(0.3f, boss.Agent.HealthFraction, 0.001f);
        // The time of the handover is taken off, but not below zero: with 3 s left, a handover of
        // 2 s leaves 1 s.
        Assert.Equal(MathF.Max(captured.Boss.WeakPointRemaining - handover, 0f), boss.Agent.WeakPointRemaining, 0.001f);

        var (hurt, seen) = (fight.Party.Members.Sum(static member => member.Game.Player.DamageTaken), Seen(fight.Nox, boss).Counters);
        // All four runes get resolved at the guest even if none still flies, while the count of
        // spawned runes holds just the flying ones. None of them may hurt a hero.
        fight.Until(() => seen.RemoteRuneProjectileResolutions == 4, atMost: 2f);
        Assert.Equal(stillFlying, seen.RemoteRuneProjectilesSpawned);
        Assert.Equal(hurt, fight.Party.Members.Sum(static member => member.Game.Player.DamageTaken));

        boss.Agent.SpawnDelay = 0f;
        fight.Until(() => seen.RemoteRuneProjectilesSpawned == stillFlying + 4, atMost: 40f); // the next volley's numbers are new to the guest
    }

    [Theory]
    [InlineData(NetworkEnemyAction.BossPrismCage, 0.5f, 0.85f)]
    [InlineData(NetworkEnemyAction.BossFissure, 0.5f, 0.65f)] // never sooner, so that the heroes can react
    public void RestoredPatternGoesOnWhereItWas(NetworkEnemyAction pattern, float handover, float remaining)
    {
        using var fight = new OnlineFight();
        var (boss, captured) = Succeed(fight, old => old.Agent.CurrentWarningAction == pattern);
        fight.Host.Do(_ => boss.RestoreBossRuneMigrationState(captured, handover));
        Assert.Equal((pattern, pattern), (boss.Agent.CurrentWarningAction, boss.Replicated.RestoredBossMigrationAction.Value));
        // The time spent on the handover counts as part of the wind-up, down to a least remainder.
        // The cage keeps 0.85 s after 0.5 s, and the fissure is held at 0.65 s.
        Assert.Equal(remaining, boss.Agent.AttackTelegraphRemaining, 0.001f);

        boss.Agent.SpawnDelay = 0f;
        var copy = Seen(fight.Nox, boss);
        // The guest has to see the pattern within the time that remains. Origin and progress then
        // show that it goes on from the captured place and does not begin anew.
        fight.Until(() => copy.Agent.CurrentWarningAction == pattern, atMost: remaining);
        Assert.Equal(captured.EnemyPosition, copy.Agent.Windup.Attack.Origin);
        Assert.Equal(boss.Agent.AttackTelegraphProgress, copy.Agent.AttackTelegraphProgress, 0.08f);
    }

    /// <summary>Until the next volley's runes are about to land. Nox dashes against the arena's edge then, or stands behind Zidu.</summary>
    private static void MeetVolley(OnlineFight fight, NetworkEnemyAgent boss, bool dashes)
    {
        var (bossPlace, edge) = (new Vector3(0f, 1f, -3f), new Vector3(0f, 1f, -TovrinGame.ArenaRadius));
        // Nox stands at the edge in both cases. Zidu is either well to the side or 1.2 in front of
        // Nox, in the path of the rune.
        fight.Place(new(-5f, 1f, -4f), dashes ? new(5f, 1f, -4f) : edge + Vectors.Forward * 1.2f, edge);
        fight.Until(() =>
        {
            // The boss is put back while waiting, so that the runes start from the planned place
            // and Zidu stays between it and Nox.
            boss.Position = bossPlace;
            // Flight time less the rune's age is the time left: 9 units at a speed of 10 take 0.9
            // s, so at an age of 0.65 s there are 0.25 s left and the wait ends.
            return RuneAtNox() is { Active: true } rune
                && Vector3.Distance(rune.Origin, edge) / rune.Speed - boss.AgeOf(rune.ServerStartTime) < 0.3f;
        });
        if (!dashes)
            return;
        // The direction is held for one frame before the dash is tapped, so that the dash takes
        // it. The key is still down when the method returns.
        fight.Nox.Input.Press(Key.S);
        fight.Run(seconds: 1f / 60f);
        fight.Nox.Input.Tap(Key.LeftShift);

        // Searches by the aimed role, as the slot is not known beforehand. If no rune is meant for
        // Nox, the default value comes back and fails the test for Active.
        NetworkRuneProjectileState RuneAtNox()
        {
            var runes = boss.Replicated.RuneProjectiles.Value;
            return Enumerable.Range(0, NetworkRuneProjectileBatchState.Capacity).Select(runes.Get)
                .FirstOrDefault(static rune => rune.AimedRole == HeroRoleId.Nox);
        }
    }

    /// <summary>Captures a boss at some moment, and puts a fresh one in its place, as the restarted room of a new host does.</summary>
    private static (NetworkEnemyAgent Fresh, NetworkBossRuneMigrationState Captured) Succeed(OnlineFight fight,
        Func<NetworkEnemyAgent, bool> isMoment)
    {
        var old = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        fight.Until(() => isMoment(old), atMost: 90f);
        var captured = fight.Host.Ask(_ => old.CaptureBossRuneMigrationState());
        // The old boss and its minions all go, and the 1 s lets the guests lose them too. The
        // fresh boss starts elsewhere, so that a test can tell whether the captured place was
        // restored.
        fight.Host.Do(static host => host.Game.Enemies.ToList().ForEach(static enemy => enemy.Owner.Destroy()));
        fight.Run(seconds: 1f);
        return (fight.Add(EnemyArchetype.RiftWarden, new(5f, 1f, 5f)), captured);
    }
}
