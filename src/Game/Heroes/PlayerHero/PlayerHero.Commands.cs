namespace Pellwicks.Tovrin.Heroes;

// Orders to the party.
public sealed partial class PlayerHero
{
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
            Game?.IssueDangerCommand(CurrentTarget?.Position ?? Position + aimDirection * 3f);
        }
    }

    private CoopCompanion? AnyDownedCompanion()
    {
        foreach (var companion in Game?.Companions ?? [])
            if (IsFallen(companion))
                return companion;
        return null;
    }
}
