/*
 * Follows one action bound to two devices through six frames, with a component writing down what
 * it sees in Step and again in LateStep.
 */
namespace Pellwicks.Tovrin.Tests.Input;

public class ActionTests
{
    [Fact]
    public void PressHoldsForExactlyOneFrameUpToItsLateSteps()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        var attack = new ActionMap(input, "Test").Add("Attack").Bind("<Keyboard>/space").Bind("<Gamepad>/buttonSouth");
        attack.Enabled = true;
        var watcher = game.Add<Watcher>();
        watcher.Action = attack;

        game.Frame();
        input.Press(Key.Space);
        Assert.False(attack.WasPressed); // nothing changes between two frames
        game.Frame();
        game.Frame();
        input.Release(Key.Space);
        game.Frame();
        input.Tap(Key.Space); // down and up again before the frame
        game.Frame();
        game.Frame();

        Assert.Equal("-- PP HH -- PP --", watcher.Seen.Trim());
    }

    /// <summary>
    /// Adds one group to Seen for each frame, first the sign from Step, then the one from LateStep.
    /// "PP" thus means that the press was still seen in the late step.
    /// </summary>
    private sealed class Watcher : Component
    {
        public InputAction Action = null!;
        public string Seen = "";

        protected override void Step(float dt) => Seen += " " + Sign;

        protected override void LateStep(float dt) => Seen += Sign;

        private string Sign => Action.WasPressed ? "P" : Action.IsHeld ? "H" : "-";
    }
}
