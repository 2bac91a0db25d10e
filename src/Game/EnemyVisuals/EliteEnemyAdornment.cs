namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The horns, plates or cores that mark an elite, circling its body.</summary>
public sealed class EliteEnemyAdornment : Component
{
    public void Configure(EliteModifier elite) { }
}
