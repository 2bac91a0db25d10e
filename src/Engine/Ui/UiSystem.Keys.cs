namespace Tarnu.Engine;

public sealed partial class UiSystem
{
    private const float StickThreshold = 0.5f;
    private const UiKeys Repeating = UiKeys.Left | UiKeys.Right | UiKeys.Backspace | UiKeys.Delete;

    private readonly List<UiSelectable> candidates = [];
    private KeyRepeat moves = new(pause: 0.4f, interval: 0.12f);
    private KeyRepeat edits = new(pause: 0.4f, interval: 0.035f);
    private UiKeys heldKeys;
    private bool wasSubmitHeld;

    private void ProcessKeys(in UiInput input)
    {
        // Looked at in every frame, so that the key that begins or ends the editing of a text does nothing else.
        var time = app.Clock.UnscaledTime;
        var pressed = input.Keys & ~heldKeys;
        heldKeys = input.Keys;
        if (edits.IsDue((int)(input.Keys & Repeating), time, out var isRepeat) && isRepeat)
            pressed |= input.Keys & Repeating;
        var submits = input.Submit && !wasSubmitHeld;
        wasSubmitHeld = input.Submit;
        var direction = DirectionOf(input.Move);
        var moving = moves.IsDue(direction is { } held ? (int)held + 1 : 0, time, out isRepeat);

        if (Edited is { } edited)
        {
            Guard(edited, pressed, input.Text);
            return;
        }

        if (!IsNavigable || Selected is not { IsUsable: true } selected)
            return;
        if (submits)
        {
            selected.Flash();
            app.Scene.Guard(selected, static c => ((UiSelectable)c).Submitted());
        }
        else if (moving)
        {
            Move(selected, direction!.Value, isRepeat);
        }
    }

    private void Guard(UiTextField edited, UiKeys pressed, ReadOnlySpan<char> text)
    {
        try
        {
            edited.Edit(pressed, heldKeys.HasFlag(UiKeys.Shift), text);
        }
        catch (Exception fault)
        {
            app.Log.Fault(fault, edited);
        }
    }

    private void Move(UiSelectable from, UiDirection direction, bool isRepeat)
    {
        try
        {
            if (!from.Moved(direction, isRepeat) && Neighbour(from, direction) is { IsUsable: true } next)
                Selected = next;
        }
        catch (Exception fault)
        {
            app.Log.Fault(fault, from);
        }
    }

    /// <summary>The control that a direction leads to.</summary>
    public UiSelectable? Neighbour(UiSelectable from, UiDirection direction)
    {
        if (from.Navigation.IsExplicit)
            return from.Navigation[direction].Exists() ? from.Navigation[direction] : null;

        candidates.Clear();
        app.Scene.FindAll(candidates);
        var start = from.Rect.ScreenRect;
        UiSelectable? best = null;
        var bestWay = float.PositiveInfinity;
        foreach (var candidate in candidates)
        {
            if (candidate == from || !candidate.IsUsable)
                continue;
            var way = Way(start, candidate.Rect.ScreenRect, direction);
            if (way < bestWay && IsReachable(candidate))
                (best, bestWay) = (candidate, way);
        }

        return best;
    }

    /// <summary>How far one control lies from another in a direction. What lies aside counts as farther.</summary>
    private static float Way(Rect from, Rect to, UiDirection direction)
    {
        var isVertical = direction is UiDirection.Up or UiDirection.Down;
        var isBackward = direction is UiDirection.Down or UiDirection.Left;
        var (ahead, aside) = isVertical
            ? (Gap(from.Y, from.Height, to.Y, to.Height), Gap(from.X, from.Width, to.X, to.Width))
            : (Gap(from.X, from.Width, to.X, to.Width), Gap(from.Y, from.Height, to.Y, to.Height));
        var between = to.Center - from.Center;
        var along = (isVertical ? between.Y : between.X) * (isBackward ? -1f : 1f);
        if (along <= 0f || (ahead == 0f && aside > 0f))
            return float.PositiveInfinity; // behind, or only beside
        var offCenter = MathF.Abs(isVertical ? between.X : between.Y);
        return ahead + 3f * aside + 0.1f * offCenter;

        static float Gap(float a, float aLength, float b, float bLength) => MathF.Max(MathF.Max(b - (a + aLength), a - (b + bLength)), 0f);
    }

    /// <summary>What another panel covers, a pad must not reach either.</summary>
    private bool IsReachable(UiSelectable control) => IsWithin(ObjectAt(control.Rect.ScreenRect.Center), control.Owner);

    private static UiDirection? DirectionOf(Vector2 move)
    {
        if (MathF.Max(MathF.Abs(move.X), MathF.Abs(move.Y)) < StickThreshold)
            return null;
        if (MathF.Abs(move.X) > MathF.Abs(move.Y))
            return move.X > 0f ? UiDirection.Right : UiDirection.Left;
        return move.Y > 0f ? UiDirection.Up : UiDirection.Down;
    }
}
