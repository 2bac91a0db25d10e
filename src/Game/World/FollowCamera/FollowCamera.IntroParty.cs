using System.Globalization;

namespace Pellwicks.Tovrin.World;

// Two companions stand beside the hero in the first picture of its introduction.
public sealed partial class FollowCamera
{
    private const float CompanionBodyCenter = 0.52f; // of the way from the ground to the head
    private const float CompanionBehind = 1.3f; // any nearer, and the orbiting camera would find it in front of the hero

    public bool HeroIntroPartyStagingReady { get; private set; }
    public int HeroIntroPartyStagingRoleMask { get; private set; }

    /// <summary>Between the two companions, in parts of the picture's width.</summary>
    public float HeroIntroPartyMinimumSpacing { get; private set; }

    public int HeroIntroPartyIdlePresentations { get; private set; }
    public string HeroIntroPartyStagingDiagnostic { get; private set; } = "unavailable";

    /// <summary>Places the companions in the picture.</summary>
    public void StageHeroIntroParty(IReadOnlyList<CoopCompanion> companions)
    {
        HeroIntroPartyStagingReady = false;
        HeroIntroPartyStagingRoleMask = HeroIntroPartyIdlePresentations = 0;
        HeroIntroPartyMinimumSpacing = 0f;
        if (!HeroIntroBridgeReady || !Target.Exists() || !attachedCamera.Exists() || companions.Count != 2)
        {
            HeroIntroPartyStagingDiagnostic = "party:unavailable";
            return;
        }

        var hero = Target.Position;
        var away = (hero - introBridgePosition).FlatDirection(otherwise: Vectors.Forward);
        var right = Vector3.Cross(Vectors.Up, away).Normalized();
        for (var i = 0; i < 2; i++)
            if (companions[i] is { Role: not null } companion && companion.Exists())
                StageCompanion(companion, hero + right * (i == 0 ? -1.7f : 1.7f) + away * CompanionBehind, -away, i == 0 ? 0.24f : 0.76f);

        MeasureParty(attachedCamera, companions);
    }

    private void StageCompanion(CoopCompanion companion, Vector3 place, Vector3 facing, float viewportX)
    {
        companion.Owner.SetPlacement(place, Rotations.Look(facing));
        HeroIntroPartyStagingRoleMask |= 1 << (int)companion.Role.Id;
        if (companion.Get<CharacterVisual>() is not { } visual)
            return;
        visual.PlayHeroIntroCompanionIdle();
        HeroIntroPartyIdlePresentations++;
        FrameHeroIntroCompanion(companion, attachedCamera!, viewportX);
    }

    /// <summary>Moves a companion sideways until it stands at its place in the picture.</summary>
    private static void FrameHeroIntroCompanion(CoopCompanion companion, Camera camera, float viewportX)
    {
        for (var attempt = 0; attempt < 4; attempt++)
        {
            var (ground, head) = BodyOf(companion);
            var middle = Vector3.Lerp(ground, head, CompanionBodyCenter);
            var seen = camera.WorldToViewport(middle);
            if (seen.Z <= 0.1f)
                return;
            var wanted = camera.ViewportToWorld(seen with { X = viewportX });
            companion.Position += Vectors.ClampLength((wanted - middle).Flat(), 2.2f);
        }
    }

    private void MeasureParty(Camera camera, IReadOnlyList<CoopCompanion> companions)
    {
        Span<float> centers = stackalloc float[2];
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        for (var i = 0; i < 2; i++)
        {
            if (!companions[i].Exists())
                continue;
            var (ground, head) = BodyOf(companions[i]);
            centers[i] = camera.WorldToViewport(Vector3.Lerp(ground, head, CompanionBodyCenter)).X;
            foreach (var point in (ReadOnlySpan<Vector3>)[camera.WorldToViewport(ground), camera.WorldToViewport(head)])
                (min, max) = (Vector2.Min(min, new(point.X, point.Y)), Vector2.Max(max, new(point.X, point.Y)));
        }

        HeroIntroPartyMinimumSpacing = MathF.Abs(centers[1] - centers[0]);
        HeroIntroPartyStagingReady = centers[0] is >= 0.08f and <= 0.4f && centers[1] is >= 0.6f and <= 0.92f
            && min.Y >= 0.06f && max.Y <= 0.94f && HeroIntroPartyStagingRoleMask != 0
            && HeroIntroPartyMinimumSpacing >= 0.38f && HeroIntroPartyIdlePresentations == 2;
        HeroIntroPartyStagingDiagnostic = string.Create(CultureInfo.InvariantCulture,
            $"roles:{HeroIntroPartyStagingRoleMask} x:{centers[0]:0.000}/{centers[1]:0.000} spacing:{HeroIntroPartyMinimumSpacing:0.000} "
            + $"bounds:{min.X:0.000}/{min.Y:0.000}-{max.X:0.000}/{max.Y:0.000} idle:{HeroIntroPartyIdlePresentations}/2");
    }

    private static (Vector3 Ground, Vector3 Head) BodyOf(CoopCompanion companion) => companion.Get<CharacterVisual>() is { } visual
        ? (visual.PresentationGroundPosition, visual.PresentationHeadPosition)
        : (companion.Position, companion.Position + Vectors.Up * 1.6f);
}
