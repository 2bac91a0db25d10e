using Pellwicks.Tovrin.HeroVisuals;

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
        var step = Footfall.At(t, Stride, Contact, Lift, roll: Contact < 0.5f ? 1f : 0.5f);
        return foot with { Ahead = foot.Ahead + step.Ahead, Up = step.Up, Heel = step.Heel };
    }
}
