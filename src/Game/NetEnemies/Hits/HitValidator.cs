/*
 * Turns a guest's request for damage, a rift mark or a knockback into an effect on the enemy, or
 * into a counted refusal. Each request passes ValidateCombatRequest, which compares the claim with
 * the recorded positions of hero and enemy; marks and knockbacks also pass a rate limit. Damage
 * then goes through the limits of role and build, the player's own authorisation and a memory of
 * accepted hits, in that order, before ApplyDamage computes the amount and publishes the hit
 * through HitEvents. RecordPosition has to run regularly, since a claim at a moment that the
 * history cannot sample is refused.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// On the host: judges what guests claim to have done to one enemy, against where both stood at the claimed moment, and applies what
/// passes. The host decides every amount itself. A guest is not told of a refusal.
/// </summary>
internal sealed class HitValidator(NetworkEnemyAgent twin)
{
    /// <summary>
    /// The upper end for a requested force; the lower end is 0, so a request cannot pull the enemy.
    /// </summary>
    public const float MostKnockback = 8f;

    private const double MostAhead = 0.1, MostBehind = 0.5; // seconds between a claim and the host's clock
    private const double SpecialRequestGap = 0.08; // real seconds between one guest's rift marks and knockbacks
    /// <summary>
    /// Factor by which a guest's claimed damage may exceed the host's highest figure before the hit
    /// is refused. The claim is only tested and never applied.
    /// </summary>
    private const float ClaimTolerance = 1.25f;
    private const float MostBonusFactor = 6f; // of the role's base damage

    // Metres that a claim may be off.
    private const float OriginSlack = 2.5f;
    private const float BasicReachSlack = 2f, SpecialReachSlack = 3f;
    private const float SecondaryRadius = 2.05f, SecondaryReachSlack = 0.75f;

    // After this no further hit of the same attack is authorised, so none has to be told from a duplicate.
    private const double RememberedSeconds = CombatAuthority.LongestAttack + MostAhead + MostBehind;

    private const int FirstLoggedRefusals = 3, LoggedRefusalStep = 25;

    /// <summary>
    /// Tells one hit from another. Basic attacks and skills are kept apart, so equal sequence
    /// numbers do not collide, and the hit index lets one attack hit this enemy more than once.
    /// </summary>
    private readonly record struct CombatDamageEvent(ulong Sender, bool IsSkill, int Sequence, byte HitIndex);

    private readonly NetworkPositionHistory history = new();
    /// <summary>
    /// The server time at which each hit was accepted, for TryRemember to drop the old ones.
    /// </summary>
    private readonly Dictionary<CombatDamageEvent, double> acceptedDamageEvents = [];
    private readonly Dictionary<ulong, double> lastSpecialRequest = [];

    private EnemyAgent Agent => twin.Agent;

    public void RecordPosition() => history.Follow(twin.ServerTime, twin.Position);

    public void OnDamageRequest(DamageRequest request, ulong sender)
    {
        // The cast accepts any number, so a kind above the last known one is refused before a rule
        // is looked up with it.
        var kind = (NetworkDamageKind)request.RequestedKind;
        if (kind > NetworkDamageKind.SkillProjectile)
        {
            RejectCombatRequest("INVALID_DAMAGE_KIND");
            return;
        }

        if (ValidateCombatRequest(sender, request.RequestedDamage, request.AttackOrigin, request.ClaimedServerTime, kind, request.Sequence)
            is not { } player)
            return;
        // The order matters: TryRemember stores the hit, so it comes last, and a claim refused by
        // an earlier check leaves no entry that would make a later valid one look like a
        // duplicate.
        if (FaultOf(request, kind, player) is { } fault)
            RejectCombatRequest(fault);
        else if (!player.TryAuthorizeCombatEvent(kind, request.Sequence, request.ClaimedServerTime, out var comboStep, out var rejection))
            RejectCombatRequest(rejection);
        else if (!TryRemember(new(sender, NetworkCombatRules.IsSkill(kind), request.Sequence, request.HitIndex)))
            RejectCombatRequest("DUPLICATE_DAMAGE_EVENT");
        else
            ApplyDamage(request, kind, player, comboStep);
    }

    public void OnConsumeRiftMarkRequest(ConsumeRiftMarkRequest request, ulong sender)
    {
        // The claimed bonus only has to be finite and not negative. The amount used below comes
        // from the player's build, capped at six times the role's base damage.
        if (ValidateSpecialRequest(sender, request.BonusDamage, request.AttackOrigin, request.ClaimedServerTime) is not { } player)
            return;
        if (player.RoleId != HeroRoleId.Ridu)
        {
            RejectCombatRequest("INVALID_RIFT_CONSUMER_ROLE");
            return;
        }

        var most = HeroRoleCatalog.Get(player.RoleId).BaseDamage * MostBonusFactor;
        // True only if there was a mark to consume; otherwise nothing is published.
        if (Agent.ConsumeRiftMarkAuthoritative(MathF.Min(NetworkCombatRules.RiftMarkBonusDamage(player.BuildCode), most), request.AttackOrigin))
            PublishSkillHit(player, NetworkRoleSkillHitResult.RiftMarkConsumed, request.AttackOrigin);
    }

    public void OnKnockbackRequest(KnockbackRequest request, ulong sender)
    {
        // A force out of range is clamped; one that is not finite is refused like any such amount.
        if (ValidateSpecialRequest(sender, MathF.Abs(request.Force), request.Origin, request.ClaimedServerTime) is not { } player)
            return;
        // The absolute value passed the check above, so a negative force is not refused as a
        // negative amount but ends here as 0: -3 becomes 0, and 20 becomes 8.
        Agent.Push(request.Origin, Math.Clamp(request.Force, 0f, MostKnockback), player);
        PublishSkillHit(player, NetworkRoleSkillHitResult.Knockback, request.Origin);
    }

    /// <summary>The checks of every request. Null when it was refused.</summary>
    private CoopNetworkPlayer? ValidateCombatRequest(
        ulong sender, float amount, Vector3 origin, double claimedTime, NetworkDamageKind kind, int sequence = 0)
    {
        Agent.RunFirst(); // a request can come before the enemy's first step
        if (Agent.IsBeyondHarm || !float.IsFinite(amount) || amount < 0f)
            return RejectCombatRequest("INVALID_DAMAGE_OR_STATE");
        if (!Maths.IsFinite(origin) || !double.IsFinite(claimedTime))
            return RejectCombatRequest("INVALID_ORIGIN_OR_TIME");
        if (twin.Manager!.PlayerObjectOf(sender) is not { } playerObject)
            return RejectCombatRequest("UNKNOWN_SENDER");
        if (playerObject.Get<CoopNetworkPlayer>() is not { IsDowned: false } player)
            return RejectCombatRequest("PLAYER_UNAVAILABLE");

        // Positive when the claim lies in the past. With the host at 10.0, claims from 9.5 to 10.1
        // pass.
        var age = twin.ServerTime - claimedTime;
        if (age is < -MostAhead or > MostBehind)
            return RejectCombatRequest("TIMESTAMP_OUT_OF_WINDOW");
        // A claim slightly ahead of the host is judged at the host's present, as no position is
        // recorded beyond it.
        var moment = Math.Min(twin.ServerTime, claimedTime);
        if (!player.TrySampleServerPosition(moment, out var heroPosition) || !history.TrySample(moment, out var enemyPosition))
            return RejectCombatRequest("HISTORY_UNAVAILABLE");

        var stats = player.Stats;

        // The history runs a trip behind its guest, so a blow right after a dash fits only the newest place.
        var offset = MathF.Min(Vector3.Distance(origin, heroPosition), Vector3.Distance(origin, player.Validator.Position));
        // The hero may have walked since the claimed moment, so the allowance grows with age: at a
        // speed of 5, a claim 0.2 s old may be off by 1 + 2.5 = 3.5 m. A claim from ahead adds
        // nothing.
        var mostOffset = (float)Math.Max(age, 0) * stats.Role.MoveSpeed + OriginSlack;
        if (offset > mostOffset)
            return RejectCombatRequest("ORIGIN_MISMATCH", offset, mostOffset);

        // A rune flies on while its hero moves away, so it is measured from where it was cast.
        var (isSkill, range) = (NetworkCombatRules.IsSkill(kind), stats.AttackRange);
        // The cast that the host knows replaces the claimed origin. Range becomes the distance
        // flown since then if that is more: 0.5 s at a speed of 20 allows 10 m before the slack.
        if (player.Combat.CastOf(kind, sequence) is { } cast)
        {
            var flown = (float)(twin.ServerTime - cast.Time) * (isSkill ? stats.SkillRuneSpeed : stats.BasicRuneSpeed);
            (origin, range) = (cast.Place, MathF.Max(range, flown));
        }

        range += isSkill ? SpecialReachSlack : BasicReachSlack;
        var distance = Vector3.Distance(origin, enemyPosition);
        return distance > range ? RejectCombatRequest("TARGET_OUT_OF_RANGE", distance, range) : player;
    }

    private CoopNetworkPlayer? ValidateSpecialRequest(ulong sender, float amount, Vector3 origin, double claimedTime)
    {
        if (ValidateCombatRequest(sender, amount, origin, claimedTime, NetworkDamageKind.Skill) is not { } player)
            return null;
        // Real time, so slowed or paused game time does not stretch the gap. Both special requests
        // share one time per guest, and only a passing request moves it: after one at 1.00, 1.05
        // is refused and 1.09 passes.
        var now = twin.Clock.UnscaledTime;
        if (lastSpecialRequest.TryGetValue(sender, out var last) && now - last < SpecialRequestGap)
            return RejectCombatRequest("RATE_LIMITED");
        lastSpecialRequest[sender] = now;
        return player;
    }

    /// <summary>The code of what this hero's role and build cannot have done, or null.</summary>
    private string? FaultOf(in DamageRequest request, NetworkDamageKind kind, CoopNetworkPlayer player)
    {
        var (role, build) = (player.RoleId, player.BuildCode);
        if (kind == NetworkDamageKind.Secondary && role != HeroRoleId.Zidu)
            return "INVALID_SECONDARY_ROLE";
        // The "or" belongs to the pattern, so the role is tested for both projectile kinds.
        if (kind is NetworkDamageKind.BasicProjectile or NetworkDamageKind.SkillProjectile && role != HeroRoleId.Nox)
            return "INVALID_PROJECTILE_ROLE";
        if (!Maths.IsFinite(request.EffectOrigin))
            return "INVALID_EFFECT_ORIGIN";
        // The effect must start close to the enemy and also within the role's reach of the attack
        // that caused it.
        if (kind == NetworkDamageKind.Secondary && (Vector3.Distance(request.EffectOrigin, twin.Position) > SecondaryRadius
            || Vector3.Distance(request.EffectOrigin, request.AttackOrigin) > HeroRoleCatalog.Get(role).AttackRange + SecondaryReachSlack))
            return "INVALID_SECONDARY_ORIGIN";
        if (request.HitIndex > NetworkCombatRules.MaximumHitIndex(role, build, kind))
            return "INVALID_HIT_INDEX";
        // Uses the longest combo because the real step is known only after authorisation, which
        // comes later. If the host's highest figure is 40, a claim up to 50 passes.
        var most = NetworkCombatRules.Damage(role, build, kind, HeroStats.LongestCombo)
            * NetworkCombatRules.PerfectDodgeDamageClaimMultiplier(kind);
        return request.RequestedDamage > most * ClaimTolerance ? "CLAIMED_DAMAGE_OUT_OF_BOUNDS" : null;
    }

    /// <summary>False when this hit was accepted before.</summary>
    private bool TryRemember(CombatDamageEvent hit)
    {
        // Removing during the loop is allowed, since Remove does not invalidate a dictionary's
        // enumerator in current .NET. Adding would, so the new hit goes in after the loop.
        foreach (var (old, acceptedAt) in acceptedDamageEvents)
            if (twin.ServerTime - acceptedAt > RememberedSeconds)
                acceptedDamageEvents.Remove(old);
        return acceptedDamageEvents.TryAdd(hit, twin.ServerTime);
    }

    private void ApplyDamage(in DamageRequest request, NetworkDamageKind kind, CoopNetworkPlayer player, int comboStep)
    {
        // The multiplier is used up by asking for it, so this may run only once for a hit, and
        // only after it is accepted.
        var damage = NetworkCombatRules.Damage(player.RoleId, player.BuildCode, kind, comboStep) * player.ConsumePerfectDodgeDamageMultiplier(kind);
        twin.Counters.AcceptedRewoundHits++;
        twin.Counters.LastApprovedRemoteDamage = damage;
        // A secondary hit comes from its effect, a projectile from where the host saw it cast, and
        // anything else from the claimed origin.
        var origin = kind == NetworkDamageKind.Secondary ? request.EffectOrigin
            : player.Combat.CastOf(kind, request.Sequence)?.Place ?? request.AttackOrigin;
        if (NetworkCombatRules.IsSkill(kind))
        {
            // Registered before the damage, so a burst completed by this skill lands first. The
            // impact is published after the damage, because it reads whether the enemy is marked.
            twin.Synergy.RegisterServerRoleSkill(player.RoleId);
            Agent.ApplyHit(damage, kind, origin);
            twin.Hits.PublishSkillImpact(player, kind, Agent.GetHitVfxPosition(origin), twin.Position - origin, request.HitIndex);
            return;
        }

        var bonus = NetworkCombatRules.RiftMarkBonusDamage(player.BuildCode);
        // The tests before the call keep other roles and kinds from spending the mark. It is spent
        // before the blow lands, and the result travels with the hit.
        var spendsMark = kind == NetworkDamageKind.Basic && player.RoleId == HeroRoleId.Ridu && Agent.ConsumeRiftMarkAuthoritative(bonus, origin);
        Agent.ApplyHit(damage, kind, origin);
        twin.Hits.PublishBasicAttackHit(player, new()
        {
            Result = kind switch
            {
                NetworkDamageKind.BasicProjectile => NetworkBasicAttackHitResult.Projectile,
                NetworkDamageKind.Secondary => NetworkBasicAttackHitResult.Secondary,
                _ => NetworkBasicAttackHitResult.Melee,
            },
            Position = Agent.GetHitVfxPosition(origin),
            Direction = twin.Position - origin,
            EffectOrigin = request.EffectOrigin,
            ComboStep = (byte)Math.Clamp(comboStep, 1, HeroStats.LongestCombo),
            SourceActionSequence = request.Sequence,
            RiftMarkConsumed = spendsMark,
            RiftMarkBonusDamage = spendsMark ? bonus : 0f,
        });
    }

    private void PublishSkillHit(CoopNetworkPlayer player, NetworkRoleSkillHitResult result, Vector3 origin)
        => twin.Hits.PublishRoleSkillHit(
            player, new() { Result = result, Position = Agent.GetHitVfxPosition(origin), Direction = twin.Position - origin });

    /// <param name="measured">With its limit, for a code that has numbers.</param>
    /// <returns>Always null, for a check to return.</returns>
    private CoopNetworkPlayer? RejectCombatRequest(string code, float? measured = null, float limit = 0f)
    {
        // The measured value and its limit are added to the reason in the invariant culture, as in
        // ORIGIN_MISMATCH_4.2_3.5.
        var reason = measured is { } value ? FormattableString.Invariant($"{code}_{value:0.0}_{limit:0.0}") : code;
        var count = twin.Counters.CountRefusal(code, reason);
        // Keeps a stream of refusals from flooding the log: counts 1, 2, 3, 25, 50 and so on are
        // written.
        if (count <= FirstLoggedRefusals || count % LoggedRefusalStep == 0)
            twin.App.Log.Warning($"[CombatValidation] enemy={twin.NetworkObjectId} rejected={count} reason={reason}");
        return null;
    }
}
