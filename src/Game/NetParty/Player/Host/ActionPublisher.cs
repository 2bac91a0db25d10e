/*
 * Turns accepted actions into timed, numbered records on the host. An attack or a dash is one
 * record, but a skill takes two: Publish writes the windup, and the update in each host step
 * writes the release once it is due. A fall cancels a pending windup, so that no release follows.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: writes the records from which the other players see a hero attack, dash, cast and fall.</summary>
internal sealed class ActionPublisher(CoopNetworkPlayer twin)
{
    private const float ContactHeight = 0.8f;

    private readonly CoopNetworkPlayer.Variables state = twin.State;

    public void Publish(in SubmittedState accepted, Vector3 origin, Vector3 direction)
    {
        // The time is the host's at publishing.
        var (now, sequence) = (twin.ServerTime, accepted.Sequence);
        switch (accepted.Action)
        {
            case NetworkCombatAction.Attack:
                // Attacks carry their own number, whereas dashes and skills carry the sequence of
                // the submitted state.
                state.Attack.Value = new()
                {
                    Origin = origin, Direction = direction, ServerTime = now, Sequence = accepted.AttackNumber,
                    ComboStep = (byte)ComboStep(now),
                    ContactPoint = origin + direction * RoleAttackTiming.VisualContactDistance(twin.RoleId) + Vectors.Up * ContactHeight,
                };
                break;
            case NetworkCombatAction.Dash:
                state.Dash.Value = new()
                {
                    Origin = origin, Direction = direction, ServerTime = now, Sequence = sequence, CancelledAttack = accepted.DashCancelledAttack,
                };
                break;
            case NetworkCombatAction.Skill:
                state.Skill.Value = new() { Role = twin.RoleId, Direction = direction, ServerTime = now, Sequence = sequence };
                break;
        }
    }

    /// <summary>
    /// Health must have changed before this call, because IsDowned is read here. Falls and rises
    /// share one rising sequence.
    /// </summary>
    public void PublishDownedPresentation(Vector3 hitSource) => state.Downed.Value = new()
    {
        IsDowned = twin.IsDowned, HitSource = hitSource, ServerTime = twin.ServerTime, Sequence = state.Downed.Value.Sequence + 1,
    };

    public void PublishSkillCancellation()
    {
        // The sequence stays that of the cast, and only a pending windup is touched.
        if (IsWindingUp(out var windup))
            state.Skill.Value = windup with { ServerTime = twin.ServerTime, Cancelled = true };
    }

    /// <summary>The release carries the time at which it was due, not that of the frame that noticed.</summary>
    public void UpdateServerSkillRelease()
    {
        // A windup of 0.5 s begun at 10.0 is due at 10.5, and a frame at 10.52 still writes 10.5.
        if (!IsWindingUp(out var windup) || windup.ServerTime + RoleSkillTiming.Windup(windup.Role) is var due && twin.ServerTime < due)
            return;
        // Copying the windup's sequence ends the pending state, so each cast releases once.
        state.SkillRelease.Value = new()
        {
            Role = windup.Role, Direction = windup.Direction, ServerTime = due, Sequence = windup.Sequence,
            ProjectileCount = windup.Role == HeroRoleId.Nox ? twin.Stats.SkillRunes : 0,
        };
    }

    /// <summary>The host's own hits are never claimed, so its chain is its hero's.</summary>
    private int ComboStep(double now) => twin.IsOwner ? twin.Game.Player.NextComboStep : twin.Combat.PreviewServerAttackCombo(now);

    private bool IsWindingUp(out NetworkSkillPresentationState windup)
    {
        windup = state.Skill.Value;
        // Skill 7 after release 4 is pending. Once release 7 is written, 7 > 7 fails.
        return !windup.Cancelled && windup.Sequence > state.SkillRelease.Value.Sequence;
    }
}
