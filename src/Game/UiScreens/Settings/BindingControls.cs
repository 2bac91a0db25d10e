/*
 * Lets the player rebind and reset the controls of one device profile at a time;
 * rebindProfileGamepad says which one the buttons show and change. A click on an action locks this
 * block and the menu navigation and hands the wait to TovrinInputRouter, whose callback reports
 * the result and unlocks the buttons. Navigation comes back separately, in Watch. Refresh rewrites
 * labels and hint from the router's state, and the handlers call it themselves so that a change
 * shows at once.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The lower half of the settings' right column: which key or button does what, and the line that answers every change.
/// </summary>
public sealed class BindingControls : ScreenPanel
{
    private const float RebindResultSeconds = 3f;
    private const float SettingsMessageSeconds = 1.35f;
    private const float ResetAllSeconds = 1.2f;

    /// <summary>
    /// The value of each action is also its index into the three arrays below and its row on
    /// screen, so the values must run from 0 without gaps or duplicates.
    /// </summary>
    private static readonly RebindableAction[] RebindableActions = Enum.GetValues<RebindableAction>();
    private static readonly Color BindingColor = new(0.14f, 0.25f, 0.43f, 0.96f);

    private readonly UiButton[] rebindButtons = new UiButton[RebindableActions.Length];
    private readonly UiLabel[] rebindTexts = new UiLabel[RebindableActions.Length];

    /// <summary>
    /// The static lambda cannot reach the panel's instance state, so whatever a row's text needs
    /// from there has to travel in the tuple.
    /// </summary>
    private readonly Readout<(RebindableAction Action, string Binding)>[] rebindCopies
        = [.. RebindableActions.Select(static _ => new Readout<(RebindableAction Action, string Binding)>(static row
            => $"{TovrinInputRouter.ActionLabel(row.Action)}  ·  {row.Binding}"))];

    private readonly Readout<(RebindableAction Action, bool Gamepad, int Seconds, bool Mobile)> rebindInstructionCopy = new(static rebind
        => RebindInstruction(rebind.Action, rebind.Gamepad, rebind.Seconds, rebind.Mobile));

    private readonly UiButton keyboardBindingProfileButton;
    private readonly UiLabel keyboardBindingProfileText;
    private readonly UiButton gamepadBindingProfileButton;
    private readonly UiLabel gamepadBindingProfileText;
    private readonly UiButton resetProfileBindingsButton;
    private readonly UiButton resetBindingsButton;
    private readonly UiLabel rebindHintText;
    private bool rebindProfileGamepad; // whose buttons are shown and changed
    /// <summary>
    /// Set by BeginRebind and cleared by Watch, which may be later than the end of the rebind
    /// itself.
    /// </summary>
    private bool isNavigationHeld; // arrows and buttons are there to be bound
    /// <summary>
    /// Until then Refresh leaves the message alone, unless a rebind is running. It starts at 0, so
    /// the profile's hint can show from the first Refresh.
    /// </summary>
    private double settingsPreviewMessageUntil; // on the unscaled clock

    /// <summary>
    /// The widgets go straight into the caller's column, and Root stays unset; inherited members
    /// that use Root do not work on this panel.
    /// </summary>
    public BindingControls(TovrinRuntimeUi ui, UiRect column) : base(ui)
    {
        keyboardBindingProfileButton = Button("Keyboard Binding Profile", BindingColor, x: -87f, y: -301f, height: 32f,
            out keyboardBindingProfileText);
        keyboardBindingProfileButton.Clicked += () => SelectRebindProfile(gamepad: false);
        gamepadBindingProfileButton = Button("Gamepad Binding Profile", BindingColor, x: 87f, y: -301f, height: 32f, out gamepadBindingProfileText);
        gamepadBindingProfileButton.Clicked += () => SelectRebindProfile(gamepad: true);
        foreach (var action in RebindableActions)
        {
            var button = rebindButtons[(int)action] = CreateButton($"Rebind {action}", column, BindingColor, out var label);
            // Rows are 47 apart and 42 high, which leaves gaps of 5. Index 3 lies at -483; an
            // index 4 would come to -530 and cover the reset buttons at -532, so a further row
            // means moving what lies below.
            button.Rect.Place(TopCenter, new(0f, -342f - 47f * (int)action), new(340f, 42f));
            // The loop variable is new in each round, so every handler keeps its own action.
            button.Clicked += () => BeginRebind(action);
            label.Font = TovrinUiFonts.Body;
            rebindTexts[(int)action] = label;
        }

        resetProfileBindingsButton = Button("Reset Selected Profile", new(0.18f, 0.25f, 0.38f, 0.96f), x: -87f, y: -532f, height: 40f,
            out var resetText);
        resetText.Text = "선택 조작 초기화";
        resetProfileBindingsButton.Clicked += ResetSelectedProfileBindings;
        resetBindingsButton = Button("Reset All Bindings", new(0.3f, 0.2f, 0.36f, 0.96f), x: 87f, y: -532f, height: 40f, out resetText);
        resetText.Text = "전체 초기화 · 길게";
        var progress = CreatePanel("Reset Hold Progress", resetBindingsButton.Rect, new(0.72f, 0.32f, 0.78f, 0.55f));
        progress.Stretch(2f);
        progress.Owner.MoveToFirst(); // behind the label
        var fill = progress.Get<UiImage>()!;
        // The fill covers the button's face, and a press has to reach the button.
        fill.CatchesPointer = false;
        // Unlike its neighbours this button gets no Clicked handler here: the reset is handed over
        // together with the hold time, and the last callback puts up the message for a hold that
        // was broken off.
        resetBindingsButton.Add<HoldConfirmButton>().Initialize(resetBindingsButton, fill, resetText, ResetAllSeconds, ResetAllBindings,
            () => SetSettingsPreviewMessage("전체 초기화 취소 · 길게 눌러 확정"));

        rebindHintText = CreateText("Rebind Hint", column, 15, TextAlignment.MiddleCenter, new(0.68f, 0.76f, 0.92f));
        (rebindHintText.HasBestFit, rebindHintText.MinFontSize, rebindHintText.MaxFontSize) = (true, 11, 15);
        rebindHintText.Rect.Place(TopCenter, new(0f, -574f), new(396f, 38f));
        // Has to come last, as it writes to the widgets made above; the action rows and both
        // profile buttons get their first text from it.
        Refresh();

        UiButton Button(string name, Color color, float x, float y, float height, out UiLabel label)
        {
            var button = SettingsScreen.CompactButton(name, column, color, bottomInset: 2f, out label);
            button.Rect.Place(TopCenter, new(x, y), new(166f, height));
            return button;
        }
    }

    /// <summary>The controls, for the navigation of the whole screen.</summary>
    public (UiButton Keys, UiButton Pad, UiButton[] Actions, UiButton Reset, UiButton ResetAll) Controls
        => (keyboardBindingProfileButton, gamepadBindingProfileButton, rebindButtons, resetProfileBindingsButton, resetBindingsButton);

    /// <summary>What the player has to do now, and what ends the wait.</summary>
    public static string RebindInstruction(RebindableAction action, bool gamepad, int seconds, bool mobile)
    {
        // On a desktop, a key awaited for 5 more seconds gives "키 입력 · ESC 취소 · 5초" after the
        // action's name. On mobile the way out is the same for both devices: closing the settings.
        var wanted = mobile ? gamepad ? "패드" : "외부 키" : gamepad ? "패드 버튼" : "키";
        var cancel = mobile ? "설정 닫기 취소" : gamepad ? "START 취소" : "ESC 취소";
        return $"{TovrinInputRouter.ActionLabel(action)} · {wanted} 입력 · {cancel} · {seconds}초";
    }

    public void SetSettingsPreviewMessage(string message, float seconds = SettingsMessageSeconds)
    {
        // A newer message replaces both the text and the deadline of the one before. The unscaled
        // clock keeps it running out even when game time is slowed or stopped.
        rebindHintText.Text = message;
        settingsPreviewMessageUntil = Clock.UnscaledTime + seconds;
    }

    /// <summary>
    /// Changes the profile without a message or a redraw; the labels follow at the next Refresh.
    /// </summary>
    public void ShowActiveDevice() => rebindProfileGamepad = PcGamepadSupport.IsGamepadActive;

    /// <summary>Navigation returns once a direction that was just bound has been let go.</summary>
    public override void Watch()
    {
        // Without the wait for the stick or key to be released, the press that was just bound
        // would also move the selection. The flag is cleared even if the reconnect notice still
        // wants a neutral stick; navigation then stays off, and this method does not turn it on
        // later.
        if (isNavigationHeld && !TovrinInputRouter.IsRebinding && App.Input.Navigation.Move.Direction.Length() < ButtonControl.PressPoint)
            (isNavigationHeld, App.Ui.IsNavigable) = (false, !Ui.ControllerNotice.ReconnectResumeNeedsNeutral);
    }

    public override void Refresh()
    {
        foreach (var action in RebindableActions)
        {
            // The row that waits for input shows "…" in place of its binding.
            var isAwaited = TovrinInputRouter.IsRebinding && TovrinInputRouter.ActiveRebindAction == action;
            var binding = isAwaited ? "…" : TovrinInputRouter.BindingLabel(action, rebindProfileGamepad);
            rebindTexts[(int)action].Text = rebindCopies[(int)action].Of((action, binding));
        }

        // A missing gamepad changes the label but does not block the profile, which can be set up
        // without one.
        var hasPad = App.Input.Gamepads.Length > 0;
        keyboardBindingProfileText.Text = rebindProfileGamepad ? "키보드" : "● 키보드";
        gamepadBindingProfileText.Text = (rebindProfileGamepad, hasPad) switch
        {
            (true, true) => "● 패드",
            (true, false) => "● 패드 미연결",
            (false, true) => "패드",
            (false, false) => "패드 미연결",
        };
        ShowProfile(keyboardBindingProfileButton, !rebindProfileGamepad);
        ShowProfile(gamepadBindingProfileButton, rebindProfileGamepad);
        // The instruction goes before any message still on show. Seconds are rounded up, so 0.2
        // left reads as 1, and 0 appears when the time is really over.
        if (TovrinInputRouter.IsRebinding)
            rebindHintText.Text = rebindInstructionCopy.Of((TovrinInputRouter.ActiveRebindAction, rebindProfileGamepad,
                (int)MathF.Ceiling(TovrinInputRouter.RebindRemainingSeconds), App.IsMobile));
        else if (Clock.UnscaledTime >= settingsPreviewMessageUntil)
            rebindHintText.Text = ProfileHint();

        static void ShowProfile(UiButton button, bool isSelected)
            => SetButtonColor(button, isSelected ? new(0.18f, 0.44f, 0.66f, 0.98f) : new(0.11f, 0.18f, 0.31f, 0.96f));
    }

    private void SelectRebindProfile(bool gamepad)
    {
        // A running rebind was started for the current profile, so the rows must not switch to the
        // other device under it.
        if (TovrinInputRouter.IsRebinding || rebindProfileGamepad == gamepad)
            return;
        rebindProfileGamepad = gamepad;
        SetSettingsPreviewMessage(!gamepad ? "키보드 조작 · 준비 완료"
            : App.Input.Gamepads.Length > 0 ? "패드 조작 · 준비 완료"
            : "패드 조작 · 연결 없이 설정 가능");
        Refresh();
    }

    private void BeginRebind(RebindableAction action)
    {
        if (TovrinInputRouter.IsRebinding)
            return;
        // Both locks are set before the router is called, so that its callback finds them in place
        // whenever it comes.
        SetRebindInteractable(false);
        (isNavigationHeld, App.Ui.IsNavigable) = (true, false);
        TovrinInputRouter.BeginRebind(action, rebindProfileGamepad, message =>
        {
            // Written before the Refresh below, which keeps it for 3 seconds provided the router
            // no longer reports a rebind.
            SetSettingsPreviewMessage(message, RebindResultSeconds);
            // Comes before Select, so that the button is interactable again when it takes the
            // selection.
            SetRebindInteractable(true);
            if (Ui.Focus.Holder == Ui.Settings) // no dialog was opened meanwhile
                rebindButtons[(int)action].Select();
            Refresh();
        });
        // Shows the "…" and the instruction at once.
        Refresh();
    }

    /// <summary>
    /// The reset buttons are locked too, so that no binding is reset from here while the router
    /// waits for a new one.
    /// </summary>
    private void SetRebindInteractable(bool interactable)
    {
        foreach (var button in rebindButtons)
            button.IsInteractable = interactable;
        keyboardBindingProfileButton.IsInteractable = gamepadBindingProfileButton.IsInteractable = interactable;
        resetProfileBindingsButton.IsInteractable = resetBindingsButton.IsInteractable = interactable;
    }

    private void ResetSelectedProfileBindings()
    {
        // The argument limits the reset to the profile on show; ResetAllBindings calls the same
        // method without it.
        TovrinInputRouter.ResetBindings(rebindProfileGamepad);
        SetSettingsPreviewMessage(rebindProfileGamepad ? "패드 조작 기본값 복구" : "키보드 조작 기본값 복구");
        Refresh();
    }

    private void ResetAllBindings()
    {
        TovrinInputRouter.ResetBindings();
        SetSettingsPreviewMessage("모든 조작 기본값 복구");
        Refresh();
    }

    private string ProfileHint() => (rebindProfileGamepad, App.IsMobile) switch
    {
        (true, true) => "외부 패드 키 설정 · 터치 조작은 유지",
        (false, true) => "외부 키보드 키 설정 · 터치 조작은 유지",
        (true, false) => "패드 조작",
        (false, false) => "키보드 조작",
    };
}
