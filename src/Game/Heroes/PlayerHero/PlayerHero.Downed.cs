namespace Pellwicks.Tovrin.Heroes;

// Lying on the ground, and being revived.
public sealed partial class PlayerHero
{
    private const float GuardAfterRevive = 1f;

    private static readonly Color BleedoutColor = new(1f, 0.22f, 0.38f);

    private readonly ReviveChannel rescue = new(seconds: 3f, fadePerSecond: 0.04f);

    private bool countsBleedout; // here, and not on the host
    private bool followsHostBleedout;
    private ReviveRing? downedRing;

    /// <summary>How far an ally has come in reviving the hero, from 0 to 1.</summary>
    public float DownedReviveProgress => rescue.Progress;

    float IPartyMember.ReviveProgress => rescue.Progress;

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
    public void ApplyAuthoritativeDownedState(float reviveProgress, bool isBeingRevived, float remaining, float duration)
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
        rescue.Progress = reviveProgress;
        IsBeingRevived = isBeingRevived;
        ShowDownedRing();
    }

    /// <summary>An ally spends this step on reviving the hero.</summary>
    public void ChannelDownedRevive(float deltaTime)
    {
        if (!IsDowned || IsRunDecided)
            return;
        IsBeingRevived = true;
        rescue.Hold(deltaTime, Clock.Time);
        ShowDownedRing();
        if (rescue.IsComplete)
            Revive();
    }

    /// <summary>The ally was interrupted, and some of its work is lost.</summary>
    public void BreakDownedReviveChannel()
    {
        if (!IsDowned || !rescue.Break(Clock.Time))
            return;
        IsBeingRevived = false;
        ShowDownedRing();
        HeroEffects.ShowReviveBroken(this);
    }

    public void Revive()
    {
        if (!IsDowned || IsRunDecided)
            return;
        ClearTransientInput();
        Health = ReviveChannel.RevivedHealth * MaxHealth;
        EndDowned();
        visual.SetDowned(false);
        Guard(GuardAfterRevive);
        reviveProtectionRemaining = HeroStats.ReviveProtectionSeconds;
        visual.ShowReviveProtection(reviveProtectionRemaining);
        Game?.PlayerRevived();
        HeroEffects.ShowRevived(this, Role.AccentColor);
    }

    /// <summary>Ends every rescue, because the run has its result.</summary>
    public void StopRescueForRunResult()
    {
        ClearTransientInput();
        IsBeingRevived = false;
        rescue.Reset();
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
        CombatVfx.Ring(Ground, HeroEffects.DownedColor, 1.3f, 0.25f);
        Game?.PlayerDowned();
    }

    private void StepDowned(float dt)
    {
        visual.SetMovement(0f);
        visual.SetDowned(true);
        if (countsBleedout && DownedTimeRemaining > 0f && Game is not { IsBleedoutHeld: true })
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

        if (!followsHostBleedout && rescue.Fade(dt, Clock.Time))
            IsBeingRevived = false;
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
        DownedTimeRemaining = DownedDuration = 0f;
        IsBeingRevived = false;
        rescue.Reset();
    }

    private void ShowDownedRing()
    {
        if (!downedRing.Exists())
            downedRing = ReviveRing.Create(this, "3D Player Revive Interaction Ring", "Player Revive", BleedoutColor, Role.AccentColor);
        downedRing.Show(countsBleedout ? DownedTimeFraction : 1f, DownedReviveProgress);
    }
}
