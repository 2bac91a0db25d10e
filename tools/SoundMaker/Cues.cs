/*
 * Maps each combat cue to a recipe: a new Sound made from one number, then a chain of calls that
 * layer strikes, thumps, air, tones and notes onto it. Make is the entry and holds the recipes for
 * heroes, enemies, the run and the party; what it doesn't know goes on to Boss, which throws for a
 * cue it doesn't know either. The static import of Sound is what lets recipes write Metal, Stone,
 * Bell and Glass bare. No state is kept here, so recipes don't depend on each other or on the
 * order in which cues are made.
 */
using Pellwicks.Tovrin.CombatFx;
using static Pellwicks.Tovrin.Tools.Sound;

namespace Pellwicks.Tovrin.Tools;

/// <summary>
/// How every cue is made. Ridu sounds of steel and wind, Zidu of earth and bronze, Nox of glass; enemies growl, and bosses come from
/// below. Whatever has a melody keeps to the scale of the temple's hum, so that cues never quarrel.
/// </summary>
internal static class Cues
{
    // The scale: F, with its bright and its dark neighbours.
    private const float F3 = 174.6f, Ab3 = 207.7f, C4 = 261.6f, Eb4 = 311.1f, F4 = 349.2f, G4 = 392f, Ab4 = 415.3f,
        A4 = 440f, B4 = 493.9f, C5 = 523.3f,
        D5 = 587.3f, Eb5 = 622.3f, F5 = 698.5f, G5 = 784f, A5 = 880f, C6 = 1046.5f, D6 = 1174.7f, F6 = 1396.9f, A6 = 1760f;

    /// <summary>
    /// Falls through to Boss, so a cue added to the enum without a recipe still compiles and fails
    /// only when it is asked for. Where a recipe uses Drive or Hall they end the chain, Drive
    /// before Hall. Notes takes its pitches last, as many as wanted. Pitches are in hertz, so
    /// halving one gives the octave below: F3 / 2f is 87.3. Opposite outcomes share a shape with
    /// the direction turned: PartyRescueReturned lists C5, F5, A5, C6 upward, PartyRescueExpired
    /// Eb4, C4, Ab3 downward. EnemyAreaWindup sets two tones about a semitone apart, 262 against
    /// 277, on purpose off the scale.
    /// </summary>
    public static Sound Make(CombatCue cue) => cue switch
    {
        // Heroes strike.
        CombatCue.Attack => new Sound(0.16f).Air(700f, 2600f, 1f, 0.14f, attack: 0.03f, breadth: 0.5f),
        CombatCue.RiduAttack => new Sound(0.17f).Air(1500f, 5600f, 1f, 0.15f, attack: 0.035f, breadth: 0.3f)
            .Strike(Metal, 3300f, 0.06f, 0.12f, 0.03f),
        CombatCue.RiduAttackAccent => new Sound(0.14f).Strike(Metal, 4100f, 0.5f, 0.14f).Air(6200f, 4800f, 0.4f, 0.06f, attack: 0.002f),
        CombatCue.RiduImpact => new Sound(0.2f).Thump(135f, 0.9f, 0.1f).Air(3800f, 900f, 1f, 0.07f, attack: 0.001f)
            .Strike(Metal, 2100f, 0.28f, 0.16f),
        CombatCue.RiduFinisher => new Sound(0.42f).Thump(92f, 1.1f, 0.2f).Air(5600f, 500f, 1f, 0.2f, attack: 0.001f, breadth: 0.5f)
            .Strike(Metal, 1400f, 0.4f, 0.3f).Strike(Metal, 2350f, 0.25f, 0.26f, 0.035f).Hall(0.3f),
        CombatCue.ZiduAttack => new Sound(0.28f).Air(170f, 620f, 1.2f, 0.27f, attack: 0.08f, breadth: 0.6f)
            .Tone(70f, 88f, 0.5f, 0.24f, attack: 0.06f),
        CombatCue.ZiduAttackAccent => new Sound(0.18f).Strike(Stone, 210f, 0.8f, 0.14f).Strike(Metal, 520f, 0.2f, 0.1f)
            .Air(900f, 300f, 0.4f, 0.07f, attack: 0.002f),
        CombatCue.ZiduImpact => new Sound(0.42f).Thump(56f, 1.5f, 0.3f).Air(1500f, 180f, 1f, 0.16f, attack: 0.001f).Strike(Metal, 236f, 0.5f, 0.38f)
            .Drive(1.6f).Hall(0.2f),
        CombatCue.NoxAttack => new Sound(0.26f).Tone(1500f, 720f, 0.5f, 0.2f, vibrato: 0.02f).Strike(Glass, C6, 0.4f, 0.24f)
            .Air(3200f, 1500f, 0.3f, 0.16f).Hall(0.2f),
        CombatCue.NoxAttackAccent => new Sound(0.2f).Strike(Glass, A6, 0.6f, 0.2f).Tone(2600f, 1700f, 0.2f, 0.12f),
        CombatCue.NoxImpact => new Sound(0.36f).Thump(118f, 0.9f, 0.14f).Tone(940f, 210f, 0.5f, 0.24f, color: 0.25f)
            .Splinters(2300f, 0.5f, 0.2f, 11).Hall(0.3f),
        CombatCue.Dash => new Sound(0.2f).Air(600f, 3900f, 1f, 0.18f, attack: 0.025f, breadth: 0.45f).Air(260f, 900f, 0.6f, 0.14f),
        CombatCue.PerfectDodge => new Sound(0.5f).Air(2400f, 7000f, 0.6f, 0.16f, attack: 0.01f, breadth: 0.3f)
            .Notes(0.5f, 0.045f, 0.32f, C6, F6, A6).Hall(0.4f),
        CombatCue.RiduSkill => new Sound(0.55f).Air(900f, 6400f, 1f, 0.34f, attack: 0.1f, breadth: 0.3f).Strike(Metal, 2500f, 0.3f, 0.2f, 0.06f)
            .Strike(Metal, 3100f, 0.3f, 0.2f, 0.13f).Strike(Metal, 3900f, 0.3f, 0.24f, 0.2f).Thump(100f, 0.6f, 0.16f, 0.2f).Hall(0.35f),
        CombatCue.ZiduSkill => new Sound(0.7f).Thump(50f, 1.5f, 0.42f).Tone(F3 / 2f, C4 / 2f, 0.6f, 0.5f, attack: 0.02f, color: 0.3f)
            .Strike(Bell, F3, 0.6f, 0.6f).Air(900f, 160f, 0.8f, 0.3f, attack: 0.003f).Hall(0.35f),
        CombatCue.NoxSkill => new Sound(0.6f).Tone(210f, 980f, 0.6f, 0.32f, attack: 0.05f, vibrato: 0.03f, color: 0.1f)
            .Strike(Glass, F5, 0.5f, 0.4f, 0.1f).Strike(Glass, C6, 0.4f, 0.4f, 0.17f).Air(1200f, 4200f, 0.4f, 0.3f, attack: 0.12f, breadth: 0.3f)
            .Hall(0.45f),

        // Heroes are struck, fall and rise.
        CombatCue.Hit => new Sound(0.22f).Thump(84f, 1.3f, 0.15f).Air(1700f, 300f, 1f, 0.09f, attack: 0.001f)
            .Tone(230f, 96f, 0.5f, 0.14f, color: 0.7f).Drive(1.8f),
        CombatCue.GuardImpact => new Sound(0.42f).Thump(78f, 1f, 0.18f).Strike(Metal, 340f, 0.9f, 0.42f)
            .Air(3000f, 900f, 0.8f, 0.06f, attack: 0.001f).Hall(0.2f),
        CombatCue.AegisImpact => new Sound(0.6f).Strike(Glass, A5, 0.8f, 0.5f).Strike(Bell, F5, 0.5f, 0.5f).Tone(1900f, 880f, 0.25f, 0.22f)
            .Thump(130f, 0.4f, 0.1f).Hall(0.45f),
        CombatCue.DownedImpact => new Sound(0.45f).Thump(44f, 1.5f, 0.36f).Air(620f, 110f, 0.9f, 0.24f, attack: 0.002f)
            .Tone(160f, 62f, 0.4f, 0.36f, color: 0.4f),
        CombatCue.ReviveRise => new Sound(0.8f).Notes(0.5f, 0.085f, 0.42f, F4, A4, C5, F5)
            .Air(500f, 3600f, 0.35f, 0.4f, attack: 0.2f, breadth: 0.3f).Hall(0.4f),
        CombatCue.ReviveGuardEnding => new Sound(0.34f).Tone(920f, 520f, 0.5f, 0.3f, tremolo: 0.8f).Strike(Glass, C6, 0.4f, 0.2f),
        CombatCue.ReviveBreakMove => new Sound(0.24f).Notes(0.5f, 0.07f, 0.16f, C5, Ab4),
        CombatCue.ReviveBreakAction => new Sound(0.28f).Notes(0.5f, 0.07f, 0.18f, C5, F4).Air(1400f, 500f, 0.4f, 0.1f),
        CombatCue.ReviveBreakHit => new Sound(0.36f).Thump(74f, 1.1f, 0.2f).Tone(240f, 110f, 0.5f, 0.24f, color: 0.6f)
            .Splinters(1500f, 0.3f, 0.14f, 5),
        CombatCue.RiduFootstep => new Sound(0.07f).Air(2100f, 900f, 1f, 0.045f, attack: 0.003f).Thump(170f, 0.35f, 0.04f),
        CombatCue.ZiduFootstep => new Sound(0.13f).Thump(62f, 1f, 0.11f).Air(700f, 260f, 0.7f, 0.07f, attack: 0.003f)
            .Strike(Metal, 1300f, 0.05f, 0.05f, 0.01f),
        CombatCue.NoxFootstep => new Sound(0.09f).Air(1000f, 600f, 1f, 0.07f, attack: 0.012f).Strike(Glass, 2200f, 0.05f, 0.05f),

        // Enemies warn, are hit and end.
        CombatCue.EnemyMeleeWindup => new Sound(0.28f).Tone(104f, 168f, 0.8f, 0.26f, attack: 0.06f, color: 0.8f, tremolo: 0.5f)
            .Air(320f, 900f, 0.6f, 0.24f, attack: 0.1f),
        CombatCue.EnemyRuneCast => new Sound(0.36f).Tone(440f, 930f, 0.6f, 0.3f, attack: 0.04f, vibrato: 0.05f).Strike(Glass, Eb5, 0.4f, 0.26f)
            .Hall(0.3f),
        CombatCue.EnemyRuneFlight => new Sound(0.24f).Air(2800f, 1100f, 0.9f, 0.2f, breadth: 0.22f).Tone(880f, 540f, 0.4f, 0.18f, vibrato: 0.04f),
        CombatCue.EnemyChargeWindup => new Sound(0.42f).Tone(62f, 156f, 1f, 0.4f, attack: 0.12f, color: 0.9f, tremolo: 0.6f)
            .Air(220f, 1300f, 0.8f, 0.38f, attack: 0.22f),
        CombatCue.EnemyAreaWindup => new Sound(0.5f).Tone(262f, 124f, 0.6f, 0.44f, attack: 0.05f, color: 0.4f)
            .Tone(277f, 131f, 0.5f, 0.44f, attack: 0.05f, color: 0.4f).Air(160f, 700f, 0.8f, 0.42f, attack: 0.24f).Hall(0.25f),
        CombatCue.EnemyCrossWindup => new Sound(0.44f).Strike(Metal, 620f, 0.6f, 0.3f).Strike(Metal, 930f, 0.5f, 0.26f, 0.07f)
            .Air(500f, 3200f, 0.9f, 0.34f, attack: 0.2f, breadth: 0.4f),
        CombatCue.EnemyHit => new Sound(0.12f).Thump(130f, 0.8f, 0.08f).Air(1700f, 600f, 1f, 0.06f, attack: 0.001f),
        CombatCue.EnemyHitFlesh => new Sound(0.14f).Thump(104f, 1f, 0.1f).Air(880f, 300f, 1f, 0.08f, attack: 0.001f, breadth: 0.9f),
        CombatCue.EnemyHitArmor => new Sound(0.2f).Thump(140f, 0.6f, 0.07f).Strike(Metal, 880f, 0.7f, 0.17f)
            .Air(4200f, 1800f, 0.6f, 0.04f, attack: 0.001f),
        CombatCue.EnemyHitStone => new Sound(0.2f).Thump(78f, 0.8f, 0.1f).Strike(Stone, 330f, 0.8f, 0.1f)
            .Air(1300f, 400f, 0.8f, 0.1f, attack: 0.001f).Splinters(900f, 0.15f, 0.12f, 5, 0.02f),
        CombatCue.EnemyHitRift => new Sound(0.2f).Tone(900f, 230f, 0.7f, 0.15f, color: 0.3f, vibrato: 0.06f).Thump(120f, 0.6f, 0.08f)
            .Air(2400f, 700f, 0.5f, 0.08f, attack: 0.001f),
        CombatCue.EnemyHitShield => new Sound(0.26f).Strike(Glass, 1250f, 0.8f, 0.22f).Thump(150f, 0.4f, 0.06f)
            .Air(3600f, 2200f, 0.4f, 0.04f, attack: 0.001f),
        CombatCue.EnemyDeath => new Sound(0.5f).Thump(72f, 1f, 0.22f).Tone(270f, 52f, 0.6f, 0.4f, color: 0.6f, vibrato: 0.05f)
            .Air(2200f, 180f, 0.9f, 0.4f, attack: 0.004f).Splinters(1700f, 0.2f, 0.26f, 8, 0.04f).Hall(0.25f),

        // The run.
        CombatCue.RewardCollect => new Sound(0.24f).Notes(0.6f, 0.045f, 0.18f, C6, F6),
        CombatCue.WaveStart => new Sound(0.8f).Tone(F3, F3, 0.6f, 0.6f, attack: 0.03f, color: 0.45f).Tone(C4, C4, 0.5f, 0.52f, 0.14f, 0.03f, 0.45f)
            .Thump(58f, 0.9f, 0.3f).Hall(0.4f),
        CombatCue.Victory => new Sound(1.9f).Notes(0.5f, 0.13f, 0.9f, F4, A4, C5, F5, A5).Tone(F3, F3, 0.35f, 1.6f, 0.4f, 0.1f, 0.35f)
            .Tone(C4, C4, 0.3f, 1.5f, 0.4f, 0.1f, 0.35f).Thump(58f, 0.6f, 0.4f, 0.52f).Hall(0.5f),
        CombatCue.Defeat => new Sound(1.6f).Notes(0.45f, 0.2f, 0.8f, F4, Eb4, C4, Ab3)
            .Tone(F3 / 2f, F3 / 2.2f, 0.6f, 1.4f, attack: 0.1f, color: 0.3f).Thump(42f, 0.8f, 0.5f, 0.6f).Hall(0.5f),

        // The party calls, and is saved or lost.
        CombatCue.PartyFocus => new Sound(0.34f).Notes(0.6f, 0.085f, 0.22f, F5, F5, C6),
        CombatCue.PartyRally => new Sound(0.5f).Notes(0.6f, 0.09f, 0.34f, F4, C5, F5).Air(700f, 2400f, 0.2f, 0.24f, attack: 0.1f).Hall(0.25f),
        CombatCue.PartyEvade => new Sound(0.42f).Notes(0.6f, 0.08f, 0.22f, Eb5, B4, Eb5).Tone(230f, 460f, 0.35f, 0.3f, color: 0.5f),
        CombatCue.VitalWeaveBoon => new Sound(0.9f).Notes(0.5f, 0.1f, 0.55f, F4, G4, A4, C5)
            .Air(500f, 1800f, 0.25f, 0.5f, attack: 0.3f, breadth: 0.3f).Hall(0.5f),
        CombatCue.RiftEdgeBoon => new Sound(0.8f).Strike(Metal, 2600f, 0.35f, 0.35f).Notes(0.45f, 0.07f, 0.45f, C6, Ab4, Eb5)
            .Tone(900f, 170f, 0.35f, 0.4f, color: 0.5f).Hall(0.45f),
        CombatCue.WindstepBoon => new Sound(0.75f).Air(700f, 5200f, 0.8f, 0.5f, attack: 0.2f, breadth: 0.3f)
            .Notes(0.45f, 0.06f, 0.35f, F5, G5, C6, D6).Hall(0.4f),
        CombatCue.PartyRescueWaiting => new Sound(0.7f).Notes(0.5f, 0.16f, 0.4f, C5, Ab4)
            .Tone(F3 / 2f, F3 / 2f, 0.5f, 0.6f, attack: 0.05f, color: 0.2f).Hall(0.4f),
        CombatCue.PartyRescueReturned => new Sound(0.9f).Notes(0.55f, 0.09f, 0.55f, C5, F5, A5, C6).Thump(62f, 0.5f, 0.24f).Hall(0.45f),
        CombatCue.PartyRescueExpired => new Sound(0.9f).Notes(0.5f, 0.15f, 0.5f, Eb4, C4, Ab3).Thump(44f, 1f, 0.42f, 0.3f).Hall(0.4f),
        CombatCue.RecoveryInterrupted => new Sound(0.6f).Tone(F4, F4 / 2f, 0.6f, 0.5f, color: 0.35f, tremolo: 0.5f).Thump(60f, 0.7f, 0.24f),
        CombatCue.RecoveryHostElection => new Sound(0.5f).Notes(0.5f, 0.12f, 0.3f, F4, G4),
        CombatCue.RecoveryPartyReconnect => new Sound(0.5f).Notes(0.5f, 0.1f, 0.3f, G4, C5),
        CombatCue.RecoveryRestore => new Sound(0.6f).Notes(0.5f, 0.1f, 0.34f, C5, D5, F5).Hall(0.25f),
        CombatCue.RecoveryComplete => new Sound(0.9f).Notes(0.5f, 0.1f, 0.55f, F4, C5, F5, A5).Hall(0.4f),
        CombatCue.RecoveryFailed => new Sound(0.8f).Notes(0.5f, 0.16f, 0.45f, Eb4, Ab3).Tone(F3 / 2f, F3 / 2.4f, 0.6f, 0.7f, color: 0.3f)
            .Hall(0.3f),

        // Heroes are chosen.
        CombatCue.HeroLaunchRidu => new Sound(0.85f).Air(1200f, 6600f, 0.8f, 0.4f, attack: 0.14f, breadth: 0.3f)
            .Strike(Metal, 2700f, 0.3f, 0.4f, 0.12f).Notes(0.4f, 0.07f, 0.5f, F5, C6, F6).Hall(0.4f),
        CombatCue.HeroLaunchZidu => new Sound(0.95f).Thump(48f, 1.3f, 0.5f).Strike(Bell, F3, 0.8f, 0.8f).Strike(Metal, 233f, 0.3f, 0.5f)
            .Notes(0.3f, 0.12f, 0.5f, F4, C5).Hall(0.4f),
        CombatCue.HeroLaunchNox => new Sound(0.9f).Tone(190f, 760f, 0.5f, 0.4f, attack: 0.1f, vibrato: 0.04f).Strike(Glass, F5, 0.5f, 0.6f, 0.16f)
            .Notes(0.3f, 0.09f, 0.5f, Ab4, Eb5, C6).Hall(0.55f),
        CombatCue.HeroSelectRidu => new Sound(0.3f).Strike(Metal, 2900f, 0.25f, 0.2f).Notes(0.4f, 0.05f, 0.22f, C6, F6),
        CombatCue.HeroSelectZidu => new Sound(0.36f).Thump(70f, 0.9f, 0.18f).Strike(Bell, F4, 0.5f, 0.3f),
        CombatCue.HeroSelectNox => new Sound(0.36f).Strike(Glass, Eb5, 0.5f, 0.3f).Strike(Glass, C6, 0.4f, 0.3f, 0.06f).Hall(0.2f),

        _ => Boss(cue),
    };

    /// <summary>
    /// The last stop for a cue, so its default arm throws and names the cue instead of passing
    /// silence on. Related cues are built as families and should be changed together. The three
    /// BossTargetAcquire cues share a fall from F to B and the three releases a rise from C to F;
    /// Zidu's are an octave lower, as B4 / 2f shows, and the strike or thump after the notes tells
    /// the heroes apart. BossWardenReassess lists Eb5, C5, Ab4 and BossWardenResume the same three
    /// in reverse. The plain 87f in several tones sits next to F3 / 2f, which is 87.3, and so stays
    /// with the scale.
    /// </summary>
    private static Sound Boss(CombatCue cue) => cue switch
    {
        CombatCue.BossArrival => new Sound(1.6f).Strike(Bell, F3 / 2f, 1f, 1.4f).Thump(40f, 1.5f, 0.7f)
            .Tone(58f, 50f, 0.8f, 1.2f, attack: 0.12f, color: 0.7f).Air(140f, 900f, 0.7f, 1f, attack: 0.4f).Hall(0.5f),
        CombatCue.BossPhase => new Sound(1.1f).Thump(46f, 1.3f, 0.5f).Tone(82f, 164f, 0.8f, 0.7f, attack: 0.08f, color: 0.8f, tremolo: 0.3f)
            .Strike(Bell, Ab3, 0.6f, 0.8f).Hall(0.45f),
        CombatCue.BossPulseWindup => new Sound(0.72f).Tone(43.6f, 92f, 1.2f, 0.7f, attack: 0.24f, color: 0.7f)
            .Tone(87f, 185f, 0.6f, 0.7f, attack: 0.3f, color: 0.5f, tremolo: 0.4f).Air(200f, 1600f, 0.7f, 0.68f, attack: 0.45f),
        CombatCue.BossFissureWindup => new Sound(0.6f).Tone(110f, 330f, 0.7f, 0.56f, attack: 0.12f, color: 0.8f, tremolo: 0.5f)
            .Splinters(500f, 0.5f, 0.5f, 14).Air(300f, 2400f, 0.8f, 0.56f, attack: 0.35f),
        CombatCue.BossSummonWindup => new Sound(0.85f).Tone(F3, F3, 0.5f, 0.8f, attack: 0.2f, vibrato: 0.012f, color: 0.2f)
            .Tone(Ab3, Ab3, 0.5f, 0.8f, attack: 0.25f, vibrato: 0.014f, color: 0.2f)
            .Tone(Eb4, Eb4, 0.4f, 0.8f, attack: 0.3f, vibrato: 0.016f, color: 0.2f).Air(500f, 1600f, 0.3f, 0.7f, attack: 0.4f).Hall(0.5f),
        CombatCue.BossPrismSweepWindup => new Sound(0.7f).Notes(0.4f, 0.07f, 0.3f, Eb5, F5, Ab4 * 2f, C6, Eb5 * 2f)
            .Air(900f, 5200f, 0.8f, 0.62f, attack: 0.4f, breadth: 0.25f).Tone(87f, 175f, 0.6f, 0.6f, attack: 0.2f, color: 0.6f),
        CombatCue.BossPrismCageWindup => new Sound(0.9f).Strike(Metal, 165f, 0.8f, 0.6f).Strike(Metal, 139f, 0.8f, 0.6f, 0.2f)
            .Strike(Metal, 110f, 0.8f, 0.6f, 0.4f).Tone(130f, 52f, 0.8f, 0.8f, attack: 0.1f, color: 0.7f).Hall(0.3f),
        CombatCue.BossPrismSweepImpact => new Sound(0.6f).Air(6000f, 400f, 1f, 0.32f, attack: 0.002f, breadth: 0.4f)
            .Splinters(2100f, 0.5f, 0.35f, 14).Thump(64f, 1f, 0.26f).Hall(0.35f),
        CombatCue.BossPrismCageImpact => new Sound(0.8f).Thump(42f, 1.6f, 0.46f).Strike(Metal, 147f, 0.9f, 0.6f)
            .Air(1800f, 140f, 1f, 0.3f, attack: 0.001f).Splinters(1500f, 0.3f, 0.3f, 10).Drive(1.5f).Hall(0.35f),
        CombatCue.BossTargetLock => new Sound(0.5f).Notes(0.6f, 0.1f, 0.2f, F5, B4, F5).Tone(87f, 87f, 0.6f, 0.4f, color: 0.7f),
        CombatCue.BossTargetAcquireRidu => new Sound(0.42f).Notes(0.5f, 0.09f, 0.24f, F5, B4).Strike(Metal, 2900f, 0.3f, 0.3f),
        CombatCue.BossTargetAcquireZidu => new Sound(0.48f).Notes(0.5f, 0.09f, 0.24f, F4, B4 / 2f).Strike(Metal, 240f, 0.7f, 0.4f)
            .Thump(60f, 0.9f, 0.24f),
        CombatCue.BossTargetAcquireNox => new Sound(0.46f).Notes(0.5f, 0.09f, 0.24f, F5, B4).Strike(Glass, 1500f, 0.6f, 0.36f),
        CombatCue.BossTargetReleaseRidu => new Sound(0.34f).Notes(0.5f, 0.07f, 0.24f, C5, F5).Strike(Metal, 3300f, 0.15f, 0.2f),
        CombatCue.BossTargetReleaseZidu => new Sound(0.38f).Notes(0.5f, 0.07f, 0.26f, C4, F4).Thump(74f, 0.5f, 0.14f),
        CombatCue.BossTargetReleaseNox => new Sound(0.38f).Notes(0.5f, 0.07f, 0.24f, C5, F5).Strike(Glass, 1900f, 0.3f, 0.26f),
        CombatCue.BossWardenReassess => new Sound(0.7f).Notes(0.5f, 0.13f, 0.4f, Eb5, C5, Ab4)
            .Tone(130f, 65f, 0.5f, 0.6f, attack: 0.05f, color: 0.4f).Hall(0.4f),
        CombatCue.BossWardenResume => new Sound(0.7f).Notes(0.5f, 0.1f, 0.36f, Ab4, C5, Eb5).Tone(65f, 150f, 0.8f, 0.6f, attack: 0.2f, color: 0.7f)
            .Hall(0.35f),
        CombatCue.BossWeakPointOpen => new Sound(0.6f).Notes(0.5f, 0.06f, 0.4f, C5, F5, A5, C6)
            .Air(900f, 4200f, 0.4f, 0.32f, attack: 0.15f, breadth: 0.3f).Hall(0.4f),
        CombatCue.BossWeakPointHit => new Sound(0.36f).Thump(110f, 1f, 0.14f).Strike(Glass, A5, 0.7f, 0.3f).Splinters(2200f, 0.4f, 0.16f, 7)
            .Hall(0.2f),
        CombatCue.BossWardenCoreOpen => new Sound(0.85f).Notes(0.5f, 0.07f, 0.55f, F5, A5, C6, F6).Strike(Bell, F4, 0.6f, 0.8f)
            .Air(700f, 5200f, 0.4f, 0.42f, attack: 0.25f, breadth: 0.3f).Hall(0.5f),
        CombatCue.BossWardenCoreHit => new Sound(0.45f).Thump(96f, 1.2f, 0.18f).Strike(Glass, C6, 0.8f, 0.38f).Strike(Bell, F5, 0.4f, 0.4f)
            .Splinters(2600f, 0.4f, 0.2f, 9).Hall(0.3f),
        CombatCue.BossWardenPrismShatter => new Sound(1f).Thump(50f, 1.4f, 0.4f).Splinters(1700f, 0.8f, 0.6f, 34)
            .Air(7000f, 500f, 1f, 0.4f, attack: 0.001f, breadth: 0.6f).Hall(0.45f),
        CombatCue.BossWardenPrismReform => new Sound(0.8f).Tone(1400f, 350f, 0.4f, 0.6f, attack: 0.2f, vibrato: 0.02f)
            .Notes(0.4f, 0.09f, 0.4f, C6, Ab4 * 2f, Eb5, C5).Strike(Metal, 330f, 0.4f, 0.4f, 0.36f).Hall(0.45f),
        CombatCue.BossRuneCoreFlare => new Sound(0.75f).Thump(58f, 1.2f, 0.34f).Air(260f, 2800f, 1f, 0.6f, attack: 0.12f)
            .Tone(98f, 196f, 0.7f, 0.6f, attack: 0.05f, color: 0.8f).Hall(0.3f),
        CombatCue.BossRuneEnergyBackflow => new Sound(0.75f).Tone(1500f, 120f, 0.7f, 0.66f, attack: 0.05f, color: 0.3f, vibrato: 0.05f)
            .Air(4200f, 300f, 0.7f, 0.6f, attack: 0.1f, breadth: 0.3f).Hall(0.35f),
        CombatCue.BossRuneShieldCrack => new Sound(0.7f).Strike(Glass, 1450f, 0.8f, 0.3f).Splinters(2400f, 0.7f, 0.4f, 22, 0.03f)
            .Thump(90f, 0.8f, 0.14f).Hall(0.35f),
        CombatCue.BossRuneLocalHit => new Sound(0.66f).Thump(52f, 1.5f, 0.34f).Tone(200f, 70f, 0.7f, 0.5f, color: 0.8f)
            .Air(2400f, 180f, 0.9f, 0.3f, attack: 0.001f).Drive(1.5f).Hall(0.25f),
        CombatCue.BossRuneLocalDodge => new Sound(0.7f).Air(1800f, 7000f, 0.7f, 0.28f, attack: 0.03f, breadth: 0.3f)
            .Notes(0.5f, 0.06f, 0.4f, F5, C6, F6).Hall(0.4f),
        CombatCue.BossRuneLocalIntercept => new Sound(0.75f).Strike(Metal, 350f, 0.8f, 0.45f).Thump(72f, 1f, 0.2f)
            .Notes(0.45f, 0.07f, 0.4f, F4, C5, F5).Hall(0.35f),
        CombatCue.BossRuneLocalClear => new Sound(0.7f).Notes(0.5f, 0.09f, 0.42f, F4, A4, C5).Air(600f, 1900f, 0.3f, 0.4f, attack: 0.2f).Hall(0.4f),
        CombatCue.BossPrismSweepSafeArrival => new Sound(0.45f).Notes(0.5f, 0.07f, 0.3f, A5, C6).Hall(0.2f),
        CombatCue.BossPrismSweepSafetyLost => new Sound(0.45f).Notes(0.5f, 0.09f, 0.28f, Eb5, B4).Tone(116f, 87f, 0.5f, 0.36f, color: 0.6f),
        _ => throw new ArgumentOutOfRangeException(nameof(cue), cue, "Say here how it sounds."),
    };
}
