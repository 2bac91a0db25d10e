/*
 * Counts an enemy's windup down and, once it has run out, turns the announced attack into damage,
 * a thrown rune, a rush, a fissure volley or new minions. StepWindup takes the attack out of
 * Windup, closes the windup and hands the attack to Land, which picks the effect by kind and then
 * shows it. Game must be set by then, as must attackTarget for a melee blow and Boss for a
 * fissure.
 */
namespace Pellwicks.Tovrin.Enemies;

// What an attack does to the party when its windup is over.
public sealed partial class EnemyAgent
{
    private const float MeleeGrace = 0.2f; // a body is wider than its root
    private const float RuneSpeed = 8f;
    private const float RuneSeconds = 1.4f;
    private const int BossMinions = 2, LastPhaseMinions = 3;

    /// <summary>Goes on with the windup.</summary>
    /// <returns>The attack that has just landed, or None.</returns>
    internal NetworkEnemyAction StepWindup(float dt)
    {
        Windup.SetRemaining(Windup.Remaining - dt);
        if (Windup.Remaining > 0f)
            return NetworkEnemyAction.None;
        // Read before End, because Land and the return value still need the attack once the windup
        // is closed. With 0.05 s left and a dt of 0.1 it lands in this very step.
        var attack = Windup.Attack;
        Windup.End();
        Land(attack);
        return attack.Kind;
    }

    private void Land(WarnedAttack attack)
    {
        var (kind, center, direction, point) = attack;
        var (game, reach) = (Game!, Reach(kind));
        var damage = DifficultyMultiplier * reach.Damage;
        switch (kind)
        {
            case NetworkEnemyAction.Melee:
                // The center was unpacked earlier, so this changes only what AttackEffects.Land
                // receives at the end.
                attack = attack with { Origin = Position }; // a push takes a boss's blow along
                Body?.CaptureBakedContactPose(direction);
                // Judged at landing, not at the start of the windup, so a target that has walked
                // off is missed: a reach of 2 hits up to 2.2.
                if (Vector3.Distance(attackTarget!.JudgedPosition, Position) <= reach.Length + MeleeGrace && !game.IsPartyOutOfReach)
                    attackTarget.TakeDamage(damage, Position, kind);
                break;

            case NetworkEnemyAction.Rune:
                Throw(ReadyRune(direction, reach.Damage, RuneSpeed, RuneSeconds));
                break;

            case NetworkEnemyAction.Charge:
                game.DamagePartyInLine(center, direction, reach.Length, reach.HalfWidth, damage, kind);
                Position = game.ClampToArena(center + direction * reach.Length);
                // Position is already the far end of the rush here, so the body needs the old
                // center to know where it began.
                Body?.ShowRush(center);
                HostTwin?.PublishJump();
                break;

            case NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossRetaliation:
                game.DamagePartyInRadius(point, reach.Length, damage, kind);
                break;

            case NetworkEnemyAction.ChampionCross:
                var side = EnemyAttackCatalog.CrossSide(BossPhase);
                game.DamagePartyInLine(center, direction, reach.Length, reach.HalfWidth, damage, kind);
                game.DamagePartyInLine(center, direction.Turned(90f), side.Length, side.HalfWidth, damage, kind);
                break;

            case NetworkEnemyAction.BossFissure:
                Boss!.Fissure.Fire();
                break;

            case NetworkEnemyAction.BossSummon:
                game.SpawnBossMinions(center, BossPhase >= BossBrain.LastPhase ? LastPhaseMinions : BossMinions);
                break;

            case NetworkEnemyAction.BossPrismSweep:
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    PrismGeometry.PrismSweepLane(center, direction, i, out var from, out var along);
                    game.DamagePartyInLine(from, along, reach.Length, reach.HalfWidth, damage, kind);
                }

                break;

            case NetworkEnemyAction.BossPrismCage:
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    // A wall brings its own length, so only the width is taken from the reach. The
                    // progress is fixed at 1, the end of the warning.
                    PrismGeometry.PrismCageWall(center, direction, i, 1f, out var from, out var along, out var length);
                    game.DamagePartyInLine(from, along, length, reach.HalfWidth, damage, kind);
                }

                break;
        }

        AttackEffects.Land(this, attack, age: 0f);
    }
}
