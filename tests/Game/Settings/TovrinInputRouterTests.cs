/*
 * Drives simulated keyboard, mouse and gamepad through the input router, and checks the stick
 * filter and the combat block beside it. Input is set first, then a frame is run, and only then
 * are the router's static queries asked. The router tests need a TovrinInputRouter in the scene,
 * while the PcGamepadSupport tests call its static methods with just a TestApp alive.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

public class TovrinInputRouterTests
{
    [Fact]
    public void EveryDeviceReachesTheActions()
    {
        using var game = new TestApp();
        // With no router added yet, the static reads answer with rest instead of throwing.
        Assert.Equal((Vector2.Zero, false), (TovrinInputRouter.ReadMove(), TovrinInputRouter.AttackPressed()));

        var router = game.Add<TovrinInputRouter>();
        var input = game.App.Input;
        var pad = input.ConnectGamepad("Pad");
        game.Frame();

        (Action Press, Func<bool> Query)[] presses =
        [
            (() => input.Tap(Key.Space), TovrinInputRouter.AttackPressed),
            (() => input.Tap(input.Mouse.LeftButton), TovrinInputRouter.AttackPressed),
            (() => input.Tap(pad.South), TovrinInputRouter.AttackPressed),
            (() => input.Tap(Key.LeftShift), TovrinInputRouter.DashPressed),
            (() => input.Tap(input.Mouse.RightButton), TovrinInputRouter.DashPressed),
            (() => input.Tap(pad.East), TovrinInputRouter.DashPressed),
            (() => input.Tap(Key.E), TovrinInputRouter.SkillPressed),
            (() => input.Tap(pad.West), TovrinInputRouter.SkillPressed),
            (() => input.Tap(Key.Q), TovrinInputRouter.FocusPressed),
            (() => input.Tap(pad.Dpad.Up), TovrinInputRouter.FocusPressed),
            (() => input.Tap(Key.R), TovrinInputRouter.RallyPressed),
            (() => input.Tap(pad.Dpad.Down), TovrinInputRouter.RallyPressed),
            (() => input.Tap(Key.G), TovrinInputRouter.DangerPressed),
            (() => input.Tap(pad.Dpad.Left), TovrinInputRouter.DangerPressed),
            (() => input.Tap(Key.Escape), TovrinInputRouter.PausePressed),
            (() => input.Tap(pad.Start), TovrinInputRouter.PausePressed),
        ];
        // Delegates of the same static method are equal, so Distinct turns the 16 presses into 7
        // queries, one per action.
        Func<bool>[] queries = [.. presses.Select(p => p.Query).Distinct()];
        foreach (var (press, query) in presses)
        {
            press();
            game.Frame();
            // Asks all seven queries, so a button that also sets off a second action fails here.
            Assert.Equal([query], queries.Where(q => q()));
            game.Frame();
            // A tap counts for one frame only; one that lingered would also spoil the next round
            // of the loop.
            Assert.DoesNotContain(queries, q => q());
        }

        foreach (var button in (ButtonControl[])[input.Keyboard[Key.F], pad.North])
        {
            input.Press(button);
            // Held over a stretch of time, since ReviveHeld must stay true until release, unlike
            // the one-frame presses above.
            game.Run(0.2f);
            Assert.True(TovrinInputRouter.ReviveHeld());
            input.Release(button);
            game.Frame();
            Assert.False(TovrinInputRouter.ReviveHeld());
        }

        input.Press(Key.W);
        input.Press(Key.RightArrow); // the other half of the keyboard does not mix in
        input.Lean(pad.LeftStick, new(0.3f, 0f));
        input.Lean(pad.RightStick, new(0f, -0.7f));
        game.Frame();
        // W alone decides the move: the left stick's 0.3 is not added to it, and the right arrow
        // changes neither result. The aim is the right stick's lean, unscaled.
        Assert.Equal((Vector2.UnitY, new(0f, -0.7f)), (TovrinInputRouter.ReadMove(), TovrinInputRouter.ReadAim()));

        // Attack has a key and a mouse button in this group; the primary one must be the key.
        Assert.Equal("<Keyboard>/space", router.ActionFor(RebindableAction.Attack)
            .Bindings[router.FindPrimaryBinding(router.ActionFor(RebindableAction.Attack), "KeyboardMouse")].Path);
    }

    [Fact]
    public void SecondRouterGoesAndTheFirstWorksOn()
    {
        using var game = new TestApp();
        var first = game.Add<TovrinInputRouter>();
        var second = game.Add<TovrinInputRouter>();

        Assert.True(second.Owner.IsDestroyed);
        game.App.Input.Press(Key.Space);
        game.Frame();
        // Checked after a frame, so the destroyed second router has had its chance to clear or
        // replace Current, and the first must still answer the key.
        Assert.Same(first, TovrinInputRouter.Current);
        Assert.True(TovrinInputRouter.AttackPressed());
    }

    [Fact]
    public void CombatIsSuppressedForOneFrameAtEachChangeOfTheBlock()
    {
        using var game = new TestApp();
        Assert.False(PcGamepadSupport.IsCombatSuppressed);

        PcGamepadSupport.SetUiCombatBlocked(true);
        Assert.True(PcGamepadSupport.IsCombatSuppressed);
        game.Frame();
        // Setting true again is no change, so it must not start a new suppressed frame, while the
        // block itself stays on.
        PcGamepadSupport.SetUiCombatBlocked(true);
        Assert.Equal((false, true), (PcGamepadSupport.IsCombatSuppressed, PcGamepadSupport.IsUiCombatBlocked));
    }

    /// <summary>
    /// Expected is (pushed - 0.18) / (1 - 0.18), held between 0 and 1: 0.59 gives 0.41 / 0.82 =
    /// 0.5, and 2 is cut to 1.
    /// </summary>
    [Theory]
    [InlineData(0.18f, 0f)]
    [InlineData(0.59f, 0.5f)]
    [InlineData(1f, 1f)]
    [InlineData(2f, 1f)]
    public void DeadzoneIsRadialAndFadesIn(float pushed, float expected)
    {
        using var game = new TestApp();
        // This vector has length 1, so pushed is the length of the lean. At 0.59 a deadzone per
        // axis would make x 0.354 into about 0.21; the radial one gives 0.3 and keeps the
        // direction.
        var way = new Vector2(0.6f, -0.8f);
        var filtered = PcGamepadSupport.FilterStick(way * pushed);
        Assert.Equal(way.X * expected, filtered.X, 0.0001f);
        Assert.Equal(way.Y * expected, filtered.Y, 0.0001f);
    }

    /// <summary>
    /// Values are held between 0.05 and 0.4, so 0.01 becomes 0.05 and 0.9 becomes 0.4. NaN has no
    /// nearest limit and gives 0.18.
    /// </summary>
    [Theory]
    [InlineData(0.01f, 0.05f)]
    [InlineData(0.9f, 0.4f)]
    [InlineData(float.NaN, 0.18f)]
    [InlineData(0.3f, 0.3f)]
    public void StoredDeadzoneIsKeptWithinItsLimits(float stored, float used)
    {
        using var game = new TestApp();
        game.App.Preferences.SetFloat("Tovrin.GamepadDeadzone", stored);
        PcGamepadSupport.LoadSettings();
        Assert.Equal(used, PcGamepadSupport.StickDeadzone);
        Assert.Equal(stored, game.App.Preferences.GetFloat("Tovrin.GamepadDeadzone")); // reading mends nothing on the disk

        PcGamepadSupport.SetStickDeadzone(0.25f);
        Assert.Equal(0.25f, game.App.Preferences.GetFloat("Tovrin.GamepadDeadzone"));
    }
}
