namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The authored effects by their place. Every place may be empty; the built-in form then takes over.</summary>
public sealed class CombatVfxCatalog
{
    public sealed class Entry
    {
        public CombatVfxSlot Slot;
        public Func<Scene, SceneObject>? DesktopTemplate;
        public Func<Scene, SceneObject>? MobileTemplate;

        /// <summary>The shortest life of an effect of this place, in seconds.</summary>
        public float Lifetime = 0.6f;

        /// <summary>Whether the effect takes the colour of the request.</summary>
        public bool ApplyRuntimeTint = true;

        public Func<Scene, SceneObject>? Resolve(bool mobile)
            => mobile ? MobileTemplate ?? DesktopTemplate : DesktopTemplate ?? MobileTemplate;
    }

    public Entry[] Entries { get; set; } = [];

    /// <summary>The first entry of a place.</summary>
    public Entry? Get(CombatVfxSlot slot)
    {
        foreach (var entry in Entries)
            if (entry.Slot == slot)
                return entry;
        return null;
    }

    /// <summary>Adds an entry without templates for each place that has none. False when none was missing.</summary>
    public bool EnsureAllSlots()
    {
        var known = Entries.Length;
        var missing = Enum.GetValues<CombatVfxSlot>().Where(slot => Get(slot) == null);
        Entries = [.. Entries, .. missing.Select(static slot => new Entry { Slot = slot, Lifetime = DefaultLifetime(slot) })];
        return Entries.Length > known;
    }

    /// <summary>Starts over, with an entry without templates for every place.</summary>
    public void ConfigureDefaults()
    {
        Entries = [];
        EnsureAllSlots();
    }

    private static float DefaultLifetime(CombatVfxSlot slot) => slot switch
    {
        CombatVfxSlot.Impact => 0.45f,
        CombatVfxSlot.Ring => 0.7f,
        CombatVfxSlot.Burst => 0.85f,
        CombatVfxSlot.Slash => 0.4f,
        CombatVfxSlot.WeaponTrail => 0.35f,
        CombatVfxSlot.RiduMoonfall => 0.7f,
        CombatVfxSlot.ZiduAegis => 1f,
        CombatVfxSlot.NoxVoidRune => 0.75f,
        _ => 0.22f,
    };
}
