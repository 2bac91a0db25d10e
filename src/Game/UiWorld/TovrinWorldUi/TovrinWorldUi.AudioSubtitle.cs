/*
 * Turns an enemy's warning sound into a line that gives its direction and meaning.
 * OnEnemyWarningAudio decides whether a sound may take the line and stores it with its direction
 * and deadline. LayoutAudioSubtitle then writes and sizes the text, and PlaceAudioSubtitle fades
 * it, moves it off the party's panel and puts the contrast behind it. Layout belongs before
 * placing, because the place and the contrast are worked out from the label's size.
 */
namespace Pellwicks.Tovrin.UiWorld;

// Writes what a warning sound tells, and from where it came, for whoever does not hear it.
public sealed partial class TovrinWorldUi
{
    private const float SubtitleHeight = 112f;
    private const float SubtitleFadeSeconds = 0.3f;
    private const float SidewaysShare = 0.72f; // of the way ahead: from here on a sound comes from the side
    private const float RoomyScale = 0.75f; // below, the window is small and the line grows

    private static readonly Color SubtitleContrast = new(0.012f, 0.018f, 0.045f, 0.72f);

    private UiLabel audioSubtitle = null!;
    private UiRect audioSubtitleContrast = null!;
    private EnemyWarningAudioEvent heardWarning;
    /// <summary>
    /// Fixed when the sound is heard, so it does not follow later turns of the camera.
    /// </summary>
    private string heardDirection = "";
    private double audioSubtitleVisibleUntil; // on the unscaled clock

    private readonly Readout<(bool IsRecent, string Direction, string Label)> subtitleCopy = new(static sound =>
        $"[{(sound.IsRecent ? "최근 소리" : "소리")} {sound.Direction}]  {sound.Label}");

    private void BuildAudioSubtitle()
    {
        audioSubtitleContrast = CreatePanel("Directional Audio Subtitle Contrast", overlayRoot, SubtitleContrast);
        audioSubtitle = CreateRimmedText("Directional Audio Subtitle", 18, rim: 2f, rimAlpha: 0.95f);
        audioSubtitle.Rect.Place(BottomCenter, new(0f, SubtitleHeight), new(620f, 38f));
        HideAudioSubtitle();
    }

    private void HideAudioSubtitle()
    {
        Show(audioSubtitle, false);
        Show(audioSubtitleContrast, false);
    }

    private void OnEnemyWarningAudio(EnemyWarningAudioEvent warning)
    {
        var isBusy = audioSubtitle.Owner.ActiveSelf && Clock.UnscaledTime < audioSubtitleVisibleUntil;
        // While a line stands, a weaker sound is dropped and an equal or stronger one replaces it:
        // during a 3, a 2 is lost and another 3 takes over.
        if (!overlayRoot.Owner.IsActive || (isBusy && warning.Priority < heardWarning.Priority))
            return;
        (heardWarning, heardDirection) = (warning, HearDirection(warning.Position));
        audioSubtitleVisibleUntil = Clock.UnscaledTime + (warning.Priority >= 5 ? 2.1f : 1.55f);
        audioSubtitle.Color = warning.Priority >= 5 ? new(1f, 0.66f, 0.72f) : warning.Priority >= 3 ? new(1f, 0.82f, 0.42f) : Color.White;
        Show(audioSubtitle, true);
    }

    /// <summary>Where a sound comes from, as the picture shows the hero.</summary>
    private string HearDirection(Vector3 position)
    {
        var way = (position - game.Player.Position).Flat();
        // The limit is a squared length, so it means 0.1 on the ground. Closer than that, or
        // without a camera, no direction can be told.
        if (App.Graphics.GameCamera is not { } camera || way.LengthSquared() <= 0.01f)
            return "중앙";
        way = way.Normalized();
        // The camera's forward is flattened and normalized again, since a camera that looks down
        // would otherwise make the way ahead too short against the side.
        var (side, ahead) = (Vector3.Dot(way, Vector3.Transform(Vectors.Right, camera.Rotation)),
            Vector3.Dot(way, camera.Forward.Flat().Normalized()));
        // With 0.6 to the side and 0.8 ahead, 0.6 exceeds 0.576 and the side is named. With 0.5
        // and 0.87 it stays below 0.626, and the sound comes from ahead.
        return MathF.Abs(side) > SidewaysShare * MathF.Abs(ahead) ? side > 0f ? "오른쪽" : "왼쪽" : ahead >= 0f ? "앞" : "뒤";
    }

    private void PlaceAudioSubtitle()
    {
        var remaining = (float)(audioSubtitleVisibleUntil - Clock.UnscaledTime);
        if (!audioSubtitle.Owner.ActiveSelf || remaining <= 0f)
        {
            HideAudioSubtitle();
            return;
        }

        // Opaque until the last 0.3 seconds. This has to come before the contrast is shown, which
        // takes over the label's alpha.
        audioSubtitle.Color = audioSubtitle.Color.WithAlpha(Maths.Clamp01(remaining / SubtitleFadeSeconds));
        SeparateAudioSubtitleFromParty();
        ShowSubtitleContrast();
    }

    /// <summary>During the boss's sweep the line follows what the hero has reached.</summary>
    private string SubtitleText()
    {
        var isSweep = heardWarning.Action == NetworkEnemyAction.BossPrismSweep;
        // The live instruction needs a marker that still stands, the same enemy and an unchanged
        // warning revision. Otherwise the sweep falls back to the stored label and is marked as a
        // recent sound.
        var isCurrent = isSweep && bossPrismSweepWorldMarker is { IsDestroyed: false, Active: true }
            && heardWarning.Source.Exists() && heardWarning.Source == bossPrismSweepWorldMarkerSource
            && heardWarning.SourceActionRevision == heardWarning.Source.CurrentWarningPresentationRevision;
        var label = isCurrent ? SweepInstruction(bossPrismSweepWorldMarker!) ?? heardWarning.Label : heardWarning.Label;
        return subtitleCopy.Of((isSweep && !isCurrent, heardDirection, label));
    }

    private void LayoutAudioSubtitle()
    {
        if (!audioSubtitle.Owner.ActiveSelf)
            return;
        var isRoomy = App.IsMobile || EncounterCanvasScale >= RoomyScale;
        audioSubtitle.Text = SubtitleText();
        audioSubtitle.FontSize = App.IsMobile ? 18 : ReadableSize(14f, 18, 28);
        audioSubtitle.IsBold = !isRoomy;
        var widest = isRoomy ? 620f : 900f;
        // Text, font and weight are set first, as the preferred width depends on them. A width of
        // 300.2 becomes 317, while mobile takes the full width.
        audioSubtitle.Rect.Size = new(App.IsMobile ? widest : Math.Clamp(MathF.Ceiling(audioSubtitle.PreferredWidth) + 16f, 120f, widest),
            isRoomy ? 38f : 68f);
    }

    private void SeparateAudioSubtitleFromParty()
    {
        var rect = audioSubtitle.Rect;
        // Larger touch controls push the line up: a scale of 0.9 leaves it at 112, a scale of 1
        // lifts it to 116.
        var place = new Vector2(0f, App.IsMobile ? MathF.Max(SubtitleHeight, 100f * UiScaleSettings.TouchControlScale + 16f) : SubtitleHeight);
        // Back to the middle before the overlap is tested, so the result does not depend on where
        // the line stood last.
        rect.AnchoredPosition = place;
        if (App.IsMobile || EncounterCanvasScale >= RoomyScale || !TryHudRect(partyHud, out var party) || !TryHudRect(rect, out var own)
            || !own.Overlaps(party))
            return;
        var safe = safeRoot.LocalRect;
        var left = party.X - own.Width * 0.5f - 16f;
        rect.AnchoredPosition = left - own.Width * 0.5f >= safe.X + 16f ? place with { X = left } : new(0f, party.Max.Y - safe.Y + 16f);
    }

    private void ShowSubtitleContrast()
    {
        Show(audioSubtitleContrast, !App.IsMobile);
        audioSubtitleContrast.Place(BottomCenter, audioSubtitle.Rect.AnchoredPosition, audioSubtitle.Rect.Size);
        // The two alphas are multiplied so that panel and text fade together: at half, 0.72
        // becomes 0.36.
        audioSubtitleContrast.Get<UiImage>()!.Color = SubtitleContrast.WithAlpha(SubtitleContrast.A * audioSubtitle.Color.A);
    }
}
