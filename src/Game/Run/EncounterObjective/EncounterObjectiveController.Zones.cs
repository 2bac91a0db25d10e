/*
 * Runs the two goals that are tied to one place in the arena. StepMoonwell charges the well while
 * heroes stand in it, heals them in pulses and completes at full charge; StepCore counts down a
 * hold time while enemies near the core wear its integrity down. The Build methods must run before
 * the Step methods, which use the moonwell and the core without a null check. TurnMoonwell and
 * AnimateCore also serve clients, where nothing is decided.
 */
namespace Pellwicks.Tovrin.Run;

// The moonwell that fills while somebody stands in it, and the core that enemies must not reach.
public sealed partial class EncounterObjectiveController
{
    private const float MoonwellRadius = 2.75f;
    private const float MoonwellLossPerSecond = 0.035f;
    private const float HealPulseSeconds = 1.25f;
    private const float HealPulseFraction = 0.025f;

    private const float DefenseDuration = 16f;
    private const float FirstReinforcementsAt = 11f; // seconds left to hold
    private const float SecondReinforcementsAt = 6f;
    private const float CoreRadius = 2.8f;
    /// <summary>
    /// With a pressure of 1, one intruder who stays all 16 s costs 18.4, so it takes six to bring
    /// the core down in that time.
    /// </summary>
    private const float IntegrityPerIntruder = 1.15f; // lost in a second, of 100

    private static readonly Color MoonwellColor = new(0.22f, 0.9f, 0.68f);
    private static readonly Color HealColor = new(0.28f, 1f, 0.72f);

    private SceneObject? moonwell;
    private float moonwellCharge;
    private float moonwellHealPulse;

    private WardCore? core;
    private float defenseRemaining;
    private float defenseIntegrity;
    /// <summary>
    /// The last group that was called: 0 for none, then 1 and 2.
    /// </summary>
    private int trialReinforcementStage;

    private void ClearZones()
    {
        // Either may be missing, as a room has at most one of them. Setting both to null
        // afterwards lets this run again without effect.
        if (moonwell.Exists())
            moonwell.Destroy();
        if (core.Exists())
            core.Owner.Destroy();
        (moonwell, core) = (null, null);
    }

    private void BuildMoonwell()
    {
        moonwellCharge = moonwellHealPulse = 0f;
        moonwell = Scene.Create("Moonwell Attunement Zone");
        moonwell.Position = new(0f, ArenaFloor.Height, 6.5f);
        // The marks are drawn at 2.65 while heroes count up to 2.75, so one who stands on the line
        // is inside.
        for (var i = 0; i < 24; i++)
            ObjectiveShapes.RangePiece(moonwell, i, 24, radius: 2.65f, MoonwellColor);
        ObjectiveShapes.RingGlow(moonwell, radius: 2.65f, MoonwellColor);
        Say("STAND IN THE MOONWELL  //  CHARGE 0%");
    }

    private void TurnMoonwell(float dt)
    {
        // A client calls this in any unfinished room, so the well may not be there.
        if (moonwell.Exists())
            moonwell.Rotate(0f, 18f * dt, 0f);
    }

    private void StepMoonwell(float dt)
    {
        var center = moonwell!.Position;
        var inside = game.CountPartyMembersInRadius(center, MoonwellRadius);
        // One hero fills 0.17 a second and needs about 5.9 s; three or more fill 0.24 and need
        // about 4.2 s. An empty well drains far more slowly, at 0.035 a second, and stops at 0.
        moonwellCharge = inside > 0
            ? MathF.Min(moonwellCharge + (0.17f + 0.035f * (Math.Min(inside, 3) - 1)) * dt, 1f)
            : MathF.Max(moonwellCharge - MoonwellLossPerSecond * dt, 0f);
        Progress = moonwellCharge;
        TurnMoonwell(dt);

        var percent = Maths.RoundToInt(moonwellCharge * 100f);
        Say(FrameText.Of($"STAND IN THE MOONWELL  //  CHARGE {percent}%{(inside > 0 ? "  //  RESTORING" : "")}"));

        // The timer runs only while somebody is inside. It starts at 0, so the first hero to step
        // in is healed at once, and leaving and coming back does not bring the next pulse sooner.
        if (inside > 0 && (moonwellHealPulse -= dt) <= 0f)
        {
            moonwellHealPulse = HealPulseSeconds;
            game.RestorePartyInRadius(center, MoonwellRadius, HealPulseFraction);
            CombatVfx.Ring(center, HealColor, radius: 2.65f, duration: 0.3f);
        }

        // Tested after the heal, so a pulse that is due in the final step is still given.
        if (moonwellCharge >= 1f)
            CompleteObjective();
    }

    private void BuildCore()
    {
        trialReinforcementStage = 0;
        defenseRemaining = DefenseDuration;
        defenseIntegrity = 100f;
        core = Scene.Create<WardCore>("Aegis Ward Objective");
        ShowCoreStatus(intruders: 0);
    }

    private void AnimateCore(float dt, bool underAttack)
    {
        if (core.Exists())
            core.Animate(dt, underAttack);
    }

    private void StepCore(float dt)
    {
        defenseRemaining = MathF.Max(defenseRemaining - dt, 0f);
        // Calls the first group after 5 s and the second after 10 s. The stage is stored and
        // passed on in one go, so each group comes once. The second test is no else, so one long
        // step can call both.
        if (trialReinforcementStage == 0 && defenseRemaining <= FirstReinforcementsAt)
            game.SpawnTrialReinforcements(trialReinforcementStage = 1);
        if (trialReinforcementStage == 1 && defenseRemaining <= SecondReinforcementsAt)
            game.SpawnTrialReinforcements(trialReinforcementStage = 2);

        var center = core!.Position;
        var intruders = 0;
        // Dying enemies no longer press on the core, and the edge of the circle counts as inside.
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && !enemy.IsDying && Vector3.Distance(enemy.Position, center) <= CoreRadius)
                intruders++;
        defenseIntegrity = MathF.Max(defenseIntegrity - intruders * IntegrityPerIntruder * game.Difficulty.ObjectivePressure * dt, 0f);
        // Measures the time held, not the integrity, and reaches exactly 1 when the time is up.
        Progress = 1f - defenseRemaining / DefenseDuration;
        ShowCoreStatus(intruders);
        core.Animate(dt, underAttack: intruders > 0);

        // Tested before the time, so a core that falls in the last step is lost and not held.
        if (defenseIntegrity <= 0f)
        {
            game.ObjectiveFailed("AEGIS WARD DESTROYED");
        }
        else if (defenseRemaining <= 0f)
        {
            CombatVfx.Ring(center, SealedColor, radius: 4f, duration: 0.4f);
            CompleteObjective();
        }
    }

    private void ShowCoreStatus(int intruders)
    {
        var line = FrameText.Of($"WARD {Maths.RoundToInt(defenseIntegrity)}%  //  HOLD {defenseRemaining:0.0}s");
        Say(intruders > 0 ? FrameText.Of($"{line}  //  BREACH ×{intruders}") : line);
    }
}
