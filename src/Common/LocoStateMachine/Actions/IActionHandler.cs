namespace Pexa.Common.LocoStateMachine;

// To add an action, write a handler:
//
//     public struct AddVelocityActionHandler
//         : IActionHandlerWithPreset<
//             AddVelocityActionHandler, LocalTransform, ExternalMovementDataComponent, AddVelocityPreset>
//     {
//         public static void Execute(ref LocalTransform transform, ref ExternalMovementDataComponent movement,
//             in AddVelocityPreset preset, in StateMachineContext context) =>
//             movement.ExternalVelocity += Vector3.Transform(preset.Velocity, transform.Rotation);
//     }
//
// give it a name in ActionMode, and join the two in ActionTable.
//
// The type parameters are the handler itself, then the components that it reads or changes, then its preset if it has
// one (see PresetKinds). For a list on the entity, use DynamicBuffer<Element>. If the entity lacks one of them, this is
// logged and the action does nothing. Changes to other entities, and to which components an entity has, must go through
// context.CommandBuffer.

/// <summary>Common form of all actions, as ActionTable stores them. `key` is the key of the action's preset.</summary>
public interface IActionHandler
{
    static abstract void Run(in Row row, in PresetKey key, in StateMachineContext context);
}

public interface IActionHandler<TSelf, T1> : IActionHandler
    where TSelf : IActionHandler<TSelf, T1>
{
    static abstract void Execute(ref T1 t1, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row))
            TSelf.Execute(ref row.Part<T1>(), context);
    }
}

public interface IActionHandler<TSelf, T1, T2> : IActionHandler
    where TSelf : IActionHandler<TSelf, T1, T2>
{
    static abstract void Execute(ref T1 t1, ref T2 t2, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, TPreset>
    where TPreset : struct
{
    static abstract void Execute(ref T1 t1, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, TPreset>
    where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(ref row.Part<T1>(), ref row.Part<T2>(), Parts.Preset<TPreset>(row, key), context);
    }
}

public interface IActionHandlerWithPreset<TSelf, T1, T2, T3, TPreset> : IActionHandler
    where TSelf : IActionHandlerWithPreset<TSelf, T1, T2, T3, TPreset>
    where TPreset : struct
{
    static abstract void Execute(ref T1 t1, ref T2 t2, ref T3 t3, in TPreset preset, in StateMachineContext context);

    static void IActionHandler.Run(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if (Parts.Has<T1>(row) && Parts.Has<T2>(row) && Parts.Has<T3>(row) && Parts.HasPreset<TSelf, TPreset>(row, key))
            TSelf.Execute(
                ref row.Part<T1>(),
                ref row.Part<T2>(),
                ref row.Part<T3>(),
                Parts.Preset<TPreset>(row, key),
                context
            );
    }
}
