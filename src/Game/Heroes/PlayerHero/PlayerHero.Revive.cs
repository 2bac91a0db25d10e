namespace Pellwicks.Tovrin.Heroes;

// Reviving a fallen ally: choosing it, walking up to it, holding on.
public sealed partial class PlayerHero
{
    private float reviveInterruptedRemaining; // a hit stopped the revive; a new one has to wait

    /// <summary>The hero holds the revive.</summary>
    public bool IsReviving { get; private set; }

    /// <summary>The hero walks up to the ally by itself.</summary>
    public bool IsApproachingRevive { get; private set; }

    public CoopCompanion? CurrentReviveTarget { get; private set; }
    public bool HasReviveTarget => TryGetReviveSelection(out _);
    public string ReviveSelectionLabel => TryGetReviveSelection(out var selection) ? selection.Label : "";
    public float ReviveSelectionProgress => TryGetReviveSelection(out var selection) ? selection.Progress : 0f;

    /// <summary>How far from the ally the hero kneels.</summary>
    public float ReviveApproachDistance => Role.Id switch
    {
        HeroRoleId.Ridu => 0.78f,
        HeroRoleId.Zidu => 0.92f,
        _ => 1.02f,
    };

    /// <summary>The fallen ally in reach that the hero would revive now.</summary>
    public bool TryGetReviveSelection(out ReviveSelectionSnapshot selection)
    {
        selection = default;
        return false;
    }

    /// <summary>That ally, or the nearest fallen one at any distance.</summary>
    public bool TryGetDownedAllyDirection(out ReviveSelectionSnapshot selection) => TryGetReviveSelection(out selection);

    public void StopReviveInteraction()
    {
        IsReviving = false;
        IsApproachingRevive = false;
        CurrentReviveTarget = null;
    }

    private bool UpdateReviveInteraction(bool isHeld, Vector2 move, float dt) => false;

    private void InterruptRevive()
    {
        if (!IsReviving)
            return;
        if (CurrentReviveTarget.Exists())
            CurrentReviveTarget.BreakReviveChannel();
        CurrentReviveTarget = null;
        IsReviving = false;
        visual.SetReviveChannel(false, Position + Forward);
        reviveInterruptedRemaining = InterruptedReviveSeconds;
    }
}
