namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Hands the events of a model's clips on to its hero. The clips call these methods by name.</summary>
public sealed class CharacterAnimationEventRelay : Component
{
    private CharacterVisual? target;

    public bool Ready => target.Exists();

    public void Initialize(CharacterVisual visual) => target = visual;

    public void TOVRIN_FootstepLeft()
    {
        if (target.Exists())
            target.OnAuthoredFootstep(false);
    }

    public void TOVRIN_FootstepRight()
    {
        if (target.Exists())
            target.OnAuthoredFootstep(true);
    }

    public void TOVRIN_AttackContact()
    {
        if (target.Exists())
            target.OnAuthoredAttackContact();
    }

    public void TOVRIN_SkillRelease()
    {
        if (target.Exists())
            target.OnAuthoredSkillRelease();
    }
}
