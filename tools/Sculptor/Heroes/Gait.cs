namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>A way to walk or run on the spot. The foot on the ground moves back exactly as fast as the hero moves ahead.</summary>
/// <param name="Carriage">The body while the legs pass each other; its feet say how far apart they are set.</param>
/// <param name="Stride">Metres for one step of either foot.</param>
/// <param name="Contact">The part of that for which a foot is on the ground. Below a half, the hero flies between steps.</param>
/// <param name="Lift">Metres that a foot is raised.</param>
/// <param name="Bounce">Metres that the hips rise and fall.</param>
/// <param name="Twist">Degrees that the shoulders turn against the hips.</param>
/// <param name="Swing">Degrees that the left and the right arm swing.</param>
public sealed record Gait(Stance Carriage, float Stride, float Contact, float Lift, float Bounce, float Twist, Vector2 Swing)
{
    /// <summary>Degrees that the body leans over the leg that carries it.</summary>
    public float Waddle { get; init; }

    /// <summary>The right foot comes down at 0, the left one at a half.</summary>
    public Stance At(float t)
    {
        var stance = Carriage;
        var rightAhead = MathF.Cos(MathF.Tau * (t + 0.06f));
        var onRight = MathF.Cos(MathF.Tau * (t - Contact * 0.5f));
        stance.Shift.Y += Bounce * MathF.Cos(2f * MathF.Tau * (t - Contact * 0.5f)) * (Contact < 0.5f ? -1f : 1f);
        stance.Hips += new Vector3(0f, -0.5f * Twist * rightAhead, Waddle * onRight);
        stance.Chest += new Vector3(2f * MathF.Sin(2f * MathF.Tau * t), 1.5f * Twist * rightAhead, -1.8f * Waddle * onRight);
        stance.Left = Swung(stance.Left, -Swing.X * rightAhead);
        stance.Right = Swung(stance.Right, Swing.Y * rightAhead);
        stance.RightFoot = Step(Carriage.RightFoot, t);
        stance.LeftFoot = Step(Carriage.LeftFoot, t + 0.5f);
        return stance;
    }

    private static Arm Swung(Arm arm, float back)
        => arm with { Down = arm.Down + back, Reach = arm.Reach + 0.002f * back, Grip = arm.Grip + Vectors.Right * (0.3f * back) };

    private Foot Step(Foot foot, float t)
    {
        t = Maths.Repeat(t, 1f);
        var span = Stride * Contact;
        var roll = Contact < 0.5f ? 1f : 0.5f;
        if (t <= Contact)
        {
            var stood = t / Contact;
            return foot with { Ahead = foot.Ahead + span * (0.5f - stood), Heel = roll * Pose.Keys(stood, (0f, -10f), (0.2f, 0f), (0.55f, 0f), (1f, 42f)) };
        }

        // It leaves and meets the ground at the ground's own speed, and so swings a little past both ends.
        var flown = (t - Contact) / (1f - Contact);
        var past = 0.55f * Stride * (1f - Contact) * flown * (1f - flown) * (1f - 2f * flown);
        return foot with
        {
            Up = Lift * Pose.Keys(flown, (0f, 0f), (0.3f, 1f), (0.72f, 0.62f), (1f, 0f)),
            Ahead = foot.Ahead + span * (Maths.SmoothStep(flown) - 0.5f) - past,
            Heel = roll * Pose.Keys(flown, (0f, 42f), (0.25f, 80f), (0.85f, -14f), (1f, -10f)),
        };
    }
}
