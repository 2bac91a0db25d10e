namespace Pellwicks.Tovrin.NetParty;

/// <summary>The hero of one player in a session, on every machine. The host decides what becomes of it.</summary>
public sealed class CoopNetworkPlayer : Component, IPartyMember
{
    /// <summary>Stands where no player or networked object is meant.</summary>
    public const ulong Nobody = ulong.MaxValue;

    private static readonly PerApp<List<CoopNetworkPlayer>> Players = new();

    /// <summary>Everyone in the session, this player too.</summary>
    public static List<CoopNetworkPlayer> ActivePlayers => Players.Value;

    public bool IsSpawned => false;

    /// <summary>This is the hero of this machine's player.</summary>
    public bool IsOwner => false;

    /// <summary>This machine is the host.</summary>
    public bool IsServer => false;

    public ulong OwnerClientId => Nobody;
    public ulong NetworkObjectId => Nobody;

    /// <summary>Seconds on the host's clock, or 0 without a session.</summary>
    public double CurrentServerTime => 0;

    public string UserId => "";
    public string DisplayName => "";
    public HeroRoleId RoleId => HeroRoleId.Ridu;
    public PellwickCosmeticId CosmeticId => PellwickCosmeticId.Origin;

    public CharacterVisual PresentationVisual => Get<CharacterVisual>()!;

    CharacterVisual IPartyMember.Visual => PresentationVisual;

    /// <summary>The blessings, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint BuildCode => 0;

    public float Health => 0f;
    public float MaxHealth => 0f;
    public bool IsDowned => Health <= 0f;
    public float DownedTimeRemaining => 0f;
    public bool IsGuarding => false;
    public bool IsPartyShielded => false;
    public bool IsSkillReady => SkillCooldownRemaining <= 0f;
    public float SkillCooldownRemaining => 0f;
    public float SkillCooldownDuration => 0f;

    /// <summary>From 0 to 1.</summary>
    public float ReviveProgress => 0f;

    /// <summary>Whose revive counts, or <see cref="Nobody"/>.</summary>
    public ulong ReviveOwnerClientId => Nobody;

    public string ReviveOwnerDisplayName => "";
    public bool IsReviveProtected => ReviveProtectionRemaining > 0f;
    public float ReviveProtectionRemaining => 0f;

    /// <summary>The own revive of somebody was just interrupted.</summary>
    public bool ReviveInterruptionVisible => false;

    /// <summary>By what: "MOVED", "ACTION" or "HIT".</summary>
    public string ReviveInterruptionLabel => "";

    /// <summary>Where a reviving ally puts its hands.</summary>
    public Vector3 ReviveContactPosition => Position + Vectors.Up * 0.55f;

    public bool PartyReady => false;

    /// <summary>Came back after the run had ended, and only sees the result.</summary>
    public bool IsLateResultReturn => false;

    public float ContributionDamage => 0f;
    public float ContributionDefense => 0f;
    public int ContributionControl => 0;

    // Only the host's copy does what follows.

    public void ApplyServerDamage(float damage, Vector3 hitSource)
    {
    }

    /// <summary>Gives back a part of the full health. A fallen hero gets none.</summary>
    public void ApplyServerHealing(float healthFraction)
    {
    }

    void IPartyMember.TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction) => ApplyServerDamage(amount, hitSource);

    NetworkSurvivalOutcome IPartyMember.ResolveAttack(in HostileAttackRecord attack, float damage)
        => TryResolveServerHostileAttack(attack, damage, out var outcome) ? outcome : NetworkSurvivalOutcome.None;

    void IPartyMember.Heal(float fraction) => ApplyServerHealing(fraction);

    public void GrantPartyShield(float duration)
    {
    }

    public void RecordServerControl(int applications)
    {
    }

    public int ServerReconcilePartyBoons(uint partyBoonCode) => 0;

    public void RecordServerDamage(float amount)
    {
    }

    /// <summary>Lets the attack hit where the player stood at its moment. Each attack counts once.</summary>
    public bool TryResolveServerHostileAttack(in HostileAttackRecord attack, float damage, out NetworkSurvivalOutcome outcome)
    {
        outcome = NetworkSurvivalOutcome.None;
        return false;
    }

    public bool TrySampleServerCombatPosition(double resolutionTime, out Vector3 position)
    {
        position = default;
        return false;
    }

    /// <summary>Spends what a perfect dodge left on the next rune, and answers its factor.</summary>
    public float ConsumePerfectDodgeDamageMultiplier(NetworkDamageKind kind) => 1f;

    /// <summary>Shows that a boss's volley turned to this hero, or away from it.</summary>
    public bool PresentBossRuneTargetHandoffPose(bool acquired, Vector3 counterpartPosition) => false;
}
