namespace Pellwicks.Tovrin.Tests.Engine.Rendering;

public class PostProfileTests
{
    [Theory]
    [InlineData("Rendering/TovrinDesktopVolume")]
    [InlineData("Rendering/TovrinMobileVolume")]
    public void ProfilesOfTheGameCanBeRead(string path)
    {
        using var game = new TestApp();
        var profile = PostProfile.Load(game.App.Assets, path);
        Assert.True(profile is { Bloom: > 0f, Contrast: > 0.5f }, string.Join("\n", game.Lines));
    }

    [Theory]
    [InlineData("{ \"Bloom\": ")]
    [InlineData("{ \"Shadows\": [1] }")]
    [InlineData("null")]
    public void DamagedProfileIsLeftOutWithOneLine(string text)
    {
        var folder = Directory.CreateTempSubdirectory("tovrin");
        File.WriteAllText(Path.Combine(folder.FullName, "Damaged.json"), text);
        using (var game = new TestApp(options: new() { AssetFolder = folder.FullName }))
        {
            Assert.Null(PostProfile.Load(game.App.Assets, "Damaged"));
            Assert.Null(PostProfile.Load(game.App.Assets, "Damaged"));
            Assert.Single(game.Lines);
        }

        folder.Delete(recursive: true);
    }
}
