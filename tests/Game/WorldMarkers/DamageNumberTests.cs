/*
 * Checks the numbers that rise from a struck body: when hits are added to one number, which damage
 * is shown at all, and how numbers keep apart on screen. Hit and TextOf wrap DamageNumber.Spawn
 * and the text it makes. Spawn may return a number that is already showing, so the tests compare
 * instances to see whether a hit was added or stands alone.
 */
namespace Pellwicks.Tovrin.Tests.WorldMarkers;

public sealed class DamageNumberTests
{
    /// <summary>
    /// The pauses in the first test are whole steps of this length: 0.08 seconds is four frames.
    /// </summary>
    private const float Step = 0.02f;

    [Fact]
    public void QuickHitsOnOneBodyAddUp()
    {
        using var game = new TestApp(Step);
        var enemy = game.Scene.Create("Enemy");
        var first = Hit(enemy, 10f);
        game.Run(seconds: 0.08f);
        Assert.Same(first, Hit(enemy, 12.4f));
        // Another colour, a callout or another body each make a number of their own.
        Assert.NotSame(first, Hit(enemy, 5f, color: Color.Black));
        Assert.NotSame(first, Hit(enemy, 5f, callout: "WEAK"));
        Assert.NotSame(first, Hit(game.Scene.Create("Other"), 5f));
        game.Run(seconds: 0.08f);
        Assert.Same(first, Hit(enemy, 7f));
        // 10 + 12.4 + 7 is 29.4, shown without decimals, and the three hits are counted. The hits
        // in between did not keep the first number from growing.
        Assert.Equal("29 x3", TextOf(first));

        game.Run(seconds: 0.04f); // 0.2 s after the first hit, however many followed
        Assert.NotSame(first, Hit(enemy, 1f));
        game.Run(seconds: 0.5f);
        // 0.7 seconds have passed since the first hit. The number goes before 0.74, and later hits
        // do not prolong it.
        Assert.True(first!.Owner.IsActive);
        game.Run(seconds: 0.04f); // and it goes when the first hit's time is up
        Assert.False(first.Owner.IsActive);
    }

    /// <summary>
    /// Zero is shown as a hit without damage. For the other values TextOf passes on null.
    /// </summary>
    [Theory]
    [InlineData(0f, "0")]
    [InlineData(-1f, null)]
    [InlineData(float.PositiveInfinity, null)]
    [InlineData(float.NaN, null)]
    public void OnlyRealDamageIsShown(float damage, string? text)
    {
        using var game = new TestApp();
        Assert.Equal(text, TextOf(Hit(game.Scene.Create("Enemy"), damage)));
    }

    [Fact]
    public void NumbersOfOneBodyStandApartAndStaySmall()
    {
        using var game = new TestApp(Step, new() { Width = 1920, Height = 1080 });
        var camera = game.Add<Camera>();
        camera.Position = new(0f, 8.2f, -9.2f);
        camera.Owner.LookAt(Vectors.Up);
        var enemy = game.Scene.Create("Enemy");
        var numbers = new List<DamageNumber>();
        // The callouts differ, so that the eight numbers are not added together.
        for (var i = 0; i < 4; i++)
            numbers.Add(Hit(enemy, 10f + i, callout: "N" + i)!);
        for (var i = 0; i < 4; i++)
            numbers.Add(DamageNumber.Spawn(Vectors.Up, 99f, Color.White, emphasized: true, "S" + i, enemy)!);

        for (var frame = 0; frame < 30; frame++)
        {
            game.Frame();
            // Sorting leaves open which number stands above which. Neighbours must be more than 37
            // pixels apart in each of the 30 frames.
            float[] heights = [.. numbers.Select(number => camera.WorldToScreen(number.Position).Y).Order()];
            for (var i = 1; i < heights.Length; i++)
                Assert.True(heights[i] - heights[i - 1] > 37f, $"{heights[i - 1]} and {heights[i]} in frame {frame}");
        }

        Assert.True(DamageNumber.TryRecipientPresentationEnvelope(enemy, camera, out var covered));
        Assert.All(numbers, number
            => Assert.True(covered.Contains(new(camera.WorldToScreen(number.Position).X, camera.WorldToScreen(number.Position).Y))));
        Assert.False(DamageNumber.TryRecipientPresentationEnvelope(game.Scene.Create("Other"), camera, out _));
        foreach (var number in numbers)
        {
            // Turns the text's height in the world into pixels: 540 is half the screen's height
            // and 30 degrees half the camera's view. A text 0.3 high at depth 10 gives about 28.
            var pixels = number.Get<WorldText>()!.Size.Y * number.Owner.LocalScale.Y * 540f
                / (MathF.Tan(30f * Maths.DegreesToRadians) * camera.WorldToScreen(number.Position).Z);
            Assert.InRange(pixels, 5f, 32.5f);
        }
    }

    private static DamageNumber? Hit(SceneObject enemy, float damage, Color? color = null, string? callout = null)
        => DamageNumber.Spawn(Vectors.Up, damage, color ?? Color.White, emphasized: false, callout, enemy);

    private static string? TextOf(DamageNumber? number) => number?.Get<WorldText>()!.Text;
}
