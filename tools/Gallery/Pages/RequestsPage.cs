namespace Pellwicks.Tovrin.Gallery;

/// <summary>
/// Things that happen on request. A picture shows them all, each at its own place. In the window the letters ask for one of them in
/// the order of the list, Space stops and starts the clock, and the full stop lets one frame pass.
/// </summary>
public abstract class RequestsPage : Page
{
    private const float Width = 18.6f, Depth = 12.4f;

    /// <summary>What can be asked for, with the ground below it.</summary>
    protected abstract (string Name, Action<Vector3> Request)[] Requests { get; }

    protected virtual int Columns => 6;

    private float Across => Width / Columns;

    /// <summary>Seconds that the effects have played when their picture is taken.</summary>
    protected virtual float Shown => 0.07f;

    public override float PictureAt => 1f;

    private (string Name, Action<Vector3> Request)[] requests = [];
    private bool isAsked;

    protected override void Created()
    {
        Daylight();
        requests = Requests;
        Look(FollowCamera.CombatOffset * 2.4f, new(0f, 0.2f, -0.3f), 30f);
        for (var i = 0; i < requests.Length; i++)
        {
            var name = Scene.Create<WorldText>("Name");
            (name.Text, name.FontSize, name.CharacterSize) = ($"{(char)('A' + i)}  {requests[i].Name}", 40, 0.055f);
            name.Position = PlaceOf(i) + new Vector3(0f, 0f, -1.35f);
        }
    }

    protected override void Step(float dt)
    {
        var keyboard = App.Input.Keyboard;
        if (keyboard[Key.Space].WasPressed)
            Clock.Scale = Clock.Scale > 0f ? 0f : 1f;
        else if (keyboard[Key.Period].WasPressed || keyboard[Key.Period].WasReleased)
            Clock.Scale = keyboard[Key.Period].WasPressed ? 1f : 0f;
        for (var i = 0; i < requests.Length; i++)
            if (keyboard[Key.A + i].WasPressed)
                requests[i].Request(PlaceOf(i));

        if (isAsked || Clock.Time < PictureAt - Shown)
            return;
        isAsked = true;
        for (var i = 0; i < requests.Length; i++)
            requests[i].Request(PlaceOf(i));
    }

    private Vector3 PlaceOf(int number)
    {
        var rows = (requests.Length + Columns - 1) / Columns;
        return new((number % Columns - (Columns - 1) * 0.5f) * Across, 0f, ((rows - 1) * 0.5f - number / Columns) * Depth / rows);
    }
}
