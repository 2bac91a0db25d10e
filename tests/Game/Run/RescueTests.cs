/*
 * Checks who must rescue a fallen hero and how a party's work is credited at the result. Each test
 * works on a fresh run begun with Ridu and both companions, whose properties read the list by
 * position: Zidu first, Nox second. The rescue test passes the duty on by felling one helper after
 * the other, until nobody is left and the run is lost.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>A fallen hero, those who come to help, and what the party has done in the end.</summary>
public sealed class RescueTests : IDisposable
{
    private readonly TestRun run = new TestRun().Begin(HeroRoleId.Ridu, companions: true);

    private CoopCompanion Zidu => run.Game.Companions[0];
    private CoopCompanion Nox => run.Game.Companions[1];

    public void Dispose() => run.Dispose();

    [Fact]
    public void NextCompanionTakesOverTheRescue()
    {
        run.BeatEnemies();
        run.Hero.Position = new(0f, 1f, 0f);
        (Zidu.Position, Nox.Position) = (new(3f, 1f, 0f), new(0f, 1f, -3f));
        Fall();
        Assert.Same(Zidu, run.Game.PlayerRescueAssignee); // as near as Nox, and the lower role
        Assert.False(run.Game.IsDesignatedPlayerRescuer(Nox));

        Zidu.TakeDamage(10_000f);
        Assert.Same(Nox, run.Game.PlayerRescueAssignee);
        Assert.Equal("RESCUE HANDOFF // ZIDU → NOX", run.Game.LastRoomEffect);

        Nox.TakeDamage(10_000f);
        Assert.True(run.Game.IsRunOver);
        Assert.Equal("PELLWICK PARTY DEFEATED", run.Game.RunEndReason);
    }

    [Fact]
    public void WorkIsCreditedToWhoeverDidIt()
    {
        run.Game.RecordDamage(100f, NetworkDamageKind.Basic, Zidu.Position);
        run.Game.RecordDamage(40f, NetworkDamageKind.BasicProjectile, run.Hero.Position);
        // A negative amount must not lower the 40 that the hero has just earned.
        run.Game.RecordDamage(-5f, NetworkDamageKind.Basic, run.Hero.Position);
        run.Game.RecordRoleDefense(HeroRoleId.Zidu, 300f);
        run.Game.RecordRoleControl(HeroRoleId.Nox, 12);
        run.Game.RecordRoleControl((HeroRoleId)3, 99);

        Assert.Equal([0f, 100f, 40f], HeroRoleCatalog.All.Select(role => run.Game.RoleDamage(role.Id)));
        var party = run.Game.GetResultPartyMembers();
        Assert.Equal(["local", "ai-Zidu", "ai-Nox"], party.Select(member => member.ParticipantId));
        // One bit for each of the three members: 1 + 2 + 4 = 7.
        Assert.Equal(7, run.Game.ResultPartyParticipantMask);
        var best = run.Game.ContributionMvp; // of equals the first
        Assert.Equal((HeroRoleId.Zidu, 0.6f, 300f), (best.Role, best.Score, best.Value));
    }

    private void Fall()
    {
        // Waits until the spawn protection is over, so that the blow can land.
        run.Until(() => !run.Game.IsSpawnProtected);
        run.Hero.TakeDamage(10_000f);
        Assert.True(run.Hero.IsDowned);
    }
}
