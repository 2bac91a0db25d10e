namespace Pellwicks.Tovrin.Settings;

// The control guide names the buttons that the player has in hand.
public sealed partial class PcGamepadSupport
{
    private static readonly PerApp<Guide> Guides = new();

    /// <summary>The controls in one line.</summary>
    public static string CombatGuide => Guides.Value.Refreshed().Full;

    /// <summary>The controls in two short lines.</summary>
    public static string CompactCombatGuide => Guides.Value.Refreshed().Compact;

    private sealed class Guide
    {
        private (InputPromptScheme Scheme, (string, string, string, string) Move, string Attack, string Dash, string Skill, string Revive) written;

        public string Full { get; private set; } = "";
        public string Compact { get; private set; } = "";

        /// <summary>Writes the texts anew only when a button has changed: screens ask for them in every frame.</summary>
        public Guide Refreshed()
        {
            var scheme = ActiveScheme;
            var now = (scheme, TovrinInputRouter.MoveKeyLabels,
                TovrinInputRouter.CombatInstructionPromptLabel(RebindableAction.Attack, scheme),
                TovrinInputRouter.CombatInstructionPromptLabel(RebindableAction.Dash, scheme),
                TovrinInputRouter.CombatInstructionPromptLabel(RebindableAction.Skill, scheme),
                TovrinInputRouter.RescueDirectionPromptLabel(scheme));
            if (now == written)
                return this;

            written = now;
            var (_, (up, left, down, right), attack, dash, skill, revive) = now;
            var (move, aim) = scheme == InputPromptScheme.KeyboardMouse ? (up + left + down + right, "이동 방향") : ("L스틱", "R스틱");
            var menu = scheme switch
            {
                InputPromptScheme.KeyboardMouse => "ESC",
                InputPromptScheme.PlayStation => "OPTIONS",
                _ => "MENU",
            };
            Full = $"이동: {move}  ·  조준: {aim}  ·  공격: {attack}  ·  대시: {dash}  ·  스킬: {skill}  ·  소생: {revive} 길게 누르기  ·  메뉴: {menu}";
            Compact = $"이동 {move} · 조준 {aim} · 공격 {attack}\n대시 {dash} · 스킬 {skill} · 소생 {revive} 길게 누르기 · 메뉴 {menu}";
            return this;
        }
    }
}
