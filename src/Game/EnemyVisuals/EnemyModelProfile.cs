namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>What the author of an enemy model says about it: its place, its surface and the points that effects need.</summary>
public sealed class EnemyModelProfile : Component
{
    public EnemySurfaceType SurfaceType { get; set; }
    public SceneObject? AttackOriginAnchor { get; set; }
    public SceneObject? BossCoreAnchor { get; set; }
    public SceneObject? BossCrownAnchor { get; set; }
    public Func<Scene, SceneObject>? DeathReplacementTemplate { get; set; }
    public Func<Scene, SceneObject>? PhaseTwoAttachmentTemplate { get; set; }
    public Func<Scene, SceneObject>? PhaseThreeAttachmentTemplate { get; set; }
    public Vector3 LocalPosition { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 LocalEulerAngles { get; set; }

    public Vector3 LocalScale { get; set; } = Vector3.One;

    /// <summary>The centre for effects; without an authored one the model's own root.</summary>
    public SceneObject CenterVfxAnchor { get => field.Exists() ? field : Owner; set; } = null!;

    /// <summary>Seconds, or 0 to take the usual length.</summary>
    public float DeathDurationOverride { get; set => field = MathF.Max(value, 0f); }

    /// <summary>Parts that fade first when the camera comes close.</summary>
    public Renderer[] NearLensPeripheralRenderers { get; set; } = [];

    public void ApplyPlacement() { }

    public bool IsNearLensPeripheral(Renderer? renderer) => renderer.Exists() && Array.IndexOf(NearLensPeripheralRenderers, renderer) >= 0;
}
