/*
 * Puts a hero on a slowly turning, lit dais. PlayHeroIntroStage clears any earlier stage and
 * builds a new group at the hero's feet; StepHeroIntroStage, called from Step with unscaled time,
 * turns it and sways its two lights. When the time runs out only the motion stops: the stage
 * stands until EndHeroIntroStage destroys it.
 */
namespace Pellwicks.Tovrin.World;

// The lit stage on which the chosen hero is introduced.
public sealed partial class ExpeditionRoomEnvironment
{
    private static readonly Color IntroDark = new(0.018f, 0.025f, 0.065f);

    private SceneObject? introStage;
    /// <summary>
    /// EndHeroIntroStage leaves these references set, so readers must ask Exists() before they use
    /// a light.
    /// </summary>
    private Light? introKey, introRim;
    private float introRemaining;

    public HeroRoleId HeroIntroStageRole { get; private set; }
    public int HeroIntroStagePresentations { get; private set; }
    public int HeroIntroStageEnds { get; private set; }
    public int HeroIntroStageVisualParts => EnvironmentPieces.CountRenderers(introStage);

    /// <summary>
    /// The thresholds equal what PlayHeroIntroStage creates: two discs and 12 ring bars make 14, or
    /// two and 8 make 10 on mobile. A change to the ring's count has to be made here too.
    /// </summary>
    public bool HeroIntroStageReady
        => introStage.Exists() && introStage.ActiveSelf && HeroIntroStageVisualParts >= (App.IsMobile ? 10 : 14) && HeroIntroLightingReady;

    /// <summary>
    /// PlayHeroIntroStage never sets Shadows, so this rests on a new Light starting with
    /// ShadowKind.None.
    /// </summary>
    public bool HeroIntroLightingReady
        => introKey.Exists() && introRim.Exists() && introKey.Enabled && introRim.Enabled
            && introKey.Shadows == ShadowKind.None && introRim.Shadows == ShadowKind.None;

    /// <summary>
    /// Both the build and each step start from these base values, so the breathing never adds up
    /// from frame to frame.
    /// </summary>
    private float IntroKeyIntensity => App.IsMobile ? 1.65f : 3.2f;
    private float IntroRimIntensity => App.IsMobile ? 2.2f : 3.4f;

    /// <param name="hero">The stage stays where the hero stands now.</param>
    public void PlayHeroIntroStage(HeroRoleId role, SceneObject? hero, float duration)
    {
        // Must run before the new group is assigned, or the old stage would be left standing with
        // nothing pointing to it.
        EndHeroIntroStage();
        HeroIntroStageRole = role;
        HeroIntroStagePresentations++;
        // Zero or a negative duration still gives a tenth of a second of motion.
        introRemaining = MathF.Max(duration, 0.1f);

        var accent = HeroRoleCatalog.Get(role).AccentColor;
        introStage = Owner.AddGroup("Hero Introduction Stage");
        // The hero's height is ignored: the stage lies at 0.02, and at the world's centre if there
        // is no hero.
        introStage.Position = (hero.Exists() ? hero.Position : Vector3.Zero).WithY(0.02f);
        Create(introStage, Primitive.Cylinder, "Intro Shadow Dais", new(0f, 0.018f, 0f), new(5.4f, 0.028f, 5.4f), new(0.012f, 0.018f, 0.048f))
            .Carve(FloorCarving.Medallion);
        Create(introStage, Primitive.Cylinder, "Intro Inner Seal", new(0f, 0.052f, 0f), new(1.35f, 0.012f, 1.35f),
            Color.Lerp(IntroDark, accent, 0.18f), glow: 0.22f);
        foreach (var place in RingPlace.All(App.IsMobile ? 8 : 12))
            Create(introStage, Primitive.Cube, "Intro Role Ring", place.At(2.42f, 0.052f), new(0.42f, 0.018f, 0.065f),
                accent.Lighten(0.12f), place.XOutward, glow: 0.46f);

        introKey = Scene.Create<Light>("Hero Introduction Key Light", introStage);
        introKey.Owner.LocalPosition = new(0f, 2.7f, -1.15f);
        (introKey.Color, introKey.Intensity, introKey.Range) = (accent.Lighten(0.18f), IntroKeyIntensity, 8.4f);
        introRim = Scene.Create<Light>("Hero Introduction Rim Light", introStage);
        introRim.Owner.LocalPosition = new(-2.6f, 2.35f, 1.7f);
        // Aims at a world point 1.05 above the stage, so the stage must already have its position.
        introRim.Owner.LookAt(introStage.Position + Vectors.Up * 1.05f);
        (introRim.Kind, introRim.SpotAngle, introRim.Range) = (LightKind.Spot, 64f, 9f);
        (introRim.Color, introRim.Intensity) = (Color.Lerp(accent, new(0.68f, 0.82f, 1f), 0.34f), IntroRimIntensity);
    }

    public void EndHeroIntroStage()
    {
        introRemaining = 0f;
        // Only a stage that still exists counts as an end, so repeated calls do not raise the
        // number.
        if (introStage.Exists())
        {
            HeroIntroStageEnds++;
            introStage.Destroy();
        }

        introStage = null;
    }

    private void StepHeroIntroStage(float realSeconds)
    {
        if (introRemaining <= 0f || !introStage.Exists())
            return;
        introRemaining = MathF.Max(introRemaining - realSeconds, 0f);
        introStage.Rotate(0f, (HeroIntroStageRole == HeroRoleId.Zidu ? 9f : 16f) * realSeconds, 0f);
        // Runs from 0.88 to 1. The rim light takes 2 minus this, 1 to 1.12, and so brightens as
        // the key light dims.
        var breath = 0.94f + 0.06f * (float)Math.Sin(3.2 * Clock.UnscaledTime);
        if (introKey.Exists())
            introKey.Intensity = breath * IntroKeyIntensity;
        if (introRim.Exists())
            introRim.Intensity = (2f - breath) * IntroRimIntensity;
    }
}
