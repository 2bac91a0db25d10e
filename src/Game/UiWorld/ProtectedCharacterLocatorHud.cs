namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// Marks heroes whom a large body hides from the camera, or at whom the boss aims: a pin at the place, and a badge with the name beside it.
/// </summary>
[RunOrder(100)] // after the overlay, whose labels the badges keep clear of
public sealed class ProtectedCharacterLocatorHud : Component
{
    private const float ClearSightHoldSeconds = 0.14f; // so that the mark does not flicker
    private const float SafeInset = 7f;
    private const float LanePitch = 56f;
    private const float PinGap = 15f;
    private const float PinRoom = 9f;
    private const float PinSize = 14f; // corner to corner

    private static readonly int[] Lanes = [0, 1, 2, -1, -2, 3, -3];
    private static readonly int[] Columns = [0, -1, 1, -2, 2];

    private readonly Slot[] slots = new Slot[HeroRoleCatalog.All.Count]; // by role
    private readonly List<Rect> badges = [];
    private TovrinGame game = null!;
    private UiRect safeRoot = null!, leaders = null!;
    private TovrinWorldUi overlay = null!;

    private sealed class Slot(UiRect root, UiRect badge, UiRect leader, UiRect pin, UiLabel label)
    {
        public readonly Readout<(HeroRoleId Role, bool IsLocal, bool IsTargeted, string Status)> Copy = new(static hero =>
            (hero.IsLocal ? "나 · " : "") + CombatHudText.RoleName(hero.Role) + (hero.IsTargeted ? "\n" + CombatHudText.BossTargetLabel : "")
            + (hero.Status == "" ? "" : "\n" + hero.Status));

        public readonly Readout<(bool IsGuarding, bool IsShielded, float Shield, float Health)> Status = new(static hero =>
            PartyHudText.CompanionStatus(false, hero.IsGuarding, hero.IsShielded, hero.Shield, hero.Health));

        public double LastOccludedAt = double.NegativeInfinity; // on the unscaled clock
        public (int Lane, int Column) Place; // tried first, so that the badge does not jump

        public UiRect Root => root;
        public UiRect Badge => badge;
        public UiRect Leader => leader;
        public UiRect Pin => pin;
        public UiLabel Label => label;

        public void Hide()
        {
            root.Owner.ActiveSelf = leader.Owner.ActiveSelf = false;
        }

        public void Forget()
        {
            Hide();
            (LastOccludedAt, Place) = (double.NegativeInfinity, default);
        }
    }

    public void Initialize(TovrinGame targetGame, UiRect targetSafeRoot)
    {
        (game, safeRoot) = (targetGame, targetSafeRoot);
        leaders = CreateRect("Locator Leaders", safeRoot);
        leaders.Size = Vector2.Zero;
        for (var i = 0; i < slots.Length; i++)
            slots[i] = CreateSlot(i);
    }

    protected override void FirstRun()
    {
        overlay = Get<TovrinWorldUi>()!;
        leaders.Owner.MoveToFirst(); // their lines run below every text
    }

    protected override void LateStep(float dt)
    {
        badges.Clear();
        if (!overlay.IsOverFight || App.Graphics.GameCamera is not { } camera)
        {
            foreach (var slot in slots)
                slot.Forget();
            return;
        }

        BossFissureTargetIndicator.RestoreOverheadBadges();
        foreach (var slot in slots)
            slot.Hide();
        var hero = game.Player;
        Show(hero.Visual, hero.Role, isLocal: true, status: "", camera);
        foreach (var companion in game.Companions)
            if (companion.Exists() && companion.Get<CharacterVisual>() is { } visual)
                Show(visual, companion.Role, isLocal: false, StatusOf(companion), camera);
        overlay.CompleteCompanionRoutes(badges);
    }

    protected override void TurnedOff()
    {
        foreach (var slot in slots)
            if (slot.Root.Exists())
                slot.Forget();
    }

    private string StatusOf(CoopCompanion companion) => companion.IsDowned ? "" : slots[(int)companion.Role.Id].Status.Of(
        (companion.IsGuarding, companion.IsPartyShielded, Readout.Tenths(companion.PartyShieldRemaining),
            MathF.Round(companion.HealthFraction, 2)));

    private void Show(CharacterVisual visual, HeroRoleDefinition role, bool isLocal, string status, Camera camera)
    {
        var slot = slots[(int)role.Id];
        var center = visual.CenterVfxPosition;
        var seen = camera.WorldToScreen(center);
        var point = safeRoot.FromScreen(new(seen.X, seen.Y));
        if (!visual.IsOn || !visual.VisibilityMarkerAllowed || seen.Z <= camera.Near || !safeRoot.LocalRect.Expand(-SafeInset).Contains(point))
        {
            slot.Forget();
            return;
        }

        var target = game.Player.PresentationTarget?.Get<EnemyVisual>();
        if (EnemyVisual.ProtectedEnemyOccludes(camera.Position, center, target))
            slot.LastOccludedAt = Clock.UnscaledTime;
        var isTargeted = BossFissureTargetIndicator.IsTargeting(visual.Owner);
        if (!isTargeted && Clock.UnscaledTime - slot.LastOccludedAt > ClearSightHoldSeconds)
            return;

        slot.Root.AnchoredPosition = point;
        slot.Root.Owner.ActiveSelf = true;
        slot.Pin.Get<UiImage>()!.Color = role.AccentColor;
        slot.Pin.Owner.ActiveSelf = !overlay.OverlapsRescueLabel(Rect.FromCenter(point, new(PinSize)));
        slot.Badge.Owner.ActiveSelf = !(isLocal && !isTargeted && overlay.LocalHeroOcclusionLocatorActive); // which says the same, and larger
        if (!slot.Badge.Owner.ActiveSelf)
            return;

        Write(slot, role, isLocal, isTargeted, status);
        if (!TryPlace(slot, role.Id, point, out var place))
        {
            slot.Hide();
            return;
        }

        slot.Badge.AnchoredPosition = place - point;
        ShowLeader(slot, role, point, place);
        badges.Add(Rect.FromCenter(place, slot.Badge.Size));
        if (isTargeted)
            BossFissureTargetIndicator.MergeOverheadIntoLocator(visual.Owner);
        if (status != "")
            overlay.SuppressMergedCompanionStatus(role.Id);
    }

    private void Write(Slot slot, HeroRoleDefinition role, bool isLocal, bool isTargeted, string status)
    {
        slot.Label.Text = slot.Copy.Of((role.Id, isLocal, isTargeted, status));
        slot.Label.Color = status != "" ? new(0.96f, 0.98f, 1f) : role.AccentColor.Lighten(0.55f);
        slot.Label.FontSize = App.IsMobile ? 17 : (int)Math.Clamp(MathF.Ceiling(14f / overlay.EncounterCanvasScale), 17f, 32f);
        slot.Badge.Size = Vector2.Max(new(MathF.Ceiling(slot.Label.PreferredWidth) + 24f, MathF.Ceiling(slot.Label.PreferredHeight) + 10f),
            new(96f, 28f));
    }

    /// <summary>Tries the last place first, then lanes above and below the pin, then columns beside it.</summary>
    private bool TryPlace(Slot slot, HeroRoleId role, Vector2 point, out Vector2 place)
    {
        if (IsFree(slot, role, point, slot.Place, out place))
            return true;
        foreach (var column in Columns)
            foreach (var lane in Lanes)
                if (IsFree(slot, role, point, (lane, column), out place))
                {
                    slot.Place = (lane, column);
                    return true;
                }

        return false;
    }

    private bool IsFree(Slot slot, HeroRoleId role, Vector2 point, (int Lane, int Column) at, out Vector2 place)
    {
        var (size, safe) = (slot.Badge.Size, safeRoot.LocalRect.Expand(-4f));
        var up = size.Y * 0.5f + PinGap;
        place = new(Math.Clamp(point.X + (size.X + 16f) * at.Column, safe.X + size.X * 0.5f,
            MathF.Max(safe.Max.X - size.X * 0.5f, safe.X + size.X * 0.5f)),
            point.Y + (at.Lane >= 0 ? up + LanePitch * at.Lane : -up + LanePitch * (at.Lane + 1)));
        var rect = Rect.FromCenter(place, size);
        if (rect.Y < safe.Y || rect.Max.Y > safe.Max.Y || rect.Expand(PinRoom).Contains(point)
            || overlay.IsCovered(rect.Expand(4f), exceptStatusOf: role))
            return false;
        foreach (var other in badges)
            if (other.Overlaps(rect.Expand(4f)))
                return false;
        return true;
    }

    private void ShowLeader(Slot slot, HeroRoleDefinition role, Vector2 point, Vector2 place)
    {
        var end = place - new Vector2(0f, slot.Badge.Height * 0.5f * (place.Y >= point.Y ? 1f : -1f));
        var way = end - point;
        var width = Math.Clamp(MathF.Ceiling(2f / overlay.EncounterCanvasScale), 2f, 5f);
        slot.Leader.AnchoredPosition = (point + end) * 0.5f;
        slot.Leader.Size = new(way.Length(), width + 2f);
        slot.Leader.Angle = MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees;
        var line = slot.Leader.Owner.Children[0].Get<UiImage>()!;
        line.Color = role.AccentColor.WithAlpha(0.8f);
        slot.Leader.Owner.ActiveSelf = true;
    }

    private Slot CreateSlot(int index)
    {
        var root = CreateRect($"Protected Character Locator {index}", safeRoot);
        root.Size = Vector2.Zero;
        var group = root.Add<UiGroup>();
        (group.IsInteractable, group.CatchesPointer) = (false, false);
        var leader = CreatePanel("Identity Leader", leaders, new(0.008f, 0.012f, 0.025f, 0.92f));
        leader.Get<UiImage>()!.CatchesPointer = false;
        var line = CreatePanel("Role Leader", leader, Color.White);
        line.Get<UiImage>()!.CatchesPointer = false;
        line.Stretch(new Vector2(0f, 1f), new Vector2(0f, -1f));

        var badge = CreatePanel("Identity", root, new(0.012f, 0.02f, 0.055f, 0.94f));
        var label = CreateText("Role", badge, 17, TextAlignment.MiddleCenter, Color.White);
        (label.Font, label.LineSpacing) = (TovrinUiFonts.Emphasis, 1.05f);
        label.Rect.Stretch();
        var pin = CreatePanel("Position Pin", root, Color.White);
        (pin.Size, pin.Angle) = (new(9f), 45f);
        var slot = new Slot(root, badge, leader, pin, label);
        slot.Hide();
        return slot;
    }
}
