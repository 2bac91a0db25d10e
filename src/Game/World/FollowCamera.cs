namespace Pellwicks.Tovrin.World;

/// <summary>The camera of the game: keeps the party and what threatens it in the picture.</summary>
public sealed partial class FollowCamera : Component
{
    public SceneObject? Target;

    /// <summary>Frames the place where a boss rune ended. False when that is no longer news.</summary>
    public bool PresentBossRuneResult(Vector3 point, float presentationAge) => false;
}
