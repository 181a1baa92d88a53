namespace Engine.Entities;

public sealed partial class World
{
    readonly Stack<CommandBuffer> freeBuffers = new();

    /// <summary>Value stores that are free, by component type. All command buffers share them; otherwise each would in
    /// time hold a store for every type.</summary>
    readonly Dictionary<ComponentType, Stack<ValueStore>> freeStores = [];

    /// <summary>Returns a command buffer that is to be filled, played back and disposed within an update.</summary>
    public CommandBuffer NewCommands() => freeBuffers.TryPop(out var free) ? free : new CommandBuffer(this);

    /// <summary>Returns a command buffer that the given system plays back when it runs.</summary>
    public CommandBuffer Commands<T>()
        where T : CommandBufferSystem => System<T>().NewCommands();

    internal void Return(CommandBuffer buffer)
    {
        buffer.Clear();
        freeBuffers.Push(buffer);
    }

    internal ValueStore TakeStore(ComponentType type) =>
        freeStores.TryGetValue(type, out var free) && free.TryPop(out var store) ? store : type.NewStore();

    internal void Return(ComponentType type, ValueStore store)
    {
        store.Clear();
        if (!freeStores.TryGetValue(type, out var free))
            freeStores[type] = free = [];
        free.Push(store);
    }
}

/// <summary>Plays back the command buffers that other systems took from it since it last ran, in the order in which
/// they were taken.</summary>
public abstract class CommandBufferSystem : SystemBase
{
    readonly List<CommandBuffer> pending = [];

    public CommandBuffer NewCommands()
    {
        var buffer = World.NewCommands();
        pending.Add(buffer);
        return buffer;
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < pending.Count; i++)
        {
            try
            {
                pending[i].Playback();
            }
            catch (Exception error)
            {
                World.Report(this, error);
            }
            pending[i].Dispose();
        }
        pending.Clear();
    }
}
