namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Short-lived effects on request. Gameplay asks in passing and never waits; each class of file holds one subject.
/// The component itself is one pooled simple shape that grows, drifts and fades.
/// </summary>
/// <remarks>The presentation age of a request is how many seconds ago the event happened on its owner's machine.</remarks>
public sealed partial class CombatVfx : Component
{
    /// <summary>A recent effect at a place, remembered so that crowds of them stay readable.</summary>
    public readonly record struct RoleEffectPulse(Vector3 Position, float ExpiresAt);
}
