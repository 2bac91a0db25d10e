/*
 * Builds and draws the marker's lines: a star on the chosen place, an arrow into it and chevrons
 * from the hero toward it. Created makes the lines once; DrawRoute then sets their shape whenever
 * Refresh runs, and Paint sets colour, pulse and width both there and in LateStep. DrawRoute hands
 * Paint its results through spot and chevronCount, so it has to run first. The dark borders have
 * no shape of their own: KeepReadable copies it from the bright lines at the end of Paint.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

// A star on the safe place, an arrow into it, and chevrons on the way; a dark line behind each, so that they stand out on any floor.
public sealed partial class BossPrismSweepSafeMarker
{
    private const float PrismRadius = 0.92f;
    private const float Lift = 0.09f;
    private const float CrowdClearance = 5f; // metres: companions run to the place too, and must not hide it
    private const int BrightOrder = 8, DarkOrder = 7;

    private static readonly Material DarkBorder = CreateDarkBorder();

    private SceneObject root = null!;
    private LineRenderer prism = null!, shaft = null!, arrowHead = null!, light = null!;
    private LineRenderer[] chevrons = [];
    /// <summary>
    /// AddLine pairs each bright line with its dark one here. The light is made without AddLine and
    /// so has no border.
    /// </summary>
    private readonly List<(LineRenderer Line, LineRenderer Border)> borders = [];
    private int chevronCount;
    /// <summary>
    /// Floor point under the safe place, kept so that LateStep can repaint without knowing the
    /// place again.
    /// </summary>
    private Vector3 spot;

    protected override void Created()
    {
        root = Scene.Create("Prism Sweep Safe Floor Marker", Owner);
        prism = AddLine("Safe Prism", 0.075f, isClosed: true, isLocal: true);
        shaft = AddLine("Movement Shaft", 0.105f, isClosed: false, isLocal: true);
        arrowHead = AddLine("Movement Arrow", 0.105f, isClosed: false, isLocal: true);
        light = MarkerLines.CreateGlow(root, "Safe Light", width: PrismRadius, Color.White);
        chevrons = new LineRenderer[App.IsMobile ? 4 : 6];
        for (var i = 0; i < chevrons.Length; i++)
            chevrons[i] = AddLine($"Route Chevron {i + 1}", App.IsMobile ? 0.095f : 0.085f, isClosed: false, isLocal: false);

        prism.PointCount = 8;
        // Odd corners are pulled in to 0.92 * 0.63, about 0.58, which turns the octagon into a
        // star with four points. Corner 0 lies at 90 degrees, (0, 0, 0.92); corner 1 at 135
        // degrees, about (-0.41, 0, 0.41).
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos((90f + 45f * i) * Maths.DegreesToRadians);
            prism.Points[i] = new Vector3(cos, 0f, sin) * (i % 2 == 0 ? PrismRadius : PrismRadius * 0.63f);
        }

        root.ActiveSelf = false;
    }

    /// <summary>
    /// Makes the bright line and its border with the same closed and local flags, since the border
    /// later takes over the line's points as they are. Only the bright line is returned.
    /// </summary>
    private LineRenderer AddLine(string name, float width, bool isClosed, bool isLocal)
    {
        var line = Create(name, width, BrightOrder);
        var border = Create(name + " Contrast", width * 2f, DarkOrder);
        border.SharedMaterial = DarkBorder;
        borders.Add((line, border));
        return line;

        LineRenderer Create(string label, float thickness, int order)
        {
            var made = MarkerLines.CreateLine(root, label, thickness, isClosed, isLocal, caps: 2);
            made.SortingOrder = order;
            made.Show(true);
            return made;
        }
    }

    /// <summary>
    /// Reads ArrivalConfirmed and GuidanceBlocked, so Refresh must settle both before calling it.
    /// </summary>
    private void DrawRoute(Vector3 safe, Vector3 player)
    {
        spot = ArenaFloor.Below(safe, Lift);
        prism.Show(!GuidanceBlocked);
        light.Show(!GuidanceBlocked && !ArrivalConfirmed);
        var way = (safe - player).FlatDirection(Vectors.Forward);
        var side = way.Turned(90f);
        chevronCount = 0;
        // Emptied first, so that the arrow vanishes when the hero has arrived or the guidance is
        // blocked; chevronCount at zero does the same for the chevrons below.
        shaft.PointCount = arrowHead.PointCount = 0;
        if (!ArrivalConfirmed && !GuidanceBlocked)
        {
            shaft.DrawStraight(way * -1.7f, way * 0.2f);
            arrowHead.SetPoints([side * 0.42f, way * 0.62f, side * -0.42f]);
            // The 1.85 is what start and end below cut off the way, 0.7 at the hero and 1.15 at
            // the place. At a distance of 6, free is 4.15 and 4.15 / 2.4 rounds up to 2 chevrons;
            // at 2.5 only 0.65 is free and none are shown.
            var free = MathF.Max(Vectors.FlatDistance(safe, player) - 1.85f, 0f);
            chevronCount = free < 0.7f ? 0 : Math.Clamp(Maths.CeilToInt(free / 2.4f), 1, chevrons.Length);
        }

        Vector3 start = ArenaFloor.Below(player + way * 0.7f, 0.13f), end = ArenaFloor.Below(safe - way * 1.15f, 0.13f);
        for (var i = 0; i < chevrons.Length; i++)
        {
            if (i >= chevronCount)
            {
                chevrons[i].PointCount = 0;
                continue;
            }

            // Dividing by one more than the count keeps the chevrons off both ends: two of them
            // stand at 1/3 and 2/3 of the way.
            var place = Vector3.Lerp(start, end, (i + 1f) / (chevronCount + 1f));
            var back = place - way * 0.3f;
            chevrons[i].SetPoints([back + side * 0.28f, place + way * 0.24f, back - side * 0.28f]);
        }
    }

    private void Paint()
    {
        var now = Clock.UnscaledTime;
        // Arriving again ends the danger colour at once, even if the warning time has not run out.
        var isDanger = !ArrivalConfirmed && now < departureWarningUntil;
        var color = AccessibilitySettings.SemanticColor(isDanger ? SemanticColorPurpose.Danger : SemanticColorPurpose.Safe);
        var (swing, speed) = isDanger ? (0.11f, 12) : ArrivalConfirmed ? (0.045f, 5) : (0.09f, 10);
        // The shaft and arrowhead points are world directions used as local ones, which holds only
        // while the root is not rotated.
        root.Rotation = Quaternion.Identity;
        MarkerLines.PlaceInFront(root, spot, 1f + swing * (float)Math.Sin(speed * now), ArrivalConfirmed ? 0f : CrowdClearance);

        (prism.StartColor, prism.EndColor) = (color.WithAlpha(0.56f), color.Lighten(0.34f));
        (shaft.StartColor, shaft.EndColor) = (color.WithAlpha(0.18f), color);
        arrowHead.Paint(color.Lighten(0.25f));
        light.DrawLightShaft(foot: 0f, color);
        RuntimeMaterials.ApplyGlow(prism, color, 1.2f);
        RuntimeMaterials.ApplyGlow(shaft, color, 0.8f);
        RuntimeMaterials.ApplyGlow(arrowHead, color, 1.4f);
        for (var i = 0; i < chevronCount; i++)
        {
            // With two chevrons the opacity is 0.58 and then 0.82; the last one has 0.82 whatever
            // their number.
            chevrons[i].Paint(color.WithAlpha(0.34f + 0.48f * (i + 1f) / chevronCount)); // brighter toward the place
            RuntimeMaterials.ApplyGlow(chevrons[i], color, 1.1f);
        }

        if (App.Graphics.GameCamera is { } camera)
            KeepReadable(camera);
    }

    /// <summary>Holds the chevrons at some pixels' width, and the dark lines behind the bright ones as the camera sees them.</summary>
    private void KeepReadable(Camera camera)
    {
        var (pixels, least, most) = App.IsMobile ? (3.2f, 0.095f, 0.28f) : (2.6f, 0.085f, 0.24f);
        // Points[1] is the tip, as DrawRoute orders the points. At 0.05 metres per pixel the
        // desktop width is 0.05 * 2.6 = 0.13, within the limits.
        for (var i = 0; i < chevronCount; i++)
            chevrons[i].WidthMultiplier = Math.Clamp(camera.MetersPerPixel(chevrons[i].Points[1]) * pixels, least, most);

        foreach (var (line, border) in borders)
        {
            // Moves the border 2.5 cm away from the camera. Lines with local points need that
            // offset in the root's space, hence the conversion.
            var behind = camera.Forward * 0.025f;
            if (!line.IsInWorld)
                behind = root.InverseTransformDirection(behind);
            // Follows the bright line, so a star or chevron that is hidden does not leave its dark
            // outline behind.
            border.Show(line.Owner.ActiveSelf);
            border.SetPoints(line.Points);
            border.WidthMultiplier = line.WidthMultiplier * 2f;
            foreach (ref var point in border.Points)
                point += behind;
        }
    }

    /// <summary>
    /// One material serves the borders of all markers, so a change to it shows on each of them.
    /// </summary>
    private static Material CreateDarkBorder()
    {
        var material = new Material(MaterialTemplates.MobileTint) { Name = "Sweep Route Dark Border" };
        material.Values.Color = new(0.008f, 0.012f, 0.018f);
        material.Values.Metallic = material.Values.Smoothness = material.Values.RimStrength = material.Values.SurfaceVariation = 0f;
        return material;
    }
}
