namespace Pellwicks.Tovrin.World;

/// <summary>The hall of the Vevi Vavedi.</summary>
public sealed class PrismSanctumArchitecture : Component
{
    public static PrismSanctumArchitecture Build(SceneObject parent)
        => parent.Scene.Create<PrismSanctumArchitecture>("Prism Sanctum Architecture", parent);
}
