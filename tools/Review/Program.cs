/*
 * Shows one review variant, either live in a window until the app quits, or as a scripted tour
 * that holds keys for set numbers of frames and saves pictures. ReviewScene builds the set for
 * both. The exit code is 2 for wrong arguments, and 1 when the movement reports a failure.
 */
using Pellwicks.Tovrin.Review;

const string Help = """
    Walks Zidu through a test set, to judge his motion before it goes into the game.

      dotnet run --project tools/Review -- VARIANT                    opens a window; the box in its corner names the keys
      dotnet run --project tools/Review -- VARIANT --pictures DIR     plays a short tour, and takes ten pictures in each second

    The variants are dash, roll, attack, shield, shield-roll and shield-preview.
    """;
const int FrameRate = 60, FramesBetweenPictures = 6;

var folder = args is [_, "--pictures", var named] ? named : null;
// Without its dash, shield-roll matches ShieldRoll. TryParse also takes numbers such as 9, which
// IsDefined then refuses.
if (args.Length != (folder == null ? 1 : 3) || !Enum.TryParse<ReviewVariant>(args[0].Replace("-", ""), ignoreCase: true, out var variant)
    || !Enum.IsDefined(variant))
{
    Console.WriteLine(Help);
    return args is ["--help"] ? 0 : 2;
}

using var app = new App(new()
{
    Title = "Tovrin Review", HasWindow = true, HasSound = folder == null, FixedStep = folder == null ? 0f : 1f / FrameRate,
});
using var entered = app.Enter();
app.Log.Written += (level, message, _) => Console.Error.WriteLine($"{level}: {message}");
var movement = new ReviewScene(app.Scene, variant).Actor.Get<ZiduReviewMovement>();
if (folder != null)
    TakeTour(folder);
else
    while (!app.IsQuitting)
        app.Frame();
// The scene adds no movement for shield-preview, so null counts as success there.
return movement?.Failure == null ? 0 : 1;

// Toward the first target and a blow at it, then back, and a dash or a roll at the wall.
void TakeTour(string into)
{
    (float Seconds, Key[] Held)[] tour =
        [(0.1f, []), (1.4f, [Key.D, Key.LeftShift]), (0.3f, []), (1.3f, [Key.J]), (0.65f, [Key.A]), (1.7f, [Key.A, Key.Space])];
    Directory.CreateDirectory(into);
    var frame = 0;
    foreach (var (seconds, held) in tour)
    {
        Array.ForEach(held, key => app.Input.Press(app.Input.Keyboard[key]));
        // The steps make 6 + 84 + 18 + 78 + 39 + 102 = 327 frames. The frame number runs on across
        // them, so the pictures go from 00 to 54.
        for (var left = (int)(seconds * FrameRate); left > 0; left--, frame++)
        {
            var file = Path.Combine(into, $"{args[0]}-{frame / FramesBetweenPictures:00}.png");
            app.IsDrawing = frame % FramesBetweenPictures == 0;
            if (app.IsDrawing)
                app.Graphics.TakePicture(picture => picture.Save(file));
            app.Frame();
        }

        // A key that the next step holds too is pressed again before another frame runs.
        Array.ForEach(held, key => app.Input.Release(app.Input.Keyboard[key]));
    }
}
