using System.Collections;
using System.Reflection;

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
        Assert.Empty(KeptAfterTheirEnd());
    }

    /// <summary>What has left the scene and still stands in a list behind a static member.</summary>
    private static IEnumerable<string> KeptAfterTheirEnd()
        => from assembly in new[] { typeof(App).Assembly, typeof(TovrinGame).Assembly }
            from type in assembly.GetTypes()
            where !type.ContainsGenericParameters
            from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            where field.FieldType is { IsGenericType: true } kind && kind.GetGenericTypeDefinition() == typeof(PerApp<>)
            let state = field.FieldType.GetProperty("Value")!.GetValue(field.GetValue(null))!
            from list in state.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Select(member => member.GetValue(state)).Append(state).OfType<IEnumerable>()
            from item in list.Cast<object>()
            where item is Component { IsDestroyed: true } or SceneObject { IsDestroyed: true }
            select $"{type.Name}: {item}";

    private static int CountObjects(ReadOnlySpan<SceneObject> among)
    {
        var count = among.Length;
        foreach (var one in among)
            count += CountObjects(one.Children);
        return count;
    }
}
