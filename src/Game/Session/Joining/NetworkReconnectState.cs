namespace Pellwicks.Tovrin.Session;

/// <summary>What a player gets back who lost the connection, or whose host changed. Times run on the real clock.</summary>
public sealed class NetworkReconnectState
{
    /// <summary>Seconds for which a host keeps it.</summary>
    public const float ReconnectLifetime = 600f;

    public string DisplayName = "";
    public bool WasSessionHost;
    public HeroRoleId Role;
    public float Health;
    public uint BuildCode;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;
    public float SavedAt;
    public int BlessingSelectionToken;
    public bool PartyReady = true;
    public bool RematchReady;

    /// <summary>Came back after the run had ended, and only sees the result.</summary>
    public bool ResultLobbyOnly;

    public bool WasDowned;
    public float DownedTimeRemaining;
    public float DownedDuration;
    public float DownedReviveProgress;
    public float DownedCapturedAt;
    public int ServerAttackDodges;
    public int ResolvedHostileAttackSequence;
    public float ContributionDamage;
    public float ContributionDefense;
    public int ContributionControl;

    public bool IsFresh(Clock clock) => clock.RealTime - SavedAt <= ReconnectLifetime;

    /// <summary>What the next host needs. Its clock is another one, and it counts its attacks from the start.</summary>
    public void Serialize(NetBuffer wire)
    {
        FixedText64 name = DisplayName;
        wire.Value(ref name);
        DisplayName = name.ToString();
        wire.Value(ref Role);
        wire.Value(ref Health);
        wire.Value(ref BuildCode);
        wire.Value(ref Position);
        wire.Value(ref Rotation);
        wire.Value(ref BlessingSelectionToken);
        wire.Value(ref PartyReady);
        wire.Value(ref RematchReady);
        wire.Value(ref ResultLobbyOnly);
        wire.Value(ref WasDowned);
        wire.Value(ref DownedTimeRemaining);
        wire.Value(ref DownedDuration);
        wire.Value(ref DownedReviveProgress);
        wire.Value(ref ServerAttackDodges);
        wire.Value(ref ContributionDamage);
        wire.Value(ref ContributionDefense);
        wire.Value(ref ContributionControl);
    }
}
