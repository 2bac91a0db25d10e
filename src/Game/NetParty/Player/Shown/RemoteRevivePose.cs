namespace Pellwicks.Tovrin.NetParty;

/// <summary>Lets another player's body stoop toward a fallen ally, and kneel beside it.</summary>
internal sealed class RemoteRevivePose(CoopNetworkPlayer twin)
{
    private const float HoldSeconds = 0.24f; // a flag that drops for a shorter time does not break the pose
    private const float PhaseWithoutAlly = 0.35f;
    private const float RisePerSecond = 3.8f;
    private const float FallPerSecond = 1.4f;

    private readonly CharacterVisual visual = twin.PresentationVisual;
    private float holdRemaining;
    private float phase;

    public void Step(float realSeconds)
    {
        var isChanneling = twin.RevivePresentationTargetId != CoopNetworkPlayer.Nobody;
        var ally = isChanneling ? twin.FindTwin(twin.RevivePresentationTargetId) : null;
        visual.SetReviveChannel(isChanneling, ally?.PresentationVisual.ReviveContactPosition ?? twin.Position + twin.Forward);

        holdRemaining = isChanneling || twin.IsDowned ? 0f : twin.State.ReviveApproaching.Value ? HoldSeconds : holdRemaining - realSeconds;
        if (holdRemaining <= 0f)
            phase = 0f;
        else if (Closeness() is var target)
            phase = Maths.MoveTowards(phase, target, (target > phase ? RisePerSecond : FallPerSecond) * realSeconds);
        visual.SetReviveApproach(holdRemaining > 0f, phase);
    }

    /// <summary>1 where the hero kneels beside the nearest fallen ally, 0 at the edge of its reach.</summary>
    private float Closeness()
    {
        var nearest = float.MaxValue;
        foreach (var ally in CoopNetworkPlayer.ActivePlayers)
            if (ally.IsDowned)
                nearest = MathF.Min(nearest, Vector3.Distance(twin.Position, ally.Position));
        return nearest < PlayerHero.ReviveReach
            ? 1f - Maths.InverseLerp(twin.Stats.ReviveDistance, PlayerHero.ReviveReach, nearest) : PhaseWithoutAlly;
    }
}
