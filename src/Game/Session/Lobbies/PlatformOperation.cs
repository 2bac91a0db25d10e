namespace Pellwicks.Tovrin.Session;

/// <summary>The one request that the platform is working on. The answer to an earlier or abandoned one no longer counts.</summary>
internal sealed class PlatformOperation
{
    private int generation;

    public bool IsPending { get; private set; }

    public void Abandon() => (IsPending, generation) = (false, generation + 1);

    /// <summary>Begins an operation.</summary>
    /// <param name="outdated">Gets an answer that came too late, in place of <paramref name="completed"/>.</param>
    /// <returns>The completion to give to the platform.</returns>
    public Action<T?, string> Begin<T>(Action<T?, string> completed, Action<T?, string>? outdated = null)
    {
        var own = ++generation;
        IsPending = true;
        return (result, error) =>
        {
            if (own != generation)
            {
                outdated?.Invoke(result, error);
                return;
            }

            IsPending = false;
            completed(result, error);
        };
    }
}
