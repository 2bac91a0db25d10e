/*
 * Puts the temple's state controller into the current scene and initializes it before the caller
 * receives it.
 */
namespace Pellwicks.Tovrin.World;

/// <summary>Builds the floating temple.</summary>
public static class RiftTempleEnvironment
{
    public static RiftTempleStateController Build()
    {
        var temple = App.Current.Scene.Create<RiftTempleStateController>("Rift Temple");
        temple.Initialize();
        return temple;
    }
}
