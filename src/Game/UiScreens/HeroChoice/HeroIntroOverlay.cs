/*
 * Frames the introduction of a hero and tells whether its name plate fits the screen. Each refresh
 * takes the visibility from the game's state; while the introduction plays, it also places the
 * plate and sets the opacity from the time remaining. Names and colours are written only when the
 * player's role differs from the one introduced last. The size of the plate comes from one static
 * calculation, which the live layout and the probe for fixed screen shapes share, so that the
 * probe tests the real rule.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The frame of the short cutscene with which a run begins: black bars, and a plate with the hero's name.</summary>
public sealed class HeroIntroOverlay : ScreenPanel
{
    /// <summary>
    /// Refresh takes this minus the remaining time as the time gone by. The game's countdown has to
    /// start from the same value, or the fade-in comes late or is skipped.
    /// </summary>
    private const float IntroSeconds = 2.2f;
    private const float IntroFadeInSeconds = 0.08f;
    private const float IntroFadeOutSeconds = 0.35f;
    private const float LetterboxHeight = 82f;
    /// <summary>
    /// The lower bar is 82 high, so the plate stays at least 12 above it.
    /// </summary>
    private const float LowestPlate = 94f;
    private const float HighestPlateShare = 0.36f; // of the height: the hero stands above
    private const float PlateMargin = 24f;

    private static readonly Color PlateColor = new(0.004f, 0.008f, 0.024f, 0.985f);

    private readonly UiGroup heroIntroCanvas;
    private readonly UiRect heroIntroIdentityRoot;
    private readonly UiImage heroIntroIdentityPlate;
    private readonly UiImage heroIntroIdentityAccent;
    private readonly UiLabel heroIntroTitleText;
    private readonly UiLabel heroIntroSkillText;
    /// <summary>
    /// Null until the first introduction, so that one writes its texts in any case. It is kept
    /// afterwards, and the same hero's next introduction reuses them.
    /// </summary>
    private HeroRoleDefinition? introducedRole;

    public HeroIntroOverlay(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreateRect("Hero Introduction", SafeRoot);
        Root.Stretch();
        // One group over bars, plate and texts lets a single opacity fade them together. It
        // neither reacts nor catches the pointer, so it does not block input while it shows.
        heroIntroCanvas = Root.Add<UiGroup>();
        (heroIntroCanvas.IsInteractable, heroIntroCanvas.CatchesPointer) = (false, false);

        var black = new Color(0.008f, 0.01f, 0.025f, 0.94f);
        Bar("Top Letterbox", TopLeft, TopRight, new(0f, -LetterboxHeight), Vector2.Zero);
        Bar("Bottom Letterbox", BottomLeft, BottomRight, Vector2.Zero, new(0f, LetterboxHeight));
        heroIntroIdentityRoot = CreatePanel("Hero Identity Plate", Root, PlateColor);
        heroIntroIdentityPlate = heroIntroIdentityRoot.Get<UiImage>()!;
        var accent = CreatePanel("Role Accent", heroIntroIdentityRoot, new(0f, 1f, 1f));
        accent.Place(new(0f, 0.5f), new(9f, 0f), new(8f, 96f));
        heroIntroIdentityAccent = accent.Get<UiImage>()!;
        var rule = CreatePanel("Identity Top Rule", heroIntroIdentityRoot, new(0.5f, 0.72f, 1f, 0.5f));
        (rule.AnchorMin, rule.AnchorMax, rule.Pivot) = (TopLeft, TopRight, TopCenter);
        rule.SetOffsets(new(18f, -2f), new(-18f, 0f));

        // Both lines fit even the low plate, which reaches 56 either way from its centre: the name
        // spans -4 to 48 and the skill -46 to -8.
        heroIntroTitleText = Line("Hero Name", 38, Color.White, y: 22f, height: 52f, rim: 2f, rimAlpha: 0.92f);
        heroIntroSkillText = Line("Hero Skill", 21, new(0.76f, 0.82f, 0.96f), y: -27f, height: 38f, rim: 1.5f, rimAlpha: 0.88f);
        Layout();
        // Judged once, on the colours given above: the plate's 0.985 passes 0.98, and the rims'
        // 0.92 and 0.88 pass 0.9 and 0.85. Lowering one of these below its limit turns the result
        // false.
        HeroIntroIdentityContrastReady = heroIntroIdentityPlate.Color.A >= 0.98f && heroIntroTitleText.Color.A >= 0.99f
            && heroIntroSkillText.Color.A >= 0.99f && heroIntroTitleText.Get<UiOutline>()!.Color.A >= 0.9f
            && heroIntroSkillText.Get<UiOutline>()!.Color.A >= 0.85f;
        ProbeHeroIntroIdentityAspects();
        Root.Owner.ActiveSelf = false;

        // The anchors span the width of the screen, so the offsets alone give the height: the top
        // bar reaches from the upper edge down to -82.
        void Bar(string name, Vector2 from, Vector2 to, Vector2 offsetMin, Vector2 offsetMax)
        {
            var bar = CreatePanel(name, Root, black);
            (bar.AnchorMin, bar.AnchorMax) = (from, to);
            bar.SetOffsets(offsetMin, offsetMax);
        }

        UiLabel Line(string name, int size, Color color, float y, float height, float rim, float rimAlpha)
        {
            var line = CreateText(name, heroIntroIdentityRoot, size, TextAlignment.MiddleCenter, color);
            line.Rect.Place(Center, new(0f, y), new(980f, height));
            var outline = line.Add<UiOutline>();
            (outline.Color, outline.Offset) = (new(0f, 0f, 0f, rimAlpha), new(rim, -rim));
            return line;
        }
    }

    public bool HeroIntroIdentityContrastReady { get; private set; }

    public bool HeroIntroIdentityLayoutReady
    {
        get
        {
            var (plate, safe) = (heroIntroIdentityRoot.RectIn(SafeRoot), SafeRoot.LocalRect);
            // Checks the plate as it stands, not the calculation: its width, 24 free on both
            // sides, and a place between the lower bar and 36 percent of the height. Layout must
            // have run for the present screen size.
            return heroIntroIdentityRoot.Width >= 760f && plate.X >= safe.X + PlateMargin && plate.Max.X <= safe.Max.X - PlateMargin
                && plate.Y >= safe.Y + LowestPlate && plate.Max.Y <= safe.Y + HighestPlateShare * safe.Height;
        }
    }

    /// <summary>One bit for each shape of screen on which the plate fits: 16:9, then 20:9.</summary>
    public int HeroIntroIdentityAspectMask { get; private set; }

    public string HeroIntroIdentityLayoutDiagnostic
    {
        get
        {
            var (plate, safe) = (heroIntroIdentityRoot.RectIn(SafeRoot), SafeRoot.Size);
            return $"plate:{heroIntroIdentityRoot.Width:0}/{heroIntroIdentityRoot.Height:0} bottom:{heroIntroIdentityRoot.AnchoredPosition.Y:0} "
                + $"bounds:{plate.X:0}/{plate.Y:0}-{plate.Max.X:0}/{plate.Max.Y:0} safe:{safe.X:0}x{safe.Y:0}";
        }
    }

    public static void EvaluateHeroIntroIdentityLayout(float safeWidth, float safeHeight, out float width, out float height, out float bottom)
    {
        // At 1920 by 1080 this gives a bottom of 113.4, a width of 1180 (capped from 1760) and a
        // height of 134. At 1280 by 720 the bottom is raised from 75.6 to 94, the width is 1120
        // and the height 112.
        bottom = Math.Clamp(safeHeight * 0.105f, LowestPlate, 126f);
        width = Math.Clamp(safeWidth - 160f, 760f, 1180f);
        height = safeHeight < 760f ? 112f : 134f;
    }

    /// <summary>Whether every hero of the introduction stands on its shadow.</summary>
    public static bool ValidateHeroIntroContactShadows(TovrinGame targetGame)
    {
        // The introduction shows a party of three, so any number of companions other than two
        // fails before their shadows are looked at.
        if (!targetGame.Player.Exists() || targetGame.Companions.Count != 2 || !HasShadow(targetGame.Player))
            return false;
        foreach (var companion in targetGame.Companions)
            if (!companion.Exists() || !HasShadow(companion))
                return false;
        return true;

        // A hero without a CharacterVisual among its children counts as having no shadow.
        static bool HasShadow(Component hero) => hero.Owner.GetInChildren<CharacterVisual>() is { ContactShadowReady: true };
    }

    public bool ProbeHeroIntroIdentityAspects()
    {
        // At 1920 by 1080 the plate ends at 113.4 + 134 = 247.4, under the limit of 388.8, which
        // sets bit 1. The wider screen has the same height and sets bit 2, so 3 means that both
        // fit. The current screen plays no part.
        HeroIntroIdentityAspectMask = (Fits(1920f, 1080f) ? 1 : 0) | (Fits(2400f, 1080f) ? 2 : 0);
        return HeroIntroIdentityAspectMask == 3;

        static bool Fits(float safeWidth, float safeHeight)
        {
            EvaluateHeroIntroIdentityLayout(safeWidth, safeHeight, out var width, out var height, out var bottom);
            return width is >= 760f and <= 1180f && width + 2f * PlateMargin <= safeWidth
                && bottom >= LowestPlate && bottom + height <= HighestPlateShare * safeHeight;
        }
    }

    public override void Layout()
    {
        EvaluateHeroIntroIdentityLayout(SafeRoot.Width, SafeRoot.Height, out var width, out var height, out var bottom);
        heroIntroIdentityRoot.Place(BottomCenter, new(0f, bottom), new(width, height));
    }

    public override void Refresh()
    {
        // Set before the early return, so that the overlay also hides itself when the introduction
        // ends.
        Root.Owner.ActiveSelf = Game.IsHeroIntroPlaying;
        if (!Game.IsHeroIntroPlaying)
            return;
        Layout();
        var remaining = Game.HeroIntroRemaining;
        // The lower of two ramps wins, one rising from the start and one falling to the end. With
        // 2.16 seconds left, 0.04 / 0.08 gives 0.5; with 1 second left both exceed 1 and are
        // clamped; with 0.175 left, 0.175 / 0.35 gives 0.5 again.
        heroIntroCanvas.Opacity = Maths.Clamp01(MathF.Min((IntroSeconds - remaining) / IntroFadeInSeconds, remaining / IntroFadeOutSeconds));
        // Position and opacity change while the introduction plays, but the texts and colours
        // below depend on the role alone.
        if (Game.Player.Role == introducedRole)
            return;

        var role = introducedRole = Game.Player.Role;
        heroIntroTitleText.Text = $"{role.DisplayName.ToUpperInvariant()}  //  PELLWICK AWAKENED";
        heroIntroTitleText.Color = Color.Lerp(Color.White, role.AccentColor, 0.62f);
        heroIntroSkillText.Text = $"{role.KoreanSkillName}  ·  {role.CombatFantasy}";
        // Blending would mix in the accent's alpha as well. Restoring the plate's own alpha keeps
        // it at 0.985, the value on which the contrast was judged.
        heroIntroIdentityPlate.Color = Color.Lerp(PlateColor, role.AccentColor, 0.07f).WithAlpha(PlateColor.A);
        heroIntroIdentityAccent.Color = role.AccentColor.Lighten(0.18f);
    }
}
