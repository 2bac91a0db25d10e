/*
 * Hangs a sign above a boss: a large shape for the attack that follows and a row of three runes,
 * bright for the roles that are asked for and dim for the rest. Present sets colours, shape and
 * end time once, while FaceViewer places and sizes the sign there and again in each LateStep. The
 * sign hides itself when its time is up or its source is missing, destroyed or dying, so Configure
 * has to supply a living source for it to last.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Tells above a boss which attack it answers with, and which roles can meet it.</summary>
public sealed class BossRuneAdaptWorldIndicator : Component
{
    private const float Height = 3.82f;
    private const float Across = 1.5f; // metres, at its plain size
    private const float ShortestTime = 0.3f;

    /// <summary>
    /// The index is shared by three things that must keep the same order: these runes,
    /// HeroRoleCatalog.All and the bits of the role mask.
    /// </summary>
    private readonly LineRenderer[] roleRunes = new LineRenderer[3]; // one for each role
    private SceneObject root = null!;
    private LineRenderer actionFrame = null!;
    private NetworkEnemyAgent? source;
    private double visibleUntil;

    /// <summary>The middle of the row of runes, while it is shown.</summary>
    public Vector3? RunesPosition => root.ActiveSelf ? roleRunes[1].Position : null;

    public void Configure(NetworkEnemyAgent? target) => source = target;

    /// <param name="requiredRoleMask">One bit for each role.</param>
    public void Present(byte requiredRoleMask, NetworkEnemyAction followUp, float duration)
    {
        // Very short or negative durations still show the sign for 0.3 seconds. Presenting again
        // replaces the end time rather than adding to it.
        visibleUntil = Clock.UnscaledTime + MathF.Max(duration, ShortestTime);
        for (var i = 0; i < roleRunes.Length; i++)
        {
            var accent = HeroRoleCatalog.All[i].AccentColor;
            // Bit i belongs to rune i: a mask of 5, binary 101, lights the first and third and
            // leaves the middle one dim.
            var isRequired = (requiredRoleMask >> i & 1) != 0;
            var color = isRequired ? accent.Lighten(0.22f) : (accent * 0.16f).WithAlpha(0.16f);
            roleRunes[i].Paint(color);
            RuntimeMaterials.ApplyGlow(roleRunes[i], color, isRequired ? 2.8f : 0.12f);
        }

        DrawAction(followUp);
        root.ActiveSelf = true;
        // Places the sign at once, so it does not appear with the position and size of its last
        // showing.
        FaceViewer();
    }

    protected override void Created()
    {
        root = Scene.Create("Boss Rune Adapt World Signal", Owner);
        actionFrame = AddLine("Follow-up Shape", Vector3.Zero);
        roleRunes[0] = AddLine("Ridu Diamond", new(-0.48f, -0.42f, 0f));
        roleRunes[1] = AddLine("Zidu Ward", new(0f, -0.42f, 0f));
        roleRunes[2] = AddLine("Nox Hex", new(0.48f, -0.42f, 0f));
        roleRunes[0].DrawPolygon(4, 0.14f, 90f);
        roleRunes[1].DrawPolygon(4, 0.16f, 45f);
        roleRunes[2].DrawPolygon(6, 0.14f, 90f);
        root.ActiveSelf = false;
    }

    protected override void LateStep(float dt)
    {
        if (!root.ActiveSelf)
            return;
        // The pattern also fails on null, so a sign without a source goes at the next LateStep.
        root.ActiveSelf = source is { IsDestroyed: false, ReplicatedDying: false } && Clock.UnscaledTime < visibleUntil;
        if (root.ActiveSelf)
            FaceViewer();
    }

    protected override void TurnedOff() => root.ActiveSelf = false;

    /// <summary>A square for the cage, a circle for the pulse, a cross for the sweep.</summary>
    private void DrawAction(NetworkEnemyAction action)
    {
        // The cross is a single open stroke: left to right, back to the middle, bottom to top,
        // back to the middle, then out to the upper right. Closing it would draw one more line.
        // Any action other than cage or pulse gets this shape.
        actionFrame.IsClosed = action is NetworkEnemyAction.BossPrismCage or NetworkEnemyAction.BossPulse;
        if (action == NetworkEnemyAction.BossPrismCage)
            actionFrame.DrawPolygon(4, 0.73f, 45f);
        else if (action == NetworkEnemyAction.BossPulse)
            actionFrame.DrawPolygon(App.IsMobile ? 18 : 26, 0.75f, 90f);
        else
            actionFrame.SetPoints([new(-0.75f, 0f, 0f), new(0.75f, 0f, 0f), default,
                new(0f, -0.75f, 0f), new(0f, 0.75f, 0f), default, new(0.53f, 0.53f, 0f)]);

        var color = EnemyAnnouncements.BossRuneAdaptColor(action);
        (actionFrame.StartColor, actionFrame.EndColor) = (color.Lighten(0.32f), color);
        RuntimeMaterials.ApplyGlow(actionFrame, color, 3.4f);
    }

    /// <summary>Keeps the sign as large on the screen at any distance.</summary>
    private void FaceViewer()
    {
        var place = Position + Vectors.Up * Height;
        // Without a game camera a pixel is taken as 0.01 metres, so the sign still gets a usable
        // size.
        var pixel = App.Graphics.GameCamera?.MetersPerPixel(place) ?? 0.01f;
        // At 0.02 metres per pixel on desktop the size is 0.02 * 116 / 1.5, about 1.55. At 0.01 it
        // would be 0.77 and is raised to 0.9, so very near or far the sign does change on the
        // screen.
        var size = Math.Clamp(pixel * (App.IsMobile ? 132f : 116f) / Across, 0.9f, 3.2f);
        MarkerLines.HangOverhead(root, place, size * (1f + 0.035f * (float)Math.Sin(7 * Clock.UnscaledTime)));
        // Taken from the pixel size without limits, so the strokes keep their width on the screen
        // even where the sign's size is held.
        var width = pixel * (App.IsMobile ? 3.4f : 2.8f);
        actionFrame.WidthMultiplier = width;
        foreach (var rune in roleRunes)
            rune.WidthMultiplier = 0.9f * width;
    }

    private LineRenderer AddLine(string name, Vector3 place)
    {
        var line = MarkerLines.CreateSignLine(root, name, 0.05f);
        line.Owner.LocalPosition = place;
        return line;
    }
}
