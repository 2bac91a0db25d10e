/*
 * Checks what fades when it stands between the camera and the hero, what is left alone, and how
 * seldom room scenery fades. The fight tests put up walls with Wall, let the game run until the
 * fading has settled, then move the hero aside and expect everything back. The others ask
 * CameraOccluder directly, through TryAttach or its list of active occluders.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.World;

public sealed class CameraOccluderTests
{
    [Fact]
    public void WallsBetweenCameraAndHeroFadeTogetherAndReturn()
    {
        using var fight = new HeroFight();
        // The camera stands on the negative Z side, so the first two walls block its view and the
        // third, beyond the hero, must stay fully visible.
        var near = Wall(fight, -2f);
        var nearer = Wall(fight, -3f);
        var behind = Wall(fight, 3f);
        var visual = fight.Hero.Get<CharacterVisual>()!;

        fight.App.Run(1f);
        Assert.Equal((0.2f, 0.2f, 1f), (near.CurrentVisibility, nearer.CurrentVisibility, behind.CurrentVisibility));
        Assert.Equal(0.2f, near.Get<MeshRenderer>()!.Overrides.OcclusionFade);
        Assert.True(visual.VisibilityHighlighted);

        // The walls reach only 1 m to each side of the middle, so 6 m clears the view.
        fight.Hero.Position = new(6f, 1f, 0f);
        fight.App.Run(1.5f);
        Assert.Equal((1f, 1f), (near.CurrentVisibility, nearer.CurrentVisibility));
        Assert.False(visual.VisibilityHighlighted);
    }

    [Fact]
    public void MarksUnderAHiddenHeroLieOnTheFloorsPlates()
    {
        using var fight = new HeroFight();
        Wall(fight, -2f);
        fight.App.Run(1f);
        var floor = fight.App.Scene.Find("Temple Floor Relief Inner")!.Get<MeshRenderer>()!.Bounds.Max.Y;
        foreach (var mark in (string[])["Occlusion Locator", "Ridu Ground Rune 1", "Left"])
            Assert.True(fight.Hero.Owner.Find(mark)!.Get<MeshRenderer>()!.Bounds.Max.Y > floor, $"{mark} lies in the floor.");
    }

    [Fact]
    public void LooksThatCannotFadeDisappear()
    {
        using var fight = new HeroFight();
        var wall = Wall(fight, -2f);
        var renderer = wall.Get<MeshRenderer>()!;
        // The shader is changed and the first occluder destroyed before TryAttach runs again, so
        // the new occluder meets a material that cannot fade and has to switch the renderer off
        // instead.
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
    [InlineData(2.3f, 0.24f, true)] // a slab on a pillar
    [InlineData(0.6f, 1f, true)]
    public void OnlyWhatCanHideAHeroFades(float center, float height, bool fades)
    {
        using var game = new TestApp();
        var piece = game.Scene.CreatePrimitive(Primitive.Cube);
        (piece.Position, piece.LocalScale) = (new(0f, center, 0f), new(1f, height, 1f));
        // The top edge alone does not decide: the cube from 0.1 to 1.1 m fades, while the slab
        // from 1.05 to 1.35 m does not. TryAttach answers null for a piece it leaves alone.
        Assert.Equal(fades, CameraOccluder.TryAttach(piece.Get<MeshRenderer>()) != null);
    }

    /// <summary>Tall pieces stand at the rim and hide nobody. A box around all of a wide one would still reach over the floor.</summary>
    [Theory]
    [InlineData(ExpeditionRoomType.Recovery)]
    [InlineData(ExpeditionRoomType.Treasure)]
    [InlineData(ExpeditionRoomType.Boss)]
    public void SceneryFadesHardlyAnywhereOnTheFloor(ExpeditionRoomType type)
    {
        using var game = new TestApp();
        RoomModel.Create(RoomModel.Load(game.App.Assets, type)!, "Room", game.Scene.Create("World"));
        var toCamera = (FollowCamera.CombatOffset - Vectors.Up).Normalized();
        var (places, fades) = (0, 0);
        // The grid has 75 by 75 points, of which about 4500 lie within the circle, so the limit
        // below allows about 30 places with a fade.
        for (var x = -9.25f; x < 9.5f; x += 0.25f)
            for (var z = -9.25f; z < 9.5f; z += 0.25f)
            {
                var hero = new Vector3(x, 1f, z);
                if (hero.Flat().Length() > 9.5f)
                    continue;
                places++;
                if (CameraOccluder.ActiveOccluders.Exists(piece => piece.Bounds.IntersectRay(hero, toCamera, out _)))
                    fades++;
            }

        Assert.InRange(fades, 0, places / 150);
    }

    /// <summary>
    /// The cube is 5 m high with its centre at 2.5 m, so it stands on the ground and is tall enough
    /// for TryAttach to accept.
    /// </summary>
    private static CameraOccluder Wall(HeroFight fight, float z)
    {
        var wall = fight.App.Scene.CreatePrimitive(Primitive.Cube, "Wall");
        (wall.Position, wall.LocalScale) = (new(0f, 2.5f, z), new(2f, 5f, 0.4f));
        return CameraOccluder.TryAttach(wall.Get<MeshRenderer>())!;
    }
}
