/*
 * Builds one row for each entry of GraphicsChoices: a caption, and a button that carries the
 * present value as its label. A press runs the entry's action and then refreshes the display
 * confirmation; the label is not written there but in Refresh, which reads the values and the save
 * status anew. The settings navigation takes Buttons by row number, so the order of the table
 * counts beyond this class.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The left column of the settings, on desktop only: each press takes the next choice.</summary>
public sealed class GraphicsColumn : ScreenPanel
{
    /// <summary>
    /// The arrays here take their length from this table, but the settings navigation names rows 0
    /// to 5 and has a list of six neighbours for them. A row added or removed has to be followed
    /// there, or an index runs out of range.
    /// </summary>
    private static readonly (string Label, Action Next, Func<string> Value)[] GraphicsChoices =
    [
        ("화질", DesktopGraphicsSettings.CycleQuality, static () => DesktopGraphicsSettings.QualityLabel),
        ("해상도", DesktopGraphicsSettings.CycleResolution, static () => DesktopGraphicsSettings.ResolutionLabel),
        ("화면 모드", DesktopGraphicsSettings.CycleDisplayMode, static () => DesktopGraphicsSettings.DisplayLabel),
        ("수직 동기화", DesktopGraphicsSettings.ToggleVSync, static () => DesktopGraphicsSettings.VSyncLabel),
        ("계단 현상 완화", DesktopGraphicsSettings.CycleMsaa, static () => DesktopGraphicsSettings.MsaaLabel),
        ("렌더링 배율", DesktopGraphicsSettings.CycleRenderScale, static () => DesktopGraphicsSettings.RenderScaleLabel),
    ];

    private readonly UiLabel[] graphicsSettingTexts = new UiLabel[GraphicsChoices.Length];
    private readonly UiLabel graphicsSaveHintText;

    public GraphicsColumn(TovrinRuntimeUi ui, UiRect panel) : base(ui)
    {
        var column = Root = CreateRect("PC Graphics Settings", panel);
        column.Place(Center, new(-SettingsScreen.ColumnOffset, 0f), new(SettingsScreen.ColumnWidth, SettingsScreen.SettingsHeight));
        var title = CreateText("Graphics Title", column, 22, TextAlignment.MiddleCenter, SettingsScreen.ColumnTitleColor);
        title.Text = "화면 · 그래픽";
        title.Rect.Place(TopCenter, new(0f, -15f), new(300f, 34f));
        for (var i = 0; i < GraphicsChoices.Length; i++)
        {
            var (name, next, _) = GraphicsChoices[i];
            var label = CreateText(name + " Label", column, 16, TextAlignment.MiddleLeft, new(0.68f, 0.76f, 0.92f));
            label.Text = name;
            // Rows are 82 apart: row 0 has its caption at -65 and its button at -96, row 5 at -475
            // and -506.
            label.Rect.Place(TopCenter, new(0f, -65f - 82f * i), new(340f, 24f));
            var button = CreateButton(name + " Button", column, new(0.12f, 0.2f, 0.36f, 0.96f), out graphicsSettingTexts[i]);
            Buttons[i] = button;
            button.Rect.Place(TopCenter, new(0f, -96f - 82f * i), new(340f, 44f));
            // The action is declared inside the loop body, so each handler keeps that of its own
            // row.
            button.Clicked += () =>
            {
                next();
                Ui.DisplayConfirmation.RefreshDisplayConfirmation();
            };
        }

        graphicsSaveHintText = CreateText("Graphics Hint", column, 14, TextAlignment.MiddleCenter, SettingsScreen.NoteColor);
        graphicsSaveHintText.Rect.Place(BottomCenter, new(0f, 22f), new(390f, 24f));
    }

    /// <summary>
    /// Created before the constructor's body runs, which fills it row by row.
    /// </summary>
    public UiButton[] Buttons { get; } = new UiButton[GraphicsChoices.Length];
    public static int Rows => GraphicsChoices.Length;

    /// <summary>In every frame: the picture may be fitted to a slow machine while the player reads its settings.</summary>
    public override void Refresh()
    {
        for (var i = 0; i < GraphicsChoices.Length; i++)
            graphicsSettingTexts[i].Text = GraphicsChoices[i].Value();
        graphicsSaveHintText.Text = SettingsPersistence.StatusText;
        // The hint takes the trouble color for as long as a save is pending.
        graphicsSaveHintText.Color = SettingsPersistence.HasPending ? TroubleColor : new(0.62f, 0.68f, 0.82f);
    }
}
