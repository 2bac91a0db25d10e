/*
 * Checks effects that depend on a session: specialist relics and their boons, synergy runes and
 * the boss finisher. OnlineFight runs a host and its guests, and the tests enter a member's own
 * app through Do and Ask, since effects and static state are looked at from the side of one peer.
 * Events start on the host or on a member, and Until or Run then gives them time to reach the
 * others.
 */
using Pellwicks.Tovrin.Tests.NetEnemies;
using static Pellwicks.Tovrin.Tests.NetEnemies.OnlineFight;

namespace Pellwicks.Tovrin.Tests.CombatFx;

/// <summary>What only a session shows, as every peer sees it on a bad line.</summary>
public sealed class OnlineEffectTests
{
    [Fact]
    public void ASpecialistsRelicRisesAndItsBoonStaysOnEveryStandingHero()
    {
        using var fight = new OnlineFight();
        fight.Strike(fight.Add(EnemyArchetype.VaultCustodian, new(0f, 1f, 5f)), 10_000f);
        fight.Until(() => fight.Party.Members.All(static member => member.App.Scene.First<SpecialistRelicPresentation>() != null), atMost: 1f);
        // Three seconds let the relic finish, so that the effects counted after the vote belong to
        // the boon.
        fight.Run(seconds: 3f);
        Assert.All(fight.Party.Members, static member => Assert.Equal((0, 0), (Auras(member), Effects(member))));

        // Every member has to vote, each from its own app. Then all three peers must show an aura
        // on all three heroes.
        foreach (var member in fight.Party.Members)
            member.Do(static _ => NetworkExpeditionState.Active!.SubmitSpecialistRelicVote(1));
        fight.Until(() => fight.Party.Members.All(static member => Auras(member) == 3 && Effects(member) >= 9), atMost: 1f);

        // A fallen hero loses the aura on every peer, and the other two keep theirs.
        fight.Party.Down(fight.Nox);
        fight.Until(() => fight.Party.Members.All(static member => Auras(member) == 2), atMost: 1f);

        static int Effects(OnlineParty.Member member) => member.Ask(static _ => CombatVfxBudget.ActiveCount);

        // Counts heroes rather than lines: one active child whose name starts with Persistent is
        // enough.
        static int Auras(OnlineParty.Member member) => member.Ask(static _ => CoopNetworkPlayer.ActivePlayers.Count(static player
            => player.Owner.Children.ToArray().Any(static line => line.IsActive && line.Name.StartsWith("Persistent"))));
    }

    /// <summary>
    /// The later the boon is shown, the less is left of it: at 0.1 s it has everything, at 0.3 s no
    /// vibration, at 0.7 s no sound either, and at 1.15 s it is refused. The first two winners also
    /// differ in the vibration they give.
    /// </summary>
    [Theory]
    [InlineData(0, 0.1f, true, true, "75 ms at 104")]
    [InlineData(1, 0f, true, true, "115 ms at 168")]
    [InlineData(2, 0.3f, true, true, null)]
    [InlineData(0, 0.7f, true, false, null)]
    [InlineData(0, 1.15f, false, false, null)]
    public void ALateBoonLosesItsPulseThenItsSoundThenItsEffects(int winner, float age, bool isShown, bool isHeard, string? felt)
    {
        var phone = new TestVibrator();
        using var fight = new OnlineFight(players: 2, lastGuest: new() { Vibrator = phone });
        // The resolved vote is built by hand, so the age can be chosen freely and no enemy has to
        // fall.
        var vote = default(NetworkSpecialistRelicVoteState).Next(EnemyArchetype.MoonwellCorruptor, [0], 0) with { Resolved = true, Winner = winner };
        // Forgets what was felt while the session started.
        phone.Felt.Clear();
        fight.Zidu.Do(guest =>
        {
            var voices = new List<AudioSource>();
            guest.App.Scene.FindAll(voices);
            // Silences the guest's voices first, so that one found playing afterwards was started
            // by the boon.
            voices.ForEach(static voice => voice.Stop());
            Assert.Equal(isShown, SpecialistRelicBoonPresentation.Present(sourceInstanceId: -1, vote, age));
            Assert.False(SpecialistRelicBoonPresentation.Present(sourceInstanceId: -1, vote, presentationAge: 0f)); // only once
            Assert.Equal(isHeard, voices.Exists(static voice => voice.IsPlaying));
        });
        // Throws if the phone vibrated more than once, so one boon may give at most one pulse.
        Assert.Equal(felt, phone.Felt.SingleOrDefault());
    }

    [Theory]
    [InlineData(EnemyArchetype.RuneCaster, 1f)]
    [InlineData(EnemyArchetype.SwarmHeart, 1.3f)]
    public void SynergyRunesHaveTheirOwnSizeAndLastAsLongAsTheCharge(EnemyArchetype archetype, float size)
    {
        using var fight = new OnlineFight(players: 2);
        var enemy = fight.Add(archetype, new(0f, 1f, 5f));
        // The skill is registered on the host, but the runes are looked for on the guest, so the
        // charge has to travel there.
        fight.Host.Do(_ => enemy.Synergy.RegisterServerRoleSkill(HeroRoleId.Nox));
        var runes = Seen(fight.Zidu, enemy).Owner.Find("Triad Charge Runes")!;
        // Looks 0.2 s before the window ends and then 0.2 s after it, which leaves some room for
        // the delay of the line.
        fight.Run(seconds: RoleSynergyWorldIndicator.ChargeWindow - 0.2f);
        Assert.True(runes.IsActive);
        Assert.InRange(runes.Scale.X / size, 0.75f, 0.97f); // a little smaller, and as much nearer to the camera
        fight.Run(seconds: 0.4f);
        Assert.False(runes.IsActive);
    }

    [Fact]
    public void TheFinisherTurnsEveryPlayersHeroAndMovesOnlyTheHosts()
    {
        using var fight = new OnlineFight();
        var center = new Vector3(0f, 1f, 4f);
        // Positions are kept from before the finisher, because a move is judged by distance from
        // them.
        var before = fight.Party.Members.Select(static member => member.Hero.Position).ToArray();
        foreach (var member in fight.Party.Members)
            member.Do(own => own.Game.PlayBossFinisherPresentation(center, EnemyArchetype.SwarmHeart));
        fight.Run(seconds: 0.5f);
        // The host is the first member. Guests may drift up to one unit without counting as moved.
        Assert.Equal([true, false, false], fight.Party.Members.Select((member, i) => Vector3.Distance(member.Hero.Position, before[i]) > 1f));
        // A dot product above 0.95 means that the hero faces within about 18 degrees of the
        // center, measured from where it stands now.
        Assert.All(fight.Party.Members, member
            => Assert.True(Vector3.Dot(member.Hero.Forward, (center - member.Hero.Position).Normalized()) > 0.95f));
    }
}
