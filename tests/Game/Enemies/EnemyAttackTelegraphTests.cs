/*
 * Checks how attack warnings on the floor compete for attention and what they report to the
 * interface. Each test opens a TestApp, shows warnings through the static methods of
 * EnemyAttackTelegraph and moves them on with SetProgress before it looks at their state or color.
 * Released warnings are used again by later ones, and the color vision setting is static too, so a
 * test that changes it has to bring it back.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyAttackTelegraphTests
{
    private static readonly Color Red = new(1f, 0.2f, 0.1f);

    [Fact]
    public void TheMoreUrgentWarningDimsThoseBelowIt()
    {
        using var game = new TestApp();
        var lesser = EnemyAttackTelegraph.ShowCircle(new(0f, 1f, 0f), 2f, Red, priority: 1);
        var urgent = EnemyAttackTelegraph.ShowLine(new(1f, 1f, -4f), Vectors.Forward, 8f, 1f, Red, priority: 5);
        // Both warnings exist before either moves on, so the lesser one already finds the line
        // that crosses its circle.
        lesser.SetProgress(0.5f);
        urgent.SetProgress(0.5f);
        Assert.True(lesser.OverlapSuppressed);
        Assert.False(urgent.OverlapSuppressed);
        Assert.True(ShownColor(lesser).A < 0.4f);
        Assert.Equal(Red, ShownColor(urgent));

        urgent.Release();
        urgent.Release(); // a second time does no harm
        lesser.SetProgress(0.6f);
        Assert.Equal(Red, ShownColor(lesser));
        // The released object comes back for the new warning, so the count is 2 with the lesser
        // one. Its position is the middle of the line, hence 2 for a length of 4.
        Assert.Same(urgent, EnemyAttackTelegraph.ShowLine(Vector3.Zero, Vectors.Up, 4f, 1f, Red, priority: 9));
        Assert.Equal(2, EnemyAttackTelegraph.ActiveCount);
        Assert.Equal(new Vector3(0f, 0f, 2f), urgent.Position.Flat()); // a line that points up lies forward
    }

    [Theory]
    [InlineData(2, 3, 2, false)]
    [InlineData(2, 4, 2, true)] // something urgent elsewhere
    [InlineData(2, 2, 3, true)] // a crowd
    [InlineData(3, 3, 3, false)]
    public void LesserWarningsStepBackInACrowd(int priority, int others, int count, bool stepsBack)
    {
        using var game = new TestApp();
        var warning = EnemyAttackTelegraph.ShowCircle(Vector3.Zero, 1f, Red, priority);
        // Starts at 1 because the count includes the warning under test. With centers 5 apart and
        // a radius of 1 nothing overlaps, so only the crowd rule can act.
        for (var i = 1; i < count; i++)
            EnemyAttackTelegraph.ShowCircle(new(5f * i, 0f, 0f), 1f, Red, others);
        warning.SetProgress(0.1f);
        Assert.Equal(stepsBack, warning.CrowdAttenuated);
    }

    [Fact]
    public void ColorAssistAlsoChangesTheWarningsThatLieThere()
    {
        using var game = new TestApp();
        var sweep = EnemyAttackTelegraph.ShowLine(Vector3.Zero, Vectors.Forward, 8f, 1f, Red, priority: 5).ConfigureBossPattern(BossTelegraphPattern.Sweep);
        var colors = new HashSet<Color>();
        // Six steps through three color modes end on the first one, which keeps the shared setting
        // unchanged for other tests.
        for (var i = 0; i < 6; i++, AccessibilitySettings.CycleColorVision()) // twice around, back to the first
        {
            sweep.SetProgress(0.5f);
            colors.Add(ShownColor(sweep));
        }

        Assert.Equal(3, colors.Count);
        Assert.Contains(Red, colors);
    }

    [Fact]
    public void InterfaceLearnsWhatItWouldCover()
    {
        using var game = new TestApp();
        var camera = game.Add<Camera>();
        camera.Position = new(0f, 10f, 0f);
        camera.Rotation = Rotations.Look(-Vectors.Up, Vectors.Forward);
        EnemyAttackTelegraph.ShowCircle(new(-3f, 0f, 0f), 1f, Red, priority: 4);
        Rect left = new(0f, 0f, 640f, 720f), right = new(640f, 0f, 640f, 720f);

        Assert.Equal(6f, EnemyAttackTelegraph.ScreenOcclusionScore(camera, left, out var urgent));
        Assert.Equal(17, urgent);
        Assert.Equal(0f, EnemyAttackTelegraph.ScreenOcclusionScore(camera, right, out _));
        // Now the circle is behind the camera, where a bare projection could still give a point on
        // the screen.
        camera.Rotation = Rotations.Look(Vectors.Up, Vectors.Forward);
        Assert.Equal(0f, EnemyAttackTelegraph.ScreenOcclusionScore(camera, left, out _));
    }

    private static Color ShownColor(EnemyAttackTelegraph warning) => warning.Get<MeshRenderer>()!.Overrides.Color;
}
