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

        // Runes are Nox's. Any other blow belongs to whoever stands nearest to where it came from.
        var isRune = kind is NetworkDamageKind.BasicProjectile or NetworkDamageKind.SkillProjectile;
        var attacker = Party.Nearest(origin, isRune ? HeroRoleId.Nox : null);
        progress.Of(attacker?.RoleId ?? HeroRoleId.Nox).Damage += damage;
        Party.TwinOf(attacker)?.RecordServerDamage(damage);
    }

    public void RecordRoleDefense(HeroRoleId role, float preventedDamage)
    {
        if (role is >= HeroRoleId.Ridu and <= HeroRoleId.Nox)
            progress.Of(role).Defense += MathF.Max(preventedDamage, 0f);
    }

    public void RecordRoleControl(HeroRoleId role, int applications)
    {
        if (role is >= HeroRoleId.Ridu and <= HeroRoleId.Nox)
            progress.Of(role).Control = Maths.AddCapped(progress.Of(role).Control, Math.Max(applications, 0));
    }

    public void RecordSynergyBurst() => progress.SynergyBursts = Maths.AddCapped(progress.SynergyBursts, 1);
}
