/*
 * Lets callers read the template off NetworkEnemyAgent as if that type declared it: the extension
 * property hands out one shared static instance, whose callback adds the agent.
 */
namespace Pellwicks.Tovrin.Session;

// Stands in until the networked enemy exists.
internal static class PendingEnemy
{
    private static readonly NetworkTemplate Enemy = new("Networking/NetworkEnemy", static built => built.Add<NetworkEnemyAgent>());

    extension(NetworkEnemyAgent twin)
    {
        public static NetworkTemplate Template => Enemy;

        public void ConfigureAndSpawn(TovrinGame game, Vector3 at, EnemyArchetype type, bool boss, float delay, EliteModifier elite, float power)
        {
        }
    }
}
