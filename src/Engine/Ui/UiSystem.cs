namespace Tarnu.Engine;

/// <summary>The 2D interface of one running game: drawing, selection, and what pointers and keys do to it.</summary>
public sealed partial class UiSystem(App app) : IDisposable
{
    private const float MostTimesIgnored = 4f;

    private readonly TextLayout scratch = new();
    private readonly List<UiScreen> screens = [];
    private double ignoresPressesUntil, ignoresPressesAtMostUntil; // on the unscaled clock
    private float ignoredSeconds;

    /// <summary>The control that keys and pads use. There is at most one.</summary>
    public UiSelectable? Selected
    {
        get => field.Exists() ? field : null;
        set
        {
            if (field == value)
                return;
            if (Edited is { } edited && edited != value)
                app.Scene.Guard(edited, static c => c.StopEditing());
            field = value;
        }
    }

    /// <summary>The text field that the player writes in right now. No key does anything else meanwhile.</summary>
    public UiTextField? Edited
    {
        get => field.Exists() ? field : null;
        internal set
        {
            field = value;
            app.Input.Keyboard.IsTyping = value != null;
        }
    }

    /// <summary>Whether arrows, pads and the submit key reach the controls. Pointers always do.</summary>
    public bool IsNavigable { get; set; } = true;

    /// <summary>Names the control that the first arrow selects when none is.</summary>
    public Func<UiSelectable?>? FindDefaultControl { get; set; }

    /// <summary>
    /// For some real seconds no press reaches a control, nor does a click that begins with one. For screens that open by themselves,
    /// maybe under a finger that still hammers on a button. Each press in that time begins it anew, but whoever presses on for four
    /// times as long means it.
    /// </summary>
    public void IgnorePresses(float seconds)
    {
        var now = app.Clock.UnscaledTime;
        (ignoredSeconds, ignoresPressesUntil, ignoresPressesAtMostUntil) = (seconds, now + seconds, now + MostTimesIgnored * seconds);
    }

    /// <summary>The room that a text would take.</summary>
    public TextSize Measure(ReadOnlySpan<char> text, in TextStyle style, float width = float.PositiveInfinity)
        => scratch.Update(text, style, width);

    public void Dispose()
    {
        painter.Dispose();
        window?.Dispose();
    }

    internal void ProcessEvents()
    {
        ProcessPointers();
        ProcessKeys();
    }

    /// <summary>To be asked once for each press.</summary>
    private bool IgnoresPress()
    {
        var now = app.Clock.UnscaledTime;
        if (now >= ignoresPressesUntil)
            return false;
        ignoresPressesUntil = Math.Min(now + ignoredSeconds, ignoresPressesAtMostUntil);
        return true;
    }

    /// <summary>Lists the layers from the lowest to the topmost.</summary>
    private void FindScreens()
    {
        screens.Clear();
        app.Scene.FindAll(screens);
        for (var i = screens.Count - 1; i >= 0; i--)
            if (!screens[i].IsOn)
                screens.RemoveAt(i);
        for (var i = 1; i < screens.Count; i++) // few, and nearly always in order already
            for (var at = i; at > 0 && screens[at - 1].Order > screens[at].Order; at--)
                (screens[at - 1], screens[at]) = (screens[at], screens[at - 1]);
    }
}
