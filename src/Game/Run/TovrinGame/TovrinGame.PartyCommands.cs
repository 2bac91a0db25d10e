/*
 * Gives the party an order to focus an enemy, rally, evade or cover a revival, and keeps the one
 * that holds now. The focus, rally and danger methods first offer the order to the session; if it
 * takes the request they stop, and ApplyNetworkPartyCommand later shows what comes back. Otherwise
 * ShowPartyCommand stores the order with its ping, ring and feedback, and OrderCompanions passes
 * it to the companions. A new order overwrites the stored one. StepPartyCommand counts it down,
 * and entering a room transition ends it early through EndOrders.
 */
namespace Pellwicks.Tovrin.Run;

// Orders to the party. In a session they go to the host, and show when they come back from there.
public sealed partial class TovrinGame
{
    /// <summary>
    /// Also the length of a revive order, which thus holds 5 seconds although its kind is a rally.
    /// </summary>
    private const float FocusSeconds = 5f;
    private const float RallySeconds = 4f;
    private const float DangerSeconds = 3.5f;

    /// <summary>
    /// Where the order was given. It isn't updated, so once a followed target is gone,
    /// PartyCommandPosition falls back to this place and not to where the target was last.
    /// </summary>
    private Vector3 partyCommandPosition;
    private SceneObject? partyCommandTarget;

    /// <summary>Seconds that the order still holds.</summary>
    public float PartyCommandRemaining { get; private set; }

    public string PartyCommandLabel { get; private set; } = "";

    /// <summary>The party gathers to revive somebody. The kind of the order is then a rally as well.</summary>
    public bool IsReviveCommand => PartyCommandLabel.StartsWith("REVIVE", StringComparison.Ordinal);

    public NetworkPartyCommandKind PartyCommandKind { get; private set; }
    /// <summary>
    /// Stays set when an order ends, so it tells something only while PartyCommandRemaining is
    /// above 0.
    /// </summary>
    public HeroRoleId PartyCommandIssuerRole { get; private set; }

    /// <summary>Follows the order's target.</summary>
    public Vector3 PartyCommandPosition => partyCommandTarget.Exists() ? partyCommandTarget.Position : partyCommandPosition;

    /// <summary>How long an order holds.</summary>
    public static float SecondsOf(NetworkPartyCommandKind kind) => kind switch
    {
        NetworkPartyCommandKind.Focus => FocusSeconds,
        NetworkPartyCommandKind.Rally => RallySeconds,
        _ => DangerSeconds,
    };

    public void IssueFocusCommand(EnemyAgent target)
    {
        // Checked before the host is asked, so an order against a dying enemy is neither sent nor
        // shown.
        if (!target.Exists() || target.IsDying)
            return;
        var (kind, position, direction) = (NetworkPartyCommandKind.Focus, target.Position, target.Position - Player.Position);
        if (IsSentToHost(kind, position, direction, target))
            return;
        ShowPartyCommand("FOCUS FIRE", kind, FocusSeconds, position, direction, target.Owner);
        OrderCompanions(kind, position, FocusSeconds, target);
    }

    public void IssueRallyCommand(Vector3 position)
    {
        var kind = NetworkPartyCommandKind.Rally;
        // Clamped before the request, so that the host is sent the same place that would be used
        // here.
        position = ClampToArena(position);
        if (IsSentToHost(kind, position, Player.Forward, null))
            return;
        ShowPartyCommand("RALLY", kind, RallySeconds, position, Player.Forward, null);
        OrderCompanions(kind, position, RallySeconds, null);
    }

    public void IssueDangerCommand(Vector3 position)
    {
        var kind = NetworkPartyCommandKind.Evade;
        position = ClampToArena(position);
        var direction = position - Player.Position;
        if (IsSentToHost(kind, position, direction, null))
            return;
        ShowPartyCommand("DANGER // EVADE", kind, DangerSeconds, position, direction, null);
        OrderCompanions(kind, position, DangerSeconds, null);
    }

    /// <summary>Gathers the others around a fallen companion. Only companions fall there, so no host is asked.</summary>
    public void IssueReviveCommand(CoopCompanion downed)
    {
        // The pattern also turns away null, and a companion who is back on their feet.
        if (downed is not { IsDestroyed: false, IsDowned: true })
            return;
        var kind = NetworkPartyCommandKind.Rally;
        ShowPartyCommand("REVIVE // COVER", kind, FocusSeconds, downed.Position, downed.Position - Player.Position, downed.Owner);
        OrderCompanions(kind, downed.Position, FocusSeconds, null);
    }

    /// <summary>Shows and follows an order that came over the network.</summary>
    public void ApplyNetworkPartyCommand(in NetworkPartyCommandState command, float remaining, EnemyAgent? target)
    {
        var label = command.Kind switch
        {
            NetworkPartyCommandKind.Focus => "FOCUS FIRE",
            NetworkPartyCommandKind.Rally => "RALLY",
            _ => "DANGER // EVADE",
        };
        // Added at the end, as in "RALLY // " and the name: a rally from the network never starts
        // with "REVIVE" and keeps the rally colour.
        label += " // " + HeroRoleCatalog.Get(command.IssuerRole).DisplayName.ToUpperInvariant();
        ShowPartyCommand(label, command.Kind, remaining, command.Position, command.Direction, target?.Owner, command.IssuerRole);
        OrderCompanions(command.Kind, command.Position, remaining, target);
    }

    /// <summary>
    /// Without an active session the call yields null, which is not true, so the order is carried
    /// out here.
    /// </summary>
    private static bool IsSentToHost(NetworkPartyCommandKind kind, Vector3 position, Vector3 direction, EnemyAgent? target)
        => NetworkSessionLauncher.Active?.RequestLocalPartyCommand(kind, position, direction, target) == true;

    /// <param name="issuer">Who gave the order over the network, or null for the own hero.</param>
    private void ShowPartyCommand(string label, NetworkPartyCommandKind kind, float duration, Vector3 position, Vector3 direction,
        SceneObject? target, HeroRoleId? issuer = null)
    {
        // Must be set before the colour is chosen, because IsReviveCommand reads it.
        PartyCommandLabel = label;
        PartyCommandKind = kind;
        PartyCommandRemaining = duration;
        PartyCommandIssuerRole = issuer ?? Player.Role.Id;
        (partyCommandPosition, partyCommandTarget) = (position, target);

        // The revive case has to stay first: its kind is Rally, and that arm would otherwise take
        // it.
        var color = AccessibilitySettings.SemanticColor(kind switch
        {
            _ when IsReviveCommand => SemanticColorPurpose.Rescue,
            NetworkPartyCommandKind.Focus => SemanticColorPurpose.Focus,
            NetworkPartyCommandKind.Rally => SemanticColorPurpose.Rally,
            _ => SemanticColorPurpose.Danger,
        });
        TacticalWorldPing.Spawn(position, color, label, duration, direction, target, kind);
        CombatVfx.Ring(ArenaFloor.Below(position), color, radius: 2.8f, duration: 0.28f);
        CombatFeedback.PlayPartyCommand(kind, PartyCommandIssuerRole, position);
    }

    private void OrderCompanions(NetworkPartyCommandKind kind, Vector3 position, float duration, EnemyAgent? target)
    {
        foreach (var companion in Companions)
        {
            if (!companion.IsStanding())
                continue;
            // A focus order comes to the last branch and needs a target that still exists; without
            // one the companions are told nothing.
            if (kind == NetworkPartyCommandKind.Rally)
                companion.ReceiveRallyCommand(position, duration);
            else if (kind == NetworkPartyCommandKind.Evade)
                companion.ReceiveDangerCommand(position, duration);
            else if (target.Exists())
                companion.ReceiveFocusCommand(target, duration);
        }
    }

    /// <summary>The last room's orders and their signs don't belong in the next.</summary>
    private void EndOrders()
    {
        EndPartyCommand();
        // Pings are objects of their own with their own duration, and EndPartyCommand doesn't
        // remove them.
        DestroyAll<TacticalWorldPing>();
        foreach (var companion in Companions)
            if (companion.Exists())
                companion.EndOrder();
    }

    private void StepPartyCommand(float dt)
    {
        // With 0.01 seconds left and a step of 0.016 the order ends in this step. With no order
        // the reset merely repeats.
        PartyCommandRemaining = Less(PartyCommandRemaining, dt);
        if (PartyCommandRemaining <= 0f)
            EndPartyCommand();
    }

    /// <summary>
    /// Clears only the stored order. Companions keep what they were told for the duration they were
    /// given, unless EndOrders stops them.
    /// </summary>
    private void EndPartyCommand()
    {
        PartyCommandRemaining = 0f;
        PartyCommandLabel = "";
        PartyCommandKind = NetworkPartyCommandKind.None;
        partyCommandTarget = null;
    }
}
