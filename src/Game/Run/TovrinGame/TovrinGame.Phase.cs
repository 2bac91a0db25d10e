namespace Pellwicks.Tovrin.Run;

// Where the run stands, the one door through which that changes, and what others ask about it.
public sealed partial class TovrinGame
{
    private double phaseEnd; // of an introduction or a guest's transition, on the unscaled clock
    private float phaseRemaining;

    public RunPhase Phase { get; private set; }
    public bool IsPaused { get; private set; }

    public bool ChoosingHero => Phase == RunPhase.HeroChoice;
    public bool IsHeroIntroPlaying => Phase == RunPhase.HeroIntro;
    public bool ChoosingRoute => Phase == RunPhase.RouteChoice;
    public bool IsRoomTransitioning => Phase == RunPhase.Transition;

    /// <summary>The run was lost.</summary>
    public bool IsRunOver => Phase == RunPhase.Lost;

    /// <summary>The run was won.</summary>
    public bool IsRunComplete => Phase == RunPhase.Won;

    /// <summary>Alone or on the host: the blessings are on offer.</summary>
    public bool ShowUpgradeChoices => Phase == RunPhase.BlessingChoice && !NetworkReplicaActive;

    /// <summary>On a guest: the party waits for a choice of the host.</summary>
    public bool IsSharedDecisionPending => NetworkReplicaActive && IsChoiceOpen;

    /// <summary>The heroes act, and the run's time counts.</summary>
    public bool IsFightOn => Phase == RunPhase.Fight && !IsPaused;

    /// <summary>A pause, the introduction or the result holds enemies and camera effects.</summary>
    public bool IsActionHeld => IsPaused || IsHeroIntroPlaying || HasEnded;

    /// <summary>The route or the blessings are being chosen.</summary>
    public bool IsChoiceOpen => Phase is RunPhase.RouteChoice or RunPhase.BlessingChoice;

    /// <summary>The run was won or lost.</summary>
    public bool HasEnded => Phase is RunPhase.Lost or RunPhase.Won;

    /// <summary>The boss has fallen and its room is cleared. Nothing can lose the run any more, though its result is still to come.</summary>
    public bool IsVictoryCertain => hasBossFallen && Enemies.Count == 0;

    /// <summary>
    /// Everyone is beaten, and the room's goal is met. The next room, or the result, is on its way. A guest knows it of the boss's room
    /// alone; after all others it hears only of the choice that follows.
    /// </summary>
    public bool IsRoomCleared => hasFinishedRoom || IsVictoryCertain;

    /// <summary>Nobody can be revived between rooms, and nobody is lost after the last: the fallen keep the time that they have.</summary>
    public bool IsBleedoutHeld => IsUnderWay && (!IsFightOn || IsRoomCleared);

    /// <summary>The run has begun and not yet ended.</summary>
    public bool IsUnderWay => !ChoosingHero && !HasEnded;

    public float HeroIntroRemaining => IsHeroIntroPlaying ? phaseRemaining : 0f;
    public float RoomTransitionRemaining => IsRoomTransitioning ? phaseRemaining : 0f;

    /// <summary>Stops or continues the fight of a game played alone.</summary>
    public void TogglePause()
    {
        if (NetworkReplicaActive || Phase != RunPhase.Fight)
            return;
        Player.ClearTransientInput();
        SetPaused(!IsPaused);
    }

    /// <summary>
    /// Every change of the phase comes through here, so that none leaves offers, orders, an open portal, an introduction or a pause behind.
    /// </summary>
    /// <param name="seconds">How long an introduction or a transition lasts.</param>
    private void Enter(RunPhase next, float seconds = 0f)
    {
        (Phase, phaseRemaining, phaseEnd) = (next, seconds, Clock.UnscaledTime + seconds);
        if (IsPaused)
            SetPaused(false);
        if (next != RunPhase.Fight)
            EndCombat();
        if (next != RunPhase.HeroIntro)
            CompleteHeroIntroPresentation();
        if (next != RunPhase.RouteChoice)
            RouteOptions = [];
        if (next != RunPhase.BlessingChoice)
            BlessingOffers = [];
        if (next == RunPhase.BlessingChoice)
            roomEnvironment.PreparePortal(CurrentRoom);
        else if (next != RunPhase.Transition)
            roomEnvironment.CompletePortal();
        if (next == RunPhase.Transition)
            EndOrders();
    }

    /// <summary>Nothing that a hero has begun goes on in the next room.</summary>
    private void EndCombat()
    {
        Player.EndCombat();
        foreach (var companion in Companions)
            if (companion.Exists())
                companion.EndCombat();
    }

    private void SetPaused(bool isPaused)
    {
        IsPaused = isPaused;
        Clock.Scale = isPaused ? 0f : 1f;
    }

    /// <summary>Counts an introduction or a transition down, and begins the fight at its end.</summary>
    private void StepPhase(float dt)
    {
        if (Phase is not (RunPhase.HeroIntro or RunPhase.Transition))
            return;
        var leadsIntoRoom = IsRoomTransitioning && !NetworkReplicaActive;
        phaseRemaining = leadsIntoRoom ? Less(phaseRemaining, dt) : (float)(phaseEnd - Clock.UnscaledTime);
        if (phaseRemaining > 0f)
            return;
        Enter(RunPhase.Fight);
        if (leadsIntoRoom)
            CompleteRoomTransition();
    }
}
