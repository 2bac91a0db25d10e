namespace Pellwicks.Tovrin.Settings;

/// <summary>How a prompt shows an action: by the platform's picture, or else by a word or sign.</summary>
public readonly record struct InputPromptGlyph(string ActionId, string FallbackLabel, string ImagePath)
{
    public bool HasImage => !string.IsNullOrWhiteSpace(ImagePath);
}
