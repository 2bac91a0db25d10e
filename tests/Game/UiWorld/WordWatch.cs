/*
 * Follows the labels, badges and caption of a running game and counts how often each jumps back,
 * blinks or lies under another. LateStep collects the words, then hands each Word the clock, the
 * camera and whether another active panel overlaps it. Word.Look keeps the tallies, and
 * AssertReadable, called after the run, fails with one line for each word over a limit. Places are
 * measured from the named component's point on the screen, so a word that travels along with its
 * hero counts as still.
 */
namespace Pellwicks.Tovrin.Tests.UiWorld;

/// <summary>Watches through a whole run whether the names and captions over the fight can be read, or hop, blink and cover each other.</summary>
[RunOrder(1000)] // after every word has found its place in this frame
public sealed class WordWatch : Component
{
    private const float Hop = 20f; // pixels in one frame, seen from whom the word names
    private const double Moment = 0.6; // seconds in which the eye does not find the word again
    private const int MostPerMinute = 10;
    private const double LongestCover = 0.1; // seconds

    private readonly List<Word> words = [];
    private TovrinGame game = null!;

    private sealed class Word(string name, UiRect panel, Func<Component?> named)
    {
        private readonly List<(Vector2 Place, double Until)> left = [];
        private (Component? Named, Vector2 Place) last;
        private double hiddenAt = double.NegativeInfinity;
        private bool wasShown;
        private double secondsCovered;

        public UiRect Panel => panel;
        public double Minutes { get; private set; }
        public int Returns { get; private set; }
        public int Blinks { get; private set; }
        public double LongestCovered { get; private set; }

        public void Look(Clock clock, Camera camera, bool isCovered)
        {
            var now = clock.UnscaledTime;
            if (panel.Owner.IsActive && (named() ?? last.Named) is { IsDestroyed: false } whom) // a caption outlasts its target's choice
            {
                var feet = camera.WorldToScreen(whom.Position);
                var place = panel.ScreenRect.Center - new Vector2(feet.X, feet.Y);
                // Old places lapse after Moment. When the word names someone else they lapse at
                // once, because they were measured from another component.
                left.RemoveAll(old => old.Until < now || whom != last.Named);
                if (!wasShown && whom == last.Named && now - hiddenAt < Moment)
                    Blinks++;
                // A hop alone is not counted, only one that ends near a place left shortly before.
                // Going 0, 30, 5 pixels, the first hop stores 0, and the second ends 5 pixels from
                // it, which makes one return.
                if (wasShown && whom == last.Named && Vector2.Distance(place, last.Place) > Hop)
                {
                    Returns += left.Exists(old => Vector2.Distance(old.Place, place) < Hop) ? 1 : 0;
                    left.Add((last.Place, now + Moment));
                }

                (last, wasShown) = ((whom, place), true);
                Minutes += clock.UnscaledDelta / 60f;
                // Only unbroken cover adds up: one shown frame without overlap starts again from
                // zero.
                secondsCovered = isCovered ? secondsCovered + clock.UnscaledDelta : 0;
                LongestCovered = Math.Max(LongestCovered, secondsCovered);
                return;
            }

            if (wasShown)
                hiddenAt = now;
            wasShown = false;
        }

        public override string ToString()
            => $"{name}: {Returns} returns and {Blinks} blinks in {Minutes:0.0} minutes, covered for {LongestCovered:0.00} s";
    }

    public void AssertReadable()
    {
        // The limit grows with the time shown but counts at least half a minute: 5 for a short
        // run, 20 for two minutes. The limit for cover does not grow.
        var restless = words.FindAll(static word => MostPerMinute * Math.Max(word.Minutes, 0.5) is var most
            && (word.Returns > most || word.Blinks > most || word.LongestCovered > LongestCover));
        Assert.True(restless.Count == 0, string.Join("\n", restless));
    }

    protected override void LateStep(float dt)
    {
        if (words.Count == 0)
            FindWords();
        if (App.Graphics.GameCamera is { } camera)
            foreach (var word in words)
                word.Look(Clock, camera, words.Exists(other => other != word && other.Panel.Owner.IsActive
                    && other.Panel.ScreenRect.Overlaps(word.Panel.ScreenRect)));
    }

    /// <summary>
    /// Inactive panels are included, so words that first appear later are watched too. Labels are
    /// paired with roles purely by order.
    /// </summary>
    private void FindWords()
    {
        game = Scene.First<TovrinGame>()!;
        var panels = new List<UiRect>();
        Scene.FindAll(panels, includeInactive: true);
        foreach (var (panel, role) in panels.Where(static panel => panel.Name == "Rescue Contrast").Zip(HeroRoleCatalog.All))
            words.Add(new($"{role.Id}'s label", panel, () => HeroOf(role.Id)));
        // Seat 0 is the player and seat 1 the first companion. The lambda asks anew in each frame,
        // so it follows a changing party and gives null for an empty seat.
        foreach (var (seat, panel) in panels.Where(static panel => panel.Name == "Identity" && panel.Parent!.Name.StartsWith("Protected")).Index())
            words.Add(new($"Badge {seat + 1}", panel, () => seat == 0 ? game.Player : game.Companions.ElementAtOrDefault(seat - 1)));
        words.Add(new("Caption", panels.Find(static panel => panel.Name == "Target Label Contrast")!, () => game.Player.PresentationTarget));
    }

    private Component? HeroOf(HeroRoleId role)
        => game.Player.Role.Id == role ? game.Player : game.Companions.Find(companion => companion.Role.Id == role);
}
