using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Holds until one of its checks fails. The log then names the check, and the self-test goes on.</summary>
internal sealed class Verdict
{
    public bool Holds { get; private set; } = true;

    /// <returns>The condition.</returns>
    public bool Require(bool condition, [CallerArgumentExpression(nameof(condition))] string check = "", [CallerFilePath] string file = "")
    {
        if (!condition)
        {
            Holds = false;
            var oneLine = string.Join(' ', check.Split('\n', StringSplitOptions.TrimEntries));
            App.Current.Log.Warning($"[{Path.GetFileNameWithoutExtension(file)}] failed: {oneLine}");
        }

        return condition;
    }

    public override string ToString() => Holds.ToString();
}
