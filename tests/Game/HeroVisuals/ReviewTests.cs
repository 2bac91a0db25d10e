/*
 * Plays the review scenes for Zidu as a user would and checks movement, foot and shield clearance,
 * practice hits and the stop on a wrong setup. Most tests build the nested Set, which creates the
 * scene for one variant and runs it at a chosen frame length. Its Hold presses keys, runs frames,
 * calls AfterFrame after each, and releases the keys. Tests read the state of components on the
 * actor afterwards, or within AfterFrame where a fault could last a single frame. Positions are in
 * metres, with x to the right.
 */
using Pellwicks.Tovrin.Review;

namespace Pellwicks.Tovrin.Tests.HeroVisuals;

/// <summary>The animator's test set, played with the keyboard. A wall stands 3 m to the left, and a target 3 m to the right.</summary>
public sealed class ReviewTests
{
    private const float WallFace = -3f;

    [Theory]
    [InlineData(ReviewVariant.Roll)]
    [InlineData(ReviewVariant.ShieldRoll)]
    public void RollStopsAtAWallAndPlaysOnInPlace(ReviewVariant variant)
    {
        using var review = new Set(variant);
        var movement = review.Movement;
        review.Hold(1.2f, Key.A, Key.Space);
        // The roll still counts as a dash while it plays on, though the wall has taken its speed.
        Assert.True(movement is { IsDashing: true, RollHitObstacle: true, RollTravelBlocked: true, Speed: 0f });
        Assert.Equal(WallFace + 1.265f, movement.Position.X, 0.005f);

        review.Hold(1f);
        // A nudge of 5 mm towards the wall leaves too little room, so the next press must be
        // refused: the count of starts stays at 1 and the help text gives the reason.
        movement.Position += Vectors.Right * -0.005f;
        review.Hold(0.1f, Key.Space);
        Assert.True(movement is { DashStarts: 1, RollStartObstructed: true });
        Assert.Contains("구르기 공간 부족", movement.HelpText);

        movement.Position = new(8f, 0f, -4f);
        review.Hold(1.45f, Key.S, Key.Space);
        // Away from the wall, the same roll covers its full 2.38 m.
        Assert.Equal(2.38f, Vector3.Distance(new(8f, 0f, -4f), movement.Position), 0.01f);
    }

    [Fact]
    public void WalksAlongWallsIntoTheCornerAndDashesOncePerPress()
    {
        using var review = new Set(ReviewVariant.Dash);
        var movement = review.Movement;
        movement.Position = new(-2f, 0f, 0f);
        review.Hold(4f, Key.A, Key.W);
        // The body stays 0.415 m off both walls, the second of which stands at z = 7. Reaching the
        // corner at (-2.585, 6.585) shows that the left wall stops only the part of the movement
        // that runs into it.
        Assert.InRange(Vector3.Distance(new(WallFace + 0.415f, 0f, 7f - 0.415f), movement.Position), 0f, 0.02f);
        Assert.True(movement is { MovementObstructed: true, Speed: < 0.01f });

        movement.Position = new(10f, 0f, 0f);
        review.Hold(0.27f, Key.D, Key.Space);
        // The dash runs at 8.5 m/s, so 0.27 seconds bring it from 10 to about 12.3.
        Assert.Equal(10f + 8.5f * 0.27f, movement.Position.X, 0.15f);
        review.Hold(4f, Key.D, Key.Space); // pressed too early, and held past the cooldown
        Assert.Equal(1, movement.DashStarts);
        // Walking on to the right ends at a distance of 20 m from the middle of the scene.
        Assert.Equal(20f, movement.Position.Length(), 0.001f);
    }

    [Theory]
    [InlineData(ReviewVariant.Dash, 1f / 60f)]
    [InlineData(ReviewVariant.Attack, 1f / 144f)]
    [InlineData(ReviewVariant.Shield, 1f / 60f)]
    [InlineData(ReviewVariant.ShieldRoll, 1f / 30f)]
    public void SolesNeverSinkWhateverIsPressed(ReviewVariant variant, float frameSeconds)
    {
        using var review = new Set(variant, frameSeconds);
        var soles = new ZiduPlanarFootClearance(review.Actor, review.Actor.Find("Boots")!.Get<SkinnedMeshRenderer>()!);
        var shield = review.Actor.Get<ZiduShieldClearance>();
        // The fixed seed makes each run press the same keys. Length and keys are drawn from one
        // sequence, so another key in the list or another draw changes everything after it.
        var (chance, mostLift) = (new Random(5), 0f);
        // The check runs after every frame, as a sole may sink for one frame in a blend. Both
        // soles must keep more than 0.4 mm, and the shield, in variants that have one, at least 45
        // mm from the head.
        review.AfterFrame = () =>
        {
            mostLift = MathF.Max(mostLift, review.Movement.FootLift);
            Assert.True(soles.Measure() is { X: > 0.0004f, Y: > 0.0004f }, $"{soles.Measure()}");
            Assert.True(shield == null || shield.Clearance(shield.HeadPoint) >= 0.045f);
        };
        // Sixty rounds of 0.1 to 0.7 seconds, with each key pressed in about one round of three.
        for (var i = 0; i < 60; i++)
            review.Hold(0.1f + 0.6f * chance.NextSingle(),
                [.. new[] { Key.W, Key.A, Key.S, Key.D, Key.LeftShift, Key.Space, Key.J }.Where(_ => chance.Next(3) == 0)]);

        Assert.Null(review.Movement.Failure);
        // Without this the test could pass on poses that never needed a lift, and would prove
        // nothing about the correction.
        Assert.True(mostLift > 0.002f, "No blend has needed a correction.");
        // The Shield variant must ignore Space, while the other three must have dashed at least
        // once.
        Assert.Equal(variant != ReviewVariant.Shield, review.Movement.DashStarts > 0);
    }

    /// <summary>
    /// The last row has frames of 0.1 seconds, in which a short hit window could be skipped or
    /// counted twice.
    /// </summary>
    [Theory]
    [InlineData(ReviewVariant.Attack, 1f / 60f)]
    [InlineData(ReviewVariant.Shield, 1f / 60f)]
    [InlineData(ReviewVariant.ShieldRoll, 0.1f)]
    public void EachAttackHitsATargetOnce(ReviewVariant variant, float frameSeconds)
    {
        using var review = new Set(variant, frameSeconds);
        var (combat, feedback) = (review.Actor.Get<ZiduPracticeCombat>()!, review.Actor.Get<ZiduPracticeImpactFeedback>()!);
        var (target, tipped) = (combat.Targets[0], 0f);
        review.AfterFrame = () => tipped = MathF.Max(tipped, target.Visual!.Up.X);
        // The target stands at x = 3 and a yaw of 90 degrees faces it. From 0 it is too far away,
        // from 1.35 it is within reach, and a yaw of -90 turns the back to it.
        Assert.Equal("OUT OF RANGE", Strike(x: 0f, yaw: 90f));
        Assert.Equal("TURN TOWARD TARGET", Strike(x: 1.35f, yaw: -90f));
        Assert.Equal((0, 2, "MISS"), (combat.Hits, combat.Misses, combat.LastResult));

        Assert.Equal("IN RANGE", Strike(x: 1.35f, yaw: 90f));
        Assert.Equal("IN RANGE", Strike(x: 1.35f, yaw: 90f));
        Assert.Equal((2, 2, 2, 2), (combat.Hits, target.HitCount, feedback.AudioRequests, feedback.VisualRequests));
        Assert.Equal(2.6f, feedback.LastPoint.X, 0.08f);
        // The up axis of a target tipped by 12 degrees to the right has an x of sin 12°, about
        // 0.208. The greatest tilt of all frames is compared, as the target swings back.
        Assert.Equal(MathF.Sin(12f * Maths.DegreesToRadians), tipped, 0.001f);
        // Offering the latest attack's number again must be refused: this is what keeps one attack
        // from hitting twice.
        Assert.False(target.Accept(combat, review.Movement.AttackStarts) || feedback.Visible);

        var screen = review.Game.Add<BoxCollider>();
        (screen.Position, screen.Size) = (new(2.3f, 1f, 0f), new(0.1f, 2f, 2f));
        // The thin box spans x from 2.25 to 2.35, between the actor and the target, and blocks
        // only once it is listed as an occluder.
        combat.Occluders.Add(screen);
        Assert.Equal(("BLOCKED", 2), (Strike(x: 1.35f, yaw: 90f), combat.Hits));

        string Strike(float x, float yaw)
        {
            review.Actor.SetPlacement(Vectors.Right * x, Rotations.Euler(0f, yaw, 0f));
            review.Hold(0.2f);
            // The status is read before the blow, so it tells what the user saw when pressing.
            var status = combat.RangeStatus;
            review.Hold(0.2f, Key.J);
            review.Hold(1.5f, Key.J); // too early, and not kept for later
            return status;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DashEndsWithItsPadOrWithTheFocus(bool losesFocus)
    {
        using var review = new Set(ReviewVariant.Dash);
        var (movement, input) = (review.Movement, review.Game.App.Input);
        var pad = input.ConnectGamepad("Pad");
        review.Hold(0.1f);
        // The stick is never let go. A last lean kept after the pad or the focus is gone would
        // show as speed below.
        input.Lean(pad.LeftStick, new(1f, 0f));
        input.Tap(pad.East);
        review.Hold(0.1f);
        Assert.True(movement is { IsDashing: true, DashDirection.X: > 0.99f });

        if (losesFocus)
            movement.SetInputFocused(false);
        else
            input.Unplug(pad);
        review.Hold(0.05f);
        Assert.True(movement is { IsDashing: false, Speed: 0f }, $"{movement.Speed}");
    }

    [Fact]
    public void ClickOnASwitchTurnsItsFeedbackOff()
    {
        using var review = new Set(ReviewVariant.Attack);
        var (feedback, input) = (review.Actor.Get<ZiduPracticeImpactFeedback>()!, review.Game.App.Input);
        var switches = new List<UiToggle>();
        review.Actor.GetInChildren(switches);
        foreach (var toggle in switches)
        {
            input.MoveMouse(toggle.Get<UiRect>()!.ScreenRect.Center);
            input.Tap(input.Mouse.LeftButton);
            review.Hold(1.3f);
        }

        review.Actor.SetPlacement(Vectors.Right * 1.35f, Rotations.Euler(0f, 90f, 0f));
        review.Hold(0.6f, Key.J);
        // The hit itself still counts; only its sound and its picture are left out.
        Assert.Equal((1, 0, 0), (feedback.AcceptedHits, feedback.AudioRequests, feedback.VisualRequests));
    }

    [Fact]
    public void ShieldIsMeasuredByTheBoxesOfItsAuthorWhereItHasSome()
    {
        using var game = new TestApp();
        var plate = game.Scene.CreatePrimitive(Primitive.Cube, "Plate");
        // The unit cube reaches up to 0.5, which leaves 2.5 to the point at height 3.
        Assert.Equal(2.5f, Distance(), 0.001f);
        game.Scene.Create("Shield Clearance 1", plate).SetLocal(Vectors.Up, Quaternion.Identity, new(1f, 2f, 1f));
        // The child box lies round height 1 and is 2 high, so its top is at 2 and 1 remains.
        Assert.Equal(1f, Distance(), 0.001f);

        float Distance() => ZiduShieldClearance.DistanceToEnvelope(plate, ZiduShieldClearance.ReadEnvelope(plate), Vectors.Up * 3f);
    }

    [Fact]
    public void ShieldKeepsOffTheHeadAndNothingAddsUp()
    {
        using var review = new Set(ReviewVariant.ShieldPreview);
        var (shield, arm) = (review.Actor.Get<ZiduShieldClearance>()!, review.Actor.Get<CharacterModelProfile>()!.Skeleton!.LeftArm);
        review.Hold(1.2f);
        // The animation as authored must need no correction, or the counts below would say nothing
        // about the poses set by hand.
        Assert.Equal((0, 0), (shield.ForearmCorrections, shield.Corrections));

        // The animator would overwrite the arm in every frame.
        review.Actor.Get<Animator>()!.Enabled = false;
        for (var yaw = 0f; yaw < 360f; yaw += 20f) // the fist before the face, and the shield turned every way
        {
            arm.Reach(shield.HeadPoint + review.Actor.TransformDirection(new(-0.15f, -0.1f, 0.3f)));
            arm.End.Rotation = review.Actor.Rotation * Rotations.Euler(0f, yaw, 0f);
            var (authored, before) = ((arm.Lower.LocalRotation, arm.End.LocalRotation), shield.Clearance(shield.HeadPoint));
            shield.Enabled = true;
            review.Hold(0.1f);
            // A pose that is too close is moved to 45 mm and no further, and one with more room
            // stays as it is: 0.02 becomes 0.045, while 0.1 remains 0.1.
            Assert.Equal(MathF.Max(before, 0.045f), shield.Clearance(shield.HeadPoint), 0.002f);
            shield.Enabled = false;
            // Switching off must give back exactly the rotations from before; any rest would add
            // up over the 18 rounds.
            Assert.Equal(authored, (arm.Lower.LocalRotation, arm.End.LocalRotation));
        }

        Assert.True(shield is { ForearmCorrections: > 0, Corrections: > 0 },
            $"{shield.ForearmCorrections} of the forearm, {shield.Corrections} of the wrist");
    }

    [Fact]
    public void StopsItselfWhenTheSceneOrAPoseIsWrong()
    {
        Assert.Equal("Shield roll requires its authored controller; rebuild Shield Roll Review",
            FailureOf(ReviewVariant.Attack, movement => movement.ShieldReview = movement.ShieldRollReview = true));
        Assert.Equal("Attack review requires Roll review and attack state", FailureOf(ReviewVariant.Attack, movement => movement.RollReview = false));
        // Sinking the root by 90 mm asks for a lift above the limit of 80 mm.
        Assert.Equal("Foot clearance exceeded 80mm",
            FailureOf(ReviewVariant.Dash, movement => movement.Owner.Find("root")!.LocalPosition = Vectors.Up * -0.09f));

        static string? FailureOf(ReviewVariant variant, Action<ZiduReviewMovement> spoil)
        {
            // A Set would not do here, since its constructor already runs frames and the fault
            // must be in place before the first one.
            using var game = new TestApp { AllowFaults = true };
            var movement = new ReviewScene(game.Scene, variant).Actor.Get<ZiduReviewMovement>()!;
            spoil(movement);
            game.Run(0.1f);
            Assert.False(movement.Enabled);
            return movement.Failure;
        }
    }

    private sealed class Set : IDisposable
    {
        private readonly float frameSeconds;

        public Set(ReviewVariant variant, float frameSeconds = 1f / 60f)
        {
            (this.frameSeconds, Game) = (frameSeconds, new(frameSeconds));
            Actor = new ReviewScene(Game.Scene, variant).Actor;
            // Frames run before a test takes over, so the scene has started and its components
            // hold valid state. AfterFrame is not called for these.
            Game.Run(0.3f);
        }

        public TestApp Game { get; }
        public SceneObject Actor { get; }
        public ZiduReviewMovement Movement => Actor.Get<ZiduReviewMovement>()!;
        public Action? AfterFrame { get; set; }

        /// <summary>Presses keys anew, and lets them go after some seconds.</summary>
        public void Hold(float seconds, params Key[] keys)
        {
            var input = Game.App.Input;
            Array.ForEach(keys, key => input.Press(input.Keyboard[key]));
            // The time is rounded to whole frames: 0.27 seconds at 60 frames a second are 16. The
            // release comes after the last frame, so the game sees it only in the next one.
            for (var frame = 0; frame < MathF.Round(seconds / frameSeconds); frame++)
            {
                Game.Frame();
                AfterFrame?.Invoke();
            }

            Array.ForEach(keys, key => input.Release(input.Keyboard[key]));
        }

        public void Dispose() => Game.Dispose();
    }
}
