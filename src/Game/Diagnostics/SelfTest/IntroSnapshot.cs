namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>What both self-tests look for in the first moments of a hero's introduction, as it stood when this was made.</summary>
internal sealed class IntroSnapshot(TovrinRuntimeUi ui, HeroRoleId role)
{
    public FollowCamera? Camera { get; } = ui.Scene.First<FollowCamera>();
    public ExpeditionRoomEnvironment? Room { get; } = ui.Scene.First<ExpeditionRoomEnvironment>();
    public bool HasPose { get; } = ui.Game.Player.Role.Id == role && ui.Game.Player.HeroIntroPoseReady;
    public bool HasContactShadows { get; } = HeroIntroOverlay.ValidateHeroIntroContactShadows(ui.Game);

    public bool HasStage { get; } = ui.Scene.First<ExpeditionRoomEnvironment>() is { HeroIntroStageReady: true } room
        && room.HeroIntroLightingReady && room.HeroIntroStageRole == role;

    public bool HidesEnemies { get; } = EnemyVisual.HeroIntroEnemiesHidden && ui.Game.Enemies.Count > 0
        && EnemyVisual.HeroIntroHiddenVisualCount == ui.Game.Enemies.Count;

    public bool HasIdentity { get; } = ui.HeroIntro.HeroIntroIdentityContrastReady && ui.HeroIntro.HeroIntroIdentityLayoutReady
        && ui.HeroIntro.ProbeHeroIntroIdentityAspects();
}
