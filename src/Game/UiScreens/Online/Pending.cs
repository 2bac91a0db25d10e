/*
 * Extends the launcher with constant reconnect figures, which the status line reads, and a
 * readiness flag.
 */
namespace Pellwicks.Tovrin.UiScreens;

// Until the launcher has these.
internal static class PendingLauncher
{
    extension(NetworkSessionLauncher session)
    {
        public int ReconnectAttempt => 0;
        public float ReconnectRemaining => 0f;
        public bool IsOnlineReady => true;
    }
}
