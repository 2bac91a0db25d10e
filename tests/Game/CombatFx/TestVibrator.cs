/*
 * Records the pulses asked of it as text, or throws for timed ones when IsBroken is set.
 */
namespace Pellwicks.Tovrin.Tests.CombatFx;

/// <summary>A phone's vibrator that writes down what it is asked for.</summary>
internal sealed class TestVibrator : IVibrator
{
    public List<string> Felt { get; } = [];
    public bool IsBroken { get; init; }
    public bool HasVibrator { get; init; } = true;
    public int ApiLevel { get; init; } = 34;

    public void Vibrate(long milliseconds, int amplitude) => Serve($"{milliseconds} ms at {amplitude}");

    public void Vibrate(long milliseconds) => Serve($"{milliseconds} ms");

    public void VibrateDefault() => Felt.Add("default");

    /// <summary>
    /// The throw comes before Add runs, so a failed pulse leaves no entry in Felt.
    /// </summary>
    private void Serve(string pulse) => Felt.Add(IsBroken ? throw new InvalidOperationException("No permission") : pulse);
}
