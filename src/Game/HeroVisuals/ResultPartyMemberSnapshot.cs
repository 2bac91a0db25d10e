using System.Globalization;

namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>One hero of the party as the result screen shows it.</summary>
public readonly record struct ResultPartyMemberSnapshot
{
    private const int LongestName = 18;

    public ResultPartyMemberSnapshot(HeroRoleId role, PellwickCosmeticId cosmetic, string? displayName, bool isDowned,
        bool isParticipant, string? participantId, float damage, float defense, int control)
    {
        Role = role;
        Cosmetic = cosmetic;
        ParticipantId = string.IsNullOrWhiteSpace(participantId) ? $"{role}:{displayName}" : participantId;
        DisplayName = Sanitize(displayName, role);
        IsDowned = isDowned;
        IsParticipant = isParticipant;
        Damage = MathF.Max(damage, 0f);
        Defense = MathF.Max(defense, 0f);
        Control = Math.Max(control, 0);
    }

    public HeroRoleId Role { get; init; }
    public PellwickCosmeticId Cosmetic { get; init; }
    public string ParticipantId { get; }
    public string DisplayName { get; }

    /// <summary>Down when the run ended.</summary>
    public bool IsDowned { get; init; }

    public bool IsParticipant { get; }
    public float Damage { get; }
    public float Defense { get; }
    public int Control { get; }

    /// <summary>Makes the deeds of the three roles comparable.</summary>
    public float NormalizedContribution => Role switch
    {
        HeroRoleId.Ridu => Damage / 5000f,
        HeroRoleId.Zidu => Defense / 500f,
        _ => Control / 20f,
    };

    /// <summary>Names come from other players: no markup, no line breaks, and no more than 18 visible characters.</summary>
    public static string Sanitize(string? value, HeroRoleId role)
    {
        var name = string.IsNullOrWhiteSpace(value) ? HeroRoleCatalog.Get(role).DisplayName : value.Trim();
        name = name.Replace("<", "").Replace(">", "").Replace('\n', ' ').Replace('\r', ' ');
        var visible = new StringInfo(name);
        return visible.LengthInTextElements > LongestName ? visible.SubstringByTextElements(0, LongestName) : name;
    }
}
