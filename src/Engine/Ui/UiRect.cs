namespace Tarnu.Engine;

/// <summary>
/// The place of an interface element, y up. Everything computes on demand, so what is read is right at once after a write,
/// also while the element is hidden.
/// </summary>
public class UiRect : Component
{
    private protected Vector2 size;
    private protected Matrix3x2 toScreen = Matrix3x2.Identity;
    private protected bool moved = true; // since the last look
    private protected int version;

    private Vector2 sizeBeyondAnchors = new(100f, 100f);
    private SceneObject? knownOwnerParent;
    private UiRect? parent;
    private UiRect? seenParent;
    private int seenParentVersion;
    private Matrix3x2 fromScreen;
    private int inverseVersion = -1;

    /// <summary>Where the lower left corner hangs in the parent: (0, 0) is its lower left, (1, 1) its upper right.</summary>
    public Vector2 AnchorMin { get; set => Change(ref field, value); } = new(0.5f, 0.5f);

    /// <summary>Where the upper right corner hangs in the parent.</summary>
    public Vector2 AnchorMax { get; set => Change(ref field, value); } = new(0.5f, 0.5f);

    /// <summary>The point of the element that <see cref="AnchoredPosition"/> places, and about which it turns and scales.</summary>
    public Vector2 Pivot { get; set => Change(ref field, value); } = new(0.5f, 0.5f);

    /// <summary>The offset from the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get; set => Change(ref field, value); }

    /// <summary>The width and height in the element's own units. They follow the parent where the anchors lie apart.</summary>
    public Vector2 Size
    {
        get
        {
            Refresh();
            return size;
        }
        set => SizeBeyondAnchors = value - AnchorSpan;
    }

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>Scales the element with everything in it, about its pivot.</summary>
    public Vector2 Scale { get; set => Change(ref field, value); } = Vector2.One;

    /// <summary>Turns the element about its pivot, in degrees counterclockwise.</summary>
    public float Angle { get; set => Change(ref field, value); }

    /// <summary>The rectangle in the element's own space, whose origin is the pivot.</summary>
    public Rect LocalRect
    {
        get
        {
            Refresh();
            return new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>The upright rectangle around the element, in pixels from the lower left of the screen.</summary>
    public Rect ScreenRect
    {
        get
        {
            var own = LocalRect;
            return Around(own, toScreen);
        }
    }

    /// <summary>The element that this one hangs in.</summary>
    public UiRect? Parent
    {
        get
        {
            if (knownOwnerParent != Owner.Parent || parent is null or { IsDestroyed: true })
            {
                knownOwnerParent = Owner.Parent;
                parent = knownOwnerParent?.Get<UiRect>();
            }

            return parent;
        }
    }

    /// <summary>Pixels per unit of the layer, before any scale of the elements. 1 outside a layer.</summary>
    public virtual float ScaleFactor => Parent?.ScaleFactor ?? 1f;

    internal Matrix3x2 ToScreenMatrix
    {
        get
        {
            Refresh();
            return toScreen;
        }
    }

    private Vector2 AnchorSpan => Parent is { } above ? above.Size * (AnchorMax - AnchorMin) : Vector2.Zero;

    private Vector2 SizeBeyondAnchors { set => Change(ref sizeBeyondAnchors, value); }

    /// <summary>Fills the parent, with the same distance to every edge.</summary>
    public void Stretch(float inset = 0f) => Stretch(new Vector2(inset), new Vector2(-inset));

    /// <summary>Fills the parent, with these offsets of the lower left and the upper right corner.</summary>
    public void Stretch(Vector2 offsetMin, Vector2 offsetMax)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(offsetMin, offsetMax);
    }

    /// <summary>Hangs the element at one point of the parent.</summary>
    public void Place(Vector2 anchor, Vector2 position, Vector2 size, Vector2 pivot)
    {
        (AnchorMin, AnchorMax) = (anchor, anchor);
        Pivot = pivot;
        AnchoredPosition = position;
        SizeBeyondAnchors = size;
    }

    /// <inheritdoc cref="Place(Vector2,Vector2,Vector2,Vector2)"/>
    public void Place(Vector2 anchorAndPivot, Vector2 position, Vector2 size) => Place(anchorAndPivot, position, size, anchorAndPivot);

    /// <summary>Places the lower left and the upper right corner, each by its offset from its own anchor.</summary>
    public void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeBeyondAnchors = max - min;
        AnchoredPosition = min + (max - min) * Pivot;
    }

    /// <summary>Takes a point of the element's own space to pixels of the screen.</summary>
    public Vector2 ToScreen(Vector2 local) => Vector2.Transform(local, ToScreenMatrix);

    /// <summary>Takes pixels of the screen to the element's own space.</summary>
    public Vector2 FromScreen(Vector2 point)
    {
        Refresh();
        if (inverseVersion != version)
        {
            Matrix3x2.Invert(toScreen, out fromScreen); // NaN for an element scaled to nothing
            inverseVersion = version;
        }

        return Vector2.Transform(point, fromScreen);
    }

    /// <summary>Takes a point of this element's space to another's.</summary>
    public Vector2 To(UiRect other, Vector2 local) => other.FromScreen(ToScreen(local));

    /// <summary>The upright rectangle around the element in another one's space, wherever both sit.</summary>
    public Rect RectIn(UiRect other)
    {
        var own = LocalRect;
        Vector2 a = To(other, own.Min), b = To(other, own.Max), c = To(other, new(own.X, own.Max.Y)), d = To(other, new(own.Max.X, own.Y));
        return Rect.FromMinMax(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }

    /// <summary>Whether the element covers a pixel of the screen, shown or not.</summary>
    public bool Covers(Vector2 screenPoint) => LocalRect.Contains(FromScreen(screenPoint));

    /// <summary>Brings the geometry up to date and returns a number that changes with it.</summary>
    internal virtual int Refresh()
    {
        var above = Parent;
        var aboveVersion = above?.Refresh() ?? 0;
        if (!moved && above == seenParent && aboveVersion == seenParentVersion)
            return version;

        (moved, seenParent, seenParentVersion) = (false, above, aboveVersion);
        var frame = above == null ? default : new Rect(-above.Pivot.X * above.size.X, -above.Pivot.Y * above.size.Y, above.size.X, above.size.Y);
        Vector2 from = frame.Min + frame.Size * AnchorMin, to = frame.Min + frame.Size * AnchorMax;
        size = to - from + sizeBeyondAnchors;
        var place = from + (to - from) * Pivot + AnchoredPosition;
        toScreen = Matrix3x2.CreateScale(Scale);
        if (Angle != 0f)
            toScreen *= Matrix3x2.CreateRotation(Angle * Maths.DegreesToRadians);
        toScreen.Translation = place;
        if (above != null)
            toScreen *= above.toScreen;
        return ++version;
    }

    private protected void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        moved = true;
    }

    private static Rect Around(Rect box, in Matrix3x2 matrix)
    {
        var center = Vector2.Transform(box.Center, matrix);
        var half = box.Size * 0.5f;
        var reach = new Vector2(
            MathF.Abs(matrix.M11 * half.X) + MathF.Abs(matrix.M21 * half.Y),
            MathF.Abs(matrix.M12 * half.X) + MathF.Abs(matrix.M22 * half.Y));
        return Rect.FromMinMax(center - reach, center + reach);
    }
}
