/*
 * Builds the clips of one hero as functions from progress to a Stance, where progress t runs from
 * 0 to 1 over the clip whatever its length in seconds. All takes the lengths from the game's
 * timing classes and pairs each with a stance function; Clip, Loop and Still wrap these into a
 * Movement that applies the stance through the shared poser. The stances come from the hero's own
 * properties, or are derived from them here, so a change to Ready or Guard in a hero runs through
 * many clips.
 */
using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>The clips of a hero. Each is as long as the game's timer for it, so that a blow lands in the frame in which it does damage.</summary>
public sealed class HeroMoves(Hero hero)
{
    public const string Move = "Move", Walk = "Walk", Rise = "Rise", Channel = "Revive Channel";

    /// <summary>By the way that the hero is pushed: its clip, and the degrees from backward to that way.</summary>
    public static readonly (string Name, float Heading)[] Falls = [("Fall Left", 90f), ("Fall Right", -90f), ("Fall Ahead", 180f), ("Fall Back", 0f)];

    /// <summary>
    /// Fast actions are sampled at 60 frames a second, loops and stills at 15. Walk, Salute and the
    /// falls override this with 30.
    /// </summary>
    private const float QuickFrames = 60f, CalmFrames = 15f;
    private const float SaluteSeconds = 1.5f;
    /// <summary>
    /// The first rate serves clips that name no ripples: one of 0.5 seconds gets 1.2 waves. The
    /// calm rate serves Loop, which rounds to a whole number.
    /// </summary>
    private const float RipplesPerSecond = 2.4f, CalmRipplesPerSecond = 0.8f;

    private readonly Poser poser = new(hero);
    private readonly HeroRoleId role = hero.Role.Id;

    /// <summary>
    /// Times are fractions of the cycle, half a cycle apart, so they hold for every gait whatever
    /// its stride.
    /// </summary>
    public static ClipEvent[] Footsteps => [new(0.02f, "TOVRIN_FootstepRight"), new(0.52f, "TOVRIN_FootstepLeft")];

    public Movement Idle => Loop("Idle", 3.6f, t => Breathe(hero.Ready, t));

    /// <summary>
    /// Works out the shared lengths and fractions first, since several clips must agree on them,
    /// and then lists the clips.
    /// </summary>
    public List<Movement> All()
    {
        var locomotion = LocomotionProfile.For(role);
        var hit = HitReactionProfile.For(role);
        var attack = RoleAttackTiming.Windup(role) + RoleAttackTiming.Recovery(role);
        var skill = RoleSkillTiming.Windup(role) + RoleSkillTiming.Recovery(role);
        // Turns seconds into fractions of the clip, as stances and events are timed in t. A windup
        // of 0.2 with a recovery of 0.3 would make a clip of 0.5 seconds with its contact at 0.4.
        // The same fraction drives both the pose and the event, which keeps them in the same
        // frame.
        float contact = RoleAttackTiming.Windup(role) / attack, release = RoleSkillTiming.Windup(role) / skill;
        // Stride over speed gives the seconds of one cycle: a stride of 2.9 at a speed of 5.8
        // would take 0.5 seconds before the clip rate is applied.
        var cycle = hero.Run.Stride / hero.Role.MoveSpeed * locomotion.ClipRate; // of every gait, so that they share one phase
        var upright = new Vector3(-locomotion.ForwardLean, 0f, 0f); // the game leans the whole model, which would tilt the feet into the ground
        // The three attacks share one length and one contact, so variants differ in pose alone.
        // The falls run 0.2 seconds past the downed time, so the clip cannot run out before it.
        // Gaits pass whole ripples because they repeat.
        return
        [
            Idle,
            Clip(Move, cycle, t => hero.Run.At(t) with { Tumble = upright }, ripples: 2f) with { Events = Footsteps },
            Clip(Walk, cycle, t => Stroll.At(t) with { Tumble = upright * 0.3f }, ripples: 1f) with { Events = Footsteps, FrameRate = 30f },
            .. Enumerable.Range(1, 3).Select(variant
                => Clip($"Attack{variant}", attack, t => hero.Attack(variant, t, contact)) with { Events = [new(contact, "TOVRIN_AttackContact")] }),
            Clip(CharacterAnimationContract.SkillState(role), skill, t => hero.Skill(t, release))
                with { Events = [new(release, "TOVRIN_SkillRelease")] },
            Clip("Dash", CharacterVisual.DashDuration(role), Dash),
            Clip("Hit", hit.Duration, t => There(Flinch(1f), t, arrives: 0.25f, leaves: 0.45f)),
            Loop("Guard", 1.2f, t => Breathe(hero.Guard, t)),
            .. Falls.Select(fall => Clip(fall.Name, hit.DownedDuration + 0.2f, t => Fall(t, fall.Heading, hit), ripples: 0.5f)
                with { FrameRate = 30f }),
            Clip(Rise, CharacterVisual.RiseDuration(role), t => Stance.At(t, new(0f, Kneel), new(0.35f, Kneel), new(1f, hero.Ready))),
            Clip("Revive Approach", cycle, Approach.At, ripples: 1f) with { Events = Footsteps },
            Clip(CharacterAnimationContract.Salute, SaluteSeconds, Salute) with { FrameRate = 30f },
            Still(CharacterAnimationContract.ProudState, hero.Proud),
            Still(CharacterAnimationContract.SubduedState, hero.Subdued),
            Loop(Channel, 1.2f, t => Breathe(Kneel, t)),
            Clip("Boss Rune Hit", Seconds(BossRuneCharacterReaction.HitStagger), Stagger),
            Clip("Boss Rune Dodge", Seconds(BossRuneCharacterReaction.DodgeRecovery), t => There(Duck, t, arrives: 0.22f, leaves: 0.5f)),
            Clip("Boss Rune Intercept", Seconds(BossRuneCharacterReaction.InterceptGuard), t => There(Brace, t, arrives: 0.16f, leaves: 0.65f)),
        ];

        float Seconds(BossRuneCharacterReaction reaction) => CharacterVisual.ReactionDuration(role, reaction);
    }

    /// <param name="ripples">The waves that run down the cloth meanwhile. A clip that repeats needs a whole number.</param>
    public Movement Clip(string name, float seconds, Func<float, Stance> stance, float? ripples = null)
        => new(name, seconds, (pose, t) => poser.Apply(pose, stance(t), t * (ripples ?? seconds * RipplesPerSecond))) { FrameRate = QuickFrames };

    /// <summary>
    /// The rounding lets the cloth close its cycle: 3.6 seconds times 0.8 is 2.88, so 3 waves, and
    /// 1.2 seconds gives 0.96, so 1. The stance passed in must likewise be the same at t = 0 and t
    /// = 1.
    /// </summary>
    private Movement Loop(string name, float seconds, Func<float, Stance> stance)
        => Clip(name, seconds, stance, MathF.Round(seconds * CalmRipplesPerSecond)) with { FrameRate = CalmFrames };

    /// <summary>
    /// The stance ignores t and the ripples are zero, so nothing moves and the length of 0.1
    /// seconds does not matter to the look.
    /// </summary>
    private Movement Still(string name, Stance stance) => Clip(name, 0.1f, _ => stance, ripples: 0f) with { FrameRate = CalmFrames };

    /// <summary>Half way between standing and running.</summary>
    private Gait Stroll => hero.Run with
    {
        Carriage = Stance.Lerp(hero.Ready with { Hips = hero.Ready.Hips with { Y = 0f } }, hero.Run.Carriage, 0.25f),
        Stride = 1.2f, Contact = 0.55f, Lift = 0.1f, Bounce = 0.015f, Twist = hero.Run.Twist * 0.5f, Swing = hero.Run.Swing * 0.3f,
    };

    /// <summary>Down on one knee, over a fallen friend.</summary>
    private Stance Kneel
    {
        get
        {
            // The thigh's length sets how far the body sinks. The hips end at thigh + 0.1 above
            // the ground, which leaves room for the upright thigh of the kneeling leg. For Nox the
            // thigh is 1.04 - 0.57 = 0.47, so the shift is 0.47 + 0.1 - 1.04 = -0.47.
            var (ready, build) = (hero.Ready, hero.Build);
            var thigh = build.Hip.Y - build.Knee;
            return ready with
            {
                Shift = new(0f, thigh + 0.1f - build.Hip.Y, -0.05f), Hips = new(14f, 0f, 0f), Chest = new(18f, 0f, 0f), Head = new(24f, 0f, 0f),
                Left = ready.Left with { Down = 40f }, Right = ready.Right with { Down = 40f },
                LeftFoot = ready.LeftFoot with { Ahead = 0.3f, Splay = 10f }, RightFoot = new(build.Hip.X, 0f, -0.56f, 62f, 0f), Wind = 0.6f,
            };
        }
    }

    /// <summary>Quick, low steps with the eyes on the ground.</summary>
    private Gait Approach => hero.Run with
    {
        Carriage = hero.Run.Carriage with { Chest = new(18f, 0f, 0f), Head = new(20f, 0f, 0f), Left = Kneel.Left, Right = Kneel.Right, Wind = 0.5f },
        Stride = 1.3f, Contact = 0.5f, Lift = 0.14f, Bounce = 0.015f, Swing = new(8f),
    };

    /// <summary>
    /// Arms and feet come from Guard, but the shift is counted from Ready, so a deeper Guard does
    /// not deepen the duck. For Nox the height is -0.025 - 0.24 = -0.265.
    /// </summary>
    private Stance Duck => hero.Guard with
    {
        Shift = hero.Ready.Shift + new Vector3(0.12f, -0.24f, -0.1f), Hips = new(16f, 24f, -8f), Chest = new(24f, 20f, -14f),
        Head = new(4f, -10f, -10f), Wind = 0.9f, Drift = -40f,
    };

    /// <summary>
    /// Unlike Duck, this counts its shift from Guard: Nox sinks from -0.12 to -0.2.
    /// </summary>
    private Stance Brace => hero.Guard with { Shift = hero.Guard.Shift + new Vector3(0f, -0.08f, -0.1f), Head = new(16f, 0f, 0f), Wind = 1f };

    /// <summary>
    /// Adds small sine waves to a stance. Each makes one or two whole turns while t goes from 0 to
    /// 1, so the end meets the start and the clip can loop; a factor that is not whole would make
    /// it jump. The subtracted offsets let chest, head and arms follow the body one after the
    /// other.
    /// </summary>
    private static Stance Breathe(Stance stance, float t)
    {
        stance.Shift += new Vector3(0.012f * Wave(t), 0.016f * Wave(2f * t), 0f);
        stance.Chest.X -= 2.2f * Wave(2f * t - 0.1f);
        stance.Head += new Vector3(1.5f * Wave(2f * t - 0.2f), 5f * Wave(t), 0f);
        stance.Left = stance.Left with { Down = stance.Left.Down + 2.5f * Wave(2f * t - 0.2f) };
        stance.Right = stance.Right with { Down = stance.Right.Down + 2.5f * Wave(2f * t - 0.25f) };
        stance.Wind += 0.07f * Wave(t + 0.2f);
        return stance;

        static float Wave(float turns) => MathF.Sin(MathF.Tau * turns);
    }

    /// <summary>Quickly into a stance, and slowly out of it.</summary>
    private Stance There(Stance stance, float t, float arrives, float leaves)
        => Stance.At(t, new(0f, hero.Ready), new(arrives, stance, Ease.Settle), new(leaves, stance), new(1f, Stance.Lerp(stance, hero.Ready, 0.8f)));

    /// <summary>
    /// Proud is held from 0.26 to 0.76, half of the clip. Both ends are Ready under the same breath
    /// as the first frame of Idle, so the two clips join without a jump.
    /// </summary>
    private Stance Salute(float t)
        => Breathe(Stance.At(t, new(0f, hero.Ready), new(0.26f, hero.Proud), new(0.76f, hero.Proud), new(1f, hero.Ready)), t);

    private Stance Dash(float t)
    {
        // A landing sunk by 0.1 with the chest bent 14 degrees further. The last key goes only 0.7
        // of the way to it, so the clip ends still partly in the dash.
        var landed = hero.Ready with { Shift = hero.Ready.Shift - Vectors.Up * 0.1f, Chest = hero.Ready.Chest + new Vector3(14f, 0f, 0f),
            Wind = 0.9f };
        return Stance.At(t, new(0f, Stance.Lerp(hero.Ready, hero.Dash, 0.5f)), new(0.2f, hero.Dash, Ease.Settle), new(0.72f, hero.Dash),
            new(1f, Stance.Lerp(hero.Dash, landed, 0.7f)));
    }

    /// <summary>
    /// Force is the weight between Ready and the full recoil: 1 gives the recoil itself, 0.8 a
    /// weaker one, and the 1.5 and 1.7 of Stagger and Fall ask Lerp to go beyond it.
    /// </summary>
    private Stance Flinch(float force)
    {
        var ready = hero.Ready;
        return Stance.Lerp(ready, ready with
        {
            Shift = ready.Shift + new Vector3(0f, -0.05f, -0.08f), Chest = ready.Chest + new Vector3(-24f, 12f, 6f), Head = new(-20f, 14f, 8f),
            Left = ready.Left with { Out = ready.Left.Out + 20f, Down = ready.Left.Down - 26f },
            Right = ready.Right with { Out = ready.Right.Out + 24f, Down = ready.Right.Down - 30f }, Wind = 0.7f,
        }, force);
    }

    /// <summary>Thrown back a step, then doubled over.</summary>
    private Stance Stagger(float t)
    {
        var ready = hero.Ready;
        var thrown = Flinch(1.5f) with { LeftFoot = ready.LeftFoot with { Up = 0.14f, Heel = -20f } };
        var winded = ready with { Shift = ready.Shift + new Vector3(0f, -0.14f, -0.06f), Chest = ready.Chest + new Vector3(26f, 0f, 0f),
            Head = new(28f, 0f, 0f) };
        // The last key is 0.7 of the way back to Ready, so the clip ends while he is still
        // recovering.
        return Stance.At(t, new(0f, ready), new(0.18f, thrown, Ease.Settle), new(0.6f, winded), new(1f, Stance.Lerp(winded, ready, 0.7f)));
    }

    /// <summary>Spun off its feet and onto its back, with the head the way of the blow.</summary>
    private Stance Fall(float t, float heading, in HitReactionProfile hit)
    {
        // The game tilts and lowers the whole model as it falls; the clip does only the rest.
        float tilt = hit.DownedTilt * CharacterVisual.LedTilt, drop = hit.DownedDrop * CharacterVisual.LedTravel;
        // The height of the hips serves as a distance along the ground once the body lies flat.
        var middle = hero.Build.Hip.Y;
        // The clip supplies what the game's tilt leaves of 90 degrees: a led tilt of 30 leaves
        // -60. The travel is turned by that tilt and by the heading, and drop is added to its
        // height to offset the game's lowering. For Nox the height before drop is 0.25 * 0.3 + 0.1
        // = 0.175.
        var lying = hero.Limp with
        {
            Tumble = new(tilt - 90f, heading, 0f),
            Travel = Vector3.Transform(new(0f, hero.Build.Shoulder.X * 0.3f + 0.1f + drop, middle),
                Rotations.Euler(0f, heading, 0f) * Rotations.Euler(tilt, 0f, 0f)),
        };
        // Partway through the flight: 0.55 of the turn and 0.3 of the way along the ground, so the
        // spin runs ahead of the travel. For a heading of 180 that is 99 degrees.
        var thrown = Flinch(1.7f) with { Tumble = new(-22f, heading * 0.55f, 0f), Travel = lying.Travel.Flat() * 0.3f + Vectors.Up * 0.12f };
        var bounced = lying with { Travel = lying.Travel + Vectors.Up * 0.06f, Head = lying.Head + new Vector3(14f, 0f, 0f) };
        // Starts in a flinch instead of Ready, so the blow shows from the first frame. The body is
        // down at 0.52, bounces by 0.06 at 0.7 and settles again.
        return Stance.At(t, new(0f, Flinch(0.8f)), new(0.2f, thrown, Ease.Settle), new(0.52f, lying, Ease.Strike),
            new(0.7f, bounced, Ease.Settle), new(1f, lying));
    }
}
