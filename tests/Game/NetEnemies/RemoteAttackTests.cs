/*
 * Checks what guests see of enemy attacks that the host decides: when a warning starts and ends,
 * how often it is heard, whether the blow lands, and what somebody who joins late is shown. The
 * tests build an OnlineFight, let the host add enemies, fetch a guest's copy with Seen, and step
 * frames with Run or Until before they compare the two sides. Until answers the seconds it took,
 * so many asserts measure a delay with it. Warnings and CountWarnings read static state, and
 * therefore go through the member's own Do or Ask.
 */
using static Pellwicks.Tovrin.Tests.NetEnemies.OnlineFight;

namespace Pellwicks.Tovrin.Tests.NetEnemies;

public sealed class RemoteAttackTests
{
    [Fact]
    public void LateWindupShowsWhatIsLeftOfIt()
    {
        using var fight = new OnlineFight(players: 2, roundTripSeconds: 0.76f, loss: 0f); // with the wait for a tick, 0.4 s one way
        var boss = fight.Add(EnemyArchetype.RiftWarden, new(0f, 1f, 4.5f), fights: true);
        var copy = Seen(fight.Zidu, boss);
        fight.Until(() => boss.Agent.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep);
        // Measures the delay from the host's warning to the guest's: 0.76 / 2 = 0.38 s one way,
        // and the rest is the wait for a tick.
        Assert.Equal(0.4f, fight.Until(() => copy.Agent.IsTelegraphingAttack), 0.05f);
        Assert.Equal(boss.Agent.AttackTelegraphProgress, copy.Agent.AttackTelegraphProgress, 0.05f);
        Assert.Equal(4, Warnings(fight.Zidu));
        // The whole windup lasts 1.05 s and 0.4 s of it were gone when the guest heard, so about
        // 0.65 s must be left. A copy that started the windup afresh would take the full 1.05 s
        // and fail.
        Assert.Equal(1.05f - 0.4f, fight.Until(() => !copy.Agent.IsTelegraphingAttack), 0.06f);
        Assert.Equal((0, 1), (Warnings(fight.Zidu), copy.Counters.RemoteAnimationTimingPassedSamples));

        // A Riftling's blow is over before the guest hears of it.
        fight.Host.Do(_ => boss.Owner.Destroy());
        var chaser = Seen(fight.Zidu, fight.Add(EnemyArchetype.Chaser, new(0f, 1f, 0.5f), fights: true));
        // The check runs after each of the 60 frames, so a warning that flashed up for a single
        // frame would fail too.
        fight.Run(seconds: 1f, () => Assert.Equal(0, Warnings(fight.Zidu)));
        Assert.Equal((1, 1), (chaser.Counters.RemoteLateActionsRecovered, chaser.Counters.RemoteActionResolutions));

        // Who joins later is not shown it any more.
        fight.Host.Game.Enemies.Single().SpawnDelay = float.MaxValue;
        // The enemy waits from here on, so its last blow is at least 2 s old when the newcomer
        // arrives, and no new one can raise the count.
        fight.Run(seconds: 2f);
        var newcomer = fight.Party.Join(fight.Party.Add());
        Assert.Equal(0, Seen(newcomer, chaser).Counters.RemoteActionResolutions);
    }

    [Fact]
    public void StaggerEndsTheWarningWithoutALanding()
    {
        using var fight = new OnlineFight(players: 2, loss: 0f);
        var enemy = fight.Add(EnemyArchetype.MoonwellCorruptor, new(0f, 1f, 4f), fights: true);
        var copy = Seen(fight.Zidu, enemy);
        fight.Until(() => copy.Agent.IsTelegraphingSpecial);
        fight.Strike(enemy, 100f);
        // The limit of 0.2 s leaves room for half of the 0.15 s round trip and a few ticks, so the
        // warning has to go on the news of the stagger.
        fight.Until(() => Warnings(fight.Zidu) == 0, atMost: 0.2f);
        fight.Run(seconds: 1f);
        Assert.Equal((0, 1), (copy.Counters.RemoteActionResolutions, copy.Counters.RemotePoiseBreakPresentations));

        // A guest whose clock is behind hears of the end before its time, and the body must not take that for an attack.
        enemy.Agent.SpawnDelay = float.MaxValue;
        // Only the start time, 0.3 s ahead of the host's clock, and the sequence are set, so the
        // record names no attack. The enemy was told to wait first, or it could write an action of
        // its own over this one.
        fight.Host.Do(_ => enemy.Replicated.Action.Value = new() { ServerStartTime = enemy.ServerTime + 0.3, Sequence = 100 });
        fight.Run(seconds: 0.5f, () => Assert.True(copy.Get<EnemyVisual>()!.SecondsToImpact < 0f));
    }

    [Fact]
    public void WarningEndsWithTheBlowThatZidusPushesHoldUp()
    {
        using var fight = new OnlineFight(roundTripSeconds: 0f, loss: 0f);
        var boss = fight.Add(EnemyArchetype.SwarmHeart, new(0f, 1f, 3f), fights: true, healthFactor: 1000f);
        var copy = Seen(fight.Nox, boss).Agent;
        var (heard, warnings) = (CountWarnings(fight.Nox), 0);
        var (lasts, longest, apart, furthestApart) = (0, 0, 0, 0); // in frames
        fight.Run(seconds: 20f, () =>
        {
            fight.Zidu.Hero.Position = boss.Position + boss.Position.FlatDirection(Vectors.Forward) * 1.8f; // pushes it back to the middle
            fight.Zidu.Do(static zidu => zidu.App.Scene.First<MobileCombatInput>()!.Attack());
            // Counts the frames of the current windup, and the value 1 marks its first frame.
            // Telegraphing on, on, off, on gives 1, 2, 0, 1 and thus two warnings.
            lasts = boss.Agent.IsTelegraphingAttack ? lasts + 1 : 0;
            warnings += lasts == 1 ? 1 : 0;
            longest = Math.Max(longest, lasts);
            // Counts only frames in a row on which guest and host disagree, so short delays at a
            // start or an end don't add up over the 20 s.
            apart = copy.IsTelegraphingAttack == boss.Agent.IsTelegraphingAttack ? 0 : apart + 1;
            furthestApart = Math.Max(furthestApart, apart);
        });
        Assert.InRange(longest, 65, 100); // without a push a pulse winds up for 50
        Assert.InRange(furthestApart, 0, 3);
        // A windup that pushes have prolonged must still be announced once, so what Nox heard
        // equals the number of starts on the host.
        Assert.Equal(warnings, heard());
    }

    [Theory]
    [InlineData(NetworkEnemyAction.BossPrismSweep)]
    [InlineData(NetworkEnemyAction.BossFissure)]
    public void NewsOfAPushThatComesTooLateBringsTheWarningBackInSilence(NetworkEnemyAction pattern)
    {
        using var fight = new OnlineFight(players: 2, loss: 0f);
        var boss = fight.AddLateBoss(EnemyArchetype.RiftWarden);
        var copy = Seen(fight.Zidu, boss).Agent;
        fight.Until(() => boss.Agent.CurrentWarningAction == pattern && boss.Agent.AttackTelegraphRemaining < 0.04f);
        // Taken before the push, so that the warning that comes back can be told from a new one.
        var (heard, shown, number) = (CountWarnings(fight.Zidu), Warnings(fight.Zidu), copy.CurrentWarningPresentationRevision);
        // Less than 0.04 s is left, while news needs about 0.075 s to reach the guest. Its warning
        // therefore ends before it hears that the blow is held up.
        Push();
        fight.Until(() => !copy.IsTelegraphingAttack, atMost: 0.1f);
        Push();
        fight.Until(() => copy.IsTelegraphingAttack, atMost: 0.1f);
        // Nothing heard, the same number of shapes and the same revision mean that the old warning
        // returned. Progress 1 means that it stands there full while the blow is delayed.
        Assert.Equal((0, shown, number, 1f), (heard(), Warnings(fight.Zidu), copy.CurrentWarningPresentationRevision, copy.AttackTelegraphProgress));

        // Who joins meanwhile sees what is left, too.
        boss.Agent.SpawnDelay = 3f;
        var late = Seen(fight.Party.Join(fight.Party.Add()), boss).Agent;
        fight.Until(() => boss.Agent.AuthoritativeSecondsToLanding < 0.1f);
        Assert.Equal((pattern, pattern), (copy.CurrentWarningAction, late.CurrentWarningAction));
        // Less than 0.1 s was left on the host when the wait began, so both copies must end
        // together with the host's blow and not on a time of their own.
        Assert.Equal(0.1f, fight.Until(() => !copy.IsTelegraphingAttack && !late.IsTelegraphingAttack), 0.05f);
        Assert.Equal((0, 0), (heard(), Warnings(fight.Zidu)));

        void Push() => fight.Host.Do(_ => boss.Agent.ApplyKnockback(boss.Position - Vectors.Forward, 1f));
    }

    /// <summary>
    /// The guest stands at z = 0 with the chaser put at z = 1.5. A step to z = -0.5 is still hit,
    /// and one to z = -1.4 is not.
    /// </summary>
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(1.4f, false)]
    public void BlowGoesByTheGuestsPlaceAndNotByItsBodyThatGlidesThere(float stepAway, bool isHit)
    {
        using var fight = new OnlineFight(players: 2, loss: 0f);
        fight.Place(new(0f, 1f, -8f), new(0f, 1f, 0f));
        var (twin, chaser) = (fight.Host.TwinOf(fight.Zidu)!, fight.Add(EnemyArchetype.Chaser, new(0f, 1f, 1.5f), fights: true).Agent);
        fight.Until(() => chaser is { IsTelegraphingAttack: true, AttackTelegraphRemaining: < 0.02f });
        // Holds the windup with under 0.02 s left, so that the blow can't fall before the host has
        // heard of the step.
        chaser.SpawnDelay = float.MaxValue;
        fight.Zidu.Hero.Position -= Vectors.Forward * stepAway;
        // Waits for nine tenths of the step, such as z below -1.26 for 1.4 m, and lets the blow
        // fall right then.
        fight.Until(() => twin.JudgedPosition.Z < -0.9f * stepAway);
        chaser.SpawnDelay = 0f;
        fight.Until(() => !chaser.IsTelegraphingAttack);
        Assert.Equal(isHit, twin.LastSurvivalSequence > 0);
    }

    [Fact]
    public void ChargerArrivesAtOnceAndVolatileWarnsOfItsBlast()
    {
        using var fight = new OnlineFight(players: 2);
        var charger = fight.Add(EnemyArchetype.Chaser, new(0f, 1f, 8f), fights: true, EliteModifier.Charger);
        var copy = Seen(fight.Zidu, charger);
        fight.Until(() => copy.Agent.CurrentWarningAction == NetworkEnemyAction.Charge);
        fight.Run(seconds: 0.3f);
        var start = copy.Position;
        fight.Until(() => Vector3.Distance(copy.Position, start) > 0.5f, atMost: 1f);
        // The first frame that is more than 0.5 m from the start must already show nearly the
        // whole 7.5 m, so the copy has to jump there and not glide.
        Assert.Equal(7.5f, Vector3.Distance(copy.Position, start), 0.5f);
        fight.Host.Do(_ => charger.Owner.Destroy());

        var bomb = fight.Add(EnemyArchetype.Chaser, new(0f, 1f, 8f), elite: EliteModifier.Volatile);
        fight.Strike(bomb, 1000f);
        fight.Until(() => Warnings(fight.Zidu) == 1, atMost: 0.5f);
        fight.Until(() => Warnings(fight.Zidu) == 0, atMost: 1f);
        Assert.True(fight.Zidu.Ask(static own => own.App.Scene.First<CombatCameraFeedback>()!.ZoomKick) > 1f); // sees it burst
    }

    [Fact]
    public void NobodyIsHitByARuneThatWentWithItsEnemy()
    {
        using var fight = new OnlineFight(players: 2);
        var caster = fight.Add(EnemyArchetype.RuneCaster, new(0f, 1f, 7.4f), fights: true);
        // The rune must exist on the guest's machine before its caster is destroyed, or the test
        // would pass without one in flight.
        fight.Until(() => fight.Zidu.App.Ask(static () => App.Current.Scene.First<EnemyProjectile>()) != null);
        fight.Host.Do(_ => caster.Owner.Destroy());
        fight.Run(seconds: 1.5f);
        Assert.All(fight.Party.Members, static member => Assert.Equal(0f, member.Game.Player.DamageTaken));
    }

    [Fact]
    public void BusyFightAllocatesNothingOnAnyPeer()
    {
        using var fight = new OnlineFight();
        foreach (var member in fight.Party.Members)
            member.Do(static own => // these put what changes into new words
            {
                own.App.Scene.First<TovrinRuntimeUi>()!.Owner.ActiveSelf = false;
                own.Session.Enabled = false;
            });
        fight.Add(EnemyArchetype.SwarmHeart, new(0f, 1f, 1f), fights: true, healthFactor: 1000f);
        for (var i = 0; i < 6; i++)
            fight.Add(i % 2 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, new(2f * i - 5f, 1f, 7f), fights: true, healthFactor: 1000f);
        var allocatingFrames = new int[3];
        Play(seconds: 30); // pools and lists grow
        // Taken after the warm-up, so that the later comparison proves that the measured 10 s held
        // real fighting.
        var hits = Hits();
        Array.Clear(allocatingFrames);
        Play(seconds: 10);
        Assert.True(Hits() > hits + 10);
        Assert.All(allocatingFrames, static frames => Assert.InRange(frames, 0, 4)); // a pool may still grow

        int Hits() => fight.Host.Game.Enemies.Sum(static enemy => enemy.Get<NetworkEnemyAgent>()!.Counters.AcceptedRewoundHits);

        void Play(int seconds)
        {
            for (var frame = 0; frame < seconds * 60; frame++)
            {
                fight.Heal();
                for (var i = 0; i < allocatingFrames.Length; i++)
                {
                    fight.Party[i].Do(static own => own.App.Scene.First<MobileCombatInput>()!.Attack());
                    // Read after the healing and the attack input, so that only what the frame
                    // itself allocates on this thread counts.
                    var before = GC.GetAllocatedBytesForCurrentThread();
                    fight.Party[i].App.Frame();
                    allocatingFrames[i] += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
                }
            }
        }
    }

    /// <summary>Answers how many warnings the member has heard since.</summary>
    private static Func<int> CountWarnings(OnlineParty.Member member)
    {
        var heard = 0;
        member.Do(_ => CombatFeedback.EnemyWarningRaised += _ => heard++);
        // The handler goes on counting after this returns, so each call of the answer gives the
        // number up to that moment.
        return () => heard;
    }

    /// <summary>
    /// Counts the shapes that are up now, not the attacks: one prism sweep alone puts up four.
    /// </summary>
    private static int Warnings(OnlineParty.Member member) => member.Ask(static _ => EnemyAttackTelegraph.ActiveCount);
}
