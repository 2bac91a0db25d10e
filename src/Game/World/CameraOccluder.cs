namespace Pellwicks.Tovrin.World;

/// <summary>Scenery that fades while it hides something important from the camera.</summary>
public sealed class CameraOccluder : Component
{
    /// <summary>Makes scenery fade. Low and flat pieces hide nobody and get none.</summary>
    public static CameraOccluder? TryAttach(Renderer? renderer, bool ignoreBounds = false) => null;

    /// <summary>Makes everything below an object fade.</summary>
    public static void RegisterHierarchy(SceneObject? root) { }

    /// <summary>Keeps the piece faded for a moment; ask again every frame.</summary>
    public void RequestFade() { }
    public void Restore() { }
}
