namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// A new resolution or window mode may show nothing at all. So it is on trial: without an answer, the old one comes back.
/// </summary>
public sealed class DisplayConfirmation : ScreenPanel
{
    private static readonly Vector2 DisplayConfirmationSize = new(440f, 190f);

    private readonly Readout<int> displayCountdownCopy = new(static seconds => $"{seconds}초 후 자동 복원 · ESC / B 취소");
    private readonly UiRect displayConfirmationPanel;
    private readonly UiLabel displayConfirmationCountdown;
    private readonly UiButton displayRevertButton;
    private UiSelectable? displayPreviousSelection;

    public DisplayConfirmation(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Display Confirmation Overlay", SafeRoot, new(0f, 0f, 0f, 0.85f));
        Root.Stretch();
        var panel = displayConfirmationPanel = CreateDialog("Display Confirmation", Root, new(0.07f, 0.1f, 0.17f));
        panel.Size = DisplayConfirmationSize;
        var title = CreateText("Display Confirmation Title", panel, 24, TextAlignment.MiddleCenter, Color.White);
        title.Text = "화면이 잘 보이시나요?";
        title.Rect.Place(Center, new(0f, 52f), new(400f, 36f));
        displayConfirmationCountdown = CreateText("Display Revert Countdown", panel, 16, TextAlignment.MiddleCenter, new(1f, 0.78f, 0.4f));
        displayConfirmationCountdown.Rect.Place(Center, new(0f, 13f), new(410f, 32f));

        displayRevertButton = Choice("Revert Display", "이전 설정 복원", new(0.2f, 0.25f, 0.35f), x: -104f,
            DesktopGraphicsSettings.RevertDisplayChange);
        var keep = Choice("Keep Display", "이 설정 유지", new(0.08f, 0.35f, 0.3f), x: 104f,
            static () => DesktopGraphicsSettings.ConfirmDisplayChange());
        LinkPair(displayRevertButton, keep);
        Root.Owner.ActiveSelf = false;

        UiButton Choice(string name, string text, Color color, float x, Action answer)
        {
            var button = CreateButton(name, panel, color, out var label);
            label.Text = text;
            button.Rect.Place(Center, new(x, -48f), new(190f, 44f));
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            button.Clicked += () =>
            {
                answer();
                RefreshDisplayConfirmation();
            };
            return button;
        }
    }

    public override bool HoldsFocus => IsShown(Root);

    /// <summary>Whoever sees nothing presses whatever lies under the thumb, so that has to be the way back.</summary>
    public override UiSelectable? DefaultControl => displayRevertButton;

    /// <summary>Asks whether a new display mode can be seen, and counts down to the old one.</summary>
    public void RefreshDisplayConfirmation()
    {
        if (!Ui.Settings.IsOpen)
            DesktopGraphicsSettings.RevertDisplayChange();
        var (isPending, wasShown) = (DesktopGraphicsSettings.DisplayConfirmationPending, Root.Owner.ActiveSelf);
        if (isPending)
            ShowDisplayConfirmation(wasShown);
        else if (wasShown)
            CloseDisplayConfirmation();
    }

    public override void Layout() => Fit(displayConfirmationPanel, SmallPrint, SideMargin, SideMargin);

    /// <summary>Runs the trial of a new display mode. While it lasts, nothing else takes input.</summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (Ui.Settings.IsOpen)
            DesktopGraphicsSettings.RefreshDisplayAvailability(force: false);
        if (!DesktopGraphicsSettings.DisplayConfirmationPending)
            return false;

        if (BackPressed(pad))
        {
            DesktopGraphicsSettings.RevertDisplayChange();
            PcGamepadSupport.SuppressCombatForCurrentFrame();
        }

        return true;
    }

    /// <summary>Under every dialog too: a picture that nobody can see must go by itself.</summary>
    public override void Watch()
    {
        DesktopGraphicsSettings.TickDisplayConfirmation();
        RefreshDisplayConfirmation();
    }

    private void ShowDisplayConfirmation(bool wasShown)
    {
        if (!wasShown)
            displayPreviousSelection = App.Ui.Selected;
        Root.Owner.ActiveSelf = true;
        displayConfirmationCountdown.Text = displayCountdownCopy.Of(DesktopGraphicsSettings.DisplayConfirmationSecondsLeft);
    }

    private void CloseDisplayConfirmation()
    {
        Root.Owner.ActiveSelf = false;
        Ui.Settings.RefreshLabels();
        App.Ui.Selected = !Ui.Settings.IsOpen ? null
            : displayPreviousSelection is { IsOn: true } ? displayPreviousSelection
            : Ui.Settings.MasterVolumeSlider;
        displayPreviousSelection = null;
    }
}
