/*
 * Lists the members of a network session with a title line, and adds buttons for readiness and
 * kicks while the pause menu is open. Watch and LateRefresh both lead to UpdatePartyPanel, which
 * decides visibility and writes the title each time, but rebuilds the rows only when they are due.
 * A rebuild collects the members, stacks their rows downwards, and sizes the panel from the
 * result. PartyHudPlacement then moves the panel clear of the fight and decides how strong its
 * backdrop is.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>The players of a session, in the upper right corner: how they are, and in the menu what may be decided about them.</summary>
public sealed class PartyHud : ScreenPanel
{
    /// <summary>The part of the screen's width that the right column may take beside the hero choice.</summary>
    public const float ColumnShare = 0.34f;

    private const int Seats = NetworkSessionLauncher.MaximumPlayers;
    private const float RowRefreshSeconds = 0.1f;
    private const float KickColumnWidth = 82f;

    private readonly PartyHudRow[] partyHudRows = new PartyHudRow[Seats];
    /// <summary>
    /// Only the first PartyHudVisibleMembers entries are current; those behind them may be left
    /// from an earlier count.
    /// </summary>
    private readonly CoopNetworkPlayer[] members = new CoopNetworkPlayer[Seats];
    private readonly UiRect place; // among the other panels
    private readonly UiLabel partyTitleText;
    private readonly PartyManagement management;

    private double nextRowRefresh; // on the unscaled clock
    /// <summary>
    /// The state at the last update. A difference from the present state makes the rows due at
    /// once.
    /// </summary>
    private bool wasManaging, isSlim;

    public PartyHud(TovrinRuntimeUi ui) : base(ui)
    {
        place = OverlayCanvas.CreateLayer("Party Place", SafeRoot);
        Root = CreatePanel("Network Party", place, new(0.025f, 0.035f, 0.1f, 0.86f));
        Root.Place(TopRight, Vector2.Zero, Vector2.One); // the rows give it its size
        partyTitleText = CreateText("Title", Root, 15, TextAlignment.MiddleLeft, new(0.62f, 0.82f, 1f));
        ((LocalizedUiText)partyTitleText).HorizontalGeometryInset = 6f;
        for (var i = 0; i < Seats; i++)
            partyHudRows[i] = new(Root, i);
        management = new(Root, ui.Focus);
        Placement = new(ui, Root);
        Root.Owner.ActiveSelf = false;
    }

    public PartyHudPlacement Placement { get; }

    /// <summary>Rows that show a player right now.</summary>
    public int PartyHudVisibleMembers { get; private set; }

    /// <summary>Where the arrows lead from the menu. None while the panel has no buttons.</summary>
    public UiButton? FirstControl => IsUsable(management.ReadyButton) ? management.ReadyButton : null;

    /// <summary>
    /// Settings opened over the menu hide the management controls as well.
    /// </summary>
    private bool IsManaging => Ui.Pause.IsOpen && !Ui.Settings.IsOpen;

    public override void Watch()
    {
        Ui.Pause.TakeIn(Root, place);
        UpdatePartyPanel();
    }

    public override void LateRefresh()
    {
        Ui.Pause.TakeIn(Root, place);
        // Watch has already stored the state for this frame, so this runs only if the menu opened
        // or closed since.
        if (IsManaging != wasManaging)
            UpdatePartyPanel(); // the buttons follow the menu in the same frame
        if (!Root.Owner.ActiveSelf)
            return;
        Placement.RefreshPartyEncounterAvoidance(PartyHudVisibleMembers);
        ShowBackdrops(Placement.Backdrop);
        if (IsShown(Ui.Pause.Root))
            management.ConfigurePartyPauseNavigation(Ui.Pause.DefaultControl!);
    }

    private void UpdatePartyPanel()
    {
        // A session that is reconnecting still counts, so the panel does not vanish while the
        // connection is restored.
        var session = NetworkSession is { IsRunning: true } or { IsReconnecting: true } ? NetworkSession : null;
        var defeat = NetworkExpeditionState.Active is { PartyDefeatSignalVisible: true } party
            ? PartyHudText.Defeat(party.PartyDefeatState.Phase, party.PartyDefeatState.RescuerName.ToString(), party.PartyDefeatGraceRemaining)
            : "";
        // Must be worked out before the stored state and the panel's visibility are overwritten
        // below. A hidden panel is due, so it does not open with old rows.
        var isDue = IsManaging != wasManaging || Placement.IsOverCrampedFight != isSlim || !Root.Owner.ActiveSelf
            || Clock.UnscaledTime >= nextRowRefresh;
        (wasManaging, isSlim) = (IsManaging, Placement.IsOverCrampedFight);

        // During the hero choice other screens cover the panel; otherwise the hero's intro and the
        // end of the run do. The open menu overrides both, but a boss presentation hides the panel
        // even then.
        var isCovered = Game.ChoosingHero ? Ui.Hub.IsOpen || Ui.Showcase.IsOpen || Ui.Settings.IsOpen
            : Game.IsHeroIntroPlaying || Game.HasEnded;
        Root.Owner.ActiveSelf = session != null && (IsManaging || !isCovered) && !Game.IsBossPresentationPlaying;
        if (session == null || !Root.Owner.ActiveSelf)
            return;

        var title = isSlim
            ? FrameText.Of($"협동 파티 {session.ConnectedPlayers}/{Seats} · {session.Diagnostics.ShortSummary}")
            : FrameText.Of($"협동 파티 {session.ConnectedPlayers}/{Seats}  ·  {session.NetworkDiagnosticsSummary}");
        // The title is written on each update, not just with the rows, so that a defeat countdown
        // does not lag.
        partyTitleText.SetText(defeat.IsEmpty ? title : FrameText.Of($"{defeat}  //  {title}"));
        management.Show(session, IsManaging);
        if (!isDue)
            return;
        nextRowRefresh = Clock.UnscaledTime + RowRefreshSeconds;
        CollectMembers();
        RefreshRows(session);
        Placement.RefreshPartyEncounterAvoidance(PartyHudVisibleMembers); // others lay themselves out around it
    }

    /// <summary>The player's own hero stands first.</summary>
    private void CollectMembers()
    {
        // Two passes over the active players, own heroes first and then the others, each in its
        // existing order. Players beyond the number of seats are left out.
        PartyHudVisibleMembers = 0;
        foreach (var isOwn in (ReadOnlySpan<bool>)[true, false])
            foreach (var member in CoopNetworkPlayer.ActivePlayers)
                if (member.IsSpawned && member.IsOwner == isOwn && PartyHudVisibleMembers < Seats)
                    members[PartyHudVisibleMembers++] = member;
    }

    private void RefreshRows(NetworkSessionLauncher session)
    {
        var (margin, rowWidth) = isSlim ? (6f, PartyHudRow.SlimWidth) : (14f, PartyHudRow.FullWidth);
        partyTitleText.FontSize = Maths.RoundToInt((isSlim ? 14f : 15f) + (isSlim ? 1f : 2f) * Placement.Narrowness);
        // The running height from the panel's top. Each part returns where it ends, and the next
        // one starts there.
        var top = isSlim
            ? LayoutStatusLine(partyTitleText, margin, 3f, rowWidth, 22f, 2f) + 1f
            : LayoutStatusLine(partyTitleText, margin, 8f, rowWidth, 24f, 2f) + 6f;
        // Runs whether or not the buttons are shown; only while managing does their row take up
        // height.
        management.Layout(top);
        if (IsManaging)
            top += PartyManagement.RowHeight;

        var kicks = 0;
        for (var i = 0; i < Seats; i++)
        {
            var (row, isTaken) = (partyHudRows[i], i < PartyHudVisibleMembers);
            // The first row stays even without a player, to say that the party is connecting or
            // recovering. In the menu all seats are shown, empty ones too.
            row.Root.Owner.ActiveSelf = isTaken || i == 0 || IsManaging;
            if (!row.Root.Owner.ActiveSelf)
                continue;
            if (isTaken)
                row.ShowMember(members[i], isSlim);
            else
                row.ShowEmptySeat(i == 0 && (session.IsReconnectingToParty || session.IsRecoveryInputLocked));
            top = row.Layout(new(margin, top), Placement.Narrowness, isSlim) + (isSlim ? 3f : 5f);
            // Only the host may remove players, and not itself. Kicks are numbered by button and
            // not by row: with the host in row 0, the member in row 1 gets button 0.
            if (isTaken && IsManaging && session.IsHost && !members[i].IsOwner && kicks < Seats - 1)
                management.OfferKick(session, kicks++, members[i].OwnerClientId, row.Root);
        }

        // Hides the buttons left over from a time when more members could be kicked.
        management.HideKicksFrom(kicks);
        // The width grows by 82 only if a kick is offered. The height ends at the last row, its
        // gap and half a margin.
        Root.Size = new(rowWidth + 2f * margin + (kicks > 0 ? KickColumnWidth : 0f), top + margin * 0.5f);
    }

    private void ShowBackdrops(PartyBackdrop backdrop)
    {
        // The closer the panel comes to something the player must see, the fainter it gets: 0.24
        // over a warning, 0.48 over a body, 0.86 elsewhere. Rows stay a little stronger than the
        // panel to remain readable.
        var (panel, rows) = backdrop switch
        {
            PartyBackdrop.OverWarning => (0.24f, 0.34f),
            PartyBackdrop.OverBody => (0.48f, 0.58f),
            _ => (0.86f, 0.95f),
        };
        var image = Root.Get<UiImage>()!;
        image.Color = image.Color.WithAlpha(panel);
        // Rows without a member keep 0.75 whatever lies behind them.
        for (var i = 0; i < Seats; i++)
            partyHudRows[i].Opacity = i < PartyHudVisibleMembers ? rows : 0.75f;
    }
}
