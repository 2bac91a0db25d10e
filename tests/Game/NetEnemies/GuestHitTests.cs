/*
 * Fights online battles between a host and its guests, and checks that the host credits, spreads
 * or refuses what the guests' attacks claim. A test sets up its own OnlineFight, places heroes and
 * adds enemies, then acts through a member's input or through the member's copy of an enemy. The
 * fight mostly has to run on before anything is asserted, because a guest's request takes time to
 * reach the host and the result takes time to come back. Damage is read on the host, from the
 * hero's twin or the enemy itself, while Seen gives the copy that one member sees.
 */
using static Pellwicks.Tovrin.Tests.NetEnemies.OnlineFight;

namespace Pellwicks.Tovrin.Tests.NetEnemies;

public sealed class GuestHitTests
{
    /// <summary>
    /// One row of totals has to hold in three cases: for the host itself, for a guest on a perfect
    /// line, and for a guest with a 0.15 s round trip and 5 % loss.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 298.5f, 43.5f, 112.5f)]
    [InlineData(HeroRoleId.Zidu, 358.7f, 45.6f, 134.5f)]
    [InlineData(HeroRoleId.Nox, 200f, 55f, 85f)]
    public void GuestDealsWhatTheHostWould(HeroRoleId role, float eightBlows, float skillAfterAPause, float threeBlowsAfterADodge)
    {
        (int Player, float RoundTripSeconds, float Loss)[] lines = [(0, 0f, 0f), (1, 0f, 0f), (1, 0.15f, 0.05f)];
        // A new fight per case keeps the damage, chain and cooldowns of one case out of the next.
        foreach (var line in lines)
        {
            using var fight = new OnlineFight(players: 2, line.RoundTripSeconds, line.Loss);
            var (fighter, place) = (fight.Party[line.Player], new Vector3(6.5f, 1f, 0f));
            // The twin is the host's side of the hero. Its ContributionDamage is what the host has
            // credited, so that is what gets measured, and not what the guest believes it has
            // dealt.
            var twin = fight.Host.TwinOf(fighter)!;
            fight.Host.Do(_ => twin.ServerApproveRole(role));
            fight.Place(place, place);
            // The health must outlast all the attacks: Zidu's totals add up to 538.8, more than
            // the 480 of the champion in BlowsCountOnceAndEverybodyElseSeesThem.
            fight.Add(EnemyArchetype.TrialChampion, new(9f, 1f, 0f), healthFactor: 50f); // at the wall, so that no push moves it

            // The order matters: the 2 s at the end of Dealt are the pause before the skill, and
            // they part the dodge from the skill in the same way.
            var blows = Dealt(() => Strike(8));
            var skill = Dealt(() => fighter.Input.Tap(Key.E));
            place.Z = -2f; // the dash leads past the enemy
            fight.Place(place, place);
            var afterDodge = Dealt(() =>
            {
                fighter.Input.Tap(Key.LeftShift);
                // A guest's dash reaches the host late, so the 1 damage waits until the twin is
                // dashing there too. Given sooner, it would meet a hero who is not dodging yet.
                fight.Until(() => twin.LastAction == NetworkCombatAction.Dash);
                fight.Host.Do(_ => twin.ApplyServerDamage(1f, Vector3.Zero));
                Strike(3);
            });
            // The line stands on both sides so that a failure shows which of the three cases it
            // came from.
            Assert.Equal((line, eightBlows, skillAfterAPause, threeBlowsAfterADodge), (line, blows, skill, afterDodge));

            // Takes the difference of the credited damage around the attack. The 2 s also let late
            // hits arrive, and rounding to one decimal lets the sums be compared exactly with the
            // numbers in the rows.
            float Dealt(Action attack)
            {
                var before = twin.ContributionDamage;
                attack();
                fight.Run(seconds: 2f); // also ends the chain
                return MathF.Round(twin.ContributionDamage - before, 1);
            }

            // Taps once per frame but counts the attacks really used, so taps that come too soon
            // are simply repeated. With AttacksUsed at 8, Strike(3) goes on until it reads 11. The
            // hero must be able to attack, as the loop sets no time limit.
            void Strike(int count)
            {
                for (var last = fighter.Hero.AttacksUsed + count; fighter.Hero.AttacksUsed < last; fight.Run(1f / 60f))
                    fighter.Input.Tap(Key.Space);
            }
        }
    }

    /// <summary>
    /// There are no expected figures here: host and guest play the same script, and their lists
    /// must match entry by entry. Two distances, three dash choices and two attacks give 12
    /// entries. Each must have done damage, so two equal lists of misses do not pass.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 4f)]
    [InlineData(HeroRoleId.Zidu, 4.3f)]
    [InlineData(HeroRoleId.Nox, 7f)]
    [InlineData(HeroRoleId.Nox, 12f)]
    public void TheSameHitsLandWhereverTheHeroDashes(HeroRoleId role, float far)
    {
        var (asHost, asGuest) = (Play(player: 0), Play(player: 1));
        Assert.Equal(asHost, asGuest);
        Assert.All(asHost, static played => Assert.True(played.Damage > 0f));

        List<(float Distance, Key? DashWay, Key Attack, float Damage)> Play(int player)
        {
            using var fight = new OnlineFight(players: 2);
            var fighter = fight.Party[player];
            var twin = fight.Host.TwinOf(fighter)!;
            fight.Host.Do(_ => twin.ServerApproveRole(role));
            fight.Place(Vectors.Up, Vectors.Up);
            fight.Add(EnemyArchetype.TrialChampion, new(0f, 1f, 9f), healthFactor: 50f);

            List<(float, Key?, Key, float)> played = [];
            foreach (var distance in new[] { 2.5f, far })
                foreach (Key? way in new Key?[] { null, Key.S, Key.W })
                    foreach (var attack in new[] { Key.Space, Key.E })
                    {
                        Steer(Key.W, seconds: 0.6f); // looks at the enemy
                        // Steering has moved the hero, so the place is set afterwards: for a
                        // distance of 2.5 it is z = 6.5. The 0.3 s give the new place time to
                        // reach the host before the attack.
                        fighter.Hero.Position = new(0f, 1f, 9f - distance);
                        fight.Run(seconds: 0.3f);
                        var before = twin.ContributionDamage;
                        fighter.Input.Tap(attack);
                        fight.Run(seconds: attack == Key.E ? 0.55f : 0.25f); // until a dash can cut its end short
                        // Without a way there is neither a dash nor a second blow. Otherwise the
                        // entry's damage can hold both the first attack and the blow after the
                        // dash.
                        if (way is { } key)
                        {
                            fighter.Input.Tap(Key.LeftShift);
                            Steer(key, seconds: 0.3f);
                            fighter.Input.Tap(Key.Space);
                        }

                        // Whatever is still flying or under way must land here, or its damage
                        // would be booked to the next entry.
                        fight.Run(seconds: 4f);
                        played.Add((distance, way, attack, MathF.Round(twin.ContributionDamage - before, 1)));
                    }

            return played;

            void Steer(Key key, float seconds)
            {
                fighter.Input.Press(key);
                fight.Run(seconds);
                fighter.Input.Release(key);
            }
        }
    }

    [Fact]
    public void BlowsCountOnceAndEverybodyElseSeesThem()
    {
        using var fight = new OnlineFight();
        var enemy = fight.Add(EnemyArchetype.TrialChampion, new(-4f, 1f, 1.6f));
        const int Blows = 4;
        for (var i = 0; i < Blows; i++)
        {
            fight.Zidu.Do(static zidu => zidu.App.Scene.First<MobileCombatInput>()!.Attack());
            fight.Run(seconds: 1.2f);
        }

        // Four blows of 45, the number the players see, leave 1 - 180 / 480 = 0.625 of the health.
        // One blow counted twice would leave 0.531, far outside the tolerance.
        var blow = new HeroStats(HeroRoleId.Zidu, 0).HitDamage(NetworkDamageKind.Basic);
        var color = NumberSeenBy(fight.Host).Color;
        foreach (var member in fight.Party.Members)
        {
            Assert.Equal(1f - Blows * blow / 480f, Seen(member, enemy).Agent.HealthFraction, 0.001f);
            // Zidu struck the blows, so its copy must not count them as remote ones. The host and
            // the other guest count all four.
            Assert.Equal(member == fight.Zidu ? 0 : Blows, Seen(member, enemy).Counters.RemoteBasicAttackHitPresentations);
            Assert.Equal(("45", color), NumberSeenBy(member));
        }

        fight.Strike(enemy, 1000f);
        fight.Until(() => fight.Guests.All(guest => Seen(guest, enemy).Agent.IsDying), atMost: 0.7f);
        // The dying enemy has already left the lists, though its network object may last up to 3 s
        // more. Its id is read now because the object is expected to be gone afterwards.
        Assert.All(fight.Party.Members, static member => Assert.Empty(member.Game.Enemies));
        var id = enemy.NetworkObjectId;
        fight.Until(() => fight.Party.Members.All(member => member.Session.Manager.FindObject(id) == null), atMost: 3f);

        fight.Host.Do(static host => host.Session.SpawnNetworkEnemy(Vectors.Up, EnemyArchetype.TrialChampion, 0f, EliteModifier.None, 1f)!
            .TakeDamage(20f, NetworkDamageKind.Basic, 0, Vector3.Zero)); // arrives together with the enemy
        fight.Run(seconds: 0.4f);
        Assert.All(fight.Party.Members, static member => Assert.Equal("20", NumberSeenBy(member).Text));

        // Inactive numbers are found too, so one that has run out can still be read. The colour is
        // made opaque because the members' numbers may differ in alpha. Without a number, the
        // default result fails the comparison instead of throwing.
        static (string Text, Color Color) NumberSeenBy(OnlineParty.Member member)
            => member.App.Scene.First<DamageNumber>(includeInactive: true)?.Get<WorldText>() is { } text ? (text.Text, text.Color.WithAlpha(1f)) : default;
    }

    [Fact]
    public void SkillRunesOfAGuestDoNotAimAtTheDying()
    {
        using var fight = new OnlineFight(loss: 0f);
        var dying = fight.Add(EnemyArchetype.Chaser, new(4f, 1f, -2.5f));
        var living = fight.Add(EnemyArchetype.TrialChampion, new(4f, 1f, 5f));
        fight.Host.Do(_ => fight.Host.TwinOf(fight.Nox)!.ServerApproveBlessing(BlessingId.VoidScript, 1)); // these runes fly straight
        fight.Strike(dying, 1000f);
        // Nox's own copy has to show the death first, because the guest aims by what it sees. The
        // mark on the living enemy, read on the host, then proves that a rune landed there.
        fight.Until(() => Seen(fight.Nox, dying).Agent.IsDying);

        fight.Nox.Do(static nox => nox.Game.Player.QueueVirtualSkill());
        fight.Until(() => living.Agent.IsRiftMarked, atMost: 2f);
    }

    [Fact]
    public void FalseClaimsAreRefusedWithTheirCodes()
    {
        using var fight = new OnlineFight(loss: 0f);
        var enemy = fight.Add(EnemyArchetype.TrialChampion, new(-4f, 1f, 1.6f));
        var (near, far, nowhere) = (fight.Zidu.Game.Player.Position, fight.Nox.Game.Player.Position, new Vector3(float.NaN));
        // The time stays at 0, which Claim turns into the copy's present server time: -0.6 then
        // means 0.6 s ago, and 0.3 lies in the future. Sequence 40 leaves room below it for a
        // stale number such as 23.
        var honest = new DamageRequest { RequestedDamage = 10f, Sequence = 40, AttackOrigin = near, EffectOrigin = near };
        var copy = Seen(fight.Zidu, enemy);

        Claim(honest);
        Assert.Equal((1, 0), (enemy.Counters.AcceptedRewoundHits, enemy.Counters.RejectedCombatRequests));
        // The new number is no duplicate, but the blow comes about 0.15 s after the accepted one,
        // which is too soon.
        Refuses("SERVER_COOLDOWN_ACTIVE", () => Claim(honest with { Sequence = 41 }));
        // Taken after the accepted claim, so that the comparison further down shows the effect of
        // the refused ones alone.
        var (health, place) = (enemy.Agent.HealthFraction, enemy.Position);

        (string Code, DamageRequest Request)[] claims =
        [
            ("DUPLICATE_DAMAGE_EVENT", honest),
            ("STALE_COMBAT_SEQUENCE", honest with { Sequence = 23 }),
            ("INVALID_COMBAT_SEQUENCE", honest with { Sequence = -1 }),
            ("INVALID_DAMAGE_KIND", honest with { RequestedKind = 5 }),
            ("INVALID_DAMAGE_OR_STATE", honest with { RequestedDamage = float.NaN }),
            ("INVALID_ORIGIN_OR_TIME", honest with { AttackOrigin = nowhere }),
            ("INVALID_ORIGIN_OR_TIME", honest with { ClaimedServerTime = double.NaN }),
            ("TIMESTAMP_OUT_OF_WINDOW", honest with { ClaimedServerTime = -0.6 }),
            ("TIMESTAMP_OUT_OF_WINDOW", honest with { ClaimedServerTime = 0.3 }),
            ("ORIGIN_MISMATCH_8.0_", honest with { AttackOrigin = far }),
            ("INVALID_PROJECTILE_ROLE", honest with { RequestedKind = (byte)NetworkDamageKind.BasicProjectile }),
            ("INVALID_EFFECT_ORIGIN", honest with { EffectOrigin = nowhere }),
            ("INVALID_SECONDARY_ORIGIN", honest with { RequestedKind = (byte)NetworkDamageKind.Secondary, EffectOrigin = near - Vectors.Forward }),
            ("INVALID_HIT_INDEX", honest with { HitIndex = 1 }),
            ("CLAIMED_DAMAGE_OUT_OF_BOUNDS", honest with { RequestedDamage = 500f }),
        ];
        // Most of the fifteen claims repeat the used number 40 and must still get their own code,
        // so the host has to report the other faults ahead of the duplicate.
        foreach (var (code, request) in claims)
            Refuses(code, () => Claim(request));

        var distant = fight.Add(EnemyArchetype.Chaser, new(-4f, 1f, 8f));
        Send(() => Seen(fight.Zidu, distant).RouteDamage(10f, NetworkDamageKind.Basic, 0, near));
        // This refusal is counted at the distant enemy, so Refuses, which reads the counters of
        // the first one, does not fit here.
        Assert.StartsWith("TARGET_OUT_OF_RANGE_8.0_", distant.Counters.LastCombatRejection);
        fight.Nox.Input.Tap(Key.Space);
        fight.Run(seconds: 0.1f);
        fight.Nox.Do(_ => Seen(fight.Nox, distant).RouteDamage(1f, NetworkDamageKind.BasicProjectile, 0, near)); // before the rune can be there
        fight.Run(seconds: 0.15f);
        Assert.StartsWith("TARGET_OUT_OF_RANGE_11.3_", distant.Counters.LastCombatRejection);
        // Send speaks for Zidu, so a request by Nox is written out with the same wait.
        Refuses("INVALID_SECONDARY_ROLE", () =>
        {
            fight.Nox.Do(_ => Seen(fight.Nox, enemy).RouteDamage(1f, NetworkDamageKind.Secondary, 0, near));
            fight.Run(seconds: 0.15f);
        });
        Refuses("INVALID_DAMAGE_OR_STATE", () => Send(() => copy.RouteKnockback(near, float.NaN)));
        Refuses("INVALID_RIFT_CONSUMER_ROLE", () => Send(() => copy.RouteConsumeRiftMark(1f)));
        // Has to come before the next step: of the two knockbacks there just one is refused, and
        // the other may move the enemy.
        Assert.Equal((health, place), (enemy.Agent.HealthFraction, enemy.Position));
        Refuses("RATE_LIMITED", () => Send(() =>
        {
            copy.RouteKnockback(near, 3f);
            copy.RouteKnockback(near, 3f);
        }));
        // This enemy has refused 20 requests by now, yet 3 lines are expected in the host's log.
        // Claims added above, or other waits between them, may change that number.
        Assert.Equal(3, fight.Host.App.Lines.Count(line => line.Message.StartsWith($"[CombatValidation] enemy={enemy.NetworkObjectId} ")));

        // The request's time counts from now.
        void Claim(DamageRequest request)
            => Send(() => copy.Request(request with { ClaimedServerTime = copy.ServerTime + request.ClaimedServerTime }));

        // The 0.15 s give the request time to reach the host and be judged, as callers read the
        // counters straight afterwards.
        void Send(Action request)
        {
            fight.Zidu.Do(_ => request());
            fight.Run(seconds: 0.15f);
        }

        // Demands exactly one more refusal, so an action refused twice or not at all fails. The
        // code is compared by its beginning because details may follow it.
        void Refuses(string code, Action request)
        {
            var before = enemy.Counters.RejectedCombatRequests;
            request();
            Assert.StartsWith(code, enemy.Counters.LastCombatRejection);
            Assert.Equal(before + 1, enemy.Counters.RejectedCombatRequests);
        }
    }

    [Fact]
    public void NothingCountsAfterTheEndOfTheRun()
    {
        using var fight = new OnlineFight(loss: 0f) { KeepsHeroesStanding = false };
        var (first, second) = (AddWeak(-4f), AddWeak(0f));
        var near = fight.Zidu.Game.Player.Position;
        var copy = Seen(fight.Zidu, first);
        // The fight does not run between this claim and the defeat, so the blow is still under way
        // when the run ends. Without loss it does arrive, and it would fell an enemy with a
        // hundredth of the health.
        fight.Zidu.Do(_ => copy.Request(new DamageRequest
        {
            RequestedDamage = 10f, Sequence = 40, AttackOrigin = near, EffectOrigin = near, ClaimedServerTime = copy.ServerTime,
        }));
        fight.Host.Do(static host => host.Game.PlayerDefeated());
        // Taken after the defeat, which may itself change these values. The deadly strike and the
        // damage around the host that follow must leave both as they are.
        var end = (fight.Host.Game.Progress, fight.Host.Game.Player.Health);
        fight.Strike(second, 1000f);
        fight.Host.Do(static host => host.Game.DamagePartyInRadius(host.Game.Player.Position, radius: 1f, damage: 10f));
        fight.Run(seconds: 3f);

        Assert.Equal(end, (fight.Host.Game.Progress, fight.Host.Game.Player.Health));
        Assert.All(fight.Party.Members, static member => Assert.Equal((true, 0), (member.Game.IsRunOver, member.Game.MetaReward.RunShards)));

        NetworkEnemyAgent AddWeak(float x) => fight.Add(EnemyArchetype.Chaser, new(x, 1f, 1.6f), healthFactor: 0.01f);
    }

    [Fact]
    public void ThreeSkillsBurstAndEachPlayerIsCredited()
    {
        using var fight = new OnlineFight(loss: 0f); // a knockback is not sent again
        fight.Place(new(0f, 1f, -1f), new(-2f, 1f, 1f), new(0f, 1f, -4f));
        var enemy = fight.Add(EnemyArchetype.TrialChampion, new(0f, 1f, 1.5f));

        // The order is part of the test: Nox leaves the mark, Zidu adds a second role, and the
        // host as Ridu spends the mark and completes the burst.
        UseSkill(fight.Nox);
        // The skill was used 1.1 s ago and the mark reaches the members at different times, hence
        // a range and not one value.
        Assert.All(fight.Party.Members, member => Assert.InRange(Seen(member, enemy).Agent.RiftMarkRemaining, 3.9f, 4.9f));
        Assert.True(Seen(fight.Zidu, enemy).Agent.HasRiftMarkVisual);
        UseSkill(fight.Zidu);
        Assert.All(fight.Party.Members, static member => Assert.Equal(0b110, member.Ask(static _ => EnemyAnnouncements.RoleSynergyChargeMask)));
        Assert.Equal(0, fight.Host.Game.SynergyBursts);

        UseSkill(fight.Host);
        foreach (var member in fight.Party.Members)
        {
            Assert.True(member.Ask(static _ => EnemyAnnouncements.RoleSynergyAnnouncementRemaining) > 0f);
            Assert.False(Seen(member, enemy).Agent.HasRiftMarkVisual); // Ridu has spent it
        }

        Assert.All(fight.Guests, static guest => Assert.Equal(1, CountersOf(guest).RemoteRoleSynergyBursts));
        // This knockback names no player. After it, the twin of each member must stand at exactly
        // 1.
        fight.Host.Do(_ => enemy.Agent.ApplyKnockback(Vectors.Up, 1f));
        Assert.All(fight.Party.Members, member => Assert.Equal(1, fight.Host.TwinOf(member)!.ContributionControl));

        void UseSkill(OnlineParty.Member member)
        {
            member.Do(static own => own.App.Scene.First<MobileCombatInput>()!.Skill());
            fight.Run(seconds: 1.1f);
        }
    }

    [Fact]
    public void EnemyThatFallsToTheBurstIsCountedOnce()
    {
        using var fight = new OnlineFight();
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 1f, 1.5f));
        fight.Strike(enemy, 50f);
        // Two roles are registered directly on the host, and the strike of kind Skill brings the
        // third. Strike and burst then hit the weakened enemy together, and its fall must still
        // count once.
        fight.Host.Do(_ => enemy.Synergy.RegisterServerRoleSkill(HeroRoleId.Zidu));
        fight.Host.Do(_ => enemy.Synergy.RegisterServerRoleSkill(HeroRoleId.Nox));
        fight.Strike(enemy, 1f, kind: NetworkDamageKind.Skill);
        Assert.Equal((1, 1), (fight.Host.Game.SynergyBursts, fight.Host.Game.DefeatedEnemies));
    }
}
