/*
 * Checks how an animator turns clips, states and parameters into the height of one node and into
 * calls of event methods. Each test gets a fresh body from Create, which builds the shared Puppet
 * model in the test's scene and puts a Listener beside the animator. Time then passes either by
 * frames of the game or by Advance, and the test compares the arm's local Y, the state's name or
 * the Listener's list. Advance(0f) shows the pose after a Play or CrossFade without letting time
 * pass.
 */
namespace Pellwicks.Tovrin.Tests.Engine.Animation;

/// <summary>
/// The clips' heights tell where a pose came from: Wave's height equals its time in seconds, Point
/// gives 5 all along, and Twitch adds 0.25 on a layer of its own. Changing one of them changes the
/// numbers expected below.
/// </summary>
public sealed class AnimatorTests
{
    /// <summary>
    /// Index of the arm in Nodes, in Rest and in a clip's tracks, so these must keep the same
    /// order.
    /// </summary>
    private const int Arm = 1;

    /// <summary>A body with one arm. Rest: raised by 0, "Wave": from 0 to 1 metre, "Point": always 5.</summary>
    private static Model Puppet { get; } = new()
    {
        Name = "Puppet",
        Nodes = [new("Body", -1), new("Arm", 0)],
        Rest = [new(Vector3.Zero, Quaternion.Identity, Vector3.One), new(Vector3.Zero, Quaternion.Identity, Vector3.One)],
        Parts = [],
        Clips =
        [
            Clip("Wave", 1f, [0f, 1f], new ClipEvent(0f, "Begin"), new ClipEvent(0.5f, "Half")),
            Clip("Point", 0.5f, [5f, 5f], new ClipEvent(1f, "Done")),
            Clip("Twitch", 0.2f, [0.25f, 0.25f]),
        ],
        Controller = new(
            new() { ["Point"] = ParameterKind.Trigger, ["Twitch"] = ParameterKind.Trigger, ["IsTired"] = ParameterKind.Bool,
                ["Pace"] = ParameterKind.Float },
            [
                new("Base Layer", "Wave", [new("Wave", "Wave", Loops: true), new("Point", "Point", SpeedParameter: "Pace"), new("Sleep")],
                    [new("Point", When: ["Point"], Seconds: 0f), new("Wave", From: "Point", After: 1f, Seconds: 0f),
                        new("Sleep", When: ["IsTired", "Pace < 0.5"])]),
                new("Extra", "Calm", [new("Calm"), new("Twitch", "Twitch")],
                    [new("Twitch", When: ["Twitch"], Seconds: 0f), new("Calm", From: "Twitch", After: 1f, Seconds: 0f)], Adds: true),
            ]),
    };

    /// <summary>
    /// Events arrive by name: the clip event "Half" ends in a call of Half(). Renaming a method
    /// here means renaming the event in Puppet too.
    /// </summary>
    private sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];
        public void Begin() => Heard.Add("Begin");
        public void Half() => Heard.Add("Half");
        public void Done() => Heard.Add("Done");
    }

    [Fact]
    public void PoseIsThereAtOnceAndSpeedHoldsIt()
    {
        using var game = new TestApp(frameSeconds: 0.1f);
        var (animator, arm, heard) = Create(game);
        animator.Play("Wave", time: 0.5f);
        animator.Advance(0f);
        Assert.Equal(0.5f, arm.LocalPosition.Y, 0.02f);

        animator.Speed = 0f;
        game.Run(2f);
        Assert.Equal(0.5f, arm.LocalPosition.Y, 0.02f);
        Assert.Empty(heard);

        // One frame of 0.1 s at double speed moves the clip by 0.2 s, from 0.5 to 0.7.
        animator.Speed = 2f;
        game.Frame();
        Assert.Equal(0.7f, arm.LocalPosition.Y, 0.02f);
    }

    [Fact]
    public void EveryEventOfALoopHappensOnceInEachRound()
    {
        using var game = new TestApp(frameSeconds: 0.3f); // steps are capped at 0.1 s
        var (_, _, heard) = Create(game);
        // 31 frames of at most 0.1 s make 3.1 s, which is three rounds and a little. The "Begin"
        // at time 0 of the first round is not heard, so the list starts with "Half".
        game.Run(0.3f * 31);
        Assert.Equal(["Half", "Begin", "Half", "Begin", "Half", "Begin"], heard);
    }

    [Fact]
    public void TriggersWaitAreUsedUpAndLeadBack()
    {
        using var game = new TestApp(frameSeconds: 0.05f);
        var (animator, arm, heard) = Create(game);
        // Pace is Point's speed: at 2 its clip of 0.5 s is over after 0.25 s, within the 0.3 s run
        // below.
        animator.Set("Pace", 2f);
        animator.Trigger("Point");
        Assert.Equal("Wave", animator.StateOf());
        game.Frame();
        Assert.Equal("Point", animator.StateOf());
        Assert.Equal(5f, arm.LocalPosition.Y, 0.001f);
        game.Run(0.3f); // half a second at twice the pace
        Assert.Equal("Wave", animator.StateOf());
        Assert.Equal(["Done"], heard);

        animator.Trigger("Point");
        animator.ResetTrigger("Point");
        // Sleep needs both of its conditions. With Pace still at 2 being tired is not enough; only
        // Pace 0 lets it begin.
        animator.Set("IsTired", true);
        game.Frame();
        Assert.Equal("Wave", animator.StateOf());
        animator.Set("Pace", 0f);
        game.Frame();
        Assert.Equal("Sleep", animator.StateOf());
    }

    [Fact]
    public void BlendsBeginWithWhatIsShownAndLayersAddToIt()
    {
        using var game = new TestApp(frameSeconds: 0.1f);
        var (animator, arm, _) = Create(game);
        animator.Play("Wave", time: 0.4f);
        animator.Advance(0f);
        animator.CrossFade("Base Layer.Point", seconds: 1f);
        animator.Advance(0f);
        Assert.Equal(0.4f, arm.LocalPosition.Y, 0.02f);
        animator.Set("Pace", 1f);
        animator.Advance(0.5f);
        // Halfway between 0.4 and 5 lies 2.7. The pose shown at the start is held while it fades:
        // had Wave run on to 0.9, the result would be 2.95.
        Assert.Equal(2.7f, arm.LocalPosition.Y, 0.05f);
        animator.CrossFade("Wave", seconds: 1f); // cut short in its middle
        animator.Advance(0f);
        Assert.Equal(2.7f, arm.LocalPosition.Y, 0.05f);
        animator.Advance(1f);
        // The base layer's height is read, not worked out, because only the 0.25 that Twitch puts
        // on top matters here.
        var alone = arm.LocalPosition.Y;

        animator.Trigger("Twitch");
        animator.Advance(0f);
        Assert.Equal(alone + 0.25f, arm.LocalPosition.Y, 0.02f);
    }

    [Fact]
    public void AsksByShortAndFullNamesAndIgnoresStrangers()
    {
        using var game = new TestApp();
        var (animator, _, _) = Create(game);
        Assert.True(animator.HasState("Point") && animator.HasState("Base Layer.Point"));
        // Point belongs to the base layer, so asking for it under another layer's name must fail.
        Assert.False(animator.HasState("Extra.Point") || animator.HasState("Fly"));
        Assert.True(animator.HasParameter("Pace", ParameterKind.Float));
        Assert.False(animator.HasParameter("Pace", ParameterKind.Bool) || animator.HasParameter("Fly", ParameterKind.Trigger));
        animator.Play("Fly");
        animator.Set("Fly", 1f);
        Assert.Equal("Wave", animator.StateOf());
    }

    private static (Animator Animator, SceneObject Arm, List<string> Heard) Create(TestApp game)
    {
        var body = Puppet.Create(game.Scene, "Puppet");
        return (body.Get<Animator>()!, body.Find("Arm")!, body.Add<Listener>().Heard);
    }

    /// <summary>
    /// Spreads the heights over the clip's length and moves only the arm; the body's track stays
    /// null. An event's time is a share of the length: Point's "Done" at 1 comes at the end of its
    /// 0.5 s.
    /// </summary>
    private static AnimationClip Clip(string name, float seconds, float[] heights, params ClipEvent[] events)
    {
        var tracks = new NodeTrack?[2];
        tracks[Arm] = new([.. heights.Select(height => new Vector3(0f, height, 0f))], null, null);
        return new(name, seconds, tracks) { Events = events };
    }
}
