namespace Pellwicks.Tovrin.Tests;

/// <summary>
/// The collection of tests that open a window or attach devices. A process has one queue of window events, so they
/// run one after the other, and apart from all others.
/// </summary>
[CollectionDefinition(nameof(OneWindow), DisableParallelization = true)]
public sealed class OneWindow;
