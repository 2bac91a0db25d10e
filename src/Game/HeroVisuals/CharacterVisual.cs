namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// A hero as everyone sees it: the player's own, companions, other players and the figures on the stages. Gameplay tells it what
/// happens; it decides nothing. A presentation age is how many seconds ago that was.
/// </summary>
public sealed partial class CharacterVisual : Component
{
    private static readonly PerApp<List<CharacterVisual>> Active = new();

    /// <summary>Every running hero body, in the order in which they were switched on.</summary>
    public static List<CharacterVisual> ActiveVisuals => Active.Value;

    public HeroRoleId RoleId { get; private set; }
    public PellwickCosmeticId CosmeticId { get; private set; }

    /// <summary>The hero's colour, for everything that has to be found in a crowd.</summary>
    public Color VisibilityColor { get; private set; } = Color.White;

    public CharacterModelProfile? ModelProfile { get; private set; }

    /// <summary>Builds the body for a role, anew at every call.</summary>
    /// <param name="cosmeticOverride">Without one the palette that the player wears.</param>
    public void Configure(HeroRoleDefinition role, PellwickCosmeticId? cosmeticOverride = null)
    {
        RoleId = role.Id;
        CosmeticId = cosmeticOverride ?? MetaProgression.GetEquippedCosmetic(role.Id);
        VisibilityColor = role.AccentColor;
    }

    protected override void TurnedOn() => Active.Value.Add(this);

    protected override void TurnedOff() => Active.Value.Remove(this);
}
