/*
 * Supplies the audio clip for each combat cue and for the temple's ambience. GetClip is the way in
 * for playback: it looks in the clips array, then asks Assets for a packaged file, then has
 * CreateCue build a tone from the cue's CueProfile, and keeps the result for later plays. Preload
 * takes the same path before the sound is needed. The ambience has its own pair, LoadAmbience and
 * CreateAmbience, and the caller chooses between them. Both generators are plain arithmetic on the
 * sample index, so the same arguments give the same sound.
 */
namespace Pellwicks.Tovrin.CombatFx;

// Where the sounds come from: the packaged file of a cue's name or, without one, a tone made here.
public sealed partial class CombatFeedback
{
    /// <summary>
    /// Scales the generated tones only, not packaged files. The mix in CreateCue peaks at 1.32,
    /// with no noise and both sines at their top, so a sample stays within 1.32 * 0.44 = 0.58 and
    /// cannot clip.
    /// </summary>
    public const float CueAmplitude = 0.44f;
    /// <summary>
    /// The parts of the hum add up to at most 0.42 + 0.2 + 0.115 = 0.735, so its samples stay
    /// within about 0.2, well below the cues that must be heard over it.
    /// </summary>
    public const float AmbienceAmplitude = 0.275f;

    /// <summary>
    /// The time a tone takes to rise from silence, 529 samples at 44100 Hz. Starting at full level
    /// would click. It must stay shorter than the shortest Duration in the table, 0.055 s, or that
    /// cue never reaches its level.
    /// </summary>
    private const float AttackSeconds = 0.012f;
    /// <summary>
    /// Both hum tones must finish whole cycles in this time to meet their own start: 43 Hz makes
    /// 344 cycles in 8 s and 64.5 Hz makes 516. Another length keeps that only if it is a multiple
    /// of 2 s.
    /// </summary>
    private const float AmbienceSeconds = 8f;

    /// <summary>
    /// Indexed by the cue's number, null until GetClip first needs it. The length is the count of
    /// cues, so the enum's values must run from 0 without gaps or the index leaves the array.
    /// </summary>
    private readonly AudioClip?[] clips = new AudioClip?[CueCount];

    /// <summary>Reads all sounds on another thread.</summary>
    public static void ReadSoundsAhead(Assets assets) => Task.Run(() =>
    {
        // The clips returned here are dropped and the clips array stays empty; GetClip asks Assets
        // again when a cue is needed. No tones are generated on this path.
        foreach (var cue in Enum.GetValues<CombatCue>())
            Load(assets, cue);
    });

    /// <summary>
    /// Null means there is no clip to use. Unlike GetClip, this does not fall back to a generated
    /// sound, so the caller has to handle null.
    /// </summary>
    internal static AudioClip? LoadAmbience(Assets assets) => assets.Load("Audio/RiftTempleAmbience", AudioClip.FromFile);

    /// <summary>
    /// The enum member's name is the file name: RiduImpact is looked up as Audio/RiduImpact.
    /// Renaming a member without its file raises no error here, because GetClip then quietly uses
    /// the generated tone.
    /// </summary>
    private static AudioClip? Load(Assets assets, CombatCue cue) => assets.Load($"Audio/{cue}", AudioClip.FromFile);

    /// <summary>
    /// The first request for a cue loads or computes it on the calling thread, later ones only read
    /// the array. PlayLate also takes the clip's length from here to judge whether a late sound is
    /// already over, so a file of another length changes which late events are heard.
    /// </summary>
    private AudioClip GetClip(CombatCue cue) => clips[(int)cue] ??= Load(App.Assets, cue) ?? CreateCue(cue, App.IsMobile);

    /// <summary>
    /// Fills the clips array as a side effect, so the first real play of the cue neither loads nor
    /// generates anything.
    /// </summary>
    private void Preload(CombatCue cue) => App.Audio.Preload(GetClip(cue));

    /// <summary>A short tone that glides, with some noise. It sounds the same on every machine.</summary>
    public static AudioClip CreateCue(CombatCue cue, bool isMobile)
    {
        // Cues without a row of their own get the table's default, so every cue value yields a
        // sound.
        var profile = CueProfile.For(cue);
        // Half the rate on mobile halves the samples to compute and hold: Attack, 0.11 s long,
        // takes 2426 instead of 4851.
        var rate = isMobile ? 22050 : 44100;
        var samples = new float[(int)MathF.Ceiling(profile.Duration * rate)];
        // The index of the last sample, so that progress ends at exactly 1 and the envelope at 0.
        // The lower bound of 1 avoids dividing zero by zero when there is a single sample.
        var last = MathF.Max(samples.Length - 1, 1f);
        // The seed depends only on the cue's number: 17 for cue 0, 7936 for cue 1. Each cue thus
        // has its own noise, the same in every run, but renumbering the enum changes it.
        var chance = (uint)cue * 7919u + 17u;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / rate;
            var progress = i / last;
            // Tau is already included, so this is in radians per second and t times it is the
            // phase in radians.
            var pitch = profile.Frequency * (1f + profile.PitchSweep * progress) * MathF.Tau;
            // The second partial lies at 1.51 times the first, not at a whole multiple, which
            // gives a rough, metallic colour rather than a clean musical note. Together they reach
            // at most 1.32.
            var tone = MathF.Sin(t * pitch) + 0.32f * MathF.Sin(t * pitch * 1.51f);
            // A linear congruential generator that relies on uint overflow wrapping around; in a
            // checked context it would throw. It steps once per sample, so the noise depends on
            // the sample's index and not on time.
            chance = chance * 1664525u + 1013904223u;
            // Dropping the 9 low bits, the least random ones of such a generator, leaves 23, which
            // a float holds exactly. Their largest value is 8388607, so the result runs from -1 to
            // 1.
            var noise = (chance >> 9) / 8388607f * 2f - 1f;
            // Rise times fall. For Attack at 6 ms the rise is 0.5 and the fall 0.945 to the power
            // 1.6, about 0.91, which gives 0.46. After 12 ms only the fall counts. The first and
            // last samples are 0, which needs a ReleasePower above 0.
            var envelope = Maths.Clamp01(t / AttackSeconds) * MathF.Pow(1f - progress, profile.ReleasePower);
            // Noise and tone share one whole, so raising Noise lowers the tone and the peak does
            // not grow.
            samples[i] = envelope * (profile.Noise * noise + (1f - profile.Noise) * tone) * CueAmplitude;
        }

        return new($"Tovrin_{cue}", samples, rate);
    }

    /// <summary>The temple's hum, eight seconds that repeat.</summary>
    public static AudioClip CreateAmbience(bool isMobile)
    {
        // Lower rates than for cues are enough, as each part of the hum stays below 200 Hz. Eight
        // seconds make 256000 samples, or 128000 on mobile.
        var rate = isMobile ? 16000 : 32000;
        var samples = new float[(int)(rate * AmbienceSeconds)];
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / rate;
            // A faint tone around 172 Hz whose level and pitch drift slowly. The level starts at
            // 0.08 and is highest, 0.115, after about 6.3 s.
            var wind = (0.08f + 0.035f * MathF.Sin(0.25f * t)) * MathF.Sin(t * (172f + 3f * MathF.Sin(0.5f * t)) * MathF.Tau);
            // The two constants are 43 Hz and 64.5 Hz in radians per second, a ratio of 2 to 3.
            // Change them together with AmbienceSeconds, which relies on whole cycles.
            samples[i] = (0.42f * MathF.Sin(t * 270.17697f) + 0.2f * MathF.Sin(t * 405.26547f) + wind) * AmbienceAmplitude;
        }

        return new("Tovrin_RiftTempleAmbience", samples, rate);
    }

    /// <param name="Frequency">Hertz at the start.</param>
    /// <param name="Duration">Seconds.</param>
    /// <param name="PitchSweep">How much higher the tone ends, in parts of its frequency.</param>
    /// <param name="Noise">The share of noise, 0 to 1. The tone has the rest.</param>
    /// <param name="ReleasePower">Larger values fade faster.</param>
    public readonly record struct CueProfile(float Frequency, float Duration, float PitchSweep, float Noise, float ReleasePower)
    {
        /// <summary>
        /// CreateCue reads this only when a cue has no packaged file, so editing a row is not heard
        /// for cues that have one. Duration also limits late plays of a generated tone: at 0.055 s,
        /// RiduFootstep counts as over from an age of 0.045 s.
        /// </summary>
        public static CueProfile For(CombatCue cue) => cue switch
        {
            // pitch, length, sweep, noise, release
            CombatCue.Attack => new(170f, 0.11f, -0.2f, 0.28f, 1.6f),
            CombatCue.RiduAttack => new(310f, 0.12f, 0.46f, 0.2f, 1.55f),
            CombatCue.RiduAttackAccent => new(920f, 0.075f, -0.58f, 0.08f, 1.9f),
            CombatCue.RiduImpact => new(240f, 0.11f, 0.62f, 0.26f, 1.45f),
            CombatCue.RiduFinisher => new(430f, 0.22f, 0.72f, 0.2f, 1.15f),
            CombatCue.ZiduAttack => new(78f, 0.24f, -0.28f, 0.5f, 1.25f),
            CombatCue.ZiduAttackAccent => new(132f, 0.12f, -0.52f, 0.68f, 1.5f),
            CombatCue.ZiduImpact => new(54f, 0.3f, -0.22f, 0.48f, 1.05f),
            CombatCue.NoxAttack => new(710f, 0.18f, -0.32f, 0.1f, 1.35f),
            CombatCue.NoxAttackAccent => new(1180f, 0.14f, -0.62f, 0.05f, 1.45f),
            CombatCue.NoxImpact => new(560f, 0.28f, -0.68f, 0.14f, 1.1f),
            CombatCue.Dash => new(390f, 0.14f, 0.65f, 0.2f, 1.4f),
            CombatCue.PerfectDodge => new(760f, 0.2f, 0.92f, 0.08f, 1.05f),
            CombatCue.GuardImpact => new(118f, 0.28f, -0.45f, 0.62f, 1.12f),
            CombatCue.AegisImpact => new(980f, 0.34f, -0.72f, 0.08f, 0.92f),
            CombatCue.RiduSkill => new(560f, 0.24f, 0.45f, 0.12f, 1.2f),
            CombatCue.ZiduSkill => new(105f, 0.3f, -0.12f, 0.38f, 1.4f),
            CombatCue.NoxSkill => new(690f, 0.26f, -0.38f, 0.16f, 1.3f),
            CombatCue.HeroLaunchRidu => new(740f, 0.42f, 0.88f, 0.06f, 0.82f),
            CombatCue.HeroLaunchZidu => new(92f, 0.5f, 0.62f, 0.42f, 0.88f),
            CombatCue.HeroLaunchNox => new(520f, 0.46f, -0.58f, 0.12f, 0.9f),
            CombatCue.Hit => new(82f, 0.13f, -0.35f, 0.52f, 1.7f),
            CombatCue.DownedImpact => new(58f, 0.28f, -0.42f, 0.68f, 1.12f),
            CombatCue.ReviveRise => new(420f, 0.3f, 0.82f, 0.08f, 0.92f),
            CombatCue.ReviveGuardEnding => new(680f, 0.22f, -0.72f, 0.12f, 1.12f),
            CombatCue.ReviveBreakMove => new(260f, 0.12f, -0.62f, 0.16f, 1.5f),
            CombatCue.ReviveBreakAction => new(410f, 0.15f, -0.72f, 0.24f, 1.35f),
            CombatCue.ReviveBreakHit => new(92f, 0.22f, -0.48f, 0.58f, 1.18f),
            CombatCue.RiduFootstep => new(185f, 0.055f, -0.25f, 0.74f, 2.4f),
            CombatCue.ZiduFootstep => new(62f, 0.095f, -0.18f, 0.82f, 2.1f),
            CombatCue.NoxFootstep => new(125f, 0.07f, 0.12f, 0.68f, 2.3f),
            CombatCue.EnemyMeleeWindup => new(145f, 0.2f, -0.2f, 0.4f, 1.2f),
            CombatCue.EnemyRuneCast => new(610f, 0.25f, 0.52f, 0.12f, 1.1f),
            CombatCue.EnemyRuneFlight => new(840f, 0.16f, -0.38f, 0.18f, 1.55f),
            CombatCue.EnemyChargeWindup => new(92f, 0.34f, 0.82f, 0.3f, 0.95f),
            CombatCue.EnemyAreaWindup => new(255f, 0.38f, -0.55f, 0.24f, 0.9f),
            CombatCue.EnemyCrossWindup => new(205f, 0.32f, 0.35f, 0.62f, 1.15f),
            CombatCue.BossPulseWindup => new(48f, 0.58f, 0.72f, 0.18f, 0.78f),
            CombatCue.BossFissureWindup => new(188f, 0.48f, 0.9f, 0.5f, 0.82f),
            CombatCue.BossTargetLock => new(720f, 0.34f, -0.68f, 0.08f, 0.9f),
            CombatCue.BossTargetAcquireRidu => new(980f, 0.28f, -0.62f, 0.06f, 0.86f),
            CombatCue.BossTargetAcquireZidu => new(118f, 0.36f, -0.34f, 0.42f, 0.82f),
            CombatCue.BossTargetAcquireNox => new(690f, 0.32f, 0.72f, 0.1f, 0.84f),
            CombatCue.BossTargetReleaseRidu => new(620f, 0.2f, -0.72f, 0.08f, 1.08f),
            CombatCue.BossTargetReleaseZidu => new(82f, 0.28f, 0.58f, 0.28f, 1.02f),
            CombatCue.BossTargetReleaseNox => new(440f, 0.24f, -0.62f, 0.12f, 1.05f),
            CombatCue.BossSummonWindup => new(365f, 0.62f, -0.42f, 0.15f, 0.72f),
            CombatCue.BossPrismSweepWindup => new(940f, 0.52f, 0.88f, 0.08f, 0.76f),
            CombatCue.BossPrismCageWindup => new(132f, 0.72f, -0.7f, 0.42f, 0.7f),
            CombatCue.BossPrismSweepImpact => new(520f, 0.3f, -0.72f, 0.18f, 0.95f),
            CombatCue.BossPrismCageImpact => new(68f, 0.46f, 0.55f, 0.58f, 0.86f),
            CombatCue.BossWardenReassess => new(310f, 0.44f, -0.78f, 0.12f, 0.92f),
            CombatCue.BossWardenResume => new(760f, 0.42f, 0.86f, 0.06f, 0.9f),
            CombatCue.EnemyHit => new(120f, 0.09f, -0.3f, 0.58f, 1.8f),
            CombatCue.EnemyHitFlesh => new(96f, 0.11f, -0.42f, 0.72f, 1.9f),
            CombatCue.EnemyHitArmor => new(430f, 0.085f, 0.38f, 0.48f, 1.45f),
            CombatCue.EnemyHitStone => new(74f, 0.14f, -0.18f, 0.82f, 1.35f),
            CombatCue.EnemyHitRift => new(680f, 0.13f, -0.52f, 0.18f, 1.3f),
            CombatCue.EnemyHitShield => new(920f, 0.1f, -0.65f, 0.12f, 1.2f),
            CombatCue.EnemyDeath => new(92f, 0.35f, -0.62f, 0.42f, 1.1f),
            CombatCue.RewardCollect => new(820f, 0.08f, 0.25f, 0.06f, 1.5f),
            CombatCue.WaveStart => new(280f, 0.32f, 0.5f, 0.1f, 1f),
            CombatCue.BossArrival => new(58f, 0.72f, -0.15f, 0.32f, 0.8f),
            CombatCue.BossPhase => new(74f, 0.58f, 0.72f, 0.3f, 0.85f),
            CombatCue.BossWeakPointOpen => new(520f, 0.42f, 0.82f, 0.08f, 0.92f),
            CombatCue.BossWeakPointHit => new(880f, 0.18f, -0.48f, 0.16f, 1.25f),
            CombatCue.BossWardenCoreOpen => new(760f, 0.54f, 0.94f, 0.05f, 0.78f),
            CombatCue.BossWardenCoreHit => new(1120f, 0.22f, -0.74f, 0.12f, 1.08f),
            CombatCue.BossWardenPrismShatter => new(92f, 0.5f, 0.86f, 0.62f, 0.72f),
            CombatCue.BossWardenPrismReform => new(680f, 0.42f, -0.78f, 0.08f, 0.92f),
            CombatCue.PartyFocus => new(940f, 0.22f, -0.42f, 0.08f, 1.2f),
            CombatCue.PartyRally => new(360f, 0.28f, 0.72f, 0.08f, 1.15f),
            CombatCue.PartyEvade => new(180f, 0.34f, 0.95f, 0.24f, 0.92f),
            CombatCue.VitalWeaveBoon => new(286f, 0.48f, 0.86f, 0.04f, 0.82f),
            CombatCue.RiftEdgeBoon => new(930f, 0.42f, -0.82f, 0.18f, 0.88f),
            CombatCue.WindstepBoon => new(520f, 0.38f, 1.08f, 0.12f, 0.94f),
            CombatCue.PartyRescueWaiting => new(240f, 0.3f, -0.5f, 0.18f, 1f),
            CombatCue.PartyRescueReturned => new(520f, 0.34f, 0.88f, 0.06f, 0.9f),
            CombatCue.PartyRescueExpired => new(74f, 0.42f, -0.72f, 0.48f, 0.82f),
            CombatCue.RecoveryInterrupted => new(92f, 0.46f, -0.72f, 0.34f, 0.82f),
            CombatCue.RecoveryHostElection => new(245f, 0.34f, 0.72f, 0.12f, 0.92f),
            CombatCue.RecoveryPartyReconnect => new(430f, 0.3f, 0.62f, 0.08f, 0.96f),
            CombatCue.RecoveryRestore => new(620f, 0.38f, 0.7f, 0.06f, 0.88f),
            CombatCue.RecoveryComplete => new(820f, 0.52f, 0.82f, 0.04f, 0.76f),
            CombatCue.RecoveryFailed => new(68f, 0.58f, -0.64f, 0.5f, 0.74f),
            CombatCue.Victory => new(440f, 0.65f, 0.55f, 0.05f, 0.7f),
            CombatCue.Defeat => new(110f, 0.62f, -0.55f, 0.18f, 0.75f),
            CombatCue.BossRuneCoreFlare => new(96f, 0.58f, 0.78f, 0.42f, 0.82f),
            CombatCue.BossRuneEnergyBackflow => new(720f, 0.62f, -0.86f, 0.1f, 0.9f),
            CombatCue.BossRuneShieldCrack => new(1280f, 0.52f, -0.62f, 0.65f, 1.18f),
            CombatCue.BossRuneLocalHit => new(74f, 0.62f, -0.42f, 0.56f, 0.78f),
            CombatCue.BossRuneLocalDodge => new(820f, 0.6f, 0.86f, 0.08f, 0.74f),
            CombatCue.BossRuneLocalIntercept => new(390f, 0.64f, 0.68f, 0.16f, 0.72f),
            CombatCue.BossRuneLocalClear => new(240f, 0.58f, 0.74f, 0.12f, 0.76f),
            CombatCue.BossPrismSweepSafeArrival => new(640f, 0.28f, 0.72f, 0.06f, 1.08f),
            CombatCue.BossPrismSweepSafetyLost => new(220f, 0.3f, -0.72f, 0.18f, 1f),
            CombatCue.HeroSelectRidu => new(880f, 0.18f, 0.62f, 0.04f, 1.18f),
            CombatCue.HeroSelectZidu => new(116f, 0.24f, -0.28f, 0.32f, 1.12f),
            CombatCue.HeroSelectNox => new(610f, 0.21f, -0.54f, 0.08f, 1.14f),
            _ => new(180f, 0.1f, 0f, 0.2f, 1.5f),
        };
    }
}
