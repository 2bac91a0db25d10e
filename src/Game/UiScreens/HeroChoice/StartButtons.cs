namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The buttons that start or continue a run. When a party ends by itself, they appear under hands that still fight, and on a gamepad the
/// press on "host" leaves the selection on a hero. The hands have to rest first, or the next press would begin a run over the saved one.
/// </summary>
public sealed class StartButtons(TovrinRuntimeUi ui) : ScreenPanel(ui)
{
    public const float RestingOpacity = 0.4f;

    private const float RestSeconds = 1f; // longer than the pauses between blows
    private const float LongestRestSeconds = 3f; // whoever still presses then means it

    private readonly List<UiGroup> buttons = [];
    private double restsUntil, restsAtMostUntil; // on the unscaled clock
    private bool wasInSession;

    /// <summary>A guest's press only picks a role, and counts at once.</summary>
    public bool IsResting => Game.LeadsRun && Clock.UnscaledTime < restsUntil;

    /// <param name="start">What a press does, unless the hands still rest.</param>
    public void Add(UiButton button, Action start)
    {
        buttons.Add(button.Add<UiGroup>());
        button.TakesDoubleClicks = false; // or a key pressed twice on what closes a menu would begin a run
        button.Clicked += () =>
        {
            if (!IsResting)
                start();
        };
    }

    public override void Watch()
    {
        var isCovered = IsMenuOpen || NetworkSession is { IsRecoveryTransitionVisible: true };
        if (Game.IsInSession != wasInSession || (IsResting && isCovered))
            (restsUntil, restsAtMostUntil) = (Clock.UnscaledTime + RestSeconds, Clock.UnscaledTime + LongestRestSeconds);
        else if (IsResting && IsPressing)
            restsUntil = Math.Min(Clock.UnscaledTime + RestSeconds, restsAtMostUntil);
        wasInSession = Game.IsInSession;
        foreach (var button in buttons)
            button.Opacity = IsResting ? RestingOpacity : 1f;
    }

    /// <summary>An attack, or whatever else would press a button.</summary>
    private bool IsPressing
        => TovrinInputRouter.AttackHeld() || App.Input.Navigation.Submit is { IsHeld: true } or { WasPressed: true };
}
