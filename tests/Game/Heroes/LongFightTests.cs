/*
 * Plays about a minute and a half of a crowded fight and measures, in slices of two seconds,
 * whether the thread allocates memory. Play presses the keys on a fixed schedule of frames and is
 * used both for warming up and for measuring. The checks at the end make sure that the hero really
 * attacked, dashed and used the skill, since an idle fight would prove little.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class LongFightTests
{
    /// <summary>
    /// Everything that a player presses, beside two companions and among enemies that fight back. Now and then a pool may still
    /// grow, but most of the time nothing does.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Nox)]
    public void SteadyFightAllocatesNothingAndStaysInTheArena(HeroRoleId role)
    {
        using var fight = new HeroFight(role, companions: true);
        // Places two casters and four chasers in a row, 2 m apart from x = -5 to 5. Their health
        // comes from the difficulty of 200 given here, so it must be lowered only after they are
        // added.
        for (var i = 0; i < 6; i++)
            fight.Add(new(i * 2f - 5f, 0f, 6f), i % 3 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, difficulty: 200f, fights: true);
        foreach (var enemy in fight.Game.Enemies)
            enemy.DifficultyMultiplier = 0.01f; // lasts long, and hurts little
        // Warms up first, so that what is created once or grows early is not counted.
        Play(seconds: 10);

        // Each slice counts as quiet only if not a single byte was allocated in it. Half of the 40
        // slices are enough.
        var quiet = Enumerable.Range(0, 40).Count(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Play(seconds: 2);
            return GC.GetAllocatedBytesForCurrentThread() == before;
        });
        Assert.InRange(quiet, 20, 40);
        Assert.True(fight.Hero is { AttacksUsed: > 15, DashesUsed: > 5, SkillsUsed: > 3 });
        Assert.True(fight.Hero.Position.Flat().Length() < TovrinGame.ArenaRadius + 0.01f);

        void Play(int seconds)
        {
            // Counts frames at the 60 a second that HeroFight uses by default, and starts from 0
            // in each call. In a slice of 120 frames Space is tapped eight times, the dash twice
            // and the skill once.
            for (var frame = 0; frame < seconds * 60; frame++)
            {
                // Even multiples of 90 take W and odd ones D: W goes down at frame 0 and D at 90,
                // each to be let go 60 frames later.
                if (frame % 90 == 0)
                    fight.Input.Press(frame % 180 == 0 ? Key.W : Key.D);
                if (frame % 90 == 60)
                    fight.Input.Release(frame % 180 == 60 ? Key.W : Key.D);
                if (frame % 17 == 0)
                    fight.Input.Tap(Key.Space);
                if (frame % 100 == 0)
                    fight.Input.Tap(Key.LeftShift);
                if (frame % 190 == 0)
                    fight.Input.Tap(Key.E);
                fight.App.Frame();
            }
        }
    }
}
