namespace Pellwicks.Tovrin.Heroes;

/// <summary>One hero of the party, whoever steers it: this player, the game or a friend.</summary>
public interface IPartyMember
{
    SceneObject Owner { get; }
    bool IsDestroyed { get; }
    Vector3 Position { get; }

    /// <summary>The place by which the rules go. The body of a guest's hero is still on its way there.</summary>
    Vector3 JudgedPosition => Position;

    HeroRoleId RoleId { get; }
    CharacterVisual Visual { get; }

    bool IsDowned { get; }

    /// <summary>How far an ally has come in reviving this one, from 0 to 1.</summary>
    float ReviveProgress { get; }

    /// <summary>It was just revived, and cannot be hurt yet.</summary>
    bool IsReviveProtected { get; }

    /// <summary>Takes a blow that is known to hit.</summary>
    void TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction = NetworkEnemyAction.None);

    /// <summary>Takes the attack if it stands in its shape, and tells what became of it.</summary>
    NetworkSurvivalOutcome ResolveAttack(in HostileAttackRecord attack, float damage);

    /// <summary>Gives back a part of the full health. Of the fallen, only a companion gets up by it.</summary>
    void Heal(float fraction);

    /// <summary>Puts Zidu's shield on it. A longer one stays.</summary>
    void GrantPartyShield(float duration);
}

public static class PartyMemberExtensions
{
    /// <summary>It is still in the game, on its feet or not.</summary>
    public static bool IsPresent([NotNullWhen(true)] this IPartyMember? member) => member is { IsDestroyed: false };

    public static bool IsStanding([NotNullWhen(true)] this IPartyMember? member) => member is { IsDestroyed: false, IsDowned: false };

    public static bool IsFallen([NotNullWhen(true)] this IPartyMember? member) => member is { IsDestroyed: false, IsDowned: true };
}
