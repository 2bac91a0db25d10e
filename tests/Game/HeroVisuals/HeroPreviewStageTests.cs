/*
 * Checks the pictures of heroes in a hero choice: their pixel sizes, which cameras run, and how
 * views are framed, turned, zoomed and posed. Two tests call the sizing and resizing rules
 * directly with plain numbers. The others build the nested Stage, which binds images on a screen,
 * feeds mouse or finger input, and advances game time through Run. Cameras and poses move over
 * time, so the seconds run before an assertion are part of what it states. Each Stage owns a game
 * and must be disposed, hence the using declarations.
 */
using System.Globalization;

namespace Pellwicks.Tovrin.Tests.HeroVisuals;

public sealed class HeroPreviewStageTests
{
    /// <summary>
    /// The showcase rows keep a shape of 4 to 5. With a limit of 1024, the height of 1350 is cut to
    /// 1024 and the width follows: 1024 * 0.8 = 819.2, so 819. A NaN measure must still give a
    /// usable picture, here the same 720 by 900 as for 500 by 500. The mobile row gets 512 by 640
    /// however large the place on screen is.
    /// </summary>
    [Theory]
    [InlineData(204f, 116f, false, false, 8192, 384, 256)]
    [InlineData(500f, 500f, true, false, 8192, 720, 900)]
    [InlineData(1000f, 1000f, true, false, 8192, 1080, 1350)]
    [InlineData(3000f, 3000f, true, false, 8192, 1440, 1800)]
    [InlineData(1000f, 1000f, true, false, 1024, 819, 1024)]
    [InlineData(3000f, 3000f, true, true, 8192, 512, 640)]
    [InlineData(float.NaN, 3000f, true, false, 8192, 720, 900)]
    public void PicturesHaveThePixelsThatTheScreenCanShow(float x, float y, bool showcase, bool mobile, int limit, int width, int height)
        => Assert.Equal((width, height), PreviewRenderQuality.Size(new(x, y), showcase, mobile, limit));

    [Fact]
    public void PicturesGrowAtOnceAndShrinkOnlyWhenTheSizeLasts()
    {
        // The arguments are the present size, the wanted size and the time in seconds. The gate
        // remembers earlier calls, so the order of these assertions matters.
        var gate = new PreviewResizeGate();
        Assert.True(gate.ShouldResize((720, 900), (720, 1000), 1));
        Assert.False(gate.ShouldResize((720, 900), (720, 900), 1));

        // A wish to shrink starts a wait of 2 seconds. The new size at 11.9 restarts it, so 13.8
        // is still too early and 13.9 is just enough.
        Assert.False(gate.ShouldResize((1440, 1800), (1080, 1350), 10));
        Assert.False(gate.ShouldResize((1440, 1800), (720, 900), 11.9)); // another size: the wait begins anew
        Assert.False(gate.ShouldResize((1440, 1800), (720, 900), 13.8));
        Assert.True(gate.ShouldResize((1440, 1800), (720, 900), 13.9));

        // A failed allocation at 20 holds back even growth, which is otherwise granted at once,
        // for 10 seconds: refused at 29.9, granted at 30.
        gate.AllocationFailed(20);
        Assert.False(gate.ShouldResize((720, 900), (1440, 1800), 29.9));
        Assert.True(gate.ShouldResize((720, 900), (1440, 1800), 30));
    }

    [Fact]
    public void OnlyWhatIsSeenIsDrawnAndMoves()
    {
        using var stage = new Stage();
        stage.Heroes.SetVisible(false);
        Assert.Equal(0, stage.RunningCameras);
        stage.Heroes.SetVisible(true);
        Assert.Equal(4, stage.RunningCameras); // three small pictures and the showcase
        stage.Heroes.SetShowcaseLineup(true);
        // Still four: the party view must not add a running camera to those of the single hero.
        Assert.Equal(4, stage.RunningCameras);
        stage.Showcase.Owner.ActiveSelf = false;
        // Hiding the picture's object is not a call on the stage, so some frames must pass before
        // the count is read.
        stage.Run(0.1f);
        Assert.Equal(3, stage.RunningCameras);
        Assert.Empty(CharacterVisual.ActiveVisuals); // the fight's camera must not look for them behind the scenery
    }

    [Fact]
    public void CameraMakesRoomForAMoveAndComesBack()
    {
        using var stage = new Stage();
        // The camera needs time to settle first, or the distance kept for comparison would be one
        // from the middle of a movement.
        stage.Run(1f);
        var fitted = stage.Heroes.ShowcaseCameraDistance;
        stage.Heroes.PlayShowcaseSkill();
        stage.Run(0.45f);
        Assert.True(stage.Heroes.ShowcaseCameraDistance > fitted + 0.5f);
        stage.Run(3f);
        Assert.Equal(fitted, stage.Heroes.ShowcaseCameraDistance, 0.1f);
    }

    [Fact]
    public void DragWheelAndFingersTurnAndZoom()
    {
        using var stage = new Stage();
        var heroes = stage.Heroes;
        var middle = stage.Showcase.Rect.ScreenRect.Center;
        stage.Drag(middle, new(100f, 40f));
        // 100 pixels to the right turn the hero by 32 degrees, 0.32 a pixel. The 40 pixels of
        // height have no part in it.
        Assert.Equal(32f, heroes.ShowcaseYaw, 0.01f);
        heroes.RotateShowcase(-222f);
        // The yaw wraps round at half a turn: 32 - 222 = -190, which is read as 170.
        Assert.Equal(170f, heroes.ShowcaseYaw, 0.01f);

        stage.Input.MoveMouse(middle);
        stage.Input.ScrollMouse(new(0f, 1f));
        stage.Run(0.05f);
        Assert.Equal(0.58f, heroes.ShowcaseZoom01, 0.001f);

        heroes.SetShowcaseLineup(true);
        stage.Drag(middle, new(100f, 0f));
        // The 170 degrees of the single hero do not carry over, and the same 100 pixels leave the
        // party at 28 degrees instead of 32.
        Assert.Equal(28f, heroes.ShowcaseYaw, 0.01f);
    }

    /// <summary>
    /// Both orders are tried, since either the first or the second finger may be the one that
    /// stays.
    /// </summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 1)]
    public void AfterAPinchTheFingerThatStaysTurnsOnlyAsFarAsItMoves(int lifted, int staying)
    {
        using var stage = new Stage();
        var (heroes, middle) = (stage.Heroes, stage.Showcase.Rect.ScreenRect.Center);
        // Index 0 is only a filler, so that a finger's number is also its index.
        Vector2[] fingers = [default, middle - new Vector2(50f, 0f), middle + new Vector2(50f, 0f)];
        Put(1);
        Put(2);
        // The fingers start 100 pixels apart and end 200 apart. They move in turn, one frame each,
        // and these lone moves must not be taken for a drag: the yaw has to stay exactly 0.
        for (var step = 0; step < 5; step++)
        {
            fingers[1].X -= 10f;
            fingers[2].X += 10f;
            Put(1);
            Put(2);
        }

        Assert.Equal(0f, heroes.ShowcaseYaw);
        Assert.Equal(0.9f, heroes.ShowcaseZoom01, 0.001f);
        // The slip and the lift fall into the same frame, as Run comes only after both.
        stage.Input.PutFinger(lifted, fingers[lifted] + Vector2.UnitY); // fingers slip while they are lifted
        stage.Input.LiftFinger(lifted);
        stage.Run(1f / 60f);
        fingers[staying].X += 50f;
        Put(staying);
        // 50 pixels at 0.32 degrees make 16. A larger or smaller turn would mean that the change
        // from two fingers to one had been counted as movement.
        Assert.Equal(16f, heroes.ShowcaseYaw, 0.01f);

        void Put(int finger)
        {
            stage.Input.PutFinger(finger, fingers[finger]);
            stage.Run(1f / 60f);
        }
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Nox)]
    public void EveryHeroFitsItsPictureWhateverItDoes(HeroRoleId role)
    {
        using var stage = new Stage();
        var heroes = stage.Heroes;
        heroes.SetShowcaseRole(role);
        stage.Run(0.5f);
        heroes.ResetShowcaseView();
        Assert.True(heroes.ShowcaseFramingReady && heroes.ShowcaseEquipmentIsolated, heroes.ShowcaseFramingDiagnostic);
        // Zooming in leaves less room round the hero, which makes the checks during the moves
        // below stricter.
        heroes.ZoomShowcase(1f);
        stage.Run(0.5f);
        Assert.True(heroes.ShowcaseMeshFramingReady, heroes.ShowcaseFramingDiagnostic);
        foreach (var act in (Action[])[heroes.PlayShowcaseAttack, heroes.PlayShowcaseDash, heroes.PlayShowcaseSkill])
        {
            act();
            // Each move is watched for a second, frame by frame, because a limb may leave the
            // picture for a moment only. The next move starts from whatever pose the last one
            // left.
            for (var frame = 0; frame < 60; frame++)
            {
                stage.Run(1f / 60f);
                Assert.True(heroes.ShowcaseMeshFramingReady, heroes.ShowcaseFramingDiagnostic);
            }
        }

        heroes.PrepareShowcaseLaunch(role, PellwickCosmeticId.Eclipse);
        Assert.True(heroes.ShowcaseLaunchFramingReady, heroes.ShowcaseLaunchFramingDiagnostic);
        Assert.True(heroes.ProbeShowcaseLaunchAspects());
        // The launch effect must still run after 1 second and be over after 1.3, with its end
        // counted once.
        stage.Run(1f);
        Assert.True(heroes.ShowcaseLaunchEffectActive);
        stage.Run(0.3f);
        Assert.Equal((false, 1), (heroes.ShowcaseLaunchEffectActive, heroes.ShowcaseLaunchEffectsEnded));
    }

    [Fact]
    public void TheChosenHeroStepsForwardInTheParty()
    {
        using var stage = new Stage();
        var heroes = stage.Heroes;
        heroes.SetShowcaseLineup(true);
        List<Renderer> shown = [];
        heroes.Scene.Find("Pellwick Party Lineup")!.GetInChildren(shown);
        Assert.All(shown, static part => Assert.Equal(HeroPreviewStage.PreviewLayer, part.Owner.Layer)); // no camera sees it elsewhere
        foreach (var role in HeroRoleCatalog.All)
        {
            heroes.SetLineupSelection(role.Id);
            // Highlight, pose and effect must be ready in the very call that selects, before a
            // frame has run. Depth and order on screen are reached by movement and are read after
            // 0.8 seconds.
            Assert.True(heroes.LineupSelectionHighlightReady && heroes.LineupRolePoseReady && heroes.LineupSelectionEffectReady);
            stage.Run(0.8f);
            Assert.True(heroes.LineupSelectionDepthReady && heroes.LineupScreenOrderReady);
            Assert.True(heroes.LineupFramingReady, heroes.LineupFramingDiagnostic);
            Assert.False(heroes.LineupSelectionEffectActive);
        }

        var camera = heroes.Scene.Find("Pellwick Party Lineup Camera")!.Get<Camera>()!;
        var atRest = camera.FieldOfView;
        heroes.SetLineupSelection(HeroRoleId.Ridu);
        stage.Run(0.3f);
        var width = camera.FieldOfView;
        Assert.True(width < atRest - 0.5f); // it comes nearer,
        heroes.SetLineupSelection(HeroRoleId.Nox);
        // One frame only, so a camera that began again from its resting view would show up as a
        // leap in the field of view.
        stage.Run(1f / 60f);
        Assert.Equal(width, camera.FieldOfView, 0.15f); // and does not jump back at a quick second choice
        stage.Run(0.8f);

        // 3 is no role, so the call changes nothing. The five changes are three from the loop,
        // then Ridu and Nox. Only four effects have ended, because the choice of Nox cut off that
        // of Ridu after about 0.3 seconds.
        heroes.SetLineupSelection((HeroRoleId)3);
        Assert.Equal((HeroRoleId.Nox, 5, 4), (heroes.LineupSelectedRole, heroes.LineupSelectionChanges, heroes.LineupSelectionEffectsEnded));
        heroes.SetShowcaseCosmetic(PellwickCosmeticId.Radiant);
        heroes.SetShowcaseCosmetic((PellwickCosmeticId)3);
        // The mask has one bit for each cosmetic worn. Only the bit of Radiant is set, so the
        // whole party wears it and the invalid value 3 was ignored.
        Assert.Equal(1 << (int)PellwickCosmeticId.Radiant, heroes.LineupCosmeticMask);
        Assert.True(heroes.LineupEquipmentReady && heroes.LineupPreviewIsolationReady);
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Nox)]
    public void AfterABlowEveryHeroStandsAboveItsOwnPlateAgain(HeroRoleId role)
    {
        using var stage = new Stage();
        stage.Heroes.SetShowcaseLineup(true);
        stage.Heroes.SetLineupSelection(role);
        stage.Run(0.5f);
        stage.Heroes.PlayShowcaseAttack();
        stage.Run(2.5f);
        // The diagnostic is a text of numbers parted by slashes, one for each hero's place across
        // the picture. The invariant culture keeps the decimal point readable on machines that use
        // a comma.
        var places = stage.Heroes.LineupScreenOrderDiagnostic.Split('/').Select(static place => float.Parse(place, CultureInfo.InvariantCulture));
        Assert.All(places.Zip([0.25f, 0.5f, 0.75f]), static hero => Assert.Equal(hero.Second, hero.First, tolerance: 0.03f));
    }

    [Fact]
    public void ZoomBringsThePartyNearer()
    {
        using var stage = new Stage();
        var heroes = stage.Heroes;
        heroes.SetShowcaseLineup(true);
        // The left operand runs first: the view zooms out, then in, and the two distances differ
        // by 1.2. The framing check below therefore sees the nearest view.
        Assert.Equal(1.2f, DistanceAfter(-1f) - DistanceAfter(1f), 0.05f);
        Assert.True(heroes.LineupFramingReady, heroes.LineupFramingDiagnostic);

        float DistanceAfter(float zoom)
        {
            heroes.ZoomShowcase(zoom);
            stage.Run(1f);
            return heroes.ShowcaseCameraDistance;
        }
    }

    [Fact]
    public void ZiduSetsHisShieldDownAndTakesItUpToStrike()
    {
        using var stage = new Stage();
        stage.Heroes.SetShowcaseRole(HeroRoleId.Zidu);
        // The model object keeps the name of Ridu whichever role it shows, so this finds Zidu.
        var zidu = stage.Heroes.Owner.Find("Ridu Showcase Model")!.Get<CharacterVisual>()!;
        var shield = zidu.Owner.Find("Aegis Tower Shield")!;
        stage.Heroes.PlayShowcaseAttack();
        stage.Run(RoleAttackTiming.Windup(HeroRoleId.Zidu));
        // By the end of the windup the weapon has to be back at the hand, at most 0.5 away.
        Assert.InRange(Vector3.Distance(zidu.GetWeaponVfxPosition(false), zidu.GetHandVfxPosition(false)), 0f, 0.5f);
        stage.Run(2.5f);
        // At rest the shield hangs on the model itself and not on the hand, so its place and scale
        // are measured in the model's space.
        Assert.Equal((zidu.ModelProfile!.Owner, new Vector3(0.28f, 0.45f, 0.06f)), (shield.Parent!, shield.LocalScale));
        Assert.InRange(Vector3.Distance(new(0.62f, 0.82f, 0.08f), shield.LocalPosition), 0f, 0.001f);
    }

    /// <summary>The pictures of a hero choice: three small ones and the showcase.</summary>
    private sealed class Stage : IDisposable
    {
        private readonly TestApp game = new();

        public Stage()
        {
            var screen = game.Scene.Create<UiScreen>("Screen");
            Heroes = screen.Add<HeroPreviewStage>();
            // The order counts: the stage is initialized first, then given its pictures, then
            // shown. The short run lets the first frames pass before a test reads anything.
            Heroes.Initialize();
            foreach (var role in HeroRoleCatalog.All)
                Heroes.Bind(role, Image(new(200f * (int)role.Id, 0f), new(204f, 116f)));
            Showcase = Image(new(0f, 150f), new(494f, 492f));
            Heroes.BindShowcase(Showcase);
            Heroes.SetVisible(true);
            Run(0.1f);

            UiImage Image(Vector2 place, Vector2 size)
            {
                var image = game.Scene.Create<UiRect>("Picture", screen.Owner).Add<UiImage>();
                image.Rect.Place(Vector2.Zero, place, size);
                return image;
            }
        }

        public HeroPreviewStage Heroes { get; }
        public UiImage Showcase { get; }
        public InputSystem Input => game.App.Input;

        /// <summary>
        /// Counts cameras in the whole scene that are on, so one left running by mistake anywhere
        /// is noticed as well.
        /// </summary>
        public int RunningCameras
        {
            get
            {
                var cameras = new List<Camera>();
                game.Scene.FindAll(cameras);
                return cameras.Count(camera => camera.IsOn);
            }
        }

        public void Run(float seconds) => game.Run(seconds);

        public void Drag(Vector2 from, Vector2 way)
        {
            // Every step gets its own frames, so that moving, pressing and releasing are seen one
            // after the other. Only the part from the start point on, given by way, turns the
            // view.
            Input.MoveMouse(from - new Vector2(20f, 0f)); // the first pixels only tell that it is a drag
            Run(0.05f);
            Input.Press(Input.Mouse.LeftButton);
            Run(0.05f);
            Input.MoveMouse(from);
            Run(0.05f);
            Input.MoveMouse(from + way);
            Run(0.05f);
            Input.Release(Input.Mouse.LeftButton);
            Run(0.05f);
        }

        public void Dispose() => game.Dispose();
    }
}
