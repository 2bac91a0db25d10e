namespace Pellwicks.Tovrin.Tests.Engine.Scene;

public class LifecycleTests
{
    private static readonly List<string> Calls = [];

    private class Witness : Component
    {
        public string Mark = "unset";
        protected override void Created() => Calls.Add($"{Name} created {Mark}");
        protected override void TurnedOn() => Calls.Add($"{Name} on");
        protected override void FirstRun() => Calls.Add($"{Name} first {Mark}");
        protected override void Step(float dt) => Calls.Add($"{Name} step");
        protected override void LateStep(float dt) => Calls.Add($"{Name} late");
        protected override void TurnedOff() => Calls.Add($"{Name} off");
        protected override void Destroyed() => Calls.Add($"{Name} destroyed");
    }

    [RunOrder(-5)]
    private sealed class EarlyWitness : Witness;

    [Fact]
    public void ComponentsAreCalledInOrderThroughTheirLife()
    {
        Calls.Clear();
        using var game = new TestApp();
        var parent = game.Scene.Create("parent");
        var a = game.Scene.Create<Witness>("a", parent);
        a.Mark = "set";
        game.Add<EarlyWitness>("b");
        game.Frame();
        Assert.Equal(["a created unset", "a on", "b created unset", "b on", "b first unset", "b step", "a first set",
            "a step", "b late", "a late"], Calls);

        Calls.Clear();
        parent.ActiveSelf = false;
        game.Frame();
        parent.ActiveSelf = true;
        parent.Destroy();
        game.Frame();
        Assert.Equal(["a off", "b step", "b late", "a on", "a off", "a destroyed", "b step", "b late"], Calls);
        Assert.False(a.Exists());
        Assert.Null(game.Scene.Find("a"));
    }

    private sealed class Planner : Component
    {
        public int Count;
        public void Again()
        {
            Count++;
            CallLater(Again, 1f);
        }

        public IEnumerator<Wait> Steps(List<string> into)
        {
            into.Add("at once");
            yield return Wait.NextFrame;
            into.Add("next");
            yield return Wait.Seconds(0.5f);
            into.Add("scaled");
            yield return Wait.RealSeconds(0.5f);
            into.Add("real");
        }
    }

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.07f)]
    public void DelayedCallsAndRoutinesKeepGameTimeAndEndWithTheirObject(float frameSeconds)
    {
        using var game = new TestApp(frameSeconds);
        var planner = game.Add<Planner>();
        planner.CallLater(planner.Again, 1f);
        game.Run(3.7f);
        Assert.Equal(3, planner.Count);

        var steps = new List<string>();
        var routine = planner.Run(planner.Steps(steps));
        Assert.Equal(["at once"], steps);
        game.Frame();
        Assert.Equal(["at once", "next"], steps);
        game.App.Clock.Scale = 0f;
        game.Run(2f);
        Assert.Equal(2, steps.Count); // game time stands still
        game.App.Clock.Scale = 1f;
        game.Run(0.7f);
        game.App.Clock.Scale = 0f;
        game.Run(0.7f);
        Assert.Equal("real", steps[^1]); // real time does not
        Assert.True(routine.IsDone);

        game.App.Clock.Scale = 1f;
        planner.Owner.Destroy();
        var count = planner.Count;
        game.Run(3f);
        Assert.Equal(count, planner.Count);
    }

    private sealed class Newcomer : Component
    {
        public int FirstRuns;
        protected override void FirstRun() => FirstRuns++;
    }

    [Fact]
    public void ComponentsWithoutStepsStillHaveTheirFirstRun()
    {
        using var game = new TestApp();
        var newcomer = game.Add<Newcomer>();
        newcomer.Enabled = false;
        game.Frame();
        Assert.Equal(0, newcomer.FirstRuns);
        newcomer.Enabled = true;
        game.Run(0.1f);
        Assert.Equal(1, newcomer.FirstRuns);
    }

    [Fact]
    public void HiddenObjectsDoNotCoverOthersOfTheirName()
    {
        using var game = new TestApp();
        var parent = game.Scene.Create("parent");
        game.Scene.Create("twin", parent).ActiveSelf = false;
        var shown = game.Scene.Create("twin", parent);
        Assert.Equal(shown, game.Scene.Find("twin"));
        parent.ActiveSelf = false;
        Assert.Null(game.Scene.Find("twin"));
    }

    [Fact]
    public void AFaultInOneComponentIsLoggedAndTheNextRuns()
    {
        using var game = new TestApp { AllowFaults = true };
        game.Add<Faulty>();
        var planner = game.Add<Planner>();
        planner.CallLater(planner.Again, 0f);
        game.Frame();
        Assert.Equal(1, planner.Count);
        Assert.Equal(1, game.App.Log.Faults);
    }

    private sealed class Faulty : Component
    {
        protected override void Step(float dt) => throw new InvalidOperationException("on purpose");
    }

    private sealed class Keeper : Component
    {
        public List<string> Told = null!;
        protected override void Quitting() => Told.Add(Scene.Find("work") == null ? "too late" : "quitting");
        protected override void Destroyed() => Told.Add("destroyed");
    }

    [Fact]
    public void ComponentsHearOfTheEndWhileEverythingStillStands()
    {
        var told = new List<string>();
        using (var game = new TestApp())
        {
            game.Scene.Create("work");
            game.Add<Keeper>().Told = told;
            game.Frame();
        }

        Assert.Equal(["quitting", "destroyed"], told);
    }
}
