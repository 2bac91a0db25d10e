using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.EnemyVisuals;

// What holds, hides or fades whole bodies: heavy blows, the introduction of the hero, and a camera that they stand before.
public sealed partial class EnemyVisual
{
    private const float NearestFocus = 0.5f; // what is closer to the camera is never hidden
    private const float FocusMargin = 0.3f; // a body this close to the focus stands beside it, not before it
    private const float BoxMargin = 0.08f;
    private const float LensReach = 0.65f;
    private const float WarningBodyReach = 2.5f;
    private const float LensFadeSeconds = 0.22f;

    private bool presentationPaused;
    private float animatorResumeSpeed = 1f;
    private bool heroIntroHidden;
    private bool visibilityHighlighted;
    private bool nearLensSpecialistFade; // the camera is in or at the body
    private double nearLensFadeUntil;
    private Vector3 nearLensCameraPosition;
    private bool vaultWarningBodyOccludesFocus;

    public static bool HeroIntroEnemiesHidden => State.Value.IsHeroIntro;

    public static int HeroIntroHiddenVisualCount
    {
        get
        {
            var count = 0;
            foreach (var visual in ActiveVisuals)
                count += visual.heroIntroHidden ? 1 : 0;
            return count;
        }
    }

    /// <summary>Whether the body fades because it hides somebody.</summary>
    public bool ForegroundAttenuated { get; private set; }

    /// <summary>Holds every enemy body still for the length of a heavy blow.</summary>
    public static void SetCombatPresentationPaused(bool value)
    {
        var active = ActiveVisuals;
        for (var i = active.Count - 1; i >= 0; i--)
            active[i].SetPresentationPaused(value);
    }

    /// <summary>Hides every enemy for the introduction of the hero, also those that appear meanwhile.</summary>
    public static void SetHeroIntroEnemiesHidden(bool value)
    {
        var shared = State.Value;
        shared.IsHeroIntro = value;
        for (var i = shared.Active.Count - 1; i >= 0; i--)
            shared.Active[i].SetHeroIntroHidden(value);
    }

    /// <summary>Fades the bodies that stand between the camera and what the player has to see.</summary>
    public static void RefreshForegroundPriority(Vector3 cameraPosition, List<Vector3> protectedFocuses,
        EnemyVisual? protectedTarget)
    {
        foreach (var visual in ActiveVisuals)
            visual.RefreshForeground(cameraPosition, protectedFocuses, isProtected: visual == protectedTarget);
    }

    /// <summary>Whether an enemy that matters right now hides a point from the camera.</summary>
    public static bool ProtectedEnemyOccludes(Vector3 cameraPosition, Vector3 focus, EnemyVisual? protectedTarget)
    {
        foreach (var visual in ActiveVisuals)
            if (visual.agent is { IsDying: false } enemy
                && (visual == protectedTarget || enemy.IsBoss || enemy.IsRoomSpecialist || enemy.IsTelegraphingAttack)
                && visual.Occludes(cameraPosition, focus))
                return true;
        return false;
    }

    public void SetPresentationPaused(bool value)
    {
        if (presentationPaused == value)
            return;
        if (value && animator.Exists())
            animator.PlayFrame(); // the blow that holds everybody is held in its contact pose
        presentationPaused = value;
        if (!animator.Exists())
            return;
        if (value)
        {
            animatorResumeSpeed = synchronizedStartHeld ? synchronizedResumeSpeed : animator.Speed;
            animator.Speed = 0f;
        }
        else if (!synchronizedStartHeld || synchronizedStartFrame != Clock.Frame) // else the start holds it until the next frame
            animator.Speed = animatorResumeSpeed > 0f ? animatorResumeSpeed : 1f;
    }

    public void SetVisibilityHighlight(bool value) => visibilityHighlighted = value && agent is { IsDying: false };

    private void SetHeroIntroHidden(bool value)
    {
        heroIntroHidden = value;
        if (value)
            visibilityHighlighted = false;
        Get<EliteEnemyAdornment>()?.SetHidden(value);
        var isShown = !value && !deathReplacementActive && deathVisibility > 0f;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[model, contactShadow, bossAura?.Owner])
            if (part.Exists())
                part.ActiveSelf = isShown;
        if (isShown && model.Exists() && arrivalRemaining > 0f)
            BeginArrival();
    }

    private void RefreshForeground(Vector3 camera, List<Vector3> focuses, bool isProtected)
    {
        var isTelegraphing = agent is { IsTelegraphingAttack: true };
        if (agent is { IsRoomSpecialist: true, IsBoss: false, IsDying: false } && !isTelegraphing && !attack.IsRunning && !skill.IsRunning)
        {
            if (NearLensOccludes(camera, focuses, LensReach, BoxMargin, warningBody: false))
                nearLensFadeUntil = Clock.RealTime + LensFadeSeconds;
        }
        else
            nearLensFadeUntil = 0;

        nearLensSpecialistFade = Clock.RealTime < nearLensFadeUntil;
        nearLensCameraPosition = camera;
        vaultWarningBodyOccludesFocus = isTelegraphing && agent!.Archetype == EnemyArchetype.VaultCustodian
            && NearLensOccludes(camera, focuses, WarningBodyReach, 0f, warningBody: true);
        var mayFade = !isProtected && agent is { IsBoss: false, IsRoomSpecialist: false, IsDying: false } && !isTelegraphing;
        ForegroundAttenuated = nearLensSpecialistFade || (mayFade && Occludes(camera, CollectionsMarshal.AsSpan(focuses)));
    }

    private bool Occludes(Vector3 camera, params ReadOnlySpan<Vector3> focuses)
    {
        foreach (var surface in surfaces)
        {
            if (!surface.IsFirstSlot || !surface.CanOcclude)
                continue;
            var box = surface.Renderer.Bounds.Expand(BoxMargin);
            foreach (var focus in focuses)
                if (IsBehind(box, camera, focus))
                    return true;
        }

        return false;
    }

    /// <summary>Whether a part of the body right at the camera hides a focus.</summary>
    /// <param name="warningBody">Asks only for the part that a warning Custodian shows largest.</param>
    private bool NearLensOccludes(Vector3 camera, List<Vector3> focuses, float reach, float margin, bool warningBody)
    {
        foreach (var surface in surfaces)
        {
            if (!surface.IsFirstSlot || !surface.CanOcclude || (warningBody && !(surface.IsWarningBody && surface.Renderer.IsOn)))
                continue;
            var bounds = surface.Renderer.Bounds;
            if (Vector3.DistanceSquared(bounds.Expand(margin).ClosestPoint(camera), camera) > reach * reach)
                continue;
            foreach (var focus in focuses)
                if (IsBehind(bounds.Expand(BoxMargin), camera, focus))
                    return true;
        }

        return false;
    }

    private static bool IsBehind(in Bounds box, Vector3 camera, Vector3 focus)
    {
        var way = focus - camera;
        var length = way.Length();
        return length > NearestFocus && box.IntersectRay(camera, way / length, out var distance) && distance < length - FocusMargin;
    }
}
