namespace Pellwicks.Tovrin.World;

/// <summary>A floor on which flying runes end.</summary>
public sealed class RuneGroundSurface : Component
{
    /// <summary>Finds where a way first meets a floor. Without one the point is the end of the way.</summary>
    public static bool TryClip(Vector3 from, Vector3 to, out Vector3 point, [NotNullWhen(true)] out RuneGroundSurface? surface)
    {
        point = to;
        surface = null;
        return false;
    }
}
