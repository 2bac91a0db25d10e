namespace Pellwicks.Tovrin.Run;

// From a beaten enemy to the next room, and to the end of the run.
public sealed partial class TovrinGame
{
    public ExpeditionRoomDefinition CurrentRoom { get; private set; } = ExpeditionRoomCatalog.Get(ExpeditionRoomType.Combat);

    /// <summary>Every room of this run, the first one first.</summary>
    public List<ExpeditionRoomType> RouteHistory { get; } = [];

    public ExpeditionRoomDefinition[] RouteOptions { get; private set; } = [];
    public BlessingDefinition[] BlessingOffers { get; private set; } = [];

    /// <summary>What the finished run brought.</summary>
    public MetaProgressionReward MetaReward { get; private set; }

    public bool ContributionMvpIsNewPersonalBest { get; private set; }

    /// <summary>The enemy's health is gone.</summary>
    public void Defeat(EnemyAgent enemy)
    {
        Enemies.Remove(enemy);
        TellDefeated(enemy, 0);
        enemy.BeginDefeat();
    }

    public void AwardObjectiveBonus(int baseShards, string reason)
    {
    }

    public void NotifyObjectiveCompleted()
    {
    }

    public void ChooseRoute(int optionIndex)
    {
    }

    public void ChooseBlessing(int offerIndex)
    {
    }

    /// <summary>The whole party has chosen its blessings.</summary>
    public void CompleteNetworkBlessingSelection()
    {
    }
}
