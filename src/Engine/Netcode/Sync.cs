using System.Reflection;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On a component or buffer element: it travels from server to clients, and is put back when a tick is replayed.
/// On a field of such a type: this field does. A type marked without any marked field sends all its fields.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Steps a unit for a float that is sent as a whole number; 0 sends it as it is.</summary>
    public int Quantization { get; set; }

    /// <summary>Declared as replicated with sending switched off.</summary>
    public bool Off { get; set; }
}

/// <summary>Sums up the replicated state of a world: two matches that went alike have the same sum.</summary>
public static class StateChecksum
{
    public static ulong Of(World world)
    {
        var sum = 0ul;
        foreach (var row in world.Query().IncludeDisabled().Build())
        foreach (var (type, value) in world.Describe(row.Entity))
        {
            if (value == null || type.Type.GetCustomAttribute<SyncAttribute>() == null)
                continue;
            var hash = Mix(14695981039346656037, (ulong)row.Entity.Index);
            foreach (var letter in type.Type.Name)
                hash = Mix(hash, letter);
            if (value is Array elements)
                foreach (var element in elements)
                    hash = Hash(element!, hash);
            else
                hash = Hash(value, hash);
            sum += hash;
        }
        return sum;
    }

    static ulong Hash(object value, ulong hash)
    {
        switch (value)
        {
            case float number:
                return Mix(hash, BitConverter.SingleToUInt32Bits(number));
            case double number:
                return Mix(hash, BitConverter.DoubleToUInt64Bits(number));
            case ulong number:
                return Mix(hash, number);
            case string text:
                return text.Aggregate(hash, (sum, letter) => Mix(sum, letter));
            case bool flag:
                return Mix(hash, flag ? 1ul : 0);
            case IConvertible number when value.GetType().IsPrimitive || value.GetType().IsEnum:
                return Mix(hash, unchecked((ulong)Convert.ToInt64(number)));
        }
        var type = value.GetType();
        if (!type.IsValueType)
            return hash;
        var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        var marked = fields.Where(field => field.GetCustomAttribute<SyncAttribute>() is { Off: false }).ToArray();
        foreach (var field in marked.Length > 0 ? marked : fields)
            if (field.GetValue(value) is { } inner)
                hash = Hash(inner, hash);
        return hash;
    }

    static ulong Mix(ulong hash, ulong value) => (hash ^ value) * 1099511628211 ^ hash >> 31;
}
