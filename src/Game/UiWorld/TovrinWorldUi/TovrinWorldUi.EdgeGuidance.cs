namespace Pellwicks.Tovrin.UiWorld;

public sealed partial class TovrinWorldUi
{
    /// <summary>How many pixels a unit of the overlay takes.</summary>
    public float EncounterCanvasScale => MathF.Max(SafeRoot.ScaleFactor, 0.1f);

    private void BeginEdgeGuidanceLayout() { }
}
