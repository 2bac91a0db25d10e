namespace Pellwicks.Tovrin.Run;

/// <summary>
/// Chance that shapes a run. The same seed gives the same draws on every machine and in every version of the game, so that
/// a host, its clients and a resumed run meet the same rooms. Make a new one for each use, with a salt of its own.
/// </summary>
public sealed class SeededRandom
{
    private const int Modulus = int.MaxValue;

    private readonly int[] table = new int[56]; // entry 0 stays unused
    private int draw;
    private int partner = 21;

    public SeededRandom(int seed)
    {
        var last = 161803398 - (seed == int.MinValue ? Modulus : Math.Abs(seed));
        table[55] = last;
        var next = 1;
        for (var i = 1; i < 55; i++)
        {
            var slot = 21 * i % 55;
            table[slot] = next;
            next = last - next;
            if (next < 0)
                next += Modulus;
            last = table[slot];
        }

        for (var pass = 0; pass < 4; pass++)
            for (var i = 1; i < 56; i++)
            {
                table[i] = unchecked(table[i] - table[1 + (i + 30) % 55]);
                if (table[i] < 0)
                    table[i] += Modulus;
            }
    }

    /// <summary>From 0 up to, but never, 1.</summary>
    public double UnitDraw()
    {
        draw = draw == 55 ? 1 : draw + 1;
        partner = partner == 55 ? 1 : partner + 1;
        var result = table[draw] - table[partner];
        if (result == Modulus)
            result--;
        if (result < 0)
            result += Modulus;
        table[draw] = result;
        return result * (1.0 / Modulus);
    }

    /// <summary>An index below the count.</summary>
    public int IndexDraw(int count) => (int)(UnitDraw() * count);

    /// <summary>From the first number up to, but never, the end.</summary>
    public int RangeDraw(int from, int end) => (int)(UnitDraw() * (end - from)) + from;
}
