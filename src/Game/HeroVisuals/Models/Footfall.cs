namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Where a sole is at one moment of a walk or a run, in metres from its place below the hip.</summary>
/// <param name="Heel">Degrees that the heel is raised; negative raises the toes.</param>
public readonly record struct Footfall(float Ahead, float Up, float Heel)
{
    /// <summary>On the ground the foot moves back exactly as fast as the hero moves ahead.</summary>
    /// <param name="phase">The foot comes down at every whole number.</param>
    /// <param name="stride">Metres that the hero moves in one cycle.</param>
    /// <param name="contact">The part of the cycle for which the foot is on the ground.</param>
    /// <param name="lift">Metres that it is raised.</param>
    /// <param name="roll">1 rolls it from heel to toe as in a run, 0 keeps it flat.</param>
    public static Footfall At(float phase, float stride, float contact, float lift, float roll)
    {
        var (t, span) = (Maths.Repeat(phase, 1f), stride * contact);
        if (t <= contact)
        {
            var stood = t / contact;
            return new(span * (0.5f - stood), 0f, roll * Maths.Keys(stood, (0f, -10f), (0.2f, 0f), (0.55f, 0f), (1f, 42f)));
        }

        // It leaves and meets the ground at the ground's own speed, and so swings a little past both ends.
        var flown = (t - contact) / (1f - contact);
        var past = 0.55f * stride * (1f - contact) * flown * (1f - flown) * (1f - 2f * flown);
        return new(span * (Maths.SmoothStep(flown) - 0.5f) - past,
            lift * Maths.Keys(flown, (0f, 0f), (0.3f, 1f), (0.72f, 0.62f), (1f, 0f)),
            roll * Maths.Keys(flown, (0f, 42f), (0.25f, 80f), (0.85f, -14f), (1f, -10f)));
    }
}

/// <summary>The measures of a foot, in metres from the point of the sole below the ankle.</summary>
public readonly record struct FootShape(float Ankle, float Heel, float Toe)
{
    /// <summary>Where the ankle of a foot that points ahead is, while it tips over the end that stays on the ground.</summary>
    public Vector3 AnkleAt(float heelDegrees)
    {
        var pivot = Vectors.Forward * (heelDegrees > 0f ? Toe : -Heel);
        return pivot + Vector3.Transform(Vectors.Up * Ankle - pivot, Rotations.Euler(heelDegrees, 0f, 0f));
    }
}
