namespace Tarnu.Engine;

/// <summary>Colours that multiply a control's graphic in each of its states.</summary>
public readonly record struct UiTints()
{
    public Color Normal { get; init; } = Color.White;

    /// <summary>A pointer is over the control.</summary>
    public Color Highlighted { get; init; } = new(0.96f, 0.96f, 0.96f);

    public Color Pressed { get; init; } = new(0.78f, 0.78f, 0.78f);
    public Color Selected { get; init; } = new(0.96f, 0.96f, 0.96f);
    public Color Disabled { get; init; } = new(0.78f, 0.78f, 0.78f, 0.5f);
}

/// <summary>A control: pointers use it directly, keys and pads once it is selected.</summary>
public abstract class UiSelectable : UiPart, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private const float FlashSeconds = 0.12f;
    private const float FadeSeconds = 0.1f;

    private Color tint = Color.White;
    private Color fadeFrom, fadeTo = Color.White;
    private double fadeStart = double.NegativeInfinity;
    private double flashUntil;
    private long lastShown = -1;
    private bool isHovered, isPressed;

    /// <summary>The control's own switch. Groups above can forbid its use too: see <see cref="IsUsable"/>.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>Whether the control is shown and reacts.</summary>
    public bool IsUsable
    {
        get
        {
            if (!IsOn || !IsInteractable)
                return false;
            for (var at = Owner; at != null; at = at.Parent)
                if (at.Get<UiGroup>() is { IsOn: true, IsInteractable: false })
                    return false;
            return true;
        }
    }

    /// <summary>
    /// Whether a press counts that follows another at once: the second of a double click, or of a key pressed twice, maybe on what has just
    /// closed a menu. Not where it would undo the first, or do harm.
    /// </summary>
    public bool TakesDoubleClicks { get; set; } = true;

    public UiTints Tints { get; set; } = new();

    /// <summary>The graphic that shows the state. Unless set, the first one on the control's own object.</summary>
    public UiGraphic? TintTarget { get => field ??= Owner.Get<UiGraphic>(); set; }

    public UiNavigation Navigation { get; set; }

    /// <summary>What the control does, for whoever selects it without seeing why. Unless set, what is written on it.</summary>
    [AllowNull]
    public string Title { get => field ?? Owner.GetInChildren<UiLabel>()?.Text ?? Name; set; }

    public bool IsSelected => App.Ui.Selected == this;

    public void Select() => App.Ui.Selected = this;

    void IPointerDown.PointerDown(PointerEvent pointer)
    {
        isPressed = true;
        if (IsUsable)
            Pressed(pointer);
    }

    void IPointerUp.PointerUp(PointerEvent pointer) => isPressed = false;

    void IPointerEnter.PointerEnter(PointerEvent pointer) => isHovered = true;

    void IPointerExit.PointerExit(PointerEvent pointer) => isHovered = false;

    protected internal override void TurnedOff()
    {
        isHovered = isPressed = false;
        if (IsSelected)
            App.Ui.Selected = null;
    }

    /// <summary>A pointer went down on the usable control.</summary>
    protected virtual void Pressed(PointerEvent pointer) { }

    /// <summary>The submit key or button was pressed while the control was selected.</summary>
    protected internal virtual void Submitted() { }

    /// <summary>An arrow, the pad or the stick points somewhere. Returns whether the control used that itself.</summary>
    /// <param name="isRepeat">The direction has been held since an earlier move.</param>
    protected internal virtual bool Moved(UiDirection direction, bool isRepeat) => false;

    /// <summary>Shows for a moment that a key has pressed the control.</summary>
    internal void Flash() => flashUntil = Clock.UnscaledTime + FlashSeconds;

    internal override void Prepare(UiPainter painter)
    {
        if (TintTarget is not { } target)
            return;

        var now = Clock.UnscaledTime;
        var wanted = !IsInteractable || !painter.IsInteractable ? Tints.Disabled
            : (isPressed && isHovered) || now < flashUntil ? Tints.Pressed
            : isHovered ? Tints.Highlighted
            : IsSelected ? Tints.Selected
            : Tints.Normal;
        var wasHidden = lastShown < Clock.Frame - 1;
        lastShown = Clock.Frame;
        if (wasHidden)
            (fadeTo, fadeStart) = (wanted, double.NegativeInfinity); // appears in its state, without a fade
        else if (wanted != fadeTo)
            (fadeFrom, fadeTo, fadeStart) = (tint, wanted, now);

        var t = (float)((now - fadeStart) / FadeSeconds);
        target.Tint = tint = t >= 1f ? fadeTo : Color.Lerp(fadeFrom, fadeTo, t);
    }
}
