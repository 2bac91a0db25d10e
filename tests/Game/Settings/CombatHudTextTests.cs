namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class CombatHudTextTests
{
    [Fact]
    public void TellsEveryWarningByNameAndAdvice()
    {
        Assert.Equal("오염 지대 · 원 밖으로 이동", CombatHudText.AttackWarning(NetworkEnemyAction.CorruptPool, false));
        Assert.Equal("오염 지대 확장 · 넓어진 원 밖으로 이동", CombatHudText.AttackWarning(NetworkEnemyAction.CorruptPool, true));
        Assert.Equal("프리즘 감옥 · 중앙 유지", CombatHudText.AttackWarning(NetworkEnemyAction.BossPrismCage, true));
        Assert.Equal("돌진 · 옆으로 피하기", CombatHudText.AttackWarning(NetworkEnemyAction.Charge, true));
        Assert.Equal("근접 공격 · 범위 밖으로 이동", CombatHudText.AttackWarning(NetworkEnemyAction.Melee, false));
        foreach (var action in Enum.GetValues<NetworkEnemyAction>())
            Assert.Equal(action == NetworkEnemyAction.None, CombatHudText.AttackName(action, false) == "");
    }

    [Fact]
    public void RoundsRemainingTimeUpSoThatNoBarEndsEarly()
    {
        Assert.Equal("남은 2.1초", CombatHudText.ExecutionRemaining(2.01f));
        Assert.Equal("남은 0.0초", CombatHudText.ExecutionRemaining(-1f));
        Assert.Equal("예고 0.1초 미만", CombatHudText.SweepWarningRemaining(0.09f));
        Assert.Equal("재접속 3초", CombatHudText.ResultParticipantStatus(RematchParticipantState.Reconnect, 2.2f));
        Assert.Equal("안전 구역 이탈 · NE 복귀\n거리 3.5m · 예고 1.3초", CombatHudText.SweepReturn("NE", 3.5f, 1.21f, compact: false));
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "삼중 연계 1/3 · 2.5초 · 필요 브람 + 녹스")]
    [InlineData(5, "삼중 연계 2/3 · 2.5초 · 필요 브람")]
    [InlineData(7, "삼중 연계 3/3 · 2.5초")]
    public void NamesTheRolesThatAJointStrikeStillNeeds(byte charged, string text)
        => Assert.Equal(text, CombatHudText.RoleSynergyCharge(charged, 2.5f));

    [Fact]
    public void TellsWhatTheHeroCanDo()
    {
        Assert.Equal("대시 · Moonfall 사용 불가 — 동료의 소생을 기다리세요", Abilities(downed: true));
        Assert.Equal("대시 준비 완료  ·  Moonfall 재사용 1.5초", Abilities());
        Assert.Equal("대시 입력 예약  ·  Moonfall 재사용 1.5초 · 완벽 회피: 룬 강화 준비", Abilities(bonus: true, buffered: true, role: HeroRoleId.Nox));
        Assert.Equal("대시 이동 중 · 방향 고정  ·  Moonfall 재사용 1.5초", Abilities(bonus: true, dashing: true, buffered: true));
        Assert.Equal("방어막 2.0초 · 완벽 회피: 강철 방어 준비", CombatHudText.Ward(protectedRevive: false, 2f, bonus: true, HeroRoleId.Zidu));
        Assert.Equal("소생 보호 종료 임박 0.2초", CombatHudText.Ward(protectedRevive: true, 0.2f, bonus: true, HeroRoleId.Ridu));

        static ReadOnlySpan<char> Abilities(
            bool downed = false, bool bonus = false, bool dashing = false, bool buffered = false, HeroRoleId role = HeroRoleId.Ridu)
            => CombatHudText.Abilities("Moonfall", 0f, 1.5f, downed, bonus, role, dashing, buffered);
    }
}
