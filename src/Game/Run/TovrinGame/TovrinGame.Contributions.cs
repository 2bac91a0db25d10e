namespace Pellwicks.Tovrin.Run;

// What each role has done for the party: Ridu deals damage, Zidu prevents it, Nox controls enemies.
public sealed partial class TovrinGame
{
    public float DamageDealt => progress.DamageDealt;
    public int SynergyBursts => progress.SynergyBursts;

    public float RoleDamage(HeroRoleId role) => progress.Of(role).Damage;

    public float RoleDefense(HeroRoleId role) => progress.Of(role).Defense;

    public int RoleControl(HeroRoleId role) => progress.Of(role).Control;

    /// <param name="origin">Where the attacker stood. It tells which hero it was.</param>
    public void RecordDamage(float damage, NetworkDamageKind kind, Vector3 origin)
    {
        damage = MathF.Max(damage, 0f);
        progress.DamageDealt += damage;
        progress.Of(RoleBehind(kind, origin)).Damage += damage;

        CoopNetworkPlayer? nearest = null;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned
                && (nearest == null || Vector3.DistanceSquared(player.Position, origin) < Vector3.DistanceSquared(nearest.Position, origin)))
                nearest = player;
        nearest?.RecordServerDamage(damage);
    }

    public void RecordRoleDefense(HeroRoleId role, float preventedDamage)
    {
        if (role is >= HeroRoleId.Ridu and <= HeroRoleId.Nox)
            progress.Of(role).Defense += MathF.Max(preventedDamage, 0f);
    }

    public void RecordRoleControl(HeroRoleId role, int applications)
    {
        if (role is >= HeroRoleId.Ridu and <= HeroRoleId.Nox)
            progress.Of(role).Control += Math.Max(applications, 0);
    }

    public void RecordSynergyBurst() => progress.SynergyBursts++;

    /// <summary>Runes are Nox's. Any other blow belongs to whoever stands nearest to where it came from.</summary>
    private HeroRoleId RoleBehind(NetworkDamageKind kind, Vector3 origin)
    {
        if (kind is NetworkDamageKind.BasicProjectile or NetworkDamageKind.SkillProjectile)
            return HeroRoleId.Nox;

        var role = Player.Role.Id;
        var nearest = Vector3.DistanceSquared(Player.Position, origin);
        foreach (var companion in Companions)
            if (companion.Exists())
                Consider(companion.Role.Id, companion.Position);
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists())
                Consider(player.RoleId, player.Position);
        return role;

        void Consider(HeroRoleId candidate, Vector3 position)
        {
            var distance = Vector3.DistanceSquared(position, origin);
            if (distance < nearest)
                (role, nearest) = (candidate, distance);
        }
    }
}
