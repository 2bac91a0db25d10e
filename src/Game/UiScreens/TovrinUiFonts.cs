namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The interface's three fonts. Without its file a font is absent, and labels take the engine's own.</summary>
public static class TovrinUiFonts
{
    public static UiFont? Body => UiFont.Load("Fonts/Pretendard/Pretendard-Medium");
    public static UiFont? Emphasis => UiFont.Load("Fonts/Pretendard/Pretendard-SemiBold");
    public static UiFont? Japanese => UiFont.Load("Fonts/NotoCJK/NotoSansCJKjp-Regular");
}
