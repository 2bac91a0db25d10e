namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Short-lived effects on request. A request returns at once; each chapter holds those of one subject.
/// The component itself is one pooled simple shape that grows and drifts until its time is up.
/// </summary>
/// <remarks>The presentation age of a request is how many seconds ago the event happened on its owner's machine.</remarks>
public sealed partial class CombatVfx : Component
{
    /// <summary>A recent effect at a place, remembered so that crowds of them stay readable.</summary>
    public readonly record struct RoleEffectPulse(Vector3 Position, float ExpiresAt);

    /// <summary>What the requests of one running game share. The chapters add to it.</summary>
    private sealed partial class Shared
    {
        public readonly Stack<CombatVfx> Pool = new();
    }

    private static readonly PerApp<Shared> State = new();

    private Vector3 startScale, endScale, velocity;
    private float duration, elapsed;
    private MeshRenderer shown = null!;
    private bool isPlaying;

    protected override void Step(float dt)
    {
        if (!isPlaying)
            return;
        elapsed += dt;
        Position += velocity * dt;
        Grow();
    }

    // Also when it goes with its scene: the others need its room.
    protected override void TurnedOff() => Release();

    /// <summary>A live shape, or none when the budget has run out. <see cref="Configure"/> sets it in motion.</summary>
    private static CombatVfx? Create(Primitive shape, string name, Vector3 position, Color color,
        CombatVfxPriority priority = CombatVfxPriority.Standard)
    {
        if (!CombatVfxBudget.TryAcquire(priority))
            return null;

        if (!State.Value.Pool.TryTake(out var effect))
        {
            effect = App.Current.Scene.Create<CombatVfx>(name);
            effect.shown = effect.Add<MeshRenderer>();
            effect.shown.CastsShadow = false;
        }

        effect.shown.Mesh = Primitives.MeshOf(shape);
        effect.Owner.Name = name; // before the tint, which asks what it is made of
        effect.Owner.SetPlacement(position, Quaternion.Identity);
        effect.Owner.ActiveSelf = true;
        RuntimeMaterials.ApplyTint(effect.shown, color);
        effect.isPlaying = true;
        return effect;
    }

    private void Configure(Vector3 from, Vector3 to, float lifetime, Vector3 travelVelocity, float presentationAge = 0f)
    {
        (startScale, endScale, velocity) = (from, to, travelVelocity);
        duration = MathF.Max(lifetime, 0.01f);
        elapsed = MathF.Max(presentationAge, 0f);
        Position += velocity * elapsed;
        Grow();
    }

    private void Grow()
    {
        Owner.LocalScale = Vectors.Lerp(startScale, endScale, elapsed / duration);
        if (elapsed >= duration)
            Release();
    }

    private void Release()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        CombatVfxBudget.Release();
        Owner.ActiveSelf = false;
        State.Value.Pool.Push(this);
    }
}
