/*
 * Shows a short-lived figure at a given place, reusing figures from a pool that belongs to the
 * running app. Spawn takes or creates one, dresses it for the role and sets its clock; Step then
 * counts the clock down, shrinks the figure and at zero switches it off and pushes it back. A
 * figure owns the parts for all roles, built once in Created, so Wear can turn it from one role to
 * another by switching parts. Wear reads the renderers that Created stores, so Created must have
 * run first.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The echo of a hero where a dash began: a figure of simple shapes that shrinks away.</summary>
public sealed class DashAfterimage : Component
{
    private const float SmallestScale = 0.35f;

    private static readonly PerApp<Stack<DashAfterimage>> Pool = new();

    // Shown for one role, or for all of them.
    private static readonly (string Name, HeroRoleId? Role, Primitive Shape, Vector3 Position, Vector3 Scale, float Tilt)[] Parts =
    [
        ("Echo Body", null, Primitive.Capsule, Vector3.Zero, new(0.62f, 0.9f, 0.62f), 0f),
        ("Echo Mask", null, Primitive.Sphere, new(0f, 0.9f, 0.05f), new(0.5f), 0f),
        ("Ridu Echo Blades", HeroRoleId.Ridu, Primitive.Cube, new(0f, 0.35f, 0.12f), new(1.15f, 0.08f, 0.12f), 0f),
        ("Zidu Echo Shield", HeroRoleId.Zidu, Primitive.Cylinder, new(0f, 0.42f, 0.42f), new(0.58f, 0.1f, 0.58f), 90f),
        ("Nox Echo Rune", HeroRoleId.Nox, Primitive.Sphere, new(0.48f, 0.82f, 0.08f), new(0.28f), 0f),
    ];

    private readonly MeshRenderer[] renderers = new MeshRenderer[Parts.Length];
    private float lifetime, totalLifetime;

    /// <summary>False when it comes too late to show.</summary>
    public static bool Spawn(Vector3 position, Quaternion rotation, HeroRoleDefinition role,
        float presentationAge = 0f)
    {
        var longest = App.Current.IsMobile ? 0.13f : 0.2f;
        var age = MathF.Max(presentationAge, 0f);
        if (age >= longest)
            return false;

        if (!Pool.Value.TryTake(out var echo))
            echo = App.Current.Scene.Create<DashAfterimage>("Dash Afterimage");
        echo.Owner.SetPlacement(position, rotation);
        echo.Owner.ActiveSelf = true;
        echo.Wear(role);
        (echo.lifetime, echo.totalLifetime) = (longest - age, longest);
        // A reused figure still has the small scale of its last run, so the scale is set before
        // the first Step.
        echo.Shrink();
        return true;
    }

    protected override void Created()
    {
        for (var i = 0; i < Parts.Length; i++)
        {
            var part = Parts[i];
            var shape = Scene.CreatePrimitive(part.Shape, part.Name, Owner);
            shape.SetLocal(part.Position, Rotations.Euler(part.Tilt, 0f, 0f), part.Scale);
            renderers[i] = shape.Get<MeshRenderer>()!;
            renderers[i].CastsShadow = renderers[i].ReceivesShadow = false;
        }
    }

    protected override void Step(float dt)
    {
        lifetime -= dt;
        Shrink();
        if (lifetime > 0f)
            return;
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }

    private void Wear(HeroRoleDefinition role)
    {
        for (var i = 0; i < Parts.Length; i++)
        {
            // A part without a role fails the pattern and is shown for everyone; the others need
            // the same role.
            var isShown = Parts[i].Role is not { } owner || owner == role.Id;
            renderers[i].Owner.ActiveSelf = isShown;
            if (isShown)
                RuntimeMaterials.ApplyGlow(renderers[i], role.AccentColor.Lighten(Parts[i].Name == "Echo Mask" ? 0.55f : 0.1f), 0.9f);
        }
    }

    /// <summary>
    /// With 0.1 of 0.2 seconds left the scale is 0.35 + 0.65 * 0.5 = 0.675.
    /// </summary>
    private void Shrink() => Owner.LocalScale = new(Maths.Lerp(SmallestScale, 1f, lifetime / totalLifetime));
}
