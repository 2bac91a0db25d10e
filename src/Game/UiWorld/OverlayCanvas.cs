namespace Pellwicks.Tovrin.UiWorld;

/// <summary>What the pieces of the overlay share: their layer, its scale and widgets, and the way from the world onto it.</summary>
internal sealed class OverlayCanvas
{
    /// <summary>The smallest height of a text on the screen that is read at a glance.</summary>
    public const float ReadablePixels = 14f;

    public static readonly Vector2 TopCenter = new(0.5f, 1f);
    public static readonly Vector2 BottomCenter = new(0.5f, 0f);
    public static readonly Vector2 Center = new(0.5f);

    private const float RoomyScale = 0.75f;

    private static readonly Color Ink = new(0.01f, 0.015f, 0.04f);

    private readonly UiFont? font;

    public OverlayCanvas(TovrinGame game, UiRect safeRoot, UiFont? font)
    {
        (Game, SafeRoot, this.font, Hud) = (game, safeRoot, font, new(safeRoot));
        Root = CreateLayer("World Overlay", safeRoot);
        var group = Root.Add<UiGroup>();
        (group.IsInteractable, group.CatchesPointer) = (false, false);
        Leaders = CreateLayer("Leaders", Root);
    }

    public TovrinGame Game { get; }
    public HudRegistry Hud { get; }
    public UiRect SafeRoot { get; }
    public UiRect Root { get; }

    /// <summary>For lines from heroes to their labels, which run below everything else.</summary>
    public UiRect Leaders { get; }

    public Clock Clock => Game.Clock;
    public Camera? Camera => Game.App.Graphics.GameCamera;
    public bool IsMobile => Game.App.IsMobile;

    /// <summary>The safe area, with its centre at the origin. All places of the overlay are in this space.</summary>
    public Rect Safe => SafeRoot.LocalRect;

    /// <summary>How many pixels a unit takes.</summary>
    public float Scale => MathF.Max(SafeRoot.ScaleFactor, 0.1f);

    public bool IsSmallWindow => !IsMobile && Scale < RoomyScale;

    /// <summary>The first boss among the enemies.</summary>
    public EnemyAgent? Boss
    {
        get
        {
            foreach (var enemy in Game.Enemies)
                if (enemy.Exists() && enemy.IsBoss)
                    return enemy;
            return null;
        }
    }

    public static UiRect CreateLayer(string name, UiRect parent)
    {
        var layer = Widgets.CreateRect(name, parent);
        layer.Stretch();
        return layer;
    }

    public static UiImage CreatePanel(string name, UiRect parent, Color color) => Widgets.CreatePanel(name, parent, color).Get<UiImage>()!;

    public static UiImage CreateFill(string name, UiRect bar, Color color, float inset)
    {
        var fill = CreatePanel(name, bar, color);
        fill.Rect.Stretch(inset);
        return fill;
    }

    /// <summary>Like <see cref="Math.Clamp(float, float, float)"/>, but also answers for a range that is too small to hold anything.</summary>
    public static float Fit(float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <inheritdoc cref="Fit(float, float, float)"/>
    public static Vector2 Fit(Vector2 place, Vector2 min, Vector2 max) => new(Fit(place.X, min.X, max.X), Fit(place.Y, min.Y, max.Y));

    /// <summary>How far something may pulse, by what motion the player can bear.</summary>
    public static float PulseAmplitude(float full, float reduced) => AccessibilitySettings.MotionLevel switch
    {
        MotionFeedbackLevel.Off => 0f,
        MotionFeedbackLevel.Reduced => reduced,
        _ => full,
    };

    public LocalizedUiText CreateText(string name, UiRect parent, int size, Color color, TextAlignment alignment = TextAlignment.MiddleCenter)
    {
        var label = (LocalizedUiText)Widgets.CreateText(name, parent, size, alignment, color);
        label.Font = font;
        return label;
    }

    /// <summary>Text that stands on the fight itself, with a dark rim. It starts hidden.</summary>
    public UiLabel CreateRimmedText(string name, int size, float rim, float rimAlpha, bool isBold = false)
    {
        var label = CreateText(name, Root, size, Color.White);
        (label.IsBold, label.Owner.ActiveSelf) = (isBold, false);
        var outline = label.Add<UiOutline>();
        (outline.Color, outline.Offset) = (Ink.WithAlpha(rimAlpha), new(rim, -rim));
        return label;
    }

    /// <summary>Where a point of the world is seen. False when it lies behind the camera.</summary>
    public bool TryProject(Vector3 world, out Vector2 place)
    {
        var seen = Camera?.WorldToScreen(world) ?? default;
        place = SafeRoot.FromScreen(new(seen.X, seen.Y));
        return seen.Z > 0f && Maths.IsFinite(place);
    }

    /// <summary>Whether a point of the world is in the picture, and not at its very rim.</summary>
    public bool IsInView(Vector3 world)
        => Camera is { } camera && camera.WorldToViewport(world) is { X: > 0.05f and < 0.95f, Y: > 0.05f and < 0.95f } seen && seen.Z > camera.Near;

    /// <summary>The room that the damage numbers of an enemy take.</summary>
    public bool TryDamageNumbers(EnemyAgent target, out Rect numbers)
    {
        numbers = default;
        if (Camera is not { } camera || !DamageNumber.TryRecipientPresentationEnvelope(target.Owner, camera, out var pixels))
            return false;
        pixels = pixels.Expand(6f);
        numbers = Rect.FromMinMax(SafeRoot.FromScreen(pixels.Min), SafeRoot.FromScreen(pixels.Max));
        return true;
    }

    /// <summary>The font size that gives a text so many pixels on the screen, between two limits.</summary>
    public int ReadableSize(int minimum, int maximum, float pixels = ReadablePixels)
        => (int)Math.Clamp(MathF.Ceiling(pixels / Scale), minimum, maximum);

    /// <summary>The readable size in a window, and the smallest on a phone.</summary>
    public int DesktopSize(int minimum, int maximum, float pixels = ReadablePixels) => IsMobile ? minimum : ReadableSize(minimum, maximum, pixels);

    /// <summary>A sine of the time that also runs in a paused game.</summary>
    public float Wave(float speed, float offset = 0f) => (float)Math.Sin(Clock.UnscaledTime * speed + offset);
}
