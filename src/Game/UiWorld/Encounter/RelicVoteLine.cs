namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The words of the party's vote on its next prize, and the keys that answer it.</summary>
/// <param name="isShort">A panel for the fingers shows the offers.</param>
internal sealed class RelicVoteLine(bool isShort)
{
    private static readonly Key[] Keys = [Key.Digit1, Key.Digit2, Key.Digit3];
    private static readonly string[] KeyNames = ["1", "2", "3"], PadNames = ["←", "↑", "→"];

    private readonly Readout<(int Responses, int Voters)> shortCopy = new(static vote => $"파티 강화 투표 · {vote.Responses}/{vote.Voters}명 응답");
    private readonly Readout<string> resultCopy = new(static winner => $"파티 강화 · {winner} 획득");

    private readonly Readout<(float Remaining, int Responses, int Voters, bool HasPad, string Offers)> longCopy = new(static vote =>
        $"파티 강화 투표 {vote.Remaining:0.0}초 · {vote.Responses}/{vote.Voters}명 응답{(vote.HasPad ? " · 방향키" : "")}\n{vote.Offers}");

    private readonly Readout<OfferFacts> offersCopy = new(static offers =>
        string.Join("   ", new[] { offers.First, offers.Second, offers.Third }.Select((name, i) =>
            $"[{(i == offers.Choice ? "✓" : offers.HasPad ? PadNames[i] : KeyNames[i])}] {name}")));

    private readonly record struct OfferFacts(string First, string Second, string Third, int Choice, bool HasPad);

    /// <summary>The offer for which a key or the directional pad was pressed in this frame.</summary>
    public static int? PressedOffer(Keyboard keys, Gamepad? pad)
    {
        for (var i = 0; i < Keys.Length; i++)
            if (keys[Keys[i]].WasPressed)
                return i;
        return pad?.Dpad switch
        {
            { Left.WasPressed: true } => 0,
            { Up.WasPressed: true } => 1,
            { Right.WasPressed: true } => 2,
            _ => null,
        };
    }

    public string Question(NetworkExpeditionState party)
    {
        if (isShort)
            return shortCopy.Of((party.SpecialistRelicResponseCount, party.SpecialistRelicVoterCount));
        var hasPad = PcGamepadSupport.ActiveScheme != InputPromptScheme.KeyboardMouse;
        var offers = offersCopy.Of(new(NameOf(0), NameOf(1), NameOf(2), party.LocalSpecialistRelicVoteChoice, hasPad));
        return longCopy.Of((Readout.Tenths(party.SpecialistRelicVoteRemaining), party.SpecialistRelicResponseCount,
            party.SpecialistRelicVoterCount, hasPad, offers));

        // Behind its key the catalog would not find the name.
        string NameOf(int offer) => GameLocalization.TranslateUi(BlessingCatalog.KoreanVoteName(party.SpecialistRelicVote.Offer(offer)));
    }

    public string Result(BlessingId winner) => resultCopy.Of(BlessingCatalog.KoreanVoteName(winner));
}
