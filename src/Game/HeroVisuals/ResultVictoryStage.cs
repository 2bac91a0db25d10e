namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The pedestals on which the party stands when a run is over.</summary>
public sealed class ResultVictoryStage : Component
{
    public int RoleMask { get; private set; }
    public int ParticipantMask { get; private set; }
    public int ParticipantCount { get; private set; }
    public int CosmeticSignature { get; private set; }
    public int NamedParticipants { get; private set; }
    public int ReconnectStatusCount { get; private set; }
    public int MissingStatusCount { get; private set; }
    public int LateReturnStatusCount { get; private set; }
    public HeroRoleId MvpRole { get; private set; }
    public bool ModelsVisible => false;
    public bool MvpSpotlightReady => false;
    public bool PartyIdentityReady => false;
    public bool PresentationReady => false;
    public bool DefeatPresentationReady => false;
    public bool PortraitPosesReady => false;
    public int DownedParticipantCount => 0;

    private UiImage picture = null!;
    private ResultPartyMemberSnapshot[] party = [];

    public void Initialize(UiImage image) => picture = image;

    public void SetPartyMembers(ResultPartyMemberSnapshot[]? members) => party = members ?? [];

    public void SetOutcome(bool victory) { }
    public void SetVisible(bool value) { }

    /// <summary>Crowns a member: the one with the id, else one of the role, else the first.</summary>
    public void SetMvpParticipant(string participantId, HeroRoleId role) => MvpRole = role;

    public void SetMvpRole(HeroRoleId role) => SetMvpParticipant("", role);

    public void FocusParticipant(string? participantId)
    {
        foreach (var member in party)
            if (member.ParticipantId == participantId)
                picture.Texture = HeroEmblem.Of(HeroRoleCatalog.Get(member.Role));
    }

    public void SetParticipantStatus(string participantId, RematchParticipantState state, Color color) { }
    public void ClearParticipantStatuses() { }
}
