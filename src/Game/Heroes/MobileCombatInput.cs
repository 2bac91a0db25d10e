/*
 * Hands touch input on to the hero in Player, which queues the button presses itself. Without a
 * living Player a press is dropped, not kept for a hero that is set later.
 */
namespace Pellwicks.Tovrin.Heroes;

/// <summary>What the touch controls press. It drives the player's hero.</summary>
public sealed class MobileCombatInput : Component
{
    public PlayerHero? Player { get; set; }

    /// <summary>The stick, at most 1 long.</summary>
    public Vector2 Move { get; private set; }

    public void SetMove(Vector2 move)
    {
        // Shortened before it is stored and passed on: (3, 4) is 5 long and becomes (0.6, 0.8).
        // Move is kept even without a hero, but a hero set afterwards hears of it only at the next
        // SetMove.
        Move = Vectors.ClampLength(move, 1f);
        if (Player.Exists())
            Player.SetVirtualMove(Move);
    }

    public void SetReviveHeld(bool held)
    {
        if (Player.Exists())
            Player.SetVirtualReviveHeld(held);
    }

    public void Attack()
    {
        if (Player.Exists())
            Player.QueueVirtualAttack();
    }

    public void Dash()
    {
        if (Player.Exists())
            Player.QueueVirtualDash();
    }

    public void Skill()
    {
        if (Player.Exists())
            Player.QueueVirtualSkill();
    }

    public void FocusCommand()
    {
        if (Player.Exists())
            Player.QueueFocusCommand();
    }

    public void RallyCommand()
    {
        if (Player.Exists())
            Player.QueueRallyCommand();
    }

    public void DangerCommand()
    {
        if (Player.Exists())
            Player.QueueDangerCommand();
    }
}
