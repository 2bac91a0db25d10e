namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What the author of a hero model says about it: its place, and the points that effects and equipment need.</summary>
public sealed class CharacterModelProfile : Component
{
    public Vector3 LocalPositionOffset { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 LocalEulerOffset { get; set; }

    public Vector3 ScaleMultiplier { get; set; } = Vector3.One;
    public SceneObject GroundAnchor { get => field.Exists() ? field : Owner; set; } = null!;
    public SceneObject CenterVfxAnchor { get => field.Exists() ? field : Owner; set; } = null!;
    public SceneObject HitVfxAnchor { get => field.Exists() ? field : CenterVfxAnchor; set; } = null!;
    public SceneObject HeadAnchor { get => field.Exists() ? field : Owner; set; } = null!;
    public SceneObject? LeftHandSocket { get; set; }
    public SceneObject? RightHandSocket { get; set; }
    public SceneObject? LeftFootSocket { get; set; }
    public SceneObject? RightFootSocket { get; set; }
    public SceneObject? LeftWeaponTip { get; set; }
    public SceneObject? RightWeaponTip { get; set; }

    /// <summary>A simple stand-in: its parts are coloured by name and moved by code.</summary>
    public bool UsePrototypeTint { get; set; }

    public Color PrototypeTint { get; set; } = Color.White;

    /// <summary>Every point that effects and equipment need is set, with one weapon tip at least.</summary>
    public bool ProductionAttachmentContractReady
        => GroundAnchor != Owner && CenterVfxAnchor != Owner && HitVfxAnchor != Owner && HeadAnchor != Owner
            && LeftHandSocket.Exists() && RightHandSocket.Exists() && LeftFootSocket.Exists() && RightFootSocket.Exists()
            && (LeftWeaponTip.Exists() || RightWeaponTip.Exists());

    /// <summary>The point belongs to this model.</summary>
    public bool IsOwned(SceneObject? candidate)
    {
        for (var at = candidate; at.Exists(); at = at.Parent)
            if (at == Owner)
                return true;
        return false;
    }

    /// <summary>Puts the model where its author wants it. Once: the scale multiplies.</summary>
    public void ApplyPlacement()
        => Owner.SetLocal(LocalPositionOffset, Rotations.Euler(LocalEulerOffset), Owner.LocalScale * ScaleMultiplier);

    public void AssignWeaponTips(SceneObject? leftTip, SceneObject? rightTip) => (LeftWeaponTip, RightWeaponTip) = (leftTip, rightTip);
}
