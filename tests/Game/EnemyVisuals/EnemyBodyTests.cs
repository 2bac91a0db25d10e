/*
 * Drives enemy bodies frame by frame through entrance, attack, hit, phase change and death, and
 * compares what they show (bounds, animator states, emission, positions) with what the fight or
 * the caller asked of them. Some tests build a lone body with Body in a TestApp and call it
 * directly; others let an EnemyFight or a TestRun move the enemy and read the body beside it.
 * Pausing, hiding and foreground priority are static calls on EnemyVisual and reach all bodies
 * together, so a test that pauses or hides them also ends that state before it returns.
 */
using Pellwicks.Tovrin.Tests.CombatFx;
using Pellwicks.Tovrin.Tests.Enemies;
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.EnemyVisuals;

public sealed class EnemyBodyTests
{
    /// <summary>
    /// With this folder no model is found, so bodies are built from simple shapes and
    /// UsesImportedSkinnedModel stays false.
    /// </summary>
    private static readonly AppOptions WithoutModels = new() { AssetFolder = "nowhere" };

    /// <summary>
    /// One row for each member of the enum, so a new kind enters the theories that use this without
    /// a change here.
    /// </summary>
    public static TheoryData<EnemyArchetype> Kinds => [.. Enum.GetValues<EnemyArchetype>()];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void EveryKindHasAModelThatMovesAndStandsOnTheFloor(EnemyArchetype kind)
    {
        using var game = new TestApp();
        var body = Body(game, kind);
        game.Run(3f);
        Assert.True(body.UsesImportedSkinnedModel && body.AnimationEventBridgeReady && body.AttackOriginReady && body.ContactShadowReady);
        Assert.True(body.CombatLightingLayerReady);

        var animator = body.Owner.GetInChildren<Animator>()!;
        Assert.All(["Idle", "Move", "Spawn", "Stagger", "Death", "Attack", "Skill"], state => Assert.True(animator.HasState(state), state));
        // These three may hang up to 0.55 above the floor at height zero. The others must come
        // within 0.1 of it, so a model with a wrong offset sinks or hovers out of range.
        var floats = kind is EnemyArchetype.RuneCaster or EnemyArchetype.MoonwellCorruptor or EnemyArchetype.RiftWarden;
        Assert.InRange(LowestPoint(body), -0.1f, floats ? 0.55f : 0.1f);
        // The shadow lies 18 mm above the floor, so the two surfaces do not coincide. Bosses are
        // not held to this height.
        if (!EnemyCatalog.Get(kind).IsBoss)
            Assert.Equal(0.018f, body.Owner.Find("Enemy Contact Shadow")!.Position.Y, 0.001f);
        // A body can look right and still have logged a complaint, so a single warning fails the
        // test as well.
        Assert.DoesNotContain(game.Lines, line => line.Level >= LogLevel.Warning);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void WithoutAModelABodyOfSimpleShapesStandsThere(EnemyArchetype kind)
    {
        using var game = new TestApp(options: WithoutModels);
        var body = Body(game, kind);
        game.Run(1f);
        Assert.False(body.UsesImportedSkinnedModel);
        Assert.NotNull(body.Owner.Find($"{kind} 3D Prototype"));
        // The Rift Warden gets no allowance here, unlike with its model: built of simple shapes it
        // has to reach the floor.
        Assert.InRange(LowestPoint(body), -0.06f, kind is EnemyArchetype.RuneCaster or EnemyArchetype.MoonwellCorruptor ? 0.4f : 0.06f);
        Assert.Equal(kind switch { EnemyArchetype.Chaser => 2, EnemyArchetype.RuneCaster => 4, _ => 0 }, body.SignatureGeometryPartCount);
    }

    /// <summary>What the player sees and what the fight decides must meet in the same moment, at any frame rate.</summary>
    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(0.031f)]
    public void ClawsTouchInTheFrameInWhichTheyHurt(float frameSeconds)
    {
        using var fight = new EnemyFight(frameSeconds);
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 1.4f));
        // Half a turn makes it look down the Z axis, from 1.4 metres back towards the origin.
        enemy.Rotation = Rotations.Euler(0f, 180f, 0f);
        enemy.SpawnDelay = 0.65f;
        var body = enemy.Add<EnemyVisual>();
        fight.Until(() => enemy.IsTelegraphingAttack);

        // Each holds the number of the frame in which the thing was first seen. Zero means not
        // yet, which is why the loop counts from one.
        long touched = 0, hurt = 0;
        var health = fight.Hero.Health;
        // Ends as soon as both have been seen, or after 119 frames, which is about two seconds at
        // the short step and 3.7 at the long one.
        for (var frame = 1; frame < 120 && (touched == 0 || hurt == 0); frame++)
        {
            fight.Frame();
            touched = touched == 0 && body.AuthoredAttackContactEvents > 0 ? frame : touched;
            hurt = hurt == 0 && fight.Hero.Health < health ? frame : hurt;
        }

        Assert.True(touched > 0 && hurt > 0);
        // One frame either way is allowed, because body and fight need not take their turns in the
        // same order within a frame.
        Assert.InRange(touched - hurt, -1, 1);
    }

    /// <summary>As a guest may hear of them, when the line was silent for a moment.</summary>
    [Fact]
    public void TwoAttacksInOneFrameDoNotFreezeTheBody()
    {
        using var game = new TestApp();
        var body = Body(game, EnemyArchetype.Chaser);
        game.Run(1f);
        body.PlayAttack(0.3f, 0f, elapsed: 0f);
        body.PlayAttack(0.3f, 0f, elapsed: 0f);
        // Half a second outlasts the 0.3 seconds given to the attack. One contact then means that
        // the body did not freeze, which would give none, and that the replaced attack did not
        // count too, which would give two.
        game.Run(0.5f);
        Assert.Equal(1, body.AuthoredAttackContactEvents);
    }

    /// <summary>The enemy is at the end of its charge at once, and the eye still sees where it went.</summary>
    [Fact]
    public void AChargingBodyRushesOverTheFloor()
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 7f), EliteModifier.Charger);
        enemy.Add<EnemyVisual>();
        fight.Until(() => enemy.CurrentWarningAction == NetworkEnemyAction.Charge);
        // The animated figure is measured apart from its enemy, because it may trail behind while
        // the enemy itself has already arrived.
        var figure = enemy.Owner.GetInChildren<Animator>()!;
        var (seen, longest) = (figure.Position, 0f);
        for (var frame = 0; frame < 90; frame++)
        {
            fight.Frame();
            // Keeps the longest way over the floor within one frame; height is left out. A figure
            // that jumped with its enemy would show nearly the whole charge in a single step.
            longest = MathF.Max(longest, Vectors.FlatDistance(seen, figure.Position));
            seen = figure.Position;
        }

        Assert.True(enemy.Position.Z < 0.5f);
        Assert.InRange(longest, 0.5f, 1.5f); // of 7.5 metres
        // Trailing is allowed only for a time: after the 90 frames the figure has to be back with
        // its enemy.
        Assert.True(Vectors.FlatDistance(seen, enemy.Position) < 1f);
    }

    [Fact]
    public void AnAttackLearnedLateBeginsInItsContactPose()
    {
        using var game = new TestApp();
        var body = Body(game, EnemyArchetype.Chaser);
        game.Run(1f);
        var animator = body.Owner.GetInChildren<Animator>()!;
        // The two times add up to 0.46 seconds and 0.5 have gone by, so the body learns of an
        // attack whose blow has already fallen.
        body.PlayAttack(0.3f, 0.16f, elapsed: 0.5f);
        // Read before another frame runs, so PlayAttack itself must have set the state and placed
        // the bones.
        Assert.Equal("Attack", animator.StateOf());
        Assert.Equal(0.72f, animator.TimeOf(), 0.001f);
        var claw = body.Owner.Find("Rift Claw R")!;
        var atContact = claw.Position;
        // The product with Forward tells how far the claw is in front of the body: more than 0.6
        // metres, however far it is to the side.
        Assert.True(Vector3.Dot(atContact - body.Position, body.Forward) > 0.6f);
        game.Frame();
        Assert.True(animator.TimeOf() > 0.72f);
        Assert.Equal(0, body.AuthoredAttackContactEvents); // it was long ago
    }

    /// <summary>
    /// Both rows use the same strength of 0.5, so the flag alone decides between the two states.
    /// </summary>
    [Theory]
    [InlineData(false, "Idle")] // it flinches where it stands
    [InlineData(true, "Stagger")]
    public void OnlyAHeavyHitMakesABodyStagger(bool staggered, string state)
    {
        using var game = new TestApp();
        var body = Body(game, EnemyArchetype.Chaser);
        game.Run(1f);
        body.PlayDirectionalHit(Vectors.Forward, strength: 0.5f, staggered);
        game.Frame();
        Assert.Equal(state, body.Owner.GetInChildren<Animator>()!.StateOf());
    }

    [Fact]
    public void AHeavyBlowHoldsEveryPoseWhileEnemiesWalkOn()
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 8f));
        enemy.Add<EnemyVisual>();
        fight.Run(2f);
        // The elbow is read by its local rotation, since its place in the world changes anyway
        // while the enemy walks.
        var (arm, start) = (enemy.Owner.Find("Elbow R")!, enemy.Position);
        var held = arm.LocalRotation;
        EnemyVisual.SetCombatPresentationPaused(true);
        fight.Run(0.1f);
        Assert.Equal(held, arm.LocalRotation);
        // The pause holds only what is shown. The enemy must still have moved, or the blow would
        // also delay the fight.
        Assert.NotEqual(start, enemy.Position);
        EnemyVisual.SetCombatPresentationPaused(false);
        fight.Run(0.1f);
        Assert.NotEqual(held, arm.LocalRotation);
    }

    [Fact]
    public void BodiesBeforeTheCameraFadeAndComeBack()
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 4f));
        enemy.SpawnDelay = 100f; // stands still
        var body = enemy.Add<EnemyVisual>();
        fight.Run(1f);
        // The camera is at z = -4 and this focus at z = 8, both at x = 0, so the enemy at z = 4
        // stands right in the line of sight.
        var behind = new List<Vector3> { new(0f, 1.4f, 8f) };
        Refresh(behind, 0.3f);
        Assert.Equal(0.42f, body.ForegroundVisibility, 0.001f);
        // While it is faded a body casts no shadow.
        Assert.All(Renderers(body), renderer => Assert.False(renderer.CastsShadow));
        // With the focus at x = 6 the line of sight passes z = 4 at x = 6 * 8 / 12 = 4, well
        // beside the enemy, and the body becomes solid again.
        Refresh([new(6f, 1.4f, 8f)], 0.3f);
        Assert.Equal(1f, body.ForegroundVisibility);

        // Whoever is about to strike must be seen.
        enemy.SpawnDelay = 0f;
        // Near enough to attack and still between camera and focus, so only the coming blow can
        // keep the body solid.
        enemy.Position = new(0f, 1f, 1.5f);
        fight.Until(() => enemy.IsTelegraphingAttack);
        Refresh(behind, 0.2f);
        Assert.Equal(1f, body.ForegroundVisibility);
        // The enemy that may not fade is reported as standing in the way, so the caller can know
        // of it.
        Assert.True(EnemyVisual.ProtectedEnemyOccludes(new(0f, 1.4f, -4f), behind[0], null));

        // The priority is given anew before every frame, because visibility moves towards its goal
        // over several frames and one call would not show the end of it.
        void Refresh(List<Vector3> focuses, float seconds)
        {
            for (var time = 0f; time < seconds; time += 1f / 60f)
            {
                EnemyVisual.RefreshForegroundPriority(new(0f, 1.4f, -4f), focuses, null);
                fight.Frame();
            }
        }
    }

    [Fact]
    public void NoPartOfAnyEnemyShowsWhileTheHeroIsIntroduced()
    {
        using var game = new TestApp();
        // One body exists before the hiding begins and two are built during it, so both ways into
        // the hidden state are covered, along with the signs of two elites.
        var early = Body(game, EnemyArchetype.Chaser, EliteModifier.Bulwark);
        game.Run(1f);
        EnemyVisual.SetHeroIntroEnemiesHidden(true);
        var late = Body(game, EnemyArchetype.RiftWarden);
        var elite = Body(game, EnemyArchetype.RuneCaster, EliteModifier.Volatile);
        game.Run(1f);
        foreach (var body in (EnemyVisual[])[early, late, elite])
            Assert.All(Renderers(body), renderer => Assert.False(renderer.IsOn, renderer.Name));

        EnemyVisual.SetHeroIntroEnemiesHidden(false);
        game.Run(0.1f);
        Assert.Contains(Renderers(late), renderer => renderer.IsOn);
        // Showing the bodies again must also bring back the extra parts, such as the plate of the
        // Bulwark and the shadow.
        Assert.True(early.Owner.Find("Aegis Plate 1")!.IsActive && early.Owner.Find("Enemy Contact Shadow")!.IsActive);
    }

    [Fact]
    public void EnemiesRiseFromRiftsInTheFloorAndShowNothingElseBefore()
    {
        using var run = new TestRun();
        run.Game.SelectHero(HeroRoleId.Ridu);
        run.Frame();
        Assert.Null(run.Scene.Find("Rift Spawn Warning")); // the introduction shows the heroes alone

        run.Until(() => !run.Game.IsHeroIntroPlaying);
        AssertTheyAreStillSmall();
        run.ClearRoom();
        run.EnterRoom(run.Game.RouteOptions[0].Type); // up to the frame in which the enemies come
        Assert.NotNull(run.Scene.Find("Rift Spawn Warning"));
        AssertTheyAreStillSmall();

        // A part passes if it is off or less than half a metre tall, so enemies may exist already
        // but must not be seen at full size.
        void AssertTheyAreStillSmall() => Assert.All(run.Game.Enemies.SelectMany(enemy => Renderers(enemy.Get<EnemyVisual>()!)),
            part => Assert.True(!part.IsOn || part.Bounds.Size.Y < 0.5f, part.Name));
    }

    /// <summary>
    /// The last number is the share of the death during which the size must hold: for the Chaser 78
    /// percent, for the stone body only 28.
    /// </summary>
    [Theory]
    [InlineData(EnemyArchetype.Chaser, EnemySurfaceType.Flesh, 0.78f)]
    [InlineData(EnemyArchetype.TrialChampion, EnemySurfaceType.Armor, 0.62f)]
    [InlineData(EnemyArchetype.VaultCustodian, EnemySurfaceType.Stone, 0.28f)]
    public void AFallingBodyKeepsItsSizeForAWhile(EnemyArchetype kind, EnemySurfaceType surface, float share)
    {
        using var game = new TestApp(options: WithoutModels);
        var body = Body(game, kind);
        game.Run(1f);
        var model = body.Owner.Find($"{kind} 3D Prototype")!;
        var height = model.LocalScale.Y;
        var seconds = body.PlayDeath(Vectors.Forward, surface, 0f);
        // The second call has another direction and another age, yet it returns the first duration
        // and must not start the death again.
        Assert.Equal(seconds, body.PlayDeath(Vectors.Right, surface, 9f)); // only once
        game.Run(seconds * share);
        Assert.Equal(height, model.LocalScale.Y, 0.02f * height);
        // The rest of the death and 0.05 seconds more, after which less than a tenth of the height
        // may be left.
        game.Run(seconds * (1f - share) + 0.05f);
        Assert.True(model.LocalScale.Y < 0.1f * height);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void ABodyIsGoneFromSightBeforeItIsTakenAwayAlsoAfterAHitStop(EnemyArchetype kind)
    {
        using var game = new TestApp();
        var body = Body(game, kind);
        game.Run(3f);
        // Later phases may change or add parts, so the phase is set before the sizes are taken and
        // those parts have to vanish too.
        if (EnemyCatalog.Get(kind).IsBoss)
            body.SetBossPhase(3, dramatic: false);
        else
            body.SetSpecialistPhase(2, dramatic: false);
        game.Run(0.1f);
        // Each part is later compared with its own size at this moment. A part that appears
        // afterwards and is on would have no entry, and the lookup would throw.
        var sizes = Renderers(body).ToDictionary(static part => part, static part => part.Owner.Scale.Length());

        var seconds = body.PlayDeath(Vectors.Forward, EnemySurfaceType.Automatic, 0f);
        game.Run(seconds * 0.5f);
        EnemyVisual.SetCombatPresentationPaused(true);
        game.Run(0.1f);
        EnemyVisual.SetCombatPresentationPaused(false);
        // The parts add up to half, 0.1 of pause and half less 0.14, so to the full duration less
        // 0.04 seconds. The pause is not added to the death: the body has to catch up.
        game.Run(seconds * 0.5f - 0.14f); // two frames early
        Assert.All(Renderers(body), part => Assert.InRange(Shown(part), 0f, 0.1f));

        // What is left to see: both fades multiplied by the remaining size. A fade of 0.5 on a
        // part shrunk to a fifth gives 0.1, which just passes.
        float Shown(Renderer part)
            => part.IsOn ? Fade(part.Overrides) * Fade(part.SlotOverrides(0)) * part.Owner.Scale.Length() / sizes[part] : 0f;

        // Without the flag the stored fade is not in force, so it counts as fully visible.
        static float Fade(in MaterialValues values) => values.Set.HasFlag(MaterialProperty.OcclusionFade) ? values.OcclusionFade : 1f;
    }

    [Theory]
    [InlineData(EliteModifier.Charger, "Charge Horn Left")]
    [InlineData(EliteModifier.Volatile, "Volatile Core 1")]
    public void TheSignsOfAnEliteGoBeforeItsBody(EliteModifier elite, string sign)
    {
        using var game = new TestApp();
        var body = Body(game, EnemyArchetype.Chaser, elite);
        game.Run(1f);
        var part = body.Owner.Find(sign)!;
        var size = part.Scale.Y;
        game.Run(body.PlayDeath(Vectors.Forward, EnemySurfaceType.Flesh, 0f) * 0.5f);
        // The size before is checked too, since a sign that was never there would otherwise pass
        // as gone.
        Assert.True(size > 0.1f && part.Scale.Y < 0.01f);
        Assert.Contains(Renderers(body), renderer => renderer is SkinnedMeshRenderer { IsOn: true });
    }

    [Fact]
    public void ABossOpensItsShellAndItsCoreBurstsAndGrowsBack()
    {
        using var fight = new EnemyFight();
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden);
        // Keeps the boss from acting by itself, so that only the calls below change its shell and
        // core.
        boss.SpawnDelay = 100f;
        var body = boss.Add<EnemyVisual>();
        fight.Run(3f);
        var plate = boss.Owner.Find("Prism Iris Plate 1")!;
        // The distance of a plate from its parent is the measure for the shell: more than double
        // is open, less than 1.2 times is closed.
        var closed = plate.LocalPosition.Length();
        body.SetBossWeakPoint(true, 2f);
        fight.Run(1f);
        Assert.True(plate.LocalPosition.Length() > 2f * closed);
        body.PlayBossWeakPointHit(body.CoreVfxPosition);
        // One hit opens the first crack only, so the damage to the core can be seen to grow.
        Assert.True(boss.Owner.Find("Core Crack Branch 1")!.IsActive && !boss.Owner.Find("Core Crack Branch 2")!.IsActive);

        // Its own light stays, instead of the one that it was built with.
        var core = boss.Owner.Find("Heart Core")!.Get<MeshRenderer>()!;
        Assert.Equal(new Vector3(0.34f, 1f, 0.94f) * 4.8f, Light(core), (a, b) => Vector3.Distance(a, b) <= 0.05f);
        // With the second before, 2.5 seconds have passed since the weak point opened for two, so
        // it has closed without a call.
        fight.Run(1.5f);
        Assert.True(plate.LocalPosition.Length() < 1.2f * closed);
        // The light of the open core has a length of about 6.8, so less than 3 shows that it has
        // gone down again.
        Assert.True(Light(core).Length() < 3f);

        body.SetBossPoiseBroken(true);
        fight.Run(0.3f);
        Assert.False(core.Enabled);
        Assert.True(boss.Owner.Find("Warden Prism Shatter 1")!.IsActive);
        // Nobody calls SetBossPoiseBroken(false): after 1.8 seconds in all the core returns by
        // itself.
        fight.Run(1.5f); // its poise is whole
        Assert.True(core.Enabled);
        Assert.False(boss.Owner.Find("Warden Prism Shatter 1")!.IsActive);

        body.SetBossPoiseBroken(true);
        fight.Run(0.3f);
        var rings = Rings();
        // This time the core is still shattered when the weak point opens. It has to be back at
        // once, without waiting for a frame.
        body.SetBossWeakPoint(true, 2f);
        Assert.True(core.Enabled); // there is something to hit
        Assert.Equal(rings + 1, Rings()); // the sign of a core that grows together

        // Counts the rings that play now. The test compares two counts, so rings of other effects
        // do not matter.
        int Rings()
        {
            var effects = new List<ParticleRenderer>();
            fight.App.Scene.FindAll(effects);
            return effects.Count(static effect => effect.IsPlaying && effect.Name.StartsWith("Combat Ring"));
        }

        static Vector3 Light(MeshRenderer renderer)
        {
            // Read from the override of the slot, as the body changes its light there and not in
            // the material.
            var light = renderer.SlotOverrides(0).Emission;
            return new(light.R, light.G, light.B);
        }
    }

    [Theory]
    [InlineData(EnemyArchetype.RiftWarden, CombatCue.BossWardenCoreOpen)]
    [InlineData(EnemyArchetype.SwarmHeart, CombatCue.BossWeakPointOpen)]
    public void OnlyAnOpeningWeakPointIsAnnounced(EnemyArchetype kind, CombatCue cue)
    {
        using var fight = new EnemyFight();
        // Plays the cues that the test listens for.
        fight.App.Add<CombatFeedback>();
        var body = fight.AddBoss(kind).Add<EnemyVisual>();
        fight.Run(3f);
        body.SetBossWeakPoint(true, 9f);
        Assert.True(fight.App.Hears(cue));
        // Time for the first cue to fade out, so the last check can only hear a new one. The nine
        // seconds keep the weak point open until it is closed by hand.
        fight.Run(2f);
        body.SetBossWeakPoint(false, 0f);
        Assert.False(fight.App.Hears(cue));
    }

    [Fact]
    public void BodiesAllocateNothingWhileTheyFight()
    {
        using var game = new TestApp();
        var bodies = Enum.GetValues<EnemyArchetype>().Select(kind => Body(game, kind)).ToArray();
        List<Vector3> focuses = [new(0f, 1f, 3f)];
        Play(10f); // lists grow, every state has been seen
        // The counter belongs to this thread, so what other threads allocate does not disturb the
        // comparison.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(10f);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Play(float seconds)
        {
            // Counts down whole numbers from 600, so the remainders are exact. Bodies change
            // between walking and standing every second, attack every 1.5 seconds and use a skill
            // every 2.5; at 450 both are asked for in one frame.
            for (var frames = seconds * 60f; frames > 0f; frames--)
            {
                foreach (var body in bodies)
                {
                    body.SetMoving(frames % 120f < 60f);
                    if (frames % 90f == 0f)
                        body.PlayAttack(0.5f, 0.3f, 0f);
                    if (frames % 150f == 0f)
                        body.PlaySkill(0.5f, 0.3f, 0f);
                }

                EnemyVisual.RefreshForegroundPriority(new(0f, 4f, -9f), focuses, null);
                game.Frame();
            }
        }
    }

    [Theory]
    [InlineData("""{ "notes": { "deathSeconds": "long" } }""")]
    [InlineData("""{ "notes": { "surface": 9 } }""")]
    [InlineData("""{ "controller": "Lost" }""")]
    public void AModelWithADamagedDataFileCostsOneLineAndGivesWayToSimpleShapes(string data)
    {
        using var models = new ModelFolder();
        models.AddModel("Enemies/RiftlingChaser", data);
        // Only the third row refers to this controller, whose start state is not among its states.
        models.Write("Lost.json", """{ "parameters": {}, "layers": [{ "name": "Base", "start": "Nowhere", "states": [], "transitions": [] }] }""");
        using var game = new TestApp(options: new() { AssetFolder = models.Path });
        // Two bodies of one kind share the damaged file, and the log must still name it just once.
        EnemyVisual[] bodies = [Body(game, EnemyArchetype.Chaser), Body(game, EnemyArchetype.Chaser)];
        game.Run(0.1f);
        Assert.All(bodies, body => Assert.NotNull(body.Owner.Find("Chaser 3D Prototype")));
        Assert.Single(game.Lines, line => line.Message.Contains("RiftlingChaser"));
    }

    /// <summary>
    /// Null leaves the name in the file blank, and the right hand from the list of bones is taken
    /// instead.
    /// </summary>
    [Theory]
    [InlineData(null, "Hand R")]
    [InlineData("Head", "Head")]
    public void AHumanoidCastsFromItsRightHandUnlessItsFileNamesAnotherPoint(string? named, string origin)
    {
        using var models = new ModelFolder();
        models.AddModel("Enemies/RiftlingRuneCaster", $$"""
            { "notes": { "attackOrigin": "{{named}}", "bones": {
              "chest": "Chest", "head": "Head", "leftArm": ["Shoulder L", "Elbow L", "Hand L"], "rightArm": ["Shoulder R", "Elbow R", "Hand R"],
              "leftLeg": ["Hip L", "Knee L", "Foot L"], "rightLeg": ["Hip R", "Knee R", "Foot R"] } } }
            """);
        using var game = new TestApp(options: new() { AssetFolder = models.Path });
        var body = Body(game, EnemyArchetype.RuneCaster);
        game.Run(1f);
        Assert.InRange(Vector3.Distance(body.Owner.Find(origin)!.Position, body.GetAttackReleasePosition(body.Forward)), 0f, 0.2f);
    }

    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(0.07f)]
    public void TheVaultCustodianBreaksIntoPiecesThatComeToRestOnTheFloor(float frameSeconds)
    {
        using var game = new TestApp(frameSeconds);
        var body = Body(game, EnemyArchetype.VaultCustodian);
        game.Run(2f);
        var seconds = body.PlayDeath(Vectors.Right, EnemySurfaceType.Automatic, 0f);
        // The pieces belong to an object of their own, and the skinned body is gone in the same
        // moment, so the two are never seen together.
        var (heap, pieces) = (game.Scene.First<DeathReplacement>()!, new List<MeshRenderer>());
        heap.Owner.GetInChildren(pieces);
        Assert.Null(body.Owner.GetInChildren<SkinnedMeshRenderer>());
        Assert.True(pieces.Count > 10);
        var starts = pieces.ConvertAll(piece => piece.Position);

        game.Run(2.2f);
        var rests = pieces.ConvertAll(piece => piece.Position);
        // A short while more: whoever moves less than 2 cm in it has come to rest.
        game.Run(0.15f);
        for (var i = 0; i < pieces.Count; i++)
        {
            // The blow goes to the right, so every piece has to travel along positive X, but not
            // out of the room.
            Assert.InRange(rests[i].X - starts[i].X, 0.1f, 4.5f);
            Assert.InRange(pieces[i].Bounds.Min.Y, -0.02f, 0.02f);
            Assert.InRange(Vector3.Distance(rests[i], pieces[i].Position), 0f, 0.02f);
        }

        game.Run(seconds);
        Assert.True(heap.IsDestroyed);
    }

    [Theory]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.Bulwark)]
    [InlineData(EnemyArchetype.RuneCaster, EliteModifier.Charger)]
    public void AnElitesClawsAndCracksShineInItsOwnColourAndNobodyElses(EnemyArchetype kind, EliteModifier modifier)
    {
        using var game = new TestApp();
        // Both bodies live at the same time, so a colour written into something they share would
        // show on the wrong one.
        EnemyVisual[] bodies = [Body(game, kind, modifier), Body(game, kind)];
        game.Run(1f);
        Assert.All(bodies, static body =>
        {
            // The brightest slot stands for the glow, since not every material of the skin has to
            // shine.
            var skin = body.Owner.GetInChildren<SkinnedMeshRenderer>()!;
            var glow = Enumerable.Range(0, skin.SharedMaterials.Length).Select(slot => Rgb(skin.SlotOverrides(slot).Emission))
                .MaxBy(rgb => rgb.Length());
            Assert.InRange(glow.Length(), 0.5f, 1.3f);
            // Compares the hue without the brightness: 0.99 allows about eight degrees between the
            // two colours.
            Assert.True(Vector3.Dot(glow.Normalized(), Rgb(body.IdentityColor()).Normalized()) > 0.99f);
        });

        static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);
    }

    /// <summary>
    /// Builds an enemy without a fight around it. Kind, elite and size are set before the visual is
    /// added, so it finds them when it builds its body.
    /// </summary>
    private static EnemyVisual Body(TestApp game, EnemyArchetype kind, EliteModifier elite = EliteModifier.None)
    {
        var enemy = game.Add<EnemyAgent>(kind.ToString());
        (enemy.Archetype, enemy.Elite) = (kind, elite);
        enemy.Position = Vectors.Up;
        enemy.Owner.LocalScale = new(enemy.Kind.Size);
        return enemy.Add<EnemyVisual>();
    }

    /// <summary>
    /// Includes inactive parts, so callers have to ask IsOn when they mean only what can be seen.
    /// </summary>
    private static List<Renderer> Renderers(EnemyVisual body)
    {
        var found = new List<Renderer>();
        body.Owner.GetInChildren(found, includeInactive: true);
        return found;
    }

    /// <summary>
    /// The shadow is left out, as it lies on the floor and would hide that a body floats. If
    /// nothing is visible, Min throws and the test fails.
    /// </summary>
    private static float LowestPoint(EnemyVisual body)
        => Renderers(body).Where(r => r is MeshRenderer { IsOn: true } && r.Name != "Enemy Contact Shadow").Min(r => r.Bounds.Min.Y);
}
