/*
 * Plays a host and two guests in lockstep, one frame each in turn. Start puts each game on the
 * shared line, Gather connects them and begins the run, and Play warms them up. Then the same
 * running fight is measured three times: the host, a guest, and the host without its interface.
 * The figures are added only if the party is still whole and fighting.
 */
using Pellwicks.Tovrin.Session;

namespace Pellwicks.Tovrin.Bench;

/// <summary>Three players against a full wave, with all their panels, on a line in memory.</summary>
internal static class PartyFrame
{
    private const float FrameSeconds = 1f / 60f;
    private const float SecondsToAnswer = 2f;
    private const float SecondsToWarmUp = 600f; // the pools of effects meet their peaks; the faster solo fight plays as long before it is measured

    public static void Measure(Figures figures)
    {
        var line = new MemoryLine { RoundTripSeconds = 0.05f };
        using App host = Start(line), guest = Start(line), other = Start(line);
        Gather(host, guest, other);
        Play([host, guest, other], SecondsToWarmUp);

        // Taken before the measurements, so the traffic figure spans all three of them, warm-ups
        // included.
        var (bytes, seconds) = (guest.Options.Machine!.BytesReceived, guest.Clock.UnscaledTime);
        var frame = FrameTimes.Measure(host, guest, other);
        var guestFrame = FrameTimes.Measure(guest, other, host);
        // This comes last because the interface stays off from here on; only the host loses it.
        using (host.Enter())
            host.Scene.First<TovrinRuntimeUi>()!.Owner.ActiveSelf = false;
        var bareFrame = FrameTimes.Measure(host, guest, other);
        if (host.Scene.First<NetworkSessionLauncher>()!.ConnectedPlayers != 3 || !guest.Scene.First<TovrinGame>()!.IsFightOn)
            throw new InvalidOperationException("The party did not keep fighting.");

        figures.Add("party_frame_us", frame.Microseconds, "us");
        figures.Add("party_bytes", frame.Bytes, "bytes");
        figures.Add("party_bytes_without_panels", bareFrame.Bytes, "bytes");
        figures.Add("party_guest_frame_us", guestFrame.Microseconds, "us");
        figures.Add("party_guest_bytes", guestFrame.Bytes, "bytes");
        // Divides by the guest's game time, not real time, since the frames run as fast as the
        // machine allows. A KB is 1000 bytes here.
        figures.Add("party_kb_per_s", (guest.Options.Machine.BytesReceived - bytes) / (guest.Clock.UnscaledTime - seconds) / 1000, "KB/s");
    }

    private static App Start(MemoryLine line)
    {
        var app = new App(new() { FixedStep = FrameSeconds, Seed = 1, Machine = line.AddMachine() });
        _ = new LogFile(app, Stream.Null, TextWriter.Null); // a fight writes lines, which cost what they do in the game
        GameStart.Begin(app);
        return app;
    }

    /// <summary>
    /// Each step ends with two seconds of play for all, so its messages arrive before the next one
    /// builds on them. The host must listen before the guests connect, and it picks its hero last,
    /// because that choice starts the run.
    /// </summary>
    private static void Gather(App host, params App[] guests)
    {
        Let([host], static _ => NetworkSessionLauncher.Active!.StartHost());
        Let(guests, _ =>
        {
            NetworkSessionLauncher.Active!.SetClientAddress(host.Options.Machine!.Address);
            NetworkSessionLauncher.Active.StartClient();
        });
        Let(guests, guest => Fight.Join(guest, guest == guests[0] ? HeroRoleId.Zidu : HeroRoleId.Nox));
        Let([host], static app => Fight.Join(app, HeroRoleId.Ridu));

        // Enters one game at a time for the action and leaves it before the whole party plays on.
        void Let(App[] some, Action<App> action)
        {
            foreach (var app in some)
                using (app.Enter())
                    action(app);
            Play([host, .. guests], SecondsToAnswer);
        }
    }

    private static void Play(App[] party, float seconds)
    {
        // Two seconds make about 120 rounds, and the warm-up about 36,000.
        for (var frame = 0; frame < seconds / FrameSeconds; frame++)
            foreach (var app in party)
                app.Frame();
    }
}
