using Silk.NET.OpenGL;

namespace Tarnu.Engine;

// Bodies that stand out: see MeshRenderer.StandsOut.
internal sealed partial class MeshPass
{
    private const int ContourLayers = 3; // as in Contour.vert

    private readonly DrawList standingOut = new(), contours = new();

    /// <summary>Comes after all other solid bodies, so that the stencil marks just the pixels in which these are seen.</summary>
    public void DrawStandingOut()
    {
        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Always, 1, 1);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        Draw(standingOut);
        gl.StencilFunc(StencilFunction.Notequal, 1, 1);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Keep);
        Draw(contours);
        gl.Disable(EnableCap.StencilTest);
    }

    /// <summary>A contour has no material, so one call draws every slot and every layer.</summary>
    private void AddContour(GpuMesh shape, int record, bool isMirrored, float radius)
    {
        var place = Place(contours, Stage.Contour, shape, GpuMesh.AllSlots, isMirrored, Material.Default);
        for (var layer = 0; layer < ContourLayers; layer++)
            contours.Add(place, record, radius);
    }
}
