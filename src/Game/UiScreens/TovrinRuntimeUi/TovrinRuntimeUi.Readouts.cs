/*
 * Decides in one place which parts of the fight's display are shown, from the state of the game,
 * the player, the menus and the session. UpdateReadouts is the full pass: it refreshes the panels,
 * switches them on or off, and fills the touch buttons. UpdateLateReadouts comes after the step
 * and repeats only what has changed since, by comparing the player with values remembered from the
 * last refresh. Those comparisons have to be made before the refresh that renews the values. The
 * small properties are the shared conditions, so a change to one reaches several panels.
 */
namespace Pellwicks.Tovrin.UiScreens;

// What the fight shows, decided once for every panel of the run.
public sealed partial class TovrinRuntimeUi
{
    private const float GuideSeconds = 6f;
    private const float EarlyDashSeconds = 0.18f; // a dash pressed so soon before it is ready is kept
    private const float CompactGuideBelow = 0.75f; // pixels for each unit

    private double combatGuideVisibleUntil; // on the unscaled clock
    /// <summary>
    /// The value of the last full pass, kept to notice the moment when the display comes back.
    /// </summary>
    private bool wasCombatChrome;

    /// <summary>
    /// The lambda is static and cannot capture this screen, so what the text needs from the player
    /// has to come in through the tuple. The three below work the same way.
    /// </summary>
    private readonly Readout<(bool IsBlocked, bool IsQueued, HeroRoleId Role, int Combo)> touchAttackCopy = new(static hero =>
        CombatHudText.MobileAttack(hero.IsBlocked, hero.IsQueued, hero.Role, hero.Combo));

    private readonly Readout<(bool IsBlocked, bool IsQueued, bool CanCancel, float Cooldown)> touchDashCopy = new(static hero =>
        CombatHudText.MobileDash(hero.IsBlocked, hero.IsQueued, hero.CanCancel, hero.Cooldown));

    private readonly Readout<(string Skill, bool IsBlocked, float Cooldown)> touchSkillCopy = new(static hero =>
        CombatHudText.MobileSkill(hero.Skill, hero.IsBlocked, hero.Cooldown));

    private readonly Readout<(string Ally, bool IsApproaching, bool IsReviving, float Progress)> touchReviveCopy = new(static hero =>
        RescueHudText.Mobile(hero.Ally, hero.IsApproaching, hero.IsReviving, hero.Progress));

    /// <summary>The party plays, and no film or choice lies over it.</summary>
    private bool IsCombatChromeShown => IsFightShown && !Game.IsBossPresentationPlaying;

    private bool IsFightShown
        => !Game.ChoosingHero && !Game.IsHeroIntroPlaying && !Game.IsRoomTransitioning && !Game.IsRunOver && !Game.IsRunComplete;

    private bool IsMenuOpen => PauseMenuOpen || SettingsVisible;

    /// <summary>
    /// Without a session this is false.
    /// </summary>
    private bool IsRecoveryLocked => NetworkSession is { IsRecoveryInputLocked: true };

    /// <summary>Somebody has to choose before the fight goes on.</summary>
    private bool IsDecisionOpen => Game.ChoosingRoute || Game.Player.ShowUpgradeChoices || Game.IsSharedDecisionPending;

    private void UpdateReadouts(PlayerHero player)
    {
        RefreshRunReadout(player);
        RefreshPlayerAbilityReadout(player);
        RefreshPlayerVitalReadout(player);
        UpdateCombatEvent(player);
        RefreshChainTimer(player);

        pauseText.Text = IsMenuOpen ? "계속하기" : "메뉴";
        var chrome = IsCombatChromeShown;
        StatusPanel.Owner.ActiveSelf = chrome;
        ShowCornerButtons();
        UpdatePartyBoonHud(chrome);
        // Only the change from hidden to shown starts the guide's time, so it appears again after
        // a film or a change of room. Shown at 20.0, it stays until 26.0.
        if (chrome && !wasCombatChrome)
            combatGuideVisibleUntil = Clock.UnscaledTime + GuideSeconds;
        wasCombatChrome = chrome;

        UpdateReviveDirectionIndicator(player, chrome && !IsMenuOpen && !IsRecoveryLocked && !IsDecisionOpen);
        // Without an active expedition state the vote is a default one.
        var vote = NetworkExpeditionState.Active?.SpecialistRelicVote ?? default;
        // On touch screens the vote takes the place of the touch controls. Both give way to a menu
        // and to the recovery lock, and the controls also to an open decision.
        var isVoting = vote.Active && chrome && IsTouchLayout && !IsMenuOpen && !IsRecoveryLocked;
        mobileRoot.Owner.ActiveSelf = chrome && IsTouchLayout && !isVoting && !IsMenuOpen && !IsRecoveryLocked && !IsDecisionOpen;
        UpdateSpecialistRelicVote(vote, isVoting);
        RefreshGuide(chrome);
        // Asked after the line that switches the controls, so hidden buttons are not filled.
        if (mobileRoot.Owner.ActiveSelf)
            RefreshTouchButtons(player);
    }

    private void RefreshGuide(bool chrome)
    {
        // Waiting for a shared decision keeps the text up, even when its six seconds are over.
        guideText.Owner.ActiveSelf = chrome && (Game.IsSharedDecisionPending || Clock.UnscaledTime < combatGuideVisibleUntil);
        var scale = WorldUi.EncounterCanvasScale;
        var isCompact = scale < CompactGuideBelow;
        // The first match wins: waiting, then touch, then the short form, then the full one. At a
        // scale of 0.7 a desktop gets the short guide, but a touch screen keeps its own.
        var guide = Game.IsSharedDecisionPending ? "방장의 선택을 기다리는 중 · 원정 동기화됨"
            : IsTouchLayout ? CombatHudText.MobileGuide
            : isCompact ? PcGamepadSupport.CompactCombatGuide
            : PcGamepadSupport.CombatGuide;
        ApplyCombatGuideLayout(guide, isCompact && !IsTouchLayout, scale);
    }

    private void RefreshTouchButtons(PlayerHero player)
    {
        var isBlocked = player.IsDowned || IsRecoveryLocked;
        attackButton.IsInteractable = !isBlocked;
        // The dash opens a little early: with 0.15 seconds left it can be pressed, with 0.2 it
        // cannot. The skill below has to be fully ready.
        dashButton.IsInteractable = !isBlocked && player.DashCooldownRemaining <= EarlyDashSeconds;
        skillButton.IsInteractable = !isBlocked && player.SkillCooldownRemaining <= 0f;
        reviveButton.Owner.ActiveSelf = !isBlocked && (player.HasReviveTarget || player.IsReviving);

        attackText.Text = touchAttackCopy.Of((isBlocked, player.IsAttackQueued, player.Role.Id, player.RiduComboStacks));
        dashText.Text = touchDashCopy.Of((isBlocked, player.IsDashQueued, player.CanDashCancelAttack, Readout.Tenths(player.DashCooldownRemaining)));
        skillText.Text = touchSkillCopy.Of((player.Role.KoreanSkillName, isBlocked, Readout.Tenths(player.SkillCooldownRemaining)));
        // Emptied while the button is hidden, so no earlier ally's name is left in it.
        reviveText.Text = reviveButton.Owner.ActiveSelf
            ? touchReviveCopy.Of((player.ReviveSelectionLabel, player.IsApproachingRevive, player.IsReviving, Readout.Percent(player.ReviveSelectionProgress)))
            : "";
    }

    /// <summary>Shows what has changed since this frame's step. What has not changed is not written anew.</summary>
    private void UpdateLateReadouts(PlayerHero player)
    {
        // Vitals follow even while the game is paused. Events and abilities wait until it runs
        // with no menu or film over it.
        if (IsFightShown && !Game.ChoosingRoute && StatusPanel.Owner.IsActive)
        {
            RefreshLateVitals(player);
            if (!Game.IsPaused && !IsMenuOpen && !Game.IsBossPresentationPlaying)
            {
                RefreshLateCombatEvents(player);
                if (!player.IsDowned)
                    RefreshLateAbilities(player);
            }
        }

        // The frame number keeps the banner from being updated twice in one frame.
        if (BossRuneResultBannerVisible && bossRuneResultPopupFrame != Clock.Frame)
            UpdateBossRuneResultPopup();
        // This can only hide. Something may have opened, or the player may have gone down, since
        // UpdateReadouts ran, and showing again is left to the next full pass.
        if (!IsCombatChromeShown || IsMenuOpen || IsDecisionOpen || IsRecoveryLocked || QuitConfirmationVisible || quitRequested
            || DesktopGraphicsSettings.DisplayConfirmationPending || player.IsDowned)
        {
            HideReviveDirectionIndicator();
            reviveButton.Owner.ActiveSelf = false;
        }
    }

    private void RefreshLateVitals(PlayerHero player)
    {
        // True while the player is down and once more after rising, so the downed readout is
        // replaced. The layout is redone only when the state has flipped.
        if (player.IsDowned || rescueVitalReadoutWasDowned)
        {
            var hasChanged = player.IsDowned != rescueVitalReadoutWasDowned; // asked before the readout remembers the new state
            RefreshPlayerVitalReadout(player);
            RefreshPlayerAbilityReadout(player);
            if (hasChanged)
                LayoutCombatStatus();
        }
        else if (LivingVitalReadoutChanged(player))
        {
            RefreshPlayerVitalReadout(player);
        }
    }

    private void RefreshLateAbilities(PlayerHero player)
    {
        // The sequence number tells a new dodge from one that has been shown already.
        var hasDodged = player.LastSurvivalOutcome == NetworkSurvivalOutcome.Dodged && player.LastSurvivalSequence > lastSurvivalSequence;
        // These are compared before anything below renews the remembered values, or no change
        // would be found.
        var bonusChanged = player.IsPerfectDodgeBonusReady != abilityReadoutHadDodgeBonus;
        var dashChanged = player.IsDashing != abilityReadoutWasDashing;
        var cooldownChanged = AbilityCooldownCopyChanged(player);
        // A running dash goes on past this point even when nothing else has changed, so its
        // readout is renewed throughout.
        if (!hasDodged && !bonusChanged && !cooldownChanged && !dashChanged && !player.IsDashing)
            return;

        if (hasDodged)
            UpdateCombatEvent(player);
        RefreshPlayerAbilityReadout(player);
        abilityReadoutWasDashing = player.IsDashing;
        if (bonusChanged)
        {
            RefreshExpiredSurvivalCopy(player);
            UpdatePerfectDodgeRewardPopup(player);
        }

        // During a steady dash with no other change, the text is renewed but the layout is left
        // alone.
        if (bonusChanged || dashChanged || cooldownChanged || hasDodged)
            LayoutCombatStatus();
    }
}
