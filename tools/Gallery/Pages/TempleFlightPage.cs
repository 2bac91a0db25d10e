using Pellwicks.Tovrin.Enemies;
using Pellwicks.Tovrin.Run;

namespace Pellwicks.Tovrin.Gallery;

/// <summary>A flight through all rooms, near the floor and far outside, where every join would show.</summary>
public sealed class TempleFlightPage : TemplePage
{
    private const float RoomSeconds = 8f;

    private int room = -1;

    public override float PictureAt => 5f;

    protected override void Step(float dt)
    {
        var seconds = (float)Clock.Time;
        if (room != (int)(seconds / RoomSeconds) % 6)
            EnterNext((int)(seconds / RoomSeconds) % 6);

        // Around the temple in a wave: out over the rift, then in between the heroes.
        var along = seconds / RoomSeconds;
        var angle = along * MathF.Tau * 0.85f - 1.4f;
        var near = 0.5f + 0.5f * MathF.Cos(along * MathF.Tau);
        var place = new Vector3(MathF.Cos(angle), 0f, MathF.Sin(angle)) * Maths.Lerp(13.2f, 5.2f, near);
        Eye.Position = place.WithY(Maths.Lerp(1.7f, 6.5f, MathF.Sqrt(1f - near))); // soon above the shrines
        Eye.Owner.LookAt(new(0f, 1.4f, 2f));
    }

    private void EnterNext(int next)
    {
        room = next;
        if (next < 4)
            Enter((ExpeditionRoomType)next, wave: next < 2 ? 1 : 2);
        else
            EnterBossRoom(next == 4 ? EnemyArchetype.SwarmHeart : EnemyArchetype.RiftWarden);
    }
}
