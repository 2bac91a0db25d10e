/*
 * Plays the send-off over the showcase and then, if asked to, selects the hero and so hands over
 * to the run's introduction. BeginShowcaseExpeditionConfirmation sets the state, dresses a button
 * that covers the whole showcase and starts a coroutine, which updates the picture each frame
 * until the time is up, a skip is due or the choice has changed. A click, key or pad button only
 * leaves a request, which the coroutine reads. Its end undoes the locks on either path.
 * ShowcaseExpeditionConfirming is true from the start to that end and guards against a second
 * beginning.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The moment between the choice and the run: the hero's sign turns over the showcase, and nothing else takes input.</summary>
public sealed class ShowcaseLaunch : ScreenPanel
{
    private const double ConfirmationSeconds = 1.15;
    private const double EarliestSkip = 0.22; // nobody skips by the press that began it
    /// <summary>
    /// The start of a launch does not clear the samples, so they add up over several. At 60 frames
    /// a second one launch takes about 69, and the eighth would reach the limit, after which
    /// nothing is added until ClearFrameSamples.
    /// </summary>
    private const int MostFrameSamples = 512;

    private static readonly Color VeilColor = new(0.006f, 0.012f, 0.035f, 0.96f); // words lie below

    private readonly List<float> showcaseLaunchFrameSamples = new(MostFrameSamples); // milliseconds
    private readonly UiButton showcaseConfirmationButton;
    private readonly UiImage showcaseConfirmationPicture;
    private readonly UiLabel showcaseConfirmationText;
    private readonly UiLabel showcaseConfirmationGlyphText;
    private readonly UiRect showcaseConfirmationGlyphOuter;
    private readonly UiRect showcaseConfirmationGlyphInner;
    private readonly UiImage showcaseConfirmationProgressFill;
    private double showcaseConfirmationStartedAt;
    private bool showcaseConfirmationCommitsExpedition;
    private bool showcaseConfirmationSkipRequested;

    public ShowcaseLaunch(TovrinRuntimeUi ui) : base(ui)
    {
        // A child of the showcase's root, so the showcase must exist before this is built. Being a
        // button over the full area, it catches the pointer for what lies below and makes a click
        // anywhere on it a skip.
        showcaseConfirmationButton = CreateButton("Expedition Confirmation Input Lock", Ui.Showcase.Root, VeilColor, out showcaseConfirmationText);
        Root = showcaseConfirmationButton.Rect;
        Root.Stretch();
        showcaseConfirmationButton.Tints = new() { Highlighted = Color.White, Pressed = Color.White, Selected = Color.White };
        showcaseConfirmationButton.Clicked += RequestShowcaseConfirmationSkip;
        (showcaseConfirmationText.FontSize, showcaseConfirmationText.LineSpacing) = (30, 1.2f);
        (showcaseConfirmationText.HasBestFit, showcaseConfirmationText.MinFontSize, showcaseConfirmationText.MaxFontSize) = (true, 16, 30);
        showcaseConfirmationText.Rect.Place(TopLeft, new(CharacterShowcase.RightHalf, -300f), new(500f, 130f));

        // The hero stays in the light, where it stood before.
        showcaseConfirmationPicture = CreatePanel("Launch Render", showcaseConfirmationButton.Rect, Color.White).Get<UiImage>()!;
        showcaseConfirmationPicture.Rect.Place(TopLeft, new(38f, -88f), new(494f, 492f));

        showcaseConfirmationGlyphOuter = CreatePanel("Role Sigil Outer", showcaseConfirmationButton.Rect, new(0.3f, 0.82f, 1f, 0.78f));
        showcaseConfirmationGlyphOuter.Place(Center, new(270f, 125f), new(104f, 104f));
        showcaseConfirmationGlyphInner = CreatePanel("Role Sigil Inner", showcaseConfirmationGlyphOuter, new(0.008f, 0.018f, 0.05f, 0.96f));
        showcaseConfirmationGlyphInner.Place(Center, Vector2.Zero, new(72f, 72f));
        showcaseConfirmationGlyphText = CreateText("Role Sigil", showcaseConfirmationGlyphInner, 31, TextAlignment.MiddleCenter, Color.White,
            localized: false);
        showcaseConfirmationGlyphText.Rect.Stretch();

        var track = CreatePanel("Launch Progress Track", showcaseConfirmationButton.Rect, new(0.04f, 0.07f, 0.14f, 0.98f));
        track.Place(BottomCenter, new(0f, 72f), new(620f, 14f));
        var fill = CreatePanel("Launch Progress Fill", track, new(0f, 1f, 1f));
        fill.Stretch(2f);
        showcaseConfirmationProgressFill = fill.Get<UiImage>()!;
        // These lie on the button and would swallow clicks that should skip.
        foreach (var part in (ReadOnlySpan<UiRect>)[showcaseConfirmationPicture.Rect, showcaseConfirmationGlyphOuter,
            showcaseConfirmationGlyphInner, track, fill])
            part.Get<UiImage>()!.CatchesPointer = false;
        showcaseConfirmationButton.Owner.ActiveSelf = false;
    }

    public override bool HoldsFocus => ShowcaseExpeditionConfirming;
    public override UiSelectable? DefaultControl => showcaseConfirmationButton;
    public bool ShowcaseExpeditionConfirming { get; private set; }

    /// <summary>The run's introduction went on from the showcase's picture.</summary>
    public bool ShowcaseTransitionBridgeReady { get; private set; }

    public bool ShowcaseTransitionInputUnlockReady { get; private set; }
    public HeroRoleId ShowcaseConfirmationRole { get; private set; }
    public int ShowcaseConfirmationPresentations { get; private set; }
    public int ShowcaseConfirmationCompletions { get; private set; }
    public int ShowcaseConfirmationSkipRequests { get; private set; }
    /// <summary>
    /// One bit per role shown: ids 0 and 2 give 1 + 4 = 5.
    /// </summary>
    public int ShowcaseConfirmationGlyphRoleMask { get; private set; }
    /// <summary>
    /// Highest value over all launches so far, not of the current one.
    /// </summary>
    public float ShowcaseConfirmationMaximumProgress { get; private set; }
    public bool ShowcaseConfirmationInputLocked => ShowcaseExpeditionConfirming && IsUsable(showcaseConfirmationButton);

    public bool ShowcaseConfirmationPresentationReady
    {
        get
        {
            var veil = showcaseConfirmationButton;
            // The veil must match the showcase's area within one unit at both corners and be its
            // last child, so that nothing lies over it. The words looked for are those written at
            // the start of a launch, so both places change together.
            var (seen, panel) = (veil.Rect.RectIn(Ui.Showcase.Root), Ui.Showcase.Root.LocalRect);
            return ShowcaseExpeditionConfirming && Vector2.Distance(seen.Min, panel.Min) <= 1f && Vector2.Distance(seen.Max, panel.Max) <= 1f
                && Ui.Showcase.Root.Owner.Children[^1] == veil.Owner && showcaseConfirmationGlyphText.Text != ""
                && showcaseConfirmationText.Text.Contains("원정 준비 완료") && showcaseConfirmationText.Text.Contains("연출 건너뛰기");
        }
    }

    public int ShowcaseLaunchFrameSampleCount => showcaseLaunchFrameSamples.Count;
    public float ShowcaseLaunchAverageFrameMs => showcaseLaunchFrameSamples.Count == 0 ? 0f : showcaseLaunchFrameSamples.Average();

    public float ShowcaseLaunchP95FrameMs
        => showcaseLaunchFrameSamples.Count == 0 ? 0f : FramePerformanceSampler.Percentile([.. showcaseLaunchFrameSamples.Order()], 0.95f);

    /// <summary>Sends the chosen hero off.</summary>
    /// <param name="commitExpedition">Whether the run really starts at the end.</param>
    public void BeginShowcaseExpeditionConfirmation(bool commitExpedition)
    {
        // A second press during a launch is ignored, else two coroutines would run over one state.
        if (ShowcaseExpeditionConfirming || !Ui.Showcase.IsOpen)
            return;
        var role = HeroRoleCatalog.Get(Ui.Showcase.ShowcaseRole);
        ShowcaseConfirmationRole = role.Id;
        (ShowcaseExpeditionConfirming, showcaseConfirmationCommitsExpedition, showcaseConfirmationSkipRequested) = (true, commitExpedition, false);
        (ShowcaseTransitionBridgeReady, ShowcaseTransitionInputUnlockReady) = (false, false);
        showcaseConfirmationStartedAt = Clock.UnscaledTime;
        Ui.Showcase.PrepareLaunch();

        showcaseConfirmationText.Text = $"{role.DisplayName.ToUpperInvariant()} · 원정 준비 완료\n클릭 / 확인 버튼 / Enter: 연출 건너뛰기";
        showcaseConfirmationText.Color = role.AccentColor.Lighten(0.45f);
        showcaseConfirmationGlyphText.Text = role.Id switch { HeroRoleId.Ridu => "//", HeroRoleId.Zidu => "[]", _ => "<>" };
        showcaseConfirmationGlyphText.Color = role.AccentColor.Lighten(0.52f);
        showcaseConfirmationGlyphOuter.Get<UiImage>()!.Color = role.AccentColor.Lighten(0.16f);
        showcaseConfirmationGlyphInner.Get<UiImage>()!.Color = Color.Lerp(new(0.006f, 0.014f, 0.04f), role.AccentColor, 0.16f);
        showcaseConfirmationProgressFill.Color = role.AccentColor.Lighten(0.18f);

        showcaseConfirmationButton.Owner.ActiveSelf = true;
        Ui.Languages.Button.IsInteractable = false;
        ShowcaseConfirmationPresentations++;
        ShowcaseConfirmationGlyphRoleMask |= 1 << (int)role.Id;
        CombatFeedback.PlayHeroLaunch(role.Id);
        PcGamepadSupport.SuppressCombatForCurrentFrame(); // or the press that begins it would also skip it
        // LeadsRun is read now and kept as an argument, so the coroutine can tell when the
        // leadership changes on the way.
        Ui.Run(CompleteShowcaseExpeditionConfirmation(Game.LeadsRun));
    }

    public void RequestShowcaseConfirmationSkip()
    {
        if (!ShowcaseExpeditionConfirming || showcaseConfirmationSkipRequested)
            return;
        // Only noted here. A request made at 0.1 s is kept and takes effect in the first frame
        // from 0.22 s on.
        showcaseConfirmationSkipRequested = true;
        ShowcaseConfirmationSkipRequests++;
    }

    public void ClearFrameSamples() => showcaseLaunchFrameSamples.Clear();

    public override bool TakeInput(Gamepad? pad)
    {
        // While the press is suppressed it cannot skip, but a running launch still claims the
        // input.
        if (!ShowcaseExpeditionConfirming || PcGamepadSupport.IsCombatSuppressed)
            return ShowcaseExpeditionConfirming;
        var keyboard = App.Input.Keyboard;
        if (pad is { South.WasPressed: true }
            || keyboard[Key.Enter].WasPressed || keyboard[Key.NumpadEnter].WasPressed || keyboard[Key.Space].WasPressed)
            RequestShowcaseConfirmationSkip();
        PcGamepadSupport.SuppressCombatForCurrentFrame(); // the press that confirms must never reach the hero
        return true;
    }

    /// <param name="leadsRun">A guest only picks a role, and must not begin a run of its own when the party ends meanwhile.</param>
    private IEnumerator<Wait> CompleteShowcaseExpeditionConfirmation(bool leadsRun)
    {
        while (true)
        {
            var elapsed = Clock.UnscaledTime - showcaseConfirmationStartedAt;
            UpdateShowcaseConfirmationPresentation((float)(elapsed / ConfirmationSeconds));
            if (elapsed >= ConfirmationSeconds || (elapsed >= EarliestSkip && showcaseConfirmationSkipRequested))
                break;
            if (!Game.ChoosingHero || Game.LeadsRun != leadsRun) // the host has set out meanwhile, or is gone
                break;
            yield return Wait.NextFrame;
        }

        // After a skip or a break the picture jumps to its end state, so the bar is full whichever
        // way the loop was left.
        UpdateShowcaseConfirmationPresentation(1f);
        // Asked again, because the break for time or skip comes before the test for a changed
        // choice in the same frame.
        if (showcaseConfirmationCommitsExpedition && Game.ChoosingHero && Game.LeadsRun == leadsRun)
        {
            Ui.HeroSelection.CommitSeed();
            Game.SelectHero(ShowcaseConfirmationRole, HeroPreviewStage.ShowcaseLaunchHeroHeight, HeroPreviewStage.ShowcaseLaunchHeroCenter.Y);
            // Refreshed at once, so the introduction can be up before the showcase is hidden
            // below, and so that the next line reads its present state.
            Ui.HeroIntro.Refresh();
            ShowcaseTransitionBridgeReady = Game.IsHeroIntroPlaying && IsShown(Ui.HeroIntro.Root);
            Ui.Showcase.Close();
            Ui.Showcase.Root.Owner.ActiveSelf = false;
        }
        else
        {
            // Reached by a trial launch and by one cut short; the showcase is not closed here, so
            // its hero goes back to idling.
            HeroPreviewStage.PlayShowcaseIdle();
        }

        // From here on both paths meet. The language button and the veil were locked at the start,
        // so a new way out of this method must pass through here.
        HeroPreviewStage.EndShowcaseLaunchEffect();
        ShowcaseExpeditionConfirming = false;
        showcaseConfirmationButton.Owner.ActiveSelf = false;
        Ui.Languages.Button.IsInteractable = true;
        // True after a trial in any case; after a real start only if the introduction is playing.
        ShowcaseTransitionInputUnlockReady = !showcaseConfirmationCommitsExpedition || Game.IsHeroIntroPlaying;
        ShowcaseConfirmationCompletions++;
    }

    private void UpdateShowcaseConfirmationPresentation(float progress)
    {
        var shown = Maths.Clamp01(progress);
        var frameMs = Clock.UnscaledDelta * 1000f;
        // Leaves out zero and frames of 100 ms or more, so a single long stall does not show in
        // the average or the 95th percentile.
        if (frameMs is > 0f and < 100f && showcaseLaunchFrameSamples.Count < MostFrameSamples)
            showcaseLaunchFrameSamples.Add(frameMs);
        ShowcaseConfirmationMaximumProgress = MathF.Max(ShowcaseConfirmationMaximumProgress, shown);
        showcaseConfirmationPicture.Texture = Ui.Showcase.Picture.Texture;
        showcaseConfirmationProgressFill.Fill = shown;
        // From 45 degrees through 0 at half time to -45, while the scale swells from 1 to 1.1 at
        // the half and returns. The inner square runs the other way, from -45 to 135.
        showcaseConfirmationGlyphOuter.Angle = 45f - 90f * shown;
        showcaseConfirmationGlyphOuter.Scale = new(1f + 0.1f * MathF.Sin(MathF.PI * shown));
        showcaseConfirmationGlyphInner.Angle = 180f * shown - 45f;
    }
}
