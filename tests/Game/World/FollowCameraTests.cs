/*
 * Checks where the follow camera comes to rest, how wide it looks and how it moves through its
 * special shots: a rune's result, the hero's introduction and the way into the next room. Each
 * test sets up a fight or a whole game, runs it for a given time and compares the camera's place,
 * direction or field of view with worked numbers. Run times matter, since several are chosen to
 * fall just before or after a change.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.World;

public sealed class FollowCameraTests
{
    /// <summary>
    /// A slow and a fast frame rate must end at the same place, so the smoothing may not depend on
    /// the number of frames.
    /// </summary>
    [Theory]
    [InlineData(1f / 120f)]
    [InlineData(1f / 20f)]
    public void SettlesBehindTheHeroAndLooksALittleAhead(float frameSeconds)
    {
        using var fight = new HeroFight(frameSeconds: frameSeconds);
        fight.Hero.Position = new(3f, 1f, -2f);
        fight.App.Run(4f);

        var camera = fight.App.Scene.First<FollowCamera>()!;
        var expected = fight.Hero.Position + fight.Hero.CameraAimDirection * 0.48f + FollowCamera.CombatOffset;
        Assert.True(Vector3.Distance(expected, camera.Position) < 0.02f, $"{camera.Position} instead of {expected}");
        Assert.Equal(50f, camera.Get<Camera>()!.FieldOfView, 0.05f);
        Assert.Equal(0.5f, camera.Get<Camera>()!.WorldToViewport(fight.Hero.Position).X, 0.03f);
    }

    [Fact]
    public void GoesOnWhileTheGameIsPaused()
    {
        using var fight = new HeroFight();
        fight.Hero.Position = new(6f, 1f, 0f);
        // With the scale at zero the game's time stands still, so the camera arrives only if it
        // moves by unscaled time.
        fight.App.App.Clock.Scale = 0f;
        fight.App.Run(3f);
        Assert.Equal(6f, fight.App.Scene.First<FollowCamera>()!.Position.X, 0.1f);
    }

    /// <summary>
    /// The first two enemies change nothing, and each further one adds 0.72 degrees. Seven are the
    /// most that count: 50 + 5 * 0.72 = 53.6.
    /// </summary>
    [Theory]
    [InlineData(2, 50f)]
    [InlineData(3, 50.72f)]
    [InlineData(9, 53.6f)] // seven count
    public void SeesMoreWhenEnemiesGather(int enemies, float fieldOfView)
    {
        using var fight = new HeroFight();
        for (var i = 0; i < enemies; i++)
            fight.Add(new Vector3(0f, 0f, 3f).Turned(360f * i / enemies));
        fight.App.Run(3f);
        Assert.Equal(fieldOfView, fight.App.Scene.First<FollowCamera>()!.AdaptiveFieldOfView, 0.02f);
    }

    [Fact]
    public void ShowsWhereARuneEndedOnlyWhileThatIsNews()
    {
        using var fight = new HeroFight();
        var camera = fight.App.Scene.First<FollowCamera>()!;
        // A result half a second old is refused and leaves the framing off, while one of 0.2
        // seconds is taken. The two runs below then enclose the end of the shot, between 0.8 and
        // 0.9 seconds later.
        Assert.False(camera.PresentBossRuneResult(new(5f, 0f, 0f), presentationAge: 0.5f));
        Assert.False(camera.BossRuneResultFramingActive);

        Assert.True(camera.PresentBossRuneResult(new(5f, 0f, 0f), presentationAge: 0.2f));
        fight.App.Run(0.8f);
        Assert.True(camera is { BossRuneResultFramingActive: true, CompositionOffset.X: > 0.8f, AdaptiveFieldOfView: > 55f });
        fight.App.Run(0.1f);
        Assert.False(camera.BossRuneResultFramingActive);
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu, 0.62f, 0.5f)]
    [InlineData(HeroRoleId.Zidu, 0.45f, 0.6f)]
    public void IntroductionStartsInThePictureOfTheChoiceAndEndsInTheFight(HeroRoleId role, float height, float center)
    {
        using var game = new TestApp();
        GameStart.Begin(game.App);
        game.Scene.First<TovrinGame>()!.SelectHero(role, height, center);
        var camera = game.Scene.First<FollowCamera>()!;
        Assert.True(camera.HeroIntroBridgeReady, camera.HeroIntroBridgeDiagnostic);
        Assert.True(camera.HeroIntroPartyStagingReady, camera.HeroIntroPartyStagingDiagnostic);

        var hero = camera.Target!;
        game.Frame();
        // A positive dot product puts the camera on the side the hero faces. After 2.2 seconds it
        // must have come round to its place in combat.
        Assert.True(Vector3.Dot(camera.Position - hero.Position, hero.Forward) > 0f, "The hero shows its face first.");
        game.Run(2.2f);
        Assert.True(Vector3.Distance(hero.Position + FollowCamera.CombatOffset, camera.Position) < 0.3f);
    }

    [Fact]
    public void SwingsAroundTheHeroIntoTheNextRoom()
    {
        using var fight = new HeroFight();
        for (var i = 0; i < 5; i++)
            fight.Add(new(6f, 0f, i)); // draws the look to the side, and widens it
        fight.App.Run(3f);
        var camera = fight.App.Scene.First<FollowCamera>()!;
        var (place, view, width) = (camera.Position, camera.Forward, camera.Get<Camera>()!.FieldOfView);
        // Makes sure that the camera is away from its usual place. Otherwise the next checks could
        // not tell a start from the present view from a jump to the usual one.
        Assert.True(Vector3.Distance(fight.Hero.Position + FollowCamera.CombatOffset, place) > 1f);

        camera.PlayRoomTransition(1.25f);
        fight.App.Frame();
        Assert.True(Vector3.Distance(place, camera.Position) < 0.02f && Vectors.Angle(view, camera.Forward) < 0.1f);
        Assert.Equal(width, camera.Get<Camera>()!.FieldOfView, 0.05f);
        // Together with the frame before, this is about the middle of the 1.25 seconds, where the
        // swing is 38 degrees to the side and the view narrowed to 43.
        fight.App.Run(0.61f);
        var way = (fight.Hero.Position - camera.Position).Flat();
        Assert.Equal(38f, Vectors.Angle(way, Vectors.Forward), 0.5f);
        Assert.Equal(43f, camera.Get<Camera>()!.FieldOfView, 0.1f);
        fight.App.Run(0.625f);
        Assert.True(Vectors.Angle((fight.Hero.Position - camera.Position).Flat(), Vectors.Forward) < 3f);
    }
}
