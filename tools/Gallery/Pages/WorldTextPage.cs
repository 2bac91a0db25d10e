namespace Pellwicks.Tovrin.Gallery;

/// <summary>Text that stands in the world: damage numbers that rise and fade, and a badge over a head, near and far.</summary>
public sealed class WorldTextPage : Page
{
    private readonly List<(WorldText Text, Vector3 From, float Delay)> numbers = [];
    private readonly UiFont? emphasis = UiFont.Load("Fonts/Pretendard/Pretendard-SemiBold");

    protected override void Created()
    {
        Look(from: new(0f, 6f, -9f), at: new(0f, 1f, 0f));
        Daylight();
        for (var i = 0; i < 4; i++)
        {
            var at = new Vector3(i * 2.4f - 3.6f, 1f, i * 2.5f - 2f);
            Body(Primitive.Capsule, at, new(0.35f, 0.5f, 0.75f));
            var badge = Write("녹스 · 표적", at + new Vector3(0f, 1.5f, 0f), new(0.8f, 1f, 1f));
            (badge.FontSize, badge.CharacterSize, badge.Font) = (42, 0.07f, emphasis);
            for (var k = 0; k < 3; k++)
                numbers.Add((Write($"{37 + 21 * k} x{k + 2}", at, new(1f, 0.86f, 0.4f)), at + new Vector3(k * 0.5f - 0.5f, 0.3f, -0.6f), k * 0.3f));
        }
    }

    protected override void Step(float dt)
    {
        foreach (var (text, from, delay) in numbers)
        {
            var age = Maths.Repeat((float)Clock.Time + delay, 1f);
            text.Position = from + new Vector3(0f, age * 1.2f, 0f);
            text.Owner.LocalScale = new(Maths.Lerp(0.35f, 1.18f, age / 0.18f));
            text.Color = text.Color.WithAlpha(Maths.Clamp01((1f - age) * 1.6f));
        }
    }

    private WorldText Write(string words, Vector3 at, Color color)
    {
        var text = Scene.Create<WorldText>("Text");
        (text.Text, text.Position, text.Color) = (words, at, color);
        (text.FontSize, text.CharacterSize) = (46, 0.072f);
        return text;
    }
}
