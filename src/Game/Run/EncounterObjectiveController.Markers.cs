namespace Pellwicks.Tovrin.Run;

// The marks of the goal: rings, pillars, beacons and the core.
public sealed partial class EncounterObjectiveController
{
    public static readonly Color UnsealedColor = new(0.3f, 0.72f, 1f);
    public static readonly Color SealedColor = new(0.25f, 1f, 0.68f);
}
