using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Run;
using static Pellwicks.Tovrin.HeroVisuals.CharacterAnimationContract;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>How a hero passes from one clip to the next. Every state is named after its clip.</summary>
public static class HeroController
{
    private const string Idle = "Idle", Move = HeroMoves.Move, Approach = "Revive Approach";
    private const string Runs = $"{Speed} > 0.2", Stands = $"{Speed} < 0.15", Up = $"!{Downed}";

    public static AnimationController Of(HeroRoleId role, IEnumerable<Movement> clips)
    {
        // What starts each action, the most urgent first.
        (string Trigger, string State)[] actions =
        [
            (BossRuneHit, "Boss Rune Hit"), (BossRuneDodge, "Boss Rune Dodge"), (BossRuneIntercept, "Boss Rune Intercept"), (Hit, Hit), (Dash, Dash),
            (Skill, SkillState(role)), (Attack1, Attack1), (Attack2, Attack2), (Attack3, Attack3),
        ];
        string[] repeating = [Idle, Move, Guard, Approach, HeroMoves.Channel];
        string[] passing = [.. actions.Select(action => action.State), HeroMoves.Rise];
        string[][] pushed = [[$"{HitDirectionX} < -0.707"], [$"{HitDirectionX} > 0.707"], [$"{HitDirectionZ} > 0"], []]; // in the order of the falls
        var guardsOnTheMove = role == HeroRoleId.Zidu;

        List<AnimationTransition> transitions =
        [
            .. from state in repeating.Concat(passing)
               from fall in HeroMoves.Falls.Zip(pushed)
               select new AnimationTransition(fall.First.Name, state, [Downed, .. fall.Second], Seconds: 0.05f),
            .. HeroMoves.Falls.Select(fall => new AnimationTransition(HeroMoves.Rise, fall.Name, [Up], Seconds: 0.2f)),
            .. actions.Select(action => new AnimationTransition(action.State, When: [action.Trigger, Up], Seconds: 0.04f)),
            .. passing.Select(state => new AnimationTransition(Move, state, [$"{Speed} > 0.5"], After: state == Dash ? 0.85f : 0.72f, Seconds: 0.12f)),
            .. passing.Select(state => new AnimationTransition(Idle, state, After: 1f, Seconds: 0.26f)),
            .. repeating.SkipLast(1).Select(state => new AnimationTransition(HeroMoves.Channel, state, [ReviveChannel], Seconds: 0.16f)),
            new(Idle, HeroMoves.Channel, [$"!{ReviveChannel}"], Seconds: 0.22f),
            new(Idle, Approach, [$"!{ReviveApproach}"], Seconds: 0.16f),
            new(Move, Idle, [Runs]),
            new(Idle, Move, [Stands], Seconds: 0.18f),
            new(Guard, Idle, [Guard]),
            new(Move, Guard, [Runs]),
            new(Idle, Guard, [$"!{Guard}"], Seconds: 0.2f),
        ];
        AnimationState[] states =
            [.. clips.Select(clip => new AnimationState(clip.Name, clip.Name, repeating.Contains(clip.Name), clip.Name == Move ? LocomotionRate : null))];
        AnimationLayer whole = new("Base Layer", Idle, states, [.. transitions]);

        // Zidu's blows and dashes ask for more speed than a guarded hit does. They take the shield arm back; the hit leaves it up.
        AnimationLayer shieldArm = new(GuardLayer, Guard, [new(Guard, Guard, Loops: true), new("Free")],
            [new("Free", Guard, [IsActing, $"{ActionSpeed} > 0.87"], Seconds: 0.04f), new(Guard, "Free", [$"!{IsActing}"])], Below: "spine");

        var parameters = new Dictionary<string, ParameterKind>();
        Declare(ParameterKind.Float, Speed, LocomotionRate, LocomotionPhase, ActionPhase, ActionSpeed, HitDirectionX, HitDirectionZ, HitStrength);
        Declare(ParameterKind.Bool, IsActing, Guard, Downed, ReviveApproach, ReviveChannel);
        Declare(ParameterKind.Trigger, [.. actions.Select(action => action.Trigger), Pivot, LocomotionStart, LocomotionStop]); // the last three steady the feet
        return new(parameters, guardsOnTheMove ? [whole, shieldArm] : [whole]);

        void Declare(ParameterKind kind, params string[] names) => Array.ForEach(names, name => parameters.Add(name, kind));
    }
}
