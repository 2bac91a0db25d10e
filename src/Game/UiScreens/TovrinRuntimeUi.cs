namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The shell of the screen interface: it builds every panel once, and drives them all in every frame. There is no list of open screens:
/// each <see cref="ScreenPanel"/> finds out from the state of the game, the session and the settings whether it shows.
/// </summary>
public sealed class TovrinRuntimeUi : Component
{
    private const int ScreenOrder = 100;

    private readonly List<ScreenPanel> panels = [];
    private Rect lastSafeArea;
    private (int Width, int Height) lastScreenSize;

    public TovrinGame Game { get; private set; } = null!;
    public MobileCombatInput MobileInput { get; private set; } = null!;
    public UiScreen Layer { get; private set; } = null!;

    /// <summary>Keeps clear of notches and rounded corners. Every panel lies in it.</summary>
    public UiRect SafeRoot { get; private set; } = null!;

    /// <summary>The overlay over the game's view, which keeps clear of the panels registered with it.</summary>
    public TovrinWorldUi WorldUi { get; private set; } = null!;

    /// <summary>The stage that fills the pictures of heroes.</summary>
    public HeroPreviewStage HeroPreviewStage { get; private set; } = null!;

    /// <summary>The fingers play: on a phone, or where somebody wants to see it on a desktop.</summary>
    public bool IsTouchLayout { get; private set; }

    // The panels that others ask or open.
    public FocusKeeper Focus { get; private set; } = null!;
    public CombatStatusPanel Status { get; private set; } = null!;
    public PartyHud Party { get; private set; } = null!;
    public SessionStrip SessionStrip { get; private set; } = null!;
    public InternetModeStrip InternetMode { get; private set; } = null!;
    public InternetRoomPanel InternetRoom { get; private set; } = null!;
    public InvitePanel Invite { get; private set; } = null!;
    public LobbyBrowser Lobbies { get; private set; } = null!;
    public CornerButtons CornerButtons { get; private set; } = null!;
    public RelicVotePanel RelicVote { get; private set; } = null!;
    public StartButtons StartButtons { get; private set; } = null!;
    public HeroSelection HeroSelection { get; private set; } = null!;
    public CharacterShowcase Showcase { get; private set; } = null!;
    public ShowcaseLaunch ShowcaseLaunch { get; private set; } = null!;
    public CosmeticHub Hub { get; private set; } = null!;
    public ResultScreen Result { get; private set; } = null!;
    public SettingsScreen Settings { get; private set; } = null!;
    public DisplayConfirmation DisplayConfirmation { get; private set; } = null!;
    public PauseMenu Pause { get; private set; } = null!;
    public QuitDialog Quit { get; private set; } = null!;
    public HeroIntroOverlay HeroIntro { get; private set; } = null!;
    public ControllerNotice ControllerNotice { get; private set; } = null!;
    public ControllerDiagnosticsStrip ControllerDiagnostics { get; private set; } = null!;
    public TesterConsentDialog Consent { get; private set; } = null!;
    public LanguagePicker Languages { get; private set; } = null!;
    public FontNotices FontNotices { get; private set; } = null!;
    public SelectionMarker Marker { get; private set; } = null!;

    /// <summary>Of the panels that are stacked in the upper left corner, the one below which there is room.</summary>
    public UiRect LowestSessionPanel => IsShown(Invite.Root) ? Invite.Root : IsShown(InternetMode.Root) ? InternetMode.Root : SessionStrip.Root;

    /// <summary>Where the arrows stop between the session strip and the hero choice, if anywhere.</summary>
    public UiButton? ControlBelowSessionStrip => Invite.FirstControl ?? (IsUsable(InternetMode.Button) ? InternetMode.Button : null);

    public void Initialize(TovrinGame targetGame, MobileCombatInput targetInput)
    {
        (Game, MobileInput) = (targetGame, targetInput);
        IsTouchLayout = App.IsMobile || App.Options.HasArgument("-tovrinSpecialistRelicVoteVisualCapture");
        Owner.GetOrAdd<PcGamepadSupport>();
        Layer = Owner.GetOrAdd<UiScreen>();
        (Layer.Order, Layer.ReferenceSize) = (ScreenOrder, UiScaleSettings.ReferenceResolution);
        SafeRoot = CreateRect("Safe Area", Layer);
        ApplySafeArea();
        Build();
        ApplySafeArea();
        App.Ui.FindDefaultControl = Focus.FindDefaultControl;
        UiScaleSettings.Changed += ApplyUiScale;
        PcGamepadSupport.GamepadConnectionChanged += ControllerNotice.HandleGamepadConnectionChanged;
        Refresh(); // a dialog may be opened before the first step
        ShowcaseSelfTest.StartIfAsked(this);
    }

    protected override void Step(float dt)
    {
        if (App.Screen.SafeArea != lastSafeArea || (App.Screen.Width, App.Screen.Height) != lastScreenSize)
            ApplySafeArea();
        var pad = PcGamepadSupport.PollActiveGamepad();
        Focus.RouteInput(pad);
        foreach (var panel in panels)
            panel.Watch();
        Refresh();
        Focus.Maintain();
    }

    protected override void LateStep(float dt)
    {
        foreach (var panel in panels)
            panel.LateRefresh();
    }

    protected override void FocusChanged(bool focused)
    {
        if (!focused)
            DesktopGraphicsSettings.RevertDisplayChange();
        else
            DesktopGraphicsSettings.RefreshDisplayAvailability(force: true);
    }

    protected override void PauseChanged(bool paused)
    {
        if (paused)
            DesktopGraphicsSettings.RevertDisplayChange();
    }

    protected override void TurnedOff()
    {
        ControllerNotice.OpenReconnectGate();
        DesktopGraphicsSettings.RevertDisplayChange();
    }

    protected override void Destroyed()
    {
        PcGamepadSupport.SetUiCombatBlocked(false);
        PcGamepadSupport.GamepadConnectionChanged -= ControllerNotice.HandleGamepadConnectionChanged;
        UiScaleSettings.Changed -= ApplyUiScale;
        App.Ui.FindDefaultControl = null;
    }

    /// <summary>
    /// The one order of the interface, from the bottom to the top: so the panels are drawn and refreshed. The input goes the other way,
    /// from the topmost down. Whatever lies over the fight registers itself with the overlay, which then keeps its signs off it.
    /// </summary>
    private void Build()
    {
        Focus = Add(new FocusKeeper(this, panels));
        WorldUi = Owner.GetOrAdd<TovrinWorldUi>();
        WorldUi.Initialize(Game, SafeRoot, TovrinUiFonts.Body);
        Owner.GetOrAdd<ProtectedCharacterLocatorHud>().Initialize(WorldUi);

        Status = Add(new CombatStatusPanel(this));
        Party = Add(new PartyHud(this));
        WorldUi.RegisterEdgeGuidanceHud(Status.Root);
        WorldUi.RegisterCombatStatusHud(Status.Root);
        Array.ForEach(Status.Events.Callouts, WorldUi.RegisterEdgeGuidanceHud);
        WorldUi.RegisterPartyHud(Party.Root);
        SessionStrip = Add(new SessionStrip(this));
        InternetMode = Add(new InternetModeStrip(this));
        InternetRoom = Add(new InternetRoomPanel(this));
        Lobbies = Add(new LobbyBrowser(this));
        CornerButtons = Add(new CornerButtons(this));
        Add(new InputGuide(this));
        Add(new TouchControls(this));
        RelicVote = Add(new RelicVotePanel(this));
        Add(new ReviveDirectionMarker(this));

        HeroPreviewStage = Owner.GetOrAdd<HeroPreviewStage>();
        HeroPreviewStage.Initialize();
        StartButtons = Add(new StartButtons(this));
        HeroSelection = Add(new HeroSelection(this));
        Showcase = Add(new CharacterShowcase(this));
        Hub = Add(new CosmeticHub(this));
        Add(new BlessingScreen(this));
        Add(new RouteScreen(this));
        Result = Add(new ResultScreen(this));
        HeroIntro = Add(new HeroIntroOverlay(this));
        Add(new RoomTransitionOverlay(this));
        Add(new HostRecoveryOverlay(this)); // below the menu: whoever will not wait can still see the way out

        Pause = Add(new PauseMenu(this));
        Invite = Add(new InvitePanel(this));
        ShowcaseLaunch = Add(new ShowcaseLaunch(this)); // no menu opens while it runs
        Settings = Add(new SettingsScreen(this));
        ControllerNotice = Add(new ControllerNotice(this));
        Quit = Add(new QuitDialog(this));
        DisplayConfirmation = Add(new DisplayConfirmation(this));
        Consent = Add(new TesterConsentDialog(this));
        Languages = Add(new LanguagePicker(this));
        FontNotices = Add(new FontNotices(this));
        ControllerDiagnostics = Add(new ControllerDiagnosticsStrip(this));
        Marker = Add(new SelectionMarker(this));
    }

    private T Add<T>(T panel) where T : ScreenPanel
    {
        panels.Add(panel);
        return panel;
    }

    private void Refresh()
    {
        foreach (var panel in panels)
            panel.Refresh();
    }

    /// <summary>Fits everything to the part of the screen that can be seen.</summary>
    private void ApplySafeArea()
    {
        var (shown, size) = (App.Screen.SafeArea, new Vector2(App.Screen.Width, App.Screen.Height));
        (SafeRoot.AnchorMin, SafeRoot.AnchorMax) = (shown.Min / size, shown.Max / size);
        SafeRoot.SetOffsets(Vector2.Zero, Vector2.Zero);
        (lastSafeArea, lastScreenSize) = (shown, (App.Screen.Width, App.Screen.Height));
        foreach (var panel in panels)
            panel.Layout();
    }

    private void ApplyUiScale()
    {
        Layer.ReferenceSize = UiScaleSettings.ReferenceResolution;
        ApplySafeArea();
    }
}
