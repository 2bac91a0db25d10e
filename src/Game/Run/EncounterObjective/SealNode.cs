/*
 * Shows one sealing ring as primitives under a single root, all built in the constructor and
 * afterwards only tinted, resized, turned or switched on and off. The owner sets Progress and then
 * calls ShowProgress, since the setter alone changes nothing on screen. Engage and Complete change
 * the state flags and redraw through ShowRange, which derives colour, size and glow from those
 * flags. Turn and FaceCamera are meant for repeated calls and do nothing unless the ring is
 * engaged or complete, respectively. Nothing here takes a completed ring back to open.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>One ring on the floor that heroes seal: dashes, ticks that fill up, a rune pillar, and a green sign when done.</summary>
internal sealed class SealNode
{
    private const int RangePieces = 16;
    private const int ProgressPieces = 12;
    /// <summary>
    /// Shared by the outer dashes and the glow so that they coincide; the progress ticks stand
    /// further in, at 1.12.
    /// </summary>
    private const float Radius = 1.65f;

    private static readonly Color Unsealed = EncounterObjectiveController.UnsealedColor;
    private static readonly Color Sealed = EncounterObjectiveController.SealedColor;

    private readonly SceneObject root;
    private readonly MeshRenderer[] range = new MeshRenderer[RangePieces];
    private readonly MeshRenderer[] ticks = new MeshRenderer[ProgressPieces];
    private readonly LineRenderer glow;
    private readonly MeshRenderer pillar;
    private readonly SceneObject checkMark;
    private readonly SceneObject beacon;

    /// <param name="number">From 1 to 3.</param>
    public SealNode(Scene scene, int number, Vector3 center)
    {
        root = scene.Create($"Rift Seal Node {number}");
        root.Position = center;
        for (var i = 0; i < RangePieces; i++)
            range[i] = ObjectiveShapes.RangePiece(root, i, RangePieces, Radius, Unsealed);
        for (var i = 0; i < ProgressPieces; i++)
            ticks[i] = ObjectiveShapes.ProgressPiece(root, i, ProgressPieces, radius: 1.12f, Unsealed);

        glow = ObjectiveShapes.RingGlow(root, Radius, Unsealed);
        pillar = ObjectiveShapes.Shape(Primitive.Cylinder, "Unstable Rift", root, Vector3.Zero, Vector3.One, Unsealed);
        pillar.Mesh = SealRuneGeometry.Rune;
        checkMark = BuildCheckMark(root);
        beacon = BuildBeacon(root);
        checkMark.ActiveSelf = beacon.ActiveSelf = false;
        // Progress is still 0, so this hides all the ticks. ShowRange then replaces the size and
        // direction that RangePiece gave the dashes, and gives the pillar its height.
        ShowProgress();
        ShowRange();
    }

    public Vector3 Center => root.Position;

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set; }

    public bool IsComplete { get; private set; }

    /// <summary>Somebody is sealing the ring.</summary>
    public bool IsEngaged { get; private set; }

    public void Destroy() => root.Destroy();

    public void Complete()
    {
        // A repeated call changes nothing. Past this point the flags are set before ShowRange,
        // which reads them.
        if (IsComplete)
            return;
        (IsComplete, IsEngaged) = (true, false);
        root.LocalRotation = Quaternion.Identity; // so that the check mark stands upright in the picture
        pillar.Owner.ActiveSelf = false;
        checkMark.ActiveSelf = beacon.ActiveSelf = true;
        // ShowRange does not colour the ticks, so they turn green here. How many are visible still
        // depends on Progress and the last ShowProgress.
        foreach (var tick in ticks)
            ObjectiveShapes.Tint(tick, Sealed);
        ShowRange();
    }

    public void Engage(bool isEngaged)
    {
        // Redraws on a change only, so reporting the same state repeatedly costs almost nothing.
        if (IsEngaged == isEngaged)
            return;
        IsEngaged = isEngaged;
        ShowRange();
    }

    public void Turn(float dt)
    {
        // Complete clears IsEngaged, which ends the turning and keeps the upright rotation that it
        // sets.
        if (IsEngaged)
            root.Rotate(0f, 42f * dt, 0f);
    }

    public void ShowProgress()
    {
        // Rounding up lights the first tick as soon as there is any progress: 0.01 shows 1 of 12,
        // and 0.3 gives 3.6 and shows 4. Above 1 the loop still ends at the last tick.
        var shown = Maths.CeilToInt(Progress * ProgressPieces);
        for (var i = 0; i < ProgressPieces; i++)
            ticks[i].Owner.ActiveSelf = i < shown;
    }

    public void FaceCamera(Camera camera)
    {
        if (IsComplete)
            ObjectiveShapes.Face(beacon, camera);
    }

    /// <summary>A ring that is being sealed is bright and tall, one that waits is dim, and a sealed one dimmer still.</summary>
    private void ShowRange()
    {
        var color = IsComplete ? Sealed : Unsealed;
        // Completion is tested first, so it decides the brightness whatever IsEngaged says.
        color = Color.Lerp(Color.Black, color, IsComplete ? 0.45f : IsEngaged ? 1f : 0.55f);
        var size = IsEngaged ? new Vector3(0.3f, 0.025f, 0.09f) : new(0.24f, 0.018f, 0.06f);
        for (var i = 0; i < RangePieces; i++)
        {
            // The position from the constructor is kept. The 90 degrees turn each dash a quarter
            // further than RingPiece did, so its long side follows the ring instead of pointing
            // outward: dash 0 lies on the x axis and now runs along z.
            range[i].Owner.SetLocal(range[i].Owner.LocalPosition, Rotations.Euler(0f, 90f - i * 360f / RangePieces, 0f), size);
            ObjectiveShapes.Tint(range[i], color);
        }

        // Turning dashes must not drown in the glow, and a sealed ring must not outshine the open ones.
        glow.Paint(color.WithAlpha(IsComplete ? 0f : IsEngaged ? 0.3f : 0.7f));
        var height = IsEngaged ? 0.72f : 0.42f;
        // Lift and stretch grow together, 0.42 and 0.84 while waiting, 0.72 and 1.44 while
        // engaged. A mesh one unit tall around its origin thus keeps its foot at floor level, so
        // change both or neither.
        pillar.Owner.SetLocal(new(0f, height, 0f), Quaternion.Identity, new(1f, 2f * height, 1f));
        ObjectiveShapes.Tint(pillar, color);
    }

    private static SceneObject BuildCheckMark(SceneObject parent)
    {
        var mark = parent.Scene.Create("Sealed Rift Checkmark", parent);
        mark.LocalPosition = Vector3.Zero;
        Stroke(new(-0.58f, 0.09f, 0.05f), new(-0.15f, 0.09f, -0.38f));
        Stroke(new(-0.15f, 0.09f, -0.38f), new(0.62f, 0.09f, 0.48f));
        return mark;

        // The length goes into z because Look points the z axis along the stroke;
        // ObjectiveShapes.Stroke, by contrast, lays its length along x. The first stroke goes 0.43
        // in x and -0.43 in z, so it is about 0.61 long.
        void Stroke(Vector3 from, Vector3 to) => ObjectiveShapes.Shape(Primitive.Cube, "Seal Check Stroke", mark, (from + to) * 0.5f,
            new(0.19f, 0.065f, (to - from).Length()), Sealed, Rotations.Look(to - from));
    }

    private static SceneObject BuildBeacon(SceneObject parent)
    {
        var beacon = parent.Scene.Create("Sealed Rift Beacon", parent);
        beacon.SetLocal(new(0f, 1.24f, 0f), Quaternion.Identity, new(0.72f));
        var diamond = Rotations.Euler(0f, 0f, 45f);
        ObjectiveShapes.Shape(Primitive.Cube, "Beacon Rim", beacon, Vector3.Zero, new(0.72f, 0.72f, 0.055f),
            Sealed, diamond);
        // The layers are stacked toward +z, the side that Face turns to the camera. The rim ends
        // at 0.0275, this face at 0.06 and the check strokes at 0.104, so each stays visible in
        // front of the one before. The smaller face leaves 0.075 of rim on each side.
        ObjectiveShapes.Shape(Primitive.Cube, "Beacon Face", beacon, new(0f, 0f, 0.036f), new(0.57f, 0.57f, 0.048f),
            new(0.025f, 0.1f, 0.105f), diamond);
        Stroke(new(0.23f, -0.02f), new(0.055f, -0.19f)); // who looks at the front has the sign's right on the left
        Stroke(new(0.055f, -0.19f), new(-0.29f, 0.2f));
        return beacon;

        void Stroke(Vector2 from, Vector2 to)
            => ObjectiveShapes.Stroke("Beacon Check Stroke", beacon, from, to, depth: 0.075f, width: 0.105f, thickness: 0.058f,
                Color.White);
    }
}
