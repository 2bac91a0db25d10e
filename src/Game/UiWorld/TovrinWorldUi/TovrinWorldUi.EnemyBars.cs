namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    private void UpdateEnemyBars() { }
}
