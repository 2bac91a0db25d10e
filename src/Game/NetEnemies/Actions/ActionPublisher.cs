namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>On the host: tells the guests of each attack as its windup begins.</summary>
public sealed class ActionPublisher(NetworkEnemyAgent twin)
{
    private const float ShortestWindup = 0.05f;
    private const float LongestWindup = 3f;
    private const float LongestFissureWindup = 4.5f; // a restored volley waits for the runes that still fly
    private const float LeastRemaining = 0.01f;
    private const float LeastDelay = 0.02f; // a stun ends with a frame, not to the millisecond

    private int sequence; // a volley is known by it too

    /// <param name="duration">Seconds of the windup.</param>
    /// <param name="presentationAge">Seconds of it that are already over.</param>
    public void PublishAction(
        in WarnedAttack attack, float duration, ulong targetClientId = NetworkManager.Nobody, HeroRoleId targetRole = HeroRoleId.Ridu,
        bool targetHandoff = false, float presentationAge = 0f)
        => Publish(presentationAge, new()
        {
            Kind = attack.Kind,
            Origin = attack.Origin,
            Direction = attack.Direction.FlatDirection(attack.Direction.Flat()),
            TargetPoint = attack.Point,
            TargetClientId = targetClientId,
            TargetRole = (byte)targetRole,
            TargetHandoff = targetHandoff,
            Duration = Math.Clamp(duration, ShortestWindup, LongestWindup),
        });

    /// <returns>The number of the volley.</returns>
    public int PublishBossFissureAction(Vector3 origin, float duration, in BossRuneVolleyPlan plan, bool targetHandoff, float presentationAge)
    {
        var isAimed = plan.TargetCount > 0;
        return Publish(presentationAge, new()
        {
            Kind = NetworkEnemyAction.BossFissure,
            Origin = origin,
            Direction = plan.GetDirection(0),
            TargetPoint = isAimed ? plan.GetTargetPoint(0) : origin + plan.GetDirection(0) * BossFissure.AimWithoutTarget,
            TargetClientId = isAimed ? plan.GetTargetClientId(0) : NetworkManager.Nobody,
            TargetRole = (byte)plan.GetTargetRole(0),
            TargetHandoff = targetHandoff,
            Duration = Math.Clamp(duration, ShortestWindup, LongestFissureWindup),
            BossRuneVolley = plan,
        });
    }

    /// <summary>Publishes the running attack again when it will land later than announced. By its start the guests know it for the same.</summary>
    public void PublishDelay()
    {
        if (!twin.Agent.IsTelegraphingAttack)
            return;
        var running = twin.Replicated.Action.Value;
        var duration = (float)(twin.ServerTime - running.ServerStartTime) + twin.Agent.AuthoritativeSecondsToLanding;
        if (MathF.Abs(duration - running.Duration) >= LeastDelay)
            twin.Replicated.Action.Value = running with { Duration = duration, Sequence = ++sequence };
    }

    public void CancelPublishedAction()
    {
        if (twin.Replicated.Action.Value.Kind != NetworkEnemyAction.None)
            Publish(age: 0f, action: default);
    }

    /// <summary>On a new host: numbers go on above a restored volley's, or the next volleys would pass for older ones.</summary>
    internal void ContinueAfter(int volleySequence) => sequence = Math.Max(sequence, volleySequence);

    private int Publish(float age, NetworkEnemyActionState action)
    {
        action.ServerStartTime = twin.ServerTime - Math.Clamp(age, 0f, MathF.Max(action.Duration - LeastRemaining, 0f));
        action.Sequence = ++sequence;
        twin.Replicated.Action.Value = action;
        return action.Sequence;
    }
}
