using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// Lets a game go on after an error of X11, whose library would end the program. Some are nobody's fault: the desktop may remove
/// a window's frame just when SDL asks for its place.
/// </summary>
internal sealed unsafe partial class XErrors : IDisposable
{
    private readonly Handler handler; // the library does not keep it alive

    public XErrors(Log log)
    {
        handler = (_, error) =>
        {
            log.Warning($"X11 answered request {error->Request} with error {error->Code}.");
            return 0;
        };
        XSetErrorHandler(handler);
    }

    public void Dispose() => XSetErrorHandler(null);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(Handler? handler);

    private delegate int Handler(nint display, Error* error);

    private readonly record struct Error(int Type, nint Display, nint Resource, nint Serial, byte Code, byte Request);
}
