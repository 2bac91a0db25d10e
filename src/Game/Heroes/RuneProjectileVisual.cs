/*
 * Builds a crystal, an inscription on it and a trail under the component's owner in Created, and
 * keeps them for later flights. Begin recolours them and then calls Align, which turns the owner
 * and advances the roll. The three renderers are null until Created has run, so both public
 * methods need it first.
 */
namespace Pellwicks.Tovrin.Heroes;

/// <summary>The look of Nox's rune: a spinning crystal with three glowing runes, and a short tail of light.</summary>
public sealed class RuneProjectileVisual : Component
{
    private const float SpinDegreesPerSecond = 180f;

    private MeshRenderer crystal = null!;
    private MeshRenderer inscription = null!;
    private TrailRenderer tail = null!;
    private float roll;

    /// <summary>Dresses the rune for a new flight.</summary>
    public void Begin(Color color, bool empowered, float speed, Vector3 direction)
    {
        RuntimeMaterials.ApplyTint(crystal, Color.Lerp(color, new(0.12f, 0.08f, 0.22f), 0.4f));
        RuntimeMaterials.ApplyGlow(inscription, color.Lighten(0.55f), 1.25f);
        RuntimeMaterials.ApplyGlow(tail, color.Lighten(0.2f), 0.8f);
        tail.WidthMultiplier = empowered ? 0.065f : 0.04f;
        // A length divided by the speed keeps the tail about equally long: 0.75 at speed 15 lasts
        // 0.05 seconds. At speed 5 it would be 0.15 and is cut to 0.1. The floor of 1 avoids a
        // division by zero.
        tail.Seconds = MathF.Min(0.1f, (empowered ? 1.05f : 0.75f) / MathF.Max(1f, MathF.Abs(speed)));
        roll = 0f;
        Align(direction, 0f);
    }

    /// <summary>Points the rune along its way and spins it on.</summary>
    public void Align(Vector3 direction, float deltaTime)
    {
        // A direction of almost no length keeps the last facing.
        if (direction.LengthSquared() > 0.0001f)
            Owner.Forward = direction;
        roll = Maths.Repeat(roll + SpinDegreesPerSecond * deltaTime, 360f);
        // The inscription is a child of the crystal and rolls with it.
        crystal.Owner.LocalRotation = Rotations.Euler(0f, 0f, roll);
    }

    protected override void Created()
    {
        crystal = Show("Nox Rune Crystal", RuneCrystalGeometry.Crystal, Owner);
        inscription = Show("Nox Crystal Inscription", RuneCrystalGeometry.Inscription, crystal.Owner);
        tail = Scene.Create<TrailRenderer>("Nox Short Rune Tail", Owner);
        tail.MinVertexDistance = 0.035f;
        tail.CapVertices = tail.CornerVertices = 2;
        tail.Width = RuneCrystalGeometry.TailWidth;
        tail.CastsShadow = tail.ReceivesShadow = false;
    }

    private MeshRenderer Show(string name, Mesh mesh, SceneObject parent)
    {
        var part = Scene.Create<MeshRenderer>(name, parent);
        part.Mesh = mesh;
        part.CastsShadow = part.ReceivesShadow = false;
        return part;
    }
}
