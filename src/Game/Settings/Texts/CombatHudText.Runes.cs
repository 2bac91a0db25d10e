/*
 * Words what happens to a boss rune and how far the three roles have charged the joint strike.
 * RuneResultTitle and RuneResult take the same hit, dodged and intercepted flags, and in both a
 * dodge outranks a hit, so title and line agree when given the same flags.
 */
namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    public static ReadOnlySpan<char> RuneLane(BossRuneLaneKind kind, HeroRoleId role, string direction)
        => kind == BossRuneLaneKind.Target
            ? FrameText.Of($"◇ [{direction}] {RoleName(role)} 표적\n선 밖으로 회피")
            : FrameText.Of($"━━ [{direction}] 압박 경로\n진입 금지");

    public static ReadOnlySpan<char> RuneTargetHandoff(HeroRoleId role, bool acquired)
        => FrameText.Of($"[{RoleName(role)} 대상 룬] {(acquired ? "표적 획득 · 안전 경로로 이동" : "표적 해제 · 동료 지원")}");

    public static ReadOnlySpan<char> RuneTargetHandoffDowned(HeroRoleId role)
        => FrameText.Of($"[{RoleName(role)} 대상 룬] 표적 해제 · 소생 대기");

    public static string RuneResultTitle(bool hit, bool dodged, bool intercepted)
    {
        if (dodged)
            return intercepted ? "동료 차단 회피" : "룬 회피";
        if (!hit)
            return "룬 소멸";
        return intercepted ? "동료 차단" : "룬 피격";
    }

    public static ReadOnlySpan<char> RuneResult(HeroRoleId target, HeroRoleId? resolved, bool hit, bool dodged, bool intercepted)
    {
        // Without a resolver the generic word for an ally stands in. The arms below cover all
        // eight flag combinations without a default; Zidu's rune, dodged by an intercepting Ridu,
        // reads "[브람 대상 룬] 루미 차단 · 피해 없음".
        var resolver = resolved is { } role ? RoleName(role) : "동료";
        var outcome = (dodged, hit, intercepted) switch
        {
            (true, _, true) => FrameText.Of($"{resolver} 차단 · 피해 없음"),
            (true, _, false) => "회피 · 피해 없음",
            (false, false, _) => "소멸 · 해당 룬 종료",
            (false, true, true) => FrameText.Of($"{resolver} 차단 · 피격"),
            (false, true, false) => "피격 · 위치 이동",
        };
        return FrameText.Of($"[{RoleName(target)} 대상 룬] {outcome}");
    }

    public static string RuneOutcome(BossRuneAdaptReason reason) => reason switch
    {
        BossRuneAdaptReason.Hit => "룬 피격",
        BossRuneAdaptReason.DirectDodge => "룬 회피",
        BossRuneAdaptReason.AllyIntercept => "동료가 룬 차단",
        _ => "룬 결과",
    };

    /// <summary>How many roles have charged the joint strike, and which are still needed.</summary>
    /// <param name="mask">One bit for each role that has charged it.</param>
    public static ReadOnlySpan<char> RoleSynergyCharge(byte mask, float remaining)
    {
        if (mask == 0)
            return "";
        // Bits above the lowest three are not counted. The list below matches this count only
        // while Ridu to Nox hold the values 0 to 2: mask 5 gives 2/3 and names the role of bit 1.
        var charged = BitOperations.PopCount(mask & 7u);
        var text = FrameText.Of($"삼중 연계 {charged}/3 · {remaining:0.0}초");
        if (charged == 3)
            return text;
        var separator = " · 필요 ";
        for (var role = HeroRoleId.Ridu; role <= HeroRoleId.Nox; role++)
        {
            if ((mask & 1 << (int)role) != 0)
                continue;
            text = FrameText.Of($"{text}{separator}{RoleName(role)}");
            // The first missing role follows the heading; later ones join with a plus sign.
            separator = " + ";
        }

        return text;
    }
}
