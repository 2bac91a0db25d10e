/*
 * Checks what RuntimeMaterials does to a renderer: the object's name picks the surface class and
 * metallic value, the device sets the wear, and tint, glow and contact shadow differ in shader,
 * outline and sharing. The tests open their own TestApp, make cubes through Part, or a line
 * directly, call the Apply methods and read the result back from the renderer's material. The name
 * must be set before the call, because it is what the surface is chosen by.
 */
namespace Pellwicks.Tovrin.Tests.World;

public sealed class RuntimeMaterialsTests
{
    private static readonly Color Accent = new(0.2f, 0.6f, 0.9f);

    /// <summary>
    /// Capitals do not matter, as RIM SEGMENT 4 is metal, but the underscore in Rim_Segment stops
    /// the match and leaves it with the same 0.04 as Cube. Plain comes with two metallic values, so
    /// the class alone cannot tell cloth from a name that matched nothing.
    /// </summary>
    [Theory]
    [InlineData("Crystal Pillar", SurfaceClass.Rune, 0.18f)] // runes are looked for before stone
    [InlineData("Gate Rune", SurfaceClass.Rune, 0.18f)]
    [InlineData("Eyelid", SurfaceClass.Rune, 0.18f)] // "eye" before "lid"
    [InlineData("Boss Plinth", SurfaceClass.Metal, 0.68f)]
    [InlineData("RIM SEGMENT 4", SurfaceClass.Metal, 0.68f)]
    [InlineData("Temple Floor Relief", SurfaceClass.Stone, 0.025f)]
    [InlineData("Armor Plate", SurfaceClass.Plain, 0f)] // cloth, for its "arm"
    [InlineData("Rim_Segment", SurfaceClass.Plain, 0.04f)]
    [InlineData("Cube", SurfaceClass.Plain, 0.04f)]
    public void ChoosesTheSurfaceByWordsInTheName(string name, SurfaceClass surface, float metallic)
    {
        using var game = new TestApp();
        var part = Part(game, name);

        RuntimeMaterials.ApplyTint(part, Accent);

        Assert.Equal(Accent, part.Material.Values.Color);
        Assert.Equal((float)surface, part.Material.Values.SurfaceClass);
        Assert.Equal(metallic, part.Material.Values.Metallic);
    }

    [Fact]
    public void PhonesShowLessWear()
    {
        using var game = new TestApp();
        var part = Part(game, "Gate Pillar");

        RuntimeMaterials.ApplyTint(part, Accent);
        var desktop = part.Material.Values;
        // The switch is thrown while the app runs, so the second tint has to read it again instead
        // of keeping what the first one found.
        game.App.IsMobile = true;
        RuntimeMaterials.ApplyTint(part, Accent);

        Assert.Equal((0.09f, 0.075f), (desktop.SurfaceVariation, desktop.WearStrength));
        Assert.Equal((0.055f, 0.045f), (part.Material.Values.SurfaceVariation, part.Material.Values.WearStrength));
    }

    [Fact]
    public void GlowShinesWithoutOutlineUntilTheNextTint()
    {
        using var game = new TestApp();
        var part = Part(game, "Boss Core");

        RuntimeMaterials.ApplyCharacterGlow(part, Accent, 2f);

        Assert.Same(Shader.Toon, part.Material.Shader);
        Assert.True(part.Material.Glows);
        Assert.False(part.Material.DrawsOutline);
        // Strength multiplies the colour without a cap at 1: 0.9 blue becomes 1.8.
        Assert.Equal(Accent * 2f, part.Material.Values.Emission);
        Assert.Equal(0.72f, part.Material.Values.Smoothness);

        RuntimeMaterials.ApplyCharacterTint(part, Accent);
        // A tint has to put the glow out, or a renderer that once shone would go on shining.
        Assert.Equal(Color.Black, part.Material.Values.Emission);

        RuntimeMaterials.ApplyCharacterGlow(part, Accent, -1f);
        // A strength below zero gives no light, not a negative colour.
        Assert.Equal(Color.Clear, part.Material.Values.Emission);
    }

    [Fact]
    public void EveryRendererGetsALookOfItsOwnAndKeepsItsSettings()
    {
        using var game = new TestApp();
        MeshRenderer first = Part(game, "Floor"), second = Part(game, "Floor");
        // The unusual queue number shows whether the tinted renderer's own material took over the
        // settings of the shared one.
        var shared = new Material(Shader.Tint) { Queue = 1999 };
        first.SharedMaterial = second.SharedMaterial = shared;

        RuntimeMaterials.ApplyTint(first, Accent);

        Assert.Equal(1999, first.Material.Queue);
        Assert.Same(shared, second.SharedMaterial);
        // Had the tint written into the shared material, the second floor would have changed
        // colour along with the first.
        Assert.Equal(Color.White, shared.Values.Color);
    }

    [Fact]
    public void LinesHaveNoOutlineAndContactShadowsShareOneMaterial()
    {
        using var game = new TestApp();
        var line = game.Add<LineRenderer>("Boss Aura");
        MeshRenderer first = Part(game, "Shadow"), second = Part(game, "Shadow");

        RuntimeMaterials.ApplyCharacterGlow(line, Accent, 1f);
        RuntimeMaterials.ApplyContactShadow(first);
        RuntimeMaterials.ApplyContactShadow(second);
        // No renderer at all is accepted and must not throw.
        RuntimeMaterials.ApplyContactShadow(null);

        Assert.Same(Shader.Tint, line.Material.Shader);
        Assert.Same(first.SharedMaterial, second.SharedMaterial);
    }

    private static MeshRenderer Part(TestApp game, string name)
        => game.Scene.CreatePrimitive(Primitive.Cube, name).Get<MeshRenderer>()!;
}
