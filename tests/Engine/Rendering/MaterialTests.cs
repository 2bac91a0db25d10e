using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;

namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class MaterialTests
{
    [Fact]
    public void TheFirstWriteMakesTheMaterialARenderersOwn()
    {
        using var game = new TestApp();
        var template = new Material(Shader.Toon) { Name = "Hide" };
        template.Values.Metallic = 0.4f;
        var (one, two) = (game.Add<MeshRenderer>(), game.Add<MeshRenderer>());
        one.SharedMaterial = two.SharedMaterial = template;

        one.Material.Values.Metallic = 0.9f;
        one.Material.DrawsOutline = false;

        Assert.Equal(0.4f, two.SharedMaterial!.Values.Metallic);
        Assert.True(template.DrawsOutline);
        Assert.Same(one.Material, one.SharedMaterial);
        Assert.Same(template.Shader, one.Material.Shader);

        one.SharedMaterial = template;
        one.Material.Values.Metallic = 0.1f; // shared again, so copied again
        Assert.Equal(0.4f, template.Values.Metallic);
        Assert.True(template.Has(MaterialProperty.OutlineWidth | MaterialProperty.Emission));
        Assert.False(new Material(Shader.Tint).Has(MaterialProperty.OutlineWidth));
    }

    /// <summary>Shaders read the values by their place in memory, so each must lie where its bit says.</summary>
    [Fact]
    public void EveryValueOverridesExactlyItself()
    {
        var names = Enum.GetNames<MaterialProperty>().Where(n => n != nameof(MaterialProperty.None)).ToArray();
        foreach (var name in names)
        {
            object over = new MaterialValues();
            var property = typeof(MaterialValues).GetProperty(name)!;
            property.SetValue(over, property.PropertyType == typeof(Color) ? new Color(1f, 2f, 3f, 4f) : 7f);
            var values = new MaterialValues();
            values.Lay((MaterialValues)over);

            Assert.Equal(Enum.Parse<MaterialProperty>(name), values.Set);
            foreach (var other in names)
            {
                var place = typeof(MaterialValues).GetProperty(other, BindingFlags.Public | BindingFlags.Instance)!;
                Assert.True(place.GetValue(over)!.Equals(place.GetValue(values)), $"{name} writes {other}");
            }
        }

        Assert.Equal(7 * 16, Unsafe.SizeOf<MaterialValues>()); // rows 3 to 9 of a record
    }

    /// <summary>Most drivers forgive both, so that no picture tells.</summary>
    [Fact]
    public void ShadersAreAsciiAndTheirSmoothstepsRise()
    {
        var files = Directory.GetFiles(Path.Combine(AppOptions.PackagedAssets, "Shaders"));
        Assert.NotEmpty(files);
        foreach (var file in files)
        {
            var source = File.ReadAllText(file);
            Assert.True(Ascii.IsValid(source), file);
            foreach (Match call in Regex.Matches(source, @"smoothstep\(([\d.]+), ([\d.]+),"))
                Assert.True(Edge(call, 1) < Edge(call, 2), $"{file}: {call}");
        }

        static float Edge(Match call, int group) => float.Parse(call.Groups[group].Value, CultureInfo.InvariantCulture);
    }
}
