namespace Pellwicks.Tovrin.HeroVisuals;

// The whole party side by side. Whoever is chosen steps forward into the light.
public sealed partial class HeroPreviewStage
{
    private const float LineupTurn = 28f; // degrees to either side
    private const float HeroSpacing = 1.6f; // Zidu and his shield are broad
    private const float LineupFieldOfView = 24f;
    private const float KeyIntensity = 5.6f;
    private const float SelectedKeyIntensity = 9.6f;
    private const float RimIntensity = 5.4f;
    private const float PulseSeconds = 0.52f;
    private const float PulseHeight = -0.34f;
    private const float LineupMargin = 0.035f;
    private const float ZoomTravel = 1.2f; // metres
    private const float SelectedScale = 1.1f, OtherScale = 0.94f;
    private const float SelectedAhead = 0.44f, OtherAhead = -0.12f;

    private static readonly Color RimColor = new(0.55f, 0.72f, 1f);
    private static readonly Color PulseDark = new(0.012f, 0.016f, 0.055f);
    private static readonly Vector3 SmallPedestal = new(0.92f, 0.08f, 0.92f);
    private static readonly Vector3 SelectedPedestal = new(1.08f, 0.115f, 1.08f);

    private PartyLineup? lineup;
    private bool lineupVisible;

    public bool ShowcaseLineupVisible => lineupVisible;
    public HeroRoleId LineupSelectedRole => lineup?.SelectedRole ?? HeroRoleId.Ridu;
    public int LineupAdaptiveFramingCorrections { get; private set; }
    public int LineupSelectionChanges { get; private set; }
    public int LineupSelectionDepthRoleMask { get; private set; }
    public int LineupSelectionDepthTransitions { get; private set; }
    public int LineupSelectionEffectsPlayed { get; private set; }
    public int LineupSelectionEffectsEnded { get; private set; }
    public int LineupSelectionEffectRoleMask { get; private set; }
    public float LineupMaximumViewportOverflow { get; private set; }
    public float LineupSelectionEffectPeakScale { get; private set; }
    public int LineupRoleMask => MaskOf(static hero => (int)hero.RoleId);
    public int LineupCosmeticMask => MaskOf(static hero => (int)hero.CosmeticId);
    public int LineupModelCount => lineup?.Heroes.Length ?? 0;
    public bool LineupLightingReady => lineup != null && Array.TrueForAll(lineup.Heroes, static hero => hero.Key.Exists()) && lineup.Rim.Exists();
    public bool LineupFramingReady => LineupBounds.IsWithin(0.02f);
    public string LineupFramingDiagnostic => LineupBounds.ToString();
    public bool LineupEquipmentReady => All(static (_, hero) => HasShield(hero.Visual) == (hero.Role.Id == HeroRoleId.Zidu));

    /// <summary>Ridu stands on the left of the picture, Nox on the right.</summary>
    public bool LineupScreenOrderReady => lineup != null && ScreenPlace(0) < ScreenPlace(1) && ScreenPlace(1) < ScreenPlace(2);

    public string LineupScreenOrderDiagnostic
        => lineup == null ? "unavailable" : $"{ScreenPlace(0):0.000}/{ScreenPlace(1):0.000}/{ScreenPlace(2):0.000}";

    /// <summary>No other camera of the stage can see the lineup.</summary>
    public bool LineupPreviewIsolationReady
        => lineup != null && slots.TrueForAll(slot => Vector3.Distance(slot.Pivot.Position, lineup.Root.Position) > slot.Camera.Far + 2f);

    public bool LineupSelectionHighlightReady => All(static (isSelected, hero) => isSelected
        ? hero.Pedestal.Owner.LocalScale.X >= 1.07f && hero.Key.Intensity >= 9f
        : hero.Pedestal.Owner.LocalScale.X <= 0.93f && hero.Key.Intensity <= 6f);

    public bool LineupSelectionDepthReady => All(static (isSelected, hero) => isSelected
        ? hero.Pivot.LocalPosition.Z >= hero.Place.Z + 0.36f && hero.Pivot.LocalScale.X >= 1.065f
        : hero.Pivot.LocalPosition.Z <= hero.Place.Z - 0.075f && hero.Pivot.LocalScale.X <= 0.98f);

    public bool LineupRolePoseReady => All(static (isSelected, hero) => isSelected
        ? hero.Visual.LineupSelectionPoseReady
        : hero.Visual.LineupCompanionIdleReady);

    public bool LineupSelectionEffectActive => lineup?.Pulsing != null;
    public bool LineupSelectionEffectReady => LineupSelectionEffectActive && lineup!.PulseCore.Owner.ActiveSelf;

    private float LineupDistance => Vector3.Distance(lineup!.Camera.Position, lineup.Root.Position);

    private PictureBounds LineupBounds
    {
        get
        {
            if (lineup == null)
                return default;
            var seen = new PictureBounds(lineup.Camera);
            foreach (var hero in lineup.Heroes)
                seen.Add(hero.Visual, framed);
            return seen;
        }
    }

    /// <summary>Shows all three heroes, or one.</summary>
    public void SetShowcaseLineup(bool value)
    {
        if (showcase == null || lineup == null)
            return;
        if (!value)
            EndLineupSelectionEffect();
        else if (lineup.Cosmetic != ShowcaseCosmetic)
            ConfigureLineup(ShowcaseCosmetic); // the party wears what the single hero wore
        lineupVisible = value;
        showcase.Target.Texture = value ? lineup.Camera.Target : showcase.Camera.Target;
        RefreshEnabled();
        UpdateLineupCamera(); // only now the picture has its shape
    }

    public void SetLineupSelection(HeroRoleId role)
    {
        if (lineup == null || role < 0 || (int)role >= lineup.Heroes.Length)
            return;
        lineup.SelectedRole = role;
        RefreshLineupSelection();
        PresentLineupSelectionPose();
        PlayLineupSelectionEffect(lineup.Selected);
        LineupSelectionChanges++;
        LineupSelectionDepthTransitions++;
    }

    private void ConfigureLineup(PellwickCosmeticId cosmetic)
    {
        lineup!.Cosmetic = cosmetic;
        foreach (var hero in lineup.Heroes)
        {
            hero.Visual.Configure(hero.Role, cosmetic);
            hero.Visual.SetGroundIndicatorsVisible(false); // their ring is wider than the pedestal
            hero.Pivot.SetLayer(PreviewLayer);
            PoseShowcaseEquipment(hero.Visual);
            hero.Room = RoomOf(hero);
        }

        RefreshLineupSelection();
        PresentLineupSelectionPose();
    }

    private void RefreshLineupSelection()
    {
        foreach (var hero in lineup!.Heroes)
        {
            var isSelected = hero == lineup.Selected;
            var accent = PellwickCosmeticCatalog.Accent(hero.Role, lineup.Cosmetic);
            hero.Pedestal.Owner.LocalScale = isSelected ? SelectedPedestal : SmallPedestal;
            StageParts.PaintPedestal(hero.Pedestal, Color.Lerp(PedestalBase, accent, isSelected ? 0.82f : 0.38f), accent);
            hero.Key.Intensity = isSelected ? SelectedKeyIntensity : KeyIntensity;
            if (isSelected)
                lineup.Air.Color = accent;
        }
    }

    private void PresentLineupSelectionPose()
    {
        foreach (var hero in lineup!.Heroes)
            if (hero == lineup.Selected)
                hero.Visual.PlayLineupSelectionPose();
            else
                hero.Visual.PlayLineupCompanionIdle();
    }

    private void PlayLineupSelectionEffect(LineupHero hero)
    {
        (lineup!.Pulsing, lineup.PulseElapsed) = (hero, 0f);
        lineup.EarlierZoom = LineupFieldOfView - lineup.Camera.FieldOfView;
        var accent = PellwickCosmeticCatalog.Accent(hero.Role, lineup.Cosmetic);
        RuntimeMaterials.ApplyGlow(lineup.Pulse, accent, 1.2f);
        RuntimeMaterials.ApplyTint(lineup.PulseCore, Color.Lerp(PulseDark, accent, 0.12f));
        lineup.Pulse.Owner.ActiveSelf = lineup.PulseCore.Owner.ActiveSelf = true;
        LineupSelectionEffectsPlayed++;
        LineupSelectionEffectRoleMask |= 1 << (int)hero.Role.Id;
        CombatFeedback.PlayLineupSelection(hero.Role.Id);
    }

    /// <summary>A ring of light spreads below the chosen hero, and the camera takes a short breath.</summary>
    private void UpdateLineupSelectionEffect(float dt)
    {
        if (lineup is not { Pulsing: { } pulsing })
            return;
        lineup.PulseElapsed += MathF.Max(dt, 0f);
        var t = Maths.Clamp01(lineup.PulseElapsed / PulseSeconds);
        var swell = MathF.Sin(MathF.PI * t);

        var size = (0.65f + 1.55f * t) * (1f + 0.08f * swell);
        var place = pulsing.Pivot.LocalPosition.WithY(PulseHeight);
        lineup.Pulse.Owner.SetLocal(place, Quaternion.Identity, new(size, 0.008f, size));
        lineup.PulseCore.Owner.SetLocal(place + Vectors.Up * 0.008f, Quaternion.Identity, new(0.66f * size, 0.009f, 0.66f * size));
        LineupSelectionEffectPeakScale = MathF.Max(LineupSelectionEffectPeakScale, size);

        foreach (var hero in lineup.Heroes)
            hero.Key.Intensity = hero == pulsing ? SelectedKeyIntensity + 3.4f * swell : KeyIntensity;
        lineup.Rim.Color = Color.Lerp(RimColor, pulsing.Role.AccentColor, 0.72f * swell);
        lineup.Rim.Intensity = RimIntensity + 2.2f * swell;
        lineup.Camera.FieldOfView = LineupFieldOfView - MathF.Max(1.15f * swell, (1f - t) * lineup.EarlierZoom);
        if (t >= 1f)
            EndLineupSelectionEffect();
    }

    private void EndLineupSelectionEffect()
    {
        if (lineup is not { Pulsing: not null })
            return;
        lineup.Pulsing = null;
        lineup.Pulse.Owner.ActiveSelf = lineup.PulseCore.Owner.ActiveSelf = false;
        lineup.Camera.FieldOfView = LineupFieldOfView;
        foreach (var hero in lineup.Heroes)
            hero.Key.Intensity = hero == lineup.Selected ? SelectedKeyIntensity : KeyIntensity;
        (lineup.Rim.Color, lineup.Rim.Intensity) = (RimColor, RimIntensity);
        LineupSelectionEffectsEnded++;
    }

    private void UpdateLineupSelectionPose(float dt)
    {
        var way = Maths.ShareOfWay(18f, dt);
        foreach (var hero in lineup!.Heroes)
        {
            hero.Selection += way * ((hero == lineup.Selected ? 1f : 0f) - hero.Selection);
            var forward = Maths.Lerp(OtherAhead, SelectedAhead, hero.Selection);
            hero.Pivot.LocalPosition = hero.Place + new Vector3(0f, 0.04f * hero.Selection, forward);
            hero.Pivot.LocalScale = new(Maths.Lerp(OtherScale, SelectedScale, hero.Selection));
            var pedestal = hero.Pedestal.Owner;
            pedestal.LocalPosition = hero.Place + new Vector3(0f, PedestalHeight, forward);
            var top = PedestalHeight + pedestal.LocalScale.Y - hero.Pivot.LocalPosition.Y;
            StageParts.Stand(hero.Visual, top / hero.Pivot.LocalScale.Y); // the soles stay on it while both change their size
        }

        if (LineupSelectionDepthReady)
            LineupSelectionDepthRoleMask |= 1 << (int)lineup.SelectedRole;
    }

    /// <summary>At its nearest the camera stands where the party just fits, whoever has stepped forward.</summary>
    private void UpdateLineupCamera()
    {
        var camera = lineup!.Camera;
        StageParts.Aim(camera, new(0f, 1.25f, 11f), new(0f, 0.25f, 0f));
        for (var pass = 0; pass < 5; pass++)
        {
            var seen = Room();
            camera.Position -= camera.Forward * (seen.Depth * (MathF.Max(seen.Size.X, seen.Size.Y) / (1f - 2f * LineupMargin) - 1f));
            CenterView(camera, Room());
        }

        camera.Position -= camera.Forward * (ZoomTravel * (1f - lineup.Zoom01));
        lineup.FittedCameraPlace = camera.Position;
        UpdateLineupDepthRange();

        PictureBounds Room()
        {
            var seen = new PictureBounds(camera);
            foreach (var hero in lineup.Heroes)
                foreach (var side in (ReadOnlySpan<float>)[1f, -1f]) // the same room on both sides keeps Zidu in the middle
                    seen.Add(new Bounds(lineup.Stage.Position + hero.Room.Center with { X = hero.Room.Center.X * side }, hero.Room.Size));
            return seen;
        }
    }

    /// <summary>The box that a hero at rest takes up on the stage when it is the chosen one.</summary>
    private Bounds RoomOf(LineupHero hero)
    {
        framed.Clear();
        hero.Visual.Body!.GetInChildren(framed, includeInactive: true);
        var (growth, turn) = (SelectedScale / hero.Pivot.LocalScale.X, lineup!.Root.LocalRotation);
        lineup.Root.LocalRotation = Quaternion.Identity;
        var soles = hero.Visual.PresentationGroundPosition;
        var stand = hero.Place + new Vector3(0f, PedestalHeight + SelectedPedestal.Y, SelectedAhead);
        var corners = framed.SelectMany(part => (Vector3[])[part.Bounds.Min, part.Bounds.Max]);
        var room = Bounds.Around([.. corners.Select(corner => stand + (corner - soles) * growth)]);
        lineup.Root.LocalRotation = turn;
        return room;
    }

    private void UpdateLineupDepthRange() => lineup!.Camera.Far = MathF.Max(14f, LineupDistance + 6f);

    /// <summary>Keeps the whole party in the picture, also while it turns or swings its weapons, and then comes back.</summary>
    private void StabilizeLineupFraming()
    {
        ReturnLineupCamera();
        var seen = LineupBounds;
        if (seen.Points == 0 || seen.Depth <= 0f)
            return;
        var overflow = LineupMargin - MathF.Min(MathF.Min(seen.Min.X, seen.Min.Y), 1f - MathF.Max(seen.Max.X, seen.Max.Y));
        LineupMaximumViewportOverflow = MathF.Max(LineupMaximumViewportOverflow, overflow);
        if (overflow <= 0f)
            return;

        var camera = lineup!.Camera;
        var excess = MathF.Max(seen.Size.X, seen.Size.Y) / 0.93f - 1f;
        if (excess > 0f)
            camera.Position -= camera.Forward * (excess * LineupDistance * 1.08f);
        CenterView(camera, LineupBounds);
        LineupAdaptiveFramingCorrections++;
        UpdateLineupDepthRange();
    }

    private void ReturnLineupCamera()
    {
        var (camera, place) = (lineup!.Camera, lineup.Camera.Position);
        if (Array.Exists(lineup.Heroes, static hero => hero.Visual.IsActing))
            return;
        camera.Position = lineup.FittedCameraPlace;
        camera.Position = LineupBounds.IsWithin(LineupMargin)
            ? Vector3.Lerp(place, lineup.FittedCameraPlace, Maths.ShareOfWay(ReturnRate, Clock.UnscaledDelta))
            : place;
    }

    private float ScreenPlace(int hero) => lineup!.Camera.WorldToViewport(lineup.Heroes[hero].Visual.CenterVfxPosition).X;

    /// <summary>Whether something holds for every hero; the check also gets whether that one is chosen.</summary>
    private bool All(Func<bool, LineupHero, bool> holds)
    {
        if (lineup == null)
            return false;
        foreach (var hero in lineup.Heroes)
            if (!holds(hero == lineup.Selected, hero))
                return false;
        return true;
    }

    private int MaskOf(Func<CharacterVisual, int> number)
    {
        var mask = 0;
        if (lineup != null)
            foreach (var hero in lineup.Heroes)
                mask |= 1 << number(hero.Visual);
        return mask;
    }
}
