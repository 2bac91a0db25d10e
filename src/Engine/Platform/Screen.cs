namespace Tarnu.Engine;

public enum WindowMode
{
    Window,

    /// <summary>Covers the display without changing its resolution.</summary>
    Borderless,

    /// <summary>Owns the display and changes its resolution, where the screen allows that.</summary>
    Exclusive,
}

/// <summary>A size that a display can show, in pixels, and how often it shows a new picture each second.</summary>
public readonly record struct Resolution(int Width, int Height, float RefreshRate = 60f);

/// <summary>
/// The picture's size in real pixels, what the display offers, and what the game asks of the window.
/// Without a window every request takes effect at once.
/// </summary>
public sealed class Screen(int width, int height)
{
    private Rect? safeArea;

    public int Width { get; private set; } = width;
    public int Height { get; private set; } = height;

    /// <summary>How fine the display is, or 0 while nobody has said.</summary>
    public float DotsPerInch { get; set; }

    /// <summary>The part that no notch or rounded corner covers, in pixels from the bottom left.</summary>
    public Rect SafeArea { get => safeArea ?? new(0, 0, Width, Height); set => safeArea = value; }

    /// <summary>Everything the display offers. The same size occurs once for each refresh rate.</summary>
    public IReadOnlyList<Resolution> Resolutions { get; set; } = [new(width, height)];

    /// <summary>How the display runs when no game changes it.</summary>
    public Resolution Desktop { get; set; } = new(width, height);

    public WindowMode Mode { get; private set; }

    /// <summary>An exclusive window leaves the display's resolution as it is, like a borderless one.</summary>
    public bool KeepsResolution { get; set; }

    /// <summary>The size last asked for. In a borderless window the picture has the display's size all the same.</summary>
    public (int Width, int Height) Requested { get; private set; } = (width, height);

    /// <summary>Waits for the display before each new picture.</summary>
    public bool VSync { get; set => Change(ref field, value); } = true;

    /// <summary>Pictures per second at most, or -1 for no limit of the game's own.</summary>
    public int TargetFrameRate { get; set => Change(ref field, value); } = -1;

    /// <summary>Tells the window that a request has changed.</summary>
    internal event Action? RequestChanged;

    /// <summary>Asks for a size and a window mode.</summary>
    public void Request(int width, int height, WindowMode mode)
    {
        Requested = (Math.Max(width, 1), Math.Max(height, 1));
        Mode = mode;
        if (RequestChanged == null)
            Resize(width, height);
        else
            RequestChanged();
    }

    /// <summary>States the size that the picture really has.</summary>
    public void Resize(int width, int height) => (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));

    private void Change<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return;
        setting = value;
        RequestChanged?.Invoke();
    }
}
