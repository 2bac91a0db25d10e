namespace Pellwicks.Tovrin.Sculptor;

/// <summary>One kind of body: where its joints are, what covers them, and how it fights.</summary>
public abstract class Creature
{
    public string Name => GetType().Name;
    public abstract Temper Temper { get; }
    public abstract Notes Notes { get; }

    /// <summary>The points that leave a trail, right and left, if the blow is a claw's.</summary>
    public virtual (string Right, string Left)? Claws => null;

    /// <summary>By clip: what happens at which part of it.</summary>
    public Dictionary<string, ClipEvent[]> Events => new()
    {
        ["Attack"] = [new(Moves.Contact, "TOVRIN_EnemyAttackContact")],
        ["Skill"] = [new(Moves.Release, "TOVRIN_EnemySkillRelease")],
        ["Roar"] = [new(0.46f, "TOVRIN_BossPhaseBurst")],
        ["Expose"] = [new(0.2f, "TOVRIN_BossWeakPointOpen")],
    };

    protected abstract Rig Rig { get; }

    protected abstract void Shape(Sculpture body);

    protected abstract void Attack(Pose pose, float t);

    protected abstract void Skill(Pose pose, float t);

    public Sculpture Sculpt()
    {
        var body = new Sculpture(Name, Rig);
        Shape(body);
        return body;
    }

    public List<Movement> Movements() => Moves.Of(Temper, Attack, Skill);
}
