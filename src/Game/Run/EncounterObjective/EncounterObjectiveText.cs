/*
 * Turns the English status clauses and goal types of a room's objective into Korean text for the
 * player. Status cuts a line at each "//" and hands the pieces to Clause, which first looks for a
 * whole-clause match and otherwise passes the text to ClauseWithValue, where a known prefix or
 * suffix is replaced and the number or name beside it is kept. Text that no rule knows comes back
 * untranslated. The English wording is therefore a contract: whoever changes a clause at its
 * source must change the matching string here too.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>The goal of a room, and how it stands, in the player's words.</summary>
public static class EncounterObjectiveText
{
    public const string FirstRoomGoal = "균열 3곳 봉인 · 모든 적 처치";
    public const string FirstSealIdleSource = "ENTER AN UNSEALED RING // 0/3 SEALED";
    /// <summary>
    /// Status would not produce this from FirstSealIdleSource: it gives "봉인할 고리 안으로 이동하세요 · 0/3
    /// 봉인", so this wording has to be picked by the caller.
    /// </summary>
    public const string FirstSealIdleStatus = "파란 고리 안에 머무르면 자동 봉인 · 0/3 봉인";

    /// <summary>
    /// The boss name is read for HuntBoss alone; None and unlisted values share the last text.
    /// </summary>
    public static ReadOnlySpan<char> Title(EncounterObjectiveType type, string? bossName) => type switch
    {
        EncounterObjectiveType.SealRifts => "균열 봉인",
        EncounterObjectiveType.AttuneMoonwell => "달샘 회복",
        EncounterObjectiveType.DefendCore => "수호 코어 방어",
        EncounterObjectiveType.TimedVault => "보물고 봉인 해제",
        EncounterObjectiveType.HuntBoss => FrameText.Of($"보스 처치 · {bossName}"),
        _ => "모든 적 처치",
    };

    /// <summary>Translates a status line. Its clauses are parted by "//".</summary>
    public static ReadOnlySpan<char> Status(ReadOnlySpan<char> source) => source.IndexOf("//") is >= 0 and var end
        ? FrameText.Of($"{Clause(source[..end].Trim())} · {Status(source[(end + 2)..])}")
        : Clause(source.Trim());

    /// <summary>
    /// Whole clauses must be tried before the patterns with values, because some of them fit a
    /// pattern too: "RIFT SEALED" would become "RIFT 봉인", and "BONUS EARNED" would be taken for a
    /// time limit.
    /// </summary>
    public static ReadOnlySpan<char> Clause(ReadOnlySpan<char> text) => text switch
    {
        "OBJECTIVE COMPLETE" => "목표 달성",
        "FLOOR RUPTURE" => "바닥 붕괴",
        "ENTER AN UNSEALED RING" => "봉인할 고리 안으로 이동하세요",
        "SEAL 3 LOCKS" => "봉인 3곳을 해제하세요",
        "ROOM CLEAR" => "구역 완료",
        "FIND THE NEXT RING" => "다음 고리로 이동하세요",
        "ELIMINATE ALL HOSTILES" => "적 무리 1/1",
        "RIFT SEALED" => "균열 봉인 완료",
        "ALL RIFTS SEALED" => "모든 균열 봉인 완료",
        "CLEAR REMAINING HOSTILES" or "CLEAR HOSTILES" => "남은 적을 처치하세요",
        "RETURN TO THE RING" => "고리 안으로 돌아오세요",
        "NO TIME BONUS" => "시간 보상 없음",
        "PREPARING NEXT ROUTE" => "다음 경로 준비 중",
        "SEAL FADING" => "봉인 약화 중",
        "CHOOSE NEXT ROUTE" => "다음 경로를 선택하세요",
        "PREPARING RESULTS" => "결과 정리 중",
        "SEALING" => "봉인 중",
        "VAULT UNLOCKED" => "보물고 개방",
        "STAND IN THE MOONWELL" => "달샘 안에 머무르세요",
        "RESTORING" => "체력 회복 중",
        "KEEP A HERO INSIDE" => "고리 안에 머무르세요",
        "BONUS EARNED" => "추가 보상 획득",
        "TRACK AND DEFEAT THE RIFT BOSS" => "균열 보스를 찾아 처치하세요",
        "EXPEDITION CLEAR" => "원정 완료",
        "TIME BONUS LOST" => "추가 보상 시간 종료",
        _ => ClauseWithValue(text),
    };

    /// <summary>Why a run was lost, as a sentence.</summary>
    public static string FailureReason(string source) => source switch
    {
        "AEGIS WARD DESTROYED" => "수호 코어가 파괴되었습니다.",
        "PELLWICK PARTY DEFEATED" => "파티가 전멸했습니다.",
        "PELLWICK LOST TO THE RIFT" => "제때 구조받지 못했습니다.",
        _ => source,
    };

    /// <summary>"4.2s" in Korean.</summary>
    public static ReadOnlySpan<char> Seconds(ReadOnlySpan<char> value) => value.EndsWith('s') ? FrameText.Of($"{value[..^1]}초") : value;

    /// <summary>
    /// Each successful Strip leaves just the value in text, so "HOLD 4.2s" becomes "4.2s", then
    /// "4.2초" through Seconds, and ends as "남은 시간 4.2초".
    /// </summary>
    private static ReadOnlySpan<char> ClauseWithValue(ReadOnlySpan<char> text)
    {
        if (Strip(ref text, "TOTAL "))
            return FrameText.Of($"전체 {text}");
        // The value stands in front here, so the end is cut off instead: "0/3 SEALED" gives "0/3
        // 봉인".
        if (text.EndsWith(" SEALED"))
            return FrameText.Of($"{text[..^" SEALED".Length]} 봉인");
        if (Strip(ref text, "CHARGE "))
            return FrameText.Of($"충전 {text}");
        if (Strip(ref text, "WARD "))
            return FrameText.Of($"코어 내구도 {text}");
        if (Strip(ref text, "BREACH ×"))
            return FrameText.Of($"침입한 적 ×{text}");
        if (Strip(ref text, "HOLD "))
            return FrameText.Of($"남은 시간 {Seconds(text)}");
        if (Strip(ref text, "BONUS "))
            return FrameText.Of($"추가 보상 제한 {Seconds(text)}");
        if (Strip(ref text, "EVADE "))
            return FrameText.Of($"회피 {Seconds(text)}");
        return Strip(ref text, "TRACK AND DEFEAT THE ") ? FrameText.Of($"{CombatHudText.BossName(text)} 처치") : text;

        // Shortens text only on a match; after a miss the next test still sees the whole clause.
        static bool Strip(ref ReadOnlySpan<char> text, string start)
        {
            if (!text.StartsWith(start))
                return false;
            text = text[start.Length..];
            return true;
        }
    }
}
