namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The buttons that start or continue a run. When a party ends by itself, they appear under hands that still fight. Those have to rest
/// first, or the next blow would begin a run over the saved one.
/// </summary>
public sealed class StartButtons(TovrinRuntimeUi ui) : ScreenPanel(ui)
{
    private const float RestSeconds = 1f; // longer than the pauses between blows
    private const float RestingOpacity = 0.4f;

    private readonly List<UiGroup> buttons = [];
    private double restsUntil; // on the unscaled clock

    /// <summary>A guest's press only picks a role, and counts at once.</summary>
    private bool IsResting => Game.LeadsRun && Clock.UnscaledTime < restsUntil;

    /// <param name="start">What a press does, unless the hands still rest.</param>
    public void Add(UiButton button, Action start)
    {
        buttons.Add(button.Add<UiGroup>());
        button.Clicked += () =>
        {
            if (!IsResting)
                start();
        };
    }

    public override void Watch()
    {
        if (NetworkSession is { } session)
            restsUntil = Math.Max(restsUntil, session.EndedAt + (session.WasLost ? RestSeconds : SettleSeconds));
        var isCovered = IsMenuOpen || NetworkSession is { IsRecoveryTransitionVisible: true };
        if (IsResting && (IsPressing || isCovered))
            restsUntil = Clock.UnscaledTime + RestSeconds;
        foreach (var button in buttons)
            button.Opacity = IsResting ? RestingOpacity : 1f;
    }

    /// <summary>An attack, or whatever else would press a button.</summary>
    private bool IsPressing
        => TovrinInputRouter.AttackHeld() || App.Input.Navigation.Submit is { IsHeld: true } or { WasPressed: true };
}
