/*
 * Turns the hero's survival results and the boss rune and target events of CombatFeedback into one
 * shared text line and two popups. UpdateCombatEvent compares sequence numbers with those last
 * presented, presents what is new, settles which event keeps the line, and then updates wording,
 * colour, fade and popups. The events share combatEventVisibleUntil, and whether one still holds
 * the line is told by comparing the line's text with what it wrote. It has to run continually
 * while anything is visible, because fades, pulses and expiry are computed from the clock on each
 * call.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>What just happened to the hero: one line in the status panel, and a callout below the middle of the screen.</summary>
public sealed class CombatEvents : ScreenPanel
{
    private const float EventLineSeconds = 2.8f;
    private const float HandoffLineSeconds = 2.1f;
    private const float EventLineFadeSeconds = 0.55f;
    private const float RuneResultSeconds = 2.25f;
    private const float SurvivalSeconds = 2.4f;
    private const float FirstPopupOpacity = 0.8f; // to be read from the first frame on

    private static readonly Color HitColor = new(1f, 0.24f, 0.18f);
    private static readonly Color BlockedColor = new(1f, 0.72f, 0.22f);

    private readonly EventPopup bossRuneResult;
    private readonly EventPopup dodgeReward;
    private readonly UiLabel eventLine;
    /// <summary>
    /// Each holds the text its event last put on the line. When the line reads differently,
    /// something else has taken it or it has been cleared.
    /// </summary>
    private readonly TextBuffer lastRenderedSurvivalEvent = new(), lastRenderedHandoff = new();
    private double combatEventVisibleUntil; // all times here are of the unscaled clock
    /// <summary>
    /// Numbers of the events already presented. They start at 0, so the first event needs a number
    /// above 0 to be noticed.
    /// </summary>
    private int lastSurvivalSequence, lastBossRuneResultSequence, lastBossTargetHandoffSequence;
    /// <summary>
    /// -1 matches no frame counted from 0 up, so nothing is restored before the first event.
    /// </summary>
    private long bossRuneResultEventFrame = -1, bossTargetHandoffEventFrame = -1;
    /// <summary>
    /// Kept apart from the shared deadline, which another event may overwrite before the priority
    /// is settled.
    /// </summary>
    private double bossRuneResultEventDeadline, bossTargetHandoffEventDeadline;
    private bool isSurvivalCopyExpired; // the line says that the bonus or the protection is over

    /// <summary>A callout that grows in, stays, and fades.</summary>
    private sealed record EventPopup(UiRect Root, UiGroup Group, UiImage Accent, UiLabel Text, float Height)
    {
        public double VisibleUntil;
        public float WidestText; // since it opened: a countdown must not make the edges tremble

        public bool IsShown => Root.Owner.IsActive;

        /// <summary>
        /// Clearing the width lets a short text get a narrow popup after a long one.
        /// </summary>
        public void Open(double until)
        {
            (VisibleUntil, WidestText) = (until, 0f);
            Root.Owner.ActiveSelf = true;
            Group.Opacity = FirstPopupOpacity;
        }

        public void Hide() => Root.Owner.ActiveSelf = false;
    }

    public CombatEvents(TovrinRuntimeUi ui, UiLabel line) : base(ui)
    {
        eventLine = line;
        dodgeReward = BuildEventPopup("Perfect Dodge Reward Popup", new(0f, -244f), new(510f, 72f), new(0.018f, 0.026f, 0.075f, 0.94f),
            ("Role Accent", new(8f, 54f)), ("Reward Label", 1.05f, true));
        bossRuneResult = BuildEventPopup("Boss Rune Result Popup", new(0f, -205f), new(700f, 76f), new(0.015f, 0.025f, 0.07f, 0.94f),
            ("Result Accent", new(9f, 58f)), ("Result Label", 1.1f, false));
    }

    public UiRect[] Callouts => [dodgeReward.Root, bossRuneResult.Root];

    private bool IsEventLineShown => combatEventVisibleUntil > Clock.UnscaledTime;

    /// <summary>
    /// Holds while no newer handoff waits in CombatFeedback and the line still reads as the handoff
    /// left it. The deadline is not checked here, so callers that care also ask IsEventLineShown.
    /// </summary>
    private bool IsHandoffShown => lastBossTargetHandoffSequence > 0
        && lastBossTargetHandoffSequence == CombatFeedback.LocalBossTargetHandoffSequence && IsOnLine(lastRenderedHandoff.Span);

    /// <summary>
    /// Needs no buffer of its own: the label goes to the line unchanged, so it can be compared with
    /// CombatFeedback directly.
    /// </summary>
    private bool IsBossRuneResultShown => lastBossRuneResultSequence > 0
        && lastBossRuneResultSequence == CombatFeedback.LocalBossRuneResultSequence
        && IsOnLine(CombatFeedback.LastLocalBossRuneResultLabel);

    /// <summary>The name of an attack whose outcome is worth a callout. Others have none.</summary>
    public static string SurvivalActionLabel(NetworkEnemyAction action)
        => action is NetworkEnemyAction.Melee or NetworkEnemyAction.Rune || EnemyAttackTiming.IsBossPattern(action)
            ? CombatHudText.AttackName(action, phaseTwo: false)
            : "";

    /// <summary>Shows every new event once. What came late over the network is shown for as long as it would still be seen.</summary>
    public void UpdateCombatEvent(PlayerHero player)
    {
        // The order of these three checks is a ranking. Each presenter overwrites line and
        // deadline, so the handoff, coming last, wins over the rune result, and that over
        // survival.
        if (player.LastSurvivalSequence > lastSurvivalSequence)
            PresentSurvival(player);
        if (CombatFeedback.LocalBossRuneResultSequence > lastBossRuneResultSequence)
            PresentBossRuneResult();
        if (CombatFeedback.LocalBossTargetHandoffSequence > lastBossTargetHandoffSequence)
            PresentBossTargetHandoff(player);
        // Matters when this method runs again within a frame: a survival event presented on the
        // second call would otherwise keep the line from a handoff shown on the first.
        RestoreSameFrameEventPriority(player);

        RefreshExpiredSurvivalCopy(player);
        // The wording is chosen anew while the line stands, since the hero may fall or be revived
        // meanwhile. Writing through ShowOnLine keeps the buffer equal to the line, so the handoff
        // still counts as shown.
        if (IsEventLineShown && IsHandoffShown)
            ShowOnLine(CurrentBossTargetHandoffLabel(player), lastRenderedHandoff);
        // The line stays opaque until 0.55 seconds are left and then fades evenly: with 0.275
        // left, alpha is 0.5.
        var remaining = (float)(combatEventVisibleUntil - Clock.UnscaledTime);
        eventLine.Color = EventLineColor(player).WithAlpha(Maths.Clamp01(remaining / EventLineFadeSeconds));
        if (remaining <= 0f)
            eventLine.Text = "";
        // The rune popup goes first so that one whose time is up is already hidden when the dodge
        // popup checks for it.
        UpdateBossRuneResultPopup();
        UpdatePerfectDodgeRewardPopup(player);
    }

    /// <summary>A bonus or a protection that the line still promises has ended: the line says so.</summary>
    private void RefreshExpiredSurvivalCopy(PlayerHero player)
    {
        // An empty buffer has to be ruled out separately. It would equal a cleared line, and a
        // late event that was deliberately left blank would then get text.
        if (!IsEventLineShown || player.LastSurvivalSequence != lastSurvivalSequence || lastRenderedSurvivalEvent.Span.IsEmpty
            || !IsOnLine(lastRenderedSurvivalEvent.Span))
            return;
        // Rewrites the line when the state flips, in either direction, and not on every call.
        if (HasSurvivalEnded(player) == isSurvivalCopyExpired)
            return;
        isSurvivalCopyExpired = !isSurvivalCopyExpired;
        ShowOnLine(SurvivalLine(SurvivalFacts.Of(player)), lastRenderedSurvivalEvent);
    }

    private void UpdatePerfectDodgeRewardPopup(PlayerHero player)
    {
        // Hiding is final for this event: the dodge popup does not return when the rune popup
        // closes, as Open runs just for a new survival event.
        if (bossRuneResult.IsShown)
        {
            dodgeReward.Hide(); // both stand at one place, and the boss's rune is the greater danger
            return;
        }

        if (!dodgeReward.IsShown)
            return;
        var remaining = (float)(dodgeReward.VisibleUntil - Clock.UnscaledTime);
        if (remaining <= 0f)
        {
            dodgeReward.Hide();
            return;
        }

        // Rebuilt on each call from the hero's current facts, so the wording follows them while
        // the popup stands.
        dodgeReward.Text.SetText(CombatHudText.SurvivalBanner(SurvivalFacts.Of(player), SurvivalActionLabel(player.LastSurvivalAction)));
        if (!App.IsMobile)
            FitPopup(dodgeReward);
        // Elapsed time is derived from what remains, so a late event joins the animation midway.
        // One that is 1 second old starts at 1.0, with its growth already done.
        Animate(dodgeReward, SurvivalSeconds - remaining, remaining, (0.12f, 0.35f), (0.82f, 0.22f), (0.018f, 9f));
        dodgeReward.Text.Color = dodgeReward.Accent.Color.Lighten(0.38f);
    }

    /// <summary>
    /// Returns the popup hidden, and its group takes no pointer input, so it does not block
    /// controls beneath it. The Y offset from the screen's centre is stored as Height, which
    /// FitPopup uses as the resting position.
    /// </summary>
    private EventPopup BuildEventPopup(string name, Vector2 position, Vector2 size, Color color,
        (string Name, Vector2 Size) accent, (string Name, float LineSpacing, bool IsBold) label)
    {
        var root = CreatePanel(name, SafeRoot, color);
        root.Place(Center, position, size);
        var group = root.Add<UiGroup>();
        (group.Opacity, group.IsInteractable, group.CatchesPointer) = (0f, false, false);
        var bar = CreatePanel(accent.Name, root, Color.White);
        bar.Place(new(0f, 0.5f), new(7f, 0f), accent.Size);
        var text = CreateText(label.Name, root, 19, TextAlignment.MiddleCenter, Color.White);
        (text.Font, text.LineSpacing, text.IsBold) = (TovrinUiFonts.Emphasis, label.LineSpacing, label.IsBold);
        text.Rect.Stretch(10f);
        root.Owner.ActiveSelf = false;
        return new(root, group, bar.Get<UiImage>()!, text, position.Y);
    }

    private void PresentSurvival(PlayerHero player)
    {
        lastSurvivalSequence = player.LastSurvivalSequence;
        isSurvivalCopyExpired = HasSurvivalEnded(player);
        // A negative age counts as 0, or the event would stay longer than its full time.
        var age = MathF.Max(player.LastSurvivalPresentationAge, 0f);
        combatEventVisibleUntil = Clock.UnscaledTime + MathF.Max(EventLineSeconds - age, 0f);
        // An attack result that arrives after its whole display time writes an empty text, which
        // also keeps RefreshExpiredSurvivalCopy from touching it.
        var isLate = player.LastSurvivalAction != NetworkEnemyAction.None && age >= EventLineSeconds;
        ShowOnLine(isLate ? "" : SurvivalLine(SurvivalFacts.Of(player)), lastRenderedSurvivalEvent);

        var isCalledOut = player.LastSurvivalOutcome == NetworkSurvivalOutcome.Dodged || SurvivalActionLabel(player.LastSurvivalAction) != "";
        // The popup's time is shorter than the line's: at an age of 2.5 seconds the line still
        // gets 0.3, the popup nothing. Hiding also matters for results without a callout, because
        // an older popup would go on with the new event's facts in its text.
        if (age >= SurvivalSeconds || !isCalledOut)
        {
            dodgeReward.Hide();
            return;
        }

        dodgeReward.Open(Clock.UnscaledTime + SurvivalSeconds - age);
        dodgeReward.Accent.Color = player.LastSurvivalOutcome switch
        {
            NetworkSurvivalOutcome.Hit => HitColor,
            NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded => BlockedColor,
            _ => player.Role.AccentColor,
        };
    }

    /// <summary>
    /// Adds the attack's name when there is both a line and a name; an empty line stays empty.
    /// </summary>
    private static ReadOnlySpan<char> SurvivalLine(SurvivalFacts hero)
    {
        var line = CombatHudText.SurvivalEvent(hero);
        return !line.IsEmpty && SurvivalActionLabel(hero.Action) is not "" and var action ? FrameText.Of($"{line} · {action}") : line;
    }

    /// <param name="rendered">Keeps the text, to tell later whether another event has taken the line.</param>
    private void ShowOnLine(ReadOnlySpan<char> text, TextBuffer rendered)
    {
        eventLine.SetText(text);
        rendered.Set(text);
    }

    private bool IsOnLine(ReadOnlySpan<char> text) => eventLine.TextSpan.SequenceEqual(text);

    private void PresentBossRuneResult()
    {
        lastBossRuneResultSequence = CombatFeedback.LocalBossRuneResultSequence;
        var age = CombatFeedback.LastLocalBossRuneResultPresentationAge;
        eventLine.SetText(CombatFeedback.LastLocalBossRuneResultLabel);
        // The same moment goes to the shared deadline and to the rune's own, from which
        // RestoreSameFrameEventPriority can bring it back.
        combatEventVisibleUntil = bossRuneResultEventDeadline = Clock.UnscaledTime + MathF.Max(EventLineSeconds - age, 0f);
        bossRuneResultEventFrame = Clock.Frame;

        // A result older than 2.25 seconds opens with no time left and is hidden by
        // UpdateBossRuneResultPopup in the same call.
        bossRuneResult.Open(Clock.UnscaledTime + MathF.Max(RuneResultSeconds - age, 0f));
        bossRuneResult.Text.SetText(FrameText.Of($"{CombatFeedback.LastLocalBossRuneResultTitle}\n{CombatFeedback.LastLocalBossRuneResultLabel}"));
        // Interception is tested first; otherwise a medium haptic selects cyan and any other red.
        // The share is how far the role's accent moves towards that colour: 0.48 leaves slightly
        // more of the role, 0.58 slightly less.
        var (outcome, share) = CombatFeedback.LastLocalBossRuneResultIntercepted ? (new Color(1f, 0.78f, 0.18f), 0.48f)
            : CombatFeedback.LastLocalBossRuneResultHaptic == CombatHaptic.Medium ? (new Color(0.18f, 0.9f, 1f), 0.58f)
            : (new Color(1f, 0.22f, 0.06f), 0.58f);
        bossRuneResult.Accent.Color = Color.Lerp(HeroRoleCatalog.Get(CombatFeedback.LastLocalBossRuneRole).AccentColor, outcome, share);
        bossRuneResult.Text.Color = bossRuneResult.Accent.Color.Lighten(0.42f);
    }

    private void PresentBossTargetHandoff(PlayerHero player)
    {
        lastBossTargetHandoffSequence = CombatFeedback.LocalBossTargetHandoffSequence;
        ShowOnLine(CurrentBossTargetHandoffLabel(player), lastRenderedHandoff);
        // No age is subtracted here, so a handoff gets its full 2.1 seconds from the moment it is
        // presented.
        combatEventVisibleUntil = bossTargetHandoffEventDeadline = Clock.UnscaledTime + HandoffLineSeconds;
        bossTargetHandoffEventFrame = Clock.Frame;
    }

    /// <summary>The boss has let go of a hero that has fallen meanwhile: it waits for help now.</summary>
    private static ReadOnlySpan<char> CurrentBossTargetHandoffLabel(PlayerHero player)
        => player.IsDowned && player.Role.Id == CombatFeedback.LastLocalBossTargetHandoffRole
            && !CombatFeedback.LastLocalBossTargetHandoffAcquired
            ? CombatHudText.RuneTargetHandoffDowned(player.Role.Id)
            : CombatFeedback.LastLocalBossTargetHandoffLabel;

    /// <summary>Of several events in one frame the boss's aim matters most, then what became of its rune.</summary>
    private void RestoreSameFrameEventPriority(PlayerHero player)
    {
        // The sequence check leaves out a handoff that a newer one has already replaced in
        // CombatFeedback.
        if (bossTargetHandoffEventFrame == Clock.Frame && lastBossTargetHandoffSequence == CombatFeedback.LocalBossTargetHandoffSequence)
        {
            ShowOnLine(CurrentBossTargetHandoffLabel(player), lastRenderedHandoff);
            combatEventVisibleUntil = bossTargetHandoffEventDeadline;
        }
        else if (bossRuneResultEventFrame == Clock.Frame && lastBossRuneResultSequence == CombatFeedback.LocalBossRuneResultSequence)
        {
            eventLine.SetText(CombatFeedback.LastLocalBossRuneResultLabel);
            combatEventVisibleUntil = bossRuneResultEventDeadline;
        }
    }

    /// <summary>
    /// The colour follows whichever event's text is on the line, with survival as the fallback. A
    /// target that was let go is paler than one acquired, 0.48 against 0.22.
    /// </summary>
    private Color EventLineColor(PlayerHero player)
    {
        if (IsBossRuneResultShown)
            return HeroRoleCatalog.Get(CombatFeedback.LastLocalBossRuneRole).AccentColor.Lighten(0.28f);
        if (IsHandoffShown)
            return HeroRoleCatalog.Get(CombatFeedback.LastLocalBossTargetHandoffRole).AccentColor
                .Lighten(CombatFeedback.LastLocalBossTargetHandoffAcquired ? 0.22f : 0.48f);
        return player.LastSurvivalOutcome is NetworkSurvivalOutcome.Dodged or NetworkSurvivalOutcome.ReviveProtected
            ? player.Role.AccentColor.Lighten(0.28f)
            : new(0.92f, 0.94f, 1f);
    }

    /// <summary>
    /// The other outcomes grant nothing that can run out, so their wording does not change.
    /// </summary>
    private static bool HasSurvivalEnded(PlayerHero player) => player.LastSurvivalOutcome switch
    {
        NetworkSurvivalOutcome.ReviveProtected => !player.IsReviveProtected,
        NetworkSurvivalOutcome.Dodged => !player.IsPerfectDodgeBonusReady,
        _ => false,
    };

    private void UpdateBossRuneResultPopup()
    {
        if (!bossRuneResult.IsShown)
            return;
        var remaining = (float)(bossRuneResult.VisibleUntil - Clock.UnscaledTime);
        if (remaining <= 0f)
        {
            bossRuneResult.Hide();
            return;
        }

        FitPopup(bossRuneResult);
        Animate(bossRuneResult, RuneResultSeconds - remaining, remaining, (0.1f, 0.28f), (0.88f, 0.18f), (0.012f, 8f));
    }

    /// <summary>Keeps the text readable in a small window, and covers no more of the fight than the text needs.</summary>
    private void FitPopup(EventPopup popup)
    {
        // Font size grows as the canvas shrinks: a scale of 1 gives 16, raised to 19, and a scale
        // of 0.5 gives 32.
        var size = popup.Text.FontSize = (int)Math.Clamp(MathF.Ceiling(16f / WorldUi.EncounterCanvasScale), 19f, 36f);
        popup.WidestText = MathF.Max(popup.WidestText, popup.Text.PreferredWidth);
        // The text plus 72 for margins, up to a cap of 26 font sizes or 700, whichever is greater,
        // and within the safe area less 40. At size 32 the cap is 832.
        popup.Root.Width = MathF.Min(popup.WidestText + 72f, MathF.Min(MathF.Max(26f * size, 700f), SafeRoot.Width - 40f));
        // Leaves room for three lines even when the text has fewer: 77 at size 19, 116 at size 32.
        popup.Root.Height = MathF.Max(3f * size + 20f, MathF.Ceiling(popup.Text.PreferredHeight) + 24f);
        popup.Accent.Rect.Size = new(9f, popup.Root.Height - 18f);
        // Lowest centre at which the popup's lower edge still clears the subtitles; the popup is
        // raised to it when its resting height lies below.
        var lowest = SafeRoot.LocalRect.Y + AudioSubtitle.Top + popup.Root.Height * 0.5f; // a very wide window is a low one
        popup.Root.AnchoredPosition = new(0f, MathF.Max(popup.Height, lowest));
    }

    private void Animate(EventPopup popup, float elapsed, float remaining, (float In, float Out) fade, (float From, float Seconds) growth,
        (float Size, float Speed) pulse)
    {
        // The smaller of the two fades wins, and the clamped fade-out also keeps the opacity from
        // passing 1.
        popup.Group.Opacity = !CanAct ? 0f // it would lie over the menu, the choice or the result
            : MathF.Min(Maths.Lerp(FirstPopupOpacity, 1f, elapsed / fade.In), Maths.Clamp01(remaining / fade.Out));
        // Growth ends at a moving target: the full size swings by the pulse, for the dodge popup
        // between 0.982 and 1.018.
        popup.Root.Scale = new(Maths.SmoothStep(growth.From, 1f + pulse.Size * MathF.Sin(pulse.Speed * elapsed), elapsed / growth.Seconds));
    }
}
