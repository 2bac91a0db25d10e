namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The two buttons in the upper right corner, which open the menu and the settings for the mouse.</summary>
public sealed class CornerButtons : ScreenPanel
{
    private readonly UiButton pauseButton;
    private readonly UiLabel pauseText;

    public CornerButtons(TovrinRuntimeUi ui) : base(ui)
    {
        var color = new Color(0.1f, 0.13f, 0.22f, 0.94f);
        pauseButton = CreateButton("Pause", SafeRoot, color, out pauseText);
        pauseButton.Clicked += () => Ui.Pause.Toggle();
        SettingsButton = CreateButton("Settings", SafeRoot, color, out var label);
        label.Text = "설정";
        SettingsButton.Clicked += () => Ui.Settings.Toggle();
        WorldUi.RegisterEdgeGuidanceHud(pauseButton.Rect);
        WorldUi.RegisterEdgeGuidanceHud(SettingsButton.Rect);
    }

    public UiButton SettingsButton { get; }

    public bool Contains(UiSelectable? control) => control == pauseButton || control == SettingsButton;

    public override void Layout()
    {
        var scale = FittingScale(new(120f, 102f), smallestFont: 18f, SafeRoot.Size * 0.25f);
        pauseButton.Rect.Place(TopRight, new(-22f, -20f), new(120f, 48f));
        SettingsButton.Rect.Place(TopRight, new(-22f, -20f - 58f * scale), new(120f, 44f));
        pauseButton.Rect.Scale = SettingsButton.Rect.Scale = new(scale);
    }

    public override void Refresh()
    {
        pauseText.Text = IsMenuOpen ? "계속하기" : "메뉴";
        pauseButton.Owner.ActiveSelf = SettingsButton.Owner.ActiveSelf = IsCombatChromeShown && !Ui.Settings.IsOpen;
    }
}
