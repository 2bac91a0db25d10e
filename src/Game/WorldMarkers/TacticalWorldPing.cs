/*
 * Puts a short-lived sign on the arena floor that can follow an object and destroys itself. Spawn
 * creates it, places it and builds its parts; Step then counts down the time, follows the target
 * and animates the beacon. The rings hang on the ping itself, while beacon and arrow hang on the
 * direction cue, so hiding the cue leaves the rings in view.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Where a party command points, on the ground: rings, a beacon, and an arrow along the way.</summary>
public sealed class TacticalWorldPing : Component
{
    private const float Height = 0.05f;
    private const float BeaconHeight = 1.4f, BeaconWidth = 0.08f;
    /// <summary>
    /// The gap between the two keeps the cue from flickering at the border: at 1.5 metres it stays
    /// as it is, shown or hidden.
    /// </summary>
    private const float HidesWithin = 1.35f, ShowsFrom = 1.65f; // metres from a safe spot, whose own sign says enough

    private SceneObject beacon = null!, directionCue = null!;
    private SceneObject? followed;
    private TovrinGame? game;
    private NetworkPartyCommandKind kind;
    private float lifetime;

    /// <param name="target">The object to follow, if any.</param>
    public static void Spawn(Vector3 position, Color color, string label, float duration, Vector3 direction,
        SceneObject? target, NetworkPartyCommandKind commandKind)
    {
        var ping = App.Current.Scene.Create<TacticalWorldPing>("Tactical Ping // " + label);
        ping.Position = ArenaFloor.Below(position, Height);
        (ping.lifetime, ping.followed, ping.kind) = (MathF.Max(duration, 0.2f), target, commandKind);
        ping.game = ping.Scene.First<TovrinGame>();
        ping.Build(color, direction);
        // Needs the position set and the cue built, as it measures from the one and switches the
        // other. Doing it here spares a frame with a cue that should be hidden.
        ping.RefreshDirectionCue();
    }

    protected override void Step(float dt)
    {
        lifetime -= dt;
        // Choosing a hero ends only pings with a command kind; those of kind None live on. Without
        // a game, time alone decides.
        if (lifetime <= 0f || game is { HasEnded: true }
            || (game is { ChoosingHero: true } && kind != NetworkPartyCommandKind.None))
        {
            Owner.Destroy();
            return;
        }

        // When the target is gone, the ping stays at the last place it had.
        if (followed.Exists())
            Position = ArenaFloor.Below(followed.Position, Height);
        RefreshDirectionCue();
        beacon.Rotate(0f, 90f * dt, 0f);
        var width = BeaconWidth * (1f + 0.08f * (float)Math.Sin(8 * Clock.Time));
        beacon.LocalScale = new(width, BeaconHeight, width);
    }

    private void Build(Color color, Vector3 direction)
    {
        for (var i = 0; i < 3; i++)
        {
            var ring = MarkerLines.CreateLine(Owner, $"Ping Ring {i + 1}", i == 0 ? 0.055f : 0.04f, isClosed: true, isLocal: true);
            ring.PointCount = 48;
            // The rings get radii of 0.6, 0.875 and 1.15, each 0.012 higher than the one before,
            // so they do not lie in one plane. Their points are local and move with the ping.
            ring.DrawCircle(Vectors.Up * (0.035f + 0.012f * i), 0.6f + 0.275f * i);
            RuntimeMaterials.ApplyGlow(ring, color.Lighten(0.16f * i), 0.65f);
            ring.Show(true);
        }

        directionCue = Scene.Create("Command Direction Cue", Owner);
        beacon = Scene.CreatePrimitive(Primitive.Cylinder, "Command Beacon", directionCue);
        beacon.SetLocal(Vectors.Up * BeaconHeight, Quaternion.Identity, new(BeaconWidth, BeaconHeight, BeaconWidth));
        RuntimeMaterials.ApplyTint(beacon.Get<MeshRenderer>(), color);

        var way = direction.FlatDirection(Vectors.Forward);
        var side = Vector3.Cross(Vectors.Up, way);
        // These are the middles of the bars. The shaft, 1.45 long, reaches from about 0.33 to 1.78
        // metres. The head bars slant back and outward, and their front ends meet about 1.93
        // metres out.
        Vector3 shaft = way * 1.05f, head = way * 1.72f;
        AddBar("Command Direction", shaft, way, new(0.12f, 0.045f, 1.45f), color.Lighten(0.22f), 1.35f);
        AddBar("Direction Head Left", head - side * 0.2f, -side - way, new(0.11f, 0.05f, 0.58f), color.Lighten(0.35f), 1.55f);
        AddBar("Direction Head Right", head + side * 0.2f, side - way, new(0.11f, 0.05f, 0.58f), color.Lighten(0.35f), 1.55f);
    }

    private void AddBar(string name, Vector3 place, Vector3 way, Vector3 size, Color color, float glow)
    {
        var bar = Scene.CreatePrimitive(Primitive.Cube, name, directionCue);
        bar.SetLocal(place + Vectors.Up * 0.12f, Rotations.Look(way), size);
        RuntimeMaterials.ApplyGlow(bar.Get<MeshRenderer>(), color, glow);
    }

    private void RefreshDirectionCue()
    {
        var isShown = true;
        // Only an evade command gives way to the safe spot, and only while a marker for one is
        // active.
        if (kind == NetworkPartyCommandKind.Evade && BossPrismSweepSafeMarker.ActiveCount > 0)
            isShown = Vectors.FlatDistance(Position, BossPrismSweepSafeMarker.LastSafePosition)
                >= (directionCue.ActiveSelf ? HidesWithin : ShowsFrom);
        directionCue.ActiveSelf = isShown;
    }
}
