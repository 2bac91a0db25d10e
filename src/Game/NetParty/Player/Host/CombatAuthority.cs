namespace Pellwicks.Tovrin.NetParty;

/// <summary>On the host: its own count of a player's cooldowns, dash, chain and attacks, by which the player's claims are judged.</summary>
internal sealed class CombatAuthority(CoopNetworkPlayer twin)
{
    /// <summary>
    /// Seconds between the first and the last hit of one attack: more than any rune flies. Without this limit a guest could deal
    /// all its remembered attacks again to every new enemy.
    /// </summary>
    public const double LongestAttack = 3;

    // Messages bunch up on a bad line, so only this much of a cooldown is demanded.
    private const float CooldownShare = 0.72f;

    private const int RememberedCasts = 8; // more runes than one player can have in the air

    private const string StaleSequence = "STALE_COMBAT_SEQUENCE";

    private readonly AttackLog basicAttacks = new();
    private readonly AttackLog skills = new();
    private readonly (int Attack, double Time, Vector3 Place)[] casts = new (int, double, Vector3)[RememberedCasts];

    private double lastDash = CoopNetworkPlayer.Never;
    private double lastSkill = CoopNetworkPlayer.Never;
    private Vector3 lastSkillPlace;
    private double invulnerableUntil = CoopNetworkPlayer.Never;
    private bool isDodgeRewarded; // these two once in each dash
    private bool isRetaliationRewarded;
    private bool hasDodgeRune;

    private int comboStep;
    private double comboExpiry;
    private double latestComboHit = CoopNetworkPlayer.Never;

    public bool TryAuthorizeDash()
    {
        var now = twin.ServerTime;
        if (now - lastDash < CooldownShare * twin.Stats.DashCooldown)
            return false;
        (lastDash, invulnerableUntil) = (now, now + twin.Stats.DashInvulnerability);
        isDodgeRewarded = isRetaliationRewarded = false;
        return true;
    }

    public bool TryAuthorizeSkillAction()
    {
        var (now, cooldown) = (twin.ServerTime, twin.Stats.SkillCooldown);
        if (twin.IsDowned || now - lastSkill < CooldownShare * cooldown)
            return false;
        (lastSkill, lastSkillPlace) = (now, twin.Validator.Position);
        twin.State.SkillReadyAt.Value = now + cooldown;
        return true;
    }

    /// <summary>Remembers where a basic attack began. A number that is known already changes nothing.</summary>
    public void RecordCast(int attack)
    {
        ref var cast = ref casts[(uint)attack % RememberedCasts];
        if (cast.Attack != attack)
            cast = (attack, twin.ServerTime, twin.Validator.Position);
    }

    /// <summary>When and where a rune was cast. Null for a blow, and for a rune of which the host does not know: it is judged like one.</summary>
    public (double Time, Vector3 Place)? CastOf(NetworkDamageKind kind, int sequence)
    {
        var (attack, time, place) = kind switch
        {
            NetworkDamageKind.BasicProjectile => casts[(uint)sequence % RememberedCasts],
            NetworkDamageKind.SkillProjectile => (sequence, lastSkill, lastSkillPlace), // it lands before the next skill
            _ => (sequence, CoopNetworkPlayer.Never, default),
        };
        return attack == sequence && twin.ServerTime - time <= LongestAttack ? (time, place) : null;
    }

    /// <summary>All hits of one attack share its authorisation and its step of the chain.</summary>
    /// <param name="riduComboStep">Which hit of the chain it is, from 1. For a skill: how long the chain is, or 0.</param>
    /// <returns>The code of the refusal, or empty.</returns>
    public string Authorize(NetworkDamageKind kind, int sequence, double time, out int riduComboStep)
    {
        riduComboStep = ComboAt(time);
        if (sequence < 0 || !twin.IsServer)
            return "INVALID_COMBAT_SEQUENCE";
        if (twin.IsLateResultReturn)
            return "RESULT_LOBBY_ONLY";

        // Runes that were cast in turn can land together.
        time = CastOf(kind, sequence)?.Time ?? time;
        var log = NetworkCombatRules.IsSkill(kind) ? skills : basicAttacks;
        if (log.Find(sequence) is { } known)
        {
            riduComboStep = known.ComboStep;
            return time - known.Time <= LongestAttack ? "" : StaleSequence;
        }

        if (log.IsStale(sequence))
            return StaleSequence;
        if (log.HasAttackNear(time, CooldownShare * NetworkCombatRules.Cooldown(twin.Stats.Role, twin.BuildCode, kind)))
            return "SERVER_COOLDOWN_ACTIVE";

        if (twin.RoleId == HeroRoleId.Ridu && log == basicAttacks && time >= latestComboHit)
        {
            riduComboStep = Math.Min(riduComboStep + 1, HeroStats.LongestCombo);
            (comboStep, latestComboHit, comboExpiry) = (riduComboStep, time, time + twin.Stats.ComboWindow);
        }

        log.Add(sequence, time, riduComboStep);
        return "";
    }

    /// <summary>Which of Ridu's three swings a basic attack at that time shows, as <see cref="PlayerHero.NextComboStep"/> does.</summary>
    public int PreviewServerAttackCombo(double time) => ComboAt(time) % HeroStats.LongestCombo + 1;

    /// <summary>Whether a dash protects the player at that time. If so, the perfect dodge brings its rewards.</summary>
    public bool TryDodge(double time, NetworkEnemyAction attack)
    {
        if (!HostileAttackGeometry.InsideTimeWindow(time, lastDash, invulnerableUntil))
            return false;
        if (!isDodgeRewarded)
            ApplyServerPerfectDodgeReward(time);
        if (attack == NetworkEnemyAction.BossRetaliation && !isRetaliationRewarded)
        {
            isRetaliationRewarded = true;
            twin.ApplyServerHealing(HeroStats.RetaliationDodgeHealing);
        }

        return true;
    }

    public float SpendDodgeBonus(NetworkDamageKind kind)
    {
        if (!hasDodgeRune || kind != NetworkDamageKind.BasicProjectile)
            return 1f;
        hasDodgeRune = false;
        return HeroStats.DodgeRuneDamage;
    }

    /// <summary>Ends the cooldowns, the dash and what a dodge left.</summary>
    public void ResetAbilities()
    {
        lastDash = lastSkill = invulnerableUntil = CoopNetworkPlayer.Never;
        hasDodgeRune = false;
        twin.State.SkillReadyAt.Value = 0;
    }

    /// <summary>The owner's hero may count its attacks from zero again. Remembered numbers would refuse them as stale.</summary>
    public void ForgetAttacks()
    {
        basicAttacks.Clear();
        skills.Clear();
        (comboStep, comboExpiry, latestComboHit) = (0, 0, CoopNetworkPlayer.Never);
    }

    /// <summary>Hits in Ridu's chain at that time, or 0 when it has lapsed.</summary>
    private int ComboAt(double time) => time <= comboExpiry ? comboStep : 0;

    private void ApplyServerPerfectDodgeReward(double time)
    {
        isDodgeRewarded = true;
        if (twin.RoleId == HeroRoleId.Ridu)
            (comboStep, comboExpiry) = (Math.Max(ComboAt(time), 1), Math.Max(comboExpiry, time + twin.Stats.ComboWindow));
        else if (twin.RoleId == HeroRoleId.Zidu)
            twin.Damage.GuardUntil(time + HeroStats.DodgeGuardSeconds);
        else
            hasDodgeRune = true;
    }

    /// <summary>The latest authorised attacks of one kind.</summary>
    private sealed class AttackLog
    {
        private const int MostKept = 24;
        private const int MostBehind = 16; // numbers below the highest that are still examined

        private readonly List<(int Sequence, double Time, int ComboStep)> attacks = new(MostKept + 1); // the oldest claim first
        private int highest = -1;

        public (double Time, int ComboStep)? Find(int sequence)
        {
            foreach (var attack in attacks)
                if (attack.Sequence == sequence)
                    return (attack.Time, attack.ComboStep);
            return null;
        }

        public bool IsStale(int sequence) => sequence < highest - MostBehind;

        public bool HasAttackNear(double time, float seconds)
        {
            foreach (var attack in attacks)
                if (Math.Abs(time - attack.Time) < seconds)
                    return true;
            return false;
        }

        public void Add(int sequence, double time, int comboStep)
        {
            var index = attacks.Count;
            while (index > 0 && attacks[index - 1].Time > time)
                index--;
            attacks.Insert(index, (sequence, time, comboStep));
            highest = Math.Max(highest, sequence);
            if (attacks.Count > MostKept)
                attacks.RemoveAt(0);
        }

        public void Clear()
        {
            attacks.Clear();
            highest = -1;
        }
    }
}
