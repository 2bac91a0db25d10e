/*
 * Runs the heroes' finished bodies through simulated frames and checks what their bones, clips and
 * counters do. A case usually takes a settled body from Standing, calls it as the game would,
 * advances the TestApp and then reads positions through Feet, the clip's state through StateOf, or
 * totals that the body keeps. Movement is the test's own work: it shifts Position, reports the
 * shift with SetMovement and only then runs the frame, so that the animation can answer the same
 * step. Totals add up over a body's life, so the exact numbers rely on a body that is new for the
 * case.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.HeroVisuals;

/// <summary>The three models that the game brings, with their clips.</summary>
public sealed class ShippedHeroTests : IDisposable
{
    /// <summary>
    /// One step in seconds. Tests that move a body or count time by hand pair it with game.Frame(),
    /// so it has to match the step that the TestApp takes.
    /// </summary>
    private const float Frame = 1f / 60f;

    /// <summary>
    /// xUnit builds a new object of this class for each case, so no case sees the bodies of
    /// another, and Dispose ends the app after it.
    /// </summary>
    private readonly TestApp game = new();

    /// <summary>
    /// Lays a floor whose top is at height 0, since a box 1 m high is centred at -0.5. The limits
    /// for feet, ankles and chest are measured from that zero.
    /// </summary>
    public ShippedHeroTests()
    {
        var floor = game.Add<BoxCollider>("Floor");
        (floor.Position, floor.Size) = (new(0f, -0.5f, 0f), new(80f, 1f, 80f));
    }

    public static TheoryData<HeroRoleId> Roles => [HeroRoleId.Ridu, HeroRoleId.Zidu, HeroRoleId.Nox];

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(HeroRoleId.Ridu, 2)]
    [InlineData(HeroRoleId.Zidu, 1)]
    [InlineData(HeroRoleId.Nox, 1)]
    public void KeepsTheWholeContract(HeroRoleId role, int pieces)
    {
        var body = Standing(role);
        // The whole text is compared, so a change of wording or order fails here just as a lost
        // part does.
        Assert.Equal($"skinned=True humanoid=True animation=True sockets=True hitAnchor=True ownership=True equipment=True externalEquipment={pieces} "
            + "lods=3/transitions=True materials=True", body.ProductionModelDiagnostic);
        Assert.True(body is { ProductionModelContractReady: true, BossRuneAuthoredReactionContractReady: true,
            CombatLightingLayerReady: true, FootPlacementReady: true });
        Assert.Equal(role == HeroRoleId.Zidu ? (2, 4) : (0, 0), (body.ZiduUpperArmCoverCount, body.ZiduUpperArmCoverLodRegistrations));

        // Spoils two bindings: the hit anchor becomes a foot, and the right hand an object outside
        // the body. No frame runs before the flags are read again, so they must follow the change
        // at once.
        body.ModelProfile!.HitVfxAnchor = body.ModelProfile.LeftFootSocket!;
        body.ModelProfile.RightHandSocket = game.Scene.Create("Somebody Else's Hand");
        Assert.True(body is { ProductionModelContractReady: false, ProductionHitAnchorContractReady: false, ProductionBindingOwnershipReady: false });
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu, "Moon Blade", 3)]
    [InlineData(HeroRoleId.Zidu, "Sun Crest", 2)]
    [InlineData(HeroRoleId.Nox, "Rune Mask", 2)]
    public void FromAfarOnlyWeaponsAreLeftOfTheEquipment(HeroRoleId role, string piece, int levels)
    {
        var details = Standing(role).Owner.GetInChildren<DetailLevels>()!;
        // Counts the levels from the nearest on that show the piece and stops at the first without
        // it. For Sun Crest, 2 means that levels 0 and 1 have it and level 2 does not.
        Assert.Equal(levels, details.Levels.TakeWhile(level => level.Renderers.Any(part => part.Name == piece)).Count());
        // The middle distance comes from the follow camera itself, so moving that camera can
        // change the level seen in a fight and fail this test.
        Assert.Equal([0, 1, 2], new[] { 4f, FollowCamera.CombatOffset.Length(),
            60f }.Select(away => details.LevelSeenFrom(Vectors.Forward * away, slope: 0.47f)));
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu, 1, true)]
    [InlineData(HeroRoleId.Ridu, 2, false)]
    [InlineData(HeroRoleId.Ridu, 3, true)]
    [InlineData(HeroRoleId.Zidu, 1, false)]
    [InlineData(HeroRoleId.Nox, 1, true)]
    public void BlowLandsOnTimeFromAPlantedFoot(HeroRoleId role, int variant, bool right)
    {
        var body = Standing(role);
        var windup = RoleAttackTiming.Windup(role);
        body.PlayAttack(variant, 0f);
        body.BeginAttackPlant(body.Forward, windup);
        game.Frame();
        // One frame has already run, so the count begins at 1. Later frames are compared with this
        // pose: a slip is the farthest that a foot gets from it, not the sum of its steps.
        var (feet, slips, frames) = (Feet(body), Vector2.Zero, 1);
        for (; body.AuthoredAttackContactEvents == 0 && frames < 60; frames++)
        {
            game.Frame();
            slips = Vector2.Max(slips, new(Vectors.FlatDistance(feet[0], Feet(body)[0]), Vectors.FlatDistance(feet[1], Feet(body)[1])));
        }

        // A contact can only fall on a whole frame, so one frame of error is allowed, with 1 %
        // more for rounding.
        Assert.Equal(windup, frames * Frame, Frame * 1.01f);
        // The smaller slip counts: one foot has to stay within 2 cm while the other may step.
        Assert.InRange(MathF.Min(slips.X, slips.Y), 0f, 0.02f);
        var tip = body.GetWeaponVfxPosition(right);
        Assert.True(tip.Z > 1.2f && MathF.Abs(tip.X) < 0.6f, $"The weapon is at {tip}.");
    }

    /// <summary>
    /// The real speed is scaled by pace, while reported is the amount told to SetMovement; a
    /// blessing or a tilted stick makes them differ. The body keeps its facing, so 90 degrees is a
    /// sidestep and -160 nearly backward.
    /// </summary>
    [Theory]
    [InlineData(1f, 1f, 0f, false)]
    [InlineData(0.15f, 0.15f, 0f, false)]
    [InlineData(0.45f, 0.45f, 0f, false)]
    [InlineData(1.3f, 1f, 0f, false)] // blessed with speed
    [InlineData(1f, 0.4f, 0f, false)] // a stick that is tilted a little
    [InlineData(1f, 1f, 90f, false)]
    [InlineData(1f, 1f, -160f, false)]
    [InlineData(0.6f, 0.6f, 30f, true)]
    public void FeetDoNotSlide(float pace, float reported, float degrees, bool attacks)
    {
        foreach (var role in HeroRoleCatalog.All)
        {
            var body = Standing(role.Id);
            var velocity = body.Forward.Turned(degrees) * (role.MoveSpeed * pace);
            var slides = new List<float>();
            for (var frame = 0; frame < 180; frame++)
            {
                // Noted before the body moves, so the difference is in world space: a planted foot
                // has to move back under the body to measure zero.
                var before = Feet(body);
                body.Position += velocity * Frame;
                body.SetMovement(reported, velocity);
                if (attacks && !body.IsActing)
                    body.PlayAttack(1, 0f);
                game.Frame();
                // About the first second is left out while the gait starts, and a foot counts as
                // planted only if it is below 3 cm at both ends of the frame. The slide is a share
                // of the body's speed: 0.4 m/s at a pace of 4 m/s gives 0.1, the limit for the
                // average.
                foreach (var (from, to) in before.Zip(Feet(body)))
                    if (frame > 60 && from.Y < 0.03f && to.Y < 0.03f)
                        slides.Add(Vectors.FlatDistance(from, to) / Frame / velocity.Length());
            }

            // Without a least number of samples, a body whose feet hardly touch the floor would
            // pass. The message is built even when the check holds, and Average throws on an empty
            // list, hence DefaultIfEmpty.
            Assert.True(slides.Count > 12
                && slides.Average() < 0.1f, $"{role.Id} slides by {slides.DefaultIfEmpty().Average():P0} in {slides.Count} frames.");
            if (!attacks && reported > 0.2f) // creeping makes no sound
                Assert.InRange(body.AuthoredFootstepEvents, pace < 1f ? 3 : 10, 14);
        }
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void KneesBendForwardAndFeetStayAboveTheFloorInAWildFight(HeroRoleId role)
    {
        // The fixed seed repeats the same fight on each run, so a frame named in a failure can be
        // found again. One more draw from chance changes what follows it.
        var (body, chance) = (Standing(role), new Random(3));
        var (skeleton, way) = (body.ModelProfile!.Skeleton!, Vector3.Zero);
        for (var frame = 0; frame < 1200; frame++)
        {
            // Picks a new way about four times a second, at 0, 1/3, 2/3 or full speed. The body
            // does not turn with it, so the legs also walk sideways and backward.
            if (chance.Next(15) == 0)
                way = Vectors.Forward.Turned(chance.Next(360)) * (chance.Next(4) / 3f);
            if (chance.Next(30) == 0 && !body.IsActing)
                body.PlayAttack(chance.Next(1, 4), 0f);
            body.Position += way * (HeroRoleCatalog.Get(role).MoveSpeed * Frame);
            body.SetMovement(way.Length(), way);
            game.Frame();
            foreach (var (hip, knee, ankle) in (JointChain[])[skeleton.LeftLeg, skeleton.RightLeg])
            {
                // The knee's offset from the line between hip and ankle shows where the leg bends.
                // Its dot product with the forward directions is positive for a forward bend; a
                // fully straight leg gives 0 and fails too.
                var bend = knee.Position - Vectors.ClosestOnSegment(hip.Position, ankle.Position, knee.Position);
                Assert.True(Vector3.Dot(bend, hip.Forward + knee.Forward) > 0f, $"A knee gives way in frame {frame}.");
                Assert.True(ankle.Position.Y > 0.04f, $"An ankle is at {ankle.Position.Y} in frame {frame}.");
            }
        }
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void ABodyGrowsFromNothing(HeroRoleId role)
    {
        var body = Standing(role);
        // Zero comes first, since it can put invalid numbers into whatever divides by size. A NaN
        // that survived in the feet up to full size would fail the range check as well.
        foreach (var size in (float[])[0f, 0.001f, 0.003f, 0.01f, 1f])
        {
            body.Owner.LocalScale = new(size);
            game.Run(seconds: 0.2f);
        }

        Assert.All(Feet(body), static foot => Assert.InRange(foot.Y, -0.02f, 0.05f));
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void BodyStaysOnAHeroThatRunsAndTurnsAndNeverFlingsItsHead(HeroRoleId role)
    {
        var (body, chance, way) = (Standing(role), new Random(5), Vector3.Zero);
        var (farthest, longestStep) = (0f, 0f);
        for (var frame = 0; frame < 1800; frame++)
        {
            // Eight directions and a factor of 0 or 1, so sudden stops and full reversals occur.
            if (chance.Next(25) == 0)
                way = Vectors.Forward.Turned(chance.Next(8) * 45) * chance.Next(2);
            // Taken relative to the body's position, so running adds nothing and only animation
            // and turning remain. The limit of 0.13 m a frame is 7.8 m/s.
            var head = body.PresentationHeadPosition - body.Position;
            body.Position += way * (HeroRoleCatalog.Get(role).MoveSpeed * Frame);
            body.Rotation = PlayerHero.StepMovementFacing(body.Rotation, way, Frame);
            body.SetMovement(way.Length(), way);
            game.Frame();
            farthest = MathF.Max(farthest, Vectors.FlatDistance(body.Body!.Position, body.Position));
            longestStep = MathF.Max(longestStep, Vector3.Distance(head, body.PresentationHeadPosition - body.Position));
        }

        Assert.InRange(farthest, 0f, 0.05f);
        Assert.InRange(longestStep, 0f, 0.13f);
    }

    /// <summary>Before a blow has its full swing, and after it.</summary>
    [Theory]
    [MemberData(nameof(Roles))]
    public void ABlowNeitherBeginsNorEndsWithAJump(HeroRoleId role)
    {
        var body = Standing(role);
        body.PlayAttack(1, 0f);
        body.BeginAttackPlant(body.Forward, RoleAttackTiming.Windup(role));
        // HeadStep runs a frame itself, so this measures the very first frame of the blow, where a
        // missing blend would show.
        Assert.InRange(HeadStep(), 0f, 0.07f);
        game.Until(() => body.AuthoredAttackContactEvents > 0, atMost: 1f);
        body.CompleteAttackPlant();
        while (body.IsActing)
            game.Frame();
        // Measures two frames after the action has ended, so a jump that shows one frame late is
        // caught too.
        Assert.InRange(MathF.Max(HeadStep(), HeadStep()), 0f, 0.07f);

        float HeadStep()
        {
            var head = body.PresentationHeadPosition;
            game.Frame();
            return Vector3.Distance(head, body.PresentationHeadPosition);
        }
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void SalutesAfterItsIntroductionUnlessItHasToFight(HeroRoleId role)
    {
        var body = Standing(role);
        body.PlayHeroIntroPose();
        game.Until(() => StateOf(body) == "Salute", atMost: 1f);
        game.Until(() => StateOf(body) == "Idle", atMost: 1.6f);

        body.PlayHeroIntroPose();
        game.Frame();
        // The blow comes one frame into the introduction. Idle a second later shows that it has
        // ended and that no salute is playing.
        body.PlayAttack(1, 0f);
        game.Run(1f);
        Assert.Equal("Idle", StateOf(body));
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(0.08f)]
    public void HitThatArrivesAfterTheFallNeitherLiftsTheHeroNorSpoilsItsRise(float age)
    {
        var body = Standing(HeroRoleId.Ridu);
        body.SetDowned(true);
        game.Run(0.1f);
        body.PlayHitReaction(Vectors.Forward, 1f, guarded: false, age);
        // No frame has run since the hit, so a clip that was started again would stand at its
        // beginning here.
        Assert.True(StateOf(body) == "Fall Back" && body.ModelProfile!.Animator!.TimeOf() > 0.1f, "The fall began anew.");
        game.Run(1f);
        body.SetDowned(false);
        game.Run(0.1f);
        Assert.Equal("Rise", StateOf(body));
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void FallsAwayFromEveryBlowOntoTheFloorAndGetsUp(HeroRoleId role)
    {
        var body = Standing(role);
        var (head, chest) = (body.Owner.Find("head")!, body.Owner.Find("chest")!);
        for (var degrees = 0f; degrees < 360f; degrees += 60f)
        {
            var push = Vectors.Forward.Turned(degrees);
            // The second argument is where the blow comes from. It lies 1 m from the body,
            // opposite to push, so the head has to come down along push.
            body.SetDowned(true, body.Position - push);
            game.Run(1f);
            Assert.True(Vector3.Dot(head.Position.Flat(), push) > 0.4f
                && chest.Position.Y is > 0.1f and < 0.45f, $"{degrees}: {head.Position}, {chest.Position}");
            Assert.True(body.StandingHeight > 2f, "Its label would fall onto it.");
            body.SetDowned(false);
            game.Run(1f);
            Assert.Equal("Idle", StateOf(body));
        }

        // Six falls in steps of 60 degrees set four bits in each mask, 1 + 2 + 4 + 8 = 15, and
        // make six landings.
        Assert.Equal((15, 15, 6), (body.DirectionalDownedPoseMask, body.DirectionalDownedAnimatorMask, body.DownedLandingPresentations));
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void LateMessagesBeginInTheMiddle(HeroRoleId role)
    {
        var body = Standing(role);
        (string State, Action Play)[] actions =
        [
            ("Attack2", () => body.PlayNetworkAttack(2, body.Forward, Vectors.Forward, 0.2f)),
            ("Dash", () => body.PlayNetworkDash(body.Forward, cancelledAttack: false, 0.2f)),
            (CharacterAnimationContract.SkillState(role), () => body.PlaySkill(0.2f)),
            ("Boss Rune Hit", () => body.PlayBossRuneHitStagger(Vectors.Forward, 0.2f)),
            ("Boss Rune Dodge", () => body.PlayBossRuneDodgeRecovery(Vectors.Forward, 0.2f)),
            ("Boss Rune Intercept", () => body.PlayBossRuneInterceptGuard(Vectors.Forward, 0.2f)),
        ];
        // The lambdas run one at a time, each from Idle. They claim to have begun 0.2 s ago, so
        // after one frame the clip must stand well past its start.
        foreach (var (state, play) in actions)
        {
            play();
            game.Frame();
            Assert.Equal(state, StateOf(body));
            Assert.Equal(state.StartsWith("Boss Rune"), body.ActiveBossRuneReaction != BossRuneCharacterReaction.None);
            Assert.InRange(body.Owner.GetInChildren<Animator>()!.TimeOf(), 0.3f, 0.95f);
            game.Run(1.2f);
            Assert.Equal("Idle", StateOf(body));
        }

        // At 0.6 s the blow is too late to be shown: the call refuses it, which is the one late
        // skip. The last total, 3, matches the three Boss Rune actions.
        Assert.False(body.PlayNetworkAttack(1, body.Forward, Vectors.Forward, 0.6f));
        Assert.Equal((2, 1, 1, 3), (body.NetworkAttackPresentations, body.NetworkAttackTimelineSeeks,
            body.NetworkAttackLateSkips, body.BossRuneAuthoredReactionSeekApplications));
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void ReviverKneelsAndReachesForTheAlly(HeroRoleId role)
    {
        var body = Standing(role);
        var ally = new Vector3(0.2f, 0.4f, 0.8f);
        body.SetReviveApproach(true, 0.7f);
        game.Run(0.2f);
        Assert.Equal("Revive Approach", StateOf(body));
        body.SetReviveChannel(true, ally);
        game.Run(0.5f);
        Assert.InRange(Vector3.Distance(body.GetHandVfxPosition(right: true), ally), 0f, 0.35f);
        body.SetReviveChannel(false, ally);
        game.Run(0.5f);
        // The mask has a bit for the role, so a role with the number 2 gives 1 << 2 = 4. Letting
        // go of the hand twice would raise the release count above 1.
        Assert.Equal(("Idle", 1, 1 << (int)role), (StateOf(body), body.ReviveHandIkReleases, body.ReviveHandIkRoleMask));
    }

    [Fact]
    public void NoxCastsAheadAndHoldsStillInAHitStop()
    {
        var body = Standing(HeroRoleId.Nox);
        Assert.True(body.Owner.GetInChildren<NoxStaffGrip>()!.Ready);
        var resting = body.GetHandVfxPosition(right: false);
        body.PlaySkill(0f);
        for (var time = 0f; time < RoleSkillTiming.Windup(HeroRoleId.Nox) - Frame; time += Frame)
        {
            game.Frame();
            Assert.True(body.GetHandVfxPosition(right: false).Z > resting.Z - 0.1f, $"The free arm swings back after {time} s.");
        }

        Assert.True(body.GetHandVfxPosition(right: false).Z > resting.Z + 0.5f);
        body.SetPresentationPaused(true);
        // One frame passes before the hand is noted, so that the pause has taken hold.
        game.Frame();
        var held = body.GetHandVfxPosition(right: false);
        game.Run(0.2f);
        Assert.InRange(Vector3.Distance(held, body.GetHandVfxPosition(right: false)), 0f, 0.001f);

        var collar = body.Owner.GetInChildren<NoxCollarConnection>()!;
        List<Vector3> neck = [], outfit = [];
        // The presentation is still paused, so both meshes are baked in the same cast pose. The
        // two indices point into these lists, and their vertices must meet within 3 cm or a gap
        // shows at the collar.
        collar.Neck!.Bake(neck);
        collar.Outfit!.Bake(outfit);
        Assert.InRange(Vector3.Distance(neck[collar.NeckVertex], outfit[collar.CollarVertex]), 0f, 0.03f);
    }

    [Theory]
    [MemberData(nameof(Roles))]
    public void WearsEveryPaletteAndPosesForTheResult(HeroRoleId role)
    {
        var body = Standing(role);
        var looks = new HashSet<Color>();
        foreach (var palette in PellwickCosmeticCatalog.All)
        {
            body.Configure(HeroRoleCatalog.Get(role), palette.Id);
            // One vertex colour stands for the whole palette. The set drops equal colours, so
            // palettes that come out alike lower the count.
            looks.Add(body.Owner.Find("Body")!.Get<MeshRenderer>()!.Mesh!.Colors[0]);
            game.Run(0.2f);
            body.SetResultPortrait(subdued: palette.Id == PellwickCosmeticId.Eclipse);
            game.Run(0.2f);
            Assert.True(body.ResultPortraitReady(subdued: palette.Id == PellwickCosmeticId.Eclipse));
        }

        Assert.Equal(3, looks.Count);
    }

    /// <summary>Toon.frag lets stronger light shine from all of a body, which would hide its shape.</summary>
    [Theory]
    [MemberData(nameof(Roles))]
    public void GuardAndHiddenHeroesKeepTheirShapeInEveryPalette(HeroRoleId role)
    {
        const float Strongest = 0.45f;
        var body = Standing(role);
        foreach (var palette in PellwickCosmeticCatalog.All)
        {
            body.Configure(HeroRoleCatalog.Get(role), palette.Id);
            // This is a ref, so later reads see what the body writes into the override; a copy
            // would keep the values from before the guard.
            ref var clothes = ref body.Owner.Find("Body")!.Get<MeshRenderer>()!.SlotOverrides(0);
            body.ShowGuard(0.2f);
            game.Run(0.1f);
            Assert.InRange(Brightest(clothes.Emission), 0f, Strongest);
            // The guard was shown for 0.2 s and sampled halfway. This wait lets it run out, so the
            // highlight is measured alone.
            game.Run(0.2f);
            body.SetVisibilityHighlight(true);
            game.Run(0.1f);
            Assert.InRange(Brightest(clothes.Emission), 0f, Strongest);
            body.SetVisibilityHighlight(false);
        }

        static float Brightest(Color light) => MathF.Max(light.R, MathF.Max(light.G, light.B));
    }

    /// <summary>
    /// The left foot comes first; callers compare two results index by index and rely on that
    /// order.
    /// </summary>
    private static Vector3[] Feet(CharacterVisual body) => [body.ModelProfile!.LeftFootSocket!.Position, body.ModelProfile.RightFootSocket!.Position];

    private static string StateOf(CharacterVisual body) => body.Owner.GetInChildren<Animator>()!.StateOf();

    /// <summary>
    /// Half a second lets the new body settle, so that its first frames do not count in a test's
    /// measurements.
    /// </summary>
    private CharacterVisual Standing(HeroRoleId role)
    {
        var body = game.AddHeroBody(role);
        game.Run(0.5f);
        return body;
    }
}
