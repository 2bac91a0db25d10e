using System.Globalization;

namespace Pellwicks.Tovrin.World;

// The hero's introduction: from the picture in which it was chosen, around the hero, to the view of the fight.
public sealed partial class FollowCamera
{
    private const float IntroFieldOfView = 42f;
    private const float IntroLookHeight = 1.15f; // above the floor; above the root, the hero would sink behind the title
    private const float IntroStartYaw = 150f;
    private const float IntroFaceYaw = 180f; // where it lingers: any farther round, and a companion would stand before the hero
    private const float LargestBridgeError = 0.045f;

    private static readonly Vector3 IntroOffset = new(0f, 2.8f, -6.2f);

    private float introDuration;
    private float introRemaining;
    private double introStartTime;
    private Vector3 introBridgePosition;
    private Quaternion introBridgeRotation = Quaternion.Identity;

    /// <summary>The first picture shows the hero as large and as high as the choice did.</summary>
    public bool HeroIntroBridgeReady { get; private set; }

    // Parts of the picture's height by which the first picture differs from that of the choice.
    public float HeroIntroBridgeHeightError { get; private set; } = 1f;
    public float HeroIntroBridgeCenterError { get; private set; } = 1f;
    public string HeroIntroBridgeDiagnostic { get; private set; } = "unavailable";

    /// <summary>Orbits the hero, starting from the framing in which it was chosen.</summary>
    /// <param name="sourceViewportHeight">The hero's height in that picture, 0 to 1.</param>
    /// <param name="sourceCenterY">The height of its centre there, 0 to 1.</param>
    public void PlayHeroIntro(float duration, float sourceViewportHeight, float sourceCenterY)
    {
        introDuration = introRemaining = duration;
        introStartTime = Clock.UnscaledTime;
        PrepareHeroIntroBridge(sourceViewportHeight, sourceCenterY);
    }

    private void StepHeroIntro(Vector3 hero)
    {
        var elapsed = (float)(Clock.UnscaledTime - introStartTime);
        introRemaining = MathF.Max(0f, introDuration - elapsed);
        var progress = Maths.Clamp01(elapsed / MathF.Max(introDuration, 0.01f));
        var closing = Maths.SmoothStep((progress - 0.62f) / 0.38f);
        var yaw = Maths.SmoothStep(IntroStartYaw, IntroFaceYaw, progress / 0.62f) + (360f - IntroFaceYaw) * closing;
        var position = hero + Vectors.Lerp(IntroOffset, CombatOffset, closing).Turned(yaw);
        var lookPoint = Vectors.Lerp(ArenaFloor.Below(hero, IntroLookHeight), hero + Vectors.Up * CombatLookHeight, closing);
        var rotation = Rotations.Look(lookPoint - position);

        var leaving = HeroIntroBridgeReady ? Maths.SmoothStep(progress / 0.28f) : 1f;
        Owner.SetPlacement(
            Vectors.Lerp(introBridgePosition, position, leaving), Rotations.Slerp(introBridgeRotation, rotation, leaving));
        CaptureBasePose(hero);
        SetFieldOfView(Maths.Lerp(IntroFieldOfView, RestingFieldOfView, closing));
    }

    private void PrepareHeroIntroBridge(float sourceViewportHeight, float sourceCenterY)
    {
        HeroIntroBridgeReady = false;
        HeroIntroBridgeHeightError = HeroIntroBridgeCenterError = 1f;
        if (!Target.Exists() || !attachedCamera.Exists() || sourceViewportHeight <= 0.01f)
        {
            HeroIntroBridgeDiagnostic = "source:unavailable";
            return;
        }

        if (!Target.TryGet<CharacterVisual>(out var visual))
        {
            HeroIntroBridgeDiagnostic = "visual:missing";
            return;
        }

        Vector3 ground = visual.PresentationGroundPosition, head = visual.PresentationHeadPosition, middle = (ground + head) * 0.5f;
        var wantedCenter = Math.Clamp(sourceCenterY, 0.42f, App.IsMobile ? 0.56f : 0.62f);
        var wantedHeight = Math.Clamp(sourceViewportHeight, 0.38f, 0.7f);
        attachedCamera.FieldOfView = IntroFieldOfView;
        Position = Target.Position + IntroOffset.Turned(IntroStartYaw);
        Owner.LookAt(middle);

        for (var attempt = 0; attempt < 4; attempt++)
        {
            var seen = Measure(attachedCamera, ground, head);
            var tooSmall = 1f - MathF.Max(seen.Height, 0.01f) / wantedHeight;
            Position += Forward * Math.Clamp(MathF.Max(seen.Depth, 1f) * tooSmall, -1.5f, 1.5f);
            Owner.LookAt(middle);
        }

        // Looking down lifts the hero in the picture.
        var lift = wantedCenter - Measure(attachedCamera, ground, head).Center;
        var pitch = MathF.Atan(MathF.Tan(IntroFieldOfView * 0.5f * Maths.DegreesToRadians) * 2f * lift) * Maths.RadiansToDegrees;
        Owner.Rotate(pitch, 0f, 0f);
        (introBridgePosition, introBridgeRotation) = (Position, Rotation);

        var result = Measure(attachedCamera, ground, head);
        HeroIntroBridgeHeightError = MathF.Abs(result.Height - wantedHeight);
        HeroIntroBridgeCenterError = MathF.Abs(result.Center - wantedCenter);
        HeroIntroBridgeReady = HeroIntroBridgeHeightError <= LargestBridgeError && HeroIntroBridgeCenterError <= LargestBridgeError
            && result.NearestDepth > 0f;
        HeroIntroBridgeDiagnostic = string.Create(CultureInfo.InvariantCulture,
            $"height:{result.Height:0.000}/{wantedHeight:0.000} center:{result.Center:0.000}/{wantedCenter:0.000} "
            + $"error:{HeroIntroBridgeHeightError:0.000}/{HeroIntroBridgeCenterError:0.000}");
        CaptureBasePose(Target.Position);
    }

    /// <summary>How a body from ground to head lies in the picture.</summary>
    private static (float Height, float Center, float Depth, float NearestDepth) Measure(Camera camera, Vector3 ground, Vector3 head)
    {
        Vector3 low = camera.WorldToViewport(ground), high = camera.WorldToViewport(head);
        return (MathF.Abs(high.Y - low.Y), (high.Y + low.Y) * 0.5f, (high.Z + low.Z) * 0.5f, MathF.Min(high.Z, low.Z));
    }
}
