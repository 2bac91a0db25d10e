namespace Pellwicks.Tovrin.Settings;

/// <summary>What a signal colour stands for, whatever colour the player's eyes need for it.</summary>
public enum SemanticColorPurpose { Safe, Rescue, Focus, Rally, Danger }
