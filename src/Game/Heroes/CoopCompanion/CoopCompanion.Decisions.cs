namespace Pellwicks.Tovrin.Heroes;

// What the companion does next, where it stands, and the player's orders.
public sealed partial class CoopCompanion
{
    public void ReceiveFocusCommand(EnemyAgent target, float duration)
    {
    }

    public void ReceiveRallyCommand(Vector3 position, float duration)
    {
    }

    public void ReceiveDangerCommand(Vector3 position, float duration)
    {
    }
}
