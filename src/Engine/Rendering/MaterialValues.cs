using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>The values that shaders read. A shader names those it knows, a values struct those that were set.</summary>
[Flags]
public enum MaterialProperty : uint
{
    None = 0,
    Color = 1 << 0,
    Emission = 1 << 1,
    Metallic = 1 << 2,
    Smoothness = 1 << 3,
    RimStrength = 1 << 4,
    RimPower = 1 << 5,
    SurfaceClass = 1 << 6,
    SurfaceVariation = 1 << 7,
    SurfaceScale = 1 << 8,
    WearStrength = 1 << 9,
    SurfaceRelief = 1 << 10,
    ReliefFrequency = 1 << 11,
    HighlightCompression = 1 << 12,
    OutlineWidth = 1 << 13,
    OcclusionFade = 1 << 14,
    NearCameraFadeStart = 1 << 15,
    Progress = 1 << 16,
    ShapeMode = 1 << 17,
    Detail = 1 << 18,
    HazardPattern = 1 << 19,
    BoundaryContrast = 1 << 20,
}

/// <summary>
/// The values of a material, or those that one renderer lays over them. Writing a value marks it as set.
/// They lie in memory as the shaders read them: a new one goes to the end of its kind, and into Record.glsl.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct MaterialValues
{
    private const int Colors = 2; // the first two take four lanes, all others one

    public Color Color { readonly get; set { field = value; Set |= MaterialProperty.Color; } }

    /// <summary>Light that the surface gives off, above 1 where it should bloom. Needs the material's emission switched on.</summary>
    public Color Emission { readonly get; set { field = value; Set |= MaterialProperty.Emission; } }

    public float Metallic { readonly get; set { field = value; Set |= MaterialProperty.Metallic; } }
    public float Smoothness { readonly get; set { field = value; Set |= MaterialProperty.Smoothness; } }
    public float RimStrength { readonly get; set { field = value; Set |= MaterialProperty.RimStrength; } }
    public float RimPower { readonly get; set { field = value; Set |= MaterialProperty.RimPower; } }

    /// <summary>0 plain or cloth, 1 stone, 2 metal, 3 rune.</summary>
    public float SurfaceClass { readonly get; set { field = value; Set |= MaterialProperty.SurfaceClass; } }

    public float SurfaceVariation { readonly get; set { field = value; Set |= MaterialProperty.SurfaceVariation; } }
    public float SurfaceScale { readonly get; set { field = value; Set |= MaterialProperty.SurfaceScale; } }
    public float WearStrength { readonly get; set { field = value; Set |= MaterialProperty.WearStrength; } }
    public float SurfaceRelief { readonly get; set { field = value; Set |= MaterialProperty.SurfaceRelief; } }
    public float ReliefFrequency { readonly get; set { field = value; Set |= MaterialProperty.ReliefFrequency; } }

    /// <summary>1 flattens the highlights, so that a bright body keeps its drawing.</summary>
    public float HighlightCompression { readonly get; set { field = value; Set |= MaterialProperty.HighlightCompression; } }

    /// <summary>Metres.</summary>
    public float OutlineWidth { readonly get; set { field = value; Set |= MaterialProperty.OutlineWidth; } }

    /// <summary>1 shows the body whole, 0 hides it; between them a pattern of pixels is left out.</summary>
    public float OcclusionFade { readonly get; set { field = value; Set |= MaterialProperty.OcclusionFade; } }

    /// <summary>Pixels nearer to the camera than these metres dissolve.</summary>
    public float NearCameraFadeStart { readonly get; set { field = value; Set |= MaterialProperty.NearCameraFadeStart; } }

    public float Progress { readonly get; set { field = value; Set |= MaterialProperty.Progress; } }
    public float ShapeMode { readonly get; set { field = value; Set |= MaterialProperty.ShapeMode; } }
    public float Detail { readonly get; set { field = value; Set |= MaterialProperty.Detail; } }
    public float HazardPattern { readonly get; set { field = value; Set |= MaterialProperty.HazardPattern; } }
    public float BoundaryContrast { readonly get; set { field = value; Set |= MaterialProperty.BoundaryContrast; } }

    /// <summary>Which values were written.</summary>
    public MaterialProperty Set { readonly get; private set; }

    /// <summary>Lets the set values of another struct win over these.</summary>
    public void Lay(in MaterialValues over)
    {
        var left = (uint)over.Set;
        if (left == 0)
            return;
        Set |= over.Set;
        if ((left & (uint)MaterialProperty.Color) != 0)
            Color = over.Color;
        if ((left & (uint)MaterialProperty.Emission) != 0)
            Emission = over.Emission;

        ref var to = ref Unsafe.As<MaterialValues, float>(ref this);
        ref var from = ref Unsafe.As<MaterialValues, float>(ref Unsafe.AsRef(in over));
        for (left &= ~3u; left != 0; left &= left - 1)
        {
            var lane = BitOperations.TrailingZeroCount(left) + Colors * 3;
            Unsafe.Add(ref to, lane) = Unsafe.Add(ref from, lane);
        }
    }
}
