/*
 * Plays a host and two clients in turn on one thread and times only the host's frame. Start gives
 * each game a manager and a transport, the host first, because the clients need the port it got.
 * The host then spawns the movers, which write their variables in each frame. After the last tick
 * the clients must have followed, or no figure is reported.
 */
namespace Pellwicks.Tovrin.Bench;

/// <summary>What the host pays for one tick of the network: 30 moving objects of 36 variables, and two clients, over real UDP.</summary>
internal static class NetTick
{
    private const int Objects = 30;
    private const int WarmUpTicks = 600;
    private const int Ticks = 1000;

    /// <summary>
    /// All three managers get this same template, so the clients can build what the host spawns.
    /// </summary>
    private static readonly NetworkTemplate Template = new("Mover", static target =>
    {
        target.Add<Mover>();
        target.Add<NetworkTransform>();
    });

    public static void Measure(Figures figures)
    {
        using App host = NewGame(), first = NewGame(), second = NewGame();
        var manager = Start(host, port: 0);
        NetworkManager[] clients = [Start(first, ((DirectTransport)manager.Transport!).Port),
            Start(second, ((DirectTransport)manager.Transport).Port)];
        using (host.Enter())
            for (var i = 0; i < Objects; i++)
                manager.Instantiate(Template, new(i, 0, 0)).Spawn();

        var times = new double[Ticks];
        long bytes = 0;
        // Ticks below zero are the warm-up: they run in full, but their time and bytes are
        // dropped, and tick 0 fills times[0].
        for (var tick = -WarmUpTicks; tick < Ticks; tick++)
        {
            var (bytesBefore, before) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            host.Frame();
            if (tick >= 0)
            {
                times[tick] = Stopwatch.GetElapsedTime(before).TotalMicroseconds;
                bytes += GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            }

            first.Frame();
            second.Frame();
            Task.Delay(1).Wait(); // the packets need real time
        }

        // A missing object fails the pattern just as one that stayed behind does. After 1600 ticks
        // of 1/30 s the host's movers stand near z 53, so 1 is a wide margin.
        if (clients.Any(client => client.FindObject(Objects) is not { Position.Z: > 1f } || client.DroppedMessages > 0))
            throw new InvalidOperationException("A client did not follow the host.");
        Array.Sort(times);
        // The time is a median, which a few slow ticks hardly move, while the bytes are a mean
        // over the counted ticks.
        figures.Add("net_tick_us", times[Ticks / 2], "us");
        figures.Add("net_tick_bytes", (double)bytes / Ticks, "bytes");
    }

    private static App NewGame() => new(new() { FixedStep = 1f / 30f, Seed = 1 }); // every frame is a tick

    /// <summary>
    /// Port 0 does two jobs: it asks for any free port and marks the host. A client must therefore
    /// be given the port that the host's transport reports once it has started.
    /// </summary>
    private static NetworkManager Start(App app, ushort port)
    {
        using var entered = app.Enter();
        var manager = app.Scene.Create<NetworkManager>("Network");
        var transport = DirectTransport.On(manager.Owner);
        (manager.Transport, manager.Templates, transport.Port) = (transport, [Template], port);
        return (port == 0 ? manager.StartHost() : manager.StartClient()) ? manager : throw new InvalidOperationException("No port was free.");
    }

    /// <summary>Moves, and writes every variable in every frame. Four of them change, as many as an enemy has gauges.</summary>
    private sealed class Mover : NetworkComponent
    {
        private readonly NetVariable<float>[] values = [.. Enumerable.Range(0, 36).Select(_ => Variable<float>())];

        protected override void Step(float dt)
        {
            // Clients leave here, so what moves their copies comes from the host.
            if (!IsServer)
                return;
            Position += new Vector3(0, 0, dt);
            // The first four follow z and change with each step; the others are written with their
            // own index, the same value again and again.
            for (var i = 0; i < values.Length; i++)
                values[i].Value = i < 4 ? Position.Z : i;
        }
    }
}
