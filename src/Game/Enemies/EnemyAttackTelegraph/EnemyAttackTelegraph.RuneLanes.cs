namespace Pellwicks.Tovrin.Enemies;

/// <summary>Whether a lane of a boss's runes aims at a hero or only presses the party.</summary>
public enum BossRuneLaneKind : byte { None, Target, Pressure }

/// <param name="Role">The hero that a Target lane aims at.</param>
public readonly record struct BossRuneLaneSnapshot(Vector3 Origin, Vector3 Direction, BossRuneLaneKind Kind, HeroRoleId Role);

// Lines that a boss's runes will fly along. Glyphs tell lanes that aim at a hero from those that only press the party.
public sealed partial class EnemyAttackTelegraph
{
    private const int GlyphCount = 4;

    private static readonly Color PressureColor = new(1f, 0.38f, 0.08f);
    private static readonly Vector2 TargetGlyph = new(0.28f, 0.28f); // metres across and along the lane
    private static readonly Vector2 PressureGlyph = new(0.82f, 0.075f);

    private readonly List<MeshRenderer> glyphs = [];
    private SceneObject? glyphRoot; // undoes the stretch of the lane, which would shear a turned glyph into a sliver
    private BossRuneLaneKind laneKind;
    private HeroRoleId laneRole;

    /// <summary>Prepares at most one line, so that a boss fight starts without a hitch. True when there are enough.</summary>
    public static bool PrewarmBossRuneLine(int requiredAvailable)
    {
        var lines = State.Value.Lines;
        if (lines.Count >= requiredAvailable)
            return true;

        var line = Create(isCircle: false);
        line.Configure(new(0.8f, 1f, 9f), Color.White, HighestPriority);
        line.ConfigureBossRuneLane(BossRuneLaneKind.Pressure, HeroRoleId.Ridu);
        line.Store();
        return lines.Count >= requiredAvailable;
    }

    /// <summary>Replaces the content of the list, and answers how many there are.</summary>
    public static int CopyActiveBossRuneLanes(List<BossRuneLaneSnapshot> output)
    {
        output.Clear();
        foreach (var line in State.Value.Active)
            if (line.laneKind != BossRuneLaneKind.None)
                output.Add(new(line.lineOrigin, line.lineDirection, line.laneKind, line.laneRole));
        return output.Count;
    }

    public EnemyAttackTelegraph ConfigureBossRuneLane(BossRuneLaneKind kind, HeroRoleId role)
    {
        laneKind = kind;
        laneRole = role;
        var isTarget = kind == BossRuneLaneKind.Target;
        baseColor = isTarget ? HeroRoleCatalog.Get(role).AccentColor.Lighten(0.16f) : PressureColor;
        surface.Overrides.Color = baseColor;

        glyphRoot ??= Scene.Create("Boss Rune Lane Glyphs", Owner);
        while (glyphs.Count < GlyphCount)
            glyphs.Add(CreateGlyph(glyphRoot));
        var lane = Vector3.Max(Owner.LocalScale, new(0.01f));
        glyphRoot.LocalScale = Vector3.One / lane;
        glyphRoot.ActiveSelf = true;
        var size = isTarget ? TargetGlyph : PressureGlyph;
        for (var i = 0; i < GlyphCount; i++)
        {
            var glyph = glyphs[i];
            glyph.Owner.SetLocal(
                new(0f, 0.006f, (-0.28f + 0.56f * i / (GlyphCount - 1)) * lane.Z),
                isTarget ? Rotations.Euler(0f, 45f, 0f) : Quaternion.Identity,
                new(size.X, 0.02f, size.Y));
            RuntimeMaterials.ApplyGlow(glyph, baseColor, isTarget ? 1.8f : 2.1f);
        }

        return this;
    }

    private void HideBossRuneLane()
    {
        laneKind = BossRuneLaneKind.None;
        glyphRoot?.ActiveSelf = false;
    }

    private MeshRenderer CreateGlyph(SceneObject parent)
    {
        var glyph = Scene.CreatePrimitive(Primitive.Cube, "Boss Rune Lane Glyph", parent).Get<MeshRenderer>()!;
        glyph.CastsShadow = glyph.ReceivesShadow = false;
        return glyph;
    }
}
