namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The overlay over the game's view: the boss, announcements, health bars, names, and signs at the edge for what lies outside.
/// It runs its pieces in a fixed order, and they keep clear of every panel that is registered here.
/// </summary>
public sealed class TovrinWorldUi : Component
{
    private const int RecoveryNoticePasses = 4;

    private static readonly Vector2 RecoveryNoticePlace = new(-28f, -190f);

    private TovrinGame game = null!;
    private SweepGuidance sweep = null!;
    private AnnouncementLine announcement = null!;
    private AudioSubtitle subtitle = null!;
    private DefeatConfirmation defeats = null!;
    private EncounterColumn encounter = null!;
    private EnemyBars enemyBars = null!;
    private TargetCaption caption = null!;
    private EdgeSigns edgeSigns = null!;
    private Action? refreshConnectionNoticeLayout;
    private Action? refreshRecoveryNoticeLayout;

    /// <summary>How many pixels a unit of the overlay takes.</summary>
    public float EncounterCanvasScale => Canvas.Scale;

    /// <summary>The overlay shows, and no boss cutscene takes its place.</summary>
    public bool IsOverFight => Canvas.Root.Owner.IsActive && !game.IsBossPresentationPlaying;

    internal OverlayCanvas Canvas { get; private set; } = null!;
    internal CompanionLabels CompanionLabels { get; private set; } = null!;
    internal LocalHeroLocator LocalHeroLocator { get; private set; } = null!;

    private HudRegistry Hud => Canvas.Hud;

    /// <summary>No choice, cutscene or menu lies over the fight.</summary>
    private bool IsFightSeen => game.IsFightOn && NetworkSessionLauncher.Active is not { IsRecoveryInputLocked: true };

    /// <summary>The pieces are drawn in the order in which they are built here.</summary>
    public void Initialize(TovrinGame targetGame, UiRect targetSafeRoot, UiFont? targetFont)
    {
        game = targetGame;
        Canvas = new(game, targetSafeRoot, targetFont);
        enemyBars = new(Canvas);
        sweep = new(Canvas);
        announcement = new(Canvas, sweep);
        subtitle = new(Canvas, sweep);
        caption = new(Canvas, enemyBars);
        defeats = new(Canvas);
        encounter = new(Canvas, sweep, announcement);
        LocalHeroLocator = new(Canvas);
        CompanionLabels = new(Canvas);
        edgeSigns = new(Canvas, sweep);
        CombatFeedback.EnemyWarningRaised += subtitle.OnEnemyWarningAudio;
        game.EnemyDefeated += OnEnemyDefeated;
    }

    /// <summary>Keeps labels and signs off a panel.</summary>
    public void RegisterEdgeGuidanceHud(UiRect? hud) => Hud.Register(HudKind.Panel, hud);

    public void RegisterCombatStatusHud(UiRect hud) => Hud.Register(HudKind.Status, hud);

    public void RegisterPartyHud(UiRect hud) => Hud.Register(HudKind.Panel | HudKind.Party, hud);

    /// <param name="direction">Where the marker points on the screen right now.</param>
    public void RegisterReviveDirectionHud(UiRect hud, Func<Vector2> direction) => edgeSigns.RegisterReviveMarker(hud, direction);

    /// <param name="refreshLayout">Lays the notice out before the signs look for their places.</param>
    public void RegisterConnectionNoticeHud(UiRect hud, Action refreshLayout)
    {
        RegisterEdgeGuidanceHud(hud);
        refreshConnectionNoticeLayout = refreshLayout;
    }

    /// <inheritdoc cref="RegisterConnectionNoticeHud"/>
    public void RegisterRecoveryNoticeHud(UiRect hud, Action refreshLayout)
    {
        RegisterEdgeGuidanceHud(hud);
        refreshRecoveryNoticeLayout = refreshLayout;
    }

    /// <summary>Whether the party's panel lies over the status, the boss or the goal.</summary>
    public bool TryOverlappingPartyHudObstacle(UiRect party, out Rect obstacle)
    {
        obstacle = default;
        return Hud.TryHudRect(party, out var own) && Hud.TryFindOverlap(HudKind.Status | HudKind.Encounter, own, out obstacle);
    }

    public bool OverlapsUrgentEncounterGuidance(Rect candidate) => Hud.Overlaps(HudKind.Urgent, candidate);

    /// <param name="ignoredHud">A registered panel that asks for itself.</param>
    public bool OverlapsEdgeGuidance(Rect candidate, UiRect? ignoredHud = null) => Hud.Overlaps(HudKind.EdgeGuidance, candidate, ignoredHud);

    /// <summary>Pushes the notice down until it lies clear of everything above it.</summary>
    public void PlaceRecoveryNoticeBelowEncounter(UiRect notice)
    {
        if (!notice.Owner.IsActive)
            return;
        notice.AnchoredPosition = RecoveryNoticePlace;
        for (var pass = 0; pass < RecoveryNoticePasses && Hud.TryHudRect(notice, out var own); pass++)
        {
            if (!Hud.TryFindOverlap(HudKind.Status | HudKind.Encounter, own, out var obstacle)
                && !(announcement.BossAttackWarningActive && Hud.TryHudRect(announcement.Rect, out obstacle) && obstacle.Overlaps(own)))
                return;
            notice.AnchoredPosition -= new Vector2(0f, own.Max.Y - obstacle.Y + HudRegistry.Padding);
        }
    }

    /// <summary>Every piece keeps clear of what the earlier ones have placed in this frame.</summary>
    protected override void LateStep(float dt)
    {
        HandleSpecialistRelicVoteInput();
        Canvas.Root.Owner.ActiveSelf = IsFightSeen;
        if (!IsOverFight)
        {
            HideGuidance();
            if (IsFightSeen)
                SuppressCombatHudForFinisher();
            return;
        }

        sweep.Update();
        announcement.Update();
        encounter.Update();
        refreshConnectionNoticeLayout?.Invoke();
        defeats.Update();
        enemyBars.Update();
        subtitle.Update();
        caption.Update();
        CompanionLabels.Update();
        refreshRecoveryNoticeLayout?.Invoke();
        edgeSigns.Update();
        LocalHeroLocator.Update();
    }

    protected override void Destroyed()
    {
        CombatFeedback.EnemyWarningRaised -= subtitle.OnEnemyWarningAudio;
        if (game.Exists())
            game.EnemyDefeated -= OnEnemyDefeated;
    }

    private void OnEnemyDefeated(EnemyAgent enemy, int reward)
    {
        if (enemy is not { IsBoss: true, IsFinalExecutionActive: true }) // an executed boss's shards are told at the end of its cutscene
            defeats.Show(enemy, reward);
    }

    /// <summary>The keys vote also while a menu is open. The directional pad belongs to the menu then.</summary>
    private void HandleSpecialistRelicVoteInput()
    {
        if (NetworkExpeditionState.Active is { SpecialistRelicVote.Active: true } party
            && RelicVoteLine.PressedOffer(App.Input.Keyboard, App.Ui.Selected == null ? PcGamepadSupport.ActiveGamepad : null) is { } offer)
            party.SubmitSpecialistRelicVote(offer);
    }

    /// <summary>Hides what must not reappear as it was.</summary>
    private void HideGuidance()
    {
        edgeSigns.Hide();
        encounter.HideSweepPanel();
        sweep.Cancel();
    }

    /// <summary>A boss cutscene leaves only the announcement on the screen.</summary>
    private void SuppressCombatHudForFinisher()
    {
        announcement.Update();
        encounter.Hide();
        defeats.Hide();
        enemyBars.Hide();
        subtitle.Hide();
        caption.Hide();
        CompanionLabels.Hide();
        LocalHeroLocator.Hide();
    }
}
