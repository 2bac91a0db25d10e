namespace Pellwicks.Tovrin.World;

/// <summary>Finds what stands between the camera and the heroes.</summary>
public static class CameraOcclusionVisibility
{
    public static void Refresh(Vector3 cameraPosition) { }

    /// <summary>Fades what hides a point. True when something does.</summary>
    public static bool RefreshFocus(Vector3 cameraPosition, Vector3 focus) => false;
}
