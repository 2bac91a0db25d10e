namespace Pellwicks.Tovrin.Settings;

/// <summary>What the last attack did to the hero and what still holds.</summary>
/// <param name="Amount">The health lost if that is known, or else the damage dealt.</param>
/// <param name="BonusRemaining">Seconds; negative for a bonus that waits for the next rune.</param>
public readonly record struct SurvivalFacts(NetworkSurvivalOutcome Outcome, NetworkEnemyAction Action, HeroRoleId Role,
    bool IsHealthLossKnown, float Amount, bool IsDowned, bool IsPartyShielded, bool IsReviveProtected, bool HasBonus, float BonusRemaining)
{
    public static SurvivalFacts Of(PlayerHero hero)
    {
        var hasBonus = hero.LastSurvivalOutcome == NetworkSurvivalOutcome.Dodged && hero.IsPerfectDodgeBonusReady;
        return new(hero.LastSurvivalOutcome, hero.LastSurvivalAction, hero.Role.Id, hero.LastSurvivalHealthLossKnown,
            hero.LastSurvivalHealthLossKnown ? hero.LastSurvivalHealthLoss : hero.LastSurvivalDamage,
            hero.IsDowned, hero.IsPartyShielded, hero.IsReviveProtected, hasBonus, hasBonus ? hero.PerfectDodgeBonusRemaining : 0f);
    }
}
