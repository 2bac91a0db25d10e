namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Turns the showcase with a drag, and brings it closer with the wheel or two fingers.</summary>
public sealed class HeroShowcaseDrag : Component, IPointerDrag, IPointerScroll
{
    private const float DegreesPerPixel = 0.32f;
    private const float ZoomPerNotch = 0.08f;
    private const float ZoomPerPixel = 0.004f;

    private bool isBeginning;
    private float lastPinchDistance;

    public HeroPreviewStage? Stage { get; set; }

    private bool HasTwoFingers => App.Input.TouchScreen.Touches is [{ IsHeld: true }, { IsHeld: true }, ..];

    public void Initialize(HeroPreviewStage target) => Stage = target;

    public void PointerDragStart(PointerEvent pointer) => isBeginning = true;

    public void PointerDrag(PointerEvent pointer)
    {
        if (!isBeginning && !HasTwoFingers) // the first pixels only tell that it is a drag, and two fingers pinch
            Stage?.RotateShowcase(pointer.Delta.X * DegreesPerPixel);
        isBeginning = false;
    }

    public void PointerScroll(PointerEvent pointer) => Stage?.ZoomShowcase(pointer.Scroll * ZoomPerNotch);

    protected override void Step(float dt)
    {
        var distance = 0f;
        if (HasTwoFingers)
        {
            var touches = App.Input.TouchScreen.Touches;
            var rect = Get<UiRect>()!;
            if (rect.Covers(touches[0].Position) && rect.Covers(touches[1].Position))
                distance = Vector2.Distance(touches[0].Position, touches[1].Position);
        }

        if (distance > 0f && lastPinchDistance > 0f)
            Stage?.ZoomShowcase((distance - lastPinchDistance) * ZoomPerPixel);
        lastPinchDistance = distance;
    }
}
