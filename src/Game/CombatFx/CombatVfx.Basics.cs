/*
 * Accepts requests for the basic effects and draws nothing: the bodies are empty, so a call
 * returns at once and leaves no state behind. The methods return void, so a caller cannot learn
 * from them whether anything was shown. The defaults still matter, since C# fills them in where
 * the call is compiled, and changing one means compiling the callers again.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    /// <summary>A flat ring that spreads over the ground.</summary>
    public static void Ring(Vector3 position, Color color, float radius, float duration = 0.24f,
        float presentationAge = 0f, bool critical = false, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f) { }

    /// <summary>Sparks that fly to all sides.</summary>
    public static void Burst(Vector3 position, Color color, int count, float radius, float lifetime = 0.22f,
        float presentationAge = 0f, bool critical = false, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f) { }

    public static void Impact(Vector3 position, Color color, float size = 0.55f, float lifetime = 0.16f,
        float presentationAge = 0f, bool critical = false) { }

    /// <summary>
    /// The combo step has no default, so a caller must pass one although it is not read here.
    /// </summary>
    public static void Slash(Vector3 position, Color color, int comboStep, float size, float lifetime = 0.13f,
        float presentationAge = 0f, bool critical = false) { }

    public static void WeaponTrail(Vector3 from, Vector3 to, Color color, float width = 0.12f, float lifetime = 0.14f,
        float presentationAge = 0f) { }

    /// <summary>An attack that met nothing.</summary>
    public static void Whiff(Vector3 origin, Vector3 direction, Color color, float reach, float width) { }
    public static void Footstep(Vector3 position, Vector3 direction, Color color, float size) { }
}
