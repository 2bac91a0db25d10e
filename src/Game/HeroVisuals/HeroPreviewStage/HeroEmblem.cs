namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>A quiet picture of a hero's weapon in the hero's colour, computed pixel by pixel. It stands where no stage is drawn.</summary>
internal static class HeroEmblem
{
    private const int Width = 408; // twice the size in which the hero choice shows it
    private const int Height = 232;
    private const float Pixel = 2f / Height; // the picture reaches from -1 to 1 in height

    private static readonly Color Night = new(0.016f, 0.022f, 0.06f);

    // Shared by every game in the process: they never change.
    private static readonly Lazy<Texture>[] Painted = [.. HeroRoleCatalog.All.Select(static role => new Lazy<Texture>(() => Paint(role)))];

    public static Texture Of(HeroRoleDefinition role) => Painted[(int)role.Id].Value;

    private static Texture Paint(HeroRoleDefinition role)
    {
        Func<Vector2, float> weapon = role.Id switch
        {
            HeroRoleId.Ridu => TwinBlades,
            HeroRoleId.Zidu => TowerShield,
            _ => RuneStaff,
        };
        var pixels = new byte[Width * Height * 4];
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
            {
                var at = new Vector2(x + 0.5f - Width * 0.5f, y + 0.5f - Height * 0.5f) * Pixel;
                var color = Shade(at, weapon(at), role.AccentColor);
                var offset = (y * Width + x) * 4;
                pixels[offset] = Byte(color.R);
                pixels[offset + 1] = Byte(color.G);
                pixels[offset + 2] = Byte(color.B);
                pixels[offset + 3] = byte.MaxValue;
            }

        return new("Emblem of " + role.DisplayName, Width, Height, pixels);

        static byte Byte(float channel) => (byte)(Maths.Clamp01(channel) * 255f + 0.5f);
    }

    /// <param name="distance">To the edge of the weapon, negative inside.</param>
    private static Color Shade(Vector2 at, float distance, Color accent)
    {
        var halo = MathF.Exp(-at.LengthSquared() * 1.1f);
        var color = Color.Lerp(Night, accent, 0.05f + 0.2f * halo + 0.08f * (at.Y + 1f) * 0.5f);
        var glow = MathF.Exp(-MathF.Max(distance, 0f) * 9f) * 0.42f;
        color = Color.Lerp(color, accent, glow);

        var inside = Maths.Clamp01(0.5f - distance / Pixel);
        var metal = Color.Lerp(accent, Color.White, 0.35f + 0.4f * Maths.Clamp01(at.Y * 0.6f + 0.5f));
        var edge = Maths.Clamp01(1f + distance * 28f); // light runs along the rim
        return Color.Lerp(color, Color.Lerp(metal * 0.72f, metal, edge), inside);
    }

    /// <summary>Two curved blades that cross.</summary>
    private static float TwinBlades(Vector2 at)
    {
        at = at * 1.12f + new Vector2(0f, 0.1f);
        return MathF.Min(Blade(at), Blade(at with { X = -at.X }));

        static float Blade(Vector2 at)
        {
            var p = Turned(at, 38f);
            var steel = MathF.Max(Circle(p, new(-0.62f, 0.16f), 0.8f), -Circle(p, new(-0.79f, 0.2f), 0.86f));
            steel = MathF.Max(steel, MathF.Max(-0.36f - p.Y, Circle(p, new(0f, 0.16f), 0.65f)));
            var guard = Box(p - new Vector2(0.02f, -0.38f), new(0.13f, 0.022f));
            var grip = Box(p - new Vector2(0.02f, -0.55f), new(0.026f, 0.15f));
            return MathF.Min(steel, MathF.Min(guard, grip));
        }
    }

    /// <summary>A tall shield with a rim and a jewel.</summary>
    private static float TowerShield(Vector2 at)
    {
        var body = Outline(at);
        var field = MathF.Max(body + 0.07f, -(body + 0.1f)); // the groove beside the rim
        var jewel = MathF.Abs(at.X) + MathF.Abs(at.Y - 0.08f) * 0.62f - 0.15f;
        var ring = MathF.Abs(jewel - 0.05f) - 0.014f;
        return MathF.Max(MathF.Max(body, -field), -ring);

        static float Outline(Vector2 at)
        {
            var side = MathF.Abs(at.X) - 0.47f + 0.08f * at.Y * at.Y;
            var top = at.Y - 0.74f + 0.22f * MathF.Abs(at.X);
            var tip = Vector2.Dot(new(MathF.Abs(at.X), at.Y), Vector2.Normalize(new(0.8f, -1f))) - 0.64f;
            return MathF.Max(side, MathF.Max(top, tip));
        }
    }

    /// <summary>A staff whose ring holds a rune, with two more that float beside it.</summary>
    private static float RuneStaff(Vector2 at)
    {
        var head = at - new Vector2(0f, 0.34f);
        var ring = MathF.Abs(head.Length() - 0.34f) - 0.03f;
        ring = MathF.Max(ring, 0.12f - MathF.Abs(Turned(head, 45f).X + Turned(head, 45f).Y) * (head.Y > 0f ? 1f : 9f)); // open at the top
        var pole = Box(at - new Vector2(0f, -0.46f), new(0.028f, 0.44f));
        var sides = at with { X = MathF.Abs(at.X) };
        return MathF.Min(MathF.Min(ring, pole), MathF.Min(Rune(head, 0.17f), Rune(sides - new Vector2(0.66f, 0.1f), 0.11f)));

        static float Rune(Vector2 at, float size) => (MathF.Abs(at.X) * 1.5f + MathF.Abs(at.Y) - size * 1.3f) * 0.55f;
    }

    private static float Circle(Vector2 at, Vector2 center, float radius) => Vector2.Distance(at, center) - radius;

    private static float Box(Vector2 at, Vector2 half)
    {
        var beyond = Vector2.Abs(at) - half;
        return Vector2.Max(beyond, Vector2.Zero).Length() + MathF.Min(MathF.Max(beyond.X, beyond.Y), 0f);
    }

    private static Vector2 Turned(Vector2 at, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return new(at.X * cos - at.Y * sin, at.X * sin + at.Y * cos);
    }
}
