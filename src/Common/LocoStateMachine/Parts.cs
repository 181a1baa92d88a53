/*
 * Looks up what a handler needs on an entity's row, and logs an error where it is absent. The two
 * tests return false in that case, so that the caller can skip its work. Preset logs nothing and
 * may return a null reference, so test with HasPreset and the same key before reading through it.
 */
using System.Runtime.CompilerServices;
using Engine.Hosting;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Gets the components that conditions and actions need. Each time that one is missing, this is
/// logged.</summary>
static class Parts
{
    public static bool Has<T>(in Row row)
    {
        if (!Unsafe.IsNullRef(ref row.Part<T>()))
            return true;
        Log.Error(Missing<T>.Message);
        return false;
    }

    public static ref readonly TPreset Preset<TPreset>(in Row row, in PresetKey key)
        where TPreset : struct => ref row.Get<LocoStateMachineComponent>().StateMachine.Presets.Find<TPreset>(key);

    public static bool HasPreset<THandler, TPreset>(in Row row, in PresetKey key)
        where TPreset : struct
    {
        if (!Unsafe.IsNullRef(in Preset<TPreset>(row, key)))
            return true;
        Log.Error(
            $"Preset for {typeof(THandler).Name} not found. CurrentState = {key.State} Transition = {key.Transition} "
                + $"Mode = {key.Mode} Type = {(int)key.Type}, Idx = {key.Idx}"
        );
        return false;
    }

    /// <summary>
    /// A generic static class holds one message per type, so the text is built once and not at each
    /// failed lookup.
    /// </summary>
    static class Missing<T>
    {
        public static readonly string Message = PartOf<T>.IsBuffer
            ? $"Trying to get unexisting DynamicBuffer {PartOf<T>.Type}"
            : $"Trying to get unexisting component {PartOf<T>.Type}";
    }
}
