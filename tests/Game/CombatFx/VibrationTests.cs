/*
 * Checks what CombatFeedback asks of a phone's vibrator, by comparing the pulses that TestVibrator
 * recorded with the expected texts.
 */
namespace Pellwicks.Tovrin.Tests.CombatFx;

public sealed class VibrationTests
{
    /// <summary>
    /// At API level 26 a pulse carries its strength, at 25 its length alone, and a phone without a
    /// vibrator is asked for nothing. Light and Heavy are the two that get through.
    /// </summary>
    [Theory]
    [InlineData(26, true, "45 ms at 52", "115 ms at 168")]
    [InlineData(25, true, "45 ms", "115 ms")]
    [InlineData(26, false)]
    public void APhoneShakesAsExactlyAsItCan(int apiLevel, bool hasVibrator, params string[] felt)
    {
        var phone = new TestVibrator { ApiLevel = apiLevel, HasVibrator = hasVibrator };
        using var game = new TestApp(options: new() { IsMobile = true, Vibrator = phone });
        CombatFeedback.Pulse(CombatHaptic.Light);
        CombatFeedback.Pulse(CombatHaptic.Critical); // too soon
        game.Run(seconds: 0.05f);
        CombatFeedback.Pulse(CombatHaptic.Heavy);
        game.Run(seconds: 0.05f);
        CombatFeedback.SetHaptics(false);
        // Haptics are off by now, so this pulse adds no third entry.
        CombatFeedback.Pulse(CombatHaptic.Damage);

        Assert.Equal(felt, phone.Felt);
        Assert.DoesNotContain(game.Lines, static line => line.Level >= LogLevel.Warning);
    }

    [Fact]
    public void AFailingServiceGivesWayToTheStandardBuzz()
    {
        var phone = new TestVibrator { IsBroken = true };
        using var game = new TestApp(options: new() { IsMobile = true, Vibrator = phone });
        CombatFeedback.Pulse(CombatHaptic.Medium);

        Assert.Equal(["default"], phone.Felt);
        Assert.Equal("[CombatFeedback] Android vibration unavailable: No permission", game.Lines[^1].Message);
    }
}
