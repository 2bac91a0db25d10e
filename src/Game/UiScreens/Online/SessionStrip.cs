/*
 * Offers hosting, joining, leaving, inviting and browsing in one strip, and serves as the anchor
 * for the other session panels. Button presses go to the launcher and change nothing here
 * directly. Watch then reads the launcher's state back into texts, colours, enabled buttons and
 * navigation. The address field has several uses: an address or a room code to join, or the host's
 * own address. Three fields remember which of these it holds, so Watch writes to it only on a
 * change and leaves typed text alone.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The strip in the upper left corner from which a session is hosted, joined and left. It mirrors the launcher.</summary>
public sealed class SessionStrip : ScreenPanel
{
    /// <summary>
    /// Button labels here are one larger, 16. The other session panels pass this value to their
    /// scaling too.
    /// </summary>
    public const int Print = 15; // the smallest font of the session's panels
    /// <summary>
    /// The rightmost buttons end at 926, as 850 + 76 and 766 + 160, which leaves 10 units to the
    /// edge.
    /// </summary>
    public const float Width = 936f;

    private const string LocalAddress = "127.0.0.1";
    private const int LongestRoomCode = 32;
    private const float Top = 18f;

    private static readonly Vector2 Size = new(Width, 86f);
    private static readonly Color GoodColor = new(0.4f, 0.9f, 0.72f);
    private static readonly Color BadColor = new(1f, 0.48f, 0.42f);

    private readonly UiLabel networkStatusText, networkLobbyPreviewText, networkLeaveText;
    private readonly UiTextField networkAddressInput;
    private readonly UiButton networkHostButton, networkJoinButton, networkLeaveButton, networkCopyButton, networkInviteButton, networkBrowseButton;
    private readonly UiGroup networkLeaveGroup;
    private readonly UiSelectable[] controls;
    private readonly SessionStatusText copy = new();
    /// <summary>
    /// The mode the field was last set up for. Watch compares it with the session's.
    /// </summary>
    private bool isShowingRelay;
    private string partyAddress = LocalAddress; // where the session was last seen to join
    /// <summary>
    /// Also a marker: while it is not null, the field shows the host's own address.
    /// </summary>
    private string? addressToJoin; // while the host reads its own in the field

    public SessionStrip(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Platform Session", SafeRoot, new(0.025f, 0.035f, 0.1f, 0.9f));
        networkStatusText = CreateText("Status", Root, Print, TextAlignment.MiddleLeft, new(0.72f, 0.82f, 0.98f));
        networkStatusText.Text = "로컬 연결 준비";
        networkStatusText.Rect.Place(TopLeft, new(14f, -5f), new(246f, 44f));
        networkAddressInput = CreateInputField("Address", Root, "연결 주소", LocalAddress, "호스트 주소 입력");
        networkAddressInput.Rect.Place(TopLeft, new(268f, -10f), new(186f, 34f));

        networkHostButton = Button("Host", "방 만들기", new(0.14f, 0.38f, 0.62f, 0.96f), 462f, 112f, static session => session.StartHost());
        networkJoinButton = Button("Join", "참가", new(0.28f, 0.25f, 0.52f, 0.96f), 582f, 76f, StartNetworkClient, "방 참가");
        networkLeaveButton = Button("Leave or Rejoin", "", new(0.52f, 0.22f, 0.28f, 0.96f), 666f, 92f, LeaveOrRejoin);
        (networkLeaveText, networkLeaveGroup) = (networkLeaveButton.Owner.GetInChildren<UiLabel>()!, networkLeaveButton.Add<UiGroup>());
        networkLeaveButton.TakesDoubleClicks = false; // or who rejoins with one would leave again
        networkCopyButton = Button("Copy Lobby Code", "복사", new(0.18f, 0.34f, 0.45f, 0.96f), 766f, 76f, CopyCode, "방 코드 복사");
        networkInviteButton = Button("Invite Friends", "초대", new(0.18f, 0.44f, 0.34f, 0.96f), 850f, 76f,
            static session => session.OpenInviteOverlay(), "친구 초대");

        networkLobbyPreviewText = CreateText("Lobby Preview", Root, Print, TextAlignment.MiddleLeft, GoodColor);
        networkLobbyPreviewText.Rect.Place(TopLeft, new(14f, -52f), new(744f, 28f));
        networkBrowseButton = Button("Browse Steam Lobbies", "방 찾기", new(0.22f, 0.3f, 0.55f, 0.96f), 766f, 160f, _ => Ui.Lobbies.Toggle(),
            "Steam 방 찾기");
        // The helper has put the button in the upper row, so this moves it to the second.
        networkBrowseButton.Rect.Place(TopLeft, new(766f, -52f), new(160f, 28f));
        // In order from left to right, with the browse button of the second row last.
        // ConfigureNavigation passes them on in this order.
        controls = [networkAddressInput, networkHostButton, networkJoinButton, networkLeaveButton, networkCopyButton, networkInviteButton,
            networkBrowseButton];
        Root.Owner.ActiveSelf = false;

        UiButton Button(string name, string text, Color color, float x, float width, Action<NetworkSessionLauncher> action, string? title = null)
        {
            var button = CreateSessionButton(name, Root, text, color, action, title);
            button.Rect.Place(TopLeft, new(x, -10f), new(width, 34f));
            return button;
        }
    }

    /// <summary>Where the arrows lead from below: the first button that can be pressed.</summary>
    public UiButton? FirstControl => IsUsable(networkHostButton) ? networkHostButton : IsUsable(networkLeaveButton) ? networkLeaveButton : null;

    /// <summary>A button that hands its click to the launcher.</summary>
    public static UiButton CreateSessionButton(string name, UiRect parent, string text, Color color, Action<NetworkSessionLauncher> action,
        string? title = null)
    {
        var button = CreateButton(name, parent, color, out var label, title);
        (label.Text, label.FontSize) = (text, Print + 1);
        label.Rect.Stretch(2f);
        DimWhenDisabled.Apply(button, label);
        // The session is looked up at the time of the click, so a button made before there was one
        // still works. Without a session the click does nothing.
        button.Clicked += () =>
        {
            if (NetworkSession is { } session)
                action(session);
        };
        return button;
    }

    /// <summary>Puts a panel under another in the upper left corner, at the strip's scale.</summary>
    public void PlaceBelow(UiRect panel, UiRect above)
    {
        // The panel keeps its own size, which therefore has to be set before this call.
        panel.Place(TopLeft, new(SideMargin, -RoomTakenBy(above)), panel.Size);
        panel.Scale = Root.Scale;
    }

    /// <summary>Beside the languages, or below them in a narrow window.</summary>
    public override void Layout()
    {
        var (languages, width) = (Ui.Languages.Size, SafeRoot.Width - 2f * SideMargin);
        // The strip goes beside the languages only if it fits at full width. With languages 200
        // wide and a gap of 10, that takes 1146 units between the margins. Otherwise it moves down
        // and has the whole width to scale into.
        var isBeside = width - languages.X - PanelGap >= Width;
        Root.Place(TopLeft, new(SideMargin, isBeside ? -Top : -Top - languages.Y - PanelGap), Size);
        Root.Scale = new(FittingScale(Size, Print, new(isBeside ? width - languages.X - PanelGap : width, SafeRoot.Height)));
    }

    public override void Watch()
    {
        var isActive = Game.IsInSession;
        // At the hero choice the strip shows during a session, or while neither hub nor showcase
        // is open. After that it returns only on the result of a game played in a session.
        Root.Owner.ActiveSelf = !Ui.IsTouchLayout && !Ui.Settings.IsOpen && !Game.IsBossPresentationPlaying
            && (Game.ChoosingHero ? isActive || !(Ui.Hub.IsOpen || Ui.Showcase.IsOpen) : isActive && Game.HasEnded);
        if (!Root.Owner.ActiveSelf)
            return;

        var session = NetworkSession;
        var isRelay = session is { UsesPrivateRelay: true };
        // Runs before the two calls below, because it resets the field that they may fill.
        if (isRelay != isShowingRelay)
            ShowAddressFor(isRelay);
        // Without a session the known address is compared with itself, so nothing changes. It
        // comes before the next call, which puts the field's text aside when hosting begins, so a
        // new party address is the one kept.
        ShowPartyAddress(session?.ClientAddress ?? partyAddress);
        // The pattern yields a transport only for the host of a direct connection. In any other
        // case null puts the earlier address back.
        ShowOwnAddress(session is { IsHost: true, Manager.Transport: DirectTransport own } ? own : null);
        networkStatusText.SetText(copy.Status(session));
        networkLobbyPreviewText.Text = copy.Detail(session);
        networkLobbyPreviewText.Color = session is { HasLobbyPreview: true, LobbyPreviewCompatible: false } && !isRelay ? BadColor : GoodColor;
        // The one button leaves when connected, cancels while a session is still connecting, and
        // rejoins when there is none.
        networkLeaveText.Text = session is { Manager.IsConnected: true } ? "나가기" : isActive ? "취소" : "재참가";
        // Dimmed under the same conditions in which LeaveOrRejoin ignores a press.
        networkLeaveGroup.Opacity = !isActive && Ui.StartButtons.IsResting ? StartButtons.RestingOpacity : 1f;

        networkAddressInput.IsInteractable = networkHostButton.IsInteractable = networkJoinButton.IsInteractable = session != null && !isActive;
        networkLeaveButton.IsInteractable = isActive || session is { CanRejoin: true };
        // A relay's code can be copied once the relay is ready. Other sessions must be running and
        // have a code that is not blank.
        networkCopyButton.IsInteractable = isRelay
            ? session is { PrivateRelay.Ready: true }
            : session is { IsRunning: true } && !string.IsNullOrWhiteSpace(session.LobbyCode);
        networkInviteButton.IsInteractable = !isRelay && session is { CanInviteFriends: true };
        networkBrowseButton.IsInteractable = !isRelay && session is { CanSearchLobbies: true };
        // Comes last, because the ring is made of usable controls and the lines above decide which
        // those are.
        ConfigureNavigation();
    }

    /// <summary>The usable controls form a ring, between the languages above and the hero choice below.</summary>
    private void ConfigureNavigation()
    {
        // Sets left and right first. The loop below reads them back while it adds up and down, so
        // the two steps cannot be swapped.
        ConfigureChoiceRow(controls, null);
        var below = Ui.ControlBelowSessionStrip ?? Ui.Focus.FindDefaultControl();
        foreach (var control in controls)
            SetExplicitNavigation(control, Ui.Languages.Button, below, control.Navigation.Left, control.Navigation.Right);
    }

    /// <summary>Rejoin takes the place of Leave under the pointer, so a press too many must not count.</summary>
    private void LeaveOrRejoin(NetworkSessionLauncher session)
    {
        // A press on rejoin while the start buttons rest is dropped. Leaving is not held back in
        // this way.
        if (Game.IsInSession)
            session.LeaveSession();
        else if (!Ui.StartButtons.IsResting)
            session.RejoinLastSession();
    }

    private void StartNetworkClient(NetworkSessionLauncher session)
    {
        // The launcher has to know the address before the client starts. With the relay the field
        // holds a room code, which takes the same way.
        session.SetClientAddress(networkAddressInput.Text);
        session.StartClient();
    }

    private void CopyCode(NetworkSessionLauncher session)
    {
        // The relay's code is written to the clipboard here, while for any other session the
        // launcher does the copying.
        if (session is { UsesPrivateRelay: true, PrivateRelay: { } relay })
            App.Clipboard.Text = relay.RoomCode;
        else
            session.CopyLobbyCode();
    }

    /// <summary>A party that has changed its host is elsewhere than the player has typed.</summary>
    private void ShowPartyAddress(string address)
    {
        // Writes only when the session's address differs from the last one seen. Text typed in the
        // meantime stays as long as that address does.
        if (address != partyAddress)
            partyAddress = networkAddressInput.Text = address;
    }

    /// <summary>While hosting, the field tells what friends have to type. Then it shows the address to join again.</summary>
    private void ShowOwnAddress(DirectTransport? host)
    {
        // Acts only when hosting begins or ends: if both are null or both are set, the field is
        // already right. In the assignment that follows, the right side is read first, so the
        // typed text is saved before the host's address replaces it.
        if (host == null == (addressToJoin == null))
            return;
        (addressToJoin, networkAddressInput.Text) = host != null ? (networkAddressInput.Text, host.NetworkAddress) : (null, addressToJoin!);
    }

    private void ShowAddressFor(bool isRelay)
    {
        // Remembered so that Watch does this once for each change of mode. The old text is
        // dropped, since an address is no room code.
        isShowingRelay = isRelay;
        (networkAddressInput.CharacterLimit, networkAddressInput.Text) = isRelay ? (LongestRoomCode, "") : (0, LocalAddress);
        ((UiLabel)networkAddressInput.Placeholder!).Text = isRelay ? "방 코드 입력" : "호스트 주소 입력";
    }
}
