namespace Tarnu.Engine;

/// <summary>Shows a mesh where its object stands.</summary>
public class MeshRenderer : Renderer
{
    private Bounds bounds;
    private int boundsPlacement = -1;
    private int boundsMesh;

    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            boundsPlacement = -1;
        }
    }

    /// <summary>What decides whether it is drawn, if anything does.</summary>
    internal DetailLevels? Details { get; set; }

    /// <summary>One bit for each level that draws it.</summary>
    internal int LevelMask { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh == null)
                return new(Position, Vector3.Zero);
            if (boundsPlacement != Owner.PlacementVersion || boundsMesh != Mesh.Version)
            {
                (boundsPlacement, boundsMesh) = (Owner.PlacementVersion, Mesh.Version);
                bounds = Mesh.Bounds.Transform(Owner.World);
            }

            return bounds;
        }
    }
}
