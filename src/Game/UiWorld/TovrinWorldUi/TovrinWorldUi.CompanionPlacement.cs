namespace Pellwicks.Tovrin.UiWorld;

// Finds a place for every label near its hero's head, where it covers nothing that has to be read.
public sealed partial class TovrinWorldUi
{
    private const float CreepPerSecond = 160f; // back to the head, once the way is free
    private const float LabelGap = 4f;
    private const float HeroHeight = 1.9f;

    private readonly List<Rect> companionObstacles = [];
    private Rect? heroBody; // where the player looks all the time

    /// <summary>Calls for help choose first, and are shown even where nothing is free.</summary>
    private void PlaceCompanionLabels()
    {
        CollectFixedHud();
        foreach (var label in companionLabels)
            if (label is { IsShown: true, IsRescue: true })
                PlaceCompanionLabel(label);

        AddObstacle(audioSubtitle.Rect);
        AddObstacle(targetLabel.Rect);
        if (heroBody is { } body)
            companionObstacles.Add(body);
        foreach (var bar in enemyHealthBarBounds)
            companionObstacles.Add(bar.Expand(HudPadding));
        foreach (var label in companionLabels)
            if (label is { IsShown: true, IsRescue: false })
                PlaceCompanionLabel(label);
    }

    private void FindHeroBody(Camera camera)
    {
        heroBody = null;
        var feet = game.Player.Position - Vectors.Up;
        if (!TryProject(camera.WorldToScreen(feet), out var low)
            || !TryProject(camera.WorldToScreen(feet + Vectors.Up * HeroHeight), out var high))
            return;
        var height = high.Y - low.Y;
        heroBody = Rect.FromCenter((low + high) * 0.5f, new(height * 0.7f, height));
    }

    private void CollectFixedHud()
    {
        companionObstacles.Clear();
        AddObstacle(bossPanel);
        AddObstacle(objectivePanel);
        foreach (var hud in edgeGuidanceHud)
            AddObstacle(hud);
        AddObstacle(announcement.Rect);
        AddObstacle(bossPhaseBanner);
        AddObstacle(bossPrismSweepSafetyLostPanel);
    }

    private void AddObstacle(UiRect? hud)
    {
        if (TryHudRect(hud, out var rect))
            companionObstacles.Add(rect);
    }

    /// <summary>Prefers to move with the hero as it stood. Only a blocked label looks for another place, the nearest one.</summary>
    private void PlaceCompanionLabel(CompanionLabel label)
    {
        var size = label.Backdrop.Size + new Vector2(2f * LabelGap);
        var room = safeRoot.LocalRect.Expand(-HudPadding);
        var isKnown = label.PlacedFrame == Clock.Frame - 1;
        var offset = isKnown ? label.Offset : Vector2.Zero;
        var closer = offset - Vectors.ClampLength(offset, CreepPerSecond * Clock.UnscaledDelta);
        if (!TryPlace(label.Origin + closer, out var place) && !TryPlace(label.Origin + offset, out place)
            && !TryFindWorldLabelPosition(label.Origin + offset, size, room, companionObstacles, targetLabelXs, targetLabelYs, out place))
        {
            if (!label.IsRescue)
            {
                label.Hide();
                return;
            }

            place = label.Origin;
        }

        label.Backdrop.AnchoredPosition = place;
        (label.Offset, label.PlacedFrame) = (place - label.Origin, Clock.Frame);
        companionObstacles.Add(label.Bounds.Expand(LabelGap));

        bool TryPlace(Vector2 wanted, out Vector2 place)
        {
            place = new(Fit(wanted.X, room.X + size.X * 0.5f, room.Max.X - size.X * 0.5f),
                Fit(wanted.Y, room.Y + size.Y * 0.5f, room.Max.Y - size.Y * 0.5f));
            return IsClear(Rect.FromCenter(place, size), companionObstacles);
        }
    }
}
