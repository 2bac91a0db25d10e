/*
 * Walks the showcase through each hero, the lineup, and then each hero's launch and introduction,
 * saving a picture at each stop. ShowcaseSelfTest starts it and turns HasPassed into the exit
 * code, 12 on failure. The parts run strictly one after another and share the showcase, the stage
 * and the running game, so each depends on the state that the one before has left. To pass, the
 * lineup must be saved and each role must have its bit in all five masks. The single hero pictures
 * are only logged.
 */
namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Writes pictures of each hero, of the lineup, and of each hero's launch and introduction.</summary>
internal sealed class ShowcaseCapture(TovrinRuntimeUi ui) : ShowcaseSelfTest(ui, FailureCode)
{
    private const int FailureCode = 12;

    private bool isLineupSaved;
    /// <summary>
    /// A role sets the bit 1 &lt;&lt; its id, so three complete roles give 0b111, the 7 that the
    /// log prints after each slash.
    /// </summary>
    private int launchRoleMask, introRoleMask;

    public override IEnumerable<Wait> Steps()
    {
        yield return Wait.NextFrame;
        Showcase.Open();
        yield return Wait.RealSeconds(0.75f);

        var roles = HeroRoleCatalog.All;
        // Nothing runs here yet. The loop below pulls the steps one by one, so a role's
        // introduction follows its own launch, before the next role's launch.
        var launches = roles.SelectMany(role => CaptureLaunch(role).Concat(CaptureIntro(role)));
        foreach (var wait in roles.SelectMany(CaptureHero).Concat(CaptureLineup()).Concat(launches))
            yield return wait;

        // These masks belong to the type, not to one hero, so a single read after the last
        // introduction covers all the roles.
        var (pose, signature, idle) = (CharacterVisual.HeroIntroPoseRoleMask, CharacterVisual.HeroIntroSignatureVfxRoleMask,
            CharacterVisual.HeroIntroCompanionIdleRoleMask);
        Log($"allRoles launch={launchRoleMask}/7 intro={introRoleMask}/7 pose={pose}/7 signature={signature}/7 companionIdle={idle}/7");
        // The AND keeps a bit only if all five masks have it: with launch 0b111 and intro 0b101
        // the result is 0b101, and the run fails.
        HasPassed = isLineupSaved && (launchRoleMask & introRoleMask & pose & signature & idle) == AllThree;
    }

    private static string PathOf(string picture)
        => Path.Combine(DevelopmentStorageScope.PersistentPath, "CharacterShowcaseCaptures", picture + ".png");

    private IEnumerable<Wait> CaptureHero(HeroRoleDefinition role)
    {
        Showcase.SelectShowcaseRole(role.Id);
        // Comes before the turn and the zoom, so that those of the previous hero do not add to
        // this one's.
        Stage.ResetShowcaseView();
        Stage.RotateShowcase(role.Id switch { HeroRoleId.Ridu => -12f, HeroRoleId.Zidu => 10f, _ => -8f });
        Stage.ZoomShowcase(0.08f);
        Stage.PlayShowcaseIdle();
        yield return Wait.RealSeconds(0.75f);

        var path = PathOf(role.DisplayName);
        var isSaved = SaveShowcase(path);
        yield return Wait.RealSeconds(0.1f);
        Log($"role={role.DisplayName} zoom={Stage.ShowcaseZoom01:0.00} distance={Stage.ShowcaseCameraDistance:0.00}m "
            + $"framing={Stage.ShowcaseFramingReady} ziduArms={Stage.ShowcaseZiduUpperArmCoverReady}/{Stage.ShowcaseZiduUpperArmCoverCount}"
            + $"/{Stage.ShowcaseZiduUpperArmCoverLodRegistrations} saved={isSaved} path={path}");
    }

    private IEnumerable<Wait> CaptureLineup()
    {
        Showcase.SelectShowcaseCosmetic(PellwickCosmeticId.Origin);
        Showcase.SetShowcaseLineup(true);
        Stage.ResetShowcaseView();
        yield return Wait.RealSeconds(0.55f);
        Stage.SetLineupSelection(Showcase.ShowcaseRole);
        yield return Wait.RealSeconds(0.18f);

        var path = PathOf("PartyLineup");
        isLineupSaved = SaveShowcase(path);
        yield return Wait.RealSeconds(0.1f);
        Log($"lineup={Stage.LineupRoleMask}/{Stage.LineupModelCount} framing={Stage.LineupFramingReady}/{Stage.LineupFramingDiagnostic} "
            + $"saved={isLineupSaved} path={path}");
        // The launches that follow start from the single hero, not from the lineup.
        Showcase.SetShowcaseLineup(false);
    }

    private IEnumerable<Wait> CaptureLaunch(HeroRoleDefinition role)
    {
        // The introduction of the previous role has committed an expedition, so the game may no
        // longer be choosing a hero. Restarting the run leads back to that choice, and the
        // showcase must then be opened again.
        if (!Game.ChoosingHero)
        {
            Game.RestartRun();
            yield return Wait.NextFrame;
            Showcase.Open();
            yield return Wait.RealSeconds(0.2f);
        }

        Showcase.SelectShowcaseRole(role.Id);
        // Without a commit the launch is only shown, and CaptureIntro can set off with the same
        // hero afterwards.
        Launch.BeginShowcaseExpeditionConfirmation(commitExpedition: false);
        yield return Wait.RealSeconds(0.38f);

        var path = PathOf("Launch" + role.DisplayName);
        // The tuple is evaluated from left to right: the aspects are probed first, and the picture
        // is taken whatever the probe says. The role's bit needs both.
        var (fitsWideScreens, isSaved) = (Stage.ProbeShowcaseLaunchAspects(), SaveShowcase(path));
        if (fitsWideScreens && isSaved)
            launchRoleMask |= Bit(role.Id);
        Log($"launch={Stage.ShowcaseLaunchRole}/{Stage.ShowcaseLaunchEffectActive}/{Stage.ShowcaseLaunchPeakParts} "
            + $"prewarm={Showcase.ShowcaseLaunchResourcesPrepared} "
            + $"framing={Stage.ShowcaseLaunchFramingReady}/{fitsWideScreens}/{Stage.ShowcaseLaunchFramingDiagnostic} saved={isSaved} path={path}");
        // CaptureIntro begins another confirmation right after this, so this one must be over. The
        // wait of 0.3 seconds is a little longer than the SkipSeconds (0.28) that a skipped launch
        // may take.
        Launch.RequestShowcaseConfirmationSkip();
        yield return Wait.RealSeconds(0.3f);
    }

    private IEnumerable<Wait> CaptureIntro(HeroRoleDefinition role)
    {
        Launch.BeginShowcaseExpeditionConfirmation(commitExpedition: true);
        Launch.RequestShowcaseConfirmationSkip();
        // Just beyond SkipSeconds, so that the snapshot and the picture catch the introduction
        // near its start.
        yield return Wait.RealSeconds(0.29f);

        // The snapshot is taken before the picture and the next frame, while the hero's own values
        // are read after them.
        var (path, isSaved, seen) = (PathOf("IntroBridge" + role.DisplayName), false, new IntroSnapshot(Ui, role.Id));
        // The callback runs only after the file has been written. With no window, or when the disk
        // refuses, isSaved stays false and the role does not get its bit.
        SaveScreen(path, saved: () => isSaved = true);
        yield return Wait.NextFrame;

        var (hero, camera, room) = (Game.Player, seen.Camera, seen.Room);
        // A missing camera does not match the pattern, so it costs the role its bit instead of
        // throwing. The log below then leaves those fields empty.
        if (isSaved && hero.HeroIntroSignatureVfxReady
            && seen is { HasPose: true, HasStage: true, HasContactShadows: true, HidesEnemies: true, HasIdentity: true }
            && camera is { HeroIntroBridgeReady: true, HeroIntroPartyStagingReady: true, HeroIntroPartyIdlePresentations: 2 })
            introRoleMask |= Bit(role.Id);
        Log($"introRole={role.Id} pose={seen.HasPose}/{hero.HeroIntroPosePresentations}/{CharacterVisual.HeroIntroPoseRoleMask} "
            + $"signature={hero.HeroIntroSignatureVfxReady}/{hero.HeroIntroSignatureVfxPresentations}/{hero.LastHeroIntroSignatureVfxParts}"
            + $"/{CharacterVisual.HeroIntroSignatureVfxRoleMask} bridge={camera?.HeroIntroBridgeReady}/{camera?.HeroIntroBridgeDiagnostic} "
            + $"party={camera?.HeroIntroPartyStagingReady}/{camera?.HeroIntroPartyStagingDiagnostic} "
            + $"stage={seen.HasStage}/{room?.HeroIntroStageVisualParts}/lighting:{room?.HeroIntroLightingReady}/contacts:{seen.HasContactShadows} "
            + $"enemiesHidden={seen.HidesEnemies}/{EnemyVisual.HeroIntroHiddenVisualCount} "
            + $"identity={seen.HasIdentity}/{Ui.HeroIntro.HeroIntroIdentityAspectMask}/{Ui.HeroIntro.HeroIntroIdentityLayoutDiagnostic} "
            + $"saved={isSaved} path={path}");
    }

    /// <summary>
    /// A disk error becomes false with a warning, so the remaining pictures are still taken.
    /// </summary>
    private bool SaveShowcase(string path) => TryWrite(() => Stage.CaptureShowcase(path));

    private void Log(string line) => App.Log.Info("[CharacterShowcaseCapture] " + line);
}
