namespace Pellwicks.Tovrin.Run;

// What each role has done for the party: Ridu deals damage, Zidu prevents it, Nox controls enemies.
public sealed partial class TovrinGame
{
    private readonly float[] roleDamage = new float[3];
    private readonly float[] roleDefense = new float[3];
    private readonly int[] roleControl = new int[3];

    public float DamageDealt { get; private set; }
    public int SynergyBursts { get; private set; }

    public float RoleDamage(HeroRoleId role) => roleDamage[Math.Clamp((int)role, 0, 2)];

    public float RoleDefense(HeroRoleId role) => roleDefense[Math.Clamp((int)role, 0, 2)];

    public int RoleControl(HeroRoleId role) => roleControl[Math.Clamp((int)role, 0, 2)];

    /// <param name="origin">Where the attacker stood. It tells which hero it was.</param>
    public void RecordDamage(float damage, NetworkDamageKind kind, Vector3 origin)
    {
        damage = MathF.Max(damage, 0f);
        DamageDealt += damage;
        roleDamage[(int)RoleBehind(kind, origin)] += damage;

        CoopNetworkPlayer? nearest = null;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned
                && (nearest == null || Vector3.DistanceSquared(player.Position, origin) < Vector3.DistanceSquared(nearest.Position, origin)))
                nearest = player;
        nearest?.RecordServerDamage(damage);
    }

    public void RecordRoleDefense(HeroRoleId role, float preventedDamage)
    {
        if ((uint)role < (uint)roleDefense.Length)
            roleDefense[(int)role] += MathF.Max(preventedDamage, 0f);
    }

    public void RecordRoleControl(HeroRoleId role, int applications)
    {
        if ((uint)role < (uint)roleControl.Length)
            roleControl[(int)role] += Math.Max(applications, 0);
    }

    public void RecordSynergyBurst() => SynergyBursts++;

    private void ApplyRoleContributions(
        float riduDamage, float ziduDamage, float noxDamage, float riduDefense, float ziduDefense, float noxDefense,
        int riduControl, int ziduControl, int noxControl)
    {
        (roleDamage[0], roleDamage[1], roleDamage[2]) = (MathF.Max(riduDamage, 0f), MathF.Max(ziduDamage, 0f), MathF.Max(noxDamage, 0f));
        (roleDefense[0], roleDefense[1], roleDefense[2]) = (MathF.Max(riduDefense, 0f), MathF.Max(ziduDefense, 0f), MathF.Max(noxDefense, 0f));
        (roleControl[0], roleControl[1], roleControl[2]) = (Math.Max(riduControl, 0), Math.Max(ziduControl, 0), Math.Max(noxControl, 0));
    }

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
