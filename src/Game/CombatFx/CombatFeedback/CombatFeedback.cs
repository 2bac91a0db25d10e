/*
 * Keeps the volumes and the haptics switch in state shared by the whole app, and plays cues
 * through the component if the scene has one. Created puts the component into that state, reads
 * the settings, builds the sources and then applies the volumes; from then on Step mixes the
 * voices. Play and PlayAt find the component through TryGetInstance and do nothing without it,
 * while the setters change the state and save it in either case. Play uses the one local source,
 * PlayAt a voice with a place in the world.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Plays and mixes the fight's sounds, and rumbles the gamepad. Without this component in the scene no cue sounds; pulses, warning
/// events and the values that the HUD reads work all the same.
/// </summary>
public sealed partial class CombatFeedback : Component
{
    public const string MasterVolumeKey = "Tovrin.MasterVolume";
    public const string SfxVolumeKey = "Tovrin.SfxVolume";
    public const string MusicVolumeKey = "Tovrin.MusicVolume";
    public const string HapticsKey = "Tovrin.HapticsEnabled";
    /// <summary>
    /// Read as the fallback for SfxVolumeKey, so a volume stored here counts until SetSfxVolume
    /// writes the newer key.
    /// </summary>
    public const string LegacySfxVolumeKey = "Tovrin.CombatVolume";
    public const float DefaultMasterVolume = 1f;
    public const float DefaultSfxVolume = 0.8f;
    public const float DefaultMusicVolume = 0.35f;

    /// <summary>What holds whether or not the component exists. The chapters add to it.</summary>
    private sealed partial class Shared
    {
        /// <summary>
        /// Set by Created and may outlive its component, so read it through TryGetInstance, which
        /// checks that it still exists.
        /// </summary>
        public CombatFeedback? Service;
        public float Master = DefaultMasterVolume, Sfx = DefaultSfxVolume, Music = DefaultMusicVolume;
        public bool Haptics = true;
    }

    private static readonly PerApp<Shared> State = new();

    /// <summary>
    /// The sources are null until Created makes them.
    /// </summary>
    private AudioSource local = null!;
    private AudioSource localRuneResult = null!;
    private AudioSource ambience = null!;
    private readonly AudioSource[] runeContacts = new AudioSource[3]; // one for each role

    public static float MasterVolume => State.Value.Master;
    public static float SfxVolume => State.Value.Sfx;
    public static float MusicVolume => State.Value.Music;
    public static bool HapticsEnabled => State.Value.Haptics;

    /// <summary>Plays a cue once, everywhere alike.</summary>
    public static void Play(CombatCue cue, bool haptic = false)
    {
        // Returning here skips the pulse as well, so a cue that cannot play is not felt through
        // this flag either.
        if (TryGetInstance() is not { } service || !service.CanPlay(cue))
            return;
        var mix = CueMixProfile.For(cue);
        var share = cue == CombatCue.PartyRally ? ArenaShare : 1f; // its file is levelled for calls from the arena
        service.RegisterMix(mix);
        // All cues of Play share this source, so each one sets its own priority before it sounds.
        service.local.Priority = mix.Priority;
        service.local.PlayOneShot(service.GetClip(cue), mix.Volume * share);
        if (haptic)
            Pulse(CombatHaptic.Medium);
    }

    /// <summary>Plays a cue once at a place in the world.</summary>
    public static void PlayAt(CombatCue cue, Vector3 position, bool haptic = false)
    {
        if (TryGetInstance() is not { } service || !service.CanPlay(cue))
            return;
        var near = cue == CombatCue.BossPhase ? ArenaDistance : CombatNear; // its file is levelled to sound everywhere
        service.PlayOnVoice(cue, position, CombatBlend, near, CombatFar);
        if (haptic)
            Pulse(CombatHaptic.Medium); // felt also when too much sounds at once
    }

    public static void SetMasterVolume(float value)
    {
        var volume = SettingsValueSafety.FiniteRange(value, DefaultMasterVolume, 0f, 1f);
        // The volume belongs to the app's audio as a whole and not to single sources, so this
        // works without a component and needs no ApplyVolumes.
        State.Value.Master = App.Current.Audio.Volume = volume;
        SettingsPersistence.SetFloat(MasterVolumeKey, volume);
    }

    public static void SetSfxVolume(float value)
    {
        State.Value.Sfx = SettingsValueSafety.FiniteRange(value, DefaultSfxVolume, 0f, 1f);
        // Without a component only the state and the saved value change; Created reads the saved
        // value when one appears.
        TryGetInstance()?.ApplyVolumes();
        SettingsPersistence.SetFloat(SfxVolumeKey, SfxVolume);
    }

    public static void SetMusicVolume(float value)
    {
        State.Value.Music = SettingsValueSafety.FiniteRange(value, DefaultMusicVolume, 0f, 1f);
        TryGetInstance()?.ApplyVolumes();
        SettingsPersistence.SetFloat(MusicVolumeKey, MusicVolume);
    }

    public static void SetHaptics(bool enabled)
    {
        State.Value.Haptics = enabled;
        SettingsPersistence.SetInt(HapticsKey, enabled ? 1 : 0);
    }

    /// <summary>Loads the sounds of an attack's warning ahead. True when they are there.</summary>
    public static bool PrewarmBossWarning(NetworkEnemyAction action)
    {
        // False for other actions, and also for these two while the scene has no component.
        if (action is not (NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossFissure) || TryGetInstance() is not { } service)
            return false;
        service.Preload(EnemyAttackCatalog.Get(action).Cue);
        return true;
    }

    protected override void Created()
    {
        State.Value.Service = this;
        // Must come before the volumes are used: the next line and ApplyVolumes both take them
        // from the shared state that this fills.
        ReadSettings();
        App.Audio.Volume = MasterVolume;

        local = CreateSource("Local Combat Audio", 0f);
        localRuneResult = CreateSource("Local Boss Rune Result Audio", 0f);
        for (var i = 0; i < runeContacts.Length; i++)
            runeContacts[i] = CreateSource($"Boss Rune Contact Audio {i + 1}", 0.92f);
        ambience = CreateSource("Rift Temple Ambience", 0f);
        ambience.Loop = true;
        // CreateAmbience runs only when LoadAmbience gives null.
        ambience.Clip = LoadAmbience(App.Assets) ?? CreateAmbience(App.IsMobile);
        CreateVoices();
        // Writes to the sources made above, so an earlier call would fail on null.
        ApplyVolumes();
        ambience.Play();
    }

    /// <summary>
    /// Takes Clock.UnscaledDelta instead of dt, so the mix does not follow a slowed or stopped game
    /// clock.
    /// </summary>
    protected override void Step(float dt) => MixVoices(Clock.UnscaledDelta);

    private static void ReadSettings()
    {
        var shared = State.Value;
        shared.Master = SettingsPersistence.ReadFloat(MasterVolumeKey, DefaultMasterVolume, 0f, 1f);
        // The value under the legacy key becomes the default for the newer one. With 0.5 stored
        // there and nothing under SfxVolumeKey, Sfx is 0.5; once the newer key holds 0.7, the old
        // value no longer counts.
        var legacy = SettingsPersistence.ReadFloat(LegacySfxVolumeKey, DefaultSfxVolume, 0f, 1f);
        shared.Sfx = SettingsPersistence.ReadFloat(SfxVolumeKey, legacy, 0f, 1f);
        shared.Music = SettingsPersistence.ReadFloat(MusicVolumeKey, DefaultMusicVolume, 0f, 1f);
        // Exactly 1 means on, and a missing key reads as 1. Another stored number turns the
        // haptics off.
        shared.Haptics = SettingsPersistence.ReadInt(HapticsKey, 1) == 1;
    }

    /// <summary>The service, if the scene has one.</summary>
    private static CombatFeedback? TryGetInstance()
    {
        var shared = State.Value;
        // Searches the scene only when the remembered component is gone, and remembers what it
        // finds. While the scene has none, the search runs again on each call.
        if (!shared.Service.Exists())
            shared.Service = App.Current.Scene.First<CombatFeedback>();
        return shared.Service;
    }

    /// <summary>
    /// The blend also sets the priority: the rune contacts at 0.92 get 128, the sources at 0 get
    /// 64. Play later replaces that of the local source with the priority of the cue.
    /// </summary>
    private AudioSource CreateSource(string name, float spatialBlend)
    {
        var source = Scene.Create<AudioSource>(name, Owner);
        (source.SpatialBlend, source.Priority) = (spatialBlend, spatialBlend > 0f ? 128 : 64);
        (source.MinDistance, source.MaxDistance) = (CombatNear, CombatFar);
        return source;
    }

    private void ApplyVolumes()
    {
        local.Volume = localRuneResult.Volume = SfxVolume;
        foreach (var contact in runeContacts)
            contact.Volume = SfxVolume;
        // Mixes with no time passed, so new volumes need not wait for the next Step.
        MixVoices(0f);
    }
}
