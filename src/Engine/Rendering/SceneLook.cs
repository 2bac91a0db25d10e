namespace Tarnu.Engine;

/// <summary>What light and air are like everywhere in a scene.</summary>
public sealed class SceneLook
{
    /// <summary>Light that reaches every surface from all sides.</summary>
    public Color Ambient { get; set; } = new(0.21f, 0.23f, 0.26f);

    public float AmbientIntensity { get; set; } = 1f;

    public bool HasFog { get; set; }
    public Color FogColor { get; set; } = new(0.5f, 0.5f, 0.5f);

    /// <summary>Metres from the camera at which fog begins.</summary>
    public float FogStart { get; set; }

    /// <summary>Metres from the camera at which fog hides everything.</summary>
    public float FogEnd { get; set; } = 300f;

    /// <summary>Drawn behind everything by cameras that show the sky.</summary>
    public Material? Sky { get; set; }
}
