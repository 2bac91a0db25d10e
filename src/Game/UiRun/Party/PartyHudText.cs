namespace Pellwicks.Tovrin.UiRun;

/// <summary>The Korean copy of the party's rows.</summary>
public static class PartyHudText
{
    /// <summary>What is worth telling about a standing companion; empty when all is well.</summary>
    public static ReadOnlySpan<char> CompanionStatus(bool downed, bool guarding, bool shielded, float shield, float healthFraction)
    {
        if (downed)
            return "";
        if (guarding)
            return "방어 중";
        if (shielded)
            return FrameText.Of($"방어막 {shield:0.0}초");
        return healthFraction < 0.985f ? FrameText.Of($"체력 {healthFraction * 100f:0}%") : "";
    }

    public static ReadOnlySpan<char> Downed(float progress, float remaining, string? rescuer)
    {
        var text = FrameText.Of($"쓰러짐 · 소생 {RescueHudText.ProgressPercent(progress)}% · 남은 시간 {remaining:0.0}초");
        return string.IsNullOrWhiteSpace(rescuer) ? text : FrameText.Of($"{text}\n{rescuer} · 소생 중");
    }

    public static ReadOnlySpan<char> Interrupted(string reason) => reason switch
    {
        "MOVED" => "소생 중단 · 이동",
        "ACTION" => "소생 중단 · 다른 행동",
        "HIT" => "소생 중단 · 피격",
        _ => FrameText.Of($"소생 중단 · {reason}"),
    };

    /// <summary>Everyone is down, and the party waits for a rescuer who may come back.</summary>
    public static ReadOnlySpan<char> Defeat(NetworkPartyDefeatPhase phase, string rescuer, float remaining)
    {
        var name = FrameText.Upper(rescuer.AsSpan().Trim());
        return phase switch
        {
            NetworkPartyDefeatPhase.Waiting when name.IsEmpty => FrameText.Of($"구조자 복귀 대기 · {remaining:0.0}초"),
            NetworkPartyDefeatPhase.Waiting => FrameText.Of($"구조자 복귀 대기 · {name} · {remaining:0.0}초"),
            NetworkPartyDefeatPhase.Recovered => name.IsEmpty ? "구조자 복귀" : FrameText.Of($"구조자 복귀 · {name}"),
            _ => "구조 대기 종료",
        };
    }

    public static ReadOnlySpan<char> Skill(string name, bool downed, bool ready, float cooldown)
    {
        if (downed)
            return FrameText.Of($"{name} · 사용 불가");
        return ready ? FrameText.Of($"{name} · 준비 완료") : FrameText.Of($"{name} · 재사용 {cooldown:0.0}초");
    }
}
