using static Tarnu.Engine.ParticleSign;

namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The game's own effects. At a scale of 1 each has a radius of 1, and it fades to nothing within the shortest life that its place can
/// get, so that no effect is ever cut off. A blow reads by its first tenth of a second; the rest only lets go of it.
/// </summary>
public static class CombatVfxTemplates
{
    private static readonly Material Light = new(Shader.Tint) { Name = "TovrinCombatLight", Glows = true };

    private static readonly Curve Out = new((0f, 1f), (0.35f, 0.75f), (1f, 0f));
    private static readonly Curve Spread = new((0f, 0.25f), (0.3f, 0.8f), (1f, 1f)); // quick at first
    private static readonly Curve Flash = new((0f, 0.5f), (0.2f, 1f), (1f, 0.2f));

    /// <summary>All nine places, filled.</summary>
    public static CombatVfxCatalog Catalog { get; } = new()
    {
        Entries =
        [
            Entry(CombatVfxSlot.Impact, "Combat Impact",
                new ParticleBurst { Size = (1.05f, 1.05f), Life = (0.12f, 0.12f), Shape = EffectShape.Spark, Growth = Flash, Whiteness = 0.5f },
                new ParticleBurst { Size = (0.72f, 0.72f), Life = (0.17f, 0.17f), Growth = Flash, Fade = Out },
                new ParticleBurst
                {
                    Count = 7, Size = (0.05f, 0.09f), Life = (0.14f, 0.3f), Speed = (4f, 9f), Drag = 7f, Stretch = 0.07f, Whiteness = 0.35f,
                    StartRadius = 0.2f, Fall = 6f,
                }),
            Entry(CombatVfxSlot.Ring, "Combat Ring",
                new ParticleWave { Life = 0.34f, Radius = Spread, Breadth = new((0f, 0.45f), (1f, 0.08f)), Fade = Out },
                new ParticleWave
                {
                    Delay = 0.05f, Life = 0.4f, Radius = new((0f, 0.1f), (0.4f, 0.62f), (1f, 0.8f)),
                    Breadth = new((0f, 0.3f), (1f, 0.06f)), Fade = Out, Tint = new(1f, 1f, 1f, 0.5f),
                }),
            Entry(CombatVfxSlot.Burst, "Combat Burst",
                new ParticleBurst { Size = (0.5f, 0.5f), Life = (0.16f, 0.16f), Growth = Flash, Fade = Out },
                new ParticleBurst
                {
                    Count = 14, Size = (0.018f, 0.04f), Life = (0.25f, 0.55f), Speed = (1.6f, 4.2f), Spread = new(1f, 0.45f, 1f), Push = new(0f, 0.4f, 0f),
                    Drag = 4.5f, Fall = 3.5f, Stretch = 0.06f, StartRadius = 0.12f, Whiteness = 0.3f,
                }),
            Entry(CombatVfxSlot.Slash, "Combat Slash",
                new ParticleWave
                {
                    Life = 0.19f, Arc = 140f, Angle = 20f, Turn = 130f, Sides = 26, Breadth = new((0f, 0.3f), (1f, 0.06f)),
                    Fade = Out, Whiteness = 0.15f, Tint = new(1f, 1f, 1f, 0.8f),
                },
                new ParticleWave
                {
                    Delay = 0.02f, Life = 0.25f, Arc = 170f, Angle = 0f, Turn = 110f, Sides = 26, Radius = new((0f, 0.9f)),
                    Breadth = new((0f, 0.5f), (1f, 0.2f)), Fade = Out, Tint = new(1f, 1f, 1f, 0.2f),
                }),
            Entry(CombatVfxSlot.WeaponTrail, "Combat Weapon Trail",
                new ParticleSign([Vectors.Forward * -0.5f, Vector3.Zero, Vectors.Forward * 0.5f])
                {
                    Life = 0.2f, Width = 1f, Shape = new((0f, 0.1f), (0.75f, 1f), (1f, 0.3f)), Fade = Out, Whiteness = 0.2f,
                }),
            Entry(CombatVfxSlot.RiduMoonfall, "Ridu Moonfall",
                new ParticleWave
                {
                    Life = 0.42f, Arc = 130f, Copies = 3, Turn = 260f, Sides = 24, Radius = Spread,
                    Breadth = new((0f, 0.5f), (1f, 0.12f)), Fade = Out, Whiteness = 0.2f,
                },
                new ParticleWave
                {
                    Delay = 0.06f, Life = 0.4f, Arc = 110f, Copies = 3, Angle = 30f, Turn = -200f, Sides = 20,
                    Radius = new((0f, 0.2f), (0.5f, 0.6f), (1f, 0.66f)), Breadth = new((0f, 0.4f), (1f, 0.1f)), Fade = Out,
                },
                new ParticleBurst
                {
                    Count = 10, Size = (0.012f, 0.022f), Life = (0.2f, 0.4f), Speed = (1f, 2.6f), Spread = new(1f, 1f, 0f), Push = new(0f, 0f, -0.35f),
                    StartRadius = 0.4f, Drag = 4f, Stretch = 0.05f, Whiteness = 0.5f,
                }),
            Entry(CombatVfxSlot.ZiduAegis, "Zidu Aegis",
                new ParticleWave
                {
                    Life = 0.6f, Sides = 6, Radius = new((0f, 0.6f), (0.12f, 1f), (1f, 1.04f)), Breadth = Curve.One,
                    Fade = new((0f, 0.9f), (0.4f, 0.5f), (1f, 0f)),
                },
                new ParticleSign(Honeycomb())
                {
                    Life = 0.6f, Width = 0.03f, DrawnAt = 0.15f, Growth = new((0f, 0.6f), (0.12f, 1f), (1f, 1.04f)),
                    Whiteness = 0.15f,
                },
                new ParticleSign(Polygon(6, 1f))
                {
                    Life = 0.66f, Width = 0.06f, Growth = new((0f, 0.6f), (0.12f, 1f), (1f, 1.08f)), Whiteness = 0.4f,
                }),
            Entry(CombatVfxSlot.NoxVoidRune, "Nox Void Rune",
                new ParticleSign(Polygon(40, 1f), Polygon(40, 0.82f)) { Life = 0.52f, Width = 0.03f, DrawnAt = 0.12f, Turn = 60f },
                new ParticleSign(Polygon(3, 0.82f), Polygon(3, 0.82f, -90f), Polygon(3, 0.3f))
                {
                    Life = 0.5f, Width = 0.035f, DrawnAt = 0.2f, Turn = -80f, Whiteness = 0.35f,
                },
                new ParticleWave
                {
                    Life = 0.5f, Breadth = Curve.One, Fade = new((0f, 0.2f), (0.3f, 0.5f), (1f, 0f)), Tint = new(1f, 1f, 1f, 0.5f),
                }),
            Entry(CombatVfxSlot.RuneTrail, "Nox Rune Trail",
                new ParticleSign(Polygon(6, 0.5f)) { Life = 0.15f, Width = 0.08f, Growth = new((0f, 1f), (1f, 0.4f)) },
                new ParticleBurst { Size = (0.5f, 0.5f), Life = (0.15f, 0.15f), Fade = Out }),
        ],
    };

    private static CombatVfxCatalog.Entry Entry(CombatVfxSlot slot, string name, params ParticleLayer[] layers) => new()
    {
        Slot = slot, Lifetime = CombatVfxCatalog.DefaultLifetime(slot), DesktopTemplate = scene =>
        {
            var effect = scene.Create<ParticleRenderer>(name);
            effect.Layers = layers;
            effect.SharedMaterial = Light;
            effect.CastsShadow = effect.ReceivesShadow = false;
            return effect.Owner;
        },
    };

    /// <summary>Seven cells within the shield's rim.</summary>
    private static Vector3[][] Honeycomb()
    {
        const float Cell = 0.32f, Apart = 0.56f;
        var cells = new Vector3[7][];
        cells[0] = Polygon(6, Cell, 0f);
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * (i / 3f + 1f / 6f));
            cells[i + 1] = Polygon(6, Cell, 0f, new(cos * Apart, sin * Apart));
        }

        return cells;
    }
}
