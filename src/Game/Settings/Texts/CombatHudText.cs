namespace Pellwicks.Tovrin.Settings;

/// <summary>The Korean copy of the combat displays. Nothing here keeps state; the screens translate it when they show it.</summary>
/// <remarks>The spans are <see cref="FrameText"/>, and hold for this frame.</remarks>
public static partial class CombatHudText
{
    public const string BossTargetLabel = "보스 표적";
    public const string TargetLocked = "표적";
    public const string TargetAttackLocked = "공격 표적";
    public const string TargetOutsideRange = "사거리 밖 · 빗나감";

    public static string RoleName(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => "루미",
        HeroRoleId.Zidu => "브람",
        HeroRoleId.Nox => "녹스",
        _ => "동료",
    };

    private static ReadOnlySpan<char> CountUp(float seconds) => FrameText.Of($"{MathF.Ceiling(Math.Max(seconds, 0f) * 10f) / 10f:0.0}초");
}
