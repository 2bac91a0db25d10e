/*
 * Pins the first two draws of SeededRandom for zero, positive, negative and the smallest seed.
 */
namespace Pellwicks.Tovrin.Tests.Run;

public sealed class SeededRandomTests
{
    /// <summary>Players share seeds, and saves keep them: these draws must never change.</summary>
    [Theory]
    [InlineData(0, 1559595546 / 2147483647.0, 1755192844 / 2147483647.0)]
    [InlineData(42, 0.6681064659115423, 0.14090729837348093)]
    [InlineData(-2011250889, 0.3252411593334941, 0.2944841977648829)]
    [InlineData(int.MinValue, 0.7262432699679598, 0.8173253595909687)]
    public void SameSeedGivesTheSameDrawsForEver(int seed, double first, double second)
    {
        var random = new SeededRandom(seed);
        // Compared exactly, since a tiny difference could change a run. Both draws come from one
        // generator, so their order counts.
        Assert.Equal(first, random.UnitDraw());
        Assert.Equal(second, random.UnitDraw());
    }
}
