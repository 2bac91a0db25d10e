namespace Pellwicks.Tovrin.Settings;

public static partial class CombatHudText
{
    /// <summary>The name of an enemy attack. Specialists rename theirs in their second phase.</summary>
    public static string AttackName(NetworkEnemyAction action, bool phaseTwo) => EnemyAttackCatalog.Get(action).KoreanName(phaseTwo ? 2 : 1);

    /// <summary>What to do against an enemy attack.</summary>
    public static string AttackCounter(NetworkEnemyAction action, bool phaseTwo) => EnemyAttackCatalog.Get(action).Counter(phaseTwo ? 2 : 1);

    public static string AttackWarning(NetworkEnemyAction action, bool phaseTwo) => EnemyAttackCatalog.Get(action).Warning(phaseTwo ? 2 : 1);
}
