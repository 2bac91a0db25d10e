/*
 * Builds the objective panel once and, on each Update, rewrites its visibility, texts, colours,
 * bar and height from the game's objective state. EncounterColumn passes in whether the boss panel
 * is shown, so that panel has to be updated first; afterwards it positions Root by the height that
 * Update left. Hiding only switches Root's owner off, and the next Update decides anew.
 */
namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The goal of the room, and how far the party has come.</summary>
internal sealed class ObjectivePanel
{
    private static readonly Color StatusColor = new(0.82f, 0.88f, 1f);

    private readonly OverlayCanvas canvas;
    private readonly LocalizedUiText title, status;
    private readonly UiImage fill;

    public ObjectivePanel(OverlayCanvas canvas)
    {
        this.canvas = canvas;
        Root = OverlayCanvas.CreatePanel("Encounter Objective", canvas.Root, new(0.018f, 0.035f, 0.075f, 0.94f)).Rect;
        Root.Place(OverlayCanvas.TopCenter, Vector2.Zero, new(540f, 62f));
        title = canvas.CreateText("Objective Title", Root, 18, new(0.4f, 0.9f, 1f), TextAlignment.MiddleLeft);
        title.Font = TovrinUiFonts.Emphasis;
        status = canvas.CreateText("Objective Status", Root, 16, StatusColor, TextAlignment.MiddleLeft);
        var track = EncounterColumn.CreateTrack("Objective Progress", Root, new(0.025f, 0.07f, 0.12f), 9f, new(512f, 12f));
        fill = OverlayCanvas.CreateFill("Objective Fill", track, Color.White, 1f);
        // Registered as Encounter, so the phase banner's search keeps off it while it is shown.
        canvas.Hud.Register(HudKind.Encounter, Root);
    }

    public UiRect Root { get; }
    public bool IsShown => Root.Owner.ActiveSelf;

    public void Hide() => Root.Owner.ActiveSelf = false;

    /// <param name="bossHudActive">The boss's own panel already says that it is to be hunted.</param>
    public void Update(bool bossHudActive)
    {
        var game = canvas.Game;
        var code = game.ObjectiveStatus;
        var isHunt = game.ObjectiveType == EncounterObjectiveType.HuntBoss;
        // Of a hunt, only the status that repeats the boss panel hides this one; "FLOOR RUPTURE"
        // still appears beside a shown boss.
        Root.Owner.ActiveSelf = !code.IsEmpty // a guest enters the room shortly before it hears of the goal
            && !(isHunt && bossHudActive && code.StartsWith("TRACK AND DEFEAT"));

        var isFirstLesson = game.Wave == 1 && game.ObjectiveType == EncounterObjectiveType.SealRifts;
        title.SetText(isFirstLesson ? EncounterObjectiveText.FirstRoomGoal : EncounterObjectiveText.Title(game.ObjectiveType, game.BossKoreanName));
        // The idle text holds only while progress is 0; at 0.01 the ordinary status is back.
        status.SetText(isFirstLesson && game.ObjectiveProgress <= 0f && code is EncounterObjectiveText.FirstSealIdleSource
            ? EncounterObjectiveText.FirstSealIdleStatus
            : EncounterObjectiveText.Status(code));
        // Set on each pass, since the danger colour would otherwise outlast the rupture.
        status.Color = isHunt && code.StartsWith("FLOOR RUPTURE")
            ? AccessibilitySettings.SemanticColor(SemanticColorPurpose.Danger)
            : StatusColor;
        fill.Fill = Maths.Clamp01(game.ObjectiveProgress);
        // Completion is tested first, so a finished goal turns green in wave 2 as well.
        fill.Color = game.ObjectiveProgress >= 1f ? new(0.3f, 1f, 0.68f) : game.Wave == 2 ? new(0.42f, 0.62f, 1f) : new(0.24f, 0.85f, 1f);
        (title.FontSize, status.FontSize) = (canvas.DesktopSize(17, 28), canvas.DesktopSize(15, 28));
        // Comes after the font sizes, because the height is measured from the texts. At their
        // least heights, 7 + 25 + 2 + 24 + 28 gives just the minimum of 86.
        EncounterColumn.LayoutEncounterPanel(Root, title, status, inset: 14f, top: 7f, footer: 28f, minimumHeight: 86f);
    }
}
