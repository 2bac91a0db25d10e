namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>How a role walks. Leans and turns are degrees at full amount, durations seconds.</summary>
public readonly record struct LocomotionProfile(
    float Acceleration, float Deceleration, float TurnResponse, float DirectionalResponse,
    float ForwardLean, float BackwardLean, float TurnLean, float StrafeLean, float StrafeYaw,
    float PivotDuration, float PivotYaw, float StartDuration, float StopDuration, float StartLean, float StopLean,
    float ClipRate, float StepRate, float DustSize)
{
    /// <summary>How fast the run's clip plays.</summary>
    /// <param name="pace">0 stands, 1 runs.</param>
    public float RateAt(float pace) => Maths.Lerp(0.28f, ClipRate, pace);

    public static LocomotionProfile For(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => new(8.5f, 11f, 10f, 9f, 10f, 5f, 16f, 7f, 10f, 0.2f, 18f, 0.16f, 0.18f, 6f, 5f, 1.2f, 2.55f, 0.2f),
        HeroRoleId.Zidu => new(3.8f, 5.2f, 5.5f, 5f, 5f, 3f, 8f, 4f, 6f, 0.32f, 12f, 0.26f, 0.3f, 3.5f, 4f, 0.9f, 1.75f, 0.3f),
        HeroRoleId.Nox => new(5.8f, 7.5f, 7.5f, 7f, 7f, 7f, 12f, 5.5f, 14f, 0.26f, 22f, 0.2f, 0.22f, 5f, 5.5f, 1.04f, 2.1f, 0.23f),
        _ => new(6f, 8f, 8f, 7f, 7f, 4f, 11f, 5f, 9f, 0.25f, 16f, 0.2f, 0.22f, 5f, 5f, 1f, 2f, 0.22f),
    };
}
