namespace Tarnu.Engine;

/// <summary>What gives an interface element its look or its behaviour. Adding one also gives the object a <see cref="UiRect"/>.</summary>
public abstract class UiPart : Component
{
    public UiRect Rect { get; private set; } = null!;

    protected internal override void Created() => Rect = Owner.GetOrAdd<UiRect>();

    /// <summary>Called before anything of the object is drawn, to set what holds for it and everything in it.</summary>
    internal virtual void Prepare(UiPainter painter) { }

    internal virtual void Draw(UiPainter painter) { }
}
