namespace Pellwicks.Tovrin.Tests.Run;

public sealed class LongPlayTests
{
    [Fact]
    public void RunsLeaveNothingBehind()
    {
        using var test = new TestApp();
        GameStart.Begin(test.App);
        var objects = new int[3];
        for (var run = 0; run < objects.Length; run++)
        {
            ExpeditionTests.Play(test.App, "ridu", "story", seed: 1);
            test.Run(seconds: 5f); // until all that fades is gone
            objects[run] = CountObjects(test.Scene.Roots);
        }

        // The first run fills the stores of resting effects. Later ones add a few at most.
        Assert.InRange(objects[2], 0, objects[1] + 10);
    }

    private static int CountObjects(ReadOnlySpan<SceneObject> among)
    {
        var count = among.Length;
        foreach (var one in among)
            count += CountObjects(one.Children);
        return count;
    }
}
