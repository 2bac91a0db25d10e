namespace Tarnu.Engine;

/// <summary>The place and direction of the player's ears. The first one in the scene counts.</summary>
public sealed class AudioListener : Component;
