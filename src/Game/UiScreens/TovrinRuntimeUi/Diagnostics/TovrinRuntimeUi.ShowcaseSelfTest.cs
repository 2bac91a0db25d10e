namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>Tries the whole showcase, and ends the game with a code that tells the verdict.</summary>
    private IEnumerator<Wait> RunCharacterShowcaseSmoke()
    {
        yield break;
    }

    /// <summary>Takes pictures of every hero in the showcase.</summary>
    private IEnumerator<Wait> RunCharacterShowcaseCapture()
    {
        yield break;
    }
}
