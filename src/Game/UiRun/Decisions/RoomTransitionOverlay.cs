/*
 * Builds a hidden dialog with a title, a description and a fixed status line, then lets Refresh
 * show it for as long as the game reports a room transition. It takes no input and keeps no timer:
 * the room and the remaining time are read from Game at each Refresh, so the countdown moves only
 * as often as that is called.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>Names the next room while the party passes the gate.</summary>
public sealed class RoomTransitionOverlay : ScreenPanel
{
    private readonly UiLabel roomTransitionTitleText;
    private readonly UiLabel roomTransitionBodyText;

    public RoomTransitionOverlay(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateDialog("Room Transition", SafeRoot, new(0.018f, 0.025f, 0.075f, 0.96f));
        Root.Size = new(760f, 230f);
        roomTransitionTitleText = CreateText("Room Title", Root, 32, TextAlignment.MiddleCenter, Color.White);
        roomTransitionTitleText.Rect.Place(TopCenter, new(0f, -34f), new(690f, 52f));
        roomTransitionBodyText = CreateText("Room Description", Root, 19, TextAlignment.MiddleCenter, new(0.75f, 0.82f, 0.96f));
        roomTransitionBodyText.Rect.Place(Center, new(0f, -12f), new(680f, 86f));
        var gate = CreateText("Gate Status", Root, DecisionScreen.DecisionPrint, TextAlignment.MiddleCenter, new(0.48f, 0.9f, 1f));
        gate.Text = "균열 관문 동기화 중";
        gate.Rect.Place(BottomCenter, new(0f, 18f), new(650f, 30f));
        Root.Owner.ActiveSelf = false;
    }

    public override void Refresh()
    {
        Root.Owner.ActiveSelf = Game.IsUnderWay && Game.IsRoomTransitioning;
        // While hidden, neither the layout nor the texts are brought up to date.
        if (!Root.Owner.ActiveSelf)
            return;
        Fit(Root, DecisionScreen.DecisionPrint, SideMargin, SideMargin, Ui.Party.Root);
        roomTransitionTitleText.SetText(FrameText.Of($"구역 {Game.Wave}  ·  {Game.CurrentRoomKoreanName}"));
        // 62% of the way from white to the room's colour, so a dark room colour still gives a
        // fairly light title.
        roomTransitionTitleText.Color = Color.Lerp(Color.White, Game.CurrentRoomColor, 0.62f);
        // The time has one decimal: 2.5 seconds left reads "2.5초 뒤 진입".
        roomTransitionBodyText.SetText(
            FrameText.Of($"{Game.CurrentRoomDescription}\n{Game.RoomRisk(Game.CurrentRoom)}  ·  {Game.RoomTransitionRemaining:0.0}초 뒤 진입"));
    }
}
