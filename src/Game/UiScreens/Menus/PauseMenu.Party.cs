namespace Pellwicks.Tovrin.UiScreens;

// What the menu is in a session, where the game never stops.
public sealed partial class PauseMenu
{
    private const float LeaveConfirmSeconds = 3f;

    private bool networkPauseVisible;
    private double networkLeaveConfirmUntil; // on the unscaled clock

    public string NetworkLeaveIdleLabel => NetworkSession switch
    {
        { HostTransferRetryAvailable: true } => "방장 이양 재시도",
        { WillTransferHostOnLeave: true } => "방장 이양 후 나가기",
        _ => "원정 나가기",
    };

    public string NetworkLeaveConfirmLabel => NetworkSession switch
    {
        { HostTransferRetryAvailable: true } => "재시도 확인",
        { WillTransferHostOnLeave: true } => "방장 이양 확인",
        _ => "나가기 확인",
    };

    /// <summary>In a session the menu waits behind the settings.</summary>
    public void OpenPartyMenu() => (networkLeaveConfirmUntil, networkPauseVisible) = (0, true);

    private void UpdateNetworkPauseMenu()
    {
        var isOnline = Game.IsInSession;
        if (!isOnline)
            (networkPauseVisible, networkLeaveConfirmUntil) = (false, 0);
        pauseTitleText.Text = !isOnline ? Game.IsPaused ? "일시 정지" : "게임 메뉴"
            : NetworkSession!.HostTransferRetryAvailable ? "원정 메뉴 · 방장 이양 재시도"
            : "원정 메뉴";
        pauseControlsHintText.Text = PauseNavigationPrompt(isOnline, App.IsMobile);

        var isPreparing = NetworkSession is { IsHostTransferPreparing: true };
        pauseLeaveButton.Owner.ActiveSelf = isOnline;
        pauseLeaveButton.IsInteractable = !isPreparing && NetworkSession is { IsRecoveryInputLocked: false };
        pauseLeaveText.Text = isPreparing ? "방장 이양 준비 중…"
            : Clock.UnscaledTime < networkLeaveConfirmUntil ? NetworkLeaveConfirmLabel
            : NetworkLeaveIdleLabel;
    }

    /// <summary>Leaves the session, if it is pressed twice.</summary>
    private void RequestNetworkLeaveFromPause()
    {
        if (!Game.IsInSession || NetworkSession is { IsRecoveryInputLocked: true } or { IsHostTransferPreparing: true })
            return;
        if (Clock.UnscaledTime >= networkLeaveConfirmUntil)
        {
            networkLeaveConfirmUntil = Clock.UnscaledTime + LeaveConfirmSeconds;
            pauseLeaveText.Text = NetworkLeaveConfirmLabel;
            return;
        }

        TovrinInputRouter.CancelRebind();
        networkLeaveConfirmUntil = 0;
        networkPauseVisible = false;
        NetworkSession!.LeaveSession();
    }
}
