namespace Pellwicks.Tovrin.NetEnemies;

// What the host tells its clients about the enemy.
public sealed partial class NetworkEnemyAgent
{
    /// <param name="duration">Seconds of the warning.</param>
    /// <param name="presentationAge">Seconds of it that are already over.</param>
    public void PublishAction(
        NetworkEnemyAction kind, Vector3 origin, Vector3 direction, Vector3 targetPoint, float duration,
        ulong targetClientId = CoopNetworkPlayer.Nobody, HeroRoleId targetRole = HeroRoleId.Ridu, bool targetHandoff = false,
        float presentationAge = 0f)
    {
    }

    /// <returns>The number of the volley, or 0 when nothing was sent.</returns>
    public int PublishBossFissureAction(
        Vector3 origin, float duration, BossRuneVolleyPlan plan, bool targetHandoff = false, float presentationAge = 0f) => 0;

    public void CancelPublishedAction()
    {
    }

    public void PublishHitReaction(
        Vector3 direction, float strength, bool poiseBroken, Vector3 contactPoint, EnemySurfaceType surface)
    {
    }

    /// <summary>The host's own hero used its skill on the enemy. Call it before the damage.</summary>
    public void RegisterLocalAuthoritativeSkillHit(NetworkDamageKind kind)
    {
    }

    /// <summary>Shows that hit on the clients. Call it after the damage.</summary>
    public void PublishLocalAuthoritativeRoleSkillHit(NetworkDamageKind kind, Vector3 position, Vector3 direction, int hitIndex)
    {
    }

    public void PublishWeakPointWindow(float duration)
    {
    }

    public void CloseWeakPoint()
    {
    }

    public void PublishWeakPointHit(Vector3 point)
    {
    }

    public void PublishFinalExecution(bool active, float duration, bool completed, bool timedOut)
    {
    }

    public void PublishBossRecoveryPacing(bool active, bool queuedFollowUpPreserved)
    {
    }

    /// <summary>Takes the enemy out of the session after the delay.</summary>
    public void BeginServerDefeat(float delay, Vector3 direction, Vector3 contactPoint, EnemySurfaceType surface)
    {
    }
}
