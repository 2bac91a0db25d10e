namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal string ResultSeedSelectionLabel { get; set; } = "다음 탐험 시드 변경";
    internal string ResultRestartSelectionLabel { get; set; } = "새 탐험 시작";

    /// <summary>Outlines that show only around the control that has the selection.</summary>
    internal List<UiOutline> PauseFocusOutlines { get; } = [];

    /// <summary>Leads the arrows from one control to the next. A missing target means no way there.</summary>
    public static void SetExplicitNavigation(
        UiSelectable? selectable, UiSelectable? up, UiSelectable? down, UiSelectable? left, UiSelectable? right)
    {
        if (selectable.Exists())
            selectable.Navigation = UiNavigation.Explicit(up, down, left, right);
    }

    /// <summary>Joins the usable choices of a row into a ring, each with the control below it.</summary>
    public static void ConfigureChoiceRow(UiButton[] choices, UiButton?[] below) { }
    public static string MenuSelectionLabel(string name) => name;

    public string SelectedActionLabel(UiSelectable selected) => MenuSelectionLabel(selected.Name);

    /// <summary>The panel that holds the gamepad's focus, if any.</summary>
    public UiRect? ActiveDecisionPanel() => null;

    /// <summary>Keeps a sensible control selected for the gamepad.</summary>
    private void MaintainGamepadFocus() { }

    private void BuildMenuSelectionMarker() { }
}
