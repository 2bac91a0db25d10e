namespace Pellwicks.Tovrin.Settings;

/// <summary>The picture of players who have chosen none themselves, as choices of the settings screen.</summary>
/// <param name="Cost">How long a graphics card draws it, in parts of the best one's time.</param>
public sealed record FirstPicture(int Quality, int Msaa, int RenderScale, double Cost)
{
    public static readonly FirstPicture Best = new(2, 2, 2, Cost: 1), High = new(1, 2, 2, Cost: 0.7),
        Light = new(0, 0, 2, Cost: 0.25), Lightest = new(0, 0, 0, Cost: 0.14);

    private const float SmoothFrameRate = 60f;
    private const double FightCost = 1.2; // times the room's alone: nearly all of it is stone, which fills the picture in both

    /// <summary>The best one with which a fight keeps up with the display.</summary>
    /// <param name="roomMs">How long the graphics card draws the best picture of a room in which nobody fights.</param>
    public static FirstPicture For(double roomMs, float refreshRate)
    {
        var frameMs = 1000 / MathF.Min(refreshRate, SmoothFrameRate);
        return Array.Find([Best, High, Light], picture => roomMs * FightCost * picture.Cost <= frameMs) ?? Lightest;
    }
}
