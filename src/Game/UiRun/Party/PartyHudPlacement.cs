namespace Pellwicks.Tovrin.UiRun;

/// <summary>How much of what lies under the party panel has to shine through.</summary>
public enum PartyBackdrop { Solid, OverBody, OverWarning }

/// <summary>
/// Where the party panel stands. In a narrow window it is enlarged and can cover the fight, so it drops to the lower edge whenever it hides
/// less there, and fades over bodies and warnings. All times are real time, all rectangles pixels.
/// </summary>
public sealed class PartyHudPlacement(TovrinRuntimeUi ui, UiRect panel) : ScreenPanel(ui)
{
    private const float MostShare = 0.25f; // of the screen's width, beside which the fight still has room
    private const float RoomyWindow = 1280f;
    private const float MostEnlargement = 0.4f;
    private const float Top = 136f;
    private const float LowerMargin = 24f;
    private const float EdgeMargin = 12f;
    private const int MostObstacles = 3;

    private const float ScoringSeconds = 0.1f;
    private const float QuickSwitchSeconds = 0.15f;
    private const float SettledSwitchSeconds = 1.2f;
    private const int QuickSwitchWarnings = 2;
    private const float ScoreMargin = 0.35f;
    private const float ClearScore = 0.05f;
    private const float RevealCoverage = 0.25f;
    private const float RevealSeconds = 0.35f;

    private const float BodyHeight = 1.8f, BossHeight = 3f; // metres
    private const float HeroWeight = 10f, BossWeight = 3f, AttackerWeight = 2f;

    private static readonly Vector2 BodyPadding = new(12f, 8f);

    private double nextScoring, lastSwitch = double.NegativeInfinity, revealUntil;

    /// <summary>How much of the fight a place of the panel hides.</summary>
    public readonly record struct Cover(float Score, int UrgentWarnings, bool HidesHero);

    public bool IsLowered { get; private set; }
    public PartyBackdrop Backdrop { get; private set; }

    /// <summary>0 in a window of 1440 pixels or more, 1 at 960.</summary>
    public float Narrowness => Maths.Clamp01((1440f - App.Screen.Width) / 480f);

    /// <summary>The party fights where the panel is so wide, or the screen so narrow, that it stands on the arena.</summary>
    public bool IsOverCrampedFight => IsCramped && !IsMenuOpen && Game.Phase == RunPhase.Fight;

    private bool IsCramped => !App.IsMobile && PartyHudRow.FullWidth * Enlargement > MostShare * SafeRoot.Width;

    private float Enlargement => 1f + MostEnlargement * Narrowness;

    /// <summary>0 in a window of 1280 pixels or more, 1 at 960.</summary>
    private float Compactness => Maths.Clamp01((RoomyWindow - App.Screen.Width) / 320f);

    /// <summary>Whether the lower place is the better one. The longer the panel has stood, the less it takes to move it.</summary>
    public static bool PrefersLower(bool isLowered, Cover upper, Cover lower, double secondsSinceSwitch)
    {
        if (upper.HidesHero != lower.HidesHero)
            return upper.HidesHero;
        var (here, there) = isLowered ? (lower, upper) : (upper, lower);
        var isUrgent = secondsSinceSwitch >= QuickSwitchSeconds && !there.HidesHero
            && here.UrgentWarnings >= there.UrgentWarnings + QuickSwitchWarnings;
        var isBetter = secondsSinceSwitch >= SettledSwitchSeconds
            && (there.Score + ScoreMargin < here.Score || (isLowered && upper.Score < ClearScore && lower.Score < ClearScore));
        return isLowered != (isUrgent || isBetter);
    }

    public void RefreshPartyEncounterAvoidance(int members)
    {
        PlaceAbove(members);
        if (!IsCramped || IsMenuOpen || !Game.IsUnderWay || NetworkSession is not { IsRunning: true }
            || App.Graphics.GameCamera is not { } camera)
        {
            (IsLowered, Backdrop, revealUntil) = (false, PartyBackdrop.Solid, 0);
            return;
        }

        ChoosePlace(camera);
        Backdrop = members < 2 ? PartyBackdrop.Solid : BackdropFor(camera, panel.ScreenRect);
    }

    /// <summary>In the corner, below the corner buttons and whatever else stands there.</summary>
    private void PlaceAbove(int members)
    {
        var scale = Enlargement;
        var top = MathF.Max(Top, RoomTakenBy(Ui.CornerButtons.SettingsButton.Rect));
        if (Game.ChoosingHero && !IsMenuOpen)
        {
            scale = MathF.Min(scale, SafeRoot.Width * PartyHud.ColumnShare / panel.Width);
            top = MathF.Max(top, RoomTakenBy(Ui.LowestSessionPanel));
        }

        var isCrowded = members >= NetworkSessionLauncher.MaximumPlayers && Game.IsUnderWay && !IsMenuOpen && !App.IsMobile;
        panel.Scale = new(scale);
        panel.AnchoredPosition = new(isCrowded ? 12f * Compactness - 22f : -22f, -top);
        if (IsMenuOpen) // whose backdrop covers the rest
            return;

        for (var i = 0; i < MostObstacles && WorldUi.TryOverlappingPartyHudObstacle(panel, out var obstacle); i++)
        {
            var own = panel.RectIn(SafeRoot);
            var shift = own.Max.Y - obstacle.Y + 20f;
            if (shift > own.Y - SafeRoot.LocalRect.Y - EdgeMargin)
                return;
            panel.AnchoredPosition -= new Vector2(0f, shift);
        }
    }

    private void ChoosePlace(Camera camera)
    {
        var (above, upper) = (panel.AnchoredPosition, panel.ScreenRect);
        var drop = panel.RectIn(SafeRoot).Y - SafeRoot.LocalRect.Y - LowerMargin;
        panel.AnchoredPosition -= new Vector2(0f, drop);
        var (candidate, lower) = (panel.RectIn(SafeRoot), panel.ScreenRect);
        var isFree = drop >= LowerMargin && !WorldUi.TryOverlappingPartyHudObstacle(panel, out _)
            && !WorldUi.OverlapsUrgentEncounterGuidance(candidate) && !WorldUi.OverlapsEdgeGuidance(candidate, panel);

        var now = Clock.UnscaledTime;
        var hero = BodyOf(camera, Game.Player, BodyHeight);
        var isDue = now >= nextScoring || hero?.Overlaps(IsLowered ? lower : upper) == true;
        var isLowered = isFree && IsLowered;
        if (isFree && isDue)
        {
            nextScoring = now + ScoringSeconds;
            isLowered = PrefersLower(IsLowered, CoverOf(camera, upper, hero), CoverOf(camera, lower, hero), now - lastSwitch);
        }

        if (isLowered != IsLowered)
            (IsLowered, lastSwitch) = (isLowered, now);
        if (!IsLowered)
            panel.AnchoredPosition = above;
    }

    private PartyBackdrop BackdropFor(Camera camera, Rect place)
    {
        foreach (var enemy in Game.Enemies)
            if (Coverage(place, BodyOf(camera, enemy)) >= RevealCoverage)
                revealUntil = Clock.UnscaledTime + RevealSeconds;
        foreach (var hero in CoopNetworkPlayer.ActivePlayers)
            if (Coverage(place, BodyOf(camera, hero, BodyHeight)) >= RevealCoverage)
                revealUntil = Clock.UnscaledTime + RevealSeconds;
        EnemyAttackTelegraph.ScreenOcclusionScore(camera, place, out var urgentWarnings);
        return urgentWarnings > 0 ? PartyBackdrop.OverWarning : Clock.UnscaledTime < revealUntil ? PartyBackdrop.OverBody : PartyBackdrop.Solid;
    }

    private Cover CoverOf(Camera camera, Rect place, Rect? hero)
    {
        var score = HeroWeight * Coverage(place, hero) + EnemyAttackTelegraph.ScreenOcclusionScore(camera, place, out var urgentWarnings);
        foreach (var enemy in Game.Enemies)
            if (BodyOf(camera, enemy) is { } body)
                score += Coverage(place, body) * (enemy.IsBoss ? BossWeight : enemy.IsTelegraphingAttack ? AttackerWeight : 1f);
        return new(score, urgentWarnings, hero?.Overlaps(place) == true);
    }

    private Rect? BodyOf(Camera camera, EnemyAgent enemy)
        => enemy.Exists() && !enemy.IsDying ? BodyOf(camera, enemy, enemy.IsBoss ? BossHeight : BodyHeight) : null;

    /// <summary>None for whoever stands behind the camera.</summary>
    private Rect? BodyOf(Camera camera, Component actor, float height)
    {
        var (feet, head) = (camera.WorldToViewport(actor.Position), camera.WorldToViewport(actor.Position + Vectors.Up * height));
        if (feet.Z <= 0f || head.Z <= 0f)
            return null;
        var pixels = new Vector2(App.Screen.Width, App.Screen.Height);
        var (from, to) = (new Vector2(feet.X, feet.Y) * pixels, new Vector2(head.X, head.Y) * pixels);
        return Rect.FromMinMax(Vector2.Min(from, to) - BodyPadding, Vector2.Max(from, to) + BodyPadding);
    }

    /// <summary>The part of a body that a place hides, from 0 to 1.</summary>
    private static float Coverage(Rect place, Rect? seen)
    {
        if (seen is not { } body)
            return 0f;
        var shared = Vector2.Max(Vector2.Min(place.Max, body.Max) - Vector2.Max(place.Min, body.Min), Vector2.Zero);
        return shared.X * shared.Y / MathF.Max(body.Width * body.Height, 1f);
    }
}
