namespace Pellwicks.Tovrin.Settings;

/// <summary>The family of devices whose signs the prompts show.</summary>
public enum InputPromptScheme { KeyboardMouse, Xbox, PlayStation, SteamDeck }
