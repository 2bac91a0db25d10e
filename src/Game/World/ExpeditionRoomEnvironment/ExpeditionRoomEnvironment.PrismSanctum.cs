/*
 * Builds the RiftWarden's hall and runs the timed arrival in it. BuildPrismSanctum, reached
 * through Dress when a room is entered, fills the lists of prisms and beams and leaves the arrival
 * group hidden. PlayBossArrival starts a countdown, and StepBossArrival, fed unscaled time by
 * Step, derives the swelling prisms, the beams and the seal from one progress value.
 * EndBossArrival restores the prisms and hides the group, both when time runs out and when a room
 * is entered.
 */
namespace Pellwicks.Tovrin.World;

// The hall of the Vevi Vavedi, and its arrival there: the prisms wake, their beams meet, and a seal opens where it will stand.
public sealed partial class ExpeditionRoomEnvironment
{
    private const float BossArrivalSeconds = 2.2f;
    /// <summary>
    /// A lower bound, not an exact count: altar, obelisks and floor runes alone create 11 + 18 + 8
    /// = 37 pieces.
    /// </summary>
    private const int FewestSanctumParts = 24;
    /// <summary>
    /// Must equal the number of crown prisms that BuildAltar adds, five for i from -2 to 2.
    /// </summary>
    private const int FloatingPrisms = 5; // where they begin among the energy sources; the crown's prisms come first

    private static readonly Color SanctumCyan = new(0.16f, 0.82f, 1f);
    private static readonly Color SanctumViolet = new(0.6f, 0.25f, 1f);
    private static readonly Color SanctumStone = new(0.035f, 0.075f, 0.16f);

    /// <summary>
    /// Scale is the size as built. Each step multiplies from it, so the swelling does not compound
    /// and can be undone exactly.
    /// </summary>
    private readonly List<(SceneObject Prism, Vector3 Scale)> energySources = [];
    private readonly List<SceneObject> arrivalBeams = [];
    private SceneObject? arrivalRoot, arrivalSeal;
    private Vector3 arrivalTarget;
    private float arrivalRemaining;

    /// <summary>
    /// EnterRoom sets the archetype to SwarmHeart outside boss rooms, so RiftWarden here also means
    /// a boss room. EnterRoom hides the common paving when this is true.
    /// </summary>
    public bool PrismSanctumReady
        => BossArenaArchetype == EnemyArchetype.RiftWarden && dressing.Exists() && BossArenaVisualParts >= FewestSanctumParts;

    public bool RiftWardenArrivalActive => arrivalRemaining > 0f;

    /// <summary>0 to 1 over the arrival of the Vevi Vavedi, and 1 without one.</summary>
    public float RiftWardenArrivalProgress => 1f - arrivalRemaining / BossArrivalSeconds;

    public int ActiveArrivalBeams
    {
        get
        {
            var count = 0;
            foreach (var beam in arrivalBeams)
                count += beam.Exists() && beam.ActiveSelf ? 1 : 0;
            return count;
        }
    }

    /// <summary>Only the Vevi Vavedi arrives like this, and only in its own hall.</summary>
    public void PlayBossArrival(EnemyArchetype archetype, Vector3 worldTarget)
    {
        // Other archetypes and other halls are passed over silently. A call during an arrival
        // starts it again with the new target.
        if (archetype != EnemyArchetype.RiftWarden || !PrismSanctumReady || !arrivalRoot.Exists())
            return;
        // Users of the target set their own height: 0.07 for the seal, 0.32 for the beams' ends.
        arrivalTarget = worldTarget.Flat();
        arrivalRemaining = BossArrivalSeconds;
        arrivalRoot.ActiveSelf = true;
        ShowArrival(beams: false, seal: false);
    }

    private void EndBossArrival()
    {
        arrivalRemaining = 0f;
        foreach (var (prism, scale) in energySources)
            if (prism.Exists())
                prism.LocalScale = scale;
        if (arrivalRoot.Exists())
            arrivalRoot.ActiveSelf = false;
    }

    private void StepBossArrival(float realSeconds)
    {
        if (arrivalRemaining <= 0f || !arrivalRoot.Exists())
            return;
        arrivalRemaining = MathF.Max(arrivalRemaining - realSeconds, 0f);
        // The exact comparison works because MathF.Max clamps the remainder to precisely zero.
        if (arrivalRemaining == 0f)
        {
            EndBossArrival();
            return;
        }

        var progress = RiftWardenArrivalProgress;
        var waking = Maths.SmoothStep(progress / 0.3f);
        // With waking at 1, from progress 0.3 or 0.66 seconds, the prisms pulse between 1.08 and
        // 1.28 times their built size.
        var swell = 1f + waking * (0.18f + 0.1f * (float)Math.Sin(13.0 * Clock.UnscaledTime));
        foreach (var (prism, scale) in energySources)
            if (prism.Exists())
                prism.LocalScale = scale * swell;

        // Of the 2.2 seconds, beams show from about 0.48 to 1.72 and the seal from about 1.06, so
        // the seal opens while the beams still burn.
        ShowArrival(beams: progress is >= 0.22f and <= 0.78f, seal: progress >= 0.48f);
        PlaceBeams(progress);
        if (!arrivalSeal.Exists())
            return;
        arrivalSeal.Position = arrivalTarget.WithY(0.07f);
        // Grows from 0.12 to 1.35 and is full at progress 0.88, shortly before the arrival ends.
        arrivalSeal.LocalScale = new(0.12f + 1.23f * Maths.SmoothStep((progress - 0.48f) / 0.4f));
        arrivalSeal.Rotate(0f, 76f * realSeconds, 0f);
    }

    private void ShowArrival(bool beams, bool seal)
    {
        foreach (var beam in arrivalBeams)
            if (beam.Exists())
                beam.ActiveSelf = beams;
        if (arrivalSeal.Exists())
            arrivalSeal.ActiveSelf = seal;
    }

    private void PlaceBeams(float progress)
    {
        // The 0.22 and 0.56 repeat the beams' window in StepBossArrival, 0.22 to 0.78, and must
        // change with it. The width is 0.025 at either end and 0.065 at progress 0.5.
        var width = 0.025f + 0.04f * MathF.Sin(MathF.PI * Maths.Clamp01((progress - 0.22f) / 0.56f));
        for (var i = 0; i < arrivalBeams.Count; i++)
        {
            // Six beams take entries 5 to 10, the obelisks' prisms. The remainder keeps the index
            // in range: a seventh beam would wrap round to the first crown prism.
            var (beam, source) = (arrivalBeams[i], energySources[(i + FloatingPrisms) % energySources.Count].Prism);
            if (!beam.Exists() || !source.Exists())
                continue;
            var start = source.Position;
            // Ends 3.2 short of the target on the source's side. With the target at the origin, a
            // source at (-8, 3.45, 6) gives (-2.56, 0.32, 1.92).
            var end = (arrivalTarget + (start - arrivalTarget).Flat().Normalized() * 3.2f).WithY(0.32f);
            // The beam is centred between its ends with its y axis along the line, which is why
            // its length goes into the y scale.
            beam.SetPlacement((start + end) * 0.5f, Rotations.FromTo(Vectors.Up, end - start));
            beam.LocalScale = new(width, Vector3.Distance(start, end), width);
        }
    }

    private void BuildPrismSanctum(SceneObject root)
    {
        PrismSanctumArchitecture.Build(root);
        // The lists outlive the dressing, so entries from an earlier hall must go before the
        // builders append new ones.
        energySources.Clear();
        arrivalBeams.Clear();
        // The altar comes before the obelisks because PlaceBeams finds its sources by their order
        // in energySources.
        BuildAltar(root);
        for (var i = 0; i < 6; i++)
            BuildFloatingObelisk(root, i);
        root.AddLamp(new(0f, 3.6f, 7.6f), SanctumCyan, 7f, range: 8f);
        root.AddLamp(new(-5.2f, 3.2f, 5f), SanctumViolet, 6f, range: 7f);
        root.AddLamp(new(5.2f, 3.2f, 5f), SanctumViolet, 6f, range: 7f);

        var floorSeal = root.AddGroup("Prism Sanctum Floor Seal");
        foreach (var place in RingPlace.All(8))
            Create(floorSeal, Primitive.Cube, "Sanctum Floor Rune", place.At(5.35f, 0.035f), new(0.7f, 0.035f, 0.12f), SanctumLight(place.Index),
                place.XOutward, glow: 1.65f);

        arrivalRoot = root.AddGroup("Vevi Vavedi Arrival Sequence");
        // One beam for each obelisk. Position and size are provisional, as StepBossArrival places
        // the beams in the same step that shows them.
        for (var i = 0; i < 6; i++)
            arrivalBeams.Add(Create(arrivalRoot, Primitive.Cube, "Converging Prism Beam", Vector3.Zero, new(0.01f), SanctumLight(i),
                glow: 1.8f).Owner);
        arrivalSeal = arrivalRoot.AddGroup("Warden Descent Seal");
        foreach (var place in RingPlace.All(8))
            Create(arrivalSeal, Primitive.Cube, "Descent Seal Ray", place.At(1.45f), new(0.68f, 0.035f, 0.1f),
                SanctumLight(place.Index), place.XOutward, glow: 2.4f);
        ShowArrival(beams: false, seal: false);
        arrivalRoot.ActiveSelf = false;
    }

    private void BuildAltar(SceneObject root)
    {
        var altar = root.AddGroup("Prism Sanctum Altar", new(0f, 0f, 8.15f));
        Create(altar, Primitive.Cube, "Environment Contact Shadow Altar", new(0f, 0.024f, 1.15f), new(6.6f, 0.008f, 4.35f),
            new(0.012f, 0.024f, 0.052f));
        for (var i = 0; i < 4; i++)
            Create(altar, Primitive.Cube, "Sanctum Step", new(0f, 0.16f + 0.2f * i, 0.5f * i), new(5.6f - 0.72f * i, 0.3f, 1.55f),
                Color.Lerp(SanctumStone, SanctumViolet, 0.08f * i));
        Create(altar, Primitive.Cube, "Warden Prism Dais", new(0f, 2.05f, 1.72f), new(1.8f, 3.7f, 0.9f), SanctumStone);
        for (var i = -2; i <= 2; i++)
        {
            // The crown falls off evenly to both sides: the middle prism is 1.5 tall at height
            // 4.12, the outermost 1.26 at 3.76.
            var fromMiddle = Math.Abs(i);
            var prism = Create(altar, Primitive.Cube, "Ascendant Crown Prism", new(0.52f * i, 4.12f - 0.18f * fromMiddle, 1.72f),
                new(0.18f, 1.5f - 0.12f * fromMiddle, 0.18f), SanctumLight(i), new(18f, 12f * i, -10f * i), glow: 2.2f);
            prism.Bob(0.06f, 0.72f + 0.08f * fromMiddle, spin: 14f + 3f * fromMiddle);
            energySources.Add((prism.Owner, prism.Owner.LocalScale));
        }
    }

    private void BuildFloatingObelisk(SceneObject root, int i)
    {
        // Indices 0 to 2 stand on the left and 3 to 5 on the right, closer in and farther back
        // with each row. Index 4 is on the right in row 1, at x 6.45 and z 5.98.
        var (side, row) = (i < 3 ? -1f : 1f, i % 3);
        var obelisk = root.AddGroup("Sanctum Floating Obelisk", new(side * (6.8f - 0.35f * row), 0f, 4.7f + 1.28f * row), new(0f, 18f * side, 0f));
        Create(obelisk, Primitive.Cube, "Obelisk Base", new(0f, 0.28f, 0f), new(1.15f, 0.5f, 1.15f), SanctumStone);
        Create(obelisk, Primitive.Cube, "Obelisk Spine", new(0f, 1.65f, 0f), new(0.42f, 2.65f, 0.42f), new(0.1367f, 0.1065f, 0.3112f),
            new(0f, 0f, 5f * side));
        var prism = Create(obelisk, Primitive.Cube, "Obelisk Floating Prism", new(0f, 3.45f, 0f), new(0.3f, 1.05f, 0.3f), SanctumLight(i),
            new(28f, 31f * i, 42f), glow: 2f);
        prism.Bob(0.1f, 0.65f + 0.05f * i, spin: 20f + 2f * i);
        energySources.Add((prism.Owner, prism.Owner.LocalScale));
    }

    /// <summary>
    /// Works for the crown's negative indices too: -1 % 2 is -1 in C#, not 0, and so gives violet
    /// like 1.
    /// </summary>
    private static Color SanctumLight(int index) => index % 2 == 0 ? SanctumCyan : SanctumViolet;
}
