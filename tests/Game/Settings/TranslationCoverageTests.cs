using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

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
        var forgotten =
            from file in Directory.EnumerateFiles(GameFolder(), "*.cs", SearchOption.AllDirectories)
            from text in TextsIn(CSharpSyntaxTree.ParseText(File.ReadAllText(file)).GetRoot())
            where text != GameLocalization.NativeName(GameLanguage.Korean)
            from language in new[] { GameLanguage.English, GameLanguage.Japanese, GameLanguage.Spanish }
            where GameLocalization.HasHangul(catalog.Translate(text, language))
            select $"{Path.GetFileName(file)}: {text.Replace("\n", "\\n")}";

        var list = string.Join('\n', forgotten.Distinct());
        Assert.True(list == "", $"Write the rows of these texts in assets/Localization/CoreUi.tsv (7 stands for a value):\n{list}");
    }

    private static string GameFolder([CallerFilePath] string here = "")
        => Path.Combine(Path.GetDirectoryName(here)!, "../../../src/Game");

    /// <summary>The texts as players may read them, with a 7 for every value and one text for each branch.</summary>
    private static IEnumerable<string> TextsIn(SyntaxNode code)
    {
        var parts = new HashSet<SyntaxNode>(); // of a longer text that was read before
        return from expression in code.DescendantNodes().OfType<ExpressionSyntax>()
               where IsText(expression) && !parts.Contains(expression)
               from text in Samples(expression, parts)
               where GameLocalization.HasHangul(text)
               select text;
    }

    private static bool IsText(ExpressionSyntax expression)
        => expression.IsKind(SyntaxKind.StringLiteralExpression) || expression.IsKind(SyntaxKind.AddExpression)
            || expression is InterpolatedStringExpressionSyntax;

    private static string[] Samples(ExpressionSyntax expression, HashSet<SyntaxNode> parts)
    {
        parts.Add(expression);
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

    private static string[] Join(string[] starts, string[] ends)
        => [.. starts.SelectMany(s => ends.Select(e => s + e)).Take(MostSamples)];
}
