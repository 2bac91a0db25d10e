namespace Tarnu.Engine;

/// <summary>
/// State behind a static member that belongs to the running game, so that several games can run in one process.
/// Keep it in a <c>static readonly</c> field.
/// </summary>
public sealed class PerApp<T>(Func<T> create) where T : class
{
    private readonly int slot = App.NewSlot();

    public PerApp() : this(Activator.CreateInstance<T>)
    {
    }

    /// <summary>The running game's own value, made on first use.</summary>
    public T Value
    {
        get
        {
            var app = App.Current;
            if (app.Slot(slot) is { } known)
                return (T)known;
            var made = create(); // may make other values first, and so move the slots
            app.Slot(slot) = made;
            return made;
        }
    }
}
