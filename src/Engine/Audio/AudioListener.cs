namespace Tarnu.Engine;

/// <summary>The position and direction from which sounds are heard. The first one in the scene counts.</summary>
public sealed class AudioListener : Component;
