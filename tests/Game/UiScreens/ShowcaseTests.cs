/*
 * Exercises the hero showcase: trying on heroes and palettes, the party lineup, gamepad commands
 * and the launch into a run. xUnit makes a new instance for each test, so each gets its own
 * `Screens`, opened by the constructor's press of C and released by `Dispose`. The tests act
 * through named controls or raw input, then compare the preview stage, the user interface and the
 * game, which have to agree on hero and cosmetic.
 */
namespace Pellwicks.Tovrin.Tests.UiScreens;

public sealed class ShowcaseTests : IDisposable
{
    private readonly Screens screens = new();

    public ShowcaseTests() => screens.Press(Key.C);

    private TovrinRuntimeUi Ui => screens.Ui;
    private HeroPreviewStage Stage => Ui.Get<HeroPreviewStage>()!;

    [Fact]
    public void HeroesAndPalettesAreTriedOnWithoutBuying()
    {
        screens.Click("Zidu Showcase");
        Assert.Contains("ZIDU · 수호 · 방어", screens.TextOf("Role Detail"));
        Assert.Equal(("기본", "광휘 · 미리보기"), (screens.TextOf("Origin Showcase"), screens.TextOf("Radiant Showcase")));
        screens.Click("Radiant Showcase");
        Assert.Equal((HeroRoleId.Zidu, PellwickCosmeticId.Radiant), (Stage.ShowcaseRole, Stage.ShowcaseCosmetic));
        // Trying on changes the stage and not the equipped cosmetic, which is still Origin.
        Assert.Equal(PellwickCosmeticId.Origin, MetaProgression.GetEquippedCosmetic(HeroRoleId.Zidu));

        screens.Click("Party Lineup Toggle");
        screens.Click("Nox Lineup Select");
        Assert.Equal((true, HeroRoleId.Nox, "NOX\n선택됨"), (Stage.ShowcaseLineupVisible, Stage.LineupSelectedRole, TextBelow("Nox Lineup Select")));
        // Closes and reopens the showcase. The chosen hero is kept, while the lineup and the
        // palette that was tried on are dropped.
        screens.Press(Key.C);
        screens.Press(Key.C);
        Assert.Equal((false, HeroRoleId.Nox, PellwickCosmeticId.Origin), (Stage.ShowcaseLineupVisible, Stage.ShowcaseRole, Stage.ShowcaseCosmetic));
        screens.Click("Party Lineup Toggle");
        // The mask has one bit for each cosmetic worn in the lineup. Equality with Origin's bit
        // alone fails as soon as one member wears another.
        Assert.Equal(1 << (int)PellwickCosmeticId.Origin, Stage.LineupCosmeticMask); // nor does the party still wear what was tried on
        Assert.True(Ui.Showcase.ShowcaseLineupDragForwardersReady);

        string TextBelow(string selector) => screens.Find(selector).Find("Label")!.Get<UiLabel>()!.Text;
    }

    /// <summary>
    /// Shoulders change the hero and the D-pad the palette, while the focus has to stay on the
    /// close button throughout.
    /// </summary>
    [Fact]
    public void AGamepadCommandsTheHeroWithoutMovingTheSelection()
    {
        var pad = screens.Pad;
        screens.Press(pad.LeftShoulder);
        Assert.Equal((HeroRoleId.Nox, "Close Showcase"), (Stage.ShowcaseRole, screens.Selected));
        Assert.StartsWith("오른쪽 스틱", screens.Find("Rotation Hint").Get<UiLabel>()!.Text);
        screens.Press(pad.RightShoulder);
        // Right has led back from Nox to Ridu; left on the D-pad then goes from Origin to Eclipse.
        screens.Press(pad.Dpad.Left);
        Assert.Equal((HeroRoleId.Ridu, PellwickCosmeticId.Eclipse, "Close Showcase"), (Stage.ShowcaseRole, Stage.ShowcaseCosmetic, screens.Selected));

        var played = Stage.ShowcaseActionsPlayed;
        screens.Input.Press(pad.RightTrigger);
        screens.Run(seconds: 0.5f);
        Assert.Equal(played + 1, Stage.ShowcaseActionsPlayed); // holding it plays nothing more
        screens.Input.Release(pad.RightTrigger);

        screens.Input.Lean(pad.RightStick, new(1f, 0f));
        screens.Run(seconds: 0.5f);
        Assert.InRange(Stage.ShowcaseYaw, 30f, 50f);
        // The stick is centred before the lineup is tested, or the hero would go on turning.
        screens.Input.Lean(pad.RightStick, Vector2.Zero);
        screens.Press(pad.Select);
        Assert.True(Stage.ShowcaseLineupVisible);
        screens.Press(pad.Select);
        Assert.True(Ui.Showcase.Gamepad.ProbeShowcaseGamepadControls());
    }

    /// <summary>
    /// A negative `skipAt` means no skip, and the launch runs its full 1.15 seconds. A skip at 0.1
    /// is accepted but takes effect at 0.22; one at 0.5 ends it at once. Each end may come up to
    /// 0.1 seconds late.
    /// </summary>
    [Theory]
    [InlineData(-1f, 1.15f)]
    [InlineData(0.1f, 0.22f)]
    [InlineData(0.5f, 0.5f)]
    public void TheHeroSetsOffAndTheRunTakesOver(float skipAt, float ends)
    {
        screens.Click("Nox Showcase");
        screens.Click("Eclipse Showcase");
        var begun = screens.App.Clock.UnscaledTime;
        screens.Find("Start Selected Hero").Get<UiButton>()!.Select();
        screens.Press(Key.Enter); // which does not skip what it begins
        Assert.True(Ui.Showcase.ShowcaseLaunchResourcesPrepared && Ui.ShowcaseLaunch.ShowcaseConfirmationInputLocked
            && Ui.ShowcaseLaunch.ShowcaseConfirmationPresentationReady);
        Assert.Equal(PellwickCosmeticId.Origin, Stage.ShowcaseLaunchCosmetic); // Eclipse was only tried on
        // `Press` is what moves the clock here. The limit of 100 frames turns a launch that never
        // ends into a failed check instead of a hang.
        for (var frame = 0; frame < 100 && Ui.ShowcaseLaunch.ShowcaseExpeditionConfirming; frame++)
        {
            if (skipAt > 0f && screens.App.Clock.UnscaledTime - begun >= skipAt)
                screens.Press(Key.Space);
            else
                screens.Press(Key.Escape); // opens nothing
        }

        Assert.InRange(screens.App.Clock.UnscaledTime - begun, ends, ends + 0.1f);
        // Space is pressed again in each frame until the launch ends, yet a single request may be
        // counted. Progress has to reach 1 even when skipped.
        Assert.Equal((1, skipAt > 0f ? 1 : 0, 1f),
            (Ui.ShowcaseLaunch.ShowcaseConfirmationCompletions, Ui.ShowcaseLaunch.ShowcaseConfirmationSkipRequests,
                Ui.ShowcaseLaunch.ShowcaseConfirmationMaximumProgress));
        var camera = screens.App.Scene.First<FollowCamera>()!;
        // The run's camera must take over the hero at nearly the same height and centre, or the
        // change of picture would be seen as a jump.
        Assert.True(camera.HeroIntroBridgeReady && camera.HeroIntroBridgeHeightError < 0.045f && camera.HeroIntroBridgeCenterError < 0.045f,
            camera.HeroIntroBridgeDiagnostic);
        Assert.True(Ui.ShowcaseLaunch.ShowcaseTransitionBridgeReady && Ui.ShowcaseLaunch.ShowcaseTransitionInputUnlockReady);
        Assert.Equal((false, HeroRoleId.Nox, ""), (screens.Game.ChoosingHero, screens.Game.Player.Role.Id, screens.Open));
        Assert.Equal(0, CombatFeedback.LineupSelectionSignalsPlayed);
        Assert.Equal(1, CombatFeedback.HeroLaunchSignalsPlayed);
    }

    /// <summary>
    /// Leaving the lineup must carry its choice over to the interface and the stage alike.
    /// </summary>
    [Fact]
    public void TheHeroChosenInTheLineupIsTheOneShownAlone()
    {
        screens.Click("Party Lineup Toggle");
        screens.Click("Nox Lineup Select");
        screens.Click("Party Lineup Toggle");
        Assert.Equal((HeroRoleId.Nox, HeroRoleId.Nox), (screens.Ui.Showcase.ShowcaseRole, screens.Ui.HeroPreviewStage.ShowcaseRole));
    }

    public void Dispose() => screens.Dispose();
}
