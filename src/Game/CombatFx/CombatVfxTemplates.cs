/*
 * Describes the built-in effects as lists of particle layers and puts one list into each place of
 * a catalog. BuildCatalog runs once, when the class is first set up, and Fill wraps each list in a
 * template that makes a fresh scene object on every call. Those objects share the layers and one
 * material, so changing either at run time would reach all effects of that kind. The helpers at
 * the end compute outlines as plain points, without chance, so the shapes come out the same each
 * time.
 */
using static Tarnu.Engine.ParticleSign;

namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The game's own effects. At a scale of 1 each has a radius of 1, and it fades to nothing within the shortest life that its place can
/// get, so that no effect is ever cut off. A blow reads by its first tenth of a second; the rest only lets go of it.
/// </summary>
public static class CombatVfxTemplates
{
    private const float Floor = ArenaFloor.Height + 0.1f; // above the slabs, with room for a line's width

    /// <summary>
    /// One glowing material for all effects here; Fill hands out this same instance.
    /// </summary>
    private static readonly Material Light = new(Shader.Tint) { Name = "TovrinCombatLight", Glows = true };

    /// <summary>
    /// The points are pairs of a share of the life and a value: Out is down to 0.75 after 35 % and
    /// reaches 0 at the end, as a fade must if nothing is to vanish abruptly.
    /// </summary>
    private static readonly Curve Out = new((0f, 1f), (0.35f, 0.75f), (1f, 0f));
    /// <summary>
    /// Stays full for 60 % of the life. On the moonfall's blades of 0.42 s the fading starts after
    /// about 0.25 s.
    /// </summary>
    private static readonly Curve Hold = new((0f, 1f), (0.6f, 1f), (1f, 0f));
    private static readonly Curve Spread = new((0f, 0.25f), (0.3f, 0.8f), (1f, 1f)); // quick at first
    private static readonly Curve Flash = new((0f, 0.5f), (0.2f, 1f), (1f, 0.2f));
    /// <summary>
    /// Jumps from 0.6 to full size within the first 12 % and then creeps on to 1.04, so a sign
    /// still moves while it fades.
    /// </summary>
    private static readonly Curve Open = new((0f, 0.6f), (0.12f, 1f), (1f, 1.04f));
    /// <summary>
    /// Zero at both ends, so a line that takes this as its Shape tapers to points, with its widest
    /// place at 0.7.
    /// </summary>
    private static readonly Curve Spindle = new((0f, 0f), (0.7f, 1f), (1f, 0f));
    private static readonly Curve Taper = new((0f, 1f), (1f, 0.1f));

    /// <summary>
    /// Eleven points on a straight line of length 1 with its middle on the origin: the first lies
    /// at -0.5, the sixth at 0, the last at 0.5.
    /// </summary>
    private static readonly Vector3[] Streak = [.. Enumerable.Range(0, 11).Select(i => Vectors.Forward * (i / 10f - 0.5f))];

    /// <summary>All nine places, filled.</summary>
    public static CombatVfxCatalog Catalog { get; } = BuildCatalog();

    /// <summary>
    /// Reads the curves and Streak above while the static fields are still being set, which happens
    /// in the order of the text. With Catalog moved above them, the layers would be built from
    /// nulls.
    /// </summary>
    private static CombatVfxCatalog BuildCatalog()
    {
        var catalog = new CombatVfxCatalog();
        // Must come before the fills: it gives every place an entry, which is why Get in Fill can
        // be taken as not null. It also sets the lives the layers must fit. Impact has 0.45 s,
        // which the mobile LifetimeScale of 0.72 makes 0.324 s, just above its longest spark of
        // 0.3 s. A longer layer needs a longer default life.
        catalog.ConfigureDefaults();
        Fill(CombatVfxSlot.Impact, "Combat Impact", Impact());
        Fill(CombatVfxSlot.Ring, "Combat Ring", Ring());
        Fill(CombatVfxSlot.Burst, "Combat Burst", Burst());
        Fill(CombatVfxSlot.Slash, "Combat Slash", Slash());
        Fill(CombatVfxSlot.WeaponTrail, "Combat Weapon Trail", WeaponTrail());
        Fill(CombatVfxSlot.RiduMoonfall, "Ridu Moonfall", Moonfall());
        Fill(CombatVfxSlot.ZiduAegis, "Zidu Aegis", Aegis());
        Fill(CombatVfxSlot.NoxVoidRune, "Nox Void Rune", VoidRune());
        Fill(CombatVfxSlot.RuneTrail, "Nox Rune Trail", RuneTrail());
        return catalog;

        // Only the desktop template is set; Entry.Resolve falls back to it on phones. The layers
        // are built once, at the call of Fill, while the function stored here runs for each new
        // object.
        void Fill(CombatVfxSlot slot, string name, ParticleLayer[] layers) => catalog.Get(slot)!.DesktopTemplate = scene =>
        {
            var effect = scene.Create<ParticleRenderer>(name);
            effect.Layers = layers;
            effect.SharedMaterial = Light;
            effect.CastsShadow = effect.ReceivesShadow = false;
            return effect.Owner;
        };
    }

    /// <summary>
    /// The star and the glow are gone after 0.15 s and carry the blow; only the sparks live on, up
    /// to 0.3 s.
    /// </summary>
    private static ParticleLayer[] Impact() =>
    [
        new ParticleBurst { Size = (1.15f, 1.15f), Life = (0.12f, 0.12f), Shape = EffectShape.Spark, Growth = Flash, Whiteness = 0.25f },
        new ParticleBurst { Size = (0.55f, 0.55f), Life = (0.15f, 0.15f), Growth = Flash, Fade = Out },
        new ParticleBurst
        {
            Count = 8, Size = (0.07f, 0.12f), Life = (0.14f, 0.3f), Speed = (5f, 10f), Drag = 7f, Stretch = 0.08f, Whiteness = 0.35f,
            StartRadius = 0.2f, Fall = 6f,
        },
    ];

    /// <summary>One broad blast. Most blows ask for several rings at once, and thin ones would pile up to a target.</summary>
    private static ParticleLayer[] Ring() =>
    [
        new ParticleWave
        {
            // The fade drops to 0.4 after 0.09 s and to 0.1 after about 0.2 s. With the low
            // brightness this lets several rings overlap without becoming a solid disc.
            Life = 0.3f, Radius = Spread, Breadth = new((0f, 0.8f), (1f, 0.3f)), Fade = new((0f, 0.8f), (0.3f, 0.4f), (0.65f, 0.1f), (1f, 0f)),
            Brightness = 0.36f,
        },
    ];

    /// <summary>
    /// The spread is less than half as strong upwards as sideways, so the sparks form a low, wide
    /// spray; a slight push lifts them before they fall.
    /// </summary>
    private static ParticleLayer[] Burst() =>
    [
        new ParticleBurst { Size = (0.36f, 0.36f), Life = (0.14f, 0.14f), Growth = Flash, Fade = Out, Tint = new(1f, 1f, 1f, 0.6f) },
        new ParticleBurst
        {
            Count = 16, Size = (0.025f, 0.05f), Life = (0.25f, 0.55f), Speed = (1.6f, 4.2f), Spread = new(1f, 0.45f, 1f), Push = new(0f, 0.4f, 0f),
            Drag = 4.5f, Fall = 3.5f, Stretch = 0.06f, StartRadius = 0.12f, Whiteness = 0.3f,
        },
    ];

    /// <summary>A crescent through the point of the hit, and sparks that fly on along it.</summary>
    private static ParticleLayer[] Slash() =>
    [
        new ParticleWave
        {
            // An arc centred on the hit would only pass around it; the setback shifts the band
            // back onto the point.
            Life = 0.22f, Arc = 150f, Angle = 65f, Turn = 45f, Sides = 24, Radius = new((0f, 0.8f), (0.3f, 0.95f), (1f, 1f)), Setback = 0.65f,
            Breadth = new((0f, 0.42f), (0.4f, 0.34f), (1f, 0.04f)), Fade = Hold, Cover = 0.7f,
        },
        new ParticleBurst
        {
            Count = 8, Size = (0.025f, 0.045f), Life = (0.14f, 0.28f), Speed = (3f, 7f), Spread = new(0.4f, 0.3f, 0.3f), Push = new(-1f, 0f, 0f),
            Drag = 6f, Stretch = 0.06f, Whiteness = 0.45f,
        },
    ];

    /// <summary>
    /// Two layers on the same line: a wide, dim one for 0.18 s and a narrow, nearly white core that
    /// goes first, after 0.13 s.
    /// </summary>
    private static ParticleLayer[] WeaponTrail() =>
    [
        new ParticleSign(Streak) { Life = 0.18f, Width = 1.7f, Shape = Spindle, Fade = Out, Tint = new(0.4f, 0.4f, 0.4f, 0.7f), Cover = 0.4f },
        new ParticleSign(Streak) { Life = 0.13f, Width = 0.55f, Shape = Spindle, Fade = Out, Whiteness = 0.7f },
    ];

    /// <summary>Two blades, two moons that chase each other around the hero.</summary>
    private static ParticleLayer[] Moonfall() =>
    [
        new ParticleWave
        {
            // Two arcs of 165 degrees fill 330 of the 360, which leaves gaps that keep the blades
            // apart. They turn 330 degrees in 0.42 s, almost a full round.
            Life = 0.42f, Arc = 165f, Copies = 2, Turn = 330f, Sides = 30, Radius = new((0f, 0.55f), (0.25f, 0.92f), (1f, 1f)),
            Breadth = new((0f, 0.5f), (0.5f, 0.36f), (1f, 0.05f)), Fade = Hold, Cover = 0.7f,
        },
        new ParticleBurst
        {
            Count = 22, Size = (0.014f, 0.028f), Life = (0.2f, 0.4f), Speed = (1f, 2.6f), Spread = new(1f, 1f, 0f), Push = new(0f, 0f, -0.35f),
            StartRadius = 0.55f, Drag = 4f, Stretch = 0.06f, Whiteness = 0.5f,
        },
    ];

    /// <summary>A shield of light, and under it the floor breaks.</summary>
    private static ParticleLayer[] Aegis()
    {
        // Both crack layers take the same lines, so the light of width 0.06 runs inside the dark
        // of width 0.16.
        var cracks = Cracks();
        return
        [
            new ParticleSign(cracks)
            {
                // The dark lines hold until about 0.41 s, while the light on them fades from the
                // start, so the broken floor outlasts the glow.
                Ground = Floor, Life = 0.68f, Width = 0.16f, Shape = Taper, DrawnAt = 0.1f, Fade = Hold, Tint = new(0f, 0f, 0f, 1.4f), Cover = 1f,
            },
            new ParticleSign(cracks) { Ground = Floor, Life = 0.55f, Width = 0.06f, Shape = Taper, DrawnAt = 0.14f, Fade = Out },
            new ParticleBurst
            {
                Ground = Floor, Count = 18, Shape = EffectShape.Smoke, Size = (0.36f, 0.58f), Life = (0.4f, 0.68f), Speed = (3.5f, 6f),
                Spread = new(1f, 1f, 0f), Push = new(0f, 0f, -0.25f), StartRadius = 0.5f, Drag = 4.5f, Growth = Spread, Fade = Out,
                Tint = new(1f, 1f, 1f, 0.8f), Whiteness = 0.4f, Brightness = 0.26f, Cover = 1f,
            },
            new ParticleWave { Life = 0.5f, Sides = 6, Radius = Open, Breadth = new((0f, 0.6f)), Fade = new((0f, 0.8f), (0.4f, 0.35f), (1f, 0f)) },
            new ParticleSign(Honeycomb()) { Life = 0.42f, Width = 0.025f, DrawnAt = 0.15f, Growth = Open, Fade = Out },
            new ParticleSign(Polygon(6, 1f)) { Life = 0.52f, Width = 0.07f, Growth = Open, Fade = Out, Whiteness = 0.15f },
        ];
    }

    /// <summary>A seal before the hand, and a circle of runes on the floor below it.</summary>
    private static ParticleLayer[] VoidRune() =>
    [
        new ParticleWave { Ground = Floor, Life = 0.52f, Radius = new((0f, 1.7f)), Breadth = new((0f, 0.5f)), Fade = Out, Brightness = 0.3f },
        new ParticleSign([Polygon(40, 1.7f), Polygon(40, 1.3f), .. Runes(12, 1.5f, 0.13f)])
        {
            Ground = Floor, Life = 0.52f, Width = 0.05f, DrawnAt = 0.15f, Turn = 40f, Growth = Open, Fade = Hold,
        },
        new ParticleSign(Polygon(3, 1.3f), Polygon(3, 1.3f, -90f))
        {
            Ground = Floor, Life = 0.5f, Width = 0.045f, DrawnAt = 0.25f, Turn = -50f, Growth = Open, Fade = Hold, Whiteness = 0.2f,
        },
        new ParticleSign(Polygon(28, 0.7f), Polygon(4, 0.7f)) { Life = 0.36f, Width = 0.045f, DrawnAt = 0.15f, Turn = 90f, Whiteness = 0.3f },
        new ParticleBurst
        {
            Ground = Floor, Count = 12, Shape = EffectShape.Spark, Size = (0.1f, 0.2f), Life = (0.3f, 0.52f), Speed = (0.1f, 0.4f),
            Spread = new(1f, 1f, 0f), StartRadius = 1.4f, Fall = -9f, Whiteness = 0.3f,
        },
    ];

    /// <summary>
    /// The shortest of the effects, since its place gets only 0.22 s by default. Both layers end
    /// after 0.15 s.
    /// </summary>
    private static ParticleLayer[] RuneTrail() =>
    [
        new ParticleSign(Polygon(6, 0.5f)) { Life = 0.15f, Width = 0.08f, Growth = new((0f, 1f), (1f, 0.4f)) },
        new ParticleBurst { Size = (0.5f, 0.5f), Life = (0.15f, 0.15f), Fade = Out },
    ];

    /// <summary>Jagged lines that run out from the middle, long and short in turn.</summary>
    private static Vector3[][] Cracks() => [.. RingPlace.All(7, offset: 0.3f).Select(place => Enumerable.Range(0, 6).Select(step =>
    {
        // Bends each line by a sine that differs by crack and step. Dividing by step + 1 shrinks
        // the bend from at most 0.5 radians at the middle to about 0.08 at the tip, where the same
        // angle would swing the point much farther sideways.
        var (sin, cos) = MathF.SinCos(place.Angle + MathF.Sin(step * 2.6f + place.Index * 1.7f) * 0.5f / (step + 1f));
        // Six points from 0.1 outwards: the long cracks end at 0.1 + 5 * 0.38 = 2, the short ones
        // at 1.4, both beyond the shield's rim at 1.
        return new Vector3(cos, sin, 0f) * (0.1f + step * (place.IsEven ? 0.38f : 0.26f));
    }).ToArray())];

    /// <summary>A ring of small signs: triangles, diamonds and stars.</summary>
    private static IEnumerable<Vector3[]> Runes(int count, float radius, float size) => RingPlace.All(count).Select(place
        => Polygon(3 + place.Index % 3, size, place.Degrees, new Vector2(place.Outward.X, place.Outward.Z) * radius,
            stride: place.Index % 3 == 2 ? 2 : 1));

    /// <summary>Seven cells within the shield's rim.</summary>
    private static Vector3[][] Honeycomb()
    {
        // A hexagon of radius 0.32 is about 0.554 wide between opposite sides, so centres 0.56
        // apart leave a hairline between cells. No point lies beyond 0.56 + 0.32 = 0.88, within
        // the rim at 1.
        const float Cell = 0.32f, Apart = 0.56f;
        var cells = new Vector3[7][];
        cells[0] = Polygon(6, Cell, 0f);
        for (var i = 0; i < 6; i++)
        {
            // The outer centres stand at 30, 90 and so on to 330 degrees, where the flat sides of
            // the middle cell face, so the cells meet side to side.
            var (sin, cos) = MathF.SinCos(MathF.PI * (i / 3f + 1f / 6f));
            cells[i + 1] = Polygon(6, Cell, 0f, new(cos * Apart, sin * Apart));
        }

        return cells;
    }
}
