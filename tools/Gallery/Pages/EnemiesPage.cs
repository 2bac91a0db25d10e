namespace Pellwicks.Tovrin.Gallery;

/// <summary>The seven kinds of enemies in their true sizes, the three elite signs, and a hero to measure them by.</summary>
public class EnemiesPage : Page
{
    public override float PictureAt => 3f; // the warden has arrived

    protected override void Created()
    {
        Daylight();
        Look(new(0f, 5.4f, -14.5f), new(0f, 1.3f, 0f), 44f);
        AddEnemy(EnemyArchetype.Chaser, new(-6.2f, 0f, -1.4f));
        AddEnemy(EnemyArchetype.RuneCaster, new(-4.2f, 0f, -1.4f));
        AddEnemy(EnemyArchetype.MoonwellCorruptor, new(-1.8f, 0f, -0.8f));
        AddEnemy(EnemyArchetype.VaultCustodian, new(1.2f, 0f, -0.8f));
        AddEnemy(EnemyArchetype.TrialChampion, new(4.2f, 0f, -0.8f));
        AddEnemy(EnemyArchetype.SwarmHeart, new(-4.6f, 0f, 4.6f));
        AddEnemy(EnemyArchetype.RiftWarden, new(3.6f, 0f, 4.6f));
        AddEnemy(EnemyArchetype.Chaser, new(-9.6f, 0f, 2.6f), EliteModifier.Charger);
        AddEnemy(EnemyArchetype.Chaser, new(-0.5f, 0f, 3.6f), EliteModifier.Bulwark);
        AddEnemy(EnemyArchetype.RuneCaster, new(8.6f, 0f, 2.6f), EliteModifier.Volatile);

        AddHero(HeroRoleId.Ridu, new(-8.4f, 0f, -1.4f), yaw: 200f);
    }

    /// <summary>An enemy that stands on the floor and looks at the camera.</summary>
    protected EnemyVisual AddEnemy(EnemyArchetype archetype, Vector3 floor, EliteModifier elite = EliteModifier.None, float yaw = 180f)
    {
        var agent = Scene.Create<EnemyAgent>($"{archetype}");
        agent.Archetype = archetype;
        agent.Elite = elite;
        agent.Owner.SetPlacement(floor + Vectors.Up, Rotations.Euler(0f, yaw, 0f));
        agent.Owner.LocalScale = new(agent.Kind.Size);
        return agent.Add<EnemyVisual>();
    }
}
