namespace Pellwicks.Tovrin.World;

/// <summary>The temple's colours and lights, which follow the run: waves, the boss's phases, victory and defeat.</summary>
public sealed partial class RiftTempleStateController : Component
{
    private const float BossArrivalSeconds = 1.65f;

    private static readonly Color CalmAmbient = new(0.24f, 0.27f, 0.38f);

    private TemplePalette palette = TemplePalette.OfWave(1), targetPalette = TemplePalette.OfWave(1);
    private SceneLightLook targetLights;
    private BossFloorFractures fractures = null!;
    private Light? riftLight, heroFill; // driven from the first boss on
    private Color clearFog; // as the temple was built; the ambient light tints it
    private float pulse; // of a change, dying away
    private float bossArrival; // seconds left
    private int bossPhase; // 0 without a boss
    private bool isVictory;

    /// <summary>Called once, when the temple stands.</summary>
    public void Initialize()
    {
        FindParts();
        CreateCombatLights();
        fractures = BossFloorFractures.Create(Owner);
        targetLights = SceneLightLook.Calm(App.IsMobile);
        clearFog = Scene.Look.FogColor;
        SetWave(1, immediate: true);
    }

    /// <param name="wave">2 for an elite trial, 3 for a boss, anything else for the other rooms.</param>
    /// <param name="immediate">At once instead of easing over.</param>
    public void SetWave(int wave, bool immediate)
    {
        isVictory = false;
        ChangeTo(TemplePalette.OfWave(wave), immediate, pulse: 1f);
    }

    /// <param name="phase">1 to 3.</param>
    /// <param name="immediate">At once instead of easing over.</param>
    public void SetBossPhase(int phase, bool immediate, EnemyArchetype archetype)
    {
        isVictory = false;
        bossPhase = Math.Clamp(phase, 1, 3);
        FindSceneLights();
        targetLights = SceneLightLook.OfBoss(archetype, bossPhase, App.IsMobile);
        ChangeTo(TemplePalette.OfBoss(archetype, bossPhase), immediate, pulse: 1.25f);
        if (!immediate && bossPhase > 1)
            fractures.Play(archetype, bossPhase);
    }

    /// <summary>Lets the whole temple glow up once.</summary>
    public void PlayBossArrival() => bossArrival = BossArrivalSeconds;

    public void SetResult(bool victory)
    {
        isVictory = victory;
        targetLights = targetLights.After(victory);
        ChangeTo(victory ? TemplePalette.Victory : TemplePalette.Defeat, immediate: false, pulse: victory ? 1.4f : 0f);
    }

    /// <summary>Back to the first room, for the next run.</summary>
    public void ResetState()
    {
        bossArrival = 0f;
        bossPhase = 0;
        targetLights = SceneLightLook.Calm(App.IsMobile);
        fractures.Hide();
        SetWave(1, immediate: true);
    }

    protected override void Step(float dt)
    {
        palette = palette.EasedTo(targetPalette, dt);
        pulse = Maths.MoveTowards(pulse, 0f, 0.85f * dt);
        bossArrival = Maths.MoveTowards(bossArrival, 0f, dt);
        ApplyState(bossArrival > 0f ? MathF.Sin((1f - bossArrival / BossArrivalSeconds) * MathF.PI) : 0f);
        EaseSceneLights(dt);
        StepCombatLights(dt);
    }

    private void ChangeTo(in TemplePalette next, bool immediate, float pulse)
    {
        targetPalette = next;
        this.pulse = immediate ? 0f : pulse;
        if (!immediate)
            return;
        palette = next;
        ApplyState(0f);
    }

    /// <param name="swell">Of a boss's arrival, 0 to 1.</param>
    private void ApplyState(float swell)
    {
        var strength = palette.Intensity * (1f + 0.3f * pulse + 0.65f * swell);
        ApplyGlows(strength);
        ApplyFloors();
        var look = Scene.Look;
        look.Ambient = bossPhase > 0 && !isVictory ? Color.Lerp(CalmAmbient, palette.Ambient, 0.25f) : palette.Ambient;
        look.AmbientIntensity = palette.AmbientIntensity;
        look.FogColor = Color.Lerp(clearFog, clearFog * Against(look.Ambient * look.AmbientIntensity, CalmAmbient), 0.6f);
        Breathe(swell);
        foreach (var (light, intensity, isSecondary) in lamps)
        {
            light.Color = RiftTempleEnvironment.DecorativeTint(isSecondary ? palette.Secondary : palette.Primary);
            light.Intensity = intensity * strength * (1f + 0.45f * swell);
        }
    }

    private static Color Against(Color light, Color calm) => new(light.R / calm.R, light.G / calm.G, light.B / calm.B);

    private void FindSceneLights()
    {
        if (riftLight.Exists() && heroFill.Exists())
            return;
        riftLight = Scene.Find("Rift Light")?.Get<Light>();
        heroFill = Scene.Find("Hero Readability Fill")?.Get<Light>();
    }

    private void EaseSceneLights(float dt)
    {
        Ease(riftLight, targetLights.Rift, targetLights.RiftIntensity);
        Ease(heroFill, targetLights.Fill, targetLights.FillIntensity);

        void Ease(Light? light, Color color, float intensity)
        {
            if (!light.Exists())
                return;
            light.Color = Color.Lerp(light.Color, color, 2f * dt);
            light.Intensity = Maths.Lerp(light.Intensity, intensity, 2f * dt);
        }
    }
}
