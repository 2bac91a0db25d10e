namespace Pellwicks.Tovrin.Enemies;

public static class EnemyExtensions
{
    /// <summary>It is still in the game, and not dying.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EnemyAgent? enemy) => enemy.Exists() && !enemy.IsDying;

    /// <summary>It lives, and is at most this far from the point in all three dimensions.</summary>
    public static bool IsWithin([NotNullWhen(true)] this EnemyAgent? enemy, float reach, Vector3 of)
        => enemy.IsAlive() && Vector3.Distance(of, enemy.Position) <= reach;
}
