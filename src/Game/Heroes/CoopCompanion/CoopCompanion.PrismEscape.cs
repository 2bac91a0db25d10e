namespace Pellwicks.Tovrin.Heroes;

// Running from a boss's prism.
public sealed partial class CoopCompanion
{
}
