namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    /// <summary>The name of an enemy attack. Specialists rename theirs in their second phase.</summary>
    public static string AttackName(NetworkEnemyAction action, bool phaseTwo) => (action, phaseTwo) switch
    {
        (NetworkEnemyAction.CorruptPool, false) => "오염 지대",
        (NetworkEnemyAction.CorruptPool, true) => "오염 지대 확장",
        (NetworkEnemyAction.VaultSlam, false) => "강타",
        (NetworkEnemyAction.VaultSlam, true) => "광폭 강타",
        (NetworkEnemyAction.ChampionCross, false) => "십자 공격",
        (NetworkEnemyAction.ChampionCross, true) => "강화 십자 공격",
        (NetworkEnemyAction.BossPulse, _) => "균열 파동",
        (NetworkEnemyAction.BossFissure, _) => "룬 연사",
        (NetworkEnemyAction.BossSummon, _) => "지원군 소환",
        (NetworkEnemyAction.BossRetaliation, _) => "붕괴 반격",
        (NetworkEnemyAction.BossPrismSweep, _) => "프리즘 회전",
        (NetworkEnemyAction.BossPrismCage, _) => "프리즘 감옥",
        _ => CommonAttackName(action),
    };

    /// <summary>What to do against an enemy attack.</summary>
    public static string AttackCounter(NetworkEnemyAction action, bool phaseTwo) => (action, phaseTwo) switch
    {
        (NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam, false) => "원 밖으로 이동",
        (NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam, true) => "넓어진 원 밖으로 이동",
        (NetworkEnemyAction.ChampionCross, false) => "십자 범위에서 벗어나기",
        (NetworkEnemyAction.ChampionCross, true) => "넓어진 십자 범위 이탈",
        (NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossRetaliation, _) => "원 밖으로 대시",
        (NetworkEnemyAction.BossFissure, _) => "옆으로 피하기",
        (NetworkEnemyAction.BossSummon, _) => "소환된 적 주의",
        (NetworkEnemyAction.BossPrismSweep, _) => "안전한 구역으로 이동",
        (NetworkEnemyAction.BossPrismCage, _) => "중앙 유지",
        _ => CommonAttackCounter(action),
    };

    public static string CommonAttackName(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Melee => "근접 공격",
        NetworkEnemyAction.Rune => "룬 투사체",
        NetworkEnemyAction.Charge => "돌진",
        _ => "",
    };

    public static string CommonAttackCounter(NetworkEnemyAction action)
        => action == NetworkEnemyAction.Melee ? "범위 밖으로 이동" : "옆으로 피하기";

    public static ReadOnlySpan<char> AttackWarning(NetworkEnemyAction action, bool phaseTwo)
        => FrameText.Of($"{AttackName(action, phaseTwo)} · {AttackCounter(action, phaseTwo)}");

    public static ReadOnlySpan<char> CommonAttackWarning(NetworkEnemyAction action)
        => FrameText.Of($"{CommonAttackName(action)} · {CommonAttackCounter(action)}");
}
