namespace Pellwicks.Tovrin.Session;

/// <summary>What a player gets back who lost the connection, or whose host changed. Times run on the real clock.</summary>
public sealed class NetworkReconnectState
{
    /// <summary>Seconds for which a host keeps it.</summary>
    public const float ReconnectLifetime = 600f;

    public string DisplayName { get; set; } = "";
    public bool WasSessionHost { get; set; }
    public HeroRoleId Role { get; set; }
    public float Health { get; set; }
    public uint BuildCode { get; set; }
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public float SavedAt { get; set; }
    public int BlessingSelectionToken { get; set; }
    public bool PartyReady { get; set; }
    public bool RematchReady { get; set; }

    /// <summary>Came back after the run had ended, and only sees the result.</summary>
    public bool ResultLobbyOnly { get; set; }

    public bool WasDowned { get; set; }
    public float DownedTimeRemaining { get; set; }
    public float DownedDuration { get; set; }
    public float DownedReviveProgress { get; set; }
    public float DownedCapturedAt { get; set; }
    public int ServerAttackDodges { get; set; }
    public int ResolvedHostileAttackSequence { get; set; }
    public float ContributionDamage { get; set; }
    public float ContributionDefense { get; set; }
    public int ContributionControl { get; set; }

    public bool IsFresh(Clock clock) => clock.RealTime - SavedAt <= ReconnectLifetime;
}
