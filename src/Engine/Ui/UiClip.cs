namespace Tarnu.Engine;

/// <summary>Cuts off whatever below its object reaches out of its rectangle, for the eye and for pointers.</summary>
public sealed class UiClip : UiPart;
