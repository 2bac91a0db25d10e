namespace Pellwicks.Tovrin.CombatFx;

// Who may sound when much happens at once. A few voices share the world's sounds, and whatever matters makes the rest step back.
public sealed partial class CombatFeedback
{
    private const int DuckingFrom = 54; // cues that are this important, or more, make the others quieter
    private const int DuckedFrom = 160; // and these are the ones that give way
    private const float CombatBlend = 0.86f;
    private const float CombatNear = 2f, CombatFar = 18f;
    private const float ArenaDistance = 12.3f; // from the listener to the middle of a fight
    private const float ShortestTail = 0.01f; // seconds of a sound that are still worth starting

    /// <summary>What the listener hears of a cue that sounds in the arena. The files of most cues are levelled for it.</summary>
    public const float ArenaShare = 1f - CombatBlend + CombatBlend * CombatNear / ArenaDistance;

    /// <summary>One of the sources that play the world's sounds, and what it plays.</summary>
    private struct Voice
    {
        public AudioSource Source;
        public int Priority;
        public float Volume; // of a sound that began in its middle; others bring their own
    }

    private Voice[] voices = [];
    private readonly double[] lastPlayTimes = new double[CueCount];
    private double mixDuckUntil;
    private float currentDuck;

    private static int CueCount { get; } = Enum.GetValues<CombatCue>().Length;

    /// <param name="Priority">Lower is more important.</param>
    /// <param name="Volume">0 to 1.</param>
    /// <param name="MinimumGap">Seconds between two sounds of the cue. At 0 there is no limit.</param>
    /// <param name="DuckDuration">Seconds for which an important cue keeps the others down.</param>
    public readonly record struct CueMixProfile(int Priority, float Volume, float MinimumGap, float DuckDuration)
    {
        public static CueMixProfile For(CombatCue cue) => cue switch
        {
            CombatCue.BossPulseWindup or CombatCue.BossFissureWindup or CombatCue.BossTargetLock or CombatCue.BossSummonWindup
                or CombatCue.BossPrismSweepWindup or CombatCue.BossPrismCageWindup or CombatCue.BossPrismSweepImpact
                or CombatCue.BossPrismCageImpact or CombatCue.BossWardenReassess or CombatCue.BossWardenResume
                or CombatCue.BossArrival or CombatCue.BossPhase => new(12, 1f, 0.1f, 0.28f),
            >= CombatCue.BossTargetAcquireRidu and <= CombatCue.BossTargetReleaseNox => new(14, 1f, 0.04f, 0.28f),
            >= CombatCue.RecoveryInterrupted and <= CombatCue.RecoveryFailed => new(16, 1f, 0.08f, 0.3f),
            >= CombatCue.BossRuneLocalHit and <= CombatCue.BossRuneLocalClear => new(18, 1f, 0.04f, 0.22f),
            >= CombatCue.PartyRescueWaiting and <= CombatCue.PartyRescueExpired => new(20, 1f, 0.1f, 0.24f),
            >= CombatCue.BossRuneCoreFlare and <= CombatCue.BossRuneShieldCrack => new(20, 1f, 0.04f, 0.22f),
            CombatCue.BossPrismSweepSafetyLost => new(22, 0.96f, 0.18f, 0.16f),
            CombatCue.GuardImpact or CombatCue.AegisImpact or CombatCue.Hit or CombatCue.DownedImpact or CombatCue.ReviveBreakHit
                or CombatCue.Defeat => new(24, 1f, 0.05f, 0.24f),
            CombatCue.BossPrismSweepSafeArrival => new(26, 0.92f, 0.18f, 0.12f),
            >= CombatCue.HeroLaunchRidu and <= CombatCue.HeroLaunchNox => new(28, 1f, 0.04f, 0.24f),
            CombatCue.ReviveRise or CombatCue.ReviveGuardEnding => new(30, 0.96f, 0.08f, 0.2f),
            >= CombatCue.VitalWeaveBoon and <= CombatCue.WindstepBoon => new(30, 1f, 0.08f, 0.24f),
            >= CombatCue.PartyFocus and <= CombatCue.PartyEvade => new(32, 0.96f, 0.08f, 0.2f),
            CombatCue.RiduSkill or CombatCue.ZiduSkill or CombatCue.NoxSkill or CombatCue.BossWeakPointHit
                or CombatCue.BossWardenCoreOpen or CombatCue.BossWardenCoreHit or CombatCue.BossWardenPrismShatter
                or CombatCue.BossWardenPrismReform or CombatCue.Victory => new(38, 1f, 0.045f, 0.2f),
            >= CombatCue.HeroSelectRidu and <= CombatCue.HeroSelectNox => new(44, 0.88f, 0.06f, 0.12f),
            CombatCue.ReviveBreakMove or CombatCue.ReviveBreakAction => new(46, 0.94f, 0.08f, 0.18f),
            CombatCue.RiduImpact or CombatCue.RiduFinisher or CombatCue.ZiduImpact or CombatCue.NoxImpact
                or CombatCue.PerfectDodge or CombatCue.EnemyDeath => new(54, 0.96f, 0.045f, 0.16f),
            CombatCue.EnemyRuneCast or CombatCue.EnemyRuneFlight or CombatCue.EnemyChargeWindup or CombatCue.EnemyAreaWindup
                or CombatCue.EnemyCrossWindup => new(68, 0.92f, 0.08f, 0.16f),
            CombatCue.RiduAttack or CombatCue.RiduAttackAccent or CombatCue.ZiduAttack or CombatCue.ZiduAttackAccent
                or CombatCue.NoxAttack or CombatCue.NoxAttackAccent or CombatCue.Dash => new(82, 0.86f, 0.035f, 0.16f),
            CombatCue.EnemyMeleeWindup => new(118, 0.78f, 0.09f, 0.16f),
            >= CombatCue.EnemyHit and <= CombatCue.EnemyHitShield => new(142, 0.72f, 0.035f, 0.16f),
            CombatCue.RewardCollect => new(188, 0.58f, 0.055f, 0.16f),
            >= CombatCue.RiduFootstep and <= CombatCue.NoxFootstep => new(220, 0.5f, 0.11f, 0.16f),
            _ => new(128, 0.78f, 0f, 0.16f), // Attack, WaveStart, BossWeakPointOpen
        };
    }

    private void CreateVoices()
    {
        voices = new Voice[App.IsMobile ? 6 : 12];
        for (var i = 0; i < voices.Length; i++)
            voices[i] = new()
            {
                Source = CreateSource($"Spatial Combat Audio {i + 1}", CombatBlend), Volume = 1f,
                Priority = CueMixProfile.For(CombatCue.RiduFootstep).Priority,
            };
        Array.Fill(lastPlayTimes, double.NegativeInfinity);
    }

    private bool IsOver(CombatCue cue, float age, float latest) => age >= latest || age >= GetClip(cue).Length - ShortestTail;

    /// <summary>Whether the cue was silent for long enough. If so, it counts as played from now on.</summary>
    private bool CanPlay(CombatCue cue)
    {
        var gap = CueMixProfile.For(cue).MinimumGap;
        if (gap <= 0f)
            return true;
        var now = Clock.RealTime;
        ref var last = ref lastPlayTimes[(int)cue];
        if (now - last < gap)
            return false;
        last = now;
        return true;
    }

    private void RegisterMix(in CueMixProfile mix)
    {
        if (mix.Priority <= DuckingFrom)
            mixDuckUntil = Math.Max(mixDuckUntil, Clock.UnscaledTime + mix.DuckDuration);
    }

    /// <summary>Lets music and small sounds step back behind important ones, and come back more slowly.</summary>
    private void MixVoices(float dt)
    {
        var target = Clock.UnscaledTime < mixDuckUntil ? 1f : 0f;
        currentDuck = Maths.MoveTowards(currentDuck, target, (target > currentDuck ? 12f : 4.5f) * dt);
        ambience.Volume = MusicVolume * (1f - 0.42f * currentDuck);
        foreach (ref var voice in voices.AsSpan())
            voice.Source.Volume = SfxVolume * voice.Volume * (voice.Priority >= DuckedFrom ? 1f - 0.52f * currentDuck : 1f);
    }

    /// <summary>A silent voice, or the one with the least important sound if it is less important than the new one.</summary>
    private int AcquireVoice(in CueMixProfile requested)
    {
        var least = 0;
        for (var i = 0; i < voices.Length; i++)
        {
            if (!voices[i].Source.IsPlaying)
                return i;
            if (voices[i].Priority > voices[least].Priority)
                least = i;
        }

        return requested.Priority < voices[least].Priority ? least : -1;
    }

    /// <summary>Plays a cue from its start. False when every voice plays something more important.</summary>
    private bool PlayOnVoice(CombatCue cue, Vector3 position, float blend, float near, float far)
    {
        var mix = CueMixProfile.For(cue);
        var index = AcquireVoice(mix);
        if (index < 0)
            return false;
        ref var voice = ref voices[index];
        (voice.Priority, voice.Volume) = (mix.Priority, 1f);
        RegisterMix(mix);
        voice.Source.Stop();
        Place(voice.Source, mix, position, blend, near, far);
        voice.Source.PlayOneShot(GetClip(cue), mix.Volume);
        return true;
    }

    /// <summary>
    /// Plays a cue from where it would be now, had it begun with its event. False when that is over, or when it came too soon after
    /// the last one.
    /// </summary>
    /// <param name="fixedSource">The source for this kind of cue. Without one, any voice.</param>
    /// <param name="latest">The age from which the event is too late to play.</param>
    private bool PlayLate(CombatCue cue, float age, float latest, AudioSource? fixedSource, Vector3 position, float blend,
        float near, float far)
    {
        age = MathF.Max(age, 0f);
        var clip = GetClip(cue);
        if (IsOver(cue, age, latest) || !CanPlay(cue))
            return false;

        var mix = CueMixProfile.For(cue);
        var source = fixedSource;
        if (source == null)
        {
            var index = AcquireVoice(mix);
            if (index < 0)
                return false;
            (voices[index].Priority, voices[index].Volume) = (mix.Priority, mix.Volume);
            source = voices[index].Source;
        }

        RegisterMix(mix);
        source.Stop();
        if (blend > 0f)
            Place(source, mix, position, blend, near, far);
        source.Clip = clip;
        source.Time = age;
        source.Volume = SfxVolume * mix.Volume;
        source.Play();
        return true;
    }

    private static void Place(AudioSource source, in CueMixProfile mix, Vector3 position, float blend, float near, float far)
    {
        source.Position = position;
        (source.Priority, source.SpatialBlend, source.MinDistance, source.MaxDistance) = (mix.Priority, blend, near, far);
    }
}
