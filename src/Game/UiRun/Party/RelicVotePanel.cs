namespace Pellwicks.Tovrin.UiRun;

/// <summary>The party's vote on its next prize, for whoever plays with the fingers.</summary>
public sealed class RelicVotePanel : ScreenPanel
{
    private static readonly Color ChosenOfferColor = new(0.42f, 0.3f, 0.78f);
    private static readonly Color OpenOfferColor = new(0.2f, 0.16f, 0.38f);

    private readonly UiLabel specialistRelicVoteTitle;
    private readonly UiButton[] specialistRelicVoteButtons = new UiButton[3];
    private readonly UiLabel[] specialistRelicVoteTexts = new UiLabel[3];

    public RelicVotePanel(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Specialist Relic Vote", SafeRoot, new(0.025f, 0.035f, 0.09f, 0.97f));
        Root.Place(BottomCenter, new(0f, 48f), new(860f, 138f));
        specialistRelicVoteTitle = CreateText("Relic Vote Title", Root, 18, TextAlignment.MiddleCenter,
            new(0.78f, 0.65f, 1f));
        specialistRelicVoteTitle.Rect.Place(TopCenter, new(0f, -8f), new(650f, 28f));
        for (var i = 0; i < specialistRelicVoteButtons.Length; i++)
        {
            var offer = i;
            var button = specialistRelicVoteButtons[i] = CreateButton($"Relic Vote {i + 1}", Root,
                new(0.28f, 0.2f, 0.52f, 0.98f), out specialistRelicVoteTexts[i]);
            specialistRelicVoteTexts[i].FontSize = 17;
            button.Rect.Place(BottomCenter, new(280f * (i - 1), 10f), new(268f, 84f));
            button.Clicked += () => NetworkExpeditionState.Active?.SubmitSpecialistRelicVote(offer);
        }

        Root.Owner.ActiveSelf = false;
    }

    public bool IsOpen => NetworkExpeditionState.Active is { SpecialistRelicVote.Active: true }
        && IsCombatChromeShown && Ui.IsTouchLayout && !IsMenuOpen && !IsRecoveryLocked;

    public override void Refresh()
    {
        Root.Owner.ActiveSelf = IsOpen;
        if (!IsOpen || NetworkExpeditionState.Active is not { } party)
            return;
        var (responses, voters) = (party.SpecialistRelicResponseCount, party.SpecialistRelicVoterCount);
        specialistRelicVoteTitle.SetText(FrameText.Of($"파티 강화 선택 · {responses}/{voters}명 응답 · {party.SpecialistRelicVoteRemaining:0.0}초"));
        var choice = party.LocalSpecialistRelicVoteChoice;
        for (var i = 0; i < specialistRelicVoteButtons.Length; i++)
        {
            var offer = party.SpecialistRelicVote.Offer(i);
            var name = GameLocalization.Translate(BlessingCatalog.KoreanVoteName(offer)); // behind the number the catalog would not find it
            var mark = i == choice ? "✓" : FrameText.Of($"{i + 1}");
            specialistRelicVoteTexts[i].SetText(FrameText.Of($"{mark}  {name}\n{BlessingCatalog.Get(offer)?.Description}"));
            SetButtonColor(specialistRelicVoteButtons[i], i == choice ? ChosenOfferColor : OpenOfferColor);
        }
    }
}
