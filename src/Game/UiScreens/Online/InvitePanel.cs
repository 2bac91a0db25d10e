/*
 * Shows a pending invitation with buttons to accept or decline it. Watch shows or hides the panel
 * and fills in its text from the launcher, and LateRefresh then finds its position and its links
 * to the pause menu. The answers go straight to the launcher, and the panel disappears when Watch
 * no longer finds a pending invite.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>A friend's invitation, for as long as it waits for an answer. In a fight a gamepad reaches it through the menu.</summary>
public sealed class InvitePanel : ScreenPanel
{
    private const int LongestName = 18;

    private readonly UiLabel inviteText;
    private readonly UiButton inviteAcceptButton, inviteDeclineButton;

    /// <summary>
    /// A blank sender gets a general name, any other is passed through the name helper with a limit
    /// of 18. The lobby's id is sanitized before it is shown.
    /// </summary>
    private readonly Readout<(string Sender, string Lobby)> inviteCopy = new(static invite =>
        $"Steam 초대 · {(string.IsNullOrWhiteSpace(invite.Sender) ? "Steam 친구" : RescueHudText.Name(invite.Sender, LongestName))}"
        + $"\n방 {DisplayNameText.Sanitize(invite.Lobby)}");

    public InvitePanel(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Incoming Platform Invite", SafeRoot, new(0.035f, 0.07f, 0.13f, 0.97f));
        Root.Size = new(620f, 62f);
        inviteText = CreateText("Invite Message", Root, 17, TextAlignment.MiddleLeft, new(0.78f, 0.9f, 1f));
        inviteText.Rect.Place(MiddleLeft, new(16f, -1f), new(386f, 50f));
        inviteAcceptButton = Answer("Accept Invite", "초대 수락", "수락", new(0.14f, 0.52f, 0.38f, 0.98f), 408f,
            static session => session.AcceptPendingInvite());
        inviteDeclineButton = Answer("Decline Invite", "초대 거절", "거절", new(0.48f, 0.2f, 0.26f, 0.98f), 512f,
            static session => session.DeclinePendingInvite());
        Root.Owner.ActiveSelf = false;
        WorldUi.RegisterEdgeGuidanceHud(Root);

        UiButton Answer(string name, string title, string text, Color color, float x, Action<NetworkSessionLauncher> action)
        {
            var button = SessionStrip.CreateSessionButton(name, Root, text, color, action, title);
            button.Rect.Place(MiddleLeft, new(x, -1f), new(96f, 38f));
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    /// <summary>Where the arrows lead into the panel. None while it is hidden.</summary>
    public UiButton? FirstControl => IsUsable(inviteAcceptButton) ? inviteAcceptButton : IsUsable(inviteDeclineButton) ? inviteDeclineButton : null;

    public override void Watch()
    {
        Root.Owner.ActiveSelf = NetworkSession is { HasPendingInvite: true } && !Game.IsBossPresentationPlaying && !Ui.Settings.IsOpen;
        if (!Root.Owner.ActiveSelf)
            return;
        // Both null-forgiving marks rest on the check above: a visible panel implies a session
        // with a pending invite.
        var invite = NetworkSession!.PendingInvite!;
        inviteText.Text = inviteCopy.Of((invite.SenderName, invite.LobbyId));
        // During a session only declining is possible, and FirstControl then leads to that button.
        inviteAcceptButton.IsInteractable = !Game.IsInSession;
        DeselectInFight();
    }

    public override void LateRefresh()
    {
        if (!Root.Owner.ActiveSelf)
            return;
        var isBesideMenu = IsShown(Ui.Pause.Root);
        // Beside the menu nothing counts as above. Otherwise the session strip comes first, then
        // the status panel, and with neither shown the invitation goes to the top centre.
        var above = isBesideMenu ? null : IsShown(Ui.SessionStrip.Root) ? Ui.SessionStrip.Root : IsShown(Ui.Status.Root) ? Ui.Status.Root : null;
        // Called even with nothing above, because it also gives the panel the strip's scale. The
        // position is then replaced below.
        Ui.SessionStrip.PlaceBelow(Root, above ?? Ui.SessionStrip.Root);
        if (above == null)
            Root.Place(TopCenter, new(0f, -20f), Root.Size);

        var menu = isBesideMenu ? Ui.Pause.DefaultControl : null;
        // Beside the menu, down leads from either button into it, and so does right from the
        // decline button. Elsewhere the default navigation is restored, so no link to a closed
        // menu remains.
        inviteAcceptButton.Navigation = menu == null ? default : UiNavigation.Explicit(null, menu, null, inviteDeclineButton);
        inviteDeclineButton.Navigation = menu == null ? default : UiNavigation.Explicit(null, menu, inviteAcceptButton, menu);
    }
}
