namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The words of the party's vote on its next prize, and the keys that answer it.</summary>
/// <param name="isShort">A panel for the fingers shows the offers.</param>
internal sealed class RelicVoteLine(bool isShort)
{
    private static readonly Key[] Keys = [Key.Digit1, Key.Digit2, Key.Digit3];
    private static readonly string[] KeyNames = ["1", "2", "3"], PadNames = ["←", "↑", "→"];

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

    public static ReadOnlySpan<char> Result(BlessingId winner) => FrameText.Of($"파티 강화 · {BlessingCatalog.KoreanVoteName(winner)} 획득");

    public ReadOnlySpan<char> Question(NetworkExpeditionState party)
    {
        var answered = FrameText.Of($"{party.SpecialistRelicResponseCount}/{party.SpecialistRelicVoterCount}명 응답");
        if (isShort)
            return FrameText.Of($"파티 강화 투표 · {answered}");
        var hasPad = PcGamepadSupport.ActiveScheme != InputPromptScheme.KeyboardMouse;
        var offers = FrameText.Of($"{Offer(0)}   {Offer(1)}   {Offer(2)}");
        return FrameText.Of($"파티 강화 투표 {party.SpecialistRelicVoteRemaining:0.0}초 · {answered}{(hasPad ? " · 방향키" : "")}\n{offers}");

        ReadOnlySpan<char> Offer(int i)
        {
            // Behind its key the catalog would not find the name.
            var name = GameLocalization.Translate(BlessingCatalog.KoreanVoteName(party.SpecialistRelicVote.Offer(i)));
            return FrameText.Of($"[{(i == party.LocalSpecialistRelicVoteChoice ? "✓" : hasPad ? PadNames[i] : KeyNames[i])}] {name}");
        }
    }
}
