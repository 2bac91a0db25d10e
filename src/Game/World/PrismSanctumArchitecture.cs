/*
 * Lays a round floor and raises an arch behind it from code, as six mesh renderers under this
 * component's owner. Created makes the four materials first, because BuildFloor and BuildMonument
 * pass them on to Emit. Both builders gather their faces by material, one FacetMesh for each, so
 * that a whole layer of stones needs a single renderer. Emit turns each FacetMesh into a mesh and
 * adds to the counters, which are complete once Created has run.
 */
namespace Pellwicks.Tovrin.World;

/// <summary>The hall of the Vevi Vavedi: a floor of stone rings with bronze between them, and a monument behind it. Six meshes in all.</summary>
public sealed class PrismSanctumArchitecture : Component
{
    private const float FloorTop = 0.024f;
    private const float InlayTop = 0.027f;
    private const float ArchStones = 20;

    /// <summary>
    /// Two neighbouring edges bound a ring, so five edges make four rings.
    /// </summary>
    private static readonly float[] RingEdges = [1.95f, 3.5f, 5.4f, 7.3f, 9.4f];
    /// <summary>
    /// 3.5 and 7.3 repeat values of RingEdges and must move with them, or the bronze would leave
    /// its joint and run across the stones. 1.91 and 9.43 lie just inside and just outside the
    /// whole floor.
    /// </summary>
    private static readonly float[] InlayRadii = [1.91f, 3.5f, 7.3f, 9.43f];

    private Material limestone = null!, slate = null!, bronze = null!, aperture = null!;

    /// <summary>
    /// Counts the floor's stones only: four rings of 24 make 96 on phones, four of 32 make 128
    /// elsewhere.
    /// </summary>
    public int TileCount { get; private set; }
    public int TriangleCount { get; private set; }
    public int BatchCount { get; private set; }

    public static PrismSanctumArchitecture Build(SceneObject parent)
        => parent.Scene.Create<PrismSanctumArchitecture>("Prism Sanctum Architecture", parent);

    protected override void Created()
    {
        limestone = Surface("Sanctum Limestone", new(0.24f, 0.27f, 0.32f), SurfaceClass.Stone, metallic: 0.03f, smoothness: 0.22f);
        slate = Surface("Sanctum Slate", new(0.14f, 0.18f, 0.235f), SurfaceClass.Stone, metallic: 0.025f, smoothness: 0.18f);
        bronze = Surface("Sanctum Bronze", new(0.46f, 0.3f, 0.12f), SurfaceClass.Metal, metallic: 0.7f, smoothness: 0.48f);
        aperture = Surface("Sanctum Aperture", new(0.1f, 0.48f, 0.62f), SurfaceClass.Rune, metallic: 0.22f, smoothness: 0.7f);
        // Needs the colour that Surface has just set: half of it gives a glow of (0.05, 0.24,
        // 0.31).
        aperture.Values.Emission = aperture.Values.Color * 0.5f;
        aperture.Glows = true;
        BuildFloor();
        BuildMonument();
    }

    private void BuildFloor()
    {
        var (tiles, steps) = App.IsMobile ? (24, 3) : (32, 5);
        FacetMesh light = new(), dark = new(), inlay = new();
        for (var ring = 0; ring + 1 < RingEdges.Length; ring++)
        {
            for (var tile = 0; tile < tiles; tile++)
            {
                // Every second ring is turned by half a tile, so that joints do not run on from
                // ring to ring. With 32 tiles, tile 0 starts at 0 in ring 0 and at about 0.098
                // radians in ring 1.
                var start = tile + ring % 2 * 0.5f;
                var stone = (ring + tile) % 3 == 0 ? dark : light;
                stone.NextStone();
                // Both rings give way by 0.035, which leaves a joint 0.07 wide for the 0.034 of
                // bronze. The gap between tiles of one ring is an angle and widens outward: 0.024
                // radians are about 0.05 at radius 2 and 0.23 at 9.4.
                stone.FloorSector(RingEdges[ring] + 0.035f, RingEdges[ring + 1] - 0.035f,
                    MathF.Tau * start / tiles + 0.012f, MathF.Tau * (start + 1f) / tiles - 0.012f, FloorTop, steps);
                TileCount++;
            }
        }

        foreach (var radius in InlayRadii)
            inlay.FloorSector(radius - 0.017f, radius + 0.017f, 0f, MathF.Tau, InlayTop, tiles * 2);
        Emit("Sanctum Floor Limestone", light, limestone, isTall: false);
        Emit("Sanctum Floor Slate", dark, slate, isTall: false);
        Emit("Sanctum Floor Bronze Inlay", inlay, bronze, isTall: false);
    }

    private void BuildMonument()
    {
        FacetMesh stone = new(), trim = new(), crystal = new();
        for (var i = 0; i < ArchStones; i++)
        {
            // Twenty stones share the half circle, 9 degrees each, less 0.012 radians at both ends
            // for the joints.
            var (start, end) = (i * MathF.PI / ArchStones + 0.012f, (i + 1) * MathF.PI / ArchStones - 0.012f);
            stone.NextStone();
            stone.ArchSector(new(0f, 2.7f, 13.5f), 4.7f, 5.4f, start, end, depth: 1.4f);
            trim.ArchSector(new(0f, 2.7f, 12.76f), 5.22f, 5.3f, start, end, depth: 0.06f);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Ends at 2.7, the height of the arch's centre, where the half circle starts. 5.05 is
            // the middle between the arch's radii of 4.7 and 5.4.
            stone.Box(new(5.05f * side, 1.35f, 13.5f), new(1.25f, 2.7f, 1.7f)); // pier, with its foot and cap
            stone.Box(new(5.05f * side, 0.2f, 13.5f), new(1.8f, 0.4f, 2.1f));
            stone.Box(new(5.05f * side, 2.65f, 13.5f), new(1.65f, 0.24f, 1.9f));
            stone.Box(new(7f * side, 2.6f, 14.7f), new(1.1f, 5.2f, 1.65f)); // pillar and its cap
            stone.Box(new(7f * side, 5.15f, 14.7f), new(1.6f, 0.4f, 1.95f));
            // The pier's front lies at 13.5 - 0.85 = 12.65 and this strip just before it, from
            // 12.6425 to 12.5975. A deeper pier would swallow it unless z follows.
            trim.Box(new(5.05f * side, 1.35f, 12.62f), new(0.1f, 2.2f, 0.045f));
            trim.Box(new(7f * side, 2.7f, 13.84f), new(0.13f, 4.2f, 0.045f));
        }

        stone.Box(new(0f, 8.05f, 13.5f), new(0.9f, 0.7f, 1.7f)); // keystone
        for (var i = 0; i < 32; i++)
            crystal.ArchSector(new(0f, 4.7f, 14.6f), 2.53f, 2.59f, MathF.Tau * i / 32f + 0.014f, MathF.Tau * (i + 1) / 32f - 0.014f, depth: 0.08f);
        crystal.Crystal(new(0f, 4.7f, 14.65f), radius: 0.65f, height: 1.65f);
        Emit("Sanctum Monument Stone Arch", stone, limestone, isTall: true);
        Emit("Sanctum Monument Bronze Trim", trim, bronze, isTall: true);
        Emit("Sanctum Monument Crystal Aperture", crystal, aperture, isTall: true);
    }

    /// <summary>
    /// Starts from a copy, because the template is shared and must stay as it is. Phones and runes
    /// get no relief, metal gets 0.1 and stone 0.24.
    /// </summary>
    private Material Surface(string name, Color color, SurfaceClass surface, float metallic, float smoothness)
    {
        var material = new Material(MaterialTemplates.MobileTint) { Name = name };
        ref var values = ref material.Values;
        (values.Color, values.Metallic, values.Smoothness, values.RimStrength) = (color, metallic, smoothness, 0.05f);
        (values.SurfaceClass, values.SurfaceVariation, values.SurfaceScale, values.WearStrength) = ((float)surface, 0.1f, 0.8f, 0.07f);
        values.SurfaceRelief = App.IsMobile || surface == SurfaceClass.Rune ? 0f : surface == SurfaceClass.Metal ? 0.1f : 0.24f;
        values.ReliefFrequency = surface == SurfaceClass.Metal ? 18f : 6f;
        return material;
    }

    /// <param name="isTall">Throws a shadow, and fades while it hides somebody.</param>
    private void Emit(string name, FacetMesh faces, Material material, bool isTall)
    {
        var renderer = Scene.Create<MeshRenderer>(name, Owner);
        renderer.Mesh = faces.ToMesh(name);
        renderer.SharedMaterial = material;
        renderer.CastsShadow = isTall;
        if (isTall)
            CameraOccluder.TryAttach(renderer);
        TriangleCount += faces.TriangleCount;
        BatchCount++;
    }
}
