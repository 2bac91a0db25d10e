/*
 * Sends the host well-formed messages with partly wild contents, and checks that places, orders,
 * role, build and the rate of actions stay within bounds. The long test calls Nox's remote
 * procedures in every frame for 15 s, with values from Number, Count and Point, which mix honest
 * ones with the extremes in Numbers and Counts. The short one claims a hit on an enemy in the same
 * moment in which it is spawned.
 */
using Pellwicks.Tovrin.Tests.NetEnemies;

namespace Pellwicks.Tovrin.Tests.NetParty;

/// <summary>A guest whose messages are well formed, and hold whatever it likes.</summary>
public sealed class HostileGuestTests
{
    private static readonly float[] Numbers = [0f, 1f, -1f, 1e-30f, 1e19f, float.MaxValue, float.MinValue, float.NaN, float.PositiveInfinity];
    private static readonly int[] Counts = [0, -1, 1, 255, int.MaxValue >> 8, int.MaxValue, int.MinValue];

    /// <summary>
    /// The fixed seed gives the same draws in each run, so a failure can be repeated. Adding or
    /// moving a draw changes all the later ones.
    /// </summary>
    private readonly Random random = new(1);

    [Fact]
    public void WildCallsRaiseNothingAndSpoilNothingForTheOthers()
    {
        using var fight = new OnlineFight(loss: 0f);
        var enemy = fight.Add(EnemyArchetype.RiftWarden, new(2f, 1f, 2f), fights: true, healthFactor: 100f);
        var (hostile, twin) = (fight.Nox, fight.Host.TwinOf(fight.Nox)!);
        // These belong to the guest that sends, while twin and enemy belong to the host. The loop
        // thus acts on one side and checks the other.
        var (calls, copy) = (hostile.Session.LocalPlayer!.Remote, OnlineFight.Seen(hostile, enemy));
        var (frame, dashes, skills) = (0, 0, 0);
        twin.State.Dash.Changed += (_, _) => dashes++;
        twin.State.Skill.Changed += (_, _) => skills++;
        fight.Run(seconds: 15f, () => hostile.Do(_ =>
        {
            var (place, time) = (Point(twin.Position), copy.ServerTime + Number(0f));
            // Of the 900 frames the first 800 number their messages honestly, so that enough
            // actions are accepted for the lower bounds below. After that half of the numbers are
            // drawn from Counts.
            calls.SubmitStateRpc.Send(new()
            {
                Position = place, Forward = Point(Vectors.Forward), Role = Count(2), Build = (uint)random.Next(),
                Action = (NetworkCombatAction)random.Next(6), Sequence = frame++ < 800 ? frame : Count(frame), AttackNumber = Count(frame),
            });
            calls.RequestPartyCommandRpc.Send(new()
            {
                Kind = (NetworkPartyCommandKind)random.Next(5), Position = Point(place), Direction = Point(place),
                TargetObjectId = (ulong)Count(3),
            });
            calls.RequestRoleChangeRpc.Send((HeroRoleId)Count(0));
            calls.RequestBlessingSelectionRpc.Send((BlessingId)Count(0));
            calls.SetRematchReadyRpc.Send(true);
            copy.Request(new DamageRequest
            {
                RequestedDamage = Number(1f), RequestedKind = (byte)random.Next(6), Sequence = frame < 800 ? frame : Count(frame),
                AttackOrigin = place, EffectOrigin = Point(place), ClaimedServerTime = time,
            });
            copy.Request(new KnockbackRequest { Origin = place, Force = Number(1f), ClaimedServerTime = time });
            copy.Request(new ConsumeRiftMarkRequest { BonusDamage = Number(1f), AttackOrigin = place, ClaimedServerTime = time });

            // Checked in every frame, because a place that is wrong for just one frame matters
            // too. A NaN would fail the range as well.
            Assert.InRange(twin.Position.Flat().Length(), 0f, TovrinGame.ArenaRadius + 0.01f);
            Assert.InRange(enemy.Position.Flat().Length(), 0f, TovrinGame.ArenaRadius + 0.01f);
            if (fight.Host.Ask(static _ => NetworkExpeditionState.Active!.PartyCommand) is { Sequence: > 0 } order)
                Assert.Equal(1f, order.Direction.Length(), 0.01f);
        }));

        Assert.Equal((HeroRoleId.Nox, 0u, false), (twin.RoleId, twin.BuildCode, twin.RematchReady));

        // No more than Nox's cooldowns allow.
        Assert.InRange(enemy.Counters.AcceptedRewoundHits, 10, 15f / 0.72f * (1f / 0.52f + 1f / 3f) + 2f);
        // A dash every 2 s at 0.72 of its cooldown gives 15 / 0.72 / 2 + 1 = 11.4, so at most 11
        // pass. The lower bound shows that honest dashes still get through.
        Assert.InRange(dashes, 5, 15f / 0.72f / 2f + 1f);
        Assert.InRange(skills, 5, 15f / 0.72f / 3f + 1f);
        Assert.Equal(0, fight.Zidu.Session.Manager.DroppedMessages);
    }

    [Fact]
    public void HitOnAnEnemyThatHasYetToTakeItsFirstStepIsAHit()
    {
        using var fight = new OnlineFight();
        var place = fight.Zidu.Hero.Position;
        fight.Host.Do(host =>
        {
            var enemy = host.Session.SpawnNetworkEnemy(place, EnemyArchetype.Chaser, 0f, EliteModifier.None, 1f)!;
            var twin = enemy.Get<NetworkEnemyAgent>()!;
            // Runs in the same Do as the spawning, so no frame has passed and the enemy has no
            // past places to be judged by.
            twin.Validator.OnDamageRequest(new() { AttackOrigin = place, ClaimedServerTime = twin.ServerTime }, sender: 1);
            Assert.InRange(enemy.HealthFraction, 0.01f, 0.99f);
        });
    }

    private float Number(float honest) => random.Next(4) == 0 ? Numbers[random.Next(Numbers.Length)] : honest;

    /// <summary>
    /// Half of the draws come from Counts, against a quarter from Numbers in the method above.
    /// </summary>
    private int Count(int honest) => random.Next(2) == 0 ? Counts[random.Next(Counts.Length)] : honest;

    /// <summary>
    /// Draws for each axis on its own, so about 1 - 0.75³ = 58 % of the points have at least one
    /// coordinate from Numbers.
    /// </summary>
    private Vector3 Point(Vector3 honest) => new(Number(honest.X), Number(honest.Y), Number(honest.Z));
}
