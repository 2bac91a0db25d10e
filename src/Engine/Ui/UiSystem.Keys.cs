namespace Tarnu.Engine;

public sealed partial class UiSystem
{
    private const float StickThreshold = 0.5f;

    private readonly List<UiSelectable> candidates = [];
    private KeyRepeat moves;
    private DoublePress doubleSubmit;

    private void ProcessKeys()
    {
        var navigation = app.Input.Navigation;
        var direction = DirectionOf(navigation.Move.Direction);
        var isMoving = moves.IsDue(direction, app.Clock.UnscaledTime, out var isRepeat);
        if (DirectionOf(navigation.Move.TappedDirection) is { } tapped)
            (direction, isMoving, isRepeat) = (tapped, true, false);
        doubleSubmit.BeginFrame(app.Clock.UnscaledTime);
        if (isMoving || navigation.Cancel.WasPressed)
            doubleSubmit = default; // whoever has pressed something else since means it
        if (Edited is { } edited)
        {
            var isSubmitted = navigation.Submit.WasPressed; // by a pad: the field has the keys for itself
            if (isMoving)
                edited.Turn(direction!.Value);
            app.Scene.Guard(edited, static c => c.Edit());
            if (isSubmitted)
                app.Scene.Guard(edited, static c => c.StopEditing());
            return;
        }

        if (!IsNavigable)
            return;
        if (Selected is not { IsUsable: true } selected)
        {
            if (isMoving && FindDefaultControl?.Invoke() is { IsUsable: true } first)
                Selected = first;
            return;
        }

        // In one long frame a player presses an arrow and then submits, never the other way round.
        var submits = navigation.Submit.WasPressed && !IgnoresPress() && (selected.TakesDoubleClicks || !doubleSubmit.IsSecond(app.Clock));
        if (isMoving && !(submits && isRepeat))
            Move(selected, direction!.Value, isRepeat);
        if (submits && Selected is { IsUsable: true } chosen)
        {
            doubleSubmit.Begin(app.Clock.UnscaledTime);
            chosen.Flash();
            app.Scene.Guard(chosen, static c => c.Submitted());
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
        var bestDistance = float.PositiveInfinity;
        foreach (var candidate in candidates)
        {
            if (candidate == from || !candidate.IsUsable)
                continue;
            var distance = Distance(start, candidate.Rect.ScreenRect, direction);
            if (distance < bestDistance && IsReachable(candidate))
                (best, bestDistance) = (candidate, distance);
        }

        return best;
    }

    /// <summary>How far one control lies from another in a direction. What stands in line comes before all that lies aside.</summary>
    private float Distance(Rect from, Rect to, UiDirection direction)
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
        return ahead + 3f * aside + 0.1f * offCenter + (aside > 0f ? app.Screen.Width : 0f);

        static float Gap(float a, float aLength, float b, float bLength) => MathF.Max(MathF.Max(b - (a + aLength), a - (b + bLength)), 0f);
    }

    /// <summary>What another panel covers, a pad must not reach either.</summary>
    private bool IsReachable(UiSelectable control) => ObjectAt(control.Rect.ScreenRect.Center)?.IsWithin(control.Owner) == true;

    private static UiDirection? DirectionOf(Vector2 move)
    {
        if (MathF.Max(MathF.Abs(move.X), MathF.Abs(move.Y)) < StickThreshold)
            return null;
        if (MathF.Abs(move.X) > MathF.Abs(move.Y))
            return move.X > 0f ? UiDirection.Right : UiDirection.Left;
        return move.Y > 0f ? UiDirection.Up : UiDirection.Down;
    }
}
