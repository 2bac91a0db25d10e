namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// Marks heroes whom a large body hides from the camera, or at whom the boss aims: a pin at the place, and a badge with the name beside it.
/// </summary>
[RunOrder(100)] // after the overlay, whose labels the badges keep clear of
public sealed class ProtectedCharacterLocatorHud : Component
{
    private const int PartySize = 3;
    private const float PinRoom = 9f;
    private const float PinSize = 14f; // corner to corner

    private const HudKind Words = HudKind.All & ~(HudKind.CompanionLabel | HudKind.EnemyBar);

    private readonly Obstacles badges = [];
    private readonly Obstacles pins = [];
    private readonly Obstacles words = [];
    private readonly Obstacles passing = [];
    private readonly List<LineQuad> lines = [];
    private HeroLocator[] slots = []; // the first is the player's own; two players may share a role
    private TovrinWorldUi overlay = null!;

    public void Initialize(TovrinWorldUi worldUi)
        => (overlay, slots) = (worldUi, [.. Enumerable.Range(0, PartySize).Select(index => new HeroLocator(worldUi.Canvas, index))]);

    protected override void LateStep(float dt)
    {
        BossFissureTargetIndicator.RestoreOverheadBadges();
        if (!overlay.IsOverFight || overlay.Canvas.Camera is not { } camera)
        {
            ResetSlots();
            return;
        }

        BindSlots();
        pins.Clear();
        badges.Clear();
        lines.Clear();
        foreach (var slot in slots)
            if (slot.Observe(camera))
                pins.Add(Rect.FromCenter(slot.PinPoint, new(2f * PinRoom)));
            else
                BossFissureTargetIndicator.MergeOverheadIntoLocator(slot.Hero?.Owner); // a target outside the picture has the edge sign
        foreach (var slot in slots)
            if (!slot.IsEligible || !TryShow(slot))
                slot.Hide();
        overlay.LocalHeroLocator.HasBadge = slots[0].HasBadge;
        overlay.CompanionLabels.CompleteCompanionRoutes(badges, lines);
    }

    protected override void TurnedOff()
    {
        if (overlay.Exists() && overlay.Canvas.Root.Exists())
            ResetSlots();
    }

    private void ResetSlots()
    {
        foreach (var slot in slots)
            slot.Reset();
        overlay.LocalHeroLocator.HasBadge = false;
    }

    /// <summary>A hero keeps its slot for as long as it is there, and with the slot the place of its badge.</summary>
    private void BindSlots()
    {
        foreach (var slot in slots)
            if (slot.Hero is { IsDestroyed: true })
                slot.Bind(null);
        foreach (var member in overlay.Canvas.Game.Party.Members)
            if (SlotOf(member) == null)
                SlotOf(null)?.Bind(member);
    }

    private HeroLocator? SlotOf(IPartyMember? hero)
    {
        foreach (var slot in slots)
            if (slot.Hero == hero)
                return slot;
        return null;
    }

    private bool TryShow(HeroLocator slot)
    {
        var (hero, labels) = (slot.Hero!.Visual, overlay.CompanionLabels);
        var pin = Rect.FromCenter(slot.PinPoint, new(PinSize));
        slot.ShowPin(isCovered: labels.OverlapsRescueLabel(pin) || overlay.Canvas.Hud.Overlaps(HudKind.LocalHero, pin));
        var hasLabel = labels.HasRescueLabel(hero) || (slot.IsLocal && overlay.LocalHeroLocator.IsShown);
        if (hasLabel && !slot.IsTargeted) // which says the same, and larger
        {
            slot.HideBadge();
            return true;
        }

        slot.WriteBadge();
        CaptureSurroundings(slot);
        if (!slot.TryShowBadge(words, passing, out var badge, out var line))
            return false;
        badges.Add(badge);
        lines.Add(line);
        if (slot.IsTargeted)
            BossFissureTargetIndicator.MergeOverheadIntoLocator(hero.Owner);
        labels.SuppressMergedCompanionStatus(hero);
        return true;
    }

    private void CaptureSurroundings(HeroLocator slot)
    {
        overlay.Canvas.Hud.Capture(Words, words);
        foreach (var badge in badges)
            words.Add(badge.Expand(HudRegistry.Padding));
        overlay.CompanionLabels.AddBoundsTo(words, exceptStatusOf: slot.Hero!.Visual);

        overlay.Canvas.Hud.Capture(HudKind.EnemyBar, passing);
        passing.AddRange(pins);
        AddBody(slots[0]);
        AddBody(slot); // a hero at whom the boss aims is not hidden, and the badge must not hide it

        void AddBody(HeroLocator of)
        {
            if (CompanionLabel.TryMeasureBody(overlay.Canvas, of.Hero!.Visual, out var body))
                passing.Add(body);
        }
    }
}
