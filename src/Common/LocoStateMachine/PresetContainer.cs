using System.Runtime.CompilerServices;

namespace Pexa.Common.LocoStateMachine;

/// <summary>All presets of one machine, filled by the bake and only read from then on. <see cref="PresetKinds"/> tells
/// which record belongs to a feature or action.</summary>
public sealed class PresetContainer(Dictionary<PresetKey, object> presets)
{
    public int Count => presets.Count;

    /// <summary>The preset in place, or a null reference
    /// (<see cref="Unsafe.IsNullRef{T}"/>) when there is none.</summary>
    public ref readonly T Find<T>(scoped in PresetKey key)
        where T : struct
    {
        if (presets.TryGetValue(key, out var preset))
            return ref Unsafe.Unbox<T>(preset);
        return ref Unsafe.NullRef<T>();
    }

    public bool TryGet<T>(in PresetKey key, out T preset)
        where T : struct
    {
        var found = presets.TryGetValue(key, out var boxed);
        preset = found ? (T)boxed! : default;
        return found;
    }
}
