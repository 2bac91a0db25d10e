namespace Pellwicks.Tovrin.CombatFx;

/// <summary>An enemy's warning was heard. The interface shows it as a directional subtitle.</summary>
/// <param name="Position">Where the sound came from.</param>
/// <param name="Priority">1 to 5, the last the most urgent.</param>
/// <param name="Sequence">Counts the warnings from 1.</param>
public readonly record struct EnemyWarningAudioEvent(
    NetworkEnemyAction Action, Vector3 Position, string Label, int Priority, int Sequence, EnemyAgent? Source)
{
    /// <summary>Tells whether the attacker has meanwhile moved on to another action.</summary>
    public int SourceActionRevision { get; } = Source?.CurrentWarningPresentationRevision ?? 0;
}
