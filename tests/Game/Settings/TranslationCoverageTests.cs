/*
 * Looks for Korean that would reach players of other languages, in two ways. One parses the game's
 * source with Roslyn, builds sample texts from its string expressions through TextsIn, Samples and
 * Join, and translates them with the real catalog. The other plays a solo run and an online party
 * in English while a Reader component in each scene collects Korean left on the screen. A last
 * test checks that the session's English notices have a Korean text to begin with.
 */
using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.Settings;

public sealed class TranslationCoverageTests
{
    private const int MostSamples = 64; // of one expression with many branches

    /// <summary>New copy is written in Korean, in the code. Its row in Localization/CoreUi is easily forgotten.</summary>
    [Fact]
    public void EveryKoreanTextInTheCodeHasItsTranslations()
    {
        using var game = new TestApp();
        var catalog = TranslationCatalog.Read(game.App.Assets.Text("Localization/CoreUi")!);
        // Any Hangul left after translation counts, so a half translated text is reported too. The
        // query is lazy and runs only when the list is joined below.
        var forgotten =
            from file in Directory.EnumerateFiles(GameFolder(), "*.cs", SearchOption.AllDirectories)
            from text in TextsIn(Parse(file))
            where text != GameLocalization.NativeName(GameLanguage.Korean)
            from language in new[] { GameLanguage.English, GameLanguage.Japanese, GameLanguage.Spanish }
            where GameLocalization.HasHangul(catalog.Translate(text, language))
            select $"{Path.GetFileName(file)}: {text.Replace("\n", "\\n")}";

        var list = string.Join('\n', forgotten.Distinct());
        // A value becomes 7 in a sample, so "체력 " + health is listed as 체력 7 and needs the row 체력
        // {0}.
        Assert.True(list == "", $"Write the rows of these texts in assets/Localization/CoreUi.tsv (7 stands for a value):\n{list}");
    }

    /// <summary>Texts that the game puts together while it runs are translated as well.</summary>
    [Fact]
    public void NothingStaysKoreanDuringARun()
    {
        using var run = new TestRun();
        GameLocalization.Select(GameLanguage.English, persist: false);
        // Created before the run begins, so that the first texts of the run are read as well.
        var reader = run.Scene.Create<Reader>("Reader");
        run.Begin(HeroRoleId.Nox, seed: "12347", ExpeditionDifficultyId.Ascendant, companions: true);
        while (run.Game.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            run.Run(seconds: 5);
            run.ClearRoom();
            run.Run(seconds: 0.5f); // the choice names the room that was left
            // False sorts before true, so a room type not yet visited comes first; among equals
            // the order of the options holds, as OrderBy is stable.
            run.EnterRoom(run.Game.RouteOptions.OrderBy(option => run.Game.RouteHistory.Contains(option.Type)).First().Type); // a new kind
        }

        // Guards the route: without a treasure room the test would pass without having read that
        // room's texts.
        Assert.Contains(ExpeditionRoomType.Treasure, run.Game.RouteHistory);
        run.Run(seconds: 40); // the boss shows what he can do
        run.ClearRoom();
        run.Run(seconds: 10);
        Assert.True(run.Game.IsRunComplete);
        Assert.Empty(reader.Korean);
    }

    [Fact]
    public void NothingStaysKoreanForAHostAndItsGuests()
    {
        using var party = new OnlineParty(players: 3);
        // Language and reader are set up inside each member through Ask. ToArray makes this happen
        // now, before the party begins, and keeps the same readers for the end.
        var readers = party.Members.Select(static member => member.Ask(static own =>
        {
            GameLocalization.Select(GameLanguage.English, persist: false);
            return own.Game.Scene.Create<Reader>("Reader");
        })).ToArray();

        party.Begin();
        party.Down(party[1]);
        party.RunCalmly(seconds: 1f);
        party.Host.Do(static _ => NetworkExpeditionState.Active!.BeginSpecialistRelicVote(EnemyArchetype.VaultCustodian));
        party.ClearRoom();
        party.EnterNextRoom();
        party.Quit(party.Host);
        // After the host has quit, the remaining two must be connected again with their input
        // unlocked before the test goes on.
        party.Until(() => party.Members.All(static member => member.Session is { ConnectedPlayers: 2, IsRecoveryInputLocked: false }));
        // The fight must be on and spawn protection over before everybody is downed.
        party.Until(() => party.Members.All(static member => member.Game is { IsFightOn: true, IsSpawnProtected: false }));
        party.DownAll();
        party.Until(() => party[1].Game.IsRunOver);
        party.Run(seconds: 3f);
        party.Kill(party[1]);
        party.Run(seconds: 10f);

        // The readers were kept from the start, so what the host showed before quitting and the
        // killed member before its end still counts.
        Assert.Empty(readers.SelectMany(static reader => reader.Korean));
    }

    /// <summary>The session speaks in English codes. Only those with a Korean text reach the catalog.</summary>
    [Fact]
    public void RefusalsAndFailuresOfASessionHaveAKoreanText()
    {
        // Takes the string literals of the source that contain a space, which leaves out single
        // words.
        var notices = Parse(Path.Combine(GameFolder(), "Session/SessionTexts.cs")).DescendantTokens()
            .Where(static token => token.IsKind(SyntaxKind.StringLiteralToken)).Select(static token => token.ValueText)
            .Where(static text => text.Contains(' ')).ToList();

        // Proves that notices were found at all; the next check would also pass on an empty list.
        Assert.Contains("LOBBY FULL", notices);
        Assert.DoesNotContain(notices, static notice => !GameLocalization.HasHangul(SessionStatusText.NetworkNoticeForDisplay(notice)));
    }

    /// <summary>Reads everything on the screen several times a second. Nobody is hurt meanwhile.</summary>
    private sealed class Reader : Component
    {
        private const int FramesPerLook = 10;

        private readonly List<UiLabel> labels = [];
        private readonly List<WorldText> signs = [];

        public HashSet<string> Korean { get; } = [];

        protected override void LateStep(float dt)
        {
            // Done before the frame check below, so that enemies which have just appeared are
            // weakened at once and not up to nine frames later.
            foreach (var enemy in Scene.First<TovrinGame>()!.Enemies)
                enemy.DifficultyMultiplier = 0.01f;
            if (Clock.Frame % FramesPerLook != 0)
                return;
            // The lists are reused between looks and emptied first, so labels that are gone are
            // not read again.
            labels.Clear();
            signs.Clear();
            Scene.FindAll(labels);
            Scene.FindAll(signs);
            // A set, since a text that stays on the screen is met at many looks but should be
            // reported once.
            Korean.UnionWith(labels.Select(l => l.ShownText).Concat(signs.Select(s => s.Text)).Where(t => GameLocalization.HasHangul(t)));
        }
    }

    private static SyntaxNode Parse(string file) => CSharpSyntaxTree.ParseText(File.ReadAllText(file)).GetRoot();

    /// <summary>
    /// The compiler fills in the path of this source file when no argument is given, so call it
    /// without one. Three folders up from it is the root that holds src/Game. The sources must
    /// still lie there when the test runs.
    /// </summary>
    private static string GameFolder([CallerFilePath] string here = "")
        => Path.Combine(Path.GetDirectoryName(here)!, "../../../src/Game");

    /// <summary>The texts as players may read them, with a 7 for every value and one text for each branch.</summary>
    private static IEnumerable<string> TextsIn(SyntaxNode code)
    {
        // DescendantNodes yields a parent before its children, and the lazy query finishes one
        // expression before it tests the next. So a sum or interpolated string has entered its
        // pieces here before they are reached. Listing the expressions first would break this, and
        // fragments would be reported as texts.
        var parts = new HashSet<SyntaxNode>(); // of a longer text that was read before
        return from expression in code.DescendantNodes().OfType<ExpressionSyntax>()
               where IsText(expression) && !parts.Contains(expression) && !IsSearchedFor(expression)
               from text in Samples(expression, parts)
               where GameLocalization.HasHangul(text)
               select text;
    }

    /// <summary>Words that the code looks for in a longer text are not shown by themselves.</summary>
    private static bool IsSearchedFor(ExpressionSyntax expression)
        => expression.Parent?.Parent?.Parent is InvocationExpressionSyntax
        {
            Expression: MemberAccessExpressionSyntax { Name.Identifier.Text: nameof(string.Contains) },
        };

    /// <summary>
    /// Choices and switches are left out: standing alone, their branches are found as literals of
    /// their own.
    /// </summary>
    private static bool IsText(ExpressionSyntax expression)
        => expression.IsKind(SyntaxKind.StringLiteralExpression) || expression.IsKind(SyntaxKind.AddExpression)
            || expression is InterpolatedStringExpressionSyntax;

    private static string[] Samples(ExpressionSyntax expression, HashSet<SyntaxNode> parts)
    {
        parts.Add(expression);
        // Branches give one sample each, and what is not understood gives 7. For $"체력 {(low ? "표적"
        // : name)}" the samples are 체력 표적 and 체력 7. Interpolation starts from one empty text,
        // because Join with no starts would yield nothing. Strings inside a part that became 7,
        // such as arguments of a call, are not entered in parts and so are still read by
        // themselves.
        return expression switch
        {
            LiteralExpressionSyntax { Token.Value: string text } => [text],
            ParenthesizedExpressionSyntax inner => Samples(inner.Expression, parts),
            BinaryExpressionSyntax sum when sum.IsKind(SyntaxKind.AddExpression) => Join(Samples(sum.Left, parts), Samples(sum.Right, parts)),
            ConditionalExpressionSyntax choice => [.. Samples(choice.WhenTrue, parts), .. Samples(choice.WhenFalse, parts)],
            SwitchExpressionSyntax choice => [.. choice.Arms.SelectMany(a => Samples(a.Expression, parts))],
            InterpolatedStringExpressionSyntax text => text.Contents.Aggregate(new[] { "" }, (texts, content) => Join(texts, content switch
            {
                InterpolatedStringTextSyntax literal => [literal.TextToken.ValueText],
                InterpolationSyntax hole => Samples(hole.Expression, parts),
                _ => [""],
            })),
            _ => ["7"],
        };
    }

    /// <summary>
    /// Pairs each start with each end, the ends changing fastest: a, b with 1, 2 gives a1, a2, b1,
    /// b2. Seven two-way choices in one text would make 128, of which the first 64 are kept. Take
    /// stops the lazy pairing there, so the full product is never built.
    /// </summary>
    private static string[] Join(string[] starts, string[] ends)
        => [.. starts.SelectMany(s => ends.Select(e => s + e)).Take(MostSamples)];
}
