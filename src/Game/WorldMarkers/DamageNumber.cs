namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>
/// A number that rises from a hit. Quick hits on the same body add up in one, and those of one body stand in lanes above and below
/// each other.
/// </summary>
public sealed partial class DamageNumber : Component
{
    public const float GroupWindowSeconds = 0.18f;

    private const float SlowedInASecond = 0.18f; // of the speed is left
    private const float PopShare = 0.18f; // of its life in which it pops up
    private const float FadePerSecond = 1.6f;

    /// <summary>How a number looks and stands. Lengths in pixels are those of a screen of 1080 lines.</summary>
    private sealed record Style(float Seconds, float Scale, float SideSpeed, float RiseSpeed, float CharacterSize, int FontSize,
        bool IsBold, float LaneOffset, float LanePitch, Vector2 SizeLimit);

    //                                            life   scale  aside  up     letters     bold   lane         at most
    private static readonly Style Plain = new(0.72f, 1f, 0.24f, 1.35f, 0.072f, 46, false, -28f, -38f, new(96f, 24f));
    private static readonly Style Strong = new(0.92f, 1.2f, 0.42f, 1.7f, 0.084f, 52, true, 28f, 46f, new(160f, 32f));

    private readonly record struct GroupKey(int Recipient, Color Color, bool IsStrong, string Callout);

    private sealed class Shared
    {
        public readonly Stack<DamageNumber> Pool = new();
        public readonly Dictionary<GroupKey, DamageNumber> Groups = [];
        public readonly List<DamageNumber> Active = [];
    }

    private static readonly PerApp<Shared> State = new();

    private WorldText label = null!;
    private Style style = Plain;
    private GroupKey key;
    private bool isGrouped, hasRecipient;
    private double groupStartedAt;
    private float lifetime, displayedDamage;
    private int hitCount, lane;
    private Vector3 spawnPosition, simulatedPosition, velocity;

    private float Progress => 1f - Maths.Clamp01(lifetime / style.Seconds);

    /// <param name="callout">A word before the number, such as "WEAK".</param>
    /// <returns>The number that shows the damage, or none when there is nothing to show.</returns>
    public static DamageNumber? Spawn(Vector3 position, float damage, Color color, bool emphasized, string? callout,
        SceneObject? recipient)
    {
        if (damage < 0f || !float.IsFinite(damage))
            return null;

        var shared = State.Value;
        var key = new GroupKey(recipient.Exists() ? recipient.Id : 0, color, emphasized, callout ?? "");
        if (key.Recipient != 0 && shared.Groups.TryGetValue(key, out var gathering) && gathering.Gather(damage))
            return gathering;

        if (!shared.Pool.TryTake(out var number))
            number = App.Current.Scene.Create<DamageNumber>("Damage Number");
        number.Position = position;
        number.Owner.ActiveSelf = true;
        number.Configure(damage, key);
        if (key.Recipient == 0)
            return number;
        number.hasRecipient = number.isGrouped = true;
        shared.Groups[key] = number;
        number.ChooseLane();
        return number;
    }

    protected override void Created()
    {
        label = Add<WorldText>();
        label.Font = TovrinUiFonts.Emphasis;
    }

    protected override void TurnedOn() => State.Value.Active.Add(this);

    protected override void Step(float dt)
    {
        lifetime -= dt;
        simulatedPosition += velocity * dt;
        velocity *= MathF.Pow(SlowedInASecond, dt);
        Position = simulatedPosition;

        var progress = Progress;
        Owner.LocalScale = new(style.Scale * (progress < PopShare
            ? Maths.Lerp(0.35f, 1.18f, progress / PopShare)
            : Maths.Lerp(1.18f, 1f, (progress - PopShare) / (1f - PopShare))));
        label.Color = label.Color.WithAlpha(Maths.Clamp01(lifetime * FadePerSecond));
        if (lifetime > 0f)
            return;
        Owner.ActiveSelf = false;
        State.Value.Pool.Push(this);
    }

    protected override void LateStep(float dt)
    {
        if (App.Graphics.GameCamera is not { } camera)
            return;
        if (hasRecipient)
            StandInLane(camera);
        KeepSmall(camera);
    }

    protected override void TurnedOff()
    {
        LeaveGroup();
        State.Value.Active.Remove(this);
    }

    private void Configure(float damage, in GroupKey newKey)
    {
        LeaveGroup();
        key = newKey;
        style = key.IsStrong ? Strong : Plain;
        (hasRecipient, lane, hitCount, displayedDamage) = (false, 0, 1, damage);
        groupStartedAt = Clock.Time;
        lifetime = style.Seconds;
        spawnPosition = simulatedPosition = Position;
        var side = MathF.Sin(Position.X * 12.9898f + Position.Z * 78.233f) >= 0f ? 1f : -1f; // scattered, and the same on every machine
        velocity = new(side * style.SideSpeed, style.RiseSpeed, 0f);

        (label.CharacterSize, label.FontSize, label.IsBold) = (style.CharacterSize, style.FontSize, style.IsBold);
        label.Color = key.Color;
        ShowText();
        Owner.LocalScale = new(0.35f);
    }

    /// <summary>Adds a further hit, unless the first one is too long ago. Its life stays as it is.</summary>
    private bool Gather(float damage)
    {
        if (!Owner.IsActive || Clock.Time - groupStartedAt >= GroupWindowSeconds || !float.IsFinite(displayedDamage + damage))
            return false;
        displayedDamage += damage;
        hitCount++;
        ShowText();
        return true;
    }

    private void ShowText()
    {
        var damage = (int)MathF.Round(MathF.Min(displayedDamage, 1e9f), MidpointRounding.AwayFromZero);
        var text = FrameText.Of($"{key.Callout}{(key.Callout == "" ? "" : "  ")}{damage}");
        label.SetText(hitCount < 2 ? text : FrameText.Of($"{text} x{hitCount}"));
    }

    private void LeaveGroup()
    {
        var groups = State.Value.Groups;
        if (isGrouped && groups.TryGetValue(key, out var registered) && registered == this)
            groups.Remove(key);
        isGrouped = false;
    }
}
