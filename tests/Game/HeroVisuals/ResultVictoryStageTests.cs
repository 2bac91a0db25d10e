/*
 * Checks the stage that shows the party after a fight: who gets a place, who wears the crown, and
 * how focus and rematch states look. The constructor builds a new game and stage for each test, as
 * xUnit makes a new instance every time, and Dispose ends the game. Tests hand over the members
 * first, since crown, focus and states refer to them by id or role. Results are read from counters
 * and from scene objects found by name.
 */
namespace Pellwicks.Tovrin.Tests.HeroVisuals;

public sealed class ResultVictoryStageTests : IDisposable
{
    private readonly TestApp game = new();
    private readonly ResultVictoryStage stage;

    public ResultVictoryStageTests()
    {
        var screen = game.Add<UiScreen>();
        stage = screen.Add<ResultVictoryStage>();
        stage.Initialize(game.Scene.Create<UiRect>("Picture", screen.Owner).Add<UiImage>());
    }

    [Fact]
    public void AVictoryCrownsTheBestAndADefeatBowsAllHeads()
    {
        stage.SetPartyMembers([Member(HeroRoleId.Nox, "a"), Member(HeroRoleId.Zidu, "b", isDowned: true)]);
        stage.SetVisible(true);
        stage.SetMvpParticipant("b", HeroRoleId.Zidu);
        game.Run(seconds: 0.2f);
        Assert.True(stage.PresentationReady && stage.PortraitPosesReady);
        // The mask has a bit for each role present, so Nox and Zidu give two bits.
        Assert.Equal((2, 1, 0b110), (stage.ParticipantCount, stage.DownedParticipantCount, stage.ParticipantMask));
        Assert.True(Crown.Position.Y > Pivot("Zidu").Position.Y + 1.5f);
        Assert.Equal(Pivot("Zidu"), Crown.Parent); // Nox has taken the first place, and Zidu still the second

        stage.SetOutcome(victory: false);
        Assert.True(stage.DefeatPresentationReady && stage.PortraitPosesReady && !stage.PresentationReady);
        // After a defeat the crown stays hidden, even when a best player is named later.
        stage.SetMvpParticipant("a", HeroRoleId.Nox);
        Assert.False(Crown.ActiveSelf);
    }

    [Fact]
    public void ThreeParticipantsHaveRoomAndTheCrownFindsSomebody()
    {
        var away = new ResultPartyMemberSnapshot(HeroRoleId.Ridu, default, "Away", false, isParticipant: false, "x", 0f, 0f, 0);
        stage.SetPartyMembers([away, Member(HeroRoleId.Nox, "a"), Member(HeroRoleId.Nox, "b"), Member(HeroRoleId.Zidu, "c"),
            Member(HeroRoleId.Ridu, "d")]);
        // The absent member takes no place, and of the four others only the first three do, so "d"
        // is left out. The two Nox share one bit, and Ridu has none.
        Assert.Equal((3, 0b110), (stage.ParticipantCount, stage.ParticipantMask));
        stage.SetVisible(true);
        stage.SetMvpRole((HeroRoleId)7); // nobody plays Ridu either
        // The invalid role falls back to Ridu. As nobody on stage plays Ridu, the crown goes to
        // the first place, where a Nox stands.
        Assert.Equal((HeroRoleId.Ridu, Pivot("Ridu")), (stage.MvpRole, Crown.Parent));
    }

    [Fact]
    public void TheMemberInFocusStandsOutAndItsPedestalTellsItsState()
    {
        stage.SetPartyMembers([Member(HeroRoleId.Ridu, "a"), Member(HeroRoleId.Nox, "b")]);
        stage.FocusParticipant("b");
        // Pivots are named after places and not after who stands there: "b" plays Nox but has the
        // second place, called Zidu.
        Assert.Equal((0.94f, 1.32f), (Pivot("Ridu").LocalScale.X, Pivot("Zidu").LocalScale.X));

        stage.SetParticipantStatus("b", RematchParticipantState.Missing, new(1f, 0f, 0f));
        stage.SetParticipantStatus("nobody", RematchParticipantState.Missing, new(1f, 0f, 0f));
        var pedestal = Pivot("Zidu").Find("Zidu Victory Pedestal")!.Get<MeshRenderer>()!;
        // The unknown id is ignored, so one member is missing and not two. The pedestal takes the
        // given color at 0.24 of its strength.
        Assert.Equal((1, new Color(0.24f, 0f, 0f)), (stage.MissingStatusCount, pedestal.Material.Values.Color));
        stage.SetParticipantStatus("a", RematchParticipantState.Reconnect, Color.White);
        Assert.Equal((1, 0), (stage.ReconnectStatusCount, stage.LateReturnStatusCount));
        stage.SetParticipantStatus("a", RematchParticipantState.LateReturn, Color.White);
        // A member has one state at a time: the new one takes it out of the old count.
        Assert.Equal((0, 1), (stage.ReconnectStatusCount, stage.LateReturnStatusCount));
        stage.SetPartyMembers([Member(HeroRoleId.Ridu, "a")]);
        // A new party forgets the old states, and a place without a member is switched off.
        Assert.Equal((0, false), (stage.MissingStatusCount, Pivot("Zidu").ActiveSelf));
    }

    public void Dispose() => game.Dispose();

    private SceneObject Crown => stage.Owner.Find("MVP Ascendant Crown")!;

    /// <summary>
    /// The name is that of a place: Ridu is the first and Zidu the second, whichever heroes stand
    /// there.
    /// </summary>
    private SceneObject Pivot(string name) => stage.Owner.Find($"{name} Result Victory Pivot")!;

    private static ResultPartyMemberSnapshot Member(HeroRoleId role, string id, bool isDowned = false)
        => new(role, PellwickCosmeticId.Origin, id, isDowned, isParticipant: true, id, damage: 0f, defense: 0f, control: 0);
}
