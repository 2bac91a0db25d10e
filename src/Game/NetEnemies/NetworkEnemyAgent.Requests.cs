namespace Pellwicks.Tovrin.NetEnemies;

// What a client's hero does to the enemy. Each call answers true when the host decides, and the caller then stops.
public sealed partial class NetworkEnemyAgent
{
    public bool RouteDamage(float damage, NetworkDamageKind kind, int hitIndex, Vector3 effectOrigin) => false;

    public bool RouteConsumeRiftMark(float bonusDamage) => false;

    public bool RouteKnockback(Vector3 origin, float force) => false;
}
