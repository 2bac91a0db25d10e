namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Keeps a hero's feet on the ground and in their place, and leads the hands of a reviver.</summary>
public sealed class CharacterFootPlacement : Component
{
    public bool Ready => false;
    public bool ReviveHandIkReady => false;

    public void Initialize(CharacterVisual owner, CharacterModelProfile profile) { }

    public void SetPresentationState(float movement, Vector3 localDirection, bool attackPlanted, bool actionActive,
        bool downed) { }

    public void ProbeLocomotionTransition() { }
    public void CancelLocomotionTransition() { }
    public void SetReviveChannel(bool active, Vector3 contactTarget, HeroRoleId role) { }
    public void SetReviveApproach(bool active, float phase, HeroRoleId role) { }
}
