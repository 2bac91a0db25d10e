namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Greys the label of a button that cannot be pressed. On a dark panel a darker fill alone does not tell.</summary>
public sealed class DimWhenDisabled : Component
{
    private static readonly Color DisabledTint = new(0.34f, 0.36f, 0.44f);
    private static readonly Color DisabledInk = new(0.52f, 0.57f, 0.69f);

    private UiButton button = null!;
    private UiLabel label = null!;

    public static void Apply(UiButton button, UiLabel label)
    {
        button.Tints = button.Tints with { Disabled = DisabledTint };
        var dimmer = button.Add<DimWhenDisabled>();
        (dimmer.button, dimmer.label) = (button, label);
    }

    protected override void LateStep(float dt) => label.Color = button.IsInteractable ? Color.White : DisabledInk;
}
