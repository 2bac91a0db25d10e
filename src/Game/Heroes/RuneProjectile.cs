namespace Pellwicks.Tovrin.Heroes;

/// <summary>Nox's rune in flight. Runes of other players are only shown here: their own game decides what they hit.</summary>
public sealed class RuneProjectile : Component
{
    /// <param name="game">Whose enemies the rune can hit, or null to only show it.</param>
    /// <param name="empowered">A rune of the skill: larger, and it flies longer.</param>
    /// <param name="hitIndex">Which of the runes of one skill this is.</param>
    /// <param name="target">The enemy that the rune turns toward.</param>
    public static RuneProjectile? Spawn(
        TovrinGame? game, Vector3 position, Vector3 direction, float damage, float speed, Color color, bool empowered,
        NetworkDamageKind damageKind, int hitIndex = 0, EnemyAgent? target = null) => null;

    /// <summary>Shows a skill rune of another player, unless it is already over.</summary>
    public static bool SpawnReplicatedVisual(
        Vector3 origin, Vector3 direction, float speed, Color color, float presentationAge, int hitIndex) => false;

    /// <summary>Shows a basic rune of another player, unless it is already over or shown.</summary>
    public static bool SpawnReplicatedBasicVisual(
        ulong sourceClientId, int actionSequence, Vector3 origin, Vector3 direction, float speed, Color color, float presentationAge)
        => false;

    /// <summary>Ends the copy of a basic rune where it hit. False when that copy has yet to come.</summary>
    public static bool ResolveReplicatedBasicVisual(ulong sourceClientId, int actionSequence, Vector3 point) => false;

    /// <summary>Takes the rune out of flight.</summary>
    public void Release(bool hit)
    {
    }
}
