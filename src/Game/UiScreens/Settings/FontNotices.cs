/*
 * Shows the font notices in a scrolling dialog over a dark backdrop, built once in the constructor
 * and hidden until Open. Open works only while the settings are open and the game is not quitting;
 * it loads the text, fits the body's height to it and selects the close button. While the dialog
 * is shown TakeInput claims the input, and it closes the dialog when the settings close beneath it
 * or quitting begins. Close hides the dialog and gives the selection back to the settings button
 * that belongs to it.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>A reader for the notices that come with the fonts. They are shown as they were written.</summary>
public sealed class FontNotices : ScreenPanel
{
    private const float ReadingPrint = 9.6f; // smaller than it is: what is there to be read is drawn larger than a dialog
    private const float PageShare = 0.85f; // of the view: the last lines stay for orientation

    private static readonly Vector2 NoticesSize = new(860f, 660f);

    private readonly UiRect fontNoticesPanel;
    private readonly UiScrollView fontNoticesScroll;
    private readonly UiLabel fontNoticesBody;
    private readonly UiButton fontNoticesCloseButton;

    public FontNotices(TovrinRuntimeUi ui) : base(ui)
    {
        var backdrop = Root = CreatePanel("Font Notices Backdrop", SafeRoot, new(0f, 0f, 0f, 0.88f));
        backdrop.Stretch();
        fontNoticesPanel = CreateDialog("Font Notices Panel", backdrop, new(0.035f, 0.045f, 0.09f));
        fontNoticesPanel.Size = NoticesSize;
        var title = CreateText("Title", fontNoticesPanel, 25, TextAlignment.MiddleLeft, Color.White);
        title.Text = "글꼴 고지";
        title.Rect.Place(TopLeft, new(24f, -16f), new(500f, 40f));
        var note = CreateText("Original Text Note", fontNoticesPanel, 16, TextAlignment.MiddleLeft, new(0.72f, 0.8f, 0.94f));
        note.Text = "원문 고지 · 번역하지 않음";
        note.Rect.Place(TopLeft, new(24f, -60f), new(790f, 30f));

        var view = CreatePanel("Viewport", fontNoticesPanel, new(0.015f, 0.022f, 0.05f));
        view.Place(TopCenter, new(0f, -104f), new(812f, 472f));
        view.Add<UiClip>();
        fontNoticesBody = CreateText("Original Font Notices", view, 18, TextAlignment.UpperLeft, new(0.92f, 0.94f, 1f), localized: false);
        fontNoticesBody.CatchesPointer = true; // the wheel turns over the text
        var body = fontNoticesBody.Rect;
        (body.AnchorMin, body.AnchorMax, body.Pivot) = (TopLeft, TopRight, TopCenter);
        // The body hangs from the top edge, as wide as the viewport less 12 on either side: 812 -
        // 24 = 788. Its height is zero here, and Open sets it once the text is known.
        body.SetOffsets(new(12f, 0f), new(-12f, 0f));
        fontNoticesScroll = view.Add<UiScrollView>();
        fontNoticesScroll.Content = body;

        var up = Button("Font Notices Up", "위로 스크롤", 0, () => ScrollFontNotices(1f));
        var down = Button("Font Notices Down", "아래로 스크롤", 1, () => ScrollFontNotices(-1f));
        var close = fontNoticesCloseButton = Button("Close Font Notices", "닫기", 2, Close);
        // The neighbours are given as up, down, left, right. Up and down lead back to the button
        // itself, left and right go round the three.
        SetExplicitNavigation(up, up, up, close, down);
        SetExplicitNavigation(down, down, down, up, close);
        SetExplicitNavigation(close, close, close, down, up);
        backdrop.Owner.ActiveSelf = false;

        UiButton Button(string name, string text, int place, Action action)
        {
            var color = place == 2 ? new Color(0.26f, 0.3f, 0.44f) : new(0.17f, 0.3f, 0.48f);
            var button = CreateButton(name, fontNoticesPanel, color, out var label);
            label.Text = text;
            // Places 0, 1 and 2 lie at x = -252, 0 and 252; at a width of 234 that leaves 18
            // between them.
            button.Rect.Place(BottomCenter, new((place - 1) * 252f, 18f), new(234f, 48f));
            LocalizedUiText.ConfigureCompactButtonLabel(label, 14, 18, bottomInset: 4f);
            button.Clicked += action;
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    public bool IsOpen => IsShown(Root);
    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => fontNoticesCloseButton;

    public void Open()
    {
        if (!Ui.Settings.IsOpen || Ui.Quit.IsQuitting)
            return;
        TovrinInputRouter.CancelRebind();
        fontNoticesBody.Text = App.Assets.Text("Fonts/FontNotices") ?? GameLocalization.TranslateUi("글꼴 고지를 불러오지 못했습니다.");
        Root.Owner.ActiveSelf = true;
        // Measured only after the text is set, since the height follows from it. The extra 24
        // leave some room below the last line.
        fontNoticesBody.Rect.Height = fontNoticesBody.PreferredHeight + 24f;
        fontNoticesScroll.ScrollPosition = 1f;
        fontNoticesCloseButton.Select();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Root.Owner.ActiveSelf = false;
        // With the settings gone their button is no target any more, so the selection is cleared
        // instead.
        App.Ui.Selected = Ui.Settings.IsOpen ? Ui.Settings.FontNoticesButton : null;
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }

    public override void Layout() => Fit(fontNoticesPanel, ReadingPrint, SideMargin, SideMargin);

    public override bool TakeInput(Gamepad? pad)
    {
        if (!IsOpen)
            return false;
        // Closes along with the settings, and returns false so that this frame's input is left to
        // others.
        if (!Ui.Settings.IsOpen || Ui.Quit.IsQuitting)
        {
            Close();
            return false;
        }

        if (BackPressed(pad))
            Close();
        // Also true in the frame that closes the dialog, so the same press does not count as
        // unused.
        return true;
    }

    /// <param name="direction">1 is up, -1 down.</param>
    private void ScrollFontNotices(float direction)
    {
        // Goes on only with an overflow above zero: text that fits has nowhere to scroll, and the
        // division below needs the value.
        if (fontNoticesScroll.Overflow is not (> 0f and var overflow))
            return;
        // The position is a share of the overflow, so the way in units is divided by it. The
        // viewport is 472 high and a press moves 0.85 of that, about 401; with an overflow of 2000
        // the position changes by about 0.2.
        fontNoticesScroll.ScrollPosition += fontNoticesScroll.Rect.Height * direction * PageShare / overflow;
        PcGamepadSupport.SuppressCombatForCurrentFrame();
    }
}
