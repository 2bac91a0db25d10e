/*
 * Shows the stacks of three party-wide boons as chips inside the status panel. Refresh decodes the
 * counts from the expedition state and decides which chips are visible; LayoutPartyBoons then
 * packs the visible ones from the left and writes their text. Refresh alone does not update the
 * text, so a layout has to follow it for a new count to be seen.
 */
namespace Pellwicks.Tovrin.UiRun;

/// <summary>What the whole party has won in a session, as a row of chips in the status panel.</summary>
public sealed class PartyBoonStrip : ScreenPanel
{
    /// <summary>
    /// The index ties each entry to the chip of the same index, for colour, count and label.
    /// </summary>
    private static readonly (BlessingId Id, string Label, string CompactLabel, Color Color)[] PartyBoons =
    [
        (BlessingId.VitalWeave, "체력 +25", "체력 +25", new(0.28f, 1f, 0.58f)),
        (BlessingId.RiftEdge, "공격 피해 +20%", "피해 +20%", new(0.92f, 0.3f, 1f)),
        (BlessingId.Windstep, "대시 재사용 -8%", "대시 쿨 -8%", new(0.25f, 0.88f, 1f)),
    ];

    private readonly PartyBoonChip[] partyBoonChips = new PartyBoonChip[PartyBoons.Length];

    private sealed record PartyBoonChip(UiRect Root, UiRect Accent, UiLabel Text)
    {
        /// <summary>
        /// Written by Refresh and read by LayoutPartyBoons.
        /// </summary>
        public int Stacks;
    }

    public PartyBoonStrip(TovrinRuntimeUi ui, UiRect panel) : base(ui)
    {
        Root = CreateRect("Persistent Party Boons", panel);
        Root.Place(TopLeft, new(CombatStatusPanel.StatusLeft, -164f), new(650f, 28f));
        for (var i = 0; i < partyBoonChips.Length; i++)
        {
            var color = PartyBoons[i].Color;
            var root = CreatePanel($"Party Boon {i + 1}", Root, new(0.025f, 0.055f, 0.085f, 0.97f));
            var accent = CreatePanel("Boon Accent", root, color);
            var text = CreateText("Boon Name and Effect", root, 14, TextAlignment.MiddleCenter, color.Lighten(0.48f));
            text.Font = TovrinUiFonts.Emphasis;
            text.Rect.Stretch(6f);
            partyBoonChips[i] = new(root, accent, text);
            root.Owner.ActiveSelf = false;
        }

        Root.Owner.ActiveSelf = false;
        // No chip is active yet, so this only gives the row its size.
        LayoutPartyBoons(boost: 0f);
    }

    /// <param name="boost">How much larger the status panel is drawn in a small window, 0 to 1.</param>
    public void LayoutPartyBoons(float boost)
    {
        // Without boost a chip is 210 by 28 with a pitch of 220, and three take 2 × 220 + 210 =
        // 650. At a boost of 1 it is 280 by 48 with a pitch of 290, and three take 860. Both match
        // the row's width below.
        var (size, pitch) = (new Vector2(210f + 70f * boost, 28f + 20f * boost), 220f + 70f * boost);
        Root.Size = new(650f + 210f * boost, size.Y);
        // Counts only visible chips, so a boon that was not won leaves no gap: with the first and
        // third won, the third stands at one pitch.
        var place = 0;
        for (var i = 0; i < partyBoonChips.Length; i++)
        {
            var chip = partyBoonChips[i];
            if (!chip.Root.Owner.ActiveSelf)
                continue;
            chip.Root.Place(new(0f, 0.5f), new(pitch * place++, 0f), size);
            chip.Accent.Place(new(0f, 0.5f), Vector2.Zero, new(5f, size.Y));
            chip.Text.FontSize = Maths.RoundToInt(14f + 14f * boost);
            // Any boost enlarges the font faster than the chip, so the shorter label is used from
            // there on.
            var name = GameLocalization.Translate(boost > 0f ? PartyBoons[i].CompactLabel : PartyBoons[i].Label);
            chip.Text.SetText(FrameText.Of($"{name}  ×{chip.Stacks}"));
        }
    }

    public override void Refresh()
    {
        var code = NetworkExpeditionState.Active?.SpecialistPartyBoonCode ?? 0;
        var hasBoons = false;
        for (var i = 0; i < partyBoonChips.Length; i++)
        {
            var chip = partyBoonChips[i];
            chip.Stacks = NetworkHeroBuildCodec.GetStacks(code, PartyBoons[i].Id);
            // Set even while the strip itself is hidden, so the layout knows its chips before they
            // are seen.
            chip.Root.Owner.ActiveSelf = chip.Stacks > 0;
            hasBoons |= chip.Stacks > 0;
        }

        Root.Owner.ActiveSelf = hasBoons && IsCombatChromeShown;
    }
}
