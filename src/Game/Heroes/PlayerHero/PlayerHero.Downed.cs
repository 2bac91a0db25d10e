namespace Pellwicks.Tovrin.Heroes;

// Lying on the ground, and being revived.
public sealed partial class PlayerHero
{
    private const float ReviveSeconds = 3f;
    private const float ChannelGap = 0.09f; // seconds without a rescuer after which its work begins to fade
    private const float FadePerSecond = 0.04f;
    private const double LongAgo = -10;

    private static readonly Color BleedoutColor = new(1f, 0.22f, 0.38f);

    private bool countsBleedout; // here, and not on the host
    private bool followsHostBleedout;
    private double lastChannelTime = LongAgo;
    private ReviveRing? downedRing;

    /// <summary>How far an ally has come in reviving the hero, from 0 to 1.</summary>
    public float DownedReviveProgress { get; private set; }

    public bool IsBeingRevived { get; private set; }

    /// <summary>Seconds until the fallen hero is lost.</summary>
    public float DownedTimeRemaining { get; private set; }

    public float DownedDuration { get; private set; }
    public float DownedTimeFraction => DownedDuration > 0f ? Maths.Clamp01(DownedTimeRemaining / DownedDuration) : 0f;
    public bool HasDownedTimer => (countsBleedout || followsHostBleedout) && DownedDuration > 0f;

    /// <summary>Seconds until a fallen hero is lost.</summary>
    public static float DownedDurationFor(ExpeditionDifficultyId difficulty) => difficulty switch
    {
        ExpeditionDifficultyId.Story => 16f,
        ExpeditionDifficultyId.Ascendant => 10f,
        _ => 13f,
    };

    /// <summary>Takes over what the host tells about this fallen hero.</summary>
    public void ApplyAuthoritativeDownedState(float reviveProgress, float remaining, float duration)
    {
        if (!IsDowned)
        {
            followsHostBleedout = false;
            ClearDownedTimes();
            return;
        }

        countsBleedout = false;
        followsHostBleedout = duration > 0f;
        DownedDuration = MathF.Max(duration, 0f);
        DownedTimeRemaining = Math.Clamp(remaining, 0f, DownedDuration);
        DownedReviveProgress = Maths.Clamp01(reviveProgress);
        IsBeingRevived = DownedReviveProgress > 0f;
        ShowDownedRing();
    }

    /// <summary>An ally spends this step on reviving the hero.</summary>
    public void ChannelDownedRevive(float deltaTime)
    {
        if (!IsDowned || IsRunDecided)
            return;
        IsBeingRevived = true;
        lastChannelTime = Clock.Time;
        DownedReviveProgress = Maths.Clamp01(DownedReviveProgress + deltaTime / ReviveSeconds);
        ShowDownedRing();
        if (DownedReviveProgress >= 1f)
            Revive();
    }

    /// <summary>The ally was interrupted, and some of its work is lost.</summary>
    public void BreakDownedReviveChannel()
    {
        if (!IsDowned || Clock.Time - lastChannelTime > 0.12)
            return;
        IsBeingRevived = false;
        lastChannelTime = LongAgo;
        DownedReviveProgress = MathF.Max(DownedReviveProgress - 0.14f, 0f);
        ShowDownedRing();
        CombatVfx.Ring(Ground, new(1f, 0.22f, 0.42f), 1.1f, 0.14f);
    }

    public void Revive()
    {
        if (!IsDowned || IsRunDecided)
            return;
        ClearTransientInput();
        Health = 0.55f * MaxHealth;
        EndDowned();
        visual.SetDowned(false);
        Guard(1f);
        reviveProtectionRemaining = 0.7f;
        visual.ShowReviveProtection(reviveProtectionRemaining);
        Game?.PlayerRevived();
        CombatVfx.Ring(Ground, Role.AccentColor, 1.8f, 0.3f);
        CombatVfx.Burst(visual.CenterVfxPosition, Role.AccentColor, 7, 1.5f);
    }

    /// <summary>Ends every rescue, because the run has its result.</summary>
    public void StopRescueForRunResult()
    {
        ClearTransientInput();
        IsBeingRevived = false;
        DownedReviveProgress = 0f;
        lastChannelTime = LongAgo;
        if (IsDowned)
            ShowDownedRing();
    }

    private bool IsRunDecided => Game is { HasEnded: true };

    private void GoDown()
    {
        ClearTransientInput();
        EndActions();
        ClearDownedTimes();
        DownedDuration = DownedTimeRemaining = DownedDurationFor(Game?.DifficultyId ?? ExpeditionDifficultyId.Standard);
        countsBleedout = true;
        visual.CancelSkillPresentation();
        visual.SetMovement(0f);
        visual.SetDowned(true);
        ShowDownedRing();
        CombatVfx.Ring(Ground, new(1f, 0.18f, 0.36f), 1.3f, 0.25f);
        Game?.PlayerDowned();
    }

    private void StepDowned(float dt)
    {
        visual.SetMovement(0f);
        visual.SetDowned(true);
        if (countsBleedout && DownedTimeRemaining > 0f)
        {
            DownedTimeRemaining = MathF.Max(DownedTimeRemaining - dt, 0f);
            if (DownedTimeRemaining <= 0f)
            {
                IsBeingRevived = false;
                ShowDownedRing();
                Game?.PlayerBleedoutExpired();
                return;
            }
        }

        if (!followsHostBleedout && Clock.Time - lastChannelTime > ChannelGap)
        {
            IsBeingRevived = false;
            DownedReviveProgress = MathF.Max(DownedReviveProgress - FadePerSecond * dt, 0f);
        }

        ShowDownedRing();
    }

    private void EndDowned()
    {
        countsBleedout = followsHostBleedout = false;
        ClearDownedTimes();
        if (downedRing.Exists())
            downedRing.Owner.Destroy();
        downedRing = null;
    }

    private void ClearDownedTimes()
    {
        DownedReviveProgress = DownedTimeRemaining = DownedDuration = 0f;
        IsBeingRevived = false;
        lastChannelTime = LongAgo;
    }

    private void ShowDownedRing()
    {
        if (!downedRing.Exists())
            downedRing = ReviveRing.Create(this, "3D Player Revive Interaction Ring", "Player Revive", BleedoutColor, Role.AccentColor);
        downedRing.Show(countsBleedout ? DownedTimeFraction : 1f, DownedReviveProgress);
    }
}
