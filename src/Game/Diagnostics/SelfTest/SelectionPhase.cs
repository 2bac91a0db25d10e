/*
 * Checks the showcase's selection controls in one verdict: the Korean titles, the prompt that
 * follows the selected control, and, if asked, the layout of a small window. ShowcaseSmoke runs
 * these steps before its other phases and reads Ready at the end. The showcase must be open by
 * then, and the expected texts are Korean, so the game must run in that language. A failed check
 * is logged and the steps go on, but a widget that cannot be found throws and ends the whole run.
 */
namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>The prompt names the selected control, and the showcase fits a small window. Leaves a screenshot.</summary>
internal sealed class SelectionPhase(TovrinRuntimeUi ui) : SelfTestScript(ui)
{
    private const int CompactWidth = 960, CompactHeight = 540;
    private const float LeastCompactScale = 1.25f; // dialogs grow in a small window, so that they can be read
    private const float CompactMargin = 12f; // pixels
    private const float ResizeSeconds = 0.75f;

    private static readonly (string Control, string Label)[] Labels =
    [
        ("Ridu Showcase", "루미 캐릭터"),
        ("Zidu Lineup Select", "브람 선택"),
        ("Eclipse Showcase", "월식 외형 미리보기"),
        ("Showcase Attack", "공격 동작"),
        ("Rotate Right", "오른쪽 회전"),
        ("Start Selected Hero", "선택한 캐릭터로 원정 시작"),
    ];

    public Verdict Ready { get; } = new();

    public override IEnumerable<Wait> Steps()
    {
        var isCompact = App.Options.HasArgument("-tovrinShowcaseCompactSelectionCapture");
        // Read before the resize, because the last step requests these values again.
        var (width, height, mode) = (App.Screen.Width, App.Screen.Height, App.Screen.Mode);
        if (isCompact)
        {
            App.Screen.Request(CompactWidth, CompactHeight, WindowMode.Window); // the shell follows with its layout
            yield return Wait.RealSeconds(ResizeSeconds);
        }

        // The lookup includes inactive widgets, so this compares titles and says nothing about
        // whether a control is visible.
        foreach (var (control, label) in Labels)
            Ready.Require(Widget<UiButton>(control).Title == label);
        Widget<UiButton>("Start Selected Hero").Select();
        yield return Wait.NextFrame;

        var (row, prompt) = (Ui.Marker.PromptRow, Ui.Marker.Prompt);
        Ready.Require(IsShown(row) && prompt.Text.Contains("선택한 캐릭터로 원정 시작"));
        Ready.Require(TouchControls.MobileTextFits(prompt));
        if (isCompact)
            CheckCompactLayout(row.ScreenRect);
        SaveScreen(Path.Combine(DevelopmentStorageScope.PersistentPath, $"showcase-korean-selection{(isCompact ? "-960" : "")}.png"));
        // The picture is taken only when this frame has been drawn. Without the wait it could show
        // the toggle selected below.
        yield return Wait.NextFrame;

        var toggle = Widget<UiButton>("Party Lineup Toggle");
        toggle.Select();
        yield return Wait.NextFrame;
        // The toggle stays selected from here on, so its prompt must change with its title. It
        // names what a press would do: "함께 보기" with the lineup off, "한 명 보기" with it on.
        Ready.Require(prompt.Text.Contains("함께 보기"));
        Showcase.SetShowcaseLineup(true);
        yield return Wait.NextFrame;
        Ready.Require(toggle.Title == "한 명 보기" && prompt.Text.Contains("한 명 보기"));
        // The next phase starts with the single hero again.
        Showcase.SetShowcaseLineup(false);

        if (isCompact)
        {
            App.Screen.Request(width, height, mode);
            yield return Wait.RealSeconds(ResizeSeconds);
        }
    }

    private void CheckCompactLayout(Rect promptRow)
    {
        var panel = Showcase.Root.ScreenRect;
        Ready.Require((App.Screen.Width, App.Screen.Height) == (CompactWidth, CompactHeight));
        Ready.Require(Showcase.Root.Scale.X >= LeastCompactScale);
        // With a prompt row that ends at 60, the panel must start beyond 72, and it must end at
        // 528 or before (540 - 12).
        Ready.Require(panel.Y > promptRow.Max.Y + CompactMargin && panel.Max.Y <= CompactHeight - CompactMargin);
        Ready.Require(panel.X >= CompactMargin && panel.Max.X <= CompactWidth - CompactMargin);
        Ready.Require(Fits("Role Detail"));
        Ready.Require(Fits("Rotation Hint"));
        Ready.Require(Fits("Party Lineup Toggle"));
        Ready.Require(Fits("Expedition Confirmation Input Lock"));
    }

    /// <summary>The Korean text must fit as it is written. A translation may wrap and shrink.</summary>
    private bool Fits(string widget)
    {
        var label = Widget<UiLabel>(widget);
        // Other languages are measured at the font size actually shown and wrapped at the label's
        // width, so only too great a height fails.
        return GameLocalization.Current == GameLanguage.Korean
            ? TouchControls.MobileTextFits(label)
            : App.Ui.Measure(label.ShownText, label.Style with { Size = label.ShownFontSize }, label.Rect.Width).Height <= label.Rect.Height;
    }
}
