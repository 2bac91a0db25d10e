namespace Pellwicks.Tovrin.UiRun;

/// <summary>Moves the hero with a thumb on the screen.</summary>
public sealed class VirtualJoystick : Component, IPointerDown, IPointerDrag, IPointerUp
{
    private const float RadiusShare = 0.36f; // of the area's shorter side
    private const float DeadZone = 0.12f;

    private MobileCombatInput input = null!;
    private UiRect area = null!;
    private UiRect knob = null!;

    public void Initialize(MobileCombatInput targetInput, UiRect targetKnob)
        => (input, area, knob) = (targetInput, Owner.Get<UiRect>()!, targetKnob);

    void IPointerDown.PointerDown(PointerEvent pointer) => UpdateMove(pointer);

    void IPointerDrag.PointerDrag(PointerEvent pointer) => UpdateMove(pointer);

    void IPointerUp.PointerUp(PointerEvent pointer) => Move(Vector2.Zero);

    /// <summary>A stick that hides under a held finger must not keep the hero walking.</summary>
    protected override void TurnedOff()
    {
        if (input.Exists())
            Move(Vector2.Zero);
    }

    private void UpdateMove(PointerEvent pointer)
    {
        var way = (area.FromScreen(pointer.Position) - area.LocalRect.Center) / Radius;
        Move(way.Length() < DeadZone ? Vector2.Zero : Vectors.ClampLength(way, 1f));
    }

    private float Radius => RadiusShare * MathF.Min(area.Width, area.Height);

    private void Move(Vector2 move)
    {
        knob.AnchoredPosition = move * Radius;
        input.SetMove(move);
    }
}
