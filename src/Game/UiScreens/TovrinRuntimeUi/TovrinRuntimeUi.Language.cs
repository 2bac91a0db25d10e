namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal bool LanguageOptionsVisible { get; private set; }

    private void BuildLanguagePicker() { }
}
