namespace Pellwicks.Tovrin.Review;

/// <summary>Says what is seen while a candidate for the shield's motion repeats.</summary>
public sealed class ZiduShieldPreview : Component
{
    /// <summary>The state that repeats it.</summary>
    public const string State = "ShieldPreview";

    protected override void Created() => new ReviewBox(Owner, new(12f, 12f), new(510f, 62f)).Text =
        "ZIDU LEFT SHIELD · authored motion candidate\nGuard > short shield push > guard · 1.2s loop\n"
        + "No damage, input, roll compatibility or final art certification";
}
