namespace Pellwicks.Tovrin.Heroes;

/// <summary>What the player wants of the hero in this frame, from whichever device.</summary>
/// <param name="Move">Sideways and ahead. Keyboard, stick and touch add up, so it may be longer than 1.</param>
/// <param name="Aim">Where to look instead of along the way, or zero.</param>
internal readonly record struct HeroIntent(
    Vector2 Move, Vector2 Aim, HeroPresses Pressed, bool HoldsRevive)
{
    public bool Wants(HeroPresses press) => (Pressed & press) != 0;
}

/// <summary>Presses that count once.</summary>
[Flags]
internal enum HeroPresses { None = 0, Attack = 1, Dash = 2, Skill = 4, Focus = 8, Rally = 16, Danger = 32 }
