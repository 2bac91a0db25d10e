using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// Tells whether the Wayland desktop has ended. SDL may wait for its last answers for ever then, with a whole processor, so the game asks
/// before it turns to SDL. When the end comes in the midst of such a wait, a timer ends the game.
/// </summary>
internal sealed partial class WaylandDesktop : IDisposable
{
    private static readonly TimeSpan MostTimeToLeave = TimeSpan.FromSeconds(10); // sending the last error report may take most of it

    private readonly nint connection;
    private readonly Timer timer;

    public WaylandDesktop(nint connection)
    {
        this.connection = connection;
        timer = new(_ =>
        {
            if (ErrorOf(connection) != 0)
                Environment.Exit(0);
        });
    }

    public bool HasEnded()
    {
        timer.Change(MostTimeToLeave, MostTimeToLeave); // starts anew as long as the game asks; a desktop may hang for long before it ends
        return ErrorOf(connection) != 0;
    }

    public void Dispose() => timer.Dispose();

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int ErrorOf(nint connection);
}
