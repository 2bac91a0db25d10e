namespace Pellwicks.Tovrin.Settings;

/// <summary>The actions whose buttons the player may change.</summary>
public enum RebindableAction { Attack, Dash, Skill, Revive }
