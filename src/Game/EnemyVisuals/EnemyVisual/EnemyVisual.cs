/*
 * Carries one enemy's body from being switched on until it is switched off. TurnedOn enters it in
 * the shared list that the static calls walk, and FirstRun builds the body if there is an agent.
 * Each Step moves the body, unless a pause holds it, and then colours its surfaces from the new
 * state. TurnedOff ends the holds and leaves the list.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// The body of one enemy. The host's agent and the network copies drive it by the same calls; it decides nothing.
/// </summary>
public sealed partial class EnemyVisual : Component
{
    private static readonly PerApp<Shared> State = new();

    private EnemyAgent? agent;
    private SceneObject? model; // the body's root, below the enemy's own

    private sealed class Shared
    {
        public readonly List<EnemyVisual> Active = [];
        public bool IsHeroIntro;
    }

    /// <summary>Every running enemy body, in the order in which they were switched on.</summary>
    public static List<EnemyVisual> ActiveVisuals => State.Value.Active;

    private bool IsBoss => agent is { IsBoss: true };
    private bool IsSpecialist => agent is { IsRoomSpecialist: true };

    /// <summary>One of many small enemies.</summary>
    private bool IsRegular => agent is { IsBoss: false, IsRoomSpecialist: false };

    private bool IsWardenBoss => agent is { IsBoss: true, Archetype: EnemyArchetype.RiftWarden };

    protected override void TurnedOn() => State.Value.Active.Add(this);

    protected override void FirstRun()
    {
        agent = Get<EnemyAgent>();
        if (agent != null)
            CreateBody();
    }

    protected override void Step(float dt)
    {
        if (synchronizedStartHeld && Clock.Frame != synchronizedStartFrame)
            ReleaseStartHold();
        if (!model.Exists())
            return;
        if (deathStarted)
            FadeAway(dt);
        if (presentationPaused)
            HoldRush();
        else
            StepBody(dt);
        // Runs during a pause too: the flash stands still, because StepTimers does not run, but
        // the fade before the camera goes on.
        StepSurfaces(dt);
    }

    protected override void TurnedOff()
    {
        bakedContactCached = false;
        StopRuneCharge();
        // Comes before ReleaseStartHold, because ending a pause leaves the animator alone if a
        // start hold began in this same frame.
        SetPresentationPaused(false);
        ReleaseStartHold();
        State.Value.Active.Remove(this);
        RestoreSurfaces();
    }

    private void StepBody(float dt)
    {
        StepArrival(dt);
        StepTimers(dt);
        SpinOrbits(dt);
        StepBossPhase(dt);
        if (!deathStarted)
            StepMotion();
        StepClawTrails(dt);
        StepRuneCharge();
        if (deathStarted)
            StepDeath();
    }

    private void StepTimers(float dt)
    {
        attack.Step(dt, Clock.Frame);
        skill.Step(dt, Clock.Frame);
        rushRemaining -= dt;
        hitFlashRemaining = MathF.Max(hitFlashRemaining - dt, 0f);

        // Remembered before the subtraction, so the reset runs once: 0.01 less 0.016 ends the hit,
        // and the next frame finds it already over.
        var wasHit = hitRemaining > 0f;
        hitRemaining -= dt;
        if (!wasHit || hitRemaining > 0f)
            return;
        authoredHitReaction = hitReactionStaggered = false;
        SetBool(EnemyAnimationContract.IsStaggered, false);
    }
}
