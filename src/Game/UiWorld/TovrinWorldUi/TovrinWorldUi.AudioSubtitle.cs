namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    private void OnEnemyWarningAudio(EnemyWarningAudioEvent warning) { }

    private void UpdateAudioSubtitle() { }
}
