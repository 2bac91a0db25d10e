/*
 * Reports the font notices as not visible, whatever was opened.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    public bool FontNoticesVisible => false;

    private void OpenFontNotices() { }
}
