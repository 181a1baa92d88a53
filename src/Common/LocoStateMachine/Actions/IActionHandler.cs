using Engine.Entities;

namespace Pexa.Common.LocoStateMachine;

// To add an action, write what it does:
//
//     public struct AddVelocityActionHandler :
//         IActionHandlerWithPreset<AddVelocityActionHandler, LocalTransform, ExternalMovementDataComponent, AddVelocityPreset>
//     {
//         public static void Execute(ref LocalTransform transform, ref ExternalMovementDataComponent movement,
//             in AddVelocityPreset preset, in StateMachineContext context) =>
//             movement.ExternalVelocity += Vector3.Transform(preset.Velocity, transform.Rotation);
//     }
//
// and give it a row in ActionTable. After its own name come the components that it changes or reads, up to five, then its
// preset; a list on the entity is a DynamicBuffer<Element>. Where a component or the preset is missing, the log says so and
// nothing happens. Other entities, and which components an entity has, change through context.CommandBuffer.

/// <summary>What the table holds of an action, whatever it works on. The key is that of its preset.</summary>
public interface IActionHandler
{
    static abstract void Run(in Row row, in PresetKey key, in StateMachineContext context);
}

public interface IActionHandler<TSelf, T1> : IActionHandler where TSelf : IActionHandler<TSelf, T1>
{
    static abstract void Execute(ref T1 t1, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row))
            TSelf.Execute(ref row.Part<T1>(), context);
    }
}

public interface IActionHandler<TSelf, T1, T2> : IActionHandler where TSelf : IActionHandler<TSelf, T1, T2>
{
    static abstract void Execute(ref T1 t1, ref T2 t2, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), context);
    }
}

public interface IActionHandler<TSelf, T1, T2, T3> : IActionHandler where TSelf : IActionHandler<TSelf, T1, T2, T3>
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), context);
    }
}

public interface IActionHandler<TSelf, T1, T2, T3, T4> : IActionHandler where TSelf : IActionHandler<TSelf, T1, T2, T3, T4>
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, ref T4 t4, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.Has<T4>(row))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), ref row.Part<T4>(), context);
    }
}

public interface IActionHandler<TSelf, T1, T2, T3, T4, T5> : IActionHandler where TSelf : IActionHandler<TSelf, T1, T2, T3, T4, T5>
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, ref T4 t4, ref T5 t5, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.Has<T4>(row) && Parts.Has<T5>(row))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), ref row.Part<T4>(), ref row.Part<T5>(), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, TPreset> where TPreset : struct
{
    static abstract void Execute(in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, TPreset> where TPreset : struct
{
    static abstract void Execute(ref T1 t1, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, TPreset> where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, T3, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, T3, TPreset> where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, T3, T4, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, T3, T4, TPreset> where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, ref T4 t4, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.Has<T4>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), ref row.Part<T4>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, T3, T4, T5, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, T3, T4, T5, TPreset> where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, ref T4 t4, ref T5 t5, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.Has<T4>(row) && Parts.Has<T5>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), ref row.Part<T3>(), ref row.Part<T4>(), ref row.Part<T5>(), Parts.Preset<TPreset>(row, key), context);
    }
}
