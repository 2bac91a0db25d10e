/*
 * Gathers the renderers and lamps below the temple once and afterwards drives them from the
 * palette. FindParts sorts materials into colour groups and keeps the built floor colours, scales
 * and lamp strengths, while Count tallies pieces for the three readiness properties. ApplyState
 * then calls ApplyGlows, ApplyFloors and Breathe on every step and on immediate changes. Floors
 * and scales are worked out from the kept values, so repeated calls don't add up.
 */
namespace Pellwicks.Tovrin.World;

// The pieces of the temple that show its state. They are found by their names.
public sealed partial class RiftTempleStateController
{
    private const float VictoryFloorTint = 0.64f;
    private const float BossFloorTint = 0.18f; // a boss's warnings must stay readable
    private const float WaveFloorTint = 0.28f;

    private readonly List<Material> primary = [], secondary = [], core = [];
    private readonly List<(Material Material, Color Color)> floors = [];
    private readonly List<(Light Light, float Intensity, bool IsSecondary)> lamps = [];
    private SceneObject? riftCore, gateRune;
    private Vector3 riftCoreScale, gateRuneScale;
    private int stoneParts, metalParts, runeParts, beveledParts, contactShadows, floorReliefs, monumentParts;

    /// <summary>The temple shows enough of every material.</summary>
    public bool EnvironmentSurfaceContractReady
        => stoneParts >= (App.IsMobile ? 50 : 80) && metalParts > 9 && runeParts >= (App.IsMobile ? 16 : 24);

    /// <summary>It has enough bevelled pieces and contact shadows.</summary>
    public bool EnvironmentGeometryDetailReady
        => beveledParts >= (App.IsMobile ? 45 : 70) && contactShadows >= (App.IsMobile ? 9 : 13);

    /// <summary>It has floor reliefs, distant monuments and fog. An authored temple is taken as it is.</summary>
    public bool EnvironmentDepthContractReady
        => Name != RiftTempleEnvironment.PrototypeName
            || (floorReliefs >= (App.IsMobile ? 20 : 36) && monumentParts >= (App.IsMobile ? 12 : 20) && Scene.Look.HasFog);

    /// <summary>
    /// Runs once, before the first ApplyState: a second run would double the lists and counts and
    /// take already driven colours, scales and strengths for the built ones.
    /// </summary>
    private void FindParts()
    {
        var renderers = new List<MeshRenderer>();
        Owner.GetInChildren(renderers, includeInactive: true);
        var takesTurn = false; // crystals, inlays and spires wear the two colours in turn
        foreach (var renderer in renderers)
        {
            var (name, material) = (renderer.Name, renderer.Material);
            Count(renderer);
            if (name is "Temple Combat Floor" or "Inner Temple Deck")
                floors.Add((material, material.Values.Color));
            if (name == "Rift Core")
                (riftCore, riftCoreScale) = (renderer.Owner, renderer.Owner.LocalScale);
            if (name == "Gate Rune")
                (gateRune, gateRuneScale) = (renderer.Owner, renderer.Owner.LocalScale);

            // The order of the tests decides: a name with both Core and Crystal goes to primary
            // and doesn't use up a turn. Of five alternating pieces, the first, third and fifth
            // become primary.
            var alternates = Has(name, "Inlay") || Has(name, "Crystal") || Has(name, "Spire");
            if (name is "Rift Core" or "Rift Core Plate")
                Light(core);
            else if (Has(name, "Core"))
                Light(primary);
            else if (alternates)
                Light((takesTurn = !takesTurn) ? primary : secondary);
            else if (Has(name, "Gate Rune"))
                Light(secondary);

            void Light(List<Material> group)
            {
                material.Glows = true;
                group.Add(material);
            }
        }

        var lights = new List<Light>();
        Owner.GetInChildren(lights, includeInactive: true);
        foreach (var light in lights)
            lamps.Add((light, light.Intensity, Has(light.Name, "Gate")));
    }

    private void Count(MeshRenderer renderer)
    {
        var name = renderer.Name;
        floorReliefs += Has(name, "Temple Floor Relief") ? 1 : 0;
        monumentParts += Has(name, "Distant Arch") ? 1 : 0;
        contactShadows += Has(name, "Environment Contact Shadow") ? 1 : 0;
        beveledParts += renderer.Mesh == EnvironmentGeometryMeshes.BeveledBox ? 1 : 0;
        ref var values = ref renderer.Material.Values;
        // A material without surface variation counts as no stone, metal or rune, though its piece
        // may already have counted by name or mesh.
        if (values.SurfaceVariation <= 0.001f)
            return;
        stoneParts += values.SurfaceClass == (float)SurfaceClass.Stone ? 1 : 0;
        metalParts += values.SurfaceClass == (float)SurfaceClass.Metal ? 1 : 0;
        runeParts += values.SurfaceClass == (float)SurfaceClass.Rune ? 1 : 0;
    }

    private static bool Has(string name, string word) => name.Contains(word, StringComparison.Ordinal);

    private void ApplyGlows(float strength)
    {
        // Desktop mutes the emission of primary and secondary, not of the core. At strength 1 a
        // primary material emits 0.38 of its colour on mobile and 0.114 on desktop.
        var (muted, surface) = App.IsMobile ? (1f, 0.62f) : (0.3f, 0.45f);
        Apply(primary, RiftTempleEnvironment.DecorativeTint(palette.Primary), 0.38f * strength * muted, surface);
        Apply(secondary, RiftTempleEnvironment.DecorativeTint(palette.Secondary), 0.32f * strength * muted, surface);
        Apply(core, palette.Primary, 0.08f * strength, 0.12f);

        static void Apply(List<Material> materials, Color color, float emission, float surface)
        {
            foreach (var material in materials)
            {
                // Only the brightness is scaled; the alpha stays the colour's own.
                material.Values.Color = (color * surface).WithAlpha(color.A);
                material.Values.Emission = color * emission;
            }
        }
    }

    private void ApplyFloors()
    {
        // Victory is tested first because SetResult leaves bossPhase as it is, so after a beaten
        // boss both hold. A defeat in a boss fight keeps the faint boss tint.
        var tint = isVictory ? VictoryFloorTint : bossPhase > 0 ? BossFloorTint : WaveFloorTint;
        foreach (var (material, color) in floors)
            material.Values.Color = Color.Lerp(color, palette.Floor, tint);
    }

    /// <summary>The core of the floor breathes, and the gate's rune opens wide for a boss.</summary>
    private void Breathe(float swell)
    {
        // The sine repeats about every 2.5 seconds. With pulse 1 and no swell the scale peaks at
        // 1.125, and a full swell adds 0.24 more.
        if (riftCore.Exists())
            riftCore.LocalScale = riftCoreScale * (1f + 0.035f * (float)Math.Sin(2.5 * Clock.Time) + 0.09f * pulse + 0.24f * swell);
        // At full swell with no pulse the rune is 1.28 times as wide and 1.8 times as high; its
        // depth stays.
        if (gateRune.Exists())
            gateRune.LocalScale = gateRuneScale * new Vector3(1f + 0.12f * pulse + 0.28f * swell, 1f + 0.8f * swell, 1f);
    }
}
