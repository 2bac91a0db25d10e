namespace Pellwicks.Tovrin.NetParty;

/// <summary>Carries the place of a hero or an enemy, no more finely than a player can see.</summary>
public sealed class TovrinNetworkTransform : NetworkTransform
{
    public const float PositionDeltaThreshold = 0.025f;
    public const float RotationDeltaThreshold = 1.5f;
    public const float InterpolationBound = 0.12f;

    protected override void Created()
        => (PositionThreshold, YawThresholdDegrees, LongestInterpolation) = (PositionDeltaThreshold, RotationDeltaThreshold, InterpolationBound);
}
