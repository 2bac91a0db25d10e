namespace Pellwicks.Tovrin.Heroes;

// Being hit, lying on the ground and being revived.
public sealed partial class PlayerHero
{
    private bool hasDownedTimer;

    /// <summary>How far an ally has come in reviving the hero, from 0 to 1.</summary>
    public float DownedReviveProgress { get; private set; }

    public bool IsBeingRevived { get; private set; }

    /// <summary>Seconds until the fallen hero is lost.</summary>
    public float DownedTimeRemaining { get; private set; }

    public float DownedDuration { get; private set; }
    public float DownedTimeFraction => DownedDuration > 0f ? Maths.Clamp01(DownedTimeRemaining / DownedDuration) : 0f;
    public bool HasDownedTimer => hasDownedTimer && DownedDuration > 0f;

    // What became of the last attack on the hero. The number rises with each.
    public int LastSurvivalSequence { get; private set; }
    public NetworkSurvivalOutcome LastSurvivalOutcome { get; private set; }
    public NetworkEnemyAction LastSurvivalAction { get; private set; }
    public float LastSurvivalDamage { get; private set; }
    public bool LastSurvivalHealthLossKnown { get; private set; }
    public float LastSurvivalHealthLoss { get; private set; }

    /// <summary>Seconds between the attack, where it was decided, and its report here.</summary>
    public float LastSurvivalPresentationAge { get; private set; }

    /// <summary>Seconds until a fallen hero is lost.</summary>
    public static float DownedDurationFor(ExpeditionDifficultyId difficulty) => difficulty switch
    {
        ExpeditionDifficultyId.Story => 16f,
        ExpeditionDifficultyId.Ascendant => 10f,
        _ => 13f,
    };

    public void TakeDamage(float amount) => TakeDamage(amount, Position - Forward);

    public void TakeDamage(float amount, Vector3 hitSource, NetworkEnemyAction attackAction = NetworkEnemyAction.None)
    {
    }

    /// <summary>Plays what the host decided about an attack on this hero.</summary>
    public void PlayAuthoritativeSurvivalFeedback(
        NetworkSurvivalOutcome outcome, float appliedDamage, Vector3 hitSource, NetworkEnemyAction attackAction, float presentationAge)
    {
    }

    public void ApplyAuthoritativeHealth(float value, bool showDamageFeedback)
    {
    }

    public void ApplyAuthoritativeDownedState(float reviveProgress, float remaining, float duration)
    {
        hasDownedTimer = IsDowned && duration > 0f;
    }

    public void ApplyAuthoritativeDefense(float guardSeconds, float shieldSeconds, float reviveProtectionSeconds)
    {
    }

    /// <summary>An ally spends this step on reviving the hero.</summary>
    public void ChannelDownedRevive(float deltaTime)
    {
    }

    /// <summary>The ally was interrupted.</summary>
    public void BreakDownedReviveChannel()
    {
    }

    public void Revive()
    {
    }

    /// <summary>Ends every rescue, because the run has its result.</summary>
    public void StopRescueForRunResult()
    {
    }
}
