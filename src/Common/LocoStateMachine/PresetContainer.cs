using System.Runtime.CompilerServices;

namespace Pexa.Common.LocoStateMachine;

/// <summary>All presets of a machine. They are set when the machine is baked, and never change.
/// <see cref="PresetKinds"/> gives the type of preset for a feature or action.</summary>
public sealed class PresetContainer(Dictionary<PresetKey, object> presets)
{
    public int Count => presets.Count;

    /// <summary>Returns a reference to a preset. If there is none, it is a null reference
    /// (<see cref="Unsafe.IsNullRef{T}"/>).</summary>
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
