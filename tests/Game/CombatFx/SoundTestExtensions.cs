/*
 * Tells whether the clip loaded under a cue's name is playing.
 */
namespace Pellwicks.Tovrin.Tests.CombatFx;

internal static class SoundTestExtensions
{
    public static bool Hears(this TestApp game, CombatCue cue)
        => game.App.Audio.IsPlaying(game.App.Assets.Load("Audio/" + cue, AudioClip.FromFile)!);
}
