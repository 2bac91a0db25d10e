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

    public void DamagePartyInRadius(
        Vector3 origin, float radius, float damage, NetworkEnemyAction action = NetworkEnemyAction.None)
    {
        var isNetworked = TryGetNetworkResolutionTime(out var time);
        DamageParty(HostileAttackRecord.Circle(++hostileAttacks, action, origin, radius, time), damage, isNetworked);
    }

    public void DamagePartyInLine(
        Vector3 origin, Vector3 direction, float length, float halfWidth, float damage,
        NetworkEnemyAction action = NetworkEnemyAction.None)
    {
        var isNetworked = TryGetNetworkResolutionTime(out var time);
        DamageParty(
            HostileAttackRecord.Line(++hostileAttacks, action, origin, direction, length, halfWidth, time), damage, isNetworked);
    }

    /// <summary>Hits the first in the party on the way.</summary>
    /// <param name="resolvedClientId">Whose hero it was, or the largest number when it was no other player's.</param>
    public HostileProjectileResolution DamageFirstPartyAlongSegment(
        Vector3 from, Vector3 to, float radius, float damage, out ulong resolvedClientId, out HeroRoleId? resolvedRole)
    {
        var isNetworked = TryGetNetworkResolutionTime(out var time);
        var attack = HostileAttackRecord.SweptSegment(++hostileAttacks, NetworkEnemyAction.Rune, from, to, radius, time);
        hostileAttackHistory.Record(attack);

        Component? first = null;
        var firstProgress = float.MaxValue;
        if (!isNetworked && Player.Exists() && !Player.IsDowned)
            Consider(Player, Player.Position, ref first, ref firstProgress);
        foreach (var companion in Companions)
            if (companion.Exists() && !companion.IsDowned)
                Consider(companion, companion.Position, ref first, ref firstProgress);
        if (isNetworked)
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                if (IsStandingOnHost(player) && player.TrySampleServerCombatPosition(time, out var position))
                    Consider(player, position, ref first, ref firstProgress);

        resolvedClientId = CoopNetworkPlayer.Nobody;
        resolvedRole = null;
        switch (first)
        {
            case PlayerHero hero:
                resolvedRole = hero.Role.Id;
                var survivals = hero.LastSurvivalSequence;
                hero.TakeDamage(damage, from, NetworkEnemyAction.Rune);
                return hero.LastSurvivalSequence != survivals && IsAvoided(hero.LastSurvivalOutcome)
                    ? HostileProjectileResolution.Dodged : HostileProjectileResolution.Hit;
            case CoopCompanion companion:
                resolvedRole = companion.Role.Id;
                companion.TakeDamage(damage, from);
                return HostileProjectileResolution.Hit;
            case CoopNetworkPlayer player:
                resolvedClientId = player.OwnerClientId;
                resolvedRole = player.RoleId;
                player.TryResolveServerHostileAttack(attack, damage, out var outcome);
                return IsAvoided(outcome) ? HostileProjectileResolution.Dodged : HostileProjectileResolution.Hit;
            default:
                return HostileProjectileResolution.None;
        }

        void Consider(Component member, Vector3 position, ref Component? first, ref float firstProgress)
        {
            if (attack.TryHit(position + Vectors.Up * ChestHeight, out var progress) && progress < firstProgress)
                (first, firstProgress) = (member, progress);
        }
    }

    public int CountPartyMembersInRadius(Vector3 origin, float radius)
    {
        var count = 0;
        var isNetworked = TryGetNetworkResolutionTime(out var time);
        if (!isNetworked && IsHeroInside(origin, radius))
            count++;
        foreach (var companion in Companions)
            if (IsInside(companion, origin, radius))
                count++;
        if (isNetworked)
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                if (IsInside(player, time, origin, radius))
                    count++;
        return count;
    }

    /// <summary>Gives everyone in the circle a part of the full health.</summary>
    public void RestorePartyInRadius(Vector3 origin, float radius, float fraction)
    {
        var isNetworked = TryGetNetworkResolutionTime(out var time);
        if (!isNetworked && IsHeroInside(origin, radius))
            Player.RestoreHealth(fraction);
        foreach (var companion in Companions)
            if (IsInside(companion, origin, radius))
                companion.RecoverAtShrine(fraction);
        if (isNetworked)
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                if (IsInside(player, time, origin, radius))
                    player.ApplyServerHealing(fraction);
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

    /// <summary>Whether this machine hosts a session, and the host's time now.</summary>
    private static bool TryGetNetworkResolutionTime(out double time)
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
        {
            if (!player.Exists() || !player.IsSpawned || !player.IsServer)
                continue;
            time = player.CurrentServerTime;
            return true;
        }

        time = 0;
        return false;
    }

    private void DamageParty(in HostileAttackRecord attack, float damage, bool isNetworked)
    {
        hostileAttackHistory.Record(attack);
        if (!isNetworked && Player.Exists() && !Player.IsDowned && attack.TryHit(Player.Position, out _))
            Player.TakeDamage(damage, attack.Origin, attack.Action);

        foreach (var companion in Companions)
        {
            if (!companion.Exists() || companion.IsDowned)
                continue;
            var isHit = attack.Shape == HostileAttackShape.Circle
                ? Vector3.Distance(attack.Origin, companion.Position) <= attack.Radius
                : attack.TryHit(companion.Position, out _);
            if (isHit)
                companion.TakeDamage(damage, attack.Origin);
        }

        if (isNetworked)
            foreach (var player in CoopNetworkPlayer.ActivePlayers)
                if (IsStandingOnHost(player))
                    player.TryResolveServerHostileAttack(attack, damage, out _);
    }

    private bool IsHeroInside(Vector3 origin, float radius)
        => Player.Exists() && !Player.IsDowned && HostileAttackGeometry.InsideCircle(Player.Position, origin, radius);

    private static bool IsInside(CoopCompanion companion, Vector3 origin, float radius)
        => companion.Exists() && !companion.IsDowned && Vector3.Distance(origin, companion.Position) <= radius;

    private static bool IsInside(CoopNetworkPlayer player, double time, Vector3 origin, float radius)
        => IsStandingOnHost(player) && player.TrySampleServerCombatPosition(time, out var position)
            && HostileAttackGeometry.InsideCircle(position, origin, radius);

    private static bool IsStandingOnHost(CoopNetworkPlayer player) => player.Exists() && player.IsServer && player.Health > 0f;

    private static bool IsAvoided(NetworkSurvivalOutcome outcome)
        => outcome is NetworkSurvivalOutcome.Dodged or NetworkSurvivalOutcome.ReviveProtected;
}
