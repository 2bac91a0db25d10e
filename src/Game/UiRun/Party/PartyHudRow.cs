namespace Pellwicks.Tovrin.UiRun;

/// <summary>One seat of the party panel: who sits there, how that hero is, and whether its skill is ready.</summary>
internal sealed class PartyHudRow
{
    public const float FullWidth = 430f, SlimWidth = 284f;

    private const float Inset = 16f, BarHeight = 9f;
    private const float HealthRight = 152f, SkillLeft = 162f, SlimBarLeft = 130f;
    private const int LongestName = 18;

    private static readonly Color RowColor = new(0.045f, 0.06f, 0.13f);
    private static readonly Color EmptySeatColor = new(0.025f, 0.032f, 0.07f);
    private static readonly Color QuietColor = new(0.2f, 0.25f, 0.38f);

    private readonly UiImage backdrop, accent, healthFill, skillFill;
    private readonly UiLabel identity, health, skill;
    private readonly string emptySeatText;

    private readonly Readout<(string Name, ulong Client)> nameCopy = new(static member =>
        string.IsNullOrWhiteSpace(member.Name) ? $"PELLWICK {member.Client + 1}" : ResultParty.CompactResultName(member.Name, LongestName));

    public PartyHudRow(UiRect panel, int index)
    {
        Root = CreatePanel($"Party Member {index + 1}", panel, RowColor);
        backdrop = Root.Get<UiImage>()!;
        accent = CreatePanel("Role Accent", Root, QuietColor).Get<UiImage>()!;
        identity = CreateText("Identity", Root, 14, TextAlignment.MiddleLeft, Color.White);
        (identity.Font, identity.LineSpacing) = (TovrinUiFonts.Emphasis, 1.1f);
        health = CreateText("Health Label", Root, 13, TextAlignment.MiddleLeft, new(0.8f, 0.86f, 1f));
        skill = CreateText("Skill Label", Root, 13, TextAlignment.MiddleLeft, new(0.8f, 0.86f, 1f));
        (healthFill, skillFill) = (Bar("Health"), Bar("Skill"));
        emptySeatText = $"자리 {index + 1}\n참가 대기";

        UiImage Bar(string name)
        {
            var fill = CreatePanel(name + " Fill", CreatePanel(name, Root, new(0.015f, 0.02f, 0.05f, 0.98f)), Color.White);
            fill.Stretch(1f);
            return fill.Get<UiImage>()!;
        }
    }

    public UiRect Root { get; }

    public float Opacity { set => backdrop.Color = backdrop.Color.WithAlpha(value); }

    public void ShowMember(CoopNetworkPlayer member, bool isSlim)
    {
        var role = HeroRoleCatalog.Get(member.RoleId);
        var (color, isDowned) = (role.AccentColor, member.IsDowned);
        backdrop.Color = member.IsOwner ? Color.Lerp(RowColor, color, 0.16f) : RowColor;
        accent.Color = isDowned ? new(1f, 0.24f, 0.34f) : color;
        identity.Color = isDowned ? new(1f, 0.48f, 0.55f) : color.Lighten(0.44f);
        var name = FrameText.Of($"{(member.IsOwner ? "▶ " : "")}{nameCopy.Of((member.DisplayName, member.OwnerClientId))}");
        var ready = member.PartyReady && !isSlim ? " · 준비 완료" : "";
        identity.SetText(FrameText.Of($"{name}\n{FrameText.Upper(role.DisplayName)} · {StateOf(member)}{ready}"));

        health.SetText(FrameText.Of($"체력 {member.Health:0}/{member.MaxHealth:0}"));
        healthFill.Fill = member.HealthFraction;
        healthFill.Color = isDowned ? new(1f, 0.18f, 0.28f) : healthFill.Fill > CombatStatusPanel.LowHealth ? color : new(1f, 0.38f, 0.18f);

        skill.SetText(PartyHudText.Skill(role.KoreanSkillName, isDowned, member.IsSkillReady, member.SkillCooldownRemaining));
        skillFill.Fill = isDowned ? 0f : 1f - Maths.Clamp01(member.SkillCooldownRemaining / MathF.Max(member.SkillCooldownDuration, 0.01f));
        skillFill.Color = member.IsSkillReady && !isDowned ? color.Lighten(0.22f) : Color.Lerp(color, Color.Black, 0.3f);
    }

    public void ShowEmptySeat(bool isReconnecting)
    {
        (backdrop.Color, accent.Color, identity.Color) = (EmptySeatColor, QuietColor.WithAlpha(0.5f), new(0.45f, 0.5f, 0.62f));
        (identity.Text, health.Text, skill.Text) = (isReconnecting ? "재연결 중\n파티 복구 중" : emptySeatText, "체력 --", "스킬 --");
        healthFill.Fill = skillFill.Fill = 0f;
    }

    /// <summary>Places the row's upper left corner so far from the panel's, and returns where the row ends below the panel's top.</summary>
    /// <param name="narrow">0 in a wide window, 1 in the narrowest.</param>
    /// <param name="isSlim">Both bars stand beside the health's text, and the skill has none.</param>
    public float Layout(Vector2 corner, float narrow, bool isSlim)
    {
        var width = isSlim ? SlimWidth : FullWidth;
        var right = width - Inset;
        identity.FontSize = Maths.RoundToInt(14f + (isSlim ? 1f : 3f) * narrow);
        health.FontSize = skill.FontSize = Maths.RoundToInt(isSlim ? 14f + narrow : 13f + 4f * narrow);
        skill.Owner.ActiveSelf = !isSlim;
        float height;
        if (isSlim)
        {
            var line = LayoutStatusLine(identity, Inset, 2f, width - Inset - 4f, 34f, 2f);
            height = LayoutStatusLine(health, Inset, line, SlimBarLeft - Inset, 18f, 0f) + 3f;
            PlaceBar(healthFill, SlimBarLeft, right, line + 2f, BarHeight);
            PlaceBar(skillFill, SlimBarLeft, right, line + 3f + BarHeight, 5f);
        }
        else
        {
            var line = LayoutStatusLine(identity, Inset, 5f, right - Inset, 34f, 4f) + 4f;
            var bars = 3f + MathF.Max(LayoutStatusLine(health, Inset, line, HealthRight - Inset, 18f, 2f),
                LayoutStatusLine(skill, SkillLeft, line, right - SkillLeft, 18f, 2f));
            PlaceBar(healthFill, Inset, HealthRight, bars, BarHeight);
            PlaceBar(skillFill, SkillLeft, right, bars, BarHeight);
            height = bars + 15f;
        }

        Root.Place(TopLeft, corner with { Y = -corner.Y }, new(width, height));
        accent.Rect.Place(MiddleLeft, new(5f, 0f), new(5f, height - 10f));
        return corner.Y + height;

        static void PlaceBar(UiImage fill, float left, float right, float top, float height)
            => fill.Rect.Parent!.Place(TopLeft, new(left, -top), new(right - left, height));
    }

    private static ReadOnlySpan<char> StateOf(CoopNetworkPlayer member) => member switch
    {
        { IsDowned: true, Game.HasEnded: true } => "쓰러짐",
        { IsDowned: true } => PartyHudText.Downed(member.ReviveProgress, member.DownedTimeRemaining, member.ReviveOwnerDisplayName),
        { IsOwner: true, ReviveInterruptionVisible: true } =>
            GameLocalization.Translate(PartyHudText.Interrupted(member.ReviveInterruptionLabel)), // a phrase of its own, whatever follows it
        { IsReviveProtected: true } => CombatHudText.Protection(member.ReviveProtectionRemaining),
        { IsGuarding: true } => "방어 중",
        { IsPartyShielded: true } => "방어막",
        { IsOwner: true } => "나",
        _ => "연결됨",
    };
}
