/*
 * Checks the simple figures of the heroes: where their parts stand, how they meet the floor, take
 * colours, and move in attacks, falls and revivals. NewGame points each game to a folder without
 * models, which makes AddHeroBody build the figure. Most tests then call the body directly, run
 * some frames and measure its parts, with steps of 0.01 seconds where moments matter.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.HeroVisuals;

/// <summary>The figures that stand in when the models are taken away.</summary>
public sealed class HeroFigureTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so each has its own folder and
    /// Dispose removes it afterwards.
    /// </summary>
    private readonly ModelFolder noModels = new();

    public void Dispose() => noModels.Dispose();

    /// <summary>Other parts of the game, and the eye, know the heroes by these.</summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, "Mask", 0f, 0.92f, 0.05f)]
    [InlineData(HeroRoleId.Ridu, "Twin Blade L", -0.5f, 0.38f, 0.18f)]
    [InlineData(HeroRoleId.Ridu, "Twin Blade R", 0.5f, 0.38f, 0.18f)]
    [InlineData(HeroRoleId.Ridu, "Moon Crest", 0f, 1.25f, -0.05f)]
    [InlineData(HeroRoleId.Zidu, "Shield", 0f, 0.45f, 0.5f)]
    [InlineData(HeroRoleId.Zidu, "Shield Boss", 0f, 0.45f, 0.64f)]
    [InlineData(HeroRoleId.Zidu, "Shoulder Guard", -0.48f, 0.68f, 0f)]
    [InlineData(HeroRoleId.Nox, "Rune Staff", 0.48f, 0.42f, 0.05f)]
    [InlineData(HeroRoleId.Nox, "Rune Orb", 0.64f, 0.91f, 0.05f)]
    [InlineData(HeroRoleId.Nox, "Rune Mantle", 0f, 0.16f, -0.1f)]
    public void PartsStandInTheirPlaceWhateverJointCarriesThem(HeroRoleId role, string part, float x, float y, float z)
    {
        using var game = NewGame();
        var body = game.AddHeroBody(role);
        body.Owner.SetPlacement(new(2f, 1f, 5f), Rotations.Euler(0f, 70f, 0f));
        var root = body.Owner.Find($"{role} 3D Blockout")!;
        // Measured in the space of the figure, so its place and its turn of 70 degrees drop out.
        // No frame has run, so no movement has shifted the parts.
        Assert.True(Vector3.Distance(new(x, y, z), root.InverseTransformPoint(root.Find(part)!.Position)) < 0.001f);
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(0.2f)]
    [InlineData(-0.3f)]
    public void FeetStandOnTheFloorWhereverItIs(float floor)
    {
        using var game = NewGame();
        AddFloor(game, floor);
        var enemy = game.Add<EnemyAgent>("Enemy in the same place");
        (enemy.Position, enemy.Owner.LocalScale, enemy.Enabled) = (new(0f, 1f, 0f), new(0.8f), false);
        enemy.Add<SphereCollider>();
        foreach (var role in HeroRoleCatalog.All)
        {
            var body = game.AddHeroBody(role.Id);
            game.Run(1f);
            var feet = body.Owner.Find("Leg L")!;
            Assert.Equal(floor, feet.Find("Leg")!.Get<MeshRenderer>()!.Bounds.Min.Y, 0.07f); // breathing moves it a little
            Assert.Equal(floor, body.Owner.Find("Contact Shadow")!.Position.Y, 0.02f);
        }
    }

    /// <summary>Players pay for palettes, so clothes that carry their own colours must change too.</summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, "Robe")]
    [InlineData(HeroRoleId.Zidu, "Armor")]
    [InlineData(HeroRoleId.Nox, "Robe")]
    public void APaletteDyesTheClothes(HeroRoleId role, string clothes)
    {
        using var game = NewGame();
        var (body, hero) = (game.AddHeroBody(role), HeroRoleCatalog.Get(role));
        // Taken before the first palette. Each palette is expected to tint these colours, not
        // those that the palette before it left behind.
        var plain = Colors();
        foreach (var palette in PellwickCosmeticCatalog.All)
        {
            body.Configure(hero, palette.Id);
            Assert.Equal(plain.Select(color => PellwickCosmeticCatalog.Tint(color, hero, palette.Id)), Colors());
        }

        Color[] Colors() => body.Owner.Find(clothes)!.Get<MeshRenderer>()!.Mesh!.Colors.ToArray();
    }

    /// <summary>What the player sees and what the fight decides must meet in the same moment.</summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 1, true)]
    [InlineData(HeroRoleId.Ridu, 2, false)]
    [InlineData(HeroRoleId.Ridu, 3, true)]
    [InlineData(HeroRoleId.Zidu, 1, false)]
    [InlineData(HeroRoleId.Nox, 1, true)]
    public void WeaponIsOutWhenTheBlowLands(HeroRoleId role, int variant, bool right)
    {
        using var game = NewGame(frameSeconds: 0.01f);
        var body = game.AddHeroBody(role);
        game.Run(1f);
        var resting = Reach();
        body.PlayAttack(variant, 0f);
        var (farthest, atBlow) = (resting, 0f);
        for (var time = 0.01f; time < 0.6f; time += 0.01f)
        {
            game.Frame();
            farthest = MathF.Max(farthest, Reach());
            // Overwritten until the windup is over, so it ends as the reach in the frame of the
            // blow. Half a frame is added against rounding of the summed time.
            if (time < RoleAttackTiming.Windup(role) + 0.005f)
                atBlow = Reach();
        }

        Assert.True(farthest > resting + 0.25f, $"It reaches {farthest - resting} m farther than at rest.");
        // At the blow the weapon must have gone more than four fifths of its farthest way, so
        // neither a late nor a slow swing passes.
        Assert.True(atBlow - resting > 0.8f * (farthest - resting), $"It has gone {atBlow - resting} of {farthest - resting} m.");

        // Only the way along Forward counts; a swing to the side adds nothing.
        float Reach() => Vector3.Dot(body.GetWeaponVfxPosition(right) - body.Position, body.Forward);
    }

    [Fact]
    public void HeroesBowIntoTheRunAndOverTheFallenAndFallAwayFromTheBlow()
    {
        using var game = NewGame();
        foreach (var role in HeroRoleCatalog.All)
        {
            var body = game.AddHeroBody(role.Id);
            body.SetMovement(1f, body.Forward);
            game.Run(1f);
            Assert.True(Head(body).Z > 0.1f);

            body.SetMovement(0f);
            body.SetReviveChannel(true, body.Position + body.Forward);
            game.Run(1f);
            Assert.True(Head(body).Z > 0.1f, $"{role.Id} bends over the fallen: {Head(body)}");

            body.SetReviveChannel(false, default);
            // The blow comes from three metres to the right, so the head must end on the left, at
            // negative X, and low.
            body.SetDowned(true, body.Position + Vectors.Right * 3f);
            game.Run(1f);
            Assert.True(Head(body) is { X: < -0.5f, Y: < 0.8f }, $"{role.Id}: {Head(body)}");

            body.SetDowned(false);
            game.Run(1f);
            // Getting up has to restore the height of the mask at rest, 0.92.
            Assert.Equal(0.92f, Head(body).Y, 0.1f);
        }
    }

    [Fact]
    public void TheHeavierTheHeroTheLongerADash()
    {
        // From the lightest to the heaviest. Distinct makes equal durations fail too: 0.3, 0.3,
        // 0.4 would leave two values against three.
        var seconds = ((HeroRoleId[])[HeroRoleId.Ridu, HeroRoleId.Nox, HeroRoleId.Zidu]).Select(CharacterVisual.DashDuration).ToArray();
        Assert.Equal(seconds.Distinct().Order(), seconds);
    }

    [Fact]
    public void HitStopHoldsThePoseInRealTime()
    {
        using var game = NewGame(frameSeconds: 0.01f);
        var body = game.AddHeroBody(HeroRoleId.Ridu);
        body.PlayAttack(1, 0f);
        game.Run(0.05f);
        var tip = body.GetWeaponVfxPosition(true);
        // Of 0.08 seconds 0.02 are over, so 0.06 remain. The next call finds nothing left and is
        // refused.
        Assert.True(body.PlayNetworkAttackHitStop(presentationAge: 0.02f, fullDuration: 0.08f));
        Assert.False(body.PlayNetworkAttackHitStop(presentationAge: 0.08f, fullDuration: 0.08f));
        // The hold must not follow the slowed clock: after 0.05 seconds the blade is still, after
        // 0.08 it moves. In game time only 0.008 would have passed.
        game.App.Clock.Scale = 0.1f;
        game.Run(0.05f);
        Assert.Equal(tip, body.GetWeaponVfxPosition(true));
        game.Run(0.03f);
        Assert.NotEqual(tip, body.GetWeaponVfxPosition(true));
    }

    [Fact]
    public void LateMessageContinuesWhereTheActionIsNow()
    {
        using var game = NewGame(frameSeconds: 0.01f);
        var (early, late) = (game.AddHeroBody(HeroRoleId.Zidu), game.AddHeroBody(HeroRoleId.Zidu));
        early.PlayAttack(1, 0f);
        game.Run(0.2f);
        Assert.True(late.PlayNetworkAttack(1, late.Forward, late.Position + late.Forward, presentationAge: 0.2f));
        // An attack that is 0.52 seconds old is over and is refused, like the dash below. Neither
        // refusal may disturb the one that runs.
        Assert.False(late.PlayNetworkAttack(1, late.Forward, late.Position, presentationAge: 0.52f));
        Assert.False(late.PlayNetworkDash(late.Forward, cancelledAttack: false, presentationAge: 0.38f));
        // Both are now 0.51 seconds into the attack and still act; at 0.53 both have ended, in the
        // same frame.
        game.Run(0.31f);
        Assert.True(early.IsActing && late.IsActing);
        game.Run(0.02f);
        Assert.False(early.IsActing || late.IsActing);
    }

    private TestApp NewGame(float frameSeconds = 1f / 60f) => new(frameSeconds, new() { AssetFolder = noModels.Path });

    /// <summary>
    /// The offset from the body along the axes of the world, with the mask standing for the head.
    /// </summary>
    private static Vector3 Head(CharacterVisual body) => body.Owner.Find("Mask")!.Position - body.Position;

    private static void AddFloor(TestApp game, float height)
    {
        // The box is one metre thick and its centre lies half a metre lower, so its top is at the
        // given height.
        var floor = game.Add<BoxCollider>("Floor");
        (floor.Position, floor.Size) = (new(0f, height - 0.5f, 0f), new(20f, 1f, 20f));
    }
}
