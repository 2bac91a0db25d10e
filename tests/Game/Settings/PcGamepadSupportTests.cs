/*
 * Checks which button signs a pad gets from its name, how the active device changes as the player
 * uses another one, and how vibration is limited. PcGamepadSupport is asked through static
 * members, but it works as a component of the game: input given to the test's devices takes effect
 * when the next frame runs. Hence each input is followed by a frame before the result is read.
 */
namespace Pellwicks.Tovrin.Tests.Settings;

public class PcGamepadSupportTests
{
    /// <summary>
    /// Names are matched by their parts, without regard to case, and null, empty or unknown names
    /// fall back to the Xbox signs. Order matters where two families fit: a Steam Deck that
    /// mentions Xbox stays a Steam Deck, and "Wireless Controller" means PlayStation only when no
    /// Xbox name comes with it.
    /// </summary>
    [Theory]
    [InlineData(null, InputPromptScheme.Xbox)]
    [InlineData("", InputPromptScheme.Xbox)]
    [InlineData("Generic USB Gamepad", InputPromptScheme.Xbox)]
    [InlineData("Xbox Wireless Controller", InputPromptScheme.Xbox)]
    [InlineData("XBOX WIRELESS CONTROLLER Microsoft", InputPromptScheme.Xbox)]
    [InlineData("Xbox One Controller", InputPromptScheme.Xbox)]
    [InlineData("Xbox Elite Wireless Controller Series 2", InputPromptScheme.Xbox)]
    [InlineData("XInput Controller", InputPromptScheme.Xbox)]
    [InlineData("Sony DualSense Wireless Controller", InputPromptScheme.PlayStation)]
    [InlineData("DUALSHOCK 4 Wireless Controller", InputPromptScheme.PlayStation)]
    [InlineData("PlayStation 5 Controller", InputPromptScheme.PlayStation)]
    [InlineData("Wireless Controller", InputPromptScheme.PlayStation)]
    [InlineData("Valve Steam Deck Controller Neptune", InputPromptScheme.SteamDeck)]
    [InlineData("Steam Deck Xbox 360 Emulated Controller", InputPromptScheme.SteamDeck)]
    [InlineData("NEPTUNE", InputPromptScheme.SteamDeck)]
    public void EveryKnownPadGetsTheSignsOfItsFamily(string? identity, InputPromptScheme family)
        => Assert.Equal(family, PcGamepadSupport.SchemeForIdentity(identity));

    [Fact]
    public void PromptsFollowTheDeviceInUseAndALostPadIsAwaited()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        game.Add<TovrinInputRouter>();
        game.Add<PcGamepadSupport>();
        var told = new List<(bool, InputPromptScheme, string)>();
        PcGamepadSupport.GamepadConnectionChanged += (connected, scheme, name) => told.Add((connected, scheme, name));
        var xbox = input.ConnectGamepad("Xbox Controller", GamepadFamily.Xbox);
        game.Frame();
        // Being connected is not enough: a pad becomes the active device through input.
        Assert.False(PcGamepadSupport.IsGamepadActive);

        input.Lean(xbox.LeftStick, new(0.15f, 0f)); // at rest
        game.Frame();
        Assert.False(PcGamepadSupport.IsGamepadActive);
        // The stick counts as used somewhere between 0.15 and 0.25, so a stick that rests slightly
        // off its centre does not take the prompts away from the keyboard.
        input.Lean(xbox.LeftStick, new(0.25f, 0f));
        game.Frame();
        Assert.Same(xbox, PcGamepadSupport.ActiveGamepad);

        input.Tap(xbox.South);
        input.MoveMouse(new(50, 50)); // the mouse wins
        game.Frame();
        Assert.Equal(InputPromptScheme.KeyboardMouse, PcGamepadSupport.ActiveScheme);
        Assert.StartsWith("이동: WASD  ·  ", PcGamepadSupport.CombatGuide);
        Assert.Contains("공격: SPACE", PcGamepadSupport.CombatGuide);

        input.Tap(xbox.South);
        game.Frame();
        Assert.Contains("공격: A", PcGamepadSupport.CombatGuide);
        input.Unplug(xbox);
        game.Frame();
        // Losing the pad in use holds combat back until a pad is there again, while the prompts
        // fall back to the keyboard.
        Assert.True(PcGamepadSupport.IsGamepadReconnectPending && PcGamepadSupport.IsCombatSuppressed);
        Assert.Equal(InputPromptScheme.KeyboardMouse, PcGamepadSupport.ActiveScheme);

        var other = input.ConnectGamepad("DualSense", GamepadFamily.PlayStation);
        game.Frame();
        // While a pad is awaited, a new one is taken at once, without input and even from another
        // family.
        Assert.Same(other, PcGamepadSupport.ActiveGamepad);
        Assert.Equal("×", TovrinInputRouter.PromptLabel(RebindableAction.Attack, PcGamepadSupport.ActiveScheme));
        // The first pad's connection is not told, although the handler was there already. Only the
        // loss of the pad in use and its replacement are.
        Assert.Equal([(false, InputPromptScheme.Xbox, "Xbox Controller"), (true, InputPromptScheme.PlayStation, "DualSense")], told);
    }

    [Fact]
    public void PulsesAreLimitedAndNeverCutEachOtherShort()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        game.Add<PcGamepadSupport>();
        var pad = input.ConnectGamepad("Pad");
        // Makes the pad the active one, which the pulses below go to.
        input.Tap(pad.South);
        game.Frame();

        // Strengths are held between 0 and 1, so 2 and -1 become 1 and 0. The five seconds are cut
        // as well, to about half a second, as the times below show.
        PcGamepadSupport.Pulse(2f, -1f, 5f);
        Assert.Equal((1f, 0f), (pad.LowMotor, pad.HighMotor));
        game.Run(0.2f);
        PcGamepadSupport.Pulse(0.5f, 0.5f, 0.1f);
        game.Run(0.25f);
        // At 0.45 s the second pulse, due to end at 0.3 s, has set the strength but kept the later
        // end of the first. At 0.55 s that end has passed too.
        Assert.Equal(0.5f, pad.LowMotor);
        game.Run(0.1f);
        Assert.Equal(0f, pad.LowMotor);

        PcGamepadSupport.Pulse(1f, 1f, 0.5f);
        input.Unplug(pad);
        game.Frame();
        Assert.Equal(0f, pad.LowMotor);
    }
}
