/*
 * Plays a short sound and draws fading strokes at the point of a confirmed hit. Created builds one
 * pool object with a sound source and the line renderers, and Combat.HitConfirmed calls Play to
 * place and restart it, so a new hit replaces the running effect. Step counts remaining down,
 * redraws, and calls End at zero. Play activates the pool and End deactivates it, which tells Step
 * whether there is work.
 */
namespace Pellwicks.Tovrin.Review;

/// <summary>Answers a practice hit with a thud and a few short strokes. The reviewer can switch off either.</summary>
public sealed class ZiduPracticeImpactFeedback : Component
{
    public const float Lifetime = 0.18f;

    private const int RingPoints = 25, Rays = 6;
    private const float Loudest = 0.5f;

    private readonly LineRenderer[] lines = new LineRenderer[1 + Rays];
    private SceneObject pool = null!;
    private UiToggle soundSwitch = null!, strokeSwitch = null!;
    private AudioClip? thud;
    private float remaining;
    private int lastAttack;
    private long hitFrame = -1;

    public ZiduPracticeCombat Combat { get; set; } = null!;

    /// <summary>Sounds in place of the thud.</summary>
    public AudioClip? ImpactClip { get; set; }

    public float Volume { get; set; } = 0.35f;
    public bool AudioEnabled { get; set; } = true;
    public bool VisualEnabled { get; set; } = true;
    public int AcceptedHits { get; private set; }
    public int AudioRequests { get; private set; }
    public int VisualRequests { get; private set; }
    public Vector3 LastPoint { get; private set; }
    public bool Visible => remaining > 0f && VisualEnabled && pool.IsActive;
    public AudioSource Source { get; private set; } = null!;
    public AudioClip ActiveClip => ImpactClip ?? (thud ??= CreateThud());

    /// <summary>A falling tone with a little noise at its start.</summary>
    public static AudioClip CreateThud()
    {
        const int Rate = 44100;
        // At 44100 samples per second this lasts 0.14 s.
        var samples = new float[6174];
        var state = 4381u;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            state = state * 1664525u + 1013904223u;
            // The top 23 bits give 0 to 8388607, which maps to -1 to 1.
            var noise = (state >> 9) / 8388607f * 2f - 1f;
            // The phase has the slope 150 - 520t, so the tone falls from 150 Hz to about 77 Hz at
            // 0.14 s. The noise fades far sooner: after 0.05 s about a tenth is left.
            var body = 0.5f * MathF.Sin(MathF.Tau * (150f * t - 260f * t * t)) + MathF.Exp(-45f * t) * noise * 0.12f;
            // The ramp over the first 3 ms and the cubic fall to 0 at the last sample keep the
            // clip from clicking at its ends.
            samples[i] = MathF.Pow(1f - i / (samples.Length - 1f), 3f) * MathF.Min(t / 0.003f, 1f) * body;
        }

        return new("Zidu practice synthesized pad thud", samples, Rate);
    }

    public void Play(int attack, Vector3 point, Vector3 direction)
    {
        // Numbers must rise. An attack that arrives while this is off is dropped without using up
        // its number.
        if (!IsOn || attack <= lastAttack)
            return;
        (lastAttack, LastPoint, remaining, hitFrame) = (attack, point, Lifetime, Clock.Frame);
        AcceptedHits++;
        pool.SetPlacement(point - direction.Normalized() * 0.012f, Rotations.Look(-direction)); // just off the surface, facing the attacker
        pool.ActiveSelf = true;
        Source.Stop();
        if (AudioEnabled && Volume > 0f)
        {
            (Source.Clip, Source.Volume) = (ActiveClip, MathF.Min(Volume, Loudest));
            Source.Play();
            AudioRequests++;
        }

        VisualRequests += VisualEnabled ? 1 : 0;
        Draw(0f);
    }

    /// <summary>A ring that grows, and rays around it that shrink.</summary>
    public void Draw(float progress)
    {
        // The radius goes from 0.035 to 0.13. The ring's point 24 falls on point 0 and closes it.
        var radius = 0.035f + 0.095f * Maths.Clamp01(progress);
        for (var k = 0; k < RingPoints; k++)
            lines[0].Points[k] = Around((float)k / (RingPoints - 1)) * radius;
        // A ray is 0.032 long at first and 0.026 at the end, though both its ends move outward.
        for (var ray = 0; ray < Rays; ray++)
            lines[1 + ray].SetPoints([Around((float)ray / Rays) * (0.8f * radius), Around((float)ray / Rays) * (radius + 0.025f * (1f - progress))]);
        foreach (var line in lines)
        {
            line.StartColor = line.EndColor = new(1f, 0.7f, 0.24f, (1f - progress) * 0.85f);
            line.Enabled = VisualEnabled && remaining > 0f;
        }

        static Vector3 Around(float turns) => new(MathF.Cos(MathF.Tau * turns), MathF.Sin(MathF.Tau * turns), 0f);
    }

    protected override void Created()
    {
        // The pool is made without a parent, so Destroyed has to remove it.
        pool = Scene.Create("Zidu practice impact pool");
        Source = pool.Add<AudioSource>();
        (Source.SpatialBlend, Source.MinDistance, Source.MaxDistance, Source.Priority) = (1f, 2f, 12f, 100);
        for (var i = 0; i < lines.Length; i++)
        {
            // Points are relative to the pool, so SetPlacement in Play moves and turns all strokes
            // at once.
            var line = lines[i] = Scene.Create<LineRenderer>($"Contact stroke {i}", pool);
            (line.IsInWorld, line.WidthMultiplier, line.PointCount) = (false, 0.007f, i == 0 ? RingPoints : 2);
        }

        pool.ActiveSelf = false;
        soundSwitch = new ReviewBox(Owner, new(12f, 236f), new(150f, 24f)) { Text = "Practice sound" }.AddToggle(isOn => AudioEnabled = isOn);
        strokeSwitch = new ReviewBox(Owner, new(180f, 236f), new(190f, 24f)) { Text = "Contact effect" }.AddToggle(isOn => VisualEnabled = isOn);
    }

    protected override void FirstRun() => Combat.HitConfirmed += Play;

    protected override void Step(float dt)
    {
        (soundSwitch.IsChecked, strokeSwitch.IsChecked) = (AudioEnabled, VisualEnabled);
        if (!pool.ActiveSelf)
            return;
        if (!AudioEnabled || Volume <= 0f)
            Source.Stop();
        // In the hit's own frame nothing is subtracted, whether Step runs before or after Play, so
        // the effect is not shortened by a frame that began before it.
        if (Clock.Frame != hitFrame)
            remaining = MathF.Max(remaining - dt, 0f);
        Draw(1f - remaining / Lifetime);
        if (remaining <= 0f)
            End();
    }

    protected override void TurnedOff() => End();

    protected override void Destroyed()
    {
        Combat.HitConfirmed -= Play;
        pool.Destroy();
    }

    private void End()
    {
        remaining = 0f;
        if (!pool.Exists())
            return;
        // The source stops with the strokes after 0.18 s, which leaves the 0.14 s thud room to
        // finish.
        Source.Stop();
        pool.ActiveSelf = false;
    }
}
