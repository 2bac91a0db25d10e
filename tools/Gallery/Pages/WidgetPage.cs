namespace Pellwicks.Tovrin.Gallery;

/// <summary>Every widget of the interface in the game's four languages, to be used by mouse, keyboard and gamepad.</summary>
public sealed class WidgetPage : Page
{
    private sealed record Words(string Language, string Text, string Use, string Locked, string Volume, string Shake, string Name, string Told);

    private static readonly Words[] Languages =
    [
        new("한국어", "균열이 열렸습니다. 세 영웅이 <color=#8CF2FF>다섯 방</color>을 지나 보스와 맞섭니다.",
            "사용", "잠김", "전체 음량", "진동", "이름 입력", "마지막 동작: {0}"),
        new("English", "The rift has opened. Three heroes cross <color=#8CF2FF>five rooms</color> and face the boss.",
            "Use", "Locked", "Volume", "Vibration", "Enter a name", "Last action: {0}"),
        new("日本語", "裂け目が開きました。三人の英雄は「<color=#8CF2FF>五つの部屋</color>」を抜けてボスに挑みます。",
            "使う", "ロック中", "全体音量", "振動", "名前を入力", "最後の操作: {0}"),
        new("Español", "La grieta se abrió. Tres héroes cruzan <color=#8CF2FF>cinco salas</color> y se enfrentan al jefe.",
            "Usar", "Cerrado", "Volumen", "Vibración", "Escribe un nombre", "Última acción: {0}"),
    ];

    private static readonly Vector2 TopLeft = new(0f, 1f);
    private static readonly Vector2 TopRight = new(1f, 1f);

    private readonly UiFont? body = UiFont.Load("Fonts/Pretendard/Pretendard-Medium");
    private readonly UiFont? emphasis = UiFont.Load("Fonts/Pretendard/Pretendard-SemiBold");
    private readonly UiFont? japanese = UiFont.Load("Fonts/NotoCJK/NotoSansCJKjp-Regular");
    private UiRect frame = null!;

    protected override void Created()
    {
        var screen = Add<UiScreen>();
        var root = Panel("Widgets", screen, new(0.035f, 0.045f, 0.11f, 0.94f));
        root.Place(new(0.5f, 0.5f), Vector2.Zero, new(1800f, 980f));

        var first = Column(root, Languages[0], 0);
        for (var i = 1; i < Languages.Length; i++)
            Column(root, Languages[i], i);
        Notices(root);

        frame = Scene.Create<UiRect>("Selection", root.Owner);
        frame.Add<UiGroup>().CatchesPointer = false;
        foreach (var (from, to) in ((Vector2, Vector2)[])[(new(0, 1), new(1, 1)), (new(0, 0), new(1, 0)),
            (new(0, 0), new(0, 1)), (new(1, 0), new(1, 1))])
        {
            var edge = Panel("Edge", frame, new(0.65f, 1f, 0.35f));
            (edge.AnchorMin, edge.AnchorMax) = (from, to);
            edge.SetOffsets(new(-2f), new(2f));
        }

        first.Select();
    }

    protected override void LateStep(float dt)
    {
        var selected = App.Ui.Selected;
        frame.Owner.ActiveSelf = selected != null;
        if (selected == null)
            return;
        var around = selected.Rect.RectIn(frame.Parent!).Expand(4f);
        frame.Place(new(0.5f, 0.5f), around.Center, around.Size);
        frame.Owner.MoveToLast();
    }

    private UiButton Column(UiRect root, Words words, int index)
    {
        var panel = Panel(words.Language, root, new(0.07f, 0.09f, 0.17f));
        panel.Place(TopLeft, new(24f + 444f * index, -24f), new(420f, 560f));
        Text("Title", panel, words.Language, 28).Place(TopLeft, new(22f, -14f), new(376f, 44f));
        Text("Text", panel, words.Text, 18, rich: true).Place(TopLeft, new(22f, -64f), new(376f, 80f));

        var told = Scene.Create<UiLabel>("Told", panel.Owner);
        (told.Font, told.FontSize, told.Alignment) = (words.Language == "日本語" ? japanese : body, 16, TextAlignment.MiddleLeft);
        told.Color = new(0.68f, 0.76f, 0.92f);
        told.Rect.Place(TopLeft, new(22f, -512f), new(376f, 30f));
        void Tell(string what) => told.Text = string.Format(words.Told, what);

        var use = Button(panel, words.Use, new(0.17f, 0.3f, 0.48f));
        use.Rect.Place(TopLeft, new(22f, -168f), new(180f, 52f));
        use.Clicked += () => Tell(words.Use);
        var locked = Button(panel, words.Locked, new(0.17f, 0.3f, 0.48f));
        locked.Rect.Place(TopRight, new(-22f, -168f), new(180f, 52f));
        locked.IsInteractable = false;

        Text("Volume Label", panel, words.Volume, 18).Place(TopLeft, new(22f, -244f), new(140f, 28f));
        var slider = Slider(panel);
        slider.Rect.Place(TopRight, new(-22f, -246f), new(220f, 24f));
        slider.Value = 0.6f;
        slider.Changed += value => Tell($"{words.Volume} {value * 100f:0}%");

        var toggle = Toggle(panel, words.Shake);
        toggle.Rect.Place(TopLeft, new(22f, -296f), new(376f, 38f));
        toggle.Switched += on => Tell($"{words.Shake} {(on ? "✓" : "×")}");

        var field = TextField(panel, words.Name);
        field.Rect.Place(TopLeft, new(22f, -356f), new(376f, 44f));
        field.EditingEnded += Tell;

        var bar = Panel("Bar", panel, new(0.02f, 0.025f, 0.055f));
        bar.Place(TopLeft, new(22f, -424f), new(376f, 18f));
        var fill = Panel("Fill", bar, new(0.28f, 1f, 0.58f));
        fill.Stretch(2f);
        fill.Get<UiImage>()!.Fill = 0.7f;
        slider.Changed += value => fill.Get<UiImage>()!.Fill = value;

        var faded = Text("Outlined", panel, words.Language, 24);
        faded.Place(TopLeft, new(22f, -456f), new(376f, 40f));
        var rim = faded.Add<UiOutline>();
        (rim.Color, rim.Offset) = (new(0f, 0f, 0f, 0.95f), new(2f, -2f));
        faded.Add<UiGroup>().Opacity = 0.8f;
        return use;
    }

    /// <summary>Long text behind a window that scrolls.</summary>
    private void Notices(UiRect root)
    {
        var view = Panel("Notices", root, new(0.015f, 0.022f, 0.05f));
        view.Place(TopLeft, new(24f, -608f), new(1752f, 348f));
        view.Add<UiClip>();
        var text = Text("Text", view, App.Assets.Text("Fonts/FontNotices") ?? "", 18);
        text.Get<UiLabel>()!.Alignment = TextAlignment.UpperLeft;
        (text.AnchorMin, text.AnchorMax, text.Pivot) = (TopLeft, TopRight, new(0.5f, 1f));
        text.SetOffsets(new(12f, 0f), new(-12f, 0f));
        text.Height = text.Get<UiLabel>()!.PreferredHeight + 24f;
        view.Add<UiScrollView>().Content = text;
    }

    private UiRect Panel(string name, UiRect parent, Color color)
    {
        var image = Scene.Create<UiImage>(name, parent.Owner);
        image.Color = color;
        return image.Rect;
    }

    private UiRect Text(string name, UiRect parent, string text, int size, bool rich = false)
    {
        var label = Scene.Create<UiLabel>(name, parent.Owner);
        (label.Text, label.FontSize, label.IsRich) = (text, size, rich);
        label.Font = text.Any(c => c is >= '\u3040' and < '\uac00') ? japanese : size < 20 ? body : emphasis;
        label.Alignment = TextAlignment.MiddleLeft;
        return label.Rect;
    }

    private UiButton Button(UiRect parent, string text, Color color)
    {
        var panel = Panel(text, parent, color);
        var label = Text("Label", panel, text, 18);
        label.Get<UiLabel>()!.Alignment = TextAlignment.MiddleCenter;
        label.Stretch(4f);
        return panel.Add<UiButton>();
    }

    private UiSlider Slider(UiRect parent)
    {
        var panel = Panel("Slider", parent, new(0.09f, 0.11f, 0.18f));
        var fillArea = Scene.Create<UiRect>("Fill Area", panel.Owner);
        fillArea.Stretch(4f);
        var fill = Panel("Fill", fillArea, new(0.25f, 0.72f, 1f));
        fill.Stretch();
        var track = Scene.Create<UiRect>("Handle Area", panel.Owner);
        track.Stretch();
        var handle = Panel("Handle", track, Color.White);
        handle.Size = new(18f, 30f);
        var slider = panel.Add<UiSlider>();
        (slider.FillRect, slider.HandleRect, slider.TintTarget) = (fill, handle, handle.Get<UiImage>());
        return slider;
    }

    private UiToggle Toggle(UiRect parent, string text)
    {
        var rect = Scene.Create<UiRect>("Toggle", parent.Owner);
        var box = Panel("Background", rect, new(0.02f, 0.03f, 0.07f));
        box.Place(new(0f, 0.5f), Vector2.Zero, new(30f, 30f));
        var mark = Panel("Mark", box, new(0.25f, 0.72f, 1f));
        mark.Stretch(6f);
        Text("Label", rect, text, 18).Stretch(new Vector2(42f, 0f), Vector2.Zero);
        var toggle = rect.Add<UiToggle>();
        (toggle.Mark, toggle.TintTarget) = (mark.Get<UiImage>(), box.Get<UiImage>());
        return toggle;
    }

    private UiTextField TextField(UiRect parent, string hint)
    {
        var panel = Panel("Name", parent, new(0.02f, 0.03f, 0.07f));
        var text = Text("Text", panel, "", 18);
        text.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));
        var placeholder = Text("Placeholder", panel, hint, 18);
        placeholder.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));
        placeholder.Get<UiLabel>()!.Color = new(0.5f, 0.55f, 0.68f);
        var field = panel.Add<UiTextField>();
        (field.Label, field.Placeholder) = (text.Get<UiLabel>(), placeholder.Get<UiLabel>());
        return field;
    }
}
