namespace Tarnu.Engine;

/// <summary>Shows one list of a body's renderers, chosen for each view by how tall the body is in its picture.</summary>
public sealed class DetailLevels : Component
{
    private readonly List<Level> levels = [];

    /// <param name="Height">The part of the picture's height from which on it is shown.</param>
    public sealed record Level(float Height, IReadOnlyList<MeshRenderer> Renderers);

    /// <summary>The finest first.</summary>
    public IReadOnlyList<Level> Levels => levels;

    /// <summary>The body's height, in the object's own space.</summary>
    public float Size { get; set; } = 1f;

    /// <summary>Adds a level that is coarser than those before.</summary>
    public void AddLevel(float height) => levels.Add(new(height, []));

    /// <summary>From now on the renderer is drawn only at the levels that list it.</summary>
    public void Include(int level, MeshRenderer renderer)
    {
        if ((renderer.LevelMask >> level & 1) != 0)
            return;
        levels[level] = levels[level] with { Renderers = [.. levels[level].Renderers, renderer] };
        renderer.Details = this;
        renderer.LevelMask |= 1 << level;
    }

    /// <summary>The level that an eye sees. Beyond the last one the body is too small to be drawn.</summary>
    /// <param name="slope">See <see cref="Camera.Slope"/>.</param>
    public int LevelSeenFrom(Vector3 eye, float slope)
    {
        var height = Size * Owner.Scale.Y / MathF.Max(2f * slope * Vector3.Distance(eye, Position), 1e-6f);
        var level = 0;
        while (level < levels.Count && height < levels[level].Height)
            level++;
        return level;
    }
}
