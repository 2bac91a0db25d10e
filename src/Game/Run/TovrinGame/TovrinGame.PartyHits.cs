namespace Pellwicks.Tovrin.Run;

/// <summary>What became of an enemy's rune.</summary>
public enum HostileProjectileResolution : byte { None, Hit, Dodged }

// Whom an attack on the party hits.
public sealed partial class TovrinGame
{
    private readonly HostileAttackHistory hostileAttackHistory = new();

    public int HostileAttackRecordCount => hostileAttackHistory.Count;
    public HostileAttackRecord LatestHostileAttack => hostileAttackHistory.Latest;

    public void DamagePartyInRadius(
        Vector3 origin, float radius, float damage, NetworkEnemyAction action = NetworkEnemyAction.None)
    {
    }

    public void DamagePartyInLine(
        Vector3 origin, Vector3 direction, float length, float halfWidth, float damage,
        NetworkEnemyAction action = NetworkEnemyAction.None)
    {
    }

    /// <summary>Hits the first in the party on the way.</summary>
    /// <param name="resolvedClientId">Whose hero it was, or the largest number when it was no other player's.</param>
    public HostileProjectileResolution DamageFirstPartyAlongSegment(
        Vector3 from, Vector3 to, float radius, float damage, out ulong resolvedClientId, out HeroRoleId? resolvedRole)
    {
        resolvedClientId = ulong.MaxValue;
        resolvedRole = null;
        return HostileProjectileResolution.None;
    }

    public int CountPartyMembersInRadius(Vector3 origin, float radius) => 0;

    /// <summary>Gives everyone in the circle a part of the full health.</summary>
    public void RestorePartyInRadius(Vector3 origin, float radius, float fraction)
    {
    }

    /// <summary>The part of the floor that is about to break.</summary>
    public bool TryGetBossFloorHazard(out Vector3 center, out float radius, out int sequence)
    {
        if (!NetworkReplicaActive)
            return objectiveController.TryGetBossFloorHazard(out center, out radius, out sequence);
        center = default;
        radius = 0f;
        sequence = 0;
        return false;
    }
}
