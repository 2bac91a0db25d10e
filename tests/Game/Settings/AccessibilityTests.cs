namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class AccessibilityTests : IDisposable
{
    private readonly TestApp game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(7, 2, 1600f)]
    [InlineData(-3, 0, 1920f)]
    [InlineData(1, 1, 1745.45f)]
    public void StoredInterfaceSizeIsHeldWithinItsLimits(int stored, int level, float width)
    {
        game.App.Preferences.SetInt(UiScaleSettings.Key, stored);
        Assert.Equal(level, UiScaleSettings.Level);
        Assert.Equal(width, UiScaleSettings.ReferenceResolution.X, tolerance: 0.01f);

        var told = 0;
        UiScaleSettings.Changed += () => told++;
        UiScaleSettings.Cycle();
        Assert.Equal(((level + 1) % 3, 1), (UiScaleSettings.Level, told));
        Assert.Equal(UiScaleSettings.Level, game.App.Preferences.GetInt(UiScaleSettings.Key));
    }

    [Fact]
    public void MotionTurnedOffEndsAShakeAtOnce()
    {
        GameStart.Begin(game.App);
        var camera = game.Scene.First<CombatCameraFeedback>()!;
        CombatCameraFeedback.Impulse(shake: 0.2f, duration: 2f, zoom: 1f, hitStop: 0f);
        game.Run(seconds: 0.1f);
        Assert.NotEqual(Vector3.Zero, camera.GetPositionOffset(camera.Owner));

        AccessibilitySettings.CycleMotionFeedback();
        Assert.Equal((MotionFeedbackLevel.Off, 0f), (AccessibilitySettings.MotionLevel, AccessibilitySettings.MotionScale));
        Assert.Equal(Vector3.Zero, camera.GetPositionOffset(camera.Owner));

        AccessibilitySettings.CycleMotionFeedback();
        Assert.Equal(("REDUCED 35%", 0.35f), (AccessibilitySettings.MotionLabel, AccessibilitySettings.MotionScale));
        Assert.Equal(1, game.App.Preferences.GetInt(AccessibilitySettings.MotionKey, -1));
    }

    [Fact]
    public void ColoursOfDangerAndHelpSuitTheEye()
    {
        var floor = new Color(1f, 0.2f, 0.2f, 0.4f);
        Assert.Equal(new(1f, 0.3f, 0.42f), AccessibilitySettings.SemanticColor(SemanticColorPurpose.Focus));
        Assert.Equal(floor, AccessibilitySettings.AdaptBossHazardColor(floor, BossTelegraphPattern.Sweep));
        Assert.Equal("STANDARD", AccessibilitySettings.ColorVisionLabel);

        AccessibilitySettings.CycleColorVision();
        Assert.Equal(new(0.18f, 0.72f, 1f, 0.4f), AccessibilitySettings.AdaptBossHazardColor(floor, BossTelegraphPattern.Sweep));
        Assert.Equal(floor, AccessibilitySettings.AdaptBossHazardColor(floor, BossTelegraphPattern.Default));

        AccessibilitySettings.SetColorVision((ColorVisionMode)9);
        Assert.Equal(ColorVisionMode.BlueYellowAssist, AccessibilitySettings.ColorVision);
        Assert.Equal(new(1f, 0.28f, 0.54f), AccessibilitySettings.SemanticColor(SemanticColorPurpose.Focus));
        Assert.Equal(new(1f, 0.34f, 0.72f), AccessibilitySettings.SemanticColor((SemanticColorPurpose)99));
    }
}
