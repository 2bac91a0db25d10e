namespace Pellwicks.Tovrin.Settings;

/// <summary>The family of devices whose button labels the prompts show.</summary>
public enum InputPromptScheme { KeyboardMouse, Xbox, PlayStation, SteamDeck }
