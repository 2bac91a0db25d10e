namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Hands the events of a model's clips on to its body. The clips call these methods by name.</summary>
public sealed class EnemyAnimationEventRelay : Component
{
    private EnemyVisual? target;

    public bool Ready => target.Exists();

    public void Initialize(EnemyVisual visual) => target = visual;

    public void TOVRIN_EnemyAttackContact()
    {
        if (target.Exists())
            target.OnAuthoredAttackContact();
    }

    public void TOVRIN_EnemySkillRelease()
    {
        if (target.Exists())
            target.OnAuthoredSkillRelease();
    }

    public void TOVRIN_BossPhaseBurst()
    {
        if (target.Exists())
            target.OnAuthoredBossPhaseBurst();
    }

    public void TOVRIN_BossWeakPointOpen()
    {
        if (target.Exists())
            target.OnAuthoredBossWeakPointOpen();
    }
}
