namespace Pexa.Common.RPC.Cheats;

/// <summary>Reads cheats if they are allowed: in a local match, and on a server for testers if they come from one of
/// its players. All others are dropped.</summary>
public abstract class CheatReaderSystem : SystemBase
{
    /// <summary>The player who sent the cheat that is being read.</summary>
    protected Entity Sender { get; private set; }

    protected override void OnCreate() => Require<ReceivedRpc>();

    protected sealed override void OnUpdate()
    {
        if (!World.IsServer || World.Singleton<NetworkEnd>() is NetworkServer { AllowsCheats: true })
            ReadAll();
    }

    protected abstract void ReadAll();

    protected void Read<T>(Action<T> handle)
        where T : IComponent
    {
        using var messages = World.Query<T, ReceivedRpc>().Copy();
        foreach (var message in messages)
        {
            var cheat = World.Get<T>(message);
            Sender = PlayerAt(World.Get<ReceivedRpc>(message).SourceConnection);
            World.Destroy(message);
            if (!Sender.IsNull)
                handle(cheat);
        }
    }

    Entity PlayerAt(Entity connection)
    {
        foreach (var row in World.Query<PlayerTag, ConnectionLink>())
        {
            var isSender = World.IsServer
                ? !connection.IsNull && row.Get<ConnectionLink>().ConnectionEntity == connection
                : row.IsEnabled<OwnedLocally>();
            if (isSender)
                return row.Entity;
        }

        return Entity.Null;
    }
}
