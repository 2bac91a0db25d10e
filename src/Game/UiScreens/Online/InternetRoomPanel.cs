/*
 * Shows the relay room's code and the voice chat controls, and keeps them in step with the
 * session. Watch decides whether the panel is offered, creates the voice chat on first need,
 * arranges the layout and then copies the state of relay and voice into texts and buttons. The
 * buttons act on the voice chat or the clipboard, and their effect is seen when Watch next runs.
 * IsSlim selects between the full panel and the single microphone line, and both Arrange and the
 * texts depend on it.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// While playing through the relay: the room's code, and the voice chat. In a fight and on the result only the microphone's line is left.
/// </summary>
public sealed class InternetRoomPanel : ScreenPanel
{
    private const int LongestDeviceName = 28;
    private const float AlphaInFight = 0.6f; // enemies pass beneath it

    private static readonly Vector2 Size = new(510f, 184f), SlimSize = new(330f, 46f);
    private static readonly Color BackdropColor = new(0.025f, 0.035f, 0.1f, 0.96f);

    /// <summary>
    /// Root is created under this layer, and both are handed to the pause menu's TakeIn, with this
    /// one as the panel's own place outside the menu.
    /// </summary>
    private readonly UiRect place; // among the other panels
    private readonly UiLabel internetRoomText, voiceStatusText, voiceEnableText, voiceListenText;
    private readonly UiButton internetCopyButton, voiceEnableButton, voiceDeviceButton, voiceListenButton;

    /// <summary>
    /// An empty code means there is no room to name yet, so the relay's status is shown instead.
    /// With a code, the second line warns that the room ends with its host.
    /// </summary>
    private readonly Readout<(string Code, string Status)> roomCopy = new(static room =>
        room.Code == "" ? "인터넷 협동 · " + room.Status : $"방 코드: {room.Code}\n방장이 나가면 방이 닫힙니다.");

    /// <summary>
    /// With no device name the separator is left out too, so the status stands alone on the first
    /// line.
    /// </summary>
    private readonly Readout<(string Status, string Device)> voiceCopy = new(static voice =>
        $"{voice.Status}{(voice.Device == "" ? "" : $" · {RescueHudText.Name(voice.Device, LongestDeviceName)}")}"
        + "\n마이크 켜기: 방 참가자에게 음성 전송 동의 · 녹음 안 함");

    /// <summary>
    /// Watch creates it before the panel can first be shown and keeps it afterwards. The button
    /// handlers rely on that order when they use it without a null check.
    /// </summary>
    private PrivateVoiceChat? voiceChat; // made when the relay is first used

    public InternetRoomPanel(TovrinRuntimeUi ui) : base(ui)
    {
        place = OverlayCanvas.CreateLayer("Internet Room Place", SafeRoot);
        Root = CreatePanel("Internet Room and Voice", place, BackdropColor);
        internetRoomText = CreateText("Room Code", Root, SessionStrip.Print + 1, TextAlignment.MiddleLeft, Color.White);
        internetRoomText.Rect.Place(TopLeft, new(12f, -6f), new(390f, 46f));
        internetCopyButton = Button("Copy Private Room", "복사", new(0.18f, 0.34f, 0.45f), CopyRoomCode, out _, "방 코드 복사");
        internetCopyButton.Rect.Place(TopRight, new(-12f, -12f), new(90f, 32f));
        voiceStatusText = CreateText("Private Voice Status", Root, SessionStrip.Print, TextAlignment.MiddleLeft, new(0.72f, 0.86f, 1f));
        (voiceStatusText.HasBestFit, voiceStatusText.MinFontSize, voiceStatusText.MaxFontSize) = (true, 12, SessionStrip.Print);

        voiceEnableButton = Button("Enable Private Microphone", "", new(0.18f, 0.32f, 0.3f), () => voiceChat!.ToggleMicrophone(),
            out voiceEnableText);
        voiceEnableButton.TakesDoubleClicks = false; // or a double click that turns it off would leave it on
        voiceDeviceButton = Button("Next Microphone", "마이크 선택", new(0.18f, 0.25f, 0.38f), () => voiceChat!.NextDevice(), out _);
        voiceDeviceButton.Rect.Place(BottomLeft, new(184f, 12f), new(150f, 40f));
        voiceListenButton = Button("Mute Voice Playback", "", new(0.18f, 0.25f, 0.38f), () => voiceChat!.TogglePlayback(), out voiceListenText);
        voiceListenButton.Rect.Place(BottomLeft, new(342f, 12f), new(156f, 40f));
        Root.Owner.ActiveSelf = false;
        WorldUi.RegisterEdgeGuidanceHud(Root);

        // Combat input is suppressed before the action runs, so the press on a button does not
        // count as one in the game as well.
        UiButton Button(string name, string text, Color color, Action action, out UiLabel label, string? title = null)
        {
            var button = CreateButton(name, Root, color, out label, title);
            (label.Text, label.FontSize) = (text, SessionStrip.Print + 1);
            DimWhenDisabled.Apply(button, label);
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            button.Clicked += () =>
            {
                PcGamepadSupport.SuppressCombatForCurrentFrame();
                action();
            };
            return button;
        }
    }

    /// <summary>Where the arrows lead into the panel. None while it is hidden.</summary>
    public UiButton? FirstControl => IsUsable(voiceEnableButton) ? voiceEnableButton : IsUsable(voiceListenButton) ? voiceListenButton : null;

    /// <summary>
    /// Opening the pause menu during a fight brings back the full panel, with the device and
    /// playback buttons.
    /// </summary>
    private bool IsSlim => !Game.ChoosingHero && !Ui.Pause.IsOpen;

    public override void Watch()
    {
        Ui.Pause.TakeIn(Root, place);
        var isRelay = NetworkSession is { UsesPrivateRelay: true };
        if (isRelay)
            voiceChat ??= Ui.Owner.GetOrAdd<PrivateVoiceChat>();
        // Three cases, tested in this order: in the pause menu a session is enough, at the hero
        // choice the hub and the showcase must be closed, and during play no choice may be open.
        var isOffered = Ui.Pause.IsOpen ? Game.IsInSession
            : Game.ChoosingHero ? !Ui.Hub.IsOpen && !Ui.Showcase.IsOpen
            : Game.IsInSession && !Game.IsChoiceOpen;
        Root.Owner.ActiveSelf = isRelay && isOffered && !Ui.Settings.IsOpen;
        if (!Root.Owner.ActiveSelf || voiceChat == null)
            return;

        Arrange();
        Root.Get<UiImage>()!.Color = BackdropColor.WithAlpha(IsFightShown && IsSlim ? AlphaInFight : BackdropColor.A);
        var relay = NetworkSession!.PrivateRelay;
        var code = relay?.RoomCode ?? "";
        internetRoomText.Text = roomCopy.Of((code, relay?.DisplayStatus ?? ""));
        internetCopyButton.IsInteractable = code != "";
        voiceStatusText.Text = IsSlim ? voiceChat.Status : voiceCopy.Of((voiceChat.Status, voiceChat.SelectedDevice));
        // A microphone that is on can be turned off even when the relay is no longer ready.
        // Turning it on needs a ready relay.
        voiceEnableButton.IsInteractable = voiceChat.EnabledByUser || relay is { Ready: true };
        voiceEnableText.Text = voiceChat.EnabledByUser ? "마이크 끄기" : "마이크 켜기";
        // The device can be changed only while the microphone is off.
        voiceDeviceButton.IsInteractable = !voiceChat.EnabledByUser;
        voiceListenText.Text = voiceChat.MutedPlayback ? "음성 듣기" : "음성 음소거";
        DeselectInFight();
    }

    /// <summary>
    /// Repeats the call made in Watch, so that a pause menu opened or closed between the two is
    /// still followed.
    /// </summary>
    public override void LateRefresh() => Ui.Pause.TakeIn(Root, place);

    /// <summary>In the lower right corner. On the result, which fills the middle, beside the session strip or below it.</summary>
    private void Arrange()
    {
        var isSlim = IsSlim;
        internetRoomText.Owner.ActiveSelf = internetCopyButton.Owner.ActiveSelf = !isSlim;
        voiceDeviceButton.Owner.ActiveSelf = voiceListenButton.Owner.ActiveSelf = !isSlim;
        voiceStatusText.Rect.Place(TopLeft, isSlim ? new(12f, -3f) : new(12f, -54f), isSlim ? new(144f, 40f) : new(488f, 74f));
        voiceEnableButton.Rect.Place(BottomLeft, isSlim ? new(160f, 3f) : new(12f, 12f), new(164f, 40f));

        var size = isSlim ? SlimSize : Size;
        Root.Place(BottomRight, new(-SideMargin, 88f), size);
        // The width offered is the party column's share of the screen, but at least the panel's
        // own width, so a narrow column alone does not shrink it.
        Root.Scale = new(FittingScale(size, SessionStrip.Print, new(MathF.Max(SafeRoot.Width * PartyHud.ColumnShare, size.X), SafeRoot.Height)));
        // Only the slim panel moves on the result. With the pause menu open the full one keeps the
        // corner placement made above.
        if (!Game.HasEnded || !isSlim)
            return;
        var strip = Ui.SessionStrip.Root.RectIn(SafeRoot);
        // Compares the panel's left edge, after scaling, with the strip's right edge plus a gap.
        // At a scale of 0.5 the slim panel takes 165 of its 330 units. If it fits, its top is
        // aligned with the strip's, otherwise it goes below.
        if (SafeRoot.LocalRect.Max.X - SideMargin - size.X * Root.Scale.X >= strip.Max.X + PanelGap)
            Root.Place(TopRight, new(-SideMargin, strip.Max.Y - SafeRoot.LocalRect.Max.Y), size);
        else
            Ui.SessionStrip.PlaceBelow(Root, Ui.SessionStrip.Root);
    }

    /// <summary>
    /// Without a relay or a code this would write an empty text over the clipboard. Watch keeps the
    /// button off while the code is empty.
    /// </summary>
    private void CopyRoomCode() => App.Clipboard.Text = NetworkSession?.PrivateRelay?.RoomCode ?? "";
}
