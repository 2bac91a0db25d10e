namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>An arm and what it holds. The hero's pose swings it from the shoulder; the hand aims by itself.</summary>
internal sealed class FigureArm
{
    /// <summary>The hand, as seen by an arm that hangs down.</summary>
    public static readonly Vector3 HandPoint = new(0f, -0.42f, 0.08f);

    private readonly SceneObject trunk;
    private Spring aim;

    /// <param name="shoulder">On the trunk, and turned like it.</param>
    /// <param name="reach">From the shoulder to the resting hand.</param>
    public FigureArm(SceneObject shoulder, string side, Vector3 reach)
    {
        trunk = shoulder.Parent!;
        Shoulder = shoulder;
        Shoulder.LocalRotation = Rotations.FromTo(HandPoint, reach);
        Hand = shoulder.Scene.Create($"Hand {side}", shoulder);
        Hand.LocalPosition = HandPoint;
        Hand.Rotation = trunk.Rotation;
        Tip = shoulder.Scene.Create($"Weapon Tip {side}", Hand);
    }

    public SceneObject Shoulder { get; }

    /// <summary>As upright as the trunk while the hero stands, whatever the arm does.</summary>
    public SceneObject Hand { get; }

    /// <summary>The end of the weapon.</summary>
    public SceneObject Tip { get; }

    public bool HangsDown => Hand.Position.Y < Shoulder.Position.Y;

    /// <summary>Turns what the hand holds, in degrees away from how it is held at rest.</summary>
    /// <param name="twirl">Degrees of a playful turn, taken at once.</param>
    public void Aim(Vector3 degrees, float swingsPerSecond, float damping, float dt, float twirl = 0f)
    {
        var turn = aim.Follow(degrees, swingsPerSecond, damping, dt);
        Hand.Rotation = trunk.Rotation * Rotations.Euler(turn.X + twirl, turn.Y, turn.Z);
    }
}
