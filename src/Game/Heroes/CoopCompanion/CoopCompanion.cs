namespace Pellwicks.Tovrin.Heroes;

/// <summary>A hero that the game plays, beside a player who is alone.</summary>
public sealed partial class CoopCompanion : Component
{
    private float guardRemaining;
    private float partyShieldRemaining;

    public TovrinGame? Game { get; set; }
    public HeroRoleDefinition? Role { get; private set; }
    public float Health { get; private set; }
    public float MaxHealth { get; private set; }
    public bool IsDowned { get; private set; }

    /// <summary>How far an ally has come in reviving this one, from 0 to 1.</summary>
    public float ReviveProgress { get; private set; }

    public float HealthFraction => MaxHealth > 0f ? Health / MaxHealth : 1f;
    public bool IsGuarding => guardRemaining > 0f;
    public bool IsPartyShielded => partyShieldRemaining > 0f;
    public float PartyShieldRemaining => MathF.Max(partyShieldRemaining, 0f);

    /// <summary>Where a reviving ally puts its hands.</summary>
    public Vector3 ReviveContactPosition => Position + Vectors.Up * 0.55f;

    /// <summary>How much enemies prefer this one to a nearer hero.</summary>
    public float ThreatMultiplier => Role?.Id == HeroRoleId.Zidu ? (IsGuarding ? 3.2f : 1.7f) : 0.82f;

    public void Configure(HeroRoleDefinition role)
    {
        Role = role;
        MaxHealth = role.MaxHealth;
        Health = MaxHealth;
        guardRemaining = 0f;
        partyShieldRemaining = 0f;
    }

    /// <summary>Takes another role. The part of health that is left stays, and so does lying on the ground.</summary>
    public void SwitchRoleBetweenRooms(HeroRoleDefinition role)
    {
    }

    public void RestoreCheckpoint(float healthFraction, bool downed)
    {
    }

    public void TakeDamage(float amount) => TakeDamage(amount, Position - Forward);

    public void TakeDamage(float amount, Vector3 hitSource)
    {
    }

    /// <summary>Puts Zidu's shield on the companion. A longer one stays.</summary>
    public void GrantPartyShield(float duration)
    {
    }

    /// <summary>Heals a part of the full health, and brings a fallen companion back.</summary>
    public void RecoverAtShrine(float fraction)
    {
    }

    /// <summary>An ally spends this step on reviving the companion.</summary>
    public void ChannelRevive(float deltaTime)
    {
    }

    /// <summary>The ally was interrupted.</summary>
    public void BreakReviveChannel()
    {
    }
}
