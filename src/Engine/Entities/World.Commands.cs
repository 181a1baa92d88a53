namespace Engine.Entities;

public sealed partial class World
{
    readonly Stack<CommandBuffer> freeBuffers = new();

    /// <summary>Shared by all command buffers, which go from hand to hand: else each would come to hold one of every type.</summary>
    readonly Dictionary<ComponentType, Stack<ValueStore>> freeStores = [];

    /// <summary>A command buffer to fill, play back and dispose within one update.</summary>
    public CommandBuffer NewCommands() => freeBuffers.TryPop(out var free) ? free : new CommandBuffer(this);

    /// <summary>A command buffer that the given system plays back when its turn comes.</summary>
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

/// <summary>Plays back, at its place in the frame, the command buffers that others took from it since its last turn, in
/// the order in which they were taken.</summary>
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
