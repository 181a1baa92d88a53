namespace Pexa.Client.UI.BattleUI;

/// <summary>A system that tells one object of the match scene what the world says. It looks for that object once, and rests for
/// good in a world that has none.</summary>
public abstract class HudFeed<TReceiver> : SystemBase
    where TReceiver : SceneBehaviour
{
    protected TReceiver Receiver { get; private set; } = null!;

    protected sealed override void OnCreate()
    {
        if (World.FindSceneObject<TReceiver>() is not { } receiver)
        {
            Enabled = false;
            return;
        }
        Receiver = receiver;
        OnConnected();
    }

    protected sealed override void OnDestroy()
    {
        if (Receiver is { IsDestroyed: false })
            OnDisconnected();
    }

    /// <summary>In place of <see cref="OnCreate"/>, when there is a receiver.</summary>
    protected abstract void OnConnected();

    /// <summary>The world ends before the receiver.</summary>
    protected virtual void OnDisconnected() { }
}
