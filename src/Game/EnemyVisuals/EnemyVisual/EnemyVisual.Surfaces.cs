/*
 * Holds one BodySurface for each filled material slot of the model and rewrites its colour,
 * emission, rim and visibility in every step. CaptureSurfaces fills the list, and reads agent,
 * coreRig and modelProfile, so these have to be set before it runs. StepSurfaces eases the
 * foreground fade, gathers what the whole body shares in a BodyLook, then passes each surface
 * through ColorOf and Shine, and on to Fade or a plain switch. Since both start from the surface's
 * base values, no tint adds up over the frames. RestoreSurfaces puts the surfaces back when the
 * body is switched off.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// The colour, glow and visibility of every part, written anew in each frame from how the part looks at rest.
public sealed partial class EnemyVisual
{
    private const float FadedVisibility = 0.42f;
    /// <summary>
    /// Lies between FadedVisibility and 1, so a body that fades fully always crosses it, and a part
    /// that cannot dissolve vanishes on the way.
    /// </summary>
    private const float SwitchedOffBelow = 0.55f;
    private const float ToonRimScale = 0.5f;
    private const float PaintedFlash = 0.3f; // painted colours cannot turn white, so they shine, though less than a hero
    private const float PaintedBossFlash = 0.1f; // a boss is hit all the time, and has to keep its colours

    private static readonly Color Readable = new(0.18f, 0.2f, 0.29f); // darker than the heroes' colours
    private static readonly Color ShellGold = new(1f, 0.72f, 0.18f), PacingBlue = new(0.08f, 0.18f, 0.3f);

    private readonly List<BodySurface> surfaces = [];

    /// <summary>Whether the local hero fights this enemy.</summary>
    public bool TargetPriorityHighlighted { get; private set; }

    /// <summary>1 for a whole body, less for one that fades before the camera.</summary>
    public float ForegroundVisibility { get; private set; } = 1f;

    /// <summary>
    /// A renderer that is gone counts as stable, and so does an empty list.
    /// </summary>
    public bool BossRuneSurfaceSharedMaterialsStable => surfaces.TrueForAll(static s => !s.Renderer.Exists() || s.KeepsMaterial);

    /// <summary>What all parts of a body have in common in one frame.</summary>
    private readonly ref struct BodyLook
    {
        public required Color Identity { get; init; }
        public required Color Phase { get; init; }
        public required float IdentityTint { get; init; }
        public required float IdentityGlow { get; init; }
        public required float PhaseGlow { get; init; }
        public required float PhasePulse { get; init; }
        public required float Flash { get; init; }
        public required float Pacing { get; init; }
        public required float ShellOpen { get; init; }
    }

    private void CaptureSurfaces()
    {
        foreach (var renderer in RenderersBelow(model))
        {
            var isCore = renderer.Owner.IsWithin(BossCore);
            var isShell = renderer.Owner.IsWithin(coreRig?.Shell);
            var isPeripheral = modelProfile.Exists() && modelProfile.IsNearLensPeripheral(renderer);
            for (var slot = 0; slot < renderer.SharedMaterials.Length; slot++)
            {
                // An empty slot is passed over, but still counts in the index, because materials
                // are addressed by their slot number.
                if (renderer.SharedMaterials[slot] is not { } material)
                    continue;
                // A boss part that does not glow yet is made to, in black, so that Shine can light
                // it later without changing how it looks now. This comes before the BodySurface is
                // built, which then meets the slot in this state.
                if (IsBoss && material.Has(MaterialProperty.Emission) && !material.Glows)
                {
                    renderer.OwnMaterial(slot).Glows = true;
                    renderer.OwnMaterial(slot).Values.Emission = Color.Black;
                }

                surfaces.Add(new(renderer, slot, isCore, isShell, isPeripheral));
                if (agent!.IsElite)
                    surfaces[^1].RecolorGlow(IdentityColor());
            }
        }
    }

    private void RestoreSurfaces()
    {
        // RefreshForeground sets these flags only for active visuals, so they are cleared here, or
        // a body switched on again would begin half faded.
        ForegroundAttenuated = nearLensSpecialistFade = vaultWarningBodyOccludesFocus = false;
        ForegroundVisibility = 1f;
        foreach (var surface in surfaces)
            surface.Restore();
    }

    private void StepSurfaces(float dt)
    {
        // Fading from 1 to 0.42 takes about 0.12 seconds and coming back about 0.16.
        ForegroundVisibility = ForegroundAttenuated
            ? Maths.MoveTowards(ForegroundVisibility, FadedVisibility, 4.8f * dt)
            : Maths.MoveTowards(ForegroundVisibility, 1f, 3.6f * dt);
        TargetPriorityHighlighted = agent is { IsDying: false } && agent.Game.Exists() && agent.Game.Player.Exists()
            && agent.Game.Player.PresentationTarget == agent;

        var time = (float)Clock.Time;
        var isElite = agent is { IsElite: true };
        // The order of the cases matters: an elite that is also a specialist gets the specialist's
        // 0.28, not 0.25. Bosses take no identity tint and show their phase instead, whose pulse
        // swings between 0.82 and 1.18 and quickens with each phase. The flash is the share of its
        // time still left, so 0.05 of 0.2 seconds gives 0.25.
        var look = new BodyLook
        {
            Identity = IdentityColor(),
            Phase = PhaseColor,
            IdentityTint = IsBoss ? 0f : IsSpecialist ? 0.28f : isElite ? 0.25f : agent is { Archetype: EnemyArchetype.RuneCaster } ? 0.2f : 0.16f,
            IdentityGlow = IsBoss ? 0f : IsSpecialist ? 0.08f : isElite ? 0.1f : 0.035f,
            PhaseGlow = !IsBoss ? 0f : bossPhase switch { 1 => 0.025f, 2 => 0.065f, _ => 0.12f },
            PhasePulse = 1f + 0.18f * MathF.Sin(time * (0.75f * bossPhase + 2.2f)),
            Flash = hitFlashRemaining > 0f ? Maths.Clamp01(hitFlashRemaining / MathF.Max(hitFlashDuration, 0.01f)) : 0f,
            Pacing = CoreResponse.PacingAt(time),
            ShellOpen = coreRig?.ShellBlend ?? 0f,
        };
        foreach (var surface in surfaces)
        {
            if (!surface.Renderer.Exists())
                continue;
            var wave = CoreResponse.WaveAt(surface, BossCore);
            ref var values = ref surface.Values;
            values.Color = ColorOf(surface, look, wave);
            Shine(surface, look, wave, ref values);
            if (IsWardenArmour(surface))
                values.HighlightCompression = look.ShellOpen;
            // Materials that can dissolve are faded by degrees; others can only be shown or hidden
            // whole.
            if (surface.Has(MaterialProperty.OcclusionFade))
                Fade(surface, dt);
            else
                surface.Switch(ForegroundVisibility >= SwitchedOffBelow);
        }
    }

    /// <summary>
    /// Each blend covers part of those before it, so the order decides what wins: the hit flash
    /// comes last and lies over everything, while alpha stays that of the base colour.
    /// </summary>
    private Color ColorOf(BodySurface surface, in BodyLook look, float wave)
    {
        var color = surface.BaseColor;
        var isElite = agent is { IsElite: true };
        // A base red of 1 falls to about 0.69 on a regular enemy, but only to 0.80 on an elite or
        // specialist, which keep more of their own colour.
        if (!IsBoss && !surface.IsPainted)
            color = Color.Lerp(color, Readable, isElite || IsSpecialist ? 0.24f : 0.38f);
        // Painted surfaces use a share of their own, even on a boss, where IdentityTint is 0.
        color = Color.Lerp(color, look.Identity, surface.IsPainted ? (isElite ? 0.2f : 0.1f) : look.IdentityTint);
        // The core is left out because ApplyBossCoreGlow has already put the phase into its base
        // colour. For other enemies PhaseGlow is 0 and nothing changes.
        if (!surface.IsBossCore)
            color = Color.Lerp(color, look.Phase, look.PhaseGlow);
        if (surface.IsBossShell)
            color = Color.Lerp(color, ShellGold, 0.52f * look.ShellOpen);
        if (wave > 0f)
            color = Color.Lerp(color, CoreResponse.Wave.Color, 0.68f * wave);
        if (surface.IsBossCore || surface.IsBossShell)
            color = Color.Lerp(color, PacingBlue, 0.58f * look.Pacing);
        return Color.Lerp(color, Color.White, look.Flash * FlashShare(surface)).WithAlpha(surface.BaseColor.A);
    }

    /// <summary>The warden's armour would be a white shape without any drawing.</summary>
    private float FlashShare(BodySurface surface) => IsWardenArmour(surface) ? 0.38f : 1f;

    /// <summary>Everything on the warden but its bare core.</summary>
    private bool IsWardenArmour(BodySurface surface) => IsWardenBoss && (!surface.IsBossCore || surface.IsBossShell);

    /// <summary>
    /// Light is added up, but the rim takes the largest value asked for, so several highlights at
    /// once do not push the rim beyond the strongest of them.
    /// </summary>
    private void Shine(BodySurface surface, in BodyLook look, float wave, ref MaterialValues values)
    {
        var light = surface.BaseEmission;
        var rim = surface.BaseRim;
        var flash = look.Flash * FlashShare(surface);
        if (surface.IsBossShell)
        {
            // A closed shell still gets 0.08 of light and a rim of 0.2; fully open these become
            // 0.6 and 0.72.
            var open = 0.52f * look.ShellOpen;
            light = Add(light, new(1f, 0.62f, 0.12f), open + 0.08f);
            rim = MathF.Max(rim, open + 0.2f);
        }

        if (IsBoss && !surface.IsBossCore)
        {
            // The flash takes the place of the phase's light: both together would light the whole body instead of its rim, and flatten it.
            light = Add(light, look.Phase, look.PhaseGlow * 1.8f * look.PhasePulse * (1f - flash));
            // Takes the flash before FlashShare, so armour that whitens less still gets the whole
            // rim: 0.285 in phase 3, and 0.465 at the height of a hit.
            rim = MathF.Max(rim, 0.12f + 0.055f * bossPhase + 0.18f * look.Flash);
        }
        else if (look.IdentityGlow > 0f)
        {
            light = Add(light, look.Identity, look.IdentityGlow);
            rim = MathF.Max(rim, agent is { IsElite: true } ? 0.34f : IsSpecialist ? 0.28f : 0.18f);
        }

        // The rim does the most: more light from within would wash out the colours by which a body is known.
        if (visibilityHighlighted)
        {
            light = Add(light, IsBoss ? new(1f, 0.38f, 0.12f) : new(1f, 0.16f, 0.48f), 0.04f);
            rim = MathF.Max(rim, 0.62f);
        }

        if (TargetPriorityHighlighted)
        {
            light = Add(light, new(1f, 0.58f, 0.08f), 0.05f);
            rim = MathF.Max(rim, 0.85f);
        }

        if (surface.IsPainted)
            light = Add(light, Color.White, flash * (IsBoss ? PaintedBossFlash : PaintedFlash));
        if (wave > 0f)
        {
            var (color, glow, edge, _) = CoreResponse.Wave;
            light = Add(light, color, glow * wave);
            rim = MathF.Max(rim, surface.BaseRim + edge * wave);
        }

        // Has to follow all other light, because it dims their sum: at full pacing 24% of the
        // light is left, and a rim of 0.85 sinks to about 0.30.
        if (look.Pacing > 0f && (surface.IsBossCore || surface.IsBossShell))
        {
            rim = Maths.Lerp(rim, 0.08f, 0.72f * look.Pacing);
            light *= 1f - 0.76f * Maths.Clamp01(look.Pacing);
        }

        if (surface.Has(MaterialProperty.Emission))
            values.Emission = light;
        if (surface.Has(MaterialProperty.RimStrength))
            values.RimStrength = rim * (surface.Has(MaterialProperty.RimPower) ? ToonRimScale : 1f);

        static Color Add(Color light, Color more, float amount)
            => new(light.R + more.R * amount, light.G + more.G * amount, light.B + more.B * amount, light.A);
    }

    private void Fade(BodySurface surface, float dt)
    {
        var isVault = agent is { Archetype: EnemyArchetype.VaultCustodian };
        var canFadeNear = surface.Has(MaterialProperty.NearCameraFadeStart);
        // The renderer stays on here, as hiding is left to the fade value below.
        surface.Switch(isShown: true);
        if (canFadeNear && isVault && surface.Renderer is SkinnedMeshRenderer)
        {
            // With the camera inside the mesh's box the near fade grows to its full 1.1 in about
            // 0.14 seconds, and shrinks as fast once it is outside.
            var isInside = surface.Renderer.Bounds.Contains(nearLensCameraPosition);
            surface.NearFadeStart = Maths.MoveTowards(surface.NearFadeStart, isInside ? 1.1f : 0f, 8f * dt);
            surface.Values.NearCameraFadeStart = surface.NearFadeStart;
        }

        if (isVault && surface.IsPeripheral)
            surface.PeripheralVisibility = Maths.MoveTowards(surface.PeripheralVisibility, vaultWarningBodyOccludesFocus ? 0f : 1f, 6f * dt);
        // The warning body keeps 0.06, so a trace of it stays visible, while peripheral parts go
        // down to 0.
        if (isVault && surface.IsWarningBody && canFadeNear)
            surface.WarningVisibility = Maths.MoveTowards(surface.WarningVisibility, vaultWarningBodyOccludesFocus ? 0.06f : 1f, 6f * dt);

        var shown = ForegroundVisibility * deathVisibility * surface.WarningVisibility * surface.PeripheralVisibility;
        // Stretches the range from 0.42 to 1 over 0 to 1, so peripheral parts are gone when the
        // rest is merely faded. At 0.71 the factor is 0.5, which leaves about 0.36.
        if (surface.IsPeripheral)
            shown *= Maths.Clamp01((ForegroundVisibility - FadedVisibility) / (1f - FadedVisibility));
        // Within 0.25 of the part's box it thins out with the distance: at 0.1 it keeps 0.4, and
        // touching the box it is gone.
        if (nearLensSpecialistFade)
            shown *= Maths.Clamp01(4f * Vector3.Distance(nearLensCameraPosition, surface.Renderer.Bounds.ClosestPoint(nearLensCameraPosition)));
        // Wholeness is judged by the three eased values alone; death and nearness to the lens only
        // lower what is shown.
        surface.Fade(shown, isWhole: MathF.Min(ForegroundVisibility, MathF.Min(surface.WarningVisibility, surface.PeripheralVisibility)) >= 0.99f);
    }
}
