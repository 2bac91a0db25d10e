namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    private void UpdateBossTargetIndicator() { }

    private void UpdateBossRuneAdaptOffscreen() { }

    private void UpdateBossRecoveryResumeOffscreen() { }

    private void UpdateBossRuneLaneGuidance() { }
}
