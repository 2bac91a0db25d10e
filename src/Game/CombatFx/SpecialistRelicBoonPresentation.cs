/*
 * Turns a settled vote into a short show: effects on each spawned hero, then one sound and one
 * haptic pulse for the whole party. Present filters out votes that are unsettled, already handled
 * or too old, calls Show per hero and Signal once at their middle. The age of the vote is passed
 * along, so that a late show can join partway. Wherever a boon picks a look, a sound or a pulse,
 * one that is neither VitalWeave nor RiftEdge gets the Windstep choice.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Shows on every hero which boon the party voted for.</summary>
public static class SpecialistRelicBoonPresentation
{
    public const float Lifetime = 1.15f;

    /// <summary>
    /// Seconds of age from which the sound and the pulse are left out: a vote that is 0.3 old still
    /// sounds but no longer pulses.
    /// </summary>
    private const float LatestSound = 0.6f, LatestPulse = 0.18f;

    /// <summary>
    /// Votes already handled, by holder and sequence, so equal sequence numbers of two holders
    /// don't hide each other.
    /// </summary>
    private static readonly PerApp<HashSet<(int Source, int Sequence)>> Presented = new();

    /// <summary>Shows each vote once. True when at least one hero showed it.</summary>
    /// <param name="sourceInstanceId">The object that holds the vote.</param>
    public static bool Present(int sourceInstanceId, NetworkSpecialistRelicVoteState state, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // The order matters. An unsettled vote, or one whose winner isn't 0 to 2, is turned away
        // before Add, so it can still be shown once it settles. The age is tested after Add, so a
        // vote that came too late is remembered and stays unshown even if it is passed again with
        // a smaller age.
        if (!state.Resolved || state.Winner is < 0 or > 2 || !Presented.Value.Add((sourceInstanceId, state.Sequence)) || age >= Lifetime)
            return false;

        var blessing = state.Offer(state.Winner);
        var color = BoonColor(blessing);
        var (middle, heroes) = (Vector3.Zero, 0);
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
        {
            if (!player.IsSpawned)
                continue;
            // A touch of the role's accent, 18 percent, tells heroes apart while the boon's colour
            // stays dominant.
            Show(blessing, player.Position, Color.Lerp(color, HeroRoleCatalog.Get(player.RoleId).AccentColor, 0.18f), age);
            middle += player.Position;
            heroes++;
        }

        // The test also guards the division. Heroes at x 0 and x 4 are signalled from x 2.
        if (heroes > 0)
            Signal(blessing, middle / heroes + Vectors.Up * 0.75f, age);
        return heroes > 0;
    }

    public static Color BoonColor(BlessingId blessing) => blessing switch
    {
        BlessingId.VitalWeave => SpecialistPartyBoonAura.VitalColor,
        BlessingId.RiftEdge => SpecialistPartyBoonAura.RiftColor,
        _ => SpecialistPartyBoonAura.WindColor,
    };

    public static CombatCue AudioCue(BlessingId blessing) => blessing switch
    {
        BlessingId.VitalWeave => CombatCue.VitalWeaveBoon,
        BlessingId.RiftEdge => CombatCue.RiftEdgeBoon,
        _ => CombatCue.WindstepBoon,
    };

    /// <summary>The sign of a boon on one hero.</summary>
    private static void Show(BlessingId blessing, Vector3 hero, Color tint, float age)
    {
        var ground = ArenaFloor.Below(hero, 0.06f);
        var body = hero + Vectors.Up * 0.4f;
        var isMobile = App.Current.IsMobile;
        switch (blessing)
        {
            case BlessingId.RiftEdge:
                CombatVfx.Slash(body, tint, 1, 2.1f, 0.62f, age, critical: true);
                CombatVfx.Slash(body + Vectors.Up * 0.08f, tint.Lighten(0.28f), 2, 2.1f, 0.62f, age);
                CombatVfx.Ring(ground, tint, 1.35f, 0.56f, age, critical: true);
                break;
            case BlessingId.VitalWeave:
                CombatVfx.Ring(ground, tint, 1.65f, 0.72f, age, critical: true);
                CombatVfx.Ring(ground + Vectors.Up * 0.08f, tint.Lighten(0.3f), 1.05f, 0.62f, age);
                CombatVfx.Burst(body, tint, isMobile ? 5 : 8, 1.05f, 0.68f, age, critical: true);
                break;
            default:
                CombatVfx.Ring(ground, tint, 1.45f, 0.5f, age, critical: true);
                CombatVfx.Burst(body, tint, isMobile ? 4 : 7, 1.2f, 0.58f, age, critical: true);
                // The streaks stand evenly around the hero, 120 degrees apart with three and 72
                // with five. Each joins a point 1.15 out on the ground to one 0.28 from the hero's
                // axis and higher up, so together they lean inward.
                var streaks = isMobile ? 3 : 5;
                for (var i = 0; i < streaks; i++)
                {
                    var (sin, cos) = MathF.SinCos(MathF.Tau * i / streaks);
                    var way = new Vector3(cos, 0f, sin);
                    CombatVfx.WeaponTrail(ground + way * 1.15f, body + way * 0.28f + Vectors.Up * 0.65f, tint, 0.1f, 0.5f, age);
                }

                break;
        }
    }

    private static void Signal(BlessingId blessing, Vector3 position, float age)
    {
        if (age < LatestSound)
            CombatFeedback.PlayAt(AudioCue(blessing), position);
        if (age < LatestPulse)
            CombatFeedback.Pulse(blessing switch
            {
                BlessingId.VitalWeave => CombatHaptic.Medium,
                BlessingId.RiftEdge => CombatHaptic.Heavy,
                _ => CombatHaptic.Light,
            });
    }
}
