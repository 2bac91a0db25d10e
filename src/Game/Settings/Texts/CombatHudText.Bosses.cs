/*
 * Words the boss side of the combat HUD in Korean: names, titles, phases, weak points, sweeps,
 * executions, the trinity rune and the victory line. The methods hold no state of their own; the
 * caller passes the fight's current values and gets the text for that moment. Short pieces such as
 * the poise, exposure and countdown texts are also nested inside the longer lines, so rewording
 * one changes every line built on it. Text with changing values goes through FrameText.Of, while
 * fixed wording is returned as it is.
 */
namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    public const string BossRecoveryTitle = "보스 공격 완화";
    public const string BossResumeTitle = "보스 공격 재개";
    public const string BossAdaptTitle = "보스 후속 공격";
    public const string FinisherTitle = "합동 마무리";
    public const string TrinityClearTitle = "삼중 룬 성공";
    public const string TrinityBreakTitle = "삼중 룬 실패";
    public const string ExecutionTitle = "처형 기회";
    public const string ExecutionTimeoutTitle = "처형 실패";
    /// <summary>
    /// The 4% is plain text, not read from the rule that heals the boss, so the two have to be
    /// changed together.
    /// </summary>
    public const string ExecutionTimeout = $"{ExecutionTimeoutTitle} · 보스 체력 4% 회복 · 반격 주의";
    public const string SweepArrival = "회피 위치 도착 · 위치 유지";
    public const string SweepHoldWarning = "프리즘 회전 · 안전 구역 유지";
    public const string SweepFloorConflict = "바닥 위험 중첩 · 회전 공격도 회피";
    public const string SweepInsideWarning = "프리즘 회전 · 공격 범위 안 · 즉시 회피";

    /// <summary>The Korean name of a boss of whom a text tells only the English one; other texts stay as they are.</summary>
    public static ReadOnlySpan<char> BossName(ReadOnlySpan<char> name)
    {
        // The match is exact, including case. A boss without a Korean name keeps the name that was
        // passed in.
        for (var i = 0; i < EnemyCatalog.All.Count; i++)
            if (name.SequenceEqual(EnemyCatalog.All[i].DisplayName))
                return EnemyCatalog.All[i].KoreanName ?? name;
        return name;
    }

    public static string RewardName(string name) => name switch
    {
        "WARDEN PRISM" => "수호자 프리즘",
        "ASCENDANT RELIC" => "승천 유물",
        _ => name,
    };

    public static ReadOnlySpan<char> BossPhaseTitle(string? name, int phase) => FrameText.Of($"{name}  //  {phase}단계");

    /// <summary>
    /// Phase 3 and up share the first line; phase 2 and anything lower get the second.
    /// </summary>
    public static string BossPhaseSubtitle(int phase) => phase > 2 ? "균열이 전장을 잠식합니다" : "보스의 핵이 깨어납니다";

    public static ReadOnlySpan<char> BossArrival(string? name) => FrameText.Of($"⚠ {name} · 균열 보스 접근");

    /// <summary>
    /// Only zero or less counts as broken: 0.42 reads 균형 42%, and 0.004 still reads 균형 0%.
    /// </summary>
    public static ReadOnlySpan<char> BossPoise(float fraction) => fraction <= 0f ? "균형 붕괴" : FrameText.Of($"균형 {fraction * 100f:0}%");

    public static ReadOnlySpan<char> BossExposure(float remaining) => FrameText.Of($"약점 노출 {remaining:0.0}초");

    public static ReadOnlySpan<char> BossState(bool exposed, float remaining, float poise, bool warning, ReadOnlySpan<char> action)
    {
        var state = BossPoise(poise);
        // With 2.4 seconds left and no poise this gives "약점 노출 2.4초 · 균형 붕괴".
        if (exposed)
            state = FrameText.Of($"{BossExposure(remaining)} · {state}");
        // Comes before the hint below, so an exposed boss with a warned attack shows that attack
        // and no invitation to strike from the front.
        if (warning)
            return FrameText.Of($"{action}\n{state}");
        return exposed ? FrameText.Of($"{state} · 정면 공격 기회") : state;
    }

    public static ReadOnlySpan<char> BossRecovery(bool held)
        => FrameText.Of($"{BossRecoveryTitle} · 동료 소생 · {(held ? "후속 공격 보류" : "공격 압박 감소")}");

    public static ReadOnlySpan<char> BossResume(float remaining)
        => remaining > 0f ? FrameText.Of($"{BossResumeTitle} · 대열 정비 · 공격까지 {remaining:0.0}초") : BossResumeTitle + " · 공격 임박 · 대열 정비";

    public static ReadOnlySpan<char> TargetRiftMark(float remaining) => FrameText.Of($"균열 표식 {remaining:0.0}초 · 루미 폭발 가능");

    public static ReadOnlySpan<char> TargetElite(EliteModifier modifier, float shieldFraction)
    {
        var kind = modifier switch
        {
            EliteModifier.Charger => "돌격형",
            EliteModifier.Bulwark => "방어형",
            EliteModifier.Volatile => "폭발형",
            _ => "정예",
        };
        return shieldFraction > 0f ? FrameText.Of($"정예 · {kind} · 보호막 {shieldFraction * 100f:0}%") : FrameText.Of($"정예 · {kind}");
    }

    /// <summary>
    /// The flags may overlap: boss wins over specialist, and specialist over elite.
    /// </summary>
    public static ReadOnlySpan<char> Purification(bool boss, bool specialist, bool elite, int reward)
        => FrameText.Of($"{(boss ? "보스 정화" : specialist ? "중간 보스 정화" : elite ? "정예 정화" : "적 정화")} · 파편 +{reward}");

    public static ReadOnlySpan<char> SweepMove(string quadrant) => FrameText.Of($"{quadrant} 구역으로 이동");

    /// <summary>
    /// Anything under 0.1, zero and negative values included, gets the fixed wording and never
    /// reaches CountUp.
    /// </summary>
    public static ReadOnlySpan<char> SweepWarningRemaining(float remaining)
        => remaining < 0.1f ? "예고 0.1초 미만" : FrameText.Of($"예고 {CountUp(remaining)}");

    public static ReadOnlySpan<char> SweepReturn(string quadrant, float distance, float remaining, bool compact)
        => FrameText.Of($"안전 구역 이탈 · {quadrant} 복귀\n{(compact ? "" : "거리 ")}{distance:0.0}m · {SweepWarningRemaining(remaining)}");

    public static ReadOnlySpan<char> ExecutionRemaining(float remaining) => FrameText.Of($"남은 {CountUp(remaining)}");

    public static ReadOnlySpan<char> ExecutionOpportunity(float remaining)
        => FrameText.Of($"{ExecutionTitle} · 보스 집중 공격 · {ExecutionRemaining(remaining)}");

    public static ReadOnlySpan<char> ExecutionState(float remaining)
        => FrameText.Of($"{ExecutionTitle} · {ExecutionRemaining(remaining)}\n약점 노출 · 보스 집중 공격");

    public static ReadOnlySpan<char> TrinityResult(bool cleared, string? followUp)
    {
        // Null and empty both select the default outcome. Its seconds and percentages are literal
        // text, to be kept in step with the fight's rules by hand.
        if (string.IsNullOrEmpty(followUp))
            followUp = cleared ? "약점 노출 +2.4초 · 파티 체력 5% 회복" : "약점 봉쇄 · 보스 체력 3% 회복";
        return FrameText.Of($"{(cleared ? TrinityClearTitle : TrinityBreakTitle)} · {followUp}");
    }

    public static ReadOnlySpan<char> VictoryAnnouncement(bool finishing, bool collected, bool attracting, string? boss, string reward, int shards)
    {
        // The order decides when several flags are set: the finisher hides the reward, and a
        // collected reward hides one still being drawn in. With none set, the purified boss is
        // named.
        if (finishing)
            return $"{FinisherTitle} · RIDU · ZIDU · NOX";
        if (collected)
            return FrameText.Of($"보상 획득 · {RewardName(reward)} · 파편 +{shards}");
        return attracting
            ? FrameText.Of($"보상 회수 중 · {RewardName(reward)}")
            : FrameText.Of($"보스 정화 · {boss} · 파편 +{shards}");
    }
}
