namespace Pellwicks.Tovrin.Run;

// Building the scene of the game.
public sealed partial class TovrinGame
{
    /// <summary>Builds everything around the director and opens the choice of the hero.</summary>
    public void BuildDemo()
    {
        CreatePlayer();
        objectiveController = Add<EncounterObjectiveController>();
        objectiveController.Initialize(this);
        ChoosingHero = true;
    }

    private void CreatePlayer()
    {
        Player = Scene.Create<PlayerHero>("Pellwick Hero");
        Player.Position = new(0f, 1f, 0f);
        Player.Game = this;
        Player.Configure(HeroRoleCatalog.Get(HeroRoleId.Ridu));
    }
}
