namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class HeroPreviewStage
{
    private const float PedestalHeight = -0.48f;

    private static readonly Color SmallBackground = new(0.018f, 0.024f, 0.06f);
    private static readonly Color PedestalBase = new(0.025f, 0.035f, 0.085f);

    private PreviewSlot CreateSlot(HeroRoleDefinition role, UiImage target, bool isShowcase)
    {
        var name = $"{role.DisplayName} {(isShowcase ? "Showcase" : "Preview")}";
        var root = Scene.Create($"{name} Stage", stageRoot);
        root.LocalPosition = new(8f * slots.Count, 0f, 0f); // out of each other's sight
        var pivot = Scene.Create($"{name} Pivot", root);
        var pedestal = StageParts.AddPedestal(root, $"{role.DisplayName} Preview Pedestal", Vectors.Up * PedestalHeight,
            isShowcase ? new(1.65f, 0.1f, 1.65f) : new(1.35f, 0.08f, 1.35f));

        var camera = StageParts.AddCamera(root, $"{name} Camera",
            isShowcase ? new(0.008f, 0.014f, 0.045f) : SmallBackground, fieldOfView: isShowcase ? 30f : 35f, far: isShowcase ? 16f : 12f,
            CreateTexture(name, Vector2.Zero, isShowcase));
        var portrait = PortraitHeight(role.Id);
        StageParts.Aim(camera, new(0f, portrait + 0.2f, 3.3f), new(0f, portrait, 0f)); // the showcase moves it on from there
        target.Texture = camera.Target;
        target.Color = Color.White;

        var slot = new PreviewSlot
        {
            Root = root,
            Pivot = pivot,
            Visual = AddHero(pivot, $"{name} Model"),
            Pedestal = pedestal,
            Camera = camera,
            Lights =
            [
                AddSpot(root, $"{role.DisplayName} Preview Key", new(-2f, 3.5f, 2.5f), new(0f, 0.75f, 0f), 55f),
                AddSpot(root, $"{role.DisplayName} Preview Rim", new(2.2f, 2.4f, -0.8f), new(0f, 1f, 0f), 62f),
                AddSpot(root, $"{role.DisplayName} Preview Fill", new(0f, 1.7f, 3.2f), new(0f, 1.3f, 0f), 96f),
            ],
            Air = StageAir.Add(root, new(0f, 0.85f, -0.9f), isShowcase ? 2.5f : 3.5f),
            Target = target,
            IsShowcase = isShowcase,
        };
        slots.Add(slot);
        ConfigureSlot(slot, role, cosmeticOverride: null);
        return slot;
    }

    private void ConfigureSlot(PreviewSlot slot, HeroRoleDefinition role, PellwickCosmeticId? cosmeticOverride)
    {
        slot.Role = role.Id;
        slot.Visual.Configure(role, cosmeticOverride);
        slot.Pivot.SetLayer(PreviewLayer);
        StageParts.Stand(slot.Visual, PedestalHeight + slot.Pedestal.Owner.LocalScale.Y);

        var accent = PellwickCosmeticCatalog.Accent(role, slot.Visual.CosmeticId);
        StageParts.PaintPedestal(slot.Pedestal, Color.Lerp(PedestalBase, accent, slot.IsShowcase ? 0.42f : 0.28f), accent);
        slot.Air.Color = accent;
        if (!slot.IsShowcase)
            slot.Camera.BackgroundColor = Color.Lerp(SmallBackground, accent, 0.14f); // it lies on a card of that colour
        var lighting = RolePreviewLighting.For(role.Id, slot.IsShowcase);
        (slot.Lights[0].Color, slot.Lights[0].Intensity) = (lighting.KeyColor, lighting.KeyIntensity);
        (slot.Lights[1].Color, slot.Lights[1].Intensity)
            = (slot.IsShowcase ? Color.Lerp(lighting.RimColor, accent, 0.38f) : lighting.RimColor, lighting.RimIntensity);
        (slot.Lights[2].Color, slot.Lights[2].Intensity) = (lighting.FillColor, lighting.FillIntensity);
        if (!slot.IsShowcase)
            return;
        PoseShowcaseEquipment(slot.Visual);
        UpdateShowcaseCamera(slot);
    }

    /// <summary>A small picture shows the hero from the belt up, or its face would be a few pixels. This is the height of its middle.</summary>
    private static float PortraitHeight(HeroRoleId role) => role switch { HeroRoleId.Ridu => 1.18f, HeroRoleId.Zidu => 1.15f, _ => 1.6f };

    private CharacterVisual AddHero(SceneObject pivot, string name)
    {
        var hero = Scene.Create<CharacterVisual>(name, pivot);
        hero.IsStaged = true;
        return hero;
    }

    private static Light AddSpot(SceneObject stage, string name, Vector3 from, Vector3 at, float angle)
        => StageParts.AddSpot(stage, name, from, at, angle, range: 10f);

    /// <summary>A hero with its pedestal, camera and lights, and the image that shows it.</summary>
    private sealed class PreviewSlot
    {
        public required SceneObject Root { get; init; }
        public required SceneObject Pivot { get; init; }
        public required CharacterVisual Visual { get; init; }
        public required MeshRenderer Pedestal { get; init; }
        public required StageAir Air { get; init; }
        public required Camera Camera { get; init; }

        /// <summary>Key, rim and fill.</summary>
        public required Light[] Lights { get; init; }

        public required UiImage Target { get; init; }
        public required bool IsShowcase { get; init; }
        public PreviewResizeGate ResizeGate { get; } = new();
        public HeroRoleId Role { get; set; }

        /// <summary>Degrees that the player has turned the hero.</summary>
        public float ManualYaw { get; set; }

        public float Zoom01 { get; set; } = 0.5f;
    }
}
