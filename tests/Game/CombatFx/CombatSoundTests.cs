/*
 * Checks how combat cues are made, loaded, given voices, mixed and heard. Most tests build a
 * TestApp, add CombatFeedback to it, run a frame and then call static methods of CombatFeedback,
 * reading the outcome from the scene's audio sources. Twelve sources with numbered names form the
 * pool that Voices looks up and Busy counts; the temple ambience has a source of its own. Two
 * tests go further and render the mix through a loopback device, to compare loudness and direction
 * in the samples themselves.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.CombatFx;

public sealed class CombatSoundTests
{
    private static readonly CombatCue[] AllCues = Enum.GetValues<CombatCue>();

    [Fact]
    public void EveryCueCanBeMadeAndIsAlwaysTheSame()
    {
        Assert.Equal(99, AllCues.Length);
        foreach (var cue in AllCues)
        {
            var clip = CombatFeedback.CreateCue(cue, isMobile: true);
            // Arrays are compared sample by sample, so any noise in a cue has to come out the same
            // on a second call.
            Assert.Equal(clip.Samples, CombatFeedback.CreateCue(cue, isMobile: true).Samples);
            // The pattern needs at least two samples and an exact zero at both ends, so a cue
            // neither starts nor stops with a jump. The second condition keeps a silent clip from
            // passing.
            Assert.True(clip.Samples is [0f, .., 0f] && clip.Samples.Any(sample => MathF.Abs(sample) > 0.05f), cue.ToString());
        }

        Assert.Equal(1213, CombatFeedback.CreateCue(CombatCue.RiduFootstep, isMobile: true).Samples.Length);
        Assert.Equal(31753, CombatFeedback.CreateCue(CombatCue.BossArrival, isMobile: false).Samples.Length);
    }

    [Fact]
    public void EveryCueIsPackagedAndClickFree()
    {
        using var game = new TestApp();
        foreach (var name in AllCues.Select(cue => cue.ToString()).Append("RiftTempleAmbience"))
        {
            // The name of the enum member is also the name of the asset, so renaming a cue without
            // its audio file fails here.
            var clip = game.App.Assets.Load("Audio/" + name, AudioClip.FromFile);
            Assert.True(clip != null, name);
            var isLoop = name == "RiftTempleAmbience"; // its end has to meet its beginning
            // Only the first and last samples are compared. The loop is allowed a step of 0.05 at
            // its seam, fifty times what a single sound may have.
            Assert.True(MathF.Abs(clip.Samples[0] - clip.Samples[^1]) < (isLoop ? 0.05f : 0.001f), name);
            // The peak has to be audible and yet stay below full scale, which is 1.
            Assert.InRange(clip.Samples.Max(MathF.Abs), 0.1f, 0.98f);
        }
    }

    [Theory]
    [InlineData(EnemySurfaceType.Flesh, CombatCue.EnemyHitFlesh)]
    [InlineData(EnemySurfaceType.Armor, CombatCue.EnemyHitArmor)]
    [InlineData(EnemySurfaceType.Stone, CombatCue.EnemyHitStone)]
    [InlineData(EnemySurfaceType.Rift, CombatCue.EnemyHitRift)]
    [InlineData(EnemySurfaceType.Shield, CombatCue.EnemyHitShield)]
    public void EverySurfaceHasItsOwnSound(EnemySurfaceType surface, CombatCue cue)
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        game.Frame();
        CombatFeedback.PlaySurfaceHit(surface, default);
        // The whole set of heard cues is compared, so a second sound played along with the right
        // one fails too.
        Assert.Equal([cue], AllCues.Where(game.Hears));
    }

    [Fact]
    public void ImportantSoundsTakeTheVoicesOfSmallOnes()
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        game.Frame();
        // Fills the twelve voices at X = 0. As twelve cues have priority 12, these first ones all
        // have at least that priority.
        foreach (var cue in AllCues.OrderByDescending(cue => CombatFeedback.CueMixProfile.For(cue).Priority).Take(12))
            CombatFeedback.PlayAt(cue, default);
        Assert.Equal(12, Busy(game));

        CombatCue[] warnings = [.. AllCues.Where(cue => CombatFeedback.CueMixProfile.For(cue).Priority == 12)];
        Assert.Equal(12, warnings.Length);
        // The warnings play at X = 1, so a voice's position tells who holds it. Each of them has
        // to get a voice although those playing are no less important than itself.
        foreach (var cue in warnings)
            CombatFeedback.PlayAt(cue, new(1f, 0f, 0f));
        Assert.All(Voices(game), voice => Assert.Equal((true, 1f), (voice.IsPlaying, voice.Position.X)));
        // A footstep at X = 2 finds no voice it may take. The limit of 1.5 lies between the
        // warnings and the step.
        CombatFeedback.PlayAt(CombatCue.ZiduFootstep, new(2f, 0f, 0f));
        Assert.DoesNotContain(Voices(game), voice => voice.Position.X > 1.5f);
        // With the voices still held by warnings, the refusal is reported to the caller as false.
        Assert.False(CombatFeedback.PlaySurvivalResult(NetworkSurvivalOutcome.Guarded, default, presentationAge: 0f));
    }

    [Fact]
    public void MusicAndSmallSoundsStepBackBehindABoss()
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        game.Frame();
        var ambience = game.Scene.Find("Rift Temple Ambience")!.Get<AudioSource>()!;
        Assert.True(ambience.IsPlaying);
        Assert.Equal(CombatFeedback.MusicVolume, ambience.Volume);

        // The order matters: the step gets the first voice and the windup the second, and they are
        // read by index below.
        CombatFeedback.PlayAt(CombatCue.NoxFootstep, default);
        CombatFeedback.PlayAt(CombatCue.BossPulseWindup, default);
        game.Run(seconds: 0.1f);
        // A tenth of a second is enough for the music to sink to 58 % of its volume. The step
        // sinks to 48 % of the effects volume, while the windup stays at all of it.
        Assert.Equal(CombatFeedback.MusicVolume * 0.58f, ambience.Volume, tolerance: 0.001f);
        Assert.Equal(CombatFeedback.SfxVolume * 0.48f, Voices(game)[0].Volume, tolerance: 0.001f);
        Assert.Equal(CombatFeedback.SfxVolume, Voices(game)[1].Volume);
        // After another second the music is back at exactly its set volume, not merely near it.
        game.Run(seconds: 1f);
        Assert.Equal(CombatFeedback.MusicVolume, ambience.Volume);
    }

    [Fact]
    public void LateSoundsBeginInTheirMiddleAndKeepTheirVolume()
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        game.Frame();
        Assert.True(CombatFeedback.PlayRemoteRoleAttackLayer(HeroRoleId.Zidu, default, 1, presentationAge: 0.1f));
        var voice = Voices(game)[0];
        Assert.Same(game.App.Assets.Load("Audio/ZiduImpact", AudioClip.FromFile), voice.Clip);
        // The age of the event becomes the position in the clip: 0.1 s late starts 0.1 s in.
        Assert.Equal(0.1f, voice.Time, tolerance: 0.001f);
        game.Run(seconds: 0.1f);
        Assert.Equal(CombatFeedback.SfxVolume * 0.96f, voice.Volume, tolerance: 0.001f);

        // The first sound has to run out before the next call, or the count of busy voices could
        // not show that the later one was refused.
        game.Run(seconds: 1f);
        Assert.False(CombatFeedback.PlayRemoteRoleAttackLayer(HeroRoleId.Zidu, default, 1, presentationAge: 0.45f));
        Assert.Equal(0, Busy(game));
    }

    [Fact]
    public void VolumesAreRemembered()
    {
        using var game = new TestApp();
        // Preferences are written before CombatFeedback is added, because the volumes are expected
        // to be loaded as soon as it is.
        game.App.Preferences.SetFloat(CombatFeedback.LegacySfxVolumeKey, 0.5f);
        game.App.Preferences.SetFloat(CombatFeedback.MasterVolumeKey, 1.7f);
        game.Add<CombatFeedback>();
        // The stored 1.7 is limited to 1, the effects volume comes from the legacy key, and the
        // music, with nothing stored, starts at 0.35.
        Assert.Equal((1f, 0.5f, 0.35f), (CombatFeedback.MasterVolume, CombatFeedback.SfxVolume, CombatFeedback.MusicVolume));
        CombatFeedback.SetSfxVolume(0.25f);
        // NaN is ignored, so the music stays at 0.35 below.
        CombatFeedback.SetMusicVolume(float.NaN);
        CombatFeedback.SetMasterVolume(0.5f);
        Assert.Equal((0.25f, 0.35f, 0.5f), (CombatFeedback.SfxVolume, CombatFeedback.MusicVolume, game.App.Audio.Volume));
        // The new value is stored under the current key, although the old one was read from the
        // legacy key.
        Assert.Equal(0.25f, game.App.Preferences.GetFloat(CombatFeedback.SfxVolumeKey, 0f));
    }

    /// <summary>The fight in its real order: steps, blows, warnings, and a boss's new phase above them all.</summary>
    [Fact]
    public void LoudnessTellsWhatMatters()
    {
        using var game = new TestApp();
        game.App.Audio.Device = AudioDevice.OpenLoopback();
        game.Add<AudioListener>().Position = FollowCamera.CombatOffset;
        game.Add<CombatFeedback>();
        // The ambience would add to each measurement, so it is silenced first.
        CombatFeedback.SetMusicVolume(0f);
        game.Frame();

        float step = HearAt(CombatCue.RiduFootstep), hit = HearAt(CombatCue.EnemyHitFlesh), blow = HearAt(CombatCue.RiduImpact),
            warning = HearAt(CombatCue.BossPulseWindup), phase = HearAt(CombatCue.BossPhase);
        // The factors leave room where two sounds may be about equal: a hit may be up to 1.1 times
        // a blow. They demand a clear gap elsewhere: a step stays under 60 % of a hit, and a
        // warning under 70 % of the boss's new phase.
        Assert.True(step > 0.002f && step < hit * 0.6f && hit < blow * 1.1f && blow < warning * 1.1f
            && warning < phase * 0.7f && phase < 0.3f, $"{step} {hit} {blow} {warning} {phase}");

        // Cues that also sound everywhere are no louder there.
        Assert.Equal(phase, Hear(CombatFeedback.PlayTrinityBreak), tolerance: phase * 0.1f);
        // The tolerance is a tenth of the phase's loudness here too, not a tenth of the rally's.
        Assert.Equal(HearAt(CombatCue.PartyRally), Hear(CombatFeedback.PlayTrinityClear), tolerance: phase * 0.1f);

        float HearAt(CombatCue cue) => Hear(() => CombatFeedback.PlayAt(cue, default));

        // Plays one sound and returns the root mean square of its loudest twentieth of a second.
        // Twenty slices cover one second, so short and long cues are compared by their strongest
        // moment and not by their length.
        float Hear(Action play)
        {
            play();
            // Stereo samples are interleaved: 44100 / 20 = 2205 frames of two channels make 4410
            // values, as much as the game advances in each pass.
            var samples = new float[44100 / 20 * 2];
            var loudest = 0f;
            for (var i = 0; i < 20; i++)
            {
                game.Run(seconds: 0.05f);
                game.App.Audio.Device!.Render(samples);
                loudest = MathF.Max(loudest, samples.Average(sample => sample * sample));
            }

            return MathF.Sqrt(loudest);
        }
    }

    [Fact]
    public void ABlowIsHeardFromItsSideWhereverTheHeroFights()
    {
        using var fight = new HeroFight();
        fight.App.App.Audio.Device = AudioDevice.OpenLoopback();
        CombatFeedback.SetMusicVolume(0f);
        fight.Hero.Position = new(7f, 1f, 0f);
        fight.App.Run(1f); // the camera follows

        // The hero stands at X = 7 and the blow lands at X = 2, so it lies five units to the left
        // of what the camera follows.
        CombatFeedback.PlayAt(CombatCue.RiduImpact, new(2f, 0f, 0f));
        fight.App.Frame();
        var samples = new float[44100 / 10 * 2];
        fight.App.App.Audio.Device.Render(samples);
        // Even indices hold the left channel and odd ones the right.
        float left = samples.Where((_, i) => i % 2 == 0).Max(MathF.Abs), right = samples.Where((_, i) => i % 2 == 1).Max(MathF.Abs);
        Assert.True(left > right * 1.2f, $"{left} {right}");
    }

    [Fact]
    public void AWarningAlwaysSoundsTheSame()
    {
        using var game = new TestApp();
        game.Add<CombatFeedback>();
        var sources = new List<AudioSource>();
        foreach (var cue in AllCues)
        {
            // Gives each cue a frame of its own, so that they don't all start in the same one.
            game.Frame();
            CombatFeedback.PlayAt(cue, default);
        }

        game.Scene.FindAll(sources);
        // Exactly one distinct pitch, 1, may be left, so no cue may be varied at random.
        Assert.Equal([1f], sources.Select(source => source.Pitch).Distinct());
    }

    private static int Busy(TestApp game) => Voices(game).Count(voice => voice.IsPlaying);

    /// <summary>
    /// The sources are looked up by name from 1 to 12, so index 0 is the first voice. A missing one
    /// throws instead of shortening the array.
    /// </summary>
    private static AudioSource[] Voices(TestApp game)
        => [.. Enumerable.Range(1, 12).Select(i => game.Scene.Find($"Spatial Combat Audio {i}")!.Get<AudioSource>()!)];
}
