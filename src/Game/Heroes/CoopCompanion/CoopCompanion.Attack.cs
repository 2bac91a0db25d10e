namespace Pellwicks.Tovrin.Heroes;

// Basic attacks and the role's skill.
public sealed partial class CoopCompanion
{
}
