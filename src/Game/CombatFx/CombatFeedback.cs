namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The voice of the fight: plays the cues, mixes them, and shakes controllers and phones. Without this component in the scene
/// every request passes in silence.
/// </summary>
public sealed partial class CombatFeedback : Component
{
    public const string MasterVolumeKey = "Tovrin.MasterVolume";
    public const string SfxVolumeKey = "Tovrin.SfxVolume";
    public const string MusicVolumeKey = "Tovrin.MusicVolume";
    public const string HapticsKey = "Tovrin.HapticsEnabled";
    public const string LegacySfxVolumeKey = "Tovrin.CombatVolume";
    public const float DefaultMasterVolume = 1f;
    public const float DefaultSfxVolume = 0.8f;
    public const float DefaultMusicVolume = 0.35f;

    /// <summary>What holds whether or not the component exists.</summary>
    private sealed class Shared
    {
        public float Master = DefaultMasterVolume, Sfx = DefaultSfxVolume, Music = DefaultMusicVolume;
        public bool Haptics = true;
        public event Action<EnemyWarningAudioEvent>? WarningRaised;
        public void Raise(EnemyWarningAudioEvent warning) => WarningRaised?.Invoke(warning);
    }

    private static readonly PerApp<Shared> State = new();

    public static float MasterVolume => State.Value.Master;
    public static float SfxVolume => State.Value.Sfx;
    public static float MusicVolume => State.Value.Music;
    public static float Volume => SfxVolume;
    public static bool HapticsEnabled => State.Value.Haptics;

    /// <summary>Plays a cue once, everywhere alike.</summary>
    public static void Play(CombatCue cue, bool haptic = false) { }

    /// <summary>Plays a cue once at a place in the world.</summary>
    public static void PlayAt(CombatCue cue, Vector3 position, bool haptic = false) { }
    public static void SetMasterVolume(float value) { }
    public static void SetSfxVolume(float value) { }
    public static void SetMusicVolume(float value) { }
    public static void SetVolume(float value) => SetSfxVolume(value);

    public static void SetHaptics(bool enabled) { }

    /// <summary>Loads the sounds of an attack's warning ahead. True when they are there.</summary>
    public static bool PrewarmBossWarning(NetworkEnemyAction action) => false;
}
