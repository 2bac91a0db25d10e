using System.Runtime.InteropServices;

namespace Tarnu.Engine;

internal static class Lists
{
    /// <summary>Removes an object, looking from the end: what came last mostly goes first.</summary>
    public static void RemoveFromEnd<T>(this List<T> list, T item) where T : class
    {
        var items = CollectionsMarshal.AsSpan(list);
        for (var i = items.Length - 1; i >= 0; i--)
            if (ReferenceEquals(items[i], item))
            {
                list.RemoveAt(i);
                return;
            }
    }
}
