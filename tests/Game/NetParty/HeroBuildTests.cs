/*
 * Checks how blessings are packed into one build code, which single gains are accepted, and what a
 * build does to health, cooldown and damage. No party is needed, since the codec and the combat
 * rules are called directly with a role and a code.
 */
namespace Pellwicks.Tovrin.Tests.NetParty;

public sealed class HeroBuildTests
{
    [Fact]
    public void PackedBlessingsComeOutAsTheyWentIn()
    {
        var stacks = new Dictionary<BlessingId, int>
        {
            [BlessingId.RiftEdge] = 3, [BlessingId.MoonVeil] = 2, [BlessingId.VoidScript] = 1,
        };
        var packed = NetworkHeroBuildCodec.Pack(stacks);
        Assert.Equal(stacks, NetworkHeroBuildCodec.DecodeDictionary(packed));
        Assert.Equal(6, NetworkHeroBuildCodec.TotalStacks(packed));
        Assert.Equal("균열 칼날 ×3 · 달빛 장막 ×2 · 공허 문양 ×1", NetworkHeroBuildCodec.Summary(packed));
        Assert.Throws<ArgumentOutOfRangeException>(() => NetworkHeroBuildCodec.GetStacks(packed, (BlessingId)16)); // a 17th has no room
    }

    [Fact]
    public void HostAcceptsOneFittingStackAtATime()
    {
        Assert.True(NetworkHeroBuildCodec.TryAddStack(0, BlessingId.MoonfallCrown, HeroRoleId.Ridu, out var crowned));
        Assert.False(NetworkHeroBuildCodec.TryAddStack(crowned, BlessingId.MoonfallCrown, HeroRoleId.Ridu, out _)); // is full
        Assert.False(NetworkHeroBuildCodec.TryAddStack(0, BlessingId.MoonfallCrown, HeroRoleId.Nox, out _)); // is not Nox's
        // Each blessing has two bits, so 0b101 holds one stack each of the first two.
        Assert.False(NetworkHeroBuildCodec.IsValidSingleStackGain(0, 0b101, HeroRoleId.Ridu)); // two at once
        // The crown's two bits start at bit 14. They could hold 3, but the crown is already full
        // with one stack.
        Assert.False(NetworkHeroBuildCodec.IsStructurallyValid(0b11 << 14)); // three crowns
    }

    [Fact]
    public void BlessingsChangeWhatAHeroCanDo()
    {
        var build = NetworkHeroBuildCodec.Pack(new Dictionary<BlessingId, int>
        {
            [BlessingId.RiftEdge] = 1, [BlessingId.TwinEdge] = 1, [BlessingId.VitalWeave] = 2, [BlessingId.RiftStep] = 1,
        });
        // Two stacks of VitalWeave add 2 × 25 to the 100 of the role.
        Assert.Equal(150f, NetworkCombatRules.MaximumHealth(HeroRoleId.Ridu, build));
        Assert.Equal(1.6f * 0.86f, new HeroStats(HeroRoleId.Ridu, build).DashCooldown, 0.0001f);
        Assert.Equal(36f * 1.46f, NetworkCombatRules.Damage(HeroRoleId.Ridu, build, NetworkDamageKind.Basic, 3), 0.001f);
    }
}
