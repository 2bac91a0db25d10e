namespace Pellwicks.Tovrin.UiRun;

/// <summary>The Korean copy around reviving an ally.</summary>
public static class RescueHudText
{
    private const string Anyone = "동료";

    /// <summary>A name on one line, cut to a number of characters.</summary>
    public static ReadOnlySpan<char> Name(string? value, int limit)
    {
        if (string.IsNullOrWhiteSpace(value))
            return Anyone;
        var name = value.Replace('\n', ' ').Replace('\r', ' ').Replace('\t', ' ').AsSpan().Trim();
        if (name.Length <= limit)
            return name;
        var end = limit - 1;
        if (char.IsHighSurrogate(name[end - 1]))
            end--; // half a sign would be drawn as a box
        return FrameText.Of($"{name[..end]}…");
    }

    /// <summary>Whole percent without the sign. It says 100 only when the revive is done.</summary>
    public static ReadOnlySpan<char> ProgressPercent(float progress)
    {
        if (progress >= 1f)
            return "100";
        return float.IsNaN(progress) ? "0" : FrameText.Of($"{MathF.Min(Maths.Clamp01(progress) * 100f, 99f):0}");
    }

    public static ReadOnlySpan<char> Direction(string? name, float distance, bool claimedByOther, string? revivePrompt)
    {
        var text = FrameText.Of($"{Name(name, 10)} · {MathF.Max(distance, 0f):0.0}m");
        if (claimedByOther)
            return FrameText.Of($"{text}\n다른 동료가 소생 중");
        text = FrameText.Of($"{text}\n소생 필요");
        return string.IsNullOrWhiteSpace(revivePrompt) ? text : FrameText.Of($"{text}\n{revivePrompt} 길게 누르기");
    }

    public static ReadOnlySpan<char> Mobile(string? name, bool approaching, bool reviving, float progress)
    {
        var ally = Name(name, 6);
        if (reviving)
            return FrameText.Of($"소생 중 · 계속 누르기\n{ally} {ProgressPercent(progress)}%");
        return FrameText.Of($"{(approaching ? "접근 중 · 계속 누르기" : "길게 눌러 소생")}\n{ally}");
    }
}
