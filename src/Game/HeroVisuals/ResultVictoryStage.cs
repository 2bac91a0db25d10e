/*
 * Builds a stage for three heroes far below the game and films it into a texture that a UI image
 * shows. Initialize must come first, since the other calls use the slots, crown, lights and camera
 * it makes. SetPartyMembers fills the slots from the front, after which SetMvpParticipant picks
 * whom to crown. Outcome, focus and status calls only change fields and then repaint through
 * ApplyHighlights, the one place that settles pedestal colour and size. While the stage is visible
 * after a victory, Step sways the heroes and keeps the crown over its wearer's head.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// The pedestals on which the party stands when a run is over: proud with a crown for the best of them, or with bowed heads.
/// </summary>
public sealed class ResultVictoryStage : Component
{
    /// <summary>
    /// A layer's index, not a mask: StageParts shifts 1 by it, so it must stay a valid bit
    /// position.
    /// </summary>
    public const int VictoryLayer = 30;

    private const float Depth = 1400f; // below the game, and far from the heroes of the menus
    private const float Floor = -0.4f; // of the pivots, so that heroes grow around their middle
    private const float PedestalTint = 0.24f;
    private const float PedestalEmission = 0.08f;
    private const float FocusedPedestalEmission = 0.13f;
    private const float MvpPedestalEmission = 0.18f;

    private static readonly Color Gold = new(1f, 0.7f, 0.16f);
    private static readonly Color Grief = new(0.2f, 0.32f, 0.62f);
    /// <summary>
    /// Indexed by role id while building, but by order in the party afterwards. The camera looks
    /// back from positive Z, which puts the larger X on the left of the picture.
    /// </summary>
    private static readonly Vector3[] Places = [new(2.9f, 0f, 0f), new(0f, 0f, 0.2f), new(-2.9f, 0f, 0f)]; // from left to right, over their names
    private static readonly Mesh CrownBand = Shapes.Tube("Crown Band", 15, (Vectors.Up * -0.1f, 0.4f), (Vectors.Up * 0.1f, 0.44f));

    private static readonly Mesh CrownRay = Shapes.Tube("Crown Ray", 4,
        (Vector3.Zero, 0.24f), (Vectors.Up * 0.34f, 0.025f), (Vectors.Up * 0.41f, 0.075f), (Vectors.Up * 0.5f, 0f));

    /// <summary>
    /// One slot for each place. After SetPartyMembers the index is the order of the participants
    /// and no longer tells the role, so look at Slot.Role instead.
    /// </summary>
    private readonly Slot[] slots = new Slot[Places.Length];
    private SceneObject stageRoot = null!;
    private SceneObject crown = null!;
    private Light spotlight = null!;
    private Camera camera = null!;
    private StageAir air = null!;
    private bool visible;
    private bool victory = true;
    /// <summary>
    /// Set by SetPartyMembers and cleared once somebody is crowned. It makes SetMvpParticipant
    /// choose again even for the same id and role, because the slots may now hold other heroes.
    /// </summary>
    private bool partyHasChanged;
    private HeroRoleId? mvpRole;
    private string mvpParticipantId = "";
    private string focusedParticipantId = "";
    private Slot? crowned;

    /// <summary>
    /// One bit for each role present: role ids 0 and 2 give 1 + 4 = 5. Two members of one role
    /// share a bit, so use ParticipantCount for the number of heroes.
    /// </summary>
    public int ParticipantMask { get; private set; }
    public int ParticipantCount { get; private set; }

    public int NamedParticipants { get; private set; }
    public int ReconnectStatusCount => CountStatus(RematchParticipantState.Reconnect);
    public int MissingStatusCount => CountStatus(RematchParticipantState.Missing);
    public int LateReturnStatusCount => CountStatus(RematchParticipantState.LateReturn);
    public HeroRoleId MvpRole => mvpRole ?? HeroRoleId.Ridu;
    /// <summary>
    /// Hidden slots pass, so this is true for an empty stage too; the combined checks get their
    /// demand for a party from PartyIdentityReady.
    /// </summary>
    public bool ModelsVisible
        => Array.TrueForAll(slots, static slot => !slot.IsShown || slot.Visual.Owner.GetInChildren<Renderer>(includeInactive: true) != null);
    public bool MvpSpotlightReady => mvpRole != null && crown.ActiveSelf && spotlight.Enabled;
    public bool PartyIdentityReady => ParticipantCount > 0 && ParticipantCount == NamedParticipants;
    public bool PresentationReady => ModelsVisible && PartyIdentityReady && MvpSpotlightReady;

    public bool DefeatPresentationReady
        => visible && !victory && ModelsVisible && PartyIdentityReady && !crown.ActiveSelf && !spotlight.Enabled;

    /// <summary>
    /// Asks each shown model for the same subdued or proud pose that ApplyPortraits gave it, so
    /// both must go through IsSubdued.
    /// </summary>
    public bool PortraitPosesReady
        => ParticipantCount > 0 && Array.TrueForAll(slots, slot => !slot.IsShown || slot.Visual.ResultPortraitReady(IsSubdued(slot)));

    public int DownedParticipantCount => slots.Count(static slot => slot.IsShown && slot.IsDowned);

    public void Initialize(UiImage image)
    {
        stageRoot = Scene.Create("RESULT 3D PARTY VICTORY STAGE", Owner);
        stageRoot.LocalPosition = new(0f, -Depth, 0f);
        // Must be set before the camera and the lights are added, as StageParts makes their layer
        // masks from the parent's layer at that moment.
        stageRoot.Layer = VictoryLayer;
        stageRoot.ActiveSelf = false;
        // The small one is as high as the heroes' previews: for another kind of height a driver may compile its programs once more.
        var (width, height) = App.IsMobile || App.Graphics.IsSoftware ? (537, 256) : (940, 448);
        image.Texture = new RenderTexture("Result Party Victory Render", width, height);
        image.Color = Color.White;
        image.CatchesPointer = false;

        foreach (var role in HeroRoleCatalog.All)
        {
            // The id serves as index here and in Places, so the role ids have to be 0, 1 and 2 as
            // long as there are three places.
            slots[(int)role.Id] = BuildSlot(role);
        }

        BuildCrown();
        camera = StageParts.AddCamera(stageRoot, "Result Party Victory Camera", new(0.008f, 0.014f, 0.042f), fieldOfView: 28f, far: 14f,
            image.Texture);
        StageParts.Aim(camera, new(0f, 2.6f, 10f), new(0f, 1.5f, 0f));
        air = StageAir.Add(stageRoot, new(0f, 0.9f, -1.6f), 6.5f);
        spotlight = StageParts.AddSpot(stageRoot, "MVP Gold Spotlight", new(0f, 4.2f, 2.4f), new(0f, 0.8f, 0f), angle: 30f, range: 12f);
        (spotlight.Color, spotlight.Intensity) = (new(1f, 0.83f, 0.55f), 3.2f);
        // Comes last because it paints every pedestal and colours the air, which must exist by
        // then. Nobody is crowned yet, so PlaceCrown does nothing.
        ApplyHighlights();
    }

    /// <summary>Puts the participants on the pedestals, in their order. There is room for three.</summary>
    public void SetPartyMembers(ResultPartyMemberSnapshot[]? members)
    {
        // Null leaves the party as it stands, whereas an empty array clears the stage.
        if (members == null)
            return;
        // Reset before the loop, since ParticipantCount is also the index of the next free slot.
        NamedParticipants = ParticipantMask = ParticipantCount = 0;
        partyHasChanged = true;
        foreach (var member in members)
        {
            // Those who did not take part use up no slot. Participants after the third are left
            // out of the counts and the mask as well.
            if (!member.IsParticipant || ParticipantCount == slots.Length)
                continue;
            var slot = slots[ParticipantCount];
            ParticipantMask |= 1 << (int)member.Role;
            NamedParticipants += string.IsNullOrWhiteSpace(member.DisplayName) ? 0 : 1;
            ParticipantCount++;

            slot.Pivot.ActiveSelf = true;
            // Dressing is skipped when role and cosmetic are unchanged, so a repeated call with
            // the same party keeps its models.
            if (slot.Role.Id != member.Role || slot.Visual.CosmeticId != member.Cosmetic)
                Dress(slot, HeroRoleCatalog.Get(member.Role), member.Cosmetic);
            (slot.ParticipantId, slot.IsDowned) = (member.ParticipantId, member.IsDowned);
            // Has to follow the assignment of IsDowned, which IsSubdued reads.
            slot.Visual.SetResultPortrait(IsSubdued(slot));
        }

        // The slots left over are hidden: with two participants, only the slot at index 2.
        foreach (var slot in slots.AsSpan(ParticipantCount))
            (slot.Pivot.ActiveSelf, slot.IsDowned) = (false, false);
        // Old answers about a rematch must not colour new members. This also repaints the
        // pedestals for the new party.
        ClearParticipantStatuses();
    }

    /// <summary>
    /// Defeat puts out the spotlight and hides the crown. A later victory lights the spotlight
    /// again at once, but the crown stays hidden until SetMvpParticipant is called.
    /// </summary>
    public void SetOutcome(bool victory)
    {
        if (this.victory == victory)
            return;
        this.victory = victory;
        spotlight.Enabled = victory;
        if (!victory)
            crown.ActiveSelf = false;
        ApplyPortraits();
        ApplyHighlights();
    }

    public void SetVisible(bool value)
    {
        if (visible == value)
            return;
        stageRoot.ActiveSelf = visible = value;
        if (value)
            ApplyPortraits();
    }

    /// <summary>Crowns a member: the one with the id, else one of the role, else the first.</summary>
    public void SetMvpParticipant(string participantId, HeroRoleId role)
    {
        // A defeat crowns nobody, and the request isn't remembered: call this again after the
        // outcome turns to victory.
        if (!victory)
            return;
        if (!Enum.IsDefined(role))
            role = HeroRoleId.Ridu;
        // Lets callers repeat the same choice at no cost. MvpSpotlightReady is part of the test so
        // that a crown hidden by a defeat comes back.
        if (role == mvpRole && participantId == mvpParticipantId && MvpSpotlightReady && !partyHasChanged)
            return;
        (mvpRole, mvpParticipantId) = (role, participantId);
        // FindMvp reads the role and id just stored, so they have to be assigned first. It finds
        // nobody only when no slot is shown.
        crowned = FindMvp();
        if (crowned == null)
            return;

        partyHasChanged = false;
        // As a child of the pivot the crown sways and grows with its wearer; PlaceCrown then sets
        // its height.
        crown.SetParent(crowned.Pivot);
        crown.LocalScale = new(0.62f);
        crown.ActiveSelf = true;
        var place = crowned.Pivot.LocalPosition;
        StageParts.Aim(spotlight, place + new Vector3(0f, 4.1f, 2.2f), place + new Vector3(0f, 0.82f, 0f));
        ApplyHighlights();
    }

    public void SetMvpRole(HeroRoleId role) => SetMvpParticipant("", role);

    /// <summary>Brings the member forward whom the player looks at.</summary>
    public void FocusParticipant(string? participantId)
    {
        // An empty id means that nobody is in focus. The id outlives a change of party and applies
        // again to a member who carries it.
        focusedParticipantId = participantId ?? "";
        ApplyHighlights();
    }

    /// <summary>Shows in the pedestal's colour whether a member comes along into the next run.</summary>
    public void SetParticipantStatus(string participantId, RematchParticipantState state, Color color)
    {
        // An unknown id, or one whose slot is hidden, is ignored.
        if (Find(participantId) is not { } slot)
            return;
        (slot.Status, slot.StatusColor) = (state, color);
        ApplyHighlights();
    }

    public void ClearParticipantStatuses()
    {
        // Clear has an alpha of 0, which tells ApplyHighlights to fall back to the colours of
        // crown, focus and role.
        foreach (var slot in slots)
            (slot.Status, slot.StatusColor) = (RematchParticipantState.Left, Color.Clear);
        ApplyHighlights();
    }

    protected override void Step(float dt)
    {
        if (!visible || !victory)
            return;
        var time = Clock.UnscaledTime;
        // Each hero turns up to 5 degrees either way, once in about 13 seconds (2π / 0.48). The
        // 0.8 radians between neighbours keep them from moving in step.
        for (var i = 0; i < slots.Length; i++)
            slots[i].Pivot.LocalRotation = Rotations.Euler(0f, 5f * (float)Math.Sin(0.8 * i + 0.48 * time), 0f);
        // Follows the turning of the pivots, because the head that the crown sits over has just
        // moved with them.
        PlaceCrown();
        crown.LocalRotation = Rotations.Euler(0f, (float)(42 * time % 360), 0f);
    }

    /// <summary>
    /// The stage made this texture in Initialize and gives it back here, so the image must not be
    /// drawn with it afterwards.
    /// </summary>
    protected override void Destroyed() => camera.Target!.Dispose();

    private Slot BuildSlot(HeroRoleDefinition role)
    {
        var place = Places[(int)role.Id];
        var pivot = Scene.Create($"{role.DisplayName} Result Victory Pivot", stageRoot);
        pivot.LocalPosition = place;
        var visual = Scene.Create<CharacterVisual>($"{role.DisplayName} Result Victory Model", pivot);
        visual.IsStaged = true;
        var size = new Vector3(1.3f, 0.055f, 1.3f);
        // The pedestal's middle lies at -0.4 - 0.055 - 0.008 = -0.463 and its top 0.055 higher, at
        // -0.408: just under the soles, which stand at -0.4.
        var slot = new Slot
        {
            Pivot = pivot,
            Visual = visual,
            Role = role,
            Pedestal = StageParts.AddPedestal(pivot, $"{role.DisplayName} Victory Pedestal", Vectors.Up * (Floor - size.Y - 0.008f), size),
        };
        Dress(slot, role, cosmetic: null);
        visual.SetResultPortrait(subdued: false);

        // Hangs on the stage and not on the pivot, so the light keeps still while the hero turns
        // or grows.
        var key = StageParts.AddSpot(stageRoot, $"Member {(int)role.Id + 1} Key", place + new Vector3(-0.65f, 2.6f, 3.2f),
            place + new Vector3(0f, 0.85f, 0f), angle: 64f, range: 6f);
        (key.Color, key.Intensity, key.InnerSpotAngle) = (new(0.92f, 0.95f, 1f), 5.5f, 44f);
        return slot;
    }

    private static void Dress(Slot slot, HeroRoleDefinition role, PellwickCosmeticId? cosmetic)
    {
        // The order matters: Stand measures the soles of the body that Configure has just set.
        // Soles at -0.9 would be raised by 0.5 to reach the floor at -0.4.
        slot.Role = role;
        slot.Visual.Configure(role, cosmetic);
        slot.Visual.Owner.SetLayer(VictoryLayer);
        StageParts.Stand(slot.Visual, Floor);
    }

    private void BuildCrown()
    {
        crown = Scene.Create("MVP Ascendant Crown", stageRoot);
        crown.ActiveSelf = false;
        AddPart("MVP Crown Halo", CrownBand, Vector3.Zero, Quaternion.Identity, Vector3.One);
        foreach (var place in RingPlace.All(5))
            AddPart("MVP Crown Ray", CrownRay, place.At(0.37f, 0.06f), Rotations.Euler(0f, -place.Degrees, -18f), new(0.5f, 1f, 1f));

        void AddPart(string name, Mesh mesh, Vector3 place, Quaternion turn, Vector3 size)
        {
            // The cylinder is only a start: its mesh is replaced by the band or the ray on the
            // next step.
            var part = StageParts.AddShape(crown, name, Primitive.Cylinder, place, size);
            (part.Mesh, part.Owner.LocalRotation) = (mesh, turn);
            RuntimeMaterials.ApplyGlow(part, new(1f, 0.72f, 0.2f), 0f);
            ref var values = ref part.Material.Values;
            (values.Emission, values.Smoothness, values.RimStrength) = (new(0.5f, 0.3f, 0.04f), 0.35f, 0.08f);
        }
    }

    private Slot? Find(string participantId) => Array.Find(slots, slot => slot.IsShown && slot.ParticipantId == participantId);

    /// <summary>
    /// Tries the id, then the role, then whoever is shown first. An id that matches nobody
    /// therefore still crowns a member of the given role.
    /// </summary>
    private Slot? FindMvp()
        => (string.IsNullOrWhiteSpace(mvpParticipantId) ? null : Find(mvpParticipantId))
            ?? Array.Find(slots, slot => slot.IsShown && slot.Role.Id == mvpRole) ?? Array.Find(slots, static slot => slot.IsShown);

    private int CountStatus(RematchParticipantState state) => slots.Count(slot => slot.Status == state);

    /// <summary>
    /// After a defeat all bow their heads; after a victory only those who were down.
    /// </summary>
    private bool IsSubdued(Slot slot) => !victory || slot.IsDowned;

    private void ApplyPortraits()
    {
        foreach (var slot in slots)
            if (slot.IsShown)
                slot.Visual.SetResultPortrait(IsSubdued(slot));
    }

    private void ApplyHighlights()
    {
        air.Color = victory ? Gold : Grief;
        foreach (var slot in slots)
        {
            var isMvp = victory && slot.IsShown
                && (string.IsNullOrWhiteSpace(mvpParticipantId) ? slot.Role.Id == mvpRole : slot.ParticipantId == mvpParticipantId);
            var isFocused = slot.IsShown && focusedParticipantId != "" && slot.ParticipantId == focusedParticipantId;
            // Focus wins over the crown in size, but the crown wins in glow below: a crowned
            // member in focus has scale 1.32 and emission 0.18.
            slot.Pivot.LocalScale = new(isFocused ? 1.32f : isMvp ? 1.08f : 0.94f);

            var accent = slot.Role.AccentColor;
            // The first that applies counts: a visible status colour, then gold for the best, then
            // a lighter accent for focus, then the slightly darkened accent.
            var color = slot.StatusColor.A > 0f ? slot.StatusColor
                : isMvp ? Color.Lerp(accent, Gold, 0.55f)
                : isFocused ? accent.Lighten(0.34f)
                : Color.Lerp(accent, Color.Black, 0.08f);
            // The stone gets 24% of the colour, while the line of light gets it in full. Alpha is
            // put back to 1, whatever the status colour brought along.
            StageParts.PaintPedestal(slot.Pedestal, (color * PedestalTint).WithAlpha(1f), color);
            slot.Pedestal.Material.Glows = true;
            ref var values = ref slot.Pedestal.Material.Values;
            values.Emission = color * (isMvp ? MvpPedestalEmission : isFocused ? FocusedPedestalEmission : PedestalEmission);
            (values.Smoothness, values.RimStrength) = (0.18f, 0.06f);
        }

        // The new scales have moved the heads, so the crown is set again without waiting for the
        // next step.
        PlaceCrown();
    }

    private void PlaceCrown()
    {
        // Works in world space, so the pivot's scale doesn't disturb it. With a presentation
        // height of 1.5 the crown sits 0.36 above the head position.
        if (victory && crowned != null)
            crown.Position = crowned.Visual.PresentationHeadPosition + Vectors.Up * (0.24f * crowned.Visual.PresentationHeight);
    }

    /// <summary>A pedestal, and who stands on it.</summary>
    private sealed class Slot
    {
        public required SceneObject Pivot { get; init; }
        public required CharacterVisual Visual { get; init; }
        public required MeshRenderer Pedestal { get; init; }
        public required HeroRoleDefinition Role { get; set; }
        public string ParticipantId { get; set; } = "";
        public bool IsDowned { get; set; }
        public RematchParticipantState Status { get; set; }
        public Color StatusColor { get; set; }
        /// <summary>
        /// Reads the pivot's own switch, so a slot counts as shown even while the whole stage is
        /// hidden.
        /// </summary>
        public bool IsShown => Pivot.ActiveSelf;
    }
}
