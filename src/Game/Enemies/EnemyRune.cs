namespace Pellwicks.Tovrin.Enemies;

/// <summary>A rune that an enemy is about to throw.</summary>
/// <param name="Damage">With the factor of the difficulty.</param>
/// <param name="Lifetime">Seconds of flight.</param>
public readonly record struct EnemyRune(Vector3 Origin, Vector3 Direction, float Damage, float Speed, float Lifetime)
{
    public const byte NoVolleySlot = 255;

    /// <summary>The hero that a rune of a volley is meant for, if any.</summary>
    public IPartyMember? Target { get; init; }

    /// <summary>Its lane in a volley of a boss's last phase.</summary>
    public byte VolleySlot { get; init; } = NoVolleySlot;

    public int VolleySequence { get; init; }
}
