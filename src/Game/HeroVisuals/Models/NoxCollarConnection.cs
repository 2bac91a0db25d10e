namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Where Nox's neck meets his collar: two vertices that no clip may pull apart.</summary>
public sealed class NoxCollarConnection : Component
{
    public sealed record Names(string Neck, string Outfit, int NeckVertex, int CollarVertex);

    public SkinnedMeshRenderer? Neck { get; private set; }
    public SkinnedMeshRenderer? Outfit { get; private set; }
    public int NeckVertex { get; private set; }
    public int CollarVertex { get; private set; }

    public void Read(Names names)
    {
        (Neck, Outfit) = (Owner.Find(names.Neck)?.Get<SkinnedMeshRenderer>(), Owner.Find(names.Outfit)?.Get<SkinnedMeshRenderer>());
        (NeckVertex, CollarVertex) = (names.NeckVertex, names.CollarVertex);
    }
}
