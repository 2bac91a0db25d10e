namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The thread of light between Nox's staff and the rune that it casts.</summary>
[RunOrder(240)]
public sealed class NoxStaffConduit : Component
{
    public const float BasicLifetime = 0.22f;
    public const float SkillLifetime = 0.34f;
    public const float SkillRuneOffset = 0.18f;

    public Vector3 CrystalPoint { get; private set; }
    public Vector3 RunePoint { get; private set; }
    public Vector3 EndPoint { get; private set; }
    public bool Playing { get; private set; }
    public bool Winding { get; private set; }
    public float Age { get; private set; }
    public int Starts { get; private set; }

    public static bool Begin(CharacterVisual visual, Vector3 direction, Color color, float lifetime, float age,
        bool windup, Vector3 endpoint, float intensity, float runeOffset) => false;

    public static bool Windup(CharacterVisual visual, Vector3 direction, Color color, float duration, float age)
        => Begin(visual, direction, color, MathF.Max(duration, 0.16f), age, windup: true, Vector3.Zero, 1f, SkillRuneOffset);

    public static bool Fire(CharacterVisual visual, Vector3 endpoint, Vector3 direction, Color color, bool skill, float age) => skill
        ? Begin(visual, direction, color, SkillLifetime, age, windup: false, endpoint, 1f, SkillRuneOffset)
        : Begin(visual, direction, color, BasicLifetime, age, windup: false, endpoint, 0.72f, 0f);

    public void CancelWindup() { }
    public void Stop() { }
}
