/*
 * Accepts updates for party boons and the relic vote, drawing nothing.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void UpdatePartyBoonHud(bool combatChrome) { }

    private void UpdateSpecialistRelicVote(NetworkSpecialistRelicVoteState vote, bool visible) { }
}
