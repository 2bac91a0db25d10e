/*
 * Checks how CombatVfx and its relatives look, last and fade, both with authored effects and with
 * the simple shapes used once AuthoredCombatVfx.Catalog is null. Tests call the static effect
 * methods and then look at the scene roots, the particle renderers or the count in
 * CombatVfxBudget. Some write an effect's vertices into an EffectMesh instead and check positions
 * without drawing. Many pass a presentation age, which stands for an effect that is shown late and
 * has to begin in its middle.
 */
namespace Pellwicks.Tovrin.Tests.CombatFx;

public sealed class EffectTests
{
    [Fact]
    public void AuthoredEffectsNeverFallBackToSimpleShapes()
    {
        using var game = new TestApp();
        // The comparison includes order, so the catalog needs exactly one entry for each slot, in
        // the order of the enum.
        Assert.Equal(Enum.GetValues<CombatVfxSlot>(), AuthoredCombatVfx.Catalog!.Entries.Select(entry => entry.Slot));

        CombatVfx.Ring(default, Color.White, 1f, presentationAge: 5f); // long over
        // Neither number can be negative, so a sum of zero means that both are zero.
        Assert.Equal(0, Shapes(game) + CombatVfxBudget.ActiveCount);

        // Uses up the room for critical effects, so that even a critical ring is refused below. It
        // must then show nothing, rather than a simple shape in its place.
        while (CombatVfxBudget.TryAcquire(CombatVfxPriority.Critical))
        {
        }

        CombatVfx.Ring(default, Color.White, 1f, critical: true); // no room
        Assert.Equal(0, Shapes(game));
        Assert.Null(game.Scene.First<ParticleRenderer>());
    }

    [Fact]
    public void ACatalogIsCompletedWithoutLosingItsEntries()
    {
        var ring = new CombatVfxCatalog.Entry { Slot = CombatVfxSlot.Ring, Lifetime = 2f };
        var catalog = new CombatVfxCatalog { Entries = [ring] };
        Assert.True(catalog.EnsureAllSlots());
        // The second call finds nothing to add and says so, which makes it harmless to repeat.
        Assert.False(catalog.EnsureAllSlots());
        // The given ring stays first, the catalog grows to nine entries, and the impact that was
        // added has its default lifetime of 0.45 s.
        Assert.Equal((9, ring, 0.45f), (catalog.Entries.Length, catalog.Entries[0], catalog.Get(CombatVfxSlot.Impact)!.Lifetime));
    }

    /// <summary>
    /// The factor for a computer is 1.08. A request of 0.24 s is raised to 0.7 s, and 0.7 × 1.08 =
    /// 0.756. Speed 9 counts as 4, and 0.756 / 4 = 0.189.
    /// </summary>
    [Theory]
    [InlineData(0.24f, 1f, 0.756f)] // the shortest life of a ring, a little longer on a computer
    [InlineData(1f, 1f, 1.08f)]
    [InlineData(0.24f, 9f, 0.189f)] // no more than four times as fast
    public void RingLivesAsLongAsItsEntrySays(float requested, float speed, float seconds)
    {
        // Frames of a millisecond are needed because the end is looked for within 10 ms on either
        // side.
        using var game = new TestApp(frameSeconds: 0.001f);
        CombatVfx.Ring(default, Color.White, 1f, requested, playbackSpeed: speed);
        game.Run(seconds - 0.01f);
        Assert.Equal(1, CombatVfxBudget.ActiveCount);
        game.Run(0.02f);
        Assert.Equal(0, CombatVfxBudget.ActiveCount);
    }

    [Fact]
    public void ACrackRunsAlongItsLane()
    {
        using var game = new TestApp();
        GroundFissureVfx.Play(default, Vectors.Right, length: 6f, width: 1f, Color.White, presentationAge: 0.3f);
        var size = game.Scene.First<GroundFissureVfx>()!.Get<MeshRenderer>()!.Bounds.Size;
        // The lane points along X, so its length has to appear there exactly. The width across it
        // only has to be of the right order.
        Assert.Equal(6f, size.X, 0.01f);
        Assert.InRange(size.Z, 0.5f, 2f);
    }

    [Fact]
    public void LongRequestIsSeenToItsEndAlsoWhenItComesLate()
    {
        using var game = new TestApp();
        // The ring has 0.9 s behind it and plays 0.6 s more, which brings it to the requested 1.5
        // s. With the computer's factor of 1.08 it lasts 1.62 s, so it should be about 93 %
        // through and still playing.
        CombatVfx.Ring(default, Color.White, 1f, duration: 1.5f, presentationAge: 0.9f);
        var ring = game.Scene.First<ParticleRenderer>()!;

        game.Run(0.6f);

        Assert.True(ring.IsPlaying);
        Assert.InRange(ring.Time / ring.Duration, 0.85f, 1f);
    }

    [Fact]
    public void EveryAuthoredEffectHasFadedWhenItEnds()
    {
        using var game = new TestApp();
        foreach (var entry in AuthoredCombatVfx.Catalog!.Entries)
        {
            var effect = entry.Resolve(mobile: true)!(game.Scene).Get<ParticleRenderer>()!;
            // An effect whose own duration exceeded its entry's scaled lifetime would be cut off
            // while still visible. Five milliseconds are left for rounding.
            Assert.InRange(effect.Duration, 0.05f, entry.Lifetime * CombatVfxQuality.Mobile.LifetimeScale + 0.005f);
        }
    }

    [Fact]
    public void EffectsReachNoFartherThanTheirBounds()
    {
        using var game = new TestApp();
        var view = new EffectView(new(0f, 8f, -9f), Vectors.Forward, Vectors.Right, Vectors.Up, 0.001f);
        var mesh = new EffectMesh();
        foreach (var entry in AuthoredCombatVfx.Catalog!.Entries)
        {
            var effect = entry.Resolve(mobile: false)!(game.Scene).Get<ParticleRenderer>()!;
            // Moves, turns and stretches the effect, so bounds that ignored any part of the
            // transform would fail.
            effect.Owner.SetLocal(new(1f, 2f, 3f), Rotations.Euler(90f, 30f, 0f),
                entry.Slot == CombatVfxSlot.WeaponTrail ? new(0.2f, 0.2f, 3f) : new(1.5f));
            // Time is moved by hand, and the mesh isn't cleared between steps. It therefore
            // gathers the vertices of the whole life of the effect before they are checked.
            for (effect.Play(); effect.Time < effect.Duration; effect.Time += 0.01f)
                effect.Write(mesh, view);
            // Without this, an effect that drew nothing would pass the loop below.
            Assert.True(mesh.VertexCount > 100);
            var bounds = effect.Bounds.Expand(0.15f); // waves are drawn a little nearer to the viewer
            foreach (var vertex in mesh.Vertices)
                Assert.True(bounds.Contains(vertex.Position), $"{entry.Slot}: {vertex.Position} of {bounds}");
            mesh.Clear();
        }
    }

    [Fact]
    public void HeavySparksSinkAndLightOnesRise()
    {
        using var game = new TestApp();
        var view = new EffectView(new(0f, 1f, -9f), Vectors.Forward, Vectors.Right, Vectors.Up, 0.001f);
        // At speed 0.5 a spark gets just 0.25 away in half a second. A mean height beyond 0.5
        // therefore has to come from Fall, whose positive values pull down.
        Assert.True(Height(fall: 6f) < -0.5f && Height(fall: -6f) > 0.5f);

        float Height(float fall)
        {
            var (sparks, mesh) = (game.Add<ParticleRenderer>(), new EffectMesh());
            sparks.Layers = new ParticleLayer[] { new ParticleBurst { Count = 8, Life = (1f, 1f), Speed = (0.5f, 0.5f), Fall = fall } };
            sparks.Play();
            game.Run(0.5f);
            sparks.Write(mesh, view);
            return mesh.Vertices.ToArray().Average(static vertex => vertex.Position.Y);
        }
    }

    /// <summary>
    /// The factor is 1.45 at quality 5 and 0.65 at quality 2: 5 × 0.5 × 1.45 = 3.625 gives 4, and 3
    /// × 0.65 = 1.95 gives 2. A single spark would be 1.45 and round to 1, so the first row shows
    /// that there are never fewer than two.
    /// </summary>
    [Theory]
    [InlineData(1, 1f, 5, 2)]
    [InlineData(3, 1f, 2, 2)] // 1.95 sparks
    [InlineData(5, 0.5f, 5, 4)] // 3.6
    [InlineData(10, 1f, 5, 14)] // 14.5 goes to the even neighbour
    public void SimpleBurstHasSparksForTheMachine(int count, float density, int quality, int sparks)
    {
        using var game = new TestApp();
        game.App.Graphics.QualityLevel = quality;
        AuthoredCombatVfx.Catalog = null;
        CombatVfx.Burst(default, Color.White, count, 1f, particleDensity: density);
        Assert.Equal(sparks, Shapes(game));
    }

    [Fact]
    public void LateSimpleShapesBeginInTheirMiddle()
    {
        using var game = new TestApp();
        AuthoredCombatVfx.Catalog = null;
        CombatVfx.Ring(default, Color.White, 2f, duration: 0.24f, presentationAge: 0.2f, playbackSpeed: 2f); // over after 0.13 s
        Assert.Equal(0, Shapes(game));
        // Simple rings keep the short duration: 0.24 × 1.08 = 0.2592 s, and 0.1296 s is half of
        // that.
        CombatVfx.Ring(default, Color.White, 2f, duration: 0.24f, presentationAge: 0.1296f, particleDensity: 0.7f);
        var ring = Assert.Single(game.Scene.Roots.ToArray(), root => root.IsActive);
        // The scale goes from 0.45 to 1, so half way it is 0.45 + 0.55 / 2 = 0.725, times the
        // radius of 2.
        Assert.Equal(2f * 0.725f, ring.LocalScale.X, tolerance: 0.001f); // half way from 45 % to all of its size
    }

    [Fact]
    public void CrowdedEffectsShineLess()
    {
        using var game = new TestApp();
        // Each call counts as one more effect at that place. The first two shine fully, then each
        // adds 0.24 to the divisor; the seventh would be 1 / 2.2 = 0.455 and is held at 0.46.
        Assert.Equal([1f, 1f, 1f / 1.24f, 1f / 1.48f, 1f / 1.72f, 1f / 1.96f, 0.46f, 0.46f],
            Enumerable.Range(0, 8).Select(_ => CombatVfx.RegisterRoleEffectExposure(default)), (a, b) => MathF.Abs(a - b) < 0.001f);
        // Three units away is another place with its own count, and after a quarter of a second
        // the first place is forgotten.
        Assert.Equal(1f, CombatVfx.RegisterRoleEffectExposure(new(3f, 0f, 0f)));
        game.Run(seconds: 0.25f);
        Assert.Equal(1f, CombatVfx.RegisterRoleEffectExposure(default));

        // Deaths fade from the second on, by 0.4 each. The sixth would be 1 / 3 and is held at
        // 0.35. Their time is passed in, so no frames need to run.
        Assert.Equal([1f, 1f / 1.4f, 1f / 1.8f, 1f / 2.2f, 1f / 2.6f, 0.35f],
            Enumerable.Range(0, 6).Select(_ => CombatVfx.RegisterDeathExposure(default, now: 1f)), (a, b) => MathF.Abs(a - b) < 0.001f);
        Assert.Equal(1f, CombatVfx.RegisterDeathExposure(default, now: 1.3f));
    }

    [Fact]
    public void LargeSignsStayWithinTheirLimits()
    {
        using var game = new TestApp();
        // Moonfall is shown at 0.78 of the asked size, so 2 gives 1.56, while 5 would give 3.9 and
        // is cut to 3. The aegis is shown at 0.66, so 2 gives 1.32.
        foreach (var (slot, asked, shown) in new[]
                 {
                     (CombatVfxSlot.RiduMoonfall, 5f, 3f), (CombatVfxSlot.RiduMoonfall, 2f, 1.56f), (CombatVfxSlot.ZiduAegis, 2f, 1.32f),
                 })
        {
            CombatVfx.RoleEffect(slot, default, Quaternion.Identity, asked, Color.White, 0.5f);
            Assert.Equal(shown, game.Scene.Roots[^1].LocalScale.X, tolerance: 0.001f);
        }

        // A plain ring isn't accepted as a role effect, so the count stays at the three signs
        // above.
        CombatVfx.RoleEffect(CombatVfxSlot.Ring, default, Quaternion.Identity, 1f, Color.White, 0.5f);
        Assert.Equal(3, CombatVfxBudget.ActiveCount);
    }

    [Fact]
    public void ResultsOfABossRuneAreNewsForHalfASecond()
    {
        using var game = new TestApp();
        // An age of exactly half a second is already too old.
        Assert.False(CombatVfx.BossRuneResult(default, Color.White, hit: true, dodged: false, intercepted: false, presentationAge: 0.5f));
        // With no outcome set there is nothing to show.
        Assert.False(CombatVfx.BossRuneResult(default, Color.White, false, false, false));
        Assert.Equal(0, CombatVfxBudget.ActiveCount);
        // Both hit and dodged are set, and the dodge takes precedence.
        Assert.True(CombatVfx.BossRuneResult(default, Color.White, hit: true, dodged: true, intercepted: false, presentationAge: 0.3f));
        var effects = new List<ParticleRenderer>(); // those of the dodge, in the middle of their time
        game.Scene.FindAll(effects);
        Assert.Equal(["Combat Ring (Pooled)", "Combat Ring (Pooled)", "Combat Burst (Pooled)"], effects.Select(effect => effect.Name));
        // Time runs at the effect's own speed, so dividing by it gives the real age of 0.3 s.
        Assert.All(effects, effect => Assert.Equal(0.3f, effect.Time / effect.Speed, tolerance: 0.0001f));
    }

    [Fact]
    public void RingsAroundHeroesAndEnemiesLieOnTheFloor()
    {
        using var game = new TestApp();
        // The root lies one unit above the floor, so a ring placed at the root itself would miss
        // the range checked below.
        var root = new Vector3(2f, 1f, 3f);
        CombatVfx.PrismSweepSafeArrival(root);
        CombatVfx.PrismSweepSafetyLost(root);
        CombatVfx.SurfaceDeath(root, Vectors.Forward, EnemySurfaceType.Rift, boss: false, stage: 0);
        CombatFeedback.PresentTrinityRetaliationDodge(HeroRoleId.Ridu, root, local: false);
        CombatVfx.BossRuneResult(root, Color.White, hit: true, dodged: false, intercepted: false);
        ZiduSecondaryImpactCoordinator.Enqueue(1, 1, 1, origin: root, root, Vectors.Forward, Color.White, age: 0f);
        // The shield impact waits in a queue for a few frames, so its ring is missing until the
        // game has run.
        game.Run(seconds: 0.1f);

        var rings = game.Scene.Roots.ToArray().Where(effect => effect.Name.Contains("Ring")).ToArray();
        Assert.Equal(7, rings.Length);
        Assert.All(rings, ring => Assert.InRange(ring.Position.Y, 0f, 0.2f));
    }

    [Fact]
    public void APackagedRelicTakesThePlaceOfTheSimpleOne()
    {
        // The folder is made before the app that reads it, and is disposed after it.
        using var models = new ModelFolder();
        models.AddModel("Rewards/Specialists/VERDANTSIGIL");
        using var game = new TestApp(options: new() { AssetFolder = models.Path });
        var director = game.Add<TovrinGame>();
        SpecialistRelicPresentation.Play(director, EnemyArchetype.MoonwellCorruptor, default);
        Assert.NotNull(game.Scene.Find("Imported Specialist Relic"));
        Assert.Null(game.Scene.Find("Relic Halo Segment"));
    }

    /// <summary>How many simple shapes are shown.</summary>
    private static int Shapes(TestApp game)
    {
        var shapes = new List<CombatVfx>();
        game.Scene.FindAll(shapes);
        return shapes.Count;
    }
}
