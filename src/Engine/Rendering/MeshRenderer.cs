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
