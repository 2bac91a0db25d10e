/*
 * Keeps one layer's state and playing time and turns them into poses in two passes. Advance takes
 * a due transition, moves the time on and fires clip events; ApplyTo then samples the clip and
 * mixes the result into the pose array that the layers share. The animator advances its layers
 * before it applies the first, so events have run before poses are laid. Enter starts a blend,
 * whether a transition or the animator asks for it.
 */
namespace Tarnu.Engine;

/// <summary>
/// What one layer of an animator plays. A blend begins with the pose that is shown, whatever it is a part of, so it may be cut
/// short at any moment.
/// </summary>
internal sealed class AnimatorLayer
{
    private readonly record struct Exit(int From, int To, float After, float Seconds, AnimationCondition[] Conditions);

    private readonly Model model;
    private readonly Animator animator;
    private readonly AnimationClip?[] clips; // one for each state
    private readonly int[] speedParameters;
    private readonly Exit[] exits;
    private readonly int[] nodes; // that it moves
    /// <summary>
    /// Entry i belongs to the model's node nodes[i], not to node i.
    /// </summary>
    private readonly NodePose[] shown, before; // one for each of them
    private int state;
    private float presence, presenceBefore; // a state without a clip lets the layers below shine through
    private float blended, blendSeconds;

    public AnimatorLayer(Model model, AnimationLayer plan, Animator animator)
    {
        this.model = model;
        this.animator = animator;
        Plan = plan;
        // A clip name that the model lacks gives null too, so such a state rests like one without
        // a clip.
        clips = [.. plan.States.Select(s => s.Clip == null ? null : Array.Find(model.Clips, c => c.Name == s.Clip))];
        speedParameters = [.. plan.States.Select(s => s.SpeedParameter == null ? -1 : animator.Controller.IndexOf(s.SpeedParameter))];
        exits = [.. plan.Transitions.Select(t => new Exit(t.From == null ? -1 : plan.StateCalled(t.From), plan.StateCalled(t.To), t.After, t.Seconds,
            [.. (t.When ?? []).Select(text => new AnimationCondition(animator.Controller, text))]))];
        nodes = plan.Below == null ? model.MovingNodes : [.. model.MovingNodes.Where(node => IsBelow(node, plan.Below))];
        shown = [.. nodes.Select(node => model.Rest[node])];
        before = [.. shown];
        state = plan.StateCalled(plan.Start);
        presence = clips[state] == null ? 0f : 1f;
    }

    public AnimationLayer Plan { get; }
    public AnimationState State => Plan.States[state];
    public float Time { get; private set; }
    public float Weight { get; set; } = 1f;

    public AnimationClip? ClipOf(int state) => clips[state];

    public void Enter(int next, float seconds, float time)
    {
        // Copied once per entry, so the blend has a fixed beginning even if the last one was
        // unfinished.
        shown.CopyTo(before, 0);
        presenceBefore = presence;
        state = next;
        Time = MathF.Max(time, 0f);
        (blended, blendSeconds) = (0f, seconds);
    }

    public void Advance(float seconds, float[] parameters)
    {
        // The order of the transitions is their priority: the first that is due wins, one per
        // step.
        foreach (ref readonly var exit in exits.AsSpan())
        {
            // An exit from any state (-1) without conditions skips its own target, or it would
            // restart that state on every step.
            if ((exit.From >= 0 ? exit.From != state : exit.To == state && exit.Conditions.Length == 0) || Time < exit.After
                || !AllHold(exit.Conditions, parameters))
                continue;
            // Triggers are spent only once the whole exit is due; until then they stay set and
            // wait.
            foreach (ref readonly var condition in exit.Conditions.AsSpan())
                condition.UseUp(parameters);
            Enter(exit.To, exit.Seconds, Plan.States[exit.To].StartParameter is { } start ? animator.Get(start) : 0f);
            break;
        }

        blended += seconds;
        if (clips[state] is not { } clip)
            return;
        var speed = speedParameters[state] is >= 0 and var parameter ? parameters[parameter] : 1f;
        var from = Time;
        // Time counts in clip lengths: 0.5 seconds of a 2 second clip add 0.25. The lower bound
        // avoids dividing by zero.
        Time += seconds * speed / MathF.Max(clip.Length, 0.001f);
        if (clip.Events.Length > 0 && Time > from)
            FireBetween(clip, from, Time);
    }

    /// <summary>Lays this layer over those before it.</summary>
    public void ApplyTo(NodePose[] pose)
    {
        var clip = clips[state];
        var blend = blendSeconds > 0f ? Maths.SmoothStep(blended / blendSeconds) : 1f;
        presence = Maths.LerpUnclamped(presenceBefore, clip == null ? 0f : 1f, blend);
        // With nothing shown before, the clip is sampled unblended and presence alone fades it in.
        // Without a clip the last pose stays and fades out.
        if (clip != null)
            Sample(clip, State.Loops ? Maths.Repeat(Time, 1f) : Time, presenceBefore > 0f ? blend : 1f);
        var weight = Weight * presence;
        if (weight <= 0f)
            return;
        for (var i = 0; i < nodes.Length; i++)
        {
            var node = nodes[i];
            if (Plan.Adds)
                pose[node].Add(shown[i], model.Rest[node], weight);
            else
                pose[node].Blend(shown[i], weight);
        }
    }

    private bool IsBelow(int node, string name)
    {
        for (; node >= 0; node = model.Nodes[node].Parent)
            if (model.Nodes[node].Name == name)
                return true;
        return false;
    }

    private void Sample(AnimationClip clip, float time, float blend)
    {
        for (var i = 0; i < nodes.Length; i++)
        {
            // Starts from rest because the clip writes only what it has tracks for.
            var next = model.Rest[nodes[i]];
            clip.Sample(nodes[i], time, ref next);
            if (blend < 1f)
            {
                shown[i] = before[i];
                shown[i].Blend(next, blend);
            }
            else
                shown[i] = next;
        }
    }

    private void FireBetween(AnimationClip clip, float from, float to)
    {
        var playing = state;
        // A looping step from 0.9 to 1.2 visits rounds 0 and 1, so events at 0.95 and 0.1 fire,
        // the latter at 1.1.
        var round = State.Loops ? MathF.Floor(from) : 0f;
        for (; round < to; round++)
        {
            foreach (var clipEvent in clip.Events)
            {
                var at = round + clipEvent.Time;
                if (at > from && at <= to)
                    animator.Fire(clipEvent.Method);
                if (state != playing)
                    return; // the handler changed the state
            }

            if (!State.Loops)
                return;
        }
    }

    private static bool AllHold(AnimationCondition[] conditions, float[] parameters)
    {
        foreach (ref readonly var condition in conditions.AsSpan())
            if (!condition.Holds(parameters))
                return false;
        return true;
    }
}
