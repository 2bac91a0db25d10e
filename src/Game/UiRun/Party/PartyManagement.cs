namespace Pellwicks.Tovrin.UiRun;

/// <summary>The buttons that the party panel has while the menu is open: ready, lock, hand over, remove.</summary>
internal sealed class PartyManagement
{
    public const float RowHeight = 42f;

    private const int Guests = NetworkSessionLauncher.MaximumPlayers - 1;
    private const float ButtonWidth = 138f;
    private const float DoubleClickSeconds = 0.5f;

    private static readonly Color LockColor = new(0.24f, 0.34f, 0.5f);
    private static readonly Color TransferColor = new(0.38f, 0.27f, 0.56f);

    private readonly UiButton partyLockButton, partyTransferButton;
    private readonly UiLabel partyReadyText, partyLockText, partyTransferText;
    private readonly UiButton[] partyKickButtons = new UiButton[Guests];
    private readonly (ulong Client, double Since)[] partyKickTargets = new (ulong, double)[Guests];

    public PartyManagement(UiRect panel, FocusKeeper focus)
    {
        ReadyButton = Button("Party Ready", "", static session => session.SetLocalReady(!session.IsLocalReady), out partyReadyText);
        partyLockButton = Button("Lobby Lock", "", static session => session.ToggleLobbyLock(), out partyLockText);
        partyTransferButton = Button("Host Transfer", "", ToggleHostTransfer, out partyTransferText);
        for (var i = 0; i < Guests; i++)
        {
            var index = i;
            partyKickButtons[i] = Button($"Remove Player {i + 1}", "내보내기", session =>
            {
                var (client, since) = partyKickTargets[index];
                if (session.Clock.UnscaledTime - since > DoubleClickSeconds) // whoever has just moved up under the pointer is not meant
                    session.KickPartyMember(client);
            }, out var label);
            SetButtonColor(partyKickButtons[i], new(0.5f, 0.18f, 0.23f));
            label.FontSize = 14;
        }

        UiButton Button(string name, string text, Action<NetworkSessionLauncher> action, out UiLabel label)
        {
            var button = SessionStrip.CreateSessionButton(name, panel, text, LockColor, action);
            label = button.Owner.GetInChildren<UiLabel>()!;
            button.TakesDoubleClicks = false; // or a double click would leave the player unready, and the room open
            focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    public UiButton ReadyButton { get; }

    public void Show(NetworkSessionLauncher session, bool isShown)
    {
        ReadyButton.Owner.ActiveSelf = partyLockButton.Owner.ActiveSelf = isShown;
        partyTransferButton.Owner.ActiveSelf = isShown && session.IsHost;
        if (!isShown)
            return;
        partyReadyText.Text = session.IsLocalReady ? "준비 완료 ✓" : "준비하기";
        SetButtonColor(ReadyButton, session.IsLocalReady ? new(0.16f, 0.58f, 0.42f) : new(0.48f, 0.2f, 0.24f));
        partyLockButton.IsInteractable = session.CanManageParty;
        partyLockText.Text = session.IsLobbyLocked ? "방 잠김" : "방 잠그기";
        SetButtonColor(partyLockButton, session.IsLobbyLocked ? new(0.58f, 0.22f, 0.25f) : LockColor);
        partyTransferButton.IsInteractable = session.HasHostMigrationPlan || session.CanTransferHost;
        partyTransferText.Text = session.HasHostMigrationPlan ? "위임 취소" : "방장 위임";
        SetButtonColor(partyTransferButton, session.HasHostMigrationPlan ? new(0.58f, 0.22f, 0.32f) : TransferColor);
    }

    /// <summary>From left to right, as the arrows lead.</summary>
    public void Layout(float top)
    {
        var x = 14f;
        foreach (var button in (ReadOnlySpan<UiButton>)[ReadyButton, partyLockButton, partyTransferButton])
        {
            button.Rect.Place(TopLeft, new(x, -top), new(ButtonWidth, 34f));
            x += ButtonWidth + 8f;
        }
    }

    /// <summary>Puts a remove button beside a guest's row.</summary>
    public void OfferKick(NetworkSessionLauncher session, int index, ulong client, UiRect row)
    {
        if (partyKickTargets[index].Client != client)
            partyKickTargets[index] = (client, session.Clock.UnscaledTime);
        partyKickButtons[index].Owner.ActiveSelf = true;
        partyKickButtons[index].IsInteractable = session.CanKickPartyMember(client);
        partyKickButtons[index].Rect.Place(TopRight, new(-10f, row.AnchoredPosition.Y - 5f), new(80f, 32f));
    }

    public void HideKicksFrom(int index)
    {
        for (; index < Guests; index++)
            partyKickButtons[index].Owner.ActiveSelf = false;
    }

    /// <summary>Every way out of the panel leads to the menu's resume button.</summary>
    public void ConfigurePartyPauseNavigation(UiSelectable resume)
    {
        UiSelectable? locking = Usable(partyLockButton), transfer = Usable(partyTransferButton);
        var firstKick = Usable(partyKickButtons[0]) ?? Usable(partyKickButtons[1]);
        var secondKick = firstKick == partyKickButtons[0] ? Usable(partyKickButtons[1]) : null;

        //                                 up           down                  left                    right
        SetExplicitNavigation(ReadyButton, resume,      firstKick ?? resume,  resume,                 locking ?? transfer ?? resume);
        SetExplicitNavigation(locking,     resume,      firstKick ?? resume,  ReadyButton,            transfer ?? resume);
        SetExplicitNavigation(transfer,    resume,      firstKick ?? resume,  locking ?? ReadyButton, resume);
        SetExplicitNavigation(firstKick,   ReadyButton, secondKick ?? resume, resume,                 ReadyButton);
        SetExplicitNavigation(secondKick,  firstKick,   resume,               resume,                 ReadyButton);

        static UiSelectable? Usable(UiButton button) => IsUsable(button) ? button : null;
    }

    private static void ToggleHostTransfer(NetworkSessionLauncher session)
    {
        if (session.HasHostMigrationPlan)
            session.CancelHostTransfer();
        else
            session.BeginHostTransfer();
    }
}
