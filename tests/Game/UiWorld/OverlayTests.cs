/*
 * Plays staged fights and checks that the signs, captions and bars drawn over the world are true,
 * readable and clear of each other. A test builds a `TestRun`, sets heroes and enemies in place,
 * lets time pass with `Run`, `Frame` or `Until`, and then reads panels by name, often through
 * `Shown`. Positions are overwritten while a run goes on, so the order of moving, waiting and
 * checking matters. Rectangles are in screen pixels with Y growing upwards. Several tests also
 * count how often something was seen, as a check on hidden panels would pass without proving
 * anything.
 */
using Pellwicks.Tovrin.Tests.Run;
using Pellwicks.Tovrin.Tests.UiRun;

namespace Pellwicks.Tovrin.Tests.UiWorld;

public sealed class OverlayTests
{
    /// <summary>
    /// The panels compared pair by pair in the full fight. A new panel is covered by that test once
    /// its name is added here.
    /// </summary>
    private static readonly string[] Panels =
    [
        "Combat Status", "Boss HUD", "Encounter Objective", "Rift Announcement", "Target Label", "Defeat Confirmation", "Rescue Contrast",
        "Offscreen Danger", "Boss Rune Edge Guidance", "Revive Direction", "Pause", "Input Guide", "Perfect Dodge Reward Popup",
        "Directional Audio Subtitle", "Boss Phase Transition Banner",
    ];

    /// <summary>A whole wave and a boss around a party that falls and rises again.</summary>
    [Theory]
    [InlineData(1920, 1080, GameLanguage.Korean, UiScaleSettings.Default)]
    [InlineData(1024, 600, GameLanguage.Spanish, UiScaleSettings.Default)]
    [InlineData(1280, 720, GameLanguage.English, UiScaleSettings.ExtraLarge)]
    [InlineData(3840, 1080, GameLanguage.English, UiScaleSettings.ExtraLarge)]
    public void NothingInAFullFightCoversAnythingElse(int width, int height, GameLanguage language, int uiSize)
    {
        var screen = new AppOptions { Width = width, Height = height, Language = GameLocalization.Code(language) };
        using var run = new TestRun(options: screen);
        UiScaleSettings.Set(uiSize);
        run.Begin(companions: true);
        run.Frame();
        Assert.StartsWith("구역 1 · ", run.Label("Rift Announcement").Text);
        // Waits for the spawn protection to end, so that the party can really be hurt and the
        // rescue signs get their chance.
        run.Until(() => !run.Game.IsSpawnProtected);
        // Eight enemies stand on a circle of radius 8, 45 degrees apart. Casters and chasers
        // alternate, and numbers 0, 3 and 6 are Bulwarks.
        for (var i = 0; i < 8; i++)
            run.Game.SpawnEnemy(new Vector3(0f, 0f, 8f).Turned(i * 45f),
                i % 2 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, delay: 0f,
                i % 3 == 0 ? EliteModifier.Bulwark : EliteModifier.None)!.DifficultyMultiplier = 3f;
        run.Game.SpawnEnemy(new(0f, 0f, 5f), EnemyArchetype.SwarmHeart, delay: 0f, EliteModifier.None);

        var seen = new HashSet<string>();
        // Each step lasts half a second, so 40 steps are at most 20 seconds; the message halves
        // the counter for the same reason.
        for (var second = 0; second < 40 && !run.Game.IsRunOver; second++)
        {
            run.Run(0.5f);
            var shown = Shown(run, Panels);
            seen.UnionWith(shown.Select(static panel => panel.Name));
            foreach (var a in shown)
                foreach (var b in shown)
                    Assert.False(a != b && a.ScreenRect.Overlaps(b.ScreenRect),
                        $"{a.Name} {a.ScreenRect} covers {b.Name} {b.ScreenRect} after {second / 2f} s.");
        }

        // Guards against an empty success: at least 7 different panels must have appeared, or the
        // comparisons above had too little to compare.
        Assert.True(seen.Count >= 7, $"Only {string.Join(", ", seen)} were seen.");
    }

    /// <summary>
    /// The long spawn delay keeps the boss from acting, so the single blow is all that changes its
    /// bar.
    /// </summary>
    [Fact]
    public void ABossShowsItsLossAndItsPhaseLongEnoughToBeRead()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        var boss = run.Game.SpawnEnemy(new(0f, 0f, 9f), EnemyArchetype.SwarmHeart, delay: 1000f, EliteModifier.None)!;
        run.Run(0.5f);
        // `fill` follows the health at once, while `chip` stays behind to show how much was just
        // lost.
        var (fill, chip) = (run.Panel("Boss Health Fill").Get<UiImage>()!, run.Panel("Boss Delayed Damage").Get<UiImage>()!);
        Assert.Equal((1f, 1f), (fill.Fill, chip.Fill));

        boss.TakeDamage(400f, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
        run.Run(0.2f);
        Assert.True(fill.Fill < 0.8f);
        // The blow is 0.2 seconds old: the health has dropped, and the delayed part must not have
        // moved yet.
        Assert.Equal(1f, chip.Fill);
        var banner = run.Panel("Boss Phase Transition Banner").Get<UiGroup>()!;
        var brightest = 0f;
        // The banner fades in and out, so its peak is collected frame by frame; a single look
        // could miss the moment of full opacity.
        for (var i = 0; i < 60; i++)
        {
            run.Frame();
            brightest = MathF.Max(brightest, banner.Opacity);
        }

        Assert.Equal(1f, brightest, tolerance: 0.01f);
        // The delayed part is now on its way down, but it may not fall below the real health.
        Assert.InRange(chip.Fill, fill.Fill, 0.95f);
        run.Run(1f);
        Assert.False(run.Shows("Boss Phase Transition Banner"));
    }

    [Fact]
    public void AHitShowsItsNumberAndShortensTheEnemysBar()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        // Gives the damage numbers of the beaten enemies time to go, so that the next one found
        // belongs to this blow.
        run.Run(2f);
        var enemy = run.Game.SpawnEnemy(new(0f, 0f, 2f), EnemyArchetype.Chaser, delay: 1000f, EliteModifier.None)!;
        run.Run(0.1f);
        Assert.Null(run.Scene.First<DamageNumber>());

        enemy.TakeDamage(22f, NetworkDamageKind.Basic, hitIndex: 0, run.Hero.Position);
        run.Frame();
        Assert.Equal("22", run.Scene.First<DamageNumber>()?.Owner.GetInChildren<WorldText>()?.Text);
        // Keeps the comparison below meaningful: a full or an empty bar could match without
        // following the health.
        Assert.InRange(enemy.HealthFraction, 0.1f, 0.9f);
        Assert.Equal(enemy.HealthFraction, run.Panel("Enemy Health").Owner.Find("Fill")!.Get<UiImage>()!.Fill);
    }

    /// <summary>
    /// The small window needs two lines to keep the letters readable. For the large one the number
    /// of lines is left open, and just the size counts.
    /// </summary>
    [Theory]
    [InlineData(1024, 600, true)]
    [InlineData(1920, 1080, false)]
    public void ALongCaptionTakesTwoLinesToStayReadable(int width, int height, bool isSmall)
    {
        using var run = new TestRun(options: new() { Width = width, Height = height, Language = "es" }).Begin();
        run.BeatEnemies();
        run.Run(6f);
        run.Game.SpawnEnemy(new(2f, 0f, -1f), EnemyArchetype.MoonwellCorruptor, delay: 1000f, EliteModifier.None);
        run.Run(1f);

        var caption = run.Label("Target Label");
        // The font size times the scale factor gives the height in real pixels, which has to be 14
        // to 17 in both windows.
        Assert.InRange(caption.FontSize * caption.Rect.ScaleFactor, 14f, 17f);
        Assert.True(!isSmall || caption.LineCount == 2, $"\"{caption.ShownText}\" has {caption.LineCount} lines.");
    }

    [Fact]
    public void ACaptionHangsRightAboveTheBarOfItsTarget()
    {
        using var run = new TestRun(options: new() { Width = 1920, Height = 1080 }).Begin();
        run.BeatEnemies();
        run.Run(6f);
        run.Game.SpawnEnemy(new(0f, 0f, 2f), EnemyArchetype.Chaser, delay: 1000f, EliteModifier.Charger);
        run.Run(2f);
        // The distance runs from the top of the health bar to the bottom of the caption. Below 0
        // they would overlap; above 50 the caption would no longer seem to belong to the target.
        Assert.InRange(run.Panel("Target Label").ScreenRect.Y - run.Panel("Enemy Health").ScreenRect.Max.Y, 0f, 50f);
    }

    /// <summary>
    /// Takes one caption through several reasons. It may stay for a while after its cause, but what
    /// it says must still hold at that moment.
    /// </summary>
    [Fact]
    public void ACaptionThatOutlastsItsReasonStaysTrue()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        run.Run(6f);
        run.Hero.Position = new(0f, 1f, 0f);
        var enemy = run.Game.SpawnEnemy(new(0f, 0f, 1.2f), EnemyArchetype.Chaser, delay: 1000f, EliteModifier.None)!;
        run.Run(1f);

        // The target has to be locked while it is in reach. Only then is it moved 0.9 beyond the
        // attack range, so that the blow misses.
        run.App.Input.Tap(Key.Space);
        run.Until(() => run.Hero.IsAttackTargetLocked);
        enemy.Position = new(0f, 1f, run.Hero.EffectiveAttackRange + 0.9f);
        run.Run(0.5f);
        var caption = run.Label("Target Label");
        Assert.Equal(CombatHudText.TargetOutsideRange, caption.Text); // long after the blow
        enemy.Position = new(0f, 1f, 1.2f);
        // One frame is enough: once the enemy is back in reach, the warning is wrong and may not
        // run out its time.
        run.Frame();
        Assert.False(caption.IsOn); // the next blow would hit

        enemy.ApplyRiftMark(3f);
        run.Run(0.5f);
        run.Hero.Position = new(0f, 1f, -5f);
        run.Run(0.5f);
        Assert.Null(run.Hero.PresentationTarget);
        // The expected text is built from the mark's remaining time now, so a caption that froze
        // when the target was lost would fail.
        Assert.Equal((true, CombatHudText.TargetRiftMark(enemy.RiftMarkRemaining).ToString()), (caption.IsOn, caption.Text));

        // The boss stands 2 away from the hero and is called a target. At 6 away, after the next
        // move, it is named as a boss and no longer as the target.
        run.Game.SpawnEnemy(new(0f, 0f, -3f), EnemyArchetype.RiftWarden, delay: 1000f, EliteModifier.None);
        run.Run(0.5f);
        Assert.StartsWith("보스 표적 · ", caption.Text);
        run.Hero.Position = new(0f, 1f, -9f);
        run.Run(0.5f);
        Assert.StartsWith("보스 · ", caption.Text);
    }

    /// <summary>
    /// The presentation is started directly and no boss is spawned, so the name has to come from
    /// the archetype that was passed on.
    /// </summary>
    [Fact]
    public void TheFallOfABossIsAnnouncedWithItsName()
    {
        using var run = new TestRun().Begin();
        run.Game.PlayBossVictoryPresentation(Vector3.Zero, EnemyArchetype.SwarmHeart);
        run.Frame();
        Assert.StartsWith($"보스 정화 · {run.Game.BossKoreanName} · ", run.Label("Rift Announcement").Text);
    }

    /// <summary>
    /// The failure looked for lies between the two results: a name that flashes by. Over 120 frames
    /// it must be shown for at least 36, or not once.
    /// </summary>
    [Theory]
    [InlineData(ExpeditionRoomType.Combat, true)]
    [InlineData(ExpeditionRoomType.Recovery, false)] // the arrival of its specialist takes the line for nearly as long
    public void ARoomIsNamedLongEnoughToBeReadOrNotAtAll(ExpeditionRoomType room, bool isNamed)
    {
        using var run = new TestRun().Begin();
        // Leaving the first room makes the next one number 2, which is what the counted text
        // begins with.
        run.ClearRoom();
        run.EnterRoom(room);
        var line = run.Label("Rift Announcement");
        var frames = 0;
        for (var i = 0; i < 120; i++)
        {
            run.Frame();
            frames += line.IsOn && line.Text.StartsWith("구역 2 · ") ? 1 : 0;
        }

        Assert.True(isNamed ? frames >= 36 : frames == 0, $"{frames} frames");
    }

    [Fact]
    public void TheSweepPanelStandsRightBelowWhatIsShown()
    {
        using var run = new TestRun(options: new() { Width = 1920, Height = 1080 })
            .Begin(seed: "12347", difficulty: ExpeditionDifficultyId.Ascendant);
        // A fixed seed and always the first route lead to the last room, where the boss with the
        // sweep waits.
        while (run.Game.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            run.ClearRoom();
            run.EnterRoom(run.Game.RouteOptions[0].Type);
        }

        // Healing in each step keeps the party alive, and the hero is put on the last safe spot
        // while its marker is active. It ends when the panel for lost safety appears, or fails
        // after 60 seconds.
        run.Until(() =>
        {
            run.Game.RestorePartyInRadius(Vector3.Zero, 20f, 1f);
            if (run.Scene.First<BossPrismSweepSafeMarker>() is { Active: true })
                run.Hero.Position = BossPrismSweepSafeMarker.LastSafePosition.WithY(1f);
            return run.Shows("Prism Sweep Safety Lost");
        }, atMost: 60f);
        Assert.False(run.Shows("Encounter Objective"));
        // Measured from the top of the panel to the bottom of the boss bar: 1 to 30 pixels, so
        // close below it but not touching.
        Assert.InRange(run.Panel("Boss HUD").ScreenRect.Y - run.Panel("Prism Sweep Safety Lost").ScreenRect.Max.Y, 1f, 30f);

        run.Hero.Position += Vectors.Right * 2f; // and out again
        run.Frame();
        // The distance is taken flat, without height, and after the frame, so the text must show
        // the current way and not the one from when the panel appeared.
        var way = Vectors.FlatDistance(BossPrismSweepSafeMarker.LastSafePosition, run.Hero.Position);
        Assert.Contains($" {way:0.0}m", run.Panel("Prism Sweep Safety Lost").Owner.GetInChildren<UiLabel>()!.Text);
    }

    /// <summary>
    /// The boss is far to the left when it announces and in front of the hero afterwards. The sign
    /// has to keep the first direction.
    /// </summary>
    [Fact]
    public void TheResumeSignPointsToWhereTheResumeWasAnnounced()
    {
        using var run = new TestRun().Begin();
        var boss = run.Game.SpawnEnemy(new(0f, 0f, 3f), EnemyArchetype.RiftWarden, delay: 1000f, EliteModifier.None)!;
        boss.Position = new(-60f, 1f, 0f);
        EnemyAnnouncements.AnnounceBossRecoveryPacing(boss, new() { ResumeGraceDuration = 1f }, age: 0f);
        boss.Position = new(0f, 1f, 3f);
        run.Run(0.5f);
        Assert.StartsWith("[왼쪽]", run.Panel("Offscreen Warden Resume").Owner.GetInChildren<UiLabel>()!.Text);
        // With a grace of 1 second, the sign is still there after 0.5 and has gone after 1.1.
        run.Run(0.6f);
        Assert.False(run.Shows("Offscreen Warden Resume"));
    }

    /// <summary>
    /// Follows the sign through an announced attack that does not come, one that does, and a later
    /// one nobody announced.
    /// </summary>
    [Fact]
    public void TheResumeSignStaysForTheAnnouncedSweepAndGoesWithIt()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        var boss = run.Game.SpawnEnemy(new(0f, 0f, -9f), EnemyArchetype.RiftWarden, delay: 1000f, EliteModifier.None)!;
        run.Hero.Position = new(0f, 1f, 9f);
        run.Run(3f);
        Announce();
        // The grace of 0.1 seconds is over, but with a follow-up queued the sign waits on and says
        // that the attack is near. By 0.9 seconds it gives up.
        run.Run(0.4f);
        Assert.Contains("공격 임박", Sign());
        run.Run(0.5f); // the attack has not come
        Assert.Null(Sign());

        // Ends the long delay and lets the boss act. Announcing in each step makes sure that an
        // announcement is fresh when the sweep begins, and resetting the position keeps the boss
        // out of the picture.
        boss.SpawnDelay = 0f;
        run.Until(() =>
        {
            Announce();
            boss.Position = new(0f, 1f, -9f);
            return boss.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep;
        });
        run.Run(0.3f);
        // The same sign has turned from waiting to showing the progress of the warning as a
        // percentage.
        Assert.EndsWith("%", Sign());
        Assert.False(run.Shows("Offscreen Danger")); // one sign for one attack
        run.Until(() => !boss.IsTelegraphingAttack);
        run.Frame();
        Assert.Null(Sign());
        run.Until(() =>
        {
            boss.Position = new(0f, 1f, -9f);
            return boss.IsTelegraphingAttack;
        });
        run.Run(0.1f);
        Assert.True(run.Shows("Offscreen Danger")); // the next attack was not announced

        // Gives the text of the sign, or null when there is no such object in the scene.
        string? Sign() => run.Scene.Find("Offscreen Warden Resume")?.GetInChildren<UiLabel>()!.Text;

        void Announce()
        {
            // The first call names the attack that follows, the second starts the grace and says
            // that the attack is still queued.
            EnemyAnnouncements.AnnounceBossRuneAdapt(boss, new() { FollowUp = NetworkEnemyAction.BossPrismSweep });
            EnemyAnnouncements.AnnounceBossRecoveryPacing(boss, new() { ResumeGraceDuration = 0.1f, QueuedFollowUpPreserved = true }, age: 0f);
        }
    }

    /// <summary>
    /// Four signs from four sources all point at the same spot far to the right, so each would like
    /// the same place at the edge.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 720)]
    public void SignsThatAllPointOneWayFindAPlaceEach(int width, int height)
    {
        using var run = new TestRun(options: new() { Width = width, Height = height }).Begin();
        var far = new Vector3(60f, 1f, 0f);
        var boss = run.Game.SpawnEnemy(new(0f, 0f, 3f), EnemyArchetype.RiftWarden, delay: 1000f, EliteModifier.None)!;
        var ally = run.Scene.Create("Ally");
        boss.Position = ally.Position = far;
        EnemyAnnouncements.AnnounceBossRecoveryPacing(boss, new() { ResumeGraceDuration = 1f }, age: 0f);
        EnemyAnnouncements.AnnounceBossRuneAdapt(boss, new() { FollowUp = NetworkEnemyAction.BossPulse });
        BossFissureTargetIndicator.Show(far, 2, ally, HeroRoleId.Nox, localTarget: false, handoff: false);
        run.Game.ApplyNetworkPartyCommand(new() { Kind = NetworkPartyCommandKind.Rally, Position = far }, remaining: 2f, target: null);
        run.Run(0.1f);

        var signs = Shown(run, "Offscreen Boss Target", "Offscreen Boss Rune Adapt", "Offscreen Warden Resume", "Offscreen Party Command");
        // The count comes first, because a check over an empty list would succeed.
        Assert.Equal(4, signs.Count);
        Assert.All(signs, sign =>
        {
            Assert.StartsWith("[오른쪽]", sign.Owner.GetInChildren<UiLabel>()!.Text);
            Assert.True(new Rect(0f, 0f, width, height).Encloses(sign.ScreenRect));
            // Each sign is compared with all the others and must lie wholly inside the window, so
            // none may be pushed over the edge to make room.
            Assert.DoesNotContain(signs, other => other != sign && other.ScreenRect.Overlaps(sign.ScreenRect));
        });
    }

    /// <summary>
    /// A sign that has moved aside must not jump back as soon as its place is free, as it would be
    /// hard to follow.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 600)]
    public void TheSignOfAnAttackStaysWhereItGaveWayTo(int width, int height)
    {
        using var run = new TestRun(options: new() { Width = width, Height = height }).Begin();
        run.BeatEnemies();
        run.Hero.Position = new(0f, 1f, 9f);
        var boss = run.Game.SpawnEnemy(new(0f, 0f, -9f), EnemyArchetype.RiftWarden, delay: 0f, EliteModifier.None)!;
        // The boss is put back behind the picture's edge in each step, so that its attack is shown
        // by the sign at the edge.
        run.Until(() =>
        {
            boss.Position = new(0f, 1f, -9f);
            return run.Shows("Offscreen Danger");
        });
        var sign = run.Panel("Offscreen Danger");
        var label = run.Scene.Create<UiRect>("Label", run.Scene.First<TovrinWorldUi>()!.Canvas.SafeRoot.Owner);
        label.Place(new(0.5f), sign.AnchoredPosition, new(20f));
        // Registering the label makes its rectangle one the edge signs have to avoid. It lies
        // exactly on the sign, which forces a move in the next frame.
        run.Scene.First<TovrinWorldUi>()!.RegisterEdgeGuidanceHud(label);

        var natural = sign.AnchoredPosition;
        run.Frame();
        Assert.True(Vector2.Distance(natural, sign.AnchoredPosition) > 60f);
        // The obstacle is gone, yet 0.1 seconds later the sign must still stand more than 60 from
        // its first place.
        label.Owner.ActiveSelf = false;
        run.Run(0.1f);
        Assert.True(run.Shows("Offscreen Danger") && Vector2.Distance(natural, sign.AnchoredPosition) > 60f);
    }

    /// <summary>
    /// The attacker is led slowly to the lower edge, where its name and the sign for its attack
    /// come closest.
    /// </summary>
    [Fact]
    public void TheSignOfAnAttackLeavesTheNameOfTheAttackerFree()
    {
        using var run = new TestRun().Begin(HeroRoleId.Nox);
        run.BeatEnemies();
        run.Run(6f);
        var enemy = run.Game.SpawnEnemy(new(1f, 0f, -5f), EnemyArchetype.RuneCaster, delay: 0f, EliteModifier.Bulwark)!;
        var framesWithBoth = 0;
        for (var frame = 0; frame < 600; frame++)
        {
            // It stops near 7% of the picture's height. Further down its name would leave the
            // view, and there would be nothing left to cover.
            if (run.App.Graphics.GameCamera!.WorldToViewport(enemy.Position + Vectors.Up).Y > 0.07f)
                enemy.Position -= Vectors.Forward * 0.05f; // it leaves the picture below, and its name is still in view
            run.Frame();
            var shown = Shown(run, "Offscreen Danger", "Target Label");
            framesWithBoth += shown.Count == 2 ? 1 : 0;
            Assert.False(shown.Count == 2 && shown[0].ScreenRect.Overlaps(shown[1].ScreenRect), $"covered in frame {frame}");
        }

        // Overlap is judged in frames that show both, so more than 20 of them are required.
        Assert.True(framesWithBoth > 20, $"Both were seen in {framesWithBoth} frames.");
    }

    [Fact]
    public void ABossTargetWhoLeavesThePictureIsNamedByTheSignAndNotByItsBadge()
    {
        using var run = new TestRun().Begin(companions: true);
        run.BeatEnemies();
        run.Run(3f);
        var ally = run.Game.Companions[0];
        (ally.Position, ally.Enabled) = (run.Hero.Position + new Vector3(-2f, 0f, 0f), false);
        var marker = BossFissureTargetIndicator.Show(ally.Position, 2, ally.Owner, ally.RoleId, localTarget: false, handoff: false);
        var badge = marker.Owner.Find("TARGET Role Badge")!;
        // Moves the companion back little by little until its centre is just below the picture.
        // The badge stands higher and would still be visible, so it has to be hidden on purpose.
        run.Until(() =>
        {
            ally.Position -= Vectors.Forward * 0.05f;
            return run.App.Graphics.GameCamera!.WorldToViewport(ally.Visual.CenterVfxPosition).Y < -0.02f; // the badge above is still in view
        });

        Assert.Equal((false, 1), (badge.IsActive, Shown(run, "Offscreen Boss Target").Count));
    }

    /// <summary>
    /// One companion is hurt and one has fallen; both get a label, and each label is matched to the
    /// head it belongs to.
    /// </summary>
    [Fact]
    public void LabelsStandAboveTheHeadsOfTheirHeroes()
    {
        using var run = new TestRun(options: new() { Width = 1920, Height = 1080 }).Begin(companions: true);
        run.BeatEnemies();
        run.Run(6f);
        var (hurt, fallen) = (run.Game.Companions[0], run.Game.Companions[1]);
        (hurt.Position, fallen.Position, hurt.Enabled) = (new(-5f, 1f, 0f), new(5f, 1f, 0f), false);
        // Read before the damage, so the label of the fallen hero is measured against his standing
        // height.
        var heights = run.Game.Companions.ToDictionary(static hero => hero, static hero => hero.Visual.PresentationHeight);
        hurt.TakeDamage(20f);
        fallen.TakeDamage(1000f);
        run.Run(1.5f);

        var labels = Shown(run, "Rescue Contrast").ConvertAll(static label => label.ScreenRect);
        Assert.Equal(2, labels.Count);
        foreach (var hero in run.Game.Companions)
        {
            var head = run.App.Graphics.GameCamera!.WorldToScreen(hero.Position.WithY(heights[hero]));
            // A label fits when its centre is within 20 pixels of the head sideways and its lower
            // edge less than 50 above it.
            Assert.Contains(labels, label => MathF.Abs(label.Center.X - head.X) < 20f && label.Y - head.Y is > 0f and < 50f);
        }
    }

    /// <summary>
    /// Puts the callout right on the fallen hero's label and expects the next frame to separate
    /// them.
    /// </summary>
    [Fact]
    public void TheCalloutOfTheLastBlowLeavesTheFallenHerosLabelFree()
    {
        using var run = new TestRun(options: new() { Width = 1024, Height = 600 }).Begin(companions: true);
        run.BeatEnemies();
        run.Run(6f);
        run.Hero.TakeDamage(1000f, Vector3.Zero, NetworkEnemyAction.Melee);
        run.Run(0.5f);
        var callout = run.Scene.First<TovrinRuntimeUi>()!.Status.Events.Callouts[0];
        callout.AnchoredPosition = run.Panel("Rescue Contrast").AnchoredPosition;
        // A hidden callout would cover nothing, so it has to be active for the check to count.
        Assert.True(callout.Owner.IsActive);
        run.Frame();
        Assert.False(callout.ScreenRect.Overlaps(run.Panel("Rescue Contrast").ScreenRect));
    }

    /// <summary>A tall body between the camera and a party that stands in a row.</summary>
    [Theory]
    [InlineData(HeroRoleId.Nox)]
    [InlineData(HeroRoleId.Ridu)] // as two players online may
    public void HiddenHeroesGetABadgeEachThatCoversNoPin(HeroRoleId third)
    {
        using var run = new TestRun(options: new() { Width = 1920, Height = 1080 }).Begin(companions: true);
        run.BeatEnemies();
        run.Game.Companions[1].Configure(HeroRoleCatalog.Get(third));
        // Twice its size, the boss hides the hero and the two companions, who stand 0.9 and 1.8
        // behind him.
        run.Game.SpawnEnemy(new(0f, 0f, -1.2f), EnemyArchetype.SwarmHeart, delay: 1000f, EliteModifier.None)!.Owner.LocalScale *= 2f;
        for (var i = 0; i < 2; i++)
            (run.Game.Companions[i].Position, run.Game.Companions[i].Enabled) = (new(0f, 1f, 0.9f * (i + 1)), false);
        run.Run(6f);

        var (badges, pins) = (Shown(run, "Identity"), Shown(run, "Position Pin"));
        // One badge and one pin for each of the three. With the same role twice, signs that are
        // kept by role would come out one short.
        Assert.Equal((3, 3), (badges.Count, pins.Count));
        Assert.All(badges, badge => Assert.DoesNotContain(pins, pin => badge.ScreenRect.Overlaps(pin.ScreenRect)));
    }

    /// <summary>
    /// Two fallen heroes get rescue labels and the standing one a badge. A fallen hero with both
    /// would raise the second count to 2.
    /// </summary>
    [Fact]
    public void TheFallenBehindABossHaveOneSignEach()
    {
        using var run = new TestRun(options: new() { Width = 1920, Height = 1080 }).Begin(companions: true);
        run.BeatEnemies();
        var boss = run.Game.SpawnEnemy(new(0f, 0f, -1.2f), EnemyArchetype.SwarmHeart, delay: 1000f, EliteModifier.None)!;
        boss.Owner.LocalScale *= 2f;
        var (fallen, standing) = (run.Game.Companions[0], run.Game.Companions[1]);
        (fallen.Position, standing.Position, standing.Enabled) = (new(0f, 1f, 0.9f), new(0f, 1f, 1.8f), false);
        run.Run(6f);
        fallen.TakeDamage(1000f);
        run.Hero.TakeDamage(1000f);
        run.Run(0.5f);
        Assert.Equal((2, 1), (Shown(run, "Rescue Contrast").Count, Shown(run, "Identity").Count));

        (fallen.Position, boss.Position) = (new(-9f, 1f, -0.8f), new(-8f, 1f, -2f)); // too near to the edge of the picture for a label
        run.Run(2f);
        // The boss has moved along to the edge, away from the standing companion, and there must
        // still be exactly one badge.
        Assert.Single(Shown(run, "Identity"));
    }

    /// <summary>
    /// Collects the active rectangles with one of the names. Several can share a name, so the list
    /// may be longer than `names`. A name that matches nothing is left out silently, which is why
    /// callers check the count.
    /// </summary>
    private static List<UiRect> Shown(TestRun run, params string[] names)
    {
        var all = new List<UiRect>();
        run.Scene.FindAll(all);
        return all.FindAll(rect => rect.Owner.IsActive && names.Contains(rect.Name));
    }
}
