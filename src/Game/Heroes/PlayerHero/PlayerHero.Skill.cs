namespace Pellwicks.Tovrin.Heroes;

// The role's skill: Moonfall, Aegis Pulse, Rift Rune.
public sealed partial class PlayerHero
{
    private float skillCooldown;
    private Vector3 skillAimDirection = Vectors.Forward;

    public float SkillCooldownRemaining => MathF.Max(skillCooldown, 0f);
    public Vector3 SkillPresentationDirection => skillAimDirection.LengthSquared() > 0.01f ? skillAimDirection : Forward;

    /// <summary>Puts Zidu's shield on the hero. A longer one stays.</summary>
    public void GrantPartyShield(float duration)
    {
    }
}
