/*
 * Blends three timed effects into one offset and one turn of the body. React, HandOff and
 * StepAside each restart a countdown of their own, so different effects may overlap while a second
 * one of the same kind replaces the first. Step runs the countdowns down, and Evaluate adds up
 * what they give at that moment. A downed hero loses the reaction and the hand-off but still steps
 * aside.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// What a boss's runes do to a hero's body: its reaction to one, its turn to the hero who gave or took one, and its step aside.
/// Directions are the hero's own.
/// </summary>
internal sealed class BossRunePose(HeroRoleId role)
{
    private BossRuneCharacterReaction kind;
    private Countdown reaction, handoff, stepAside;
    private Vector3 fromRune, toOtherHero, aside;
    private bool hasAcquired;

    public Countdown Reaction => reaction;
    /// <summary>
    /// The kind outlives its countdown, so the countdown decides whether it still counts.
    /// </summary>
    public BossRuneCharacterReaction ActiveReaction => reaction.IsRunning ? kind : BossRuneCharacterReaction.None;

    /// <summary>A step aside alone leaves the arms free.</summary>
    public bool TakesWholeBody => reaction.IsRunning || handoff.IsRunning;

    /// <summary>The longest step of any hand-off so far, in metres.</summary>
    public float LongestHandoffStep { get; private set; }

    /// <summary>
    /// The age goes into the countdown, so a late message joins the reaction partway.
    /// </summary>
    public void React(BossRuneCharacterReaction value, Vector3 directionFromRune, float age)
        => (kind, fromRune, reaction) = (value, directionFromRune, new(CharacterVisual.ReactionDuration(role, value), age));

    public void HandOff(bool acquired, Vector3 directionToOther)
        => (hasAcquired, toOtherHero, handoff) = (acquired, directionToOther, new(acquired ? role.Pick(0.38f, 0.46f, 0.38f) : 0.3f));

    public void StepAside(Vector3 offset, float duration) => (aside, stepAside) = (offset, new(duration));

    public void Step(float dt)
    {
        reaction.Step(dt);
        handoff.Step(dt);
        stepAside.Step(dt);
    }

    /// <summary>
    /// Also records the longest hand-off step, so it is not a pure query.
    /// </summary>
    public (Vector3 Offset, Quaternion Turn) Evaluate(bool isDowned)
    {
        var (offset, turn) = ReactionPose(isDowned ? 0f : reaction.Arc);
        if (!isDowned && handoff.Arc is > 0f and var amount)
        {
            var way = toOtherHero;
            var weight = role.Pick(1f, 1.12f, 0.88f) * amount;
            // Taking a rune sinks the body and leans it away from the other hero; giving one leans
            // it towards them. At weight 1 that is 0.045 down and 0.035 away, against 0.01375
            // towards.
            var step = hasAcquired ? (Vectors.Up * -0.045f - way * 0.035f) * weight : way * (0.025f * 0.55f * weight);
            LongestHandoffStep = MathF.Max(LongestHandoffStep, step.Length());
            offset += step;
            turn *= hasAcquired
                ? Rotations.Euler(6f * weight, 9f * way.X * amount, -8f * way.X * amount)
                : Rotations.Euler(-3f * weight, -5f * way.X * amount, -8f * 0.55f * way.X * amount);
        }

        // Rises to nearly 0.38 of the offset within the first 4% of the time, then eases back:
        // 0.19 at half time, 0 at the end. The quick rise avoids a jump in the first frame.
        if (stepAside is { IsRunning: true, Progress: var progress })
            offset += aside * ((0.38f - 0.38f * Maths.SmoothStep(progress)) * Maths.SmoothStep(progress / 0.04f));
        return (offset, turn);
    }

    private (Vector3 Offset, Quaternion Turn) ReactionPose(float amount)
    {
        var way = fromRune;
        // An amount of 0, as for a downed hero, leads to the default case and leaves the body
        // untouched.
        switch (amount > 0f ? kind : BossRuneCharacterReaction.None)
        {
            case BossRuneCharacterReaction.HitStagger:
                amount *= role.Pick(0.72f, 1f, 0.72f);
                return (way * (0.075f * amount), Rotations.Euler(7f * way.Z * amount, 0f, -10f * way.X * amount));
            case BossRuneCharacterReaction.DodgeRecovery:
                amount *= role.Pick(0.72f, 0.72f, 1f);
                // Dodges to the side that points away from the rune. Within 0.15 of straight ahead
                // or behind the sign would be fickle, so the role decides: Nox goes to -1, the
                // others to 1.
                var side = MathF.Abs(way.X) > 0.15f ? MathF.Sign(way.X) : role == HeroRoleId.Nox ? -1f : 1f;
                return (new Vector3(0.11f * side, -0.06f, -0.035f) * amount,
                    Rotations.Euler(-8f * amount, 13f * side * amount, -14f * side * amount));
            case BossRuneCharacterReaction.InterceptGuard:
                amount *= role.Pick(1f, 0.75f, 0.75f);
                return ((way * 0.055f - Vectors.Up * 0.045f) * amount,
                    Rotations.Euler(-9f * way.Z * amount, -8f * way.X * amount, 7f * way.X * amount));
            default:
                return (Vector3.Zero, Quaternion.Identity);
        }
    }
}
