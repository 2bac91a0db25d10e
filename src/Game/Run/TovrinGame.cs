namespace Pellwicks.Tovrin.Run;

/// <summary>Directs the run: its rooms, waves, choices, rewards and end.</summary>
public sealed partial class TovrinGame : Component
{
}
