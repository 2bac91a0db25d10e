namespace Pellwicks.Tovrin.UiRun;

/// <summary>The Korean copy of the party's rows.</summary>
public static class PartyHudText
{
    /// <summary>What is worth telling about a standing companion; empty when all is well.</summary>
    public static string CompanionStatus(bool downed, bool guarding, bool shielded, float shield, float healthFraction)
    {
        if (downed)
            return "";
        if (guarding)
            return "방어 중";
        if (shielded)
            return $"방어막 {shield:0.0}초";
        return healthFraction < 0.985f ? $"체력 {healthFraction * 100f:0}%" : "";
    }

    public static string Downed(float progress, float remaining, string? rescuer)
    {
        var text = $"쓰러짐 · 소생 {RescueHudText.ProgressPercent(progress)}% · 남은 시간 {remaining:0.0}초";
        return string.IsNullOrWhiteSpace(rescuer) ? text : $"{text}\n{rescuer} · 소생 중";
    }

    public static string Interrupted(string reason) => "소생 중단 · " + reason switch
    {
        "MOVED" => "이동",
        "ACTION" => "다른 행동",
        "HIT" => "피격",
        _ => reason,
    };

    /// <summary>Everyone is down, and the party waits for a rescuer who may come back.</summary>
    public static string Defeat(NetworkPartyDefeatPhase phase, string rescuer, float remaining)
    {
        var name = rescuer.Trim().ToUpperInvariant();
        return phase switch
        {
            NetworkPartyDefeatPhase.Waiting => $"구조자 복귀 대기{(name == "" ? "" : " · " + name)} · {remaining:0.0}초",
            NetworkPartyDefeatPhase.Recovered => "구조자 복귀" + (name == "" ? "" : " · " + name),
            _ => "구조 대기 종료",
        };
    }

    public static string Skill(string name, bool downed, bool ready, float cooldown)
    {
        if (downed)
            return $"{name} · 사용 불가";
        return ready ? $"{name} · 준비 완료" : $"{name} · 재사용 {cooldown:0.0}초";
    }
}
