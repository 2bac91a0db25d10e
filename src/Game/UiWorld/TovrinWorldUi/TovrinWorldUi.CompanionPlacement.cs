namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    private void PlaceCompanionLabel(UiLabel label, Camera camera) { }
}
