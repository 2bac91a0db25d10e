namespace Pellwicks.Tovrin.Enemies;

public enum BossTelegraphPattern : byte { Default, Pulse, Sweep, Cage }

/// <summary>Whether a lane of a boss's runes aims at a hero or only presses the party.</summary>
public enum BossRuneLaneKind : byte { None, Target, Pressure }

/// <param name="Role">The hero that a Target lane aims at.</param>
public readonly record struct BossRuneLaneSnapshot(Vector3 Origin, Vector3 Direction, BossRuneLaneKind Kind, HeroRoleId Role);

/// <summary>A warning on the ground, that fills up until the attack lands.</summary>
public sealed class EnemyAttackTelegraph : Component
{
    public static int ActiveCount => 0;

    public bool OverlapSuppressed => false;
    public bool CrowdAttenuated => false;
    public BossTelegraphPattern BossPattern { get; private set; }

    /// <param name="code">A word for the shape, for those who read the calls. It is not shown.</param>
    /// <param name="priority">From 1 to 5. A higher one dims those that it overlaps.</param>
    public static EnemyAttackTelegraph ShowCircle(Vector3 position, float radius, Color color, string code, int priority)
        => Show(position);

    public static EnemyAttackTelegraph ShowLine(
        Vector3 origin, Vector3 direction, float length, float width, Color color, string code, int priority) => Show(origin);

    /// <summary>Marks the point that a boss's rune will fly to.</summary>
    public static EnemyAttackTelegraph ShowBossRuneAim(Vector3 lockedAimPoint, Color color) => Show(lockedAimPoint);

    /// <summary>Prepares at most one line, so that a boss fight starts without a hitch. True when there are enough.</summary>
    public static bool PrewarmBossRuneLine(int requiredAvailable) => true;

    /// <summary>Replaces the content of the list, and answers how many there are.</summary>
    public static int CopyActiveBossRuneLanes(List<BossRuneLaneSnapshot> output)
    {
        output.Clear();
        return 0;
    }

    /// <summary>How much of a part of the screen the warnings cover.</summary>
    /// <param name="highPriorityCovered">How many urgent ones are among them.</param>
    public static float ScreenOcclusionScore(Camera camera, Rect hud, out int highPriorityCovered)
    {
        highPriorityCovered = 0;
        return 0f;
    }

    /// <param name="progress">From 0 at the start of the warning to 1 when the attack lands.</param>
    public void SetProgress(float progress)
    {
    }

    public void SetLinePose(Vector3 origin, Vector3 direction) => Position = origin;

    public EnemyAttackTelegraph ConfigureBossRuneLane(BossRuneLaneKind kind, HeroRoleId role) => this;

    public EnemyAttackTelegraph ConfigureBossPattern(BossTelegraphPattern pattern)
    {
        BossPattern = pattern;
        return this;
    }

    public void Release() => Owner.Destroy();

    private static EnemyAttackTelegraph Show(Vector3 position)
    {
        var shown = App.Current.Scene.Create<EnemyAttackTelegraph>("Enemy Attack Telegraph");
        shown.Position = position;
        return shown;
    }
}
