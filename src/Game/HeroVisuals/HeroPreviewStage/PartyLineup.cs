namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class HeroPreviewStage
{
    private void CreatePartyLineup(UiImage target)
    {
        var stage = Scene.Create("Pellwick Party Lineup Stage", stageRoot);
        stage.LocalPosition = new(-32f, 0f, 0f); // no other camera sees it there
        var root = Scene.Create("Pellwick Party Lineup", stage);
        var (ridu, zidu, nox) = (HeroRoleCatalog.All[0], HeroRoleCatalog.All[1], HeroRoleCatalog.All[2]);
        lineup = new()
        {
            Stage = stage,
            Root = root,
            Heroes = [.. HeroRoleCatalog.All.Select(role => CreateLineupHero(root, role))],
            Pulse = StageParts.AddShape(root, "Lineup Selection Ground Pulse", Primitive.Cylinder, Vector3.Zero, new(0.35f, 0.008f, 0.35f)),
            PulseCore = StageParts.AddShape(root, "Lineup Selection Pulse Core", Primitive.Cylinder, Vector3.Zero, new(0.24f, 0.009f, 0.24f)),
            Camera = StageParts.AddCamera(stage, "Pellwick Party Lineup Camera", new(0.008f, 0.014f, 0.045f), LineupFieldOfView, far: 14f,
                CreateTexture("Pellwick Party Lineup", Vector2.Zero, isLarge: true)),
            Air = StageAir.Add(stage, new(0f, 0.85f, -1.6f), 3.4f),
            Rim = AddSpot(stage, "Lineup Rim", new(0f, 2.7f, -1.8f), new(0f, 1f, 0f), 70f),
            Target = target,
        };
        lineup.Heroes[0].Key = AddKey(ridu, new(2.2f, 3.2f, 2.7f), new(HeroSpacing, 0.9f, 0f), 48f);
        lineup.Heroes[1].Key = AddKey(zidu, new(0f, 3.6f, 2.5f), new(0f, 0.95f, 0f), 46f);
        lineup.Heroes[2].Key = AddKey(nox, new(-2.2f, 3.2f, 2.7f), new(-HeroSpacing, 0.9f, 0f), 48f);
        lineup.Rim.Color = RimColor;
        lineup.Rim.Intensity = RimIntensity;
        lineup.Pulse.Owner.ActiveSelf = lineup.PulseCore.Owner.ActiveSelf = false;

        ConfigureLineup(PellwickCosmeticId.Origin);
        UpdateLineupCamera();

        Light AddKey(HeroRoleDefinition role, Vector3 from, Vector3 at, float angle)
        {
            var key = AddSpot(stage, $"Lineup {role.DisplayName} Key", from, at, angle);
            key.Color = role.AccentColor.Lighten(0.55f); // a stronger colour would hide the palette that the hero wears
            return key;
        }
    }

    private LineupHero CreateLineupHero(SceneObject root, HeroRoleDefinition role)
    {
        var side = 1f - (int)role.Id; // Ridu on the left: the camera looks back along the z axis
        var place = new Vector3(side * HeroSpacing, 0f, side == 0f ? 0.08f : 0f);
        var pivot = Scene.Create($"{role.DisplayName} Lineup Pivot", root);
        pivot.LocalPosition = place;
        pivot.LocalRotation = Rotations.Euler(0f, -22f * side, 0f); // toward the middle, so that blades and staff take less of the width
        return new()
        {
            Role = role,
            Place = place,
            Pivot = pivot,
            Visual = AddHero(pivot, $"{role.DisplayName} Lineup Model"),
            Pedestal = StageParts.AddPedestal(root, $"{role.DisplayName} Lineup Pedestal", place + Vectors.Up * PedestalHeight, SmallPedestal),
        };
    }

    /// <summary>All three heroes side by side, with a camera and lights of their own. They share the showcase's image.</summary>
    private sealed class PartyLineup
    {
        public required SceneObject Stage { get; init; }

        /// <summary>What the player turns.</summary>
        public required SceneObject Root { get; init; }

        /// <summary>By the number of their role.</summary>
        public required LineupHero[] Heroes { get; init; }

        /// <summary>The ring of light that spreads below a hero that was just chosen, and the dark disc that makes it a ring.</summary>
        public required MeshRenderer Pulse { get; init; }

        public required MeshRenderer PulseCore { get; init; }
        public required StageAir Air { get; init; }
        public required Camera Camera { get; init; }

        /// <summary>Where the camera stands while nobody needs more room.</summary>
        public Vector3 FittedCameraPlace { get; set; }

        public required Light Rim { get; init; }
        public required UiImage Target { get; init; }
        public PreviewResizeGate ResizeGate { get; } = new();
        public PellwickCosmeticId Cosmetic { get; set; }
        public HeroRoleId SelectedRole { get; set; }
        public LineupHero Selected => Heroes[(int)SelectedRole];
        public float ManualYaw { get; set; }
        public float Zoom01 { get; set; } = InitialZoom;
        public LineupHero? Pulsing { get; set; }
        public float PulseElapsed { get; set; }

        /// <summary>Degrees by which the camera still sees less, after a choice right before this one.</summary>
        public float EarlierZoom { get; set; }
    }

    private sealed class LineupHero
    {
        public required HeroRoleDefinition Role { get; init; }
        public required Vector3 Place { get; init; }
        public required SceneObject Pivot { get; init; }
        public required CharacterVisual Visual { get; init; }
        public required MeshRenderer Pedestal { get; init; }
        public Bounds Room { get; set; }
        public Light Key { get; set; } = null!;

        /// <summary>How far it has stepped forward, 0 to 1.</summary>
        public float Selection { get; set; }
    }
}
