using SDL;
using SkiaSharp;

namespace Pellwicks.Tovrin.Tests.Ui;

public class TextFieldTests
{
    [Fact]
    public void WhileEditedAFieldKeepsAllKeys()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var (field, ended) = AddField(game);
        field.Text = "004211";

        field.Select();
        input.Tap(Key.H);
        input.Type("h");
        game.Frame();
        Assert.True(input.Keyboard[Key.H].WasPressed); // selecting alone changes nothing
        Assert.Equal((false, "004211"), (field.IsEditing, field.Text));

        game.PressKey(Key.Enter);
        Assert.True(field.IsEditing);
        input.Tap(Key.H);
        input.Type("h77 -é");
        game.Frame();
        Assert.False(input.Keyboard[Key.H].WasPressed);
        Assert.Equal("h77é", field.Text); // replaced the old text; letters and digits only

        input.Tap(Key.Escape);
        game.Frame();
        Assert.False(input.Keyboard[Key.Escape].WasPressed); // or a menu would open as well
        Assert.Equal((false, "h77é"), (field.IsEditing, field.Text));
        Assert.Equal(["h77é"], ended);

        game.PressKey(Key.Escape);
        Assert.Null(game.App.Ui.Edited);
        input.Tap(Key.Escape);
        game.Frame();
        Assert.True(input.Keyboard[Key.Escape].WasPressed);
    }

    [Fact]
    public void TextIsEditedAsEverywhere()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var (field, ended) = AddField(game);
        (field.Content, field.CharacterLimit) = (UiTextContent.Any, 12);

        game.Click(150, 20);
        input.Type("abc😀d\n");
        game.Frame();
        Assert.Equal("abc😀d", field.Text);
        game.PressKey(Key.LeftArrow);
        game.PressKey(Key.Backspace); // both halves of the sign
        Assert.Equal("abcd", field.Text);

        input.Press(Key.LeftShift);
        game.PressKey(Key.Home);
        input.Release(Key.LeftShift);
        input.Press(Key.LeftCtrl);
        game.PressKey(Key.X);
        Assert.Equal(("d", "abc"), (field.Text, game.App.Clipboard.Text));
        game.PressKey(Key.V);
        game.PressKey(Key.V);
        game.App.Clipboard.Text = "127.0.0.1:7777";
        game.PressKey(Key.V);
        Assert.Equal("abcabc127.0d", field.Text); // as much as fits
        input.Release(Key.LeftCtrl);

        game.Click(31, 20); // right of the third letter
        game.PressKey(Key.Delete);
        game.Click(900, 900);
        Assert.Equal(["abcbc127.0d"], ended);
    }

    [Theory]
    [InlineData("acxv", Key.Q, Key.C, Key.X, Key.V)] // AZERTY
    [InlineData("acxv", Key.A, Key.I, Key.B, Key.Period)] // Dvorak
    [InlineData("фсчм", Key.A, Key.C, Key.X, Key.V)]
    public void ShortcutsGoByLabelAndWithoutLatinLettersByPlace(string labels, Key all, Key copy, Key cut, Key paste)
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var input = game.App.Input;
        var (field, _) = AddField(game);
        field.Text = "host";
        game.Click(150, 20);
        game.PressKey(Key.End);

        input.Press(Key.LeftCtrl);
        Strike(all, labels[0]);
        Strike(copy, labels[1]);
        game.PressKey(Key.End);
        Strike(paste, labels[3]);
        Assert.Equal("hosthost", field.Text);
        Strike(all, labels[0]);
        Strike(cut, labels[2]);
        Assert.Equal("", field.Text);
        input.Press(Key.LeftAlt); // as AltGr on Windows, which writes letters
        Strike(paste, labels[3]);
        Assert.Equal("", field.Text);
        input.Release(Key.LeftAlt);
        Strike(paste, labels[3]);
        Assert.Equal("hosthost", field.Text);

        void Strike(Key place, char label)
        {
            input.Handle(new()
            {
                key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = (SDL_Scancode)place, key = (SDL_Keycode)label, down = true },
            });
            game.Frame();
        }
    }

    [Fact]
    public void ALongTextIsMarkedOnlyWithinItsField()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var (field, _) = AddField(game);
        field.Text = new('8', 50);
        game.Click(150, 20);
        game.PressKey(Key.End);
        game.App.Input.Press(Key.LeftShift);
        game.PressKey(Key.Home); // from here the text reaches far out to the right

        using var surface = SKSurface.Create(new SKImageInfo(400, 1080));
        game.App.Ui.DrawTo(surface.Canvas);
        using var picture = surface.Snapshot();
        using var pixels = picture.PeekPixels();
        Assert.Equal(0, pixels.GetPixelColor(200, 1060).Alpha);
    }

    /// <summary>Measured from its start for every sign, such a text would keep the game busy for minutes.</summary>
    [Fact]
    public void AClickFindsItsPlaceInAPastedBookAtOnce()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var (field, _) = AddField(game);
        var book = field.Text = new('8', 300_000);
        game.Click(150, 20);
        game.PressKey(Key.End);
        game.Click(12, 20);
        game.App.Input.Type("x");
        game.Frame();
        Assert.InRange(field.Text.IndexOf('x'), book.Length - 25, book.Length - 15); // as many as the field shows
    }

    [Fact]
    public void APadWritesSignBySign()
    {
        using var game = new TestApp(options: new() { Width = 1920, Height = 1080 });
        var pad = game.App.Input.ConnectGamepad("Pad");
        var (field, ended) = AddField(game);
        field.Text = "4209";
        field.Select();

        Assert.Equal("4209", After(pad.South));
        Assert.Equal("420A", After(pad.Dpad.Up));
        Assert.Equal("4Z0A", After(pad.Dpad.Left, pad.Dpad.Left, pad.Dpad.Down, pad.Dpad.Down, pad.Dpad.Down));
        Assert.Equal("4Z0A0", After(pad.Dpad.Right, pad.Dpad.Right, pad.Dpad.Right, pad.Dpad.Up));
        Assert.Equal("4Z0A", After(pad.Dpad.Down));
        field.Text = "7"; // the game writes too
        Assert.Equal("70", After(pad.Dpad.Up));
        Assert.Empty(ended);
        Assert.Equal("70", After(pad.South));
        Assert.Equal(["70"], ended);

        string After(params ButtonControl[] presses)
        {
            foreach (var press in presses)
            {
                game.App.Input.Press(press);
                game.Frame();
                game.App.Input.Release(press);
                game.Frame();
            }

            return field.Text;
        }
    }

    private static (UiTextField, List<string>) AddField(TestApp game)
    {
        var panel = game.AddScreen().AddPanel("Seed", 0, 0, 180, 34);
        var label = game.Scene.Create<UiLabel>("Text", panel.Owner);
        label.Rect.Stretch(8f);
        var field = panel.Add<UiTextField>();
        (field.Label, field.Content) = (label, UiTextContent.LettersAndDigits);
        var ended = new List<string>();
        field.EditingEnded += ended.Add;
        return (field, ended);
    }
}
