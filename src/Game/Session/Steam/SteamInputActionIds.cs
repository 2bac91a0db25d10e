namespace Pellwicks.Tovrin.Session;

/// <summary>The action sets and actions of the game, as a Steam Input configuration must name them.</summary>
public static class SteamInputActionIds
{
    public const string Gameplay = "Gameplay", Menus = "Menus";
    public const string Move = "Move", Aim = "Aim", Navigate = "Navigate";
    public const string Attack = "Attack", Dash = "Dash", Skill = "Skill", Revive = "Revive";
    public const string Focus = "Focus", Rally = "Rally", Danger = "Danger", Pause = "Pause";
    public const string Confirm = "Confirm", Cancel = "Cancel", TabLeft = "TabLeft", TabRight = "TabRight";

    public static IReadOnlyList<string> GameplayDigital { get; } = [Attack, Dash, Skill, Revive, Focus, Rally, Danger, Pause];
    public static IReadOnlyList<string> MenuDigital { get; } = [Confirm, Cancel, TabLeft, TabRight];
}
