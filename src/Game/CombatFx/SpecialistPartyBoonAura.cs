namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The lasting signs of the boons that the party has won.</summary>
public sealed class SpecialistPartyBoonAura : Component
{
    public static readonly Color VitalColor = new(0.28f, 1f, 0.58f);
    public static readonly Color RiftColor = new(0.92f, 0.3f, 1f);
    public static readonly Color WindColor = new(0.25f, 0.88f, 1f);

    public float PresentationScale { get; private set; } = 1f;
    public bool LocalPriority { get; private set; }
    public bool LoadAttenuated { get; private set; }
    public bool DistanceAttenuated { get; private set; }
    public bool CulledOffscreen { get; private set; }
    public int ActiveMask { get; private set; }
    public int ActiveRendererCount { get; private set; }
    public int CurrentSegmentCount { get; private set; }
    public uint ObservedBuildCode { get; private set; }
    public bool ModelIndependentAnchorsReady => false;
    public bool MobileRendererCapReady => false;
    public bool ActiveBoundsReady => false;
    public Bounds ActiveWorldBounds => default;
    public int RendererCount => 3;

    public void Configure(CoopNetworkPlayer networkOwner, CharacterVisual characterVisual) { }
    public void ConfigureVisual(CharacterVisual characterVisual) { }
}
