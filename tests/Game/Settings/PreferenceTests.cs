/*
 * Checks that settings survive a disk that refuses writes, values outside their range and changes
 * in quick succession, and that a new display mode is undone unless confirmed. SettingsPersistence
 * keeps a changed value in memory and marks it pending until a write succeeds; that write then
 * brings everything pending to the disk. DisplayPreviewTransaction stands apart and gets its clock
 * and its effects passed in.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class PreferenceTests
{
    [Fact]
    public void AFailedWriteIsMadeUpForByTheNextChange()
    {
        using var game = new TestApp();
        game.App.Files.RefusesWrites = true;
        Assert.False(SettingsPersistence.SetInt("first", 1));
        Assert.False(SettingsPersistence.SetInt("second", 1));
        // The same key changes twice while nothing can be written. Only its last value, 2, may
        // reach the disk.
        Assert.False(SettingsPersistence.SetInt("second", 2));
        Assert.True(SettingsPersistence.HasPending);
        Assert.Single(game.Lines, line => line.Level == LogLevel.Warning); // the player is told once

        game.App.Files.RefusesWrites = false;
        Assert.True(SettingsPersistence.SetInt("third", 3));

        Assert.False(SettingsPersistence.HasPending);
        Assert.Equal((1, 2, 3), (SettingsPersistence.ReadInt("first", 0), SettingsPersistence.ReadInt("second", 0),
            SettingsPersistence.ReadInt("third", 0)));
    }

    [Fact]
    public void StoredNumbersOutOfRangeAreHeldAtTheLimit()
    {
        using var game = new TestApp();
        SettingsPersistence.SetFloat("volume", 7f);
        // NaN passes through the store, but has no nearest limit, so reading it gives the
        // fallback, as for a key that is absent. The 7 above is held at 1 instead.
        SettingsPersistence.SetFloat("broken", float.NaN);

        Assert.Equal(1f, SettingsPersistence.ReadFloat("volume", 0.5f, 0f, 1f));
        Assert.Equal(0.5f, SettingsPersistence.ReadFloat("broken", 0.5f, 0f, 1f));
        Assert.Equal(0.5f, SettingsPersistence.ReadFloat("absent", 0.5f, 0f, 1f));
    }

    /// <summary>Each write waits for the disk, so a dragged slider brings its first and its last value there, and none between.</summary>
    [Fact]
    public void ADraggedSliderDoesNotWaitForTheDiskInEveryFrame()
    {
        using var game = new TestApp();
        var onDisk = new HashSet<string>();
        for (var frame = 0; frame < 120; frame++)
        {
            PcGamepadSupport.SetStickDeadzone(0.1f + frame * 0.002f);
            game.Frame();
            onDisk.Add(Stored());
        }

        // The first change is written at once and the other 119 wait, so the file looked the same
        // after each frame.
        Assert.Single(onDisk);
        game.Run(seconds: 1f);
        onDisk.Add(Stored());
        Assert.Equal(2, onDisk.Count);
        // A second Preferences object reads the file afresh, so this sees what is on the disk and
        // not what is in memory. The last step was 0.1 + 119 × 0.002 = 0.338.
        Assert.Equal(0.338f, new Preferences(game.App.Files, game.App.Log).GetFloat("Tovrin.GamepadDeadzone"), tolerance: 0.0001f);

        // The disk may fail meanwhile. The player hears of it, and the next change makes up for it.
        SettingsPersistence.SetInt("first", 1);
        // Follows the write above too closely and has to wait, so it meets the disk that refuses.
        SettingsPersistence.SetInt("first", 2);
        game.App.Files.RefusesWrites = true;
        game.Run(seconds: 1f);
        Assert.True(SettingsPersistence.HasPending);
        Assert.Single(game.Lines, line => line.Level == LogLevel.Warning);
        game.App.Files.RefusesWrites = false;
        Assert.True(SettingsPersistence.SetInt("second", 1));
        Assert.Equal(2, new Preferences(game.App.Files, game.App.Log).GetInt("first"));

        // A set compares byte arrays by reference, so the content is turned into text to count
        // different files.
        string Stored() => Convert.ToHexString(game.App.Files.Read("preferences.json"));
    }

    [Theory]
    [InlineData(14.9, true)]
    [InlineData(15.0, false)]
    public void ADisplayChangeStaysOnlyWhenConfirmedInTime(double confirmedAt, bool stays)
    {
        // The test moves this clock by hand, so the limit of 15 seconds is hit exactly: 14.9 is in
        // time, 15.0 is too late.
        var now = 100.0;
        (int, int) shown = (0, 1), stored = default;
        var preview = new DisplayPreviewTransaction(() => now, (size, mode) => shown = (size, mode), (size, mode) => stored = (size, mode));

        Assert.True(preview.Begin(0, 1, 3, 1));
        Assert.False(preview.Begin(3, 1, 4, 1)); // one at a time
        Assert.Equal((3, 1), shown);
        now += confirmedAt;

        Assert.Equal(stays, preview.Confirm());
        Assert.Equal(stays ? (3, 1) : (0, 1), shown);
        // A late answer puts the old mode back and stores nothing. The default (0, 0) differs from
        // the old (0, 1), so storing the old mode would be noticed.
        Assert.Equal(stays ? (3, 1) : default, stored);
        Assert.False(preview.Pending);
    }
}
