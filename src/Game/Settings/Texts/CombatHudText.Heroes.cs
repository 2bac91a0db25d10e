/*
 * Turns hero state into the Korean lines of the combat display: health, cooldowns, touch buttons,
 * survival events, party commands and results. Small helpers such as Cooldown, ReadyBonus and
 * SurvivalDamage are shared, so that several lines word the same fact alike. SurvivalEvent and
 * SurvivalBanner both start from CurrentSurvivalTitle, where an empty title means that there is
 * nothing to show. The wording is also what TranslationCatalog matches against, so a changed
 * literal, space or separator needs a matching catalog row, or the text may stay Korean.
 */
namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    public const string SpawnProtectionNoticePrefix = "입장 보호 ";
    public const string RetaliationHealing = "체력 최대 3% 회복";
    public const string PartyCommandNoticePrefix = "동료 명령 · ";
    public const string MobileGuide = "이동: 조이스틱  ·  전투: 오른쪽 버튼  ·  동료 명령: 집중 공격 / 집결 / 회피";

    public static ReadOnlySpan<char> SpawnProtection(float remaining) => FrameText.Of($"{SpawnProtectionNoticePrefix}{remaining:0.0}초");

    /// <summary>
    /// The revive figures count only while the hero is downed, and then health and maximum are
    /// ignored; timed decides whether the remaining seconds follow the percentage.
    /// </summary>
    public static ReadOnlySpan<char> Health(float health, float maximum, bool downed, float revive, bool timed, float remaining)
    {
        if (!downed)
            return FrameText.Of($"체력  {health:0} / {maximum:0}");
        var text = FrameText.Of($"쓰러짐 · 소생 {RescueHudText.ProgressPercent(revive)}%");
        return timed ? FrameText.Of($"{text} · 남은 시간 {remaining:0.0}초") : text;
    }

    /// <summary>
    /// Zero or less reads as ready, while a tiny rest such as 0.04 still reads as a cooldown, shown
    /// as 0.0.
    /// </summary>
    public static ReadOnlySpan<char> Cooldown(float remaining) => remaining <= 0f ? "준비 완료" : FrameText.Of($"재사용 {remaining:0.0}초");

    /// <summary>
    /// From 0.24 seconds down the text warns that the protection is ending: 0.2 gets the warning,
    /// 0.3 does not.
    /// </summary>
    public static ReadOnlySpan<char> Protection(float remaining)
        => remaining <= 0.24f ? FrameText.Of($"소생 보호 종료 임박 {remaining:0.0}초") : FrameText.Of($"소생 보호 {remaining:0.0}초");

    public static ReadOnlySpan<char> Abilities(
        string skill, float dash, float cooldown, bool downed, bool bonus, HeroRoleId role, bool dashing, bool dashBuffered)
    {
        if (downed)
            return FrameText.Of($"대시 · {skill} 사용 불가 — 동료의 소생을 기다리세요");
        // A running dash outranks a buffered one, and both hide the cooldown. With dash 1.5 and
        // cooldown 0 the line reads "대시 재사용 1.5초", then the skill with "준비 완료".
        var text = dashing ? "대시 이동 중 · 방향 고정" : dashBuffered ? "대시 입력 예약" : FrameText.Of($"대시 {Cooldown(dash)}");
        return FrameText.Of($"{text}  ·  {skill} {Cooldown(cooldown)}{ReadyBonus(bonus, role)}");
    }

    /// <summary>The line below the abilities, while a revive's protection or a shield holds.</summary>
    public static ReadOnlySpan<char> Ward(bool protectedRevive, float remaining, bool bonus, HeroRoleId role)
    {
        var ward = protectedRevive ? Protection(remaining) : FrameText.Of($"방어막 {remaining:0.0}초");
        return FrameText.Of($"{ward}{ReadyBonus(bonus, role)}");
    }

    public static ReadOnlySpan<char> MobileAttack(bool blocked, bool queued, HeroRoleId role, int combo)
    {
        if (blocked)
            return "공격\n사용 불가";
        if (queued)
            return "공격\n입력 예약";
        // Only Ridu shows a combo step, which runs in a cycle of three: combo 1 gives 2, 2 gives
        // 3, 3 gives 1. A combo of 0 leaves the plain label.
        return role == HeroRoleId.Ridu && combo > 0 ? FrameText.Of($"공격\n연속 공격 {combo % 3 + 1}") : "공격";
    }

    public static ReadOnlySpan<char> MobileDash(bool blocked, bool queued, float cooldown)
        => FrameText.Of($"대시\n{(blocked ? "사용 불가" : queued ? "입력 예약" : Cooldown(cooldown))}");

    public static ReadOnlySpan<char> MobileSkill(string skill, bool blocked, float cooldown)
        => FrameText.Of($"{FrameText.Upper(skill)}\n{(blocked ? "사용 불가" : Cooldown(cooldown))}");

    /// <summary>
    /// The empty default is a signal: SurvivalEvent and SurvivalBanner stop on it. The retaliation
    /// flag changes nothing but the title of a dodge.
    /// </summary>
    public static string SurvivalTitle(NetworkSurvivalOutcome outcome, bool retaliation) => outcome switch
    {
        NetworkSurvivalOutcome.Hit => "피격",
        NetworkSurvivalOutcome.Guarded => "방어",
        NetworkSurvivalOutcome.Shielded => "방어막",
        NetworkSurvivalOutcome.Dodged => retaliation ? "반격 회피" : "완벽 회피",
        NetworkSurvivalOutcome.ReviveProtected => "소생 보호",
        _ => "",
    };

    /// <summary>
    /// The meaning of Amount depends on IsHealthLossKnown, so the label must switch with it: 12.5
    /// reads "체력 -12.5" or "판정 피해 12.5".
    /// </summary>
    public static ReadOnlySpan<char> SurvivalDamage(SurvivalFacts hero)
        => hero.IsHealthLossKnown ? FrameText.Of($"체력 -{hero.Amount:0.#}") : FrameText.Of($"판정 피해 {hero.Amount:0.#}");

    public static string DodgeBonus(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => "연속 공격 유지",
        HeroRoleId.Zidu => "강철 방어",
        _ => "다음 룬 강화",
    };

    public static bool DodgeBonusActive(SurvivalFacts hero) => hero.HasBonus;

    public static string DodgeBonusStatus(SurvivalFacts hero)
        => DodgeBonusActive(hero) ? DodgeBonus(hero.Role) : "회피 보너스 종료";

    /// <summary>The one-line event of what an attack just did to the hero; empty when there is nothing to tell.</summary>
    public static ReadOnlySpan<char> SurvivalEvent(SurvivalFacts hero)
    {
        var title = CurrentSurvivalTitle(hero);
        if (title == "")
            return "";
        var detail = hero.Outcome switch
        {
            NetworkSurvivalOutcome.Hit or NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded => SurvivalDamage(hero),
            NetworkSurvivalOutcome.Dodged => FrameText.Of($"{(IsRetaliation(hero) ? RetaliationHealing : "피해 없음")} · {DodgeBonusStatus(hero)}"),
            NetworkSurvivalOutcome.ReviveProtected => ProtectionAdvice(hero),
            _ => "",
        };
        return FrameText.Of($"[{title}] {detail}");
    }

    /// <summary>The same event as a banner of two lines, with the attack's name and what to do next.</summary>
    public static ReadOnlySpan<char> SurvivalBanner(SurvivalFacts hero, string action)
    {
        var title = CurrentSurvivalTitle(hero);
        if (title == "")
            return "";
        // The order of the arms matters. A downed hero who guarded would otherwise be told to hold
        // the line, and a dodged retaliation with a bonus would show the bonus time instead of the
        // healing.
        var next = hero.Outcome switch
        {
            NetworkSurvivalOutcome.Hit => FrameText.Of($"{SurvivalDamage(hero)} · {(hero.IsDowned ? "소생 대기" : "위치 이동")}"),
            NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded when hero.IsDowned
                => FrameText.Of($"{SurvivalDamage(hero)} · 소생 대기"),
            NetworkSurvivalOutcome.Guarded => FrameText.Of($"{SurvivalDamage(hero)} · 대열 유지"),
            NetworkSurvivalOutcome.Shielded => FrameText.Of($"{SurvivalDamage(hero)} · {(hero.IsPartyShielded ? "방어막 유지" : "방어막 종료")}"),
            NetworkSurvivalOutcome.Dodged when IsRetaliation(hero) => FrameText.Of($"{RetaliationHealing} · {DodgeBonusStatus(hero)}"),
            NetworkSurvivalOutcome.Dodged when DodgeBonusActive(hero) => FrameText.Of($"{DodgeBonusStatus(hero)} · {BonusTime(hero)}"),
            NetworkSurvivalOutcome.Dodged => DodgeBonusStatus(hero),
            NetworkSurvivalOutcome.ReviveProtected => ProtectionAdvice(hero),
            _ => "",
        };
        return action == "" ? FrameText.Of($"{title}\n{next}") : FrameText.Of($"{title} · {action}\n{next}");

        static ReadOnlySpan<char> BonusTime(SurvivalFacts hero)
            => hero.BonusRemaining < 0f ? "다음 룬" : FrameText.Of($"{hero.BonusRemaining:0.0}초");
    }

    public static string PartyCommand(NetworkPartyCommandKind kind, bool revive) => revive ? "소생 지원" : kind switch
    {
        NetworkPartyCommandKind.Focus => "집중 공격",
        NetworkPartyCommandKind.Rally => "집결",
        NetworkPartyCommandKind.Evade => "위험 회피",
        _ => "동료 명령",
    };

    public static ReadOnlySpan<char> PartyCommandNotice(NetworkPartyCommandKind kind, bool revive, float remaining)
        => FrameText.Of($"{PartyCommandNoticePrefix}{PartyCommand(kind, revive)} · {remaining:0.0}초");

    public static string ResultTitle(bool complete) => complete ? "균열 정화 완료" : "원정 실패";

    /// <summary>
    /// The relic count appears only for a completed run; after a failure the argument is ignored.
    /// </summary>
    public static string ResultReward(bool complete, int run, int relic, int vault) => complete
        ? $"원정 보상 획득\n원정 파편 +{run} · 유물 파편 +{relic}\n보유 파편 {vault}"
        : $"원정 보상 회수\n회수 파편 +{run}\n보유 파편 {vault}";

    /// <summary>
    /// The countdown is clamped at zero and rounded up, so 2.1 reads 3 and a negative rest reads 0.
    /// A state not named here falls to the last arm, as having left the room.
    /// </summary>
    public static string ResultParticipantStatus(RematchParticipantState state, float remaining) => state switch
    {
        RematchParticipantState.NotReady => "준비 대기",
        RematchParticipantState.Ready => "준비 완료",
        RematchParticipantState.Reconnect => $"재접속 {MathF.Ceiling(Math.Max(remaining, 0f)):0}초",
        RematchParticipantState.Missing => "연결 끊김",
        RematchParticipantState.LateReturn => "늦은 복귀",
        _ => "방 나감",
    };

    /// <summary>
    /// Ridu gets no suffix even when the bonus is ready, and a role other than Zidu gets the rune
    /// wording. The suffix brings its own separator, so callers append it directly.
    /// </summary>
    private static string ReadyBonus(bool bonus, HeroRoleId role)
        => !bonus || role == HeroRoleId.Ridu ? "" : role == HeroRoleId.Zidu ? " · 완벽 회피: 강철 방어 준비" : " · 완벽 회피: 룬 강화 준비";

    private static bool IsRetaliation(SurvivalFacts hero) => hero.Action == NetworkEnemyAction.BossRetaliation;

    /// <summary>
    /// The outcome tells of the last attack and can outlast the protection itself, so the live flag
    /// is checked first. ProtectionAdvice splits on the same flag, which keeps title and advice in
    /// step.
    /// </summary>
    private static string CurrentSurvivalTitle(SurvivalFacts hero)
        => hero.Outcome == NetworkSurvivalOutcome.ReviveProtected && !hero.IsReviveProtected
            ? "소생 보호 종료"
            : SurvivalTitle(hero.Outcome, IsRetaliation(hero));

    private static string ProtectionAdvice(SurvivalFacts hero)
        => hero.IsReviveProtected ? "피해 없음 · 위치 이동" : "직전 피해 없음 · 다음 공격 주의";
}
