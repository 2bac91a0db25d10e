/*
 * Adds the temple's scenery, zone by zone, as children of the scene object that is passed in;
 * ConfigureAtmosphere instead sets fog and sky on the scene's look. The methods hand nothing to
 * each other. Most pieces stand in rings from RingPlace.All, and their size, colour, tilt and
 * motion follow from the index of the place and not from chance, so each build gives the same
 * temple. IsMobile thins out rings and puts plain primitives where others get modelled stone.
 */
namespace Pellwicks.Tovrin.World;

// The parts of the temple, from the middle outward.
public static partial class RiftTempleEnvironment
{
    private static void BuildArena(SceneObject temple)
    {
        Create(temple, Primitive.Cylinder, "Lower Floating Foundation", new(0f, -0.45f, 0f), new(21.6f, 0.28f, 21.6f), DeepStone);
        var floor = Create(temple, Primitive.Cylinder, "Temple Combat Floor", new(0f, -0.16f, 0f), new(20f, 0.16f, 20f), Stone);
        floor.Add<CylinderCollider>(); // the only body in the temple that rays meet
        floor.Add<RuneGroundSurface>();
        // From here the plates rise while they narrow, from 14.2 to 3.6 to 1.18. Each is a
        // RuneGroundSurface of its own: TryClip keeps the first meeting along the path, so a
        // falling rune ends on the uppermost plate below it.
        Create(temple, Primitive.Cylinder, "Inner Temple Deck", new(0f, 0.008f, 0f), new(14.2f, 0.012f, 14.2f), new(0.15f, 0.12f, 0.28f))
            .Add<RuneGroundSurface>();
        Create(temple, Primitive.Cylinder, "Rift Core Plate", new(0f, 0.026f, 0f), new(3.6f, 0.018f, 3.6f), new(0.19f, 0.055f, 0.34f), glow: 0.62f)
            .Carve(FloorCarving.Medallion).Add<RuneGroundSurface>();
        Create(temple, Primitive.Cylinder, "Rift Core", new(0f, 0.046f, 0f), new(1.18f, 0.02f, 1.18f), new(0.14f, 0.48f, 0.7f), glow: 0.9f)
            .Carve(FloorCarving.Medallion).Add<RuneGroundSurface>();

        // A length of 4.85 around radius 5.2 takes the strips from 2.775 to 7.625. Both counts are
        // even, which keeps cyan and violet alternating where the ring closes.
        foreach (var place in RingPlace.All(IsMobile ? 8 : 12))
            Create(temple, Primitive.Cube, "Radial Rift Inlay", place.At(5.2f, 0.032f), new(0.055f, 0.01f, 4.85f),
                place.IsEven ? Cyan : Violet, place.ZOutward, glow: 0.34f).Carve(FloorCarving.Strip);
        // For SurfaceLook.Of this name means metal, because "rim segment" is asked for before
        // "temple". Renaming the piece can change that answer.
        foreach (var place in RingPlace.All(16)) // along the rim: across it they would lie in the way of whoever fights there
            Create(temple, Primitive.Cube, "Temple Rim Segment", place.At(9.82f, 0.16f), new(1.72f, 0.28f, 0.34f),
                place.IsEven ? new(0.19f, 0.24f, 0.43f) : new(0.14f, 0.18f, 0.35f), place.ZOutward);
    }

    private static void BuildFloorRelief(SceneObject temple)
    {
        // Both counts divide by three, so the pattern of one lighter slab and two darker ones
        // closes without a break.
        foreach (var place in RingPlace.All(IsMobile ? 12 : 24))
            Create(temple, Primitive.Cube, "Temple Floor Relief Outer", place.At(7.55f, 0.035f), new(1.72f, 0.025f, 0.48f),
                place.Index % 3 == 0 ? new(0.105f, 0.12f, 0.235f) : new(0.075f, 0.085f, 0.18f), place.XOutward).Carve(FloorCarving.Slab);
        // Uses the same counts as the radial inlays, which also pass radius 3.9. The offset keeps
        // them apart: 0.13 radians are about 0.5 there, more than the half widths of slab and
        // strip together.
        foreach (var place in RingPlace.All(IsMobile ? 8 : 12, offset: 0.13f))
            Create(temple, Primitive.Cube, "Temple Floor Relief Inner", place.At(3.9f, 0.043f), new(0.86f, 0.018f, 0.22f),
                new(0.095f, 0.075f, 0.18f), place.XOutward).Carve(FloorCarving.Slab);
    }

    private static void BuildBoundary(SceneObject temple)
    {
        foreach (var place in RingPlace.All(IsMobile ? 8 : 12, offset: 0.14f))
        {
            // The group is turned to the middle, so the pieces below are placed along its own axes
            // and need no angle of their own for the ring.
            var shrine = temple.AddGroup("Boundary Shrine", place.At(10.55f), place.ZInward);
            // Heights repeat in threes, adding 0, 0.18 and 0.36, and the lean changes sides from
            // place to place. Crown and crystal add the whole of taller as well, so that they rise
            // with the column.
            var (taller, lean) = (0.18f * (place.Index % 3), place.IsEven ? -1f : 1f);
            Create(shrine, Primitive.Cylinder, "Environment Contact Shadow Shrine", new(0f, 0.024f, 0f), new(1.5f, 0.006f, 1.25f),
                new(0.018f, 0.022f, 0.055f));
            // Reaches from 0 to 0.36, which is where the column is set down.
            Create(shrine, Primitive.Cube, "Shrine Foot", new(0f, 0.18f, 0f), new(1.25f, 0.36f, 1.05f), DeepStone);
            if (IsMobile)
                Create(shrine, Primitive.Cube, "Shrine Pillar", new(0f, 1.25f, 0f), new(0.54f, 1.65f + taller, 0.54f),
                    new(0.13f, 0.17f, 0.32f), new(4f * lean, 0f, 0f));
            else
                CreateStoneMesh(shrine, "Shrine Profiled Column", EnvironmentGeometryMeshes.TempleColumn, new(0f, 0.36f, 0f),
                    new(0.84f, 1.82f + taller, 0.84f));
            Create(shrine, Primitive.Cube, "Shrine Crown", new(0f, 2.28f + taller, 0f), new(0.9f, 0.24f, 0.72f), new(0.22f, 0.15f, 0.38f));
            // Speed and spin grow with the index, so that the crystals drift out of step: place 0
            // has 0.7 and 13, place 5 has 0.85 and 18.
            Create(shrine, Primitive.Cube, "Shrine Rift Crystal", new(0f, 2.85f + taller, -0.05f), new(0.2f, 0.85f, 0.2f),
                    place.IsEven ? Cyan : Violet, new(0f, 29f * place.Index, 16f * lean), glow: 1.4f)
                .Bob(0.08f, 0.7f + 0.03f * place.Index, spin: 13f + place.Index);
        }
    }

    private static void BuildGate(SceneObject temple)
    {
        // The pieces of the gate are placed from this point, so a negative z lies towards the
        // arena.
        var gate = temple.AddGroup("Ascension Gate", new(0f, 0f, 11.3f));
        // Runs from 9.75 to 12.45 along the temple's z axis and so overlaps the edge of the floor,
        // which is 20 wide. Its top lies at 0.01.
        Create(gate, Primitive.Cube, "Gate Ledge", new(0f, -0.34f, -0.2f), new(9.4f, 0.7f, 2.7f), DeepStone); // beyond the round floor
        Create(gate, Primitive.Cube, "Environment Contact Shadow Gate", new(0f, 0.024f, 0f), new(8.2f, 0.008f, 1.85f), new(0.015f, 0.018f, 0.05f));
        // Phones get six plain boxes and leave early; the columns and the arch below are for
        // everything else.
        if (IsMobile)
        {
            Create(gate, Primitive.Cube, "Gate Pillar L", new(-3.25f, 1.7f, 0f), new(1.05f, 3.5f, 1.15f), DeepStone, new(0f, 0f, -5f));
            Create(gate, Primitive.Cube, "Gate Pillar R", new(3.25f, 1.7f, 0f), new(1.05f, 3.5f, 1.15f), DeepStone, new(0f, 0f, 5f));
            Create(gate, Primitive.Cube, "Gate Lintel", new(0f, 3.45f, 0f), new(6.35f, 0.55f, 1.05f), new(0.14f, 0.09f, 0.28f));
            // The lintel's front lies at -0.525 and the rune before it, from -0.54 to -0.62. A
            // deeper lintel would hide it.
            Create(gate, Primitive.Cube, "Gate Rune", new(0f, 3.42f, -0.58f), new(3.8f, 0.13f, 0.08f), Violet, glow: 1.8f);
            Create(gate, Primitive.Cube, "Gate Spire L", new(-3.25f, 4.25f, 0f), new(0.34f, 1.45f, 0.34f), Cyan, new(0f, 0f, -12f), glow: 1.5f);
            Create(gate, Primitive.Cube, "Gate Spire R", new(3.25f, 4.25f, 0f), new(0.34f, 1.45f, 0.34f), Violet, new(0f, 0f, 12f), glow: 1.5f);
            return;
        }

        // The heights build on each other: the plinth ends at 0.36, where the column is set, and
        // the crown reaches from 2.5 to 2.74.
        foreach (var x in (ReadOnlySpan<float>)[-3.25f, 3.25f])
        {
            Create(gate, Primitive.Cube, "Gate Stone Plinth", new(x, 0.18f, 0f), new(1.6f, 0.36f, 1.6f), Stone);
            CreateStoneMesh(gate, "Gate Profiled Column", EnvironmentGeometryMeshes.TempleColumn, new(x, 0.36f, 0f), new(1.25f, 2.24f, 1.25f));
            Create(gate, Primitive.Cube, "Gate Crown", new(x, 2.62f, 0f), new(1.5f, 0.24f, 1.5f), Stone);
        }

        // Set 0.08 below the tops of the crowns, so that no gap shows between them. The width of
        // 3.25 repeats the x of the columns, and the two should change together.
        CreateStoneMesh(gate, "Gate Masonry Arch", EnvironmentGeometryMeshes.MasonryArch, new(0f, 2.66f, 0f), new(3.25f, 2.1f, 2f));
        Create(gate, Primitive.Cube, "Gate Rune", new(0f, 4.82f, -0.61f), new(0.16f, 0.38f, 0.07f), Cyan, glow: 0.75f);
    }

    private static void BuildDepth(SceneObject temple)
    {
        foreach (var place in RingPlace.All(IsMobile ? 4 : 7, offset: 0.38f))
        {
            // Remainders of 2 and 3 together repeat only after six places, which hides the
            // pattern. Place 5 has 1 and 2: radius 16.1, height -1.9 and, as a crag, a size of
            // (6.4, 6.2, 5.8).
            var (second, third) = (place.Index % 2, place.Index % 3);
            var position = place.At(14f + 2.1f * second, -(1.2f + 0.35f * third));
            if (IsMobile)
                Create(temple, Primitive.Cylinder, "Distant Floating Ruin", position, new(3.2f + second, 0.45f, 2.8f + second), DeepStone,
                    new(0f, 21f * place.Index, place.IsEven ? 6f : -6f));
            else
                CreateStoneMesh(temple, "Distant Floating Crag", EnvironmentGeometryMeshes.FloatingCrag, position,
                    new(5.4f + second, 4.2f + third, 4.8f + second));
        }

        foreach (var place in RingPlace.All(IsMobile ? 6 : 16, offset: 0.2f))
        {
            // Radius goes by fours and height by fives, a pair that repeats only after 20, so none
            // of the 16 shards shares both with another. Shard 7 hangs at radius 14.95 and height
            // 2.84.
            var i = place.Index;
            Create(temple, Primitive.Cube, "Floating Rift Shard", place.At(11.8f + 1.05f * (i % 4), 1.6f + 0.62f * (i % 5)),
                    new(0.18f + 0.1f * (i % 2), 0.85f + 0.3f * (i % 3), 0.2f), place.IsEven ? Cyan : Violet,
                    new(17f * i, 31f * i, 13f * i), glow: 1.25f)
                .Bob(0.18f + 0.04f * (i % 3), 0.45f + 0.08f * (i % 4), spin: 9f + 0.7f * i);
        }
    }

    private static void BuildDistantMonuments(SceneObject temple)
    {
        foreach (var place in RingPlace.All(IsMobile ? 3 : 5, offset: 0.62f))
        {
            var i = place.Index;
            // Gives 3.6, 4.05 or 4.5. The piers and all that rests on them are measured from it,
            // so changing it moves the whole arch.
            var height = 3.6f + 0.45f * (i % 3);
            var arch = temple.AddGroup("Distant Broken Arch", place.At(15.6f + 1.7f * (i % 2), -(0.75f + 0.3f * (i % 2))), place.ZInward);
            Create(arch, Primitive.Cube, "Distant Arch Pier L", new(-1.5f, height / 2f, 0f), new(0.72f, height, 0.82f), DeepStone,
                new(0f, 0f, -(4f + i)));
            // Only 0.86 as high as its partner. The centre at 0.43 is half of that, so both piers
            // start from the same level before they tilt: at a height of 4.5 this one is 3.87
            // high, around 1.935.
            Create(arch, Primitive.Cube, "Distant Arch Pier R", new(1.5f, 0.43f * height, 0f), new(0.72f, 0.86f * height, 0.82f),
                new(0.065f, 0.075f, 0.16f), new(0f, 0f, 5f + i));
            if (IsMobile)
                Create(arch, Primitive.Cube, "Distant Arch Lintel", new(-0.08f, height + 0.08f, 0f), new(3.65f, 0.48f, 0.9f),
                    new(0.075f, 0.065f, 0.17f), new(0f, 0f, place.IsEven ? -3f : 4f));
            else
                CreateStoneMesh(arch, "Distant Arch Masonry", EnvironmentGeometryMeshes.MasonryArch, new(0f, height - 0.2f, 0f),
                    new(1.5f, 1.3f, 1.5f));
            Create(arch, Primitive.Cube, "Distant Arch Beacon", new(0f, height - 0.55f, -0.47f), new(0.72f, 0.055f, 0.045f),
                place.IsEven ? Cyan : Violet, glow: 0.55f);
        }
    }

    private static void BuildLighting(SceneObject temple)
    {
        Add("Core Cyan Light", new(0f, 2.1f, 0f), Cyan, 4.8f, range: 8f);
        Add("Gate Violet Light", new(0f, 3f, 8.7f), Violet, 4.2f, range: 10f);

        // Both lamps pass through here, so that they share the muting, the tint and the limit to
        // the scenery's layers. The intensities given above are those before muting.
        void Add(string name, Vector3 position, Color color, float intensity, float range)
        {
            var light = temple.Scene.Create<Light>(name, temple);
            light.Position = position;
            (light.Color, light.Intensity, light.Range) = (DecorativeTint(color), intensity * MutedLamps, range);
            (light.Layers, light.IsOrnament) = (SceneryLayers, true);
        }
    }

    /// <summary>
    /// Phones get a darker fog that starts and closes nearer, 12 to 29 instead of 15 to 38.
    /// </summary>
    private static void ConfigureAtmosphere(SceneLook look)
    {
        look.StoneLightRadius = TovrinGame.ArenaRadius;
        look.HasFog = true;
        (look.FogColor, look.FogStart, look.FogEnd) = IsMobile
            ? (new(0.022f, 0.025f, 0.065f), 12f, 29f)
            : (new Color(0.22f, 0.27f, 0.29f), 15f, 38f);
        // Sets the shared template itself and no copy, so changes made through the look would
        // reach the template. On phones the sky stays as it was.
        if (!IsMobile)
            look.Sky = MaterialTemplates.TempleSky;
    }

    private static void BuildStonePaving(SceneObject temple)
    {
        var paving = temple.Scene.Create<MeshRenderer>("Temple Stone Paving", temple);
        // Must be set before the ground surface is added, which reads the mesh once in Created.
        // Without a mesh it keeps no corners, and TryClip passes it over.
        paving.Mesh = EnvironmentGeometryMeshes.TemplePaving;
        paving.Add<RuneGroundSurface>();
        RuntimeMaterials.ApplyTint(paving, new(0.33f, 0.3f, 0.25f));
        // Has to follow ApplyTint, which writes the stone look for this name and would undo the
        // variation and smoothness set here. Smoothness, for one, goes from 0.2 to 0.16.
        ref var values = ref paving.Material.Values;
        (values.SurfaceRelief, values.ReliefFrequency, values.SurfaceVariation, values.Smoothness) = (0.08f, 5f, 0.06f, 0.16f);
        paving.Carve(FloorCarving.Paving);
    }
}
