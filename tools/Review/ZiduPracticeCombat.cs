/*
 * Connects the movement's attack impact to practice targets and to a text box. FirstRun subscribes
 * Resolve to Movement.AttackImpact, so Movement must be set by then. Resolve searches along the
 * attack's direction, offers the found target the attack number through Accept, and raises
 * HitConfirmed once it is taken. LateStep runs the same search along the current facing for the
 * status text and counts nothing.
 */
using static Pellwicks.Tovrin.Review.ZiduReviewObstacleSweep;

namespace Pellwicks.Tovrin.Review;

/// <summary>Tells what an attack of the review meets, and what the next one would. Nothing is damaged and nothing is won.</summary>
public sealed class ZiduPracticeCombat : Component
{
    private const string InRangeText = "IN RANGE", ReadyText = "READY", NoSpaceText = "NO BODY SPACE";
    private const float SameDistance = 1e-6f;

    private static readonly Color ReadyTint = new(0.55f, 1f, 0.65f), WaitTint = new(1f, 0.85f, 0.55f);

    private ReviewBox box = null!;
    private int lastAttack;
    /// <summary>
    /// FindContact overwrites this for each better target, in previews too. Resolve may use it only
    /// right after its own search has found one.
    /// </summary>
    private Vector3 selectedContact;

    /// <summary>The attack's number, the point of contact and the attack's direction.</summary>
    public event Action<int, Vector3, Vector3>? HitConfirmed;

    public ZiduReviewMovement Movement { get; set; } = null!;

    /// <summary>The middle of the ball that strikes, as the actor sees it. Its height is also that of the line of sight.</summary>
    public Vector3 LocalContact { get; set; }

    public float ContactRadius { get; set; } = 0.18f;

    /// <summary>Strikes in place of the ball.</summary>
    public ZiduShieldContactVolume? ShieldVolume { get; set; }

    public List<ZiduPracticeTarget> Targets { get; } = [];
    public List<Collider> Occluders { get; } = [];
    public int Impacts { get; private set; }
    public int Hits { get; private set; }
    public int Misses => Impacts - Hits;
    public string LastResult { get; private set; } = ReadyText;
    public string RangeStatus { get; private set; } = "NO TARGET";
    public bool InRange => RangeStatus == InRangeText;
    public string ActionStatus { get; private set; } = ReadyText;
    public string ActionHint { get; private set; } = "";
    public Vector3 ContactPoint => Movement.Owner.TransformPoint(LocalContact);

    private Vector3 Eye => Movement.Position + Vectors.Up * LocalContact.Y;

    public ZiduPracticeTarget? PreviewTarget(out string status) => FindContact(Movement.Forward, out status);

    /// <summary>The target that an attack would meet first. Without one, the status says why the nearest is missed.</summary>
    public ZiduPracticeTarget? FindContact(Vector3 direction, out string status)
    {
        status = "NO TARGET";
        ZiduPracticeTarget? best = null;
        float bestRank = float.PositiveInfinity, nearestMissed = float.PositiveInfinity;
        foreach (var target in Targets)
        {
            if (!target.Exists() || !target.IsOn || !Included(target.HitCollider))
                continue;
            var point = target.HitCollider.ClosestPoint(ContactPoint);
            var distanceSquared = Vector3.DistanceSquared(point, ContactPoint);
            var (isMet, rank) = (distanceSquared <= ContactRadius * ContactRadius, distanceSquared);
            // The volume replaces both the ball's test and its rank. If it misses, the point
            // nearest the ball's middle stays for the facing and sight tests below.
            if (ShieldVolume.Exists())
            {
                isMet = ShieldVolume.TryContact(target.HitCollider, out var swept, out rank);
                point = isMet ? swept : point;
            }

            // The order picks the reason shown: a target beside or behind the actor says to turn,
            // even if it is out of reach too. A blocked one is refused even when the ball touches
            // it.
            var miss = Vector3.Dot(point - Movement.Position, direction) <= 0f ? "TURN TOWARD TARGET"
                : Blocked(Eye, point) ? "BLOCKED"
                : isMet ? null : "OUT OF RANGE";
            // Shield ranks within 0.000001 count as equal and the lower Id wins, whatever the list
            // order. The first met target is no tie, since bestRank is still infinite, so best is
            // set when isTie holds.
            var isTie = ShieldVolume.Exists() && MathF.Abs(rank - bestRank) <= SameDistance;
            if (miss != null && distanceSquared < nearestMissed)
                (status, nearestMissed) = (miss, distanceSquared);
            else if (miss == null && (isTie ? target.Owner.Id < best!.Owner.Id : rank < bestRank))
                (best, bestRank, selectedContact) = (target, rank, point);
        }

        if (best != null)
            status = InRangeText;
        return best;
    }

    public bool Blocked(Vector3 origin, Vector3 contact)
    {
        var length = Vector3.Distance(origin, contact);
        // An occluder within a millimetre of the origin blocks without the ray. A line under 0.1
        // mm is never blocked.
        return length >= 0.0001f && Occluders.Exists(wall => Included(wall)
            && (Vector3.Distance(wall.ClosestPoint(origin), origin) <= 0.001f || wall.Raycast(origin, contact - origin, length, out _)));
    }

    /// <summary>Only the impact of the running attack counts, and only once.</summary>
    public void Resolve(int attack)
    {
        // StepAttack sets ImpactSequence before it raises the event, so the running attack passes.
        // lastAttack moves on before the search: a miss uses up its number as well.
        if (!IsOn || !Movement.IsOn || !Movement.AttackReview || attack <= lastAttack || attack != Movement.AttackStarts
            || attack != Movement.ImpactSequence)
            return;
        lastAttack = attack;
        Impacts++;
        LastResult = "MISS";
        if (FindContact(Movement.AttackDirection, out _) is not { } target || !target.Accept(this, attack))
            return;
        LastResult = "HIT";
        Hits++;

        // The ball may be deep inside the target, where nobody would see the contact.
        var way = ContactPoint - Eye;
        // The ray goes a ContactRadius past the ball's middle, as the surface may lie on its far
        // side. With a shield, a way under a millimetre or a ray that misses, selectedContact is
        // used.
        var point = !ShieldVolume.Exists() && way.Length() >= 0.001f
            && target.HitCollider!.Raycast(Eye, way, way.Length() + ContactRadius, out var entry)
            ? entry.Point : selectedContact;
        HitConfirmed?.Invoke(attack, point, Movement.AttackDirection);
    }

    protected override void Created() => box = new(Owner, new(12f, 145f), new(460f, 85f));

    protected override void FirstRun() => Movement.AttackImpact += Resolve;

    protected override void LateStep(float dt)
    {
        PreviewTarget(out var range);
        RangeStatus = range;
        // The first match wins: a running attack hides the cooldown that started with it, and lack
        // of space shows only when none of the others holds.
        ActionStatus = Movement.UsesAttackEnvelope ? "ATTACKING"
            : Movement.IsDashing || Movement.UsesRollEnvelope ? "ROLLING"
            : Movement.AttackCooldownRemaining > 0f ? "COOLDOWN"
            : Movement.AttackSpaceBlocked ? NoSpaceText : ReadyText;
        ActionHint = Movement.ShieldWalkClearanceRadius <= 0f || ActionStatus != NoSpaceText ? ""
            : Movement.AttackWallSpaceBlocked ? "벽에서 더 떨어져 공격 공간을 확보하세요" : "표적과 너무 가깝습니다 · 조금 뒤로 이동하세요";

        (box.Height, box.Tint) = (ActionHint == "" ? 85f : 108f, InRange && ActionStatus == ReadyText ? ReadyTint : WaitTint);
        box.Text = $"PRACTICE TARGET · no damage / rewards\nJ / Left click / Pad A · {LastResult}\n{RangeStatus} · {ActionStatus}\n"
            + $"Hits {Hits} / Misses {Misses} · impact {Movement.CurrentImpactTime:F3}s\n{ActionHint}";
    }

    protected override void Destroyed() => Movement.AttackImpact -= Resolve;
}
