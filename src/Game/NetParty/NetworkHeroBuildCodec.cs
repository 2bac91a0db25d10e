/*
 * Stores the stacks of up to 16 blessings in one 32-bit number, where a blessing's id gives the
 * place of its two bits. Reading and writing both go through Shift, which refuses ids that do not
 * fit. The checks and the unpacking walk the blessing catalog, so their results follow its order
 * and cover only blessings listed there.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>Packs a hero's blessings into one number: two bits for the stacks of each.</summary>
public static class NetworkHeroBuildCodec
{
    private const int BitsPerBlessing = 2;
    private const uint StackMask = 3;
    /// <summary>
    /// 32 bits at two for each blessing make 16, so ids run from 0 to 15.
    /// </summary>
    private const int MostBlessings = 8 * sizeof(uint) / BitsPerBlessing;

    /// <summary>
    /// The shift is done before the mask. For id 2 and a packed 32, the shift by 4 leaves 2, which
    /// is two stacks. The result lies between 0 and 3.
    /// </summary>
    public static int GetStacks(uint packed, BlessingId id) => (int)(packed >> Shift(id) & StackMask);

    public static int TotalStacks(uint packed)
    {
        var total = 0;
        foreach (var blessing in BlessingCatalog.All)
            total += GetStacks(packed, blessing.Id);
        return total;
    }

    /// <summary>No blessing has more stacks than it can.</summary>
    public static bool IsStructurallyValid(uint packed)
    {
        foreach (var blessing in BlessingCatalog.All)
            if (GetStacks(packed, blessing.Id) > blessing.MaxStacks)
                return false;
        return true;
    }

    /// <summary>Exactly one blessing that the role can take gained exactly one stack.</summary>
    public static bool IsValidSingleStackGain(uint current, uint requested, HeroRoleId role)
    {
        // A total that is one higher is not enough, as one blessing could lose a stack while
        // another gains two. The loop below rules out losses, and only then must the gain be a
        // single stack.
        if (!IsStructurallyValid(requested) || TotalStacks(requested) != TotalStacks(current) + 1)
            return false;
        foreach (var blessing in BlessingCatalog.All)
        {
            var gain = GetStacks(requested, blessing.Id) - GetStacks(current, blessing.Id);
            if (gain < 0 || (gain > 0 && !blessing.IsCompatible(role)))
                return false;
        }

        return true;
    }

    /// <summary>
    /// Use the result only when this returns true: a failure in the last check leaves the raised
    /// number in it.
    /// </summary>
    public static bool TryAddStack(uint packed, BlessingId id, HeroRoleId role, out uint result)
    {
        result = packed;
        // The limit is tested before adding because a fourth stack would carry into the next
        // blessing: 3 + 1 is 4, which reads as one stack of id 1.
        if (BlessingCatalog.Get(id) is not { } blessing || !blessing.IsCompatible(role)
            || GetStacks(packed, id) >= blessing.MaxStacks)
            return false;
        result += 1u << Shift(id);
        return IsValidSingleStackGain(packed, result, role);
    }

    public static uint Pack(IReadOnlyDictionary<BlessingId, int> stacks)
    {
        var packed = 0u;
        // Blessings missing from the dictionary count as 0, and counts outside a blessing's range
        // are clamped so that they cannot spill into other bits.
        foreach (var blessing in BlessingCatalog.All)
            packed |= (uint)Math.Clamp(stacks.GetValueOrDefault(blessing.Id), 0, blessing.MaxStacks) << Shift(blessing.Id);
        return packed;
    }

    public static CheckpointBlessing[] Decode(uint packed)
        => [.. Held(packed).Select(held => new CheckpointBlessing { Id = (int)held.Blessing.Id, Stacks = held.Stacks })];

    public static Dictionary<BlessingId, int> DecodeDictionary(uint packed)
        => Held(packed).ToDictionary(static held => held.Blessing.Id, static held => held.Stacks);

    /// <summary>The blessings in one line.</summary>
    public static string Summary(uint packed) => packed == 0
        ? PlayerHero.NoBlessings
        : string.Join(" · ", Held(packed).Select(static held => $"{held.Blessing.KoreanName} ×{held.Stacks}"));

    /// <summary>
    /// As an unsigned number a negative id becomes huge and fails the same test. The check matters
    /// because C# takes shift counts modulo 32, so id 16 would silently share the bits of id 0.
    /// </summary>
    private static int Shift(BlessingId id) => (uint)id < MostBlessings
        ? BitsPerBlessing * (int)id
        : throw new ArgumentOutOfRangeException(nameof(id), id, $"A build has room for {MostBlessings} blessings. Widen it first.");

    /// <summary>
    /// Leaves out blessings without stacks, so 0 unpacks to an empty list.
    /// </summary>
    private static IEnumerable<(BlessingDefinition Blessing, int Stacks)> Held(uint packed)
        => BlessingCatalog.All.Select(blessing => (blessing, GetStacks(packed, blessing.Id))).Where(static held => held.Item2 > 0);
}
