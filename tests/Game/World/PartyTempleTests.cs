/*
 * Plays online parties and compares what the members see: the boss room's name and ambient light
 * must agree for all, while the key light follows each player's own hero. LookOf reads both values
 * from a member's own game.
 */
namespace Pellwicks.Tovrin.Tests.World;

public sealed class PartyTempleTests
{
    [Fact]
    public void GuestsLateJoinersAndNewHostsSeeTheBossRoomInTheSameLight()
    {
        using var party = new OnlineParty(players: 2).Begin();
        var (host, guest) = (party[0], party[1]);
        while (host.Game.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            party.ClearRoom();
            party.EnterNextRoom();
        }

        party.RunCalmly(seconds: 1f);
        // This member joins only in the last room, so it has to get the look without having walked
        // through the earlier ones.
        var late = party.Join(party.Add());
        party.RunCalmly(seconds: 6f);
        // Read before the host quits, so that the same values still serve as the measure after
        // another member has taken over.
        var (room, light) = LookOf(host);
        AssertSameLook(guest);
        AssertSameLook(late);

        party.Quit(host);
        party.Until(() => party.Members.All(static member => member.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false }));
        party.RunCalmly(seconds: 6f);
        AssertSameLook(guest);
        AssertSameLook(late);

        void AssertSameLook(OnlineParty.Member member)
        {
            var seen = LookOf(member);
            Assert.Equal(room, seen.Room);
            Assert.InRange(Vector4.Distance(light, seen.Light), 0f, 0.002f);
        }
    }

    [Fact]
    public void TheKeyLightStaysWithTheOwnHero()
    {
        using var party = new OnlineParty(players: 3).Begin();
        party.RunCalmly(seconds: 2f);

        // Member 1 is a guest, so a light that followed the host's hero would be found out.
        var light = party[1].Ask(static guest => guest.Game.Scene.Find("Party Tracked Key Light")!.Position);
        Assert.Equal(party[1].Hero.Position.X, light.X, tolerance: 0.3f);
    }

    private static (string Room, Color Light) LookOf(OnlineParty.Member member) => member.Ask(static own
        => (own.Game.Scene.First<ExpeditionRoomEnvironment>()!.BossArenaDisplayName, own.Game.Scene.Look.Ambient));
}
