using Google.Protobuf.Collections;
using Kestro.Networking.Proto;

namespace Pexa.Servers;

/// <summary>Creates timestamps for messages.</summary>
static class Stamp
{
    /// <summary>Wraps a time for a message; null stays null, which the client reads as "never".</summary>
    public static Timestamp? At(long? time) => time is { } value ? new Timestamp { Value = value } : null;
}

static class RepeatedFieldExtensions
{
    public static void RemoveAll<T>(this RepeatedField<T> items, Func<T, bool> isGone)
    {
        for (var i = items.Count - 1; i >= 0; i--)
            if (isGone(items[i]))
                items.RemoveAt(i);
    }

    /// <summary>Replaces all items. The new items may be computed from the old ones, since they are copied
    /// first.</summary>
    public static void ReplaceWith<T>(this RepeatedField<T> items, IEnumerable<T> others)
    {
        var copy = others.ToArray();
        items.Clear();
        items.Add(copy);
    }

    public static T FindOrAdd<T>(this RepeatedField<T> items, Func<T, bool> isWanted, Func<T> create)
        where T : class
    {
        if (items.FirstOrDefault(isWanted) is { } found)
            return found;
        items.Add(create());
        return items[^1];
    }
}
