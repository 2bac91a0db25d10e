using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.CombatFx;

/// <summary>What the camera and the player's hands tell of a blow.</summary>
public sealed class CombatFeelTests
{
    [Fact]
    public void HeavyBlowHoldsTheBodiesAndNotTheFight()
    {
        using var fight = new HeroFight(HeroRoleId.Zidu, frameSeconds: 0.005f);
        var enemy = fight.Add(new(0f, 0f, 9f), fights: true);
        fight.App.Run(seconds: 1f);
        fight.Hero.Visual.PlayAttack(1, 0f);
        fight.App.Run(seconds: 0.02f);
        var (hand, away) = (fight.Hero.Visual.GetHandVfxPosition(false), enemy.Position);

        CombatImpactFeedback.HeroBasicAttack(HeroRoleId.Zidu, 1);
        fight.App.Run(seconds: 0.04f);
        Assert.Equal(hand, fight.Hero.Visual.GetHandVfxPosition(false));
        Assert.NotEqual(away, enemy.Position);
        fight.App.Run(seconds: 0.03f); // 45 ms are over
        Assert.NotEqual(hand, fight.Hero.Visual.GetHandVfxPosition(false));
    }

    [Fact]
    public void OfSeveralBlowsTheStrongestShakes()
    {
        using var fight = new HeroFight();
        var camera = fight.App.Scene.First<CombatCameraFeedback>()!;
        fight.App.Run(seconds: 1f);
        var rest = camera.Position;
        CombatCameraFeedback.Impulse(0.2f, 0.4f, 3f, 0f);
        CombatCameraFeedback.Impulse(0.1f, 0.2f, 1f, 0f);
        Assert.Equal(3f, camera.ZoomKick);
        fight.App.Run(seconds: 0.1f);
        Assert.Equal(3f - 11f * 0.1f, camera.ZoomKick, tolerance: 0.01f);
        Assert.InRange(camera.Get<Camera>()!.FieldOfView, 47f, 49f); // instead of 50
        var widest = 0f;
        for (var i = 0; i < 6; i++)
        {
            fight.App.Frame();
            widest = MathF.Max(widest, Vector3.Distance(rest, camera.Position));
        }

        Assert.InRange(widest, 0.11f, 0.25f);
        fight.App.Run(seconds: 0.5f);
        Assert.Equal((Vector3.Zero, 0f), (camera.GetPositionOffset(camera.Owner), camera.ZoomKick));

        CombatCameraFeedback.PlaySurvivalResult(0.05f, 0.5f, 4f, presentationAge: 0.3f); // its zoom has mostly ebbed away
        Assert.Equal(4f - 11f * 0.3f, camera.ZoomKick, tolerance: 0.001f);
        Assert.False(CombatCameraFeedback.PlaySurvivalResult(0.05f, 0.2f, 4f, presentationAge: 0.2f));
    }

    [Theory]
    [InlineData(MotionFeedbackLevel.Full, false, 2f, 50)]
    [InlineData(MotionFeedbackLevel.Reduced, false, 0.7f, 17.5)]
    [InlineData(MotionFeedbackLevel.Reduced, true, 0.476f, 17.5)]
    [InlineData(MotionFeedbackLevel.Off, false, 0f, 0)]
    public void ThePlayerChoosesHowMuchMoves(MotionFeedbackLevel level, bool isMobile, float zoom, double freezeMs)
    {
        using var fight = new HeroFight(frameSeconds: 0.0025f);
        var camera = fight.App.Scene.First<CombatCameraFeedback>()!;
        fight.App.App.IsMobile = isMobile;
        AccessibilitySettings.SetMotionFeedback(level);
        fight.Hero.Visual.PlayAttack(1, 0f);
        fight.App.Run(seconds: 0.02f);

        var hand = fight.Hero.Visual.GetHandVfxPosition(true);
        CombatCameraFeedback.Impulse(0.2f, 0.3f, 2f, 0.05f);
        Assert.Equal(zoom, camera.ZoomKick, tolerance: 0.001f);
        Assert.Equal(level == MotionFeedbackLevel.Off, camera.GetPositionOffset(camera.Owner) == Vector3.Zero);
        Assert.Equal(level == MotionFeedbackLevel.Off, camera.Get<FollowCamera>()!.CompositionOffset == Vector3.Zero);
        var frozen = 0;
        for (; frozen < 40; frozen++)
        {
            fight.App.Frame();
            if (hand != fight.Hero.Visual.GetHandVfxPosition(true))
                break;
        }

        Assert.InRange(frozen * 2.5, freezeMs - 5, freezeMs + 5);
    }

    [Fact]
    public void SwitchingMotionOffEndsWhatMoves()
    {
        using var fight = new HeroFight();
        var camera = fight.App.Scene.First<CombatCameraFeedback>()!;
        CombatCameraFeedback.Impulse(0.2f, 1f, 2f, 1f);
        CombatCameraFeedback.PlayBossDefeatFocus(default);
        AccessibilitySettings.SetMotionFeedback(MotionFeedbackLevel.Off);
        Assert.Equal((Vector3.Zero, 0f, false),
            (camera.GetPositionOffset(camera.Owner), camera.ZoomKick, CombatCameraFeedback.BossDefeatFocusActive));
        fight.Hero.Visual.PlayAttack(1, 0f);
        var hand = fight.Hero.Visual.GetHandVfxPosition(true);
        fight.App.Run(seconds: 0.05f);
        Assert.NotEqual(hand, fight.Hero.Visual.GetHandVfxPosition(true));

        CombatCameraFeedback.PlayHostRecoveryTransition(HostRecoveryTransitionStage.Reconnecting);
        fight.App.Run(seconds: 0.24f);
        Assert.Equal(0.38f, CombatCameraFeedback.RecoveryFadeAlpha, tolerance: 0.01f); // tells news, and moves nothing
    }

    [Fact]
    public void BossesDrawTheLook()
    {
        using var fight = new HeroFight();
        var camera = fight.App.Scene.First<CombatCameraFeedback>()!;
        CombatCameraFeedback.PlayBossArrivalFocus(new(1f, 2f, 3f), duration: 1f);
        fight.App.Run(seconds: 0.5f);
        Assert.True(camera.TryGetBossArrivalFocus(out var at, out var weight));
        Assert.Equal(new(1f, 2f, 3f), at);
        Assert.Equal(0.52f, weight, tolerance: 0.005f);
        Assert.Equal(4.4f, camera.ZoomKick, tolerance: 0.05f);
        CombatCameraFeedback.PlaySpecialistArrivalFocus(default, duration: 0.1f); // takes its place, for half a second at least
        Assert.True(CombatCameraFeedback.SpecialistArrivalFocusActive);
        fight.App.Run(seconds: 0.52f);
        Assert.False(CombatCameraFeedback.BossArrivalFocusActive);

        CombatCameraFeedback.PlayHostRecoveryTransition(HostRecoveryTransitionStage.Failed);
        fight.App.Run(seconds: 0.36f);
        Assert.Equal(0.82f, CombatCameraFeedback.RecoveryFadeAlpha, tolerance: 0.01f);
        CombatCameraFeedback.ResetEffects();
        Assert.Equal(0f, CombatCameraFeedback.RecoveryFadeAlpha);
    }

    [Fact]
    public void FirstOfSeveralPulsesIsFeltAndHapticsCanBeSwitchedOff()
    {
        using var game = new TestApp();
        game.Add<PcGamepadSupport>();
        var pad = game.App.Input.ConnectGamepad("Xbox Controller", GamepadFamily.Xbox);
        game.App.Input.Lean(pad.LeftStick, new(1f, 0f));
        game.Frame();

        CombatFeedback.Pulse(CombatHaptic.None);
        CombatFeedback.Pulse(CombatHaptic.Light);
        CombatFeedback.Pulse(CombatHaptic.Critical);
        Assert.Equal((0.1f, 0.24f), (pad.LowMotor, pad.HighMotor));
        game.Run(seconds: 0.05f);
        CombatFeedback.PlayLocalBossTargetLock(); // felt although nothing can be heard
        Assert.Equal((0.86f, 0.7f), (pad.LowMotor, pad.HighMotor));
        game.Run(seconds: 0.5f);
        Assert.Equal((0f, 0f), (pad.LowMotor, pad.HighMotor));

        Assert.False(CombatFeedback.PlaySurvivalResultHaptic(CombatHaptic.Heavy, presentationAge: 0.18f));
        CombatFeedback.SetHaptics(false);
        CombatFeedback.Pulse(CombatHaptic.Heavy);
        Assert.Equal((0f, 0f), (pad.LowMotor, pad.HighMotor));
    }

    [Fact]
    public void WarningsAreToldOnceSomebodyListens()
    {
        using var game = new TestApp();
        CombatFeedback.PlayEnemyWarning(NetworkEnemyAction.Melee, default, specialistPhaseTwo: false, source: null);
        var told = new List<EnemyWarningAudioEvent>();
        CombatFeedback.EnemyWarningRaised += told.Add;
        CombatFeedback.PlayEnemyWarning(NetworkEnemyAction.None, default, specialistPhaseTwo: false, source: null);
        CombatFeedback.PlayEnemyWarning(NetworkEnemyAction.VaultSlam, Vectors.Right, specialistPhaseTwo: true, source: null);
        var label = CombatHudText.AttackWarning(NetworkEnemyAction.VaultSlam, true).ToString();
        Assert.Equal([new(NetworkEnemyAction.VaultSlam, Vectors.Right, label, 4, 1, null)], told);
    }

    [Fact]
    public void AnswersOfABossAreAnnouncedOnceAndCountedAnewForTheNext()
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        Assert.Equal([false, true, false, true], new[] { 0, 1, 1, 2 }.Select(Announce));
        CombatFeedback.PlayBossArrival();
        Assert.True(Announce(1));

        bool Announce(int sequence)
        {
            game.Run(seconds: 1f);
            return CombatFeedback.PlayBossRuneAdaptOffscreen(NetworkEnemyAction.BossPulse, default, sequence);
        }
    }

    [Theory]
    [InlineData(true, true, true, CombatHaptic.Heavy)]
    [InlineData(true, true, false, CombatHaptic.Medium)]
    [InlineData(true, false, false, CombatHaptic.Damage)]
    [InlineData(false, false, false, CombatHaptic.Light)]
    public void ResultOfARuneIsPublishedWhileItIsNews(bool hit, bool dodged, bool intercepted, CombatHaptic haptic)
    {
        using var game = new TestApp();
        Assert.False(CombatFeedback.PlayLocalBossRuneResult(HeroRoleId.Nox, null, hit, dodged, intercepted, default, presentationAge: 0.5f));
        Assert.Equal(0, CombatFeedback.LocalBossRuneResultSequence);
        Assert.True(CombatFeedback.PlayLocalBossRuneResult(HeroRoleId.Nox, null, hit, dodged, intercepted, default, presentationAge: 0.49f));
        Assert.Equal((1, haptic, HeroRoleId.Nox),
            (CombatFeedback.LocalBossRuneResultSequence, CombatFeedback.LastLocalBossRuneResultHaptic, CombatFeedback.LastLocalBossRuneRole));
        Assert.Equal(CombatHudText.RuneResultTitle(hit, dodged, intercepted), CombatFeedback.LastLocalBossRuneResultTitle);
    }
}
