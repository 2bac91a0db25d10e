namespace Pellwicks.Tovrin.Heroes;

public enum HostileAttackShape : byte { Circle, Line, SweptSegment }

/// <summary>One attack on the party: what it was, where it hit, and when.</summary>
/// <param name="Sequence">Counts from 1 and never starts again. The empty record has 0.</param>
/// <param name="DirectionOrEnd">The direction of a line, or the end of a segment.</param>
/// <param name="Radius">For a line, half its width.</param>
/// <param name="ServerTime">Moment of the hit in network play, otherwise 0.</param>
public readonly record struct HostileAttackRecord(
    int Sequence,
    NetworkEnemyAction Action,
    HostileAttackShape Shape,
    Vector3 Origin,
    Vector3 DirectionOrEnd,
    float Length,
    float Radius,
    double ServerTime)
{
    public static HostileAttackRecord Circle(
        int sequence, NetworkEnemyAction action, Vector3 origin, float radius, double serverTime)
        => new(sequence, action, HostileAttackShape.Circle, origin, Vector3.Zero, 0f, radius, serverTime);

    public static HostileAttackRecord Line(
        int sequence, NetworkEnemyAction action, Vector3 origin, Vector3 direction, float length, float halfWidth, double serverTime)
        => new(sequence, action, HostileAttackShape.Line, origin, direction, length, halfWidth, serverTime);

    public static HostileAttackRecord SweptSegment(
        int sequence, NetworkEnemyAction action, Vector3 from, Vector3 to, float radius, double serverTime)
        => new(sequence, action, HostileAttackShape.SweptSegment, from, to, 0f, radius, serverTime);

    /// <summary>Tests a hero whose root is there. What flies meets it at the chest.</summary>
    public bool TryHitHero(Vector3 root, out float progress)
        => TryHit(Shape == HostileAttackShape.SweptSegment ? root + Vectors.Up * TovrinGame.ChestHeight : root, out progress);

    /// <param name="progress">How far along the attack the point lies, from 0 to 1.</param>
    public bool TryHit(Vector3 point, out float progress)
    {
        progress = 0f;
        if (Shape == HostileAttackShape.Circle)
            return HostileAttackGeometry.InsideCircle(point, Origin, Radius);
        if (Shape != HostileAttackShape.Line)
            return HostileAttackGeometry.SegmentHitProgress(Origin, DirectionOrEnd, point, Radius, out progress);
        if (!HostileAttackGeometry.InsideLine(point, Origin, DirectionOrEnd, Length, Radius))
            return false;

        var along = Vector3.Dot((point - Origin).Flat(), DirectionOrEnd.Flat().Normalized());
        progress = Maths.Clamp01(along / MathF.Max(Length, 0.001f));
        return true;
    }
}

/// <summary>The latest attacks on the party.</summary>
public sealed class HostileAttackHistory
{
    public const int Capacity = 64;

    private readonly HostileAttackRecord[] records = new HostileAttackRecord[Capacity];
    private int next;

    public int Count { get; private set; }

    /// <summary>The newest record, or the empty one.</summary>
    public HostileAttackRecord Latest => records[(next + Capacity - 1) % Capacity];

    public void Record(in HostileAttackRecord attack)
    {
        records[next] = attack;
        next = (next + 1) % Capacity;
        Count = Math.Min(Count + 1, Capacity);
    }
}
