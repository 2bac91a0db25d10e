/*
 * Builds the state machine that plays a hero's clips, as data: parameters, states, and transitions
 * with their conditions written as text. Of sorts the state names into gaits, repeating states and
 * passing ones, then derives most transitions from those groups, so a name's group decides how its
 * state is entered and left. The clips passed in become the states, and their names must match
 * those used in the transitions. One role also gets a second layer for its shield arm.
 */
using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;
using static Pellwicks.Tovrin.HeroVisuals.CharacterAnimationContract;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>How a hero passes from one clip to the next. Every state is named after its clip.</summary>
public static class HeroController
{
    private const string Idle = "Idle", Move = HeroMoves.Move, Walk = HeroMoves.Walk, Approach = "Revive Approach";
    /// <summary>
    /// The gap between the two limits stops flicker: at a speed of 0.17 neither holds, so a
    /// standing hero stays idle and a moving one keeps moving.
    /// </summary>
    private const string Runs = $"{Speed} > 0.2", Stands = $"{Speed} < 0.15", Up = $"!{Downed}";

    public static AnimationController Of(HeroRoleId role, IEnumerable<Movement> clips)
    {
        // What starts each action, the most urgent first.
        (string Trigger, string State)[] actions =
        [
            (BossRuneHit, "Boss Rune Hit"), (BossRuneDodge, "Boss Rune Dodge"), (BossRuneIntercept, "Boss Rune Intercept"), (Hit, Hit), (Dash, Dash),
            (Skill, SkillState(role)), (Attack1, Attack1), (Attack2, Attack2), (Attack3, Attack3),
        ];
        string[] gaits = [Move, Walk, Approach];
        // Channel must stay last, because SkipLast(1) below leaves it out as a source of the
        // transition into itself.
        string[] repeating = [Idle, .. gaits, Guard, HeroMoves.Channel];
        // These play once, then pass to Idle at their end, or to Move earlier if the hero is
        // already running.
        string[] passing = [.. actions.Select(action => action.State), HeroMoves.Rise, Salute];
        // Zip pairs these with the falls by position. The empty last entry takes whatever the
        // first three leave, such as a hit direction of x 0.5 and z -0.87, so it has to come after
        // them.
        string[][] pushed = [[$"{HitDirectionX} < -0.707"], [$"{HitDirectionX} > 0.707"], [$"{HitDirectionZ} > 0"], []]; // in the order of the falls
        var guardsOnTheMove = role == HeroRoleId.Zidu;

        // Each entry names its target first, then its source. The actions name no source, so they
        // also demand Up; otherwise a trigger could pull a downed hero out of its fall.
        List<AnimationTransition> transitions =
        [
            .. from state in repeating.Concat(passing)
               from fall in HeroMoves.Falls.Zip(pushed)
               select new AnimationTransition(fall.First.Name, state, [Downed, .. fall.Second], Seconds: 0.05f),
            .. HeroMoves.Falls.Select(fall => new AnimationTransition(HeroMoves.Rise, fall.Name, [Up], Seconds: 0.2f)),
            .. actions.Select(action => new AnimationTransition(action.State, When: [action.Trigger, Up], Seconds: 0.04f)),
            new(Move, Salute, [Runs]),
            .. passing.Select(state
                => new AnimationTransition(Move, state, [$"{Speed} > 0.5"], After: state == Dash ? 0.85f : 0.72f, Seconds: 0.12f)),
            .. actions.Select(action => new AnimationTransition(Salute, action.State, [Salute], After: 1f, Seconds: 0.26f)),
            .. passing.Select(state => new AnimationTransition(Idle, state, After: 1f, Seconds: 0.26f)),
            .. repeating.SkipLast(1).Select(state => new AnimationTransition(HeroMoves.Channel, state, [ReviveChannel], Seconds: 0.16f)),
            new(Idle, HeroMoves.Channel, [$"!{ReviveChannel}"], Seconds: 0.22f),
            new(Idle, Approach, [$"!{ReviveApproach}"], Seconds: 0.16f),
            new(Walk, Idle, [Runs]),
            new(Idle, Walk, [Stands], Seconds: 0.18f),
            new(Idle, Move, [Stands], Seconds: 0.18f),
            new(Move, Walk, [RateAt('>', 0.55f)], Seconds: 0.14f),
            new(Walk, Move, [RateAt('<', 0.4f), $"{Speed} > 0.25"], Seconds: 0.25f),
            new(Guard, Idle, [Guard]),
            new(Walk, Guard, [Runs]),
            new(Idle, Guard, [$"!{Guard}"], Seconds: 0.2f),
        ];
        // The gaits take their rate and phase from parameters that all three share. Of the others,
        // only the repeating ones loop, so a fall holds no loop and Dash plays once.
        AnimationState[] states =
        [
            .. clips.Select(clip => gaits.Contains(clip.Name)
                ? new AnimationState(clip.Name, clip.Name, Loops: true, LocomotionRate, LocomotionPhase)
                : new(clip.Name, clip.Name, repeating.Contains(clip.Name))),
        ];
        AnimationLayer whole = new("Base Layer", Idle, states, [.. transitions]);

        // Zidu's blows and dashes ask for more speed than a guarded hit does. They take the shield arm back; the hit leaves it up.
        AnimationLayer shieldArm = new(GuardLayer, Guard, [new(Guard, Guard, Loops: true), new("Free")],
            [new("Free", Guard, [IsActing, $"{ActionSpeed} > 0.87"], Seconds: 0.04f), new(Guard, "Free", [$"!{IsActing}"])], Below: "spine");

        var parameters = new Dictionary<string, ParameterKind>();
        Declare(ParameterKind.Float, Speed, LocomotionRate, LocomotionPhase, ActionPhase, ActionSpeed, HitDirectionX, HitDirectionZ, HitStrength);
        Declare(ParameterKind.Bool, IsActing, Guard, Downed, ReviveApproach, ReviveChannel);
        // Taken from the actions, so a new action's trigger is declared with it.
        Declare(ParameterKind.Trigger, [.. actions.Select(action => action.Trigger), Salute]);
        Declare(ParameterKind.Trigger, Pivot, LocomotionStart, LocomotionStop); // they steady the feet
        return new(parameters, guardsOnTheMove ? [whole, shieldArm] : [whole]);

        // The limits depend on the role's own profile. Invariant formatting keeps the decimal
        // point where the system's culture would write a comma. Walk gives way to Move above the
        // rate for 0.55 and returns below that for 0.4, so between them the gait holds.
        string RateAt(char relation, float pace)
            => FormattableString.Invariant($"{LocomotionRate} {relation} {LocomotionProfile.For(role).RateAt(pace):0.00}");

        // Add throws on a repeated name, so each parameter can have just one kind.
        void Declare(ParameterKind kind, params string[] names) => Array.ForEach(names, name => parameters.Add(name, kind));
    }
}
