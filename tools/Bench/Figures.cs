using System.Globalization;

namespace Pellwicks.Tovrin.Bench;

/// <summary>Prints what was measured, one figure a line: name, value, unit.</summary>
internal sealed class Figures
{
    public bool HasFailed { get; private set; }

    public void Add(string name, double value, string unit)
        => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {Math.Round(value, 3)} {unit}"));

    public void Fail(string scene, string why)
    {
        HasFailed = true;
        Console.Error.WriteLine($"{scene}: {why}");
    }
}
