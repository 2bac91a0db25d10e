namespace Pellwicks.Tovrin.Tests.Engine.Net;

public sealed class BadLineTests
{
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.3f)]
    public void EventsPlacementAndTimeSurviveDelayAndLoss(float loss)
    {
        using var rig = new NetRig(Carrier.Memory) { Line = { RoundTripSeconds = 0.15f, Loss = loss } };
        var host = rig.StartHost();
        rig.Run(3.3f); // the clocks differ
        var client = rig.Join();
        var (puppet, copy) = (host.Own, client.Copy(host.Own)!);
        var time = client.Manager.ServerTime;

        for (var frame = 1; frame <= 1200; frame++)
        {
            host.Do(() =>
            {
                puppet.LastShout.Value = new() { Sequence = frame };
                if (frame % 100 < 60) // it stops often
                    puppet.Owner.SetPlacement(puppet.Position + new Vector3(0.05f, 0, 0), Rotations.Euler(0, frame * 3, 0));
            });
            var shown = copy.Position.X;
            rig.Frame();

            Assert.InRange(copy.Position.X, shown - 0.001f, puppet.Position.X + 0.001f);
            Assert.True(client.Manager.ServerTime >= time);
            time = client.Manager.ServerTime;
            Assert.InRange(time - host.Manager.ServerTime, frame < 30 ? -1 : -0.03, 0.03);
        }

        rig.Run(2);
        Assert.Equal(Enumerable.Range(1, 1200).Select(n => $"shout {n}"), copy.Notes.Skip(1));
        Assert.Equal(puppet.Position, copy.Position);
        Assert.InRange(Vectors.Angle(puppet.Forward, copy.Forward), 0, 0.1f);
        Assert.InRange(host.Manager.RoundTripMs(1), 140, 190);
        Assert.Equal(0, client.Manager.DroppedMessages + host.Manager.DroppedMessages);
    }

    [Fact]
    public void ACopyGlidesAtAnEvenPaceButJumpsAtATeleport()
    {
        using var rig = new NetRig(Carrier.Memory) { Line = { RoundTripSeconds = 0.15f } };
        var (host, client) = (rig.StartHost(), rig.Join());
        var (puppet, copy) = (host.Own, client.Copy(host.Own)!);
        var (steps, turns) = (new List<float>(), new List<float>());
        rig.Run(2);

        for (var frame = 0; frame < 120; frame++)
        {
            var (before, facing) = (copy.Position.X, copy.Forward);
            var yaw = frame < 50 ? frame * 4 : 400 - frame * 4; // past a half turn and back
            puppet.Owner.SetPlacement(puppet.Position + new Vector3(0.1f, 0, 0), Rotations.Euler(0, yaw, 0));
            if (frame == 80)
                puppet.Get<NetworkTransform>()!.Teleport(new(100, 0, 0), Quaternion.Identity);
            rig.Frame();
            steps.Add(copy.Position.X - before);
            turns.Add(Vectors.Angle(facing, copy.Forward));
        }

        Assert.All(steps[20..80], step => Assert.InRange(step, 0.09f, 0.11f));
        Assert.All(turns[20..80], turn => Assert.InRange(turn, 0f, 5f));
        Assert.Single(steps, step => step > 0.2f);
    }

    [Fact]
    public void SteadyPlayAllocatesNothing()
    {
        using var rig = new NetRig(Carrier.Memory) { Line = { RoundTripSeconds = 0.15f } };
        var (host, client) = (rig.StartHost(), rig.Join());
        var (twin, own) = (host.Copy(client.Own)!, client.Own);
        Play();

        var before = GC.GetAllocatedBytesForCurrentThread();
        Play();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.True(own.Aim.Value.X > 580);

        void Play()
        {
            for (var frame = 0; frame < 600; frame++)
            {
                using (client.App.Enter())
                    own.Steer.Send(new(frame, 0, 0));
                twin.Position = twin.Aim.Value;
                rig.Frame();
            }
        }
    }
}
