namespace Pellwicks.Tovrin.HeroVisuals;

// What makes a hero stand out: marks on the ground, light at the rim, the colours of a hit or a guard.
public sealed partial class CharacterVisual
{
    private const int CrowdedEffects = 28;
    private const int CrowdedMobileEffects = 12;
    private const float PaintedTintLight = 0.62f;
    private const float RestingGlow = 0.045f;

    private HeroMarks? marks;
    private MaterialState[] materialStates = [];
    private float combatReadabilityBlend; // 1 in a busy fight

    public bool GroundIndicatorsVisible { get; private set; } = true;

    /// <summary>Scenery hides the hero, and a mark shows where it is.</summary>
    public bool VisibilityHighlighted { get; private set; }

    public bool GroundIndicatorsHidden
        => !GroundIndicatorsVisible && marks is not ({ Footprint.IsActive: true } or { OcclusionMarker.IsActive: true });

    public void SetGroundIndicatorsVisible(bool visible)
    {
        GroundIndicatorsVisible = visible;
        marks?.Footprint.ActiveSelf = visible;
        if (!visible)
            SetVisibilityHighlight(false);
    }

    /// <summary>Marks a hero that scenery hides from the camera.</summary>
    public void SetVisibilityHighlight(bool value)
    {
        VisibilityHighlighted = value && GroundIndicatorsVisible;
        marks?.OcclusionMarker.ActiveSelf = VisibilityHighlighted;
    }

    private void BuildMarks(HeroRoleDefinition role)
    {
        marks?.Destroy();
        marks = new(Owner, role, GroundHeight(-SoleDepth));
        SetGroundIndicatorsVisible(GroundIndicatorsVisible);
        if (MetaProgression.HasMasteryAura(RoleId))
            marks.AddMasteryAura(body!, CosmeticId);
    }

    private void AnimateMarks(float dt)
    {
        var pulse = flinch.IsRunning ? 0.13f * flinch.Arc : GuardRemaining > 0f ? 0.045f : 0f;
        marks?.Animate(dt, footprintScale: 1f + pulse + 0.045f * combatReadabilityBlend);
    }

    private void StepCombatReadability()
    {
        var isCrowded = !downed && (EnemyAttackTelegraph.ActiveCount > 1
            || CombatVfxBudget.ActiveCount >= (App.IsMobile ? CrowdedMobileEffects : CrowdedEffects));
        combatReadabilityBlend = Maths.MoveTowards(
            combatReadabilityBlend, isCrowded ? 1f : 0f, Clock.UnscaledDelta * (isCrowded ? 6f : 3.5f));
    }

    private void CaptureMaterials()
    {
        var states = new List<MaterialState>();
        foreach (var renderer in BodyRenderers())
        {
            var isPainted = renderer is MeshRenderer { Mesh.Colors.IsEmpty: false };
            if (isPainted && renderer.SharedMaterial?.Values.Color == Color.White)
                PellwickDye.Apply((MeshRenderer)renderer, role!, CosmeticId);
            for (var slot = 0; slot < renderer.SharedMaterials.Length; slot++)
            {
                var material = renderer.OwnMaterial(slot);
                var emission = material.Glows ? PellwickCosmeticCatalog.Tint(material.Values.Emission, role!, CosmeticId) : Color.Black;
                var isLit = material.Glows && material.Values.Emission != Color.Black;
                material.DrawsOutline &= figure != null || !isLit; // a model's lights lie within its outline
                material.Glows = true; // from now on every part can light up
                var color = material.Values.Color;
                if (!isPainted || color != Color.White)
                    color = PellwickCosmeticCatalog.Tint(color, role!, CosmeticId);
                states.Add(new(renderer, slot, color, isPainted, material.Values.RimStrength, emission, isLit));
            }
        }

        materialStates = [.. states];
    }

    private void ShowMaterials()
    {
        var (tint, amount) = flashRemaining > 0f ? (Color.White, 0.8f)
            : GuardRemaining > 0f ? (new(0.95f, 0.72f, 0.25f), 0.45f)
            : (VisibilityColor, VisibilityHighlighted ? 0.28f : 0.1f * combatReadabilityBlend);
        var rim = VisibilityHighlighted ? 0.72f : 0.24f + 0.34f * combatReadabilityBlend;
        var glow = VisibilityColor * (VisibilityHighlighted ? 0.22f : RestingGlow + 0.075f * combatReadabilityBlend);
        var paintedTint = tint * (amount * PaintedTintLight); // a material's tint could only darken the colours in a mesh, so they get it as light
        foreach (ref readonly var state in materialStates.AsSpan())
        {
            if (!state.Renderer.Exists())
                continue;
            ref var values = ref state.Renderer.SlotOverrides(state.Slot);
            values.Color = Color.Lerp(state.Color, tint, state.IsPainted ? 0f : amount).WithAlpha(state.Color.A);
            if (state.RimStrength > 0f)
                values.RimStrength = MathF.Max(state.RimStrength, rim);
            var light = state.IsPainted ? glow + paintedTint : glow;
            // A palette's sheen and a sign's light don't add up, or they would shine from all of the body and hide its shape.
            values.Emission = state.IsLit ? state.Emission + light : Brighter(state.Emission + VisibilityColor * RestingGlow, light);
        }

        static Color Brighter(Color a, Color b) => new(MathF.Max(a.R, b.R), MathF.Max(a.G, b.G), MathF.Max(a.B, b.B));
    }

    /// <summary>How a part looks when nothing happens.</summary>
    /// <param name="Emission">Of a light, or the sheen that a bought palette gives to everything else.</param>
    private readonly record struct MaterialState(
        Renderer Renderer, int Slot, Color Color, bool IsPainted, float RimStrength, Color Emission, bool IsLit);
}
