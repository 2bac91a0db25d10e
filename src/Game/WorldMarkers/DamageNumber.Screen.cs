namespace Pellwicks.Tovrin.WorldMarkers;

// Where a number stands in the picture: in a lane of its body, and never larger than it has to be.
public sealed partial class DamageNumber
{
    private const float ReferenceHeight = 1080f;
    private const float SmallestPresentation = 0.625f;
    private const float RiseInLane = 10f; // pixels over its life

    private float PresentationScale
        => MathF.Max(App.Screen.Height / ReferenceHeight, App.IsMobile ? 0f : SmallestPresentation);

    private Vector2 ScreenSizeLimit => style.SizeLimit * PresentationScale;

    /// <summary>The part of the screen that a body's numbers cover, in pixels. Phones have no room to keep free.</summary>
    public static bool TryRecipientPresentationEnvelope(SceneObject? recipient, Camera? camera, out Rect envelope)
    {
        envelope = default;
        if (!recipient.Exists() || !camera.Exists() || recipient.Scene.App.IsMobile)
            return false;

        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var number in State.Value.Active)
        {
            if (!number.hasRecipient || number.key.Recipient != recipient.Id || !number.TryProject(camera, out var spawn, out var now))
                continue;
            var middle = new Vector2(now.X, number.PresentationY(spawn.Y));
            min = Vector2.Min(min, middle - number.ScreenSizeLimit * 0.5f);
            max = Vector2.Max(max, middle + number.ScreenSizeLimit * 0.5f);
        }

        if (min.X > max.X)
            return false;
        envelope = Rect.FromMinMax(min, max);
        return true;
    }

    private void ChooseLane()
    {
        var camera = App.IsMobile ? null : App.Graphics.GameCamera;
        while (IsLaneTaken(camera))
            lane++;
    }

    private bool IsLaneTaken(Camera? camera)
    {
        foreach (var other in State.Value.Active)
            if (other != this && other.hasRecipient && other.key.Recipient == key.Recipient && other.style == style
                && (other.lane == lane || (camera != null && WouldCover(other, camera))))
                return true;
        return false;
    }

    /// <summary>Whether the two would stand less than a lane apart, because they come from different heights.</summary>
    private bool WouldCover(DamageNumber other, Camera camera)
    {
        Vector3 mine = camera.WorldToScreen(spawnPosition), its = camera.WorldToScreen(other.spawnPosition);
        if (mine.Z <= camera.Near || its.Z <= camera.Near)
            return false;
        var pitch = style.LanePitch * PresentationScale;
        return MathF.Abs(mine.Y - its.Y + pitch * (lane - other.lane)) < MathF.Abs(pitch);
    }

    /// <summary>The lane gives the height; sideways and in depth the number goes its own way.</summary>
    private void StandInLane(Camera camera)
    {
        if (TryProject(camera, out var spawn, out var now))
            Position = camera.ScreenToWorld(now with { Y = PresentationY(spawn.Y) });
    }

    private float PresentationY(float originY)
        => originY + PresentationScale * (style.LaneOffset + style.LanePitch * lane + RiseInLane * Progress);

    private bool TryProject(Camera camera, out Vector3 spawn, out Vector3 now)
    {
        spawn = camera.WorldToScreen(spawnPosition);
        now = camera.WorldToScreen(simulatedPosition);
        return spawn.Z > camera.Near && now.Z > camera.Near;
    }

    private void KeepSmall(Camera camera)
    {
        var depth = camera.WorldToScreen(Position).Z;
        if (depth <= camera.Near)
            return;
        var pixelsPerMeter = camera.PixelSize.Y * 0.5f / (MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians) * depth);
        var size = label.Size * (Owner.LocalScale.X * pixelsPerMeter);
        var limit = ScreenSizeLimit;
        Owner.LocalScale *= MathF.Min(1f, MathF.Min(limit.X / MathF.Max(size.X, 1f), limit.Y / MathF.Max(size.Y, 1f)));
    }
}
