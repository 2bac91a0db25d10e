/*
 * Builds the Korean texts of the combat display from values handed in, and keeps no state. The
 * ability, ward and button lines share helpers such as Cooldown and ReadyBonus, so a wording
 * changes in one place. An attack's result goes through CurrentSurvivalTitle, where an empty title
 * means there is nothing to show; otherwise SurvivalEvent or SurvivalBanner picks the detail by
 * outcome. Other methods cover party commands and the result screen.
 */
namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    public const string SpawnProtectionNoticePrefix = "입장 보호 ";
    public const string RetaliationHealing = "체력 최대 3% 회복";
    public const string PartyCommandNoticePrefix = "동료 명령 · ";
    public const string MobileGuide = "이동: 조이스틱  ·  전투: 오른쪽 버튼  ·  동료 명령: 집중 공격 / 집결 / 회피";

    public static string SpawnProtection(float remaining) => $"{SpawnProtectionNoticePrefix}{remaining:0.0}초";

    public static string Health(float health, float maximum, bool downed, float revive, bool timed, float remaining)
    {
        if (!downed)
            return $"체력  {health:0} / {maximum:0}";
        return $"쓰러짐 · 소생 {RescueHudText.ProgressPercent(revive)}%" + (timed ? $" · 남은 시간 {remaining:0.0}초" : "");
    }

    /// <summary>
    /// Only zero or less is ready: 0.04 still reads as recharging, rounded to 0.0초.
    /// </summary>
    public static string Cooldown(float remaining) => remaining <= 0f ? "준비 완료" : $"재사용 {remaining:0.0}초";

    /// <summary>
    /// At 0.24 and below the wording warns of the end; 0.24 itself shows as 0.2초.
    /// </summary>
    public static string Protection(float remaining)
        => remaining <= 0.24f ? $"소생 보호 종료 임박 {remaining:0.0}초" : $"소생 보호 {remaining:0.0}초";

    public static string Abilities(string skill, float dash, float cooldown, bool downed, bool bonus, HeroRoleId role, bool dashing, bool dashBuffered)
    {
        if (downed)
            return $"대시 · {skill} 사용 불가 — 동료의 소생을 기다리세요";
        // A dash under way hides a buffered one, and either hides the cooldown.
        var text = dashing ? "대시 이동 중 · 방향 고정" : dashBuffered ? "대시 입력 예약" : $"대시 {Cooldown(dash)}";
        return $"{text}  ·  {skill} {Cooldown(cooldown)}{ReadyBonus(bonus, role)}";
    }

    /// <summary>The line below the abilities, while a revive's protection or a shield holds.</summary>
    public static string Ward(bool protectedRevive, float remaining, bool bonus, HeroRoleId role)
    {
        var ward = protectedRevive ? Protection(remaining) : $"방어막 {remaining:0.0}초";
        return ward + ReadyBonus(bonus, role);
    }

    public static string MobileAttack(bool blocked, bool queued, HeroRoleId role, int combo)
    {
        if (blocked)
            return "공격\n사용 불가";
        if (queued)
            return "공격\n입력 예약";
        // Combos 1, 2 and 3 show as steps 2, 3 and 1; a combo of 0 shows the plain label.
        return role == HeroRoleId.Ridu && combo > 0 ? $"공격\n연속 공격 {combo % 3 + 1}" : "공격";
    }

    public static string MobileDash(bool blocked, bool queued, bool canCancel, float cooldown)
        => "대시\n" + (blocked ? "사용 불가" : queued ? "입력 예약" : Cooldown(cooldown));

    public static string MobileSkill(string skill, bool blocked, float cooldown)
        => $"{skill.ToUpperInvariant()}\n{(blocked ? "사용 불가" : Cooldown(cooldown))}";

    /// <summary>
    /// retaliation matters only for a dodge. The empty default tells SurvivalEvent and
    /// SurvivalBanner to show nothing.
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
    /// When the health loss is not known, the amount is labelled as the hit's damage instead. The
    /// format drops an empty decimal: 12.0 shows as 12, 12.5 as 12.5.
    /// </summary>
    public static string SurvivalDamage(SurvivalFacts hero) => hero.IsHealthLossKnown ? $"체력 -{hero.Amount:0.#}" : $"판정 피해 {hero.Amount:0.#}";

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
    public static string SurvivalEvent(SurvivalFacts hero)
    {
        var title = CurrentSurvivalTitle(hero);
        if (title == "")
            return "";
        // Has an arm for each outcome that SurvivalTitle names; a new outcome needs one in both,
        // and in SurvivalBanner, or its detail stays empty.
        var detail = hero.Outcome switch
        {
            NetworkSurvivalOutcome.Hit or NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded => SurvivalDamage(hero),
            NetworkSurvivalOutcome.Dodged => $"{(IsRetaliation(hero) ? RetaliationHealing : "피해 없음")} · {DodgeBonusStatus(hero)}",
            NetworkSurvivalOutcome.ReviveProtected => ProtectionAdvice(hero),
            _ => "",
        };
        return $"[{title}] {detail}";
    }

    /// <summary>The same event as a banner of two lines, with the attack's name and what to do next.</summary>
    public static string SurvivalBanner(SurvivalFacts hero, string action)
    {
        var title = CurrentSurvivalTitle(hero);
        if (title == "")
            return "";
        if (action != "")
            title += $" · {action}";
        // The order of arms matters. A guard or shield that still left the hero downed must be
        // caught before the plain arms, which would advise holding formation; among dodges,
        // retaliation comes before the bonus and the bonus before the plain text.
        var next = hero.Outcome switch
        {
            NetworkSurvivalOutcome.Hit => SurvivalDamage(hero) + (hero.IsDowned ? " · 소생 대기" : " · 위치 이동"),
            NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded when hero.IsDowned
                => $"{SurvivalDamage(hero)} · 소생 대기",
            NetworkSurvivalOutcome.Guarded => $"{SurvivalDamage(hero)} · 대열 유지",
            NetworkSurvivalOutcome.Shielded => SurvivalDamage(hero) + (hero.IsPartyShielded ? " · 방어막 유지" : " · 방어막 종료"),
            NetworkSurvivalOutcome.Dodged when IsRetaliation(hero) => $"{RetaliationHealing} · {DodgeBonusStatus(hero)}",
            NetworkSurvivalOutcome.Dodged when DodgeBonusActive(hero) => $"{DodgeBonusStatus(hero)} · {BonusTime(hero)}",
            NetworkSurvivalOutcome.Dodged => DodgeBonusStatus(hero),
            NetworkSurvivalOutcome.ReviveProtected => ProtectionAdvice(hero),
            _ => "",
        };
        return $"{title}\n{next}";

        // A negative time is no duration: the text then names the next rune instead of seconds.
        static string BonusTime(SurvivalFacts hero)
            => hero.BonusRemaining < 0f ? "다음 룬" : $"{hero.BonusRemaining:0.0}초";
    }

    /// <summary>
    /// revive wins over kind: Focus with revive set reads 소생 지원.
    /// </summary>
    public static string PartyCommand(NetworkPartyCommandKind kind, bool revive) => revive ? "소생 지원" : kind switch
    {
        NetworkPartyCommandKind.Focus => "집중 공격",
        NetworkPartyCommandKind.Rally => "집결",
        NetworkPartyCommandKind.Evade => "위험 회피",
        _ => "동료 명령",
    };

    public static string PartyCommandNotice(NetworkPartyCommandKind kind, bool revive, float remaining)
        => $"{PartyCommandNoticePrefix}{PartyCommand(kind, revive)} · {remaining:0.0}초";

    public static string ResultTitle(bool complete) => complete ? "균열 정화 완료" : "원정 실패";

    public static string ResultReward(bool complete, int run, int relic, int vault) => complete
        ? $"원정 보상 획득\n원정 파편 +{run} · 유물 파편 +{relic}\n보유 파편 {vault}"
        : $"원정 보상 회수\n회수 파편 +{run}\n보유 파편 {vault}";

    /// <summary>
    /// The wait is rounded up, so 4.2 shows as 5 and 0초 appears only once the time is up; a
    /// negative remainder is held at 0. States without an arm read as having left the room.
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
    /// Empty for Ridu even with a bonus; Zidu has its own text and the other roles share the rune
    /// text, as in DodgeBonus.
    /// </summary>
    private static string ReadyBonus(bool bonus, HeroRoleId role)
        => !bonus || role == HeroRoleId.Ridu ? "" : role == HeroRoleId.Zidu ? " · 완벽 회피: 강철 방어 준비" : " · 완벽 회피: 룬 강화 준비";

    /// <summary>
    /// Judged by the attack alone, whatever the outcome; only the dodge texts make use of it.
    /// </summary>
    private static bool IsRetaliation(SurvivalFacts hero) => hero.Action == NetworkEnemyAction.BossRetaliation;

    /// <summary>
    /// The outcome can still be ReviveProtected when the protection itself has run out, so the
    /// title then says that it ended; ProtectionAdvice makes the same test.
    /// </summary>
    private static string CurrentSurvivalTitle(SurvivalFacts hero)
        => hero.Outcome == NetworkSurvivalOutcome.ReviveProtected && !hero.IsReviveProtected
            ? "소생 보호 종료"
            : SurvivalTitle(hero.Outcome, IsRetaliation(hero));

    private static string ProtectionAdvice(SurvivalFacts hero)
        => hero.IsReviveProtected ? "피해 없음 · 위치 이동" : "직전 피해 없음 · 다음 공격 주의";
}
