namespace Pellwicks.Tovrin;

/// <summary>
/// A first look at the temple, until the expedition itself begins here: a floating terrace with a bell stone that any device
/// can strike. Nothing else refers to it except <see cref="GameStart"/>.
/// </summary>
public sealed class OpeningScene : Component
{
    private const float FadeSeconds = 1.5f;
    private const int Pillars = 8;
    private const float PillarRing = 7.5f;

    private static readonly Color RuneColor = new(0.25f, 0.9f, 1f);

    private readonly MeshRenderer[] shards = new MeshRenderer[24];
    private MeshRenderer stone = null!;
    private Light glow = null!;
    private AudioSource bell = null!;
    private AudioClip chime = null!;
    private float ringing; // 1 when struck, 0 when silent

    public bool IsRinging => ringing > 0f;

    public static void Create() => App.Current.Scene.Create<OpeningScene>("OPENING");

    protected override void Created()
    {
        BuildTerrace();
        BuildLights();
        BuildText();
        chime = Chime();
        bell = Add<AudioSource>();
        Strike();
    }

    protected override void Step(float dt)
    {
        ringing = MathF.Max(ringing - dt / FadeSeconds, 0f);
        if (IsStruck())
            Strike();
    }

    protected override void LateStep(float dt)
    {
        var time = (float)Clock.Time;
        var light = 0.6f + 0.1f * MathF.Sin(time * 2f) + ringing;
        glow.Intensity = light * 3f;
        stone.Overrides.Emission = RuneColor * (light * 2.2f);
        stone.Owner.Position = new(0f, 2.1f + 0.12f * MathF.Sin(time), 0f);
        stone.Owner.Rotation = Rotations.Euler(35f, time * 25f, 45f);
        for (var i = 0; i < shards.Length; i++)
        {
            var angle = time * 0.35f + i * MathF.Tau / shards.Length;
            var radius = 2.6f + 0.5f * MathF.Sin(i * 2.4f) + ringing * 0.8f;
            shards[i].Owner.Position = new(MathF.Cos(angle) * radius, 2f + 0.9f * MathF.Sin(i * 1.7f + time), MathF.Sin(angle) * radius);
            shards[i].Owner.Rotation = Rotations.Euler(time * 40f + i * 20f, i * 50f, 0f);
        }
    }

    private bool IsStruck()
        => App.Input.Navigation.Submit.WasPressed || App.Input.Keyboard[Key.Space].WasPressed || App.Input.Mouse.LeftButton.WasPressed;

    private void Strike()
    {
        ringing = 1f;
        bell.PlayOneShot(chime, 0.6f);
    }

    private void BuildTerrace()
    {
        Shape(Primitive.Cylinder, new(0f, -0.5f, 0f), new(18f, 0.5f, 18f), new(0.34f, 0.36f, 0.44f), stoneLike: true);
        Shape(Primitive.Cylinder, new(0f, 0.1f, 0f), new(4f, 0.12f, 4f), new(0.5f, 0.5f, 0.58f), stoneLike: true);
        for (var i = 0; i < Pillars; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * (i / (Pillars - 1f) * 1.1f - 0.05f)); // open toward the camera
            var height = i % 3 == 1 ? 1.1f : 2.4f; // some have fallen
            Shape(Primitive.Cylinder, new(cos * PillarRing, height, sin * PillarRing), new(0.9f, height, 0.9f), new(0.46f, 0.45f, 0.5f), stoneLike: true);
            Shape(Primitive.Cube, new(cos * PillarRing, 0.2f, sin * PillarRing), new(1.4f, 0.4f, 1.4f), new(0.38f, 0.38f, 0.45f), stoneLike: true);
        }

        // Where the three heroes will stand.
        Shape(Primitive.Capsule, new(-2.4f, 1f, -3.2f), new(0.8f, 0.8f, 0.8f), new(0.86f, 0.3f, 0.24f));
        Shape(Primitive.Capsule, new(0f, 1.1f, -3.9f), new(1f, 0.9f, 1f), new(0.27f, 0.45f, 0.85f));
        Shape(Primitive.Capsule, new(2.4f, 1f, -3.2f), new(0.8f, 0.8f, 0.8f), new(0.55f, 0.32f, 0.8f));

        stone = Shape(Primitive.Cube, new(0f, 2f, 0f), new(1.1f), RuneColor * 0.4f);
        stone.Material.Glows = true;
        for (var i = 0; i < shards.Length; i++)
            shards[i] = Shape(Primitive.Cube, Vector3.Zero, new(0.12f + 0.1f * (i % 3)), new(0.3f, 0.62f, 0.72f));
    }

    private MeshRenderer Shape(Primitive primitive, Vector3 position, Vector3 scale, Color color, bool stoneLike = false)
    {
        var shape = Scene.CreatePrimitive(primitive, parent: Owner);
        shape.Position = position;
        shape.LocalScale = scale;
        var renderer = shape.Get<MeshRenderer>()!;
        renderer.SharedMaterial = new(Shader.Tint);
        renderer.Overrides.Color = color;
        if (stoneLike)
            (renderer.Overrides.SurfaceClass, renderer.Overrides.SurfaceVariation, renderer.Overrides.SurfaceRelief) = (1f, 0.5f, 0.5f);
        return renderer;
    }

    private void BuildLights()
    {
        Scene.Look.Ambient = new(0.16f, 0.18f, 0.27f);
        (Scene.Look.HasFog, Scene.Look.FogColor, Scene.Look.FogStart, Scene.Look.FogEnd) = (true, new(0.12f, 0.14f, 0.24f), 12f, 40f);

        var sun = Scene.Create<Light>("Moonlight", Owner);
        (sun.Kind, sun.Color, sun.Intensity, sun.Shadows) = (LightKind.Directional, new(0.8f, 0.86f, 1f), 1.1f, ShadowKind.Soft);
        sun.Rotation = Rotations.Euler(48f, -35f, 0f);

        glow = Scene.Create<Light>("Rune light", Owner);
        (glow.Color, glow.Range) = (RuneColor, 11f);
        glow.Position = new(0f, 2.4f, 0f);

        var camera = Scene.Create<Camera>("Camera", Owner);
        camera.Add<AudioListener>();
        camera.Position = new(0f, 5.6f, -13.5f);
        camera.Rotation = Rotations.Euler(17f, 0f, 0f);
        (camera.FieldOfView, camera.Background, camera.BackgroundColor) = (45f, CameraBackground.Color, new(0.12f, 0.14f, 0.24f));
    }

    private void BuildText()
    {
        const string Western = "Fonts/Pretendard/Pretendard-SemiBold";
        var layer = Scene.Create<UiScreen>("Interface", Owner);
        Write(layer, "TOVRIN", Western, size: 96, y: -70f, Color.White);
        Write(layer, "균열 위에 떠 있는 신전", Western, size: 34, y: -200f, new(0.85f, 0.93f, 1f));
        Write(layer, "A temple adrift above the rift", Western, size: 34, y: -250f, new(0.85f, 0.93f, 1f));
        Write(layer, "裂け目の上に浮かぶ神殿", "Fonts/NotoCJK/NotoSansCJKjp-Regular", size: 34, y: -300f, new(0.85f, 0.93f, 1f));
        Write(layer, "Un templo a la deriva sobre la grieta", Western, size: 34, y: -350f, new(0.85f, 0.93f, 1f));
    }

    private void Write(UiScreen layer, string text, string font, int size, float y, Color color)
    {
        var label = Scene.Create<UiLabel>(text, layer.Owner);
        (label.Text, label.Font, label.FontSize, label.Color, label.Alignment) = (text, UiFont.Load(font), size, color, TextAlignment.MiddleCenter);
        label.Rect.Place(anchorAndPivot: new(0.5f, 1f), new(0f, y), new(1600f, size * 1.3f));
    }

    /// <summary>A small bell: a few partials that don't fit together, the high ones dying first.</summary>
    private static AudioClip Chime()
    {
        const int Rate = 44100;
        var samples = new float[Rate * 2];
        foreach (var (pitch, loudness, seconds) in (ReadOnlySpan<(float, float, float)>)[(392f, 0.3f, 0.6f), (784f, 0.2f, 0.4f), (1081f, 0.14f, 0.25f), (2125f, 0.07f, 0.12f)])
            for (var i = 0; i < samples.Length; i++)
                samples[i] += loudness * MathF.Exp(-i / (seconds * Rate)) * MathF.Sin(MathF.Tau * pitch * i / Rate);
        return new("Chime", samples, Rate);
    }
}
