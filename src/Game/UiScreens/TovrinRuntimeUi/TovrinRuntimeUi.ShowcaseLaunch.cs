/*
 * Holds the state of the showcase's send-off, readable from outside but set only within this
 * class. Step and OpenMenuOnPress consult ShowcaseExpeditionConfirming to decide who gets the
 * input.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// While this is true, Step calls UpdateShowcaseConfirmationInput and returns, so GoBack,
    /// ToggleSetupPanels and RefreshScreens do not run in that step. A menu press then opens or
    /// closes nothing through OpenMenuOnPress either.
    /// </summary>
    public bool ShowcaseExpeditionConfirming { get; private set; }
    public bool ShowcaseTransitionBridgeReady { get; private set; }
    public bool ShowcaseTransitionInputUnlockReady { get; private set; }
    public HeroRoleId ShowcaseConfirmationRole { get; private set; }
    public int ShowcaseConfirmationPresentations { get; private set; }
    public int ShowcaseConfirmationCompletions { get; private set; }
    public int ShowcaseConfirmationSkipRequests { get; private set; }
    public int ShowcaseConfirmationGlyphRoleMask { get; private set; }
    public float ShowcaseConfirmationMaximumProgress { get; private set; }
    public bool ShowcaseConfirmationInputLocked => false;
    public bool ShowcaseConfirmationPresentationReady => false;
    public int ShowcaseLaunchFrameSampleCount => 0;
    public float ShowcaseLaunchAverageFrameMs => 0f;
    public float ShowcaseLaunchP95FrameMs => 0f;

    /// <summary>Sends the chosen hero off.</summary>
    /// <param name="commitExpedition">Whether the run really starts at the end.</param>
    public void BeginShowcaseExpeditionConfirmation(bool commitExpedition) { }
    public void RequestShowcaseConfirmationSkip() { }

    private void UpdateShowcaseConfirmationInput() { }
}
