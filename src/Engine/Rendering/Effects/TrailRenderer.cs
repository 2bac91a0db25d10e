namespace Tarnu.Engine;

/// <summary>The path of its object, drawn as a line that fades behind it. The start is at the object.</summary>
[RunOrder(1000)] // after everything that moves the object in this frame
public sealed class TrailRenderer : RibbonRenderer
{
    private readonly record struct Mark(Vector3 Position, double Time);

    private readonly List<Mark> marks = []; // oldest first
    private Vector3[] line = new Vector3[16];

    /// <summary>Seconds of game time that a piece of the trail lives.</summary>
    public float Seconds { get; set; } = 5f;

    /// <summary>Metres between two points of the trail.</summary>
    public float MinVertexDistance { get; set; } = 0.1f;

    /// <summary>Whether the trail grows. What is there lives on without.</summary>
    public bool IsEmitting { get; set; } = true;

    public override Bounds Bounds
    {
        get
        {
            var box = new Bounds(Position, Vector3.Zero);
            foreach (var mark in marks)
                box = box.Encapsulate(mark.Position);
            return box.Expand(WidthMultiplier);
        }
    }

    public void Clear() => marks.Clear();

    protected internal override void LateStep(float dt)
    {
        var now = Clock.Time;
        var gone = 0;
        // One mark past its time stays: the trail ends between it and the next, so that it shortens smoothly.
        while (gone < marks.Count && marks[gone].Time + Seconds < now && (gone == marks.Count - 1 || marks[gone + 1].Time + Seconds < now))
            gone++;
        marks.RemoveRange(0, gone);

        if (IsEmitting && (marks.Count == 0 || Vector3.DistanceSquared(marks[^1].Position, Position) >= MinVertexDistance * MinVertexDistance))
            marks.Add(new(Position, now));
    }

    protected internal override void TurnedOff() => Clear();

    public override void Write(EffectMesh mesh, in EffectView view)
    {
        if (marks.Count == 0)
            return;
        if (line.Length < marks.Count + 1)
            line = new Vector3[marks.Count * 2];

        var count = 0;
        if (IsEmitting)
            line[count++] = Position;
        for (var i = marks.Count - 1; i >= 0; i--)
            line[count++] = marks[i].Position;

        var expired = Clock.Time - Seconds - marks[0].Time;
        if (expired > 0 && marks.Count > 1)
            line[count - 1] = Vectors.Lerp(marks[0].Position, marks[1].Position, (float)(expired / (marks[1].Time - marks[0].Time)));
        Write(mesh, line.AsSpan(0, count), view);
    }
}
