using Pexa.Utils.Logging;

namespace Pexa.Common.RPC;

/// <summary>Handles the received messages of one kind. An exception in one message is logged, and doesn't affect the
/// others.</summary>
public abstract class ReceiveRpcCommandSystem<T> : SystemBase
    where T : IComponent
{
    Query _arrived = null!;

    protected override void OnCreate() => Require(_arrived = World.Query<T, ReceivedRpc>(), typeof(T).Name);

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        using var messages = _arrived.Copy();
        foreach (var message in messages)
        {
            var request = World.Get<ReceivedRpc>(message);
            World.TryGet(request.SourceConnection, out NetworkId sender);
            World.Log($"<color=green>Received</color> cmd=<b>{typeof(T).FullName}</b> from <b>{sender.Value}</b>");
            try
            {
                HandleCommand(commands, World.Get<T>(message), sender.Value, request);
            }
            catch (Exception error)
            {
                World.Error(error.ToString());
            }

            commands.Destroy(message);
        }

        commands.Playback();
    }

    /// <param name="networkId">Id of the sender; 0 for a message from this world itself.</param>
    protected abstract void HandleCommand(CommandBuffer commands, T command, int networkId, ReceivedRpc request);
}
