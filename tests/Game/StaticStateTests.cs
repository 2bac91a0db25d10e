using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;

namespace Pellwicks.Tovrin.Tests;

public sealed class StaticStateTests
{
    private const BindingFlags Statics
        = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    // Counters about the code itself, the same for every game in the process.
    private static readonly string[] Shared = ["App.lastSlot", "ComponentType.last"];

    /// <summary>Several games run in one process. What one of them changes must not reach the others.</summary>
    [Fact]
    public void EveryChangingStaticBelongsToOneGame()
    {
        var offenders =
            from assembly in new[] { typeof(App).Assembly, typeof(TovrinGame).Assembly }
            from type in assembly.GetTypes()
            where !type.IsDefined(typeof(CompilerGeneratedAttribute), inherit: false)
            from field in type.GetFields(Statics)
            where CanChange(field) && !Shared.Contains($"{type.Name}.{field.Name}")
            select $"{type.FullName}.{field.Name}";

        Assert.Empty(offenders);
    }

    private static bool CanChange(FieldInfo field)
    {
        if (field.IsLiteral || field.IsDefined(typeof(ThreadStaticAttribute)))
            return false;
        if (!field.IsInitOnly)
            return true;

        var type = field.FieldType;
        return type == typeof(StringBuilder) || type == typeof(Random) || (IsCollection(type) && !IsReadOnly(type));
    }

    private static bool IsCollection(Type type) => type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type);

    /// <summary>
    /// Arrays count as tables, and concurrent dictionaries as caches of what is the same for every game: by custom nobody
    /// keeps the state of a run in them.
    /// </summary>
    private static bool IsReadOnly(Type type)
        => type.IsArray || type.Name.StartsWith("ConcurrentDictionary") || type.Name.StartsWith("IReadOnly") || type.Name.StartsWith("ReadOnly")
            || type.Name.StartsWith("Frozen") || type.Name.StartsWith("Immutable") || type.Name.StartsWith("IEnumerable");
}
