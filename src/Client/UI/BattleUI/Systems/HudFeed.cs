namespace Pexa.Client.UI.BattleUI;

/// <summary>Base of systems that report data of the world to one object of the match scene. The system looks for that
/// object once, and stays disabled if the scene has none.</summary>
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

    /// <summary>Called instead of <see cref="OnCreate"/> if the scene has a receiver.</summary>
    protected abstract void OnConnected();

    /// <summary>Called when the world is disposed while the receiver still exists.</summary>
    protected virtual void OnDisconnected() { }
}
