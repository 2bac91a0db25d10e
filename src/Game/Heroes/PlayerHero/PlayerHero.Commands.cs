namespace Pellwicks.Tovrin.Heroes;

// Orders to the party.
public sealed partial class PlayerHero
{
    private const float DangerAhead = 3f; // metres, where the warning goes without a target

    /// <summary>One order a frame: to attack, to gather, or to get away.</summary>
    private void IssueCommands(in HeroIntent intent)
    {
        if (intent.Wants(HeroPresses.Focus))
        {
            if (CurrentTarget is { } target)
                Game?.IssueFocusCommand(target);
            else if (AnyDownedCompanion() is { } downed)
                Game?.IssueReviveCommand(downed);
        }
        else if (intent.Wants(HeroPresses.Rally))
        {
            Game?.IssueRallyCommand(Position);
        }
        else if (intent.Wants(HeroPresses.Danger))
        {
            Game?.IssueDangerCommand(CurrentTarget?.Position ?? Position + aimDirection * DangerAhead);
        }
    }

    private CoopCompanion? AnyDownedCompanion()
    {
        foreach (var companion in Game?.Companions ?? [])
            if (companion.IsFallen())
                return companion;
        return null;
    }
}
