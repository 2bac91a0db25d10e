namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    public bool BossCombatHudActive => false;

    private void UpdateBossHud() { }

    private void UpdateBossPhaseBanner() { }

    private void UpdateObjectiveHud() { }
}
