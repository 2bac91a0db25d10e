/*
 * Plays heroes in a party and checks that a guest's own hero, the host's twin of it and the twins
 * on the other members agree about movement, hits, dashes, skills, revival, blessings and
 * rematches. Most tests build a PartyFight, set the scene with Place, Hurt or Down, press keys on
 * a guest, and step frames until the host's twin shows the result. The host's twin is what
 * decides, so the tests grant roles and blessings there, through Host.Do. Before members are
 * compared, PartyFight.Settle gives the news time to arrive.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.NetParty;

public sealed class NetworkHeroTests
{
    [Fact]
    public void GuestMovesAtOnceAndTheOthersSeeItWalkEvenly()
    {
        using var fight = new PartyFight(loses: false);
        var guest = fight.Zidu;
        fight.Place(guest, -7f, 0f);
        guest.Input.Press(Key.D);
        fight.Frame();
        // Only one frame has run, so the guest must move its hero on its own input and not wait
        // for the host.
        Assert.True(guest.Hero.Position.X > -7f);

        fight.Run(1f);
        for (var frame = 0; frame < 60; frame++)
        {
            var start = guest.Hero.Position.X;
            var before = fight.Members.Select(peer => peer.TwinOf(guest)!.Position.X).ToArray();
            fight.Frame();
            var step = guest.Hero.Position.X - start;
            // Each twin's step may differ from the guest's own step in the same frame by a tenth.
            // A twin that jumped with each message and stood still in between would fail.
            Assert.All(fight.Members, (peer, i) => Assert.Equal(step, peer.TwinOf(guest)!.Position.X - before[i], 0.1f * step));
        }
    }

    [Fact]
    public void OneGuestSeesAnotherRunAndStrikeOnFeetThatDoNotSlide()
    {
        using var fight = new PartyFight();
        fight.Place(fight.Zidu, -8f, 0f);
        fight.Zidu.Input.Press(Key.D);
        fight.Run(0.8f);
        var seen = fight.Nox.TwinOf(fight.Zidu)!.PresentationVisual;
        var (foot, animator) = (seen.ModelProfile!.RightFootSocket!, seen.ModelProfile.Animator!);
        var (states, slides) = (new List<string>(), new List<float>());
        for (var frame = 0; frame < 130; frame++)
        {
            // Strikes while D is still held, so the animation has to return to Move by itself
            // before the last frame.
            if (frame == 40)
                fight.Zidu.Input.Tap(Key.Space);
            var before = foot.Position;
            fight.Frame();
            states.Add(animator.StateOf());
            // The foot counts as planted when even the higher of its two heights is within 0.012 m
            // of the ground. Only then is its movement a slide, and 60 turns metres per frame into
            // metres per second: 0.01 m gives the 0.6 allowed on average.
            if (MathF.Max(before.Y, foot.Position.Y) - seen.GroundVfxPosition.Y < 0.012f)
                slides.Add(Vectors.FlatDistance(before, foot.Position) * 60f);
        }

        Assert.Equal(("Move", "Move"), (states[0], states[^1]));
        Assert.Contains("Attack1", states);
        Assert.True(slides.Count > 12 && slides.Average() < 0.6f, $"{slides.DefaultIfEmpty().Average()} m/s in {slides.Count} frames");
    }

    [Fact]
    public void HostTakesNoPlaceOrBuildThatAHeroCannotHave()
    {
        using var fight = new PartyFight(loses: false);
        var (guest, twin) = (fight.Nox, fight.Host.TwinOf(fight.Nox)!);
        fight.Place(guest, 0f, 0f);
        guest.Do(_ =>
        {
            // Puts the hero outside the arena and too high, and gives it a blessing that the host
            // never approved.
            guest.Hero.Position = new(20f, 5f, 0f);
            guest.Hero.ApplyBlessing(BlessingCatalog.Get(BlessingId.RiftEdge));
        });
        fight.Until(() => twin.Position.X > 0f);
        fight.Run(0.1f);
        Assert.InRange(twin.Position.X, 0f, 3f); // two messages of 1.5 m
        fight.Run(1f);
        // The twin ends at the arena's edge and at height 1, however far out and up the guest
        // claims to be.
        Assert.Equal(0f, Vector3.Distance(new(TovrinGame.ArenaRadius, 1f, 0f), twin.Position), 0.01f);
        Assert.Equal(0u, twin.BuildCode);
    }

    [Fact]
    public void ClaimsOfHitsAreJudgedByTheHostsOwnCount()
    {
        using var fight = new PartyFight();
        // The rows run in order against one twin, so each depends on those before it. Attack 2
        // came at 100.4, so 3 is too early at 100.6 and passes at 100.8. Once 30 is the newest, 14
        // is still accepted and 13 is stale, so the memory reaches 16 back.
        var ridu = fight.Host.TwinOf(fight.Ridu)!;
        (int Sequence, double Time, string Refusal, int ComboStep)[] claims =
        [
            (1, 100.0, "", 1),
            (2, 100.4, "", 2),
            (1, 100.5, "", 1), // another hit of the first attack
            (3, 100.6, "SERVER_COOLDOWN_ACTIVE", 2),
            (3, 99.9, "SERVER_COOLDOWN_ACTIVE", 2), // nor can it be squeezed in before
            (3, 100.8, "", 3),
            (4, 101.2, "", 3), // the chain stays at its strongest
            (5, 101.6, "", 3),
            (30, 103.0, "", 1), // the chain has run out
            (13, 104.0, "STALE_COMBAT_SEQUENCE", 1),
            (14, 104.0, "", 2),
            (5, 105.0, "STALE_COMBAT_SEQUENCE", 3), // an attack that was authorised does not hit for ever
            (-1, 105.0, "INVALID_COMBAT_SEQUENCE", 2),
        ];
        fight.Host.Do(_ => Assert.All(claims, claim =>
        {
            // The combo step is compared for refused claims too, and a refusal must not advance
            // the chain: 3 is refused twice at step 2 and then accepted as step 3.
            Assert.Equal(claim.Refusal == "",
                ridu.TryAuthorizeCombatEvent(NetworkDamageKind.Basic, claim.Sequence, claim.Time, out var step, out var refusal));
            Assert.Equal((claim.Refusal, claim.ComboStep), (refusal, step));
        }));
    }

    [Fact]
    public void ZidusSkillGuardsHimAndShieldsThoseNearby()
    {
        using var fight = new PartyFight(loses: false);
        fight.Place(fight.Zidu, 3f, 0f);
        fight.Place(fight.Nox, -6f, 0f);
        fight.Zidu.Input.Tap(Key.E);
        for (var frame = 0; frame < 45; frame++)
        {
            fight.Frame();
            Assert.True(fight.Zidu.Hero.IsGuarding); // from the press on, and without a gap
        }

        Assert.True(fight.Nox.TwinOf(fight.Zidu)!.PresentationVisual.GuardRemaining > 0f);
        fight.Host.Do(_ => fight.Host.Game.DamagePartyInRadius(Vector3.Zero, 9f, 120f)); // counts as 80
        fight.Run(PartyFight.Settle);
        // Zidu's guard leaves him 35 % of 80, which is 28, and his shield leaves Ridu 65 %, which
        // is 52. Nox stands 9 m from Zidu, out of the shield's reach, and takes all 80.
        Assert.All(new[] { (fight.Ridu, 80f * 0.65f), (fight.Zidu, 80f * 0.35f), (fight.Nox, 80f) }, hurt =>
        {
            var (hero, damage) = (hurt.Item1.Hero, hurt.Item2);
            Assert.Equal(damage, hero.MaxHealth - hero.Health, 0.01f);
            Assert.Equal(damage, hero.DamageTaken, 0.01f);
        });
        // Credits Zidu with what was kept off: 52 from himself and 28 from Ridu.
        Assert.Equal(80f * 0.35f + 80f * 0.65f, fight.Nox.TwinOf(fight.Zidu)!.ContributionDefense, 0.01f);
    }

    [Fact]
    public void DashDodgesOnTheHostAndIsRewardedOnce()
    {
        using var fight = new PartyFight(loses: false);
        var (guest, twin) = (fight.Nox, fight.Host.TwinOf(fight.Nox)!);
        fight.Hurt(guest, 40f);
        guest.Input.Tap(Key.LeftShift);
        fight.Until(() => twin.LastAction == NetworkCombatAction.Dash);
        // No frame runs between the two blows, so both meet the same dash. Both are dodged, but
        // only one may be rewarded.
        for (var i = 0; i < 2; i++)
            fight.Host.Do(_ => twin.ApplyServerDamage(10f, Vector3.Zero, NetworkEnemyAction.BossRetaliation));
        fight.Run(PartyFight.Settle);

        // Nox had 82 - 40 = 42 left, and one reward heals 3 % of 82, about 2.46. A second reward
        // would show as 4.92.
        Assert.Equal(42f + 0.03f * 82f, guest.Hero.Health, 0.01f);
        Assert.Equal((3, 1), (guest.Hero.LastSurvivalSequence, guest.Hero.PerfectDodges)); // both of one tick have arrived
        Assert.Equal(1, guest.Hero.TrinityRetaliationDodges);
        // The first blow takes the bonus of 1.4 with it, and the next one is back at 1.
        Assert.Equal([1.4f, 1f], new[] { Spend(), Spend() });
        fight.Hurt(guest, 10f);
        Assert.Equal(NetworkSurvivalOutcome.Hit, twin.LastSurvivalOutcome);

        float Spend() => twin.ConsumePerfectDodgeDamageMultiplier(NetworkDamageKind.BasicProjectile);
    }

    [Fact]
    public void HardlyADashOrSkillIsLostOnABadLine()
    {
        using var fight = new PartyFight();
        var (guests, arrived) = (new[] { fight.Zidu, fight.Nox }, 0);
        foreach (var guest in guests)
        {
            fight.Host.TwinOf(guest)!.State.Dash.Changed += (_, _) => arrived++;
            fight.Host.TwinOf(guest)!.State.Skill.Changed += (_, _) => arrived++;
        }

        fight.Party.Line.Loss = 0.1f; // so bad that one minute tells enough
        // The frame is stepped in the loop's last clause, after the taps. Dash and skill alternate
        // far faster than their cooldowns allow, so most taps do nothing and only what the heroes
        // really began is compared.
        for (var frame = 0; frame < 60 * 60; frame++, fight.Frame())
            foreach (var guest in guests)
                guest.Input.Tap(frame % 2 == 0 ? Key.LeftShift : Key.E);
        fight.Run(PartyFight.Settle);
        // Counts what the guests' own games carried out. The host may miss one action of the whole
        // minute, although a tenth of the messages is lost.
        var begun = guests.Sum(static guest => guest.Hero.DashesUsed + guest.Hero.SkillsUsed);
        Assert.InRange(arrived, begun - 1, begun); // more would mean that one counted twice
    }

    [Fact]
    public void RuneOfADodgeCountsAlsoWhenAnEarlierOneTookItsBonus()
    {
        using var fight = new PartyFight(loses: false);
        var (guest, twin) = (fight.Nox, fight.Host.TwinOf(fight.Nox)!);
        fight.Place(guest, 0f, -3f);
        fight.AddEnemy(0f, 4f);
        guest.Input.Tap(Key.Space);
        // The rune has to be in the air before the dash starts, so that it lands only after the
        // dodge has earned its bonus.
        fight.Until(() => RunesOf(guest) == 1);
        guest.Input.Tap(Key.LeftShift);
        fight.Until(() => twin.LastAction == NetworkCombatAction.Dash);
        fight.Hurt(guest, 10f);
        fight.Run(1f);
        // The rune that was already flying takes the bonus: 1.4 × 25 = 35.
        Assert.Equal(1.4f * 25f, twin.ContributionDamage, 0.01f);

        guest.Input.Tap(Key.Space); // the guest's game takes this one for the stronger
        fight.Run(1.5f);
        // The host has no bonus left, so this rune adds a plain 25, which makes 60. It must not be
        // refused just because the guest reckoned with more.
        Assert.Equal(1.4f * 25f + 25f, twin.ContributionDamage, 0.01f);
    }

    [Fact]
    public void LateJoinerSeesWhatTheOthersStillDoAndNothingThatIsOver()
    {
        using var party = new OnlineParty(players: 2, roundTripSeconds: 0.15f).Begin();
        var (host, caster, late) = (party[0], party[1], party.Add());
        host.Do(own => own.Game.Enemies.ToList().ForEach(enemy => enemy.Owner.Destroy()));
        host.Do(_ => host.TwinOf(caster)!.ServerApproveRole(HeroRoleId.Nox));
        party.Run(PartyFight.Settle);
        foreach (var key in (Key[])[Key.Space, Key.LeftShift])
        {
            // Each action gets a full second, so both are over before the newcomer joins, while
            // the host's fall and the rune are not.
            caster.Input.Tap(key);
            party.Run(1f);
        }

        party.Down(host);
        caster.Input.Tap(Key.E);
        party.Until(() => RunesOf(host) == 1);
        party.Join(late);

        var (fallen, nox) = (late.TwinOf(host)!.PresentationVisual, late.TwinOf(caster)!.PresentationVisual);
        // Being down is a lasting state, so the newcomer sees the fall once, without the hit that
        // caused it.
        Assert.Equal((true, 1, 0), (fallen.IsDowned, fallen.DownedTransitionsPlayed, fallen.SurvivalHitReactionPresentations));
        // The finished attack and dash are skipped and counted as late, and neither is played.
        Assert.Equal((1, 1, false), (nox.NetworkAttackLateSkips, nox.NetworkDashLateSkips, nox.DashPresentationActive));
        Assert.Equal(0f, Vector3.Distance(Assert.Single(RunesIn(host)).Position, Assert.Single(RunesIn(late)).Position), 1.3f); // 0.1 s
    }

    [Fact]
    public void WhoeverCameOnlyForTheResultCannotActUntilTheRematch()
    {
        using var fight = new PartyFight(loses: false);
        var (host, guest) = (fight.Host, fight.Nox);
        // Leaves before the party falls and returns after the run is over, so the guest is there
        // only for the result.
        fight.Party.Leave(guest);
        fight.Party.DownAll();
        fight.Until(() => host.Game.IsRunOver, atMost: 7f);
        var twin = host.TwinOf(fight.Party.Join(guest))!;
        var place = twin.Position;
        // Sends the message directly and past the guest's own game, so only the host can turn the
        // dash down.
        guest.Do(own => own.Session.LocalPlayer!.Remote.SubmitStateRpc.Send(new() { Action = NetworkCombatAction.Dash, Sequence = 1 }));
        fight.Run(PartyFight.Settle);
        Assert.Equal((place, NetworkCombatAction.None, "RESULT_LOBBY_ONLY"), (twin.Position, twin.LastAction, Refusal()));

        foreach (var member in fight.Members)
            member.Do(_ => member.Session.SetLocalRematchReady(true));
        fight.Until(() => host.Game.IsUnderWay);
        Assert.Equal("", Refusal());

        // Asks the host to authorise a first basic hit, and answers the refusal code, or an empty
        // text if it is accepted.
        string Refusal()
            => host.Ask(own => twin.TryAuthorizeCombatEvent(NetworkDamageKind.Basic, 1, twin.ServerTime, out _, out var code) ? "" : code);
    }

    [Fact]
    public void OthersSeeEachRuneOnceAndNoneOfACasterWhoFell()
    {
        using var fight = new PartyFight(loses: false);
        var caster = fight.Host.TwinOf(fight.Nox)!;
        fight.Host.Do(_ => caster.ServerApproveBlessing(BlessingId.VoidScript, 1));
        fight.Run(PartyFight.Settle);
        fight.Nox.Input.Tap(Key.Space);
        fight.Run(0.5f);
        fight.Nox.Input.Tap(Key.E);
        fight.Run(0.8f);
        // The one rune of the attack and the three of the skill are all in the air, on each member
        // alike.
        Assert.All(fight.Members, peer => Assert.Equal(1 + 3, RunesOf(peer)));

        fight.Run(3f);
        fight.Nox.Input.Tap(Key.E);
        // Waits until the host has taken the skill, so that the caster falls after the cast and
        // not before it.
        fight.Until(() => fight.Host.Ask(_ => !caster.IsSkillReady));
        fight.Party.Down(fight.Nox);
        fight.Run(1f);
        Assert.All(fight.Members, peer => Assert.Equal(0, RunesOf(peer)));
    }

    [Fact]
    public void EveryFarRuneCountsAndSoDoesABlowOutOfADash()
    {
        using var fight = new PartyFight(loses: false);
        var (nox, zidu) = (fight.Host.TwinOf(fight.Nox)!, fight.Host.TwinOf(fight.Zidu)!);
        fight.Host.Do(_ => Assert.True(nox.ServerApproveBlessing(BlessingId.ManaVeil, 1) && nox.ServerApproveBlessing(BlessingId.ManaVeil, 2)));
        fight.Place(fight.Nox, 0f, -5f);
        fight.AddEnemy(0f, 5f);
        for (var i = 0; i < 3; i++)
        {
            fight.Nox.Input.Tap(Key.Space);
            // Waits just over the cooldown, so that every tap starts an attack and three runes are
            // fired.
            fight.Run(fight.Nox.Hero.Role.AttackCooldown + 0.02f);
        }

        fight.Run(PartyFight.Settle);
        // All three runes must hit from 10 m away, for 3 × 25 = 75.
        Assert.Equal(3 * 25f, nox.ContributionDamage, 0.01f);
        Assert.All(fight.Members, peer => Assert.Equal(0, RunesOf(peer))); // none flies on behind the enemy

        fight.Party.Line.RoundTripSeconds = 0.3f;
        fight.Host.Do(_ => zidu.ServerApproveRole(HeroRoleId.Ridu));
        fight.Place(fight.Zidu, 0f, -1f);
        fight.Zidu.Input.Tap(Key.LeftShift);
        fight.Zidu.Machine.IsCut = true; // the host hears nothing of the dash
        fight.Run(0.17f);
        // The line comes back just before the blow, so the host hears of the blow while the dash
        // is still news to it. It must credit the blow all the same.
        fight.Zidu.Machine.IsCut = false;
        fight.Zidu.Input.Tap(Key.Space);
        fight.Run(1f);
        Assert.Equal(30f, zidu.ContributionDamage, 0.01f);
    }

    [Fact]
    public void GuestRevivesAGuestAndAHitInterruptsIt()
    {
        using var fight = new PartyFight();
        var (fallen, rescuer) = (fight.Nox, fight.Zidu);
        var twin = fight.Host.TwinOf(fallen)!;
        fight.Place(fallen, 4f, 0f);
        fight.Place(rescuer, 6f, 0f);
        fight.Party.Down(fallen);
        fight.Run(PartyFight.Settle);
        Assert.All(fight.Members, peer => Assert.True(peer.TwinOf(fallen)!.PresentationVisual.IsDowned));

        rescuer.Input.Press(Key.F);
        fight.Until(() => fallen.Hero.DownedReviveProgress > 0.3f);
        Assert.True(fallen.Hero.IsBeingRevived);
        fight.Hurt(rescuer, 1f);
        // Read right after the hit, as the mark that the interrupted revival may neither pass nor
        // fall far below.
        var reached = twin.ReviveProgress;
        Assert.InRange(fight.Until(() => !fallen.Hero.IsBeingRevived), 0f, 0.3f);
        fight.Run(PartyFight.Settle / 2f);
        Assert.InRange(twin.ReviveProgress, reached - 0.05f, reached);
        Assert.Equal("HIT", rescuer.Session.LocalPlayer!.ReviveInterruptionLabel);
        // Only the rescuer's own machine shows that the revival was interrupted.
        Assert.Equal([false, true, false], fight.Members.Select(peer => peer.Ask(_ => peer.TwinOf(rescuer)!.ReviveInterruptionVisible)));

        // F is still held, so the revival goes on from where it stopped. A whole one takes 2.5 s,
        // so with 0.3 reached about 0.7 × 2.5 = 1.75 s are left.
        Assert.InRange(fight.Until(() => !twin.IsDowned), (1f - reached) * 2.5f, (1f - reached) * 2.5f + 0.6f);
        fight.Hurt(fallen, 30f); // still protected
        fight.Run(PartyFight.Settle);
        // Revival gives back 55 % of 82, about 45, and the blow for 30 right after it takes
        // nothing away.
        Assert.Equal(0.55f * 82f, fallen.Hero.Health, 0.01f);
        Assert.All(fight.Members, peer => Assert.False(peer.TwinOf(fallen)!.PresentationVisual.IsDowned));
    }

    [Theory]
    [InlineData(1.2f)]
    [InlineData(1.6f)]
    [InlineData(2f)]
    [InlineData(2.4f)]
    public void RevivalBeginsAsSoonAsAGuestHasWalkedUp(float distance)
    {
        using var fight = new PartyFight(loses: false);
        fight.Place(fight.Zidu, 0f, 0f);
        fight.Place(fight.Nox, 0f, -distance);
        fight.Party.Down(fight.Zidu);
        fight.Run(PartyFight.Settle);
        fight.Nox.Input.Press(Key.F);
        // The clock starts when the guest's own game says that it revives. The host must follow
        // within the same short time from each of the four distances.
        fight.Until(() => fight.Nox.Hero.IsReviving);
        Assert.InRange(fight.Until(() => fight.Host.TwinOf(fight.Zidu)!.ReviveProgress > 0f), 0.1f, 0.25f);
    }

    [Fact]
    public void DashHoldsUpARevivalOnlyOnce()
    {
        using var fight = new PartyFight(loses: false);
        var (fallen, rescuer) = (fight.Host.TwinOf(fight.Zidu)!, fight.Host.TwinOf(fight.Nox)!);
        fight.Place(fight.Zidu, 1f, 0f);
        fight.Place(fight.Nox, 0f, -3.6f); // a dash away
        fight.Party.Down(fight.Zidu);
        fight.Run(PartyFight.Settle);
        fight.Nox.Input.Tap(Key.LeftShift);
        fight.Nox.Input.Press(Key.F);
        // The wait is measured from the moment the host first knows of the dash. Were it renewed
        // by each repeat, it would last beyond 0.5 s.
        fight.Until(() => rescuer.LastAction == NetworkCombatAction.Dash);
        Assert.InRange(fight.Until(() => fallen.ReviveProgress > 0f), 0.4f, 0.5f); // the repeats of the dash add nothing
    }

    [Fact]
    public void TwoRescuersAreNoFasterThanOne()
    {
        using var fight = new PartyFight(loses: false);
        fight.Place(fight.Ridu, 0f, 0f);
        fight.Place(fight.Zidu, 0.9f, 0f);
        fight.Place(fight.Nox, -1f, 0f);
        fight.Party.Down(fight.Ridu);
        fight.Run(PartyFight.Settle);
        fight.Zidu.Input.Press(Key.F);
        fight.Nox.Input.Press(Key.F);
        // One rescuer needs 2.5 s. If two added up, it would be over after 1.25 s.
        Assert.InRange(fight.Until(() => !fight.Ridu.Hero.IsDowned), 2.5f, 2.8f);
    }

    [Theory]
    [InlineData(false, 0f)]
    [InlineData(true, 0.45f)] // a rescuer that falls silent keeps its claim for a moment
    public void SecondRescuerGoesOnWhereTheFirstStopped(bool isCutOff, float wait)
    {
        using var fight = new PartyFight(loses: false);
        var (first, second, fallen) = (fight.Zidu, fight.Nox, fight.Host.TwinOf(fight.Ridu)!);
        fight.Place(first, 0.9f, 0f);
        fight.Place(second, -1f, 0f);
        fight.Party.Down(fight.Ridu);
        fight.Run(PartyFight.Settle);
        first.Input.Press(Key.F);
        fight.Until(() => fallen.ReviveProgress > 0.2f);
        second.Input.Press(Key.F);
        fight.Until(() => fallen.ReviveProgress > 0.5f);
        // The second rescuer has been holding F for a while, yet the claim stays with the one who
        // came first.
        Assert.Equal(first.Session.Manager.LocalClientId, fallen.ReviveOwnerClientId);

        // With the line cut, the release never reaches the host, so the claim can end only by its
        // own timeout. Without the cut it ends with the news of the release.
        first.Machine.IsCut = isCutOff;
        first.Input.Release(Key.F);
        Assert.InRange(fight.Until(() => fallen.ReviveOwnerClientId == second.Session.Manager.LocalClientId), wait, wait + 0.4f);
        // More than half was done, so at most 1.25 s remain. Starting over would take the full 2.5
        // s.
        Assert.InRange(fight.Until(() => !fallen.IsDowned), 1f, 1.4f);
    }

    [Fact]
    public void BleedoutGoesOnAcrossAReconnect()
    {
        using var fight = new PartyFight();
        var (host, guest) = (fight.Host, fight.Nox);
        host.Do(_ => host.TwinOf(guest)!.ServerApproveBlessing(BlessingId.RuneFocus, 1));
        fight.Place(guest, 5f, -3f);
        fight.Party.Down(guest);
        fight.Run(3f);

        guest.Do(_ => guest.Session.LeaveSession());
        fight.Run(4f);
        guest.Do(_ => guest.Session.StartClient());
        var away = 4f + fight.Until(() => guest.Hero.HasDownedTimer);
        // A bleedout lasts 13 s, of which 3 were gone before the guest left, so 10 remained. The
        // time away counts against them like any other.
        Assert.Equal(10f - away, guest.Hero.DownedTimeRemaining, 0.2f);
        Assert.Equal((HeroRoleId.Nox, 1), (guest.Hero.RoleId, guest.Hero.GetBlessingStacks(BlessingId.RuneFocus)));
        Assert.Equal(0f, Vector3.Distance(new(5f, 1f, -3f), guest.Hero.Position), 0.05f);
        fight.Until(() => fight.Zidu.TwinOf(guest) is { PresentationVisual.IsDowned: true }, atMost: 0.5f); // who hears of it a little later
    }

    [Fact]
    public void BleedoutWaitsBetweenRooms()
    {
        using var fight = new PartyFight();
        var (host, guest) = (fight.Host, fight.Nox);
        host.Do(_ => host.Game.Get<EncounterObjectiveController>()!.Enabled = true);
        fight.Until(() => host.Ask(_ => TestRun.StepTowardClear(host.Game)), atMost: 60f);
        fight.Party.Down(guest);
        // Longer than the whole bleedout of 13 s, so a timer that ran between rooms would have
        // ended the hero here.
        fight.Run(20f);
        // Picks a room without healing on entry, so that nothing but the timer acts on the fallen
        // hero.
        host.Do(_ => host.Game.ChooseRoute(Array.FindIndex(host.Game.RouteOptions, room => room.EntryHealing == 0f)));
        host.Do(_ => host.Game.CompleteNetworkBlessingSelection());
        fight.Until(() => host.Game.IsFightOn);
        host.Do(_ => host.Game.Enemies.ForEach(enemy => enemy.Enabled = false));
        // The full 13 s must still be there when the fight begins. The enemies are switched off,
        // so nothing else can end the run.
        Assert.InRange(fight.Until(() => guest.Game.IsRunOver, atMost: 15f), 13f - 0.1f, 13f + PartyFight.Settle);
        Assert.Equal("PELLWICK LOST TO THE RIFT", guest.Game.RunEndReason);
    }

    [Fact]
    public void VitalWeaveHealsOnceAndABoonLeavesTheChoiceMade()
    {
        using var fight = new PartyFight();
        NetworkHeroBuildCodec.TryAddStack(0, BlessingId.Windstep, HeroRoleId.Ridu, out var boon);
        foreach (var member in fight.Members)
        {
            var twin = fight.Host.TwinOf(member)!;
            fight.Hurt(member, 60f);
            fight.Host.Do(_ =>
            {
                Assert.True(twin.ServerApproveBlessing(BlessingId.VitalWeave, 5));
                // The first call adds the one missing stack and answers 1. The second finds it
                // there and answers 0, so repeating it is harmless.
                Assert.Equal([1, 0], new[] { twin.ServerReconcilePartyBoons(boon), twin.ServerReconcilePartyBoons(boon) });
                // The number 5 was used up by VitalWeave, and the boon in between must not free it
                // for another choice.
                Assert.False(twin.ServerApproveBlessing(BlessingId.RiftEdge, 5));
            });
            fight.Run(PartyFight.Settle);
            // VitalWeave heals its 25 once: for Nox 82 - 60 + 25 = 47. The guest must also hold
            // the same build as the host's twin.
            Assert.Equal((member.Hero.Role.MaxHealth - 60f + 25f, twin.BuildCode), (member.Hero.Health, member.Hero.BuildCode));
        }
    }

    [Fact]
    public void VitalWeaveLeavesAFallenPlayerDown()
    {
        using var fight = new PartyFight();
        var twin = fight.Host.TwinOf(fight.Nox)!;
        fight.Hurt(fight.Nox, 80f);
        fight.Hurt(fight.Nox, 80f);
        fight.Host.Do(_ => Assert.True(twin.ServerApproveBlessing(BlessingId.VitalWeave, 5)));
        fight.Run(PartyFight.Settle);

        var hero = fight.Nox.Hero;
        // The maximum grows from 82 to 107, but health stays at 0, since a blessing is no revival.
        Assert.Equal((0f, 0f, hero.Role.MaxHealth + 25f), (twin.Health, hero.Health, hero.MaxHealth));
    }

    [Fact]
    public void FirstBlowOfARematchHurts()
    {
        using var fight = new PartyFight();
        var (host, guest) = (fight.Host, fight.Zidu);
        // Leaves attack 300 in the host's memory. If the rematch kept it, the guest's first
        // low-numbered attack would be stale and refused.
        host.Do(own => own.TwinOf(guest)!.TryAuthorizeCombatEvent(NetworkDamageKind.Basic, 300, 0, out _, out _));
        host.Do(_ => host.TwinOf(guest)!.ServerApproveBlessing(BlessingId.RiftEdge, 1));
        fight.Party.DownAll();
        fight.Until(() => fight.Members.All(member => member.Game.IsRunOver));
        foreach (var member in fight.Members)
            member.Do(_ => member.Session.SetLocalRematchReady(true));
        fight.Until(() => host.Game.IsUnderWay);
        fight.EmptyRoom();
        Assert.All(fight.Members, member => Assert.Equal(
            (member.Hero.MaxHealth, 0u, 0u), (member.Hero.Health, member.Hero.BuildCode, member.Session.LocalPlayer!.BuildCode)));
        Assert.All(fight.Members, member => Assert.All(fight.Members.Select(other => member.TwinOf(other)!.PresentationVisual), static body
            => Assert.Equal((false, 0), (body.IsDowned, body.ReviveRisePresentations)))); // they stand there from the start

        var enemy = fight.AddEnemy(guest.Hero.Position.X + 2f, guest.Hero.Position.Z);
        guest.Input.Tap(Key.Space);
        fight.Until(() => host.Ask(_ => enemy.HealthFraction < 1f), atMost: 1f);
        Assert.Equal(38f * 1.18f, host.TwinOf(guest)!.ContributionDamage, 0.01f);
    }

    [Fact]
    public void NobodyIsDrawnBackToTheLastRunAtTheStartOfARematch()
    {
        using var fight = new PartyFight();
        fight.Place(fight.Zidu, 5f, 5f);
        fight.Party.DownAll();
        fight.Until(() => fight.Members.All(member => member.Game.IsRunOver));
        foreach (var member in fight.Members)
            member.Do(_ => member.Session.SetLocalRematchReady(true));
        fight.Until(() => fight.Members.All(member => member.Game.IsUnderWay));

        var start = fight.Host.TwinOf(fight.Zidu)!.StartPosition;
        for (var frames = 0; frames < 30; frames++)
        {
            fight.Frame();
            // Checked on each member in each frame, so a twin that glided over from its old place
            // at (5, 5) would be caught on the way.
            Assert.All(fight.Members, member => Assert.Equal(0f, Vector3.Distance(start, member.TwinOf(fight.Zidu)!.Position), 0.1f));
        }
    }

    [Fact]
    public void NamesAreCutAtWholeCharactersAndAnOverlongIdIsRefused()
    {
        using var party = new OnlineParty(players: 2);
        var twin = party.Host.TwinOf(party[1])!;
        party.Host.Do(_ =>
        {
            twin.ServerAssignIdentity("friend", new string('달', 30));
            twin.ServerAssignIdentity(new string('x', 62), "Another");
        });
        party.Run(PartyFight.Settle);
        // The name is cut from 30 to 20 characters, which are 60 bytes in UTF-8. The id of 62
        // characters is refused together with its name, so the earlier identity stays.
        Assert.Equal(("friend", new string('달', 20)), (party[1].Session.LocalPlayer!.UserId, party[1].Session.LocalPlayer!.DisplayName));
    }

    [Fact]
    public void RecordsKeepTheirSizesAndAPlaceThatIsNoNumberIsRefused()
    {
        // The sizes stand in the order of the records below, so a field added to one of them shows
        // up in its own place.
        Assert.Equal([49, 37, 25, 29, 32, 30, 21], new[]
        {
            SizeOf<NetworkAttackPresentationState>(), SizeOf<NetworkDashPresentationState>(), SizeOf<NetworkDownedPresentationState>(),
            SizeOf<NetworkSkillPresentationState>(), SizeOf<NetworkSkillReleaseState>(), SizeOf<NetworkSurvivalEvent>(),
            SizeOf<NetworkReviveInterruptionEvent>(),
        });
        Assert.True(IsAccepted(new() { Role = 7 })); // the host clamps that
        Assert.False(IsAccepted(new() { Position = new(float.NaN) }));
        Assert.False(IsAccepted(new() { Forward = new(float.PositiveInfinity) }));

        static int SizeOf<T>() where T : struct => Write(default(T)).Length;

        static ReadOnlySpan<byte> Write<T>(T record) where T : struct
        {
            var wire = new NetBuffer().BeginWriting();
            wire.Value(ref record);
            return wire.Written;
        }

        static bool IsAccepted(SubmittedState state)
        {
            // Reads the written bytes back into the same variable. A refused record shows in
            // IsComplete and not as an exception.
            var wire = new NetBuffer().BeginReading(Write(state));
            wire.Value(ref state);
            return wire.IsComplete;
        }
    }

    [Fact]
    public void OrdersReachEverybodyButNotInAFlood()
    {
        using var fight = new PartyFight(loses: false);
        var guest = fight.Zidu;
        fight.Place(guest, -9f, 0f);
        guest.Do(_ =>
        {
            // An order at nobody must not use up the turn, or the rally after it would be held off
            // as the evade is.
            guest.Session.LocalPlayer!.RequestPartyCommand(NetworkPartyCommandKind.Focus, Vector3.Zero, Vector3.Zero, null); // at nobody
            guest.Session.LocalPlayer.RequestPartyCommand(NetworkPartyCommandKind.Rally, new(40f, 0f, 0f), Vector3.Zero, null);
            guest.Session.LocalPlayer.RequestPartyCommand(NetworkPartyCommandKind.Evade, Vector3.Zero, Vector3.Zero, null);
        });
        fight.Run(PartyFight.Settle);
        Assert.All(fight.Members, peer => Assert.Equal("RALLY // ZIDU", peer.Game.PartyCommandLabel));
        // The guest stands at x = -9 and asks for x = 40. The place is cut to 15 m from the hero,
        // which gives x = 6.
        Assert.Equal(6f, fight.Nox.Ask(_ => NetworkExpeditionState.Active!.PartyCommand.Position.X), 0.05f);
    }

    private static int RunesOf(OnlineParty.Member peer) => RunesIn(peer).Count;

    private static List<RuneProjectile> RunesIn(OnlineParty.Member peer) => peer.Ask(_ =>
    {
        var runes = new List<RuneProjectile>();
        peer.Game.Scene.FindAll(runes);
        // Runes that are in the scene but switched off don't count, since only those in flight are
        // meant.
        return runes.FindAll(rune => rune.IsOn);
    });
}
