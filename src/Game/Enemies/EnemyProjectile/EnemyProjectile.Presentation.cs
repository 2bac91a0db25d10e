/*
 * Builds the rune's body from primitives, moves its parts during flight, and plays the effects
 * that end it. BuildBody runs once for each rune, from Created, and because runes return to a
 * pool, BeginPresentation must undo what the last flight left behind whenever Fly launches one.
 * During flight, Step turns the mark and may widen the arrow, and LateStep then fits the dark
 * borders to it. The two endings, PresentBossRuneSocketConvergence and PlayResolution, are static
 * and work from points alone, so they need no rune that is still flying.
 */
namespace Pellwicks.Tovrin.Enemies;

// What the rune looks like: a spinning mark, an arrow that tells where it flies, and an ember trail. Then how it ends.
public sealed partial class EnemyProjectile
{
    private const float Size = 0.38f;
    private const float SpinDegreesPerSecond = 260f;
    private const float ConvergenceSeconds = 0.22f;

    private static readonly Color Ember = new(1f, 0.24f, 0.045f);
    private static readonly Color ArrowColor = new(1f, 0.78f, 0.16f);
    /// <summary>
    /// Factors on the size of the arrow part in front, so the borders widen with it: a spine 0.18
    /// wide gets a border of 0.342, or about 0.496 when widened to 0.261.
    /// </summary>
    private static readonly Vector3 BorderScale = new(1.9f, 1.7f, 1.08f);
    private static readonly Curve TailWidth = new((0f, 1f), (1f, 0f));
    private static readonly Mesh HollowHalo = BuildHalo();

    /// <summary>Dark edges keep the arrow legible over a bright floor.</summary>
    private static readonly Material BorderMaterial = new(MaterialTemplates.MobileTint)
    {
        Name = "Hostile Rune Direction Border",
        Queue = 1999, // right before the arrow itself
        Values =
        {
            Color = new(0.018f, 0.009f, 0.008f), Emission = Color.Black,
            Metallic = 0f, Smoothness = 0f, RimStrength = 0f, SurfaceVariation = 0f,
        },
    };

    private readonly MeshRenderer[] halos = new MeshRenderer[2];
    private readonly MeshRenderer[] arrow = new MeshRenderer[3]; // spine, left wing, right wing
    /// <summary>
    /// Index i belongs to the arrow part of the same index.
    /// </summary>
    private readonly MeshRenderer[] borders = new MeshRenderer[3];
    /// <summary>
    /// Carries the prism, prongs and halos, which spin. The arrow and borders hang on the rune
    /// itself, so they keep their heading.
    /// </summary>
    private SceneObject mark = null!;
    private TrailRenderer tail = null!;

    /// <summary>Draws a boss's rune into the hero that stopped it. False when that is already over.</summary>
    public static bool PresentBossRuneSocketConvergence(
        HeroRoleId role, BossRuneCharacterReaction reaction, Vector3 resolutionPoint, Vector3 socketPoint, Vector3 travelDirection,
        float presentationAge)
    {
        const float longest = 1.4f, shortest = 0.32f;
        var age = MathF.Max(presentationAge, 0f);
        if (age >= ConvergenceSeconds)
            return false;

        var way = socketPoint - resolutionPoint;
        // A steep or missing travel direction gives way to the line to the socket, and if that is
        // nearly zero too, to a fixed direction, so Normalize never gets a zero vector.
        var travel = travelDirection.Flat().LengthSquared() >= 0.001f ? travelDirection.Flat() : way;
        travel = travel.LengthSquared() < 0.001f ? Vectors.Forward : Vector3.Normalize(travel);
        var length = way.Length();
        // Keeps the line readable at any distance. A way of 3 is cut to its last 1.4, while one of
        // 0.1 starts anew 0.62 before the socket and 0.08 higher. Only the long case divides by
        // the length, which cannot be zero there.
        var start = length > longest ? socketPoint - way / length * longest
            : length < shortest ? socketPoint - travel * 0.62f + Vectors.Up * 0.08f
            : resolutionPoint;
        way = socketPoint - start;

        // The line rises and bends to the side, for each role in its own way.
        var (bend, width, rise) = role switch
        {
            HeroRoleId.Ridu => (-0.12f, 0.09f, 0f),
            HeroRoleId.Zidu => (0.08f, 0.13f, 0f),
            _ => (0.24f, 0.07f, 0.1f),
        };
        var lift = Math.Clamp(way.Length() * 0.14f, 0.1f, 0.28f) + rise;
        // The joint of the two trails, a little past the middle. The sign of the bend picks the
        // side, and a vertical way gets no bend because its cross product is zero. A way of 1
        // lifts the joint by 0.14, plus the role's rise.
        var control = start + way * 0.54f + Vectors.Up * lift + Vector3.Cross(Vectors.Up, way.Normalized()) * bend;
        var (tint, share) = reaction switch
        {
            BossRuneCharacterReaction.HitStagger => (new Color(1f, 0.2f, 0.06f), 0.42f),
            BossRuneCharacterReaction.InterceptGuard => (new Color(1f, 0.82f, 0.22f), 0.36f),
            _ => (new Color(0.18f, 0.9f, 1f), 0.5f),
        };
        var color = Color.Lerp(HeroRoleCatalog.Get(role).AccentColor, tint, share);
        // Both halves get the same duration and age, so they run as one stroke. The second is
        // narrower, for example 0.0702 after 0.09.
        CombatVfx.WeaponTrail(start, control, color.Lighten(0.18f), width, ConvergenceSeconds, age);
        CombatVfx.WeaponTrail(control, socketPoint, color, width * 0.78f, ConvergenceSeconds, age);
        return true;
    }

    /// <summary>
    /// Step calls this when a rune meets the ground or runs out of time, and
    /// ResolveReplicatedVisual when the host's decision arrives, unless the copy has already shown
    /// that plain ending. A dodge takes precedence over a hit.
    /// </summary>
    private static void PlayResolution(Vector3 point, bool hit, bool dodged)
    {
        var isMobile = App.Current.IsMobile;
        if (dodged)
        {
            CombatVfx.Ring(point, new(0.28f, 0.9f, 1f), 1.45f, 0.28f);
            CombatVfx.Ring(point + Vectors.Up * 0.08f, Color.White, 0.72f, 0.18f);
            CombatVfx.Burst(point + Vectors.Up * 0.18f, new(0.496f, 0.93f, 1f), isMobile ? 5 : 8, 1.5f);
            CombatFeedback.PlayAt(CombatCue.PerfectDodge, point);
        }
        else if (hit)
        {
            CombatVfx.Impact(point + Vectors.Up * 0.12f, new(1f, 0.3768f, 0.2292f), 0.32f, 0.16f);
            CombatVfx.Slash(point + Vectors.Up * 0.16f, new(1f, 0.24f, 0.06f), comboStep: 1, 0.65f, 0.12f);
            CombatVfx.Burst(point + Vectors.Up * 0.12f, new(1f, 0.4416f, 0.102f), isMobile ? 5 : 9, 0.7f,
                particleDensity: 0.4f, playbackSpeed: 2f, emissionScale: 0.65f);
        }
        else
        {
            CombatVfx.Burst(point + Vectors.Up * 0.1f, new(0.72f, 0.2f, 0.035f), isMobile ? 3 : 6, 0.35f,
                particleDensity: 0.3f, playbackSpeed: 2.2f, emissionScale: 0.45f);
        }
    }

    private void BuildBody()
    {
        // Scales all children too: the prism's 1.3 becomes 0.494.
        Owner.LocalScale = new(Size);
        mark = Scene.Create("Enemy Rune Spin Root", Owner);
        var prism = Part(Primitive.Cube, "Enemy Rune Prism", mark, Vector3.Zero, new(0.85f, 1.3f, 0.85f), new(90f, 0f, 0f), Ember, 0.45f);
        // The cube only supplies the object and its renderer; its shape is replaced here.
        prism.Mesh = EnemySignatureMeshes.Rune;
        for (var i = 0; i < 4; i++)
        {
            // Sets the prongs a quarter turn apart with their long side pointing outward: i = 0
            // lies at x = 1.12 turned by -90 degrees, i = 1 at y = 1.12 unturned.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2f);
            Part(Primitive.Cube, $"Enemy Rune Prong {i + 1}", mark, new(1.12f * cos, 1.12f * sin, 0f), new(0.18f, 0.62f, 0.16f),
                new(0f, 0f, 90f * i - 90f), Ember, 0.7f);
        }

        halos[0] = Halo("Enemy Rune Halo 1", new(1.55f, 0.035f, 1.55f), new(90f, 0f, 0f));
        halos[1] = Halo("Enemy Rune Halo 2", new(1.3f, 0.025f, 1.3f), new(0f, 0f, 90f));

        arrow[0] = Arrow("Enemy Rune Direction Spine", new(0f, 0f, 0.95f), new(0.18f, 0.12f, 1.45f), 0f);
        // The wings turn in opposite directions, so their far ends close in from x = ±0.36 to
        // about ±0.12 and form the tip.
        arrow[1] = Arrow("Enemy Rune Direction Wing L", new(-0.36f, 0f, 1.72f), new(0.12f, 0.14f, 0.72f), 42f);
        arrow[2] = Arrow("Enemy Rune Direction Wing R", new(0.36f, 0f, 1.72f), new(0.12f, 0.14f, 0.72f), -42f);
        for (var i = 0; i < borders.Length; i++)
        {
            // Must come after the arrow, whose meshes it reuses. Place and size are left to
            // UpdateDirectionContrast, which BeginPresentation calls before the flight.
            borders[i] = Scene.Create<MeshRenderer>($"Enemy Rune Direction Border {i}", Owner);
            borders[i].Mesh = arrow[i].Mesh;
            borders[i].SharedMaterial = BorderMaterial;
            borders[i].CastsShadow = borders[i].ReceivesShadow = false;
        }

        tail = Scene.Create<TrailRenderer>("Hostile Ember Flight Tail", Owner);
        tail.MinVertexDistance = 0.035f;
        tail.Width = TailWidth;
        tail.WidthMultiplier = 0.07f;
        tail.CapVertices = 2;
        tail.StartColor = Ember;
        // Ember with no opacity, so the tail fades without changing its hue.
        tail.EndColor = new(1f, 0.24f, 0.045f, 0f);
        tail.CastsShadow = tail.ReceivesShadow = false;
        RuntimeMaterials.ApplyGlow(tail, Ember, 1.2f);

        MeshRenderer Halo(string name, Vector3 scale, Vector3 euler)
        {
            var halo = Part(Primitive.Cylinder, name, mark, Vector3.Zero, scale, euler, new(1f, 0.42f, 0.08f), 0.35f);
            halo.Mesh = HollowHalo;
            return halo;
        }

        MeshRenderer Arrow(string name, Vector3 at, Vector3 scale, float degrees)
            => Part(Primitive.Cube, name, Owner, at, scale, new(0f, degrees, 0f), ArrowColor, 0.65f);
    }

    private MeshRenderer Part(
        Primitive shape, string name, SceneObject parent, Vector3 at, Vector3 scale, Vector3 euler, Color color, float glow)
    {
        var part = Scene.CreatePrimitive(shape, name, parent).Get<MeshRenderer>()!;
        part.Owner.SetLocal(at, Rotations.Euler(euler), scale);
        part.CastsShadow = part.ReceivesShadow = false;
        RuntimeMaterials.ApplyGlow(part, color, glow);
        return part;
    }

    /// <summary>
    /// Fly must set the speed and the placement first: the tail's duration depends on the one, and
    /// clearing the tail only helps after the move.
    /// </summary>
    private void BeginPresentation()
    {
        mark.LocalRotation = Quaternion.Identity;
        foreach (var halo in halos)
            halo.Owner.ActiveSelf = CombatVfxQuality.Active.SecondaryRings;
        SetApproachEmphasis(false);
        UpdateDirectionContrast();
        // Holds the tail to about 0.85 of flight: 0.05 seconds at speed 17, and the cap of 0.1
        // below speed 8.5. Fly keeps the speed at 0.1 or more, so this never divides by zero.
        tail.Seconds = MathF.Min(0.1f, 0.85f / speed);
        // A pooled rune has just jumped to its new start, and old points would draw a streak from
        // its last flight.
        tail.Clear();
    }

    private void Spin(float dt) => mark.Rotate(0f, 0f, SpinDegreesPerSecond * AccessibilitySettings.MotionScale * dt);

    /// <summary>Widens the arrow of a rune that comes close to a hero.</summary>
    private void SetApproachEmphasis(bool approaching)
    {
        // Only the width changes. The sizes are set outright, so repeated calls do not add up, but
        // they repeat those in BuildBody and must change together with them.
        var width = approaching ? 1.45f : 1f;
        arrow[0].Owner.LocalScale = new(0.18f * width, 0.12f, 1.45f);
        arrow[1].Owner.LocalScale = arrow[2].Owner.LocalScale = new(0.12f * width, 0.14f, 0.72f);
    }

    /// <summary>Keeps the dark edges right behind the arrow, as the camera sees it.</summary>
    private void UpdateDirectionContrast()
    {
        // Without a camera the borders stay where they were last put.
        if (App.Graphics.GameCamera is not { } camera)
            return;
        var behind = camera.Forward * 0.055f;
        for (var i = 0; i < borders.Length; i++)
        {
            var (border, part) = (borders[i].Owner, arrow[i].Owner);
            border.SetPlacement(part.Position + behind, part.Rotation);
            // Local scales can be carried over because a border and its arrow part share the same
            // parent.
            border.LocalScale = part.LocalScale * BorderScale;
        }
    }

    private static Mesh BuildHalo()
    {
        const int segments = 24;
        const float outer = 0.5f, inner = 0.43f;
        var vertices = new Vector3[segments * 4];
        var triangles = new List<int>();
        for (var k = 0; k < segments; k++)
        {
            var (sin, cos) = MathF.SinCos(k * MathF.Tau / segments);
            // Each segment owns four vertices, and the last one joins the first again: k = 23
            // gives a = 92 and n = 0.
            int a = k * 4, n = (k + 1) % segments * 4;
            vertices[a] = new(cos * outer, 0.5f, sin * outer);
            vertices[a + 1] = new(cos * inner, 0.5f, sin * inner);
            vertices[a + 2] = new(cos * outer, -0.5f, sin * outer);
            vertices[a + 3] = new(cos * inner, -0.5f, sin * inner);
            // Eight triangles for each segment, 192 in all. Their corners are ordered so that the
            // cross product of the edges from the first corner to the second and third points out
            // of the ring's solid; swapping two corners would turn that face around.
            triangles.AddRange(
            [
                a, a + 1, n, a + 1, n + 1, n, // top
                a + 2, n + 2, a + 3, a + 3, n + 2, n + 3, // bottom
                a, n, a + 2, n, n + 2, a + 2, // outer wall
                a + 1, a + 3, n + 1, a + 3, n + 3, n + 1, // inner wall
            ]);
        }

        return new("Hostile Rune Hollow Halo", vertices, triangles.ToArray());
    }
}
