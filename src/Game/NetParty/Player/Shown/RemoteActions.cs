namespace Pellwicks.Tovrin.NetParty;

/// <summary>Shows another player's attacks, dashes and skills, each as far into its course as its record is old.</summary>
internal sealed class RemoteActions(CoopNetworkPlayer twin)
{
    private const float ShortestTurn = 0.05f; // seconds in which a body turns toward its skill
    private const int MostRunes = 3;

    private readonly CharacterVisual visual = twin.PresentationVisual;

    public void PresentAttackPresentation(NetworkAttackPresentationState attack)
    {
        var age = twin.AgeOf(attack.ServerTime);
        visual.PlayNetworkAttack(Math.Clamp((int)attack.ComboStep, 1, HeroStats.LongestCombo), attack.Direction, attack.ContactPoint, age);
        if (twin.RoleId != HeroRoleId.Nox)
            return;

        var (direction, color) = (OnGround(attack.Direction), twin.Stats.Role.AccentColor);
        var start = visual.GetHandVfxPosition(right: true) + direction * RuneProjectile.BasicStart;
        if (RuneProjectile.SpawnReplicatedBasicVisual(twin.OwnerClientId, attack.Sequence, start, direction, HeroStats.BaseBasicRuneSpeed, color,
            age))
            NoxStaffConduit.Fire(visual, start, direction, color, skill: false, age);
    }

    public void PresentDashPresentation(NetworkDashPresentationState dash)
    {
        var (direction, age) = (OnGround(dash.Direction), twin.AgeOf(dash.ServerTime));
        visual.PlayNetworkDash(direction, dash.CancelledAttack, age);
        DashAfterimage.Spawn(dash.Origin, Rotations.Look(direction), twin.Stats.Role, age);
    }

    public void PresentSkillPresentation(NetworkSkillPresentationState skill)
    {
        if (skill.Cancelled)
        {
            visual.CancelSkillPresentation();
            return;
        }

        var (windup, age) = (RoleSkillTiming.Windup(skill.Role), twin.AgeOf(skill.ServerTime));
        if (age < windup + RoleSkillTiming.Recovery(skill.Role))
            visual.BeginNetworkDirectionalAction(skill.Direction, MathF.Max(ShortestTurn, windup - age));
        visual.PlaySkill(age);
        RoleSkillVfx.PlayWindup(visual, twin.Owner, skill.Role, HeroRoleCatalog.Get(skill.Role).AccentColor, skill.Direction, windup, age);
    }

    public void PresentSkillRelease(NetworkSkillReleaseState release)
    {
        var (color, age) = (HeroRoleCatalog.Get(release.Role).AccentColor, twin.AgeOf(release.ServerTime));
        if (release.Role == HeroRoleId.Ridu)
            RoleSkillVfx.PlayRidu(visual, twin.Owner, color, HeroStats.MoonfallReach, age);
        else if (release.Role == HeroRoleId.Zidu)
            RoleSkillVfx.PlayZidu(visual, twin.Owner, color, HeroStats.AegisReach, age);
        else
            CastRunes(OnGround(release.Direction), Math.Clamp(release.ProjectileCount, 1, MostRunes), color, age);
    }

    private void CastRunes(Vector3 direction, int count, Color color, float age)
    {
        RoleSkillVfx.PlayNoxCast(visual, twin.Owner, direction, color, PlayerHero.RuneCastScale, age);
        var hand = visual.GetHandVfxPosition(right: true);
        for (var i = 0; i < count; i++)
        {
            var way = count == 1 ? direction : direction.Turned((i - 1) * HeroStats.RuneFanDegrees);
            RuneProjectile.SpawnReplicatedVisual(hand + way * RuneProjectile.SkillStart, way, HeroStats.BaseSkillRuneSpeed, color, age, i);
        }
    }

    private Vector3 OnGround(Vector3 direction) => direction.Flat().LengthSquared() > 0.01f ? direction.Flat().Normalized() : twin.Forward;
}
