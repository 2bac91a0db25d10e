namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// A pooled copy of an authored effect. It plays at once where a request wants it, in the colour and strength of the request, and
/// rests until the next one.
/// </summary>
public sealed class AuthoredCombatVfx : Component
{
    private const float ShortestRest = 0.05f; // seconds that a late effect is shown at least
    private const float MostEmission = 1.25f;

    private sealed class Shared
    {
        public readonly Dictionary<Func<Scene, SceneObject>, Stack<AuthoredCombatVfx>> Pools = [];
        public CombatVfxCatalog? Catalog = CombatVfxTemplates.Catalog;
    }

    private static readonly PerApp<Shared> State = new();

    private readonly List<ParticleRenderer> particles = [];
    private Func<Scene, SceneObject> template = null!;
    private float remaining;
    private bool isPlaying;

    /// <summary>What the running game shows. Without one, every effect takes its simple form.</summary>
    public static CombatVfxCatalog? Catalog { get => State.Value.Catalog; set => State.Value.Catalog = value; }

    /// <summary>
    /// False only when the place has no authored effect and the caller should build its own form. An effect that comes too late,
    /// or finds no room, is left out.
    /// </summary>
    public static bool TrySpawn(CombatVfxSlot slot, Vector3 position, Quaternion rotation, Vector3 scale, Color color,
        float requestedLifetime, float presentationAge = 0f, CombatVfxPriority? priorityOverride = null,
        float emissionScale = 1f, float particleDensity = 1f, float playbackSpeed = 1f)
    {
        if (Catalog?.Get(slot) is not { } entry || entry.Resolve(CombatVfxQuality.IsLight) is not { } template)
            return false;

        var density = Maths.Clamp01(particleDensity);
        var speed = Math.Clamp(playbackSpeed, 1f, 4f);
        var age = MathF.Max(presentationAge, 0f);
        var lifetimeScale = CombatVfxQuality.Active.LifetimeScale;
        var lifetime = MathF.Max(entry.Lifetime, requestedLifetime) * lifetimeScale / speed;
        if (age >= lifetime || !CombatVfxBudget.TryAcquire(priorityOverride ?? PriorityOf(slot)))
            return true;

        var effect = Take(template);
        effect.Owner.SetLocal(position, rotation, scale);
        effect.Play(lifetime, age, density, speed * effect.SlowingFor(requestedLifetime * lifetimeScale));
        if (entry.ApplyRuntimeTint)
            effect.Tint(color, Maths.Clamp01(emissionScale) * MostEmission);
        return true;
    }

    protected override void Step(float dt)
    {
        if (!isPlaying)
            return;
        remaining -= dt;
        if (remaining <= 0f)
            Release();
    }

    // Also when it goes with its scene: the others need its room.
    protected override void TurnedOff() => Release();

    private static CombatVfxPriority PriorityOf(CombatVfxSlot slot) => slot switch
    {
        CombatVfxSlot.Ring or CombatVfxSlot.Slash => CombatVfxPriority.Standard,
        CombatVfxSlot.Burst or CombatVfxSlot.WeaponTrail => CombatVfxPriority.Decorative,
        _ => CombatVfxPriority.Critical,
    };

    private static AuthoredCombatVfx Take(Func<Scene, SceneObject> template)
    {
        if (PoolOf(template).TryTake(out var effect))
            return effect;
        var copy = template(App.Current.Scene);
        copy.Name += " (Pooled)";
        effect = copy.GetOrAdd<AuthoredCombatVfx>();
        effect.template = template;
        copy.GetInChildren(effect.particles, includeInactive: true);
        return effect;
    }

    private static Stack<AuthoredCombatVfx> PoolOf(Func<Scene, SceneObject> template)
    {
        var pools = State.Value.Pools;
        if (!pools.TryGetValue(template, out var pool))
            pools.Add(template, pool = []);
        return pool;
    }

    /// <summary>A request that lasts longer than the particles do slows them down, so that its whole time shows something.</summary>
    private float SlowingFor(float requestedSeconds)
    {
        var duration = 0f;
        foreach (var part in particles)
            duration = MathF.Max(duration, part.Duration);
        return requestedSeconds > duration ? duration / requestedSeconds : 1f;
    }

    private void Play(float lifetime, float age, float density, float speed)
    {
        Owner.ActiveSelf = true;
        isPlaying = true;
        remaining = MathF.Max(lifetime - age, ShortestRest);
        foreach (var part in particles)
        {
            (part.Density, part.Speed) = (density, speed);
            part.Play(age * speed);
        }
    }

    private void Tint(Color color, float emission)
    {
        foreach (var part in particles)
        {
            part.Overrides.Color = color;
            part.Overrides.Emission = color * emission;
        }
    }

    private void Release()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        foreach (var part in particles)
            part.Stop();
        Owner.ActiveSelf = false;
        CombatVfxBudget.Release();
        PoolOf(template).Push(this);
    }
}
