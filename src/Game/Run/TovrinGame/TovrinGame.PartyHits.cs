namespace Pellwicks.Tovrin.Run;

/// <summary>What became of an enemy's rune.</summary>
public enum HostileProjectileResolution : byte { None, Hit, Dodged }

// Whom an attack on the party hits.
public sealed partial class TovrinGame
{
    /// <summary>Height above a hero's root at which runes aim and hit.</summary>
    public const float ChestHeight = 0.45f;

    private readonly HostileAttackHistory hostileAttackHistory = new();
    private int hostileAttacks; // never starts again, so that each attack has a number of its own

    public int HostileAttackRecordCount => hostileAttackHistory.Count;
    public HostileAttackRecord LatestHostileAttack => hostileAttackHistory.Latest;

    /// <summary>Nothing hits the party while the boss's fall is shown, nor once the room or the run is decided.</summary>
    public bool IsPartyOutOfReach => IsBossCinematicPlaying || IsRoomCleared || HasEnded;

    /// <summary>The host's time now, or 0 when this machine hosts no session.</summary>
    private double ResolutionTime => Party.HostTwin?.CurrentServerTime ?? 0;

    public void DamagePartyInRadius(
        Vector3 origin, float radius, float damage, NetworkEnemyAction action = NetworkEnemyAction.None)
        => DamageParty(HostileAttackRecord.Circle(++hostileAttacks, action, origin, radius, ResolutionTime), damage);

    public void DamagePartyInLine(
        Vector3 origin, Vector3 direction, float length, float halfWidth, float damage,
        NetworkEnemyAction action = NetworkEnemyAction.None)
        => DamageParty(HostileAttackRecord.Line(++hostileAttacks, action, origin, direction, length, halfWidth, ResolutionTime), damage);

    /// <summary>Hits the first in the party on the way.</summary>
    /// <param name="resolvedClientId">Whose hero it was, or the largest number when it was no other player's.</param>
    public HostileProjectileResolution DamageFirstPartyAlongSegment(
        Vector3 from, Vector3 to, float radius, float damage, out ulong resolvedClientId, out HeroRoleId? resolvedRole)
    {
        var attack = HostileAttackRecord.SweptSegment(++hostileAttacks, NetworkEnemyAction.Rune, from, to, radius, ResolutionTime);
        hostileAttackHistory.Record(attack);

        IPartyMember? first = null;
        var firstProgress = float.MaxValue;
        foreach (var member in Party.Combatants)
            if (!IsPartyOutOfReach && attack.TryHitHero(member.JudgedPosition, out var progress) && progress < firstProgress)
                (first, firstProgress) = (member, progress);

        resolvedClientId = (first as CoopNetworkPlayer)?.OwnerClientId ?? CoopNetworkPlayer.Nobody;
        resolvedRole = first?.RoleId;
        return first?.ResolveAttack(attack, damage) switch
        {
            null => HostileProjectileResolution.None,
            NetworkSurvivalOutcome.Dodged or NetworkSurvivalOutcome.ReviveProtected => HostileProjectileResolution.Dodged,
            _ => HostileProjectileResolution.Hit,
        };
    }

    public int CountPartyMembersInRadius(Vector3 origin, float radius)
    {
        var count = 0;
        foreach (var member in Party.Combatants)
            if (IsInside(member, origin, radius))
                count++;
        return count;
    }

    /// <summary>Gives everyone in the circle a part of the full health.</summary>
    public void RestorePartyInRadius(Vector3 origin, float radius, float fraction)
    {
        foreach (var member in Party.Combatants)
            if (IsInside(member, origin, radius))
                member.Heal(fraction);
    }

    /// <summary>The part of the floor that is about to break.</summary>
    public bool TryGetBossFloorHazard(out Vector3 center, out float radius, out int sequence)
        => objectiveController.TryGetBossFloorHazard(out center, out radius, out sequence);

    private void DamageParty(in HostileAttackRecord attack, float damage)
    {
        hostileAttackHistory.Record(attack);
        if (IsPartyOutOfReach)
            return;
        foreach (var member in Party.Combatants)
            member.ResolveAttack(attack, damage);
    }

    private static bool IsInside(IPartyMember member, Vector3 origin, float radius) => member is CoopCompanion
        ? Vector3.Distance(origin, member.Position) <= radius
        : HostileAttackGeometry.InsideCircle(member.JudgedPosition, origin, radius);
}
