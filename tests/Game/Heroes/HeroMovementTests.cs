/*
 * Walks a hero with keyboard, gamepad and touch in turn and expects the same way from each, on
 * fast and slow machines. The devices are pairs of actions that begin and end a movement, and
 * every pair gets a new hero, so no speed or position carries over.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class HeroMovementTests
{
    [Theory]
    [InlineData(1f / 120f)]
    [InlineData(1f / 30f)]
    public void EveryDeviceWalksTheHeroFromTheFirstFrame(float frameSeconds)
    {
        using var test = new TestApp(frameSeconds);
        var input = test.App.Input;
        test.Add<TovrinInputRouter>();
        var touch = test.Add<MobileCombatInput>();
        var pad = input.ConnectGamepad("Pad");
        test.Frame();

        (Action Begin, Action End)[] devices =
        [
            (() => input.Press(Key.W), () => input.Release(Key.W)),
            (() => input.Lean(pad.LeftStick, new(0f, 0.6f)), () => input.Lean(pad.LeftStick, default)), // halfway is full speed too
            (() => touch.SetMove(new(0f, 3f)), () => touch.SetMove(default)),
        ];
        foreach (var (begin, end) in devices)
        {
            var hero = touch.Player = test.AddHero(HeroRoleId.Ridu);
            test.Frame();
            begin();
            test.Frame();
            // The first frame already moves at the full 6.5 m/s: about 0.217 m at 30 frames a
            // second and 0.054 m at 120.
            Assert.Equal(6.5f * frameSeconds, hero.Position.Z, 0.001f);
            test.Run(1f - frameSeconds);
            end();
            // Half a second without input must add nothing to the 6.5 m.
            test.Run(0.5f);
            Assert.Equal(new Vector3(0f, 1f, 6.5f), hero.Position, (a, b) => Vector3.Distance(a, b) < 0.01f);
            hero.Owner.Destroy();
        }
    }
}
