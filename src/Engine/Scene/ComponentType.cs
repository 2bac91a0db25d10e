using System.Collections.Concurrent;
using System.Reflection;

namespace Tarnu.Engine;

/// <summary>What the scene needs to know of a component class, found once.</summary>
internal sealed class ComponentType
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ConcurrentDictionary<Type, ComponentType> Known = [];
    private static readonly ConcurrentDictionary<Type, int> Indices = [];
    private static int last;

    public readonly int Order;
    public readonly bool Steps;
    public readonly bool StepsLate;
    public readonly int[] Families; // index of the class and of each base class, for finding by type

    private ComponentType(Type type)
    {
        Order = type.GetCustomAttribute<RunOrderAttribute>()?.Order ?? 0;
        Steps = Overrides(type, nameof(Component.Step), typeof(float)) || Overrides(type, nameof(Component.FirstRun));
        StepsLate = Overrides(type, nameof(Component.LateStep), typeof(float));
        var families = new List<int>();
        for (var t = type; t != null && t != typeof(Component); t = t.BaseType)
            families.Add(IndexOf(t));
        Families = [.. families];
    }

    public static ComponentType Of(Type type) => Known.GetOrAdd(type, static t => new(t));

    public static int IndexOf(Type type) => Indices.GetOrAdd(type, static _ => Interlocked.Increment(ref last) - 1);

    private static bool Overrides(Type type, string method, params Type[] parameters)
        => type.GetMethod(method, Instance, parameters)!.DeclaringType != typeof(Component);

    /// <summary>The family index of a type, without a look-up.</summary>
    public static class Index<T>
    {
        public static readonly int Value = IndexOf(typeof(T));
    }
}
