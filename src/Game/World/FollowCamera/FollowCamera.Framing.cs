namespace Pellwicks.Tovrin.World;

// What the picture should hold: the party, its enemies, and whoever needs help.
public sealed partial class FollowCamera
{
    private const float ReviveReturnDuration = 0.55f;
    private const float BossRuneResultFramingDuration = 1.05f;
    private const float OldestBossRuneResult = 0.5f;

    private bool reviveWasActive;
    private float reviveReturnRemaining;
    private Framing reviveReturnStart = Framing.Resting;

    private Vector3 bossRuneResultPoint;
    private float bossRuneResultFramingRemaining;

    /// <summary>The hero revives an ally.</summary>
    public bool ReviveFramingActive { get; private set; }

    public bool BossRuneResultFramingActive => bossRuneResultFramingRemaining > 0f;

    /// <summary>Frames the place where a boss rune ended. False when the message came too late for that.</summary>
    public bool PresentBossRuneResult(Vector3 point, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (age >= OldestBossRuneResult)
            return false;
        bossRuneResultPoint = point;
        bossRuneResultFramingRemaining = BossRuneResultFramingDuration - age;
        return true;
    }

    private Framing EvaluateCombatFraming(Vector3 hero)
    {
        ReviveFramingActive = false;
        if (!game.Exists())
            game = Scene.First<TovrinGame>();
        var motion = AccessibilitySettings.MotionScale;
        if (motion <= 0f || !game.Exists() || game.ChoosingHero || game.IsHeroIntroPlaying || game.IsRoomTransitioning)
            return Framing.Resting;

        var player = game.Player;
        if (!player.Exists())
            return Framing.Resting;
        if (player.IsDowned)
            return FrameDowned(game, hero, motion);
        if ((player.IsApproachingRevive || player.IsReviving) && player.TryGetReviveSelection(out var ally))
            return FrameRevive(hero, ally.Position, motion);
        return FrameCombat(game, player, hero, motion);
    }

    private Framing FrameDowned(TovrinGame game, Vector3 hero, float motion)
    {
        if (!game.PlayerRescueAssignee.Exists())
            return new(Vector3.Zero, 52f);
        var way = (game.PlayerRescueAssignee.Position - hero).Flat();
        var widening = (App.IsMobile ? 5f : 6f) * Maths.InverseLerp(2.2f, 8f, way.Length());
        return new(Vectors.ClampLength(way * 0.5f, 2.6f) * motion, Maths.Lerp(RestingFieldOfView, 52f + widening, motion));
    }

    private Framing FrameRevive(Vector3 hero, Vector3 ally, float motion)
    {
        ReviveFramingActive = true;
        var way = (ally - hero).Flat();
        var widening = (App.IsMobile ? 3.5f : 2.5f) * Maths.InverseLerp(1.2f, 4.2f, way.Length());
        return new(Vectors.ClampLength(way * 0.42f, 1.15f) * motion, RestingFieldOfView + widening * motion);
    }

    private Framing FrameCombat(TovrinGame game, PlayerHero player, Vector3 hero, float motion)
    {
        var frame = new FramingAccumulator(hero);
        var standing = IncludeParty(ref frame, game);
        var target = player.PresentationTarget;
        var hasTarget = target.Exists();
        if (hasTarget && !target!.IsDying && Vector3.Distance(target.Position, hero) <= 14f)
            frame.Include(target.Position, target.IsBoss ? 0.72f : player.Role?.Id == HeroRoleId.Nox ? 0.68f : 0.55f);
        var threat = IncludeEnemies(ref frame, game, hero);

        var lead = smoothedTargetVelocity.LengthSquared() > 0.01f
            ? smoothedTargetVelocity.Normalized() * (Maths.InverseLerp(0.45f, 6.5f, smoothedTargetVelocity.Length()) * 1.15f)
            : Vector3.Zero;
        var aim = hasTarget ? Vector3.Zero : player.CameraAimDirection * 0.48f;
        var spread = 0.62f * Math.Clamp(frame.MaximumSpread - 4f, 0f, 5f);
        if (standing >= 2)
            spread += 0.55f * Math.Clamp(frame.MaximumSpread - 2.6f, 0f, 2f);

        return new(
            Vectors.ClampLength(frame.Lean * 0.46f + lead + aim, 2.75f) * motion,
            Math.Clamp(RestingFieldOfView + motion * (threat + spread), RestingFieldOfView, App.IsMobile ? 58f : 60f));
    }

    /// <returns>How many companions stand.</returns>
    private static int IncludeParty(ref FramingAccumulator frame, TovrinGame game)
    {
        var standing = 0;
        foreach (var member in game.Party.Members)
        {
            if (member is CoopCompanion)
            {
                frame.Include(member.Position, member.IsDowned ? 0.24f : 0.46f);
                standing += member.IsDowned ? 0 : 1;
            }
            else if (member is CoopNetworkPlayer { IsDowned: false })
            {
                frame.Include(member.Position, 0.55f);
            }
        }

        return standing;
    }

    /// <returns>Degrees to see more, for near enemies, their warnings and bosses.</returns>
    private float IncludeEnemies(ref FramingAccumulator frame, TovrinGame game, Vector3 hero)
    {
        var near = 0;
        var sum = Vector3.Zero;
        var warning = 0f;
        EnemyAgent? boss = null;
        var bossDistance = 0f;
        foreach (var enemy in game.Enemies)
        {
            if (!enemy.Exists())
                continue;
            var distance = Vector3.Distance(enemy.Position, hero);
            if (enemy.IsBoss && distance <= 18f)
                (boss, bossDistance) = (enemy, distance);
            if (!enemy.IsBoss && !enemy.IsDying && distance <= 10.5f)
            {
                near++;
                sum += enemy.Position;
            }

            if (distance <= 11f && enemy.IsTelegraphingAttack)
                warning = MathF.Max(warning, Maths.Lerp(1.1f, 2.4f, enemy.AttackTelegraphProgress));
        }

        if (near >= 3)
            frame.Include(sum / near, Maths.Lerp(0.12f, 0.32f, Maths.InverseLerp(3f, 8f, near)));

        var widening = 0.72f * Math.Clamp(near - 2, 0, 5) + warning;
        if (boss == null)
            return widening;
        var farness = Maths.InverseLerp(5f, 14f, bossDistance);
        frame.Include(boss.Position, 0.55f * farness);
        return widening + Maths.Lerp(3.2f, 5.4f, farness);
    }

    /// <summary>Goes back gently from a revived ally to the fight.</summary>
    private void UpdateReviveReturnFraming(ref Framing wanted, float dt)
    {
        if (ReviveFramingActive)
        {
            reviveReturnRemaining = 0f;
            reviveWasActive = true;
            return;
        }

        if (reviveWasActive)
        {
            reviveWasActive = false;
            reviveReturnRemaining = ReviveReturnDuration;
            reviveReturnStart = new(CompositionOffset, AdaptiveFieldOfView);
        }

        if (reviveReturnRemaining <= 0f)
            return;
        wanted = Framing.Lerp(reviveReturnStart, wanted, Maths.SmoothStep(1f - reviveReturnRemaining / ReviveReturnDuration));
        reviveReturnRemaining = MathF.Max(0f, reviveReturnRemaining - dt);
    }

    private void UpdateBossRuneResultFraming(ref Framing wanted, Vector3 hero, float dt)
    {
        if (bossRuneResultFramingRemaining <= 0f)
            return;
        bossRuneResultFramingRemaining = MathF.Max(0f, bossRuneResultFramingRemaining - dt);
        wanted = new(
            wanted.Offset + Vectors.ClampLength((bossRuneResultPoint - hero).Flat() * 0.24f, 1.1f),
            MathF.Max(wanted.FieldOfView, App.IsMobile ? 54.5f : 55.5f));
    }

    private void FollowFraming(in Framing wanted, float dt)
    {
        var level = AccessibilitySettings.MotionLevel;
        if (level == MotionFeedbackLevel.Off)
        {
            (CompositionOffset, AdaptiveFieldOfView) = (Vector3.Zero, RestingFieldOfView);
            return;
        }

        var rate = level == MotionFeedbackLevel.Reduced ? 3.2f : 5.2f;
        var next = Vectors.Lerp(CompositionOffset, wanted.Offset, Maths.ShareOfWay(rate, dt));
        CompositionOffset = reviveReturnRemaining > 0f
            ? Vectors.MoveTowards(CompositionOffset, next, MathF.Min(4.8f * dt, 0.14f))
            : next;
        AdaptiveFieldOfView = Maths.Lerp(AdaptiveFieldOfView, wanted.FieldOfView, Maths.ShareOfWay(4.5f, dt));
    }

    /// <summary>Where to look, relative to the hero, and how wide.</summary>
    private readonly record struct Framing(Vector3 Offset, float FieldOfView)
    {
        public static readonly Framing Resting = new(Vector3.Zero, RestingFieldOfView);

        public static Framing Lerp(Framing from, Framing to, float t)
            => new(Vectors.Lerp(from.Offset, to.Offset, t), Maths.Lerp(from.FieldOfView, to.FieldOfView, t));
    }

    /// <summary>The middle of everything that matters. The hero counts once, others by their weight.</summary>
    private struct FramingAccumulator(Vector3 origin)
    {
        private const float Reach = 16f;

        private Vector3 pull;
        private float totalWeight = 1f;

        /// <summary>The distance of the farthest, on the ground.</summary>
        public float MaximumSpread { get; private set; }

        /// <summary>From the hero to the middle, on the ground.</summary>
        public readonly Vector3 Lean => pull / totalWeight;

        public void Include(Vector3 point, float weight)
        {
            var way = (point - origin).Flat();
            var distance = way.Length();
            if (distance > Reach)
                return;
            MaximumSpread = MathF.Max(MaximumSpread, distance);
            pull += way * weight;
            totalWeight += weight;
        }
    }
}
