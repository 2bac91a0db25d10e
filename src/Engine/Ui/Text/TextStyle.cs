namespace Tarnu.Engine;

public enum TextAlignment
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}

/// <summary>Everything that decides how much room a text takes.</summary>
/// <param name="Font">Without one the engine's own is used.</param>
/// <param name="LineSpacing">Multiplies the distance between lines.</param>
/// <param name="IsRich">Whether &lt;color=#RRGGBB&gt; and &lt;/color&gt; colour what stands between them. Never for texts that players write.</param>
public readonly record struct TextStyle(UiFont? Font, float Size, float LineSpacing = 1f, bool IsRich = false);

/// <summary>The room that a text takes.</summary>
public readonly record struct TextSize(float Width, float Height, int Lines);
