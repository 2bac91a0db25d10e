namespace Tarnu.Engine;

/// <summary>Whatever writes its triangles anew for every view, facing it: lines, trails, particles. Drawn after everything solid.</summary>
public abstract class EffectRenderer : Renderer
{
    /// <summary>Adds what the view sees now. Called while drawing, in drawing order.</summary>
    public abstract void Write(EffectMesh mesh, in EffectView view);
}
