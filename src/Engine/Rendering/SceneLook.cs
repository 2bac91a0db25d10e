namespace Tarnu.Engine;

/// <summary>The ambient light, fog and sky of a scene.</summary>
public sealed class SceneLook
{
    /// <summary>Light that reaches every surface from all sides.</summary>
    public Color Ambient { get; set; } = new(0.21f, 0.23f, 0.26f);

    public float AmbientIntensity { get; set; } = 1f;

    /// <summary>Multiplies the daylight on stone, so that a place has a light of its own and those who stand in it keep their colours.</summary>
    public Color StoneLight { get; set; } = Color.White;

    /// <summary>Metres from the origin at which a floor of stone has grown dark.</summary>
    public float StoneLightRadius { get; set; } = float.PositiveInfinity;

    public bool HasFog { get; set; }
    public Color FogColor { get; set; } = new(0.5f, 0.5f, 0.5f);

    /// <summary>Metres from the camera at which fog begins.</summary>
    public float FogStart { get; set; }

    /// <summary>Metres from the camera at which fog hides everything.</summary>
    public float FogEnd { get; set; } = 300f;

    /// <summary>Drawn behind everything by cameras that show the sky.</summary>
    public Material? Sky { get; set; }
}
