/*
 * Checks boss fights through EnemyFight, which sets up a hero and a boss at a chosen share of its
 * health and steps the frames. Most tests wait until CurrentWarningAction shows the wanted
 * pattern, change something during the warning and look at the outcome when it ends. The health
 * given to AddBoss picks the phase and with it the patterns that can come up. Until returns the
 * time it waited, which several tests compare with the boss's timers.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class BossFightTests
{
    private const NetworkEnemyAction Pulse = NetworkEnemyAction.BossPulse, Fissure = NetworkEnemyAction.BossFissure,
        Summon = NetworkEnemyAction.BossSummon, Sweep = NetworkEnemyAction.BossPrismSweep, Cage = NetworkEnemyAction.BossPrismCage,
        Retaliation = NetworkEnemyAction.BossRetaliation;

    /// <summary>
    /// Health 1, 0.6 and 0.3 stand for the first, second and last phase. Most lists end with the
    /// pattern they began with, which shows that the order starts over.
    /// </summary>
    public static TheoryData<EnemyArchetype, float, NetworkEnemyAction[]> Patterns => new()
    {
        { EnemyArchetype.SwarmHeart, 1f, [Pulse, Pulse] },
        { EnemyArchetype.SwarmHeart, 0.6f, [Fissure, Pulse, Fissure] },
        { EnemyArchetype.SwarmHeart, 0.3f, [Summon, Fissure, Pulse, Summon] },
        { EnemyArchetype.RiftWarden, 1f, [Sweep, Pulse, Sweep] },
        { EnemyArchetype.RiftWarden, 0.6f, [Sweep, Fissure, Sweep] },
        { EnemyArchetype.RiftWarden, 0.3f, [Sweep, Fissure, Cage, Summon, Sweep] },
    };

    [Theory]
    [MemberData(nameof(Patterns))]
    public void BossesRunThePatternsOfTheirPhase(EnemyArchetype archetype, float health, NetworkEnemyAction[] expected)
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(archetype, health);
        foreach (var action in expected)
        {
            // Actions from BossPulse upwards count as patterns, lower values as none, so the order
            // of the enum matters here.
            fight.Until(() => boss.CurrentWarningAction >= Pulse);
            Assert.Equal(action, boss.CurrentWarningAction);
            // Waits for the warning to end. Without this the same Pulse would be read twice where
            // two in a row are expected.
            fight.Until(() => boss.CurrentWarningAction < Pulse);
        }
    }

    /// <summary>Whoever leaves the lanes of the warning is safe, and the warning shows just the band that hurts.</summary>
    [Theory]
    [InlineData(Sweep, 0.55f, true)]
    [InlineData(Sweep, 0.61f, false)]
    [InlineData(Cage, 0.47f, true)]
    [InlineData(Cage, 0.53f, false)]
    public void PrismHitsTheBandThatItShows(NetworkEnemyAction prism, float aside, bool hits)
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        // Sweep opens the first phase, while Cage does not come up before the last one.
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden, prism == Sweep ? 1f : 0.3f);
        fight.Until(() => boss.CurrentWarningAction == prism);

        var direction = boss.CurrentPrismDirection;
        PrismGeometry.PrismCageWall(boss.Position, direction, 0, 1f, out var wall, out var along, out _);
        // The hero stands on the middle line of the lane, 4 along the sweep or 3 along the cage's
        // wall, and is then moved sideways. The sweep's edge lies between 0.55 and 0.61, that of
        // the cage between 0.47 and 0.53.
        fight.Hero.Position = prism == Sweep
            ? boss.Position + direction * 4f + direction.Turned(90f) * aside
            : wall + along * 3f + along.Turned(90f) * aside;
        // Earlier patterns may have hurt the hero already, so only the growth during this one
        // counts.
        var hurt = fight.Hero.DamageTaken;
        fight.Until(() => boss.CurrentWarningAction != prism);
        Assert.Equal(hits, fight.Hero.DamageTaken > hurt);
    }

    [Fact]
    public void PatternLandsWhereItWasWarnedThoughTheBossIsPushed()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden);
        fight.Until(() => boss.CurrentWarningAction == Sweep);
        var (center, lane) = (boss.Position, boss.CurrentPrismDirection);
        var aside = lane.Turned(90f);
        fight.Hero.Position = center + lane * 4f + aside * 0.7f; // just clear of the lane on the floor

        // Pushes the boss towards the hero's side. A sweep that moved along by more than 0.3 would
        // leave the hero less than 0.4 from its middle, well inside the band, so zero damage
        // proves that it stayed.
        boss.ApplyKnockback(center - aside, force: 4.2f);
        fight.Run(0.3f);
        Assert.True(Vector3.Distance(center, boss.Position) > 0.3f);
        // Read while the warning still runs; it has to be the old centre although the boss has
        // moved.
        var guidedBy = boss.CurrentPrismCenter;
        fight.Until(() => boss.CurrentWarningAction != Sweep);
        Assert.Equal((0f, center), (fight.Hero.DamageTaken, guidedBy));
    }

    [Fact]
    public void CageTurnsWithItsWarning()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden, 0.3f);
        fight.Until(() => boss.CurrentWarningAction == Cage);
        // The angle between one wall and the prism's direction at the start, against which the
        // turn is measured.
        var (wall, start) = (Wall(), Vectors.Angle(Wall(), boss.CurrentPrismDirection));
        while (boss.CurrentWarningAction == Cage)
        {
            // Taken before each frame, so after the loop it holds the wall's place in the
            // warning's last frame, when the telegraph was still there.
            wall = Wall();
            fight.Frame();
        }

        // The wall has turned by 48 degrees against the direction, give or take one.
        Assert.Equal(48f, Vectors.Angle(wall, boss.CurrentPrismDirection) - start, 1f);

        Vector3 Wall() => (fight.App.Scene.First<EnemyAttackTelegraph>()!.Position - boss.Position).Flat(); // one of the four
    }

    [Theory]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Ridu)] // like the hero, who is the nearest
    public void LastPhaseFiresDownFourLanesAtTwoRoles(HeroRoleId role)
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden, 0.3f);
        fight.AddCompanion(HeroRoleId.Nox, new(3f, 0f, -3f));
        fight.AddCompanion(role, new(-3f, 0f, -3f));
        fight.Until(() => boss.CurrentWarningAction == Fissure);

        var lanes = new List<BossRuneLaneSnapshot>();
        Assert.Equal(4, EnemyAttackTelegraph.CopyActiveBossRuneLanes(lanes));
        // Two of the four lanes are aimed. They go to different roles even when one companion
        // shares the hero's role, so that role is not picked twice.
        var aimed = lanes.Where(lane => lane.Kind == BossRuneLaneKind.Target).ToArray();
        Assert.Equal(2, aimed.Select(lane => lane.Role).Distinct().Count());
        Assert.Equal(2, aimed.Length);

        // The projectiles appear as the warning ends, one for each lane.
        fight.Until(() => boss.CurrentWarningAction != Fissure);
        var runes = new List<EnemyProjectile>();
        fight.App.Scene.FindAll(runes);
        Assert.Equal(4, runes.Count);
    }

    [Fact]
    public void BossFallsOnlyThroughItsWeakPoint()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.SwarmHeart, 0.3f);
        // Points before and behind the boss from which the hits below come; the side decides
        // whether they count.
        Vector3 front = boss.Position + boss.Forward * 2f, back = boss.Position - boss.Forward * 2f;

        boss.TakeDamage(5000f, NetworkDamageKind.Basic, 0, back);
        // However large, the hit stops at 12 % of the health, exposes the weak point and starts
        // the final execution.
        Assert.Equal(0.12f, boss.HealthFraction, 0.0001f);

        Assert.True(boss.IsWeakPointExposed);
        boss.TakeDamage(100f, NetworkDamageKind.Basic, 0, front);
        // From the front nothing gets through; the same kind of hit from behind takes the health
        // below 12 %.
        Assert.Equal(0.12f, boss.HealthFraction, 0.0001f);
        Assert.True(boss.IsFinalExecutionActive);
        Assert.Equal(3.2f, EnemyAnnouncements.FinalExecutionAnnouncementRemaining, 0.001f);
        boss.TakeDamage(60f, NetworkDamageKind.Basic, 0, back);
        var wounded = boss.HealthFraction;
        Assert.True(wounded < 0.12f);

        // Too slow: it recovers a little, and hits never lift its health afterwards.
        Assert.Equal(6f, fight.Until(() =>
        {
            Assert.Equal(boss.FinalExecutionRemaining, boss.WeakPointRemaining, 0.02f);
            return !boss.IsFinalExecutionActive;
        }), 0.05f);
        // Letting the six seconds run out gives back 4 % of the full health.
        Assert.Equal(wounded + 0.04f, boss.HealthFraction, 0.0001f);
        Assert.True(EnemyAnnouncements.FinalExecutionTimeoutAnnouncementRemaining > 0f);
        var recovered = boss.HealthFraction;
        boss.TakeDamage(1f, NetworkDamageKind.Basic, 0, back);
        Assert.Equal(recovered, boss.HealthFraction, 0.0001f);
        // The failed execution is followed by a retaliation within two seconds.
        fight.Until(() => boss.CurrentWarningAction == Retaliation, atMost: 2f);
    }

    [Fact]
    public void BossHoldsBackWhileAHeroIsDown()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden, 0.3f);
        var companion = fight.AddCompanion(HeroRoleId.Nox, new(3f, 0f, -3f));
        fight.Run(0.1f);
        companion.TakeDamage(10_000f);
        Assert.True(companion.IsDowned);

        for (var i = 0; i < 3; i++)
        {
            fight.Until(() => boss.CurrentWarningAction >= Pulse);
            // In this phase three patterns in a row would be Sweep, Fissure and Cage; with a hero
            // down each is replaced by Summon.
            Assert.Equal(Summon, boss.CurrentWarningAction);
            fight.Until(() => boss.CurrentWarningAction < Pulse);
        }

        // An order waits for the rescue, but not for ever.
        boss.Boss!.ApplyTrinityBreakRecovery(0f, 0.65f);
        var wait = fight.Until(() => boss.CurrentWarningAction >= Pulse);
        Assert.Equal(Retaliation, boss.CurrentWarningAction);
        // The ordered retaliation is held back for 8 to 12 s and then comes although the companion
        // is still down.
        Assert.InRange(wait, 8f, 12f);

        Assert.True(EnemyAnnouncements.IsBossRecoveryPacingActive);
        ((IPartyMember)companion).Heal(1f);
        // Healing ends the slower pace almost at once, but a grace of 1.1 s follows, and the
        // indicator at the boss shows the same time.
        fight.Until(() => !EnemyAnnouncements.IsBossRecoveryPacingActive, atMost: 0.1f);
        Assert.Equal(1.1f, EnemyAnnouncements.BossRecoveryResumeGraceRemaining, 0.02f);
        Assert.Equal(1.1f, boss.Get<BossRecoveryResumeWorldIndicator>()!.Remaining, 0.02f);
    }

    [Fact]
    public void RestoreTakesUpOrdersAndRefusesWhatNoHostCaptures()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var enemy = fight.AddBoss(EnemyArchetype.RiftWarden);
        // The state of a boss in its last phase with a retaliation due and a Cage to follow.
        // Action 40 is one that the restore must refuse.
        var state = new BossMigrationState
        {
            HealthFraction = 0.3f, PoiseFraction = 1f, BossPhase = 3, TrinityRetaliationPending = true, QueuedFollowUp = Cage,
            PendingAction = (NetworkEnemyAction)40, PendingActionRemaining = 1f,
        };
        var boss = enemy.Boss!;
        // A refused call changes nothing: after both of these the boss still has full health.
        Assert.False(boss.RestoreBossHostMigrationState(state with { HealthFraction = float.NaN }));
        Assert.False(boss.RestoreBossHostMigrationPendingOrders(state)); // still in its first phase
        Assert.Equal(1f, enemy.HealthFraction);

        // The state has to come first, since it lifts the boss into the phase that the pending
        // orders need.
        Assert.True(boss.RestoreBossHostMigrationState(state));
        Assert.False(boss.RestoreBossHostMigrationAction(state, fissurePlan: default));
        Assert.False(boss.RestoreBossHostMigrationAction(state with { PendingAction = Fissure }, fissurePlan: default)); // nobody to aim at
        Assert.True(boss.RestoreBossHostMigrationPendingOrders(state));
        // The grace passed in is 0, yet the full one still follows the recovery: 3.5 s and 1.1 s
        // make 4.6 s until the first pattern.
        Assert.True(boss.RestoreBossHostMigrationRecovery(active: true, resumeGraceRemaining: 0f));

        // The orders wait for those who lost the host, and then for the grace.
        Assert.Equal(3.5f + 1.1f, fight.Until(() => enemy.CurrentWarningAction >= Pulse), 0.1f);
        Assert.Equal(Retaliation, enemy.CurrentWarningAction);
        // The queued follow-up survives the move and comes after the retaliation.
        fight.Until(() => enemy.CurrentWarningAction == Cage, atMost: 5f);
    }

    [Fact]
    public void VolleysTurnToAnotherHeroWhenTheirTargetFalls()
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.SwarmHeart, 0.6f);
        // Placed about 1.4 from the boss, the companion is the target that falls during the
        // warning.
        var companion = fight.AddCompanion(HeroRoleId.Zidu, boss.Position + new Vector3(1f, 0f, 1f));
        var lanes = new List<BossRuneLaneSnapshot>();
        fight.Until(() => boss.CurrentWarningAction == Fissure);
        companion.TakeDamage(10_000f);
        fight.Run(0.1f);

        // Losing the target does not call off the volley; its warning goes on with all its lanes.
        Assert.Equal(Fissure, boss.CurrentWarningAction);
        Assert.Equal(6, EnemyAttackTelegraph.ActiveCount); // three lanes and their aims
        Assert.Equal(0, EnemyAttackTelegraph.CopyActiveBossRuneLanes(lanes)); // only the last phase marks them
    }

    /// <summary>
    /// The last phase goes through Sweep, Fissure, Cage and Summon, so Sweep is due at step 4 and
    /// Fissure at step 5. After Sweep and Cage the due Sweep gives way to Summon; after Cage and
    /// Fissure it may come. A Fissure right after a Fissure becomes Pulse, and during a recovery
    /// the answer is Summon.
    /// </summary>
    [Theory]
    [InlineData(4, Cage, Sweep, false, Summon)]
    [InlineData(4, Fissure, Cage, false, Sweep)]
    [InlineData(5, Fissure, Summon, false, Pulse)]
    [InlineData(5, Sweep, Summon, true, Summon)]
    public void LastPhaseRepeatsNoLargePattern(
        int step, NetworkEnemyAction last, NetworkEnemyAction previous, bool isRecovering, NetworkEnemyAction expected)
    {
        Assert.Equal(expected, BossOrders.SelectFairPhaseThreeAction(ref step, last, previous, isRecovering));
    }
}
