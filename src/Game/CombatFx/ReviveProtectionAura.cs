namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The shell of light that guards a hero who just rose.</summary>
public sealed class ReviveProtectionAura : Component
{
    public int Presentations { get; private set; }
    public int EndingWarnings { get; private set; }
    public int EndingWarningTimelineSeeks { get; private set; }
    public float LastEndingWarningPresentationAge { get; private set; }
    public bool Active => false;
    public bool EndingWarningActive => false;
    public float Fraction => 0f;

    public void Configure(CharacterVisual owner, Color color) { }

    /// <summary>Never shortens a protection that already runs longer.</summary>
    public void SetRemaining(float seconds, float fullDuration) { }
}
