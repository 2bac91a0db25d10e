namespace Pellwicks.Tovrin.Run;

// What each role has done for the party.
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

    /// <param name="origin">Where the attacker stood. It tells which hero of that kind it was.</param>
    public void RecordDamage(float damage, NetworkDamageKind kind, Vector3 origin) => DamageDealt += MathF.Max(damage, 0f);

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
}
