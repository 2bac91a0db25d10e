/*
 * Shows, recycles and reports the target locks. Show takes a marker from the pool or creates one,
 * configures it and appends it to Active, which the static queries read. The holder then calls
 * SetProgress, which updates the scale while the lock is shown, and ends with Release or
 * ReleaseForHandoff; both lead to Rest, which puts the marker back into the pool. After that the
 * holder must let go of it, since a later Show may hand out the same object. Step only advances
 * the entry and carries out the retirement.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The lock that a boss's fissures have on a hero: four bars around its feet, and a badge above its head.</summary>
public sealed class BossFissureTargetIndicator : Component
{
    /// <summary>
    /// Both durations count unscaled seconds, so slowed game time doesn't stretch a handoff.
    /// </summary>
    public const float HandoffEntryDuration = 0.22f;
    public const float HandoffRetirementDuration = 0.18f;

    private const float Lift = 0.09f;
    private const float BadgeHeight = 2.35f;

    /// <param name="Position">Above the hero's head.</param>
    /// <param name="Local">The hero is this player's own.</param>
    /// <param name="Order">A larger number was shown later.</param>
    public readonly record struct ActiveTarget(Vector3 Position, HeroRoleId Role, bool Local, int Order)
    {
        /// <summary>
        /// Takes the badge height off again: a badge at y = 2.35 gives a body at y = 0.
        /// </summary>
        public Vector3 Body => Position - Vectors.Up * BadgeHeight;
    }

    private sealed class Shared
    {
        public readonly Stack<BossFissureTargetIndicator> Pool = new();
        public readonly List<BossFissureTargetIndicator> Active = []; // the oldest first
        public int Presentations;
    }

    /// <summary>
    /// Shown markers are in Active, resting ones in the pool; a retiring one is in neither, though
    /// still visible.
    /// </summary>
    private enum Mode { Resting, Shown, Retiring }

    private static readonly PerApp<Shared> State = new();

    private readonly MeshRenderer[] brackets = new MeshRenderer[4];
    private SceneObject badge = null!;
    private WorldText label = null!;
    private MeshRenderer backdrop = null!, leftBar = null!, rightBar = null!;
    /// <summary>
    /// Null until the first label, so that RefreshLabel can't mistake a new marker for one already
    /// lettered.
    /// </summary>
    private GameLanguage? labelLanguage;
    private HeroRoleId labelRole;
    private SceneObject? followed;
    private HeroRoleId role;
    private bool isLocal;
    private int order;
    private Mode mode;
    private float entryElapsed, entryDuration, retirementElapsed, retirementScale;

    /// <summary>
    /// Falls back to the marker's own place when there is no hero or it has gone.
    /// </summary>
    private Vector3 BadgePlace => (followed.Exists() ? followed.Position : Position) + Vectors.Up * BadgeHeight;

    /// <param name="target">The hero to follow.</param>
    /// <param name="handoff">The rune changes its target: the lock grows in silently.</param>
    public static BossFissureTargetIndicator Show(
        Vector3 point, int phase, SceneObject? target, HeroRoleId targetRole, bool localTarget, bool handoff)
    {
        var shared = State.Value;
        if (!shared.Pool.TryTake(out var marker))
            marker = App.Current.Scene.Create<BossFissureTargetIndicator>("Boss Fissure Target Lock");
        marker.Configure(point, phase, target, targetRole, handoff);
        marker.isLocal = localTarget;
        marker.order = ++shared.Presentations;
        shared.Active.Add(marker);
        if (localTarget && !handoff)
            CombatFeedback.PlayLocalBossTargetLock();
        return marker;
    }

    /// <summary>Builds markers ahead, one at a time. True when enough of them wait.</summary>
    public static bool Prewarm(int requiredAvailable)
    {
        // The pool holds only resting markers, so locks on show don't count. With 2 waiting and 4
        // required, the first call returns false and the second true.
        var pool = State.Value.Pool;
        if (pool.Count >= requiredAvailable)
            return true;
        var marker = App.Current.Scene.Create<BossFissureTargetIndicator>("Boss Fissure Target Lock");
        marker.Configure(Vector3.Zero, phase: 3, target: null, HeroRoleId.Ridu, handoff: false);
        marker.Rest();
        return pool.Count >= requiredAvailable;
    }

    /// <summary>Replaces the list by every lock that is shown, the oldest first.</summary>
    public static void CopyActiveTargets(List<ActiveTarget> into)
    {
        into.Clear();
        foreach (var marker in State.Value.Active)
            into.Add(new(marker.BadgePlace, marker.role, marker.isLocal, marker.order));
    }

    /// <summary>The lock that was shown last.</summary>
    public static bool TryGetActiveTarget(out Vector3 worldPosition, out HeroRoleId role, out bool isLocal)
    {
        (worldPosition, role, isLocal) = (default, default, false);
        if (State.Value.Active is not [.., var latest])
            return false;
        (worldPosition, role, isLocal) = (latest.BadgePlace, latest.role, latest.isLocal);
        return true;
    }

    public static bool IsTargeting([NotNullWhen(true)] SceneObject? actor)
    {
        // A marker shown without a target has a null followed, so without the null test a null
        // actor would match it.
        foreach (var marker in State.Value.Active)
            if (actor != null && marker.followed == actor)
                return true;
        return false;
    }

    /// <summary>Shows the badge above every locked hero again.</summary>
    public static void RestoreOverheadBadges()
    {
        foreach (var marker in State.Value.Active)
            marker.badge.ActiveSelf = true;
    }

    /// <summary>Hides the badge of a hero whose locator or edge sign tells the same.</summary>
    public static void MergeOverheadIntoLocator(SceneObject? actor)
    {
        // The badge stays hidden until RestoreOverheadBadges, a handoff or the next Configure
        // shows it.
        foreach (var marker in State.Value.Active)
            if (actor != null && marker.followed == actor)
                marker.badge.ActiveSelf = false;
    }

    public void SetProgress(float normalizedProgress)
    {
        if (mode != Mode.Shown)
            return;
        var progress = Maths.Clamp01(normalizedProgress);
        // Full swings between 0.88 and 1.12, at 3.5 beats a second while progress stands still;
        // Reduced grows evenly from 0.96 to 1.08, so half progress gives 1.02.
        var pulse = AccessibilitySettings.MotionLevel switch
        {
            MotionFeedbackLevel.Full => 1f + 0.12f * (float)Math.Sin(Math.PI * (4 * progress + 7 * Clock.UnscaledTime)),
            MotionFeedbackLevel.Reduced => 0.96f + 0.12f * progress,
            _ => 1f,
        };
        Owner.LocalScale = new(pulse * (entryDuration > 0f ? EntryScale(entryElapsed / entryDuration) : 1f));
        // The badge is a child of the scaled object, so it needs its place again after each change
        // of scale.
        PlaceBadge();
    }

    /// <summary>Shrinks away while the next hero's lock grows in.</summary>
    public void ReleaseForHandoff()
    {
        if (mode != Mode.Shown)
            return;
        if (AccessibilitySettings.MotionLevel == MotionFeedbackLevel.Off)
        {
            Release();
            return;
        }

        // Leaves Active at once, so queries no longer report this lock while it shrinks.
        State.Value.Active.Remove(this);
        mode = Mode.Retiring;
        retirementElapsed = 0f;
        // Starts from the present size, so a pulse or an unfinished entry doesn't jump.
        retirementScale = Owner.LocalScale.X;
        // RestoreOverheadBadges no longer reaches this marker, so a merged badge is brought back
        // here.
        badge.ActiveSelf = true;
    }

    public void Release()
    {
        // A second Rest would push the marker into the pool twice, and two locks would then share
        // it. A retiring marker is cut short.
        if (mode != Mode.Resting)
            Rest();
    }

    protected override void Created()
    {
        for (var i = 0; i < brackets.Length; i++)
        {
            var turn = Rotations.Euler(0f, 90f * i, 0f);
            // Each bar points outward from the centre and reaches from 0.49 to 1.07, which is 0.78
            // plus and minus half of 0.58.
            brackets[i] = AddBar("TARGET LOCK Bracket", Owner, Vector3.Transform(Vectors.Forward * 0.78f, turn), new(0.16f, 0.022f, 0.58f));
            brackets[i].Owner.LocalRotation = turn;
        }

        badge = Scene.Create("TARGET Role Badge", Owner);
        label = badge.Add<WorldText>();
        label.FontSize = 42;
        // These sizes are the least ones; RefreshLabel widens them to the words.
        backdrop = AddBar("TARGET Badge Backdrop", badge, new(0f, 0f, 0.045f), new(1.42f, 0.58f, 0.025f));
        leftBar = AddBar("TARGET Badge Role Left", badge, new(-0.76f, 0f, 0.035f), new(0.07f, 0.58f, 0.035f));
        rightBar = AddBar("TARGET Badge Role Right", badge, new(0.76f, 0f, 0.035f), new(0.07f, 0.58f, 0.035f));
    }

    protected override void Step(float dt)
    {
        if (mode == Mode.Shown && entryDuration > 0f)
        {
            entryElapsed += Clock.UnscaledDelta;
            // A duration of 0 marks the entry as over; SetProgress then leaves out EntryScale.
            if (entryElapsed >= entryDuration)
                entryDuration = 0f;
        }

        if (mode != Mode.Retiring)
            return;
        retirementElapsed += Clock.UnscaledDelta;
        // Ends at 8 percent of the starting scale, not at zero, just before Rest hides it.
        Owner.LocalScale = new(retirementScale * (1f - 0.92f * Maths.SmoothStep(retirementElapsed / HandoffRetirementDuration)));
        PlaceBadge();
        if (retirementElapsed >= HandoffRetirementDuration)
            Rest();
    }

    protected override void LateStep(float dt)
    {
        if (mode != Mode.Resting)
            RefreshLabel();
    }

    /// <summary>
    /// Otherwise a marker destroyed while shown would still be reported.
    /// </summary>
    protected override void Destroyed() => State.Value.Active.Remove(this);

    private void Configure(Vector3 point, int phase, SceneObject? target, HeroRoleId targetRole, bool handoff)
    {
        // The turn of 45 degrees sets the four bars on the diagonals. Nothing in this class moves
        // them later, while the badge follows the hero.
        Owner.SetPlacement(ArenaFloor.Below(point, Lift), Rotations.Euler(0f, 45f, 0f));
        (followed, role) = (target, targetRole);
        var accent = HeroRoleCatalog.Get(targetRole).AccentColor;
        var (warning, glow) = phase > 2 ? (new Color(1f, 0.32f, 0.82f), 1.9f) : (new(1f, 0.72f, 0.18f), 1.55f);
        foreach (var bracket in brackets)
            RuntimeMaterials.ApplyGlow(bracket, Color.Lerp(accent, warning, 0.3f), glow);
        RuntimeMaterials.ApplyTint(backdrop, Color.Lerp(Color.Black, accent, 0.16f));
        RuntimeMaterials.ApplyGlow(leftBar, accent, 1.55f);
        RuntimeMaterials.ApplyGlow(rightBar, accent, 1.55f);

        entryElapsed = 0f;
        entryDuration = handoff && AccessibilitySettings.MotionLevel != MotionFeedbackLevel.Off ? HandoffEntryDuration : 0f;
        // A handoff starts at 0.55, passes 1.12 after about 0.16 seconds and settles at 1.
        Owner.LocalScale = new(entryDuration > 0f ? EntryScale(0f) : 1f);
        mode = Mode.Shown;
        Owner.ActiveSelf = badge.ActiveSelf = true;
        RefreshLabel();
        PlaceBadge();
    }

    private void Rest()
    {
        var shared = State.Value;
        shared.Active.Remove(this);
        mode = Mode.Resting;
        followed = null;
        isLocal = false;
        entryDuration = 0f;
        Owner.ActiveSelf = false;
        shared.Pool.Push(this);
    }

    /// <summary>Grows beyond its size and settles.</summary>
    private static float EntryScale(float progress) => progress < 0.72f
        ? Maths.Lerp(0.55f, 1.12f, progress / 0.72f)
        : Maths.Lerp(1.12f, 1f, (progress - 0.72f) / 0.28f);

    private void PlaceBadge()
    {
        // Set in world space, so the marker's turn and scale don't shift it.
        badge.Position = BadgePlace;
        if (App.Graphics.GameCamera is { } camera)
            badge.Rotation = camera.Rotation; // upright on the screen, like its words
    }

    private void RefreshLabel()
    {
        var language = GameLocalization.Current;
        if (labelLanguage == language && labelRole == role)
            return;
        (labelLanguage, labelRole) = (language, role);
        // The font comes before the text because the size read below depends on both.
        label.Font = language == GameLanguage.Japanese ? TovrinUiFonts.Japanese : TovrinUiFonts.Emphasis;
        label.SetText(GameLocalization.Translate(FrameText.Of($"{CombatHudText.RoleName(role)}\n보스 표적")));

        // The backdrop is as large as the words.
        var size = label.Size;
        // Words of 1.6 by 0.5 give a backdrop of 1.78 by 0.6 and side bars at 0.94 from the
        // middle; shorter words keep the least size.
        var (width, height) = (MathF.Max(1.42f, size.X + 0.18f), MathF.Max(0.58f, size.Y + 0.1f));
        backdrop.Owner.LocalScale = new(width, height, 0.025f);
        leftBar.Owner.LocalScale = rightBar.Owner.LocalScale = new(0.07f, height, 0.035f);
        leftBar.Owner.LocalPosition = new(-width * 0.5f - 0.05f, 0f, 0.035f);
        rightBar.Owner.LocalPosition = new(width * 0.5f + 0.05f, 0f, 0.035f);
    }

    private MeshRenderer AddBar(string name, SceneObject parent, Vector3 place, Vector3 size)
    {
        var bar = Scene.CreatePrimitive(Primitive.Cube, name, parent);
        bar.SetLocal(place, Quaternion.Identity, size);
        var renderer = bar.Get<MeshRenderer>()!;
        renderer.CastsShadow = renderer.ReceivesShadow = false;
        return renderer;
    }
}
