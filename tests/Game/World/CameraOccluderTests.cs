using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.World;

public sealed class CameraOccluderTests
{
    [Fact]
    public void WallsBetweenCameraAndHeroFadeTogetherAndReturn()
    {
        using var fight = new HeroFight();
        var near = Wall(fight, -2f);
        var nearer = Wall(fight, -3f);
        var behind = Wall(fight, 3f);
        var visual = fight.Hero.Get<CharacterVisual>()!;

        fight.App.Run(1f);
        Assert.Equal((0.2f, 0.2f, 1f), (near.CurrentVisibility, nearer.CurrentVisibility, behind.CurrentVisibility));
        Assert.Equal(0.2f, near.Get<MeshRenderer>()!.Overrides.OcclusionFade);
        Assert.True(visual.VisibilityHighlighted);

        fight.Hero.Position = new(6f, 1f, 0f);
        fight.App.Run(1.5f);
        Assert.Equal((1f, 1f), (near.CurrentVisibility, nearer.CurrentVisibility));
        Assert.False(visual.VisibilityHighlighted);
    }

    [Fact]
    public void LooksThatCannotFadeDisappear()
    {
        using var fight = new HeroFight();
        var wall = Wall(fight, -2f);
        var renderer = wall.Get<MeshRenderer>()!;
        renderer.SharedMaterial = new(Shader.ContactShadow);
        wall.Destroy();
        CameraOccluder.TryAttach(renderer);
        fight.App.Run(0.5f);
        Assert.False(renderer.Enabled);
        fight.Hero.Position = new(6f, 1f, 0f);
        fight.App.Run(1.5f);
        Assert.True(renderer.Enabled);
    }

    [Theory]
    [InlineData(0.5f, 1f, false)] // ends at 1 m
    [InlineData(1.2f, 0.3f, false)] // a slab
    [InlineData(0.6f, 1f, true)]
    public void OnlyWhatIsTallEnoughToHideAHeroFades(float center, float height, bool fades)
    {
        using var game = new TestApp();
        var piece = game.Scene.CreatePrimitive(Primitive.Cube);
        (piece.Position, piece.LocalScale) = (new(0f, center, 0f), new(1f, height, 1f));
        Assert.Equal(fades, CameraOccluder.TryAttach(piece.Get<MeshRenderer>()) != null);
    }

    private static CameraOccluder Wall(HeroFight fight, float z)
    {
        var wall = fight.App.Scene.CreatePrimitive(Primitive.Cube, "Wall");
        (wall.Position, wall.LocalScale) = (new(0f, 2.5f, z), new(2f, 5f, 0.4f));
        return CameraOccluder.TryAttach(wall.Get<MeshRenderer>())!;
    }
}
