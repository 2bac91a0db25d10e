/*
 * Checks heroes that have a model: how they follow its controller, clips, sockets and notes, and
 * what they do when some of these are missing or damaged. The constructor writes one controller
 * and gives every hero a model with the same companion file. A test that needs something else
 * overwrites or adds a file before it calls NewGame, which starts a game on that folder. Bodies
 * are then driven directly and measured after some frames.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.HeroVisuals;

/// <summary>A hero whose model knows only a part of the contract. An enemy lends its body.</summary>
public sealed class HeroModelTests : IDisposable
{
    /// <summary>
    /// It has a state for the first attack and one for any other, and it calls its skill
    /// "Moonfall"; there is none for a second attack or for falling. Idle and Move depend on Speed
    /// alone, with 0.2 as the border.
    /// </summary>
    private const string Controller = """
        {
          "parameters": {
            "Speed": "Float", "IsMoving": "Integer", "ActionPhase": "Float", "ActionSpeed": "Float", "IsActing": "Bool",
            "Attack": "Trigger", "Attack1": "Trigger", "Skill": "Trigger", "Hit": "Trigger"
          },
          "layers": [
            {
              "name": "Base Layer", "start": "Idle",
              "states": [
                { "name": "Idle", "clip": "Idle", "loops": true }, { "name": "Move", "clip": "Move", "loops": true },
                { "name": "Attack1", "clip": "Attack" }, { "name": "Any Attack", "clip": "Attack" }, { "name": "Moonfall", "clip": "Skill" }
              ],
              "transitions": [
                { "to": "Attack1", "when": ["Attack1"], "seconds": 0 }, { "to": "Any Attack", "when": ["Attack"], "seconds": 0 },
                { "to": "Moonfall", "when": ["Skill"], "seconds": 0 },
                { "from": "Attack1", "to": "Idle", "after": 1 }, { "from": "Any Attack", "to": "Idle", "after": 1 }, { "from": "Moonfall", "to": "Idle", "after": 1 },
                { "from": "Idle", "to": "Move", "when": ["Speed > 0.2"] }, { "from": "Move", "to": "Idle", "when": ["Speed < 0.2"] }
              ]
            },
            { "name": "Guard Upper Body", "start": "Up", "below": "Chest", "states": [{ "name": "Up", "clip": "Spawn" }], "transitions": [] }
          ]
        }
        """;

    /// <summary>
    /// The tests find sockets and bones by the names given here, such as "Sole L" or "Hand R". The
    /// event at 0.7 of the attack is the contact that they count, and the position lowers the model
    /// by one metre.
    /// </summary>
    private const string Companion = """
        {
          "controller": "Characters/Hero",
          "events": { "Attack": [{ "time": 0.7, "method": "TOVRIN_AttackContact" }] },
          "sockets": [
            { "name": "Ground", "node": "Hips", "place": [0, -0.84, 0.14] }, { "name": "Tip", "node": "Hand R", "place": [0, 0, 0.4] },
            { "name": "Sole L", "node": "Foot L", "place": [0, -0.16, 0] }, { "name": "Sole R", "node": "Foot R", "place": [0, -0.16, 0] }
          ],
          "notes": {
            "position": [0, -1, 0], "ground": "Ground", "center": "Chest", "hit": "Spine", "head": "Head", "leftHand": "Hand L", "rightHand": "Hand R",
            "leftFoot": "Sole L", "rightFoot": "Sole R", "rightWeaponTip": "Tip",
            "bones": {
              "chest": "Chest", "head": "Head", "leftArm": ["Shoulder L", "Elbow L", "Hand L"], "rightArm": ["Shoulder R", "Elbow R", "Hand R"],
              "leftLeg": ["Hip L", "Knee L", "Foot L"], "rightLeg": ["Hip R", "Knee R", "Foot R"]
            }
          }
        }
        """;

    private readonly ModelFolder files = new();

    public HeroModelTests()
    {
        files.Write("Characters/Hero.json", Controller);
        // The file carries the display name of the hero, which is why single tests can replace
        // "Characters/Ridu.json" or "Characters/Nox.json".
        foreach (var role in HeroRoleCatalog.All)
            files.AddModel($"Characters/{role.DisplayName}", Companion);
    }

    public void Dispose() => files.Dispose();

    [Fact]
    public void ModelStandsOnTheFloorAndFollowsItsController()
    {
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        Assert.Null(body.Owner.Find("Ridu 3D Blockout"));
        // The whole line is compared, so a change to any of its fields, or to their order, fails
        // here.
        Assert.Equal("skinned=True humanoid=True animation=True sockets=True hitAnchor=True ownership=True equipment=False externalEquipment=0 "
            + "lods=0/transitions=False materials=True", body.ProductionModelDiagnostic);
        game.Run(1f);
        Assert.Equal(0f, body.PresentationGroundPosition.Y, 0.06f);

        var animator = body.Owner.GetInChildren<Animator>()!;
        body.SetMovement(1f);
        game.Run(0.5f);
        Assert.Equal("Move", animator.StateOf());
        body.SetMovement(0f);
        game.Run(0.5f);
        Assert.Equal("Idle", animator.StateOf());
        body.PlaySkill(0f);
        game.Run(0.05f);
        Assert.Equal("Moonfall", animator.StateOf());
    }

    [Theory]
    [InlineData(1, "Attack1")]
    [InlineData(2, "Any Attack")] // this model has no second one of its own
    public void ClipTellsWhenTheBlowLands(int variant, string state)
    {
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        var animator = body.Owner.GetInChildren<Animator>()!;
        body.PlayAttack(variant, 0f);
        game.Run(0.05f);
        Assert.Equal(state, animator.StateOf());
        // Soon after the start the clip has not reached its event. A second later it must have
        // fired exactly once.
        Assert.Equal(0, body.AuthoredAttackContactEvents);
        game.Run(1f);
        Assert.Equal(1, body.AuthoredAttackContactEvents);
    }

    [Fact]
    public void LateBlowBeginsInTheMiddle()
    {
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        body.PlayAttack(1, presentationAge: 0.12f);
        game.Frame();
        var animator = body.Owner.GetInChildren<Animator>()!;
        Assert.Equal("Attack1", animator.StateOf());
        // The blow was already 0.12 seconds old, so after a single frame the clip must be far past
        // its beginning.
        Assert.True(animator.TimeOf() > 0.25f, $"It is at {animator.TimeOf()}.");
    }

    /// <summary>A foot on a step bends its knee; a foot that carries a blow does not slide.</summary>
    [Fact]
    public void FeetFindTheGroundAndKeepTheirPlace()
    {
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Zidu);
        game.Run(1f);
        SceneObject left = body.Owner.Find("Sole L")!, right = body.Owner.Find("Sole R")!;
        // The pose at rest may hold the soles at different heights, so only the change after the
        // step is judged.
        var before = left.Position.Y - right.Position.Y;
        var step = game.Add<BoxCollider>("Step");
        (step.Position, step.Size) = (new(-1f, 0.04f, 0f), new(1.8f, 0.08f, 4f));
        game.Run(1f);
        Assert.InRange(left.Position.Y - right.Position.Y - before, 0.03f, 0.09f);

        Assert.True(FarthestSlip(isPlanted: true) < 0.6f * FarthestSlip(isPlanted: false));

        float FarthestSlip(bool isPlanted)
        {
            // Lets the attack of the call before run out, so both measurements begin at rest.
            game.Run(1f);
            body.PlayAttack(1, 0f);
            if (isPlanted)
                body.BeginAttackPlant(body.Forward, 0.3f);
            game.Frame();
            // The lower foot is taken for the one that carries the weight, as the raised one may
            // move freely.
            var foot = left.Position.Y < right.Position.Y ? left : right;
            var (start, farthest) = (foot.Position, 0f);
            // Fifteen frames are a quarter of a second, which stays within the 0.3 seconds of the
            // plant.
            for (var i = 0; i < 15; i++)
            {
                game.Frame();
                farthest = MathF.Max(farthest, (foot.Position - start).Flat().Length());
            }

            return farthest;
        }
    }

    [Fact]
    public void HandsOfAReviverReachTheAlly()
    {
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        game.Run(0.5f);
        // A point below and before the chest, near enough for the arm to reach.
        var ally = body.Owner.Find("Chest")!.Position + new Vector3(0f, -0.3f, 0.5f);
        var hand = body.Owner.Find("Hand R")!;
        var before = Vector3.Distance(hand.Position, ally);
        body.SetReviveChannel(true, ally);
        game.Run(0.5f);
        Assert.True(Vector3.Distance(hand.Position, ally) < 0.5f * before, $"{before} -> {Vector3.Distance(hand.Position, ally)}");
        body.SetReviveChannel(false, ally);
        game.Run(0.5f);
        Assert.Equal(before, Vector3.Distance(hand.Position, ally), 0.1f);
    }

    [Fact]
    public void AModelWithDamagedNotesCostsOneLineAndGivesWayToTheFigure()
    {
        // Replaces the good file from the constructor: a word stands where three numbers belong.
        files.Write("Characters/Ridu.json", """{ "notes": { "position": "low" } }""");
        using var game = NewGame();
        Assert.NotNull(game.AddHeroBody(HeroRoleId.Ridu).Owner.Find("Ridu 3D Blockout"));
        Assert.Single(game.Lines, line => line.Message.Contains("Ridu"));
    }

    [Fact]
    public void PrototypeIsTintedByNameAndStillFindsTheGround()
    {
        // Puts the flag in front of the key "position", which occurs once in the companion.
        // Renaming the key there would leave the text unchanged and the model no prototype.
        files.Write("Characters/Nox.json", Companion.Replace("\"position\"", "\"prototype\": true, \"position\""));
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Nox);
        Assert.Equal(CharacterVisual.PrototypeColor(HeroRoleCatalog.Get(HeroRoleId.Nox), "Body"),
            body.Owner.Find("Body")!.Get<Renderer>()!.SharedMaterial!.Values.Color);
        Assert.True(body is { FootPlacementReady: true, ProductionEquipmentContractReady: false });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WithoutClipsAPrototypeSwingsItsArmAndAnyOtherModelItsWholeBody(bool isPrototype)
    {
        // This file names no controller, so no clip moves the model and the body has to show the
        // attack itself.
        files.Write("Characters/Nox.json", $$"""
            {
              "sockets": [{ "name": "Arm R", "node": "Chest", "place": [0.4, 0, 0] }],
              "notes": { "prototype": {{(isPrototype ? "true" : "false")}} }
            }
            """);
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Nox);
        var (model, arm) = (body.Owner.Find("Nox Model")!, body.Owner.Find("Arm R")!);
        var resting = arm.LocalRotation;
        body.PlayAttack(1, 0f);
        game.Run(0.05f);

        // Exactly one of the two may move. A product above 0.8 puts the model within 37 degrees of
        // the right side, so it has turned by more than 50.
        Assert.Equal((isPrototype, !isPrototype), (arm.LocalRotation != resting, Vector3.Dot(model.Forward, body.Owner.Right) > 0.8f));
        // A prototype has its weapon point about 0.6 metres from the hand; for the other model
        // both points fall together.
        Assert.Equal(isPrototype ? 0.6f : 0f, Vector3.Distance(body.GetHandVfxPosition(true), body.GetWeaponVfxPosition(true)), tolerance: 0.06f);
    }

    [Fact]
    public void WeaponOfItsOwnBringsItsTip()
    {
        files.AddModel("Characters/Equipment/Ridu/RightWeapon", """{ "sockets": [{ "name": "Weapon Tip", "node": "Hips", "place": [0, 0, 2] }] }""");
        using var game = NewGame();
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        game.Run(0.2f);
        // The tip on the weapon takes the place of the "Tip" socket that the companion of the hero
        // names.
        Assert.Equal(body.Owner.Find("Ridu RightWeapon (Replaceable)")!.Find("Weapon Tip")!.Position, body.GetWeaponVfxPosition(true));
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Nox)]
    public void PortraitStandsStillWithItsArmsDown(HeroRoleId role)
    {
        using var game = NewGame();
        var body = game.AddHeroBody(role);
        body.PlayAttack(1, 0f);
        game.Run(0.1f);
        body.SetResultPortrait(subdued: true);
        // Asked before another frame runs, so the portrait must end the attack and take its pose
        // at once.
        Assert.True(body.ResultPortraitReady(subdued: true));
        var hand = body.Owner.Find("Hand L")!.Position;
        game.Run(1f);
        Assert.Equal(hand, body.Owner.Find("Hand L")!.Position);
    }

    /// <summary>
    /// The top of the floor is at height zero, which the tests of feet and ground rely on.
    /// </summary>
    private TestApp NewGame()
    {
        var game = new TestApp(options: new() { AssetFolder = files.Path });
        var floor = game.Add<BoxCollider>("Floor");
        (floor.Position, floor.Size) = (new(0f, -0.5f, 0f), new(20f, 1f, 20f));
        return game;
    }
}
