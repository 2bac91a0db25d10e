/*
 * Builds the labels and bars once, then writes them from the game and the hero and arranges them
 * from top to bottom. Refresh settles whether the panel shows and updates the boon strip;
 * LateRefresh updates the event line, fills the texts and ends with LayoutCombatStatus, which has
 * to come last because it measures what was written. The layout hands a running top downwards, so
 * a taller block pushes down what follows. isStacked, the two KeptRoom fields and laidOutRoomLine
 * carry layout state from one call to the next.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>The panel in the upper left corner: the hero, its health and what it can do right now.</summary>
public sealed class CombatStatusPanel : ScreenPanel
{
    /// <summary>
    /// A share of full health. At exactly this value the bar already takes the warning colour.
    /// </summary>
    public const float LowHealth = 0.35f;
    private const float LowChainTime = 0.3f;
    public const float StatusLeft = 18f;
    /// <summary>
    /// DimWaiting and BreakRoomLine search for this exact text, spaces included, so lines to be
    /// split there must be written with it.
    /// </summary>
    private const string Separator = "  ·  ";
    /// <summary>
    /// Just the opening tag; Dim adds the closing one. It takes effect because abilityText is set
    /// to rich text.
    /// </summary>
    private const string WaitingColor = "<color=#7D8AAD>";

    private static readonly Color LowHealthColor = new(1f, 0.24f, 0.34f);
    private static readonly Color LowChainColor = new(1f, 0.48f, 0.24f);

    private readonly UiLabel statusText;
    private readonly UiLabel healthText;
    private readonly UiImage healthFill;
    private readonly UiLabel abilityText;
    private readonly UiLabel wardText;
    private readonly UiRect comboRoot;
    private readonly UiImage comboFill;
    private readonly UiLabel comboText;
    private readonly UiLabel waveText;
    private readonly UiLabel buildText;
    private readonly UiLabel combatEventText;
    private readonly PartyBoonStrip boons;
    private readonly TextBuffer roomLine = new();
    /// <summary>
    /// The width, font size and language for which the room line was last broken. A change in any
    /// of them means it must be measured again.
    /// </summary>
    private (float Width, int FontSize, GameLanguage Language) laidOutRoomLine;
    private KeptRoom columnRoom, abilityRoom;
    private bool isStacked; // the room's lines stand below the health, not beside it

    public CombatStatusPanel(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Combat Status", SafeRoot, new(0.025f, 0.035f, 0.1f, 0.82f));
        Root.Place(TopLeft, new(22f, -20f), new(690f, 220f));
        // The places and sizes given to the lines here are starting values, which
        // LayoutCombatStatus replaces once the panel is shown.
        statusText = Line("Status", 21, Color.White, new(StatusLeft, -45f), new(650f, 28f));
        statusText.FontSize = 18;
        abilityText = Line("Ability", 18, new(0.72f, 0.84f, 1f), new(StatusLeft, -76f), new(650f, 26f));
        abilityText.IsRich = true;
        wardText = Line("Ward", 18, abilityText.Color, new(StatusLeft, -102f), new(650f, 26f));
        healthText = Line("Health Label", 20, Color.White, new(StatusLeft, -108f), new(320f, 24f));
        var bar = CreatePanel("Health Bar", Root, new(0.02f, 0.025f, 0.055f, 0.95f));
        bar.Place(TopLeft, new(StatusLeft, -136f), new(330f, 18f));
        healthFill = Fill("Health Fill", bar, Color.White);

        comboRoot = CreatePanel("Ridu Chain Timer", Root, new(0.02f, 0.035f, 0.07f, 0.96f));
        comboRoot.Place(TopLeft, new(365f, -101f), new(285f, 12f));
        comboFill = Fill("Chain Time Fill", comboRoot, new(0.25f, 0.9f, 1f));
        comboText = Line("Chain Label", 14, new(0.68f, 0.94f, 1f), new(365f, -84f), new(285f, 18f));
        comboRoot.Owner.ActiveSelf = comboText.Owner.ActiveSelf = false;
        waveText = Line("Wave", 16, new(0.78f, 0.82f, 0.95f), new(365f, -126f), new(285f, 28f));
        buildText = Line("Blessing Build", 16, new(0.72f, 0.9f, 0.82f), new(StatusLeft, -169f), new(650f, 25f));
        combatEventText = Line("Accessible Combat Event", 17, new(0.92f, 0.94f, 1f), new(StatusLeft, -194f), new(650f, 22f));
        boons = new(ui, Root);
        // The label is shared: Events sets its text and colour, while this panel sets its font
        // size and place.
        Events = new(ui, combatEventText);

        UiLabel Line(string name, int size, Color color, Vector2 position, Vector2 room)
        {
            var line = CreateText(name, Root, size, TextAlignment.MiddleLeft, color);
            line.Rect.Place(TopLeft, position, room);
            return line;
        }

        static UiImage Fill(string name, UiRect bar, Color color)
        {
            var fill = CreatePanel(name, bar, color);
            fill.Stretch(2f);
            return fill.Get<UiImage>()!;
        }
    }

    public CombatEvents Events { get; }

    public override void Refresh()
    {
        Root.Owner.ActiveSelf = IsCombatChromeShown;
        boons.Refresh();
    }

    /// <summary>Written late, so that a hit or a dash shows in the frame in which it happens.</summary>
    public override void LateRefresh()
    {
        var player = Game.Player;
        // Runs before the visibility check, so popups expire and new events are taken up even
        // while the panel is hidden.
        Events.UpdateCombatEvent(player);
        if (!Root.Owner.ActiveSelf)
            return;
        RefreshRunReadout(player);
        RefreshPlayerAbilityReadout(player);
        RefreshPlayerVitalReadout(player);
        RefreshChainTimer(player);
        LayoutCombatStatus();
    }

    private void RefreshRunReadout(PlayerHero player)
    {
        var expedition = FrameText.Of($"{player.Role.DisplayName}  |  {ExpeditionDifficultyCatalog.KoreanName(Game.DifficultyId)}");
        statusText.SetText(
            FrameText.Of($"{expedition}  ·  시드 {Game.RunSeed:D6}  ·  구역 {Game.Wave}/{ExpeditionRoomCatalog.TotalRooms}  ·  파편 {Game.Shards}"));
        var build = player.BuildSummary;
        // Without blessings the line is switched off, and the layout then leaves no room for it.
        buildText.Owner.ActiveSelf = build != PlayerHero.NoBlessings;
        buildText.SetText(buildText.Owner.ActiveSelf ? FrameText.Of($"축복 · {build}") : "");
    }

    private ReadOnlySpan<char> RoomLine()
    {
        // The room's name stands before the first separator, which is where BreakRoomLine may
        // split the line.
        var line = FrameText.Of($"{Game.CurrentRoomKoreanName}  ·  남은 적 {Game.Enemies.Count}   정예 {Game.ActiveEliteCount}   연계 {Game.SynergyBursts}");
        return RoomLineExtra() is not "" and var extra ? FrameText.Of($"{line}\n{extra}") : line;
    }

    /// <summary>What the party does together right now; the rarest comes first.</summary>
    private ReadOnlySpan<char> RoomLineExtra()
    {
        if (EnemyAnnouncements.RoleSynergyAnnouncementRemaining > 0f)
            return "삼중 연계 발동 · RIDU + ZIDU + NOX";
        if (EnemyAnnouncements.RoleSynergyChargeSummary is not "" and var charge)
            return charge;
        return Game.PartyCommandRemaining > 0f
            ? FrameText.Of($"명령 {CombatHudText.PartyCommand(Game.PartyCommandKind, Game.IsReviveCommand)} {Game.PartyCommandRemaining:0.0}초")
            : "";
    }

    private void RefreshChainTimer(PlayerHero player)
    {
        var isShown = player.Role.Id == HeroRoleId.Ridu && player.RiduComboStacks > 0 && !player.IsDowned; // its time stands still then
        comboRoot.Owner.ActiveSelf = comboText.Owner.ActiveSelf = isShown;
        if (!isShown)
            return;
        // Share of the chain's time that is left. With 1 of 4 seconds it is 0.25, below
        // LowChainTime, and the bar changes colour.
        comboFill.Fill = Maths.Clamp01(player.RiduComboRemaining / player.RiduComboDuration);
        comboFill.Color = comboFill.Fill > LowChainTime ? player.Role.AccentColor : LowChainColor;
        comboText.SetText(FrameText.Of($"연속 공격 {player.RiduComboStacks}/3  ·  {player.RiduComboRemaining:0.0}초"));
    }

    private void RefreshPlayerVitalReadout(PlayerHero player)
    {
        healthText.SetText(CombatHudText.Health(
            player.Health, player.MaxHealth, player.IsDowned, player.DownedReviveProgress, player.HasDownedTimer, player.DownedTimeRemaining));
        // For a fallen hero the bar shows the progress of the revival instead of health. A maximum
        // of zero gives an empty bar rather than a division by zero.
        healthFill.Fill = player.IsDowned ? player.DownedReviveProgress
            : player.MaxHealth <= 0f ? 0f
            : Maths.Clamp01(player.Health / player.MaxHealth);
        // Reads the fill just set, so it must come after it: 30 of 100 health gives 0.3 and the
        // warning colour. Revive protection overrides both others.
        healthFill.Color = player.IsReviveProtected ? player.Role.AccentColor.Lighten(0.62f)
            : healthFill.Fill > LowHealth ? player.Role.AccentColor
            : LowHealthColor;
    }

    private void RefreshPlayerAbilityReadout(PlayerHero player)
    {
        var (role, hasBonus) = (player.Role, player.IsPerfectDodgeBonusReady);
        // While the ward line is shown it also carries the dodge bonus, so the ability line is
        // told there is none and the bonus does not appear twice. When both protections are
        // active, the one after a revival is the one described.
        var isWarded = wardText.Owner.ActiveSelf = !player.IsDowned && (player.IsReviveProtected || player.IsPartyShielded);
        abilityText.SetText(DimWaiting(player, CombatHudText.Abilities(role.KoreanSkillName, player.DashCooldownRemaining,
            player.SkillCooldownRemaining, player.IsDowned, hasBonus && !isWarded, role.Id, player.IsDashing, player.IsDashQueued)));
        if (isWarded)
            wardText.SetText(CombatHudText.Ward(player.IsReviveProtected,
                player.IsReviveProtected ? player.ReviveProtectionRemaining : player.PartyShieldRemaining, hasBonus, role.Id));
    }

    /// <summary>Of dash and skill, what is ready stands out. In a fight there is time for a glance, not for reading.</summary>
    private static ReadOnlySpan<char> DimWaiting(PlayerHero hero, ReadOnlySpan<char> copy)
    {
        // A missing separator gives -1, and -1 + 5 is less than the separator's length, so the
        // check below returns the text unchanged.
        var skillAt = copy.IndexOf(Separator) + Separator.Length;
        if (hero.IsDowned || skillAt < Separator.Length)
            return copy;
        // The skill is dimmed before the dash because tags inserted at the front would shift
        // skillAt. The length comes from composing name and cooldown again, so this wording must
        // match that of CombatHudText.Abilities.
        if (hero.SkillCooldownRemaining > 0f)
            copy = Dim(copy, skillAt, FrameText.Of($"{hero.Role.KoreanSkillName} {CombatHudText.Cooldown(hero.SkillCooldownRemaining)}").Length);
        // Covers everything before the separator. During the dash itself the text stays bright,
        // although the cooldown may already be running.
        return hero.DashCooldownRemaining > 0f && !hero.IsDashing ? Dim(copy, 0, skillAt - Separator.Length) : copy;

        static ReadOnlySpan<char> Dim(ReadOnlySpan<char> copy, int start, int length)
            => FrameText.Of($"{copy[..start]}{WaitingColor}{copy.Slice(start, length)}</color>{copy[(start + length)..]}");
    }

    /// <summary>Sizes and places every line, so that the panel can be read in a small window too.</summary>
    private void LayoutCombatStatus()
    {
        // Runs from 0 at a canvas scale of 0.85 or more to 1 at 0.5 or less; 0.675 gives 0.5.
        // Mobile stays at 0 and keeps the basic sizes.
        var boost = App.IsMobile ? 0f : Math.Clamp((0.85f - WorldUi.EncounterCanvasScale) / 0.35f, 0f, 1f);
        // True below a scale of about 0.73, since 0.85 - 0.35 × 0.35 = 0.7275.
        var isLarge = boost > 0.35f;
        // Font sizes are set before anything is placed, as the stacking test and the line break
        // below measure text at these sizes.
        statusText.FontSize = Maths.RoundToInt(18f + 10f * boost);
        healthText.FontSize = Maths.RoundToInt(20f + 12f * boost);
        abilityText.FontSize = wardText.FontSize = Maths.RoundToInt(18f + 10f * boost);
        combatEventText.FontSize = Maths.RoundToInt(17f + 11f * boost);
        waveText.FontSize = Maths.RoundToInt(16f + 14f * boost);
        comboText.FontSize = Maths.RoundToInt(14f + 10f * boost);
        buildText.FontSize = Maths.RoundToInt(16f + 12f * boost);
        boons.LayoutPartyBoons(boost);

        var panelWidth = 690f + 210f * boost;
        var leftWidth = 330f + 105f * boost;
        var lineWidth = panelWidth - 40f;
        // The text of a fall gains and loses digits, and the panel must not change its form with each.
        isStacked = boost > 0f && (healthText.PreferredWidth > leftWidth || (isStacked && Game.Player.IsDowned));

        var top = LayoutStatusLine(statusText, StatusLeft, 12f, lineWidth, 28f, 2f) + 3f;
        var bar = healthFill.Rect.Parent!;
        var barTop = LayoutStatusLine(healthText, StatusLeft, top, isStacked ? lineWidth : leftWidth, 24f, 2f) + 4f;
        // Takes the label's width, so the bar widens with it when stacked. Tops are counted
        // downwards here, while positions fall below zero, hence the minus sign.
        bar.Place(TopLeft, new(StatusLeft, -barTop), new(healthText.Rect.Width, bar.Height));
        var barBottom = barTop + bar.Height;

        // Beside the health at boost 0 the column starts at 365 and is 303 wide; at boost 1 it
        // starts at 470 and is 408 wide.
        var columnLeft = isStacked ? StatusLeft : leftWidth + 35f;
        var columnWidth = isStacked ? lineWidth : panelWidth - columnLeft - 22f;
        // Must precede the placing of waveText, since it may turn one line into two.
        BreakRoomLine(columnWidth);
        var columnBottom = LayoutStatusLine(waveText, columnLeft, isStacked ? barBottom + 6f : top, columnWidth, 24f, 2f);
        if (comboRoot.Owner.ActiveSelf)
            columnBottom += LayoutChainTimer(columnLeft, columnBottom, columnWidth);
        // Keep is given a height measured from top, not a position, so a shift of the whole block
        // does not look like growth.
        columnBottom = top + columnRoom.Keep(columnBottom - top, Clock.UnscaledTime);

        var isBeside = isLarge && !isStacked; // the room's lines wrap in a small window, which leaves a gap below the health
        // Beside the column the abilities need to clear just the health bar; otherwise they start
        // below whichever of the two blocks reaches lower.
        top = isBeside ? barBottom + 6f : MathF.Max(barBottom, columnBottom) + 8f;
        top += abilityRoom.Keep(LayoutAbilityLines(top, isBeside ? leftWidth : lineWidth) - top, Clock.UnscaledTime);
        // With the abilities on the left, the room's column may still reach further down, and the
        // full-width lines that follow must clear it.
        top = MathF.Max(top, columnBottom) + 6f;
        boons.Root.AnchoredPosition = new(StatusLeft, -top);
        if (boons.Root.Owner.ActiveSelf)
            top += boons.Root.Height + 6f;
        if (buildText.Owner.ActiveSelf)
            top = LayoutStatusLine(buildText, StatusLeft, top, lineWidth, 25f, 2f) + 4f;
        top = LayoutStatusLine(combatEventText, StatusLeft, top, lineWidth, 22f, 2f);
        // The panel's height follows from where the last line ended, plus a margin of 10.
        Root.Size = new(panelWidth, top + 10f);
    }

    private float LayoutAbilityLines(float top, float width)
    {
        top = LayoutStatusLine(abilityText, StatusLeft, top, width, 26f, 2f);
        return wardText.Owner.ActiveSelf ? LayoutStatusLine(wardText, StatusLeft, top, width, 0f, 0f) : top;
    }

    /// <summary>
    /// Places the time that is left for the next blow of a chain, and returns the height of its label and bar. It stands below the room's
    /// lines, which every chain would push down if it stood above.
    /// </summary>
    private float LayoutChainTimer(float left, float top, float width)
    {
        var bottom = LayoutStatusLine(comboText, left, top, width, 18f, 2f) + 2f;
        comboRoot.Place(TopLeft, new(left, -bottom), comboRoot.Size);
        // A height rather than a position, because the caller adds it to columnBottom.
        return bottom + comboRoot.Height - top;
    }

    /// <summary>Gives the goal of the room a line of its own when it would not fit beside the room's name.</summary>
    private void BreakRoomLine(float width)
    {
        var line = RoomLine();
        var key = (width, waveText.FontSize, GameLocalization.Current);
        // Set stands first so that the buffer takes the new text even when the key has changed
        // too. With the same text and key, the break made earlier remains valid and is left alone.
        if (!roomLine.Set(line) && laidOutRoomLine == key)
            return;
        laidOutRoomLine = key;
        // The unbroken text goes in first, because PreferredWidth must measure the whole line
        // before the decision to split it.
        waveText.SetText(line);
        if (line.IndexOf(Separator) is >= 0 and var at && waveText.PreferredWidth > width)
            waveText.SetText(FrameText.Of($"{line[..at]}\n{line[(at + Separator.Length)..]}"));
    }
}
