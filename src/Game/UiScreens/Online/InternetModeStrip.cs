namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Under the session strip: the switch between direct play and rooms on the relay.</summary>
public sealed class InternetModeStrip : ScreenPanel
{
    private const float WidthOfButton = 262f; // with its margins

    private readonly UiLabel internetModeText, hint;

    public InternetModeStrip(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Internet Mode", SafeRoot, new(0.025f, 0.035f, 0.1f, 0.9f));
        Root.Height = 48f;
        Button = SessionStrip.CreateSessionButton("Internet Mode Toggle", Root, "", new(0.12f, 0.32f, 0.4f),
            static session => session.UsePrivateRelay(!session.UsesPrivateRelay), "인터넷 협동 전환");
        Button.Rect.Place(MiddleLeft, new(8f, 0f), new(246f, 34f));
        internetModeText = Button.Owner.GetInChildren<UiLabel>()!;
        hint = CreateText("Private Internet Hint", Root, SessionStrip.Print, TextAlignment.MiddleLeft, new(0.72f, 0.8f, 0.95f));
        hint.Text = "방 만들기 → 방 코드 복사 → 친구가 코드 입력 후 참가";
        hint.Rect.Place(MiddleLeft, new(268f, 0f), new(658f, 36f));
        Root.Owner.ActiveSelf = false;
    }

    public UiButton Button { get; }

    public override void Watch()
    {
        // An invite takes its place for as long as it waits for an answer.
        Root.Owner.ActiveSelf = IsShown(Ui.SessionStrip.Root) && Game.ChoosingHero && !Ui.Hub.IsOpen && !Ui.Showcase.IsOpen && !IsMenuOpen
            && NetworkSession is not { HasPendingInvite: true };
        if (!Root.Owner.ActiveSelf)
            return;
        hint.Enabled = NetworkSession is { UsesPrivateRelay: true }; // directly, one joins by an address
        Root.Width = hint.Enabled ? SessionStrip.Width : WidthOfButton;
        Ui.SessionStrip.PlaceBelow(Root, Ui.SessionStrip.Root);
        Button.IsInteractable = NetworkSession != null && !Game.IsInSession;
        internetModeText.Text = hint.Enabled ? "인터넷 협동 켜짐" : "인터넷 협동 켜기";
    }
}
